using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>
/// Marks a panel that lies over the road while it is shown. The driving screen makes room for it, and keys work the panel and not the car, unless it says
/// otherwise. When it closes, both follow from the panels that are still open, so nobody has to restore anything.
/// </summary>
public sealed class OverRoad : Component
{
    private static readonly List<OverRoad> Open = [];
    // The frame in which a panel last closed.
    private static long closedIn = -1;

    static OverRoad() => Loop.Restarted += static () =>
    {
        Open.Clear();
        closedIn = -1;
    };

    /// <summary>A panel lies over the road, whatever it leaves to the driver.</summary>
    public static bool IsAny => Open.Count > 0;
    public static bool HidesScreen => Open.Exists(static panel => !panel.LeavesScreen);
    public static bool TakesKeys => Open.Exists(static panel => !panel.LeavesKeys);

    /// <summary>Nothing lies over this panel.</summary>
    public bool IsOnTop => Running && Open[^1] == this;

    /// <summary>Nothing lies over this panel, nor did when the frame began: the key that closed another panel is not meant for it.</summary>
    public bool IsOnTopForKeys => IsOnTop && closedIn != Clock.Frame;

    /// <summary>The panel leaves the driving screen in sight, since it stands beside it.</summary>
    public bool LeavesScreen { get; set; }

    /// <summary>The panel leaves the keys to the car.</summary>
    public bool LeavesKeys { get; set; }

    protected override void OnEnabled() => Open.Add(this);

    protected override void OnDisabled()
    {
        Open.Remove(this);
        closedIn = Clock.Frame;
    }
}

public static class OverRoads
{
    /// <summary>Says that a panel lies over the road while it is shown.</summary>
    public static T LiesOverRoad<T>(this T panel, bool leavesScreen = false, bool leavesKeys = false) where T : Component =>
        panel.And<T, OverRoad>(over => (over.LeavesScreen, over.LeavesKeys) = (leavesScreen, leavesKeys));
}
