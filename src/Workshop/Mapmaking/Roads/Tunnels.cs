using Orvo.Workshop.Mapmaking.Lands;

namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>
/// Leads roads through the land: a vault with lamps, and at both mouths a wall of stone that holds the hill back. The ground takes over
/// the points in front of that wall and behind it.
/// </summary>
internal sealed class Tunnels
{
    /// <summary>How high above the road the vault begins.</summary>
    private const float Spring = 2.7f;
    /// <summary>How high it is in the middle.</summary>
    private const float Crown = 6.9f;

    /// <summary>How far the wall around a mouth stands in front of the mouth.</summary>
    private const float Before = 0.3f;
    /// <summary>How far behind the mouth the hill's edge lies.</summary>
    private const float Depth = 1;

    /// <summary>In metres. A wing is the part of the wall to one side of the opening; it is measured from the road's middle.</summary>
    private const float ColumnWidth = 2, WidestWing = 44, LampSpacing = 12;
    private static readonly Color Stone = Color.Hex("#A9A49A"), Coping = Color.Hex("#CFC9BC"), Lining = Color.Hex("#8D8A84"), Tiles = Color.Hex("#D8D3C6"),
        Band = Color.Hex("#C9652E");

    private readonly RoadNet net;
    private readonly List<Mouth> mouths = [];

    /// <summary>The square metres around the walls.</summary>
    private readonly HashSet<(int, int)> near = [];

    /// <summary>
    /// A column of the wall around a mouth: its distance to the right of the road's middle, looking out, and the height of the ground in front of it and
    /// behind it.
    /// </summary>
    private readonly record struct Column(float Across, float Front, float Back);

    /// <summary>The mouth of a tunnel, looking out; half is the distance from the road's middle to its side walls.</summary>
    private sealed record Mouth(Spot Out, float Half, Column[] Columns)
    {
        public Vector3 Ahead { get; } = Vector3.Normalize(Out.Forward with { Y = 0 });

        public Vector3 At(float across, float ahead, float height) => (Out.Place + Out.Side * across + Ahead * ahead) with { Y = height };
    }

    public Tunnels(RoadNet net, Land land, Pavement pavement)
    {
        this.net = net;
        foreach (var section in net.Sections.Where(section => section.IsTunnel))
            foreach (var end in new[] { section.Spots[0].Reversed(), section.Spots[^1] })
            {
                var mouth = Open(end, section.Road, land);
                mouths.Add(mouth);
                pavement.Cover(mouth.At(-mouth.Half, 0, 0), mouth.At(mouth.Half, 0, 0), mouth.At(mouth.Half, -Depth, 0), mouth.At(-mouth.Half, -Depth, 0));
                foreach (var column in mouth.Columns)
                    for (var ahead = -Depth - 1.2f; ahead < 1.5f; ahead += 0.5f)
                        for (var aside = -1f; aside <= 1; aside += 0.5f) near.Add(Square(mouth.At(column.Across + aside, ahead, 0)));
            }
    }

    /// <summary>How much of the sky still lights the road at a distance in metres behind a mouth.</summary>
    public static float SkyAt(float behind) => 1 - Maths.Smooth(behind / 22);

    /// <summary>The points that the ground must take over: the feet of the walls, and the edges of the hills behind them.</summary>
    public IEnumerable<Vector3> Points => mouths.SelectMany(static mouth => mouth.Columns.SelectMany(column => MathF.Abs(column.Across) > mouth.Half + 0.01f
        ? new[] { mouth.At(column.Across, 0, column.Front), mouth.At(column.Across, -Depth, column.Back) }
        : [mouth.At(column.Across, -Depth, column.Back)]));

    /// <summary>Near a wall the ground must have no points of its own: they would show in front of it.</summary>
    public bool IsNear(Vector2 place) => near.Contains(Square(new Vector3(place.X, 0, place.Y)));

