using System.Runtime.InteropServices;

namespace Orvo.Engine.Audio;

/// <summary>
/// Adds up everything that sounds. The game and the sound card come from different threads and take turns at <see cref="Gate"/>.
/// </summary>
public sealed class Mixer
{
    /// <summary>How many frames are mixed at a time.</summary>
    internal const int Block = 256;
    /// <summary>In hertz: a low-pass filter at this frequency changes nothing.</summary>
    internal const float OpenLowPass = 20000;

    /// <summary>In each block a value covers this share of what is left to its new one, so it takes about 12 ms to get close.</summary>
    internal const float Glide = 0.36f;

    private const float DefaultEchoTime = 0.9f;
    private const float DefaultEchoBrightness = 0.55f;
    private const float Inaudible = 0.0003f;

    /// <summary>Seconds after the last sound for which its echo is still worked out.</summary>
    private const int LongestEcho = 6;

    private readonly List<SoundBus> buses = [];
    private readonly Dictionary<string, SoundBus> busesByPath = [];
    private readonly Dictionary<string, SoundChannel> channels = [];
    private readonly Dictionary<string, SoundBus> parameters = [];
    private readonly Dictionary<string, Snapshot> snapshots = [];
    private readonly List<SnapshotPlay> running = [];
    private readonly List<Voice> voices = [];
    private readonly List<Voice> ranking = [];
    private readonly Reverb reverb = new(DefaultEchoTime, DefaultEchoBrightness);
    private readonly Limiter limiter = new();
    private readonly float[] left = new float[Block], right = new float[Block];
    private readonly float[] outLeft = new float[Block], outRight = new float[Block];
    private readonly float[] echoLeft = new float[Block], echoRight = new float[Block];
    /// <summary>Frames of the last block that nobody has taken yet.</summary>
    private int ready;
    /// <summary>Frames that were skipped, but do not make a whole block yet.</summary>
    private int skipped;
    /// <summary>For how many more blocks the echo has to go on in silence.</summary>
    private int echoing;

    public Mixer(MixerPlan plan)
    {
        foreach (var (path, bus) in plan.Buses.OrderBy(bus => bus.Key.Length)) AddBus(path, bus);
        foreach (var (name, snapshot) in plan.Snapshots) snapshots[name] = snapshot;
    }

    /// <summary>How many voices are played at once. If there are more, the most important and loudest are.</summary>
    public int VoiceLimit { get; set; } = 64;

    /// <summary>Voices that are playing, heard or not.</summary>
    public int VoiceCount => voices.Count;

    /// <summary>The loudest sample of late, for meters.</summary>
    public float Peak { get; private set; }

    internal Lock Gate { get; } = new();

    public SoundBus? Bus(string path) => busesByPath.GetValueOrDefault(path);
    public SoundChannel? Channel(string path) => channels.GetValueOrDefault(path);

    /// <summary>Sets a named level in decibels, -80 for silence. Answers false when there is none of this name.</summary>
    public bool Set(string parameter, float decibels)
    {
        if (!parameters.TryGetValue(parameter, out var bus) || float.IsNaN(decibels)) return false;
        bus.ParameterGain = Loudness.ToGain(Math.Min(decibels, 20));
        return true;
    }

    public bool TryGet(string parameter, out float decibels)
    {
        decibels = parameters.TryGetValue(parameter, out var bus) ? Loudness.ToDecibels(bus.ParameterGain) : 0;
        return bus is not null;
    }

    /// <summary>Fills a buffer with stereo frames, left and right in turn.</summary>
    public void Render(Span<float> frames)
    {
        lock (Gate)
        {
            for (var i = 0; i < frames.Length; i += 2)
            {
                if (ready == 0) MixBlock();
                frames[i] = outLeft[Block - ready];
                frames[i + 1] = outRight[Block - ready];
                ready--;
            }
        }
    }

    /// <summary>Lets time pass without making sound, for a game that nobody hears.</summary>
    public void Skip(int frames)
    {
        lock (Gate)
        {
            for (skipped += frames; skipped >= Block; skipped -= Block)
            {
                MoveSnapshots();
                foreach (var voice in voices) voice.PassSilently();
                voices.RemoveAll(static voice => voice.IsOver);
            }
        }
    }

    internal void Play(Voice voice)
    {
        lock (Gate) voices.Add(voice);
    }

    /// <summary>Switches a snapshot on; it fades out again when the answer is disposed.</summary>
    public IDisposable Begin(string snapshot)
    {
        if (!snapshots.TryGetValue(snapshot, out var found)) throw new ArgumentException($"There is no snapshot \"{snapshot}\".", nameof(snapshot));
        var play = new SnapshotPlay(found);
        lock (Gate) running.Add(play);
        return play;
    }

    /// <summary>Whether a low-pass filter of this frequency removes nothing that one could hear.</summary>
    internal static bool LetsAllPass(float lowPass) => lowPass >= OpenLowPass * 0.95f;

