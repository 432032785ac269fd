namespace Orvo.Engine.Audio;

/// <summary>One clip that plays. The game sets what it should sound like; the mixer glides there.</summary>
internal sealed class Voice(SoundReader reader, bool isStereo, SoundBus bus)
{
    /// <summary>How slowly and how fast a clip can be read.</summary>
    public const float Slowest = 0.01f, Fastest = 16;

    private Filter lowLeft, lowRight, highLeft, highRight;
    private bool begun;
    // What is heard at the moment, on its way to the properties of the same names.
    private float left, right, speed, lowPass, highPass;
    private float fade = 1, fadeTarget = 1, fadeStep = 1;
    private float gate = 1;
    private double? seek;

    public SoundReader Reader => reader;

    public float Left { get; set; } = 1;
    public float Right { get; set; } = 1;

    /// <summary>1 is the pitch of the clip, 2 an octave above.</summary>
    public float Speed { get; set; } = 1;
    public float LowPass { get; set; } = Mixer.OpenLowPass;
    public float HighPass { get; set; }
    public float LowResonance { get; set; } = Filter.Flat;
    public float HighResonance { get; set; } = Filter.Flat;

    /// <summary>Higher ones keep playing when there are too many.</summary>
    public int Priority { get; set; }
    public bool Paused { get; set; }
    public bool IsOver { get; set; }
    public bool IsStopping => fadeTarget == 0;

    /// <summary>Set by the mixer: whether it is among the voices worth playing.</summary>
    public bool Chosen { get; set; } = true;
    public float Audibility => IsOver || Paused ? 0 : Math.Max(Left, Right) * Math.Max(fade, fadeTarget) * bus.TotalGain;

    public double Position
    {
        get => seek ?? reader.Position;
        set => seek = value;
    }

    public void FadeIn(float seconds)
    {
        fadeTarget = 1;
        fadeStep = StepFor(seconds);
        if (!begun) fade = seconds > 0 ? 0 : 1;
    }

    /// <summary>Ends after a fade; even the shortest is long enough not to click.</summary>
    public void Stop(float seconds = 0)
    {
        fadeTarget = 0;
        fadeStep = StepFor(seconds);
        if (!begun || Paused) IsOver = true;
    }

    /// <summary>Makes the next block of sound in these buffers and adds it to the bus.</summary>
    public void Play(Span<float> bufferLeft, Span<float> bufferRight)
    {
        if (IsOver) return;
        if (!begun)
        {
            begun = true;
            if (Paused) gate = 0;
            TakeNewValues();
            if (seek is { } start)
            {
                reader.Position = start;
                seek = null;
                gate = 0;
            }
        }

        // The gate closes for a moment around pauses and jumps, and while others are more worth hearing.
        var gateEnd = Chosen && !Paused && seek is null ? 1f : 0f;
        if (gate == 0 && gateEnd == 0 && seek is { } place)
        {
            reader.Position = place;
            seek = null;
            gateEnd = Chosen && !Paused ? 1 : 0;
        }
        if (gate == 0 && gateEnd == 0)
        {
            if (!Paused) PassSilently();
            return;
        }

        var endSpeed = speed + (Speed - speed) * Mixer.Glide;
        var made = reader.Read(bufferLeft, isStereo ? bufferRight : default, speed, endSpeed);
        if (made < bufferLeft.Length)
        {
            bufferLeft[made..].Clear();
            if (isStereo) bufferRight[made..].Clear();
            IsOver = true;
        }
        speed = endSpeed;
        Colour(bufferLeft, bufferRight);

        var fadeEnd = Maths.MoveTowards(fade, fadeTarget, fadeStep);
        var (endLeft, endRight) = (left + (Left - left) * Mixer.Glide, right + (Right - right) * Mixer.Glide);
        var (from, to) = (fade * gate, fadeEnd * gateEnd);
        if (!IsFinite(endLeft * to + endRight * to, bufferLeft) || (isStereo && !IsFinite(0, bufferRight)))
            throw new InvalidOperationException($"A sound on {bus.Path} is no number: volume {Left} and {Right}, speed {Speed}, filters {LowPass} and {HighPass}.");
        bus.Add(bufferLeft, isStereo ? bufferRight : bufferLeft, left * from, right * from, endLeft * to, endRight * to);
        (left, right, fade, gate) = (endLeft, endRight, fadeEnd, gateEnd);
        if (fade == 0 && fadeTarget == 0) IsOver = true;
    }

    /// <summary>Lets one block of time pass unheard.</summary>
    public void PassSilently()
    {
        begun = true;
        if (seek is { } place)
        {
            reader.Position = place;
            seek = null;
        }
        TakeNewValues();
        if (Paused) return;
        fade = Maths.MoveTowards(fade, fadeTarget, fadeStep);
        if (!reader.Skip(Mixer.Block, Speed) || (fade == 0 && fadeTarget == 0)) IsOver = true;
    }

    // A voice that is not heard takes over its new values at once.
    private void TakeNewValues() => (left, right, speed, lowPass, highPass) = (Left, Right, Speed, Math.Max(LowPass, 20), HighPass);

    private void Colour(Span<float> bufferLeft, Span<float> bufferRight)
    {
        var (oldLow, oldHigh) = (lowPass, highPass);
        lowPass *= MathF.Pow(Math.Max(LowPass, 20) / lowPass, Mixer.Glide);
        highPass += (HighPass - highPass) * Mixer.Glide;
        if (!Mixer.LetsAllPass(lowPass))
        {
            if (Mixer.LetsAllPass(oldLow)) lowLeft.StartAt(bufferLeft[0]);
            if (isStereo)
            {
                if (Mixer.LetsAllPass(oldLow)) lowRight.StartAt(bufferRight[0]);
                Filter.Low(ref lowLeft, ref lowRight, bufferLeft, bufferRight, oldLow, lowPass, LowResonance);
            }
            else lowLeft.Low(bufferLeft, oldLow, lowPass, LowResonance);
        }
        if (highPass > 15)
        {
            if (isStereo) Filter.High(ref highLeft, ref highRight, bufferLeft, bufferRight, oldHigh, highPass, HighResonance);
            else highLeft.High(bufferLeft, oldHigh, highPass, HighResonance);
        }
    }

    // A single sample that is no number would stay in every sum and filter behind it.
    private static bool IsFinite(float sum, ReadOnlySpan<float> samples)
    {
        foreach (var sample in samples) sum += sample;
        return float.IsFinite(sum);
    }

    private static float StepFor(float seconds) => seconds <= 0 ? 1 : Math.Min(1, Mixer.Block / (seconds * SoundClip.Rate));
}
