namespace Orvo.Game.Car.Looks;

/// <summary>The side of a car, for those who lean on it.</summary>
public static class Flank
{
    /// <summary>The height of the hips that lean on the car.</summary>
    public const float Hip = 0.86f;
    /// <summary>How far from the car's side somebody stands who leans on it.</summary>
    public const float Leaning = 0.2f;

    /// <summary>How far a car's side is from its middle, at a height and so far ahead of the middle; 0 where there is none.</summary>
    /// <param name="place">The middle, from which all is measured.</param>
    /// <param name="side">-1 for the left, 1 for the right.</param>
    public static float Of(SceneObject car, Transform place, int side, float height, float ahead)
    {
        var (away, at) = (0f, new Vector2(ahead, height));
        foreach (var part in car.GetInChildren<MeshRenderer>())
        {
            if (part is SkinnedRenderer || part.Mesh is not { } mesh) continue;
            var toMiddle = part.Transform.World * place.WorldInverse;
            var corners = Array.ConvertAll(mesh.Positions, corner => Vector3.Transform(corner, toMiddle));
            foreach (var list in mesh.Triangles)
                for (var i = 0; i < list.Length; i += 3)
                {
                    var (a, b, c) = (corners[list[i]], corners[list[i + 1]], corners[list[i + 2]]);
                    // Seen from the side, the point lies in the triangle if no corner's share in it is below 0.
                    var (u, v, w) = (Turn(b, c), Turn(c, a), Turn(a, b));
                    if (u + v + w is var whole && whole != 0 && u / whole >= 0 && v / whole >= 0 && w / whole >= 0)
                        away = Math.Max(away, side * (a.X * u + b.X * v + c.X * w) / whole);
                }
        }
        return away;

        float Turn(Vector3 from, Vector3 to) => (from.Z - at.X) * (to.Y - at.Y) - (to.Z - at.X) * (from.Y - at.Y);
    }
}
