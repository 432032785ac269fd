using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Builds ramps, bridges and platforms, each a strip along its own line.</summary>
internal sealed class Decks(MapDesign design, Floor floor, MeshBook book, Dresser dresser)
{
    /// <summary>Metres from the top of an open deck to its underside.</summary>
    private const float Thickness = 0.8f;

    /// <summary>Metres between two cuts.</summary>
    private const float Step = 2.6f;

    /// <summary>A cut through a deck; "Right" leads from its middle to its right edge.</summary>
    private readonly record struct Cut(Vector3 Middle, Vector3 Right);

    public void Build()
    {
        foreach (var deck in design.Decks) Build(deck);
    }

    private void Build(DeckDesign deck)
    {
        var cuts = CutsOf(deck);
        var (topColor, sideColor) = (Color.Hex(deck.Color), Color.Lerp(Color.Hex(deck.Color), Color.Black, 0.35f));
        // The colour of a steel ramp's sides tells players in which half of the arena they are. Decks with banks are heaps of earth.
        var (material, isSteel) = deck.Banks > 0 ? ("Sand", false) : ("Plates", true);
        var isStage = IsStage(deck);
        var flank = isSteel && (!deck.Open || isStage) && deck.Edge.Length > 0 ? Color.Lerp(Color.Hex(deck.Edge), Color.Black, 0.3f) : sideColor;
        for (var i = 1; i < cuts.Count; i++)
        {
            var (a, b) = (cuts[i - 1], cuts[i]);
            Face(material, topColor, a.Middle - a.Right, b.Middle - b.Right, b.Middle + b.Right, a.Middle + a.Right, (int)MathF.Ceiling(deck.Width / 5));
            // Left and right, each seen from outside.
            Face(material, flank, Low(b, -1), b.Middle - b.Right, a.Middle - a.Right, Low(a, -1));
            Face(material, flank, Low(a, 1), a.Middle + a.Right, b.Middle + b.Right, Low(b, 1));
            if (deck.Open) Face("Road", sideColor, Low(a, 1), Low(b, 1), Low(b, -1), Low(a, -1), (int)MathF.Ceiling(deck.Width / 5));
            if (deck.Edge.Length > 0)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Stripe(a, b, side, i % 2 == 0 ? Color.Hex(deck.Edge) : Color.Hex("#EFEBDF"));
            if (isSteel && deck.Edge.Length > 0 && i % 3 == 2 && MathF.Abs(b.Middle.Y - a.Middle.Y) > 0.2f) Arrow(a, b, Color.Hex(deck.Edge));
            if (design.Stadium is not null && deck is { Open: true, Lit: true, Edge.Length: > 0 })
                foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Glow(a, b, side, Color.Hex(deck.Edge) * 0.6f);
            if (i % 2 == 0) Shade(cuts[i - 2], b, deck);
        }
        // An end that does not lie on the ground gets an upright face.
        foreach (var (end, side) in new[] { (cuts[0], 1), (cuts[^1], -1) })
            if (end.Middle.Y - Low(end, 1).Y > 0.3f)
                Face(material, flank, Low(end, -side), end.Middle - end.Right * side, end.Middle + end.Right * side, Low(end, side),
                    (int)MathF.Ceiling(deck.Width / 5));
        if (deck.Open) Support(deck, cuts);
        if (isStage) Frame(deck, cuts);
        if (deck.Boards) Advertise(cuts);
        foreach (var cut in cuts)
            for (var across = -1f; across <= 1; across += 1 / deck.Width)
                dresser.Take(new Vector2(cut.Middle.X + cut.Right.X * across, cut.Middle.Z + cut.Right.Z * across), 0.8f);

        Vector3 Low(Cut cut, int side)
        {
            var edge = cut.Middle + cut.Right * side;
            if (deck.Open) return edge with { Y = edge.Y - Thickness };
            var ground = Ground(edge) - 0.3f;
            return (edge + Vector3.Normalize(cut.Right) * (side * deck.Banks * Math.Max(0, edge.Y - ground))) with { Y = ground };
        }
    }

    /// <summary>Whether a deck is a platform over the floor of an arena, which players see from below and from all sides. Bridges lead to it.</summary>
    private bool IsStage(DeckDesign deck) => design.Stadium is not null && deck is { Open: true, Lit: true, Edge.Length: > 0, Width: > 20 };

