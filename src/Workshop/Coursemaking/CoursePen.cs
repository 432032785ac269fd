namespace Orvo.Workshop.Coursemaking;

/// <summary>A cut across the way: its middle, how it is turned, and how wide it is.</summary>
internal readonly record struct Rib(Vector3 Place, Quaternion Turn, float Width)
{
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Turn);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Turn);

    public Vector3 At(float right, float up, float ahead = 0) => Place + Vector3.Transform(new Vector3(right, up, ahead), Turn);
}

/// <summary>Draws the way piece by piece: each begins where and how the last one ended.</summary>
internal sealed class CoursePen
{
    // Metres between two cuts through a straight way; at least so many where it bends; and how many degrees it may bend in between.
    private const float Step = 2, LeastStep = 0.6f, DegreesPerStep = 4;

    private Vector3 place;
    private float heading, pitch, bank, width = 9;

    public Rib Here => new(place, Maths.FromAngles(-pitch, heading, -bank), width);

    /// <summary>The same place, but level, for things and cars that must not be put onto a slope.</summary>
    public Rib Level => new(place, Maths.FromAngles(0, heading, 0), width);

    /// <summary>Goes on somewhere else, level.</summary>
    public void MoveTo(float[] to)
    {
        (place, heading) = (new Vector3(to[0], to[1], to[2]), to[3]);
        pitch = bank = 0;
    }

    /// <summary>Goes on after a gap, level unless the next pieces say otherwise.</summary>
    public void Leap(PieceDesign piece)
    {
        place += Vector3.Transform(new Vector3(piece.Aside, piece.Rise, piece.Length), Maths.FromAngles(0, heading, 0));
        heading += piece.Turn;
        (pitch, bank, width) = (piece.Pitch ?? 0, piece.Bank ?? 0, piece.Width ?? width);
    }

    public Rib[] Draw(PieceDesign piece)
    {
        var (fromHeading, fromPitch, fromBank, fromWidth) = (heading, pitch, bank, width);
        var (toPitch, toBank, toWidth) = (piece.Pitch ?? pitch, piece.Bank ?? bank, piece.Width ?? width);
        var bend = MathF.Abs(piece.Turn) + MathF.Abs(toPitch - pitch) + MathF.Abs(toBank - bank);
        var count = (int)MathF.Ceiling(Math.Clamp(piece.Length / Step, bend / DegreesPerStep, piece.Length / LeastStep));
        var ribs = new Rib[Math.Max(count, 1) + 1];
        ribs[0] = Here;
        for (var i = 1; i < ribs.Length; i++)
        {
            // Each step is half in the old direction and half in the new one, which keeps it on the arc.
            Bend((i - 0.5f) / (ribs.Length - 1));
            place += Here.Forward * (piece.Length / (ribs.Length - 1));
            Bend(i / (ribs.Length - 1f));
            ribs[i] = Here;
        }
        return ribs;

        void Bend(float share)
        {
            (heading, pitch) = (fromHeading + piece.Turn * share, Maths.LerpFree(fromPitch, toPitch, share));
            (bank, width) = (Maths.LerpFree(fromBank, toBank, Maths.Smooth(share)), Maths.LerpFree(fromWidth, toWidth, Maths.Smooth(share)));
        }
    }
}
