namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>
/// Fills the water areas of a map. Around those that are not wild it builds stone quays with railings; on a beach it lays the strip over which waves run.
/// </summary>
internal sealed class Waterfront(MapDesign design, Floor floor, MeshBook book)
{
    private const float Tile = 60;
    private const float Ledge = 3.1f;

    /// <summary>Where the land lies lower than the quay, a slope of this width lets cars roll onto its ledge.</summary>
    private const float Ramp = 6;
    /// <summary>How far the slope reaches down.</summary>
    private const float Drop = 0.8f;

    /// <summary>Where the sea meets a beach: along x, at this z. The area of its water begins 9.5 m further out.</summary>
    public const float Shoreline = -55;
    private static readonly Color Stone = Color.Hex("#B3ADA1"), Wall = Color.Hex("#8C8981"), Wet = Color.Hex("#5E625C"), Iron = Color.Hex("#2E4A4C");

    public void Build()
    {
        foreach (var area in design.Land.Areas.Where(area => area.Kind == "water"))
        {
            Fill(area);
            if (!area.IsWild) Quay(area);
            else if (design.Land.Number("shore", 0) > 0) Wash();
        }
    }

    /// <summary>The strip of sand over which waves run; its shader moves them.</summary>
    private void Wash()
    {
        const float Out = 6, Up = 17, Row = 1.6f, Column = 4;
        var reach = design.Reach + 200;
        for (var x = -reach; x < reach; x += Column)
            for (var z = Shoreline - Out; z < Shoreline + Up; z += Row)
            {
                var page = book.At(Sight.Land, "Wash", new Vector3(x, 0, z)).Near;
                if (Corner(x, z) is { } a && Corner(x, z + Row) is { } b && Corner(x + Column, z + Row) is { } c && Corner(x + Column, z) is { } d) page.Quad(a, b, c, d);

                int? Corner(float right, float back) => floor.At(new Vector2(right, back), out var ground, out _)
                    ? page.Corner(new Vector3(right, ground + 0.07f, back), Vector3.UnitY, Vector2.Zero, Color.White) : null;
            }
    }

    /// <summary>Fills an area with level tiles of water; where they reach into the land, the banks hide them.</summary>
    private void Fill(AreaDesign area)
    {
        var water = area.IsWild ? design.Land.Number("shore", 0) > 0 ? "Surf" : "Lake" : design.Land.Number("sea", 0) > 0 ? "Sea" : "Water";
        var (low, high) = Areas.Reach(area.Points);
        for (var z = MathF.Floor(low.Y / Tile); z * Tile < high.Y; z++)
            for (var x = MathF.Floor(low.X / Tile); x * Tile < high.X; x++)
            {
                var corner = new Vector2(x, z) * Tile;
                if (Areas.Distance(area.Points, corner + new Vector2(Tile / 2)) > Tile * 0.75f) continue;
                var page = book.At(Sight.Land, water, new Vector3(corner.X + Tile / 2, 0, corner.Y + Tile / 2)).Near;
                page.Quad(Corner(0, 0), Corner(0, 1), Corner(1, 1), Corner(1, 0));

                int Corner(int right, int up) =>
                    page.Corner(new Vector3(corner.X + right * Tile, area.Height, corner.Y + up * Tile), Vector3.UnitY, new Vector2(right, up), Color.White);
            }
    }

    /// <summary>A ledge of stone over the slope between land and water, a wall below it, and a railing that keeps cars dry.</summary>
    private void Quay(AreaDesign area)
    {
        var points = area.Points.Select(point => new Vector2(point[0], point[1])).ToArray();
        // The outline has to run so that the water lies to its left.
        var turn = points.Select((point, i) => Cross(point, points[(i + 1) % points.Length])).Sum();
        if (turn < 0) Array.Reverse(points);
        var inner = new Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var (before, after) = (ToWater(points[(i + points.Length - 1) % points.Length], points[i]), ToWater(points[i], points[(i + 1) % points.Length]));
            inner[i] = points[i] + (before + after) * (Ledge / (1 + Vector2.Dot(before, after)));
        }
        for (var i = 0; i < points.Length; i++)
        {
            var next = (i + 1) % points.Length;
            var pieces = Math.Max(1, (int)MathF.Round(Vector2.Distance(points[i], points[next]) / 4));
            for (var piece = 0; piece < pieces; piece++)
            {
                var (t, u) = (piece / (float)pieces, (piece + 1f) / pieces);
                var (a, b) = (Vector2.Lerp(points[i], points[next], t), Vector2.Lerp(points[i], points[next], u));
                if (Math.Max(MathF.Abs(a.X), MathF.Abs(a.Y)) > design.Reach + 12) continue;
                Piece(area.Height, a, b, Vector2.Lerp(inner[i], inner[next], u), Vector2.Lerp(inner[i], inner[next], t), piece);
            }
        }

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

