namespace Orvo.Engine.Audio;

/// <summary>A place where sounds flow together, such as "bus:/Cars", on their way to the bus above it.</summary>
public sealed class SoundBus
{
    private readonly float[] left = new float[Mixer.Block];
    private readonly float[] right = new float[Mixer.Block];
    private Filter leftFilter, rightFilter;
    private float gain = float.NaN;
    private float lowPass = Mixer.OpenLowPass;

    internal SoundBus(string path, SoundBus? parent, SoundChannel? channel, float decibels, float send)
    {
        Path = path;
        Parent = parent;
        Channel = channel;
        BaseGain = Loudness.ToGain(decibels);
        BaseSend = send;
        Settings = new BusSettings { Send = send };
    }

    public string Path { get; }
    public SoundBus? Parent { get; }

    /// <summary>1 leaves the sound as it is, 0 is silence.</summary>
    public float Volume { get; set; } = 1;

    internal SoundChannel? Channel { get; }
    internal float BaseGain { get; }
    /// <summary>How much of the sound goes to the echo as well, before any snapshot changes it.</summary>
    internal float BaseSend { get; }

    /// <summary>Set by a named parameter of the mixer.</summary>
    internal float ParameterGain { get; set; } = 1;

    /// <summary>What the running snapshots ask of the bus.</summary>
    internal BusSettings Settings { get; set; }

    internal bool IsUsed { get; private set; }

    /// <summary>The gain from here to the loudspeakers, for choosing which sounds are worth playing.</summary>
    internal float TotalGain { get; private set; }

    private float OwnGain => Volume * BaseGain * ParameterGain * (Channel?.Volume ?? 1) * Settings.Gain;

    internal void Begin()
    {
        TotalGain = OwnGain * (Parent?.TotalGain ?? 1);
        if (!IsUsed) return;
        left.AsSpan().Clear();
        right.AsSpan().Clear();
        IsUsed = false;
    }

    internal void Add(ReadOnlySpan<float> fromLeft, ReadOnlySpan<float> fromRight, float leftGain, float rightGain, float leftEnd, float rightEnd)
    {
        IsUsed = true;
        Mixer.AddRamp(fromLeft, left, leftGain, leftEnd);
        Mixer.AddRamp(fromRight, right, rightGain, rightEnd);
    }

    /// <summary>Passes everything on to the bus above and to the echo.</summary>
    internal void Flow(Span<float> outLeft, Span<float> outRight, Span<float> echoLeft, Span<float> echoRight)
    {
        var target = OwnGain;
        var from = float.IsNaN(gain) ? target : gain;
        gain = from + (target - from) * Mixer.Glide;
        if (!IsUsed) return;

        var before = lowPass;
        lowPass *= MathF.Pow(Settings.LowPass / lowPass, Mixer.Glide);
        if (!Mixer.LetsAllPass(lowPass))
        {
            if (Mixer.LetsAllPass(before))
            {
                leftFilter.StartAt(left[0]);
                rightFilter.StartAt(right[0]);
            }
            leftFilter.Low(left, before, lowPass);
            rightFilter.Low(right, before, lowPass);
        }
        if (Settings.Send > 0.001f)
        {
            var above = Parent?.TotalGain ?? 1;
            Mixer.AddRamp(left, echoLeft, from * Settings.Send * above, gain * Settings.Send * above);
            Mixer.AddRamp(right, echoRight, from * Settings.Send * above, gain * Settings.Send * above);
        }
        if (Parent is not null)
        {
            Parent.Add(left, right, from, from, gain, gain);
            return;
        }
        Mixer.AddRamp(left, outLeft, from, gain);
        Mixer.AddRamp(right, outRight, from, gain);
    }
}

/// <summary>One volume for several buses, as a slider in the settings sets it: "vca:/Music".</summary>
public sealed class SoundChannel
{
    public float Volume { get; set; } = 1;
}

internal readonly record struct BusSettings()
{
    public float Gain { get; init; } = 1;
    public float Send { get; init; }
    public float LowPass { get; init; } = Mixer.OpenLowPass;
}

/// <summary>Decibels and plain factors.</summary>
public static class Loudness
{
    /// <summary>What counts as silence.</summary>
    public const float Silence = -80;

    public static float ToGain(float decibels) => decibels <= Silence ? 0 : MathF.Pow(10, decibels / 20);
    public static float ToDecibels(float gain) => gain <= 1e-4f ? Silence : 20 * MathF.Log10(gain);
}
