using System.Text.Json.Serialization;

namespace Orvo.Engine.Audio;

/// <summary>How loud, high and dull something sounds: fixed values and curves over parameters.</summary>
public abstract class SoundShape
{
    public float Decibels { get; init; }
    public float Semitones { get; init; }

    /// <summary>Curves by parameter, as lists of [parameter, value]. Volume and pitch are factors, filters are in hertz.</summary>
    public Dictionary<string, float[][]> Volume { get; init; } = [];
    public Dictionary<string, float[][]> Pitch { get; init; } = [];
    public Dictionary<string, float[][]> LowPass { get; init; } = [];
    public Dictionary<string, float[][]> HighPass { get; init; } = [];

    [JsonIgnore]
    internal Steering[] Steerings { get; private set; } = [];

    internal float Gain { get; private set; } = 1;
    internal float Speed { get; private set; } = 1;

    internal virtual void Prepare()
    {
        Gain = Loudness.ToGain(Decibels);
        Speed = MathF.Pow(2, Semitones / 12);
        Steerings = [.. Of(Volume, Steered.Volume), .. Of(Pitch, Steered.Pitch), .. Of(LowPass, Steered.LowPass), .. Of(HighPass, Steered.HighPass)];

        static IEnumerable<Steering> Of(Dictionary<string, float[][]> curves, Steered what) =>
            curves.Select(curve => new Steering(what, SoundParameter.Named(curve.Key), Curve.Through([.. curve.Value.Select(point => (point[0], point[1]))])));
    }
}

internal enum Steered { Volume, Pitch, LowPass, HighPass }

internal readonly record struct Steering(Steered What, SoundParameter By, Curve Curve);

/// <summary>What is heard when something happens in the game: layers of clips on a bus, steered by parameters.</summary>
public sealed class SoundEvent : SoundShape
{
    public string Bus { get; init; } = "bus:/";

    /// <summary>Metres up to which it is as loud as can be, and from which on it is silent.</summary>
    public float[] Distance { get; init; } = [2, 60];

    /// <summary>Heard the same everywhere, as interface sounds and music are.</summary>
    public bool Flat { get; init; }
    public float Doppler { get; init; } = 1;
    /// <summary>When too many sounds play at once, those with a higher one are heard.</summary>
    public int Priority { get; init; }

    /// <summary>How many may play at once; the oldest gives way. 0 for any number.</summary>
    public int Limit { get; init; }
    public float FadeIn { get; init; }
    public float FadeOut { get; init; } = 0.05f;

    /// <summary>A snapshot of the mixer that is on while the event plays. Such an event goes on until it is stopped.</summary>
    public string? Snapshot { get; init; }

    /// <summary>The event's own parameters with their values at the start. Curves over any other name follow the global one.</summary>
    public Dictionary<string, float> Parameters { get; init; } = [];

    [JsonInclude]
    public SoundLayer[] Layers { get; internal set; } = [];

    /// <summary>Another event of the bank whose layers it plays, in its own way.</summary>
    public string? LayersOf { get; init; }

    [JsonIgnore]
    public string Name { get; private set; } = "";

    internal SoundParameter[] Own { get; private set; } = [];
    internal float[] Defaults { get; private set; } = [];

    internal void Prepare(string name)
    {
        Name = name;
        Own = [.. Parameters.Keys.Select(SoundParameter.Named)];
        Defaults = [.. Parameters.Values];
        Prepare();
        foreach (var layer in Layers) layer.Prepare();
    }

    internal bool AreClipsReady()
    {
        foreach (var layer in Layers)
            if (layer.Clips.Length != layer.Sounds.Length) return false;
        return true;
    }
}

/// <summary>One of the things that sound together in an event.</summary>
public sealed class SoundLayer : SoundShape
{
    private int last = -1;

    /// <summary>Names of clips. One of them is drawn each time; if there are several, never the same twice in a row.</summary>
    public string[] Sounds { get; init; } = [];
    public bool Loop { get; init; }

    /// <summary>Values of parameters without which the layer is silent: a single one, or a range [from, below].</summary>
    public Dictionary<string, float[]> When { get; init; } = [];
    /// <summary>Seconds after the event's start.</summary>
    public float Delay { get; init; }

    /// <summary>Plays again and again, with a random pause of [from, to] seconds between the starts.</summary>
    public float[] Every { get; init; } = [];

    /// <summary>Random differences of pitch, in semitones, and of loudness, in decibels, each time it plays.</summary>
    public float VaryPitch { get; init; }
    public float VaryVolume { get; init; }

    [JsonIgnore]
    internal SoundClip[] Clips { get; set; } = [];

    internal (SoundParameter By, float From, float Below)[] Conditions { get; private set; } = [];

    internal override void Prepare()
    {
        base.Prepare();
        Conditions = [.. When.Select(range => (SoundParameter.Named(range.Key), range.Value[0],
            range.Value.Length > 1 ? range.Value[1] : MathF.BitIncrement(range.Value[0])))];
    }

    internal SoundClip? DrawClip()
    {
        if (Clips.Length < 2) return Clips.Length == 0 ? null : Clips[0];
        var next = Draw.Int(0, last < 0 ? Clips.Length : Clips.Length - 1);
        if (last >= 0 && next >= last) next++;
        return Clips[last = next];
    }
}
