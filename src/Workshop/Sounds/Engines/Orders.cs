using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Engines;

/// <summary>
/// The notes of an engine, which engineers call its orders: whole multiples of the pace of its cycles. While two laps fade into each other, notes
/// with opposite phases would cancel out. So the phases of all laps of an engine are made the same.
/// </summary>
internal sealed class Orders
{
    /// <summary>Higher notes are mostly noise, which cancels nothing.</summary>
    private const float Highest = 2600;

    /// <summary>The cosine and the sine of each note; the index is how often it swings in a cycle.</summary>
    private readonly float[] real, imaginary;

    /// <summary>Finds the notes of a lap, which consists of cycles of equal length.</summary>
    public Orders(ReadOnlySpan<float> lap, int cycles)
    {
        var cycle = Average(lap, cycles);
        var count = (int)(Highest * cycle.Length / SoundClip.Rate) + 1;
        (real, imaginary) = (new float[count], new float[count]);
        for (var order = 1; order < count; order++)
        {
            var swing = new Swing(order, cycle.Length);
            var (cosines, sines) = (Vector<float>.Zero, Vector<float>.Zero);
            for (var i = 0; i < cycle.Length; i += Vector<float>.Count, swing.Move())
            {
                var samples = At(cycle, i);
                cosines += samples * swing.Cosine;
                sines += samples * swing.Sine;
            }
            (real[order], imaginary[order]) = (Vector.Sum(cosines) * 2 / cycle.Length, Vector.Sum(sines) * 2 / cycle.Length);
        }
    }

    /// <summary>Gives the notes of another lap the phases of these, and leaves their loudness.</summary>
    public void Lead(Span<float> lap, int cycles)
    {
        var others = new Orders(lap, cycles);
        var change = new float[lap.Length / cycles];
        for (var order = 1; order < Math.Min(real.Length, others.real.Length); order++)
        {
            var own = MathF.Sqrt(real[order] * real[order] + imaginary[order] * imaginary[order]);
            if (own < 1e-9f) continue;
            var (a, b) = (others.real[order], others.imaginary[order]);
            var height = MathF.Sqrt(a * a + b * b) / own;
            var (cosine, sine) = (new Vector<float>(real[order] * height - a), new Vector<float>(imaginary[order] * height - b));
            var swing = new Swing(order, change.Length);
            for (var i = 0; i < change.Length; i += Vector<float>.Count, swing.Move())
            {
                var sum = At(change, i) + swing.Cosine * cosine + swing.Sine * sine;
                if (i + Vector<float>.Count <= change.Length) sum.CopyTo(change, i);
                else
                    for (var j = i; j < change.Length; j++) change[j] = sum[j - i];
            }
        }
        for (var i = 0; i < lap.Length; i++) lap[i] += change[i % change.Length];
    }

    private static float[] Average(ReadOnlySpan<float> lap, int cycles)
    {
        var cycle = new float[lap.Length / cycles];
        for (var i = 0; i < lap.Length; i++) cycle[i % cycle.Length] += lap[i] / cycles;
        return cycle;
    }

    private static Vector<float> At(float[] samples, int start)
    {
        if (start + Vector<float>.Count <= samples.Length) return new Vector<float>(samples, start);
        Span<float> rest = stackalloc float[Vector<float>.Count];
        rest.Clear();
        samples.AsSpan(start).CopyTo(rest);
        return new Vector<float>(rest);
    }

    /// <summary>A cosine and a sine that swing <c>order</c> times in a cycle, computed for several samples at once.</summary>
    private struct Swing
    {
        private readonly Vector<float> turnCosine, turnSine;

        public Swing(int order, int length)
        {
            var angle = 2 * Math.PI * order / length;
            Span<float> cosines = stackalloc float[Vector<float>.Count], sines = stackalloc float[Vector<float>.Count];
            for (var i = 0; i < cosines.Length; i++) (cosines[i], sines[i]) = ((float)Math.Cos(angle * i), (float)Math.Sin(angle * i));
            (Cosine, Sine) = (new Vector<float>(cosines), new Vector<float>(sines));
            (turnCosine, turnSine) = (new Vector<float>((float)Math.Cos(angle * cosines.Length)), new Vector<float>((float)Math.Sin(angle * cosines.Length)));
        }

        public Vector<float> Cosine { get; private set; }
        public Vector<float> Sine { get; private set; }

        public void Move() => (Cosine, Sine) = (Cosine * turnCosine - Sine * turnSine, Sine * turnCosine + Cosine * turnSine);
    }
}