    /// <summary>Adds samples to others with a gain that glides from one value to another. Their number must be a multiple of 16.</summary>
    internal static void AddRamp(ReadOnlySpan<float> from, Span<float> to, float gain, float end)
    {
        if (gain == 0 && end == 0) return;
        var step = (end - gain) / from.Length;
        var width = Vector<float>.Count;
        var gains = new Vector<float>(gain) + Vector<float>.Indices * step;
        var steps = new Vector<float>(step * width);
        var sources = MemoryMarshal.Cast<float, Vector<float>>(from);
        var sums = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < sources.Length; i++)
        {
            sums[i] += sources[i] * gains;
            gains += steps;
        }
    }

    private void AddBus(string path, BusPlan plan)
    {
        SoundBus? parent = null;
        // The nearest bus above. Of all paths only the root's, "bus:/", ends with a slash.
        for (var end = path.TrimEnd('/').LastIndexOf('/'); end > 0 && parent is null; end = path.LastIndexOf('/', end - 1))
            if (!busesByPath.TryGetValue(path[..end], out parent)) busesByPath.TryGetValue(path[..(end + 1)], out parent);
        SoundChannel? channel = null;
        if (plan.Channel is not null && !channels.TryGetValue(plan.Channel, out channel))
            channels[plan.Channel] = channel = new SoundChannel();
        var bus = new SoundBus(path, parent, channel, plan.Decibels, plan.Echo);
        buses.Add(bus);
        busesByPath[path] = bus;
        if (plan.Parameter is not null) parameters[plan.Parameter] = bus;
    }

    private void MixBlock()
    {
        MoveSnapshots();
        foreach (var bus in buses) bus.Begin();
        outLeft.AsSpan().Clear();
        outRight.AsSpan().Clear();
        echoLeft.AsSpan().Clear();
        echoRight.AsSpan().Clear();

        ChooseVoices();
        foreach (var voice in voices) Play(voice, left, right);
        voices.RemoveAll(static voice => voice.IsOver);

        // Shorter paths stand first, so from the end of the list every bus gets its turn before the one that it flows into.
        for (var i = buses.Count - 1; i >= 0; i--) buses[i].Flow(outLeft, outRight, echoLeft, echoRight);
        Echo();
        limiter.Apply(outLeft, outRight);

        var peak = 0f;
        foreach (var sample in outLeft) peak = Math.Max(peak, MathF.Abs(sample));
        foreach (var sample in outRight) peak = Math.Max(peak, MathF.Abs(sample));
        Peak = Math.Max(peak, Peak * 0.98f);
        ready = Block;
    }

    // A voice that fails ends alone, and everything else goes on sounding.
    private static void Play(Voice voice, Span<float> left, Span<float> right)
    {
        try
        {
            voice.Play(left, right);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, "Sound");
            voice.IsOver = true;
        }
    }

    private void ChooseVoices()
    {
        ranking.Clear();
        foreach (var voice in voices)
        {
            // A voice that is fading out is played to its end, however soft it is by then.
            if (voice.Audibility > Inaudible) ranking.Add(voice);
            else voice.Chosen = voice.IsStopping;
        }
        if (ranking.Count > VoiceLimit) ranking.Sort(static (a, b) => Rank(b).CompareTo(Rank(a)));
        for (var i = 0; i < ranking.Count; i++) ranking[i].Chosen = i < VoiceLimit;

        // A voice that plays already needs less to go on, or two equals would take turns.
        static float Rank(Voice voice) => voice.Priority * 100 + voice.Audibility * (voice.Chosen ? 1.3f : 1);
    }

    private void Echo()
    {
        var loud = false;
        foreach (var sample in echoLeft) loud |= sample != 0;
        if (loud) echoing = SoundClip.Rate * LongestEcho / Block;
        else if (echoing == 0) return;
        else echoing--;
        reverb.Add(echoLeft, echoRight, outLeft, outRight);
    }

    private void MoveSnapshots()
    {
        if (running.Count == 0) return;
        foreach (var play in running) play.Move(Block / (float)SoundClip.Rate);
        var (time, brightness) = (DefaultEchoTime, DefaultEchoBrightness);
        foreach (var play in running)
        {
            if (play.Snapshot.EchoTime == 0) continue;
            time = Maths.Lerp(time, play.Snapshot.EchoTime, play.Weight);
            brightness = Maths.Lerp(brightness, play.Snapshot.EchoBrightness, play.Weight);
        }
        reverb.Tune(time, brightness);
        foreach (var bus in buses)
        {
            float decibels = 0, send = bus.BaseSend, dullness = 0;
            foreach (var play in running)
            {
                if (!play.Snapshot.Buses.TryGetValue(bus.Path, out var setting)) continue;
                decibels += setting.Decibels * play.Weight;
                send += setting.Echo * play.Weight;
                if (setting.LowPass > 0) dullness = Math.Max(dullness, play.Weight * MathF.Log2(OpenLowPass / setting.LowPass));
            }
            bus.Settings = new BusSettings { Gain = Loudness.ToGain(decibels), Send = send, LowPass = OpenLowPass * MathF.Pow(2, -dullness) };
        }
        running.RemoveAll(static play => play.IsOver);
    }

    private sealed class SnapshotPlay(Snapshot snapshot) : IDisposable
    {
        private bool ending;

        public Snapshot Snapshot => snapshot;
        public float Weight { get; private set; }
        public bool IsOver => ending && Weight == 0;

        public void Move(float seconds) =>
            Weight = ending
                ? Maths.MoveTowards(Weight, 0, seconds / Math.Max(snapshot.FadeOut, 0.01f))
                : Maths.MoveTowards(Weight, 1, seconds / Math.Max(snapshot.FadeIn, 0.01f));

        public void Dispose() => ending = true;
    }
}
