using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;

namespace Orvo.Game.Games.Toolbox;

/// <summary>Leads the player to its object with a marker on the screen, which is hidden while he is near it. It comes and goes with the object.</summary>
public sealed class PointArea : Component
{
    private UIWaypoint? waypoint;

    public Sprite? Icon { get; set; }

    /// <summary>Metres, from the middle of the area, within which there is no marker.</summary>
    public float Range { get; set; } = 1;

    /// <summary>How high above the ground the marker points.</summary>
    public float Height { get; set; } = 1;

    protected override void OnLateFrame()
    {
        if (waypoint.Alive() is null)
        {
            if (UIObject.instance is not { } hud) return;
            waypoint = hud.AddWaypoint();
            waypoint.Init(WaypointType.Custom, outline: false, Icon, minDistance: 0, maxDistance: Range);
        }
        var place = Transform.Position + Height * Vector3.UnitY;
        var isFar = Camera.Main is { } eye && Vector3.Distance(eye.Transform.Position, place) >= Range;
        if (waypoint!.Active != isFar) waypoint.SetEnabled(isFar);
        if (isFar) waypoint.UpdateWaypoint(place);
    }

    protected override void OnDisabled()
    {
        waypoint.Alive()?.Object.Destroy();
        waypoint = null;
    }
}
