using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>
/// Lies over the road for as long as it is shown. The driving screen makes room for it and keys work it, not the car, unless it says otherwise. Nobody
/// gives anything back when it closes: what is still open then counts.
/// </summary>
public sealed class OverRoad : Component
{
    private static readonly List<OverRoad> Open = [];
    private static long closedIn = -1;

    static OverRoad() => Loop.Restarted += static () =>
    {
        Open.Clear();
        closedIn = -1;
    };

    /// <summary>Something does, whatever it leaves to the driver.</summary>
    public static bool IsAny => Open.Count > 0;
    public static bool HidesScreen => Open.Exists(static panel => !panel.LeavesScreen);
    public static bool TakesKeys => Open.Exists(static panel => !panel.LeavesKeys);

    /// <summary>Nothing lies over it.</summary>
    public bool IsOnTop => Running && Open[^1] == this;

    /// <summary>Nothing did when the frame began, either: the keys that all of them know, such as Escape, are its own.</summary>
    public bool IsUppermost => IsOnTop && closedIn != Clock.Frame;

    /// <summary>It stands beside what one drives by.</summary>
    public bool LeavesScreen { get; set; }

    /// <summary>One drives on by keys meanwhile.</summary>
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
