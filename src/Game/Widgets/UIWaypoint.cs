using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets;

public enum WaypointType
{
    Crown,
    /// <summary>Nothing in the game uses it: what pays is marked as Custom, with the coin as its icon.</summary>
    Coin,
    Bomb,
    Hunt,
    Custom,
}

/// <summary>
/// Shows where a target of the match is: on the target itself while it is in sight, else on an ellipse round the middle of the screen, with an
/// arrow.
/// </summary>
public partial class UIWaypoint : Component
{
    private const float FollowSpeed = 15;

    /// <summary>Canvas units from the middle of the screen: outside of what stands beside the player's car.</summary>
    private static readonly Vector2 Ellipse = new(620, 300);
    /// <summary>How much lower the ellipse dips in the middle, where the player's own car would be covered.</summary>
    private const float Dip = 110;

    private Vector3? target;
    private float minDistance = 5;
    private float maxDistance = 50;
    private bool reverseColors;

    public WaypointType Type { get; private set; }
    public bool Active { get; private set; }

    /// <summary>From far away to close by.</summary>
    public Gradient OutlineGradient { get; set; } = Gradient.Between(Theme.Muted, Theme.Accent);

    /// <param name="minDistance">Metres between which the outline changes its colour; both or none.</param>
    public void Init(WaypointType waypointTarget, bool outline, Sprite? customIcon = null, string? customText = null, bool reverseColors = false,
        float? minDistance = null, float? maxDistance = null)
    {
        if (minDistance is { } near && maxDistance is { } far) (this.minDistance, this.maxDistance) = (near, far);
        this.reverseColors = reverseColors;
        outlineImage.Enabled = outline;
        SetType(waypointTarget, customIcon, customText);
    }

    public void SetType(WaypointType type, Sprite? customIcon = null, string? customText = null)
    {
        Type = type;
        var isCustom = type == WaypointType.Custom;
        var sprite = (isCustom ? customIcon : null) ?? Assets.Load<Sprite>($"Markers/{type}");
        foreach (var icon in new[] { iconImage, smallImage })
        {
            icon.Sprite = sprite;
            icon.Color = type == WaypointType.Hunt ? OrvoSettings.Instance.huntersColor : Color.White;
            icon.Object.Active = sprite is not null;
        }
        this.customText.Text = isCustom ? customText ?? "" : "";
    }

    public void SetEnabled(bool state) => Object.Active = Active = state;

    public void UpdateWaypoint(Vector3 targetWorldPos) => target = targetWorldPos;

    protected override void OnViewFrame()
    {
        if (target is not { } place || Camera.Main is not { } camera) return;
        var seen = camera.ToScreen(place);
        var eye = camera.Transform;
        var distance = Vector3.Distance(eye.Position, place);
        var inSight = seen.Z > 0 && seen.X >= 0 && seen.X < Screen.Width && seen.Y >= 0 && seen.Y < Screen.Height;
        smallWaypoint.Object.Active = inSight;
        standartWaypoint.Object.Active = !inSight;
        if (inSight) Transform.Position = new Vector3(seen.X, seen.Y, 0);
        else GoToEdge(Heading(eye, place));

        if (outlineImage.Enabled) outlineImage.Edge = OutlineGradient.Evaluate(Closeness(distance));
        distanceValueText.Text = distanceValueSmallText.Text = Distances.Tell(distance);
    }

    /// <summary>Degrees from straight ahead to the target, positive to the right, as if both were on one level.</summary>
    internal static float Heading(Transform eye, Vector3 target)
    {
        var way = target - eye.Position;
        return Maths.SignedAngle(eye.Forward with { Y = 0 }, way with { Y = 0 }, Vector3.UnitY);
    }

    /// <summary>Where in its gradient the outline's colour stands: 0 far away and 1 close by, or the opposite with reversed colours.</summary>
    internal float Closeness(float distance)
    {
        var (from, to) = reverseColors ? (minDistance, maxDistance) : (maxDistance, minDistance);
        return from == to ? 0 : Math.Clamp((distance - from) / (to - from), 0, 1);
    }

    // A target ahead stands at the top, one to the right at the right, one behind at the bottom.
    private void GoToEdge(float heading)
    {
        var scale = Transform.Parent?.Scale.X ?? 1;
        var angle = (90 - heading) * Maths.ToRadians;
        var (up, aside) = MathF.SinCos(angle);
        // The ellipse dips only near the middle of its lower side.
        var dip = up < 0 ? MathF.Pow(up, 8) * Dip : 0;
        var goal = new Vector2(Screen.Width, Screen.Height) / 2 + (new Vector2(aside, up) * Ellipse - Vector2.UnitY * dip) * scale;
        Transform.Position = Vector3.Lerp(Transform.Position, new Vector3(goal, 0), Math.Clamp(FollowSpeed * Clock.FrameTime, 0, 1));
        arrowTransform.Transform.LocalRotation = Maths.FromAngles(0, 0, 180 - heading);
    }
}
