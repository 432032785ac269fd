namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Lets the hills of a map hide what lies behind them for as long as the map is shown.</summary>
internal sealed class ShownHills : Component
{
    public Hills? Hills { get; set; }

    protected override void OnEnabled() => Hills.Shown = Hills;

    protected override void OnDisabled()
    {
        if (Hills.Shown == Hills) Hills.Shown = null;
    }
}