    private static (int, int) Square(Vector3 place) => ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Z));

    /// <summary>Finds how far the wall must reach to both sides: as far as the hill stands higher than the ground in front of it.</summary>
    private static Mouth Open(Spot end, RoadCurve road, Land land)
    {
        var half = Vector3.Distance(end.Place with { Y = 0 }, RoadNet.SideOf(end, 1, road.Kind.Strips)[^1] with { Y = 0 });
        var mouth = new Mouth(end, half, []);
        var columns = new List<Column>();
        var inner = (int)MathF.Ceiling(half * 2 / ColumnWidth);
        for (var i = 0; i <= inner; i++) columns.Add(Measure(-half + half * 2 * i / inner));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var across = half + ColumnWidth; across < WidestWing; across += ColumnWidth)
            {
                var column = Measure(side * across);
                columns.Add(column);
                if (column.Back - column.Front < 0.4f) break;
            }
        return mouth with { Columns = [.. columns.OrderBy(column => column.Across)] };

        Column Measure(float across) => new(across, HeightAt(across, 0.2f), HeightAt(across, -Depth));

        float HeightAt(float across, float ahead)
        {
            var place = mouth.At(across, ahead, 0);
            return land.HeightAt(new Vector2(place.X, place.Z));
        }
    }

    public void Build(MeshBook book, Dresser dresser)
    {
        foreach (var section in net.Sections.Where(section => section.IsTunnel))
        {
            Line(section, book);
            Light(section, book);
        }
        foreach (var mouth in mouths)
        {
            Wall(mouth, book);
            Frame(mouth, book);
            foreach (var column in mouth.Columns)
                for (var ahead = -Depth - 0.5f; ahead < 1.5f; ahead += 0.5f)
                {
                    var place = mouth.At(column.Across, ahead, 0);
                    dresser.Take(new Vector2(place.X, place.Z), ColumnWidth / 2);
                }
        }
    }

    /// <summary>Half of the vault, from the foot of its wall to the crown: share of the width, height above the road, and the direction inwards.</summary>
    private static readonly (float Across, float Up, Vector2 In)[] Vault =
    [
        (1, -0.7f, -Vector2.UnitX), (1, 1.15f, -Vector2.UnitX), (1, 1.4f, -Vector2.UnitX),
        .. Enumerable.Range(0, 7).Select(static i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 12);
            // The vault is an ellipse. 9 stands for the metres from the road's middle to the side walls, which differ a little from road to road.
            return (cos, Spring + (Crown - Spring) * sin, -Vector2.Normalize(new Vector2(cos * (Crown - Spring) / 9, sin)));
        }),
    ];

    /// <summary>The lining: light tiles below, with a band of colour in them that shows where the road turns, and bare concrete above.</summary>
    private static void Line(RoadSection section, MeshBook book)
    {
        var spots = section.Spots;
        var half = section.Road.Half + section.Road.Kind.SideWidth;
        for (var i = 0; i + 1 < spots.Length; i++)
        {
            var (near, far) = book.At(Sight.Building, "Road", spots[i].Place);
            var (a, b) = (Moved(spots[i], i == 0 ? -Before : 0), Moved(spots[i + 1], i + 2 == spots.Length ? Before : 0));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var k = 0; k + 1 < Vault.Length; k++)
                {
                    var color = k switch { 0 or 2 => Tiles, 1 => Band, _ => Lining };
                    foreach (var page in new[] { near, far })
                        Face(page, Inwards(a, k), [On(a, k), On(a, k + 1), On(b, k + 1), On(b, k)],
                            [Corner(page, a, k), Corner(page, a, k + 1), Corner(page, b, k + 1), Corner(page, b, k)]);

                    // The alpha of a colour tells how much of the sky lights the place.
                    int Corner(MeshPage page, Spot spot, int at) => page.Corner(On(spot, at), Inwards(spot, at),
                        new Vector2(spot.Distance, Vault[at].Up) / 4.5f, color.WithAlpha(spot.Sky));
                }
                // Cars touch only the lower part of the vault.
                Carry(book, "Barrier", -a.Side * side, On(a, 0), On(b, 0), On(b, 4), On(a, 4));

                Vector3 On(Spot spot, int at) => spot.Place + spot.Side * (side * half * Vault[at].Across) + Vector3.UnitY * Vault[at].Up;

                Vector3 Inwards(Spot spot, int at) => spot.Side * (side * Vault[at].In.X) + Vector3.UnitY * Vault[at].In.Y;
            }
            Shade(near, a, b, half);
        }

        static Spot Moved(Spot spot, float ahead) => spot with { Place = spot.Place + spot.Forward * ahead };
    }

    /// <summary>A roof that only keeps the sun off the cars: from inside it is not seen, and from above the hill covers it.</summary>
    private static void Shade(MeshPage page, Spot a, Spot b, float half)
    {
        page.Quad(Corner(a, -1), Corner(b, -1), Corner(b, 1), Corner(a, 1));

        int Corner(Spot spot, int side) =>
            page.Corner(spot.Place + spot.Side * (side * half) + Vector3.UnitY * (Crown + 0.3f), Vector3.UnitY, Vector2.Zero, Lining);
    }

    private static void Light(RoadSection section, MeshBook book)
    {
        var length = section.Spots[^1].Distance - section.Spots[0].Distance;
        var count = Math.Max(1, (int)(length / LampSpacing));
        for (var i = 0; i < count; i++)
        {
            var spot = section.Road.At(section.Spots[0].Distance + length * (i + 0.5f) / count);
            var turn = Maths.LookRotation(spot.Forward);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var place = spot.Place + spot.Side * (side * spot.Half * 0.45f) + Vector3.UnitY * (Crown - 0.75f);
                book.At(Sight.Building, "Plain", place).Near.Add(Shapes.Box(new Vector3(0.7f, 0.24f, 2.6f)),
                    Maths.Pose(place + Vector3.UnitY * 0.1f, turn, Vector3.One), Color.Hex("#343A41").WithAlpha(0));
                var (near, far) = book.At(Sight.Building, "Tunnel lamps", place);
                foreach (var page in new[] { near, far })
                    page.Add(Shapes.Box(new Vector3(0.5f, 0.12f, 2.4f)), Maths.Pose(place - Vector3.UnitY * 0.06f, turn, Vector3.One), Color.White);
            }
            book.Lamps.Add(new MapLamp(spot.Place + Vector3.UnitY * (Crown - 1.6f), 17, IsAlwaysOn: true));
        }
    }

    /// <summary>The wall that holds the hill back around the opening, with a coping along its upper edge.</summary>
    private static void Wall(Mouth mouth, MeshBook book)
    {
        const float Out = 0.25f, Back = -Depth - 0.3f, Thick = 0.45f;
        var (near, far) = book.At(Sight.Building, "Paving", mouth.Out.Place);
        var columns = Finer(mouth);
        for (var i = 0; i + 1 < columns.Count; i++)
        {
            var (a, b) = (columns[i], columns[i + 1]);
            var isOpen = MathF.Abs(a.Across + b.Across) / 2 < mouth.Half;
            var (footA, footB, topA, topB) = (Foot(a, isOpen), Foot(b, isOpen), Top(a), Top(b));
            foreach (var page in new[] { near, far })
            {
                Sheet(page, mouth.Ahead, Stone, (Before, footA), (Before, footB), (Before, topB), (Before, topA));
                Sheet(page, mouth.Ahead, Coping, (Before + Out, topA - Thick), (Before + Out, topB - Thick), (Before + Out, topB), (Before + Out, topA));
                Sheet(page, Vector3.UnitY, Coping, (Before + Out, topA), (Before + Out, topB), (Back, topB), (Back, topA));
                Sheet(page, -mouth.Ahead, Coping, (Back, topA - 1.5f), (Back, topB - 1.5f), (Back, topB), (Back, topA));
            }
            if (!isOpen) Solid(mouth.Ahead, (Before, footA), (Before, footB), (Before, topB), (Before, topA));
            Solid(Vector3.UnitY, (Before, topA), (Before, topB), (Back, topB), (Back, topA));

            void Sheet(MeshPage page, Vector3 normal, Color color, params (float Ahead, float Height)[] corners)
            {
                var places = Places(corners);
                Face(page, normal, places, [.. places.Select((place, corner) => page.Corner(place, normal,
                    new Vector2(corner is 0 or 3 ? a.Across : b.Across, normal.Y > 0.5f ? corners[corner].Ahead : -place.Y) / 3.2f, color))]);
            }

            void Solid(Vector3 normal, params (float Ahead, float Height)[] corners)
            {
                var places = Places(corners);
                Carry(book, "Concrete", normal, places[0], places[1], places[2], places[3]);
            }

            // The first and the last place belong to the first column.
            Vector3[] Places((float Ahead, float Height)[] corners) =>
                [.. corners.Select((corner, number) => mouth.At(number is 0 or 3 ? a.Across : b.Across, corner.Ahead, corner.Height))];
        }

        float Foot(Column column, bool isOpen)
        {
            var share = Math.Min(1, MathF.Abs(column.Across) / mouth.Half);
            return isOpen ? mouth.Out.Place.Y + Spring + (Crown - Spring) * MathF.Sqrt(1 - share * share) : column.Front - 1;
        }

        static float Top(Column column) => Math.Max(column.Front, column.Back) + 0.6f;
    }

    /// <summary>The columns of a mouth, narrow enough over the opening to follow the vault.</summary>
    private static List<Column> Finer(Mouth mouth)
    {
        var columns = new List<Column>();
        for (var i = 0; i + 1 < mouth.Columns.Length; i++)
        {
            var (a, b) = (mouth.Columns[i], mouth.Columns[i + 1]);
            var pieces = MathF.Abs(a.Across + b.Across) / 2 < mouth.Half ? 4 : 1;
            for (var piece = 0; piece < pieces; piece++)
            {
                var t = piece / (float)pieces;
                columns.Add(new Column(Maths.LerpFree(a.Across, b.Across, t), Maths.LerpFree(a.Front, b.Front, t), Maths.LerpFree(a.Back, b.Back, t)));
            }
        }
        columns.Add(mouth.Columns[^1]);
        return columns;
    }

    /// <summary>A ring of lighter stones around the opening.</summary>
    private static void Frame(Mouth mouth, MeshBook book)
    {
        const float Wide = 0.85f, Out = 0.22f;
        var (near, far) = book.At(Sight.Building, "Plain", mouth.Out.Place);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i + 1 < Vault.Length; i++)
            {
                var (a, b, c, d) = (At(i, 0), At(i + 1, 0), At(i + 1, Wide), At(i, Wide));
                var (inwards, color) = (a - d, Color.Lerp(Coping, Stone, i % 2 * 0.4f));
                foreach (var page in new[] { near, far })
                {
                    Stones(page, mouth.Ahead, a, b, c, d);
                    Stones(page, inwards, a, b, b - mouth.Ahead * (Out + 0.1f), a - mouth.Ahead * (Out + 0.1f));
                    Stones(page, -inwards, d, c, c - mouth.Ahead * Out, d - mouth.Ahead * Out);
                }

                Vector3 At(int point, float wider) => mouth.At(side * (mouth.Half * Vault[point].Across - Vault[point].In.X * wider), Before + Out,
                    mouth.Out.Place.Y + Vault[point].Up - Vault[point].In.Y * wider);

                void Stones(MeshPage page, Vector3 normal, params Vector3[] places) =>
                    Face(page, normal, places, [.. places.Select(place => page.Corner(place, Vector3.Normalize(normal), Vector2.Zero, color))]);
            }
    }

    /// <summary>Adds a face by its corners in order, clockwise or not, and turns its front towards <paramref name="facing"/>.</summary>
    private static void Face(MeshPage page, Vector3 facing, ReadOnlySpan<Vector3> places, ReadOnlySpan<int> corners)
    {
        if (IsClockwise(facing, places)) page.Quad(corners[0], corners[1], corners[2], corners[3]);
        else page.Quad(corners[3], corners[2], corners[1], corners[0]);
    }

    /// <summary>Adds a solid face by its corners in order, and turns its front towards <paramref name="facing"/>.</summary>
    private static void Carry(MeshBook book, string surface, Vector3 facing, params ReadOnlySpan<Vector3> places)
    {
        if (IsClockwise(facing, places)) book.SolidQuad(surface, places[0], places[1], places[2], places[3]);
        else book.SolidQuad(surface, places[3], places[2], places[1], places[0]);
    }

    private static bool IsClockwise(Vector3 facing, ReadOnlySpan<Vector3> places) =>
        Vector3.Dot(Vector3.Cross(places[2] - places[0], places[3] - places[1]), facing) > 0;
}
