namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    private static readonly string[] Bulbs = ["#FFD27A", "#FF3B30", "#FFD27A", "#39D98A", "#FFD27A", "#3FA7FF"];

    /// <summary>A tall tree for a square, with a star that can be seen from the other bank of the river.</summary>
    private static Prop ChristmasTree(int seed) => Lit(Conifer(14, 3.9f, "#2C4A38", "#C9D8E2", seed), 14, count: 110, size: 0.17f, star: 1) with
    {
        Solid = new Vector3(2.4f, 6, 2.4f),
        Radius = 4,
        Lamp = new Vector3(0, 4, 4.4f),
        LampRange = 16,
    };

    /// <summary>A young fir with bulbs, as shops put them outside their doors.</summary>
    private static Prop LitFir(int seed)
    {
        var height = 3.2f + seed % 3 * 0.5f;
        return Lit(Conifer(height, 1.05f, "#2F4D3A", "#C4D4DE", seed), height, count: 26, size: 0.08f, star: 0.3f) with
        { Solid = new Vector3(0.7f, 1.8f, 0.7f), Radius = 1.1f, Lamp = new Vector3(0, 1.6f, 1.3f), LampRange = 7 };
    }

    /// <summary>Bulbs wind up around a fir to the star on its tip.</summary>
    private static Prop Lit(Prop fir, float height, int count, float size, float star)
    {
        var (near, far) = (new Clay().Of("Lamps"), new Clay().Of("Lamps"));
        for (var i = 0; i < count; i++)
        {
            // Bulbs at even distances along the line, whose turns get shorter towards the tip.
            var up = 1 - MathF.Sqrt(1 - (i + 0.5f) / count);
            var (sin, cos) = MathF.SinCos(i * 0.61f);
            var (at, side) = (height * (0.13f + 0.84f * up), new Vector3(sin, 0, cos));
            var place = (Reach(fir.Near[0].Mesh, at, side) + size / 2) * side + at * Vector3.UnitY;
            near.Box(Bulbs[i % 6], place, new Vector3(size), i * 35, 45);
            if (i % 4 == 0) far.Box(Bulbs[i / 4 % 6], place, new Vector3(size * 2));
        }
        foreach (var clay in (ReadOnlySpan<Clay>)[near, far]) clay.Add(Star(star), Matrix4x4.CreateTranslation(0, height + star * 0.6f, 0), "#FFE08A");
        // Bulbs and branches do not change to their simpler forms at once, and only the full branches hold the bulbs.
        return fir with
        { Sight = Sight.Dressing, Near = [.. fir.Near, .. near.Parts], Far = [.. fir.Near, .. far.Parts], Distant = fir.Far, Surface = "Wood", IsWintry = true };
    }

    /// <summary>How far a tree's skin reaches to one side at a height.</summary>
    private static float Reach(Mesh tree, float height, Vector3 side)
    {
        var reach = 0f;
        foreach (var corners in tree.Triangles)
            for (var i = 0; i < corners.Length; i += 3)
            {
                var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
                var normal = Vector3.Cross(b - a, c - a);
                var away = Vector3.Dot(normal, a) / Vector3.Dot(normal, side);
                if (away > reach && IsWithin(a, b) && IsWithin(b, c) && IsWithin(c, a)) reach = away;

                Vector3 Corner(int number) => tree.Positions[corners[number]] - height * Vector3.UnitY;
                bool IsWithin(Vector3 from, Vector3 to) => Vector3.Dot(normal, Vector3.Cross(to - from, away * side - from)) >= 0;
            }
        return reach;
    }

    /// <summary>A tree that has dropped its leaves: limbs and twigs, each with its line of snow. Plane trees and cherries are hung with bulbs.</summary>
    /// <param name="summer">The same tree with its leaves, from which it has its box and its room.</param>
    internal static Prop BareTree(Prop summer, string kind, int seed)
    {
        const string Bark = "#5C4E48", Snow = "#F1F5FA";
        const int Limbs = 8, Twigs = 3;
        // Its height in metres, and how far its limbs reach as a share of that.
        var (tall, wide) = kind switch { "poplar" => (10.5f, 0.13f), "plane tree" => (7.8f, 0.36f), "maple" => (6.2f, 0.33f), _ => (4.8f, 0.42f) };
        var isLit = kind is "plane tree" or "cherry";
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Bar(Bark, -Vector3.UnitY * 0.2f, new Vector3(0.04f, tall * 0.45f, 0), 0.21f, 6, 0.14f).Bar(Bark, new Vector3(0.04f, tall * 0.45f, 0), new Vector3(0, tall, 0.05f), 0.14f, 5, 0.02f);
            for (var i = 0; i < Limbs; i++)
            {
                var (from, to) = Limb(i);
                Branch(clay, from, to, 0.075f);
                for (var twig = 0; twig < Twigs; twig++)
                {
                    var (sin, cos) = MathF.SinCos(i * 2.4f + twig * 2.1f + seed);
                    var root = Vector3.Lerp(from, to, 0.42f + twig * 0.24f);
                    var tip = root + new Vector3(sin * wide, 0.5f, cos * wide) * (tall * 0.2f);
                    Branch(clay, root, tip, 0.035f);
                    if (isLit) clay.Of("Lamps").Twig(twig == 1 ? "#DCEBFF" : "#FFD27A", tip - Vector3.UnitY * 0.1f, tip + Vector3.UnitY * 0.08f, 0.1f, 0).Of("Plain");
                }
            }
        }, clay =>
        {
            // Whole streets of these trees are drawn at once, so from afar they have as few corners as possible.
            clay.Twig(Bark, Vector3.Zero, new Vector3(0, tall, 0), 0.2f, 0.03f);
            for (var i = 0; i < Limbs; i++)
            {
                var (from, to) = Limb(i);
                clay.Blade(i % 2 == 0 ? Bark : Snow, from, to + Vector3.UnitY * 0.3f, 0.3f);
                if (isLit) clay.Of("Lamps").Blade("#FFD27A", to, to + new Vector3(0.08f, 0.3f, 0.08f), 0.3f).Of("Plain");
            }
        }) with
        { Solid = summer.Solid, Surface = summer.Surface, Radius = summer.Radius, IsWintry = true };

        (Vector3 From, Vector3 To) Limb(int i)
        {
            var ((sin, cos), up) = (MathF.SinCos(i * 2.4f + seed), tall * (0.34f + 0.058f * i));
            var reach = tall * wide * (1.15f - 0.09f * i);
            return (new Vector3(0, up, 0), new Vector3(sin * reach, up + tall * 0.27f, cos * reach));
        }

        static void Branch(Clay clay, Vector3 from, Vector3 to, float radius)
        {
            var lift = Vector3.UnitY * (radius * 0.9f);
            clay.Twig(Bark, from, to, radius, radius * 0.4f).Twig(Snow, Vector3.Lerp(from, to, 0.12f) + lift, to + lift, radius * 1.1f, radius * 0.7f);
        }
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
