using Orvo.Engine.Physics;

namespace Orvo.Places.Roads;

/// <summary>The ground of a map that stands in the scene.</summary>
internal static class SceneGround
{
    /// <summary>The heights between which ground is looked for.</summary>
    private const float Sky = 900, Deep = -200;

    /// <summary>
    /// The height of the ground at a place. Where several grounds lie above each other it is the one nearest to the given height, or the lowest.
    /// </summary>
    /// <exception cref="InvalidDataException">There is none, not even under a wall.</exception>
    public static float At(Vector3 place, float? height)
    {
        var best = float.NaN;
        Hit? wall = null;
        // A little beside the place, which may lie on the seam between two triangles.
        var from = new Vector3(place.X + 0.013f, Sky, place.Z + 0.017f);
        while (PhysicsWorld.Ray(from, -Vector3.UnitY, from.Y - Deep, out var hit))
        {
            // Cars stand on meshes; boxes are walls, houses and trunks.
            var isGround = hit is { Collider: MeshCollider, Body: null };
            if (!isGround) wall = hit;
            else if (float.IsNaN(best) || height is not { } near || MathF.Abs(hit.Point.Y - near) < MathF.Abs(best - near)) best = hit.Point.Y;
            from.Y = hit.Point.Y - (isGround ? 0.05f : 0.5f);
        }
        if (!float.IsNaN(best)) return best;
        throw new InvalidDataException(wall is { } hidden
            ? $"{place.X:0} {place.Z:0} lies in a wall of {hidden.Collider.Surface?.Name}"
            : $"there is no ground at {place.X:0} {place.Z:0}");
    }
}
