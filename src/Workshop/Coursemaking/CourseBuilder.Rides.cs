namespace Orvo.Workshop.Coursemaking;

// Pieces on which something moves.
internal sealed partial class CourseBuilder
{
    public const float FerryLength = 11, SpinnerRadius = 13;

    private void Ferry(PieceDesign piece)
    {
        const float Slit = 0.2f;
        var here = pen.Level;
        var first = here with { Place = here.At(0, 0, FerryLength / 2 + Slit) };
        pen.Leap(piece);
        var to = pen.Level;
        // The ferry keeps its direction, even if the way turns after it.
        var last = here with { Place = to.Place - here.Forward * (FerryLength / 2 + Slit) };
        line.Ride(first.Place, last.Place, made.Rides.Count);
        made.Rides.Add(new RidePlan(RideKind.Ferry, first, last, piece.Period, piece.Phase));
    }

    private void Pusher(PieceDesign piece)
    {
        var laid = Lay(piece with { Length = Math.Max(piece.Length, 8) }, Narrow with { PanelLength = 1 });
        var middle = laid[laid.Length / 2];
        var aside = middle.Width / 2 + 2.4f;
        Wait(middle, new RidePlan(RideKind.Pusher, middle with { Place = middle.At(-aside, 0) }, middle with { Place = middle.At(aside, 0) }, piece.Period,
            piece.Phase));
    }

    private void Ball(PieceDesign piece)
    {
        var laid = Lay(piece with { Length = Math.Max(piece.Length, 8) }, Narrow with { PanelLength = 1 });
        var middle = laid[laid.Length / 2];
        Put(CourseProps.Gallows(middle.Width), middle);
        Wait(middle, new RidePlan(RideKind.Ball, middle, middle, piece.Period, piece.Phase));
    }

    /// <summary>A round floor with a beam that sweeps over it.</summary>
    private void Spinner(PieceDesign piece)
    {
        var here = pen.Level;
        // The floor overlaps the road by a metre, so it lies a little higher.
        var middle = here with { Place = here.At(0, 0.01f, SpinnerRadius - 1) };
        // The round floor is drawn as a short board as wide as it is long, whose cuts get narrower towards its ends. Stripes of equal width begin at some
        // of them, and the others lie at even angles in between.
        const int Stripes = 10, CutsInStripe = 4;
        var cuts = Enumerable.Range(0, Stripes * CutsInStripe + 1).Select(i =>
        {
            var (stripe, part) = (i / CutsInStripe, i % CutsInStripe / (float)CutsInStripe);
            var away = -SpinnerRadius * MathF.Cos(Maths.LerpFree(BorderOf(stripe), BorderOf(Math.Min(stripe + 1, Stripes)), part));
            return middle with { Place = middle.At(0, 0, away), Width = Math.Max(1, 2 * MathF.Sqrt(SpinnerRadius * SpinnerRadius - away * away)) };
        }).ToArray();
        mesher.Lay(cuts, Narrow with { PanelLength = 2 * SpinnerRadius / Stripes }, piece.Surface ?? Road);
        made.Way.AddRange(cuts);
        pen.Leap(new PieceDesign { Length = SpinnerRadius * 2 - 2, Width = piece.Width });
        // The line of a good driver leads round the post in the middle, in the direction in which the beam turns.
        line.Follow([.. Enumerable.Range(0, 14).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i / 13f * MathF.PI);
            return middle with { Place = middle.At(-sin * SpinnerRadius * 0.55f, 0, -cos * (SpinnerRadius - 1)) };
        })], piece.Speed);
        Wait(middle, new RidePlan(RideKind.Spinner, middle, middle, piece.Period, piece.Phase));

        static float BorderOf(int stripe) => MathF.Acos(1 - 2f * stripe / Stripes);
    }

    /// <summary>A wall of light blocks to drive through.</summary>
    private void Wall(PieceDesign piece)
    {
        var laid = Lay(piece with { Length = Math.Max(piece.Length, 6) }, Plain);
        made.Walls.Add(laid[laid.Length / 2]);
    }

    /// <summary>Adds a moving danger to the course. The line of a good driver waits in front of it until it has passed.</summary>
    private void Wait(Rib middle, RidePlan ride)
    {
        line.Wait(middle.Place, made.Rides.Count);
        made.Rides.Add(ride);
    }
}
