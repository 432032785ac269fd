using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Builds the board that cars drive on: thick, rounded, and bent along its cuts.</summary>
internal sealed class DeckMesher(MeshBook book)
{
    /// <summary>How thick the board is, and how wide the kerb beside it.</summary>
    public const float Depth = 1.3f, Kerb = 0.7f;
    // Chamfer is how much narrower the board is below, Stripe the width of the painted stripe at its edge; OverTop is how far painted marks lie
    // above it.
    private const float KerbHeight = 0.3f, Chamfer = 0.7f, Stripe = 0.34f, OverTop = 0.012f;

    /// <summary>One face of the board: its two edges by half the width of the way, and its colour by the number of the panel.</summary>
    private readonly record struct Face(Func<float, Vector2> From, Func<float, Vector2> To, Func<int, string> Paint, string Material = "Toy");

    /// <param name="ribs">The cuts through a piece of way. Panels begin and end at cuts.</param>
    /// <param name="surface">What the wheels feel.</param>
    public void Lay(IReadOnlyList<Rib> ribs, DeckLook look, string surface)
    {
        var faces = Faces(look);
        var panels = Panels(ribs, look.PanelLength);
        for (var i = 1; i < ribs.Count; i++)
            foreach (var face in faces) Draw(ribs[i - 1], ribs[i], face, panels[i - 1], surface);
        Close(ribs[0], look, surface, isStart: true);
        Close(ribs[^1], look, surface, isStart: false);
        if (look.Arrows is { } arrows) Arrows(ribs, arrows);
        if (look.Dashes is { } dashes) Dashes(ribs, dashes);
    }

    /// <summary>For each pair of neighbouring cuts the number of the panel between them. All panels are about as long, however far apart the cuts lie.</summary>
    private static int[] Panels(IReadOnlyList<Rib> ribs, float length)
    {
        var (along, way) = (new float[ribs.Count], 0f);
        for (var i = 1; i < ribs.Count; i++) along[i] = way += Vector3.Distance(ribs[i - 1].Place, ribs[i].Place);
        // So long that evenly spaced cuts divide into panels of equally many.
        var apart = way / (ribs.Count - 1);
        length = Math.Max(1, MathF.Round(length / apart)) * apart;
        return [.. Enumerable.Range(1, ribs.Count - 1).Select(i => (int)((along[i - 1] + along[i]) / 2 / length))];
    }

    private static List<Face> Faces(DeckLook look)
    {
        var faces = new List<Face>();
        string Top(int panel) => panel % 2 == 0 ? look.Panel : look.OtherPanel;
        string Edge(int panel) => panel % 2 == 0 ? look.Edge : look.OtherEdge;
        string Body(int panel) => look.Body;
        if (look.IsChecked)
        {
            const int Columns = 8;
            for (var column = 0; column < Columns; column++)
            {
                var (left, odd) = (column / (float)Columns * 2 - 1, column % 2);
                faces.Add(new(half => new(half * left, 0), half => new(half * (left + 2f / Columns), 0), panel => Top(panel + odd)));
            }
        }
        else
        {
            faces.Add(new(half => new(-half, 0), half => new(-half + Stripe, 0), Edge));
            faces.Add(new(half => new(-half + Stripe, 0), half => new(half - Stripe, 0), Top));
            faces.Add(new(half => new(half - Stripe, 0), half => new(half, 0), Edge));
        }
        if (look.HasKerbs)
        {
            (float X, float Y)[] kerb = [(0, 0), (0.14f, KerbHeight), (Kerb - 0.14f, KerbHeight), (Kerb, KerbHeight - 0.14f)];
            for (var i = 1; i < kerb.Length; i++)
            {
                var (a, b) = (kerb[i - 1], kerb[i]);
                // The kerb's top is a line of light that shows the way after dark.
                var material = i == 2 ? "Toy light" : "Toy";
                faces.Add(new(half => new(half + a.X, a.Y), half => new(half + b.X, b.Y), Edge, material));
                faces.Add(new(half => new(-half - b.X, b.Y), half => new(-half - a.X, a.Y), Edge, material));
            }
        }
        var (rim, top) = look.HasKerbs ? (Kerb, KerbHeight - 0.14f) : (0, 0);
        faces.Add(new(half => new(half + rim, top), half => new(half + rim, -Depth / 2), Body));
        faces.Add(new(half => new(half + rim, -Depth / 2), half => new(half + rim - Chamfer, -Depth), Body));
        faces.Add(new(half => new(half + rim - Chamfer, -Depth), half => new(-half - rim + Chamfer, -Depth), Body));
        faces.Add(new(half => new(-half - rim + Chamfer, -Depth), half => new(-half - rim, -Depth / 2), Body));
        faces.Add(new(half => new(-half - rim, -Depth / 2), half => new(-half - rim, top), Body));
        return faces;
    }

