using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Match.Party;

/// <summary>Finds where things that are thrown about come to lie. The client that throws them asks, and tells all others the place.</summary>
internal static class Landing
{
    private const int Tries = 12;
    /// <summary>Metres above a place from which walls and the ground are looked for.</summary>
    private const float Eye = 2.5f;

    /// <summary>How far down the ground is looked for below a flying car, in metres.</summary>
    public const float Deepest = 30;

    /// <summary>Everything that stands fast.</summary>
    public const int Ground = Layers.All & ~(1 << GameLayers.CarOtherCollider | 1 << GameLayers.CarCollider | 1 << GameLayers.Character
        | 1 << GameLayers.Gears | 1 << GameLayers.OpenToHunter);

    /// <summary>The ground below a car that may fly; the place itself where no ground is near enough.</summary>
    public static Vector3 Below(Vector3 place) => Below(place, out var found) ? found : place;

    /// <summary>A place on the ground around another one, neither behind a wall nor off the map.</summary>
    /// <param name="reach">How far it may lie along each side, in metres.</param>
    public static Vector3 Near(Vector3 middle, float reach)
    {
        for (var i = 0; i < Tries; i++)
        {
            var offset = new Vector3(Draw.Float(-reach, reach), 0, Draw.Float(-reach, reach));
            if (PhysicsWorld.Ray(middle + Vector3.UnitY * Eye, offset, offset.Length(), out _, Ground) || !Below(middle + offset, out var found)) continue;
            if (MatchMap.Instance?.IsLost?.Invoke(found) != true) return found;
        }
        return Below(middle);
    }

    private static bool Below(Vector3 place, out Vector3 found)
    {
        var hasGround = PhysicsWorld.Ray(place + Vector3.UnitY * Eye, -Vector3.UnitY, Deepest, out var hit, Ground);
        found = hit.Point;
        return hasGround;
    }
}
