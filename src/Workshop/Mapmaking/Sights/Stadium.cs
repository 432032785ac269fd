using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Stands all around an arena: a wall with lit boards, two tiers of people, a roof with floodlights along its edge.</summary>
internal sealed class Stadium
{
    /// <summary>The height of the wall.</summary>
    private const float Wall = 2.5f;
    /// <summary>The width of an aisle.</summary>
    private const float Aisle = 1.5f;
    /// <summary>About the width of a block of seats with its aisle; a whole number of them fits around the floor.</summary>
    private const float Block = 18;

    /// <summary>Height of the invisible wall around the floor, which no jump clears.</summary>
    private const float Net = 15;

    /// <summary>
    /// The tiers of the stands: how many rows they have, where the first one is (metres outside the wall, and height), and how deep and high each step is.
    /// </summary>
    private static readonly (int Rows, float From, float Foot, float Depth, float Rise)[] Tiers =
        [(11, 1.6f, 2.9f, 0.95f, 0.5f), (12, 12.6f, 11.4f, 0.9f, 0.66f)];
    /// <summary>The ring of lamps that hangs over the middle of the floor if the stadium is made for a show.</summary>
    private const float RigRadius = 31, RigHeight = 15.5f;
    // Where the lodges behind the upper tier stand: metres outside the wall, and the height at which the roof lies on them. It ends 1.5 m further out.
    private const float Back = 23.8f, Eaves = 24;
    // The front edge of the roof: metres outside the wall, and height.
    private const float RoofFrom = 7, RoofEdge = 27.5f;

    private static readonly Color Concrete = Color.Hex("#8E9299"), Dark = Color.Hex("#23282F"), Step = Color.Hex("#3B424C"), Stairs = Color.Hex("#C9C4B8"),
        Sheet = Color.Hex("#D9DDE0"), Steel = Color.Hex("#59616B");
    private static readonly Color East = Color.Hex("#F29A5C"), PaleEast = Color.Hex("#F2DCC4"), West = Color.Hex("#6FA8EA"), PaleWest = Color.Hex("#CFE0F4");

    /// <summary>The number of bands, each of one colour, in a tier. From afar a tier is drawn as these bands.</summary>
    private const int Bands = 4;

    /// <summary>A cut through the stands: a point at the foot of the wall, the direction outwards, and how far along the wall it is.</summary>
    private readonly record struct Rib(Vector2 Place, Vector2 Out, float Along);

    private readonly StadiumDesign design;
    private readonly MeshBook book;

    /// <summary>Metres round the foot of the wall.</summary>
    private readonly float length;

    public Stadium(StadiumDesign design, MeshBook book)
    {
        (this.design, this.book) = (design, book);
        length = 4 * (design.Half[0] + design.Half[1] - 2 * design.Radius) + MathF.Tau * design.Radius;
    }

    private int Blocks => (int)MathF.Round(length / Block);

    /// <summary>Where the floodlights of a stadium hang, each with its direction outwards.</summary>
    public static IEnumerable<(Vector3 Place, Vector3 Out)> Banks(StadiumDesign design)
    {
        var stadium = new Stadium(design, new MeshBook(0));
        for (var block = 0; block < stadium.Blocks; block += 2)
        {
            var rib = stadium.At((block + 0.5f) * stadium.length / stadium.Blocks);
            yield return (stadium.LampsAt(rib), new Vector3(rib.Out.X, 0, rib.Out.Y));
        }
    }

    /// <summary>Places all over the stands, for the flashes of cameras.</summary>
    public static Vector3[] Seats(StadiumDesign design, int count)
    {
        var (stadium, random) = (new Stadium(design, new MeshBook(0)), new Random(count));
        return [.. Enumerable.Range(0, count).Select(number =>
        {
            var (rows, from, foot, depth, rise) = Tiers[number % Tiers.Length];
            var row = random.Next(rows);
            return stadium.Point(stadium.At(random.NextSingle() * stadium.length), from + row * depth - 0.1f, foot + row * rise + 1);
        })];
    }