        static Vector2 ToWater(Vector2 a, Vector2 b)
        {
            var direction = Vector2.Normalize(b - a);
            return new Vector2(-direction.Y, direction.X);
        }
    }

    /// <summary>One piece of the quay: from a to b along the land, from d to c along the water.</summary>
    private void Piece(float water, Vector2 a, Vector2 b, Vector2 c, Vector2 d, int number)
    {
        var top = design.Land.Number("height", 0.2f) + 0.28f;
        var middle = new Vector3((a.X + c.X) / 2, top, (a.Y + c.Y) / 2);
        var toWater = Vector3.Normalize(Up(d - a, 0));
        // The slope's corners are cut like those of the ledge, so that no gap opens between two sides.
        var (aFoot, bFoot) = (Up(a - (d - a) * (Ramp / Ledge), top - Drop), Up(b - (c - b) * (Ramp / Ledge), top - Drop));
        var (near, far) = book.At(Sight.Building, "Plain", middle);
        foreach (var page in new[] { near, far })
        {
            if (page == near) Face(page, aFoot, Up(a, top), Up(b, top), bFoot, Vector3.Normalize(Vector3.UnitY * Ramp - toWater * Drop), Stone);
            Face(page, Up(a, top), Up(d, top), Up(c, top), Up(b, top), Vector3.UnitY, Stone);
            Face(page, Up(d, top), Up(d, water + (page == near ? 0.5f : -0.5f)), Up(c, water + (page == near ? 0.5f : -0.5f)), Up(c, top), toWater, Wall);
            if (page == near) Face(page, Up(d, water + 0.5f), Up(d, water - 1), Up(c, water - 1), Up(c, water + 0.5f), toWater, Wet);
        }
        book.SolidQuad("Concrete", aFoot, Up(a, top), Up(b, top), bFoot);
        book.SolidQuad("Concrete", Up(a, top), Up(d, top), Up(c, top), Up(b, top));
        book.SolidQuad("Concrete", Up(d, top), Up(d, water - 6), Up(c, water - 6), Up(c, top));

        // The railing stands a little back from the edge.
        var (from, to) = (Up(Vector2.Lerp(a, d, 0.84f), top), Up(Vector2.Lerp(b, c, 0.84f), top));
        var (railNear, railFar) = book.At(Sight.Dressing, "Plain", middle);
        railNear.Add(Shapes.Box(new Vector3(0.12f, 1.14f, 0.12f)), Matrix4x4.CreateTranslation(from + Vector3.UnitY * 0.57f), Iron);
        foreach (var (height, size) in new[] { (1.1f, 0.09f), (0.72f, 0.05f), (0.36f, 0.05f) }) Rail(railNear, height, size);
        Rail(railFar, 0.95f, 0.3f);
        var lift = Vector3.UnitY * 1.15f;
        book.SolidQuad("Barrier", from, from + lift, to + lift, to);
        book.SolidQuad("Barrier", to, to + lift, from + lift, from);
        // Posts to moor ships, and lamps close to the railing, where no car gets between them.
        if (number % 4 == 1)
            near.Add(Shapes.Cylinder(0.2f, 0.26f, 0.6f, 8), Matrix4x4.CreateTranslation(Up(Vector2.Lerp(a, d, 0.95f), top + 0.3f)), Color.Hex("#2A2D30"));
        if (number % 6 == 3) book.Stand("quay lamp", 0, Up(Vector2.Lerp(a, d, 0.77f), top), MathF.Atan2(toWater.X, toWater.Z) * Maths.ToDegrees);

        void Rail(MeshPage page, float height, float size)
        {
            var (low, high) = (Vector3.UnitY * (height - size), Vector3.UnitY * height);
            Face(page, from + low, from + high, to + high, to + low, -toWater, Iron);
            Face(page, to + low, to + high, from + high, from + low, toWater, Iron);
        }
    }

    private static Vector3 Up(Vector2 place, float height) => new(place.X, height, place.Y);

    private static void Face(MeshPage page, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 normal, Color color) =>
        page.Quad(page.Corner(a, normal, Vector2.Zero, color), page.Corner(b, normal, Vector2.Zero, color), page.Corner(c, normal, Vector2.Zero, color),
            page.Corner(d, normal, Vector2.Zero, color));
}