    /// <summary>
    /// A beam below the rim and a lantern outside each corner, so that drivers see where a platform ends, even from straight ahead.
    /// </summary>
    private void Frame(DeckDesign deck, List<Cut> cuts)
    {
        const float Beam = 0.5f, Wide = 0.4f, Post = 0.9f, Above = 1.1f;
        var (first, last, color) = (cuts[0], cuts[^1], Color.Hex(deck.Edge));
        Vector3[] corners = [first.Middle - first.Right, last.Middle - last.Right, last.Middle + last.Right, first.Middle + first.Right];
        var middle = (first.Middle + last.Middle) / 2;
        for (var i = 0; i < 4; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % 4]);
            var way = Vector3.Normalize(to - from);
            var turn = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
            var inwards = Vector3.Cross(way, Vector3.UnitY);
            if (Vector3.Dot(inwards, middle - from) < 0) inwards = -inwards;
            var pieces = (int)MathF.Ceiling(Vector3.Distance(from, to) / 5);
            for (var piece = 0; piece < pieces; piece++)
                Put("Plain", Vector3.Lerp(from, to, (piece + 0.5f) / pieces) + inwards * (Wide / 2) - Vector3.UnitY * (Thickness + Beam / 2),
                    new Vector3(Wide, Beam, Vector3.Distance(from, to) / pieces), turn, Color.Lerp(color, Color.Black, 0.45f));
            // The lantern's post stands beyond the edge, where no car drives.
            var high = Thickness + Beam + Above;
            var foot = from - (way + inwards) * (Post / 2) - Vector3.UnitY * (Thickness + Beam);
            Put("Plain", foot + Vector3.UnitY * (high / 2), new Vector3(Post, high, Post), turn, color);
            // A line of light down each of its sides meets those along the edges.
            Put("Light lines", foot + Vector3.UnitY * (high / 2), new Vector3(Post + 0.08f, high - 0.3f, 0.3f), turn, color * 0.6f);
            Put("Light lines", foot + Vector3.UnitY * (high / 2), new Vector3(0.3f, high - 0.3f, Post + 0.08f), turn, color * 0.6f);
            Put("Lamps", foot + Vector3.UnitY * (high + 0.25f), new Vector3(Post * 0.7f, 0.5f, Post * 0.7f), turn, Color.Hex("#FFF3DC"));
        }

        void Put(string material, Vector3 place, Vector3 size, float turn, Color paint)
        {
            var (near, far) = book.At(Sight.Road, material, place);
            foreach (var page in new[] { near, far }) page.Add(Shapes.Box(size), Maths.Pose(place, Maths.FromAngles(0, turn, 0), Vector3.One), paint);
        }
    }

    /// <summary>Cuts through a deck at even steps. Its slopes begin and end gently, so that no car hits them with its nose.</summary>
    private static List<Cut> CutsOf(DeckDesign deck)
    {
        var points = deck.Points.Select(point => new Vector3(point[0], point[2], point[1])).ToArray();
        var line = new List<Vector3>();
        for (var i = 1; i < points.Length; i++)
        {
            var (a, b) = (points[i - 1], points[i]);
            var pieces = Math.Max(1, (int)MathF.Round(Vector3.Distance(a, b) / Step));
            for (var piece = i == 1 ? 0 : 1; piece <= pieces; piece++)
            {
                var t = piece / (float)pieces;
                line.Add(Vector3.Lerp(a, b, t) with { Y = a.Y + (b.Y - a.Y) * Gentle(t) });
            }
        }
        return [.. line.Select((place, i) =>
        {
            var way = Vector3.Normalize((line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]) with { Y = 0 });
            return new Cut(place, Vector3.Cross(Vector3.UnitY, way) * (deck.Width / 2));
        })];

        static float Gentle(float t)
        {
            const float Bend = 0.2f;
            return t < Bend ? t * t / (2 * Bend * (1 - Bend)) : t > 1 - Bend ? 1 - (1 - t) * (1 - t) / (2 * Bend * (1 - Bend)) : (t - Bend / 2) / (1 - Bend);
        }
    }

    private float Ground(Vector3 place) => floor.At(new Vector2(place.X, place.Z), out var height, out _) ? height : 0;

    /// <summary>Adds a drawn and solid face, its corners clockwise as seen from the front. It is drawn in pieces between the sides AB and DC.</summary>
    private void Face(string material, Color color, Vector3 a, Vector3 b, Vector3 c, Vector3 d, int pieces = 1)
    {
        // Solid as concrete, not asphalt: a car that is put back onto the road must not land on a ramp.
        book.SolidQuad("Concrete", a, b, c, d);
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        var (near, far) = book.At(Sight.Road, material, (a + c) / 2);
        for (var i = 0; i < pieces; i++)
        {
            var (t, u) = (i / (float)pieces, (i + 1f) / pieces);
            Piece(near, t, u);
            Piece(far, t, u);
        }

        void Piece(MeshPage page, float t, float u) => page.Quad(Corner(page, Vector3.Lerp(a, d, t)), Corner(page, Vector3.Lerp(b, c, t)),
            Corner(page, Vector3.Lerp(b, c, u)), Corner(page, Vector3.Lerp(a, d, u)));

        int Corner(MeshPage page, Vector3 place)
        {
            var flat = MathF.Abs(normal.Y) > 0.5f ? new Vector2(place.X, place.Z)
                : new Vector2(MathF.Abs(normal.X) > MathF.Abs(normal.Z) ? place.Z : place.X, place.Y);
            return page.Corner(place, normal, flat / 4.5f, color);
        }
    }

    private void Stripe(Cut a, Cut b, int side, Color color)
    {
        const float Width = 0.7f;
        var lift = Vector3.UnitY * 0.02f;
        var (inA, inB) = (a.Right * (1 - Width / a.Right.Length()), b.Right * (1 - Width / b.Right.Length()));
        var (near, far) = book.At(Sight.Road, "Plain", a.Middle);
        Vector3[] corners = side > 0 ? [a.Middle + inA, b.Middle + inB, b.Middle + b.Right, a.Middle + a.Right]
            : [a.Middle - a.Right, b.Middle - b.Right, b.Middle - inB, a.Middle - inA];
        foreach (var page in new[] { near, far })
        {
            var indices = corners.Select(corner => page.Corner(corner + lift, Vector3.UnitY, Vector2.Zero, color)).ToArray();
            page.Quad(indices[0], indices[1], indices[2], indices[3]);
        }
    }

    /// <summary>A line of light along the side of a bridge or platform, between two cuts.</summary>
    private void Glow(Cut a, Cut b, int side, Color color)
    {
        const float Top = 0.28f, High = 0.24f;
        var outwards = Vector3.Normalize(a.Right) * side;
        var (from, to) = side > 0 ? (a, b) : (b, a);
        var (near, far) = book.At(Sight.Road, "Light lines", a.Middle);
        foreach (var page in new[] { near, far }) page.Quad(Corner(page, from, High), Corner(page, from, 0), Corner(page, to, 0), Corner(page, to, High));

        int Corner(MeshPage page, Cut cut, float lower) =>
            page.Corner(cut.Middle + cut.Right * side + outwards * 0.03f - Vector3.UnitY * (Top + lower), outwards, Vector2.Zero, color);
    }

    /// <summary>Paints an arrow between two cuts that points up the slope.</summary>
    private void Arrow(Cut a, Cut b, Color color)
    {
        const float Half = 0.42f;
        var up = b.Middle.Y > a.Middle.Y ? 1 : -1;
        var (near, far) = book.At(Sight.Road, "Plain", a.Middle);
        foreach (var page in new[] { near, far })
        {
            page.Quad(Corner(0.45f, 0), Corner(1, 0), Corner(0.55f, Half), Corner(0, Half));
            page.Quad(Corner(0, -Half), Corner(0.55f, -Half), Corner(1, 0), Corner(0.45f, 0));

            int Corner(float ahead, float across)
            {
                var (way, aside) = (up > 0 ? ahead : 1 - ahead, across * up);
                var place = Vector3.Lerp(a.Middle + a.Right * aside, b.Middle + b.Right * aside, way);
                return page.Corner(place + Vector3.UnitY * 0.02f, Vector3.UnitY, Vector2.Zero, color);
            }
        }
    }

    /// <summary>Adds the box that throws the shadow of a piece of deck.</summary>
    private void Shade(Cut a, Cut b, DeckDesign deck)
    {
        var (middle, way) = ((a.Middle + b.Middle) / 2, b.Middle - a.Middle);
        var height = Math.Max(0.2f, middle.Y - Ground(middle));
        book.Shades.Add(new MapBox("", middle - Vector3.UnitY * (height / 2), new Vector3(deck.Width, height, way.Length()),
            MathF.Atan2(way.X, way.Z) * Maths.ToDegrees));
    }

    /// <summary>Pillars along both edges and lamps on the underside.</summary>
    private void Support(DeckDesign deck, List<Cut> cuts)
    {
        var (toPillar, toLamp, last) = (deck.Pillars / 2, 5f, cuts[0].Middle);
        foreach (var cut in cuts)
        {
            var walked = Vector3.Distance(cut.Middle, last);
            (toPillar, toLamp, last) = (toPillar - walked, toLamp - walked, cut.Middle);
            var (under, turn) = (cut.Middle - Vector3.UnitY * Thickness, MathF.Atan2(-cut.Right.Z, cut.Right.X) * Maths.ToDegrees);
            if (deck.Pillars > 0 && toPillar <= 0)
            {
                toPillar += deck.Pillars;
                foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Pillar(under + cut.Right * (side * (1 - 1.4f / deck.Width)), turn, deck.Edge);
            }
            if (!deck.Lit || toLamp > 0) continue;
            toLamp += 10;
            // A wide deck has several rows of lamps. They hang low enough to shine on the deck above them, too.
            var rows = (int)MathF.Ceiling(deck.Width / 7.5f);
            for (var row = 0; row < rows; row++)
            {
                var place = under + cut.Right * ((row * 2 + 1f) / rows - 1);
                book.At(Sight.Dressing, "Lamps", place).Near.Add(Shapes.Box(new Vector3(2.4f, 0.14f, 0.5f)),
                    Maths.Pose(place - Vector3.UnitY * 0.07f, Maths.FromAngles(0, turn, 0), Vector3.One), Color.Hex("#FFF3DC"));
                if (row % 2 == 0) book.Lamps.Add(new MapLamp(place - Vector3.UnitY * 2, 16));
            }
        }
    }

    private void Pillar(Vector3 top, float turn, string paint)
    {
        const float Width = 0.8f, Painted = 0.9f;
        var (foot, height) = (top with { Y = Ground(top) }, top.Y - Ground(top));
        var (near, far) = book.At(Sight.Building, "Plain", foot);
        foreach (var page in new[] { near, far })
        {
            Add(page, Width, height, Color.Hex("#5C636C"));
            Add(page, Width + 0.06f, Painted, Color.Hex(paint.Length > 0 ? paint : "#FF7A1A"));
        }
        book.Block("Concrete", foot, new Vector3(Width, height, Width), turn);

        void Add(MeshPage page, float width, float high, Color color) =>
            page.Add(Shapes.Box(new Vector3(width, high, width)), Maths.Pose(foot + Vector3.UnitY * (high / 2), Maths.FromAngles(0, turn, 0), Vector3.One),
                color);
    }

    /// <summary>Hangs sponsors' boards along both sides of a deck and at both ends, wherever it is high enough.</summary>
    private void Advertise(List<Cut> cuts)
    {
        const float Width = 8.4f;
        var (next, last, number) = (Width / 2 + 0.6f, cuts[0].Middle, 0);
        foreach (var cut in cuts)
        {
            next -= Vector3.Distance(cut.Middle, last);
            last = cut.Middle;
            if (next > 0) continue;
            next += Width + 1.6f;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Board(cut.Middle + cut.Right * side, cut.Right * side);
        }
        var forward = cuts[^1].Middle - cuts[0].Middle;
        Board(cuts[0].Middle, -forward);
        Board(cuts[^1].Middle, forward);

        void Board(Vector3 edge, Vector3 outwards)
        {
            var height = edge.Y - Ground(edge);
            if (height < 3) return;
            var (near, far) = book.At(Sight.Building, "Signs", edge);
            var place = edge + Vector3.Normalize(outwards) * 0.06f - Vector3.UnitY * (height * 0.45f);
            foreach (var page in new[] { near, far })
                page.Add(Signs.Board(PropShop.Sponsors[number % PropShop.Sponsors.Length], Width, Width / 4),
                    Maths.Pose(place, Maths.FromAngles(0, MathF.Atan2(outwards.X, outwards.Z) * Maths.ToDegrees, 0), Vector3.One), Color.White);
            number++;
        }
    }
}
