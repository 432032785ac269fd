using Orvo.Engine.Physics;

namespace Orvo.Game.Base;

public static partial class Extensions
{
    /// <summary>Whether an avatar of the match touches a box.</summary>
    public static bool IsAnyCharacterInside(this Bounds bounds) => Current<IMatch>.It?.Characters.Any(walker => walker?.Bounds.Meets(bounds) == true) == true;

    /// <summary>Whether a car touches a box.</summary>
    public static bool IsAnyCarInside(this Bounds bounds)
    {
        var found = new List<Collider>();
        PhysicsWorld.InBox(bounds.Center, bounds.Size, Quaternion.Identity, found, 1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider);
        return found.Count > 0;
    }
}
