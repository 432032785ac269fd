using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Match.Bots;

// Feelers to both sides of the nose: walls push the car away, other cars excite its driver, and a slower one ahead is passed.
public sealed partial class Tarvo_AICarController
{
    /// <summary>From this on the driver only gets out of the way, and does not steer towards his line meanwhile.</summary>
    private const float StrongAvoidance = 0.5f;
    /// <summary>Degrees from the nose to each side: of the feelers for walls, and of those by which the car steers while it backs.</summary>
    private const float WideAngle = 25, TightAngle = 6;
    /// <summary>Metres that the feelers of a standing car reach.</summary>
    private const float ShortestRay = 3;
    /// <summary>Kilometres an hour at which they are longest.</summary>
    private const float FastestRays = 300;
    private const int Cars = 1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider;
    private const int Obstacles = ~(1 << GameLayers.OpenToBots | 1 << GameLayers.IgnoreRaycast);

    /// <summary>How the driver steers out of the way: below 0 to the left, above 0 to the right.</summary>
    private float avoidance;
    // Both mean that any other car is near, not only the player's. This one leads to nitro.
    private bool touchingMachine;
    // This one leads to an emoji.
    private bool touchedPlayer;

    private void Feel()
    {
        var fast = Math.Clamp(carController.Speed / FastestRays, 0, 1);
        var origin = FrontAxle + Vector3.UnitY * 0.5f;
        avoidance = Wall(WideAngle) - Wall(-WideAngle) + Passing();
        // While the car backs away from a wall, it steers the other way.
        if (carController.gearDirection == -1) avoidance += Nearness(-TightAngle) - Nearness(TightAngle);

        float Wall(float angle)
        {
            const float Strength = 1.2f;
            if (!Ray(angle, ShortestRay + 22 * fast, Obstacles, out var hit)) return 0;
            if (hit.Body is null) return -Strength * (1 - Math.Clamp(hit.Distance / carController.Speed, 0, 1));
            touchingMachine = touchedPlayer = true;
            return 0;
        }

        // Passes the car ahead on the side where that leaves more room.
        float Passing()
        {
            const float Width = 0.9f, SecondsAhead = 0.9f, Strength = 0.45f;
            if (carController.Speed < CreepSpeed || !PhysicsWorld.SphereCast(origin, Width, Transform.Forward,
                    carController.Speed / 3.6f * SecondsAhead, out var hit,
                Cars, carController.RigidBody) || hit.Body is not { } other) return 0;
            touchingMachine = touchedPlayer = true;
            return Transform.PointToLocal(other.Position).X > 0 ? -Strength : Strength;
        }

        // 1 for something that touches the nose, 0 for nothing within reach.
        float Nearness(float angle)
        {
            var length = ShortestRay + 27 * fast;
            return Ray(angle, length, Layers.All, out var hit) ? 1 - hit.Distance / length : 0;
        }

        bool Ray(float angle, float length, int layers, out Hit hit) =>
            PhysicsWorld.Ray(origin, Vector3.Transform(Transform.Forward, Maths.AxisAngle(Transform.Up, angle)), length, out hit, layers,
                carController.RigidBody);
    }
}
