using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Makes a course out of its design, piece by piece.</summary>
internal sealed partial class CourseBuilder
{
    private const string Road = "Asphalt";
    /// <summary>Half the side of the square in which one can drive.</summary>
    private const float Reach = 400;

    private readonly CoursePen pen = new();
    private readonly MeshBook book = new(Reach);
    private readonly CourseModel made = new();
    private readonly DeckMesher mesher;
    private readonly CourseLine line;
    private readonly string trim, body;

    private CourseBuilder(CourseDesign design)
    {
        (mesher, line) = (new DeckMesher(book), new CourseLine(made.Line));
        (trim, body) = ("#" + design.Trim.ToHex(), "#" + Color.Lerp(design.Trim, Color.Hex(Paints.Dark), 0.45f).ToHex());
        pen.MoveTo(design.Start);
    }

    public static CourseModel Build(CourseDesign design, MapDesign place)
    {
        var builder = new CourseBuilder(design);
        for (var i = 0; i < design.Pieces.Length; i++) builder.Add(design.Pieces[i], isRamp: i + 1 < design.Pieces.Length && design.Pieces[i + 1].Kind == "gap");
        builder.line.Finish();
        new Pillars(builder.book, builder.made.Way, builder.trim).Build();
        var map = new MapModel { Pieces = builder.book.ToPieces(), Solids = builder.book.ToSolids(), Boxes = builder.book.Boxes };
        var view = design.View;
        return builder.made with
        {
            Map = map with { Pieces = MapLight.Bake(map, place) },
            Eye = new Vector3(view[0], view[1], view[2]),
            Target = new Vector3(view[3], view[4], view[5]),
        };
    }

    private DeckLook Plain => new(Tinted(0.56f), Tinted(0.72f), trim, trim, body) { Dashes = Paints.White };

    /// <summary>Bold stripes up to the edge tell the driver that a jump begins here.</summary>
    private DeckLook Ramp => new(Paints.Cream, trim, Paints.White, trim, body) { PanelLength = 2 };
    private static DeckLook Narrow => new("#FF9AA2", Paints.Cream, Paints.Danger, Paints.White, Paints.Danger) { HasKerbs = false, PanelLength = 2 };
    private static DeckLook Icy => new("#E2F5FF", "#C9EAFB", Paints.White, "#8FD3F5", "#6FB9E6");
    private static DeckLook Fast => new(Paints.Boost, "#2788E4", Paints.White, Paints.White, "#1F6FC0") { Arrows = Paints.White };

    /// <summary>A floor in the colour of the course, so pale that cars stand out on it.</summary>
    private string Tinted(float share) => "#" + Color.Lerp(Color.Hex(Paints.Cream), Color.Hex(trim), share).ToHex();

    private void Add(PieceDesign piece, bool isRamp)
    {
        switch (piece.Kind)
        {
            case "start": Start(piece); break;
            case "road": Lay(piece, piece.Surface is not null ? Icy : isRamp ? Ramp : Plain); break;
            case "beam": Lay(piece with { Width = piece.Width ?? 3 }, piece.Surface is null ? Narrow : Icy with { HasKerbs = false }); break;
            case "boost": Boost(piece); break;
            case "gap": Leap(piece); break;
            case "ferry": Ferry(piece); break;
            case "pusher": Pusher(piece); break;
            case "spinner": Spinner(piece); break;
            case "ball": Ball(piece); break;
            case "wall": Wall(piece); break;
            case "zone": Zone(new ZonePlan(pen.Level, piece.Nitro, Car: piece.Car)); break;
            case "teleport": Teleport(piece); break;
            case "goal": Goal(); break;
            default: throw new InvalidDataException($"There is no piece \"{piece.Kind}\".");
        }
    }

    /// <summary>Adds a piece of way; returns the cuts through it, from its start to its end.</summary>
    private Rib[] Lay(PieceDesign piece, DeckLook look)
    {
        var laid = pen.Draw(piece);
        mesher.Lay(laid, look, piece.Surface ?? Road);
        made.Way.AddRange(laid);
        line.Follow(laid, piece.Speed);
        return laid;
    }

