using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Places.Roads;

/// <summary>
/// Lets the player see his car through what stands behind it while he parks: a fir fades as a whole, and so do the awnings of the house at his back.
/// Without this, the camera would cut them open where it stands inside them. Films, photographs and players on the move see them all.
/// </summary>
internal sealed class SeeThrough : Component
{
    private const float FadeSeconds = 0.2f;

    /// <summary>From this speed on, in km/h, nothing begins to fade.</summary>
    private const float Driving = 25;
    /// <summary>From this speed on, what has faded comes back.</summary>
    private const float Fast = 30;

    /// <summary>A fir that has faded comes back only when it is so many metres further aside, so that it never flickers.</summary>
    private const float Leeway = 0.35f;

    /// <summary>Points of a car that should be seen, as shares of its box: both ends of its tail, its roof, its bonnet.</summary>
    private static readonly Vector3[] Sights =
        [new(-0.8f, 0, -0.95f), new(0.8f, 0, -0.95f), new(0, 0, -0.95f), new(0, 0.9f, 0), new(-0.7f, 0.2f, 0.7f), new(0.7f, 0.2f, 0.7f)];

    private readonly List<(PropStand Stand, Gap Gap)> firs = [];
    private Gap awnings = new(default, default, Turn: 0, Presence: 1);

    public Veils Veils { get; set; } = null!;

    protected override void OnViewFrame()
    {
        if (Tarvo_Camera.Instance is not { } driving || driving.thisCam.Alive() is not { } camera) return;
        // The car that has to be seen; null while nothing is to fade.
        var car = driving is { IsForDriving: true, cameraMode: Tarvo_Camera.CameraMode.TPS } ? driving.playerCar.Alive() : null;
        if (car is not null && car.Speed > (firs.Count > 0 || awnings.Presence < 1 ? Fast : Driving)) car = null;
        var change = Clock.FrameTime / FadeSeconds;
        camera.Gaps.Clear();

        var isAtWall = car is not null && FindAwnings(car, camera.Transform.Position);
        awnings = awnings with { Presence = Maths.MoveTowards(awnings.Presence, isAtWall ? 0 : 1, change) };
        if (awnings.Presence < 1) camera.Gaps.Add(awnings);

        // One of the gaps that a camera can have is kept for the awnings.
        if (car is not null)
            foreach (var (stand, _, prop) in Veils.Around(camera.Transform.Position))
                if (firs.Count < Gap.Most - 1 && stand.Kind.EndsWith("fir", StringComparison.Ordinal) && !IsFading(stand)
                    && PillarOf(stand, prop) is var pillar && Hides(pillar, car, camera, leeway: 0))
                    firs.Add((stand, pillar));
        for (var i = firs.Count - 1; i >= 0; i--)
        {
            var (stand, gap) = firs[i];
            gap = gap with { Presence = Maths.MoveTowards(gap.Presence, car is not null && Hides(gap, car, camera, Leeway) ? 0 : 1, change) };
            firs[i] = (stand, gap);
            if (gap.Presence < 1) camera.Gaps.Add(gap);
            else firs.RemoveAt(i);
        }
    }

    private bool IsFading(in PropStand stand)
    {
        foreach (var fir in firs)
            if (fir.Stand == stand) return true;
        return false;
    }

    /// <summary>Looks for a wall at the car's back: awnings and lanterns hang there, above cars.</summary>
    private bool FindAwnings(Tarvo_CarControllerV3 car, Vector3 eye)
    {
        // A wall is also met this far to the left and to the right of the car's middle; a post is narrower.
        const float AboveCars = 1.9f, Lowest = 1.3f, Highest = 4.4f, Deep = 1.4f, Upright = 0.3f, Post = 0.8f;
        var from = car.Transform.Position + AboveCars * Vector3.UnitY;
        var toEye = (eye - from) with { Y = 0 };
        var aside = Post * car.Transform.Right;
        if (!IsWall(aside, out _) || !IsWall(-aside, out _) || !IsWall(default, out var wall) || MathF.Abs(wall.Normal.Y) > Upright) return false;
        awnings = new Gap(wall.Point + ((Highest + Lowest) / 2 - AboveCars) * Vector3.UnitY, new Vector3(12, (Highest - Lowest) / 2, Deep),
            MathF.Atan2(wall.Normal.X, wall.Normal.Z) * Maths.ToDegrees, awnings.Presence);
        return true;

        bool IsWall(Vector3 off, out Hit hit) => PhysicsWorld.Ray(from + off, toEye, toEye.Length() + Deep, out hit, GameLayers.HidesCars, car.RigidBody);
    }

    private static Gap PillarOf(in PropStand stand, Prop prop)
    {
        const float Margin = 0.1f;
        var (box, reach) = (prop.Near[0].Mesh.Bounds, 0f);
        foreach (var (_, mesh) in prop.Near)
        {
            box = box.With(mesh.Bounds);
            // The longest twig may point between the box's sides. Outside the pillar its tip would stay in the air.
            foreach (var place in mesh.Positions) reach = Math.Max(reach, place.X * place.X + place.Z * place.Z);
        }
        var wide = MathF.Sqrt(reach) + Margin;
        return new Gap(stand.Place + box.Center.Y * stand.Size * Vector3.UnitY, new Vector3(wide, box.Extents.Y + Margin, wide) * stand.Size, Turn: 0, Presence: 1);
    }

    /// <summary>Whether a fir stands between the eye and the car, or the camera's near plane cuts it open.</summary>
    private static bool Hides(in Gap fir, Tarvo_CarControllerV3 car, Camera camera, float leeway)
    {
        const int Steps = 12;
        var (eye, outline) = (camera.Transform.Position, car.Outline);
        foreach (var share in Sights)
        {
            var toCar = car.Transform.PointToWorld(outline.Center + outline.Extents * share) - eye;
            for (var step = 0; step < Steps; step++)
                if (IsIn(fir, eye + toCar * (step / (float)Steps), leeway)) return true;
        }
        // Branches this side of the near plane would be missing from the picture.
        var sight = MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        for (var step = 0; step <= Steps; step++)
        {
            var up = step / (float)Steps;
            var toFir = fir.Middle + (2 * up - 1) * fir.Extents.Y * Vector3.UnitY - eye;
            var (depth, wide) = (Vector3.Dot(toFir, camera.Transform.Forward), WidthAt(fir, up) + leeway);
            if (depth - wide < camera.Near && depth + wide > 0
                && MathF.Abs(Vector3.Dot(toFir, camera.Transform.Right)) < (depth + wide) * sight * camera.Aspect + wide
                && MathF.Abs(Vector3.Dot(toFir, camera.Transform.Up)) < (depth + wide) * sight + wide) return true;
        }
        return false;
    }

    private static bool IsIn(in Gap fir, Vector3 point, float leeway)
    {
        var offset = point - fir.Middle;
        var up = (offset.Y / fir.Extents.Y + 1) / 2;
        return up is > 0 and < 1 && new Vector2(offset.X, offset.Z).Length() < WidthAt(fir, up) + leeway;
    }

    // Half the width of a fir. The star that some have on their tip is wider than the tip.
    private static float WidthAt(in Gap fir, float up) => fir.Extents.X * Math.Max(1 - up, 0.2f);
}
