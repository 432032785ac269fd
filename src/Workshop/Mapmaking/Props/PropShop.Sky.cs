/*
 * Models three very large toys, a balloon, a pinwheel tower and a heap of blocks, in colours that
 * the seed picks from Stripes. The balloon's skin is turned around an axis by Shapes.Turn and then
 * goes through Striped, which gives each triangle a single colour before the mesh joins the Clay.
 * The tower's builder makes only what stands still; the Pinwheel is added through AddMovingParts,
 * and its Hub also sets the tower's height.
 */
namespace Orvo.Workshop.Mapmaking.Props;

// Balloons, pinwheels and giant toys, for the course above the clouds and for the fair.
internal static partial class PropShop
{
    private const string Cream = "#FFF3DF";
    /// <summary>
    /// Balloon and PinwheelTower index this with the seed itself, so seeds run from 0 to 4; the
    /// modulo in GiantBlocks has to match the length.
    /// </summary>
    private static readonly (string Bold, string Light)[] Stripes =
        [("#F0405A", Cream), ("#2E9BFF", Cream), ("#FF8A3C", "#FFD166"), ("#2FC98C", Cream), ("#A06BFF", "#FFC9E6")];

    /// <summary>A striped hot-air balloon. Its origin is the foot of its basket.</summary>
    private static Prop Balloon(int seed)
    {
        return Prop.Make(Sight.Building, clay => Build(clay, 32, 14), clay => Build(clay, 16, 7)) with { Flies = true, Solid = new Vector3(2.2f, 1.7f, 2.2f), Surface = "Wood", Radius = 9 };

        void Build(Clay clay, int sides, int rings)
        {
            const float Radius = 8.5f, Mouth = 7;
            var (bold, light) = Stripes[seed];
            var skin = Shapes.Turn("Balloon", sides, rings + 1, ring =>
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * ring / rings);
                // Round above, drawn in towards its mouth.
                var wide = cos > 0 ? sin : sin * (1 - 0.22f * cos * cos) * (1 + cos * 0.18f);
                // The halves meet at cos = 0 with the same width and height, so no step shows. At
                // cos = -0.5 the width is 0.866 * 0.945 * 0.91 = 0.745, which makes 6.3 m where a
                // sphere would have 7.4.
                return (new Vector2(wide * Radius, cos * Radius * (cos > 0 ? 1 : 1.22f)), Vector2.Normalize(new Vector2(sin, cos * 0.9f)));
            });
            clay.Of("Balloon").Add(Striped(skin, sides, bold, light), Matrix4x4.CreateTranslation(0, Mouth + Radius * 1.22f, 0), "#FFFFFF")
                .Of("Toy").Box("#B98250", new Vector3(0, 0.8f, 0), new Vector3(2, 1.6f, 2)).Box(bold, new Vector3(0, 1.55f, 0), new Vector3(2.2f, 0.3f, 2.2f));
            foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
                clay.Bar("#7A5C48", new Vector3(x * 0.95f, 1.5f, z * 0.95f), new Vector3(x * 1.5f, Mouth + 0.9f, z * 1.5f), 0.06f, 4);
        }
    }

    /// <summary>Paints pairs of sides in the two colours by turns.</summary>
    private static Mesh Striped(Mesh mesh, int sides, string bold, string light)
    {
        var list = mesh.Triangles[0];
        // Corners are copied so that no two triangles share one; a shared corner has one colour
        // and would blur the edge between stripes. Their order is kept, so the triangles still
        // face the same way.
        var made = new Mesh
        {
            Positions = [.. list.Select(i => mesh.Positions[i])],
            Normals = [.. list.Select(i => mesh.Normals[i])],
            Uv = new Vector2[list.Length],
            Colors = new Color[list.Length],
            Triangles = [[.. Enumerable.Range(0, list.Length)]],
        };
        for (var i = 0; i < list.Length; i += 3)
        {
            // Each row has sides + 1 corners, the last closing the seam, so the lowest column
            // names the side. With 32 sides, corners 5, 6 and 38 are in columns 5, 6 and 5: side
            // 5, pair 2, bold.
            var side = Math.Min(list[i] % (sides + 1), Math.Min(list[i + 1] % (sides + 1), list[i + 2] % (sides + 1)));
            for (var corner = 0; corner < 3; corner++) made.Colors[i + corner] = Color.Hex(side / 2 % 2 == 0 ? bold : light);
        }
        return made;
    }

    /// <summary>A tower with sails of paper, as high as a house of ten floors.</summary>
    private static Prop PinwheelTower(int seed) => Prop.Make(Sight.Building, clay =>
    {
        var (bold, _) = Stripes[seed];
        clay.Of("Toy").Post(Cream, Vector3.Zero, 3.4f, Pinwheel.Hub, 16, 1.5f).Post(bold, Vector3.Zero, 3.7f, 2.2f, 16, 3.5f);
        // The tower narrows from 3.4 to 1.5, so its radius at a share is 3.4 - 1.9 * share. Each
        // band starts 0.1 wider: at 0.3 it is 2.93 around 2.83.
        foreach (var share in (ReadOnlySpan<float>)[0.3f, 0.55f, 0.8f])
            clay.Post(bold, new Vector3(0, Pinwheel.Hub * share, 0), 3.5f - 1.9f * share, 1.5f, 16, 3.4f - 1.9f * share);
        clay.Ball(bold, new Vector3(0, Pinwheel.Hub, 0), new Vector3(2), 14)
            .Bar(Cream, new Vector3(0, Pinwheel.Hub, 0), new Vector3(0, Pinwheel.Hub, 3), 0.6f, 10);
    }) with
    { Solid = new Vector3(6, 20, 6), Radius = 4, AddMovingParts = wheel => wheel.Add<Pinwheel>() };

    /// <summary>Building blocks as large as houses.</summary>
    private static Prop GiantBlocks(int seed) => Prop.Make(Sight.Building, clay =>
    {
        const float Side = 5;
        (float X, float Level, float Z, float Turn)[] places = [(0, 0, 0, 12), (5.8f, 0, 1.5f, -20), (2.4f, 1, 0.6f, 34)];
        for (var i = 0; i < places.Length; i++)
        {
            var (x, level, z, turn) = places[i];
            var (bold, _) = Stripes[(seed + i * 2) % 5];
            var middle = new Vector3(x, (level + 0.5f) * Side, z);
            clay.Of("Toy").Box(bold, middle, new Vector3(Side), turn);
            // Each box is longer than the block and sticks out of two opposite faces, so turns of
            // 0 and 90 cover the four walls. Cream stands out by 4 cm and the diamond by 8, which
            // keeps the diamond in front.
            foreach (var side in (ReadOnlySpan<int>)[0, 90])
                clay.Box(Cream, middle, new Vector3(Side * 0.74f, Side * 0.74f, Side + 0.08f), turn + side)
                    .Box(bold, middle, new Vector3(Side * 0.4f, Side * 0.4f, Side + 0.16f), turn + side, roll: 45);
        }
    }) with
    { Solid = new Vector3(5, 9, 5), Radius = 7 };
}
