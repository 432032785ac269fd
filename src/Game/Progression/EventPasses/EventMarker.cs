using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>A small flag in the colours of the running event, on whatever helps the player in it.</summary>
public sealed class EventMarker : Component
{
    private Flow flag = null!;
    private Func<bool> isWanted = null!;

    /// <param name="text">The key of what it says.</param>
    /// <param name="isWanted">False when the player has no use for what the flag promises.</param>
    public static EventMarker Make(string text, Func<bool> isWanted)
    {
        var made = New<EventMarker>("Event marker").Hugging();
        made.isWanted = isWanted;
        made.flag = Row(0, (16, 8), Align.Middle, name: "Flag").On(Theme.Event, 6).Hidden();
        return made.Holds(made.flag.Holds(Text(size: Theme.Small, color: Theme.Ink).Says(text)));
    }

    protected override void OnWake()
    {
        Object.Add<Flow>();
        Passes.EventPassChanged.RefreshWhileShown(this, Show);
        Passes.VipChanged.RefreshWhileShown(this, Show);
    }

    private void Show()
    {
        flag.Object.Active = Passes.Now.RunningEvent is not null && isWanted();
        if (Passes.Now.RunningEvent is { } running) flag.On(OrvoSettings.Instance.EventViewConfig.Of(running.Event).Main, 6);
    }
}
