using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>Leads a camera slowly around the player's standing car, on the sides from which nothing hides the car or its driver beside it.</summary>
public sealed class CircleAroundPlayer : Component
{
    // The first heading is in degrees from that of the car.
    private const float DegreesPerSecond = 9, FirstHeading = -140;

    /// <summary>Degrees before an obstacle at which the camera turns back.</summary>
    private const float Ahead = 12;
    private const float SecondsBetweenLooks = 0.25f;

    /// <summary>
    /// Camera heights to try, from 0 for its lowest orbit to 1 for its highest: the usual one first, then two that look over fences and hedges.
    /// </summary>
    private static readonly float[] Heights = [0.5f, 0.8f, 1];

    /// <summary>Metres to either side of the car's middle that nothing may hide: more than its length, so that it stands free.</summary>
    private const float Wide = 2.8f;

    /// <summary>How much farther away than usual the camera is, where texts beside the car leave it less room.</summary>
    public float Away { get; set; } = 1;

    private OrbitCamera camera = null!;
    private Tarvo_CarControllerV3? car;
    private float sinceLook;
    /// <summary>The <see cref="Clearness"/> of the side from which the camera began to circle. It does not go on to sides that are worse.</summary>
    private float clearness;

    /// <summary>In which direction the camera circles: 1, -1, or 0 while something is in the way on both sides.</summary>
    private float turning;

    protected override void OnEnabled()
    {
        car = Tarvo_SceneManager.Instance?.activePlayerVehicle;
        if (Object.Get<OrbitCamera>() is not { } orbit || car is null) return;
        camera = orbit;
        (camera.Follow, camera.LookAt, camera.Binding, camera.Obstacles) = (car.TPCameraAnchor, car.TPCameraAnchor, Binding.World, GameLayers.HidesCars);
        (camera.Orbits[0], camera.Orbits[1], camera.Orbits[2]) = (new(3, 6.5f * Away), new(0.6f, 7 * Away), new(0, 6.5f * Away));
        (camera.X.Value, camera.X.Speed, camera.X.Input) = (car.Transform.Angles.Y + FirstHeading, DegreesPerSecond, turning = 1);
        camera.Y.Value = Heights[0];
        FindSide();
    }

    protected override void OnFrame()
    {
        if (car.Alive() is null) return;
        camera.X.Input = Maths.MoveTowards(camera.X.Input, turning, Clock.RealFrameTime);
        if ((sinceLook += Clock.RealFrameTime) < SecondsBetweenLooks) return;
        sinceLook = 0;
        // The car may roll on, and things may move.
        if (Clearness(camera.X.Value, camera.Y.Value) < clearness - 0.01f) FindSide();
        var onwards = turning == 0 ? 1 : turning;
        turning = IsClear(onwards) ? onwards : IsClear(-onwards) ? -onwards : 0;

        bool IsClear(float side) => Clearness(camera.X.Value + side * Ahead, camera.Y.Value) >= clearness - 0.01f;
    }

    /// <summary>Cuts to the nearest side from which the whole car is seen, with room to go on circling, or to the best there is.</summary>
    private void FindSide()
    {
        const int Sides = 24, Room = 3;
        const float Step = 360f / Sides;
        var (from, best) = (camera.X.Value, -1f);
        Span<float> clear = stackalloc float[Sides];
        foreach (var height in Heights)
        {
            for (var i = 0; i < Sides; i++) clear[i] = Clearness(from + i * Step, height);
            for (var i = 0; i < Sides; i++)
            {
                // To and fro: 0, 1, -1, 2, -2 and so on.
                var side = i % 2 == 0 ? -i / 2 : (i + 1) / 2;
                var score = At(clear, side);
                for (var away = 1; away <= Room && score >= away; away++) score += Math.Min(At(clear, side - away), At(clear, side + away));
                if (score <= best) continue;
                (best, clearness, camera.X.Value, camera.Y.Value) = (score, At(clear, side), from + side * Step, height);
            }
            // So much is seen from there and all the way round it that the camera need not rise.
            if (best > Room) return;
        }

        static float At(Span<float> sides, int side) => sides[(side + Sides) % Sides];
    }

    /// <summary>1 where the whole car is seen from; less the nearer the camera would have to come, or the more is hidden.</summary>
    private float Clearness(float heading, float height)
    {
        const float Eye = 0.25f;
        var (middle, place) = (car!.TPCameraAnchor!.Position, camera.PlaceAt(heading, height));
        var way = place - middle;
        if (PhysicsWorld.SphereCast(middle, Eye, way, way.Length(), out var hit, GameLayers.HidesCars)) return 0.5f * hit.Distance / way.Length();
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)) * Wide;
        var hidden = 0;
        foreach (var point in (ReadOnlySpan<Vector3>)[middle, middle - aside, middle + aside])
            if (PhysicsWorld.Ray(place, point - place, Vector3.Distance(place, point), out _, GameLayers.HidesCars)
                || StartCam.Instance?.IsVeiled(point, place) == true) hidden++;
        return (1 - hidden / 6f) * (HidesDriver(place) ? 0.75f : 1);
    }

    /// <summary>The driver stands hidden behind his car, or behind something else.</summary>
    private bool HidesDriver(Vector3 eye)
    {
        const float Knee = 0.5f;
        if (StartCam.Instance?.Driver.Alive() is not { } driver) return false;
        var knee = driver.Transform.Position + Knee * Vector3.UnitY;
        var (from, to) = (car!.Transform.PointToLocal(eye), car.Transform.PointToLocal(knee));
        // A driver who leans on a low car stands within its outline; here he counts as beside it.
        to.X = MathF.CopySign(MathF.Max(MathF.Abs(to.X), car.Outline.Max.X + 0.05f), to.X);
        return car.Outline.IsHit(from, to - from, farthest: 1)
            || PhysicsWorld.Ray(eye, knee - eye, Vector3.Distance(eye, knee), out _, GameLayers.HidesCars);
    }
}
