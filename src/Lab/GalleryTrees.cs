namespace Orvo.Lab;

/// <summary>Trees with crowns of many small bunches of leaves around a darker middle.</summary>
internal static class GalleryTrees
{
    private static readonly Material Bark = new Material("Lit") { Name = "Bark" }.Set("_Color", Color.Hex("#6B5747"));
    private static readonly Material Core = new Material("Foliage") { Name = "Crown" }.Set("_Color", Color.Hex("#5F7638"));
    private static readonly Material Leaves = new Material("Foliage/Cutout") { Name = "Leaves" }.Set("_Color", Color.Hex("#7D9448"))
        .Set("_MainTex", GalleryPictures.Leaves()).Set("_Cutoff", 0.4f);
    private static readonly GalleryModel[] Near = [.. Enumerable.Range(0, 3).Select(seed => Grow(seed, sides: 9, hasLeaves: true))];
    private static readonly GalleryModel[] Far = [.. Enumerable.Range(0, 3).Select(seed => Grow(seed, sides: 7, hasLeaves: false))];

    public static MeshRenderer Plant(SceneObject parent, Vector3 place, int seed, float size, float turn)
    {
        var tree = Near[seed % Near.Length].Put(parent, "Tree", place, turn);
        tree.Levels = [new DetailLevel(55, Far[seed % Far.Length].Mesh)];
        tree.Transform.LocalScale = new Vector3(size);
        tree.Tint = Color.Lerp(Color.White, Color.Hex("#FFE0A0"), seed * 7 % 10 / 10f);
        return tree;
    }

    private static GalleryModel Grow(int seed, int sides, bool hasLeaves)
    {
        var random = new Random(seed + 40);
        var trunk = new List<(Mesh, Matrix4x4)> { (Shapes.Cylinder(0.17f, 0.11f, 2.9f, hasLeaves ? 8 : 4), Matrix4x4.CreateTranslation(0, 1.45f, 0)) };
        var (middle, crown, leaves) = (new Vector3(0, 4.3f, 0), new List<(Mesh, Matrix4x4)>(), new List<(Mesh, Matrix4x4)>());
        // The crown is made of five balls in a ring, and one on top.
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.257f + seed);
            var place = i == 5 ? middle + new Vector3(0, 0.95f, 0) : middle + new Vector3(sin * 0.95f, (i % 2 - 0.6f) * 0.55f, cos * 0.95f);
            var size = (i == 5 ? 1.25f : 0.95f) + random.NextSingle() * 0.25f;
            if (hasLeaves) trunk.Add(Branch(new Vector3(0, 2.5f + i * 0.08f, 0), place));
            crown.Add((Shade(Shapes.Sphere(1, sides), place, size, middle),
                Maths.Pose(place, Quaternion.Identity, new Vector3(size, size * 0.85f, size) * (hasLeaves ? 0.86f : 1.04f))));
            for (var bunch = 0; hasLeaves && bunch < 15; bunch++)
            {
                // Evenly around the ball, with the inner ones left out.
                var height = 1 - (bunch + 0.5f) / 15 * 1.7f;
                var (s, c) = MathF.SinCos(bunch * 2.4f + i);
                var outwards = Vector3.Normalize(new Vector3(s * MathF.Sqrt(1 - height * height), height, c * MathF.Sqrt(1 - height * height)));
                var at = place + outwards * new Vector3(size, size * 0.85f, size) * 0.9f;
                if (Vector3.Dot(outwards, at - middle) > 0.25f) leaves.Add((Bunch(at, outwards, middle, random), Matrix4x4.Identity));
            }
        }
        (Material, Mesh)[] parts = [(Bark, Mesh.Merge(trunk)), (Core, Mesh.Merge(crown))];
        return GalleryModel.Of(hasLeaves ? [.. parts, (Leaves, Mesh.Merge(leaves))] : parts);
    }

    private static (Mesh, Matrix4x4) Branch(Vector3 from, Vector3 to)
    {
        var span = to - from;
        return (Shapes.Cylinder(0.07f, 0.03f, span.Length(), 4), Maths.Pose((from + to) / 2, Maths.LookRotation(span) * Maths.FromAngles(90, 0, 0), Vector3.One));
    }

    /// <summary>Less light reaches what hangs low and deep inside.</summary>
    private static Mesh Shade(Mesh ball, Vector3 place, float size, Vector3 middle)
    {
        ball.Colors = [.. ball.Positions.Select(p => Light(place + p * size, middle))];
        return ball;
    }

    private static Color Light(Vector3 at, Vector3 middle)
    {
        var open = Math.Clamp(0.62f + (at.Y - middle.Y) * 0.17f + (at - middle).Length() * 0.08f, 0.45f, 1);
        return new Color(open, open, open * 0.95f);
    }

    private static Mesh Bunch(Vector3 at, Vector3 outwards, Vector3 middle, Random random)
    {
        var card = Shapes.Quad(1.15f, 1.15f);
        // Cards stand a little askew, so that the crown's outline is never a row of plates.
        var lean = Vector3.Normalize(outwards + new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 1.1f);
        var turn = Maths.LookRotation(-lean, Maths.LookRotation(lean).Equals(Quaternion.Identity) ? Vector3.UnitX : Vector3.UnitY)
            * Maths.FromAngles(0, 0, random.Next(360));
        for (var i = 0; i < 4; i++)
        {
            card.Positions[i] = at + Vector3.Transform(card.Positions[i], turn);
            // Light falls on the crown as a whole, not on each card.
            card.Normals[i] = Vector3.Normalize(card.Positions[i] - middle + outwards * 0.8f);
        }
        card.Colors = [.. card.Positions.Select(p => Light(p, middle))];
        return card;
    }
}
