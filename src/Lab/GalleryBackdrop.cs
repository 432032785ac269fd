using Orvo.Places;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Lab;

/// <summary>What lies behind the street: meadows, hills in three rows, and the towers of the next town.</summary>
internal static class GalleryBackdrop
{
    public static void Build(SceneObject street)
    {
        var meadow = new Material("Lit") { Name = "Meadow" }.Set("_Color", Color.Hex("#8C9A5B")).Set("_MainTex", GalleryPictures.Meadow());
        Stagecraft.Put(street, "Ground", Shapes.Plane(1900, 1900, 9), meadow, new Vector3(0, -0.04f, 0), Shadows.Off);
        var plain = new Material("Lit") { Name = "Hills" };
        for (var row = 0; row < 3; row++)
            Stagecraft.Put(street, "Hills", Hills(360 + row * 110, 16 + row * 26, row,
                Color.Hex(row switch { 0 => "#7C8A50", 1 => "#6E7E58", _ => "#66766A" })), plain, Vector3.Zero, Shadows.Off);

        var random = new Random(8);
        var towers = GalleryModel.Of(clay =>
        {
            string[] tones = ["#A9A49C", "#8F989E", "#B5A48F", "#99908A"];
            for (var i = 0; i < 26; i++)
            {
                var (x, height) = ((i - 12.5f) * 11 + random.Next(6), 18 + random.Next(26) + 60 / (1 + MathF.Abs(i - 14) * 0.5f));
                clay.Box(tones[i % 4], new Vector3(x, height / 2, random.Next(60)), new Vector3(10 + random.Next(8), height, 12));
            }
        });
        towers.Put(street, "Towers", new Vector3(15, 0, 300), 0, Shadows.Off);
        towers.Put(street, "Towers", new Vector3(-20, 0, -310), 180, Shadows.Off);
    }

    /// <summary>A ring of slopes that rise away from the middle.</summary>
    private static Mesh Hills(float radius, float height, int seed, Color color)
    {
        const int Sides = 96;
        var page = new MeshPage();
        for (var i = 0; i < Sides; i++)
        {
            var (foot, next) = (Point(i, 0), Point(i + 1, 0));
            var (top, nextTop) = (Point(i, 1), Point(i + 1, 1));
            page.Quad(foot, top, nextTop, next);
        }
        var mesh = page.ToMesh();
        mesh.ComputeNormals();
        return mesh;

        int Point(int side, int up)
        {
            var (sin, cos) = MathF.SinCos(side % Sides * MathF.Tau / Sides);
            var rise = PlaneNoise.Layers(new Vector2(sin, cos) * 3.5f, 3, seed * 9);
            var at = new Vector3(sin, 0, cos) * (radius + up * 90) + new Vector3(0, up == 0 ? -2 : height * (0.75f + rise * 0.9f), 0);
            return page.Corner(at, Vector3.UnitY, Vector2.Zero, color);
        }
    }
}
