namespace Orvo.Game.World.Machines;

/// <summary>A piece of a machine that is on or off. If it depends on other pieces, they decide that.</summary>
public abstract class Activatable : Component
{
    /// <summary>The conditions that must all be met for this piece to be on.</summary>
    public IReadOnlyList<ActivatorTableElement> activatorsTable { get; set; } = [];

    public bool IsActive
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnStateChanged?.Invoke(value);
        }
    }

    public event Action<bool>? OnStateChanged;

    protected override void OnStart()
    {
        foreach (var (activator, _) in activatorsTable) activator.OnStateChanged += RecalculateState;
        RecalculateState(IsActive);
    }

    protected override void OnDestroyed()
    {
        OnStateChanged = null;
        foreach (var (activator, _) in activatorsTable) activator.OnStateChanged -= RecalculateState;
    }

    private void RecalculateState(bool _)
    {
        if (activatorsTable.Count > 0) IsActive = activatorsTable.All(static entry => entry.activator.IsActive == entry.targetState);
    }

    public readonly record struct ActivatorTableElement(Activatable activator, bool targetState = true);
}