    public void Build()
    {
        var blocks = Blocks;
        var size = length / blocks;
        for (var block = 0; block < blocks; block++)
        {
            var from = block * size;
            Slice(At(from), At(from + Aisle), isAisle: true, block);
            const int Pieces = 3;
            for (var piece = 0; piece < Pieces; piece++)
                Slice(At(from + Aisle + (size - Aisle) * piece / Pieces), At(from + Aisle + (size - Aisle) * (piece + 1) / Pieces), isAisle: false, block);
            Banner(At(from + size / 2), block);
            Front(from, size, block);
            if (block % 2 == 0) Floodlights(At(from + size / 2));
            if (design.IsShow) Mast(At(from));
            FlagAndTruss(At(from + size / 2), At(from), block);
        }
        Screens();
        if (design.IsShow) Rig();
    }

    /// <summary>The lamps that hang in a ring around the screens, each with its direction outwards.</summary>
    public static IEnumerable<(Vector3 Place, Vector3 Out)> Lamps(StadiumDesign design)
    {
        const int Count = 12;
        for (var i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / Count);
            yield return (new Vector3(sin * RigRadius, design.Height + RigHeight - 0.9f, cos * RigRadius), new Vector3(sin, 0, cos));
        }
    }

    /// <summary>A truss in a ring, with a line of light along it in the colours of both sides.</summary>
    private void Rig()
    {
        const int Parts = 24;
        const float High = 1.3f, Deep = 1.1f;
        var (clay, up) = (new Clay(), design.Height + RigHeight);
        for (var i = 0; i < Parts; i++)
        {
            var (outer, inner, low) = (On(i, RigRadius + Deep, High), On(i, RigRadius - Deep, High), On(i, RigRadius, 0));
            clay.Of("Plain").Twig("#2B313A", outer, On(i + 1, RigRadius + Deep, High), 0.16f, 0.16f).Twig("#2B313A", inner, On(i + 1, RigRadius - Deep, High), 0.16f, 0.16f)
                .Twig("#2B313A", low, On(i + 1, RigRadius, 0), 0.16f, 0.16f).Twig("#2B313A", low, On(i + 1, RigRadius + Deep, High), 0.08f, 0.08f)
                .Twig("#2B313A", low, On(i + 1, RigRadius - Deep, High), 0.08f, 0.08f);
            clay.Of("Light lines").Twig(low.X > 0 ? "#C24E0E" : "#1C66C8", low - Vector3.UnitY * 0.26f, On(i + 1, RigRadius, -0.26f), 0.16f, 0.16f);
            if (i % 4 == 0) clay.Of("Plain").Twig("#1B2027", outer, new Vector3(outer.X * 0.2f, up + 9, outer.Z * 0.2f), 0.06f, 0.06f);
        }
        foreach (var (lamp, outwards) in Lamps(design))
            clay.Of("Plain").Box("#14181E", lamp + Vector3.UnitY * 0.3f, new Vector3(0.9f, 1, 0.9f)).Of("Lamps").Box("#FFF8EA", lamp - Vector3.UnitY * 0.25f + outwards * 0.2f,
                new Vector3(0.7f, 0.2f, 0.7f));
        Put(Sight.Building, clay, Vector3.Zero);

        Vector3 On(int part, float radius, float higher)
        {
            var (sin, cos) = MathF.SinCos(part % Parts * MathF.Tau / Parts);
            return new Vector3(sin * radius, up + higher, cos * radius);
        }
    }

    /// <summary>A point at the foot of the wall, by its distance clockwise from the middle of the northern side.</summary>
    private Rib At(float along)
    {
        var (x, z, r) = (design.Half[0] - design.Radius, design.Half[1] - design.Radius, design.Radius);
        var corner = r * MathF.PI / 2;
        var rest = Maths.Repeat(along, length);
        if (rest < x) return new Rib(new Vector2(rest, z + r), Vector2.UnitY, along);
        rest -= x;
        var side = 0;
        while (true)
        {
            // Each corner is followed by the straight behind it.
            Vector2 middle = side switch { 0 => new(x, z), 1 => new(x, -z), 2 => new(-x, -z), _ => new(-x, z) };
            if (rest < corner)
            {
                var (sin, cos) = MathF.SinCos(rest / r + side * MathF.PI / 2);
                return new Rib(middle + new Vector2(sin, cos) * r, new Vector2(sin, cos), along);
            }
            rest -= corner;
            var straight = side == 3 ? x : side % 2 == 0 ? z * 2 : x * 2;
            Vector2 outwards = side switch { 0 => Vector2.UnitX, 1 => -Vector2.UnitY, 2 => -Vector2.UnitX, _ => Vector2.UnitY };
            if (rest < straight || side == 3) return new Rib(middle + outwards * r + new Vector2(outwards.Y, -outwards.X) * rest, outwards, along);
            rest -= straight;
            side++;
        }
    }

    private Vector3 Point(Rib rib, float away, float up) =>
        new(rib.Place.X + rib.Out.X * away, design.Height + up, rib.Place.Y + rib.Out.Y * away);

    /// <summary>Everything between two cuts: the wall, both tiers with their people or their stairs, and the roof.</summary>
    private void Slice(Rib a, Rib b, bool isAisle, int block)
    {
        var middle = Point(a, 0, 0);
        var (near, far) = book.At(Sight.Building, "Plain", middle);
        var crowd = book.At(Sight.Building, "Crowd " + block % 2, middle);
        foreach (var page in new[] { near, far })
        {
            Strip(page, 0, -0.5f, 0, 0.5f, Color.Hex(block % 2 == 0 ? "#D2382E" : "#EFEBDF"));
            Strip(page, 0, 0.5f, 0, Wall, Dark);
            Strip(page, 0, Wall, Tiers[0].From, Wall, Concrete);
            Strip(page, Tiers[0].From, Wall, Tiers[0].From, Tiers[0].Foot, Concrete);
            // The front of the upper tier, with its dark gallery below.
            var (lower, upper) = (Tiers[0], Tiers[1]);
            var end = lower.From + lower.Rows * lower.Depth;
            Strip(page, end, lower.Foot + lower.Rows * lower.Rise, end + 2.5f, lower.Foot + lower.Rows * lower.Rise, Step);
            Strip(page, end + 2.5f, lower.Foot + lower.Rows * lower.Rise, end + 2.5f, upper.Foot, Color.Hex("#14171C"));
            Strip(page, end + 2.5f, upper.Foot - 1.7f, upper.From - 1, upper.Foot - 1.7f, Step);
            Strip(page, upper.From - 1, upper.Foot - 1.7f, upper.From - 1, upper.Foot, a.Place.X > 0 ? Color.Hex("#E0641A") : Color.Hex("#2A6FB5"));
            Strip(page, upper.From - 1, upper.Foot + 0.5f, upper.From, upper.Foot, Concrete);
            // The underside and the top of the roof, then the outer wall.
            Strip(page, Back + 1.5f, Eaves, RoofFrom, RoofEdge - 0.9f, Steel);
            Strip(page, RoofFrom, RoofEdge, Back + 1.5f, Eaves + 0.8f, Sheet);
            Strip(page, Back + 1.5f, Eaves + 0.8f, Back + 1.5f, 0, isAisle ? Sheet : Steel);
        }
        // Lines of light run all around, in the colour of each side.
        var lines = book.At(Sight.Building, "Toy light", middle);
        foreach (var page in new[] { lines.Near, lines.Far })
        {
            var color = a.Place.X > 0 ? Color.Hex("#FF7A1A") : Color.Hex("#2E86D8");
            Strip(page, RoofFrom, RoofEdge - 0.9f, RoofFrom, RoofEdge, color);
            Strip(page, Tiers[1].From - 1, Tiers[1].Foot, Tiers[1].From - 1, Tiers[1].Foot + 0.5f, color);
        }
        // Boards of light run along the wall and along the front of the upper tier.
        var ribbon = book.At(Sight.Building, "Ribbon", Vector3.Zero);
        foreach (var page in new[] { ribbon.Near, ribbon.Far })
        {
            Board(page, -0.06f, 0.55f, 2.35f, row: 0, Color.White);
            Board(page, Tiers[1].From - 1.06f, Tiers[1].Foot - 1.6f, Tiers[1].Foot - 0.1f, row: 1, a.Place.X > 0 ? Color.Hex("#FF7A1A") : Color.Hex("#2E9BFF"));
        }
        foreach (var page in new[] { crowd.Near, crowd.Far })
            Picture(page, Back, Tiers[1].Foot + Tiers[1].Rows * Tiers[1].Rise, Back, Eaves, pictureRow: 0, Crowd.Glass, Color.White);
        foreach (var (rows, from, foot, depth, rise) in Tiers)
        {
            for (var row = 0; row < rows; row++)
            {
                var (away, up) = (from + row * depth, foot + row * rise);
                if (isAisle)
                {
                    Strip(near, away, up, away, up + rise, Stairs);
                    Strip(near, away, up + rise, away + depth, up + rise, Concrete);
                    continue;
                }
                // Each block shows other people than the one beside it.
                var pictureRow = block * 5 + row * Crowd.NextRow;
                Picture(crowd.Near, away, up, away + 0.2f, up + Crowd.Height, pictureRow, Crowd.Part(pictureRow, 1), Shirts(foot, row * Bands / rows));
                Strip(near, away + 0.2f, up + Crowd.Height, away + depth, up + rise, Step);
            }
            var (top, back) = (foot + rows * rise, from + rows * depth);
            if (isAisle) Strip(far, from, foot, back, top, Stairs);
            else
                for (var band = 0; band < Bands; band++)
                    Picture(crowd.Far, from + (back - from) * band / Bands, foot + (top - foot) * band / Bands, from + (back - from) * (band + 1) / Bands,
                        foot + (top - foot) * (band + 1) / Bands, band * 3 + block, Crowd.Part(0, Crowd.Rows), Shirts(foot, band));
        }
        Close(a, b);

        void Board(MeshPage page, float away, float low, float high, int row, Color color)
        {
            // The picture is stretched a little, so that it fits around the stadium a whole number of times.
            var (normal, rounds) = (new Vector3(-a.Out.X, 0, -a.Out.Y), MathF.Round(length / Ribbons.Width) / length);
            var (part, from, to) = (Ribbons.Part(row), a.Along * rounds, b.Along * rounds);
            page.Quad(page.Corner(Point(a, away, low), normal, new Vector2(from, part.Low), color), page.Corner(Point(a, away, high), normal, new Vector2(from, part.High), color),
                page.Corner(Point(b, away, high), normal, new Vector2(to, part.High), color), page.Corner(Point(b, away, low), normal, new Vector2(to, part.Low), color));
        }

        void Strip(MeshPage page, float fromAway, float fromUp, float toAway, float toUp, Color color)
        {
            Vector3[] corners = [Point(a, fromAway, fromUp), Point(a, toAway, toUp), Point(b, toAway, toUp), Point(b, fromAway, fromUp)];
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            var indices = corners.Select(corner => page.Corner(corner, normal, Vector2.Zero, color)).ToArray();
            page.Quad(indices[0], indices[1], indices[2], indices[3]);
        }

        // The colour of the shirts in a band; whole blocks wear the same. Higher bands are darker, to keep the eye on the floor.
        Color Shirts(float foot, int band)
        {
            var isBright = (block + band + (foot > 5 ? 1 : 0)) % 3 != 0;
            var (own, pale) = a.Place.X > 0 ? (East, PaleEast) : (West, PaleWest);
            return (isBright ? own : pale) * (1 - 0.14f * band);
        }

        // Shows a part of the picture of people. With each of its rows it begins a little further on, so that people sit in the gaps between others.
        void Picture(MeshPage page, float fromAway, float fromUp, float toAway, float toUp, int pictureRow, (float Low, float High) part, Color color)
        {
            Vector3[] corners = [Point(a, fromAway, fromUp), Point(a, toAway, toUp), Point(b, toAway, toUp), Point(b, fromAway, fromUp)];
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            // Outer rows are longer around the corners, so the picture repeats more often there instead of stretching the people.
            var width = Vector3.Distance(corners[0], corners[3]) / Crowd.Width;
            var left = pictureRow * (Crowd.NextStart / Crowd.NextRow) + a.Along / Crowd.Width;
            var (low, high) = part;
            var indices = new[]
            {
                page.Corner(corners[0], normal, new Vector2(left, low), color), page.Corner(corners[1], normal, new Vector2(left, high), color),
                page.Corner(corners[2], normal, new Vector2(left + width, high), color), page.Corner(corners[3], normal, new Vector2(left + width, low), color),
            };
            page.Quad(indices[0], indices[1], indices[2], indices[3]);
        }
    }

    /// <summary>An invisible wall, as high as "Net", that keeps cars on the floor.</summary>
    private void Close(Rib a, Rib b)
    {
        const float Thick = 4;
        var (from, to) = (Point(a, Thick / 2, 0), Point(b, Thick / 2, 0));
        var way = to - from;
        book.Block("Barrier", (from + to) / 2, new Vector3(Thick, Net, way.Length() + 0.6f), MathF.Atan2(way.X, way.Z) * Maths.ToDegrees);
    }

    /// <summary>A banner over the lower rows of every third block.</summary>
    private void Banner(Rib rib, int block)
    {
        if (block % 3 != 1) return;
        var place = Point(rib, Tiers[0].From + 4.2f, Tiers[0].Foot + 3.3f);
        var (near, far) = book.At(Sight.Building, "Signs", place);
        foreach (var page in new[] { near, far })
            page.Add(Signs.Board(block % 2 == 0 ? "ORVO" : PropShop.Sponsors[block % PropShop.Sponsors.Length], 13, 3.25f),
                Maths.Pose(place, Maths.FromAngles(-90 + 28, Heading(rib), 0), Vector3.One), Color.White);
    }

    /// <summary>A mast that leans from the wall over the track. The lamps of all masts make cars drive through light and dark.</summary>
    private void Mast(Rib rib)
    {
        // Neither end of the floor has masts: decks lie over the track there.
        if (MathF.Abs(rib.Place.X) > design.Half[0] - 30 && MathF.Abs(rib.Place.Y) < 50) return;
        var glow = rib.Place.X > 0 ? "#C24E0E" : "#1C66C8";
        var (clay, middle) = (new Clay(), Point(rib, 0, 0));
        (float Away, float Up, float Thick)[] line = [(0.5f, Wall, 0.34f), (0.3f, 6.4f, 0.3f), (-1.6f, 8.7f, 0.26f), (-9.4f, 9.9f, 0.14f)];
        for (var i = 1; i < line.Length; i++)
        {
            var (from, to) = (Point(rib, line[i - 1].Away, line[i - 1].Up) - middle, Point(rib, line[i].Away, line[i].Up) - middle);
            clay.Of("Plain").Twig("#2B313A", from, to, line[i - 1].Thick, line[i].Thick);
            var below = new Vector3(-rib.Out.X * 0.24f, -0.3f, -rib.Out.Y * 0.24f);
            clay.Of("Light lines").Twig(glow, from + below, to + below * (i == 3 ? 0.7f : 1), 0.08f, 0.08f);
        }
        var lamp = Point(rib, -8.4f, 9.5f);
        clay.Of("Lamps").Add(Shapes.Box(new Vector3(0.5f, 0.16f, 2)), Maths.Pose(lamp - middle, Maths.FromAngles(0, Heading(rib), 0), Vector3.One), "#FFF8EA");
        book.Lamps.Add(new MapLamp(lamp, 19));
        Put(Sight.Building, clay, middle);
    }

    /// <summary>Spectators who stand right behind the wall, at a railing.</summary>
    private void Front(float from, float size, int block)
    {
        const float Apart = 1.5f, Rail = 0.2f, Edge = 0.85f;
        var (clay, far, random, middle) = (new Clay(), new Clay(), new Random(block), At(from + size / 2));
        var turn = Maths.FromAngles(0, Heading(middle), 0);
        var (center, back) = (Point(middle, 0, Wall), Quaternion.Inverse(turn));
        var team = middle.Place.X > 0 ? "#F08A3C" : "#3F86D6";
        for (var along = from; along < from + size; along += 3)
        {
            var (a, b) = (Local(At(along), Rail), Local(At(along + 3), Rail));
            clay.Bar("#C9CED3", a, a + Vector3.UnitY * 1, 0.03f, 4);
            foreach (var height in (ReadOnlySpan<float>)[0.55f, 1]) clay.Bar("#C9CED3", a + Vector3.UnitY * height, b + Vector3.UnitY * height, 0.03f, 3);
        }
        for (var along = from + Apart; along < from + size - Apart / 2; along += Apart * (0.8f + random.NextSingle() * 0.5f))
            if (random.Next(9) > 0 && Local(At(along), Edge) is var foot)
                far.Box(Fans.Stand(clay, foot, random, team), foot + Vector3.UnitY * 0.85f, new Vector3(0.42f, 1.6f, 0.3f));
        var (pose, page) = (Maths.Pose(center, turn, Vector3.One), book.At(Sight.Dressing, "Plain", center));
        foreach (var (_, mesh) in clay.Parts) page.Near.Add(mesh, pose, Color.White);
        foreach (var (_, mesh) in far.Parts) page.Far.Add(mesh, pose, Color.White);

        Vector3 Local(Rib rib, float away) => Vector3.Transform(Point(rib, away, Wall) - center, back);
    }

    private static float Heading(Rib rib) => MathF.Atan2(-rib.Out.X, -rib.Out.Y) * Maths.ToDegrees;

    private Vector3 LampsAt(Rib rib) => Point(rib, RoofFrom - 0.4f, RoofEdge + 1.2f);

    private void Floodlights(Rib rib)
    {
        const int Rows = 3;
        var place = LampsAt(rib);
        var lean = Maths.Pose(Vector3.Zero, Maths.FromAngles(28, 0, 0), Vector3.One)
            * Maths.Pose(place, Maths.FromAngles(0, Heading(rib), 0), Vector3.One);
        var (plain, lamps) = (book.At(Sight.Building, "Plain", place), book.At(Sight.Building, "Lamps", place));
        foreach (var page in new[] { plain.Near, plain.Far })
            page.Add(Shapes.Box(new Vector3(9, 3.6f, 0.4f)), lean, Dark);
        for (var row = 0; row < Rows; row++)
        {
            var height = (row - 1) * 1.1f;
            for (var i = 0; i < 6; i++) Glass(lamps.Near, 1.2f, (i - 2.5f) * 1.45f, height);
            Glass(lamps.Far, 8.4f, 0, height);
        }
        // Light for the ground far in front of the roof, and for the people opposite.
        if (!design.IsShow) book.Lamps.Add(new MapLamp(Point(rib, -16, 17), 46));
        book.Lamps.Add(new MapLamp(Point(rib, -44, 17), design.IsShow ? 43 : 52));
        if (!design.IsShow) book.Lamps.Add(new MapLamp(Point(rib, -82, 22), 50));
        book.Lamps.Add(new MapLamp(Point(rib, 2, 15), 26));

        void Glass(MeshPage page, float width, float right, float up) =>
            page.Add(Shapes.Box(new Vector3(width, 0.85f, 0.1f)), Matrix4x4.CreateTranslation(right, up, 0.24f) * lean, Color.Hex("#FFF8EA"));
    }

    /// <summary>A truss that carries the roof, and a flag above it.</summary>
    private void FlagAndTruss(Rib flag, Rib truss, int block)
    {
        const string Truss = "#4A525C";
        string[] cloths = ["#FF7A1A", "#F3EFE4", "#2E86D8", "#F2B01E"];
        var clay = new Clay().Bar(Truss, Point(truss, Back + 1, Eaves - 1.6f), Point(truss, RoofFrom + 1, RoofEdge - 1.9f), 0.22f, 4);
        for (var i = 0; i < 5; i++)
        {
            var (near, far) = (i / 5f, (i + 1) / 5f);
            clay.Bar(Truss, On(near, -1.6f), On((near + far) / 2, -0.3f), 0.1f, 3).Bar(Truss, On((near + far) / 2, -0.3f), On(far, -1.6f), 0.1f, 3);
        }
        var foot = Point(flag, RoofFrom + 3, RoofEdge - 0.4f);
        clay.Post("#C9CED3", foot, 0.09f, 7, 5).Box(cloths[block % cloths.Length], foot + new Vector3(1.5f, 5.8f, 0), new Vector3(3, 2, 0.06f), 12);
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Dressing, material, foot).Near.Add(mesh, Matrix4x4.Identity, Color.White);

        Vector3 On(float share, float under) =>
            Point(truss, Maths.LerpFree(Back + 1, RoofFrom + 1, share), Maths.LerpFree(Eaves, RoofEdge - 0.3f, share) + under);
    }

    /// <summary>Four screens over the middle of the floor, with a crown on top, the prize of a party mode.</summary>
    private void Screens()
    {
        const float Width = 15, Height = 7.5f, Up = 20, Gold = 4.6f;
        var cables = new Clay();
        var clay = new Clay().Box("#14181E", new Vector3(0, Up, 0), new Vector3(Width - 0.3f, Height + 1.2f, Width - 0.3f))
            .Box("#FF7A1A", new Vector3(0, Up - Height / 2 - 0.9f, 0), new Vector3(Width + 0.4f, 0.7f, Width + 0.4f))
            .Box("#2E86D8", new Vector3(0, Up + Height / 2 + 0.9f, 0), new Vector3(Width + 0.4f, 0.7f, Width + 0.4f));
        for (var side = 0; side < 4; side++)
        {
            var turn = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            clay.Of("Posters").Add(Posters.Wide(side % 2 == 0 ? "ORVO" : "GRAVITY", Width - 0.6f, Height),
                Matrix4x4.CreateTranslation(0, Up, Width / 2) * turn, "#FFFFFF")
                .Of("Plain");
            if (side < 2)
                clay.Of("Posters").Add(Posters.Wide(side == 0 ? "ORVO" : "KESTREL", Width - 0.4f, Width / 2 - 0.2f),
                    Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, Up - Height / 2 - 1.27f, Width * (side - 0.5f) / 2), "#FFFFFF")
                    .Of("Plain");
            var (from, to) = (new Vector3(7, Up + Height / 2 + 1, 7), At((side + 0.5f) * length / 4));
            cables.Bar("#39414B", Vector3.Transform(from, turn), Point(to, RoofFrom, RoofEdge - 0.5f) - Vector3.UnitY * design.Height, 0.07f, 4);
        }
        // The screens' lower side lights the middle of the floor.
        if (design.IsShow) book.Lamps.Add(new MapLamp(new Vector3(0, design.Height + Up - Height / 2 - 1, 0), 30));
        var foot = Up + Height / 2 + 1.4f;
        clay.Post("#E9B724", new Vector3(0, foot, 0), Gold, 1.6f, 20, Gold * 1.04f);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            var (root, tip) = (new Vector3(sin * Gold, foot + 1.2f, cos * Gold),
                new Vector3(sin * Gold * 1.3f, foot + (i % 2 == 0 ? 6.2f : 4.8f), cos * Gold * 1.3f));
            clay.Bar("#F4C63A", root, tip, 1.35f, 6, 0.12f).Ball(i % 2 == 0 ? "#FF4B5C" : "#35B4FF", tip, new Vector3(0.62f), 8);
        }
        var floor = new Vector3(0, design.Height, 0);
        Put(Sight.Building, clay, floor);
        // Drawn like a road, so that the thin cables throw no shadows.
        Put(Sight.Road, cables, floor);
    }

    /// <summary>Adds a shape that is the same near by and from afar. All lights of the stadium lie in one mesh, to be drawn at once.</summary>
    private void Put(Sight sight, Clay clay, Vector3 foot)
    {
        foreach (var (material, mesh) in clay.Parts)
        {
            var (near, far) = book.At(sight, material, material == "Plain" ? foot : Vector3.Zero);
            foreach (var page in new[] { near, far }) page.Add(mesh, Matrix4x4.CreateTranslation(foot), Color.White);
        }
    }
}
