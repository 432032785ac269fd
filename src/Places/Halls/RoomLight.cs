namespace Orvo.Places.Halls;

/// <summary>
/// The light of the hall's own lamps, kept in the colours of what never moves: pools under the tubes, orange around the sign, dusk below the windows.
/// So it costs nothing while the game draws.
/// </summary>
internal static class RoomLight
{
    private const float Ambient = 0.3f;

    /// <summary>The light that <see cref="Falling"/> finds on a usual face. The strengths below are chosen for it.</summary>
    private static readonly Vector3 Usual = new(0.98f, 0.83f, 0.72f);

    /// <summary>The size in metres keeps what is close to a lamp from getting far too much light.</summary>
    private static readonly (Vector3 Place, Color Color, float Strength, float Size)[] Lamps =
    [
        (new(0, 3.6f, 0), Color.Hex("#FFEBD2"), 13, 1.6f),
        (new(-4.6f, 3.6f, 8.9f), Color.Hex("#FF8A3A"), 1.5f, 0.5f),
        (new(-4.6f, 2.62f, 9.2f), Color.Hex("#FFD9A0"), 0.8f, 0.5f),
        (new(6.4f, 3.4f, -6.6f), Color.Hex("#FFE3BF"), 3.4f, 0.9f),
        (new(8.1f, 1.3f, 6.6f), Color.Hex("#8FD8FF"), 0.9f, 0.5f),
        (new(0, 3.9f, -9), Color.Hex("#FFD9A0"), 1.6f, 0.7f),
        .. Enumerable.Range(0, 4).Select(static i => (new Vector3(-8.4f, 2.9f, (i - 1.5f) * GarageHall.WindowStep), Color.Hex("#7FA8E8"), 1.5f, 1.2f)),
    ];

    /// <summary>Colours all corners below an object by the light that falls there.</summary>
    public static void Shine(SceneObject hall)
    {
        foreach (var renderer in hall.GetInChildren<MeshRenderer>(hidden: true))
        {
            if (!renderer.Enabled || renderer.GetType() != typeof(MeshRenderer) || renderer.Mesh is not { Normals.Length: > 0 } mesh
                || renderer.Material?.Shader is not ("Lit" or "Polished")) continue;
            if (mesh.Colors.Length == 0)
            {
                mesh.Colors = new Color[mesh.Positions.Length];
                Array.Fill(mesh.Colors, Color.White);
            }
            // On the floor, the light over the car falls as the renderer computes it. Elsewhere it would pass through walls, so it is cancelled out.
            var isFloor = renderer.Material.Name is "Floor" or "Marks";
            for (var i = 0; i < mesh.Colors.Length; i++)
            {
                var light = At(mesh.Positions[i], mesh.Normals[i]);
                if (!isFloor) light *= Usual / Falling(mesh.Normals[i]);
                mesh.Colors[i] *= new Color(Picked(light.X), Picked(light.Y), Picked(light.Z));
            }
        }
    }

    /// <summary>Divides large faces into small ones, so that light can change across them.</summary>
    /// <param name="longestEdge">In metres.</param>
    public static Mesh Split(Mesh mesh, float longestEdge)
    {
        var (places, normals, uv) = (mesh.Positions.ToList(), mesh.Normals.ToList(), mesh.Uv.ToList());
        var halves = new Dictionary<(int, int), int>();
        var done = new List<int>();
        var open = new Stack<(int A, int B, int C)>();
        for (var i = 0; i < mesh.Triangles[0].Length; i += 3) open.Push((mesh.Triangles[0][i], mesh.Triangles[0][i + 1], mesh.Triangles[0][i + 2]));
        while (open.TryPop(out var face))
        {
            var (a, b, c) = face;
            // The longest edge comes first; neighbours halve it at the same point.
            var (ab, bc, ca) = (Length(a, b), Length(b, c), Length(c, a));
            if (bc > ab && bc >= ca) (a, b, c) = (b, c, a);
            else if (ca > ab) (a, b, c) = (c, a, b);
            if (Length(a, b) <= longestEdge) done.AddRange([a, b, c]);
            else
            {
                var middle = Half(a, b);
                open.Push((a, middle, c));
                open.Push((middle, b, c));
            }
        }
        return new Mesh { Name = mesh.Name, Positions = [.. places], Normals = [.. normals], Uv = [.. uv], Triangles = [[.. done]] };

        float Length(int from, int to) => Vector3.Distance(places[from], places[to]);

        int Half(int from, int to)
        {
            var key = (Math.Min(from, to), Math.Max(from, to));
            if (halves.TryGetValue(key, out var known)) return known;
            places.Add((places[from] + places[to]) / 2);
            normals.Add(Vector3.Normalize(normals[from] + normals[to]));
            uv.Add((uv[from] + uv[to]) / 2);
            return halves[key] = places.Count - 1;
        }
    }

    /// <summary>The light that the renderer itself gives a face of this direction: the sky's fill and the light over the car.</summary>
    private static Vector3 Falling(Vector3 normal)
    {
        var look = GarageHall.Light;
        var (top, horizon, ground, key) = (Linear(look.Top), Linear(look.Horizon), Linear(look.Ground), Linear(GarageHall.KeyColor) * 3);
        var (above, below) = ((top * 0.6f + horizon * 0.4f) * (look.Fill * 1.5f), (ground * 0.8f + horizon * 0.12f) * (look.Fill * 1.2f));
        return Vector3.Lerp(below, above, normal.Y * 0.5f + 0.5f) + key * Math.Max(0, -Vector3.Dot(normal, GarageHall.KeyWay));
    }

    private static Vector3 Linear(Color color)
    {
        var light = color.ToLinear();
        return new Vector3(light.X, light.Y, light.Z);
    }

    /// <summary>The colour value, as one picks it, that the shaders read as this amount of light.</summary>
    private static float Picked(float amount)
    {
        // A first guess, then Newton's method on the curve by which the shaders turn values into light.
        var picked = MathF.Pow(amount, 1 / 2.2f);
        for (var i = 0; i < 3; i++)
            picked -= (picked * (picked * (picked * 0.305306f + 0.682171f) + 0.012523f) - amount) / (picked * (picked * 0.915918f + 1.364342f) + 0.012523f);
        return picked;
    }

    /// <summary>The light that all lamps give a face at this place and of this direction.</summary>
    private static Vector3 At(Vector3 place, Vector3 normal)
    {
        var light = new Vector3(Ambient);
        foreach (var lamp in Lamps)
        {
            var toLamp = lamp.Place - place;
            var distanceSquared = toLamp.LengthSquared();
            var facing = Math.Max(0, Vector3.Dot(normal, toLamp) / MathF.Sqrt(distanceSquared + 1e-4f) * 0.75f + 0.25f);
            light += Linear(lamp.Color) * (lamp.Strength * facing / (distanceSquared + lamp.Size * lamp.Size));
        }
        // Corners between floor and walls get less.
        return light * (1 - 0.35f * MathF.Exp(-place.Y * 3) * (1 - MathF.Abs(normal.Y)));
    }
}
