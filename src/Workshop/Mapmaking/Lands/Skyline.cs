namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>The rest of the city, beyond the part in which one drives: silhouettes that fade into the haze, lit at night.</summary>
internal sealed class Skyline(MapDesign design, MeshBook book)
{
    private static readonly string[] Facades = ["Stone", "Glass", "Stone", "Brick"];
    private static readonly string[] Tints = ["#C9BCA4", "#D6DEE0", "#B8A78F", "#A9705A"];

    public void Build()
    {
        var random = new Random(design.Seed + 9);
        var towers = (int)design.Land.Number("skyline", 0);
        for (var i = 0; i < towers; i++)
        {
            // In groups, as towns grow.
            var angle = (i % 7 + (random.NextSingle() - 0.5f) * 0.55f) * MathF.Tau / 7;
            var away = Math.Max(design.Reach * 1.42f, 330) + 90 + random.NextSingle() * 330;
            var (sin, cos) = MathF.SinCos(angle);
            var place = new Vector2(sin, cos) * away;
            if (design.Land.Areas.Any(area => area.Kind == "water" && Areas.Distance(area.Points, place) < 45)) continue;
            var kind = design.Stadium is null ? random.Next(Facades.Length) : 1;
            var height = 55 + random.NextSingle() * random.NextSingle() * 130;
            Tower(Facades[kind], Color.Hex(Tints[kind]), place, new Vector2(20 + random.Next(16), 20 + random.Next(12)), height, random.Next(4) / 4f);
        }
    }

    private void Tower(string facade, Color tint, Vector2 place, Vector2 size, float height, float shift)
    {
        var (x, z) = (size.X / 2, size.Y / 2);
        Vector2[] corners = [new(x, z), new(-x, z), new(-x, -z), new(x, -z)];
        // Behind a stadium only the middle of the houses is seen over the roof: they are drawn all at once.
        var page = book.At(Sight.Building, facade, design.Stadium is null ? new Vector3(place.X, 0, place.Y) : Vector3.Zero).Near;
        for (var side = 0; side < 4; side++)
        {
            var (a, b) = (corners[side], corners[(side + 1) % 4]);
            var normal = side switch { 0 => Vector3.UnitZ, 1 => -Vector3.UnitX, 2 => -Vector3.UnitZ, _ => Vector3.UnitX };
            // The picture of a wall shows four windows, each 3 m wide, on each of four floors, each 3.3 m high.
            var length = MathF.Round(Vector2.Distance(a, b) / 3) / 4;
            page.Quad(Corner(a, 0, 0), Corner(a, height, 0), Corner(b, height, length), Corner(b, 0, length));

            int Corner(Vector2 at, float up, float along) =>
                page.Corner(new Vector3(place.X + at.X, up, place.Y + at.Y), normal, new Vector2(along + shift, -up / 13.2f), tint);
        }
        if (design.Stadium is not null) return;
        var roof = book.At(Sight.Building, "Plain", new Vector3(place.X, 0, place.Y)).Near;
        roof.Add(Shapes.Box(new Vector3(size.X + 1, 0.8f, size.Y + 1)), Matrix4x4.CreateTranslation(place.X, height, place.Y), tint);
        roof.Add(Shapes.Box(new Vector3(size.X * 0.4f, 6, size.Y * 0.4f)), Matrix4x4.CreateTranslation(place.X, height + 3, place.Y), tint);
    }
}
