namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Lets the hills of a map hide what lies behind them for as long as the map is shown.</summary>
internal sealed class Backdrop : Component
{
    public Hills? Land { get; set; }

    protected override void OnEnabled() => Hills.Shown = Land;

    protected override void OnDisabled()
    {
        if (Hills.Shown == Land) Hills.Shown = null;
    }
}
