using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;

namespace Orvo.Game.World.Seasonal;

/// <summary>Decides what a snowman does next: he stands for a while, or hops in one direction until something is in his way.</summary>
public sealed class Wanderer(HoppingSnowman man, SnowMenEventActivityConfig rules)
{
    /// <summary>Metres: how high he looks for walls, his radius, and the highest step; and the Y of the ground's normal on the steepest slope.</summary>
    private const float Chest = 1.3f, Girth = 0.7f, Climb = 1.2f, Steepest = 0.85f;

    /// <summary>Metres that a snowman may stray from where he was built, or from where he stood when the room got a new master.</summary>
    private const float Farthest = 45;

    private readonly Vector3 home = man.Hop.To;
    private bool isWalking;
    private int angle;
    private double decidesAt;

    public void Think(double now)
    {
        if (now >= decidesAt)
        {
            decidesAt = now + rules.StayStateDuration;
            var walks = Draw.Chance(0.5f);
            if (walks && !isWalking) angle = Draw.Int(0, 360);
            isWalking = walks;
        }
        if (!isWalking || now < man.Hop.At + Hop.Flight) return;
        var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
        var here = man.Hop.To;
        if (FindGround(here, new Vector3(cos, 0, sin) * (rules.MoveSpeed * Hop.Flight)) is { } ahead && (IsNearer(ahead, here) || Vector3.Distance(ahead, home) < Farthest))
            man.Hop = new Hop(here, ahead, now + Hop.Rest);
        else angle = (angle + 180) % 360;
    }

    private bool IsNearer(Vector3 ahead, Vector3 here) => Vector3.Distance(ahead, home) < Vector3.Distance(here, home);

    /// <summary>Where the next hop would end; null if a wall, a car or water is in the way.</summary>
    private Vector3? FindGround(Vector3 here, Vector3 offset)
    {
        const int Solid = ~(1 << GameLayers.OpenToCars | 1 << GameLayers.IgnoreRaycast);
        var length = offset.Length();
        if (PhysicsWorld.SphereCast(here + Chest * Vector3.UnitY, Girth, offset / length, length + Girth, out _, Solid)) return null;
        return PhysicsWorld.Ray(here + offset + Climb * Vector3.UnitY, -Vector3.UnitY, 2 * Climb, out var ground, Solid) && ground.Normal.Y > Steepest
            && ground.Collider.Body is null && MatchMap.Instance?.IsLost?.Invoke(ground.Point) != true ? ground.Point : null;
    }
}
