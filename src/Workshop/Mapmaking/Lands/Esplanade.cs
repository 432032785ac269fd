namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Bands of coloured stone across promenades and plazas: without them nobody sees how wide the paving is.</summary>
internal sealed class Esplanade(MapDesign design, Floor floor, MeshBook book)
{
    private const float Spacing = 11;
    private const float Piece = 2.5f;
    private const float Lift = 0.025f;
    private static readonly Color Red = Color.Hex("#A8705C"), Dark = Color.Hex("#77726C");

    public void Build()
    {
        foreach (var area in design.Land.Areas.Where(area => area.Kind is "promenade" or "plaza"))
        {
            var (low, high) = Areas.Reach(area.Points);
            var number = 0;
            for (var x = low.X + Spacing / 2; x < high.X; x += Spacing, number++)
                for (var z = low.Y; z < high.Y; z += Piece) Lay(area, new Vector2(x, z), number % 3 == 0 ? (1.6f, Red) : (0.5f, Dark));
        }
    }

    private void Lay(AreaDesign area, Vector2 from, (float Width, Color Color) band)
    {
        Vector2[] corners = [from, from + new Vector2(0, Piece), from + new Vector2(band.Width, Piece), from + new Vector2(band.Width, 0)];
        var heights = new float[4];
        // No stone lies within a metre of the edge, on a road, or where the ground is higher or lower than the paving.
        for (var i = 0; i < 4; i++)
            if (Areas.Distance(area.Points, corners[i]) > -1 || !floor.At(corners[i], out heights[i], out _) || MathF.Abs(heights[i] - area.Height) > 0.05f)
                return;
        var page = book.At(Sight.Road, "Paving", new Vector3(from.X, 0, from.Y)).Near;
        page.Quad(Corner(0), Corner(1), Corner(2), Corner(3));

        int Corner(int i) => page.Corner(new Vector3(corners[i].X, heights[i] + Lift, corners[i].Y), Vector3.UnitY, corners[i] / 9, band.Color);
    }
}
