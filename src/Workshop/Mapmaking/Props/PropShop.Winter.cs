namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    private static readonly string[] Bulbs = ["#FFD27A", "#FF3B30", "#FFD27A", "#39D98A", "#FFD27A", "#3FA7FF"];

    /// <summary>The tall one on a square, with a star that is seen from the other bank.</summary>
    private static Prop ChristmasTree(int seed) => Lit(Conifer(14, 3.9f, "#2C4A38", "#C9D8E2", seed), 14, 3.9f, 110, 0.17f, 1) with
    {
        Solid = new Vector3(2.4f, 6, 2.4f),
        Radius = 4,
        Lamp = new Vector3(0, 4, 4.4f),
        LampRange = 16,
    };

    /// <summary>A young fir in a box, as shops put them before their doors.</summary>
    private static Prop LitFir(int seed)
    {
        var height = 3.2f + seed % 3 * 0.5f;
        return Lit(Conifer(height, 1.05f, "#2F4D3A", "#C4D4DE", seed), height, 1.05f, 26, 0.08f, 0.3f) with
        { Solid = new Vector3(0.7f, 1.8f, 0.7f), Radius = 1.1f, Lamp = new Vector3(0, 1.6f, 1.3f), LampRange = 7 };
    }

    /// <summary>Bulbs wind up around a fir to the star on its tip.</summary>
    private static Prop Lit(Prop fir, float height, float wide, int count, float size, float star)
    {
        var (near, far) = (new Clay().Of("Lamps"), new Clay().Of("Lamps"));
        for (var i = 0; i < count; i++)
        {
            // Equal steps along the line, whose turns grow shorter upwards.
            var up = 1 - MathF.Sqrt(1 - (i + 0.5f) / count);
            var (sin, cos) = MathF.SinCos(i * 0.61f);
            var away = wide * MathF.Pow(1 - up, 0.85f) * 0.9f + size * 0.6f;
            var place = new Vector3(sin * away, height * (0.13f + 0.84f * up), cos * away);
            near.Box(Bulbs[i % 6], place, new Vector3(size), i * 35, 45);
            if (i % 4 == 0) far.Box(Bulbs[i / 4 % 6], place, new Vector3(size * 2));
        }
        foreach (var clay in (ReadOnlySpan<Clay>)[near, far]) clay.Add(Star(star), Matrix4x4.CreateTranslation(0, height + star * 0.6f, 0), "#FFE08A");
        return fir with { Sight = Sight.Dressing, Near = [.. fir.Near, .. near.Parts], Far = [.. fir.Far, .. far.Parts], Surface = "Wood", IsWintry = true };
    }

    /// <summary>Street trees wear bulbs all over their crowns: warm ones, with a few cold sparks.</summary>
    /// <param name="every">One of so many corners of the crown has a bulb.</param>
    public static (string Material, Mesh Mesh)[] LightsOn((string Material, Mesh Mesh)[] tree, int every, float size)
    {
        var crown = tree.First(static part => part.Material == "Leaves").Mesh;
        var lamps = new Clay().Of("Lamps");
        for (var i = 2; i < crown.Positions.Length; i += every)
            if (crown.Uv[i] == TreeCrown.Leafy)
                lamps.Add(Shapes.Sphere(size, 4), Matrix4x4.CreateTranslation(crown.Positions[i] + crown.Normals[i] * 0.03f), i % 4 == 0 ? "#DCEBFF" : "#FFD27A");
        return lamps.Parts;
    }

    /// <summary>Stars on a line over an avenue.</summary>
    private static Prop StarGarland(int seed)
    {
        const float Across = 17.4f;
        return Prop.Make(Sight.Dressing, clay => Hang(clay, 15, true), clay => Hang(clay, 5, false)) with
        { Solid = new Vector3(0.2f, 4, 0.2f), Surface = "Metal", Lamp = new Vector3(0, 6, Across / 2), LampRange = 15, Radius = 0.4f, IsWintry = true };

        void Hang(Clay clay, int count, bool isNear)
        {
            foreach (var z in (ReadOnlySpan<float>)[0, Across]) clay.Of("Plain").Post(DarkSteel, new Vector3(0, 0, z), 0.08f, 8.6f, isNear ? 5 : 3);
            for (var i = 0; i < count; i++)
            {
                var (a, b) = (Line(i / (float)count), Line((i + 1f) / count));
                if (isNear) clay.Of("Plain").Bar("#23282E", a, b, 0.02f, 3);
                var below = (a + b) / 2 - Vector3.UnitY * 0.16f;
                if (!isNear || i % 3 == 1)
                {
                    // The largest hangs over the middle of the road.
                    var size = 0.55f + 0.4f * MathF.Sin(MathF.PI * (i + 0.5f) / count);
                    clay.Of("Lamps").Add(Star(size), Maths.Pose(below - Vector3.UnitY * (size * 0.9f), Maths.FromAngles(0, 90, 0), Vector3.One),
                        (i / 3 + seed) % 2 == 0 ? "#FFD98C" : "#CFE6FF");
                }
                else clay.Of("Lamps").Box("#FFE2A8", below, new Vector3(0.13f, 0.18f, 0.13f));
            }
        }

        static Vector3 Line(float t) => new(0, 8.5f - 3.4f * t * (1 - t), t * Across);
    }

    /// <summary>Five points that face along z, thick in the middle.</summary>
    private static Mesh Star(float radius)
    {
        var page = new MeshPage();
        for (var i = 0; i < 10; i++)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var (middle, a, b) = (new Vector3(0, 0, side * radius * 0.22f), Rim(side > 0 ? i : i + 1), Rim(side > 0 ? i + 1 : i));
                var normal = Vector3.Normalize(Vector3.Cross(a - middle, b - middle));
                page.Triangle(Corner(middle), Corner(a), Corner(b));

                int Corner(Vector3 place) => page.Corner(place, normal, Vector2.Zero, Color.White);
            }
        return page.ToMesh();

        Vector3 Rim(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            return new Vector3(sin, cos, 0) * (i % 2 == 0 ? radius : radius * 0.42f);
        }
    }
}