    /// <summary>
    /// A start platform with more places than a full room needs: a car that is put back to the start gets a random one, but never the last.
    /// </summary>
    private void Start(PieceDesign piece)
    {
        const int Rows = 6;
        const float Apart = 5.6f, Aside = 3.2f, Width = 13;
        // A gap without a length: the way has its full width from the start.
        pen.Leap(new PieceDesign { Width = Width });
        var laid = Lay(new PieceDesign { Length = Rows * Apart + 6 },
            new(Paints.Start, Paints.White, Paints.Start, Paints.Start, "#1F8F66") { IsChecked = true, PanelLength = 1.6f });
        var front = laid[^1];
        for (var i = 0; i < Rows * 2; i++)
            made.Starts.Add(front with { Place = front.At(i % 2 == 0 ? -Aside : Aside, 0, -5 - i / 2 * Apart) });
        Put(CourseProps.Gate(Width, Paints.Start, "START"), front with { Place = front.At(0, 0, -1.5f) });
        Lay(new PieceDesign { Length = 10, Width = piece.Width ?? 9 }, Plain);
    }

    private void Boost(PieceDesign piece)
    {
        // The piece's speed is what the boost gives, and no limit for a good driver.
        var laid = Lay(piece with { Speed = 0 }, Fast);
        var middle = laid[laid.Length / 2];
        made.Boosts.Add((middle, piece.Length, piece.Speed / 3.6f));
    }

    private void Leap(PieceDesign piece)
    {
        var edge = pen.Here;
        pen.Leap(piece);
        var speed = line.Leap(edge, pen.Here, piece.Length, piece.Rise);
        if (!piece.Hoop) return;
        // The hoop hangs over the middle of the gap, where a car at the right speed flies through it.
        const float HigherThanWheels = 1.6f, HalfGravity = 4.9f;
        var (slope, away) = (MathF.Asin(edge.Forward.Y), piece.Length / 2);
        var seconds = away / (speed * MathF.Cos(slope));
        Put(CourseProps.Hoop(), edge with
        {
            Place = edge.Place + Vector3.Normalize(edge.Forward with { Y = 0 }) * away
                + Vector3.UnitY * (away * MathF.Tan(slope) - HalfGravity * seconds * seconds + HigherThanWheels),
            Turn = Maths.FromAngles(0, Heading(edge), 0),
        });
    }

    /// <summary>Adds a checkpoint with a gate over it. Where a teleport begins there is none, as its portal is enough.</summary>
    private void Zone(ZonePlan zone)
    {
        made.Zones.Add(zone);
        if (!zone.Teleports) Put(CourseProps.Gate(zone.Place.Width, zone.Car is null ? Paints.Start : Paints.Portal, null), zone.Place);
    }

    /// <summary>A car that drives in here goes on at the other end, as another car if the design names one.</summary>
    private void Teleport(PieceDesign piece)
    {
        Lay(new PieceDesign { Length = 6 }, Plain);
        Put(CourseProps.Portal(), pen.Level);
        Zone(new ZonePlan(pen.Level, Teleports: true));
        Lay(new PieceDesign { Length = 5 }, Plain);
        pen.MoveTo(piece.To);
        line.Break();
        Lay(new PieceDesign { Length = 6, Width = piece.Width }, Plain);
        Put(CourseProps.Portal(), pen.Level);
        Zone(new ZonePlan(pen.Level, piece.Nitro, Turns: true, Car: piece.Car));
        line.Restart(pen.Level);
    }

    private void Goal()
    {
        const float Width = 14;
        Lay(new PieceDesign { Length = 8, Width = Width, Pitch = 0, Bank = 0 }, Plain);
        Put(CourseProps.Gate(Width, Paints.Goal, "FINISH"), pen.Level);
        made.Zones.Add(new ZonePlan(pen.Level));
        Lay(new PieceDesign { Length = 26 }, new(Paints.Goal, Paints.White, Paints.Goal, Paints.Goal, "#C08A10") { IsChecked = true, PanelLength = 1.75f });
        Put(CourseProps.Stop(Width), pen.Level);
        var wall = pen.Level;
        book.Block("Barrier", wall.At(0, 0, -0.6f), new Vector3(Width + 1, 1.6f, 1), Heading(wall), depth: 0.4f);
    }

    private void Put(Clay clay, Rib rib)
    {
        var pose = Maths.Pose(rib.Place, rib.Turn, Vector3.One);
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Building, material, rib.Place).Near.Add(mesh, pose, Color.White);
    }

    private static float Heading(Rib rib) => MathF.Atan2(rib.Forward.X, rib.Forward.Z) * Maths.ToDegrees;
}