    private void Draw(in Rib near, in Rib far, in Face face, int panel, string surface)
    {
        var (a, d) = (Put(near, face.From(near.Width / 2)), Put(near, face.To(near.Width / 2)));
        var (b, c) = (Put(far, face.From(far.Width / 2)), Put(far, face.To(far.Width / 2)));
        var across = face.To(near.Width / 2) - face.From(near.Width / 2);
        var outwards = Vector2.Normalize(new Vector2(-across.Y, across.X));
        var (first, second) = (Turned(near, outwards), Turned(far, outwards));
        var page = book.At(Sight.Building, face.Material, near.Place).Near;
        var color = Color.Hex(face.Paint(panel));
        page.Quad(page.Corner(a, first, default, color), page.Corner(b, second, default, color), page.Corner(c, second, default, color),
            page.Corner(d, first, default, color));
        book.SolidQuad(surface, a, b, c, d);
    }

    private static Vector3 Put(in Rib rib, Vector2 point) => rib.At(point.X, point.Y);
    private static Vector3 Turned(in Rib rib, Vector2 direction) => Vector3.Transform(new Vector3(direction, 0), rib.Turn);

    /// <summary>Closes the end of the board.</summary>
    private void Close(in Rib rib, DeckLook look, string surface, bool isStart)
    {
        var (half, rim) = (rib.Width / 2, look.HasKerbs ? Kerb : 0);
        var outerHalf = half + rim;
        Vector2[] board =
            [new(-outerHalf, 0), new(outerHalf, 0), new(outerHalf, -Depth / 2), new(outerHalf - Chamfer, -Depth), new(-outerHalf + Chamfer, -Depth), new(-outerHalf, -Depth / 2)];
        // The start of a piece is painted, so that drivers who fly towards it see where to land.
        Fill(rib, board, isStart ? look.Edge : look.Body);
        if (!look.HasKerbs) return;
        Fill(rib, [new(half, 0), new(half + 0.14f, KerbHeight), new(outerHalf, KerbHeight - 0.14f), new(outerHalf, 0)], look.Edge);
        Fill(rib, [new(-outerHalf, 0), new(-outerHalf, KerbHeight - 0.14f), new(-half - 0.14f, KerbHeight), new(-half, 0)], look.Edge);

        void Fill(in Rib rib, Vector2[] outline, string paint)
        {
            var page = book.At(Sight.Building, "Toy", rib.Place).Near;
            var (color, normal) = (Color.Hex(paint), isStart ? -rib.Forward : rib.Forward);
            for (var i = 2; i < outline.Length; i++)
            {
                var (a, b, c) = (Put(rib, outline[0]), Put(rib, outline[i - 1]), Put(rib, outline[i]));
                if (!isStart) (b, c) = (c, b);
                page.Triangle(page.Corner(a, normal, default, color), page.Corner(b, normal, default, color), page.Corner(c, normal, default, color));
                book.Solid(surface, a, b, c);
            }
        }
    }

    private void Arrows(IReadOnlyList<Rib> ribs, string paint)
    {
        const float Every = 3.4f, Reach = 1.5f, Thick = 1;
        foreach (var (rib, ahead) in Along(ribs, Every))
        {
            var half = rib.Width * 0.32f;
            Mark(rib, paint, new(-half, ahead - Reach), new(-half, ahead - Reach + Thick), new(0, ahead + Thick), new(0, ahead));
            Mark(rib, paint, new(0, ahead), new(0, ahead + Thick), new(half, ahead - Reach + Thick), new(half, ahead - Reach));
        }
    }

    private void Dashes(IReadOnlyList<Rib> ribs, string paint)
    {
        const float Every = 7, Half = 0.11f;
        // A mark is no longer than the piece between two cuts: otherwise it would not follow a bent way.
        var length = Math.Min(2.2f, Vector3.Distance(ribs[0].Place, ribs[1].Place));
        foreach (var (rib, _) in Along(ribs, Every)) Mark(rib, paint, new(-Half, 0), new(-Half, length), new(Half, length), new(Half, 0));
    }

    /// <summary>Places at equal distances along the way: the last cut before each, and how far beyond that cut the place is.</summary>
    private static IEnumerable<(Rib Rib, float Ahead)> Along(IReadOnlyList<Rib> ribs, float every)
    {
        var (next, along) = (every / 2, 0f);
        for (var i = 1; i < ribs.Count; i++)
        {
            var length = Vector3.Distance(ribs[i - 1].Place, ribs[i].Place);
            for (; next < along + length; next += every) yield return (ribs[i - 1], next - along);
            along += length;
        }
    }

    /// <summary>Paint on the ground: four corners to the right of and ahead of a cut, clockwise from above.</summary>
    private void Mark(in Rib rib, string paint, Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var (page, color, place) = (book.At(Sight.Building, "Toy", rib.Place).Near, Color.Hex(paint), rib);
        page.Quad(Corner(a), Corner(b), Corner(c), Corner(d));

        int Corner(Vector2 spot) => page.Corner(place.At(spot.X, OverTop, spot.Y), place.Up, default, color);
    }
}
