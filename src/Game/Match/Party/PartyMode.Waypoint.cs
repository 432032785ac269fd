using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Party;

// One marker leads to what the player should look for.
public abstract partial class PartyMode
{
    /// <summary>Metres from the goal within which the marker is hidden.</summary>
    private const float Near = 14;

    private UIWaypoint? waypoint;

    /// <summary>Where the marker points; none when there is nothing to look for.</summary>
    protected abstract Goal? WayTo { get; }

    public Vector3? MarkedPlace => WayTo?.Place;

    protected readonly record struct Goal(Vector3 Place, WaypointType Type);

    /// <summary>Leads a player who wants to get rid of something to the leader.</summary>
    protected Goal? WayToLeader =>
        listOfCars.Count > 1 && listOfCars[0] is { IsDestroyed: false, IsMine: false } first ? new(first.Position, WaypointType.Custom) : null;

    protected override void OnLateFrame()
    {
        var goal = gameState == GameState.Started ? WayTo : null;
        // From close by the player sees the thing itself.
        if (goal is { } close && localPlayerCar.Alive() is { } car && Vector3.DistanceSquared(close.Place, car.Position) < Near * Near) goal = null;
        if (waypoint.Alive() is null)
        {
            if (goal is null || UIObject.instance is not { } hud) return;
            waypoint = hud.AddWaypoint();
            waypoint.Init(goal.Value.Type, outline: true, customText: LocalizationService.Instance.GetTextByKey("firstPlayer"));
        }
        if (waypoint!.Active != goal.HasValue) waypoint.SetEnabled(goal.HasValue);
        if (goal is not { } seen) return;
        if (waypoint.Type != seen.Type) waypoint.SetType(seen.Type, customText: LocalizationService.Instance.GetTextByKey("firstPlayer"));
        waypoint.UpdateWaypoint(seen.Place + Vector3.UnitY);
    }
}
