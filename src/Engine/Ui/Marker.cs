using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>Keeps an object of the interface over a point of the world, as the main camera sees it.</summary>
public sealed class Marker : Component
{
    private static readonly Vector2 OutOfSight = new(-100000);

    /// <summary>
    /// The object to follow. <see cref="Point"/> is relative to it, or a point of the world when there is none. Once the object is destroyed, the marker is
    /// out of sight.
    /// </summary>
    public Transform? Target { get; set; }
    public Vector3 Point { get; set; }

    /// <summary>Half the width and height, in units, of an ellipse round the middle of the screen that the marker never leaves; 0 for none.</summary>
    public Vector2 Ellipse { get; set; }

    /// <summary>Whether it stands on the ellipse because its point lies outside.</summary>
    public bool IsAtEdge { get; private set; }

    /// <summary>Where the point lies from the middle of the screen, in degrees anticlockwise from the right.</summary>
    public float Direction { get; private set; }

    protected override void OnWake() => Object.GetOrAdd<Rect>().Free = true;

    protected override void OnViewFrame()
    {
        if (Target is { Object.IsDestroyed: true })
        {
            Transform.Position = new Vector3(OutOfSight, 0);
            return;
        }
        if (Camera.Main is not { } camera) return;
        var seen = camera.ToScreen(Target?.PointToWorld(Point) ?? Point);
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        var place = new Vector2(seen.X, seen.Y) - middle;
        // Behind the camera everything is seen mirrored. The factor puts such a point outside the ellipse, wherever it lies.
        if (seen.Z < 0) place = -place * 1000;
        Direction = MathF.Atan2(place.Y, place.X) * Maths.ToDegrees;
        IsAtEdge = false;
        if (Ellipse != Vector2.Zero)
        {
            var axes = Ellipse * (Object.Get<Rect>()!.Canvas?.Scale ?? 1);
            var reach = (place / axes).Length();
            IsAtEdge = reach > 1;
            if (IsAtEdge) place /= reach;
        }
        else if (seen.Z < 0)
        {
            place = OutOfSight;
        }
        place += middle;
        Transform.Position = new Vector3(place, 0);
    }
}
