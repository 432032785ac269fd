using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>The head of a page that can be chosen. Derived ones show their state in <see cref="OnStateChanged"/>. Nothing in the game uses it.</summary>
public abstract class BaseTab : Component
{
    public event Action? OnClicked;

    public Button Button { get; set; } = null!;

    /// <summary>Told when the tab is chosen, or another one in its place.</summary>
    public Switcher<Action?> HandlerIsActivated { get; set; }

    public void ChangeState(bool state)
    {
        HandlerIsActivated.Get(state)?.Invoke();
        OnStateChanged(state);
    }

    protected virtual void OnStateChanged(bool state) { }

    protected override void OnStart() => Button.Clicked.Add(_ => OnClicked?.Invoke());
}

/// <summary>Tabs of which one is chosen. Nothing in the game uses it.</summary>
public class TabSwitcher : Component
{
    private int _activeTabIndex;

    public BaseTab[] Tabs { get; set; } = [];

    /// <summary>Setting tells every tab its state, also when it is the same again.</summary>
    public int ActiveTabIndex
    {
        get => _activeTabIndex;
        set
        {
            if (value < 0 || value >= Tabs.Length) throw new ArgumentOutOfRangeException(nameof(value));
            _activeTabIndex = value;
            for (var i = 0; i < Tabs.Length; i++) Tabs[i].ChangeState(i == value);
        }
    }

    protected override void OnStart()
    {
        for (var i = 0; i < Tabs.Length; i++)
        {
            var index = i;
            Tabs[i].OnClicked += () => ActiveTabIndex = index;
        }
    }
}
