namespace Orvo.Workshop.Mapmaking.Roads;

internal sealed partial class RoadMesher
{
    private static readonly Color Chalk = Color.Hex("#E9E6DC"), Slit = Color.Hex("#262B35");
    private static readonly string[] Words = ["GO GO GO", "ALLEZ", "FAST", "HOP HOP", "REX", "FLAT OUT", "LEO", "MORE", "GO ANNA", "TOP"];

    /// <summary>
    /// Letters as strokes on a field two wide and four high. Each point is its column and its row, counted from the lower left; "|" begins a new stroke.
    /// </summary>
    private static readonly Dictionary<char, string> Strokes = new()
    {
        ['A'] = "00 03 14 23 20|02 22",
        ['E'] = "20 00 04 24|02 12",
        ['F'] = "00 04 24|02 12",
        ['G'] = "24 04 00 20 22 12",
        ['H'] = "00 04|20 24|02 22",
        ['L'] = "04 00 20",
        ['M'] = "00 04 12 24 20",
        ['N'] = "00 04 20 24",
        ['O'] = "00 04 24 20 00",
        ['P'] = "00 04 24 22 02",
        ['R'] = "00 04 24 22 02 20",
        ['S'] = "00 20 22 02 04 24",
        ['T'] = "10 14|04 24",
        ['U'] = "04 00 20 24",
        ['X'] = "00 24|04 20",
        ['Z'] = "04 24 00 20",
    };

    /// <summary>Joints across the road, and here and there a paler or darker slab. On such a wide road they show players how fast they drive.</summary>
    private void Slabs(RoadSection section)
    {
        const float Cut = RoadNet.Step, Wide = 6, Gap = 0.09f;
        var (kind, spots, half) = (section.Road.Kind, section.Spots, section.Road.Half);
        var (random, length, columns) = (new Random(spots.Length), kind.SlabLength / Cut, (int)MathF.Round(half * 2 / Wide));
        for (var from = 0.2f; from + length < spots.Length - 1.2f; from += length)
        {
            for (var column = 0; column < columns; column++)
            {
                var (left, tone) = ((column * 2f / columns - 1) * half, random.Next(2) == 0 ? 1.2f : 0.84f);
                // The joint is laid in pieces: a single long one would be lit as a whole by the lamps at its ends.
                Line(section, from, from + Gap / Cut, _ => left, half * 2 / columns, 0.012f, (_, _, _) => Slit, isSeenFar: false);
                if (random.Next(5) != 0) continue;
                Line(section, from + Gap / Cut, from + length, _ => left, half * 2 / columns, 0.004f, (spot, across, _) => Worn(spot, across, kind) * tone,
                    isSeenFar: false);
            }
        }
    }

    /// <summary>
    /// Paints names and cheers for the drivers on the road, as fans do before a race, readable in the direction in which the section runs.
    /// Returns where they lie, in cuts of the section.
    /// </summary>
    private List<(float From, float To)> Cheers(RoadSection section)
    {
        var (spots, written) = (section.Spots, new List<(float, float)>());
        var random = new Random(spots.Length * 3 + (int)spots[0].Place.X);
        for (var i = 8; i + 12 < spots.Length; i += random.Next(11, 22))
        {
            if (MathF.Abs(spots[i].Bend) > 0.012f || MathF.Abs(spots[i + 5].Bend) > 0.012f) continue;
            var word = Words[random.Next(Words.Length)];
            // One lane wide; the words of a cry lie one behind the other, the first nearest.
            var (lane, at) = (random.Next(2) * 2 - 1, (float)i);
            foreach (var part in word.Split(' '))
            {
                Write(section, at, lane * section.Road.Half * 0.5f, part);
                at += 1.5f;
            }
            written.Add((i, at));
        }
        return written;
    }

    /// <summary>Paints a word. Its letters are stretched along the road, because drivers see them foreshortened.</summary>
    private void Write(RoadSection section, float at, float middle, string word)
    {
        // Widths in metres.
        const float Letter = 0.78f, Gap = 0.3f, Brush = 0.19f;
        // Lengths along the road, in cuts of the section: one row of a letter, and a stroke that runs across the road.
        const float Row = 0.27f, Deep = Brush * 0.4f;
        var left = middle - (word.Length * (Letter + Gap) - Gap) / 2;
        foreach (var letter in word)
        {
            foreach (var stroke in Strokes[letter].Split('|'))
            {
                var points = stroke.Split(' ').Select(static point => new Vector2(point[0] - '0', point[1] - '0')).ToArray();
                for (var i = 1; i < points.Length; i++) Draw(points[i - 1], points[i]);
            }
            left += Letter + Gap;
        }

        void Draw(Vector2 from, Vector2 to)
        {
            var (a, b) = (Place(from), Place(to));
            var page = book.At(Sight.Road, "Road", section.Spots[(int)at].Place).Near;
            // Strokes across the road are painted thicker than strokes along it, so that both look equally thick from a car.
            var isAcross = MathF.Abs(a.Y - b.Y) < 0.01f;
            if (isAcross ? a.X > b.X : a.Y > b.Y) (a, b) = (b, a);
            if (isAcross) page.Quad(Corner(a.X, a.Y), Corner(a.X, a.Y + Deep), Corner(b.X + Brush, b.Y + Deep), Corner(b.X + Brush, b.Y));
            else page.Quad(Corner(a.X, a.Y), Corner(b.X, b.Y), Corner(b.X + Brush, b.Y), Corner(a.X + Brush, a.Y));

            int Corner(float across, float along) => Point(page, section, along, across, 0.008f, Chalk);

            Vector2 Place(Vector2 point) => new(left + point.X / 2 * Letter, at + point.Y * Row);
        }
    }
}
