namespace Orvo.Engine.Audio;

/// <summary>Plays plain clips on its object, one at a time; others can wait in a queue.</summary>
public sealed class SoundSource : Component
{
    private readonly Queue<(SoundClip Clip, bool Loop)> queue = new();
    private Voice? voice;
    private Hearing.Track track;
    /// <summary>The mixer does not know the voice yet.</summary>
    private bool isNew;

    public SoundClip? Clip { get; set; }
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;

    /// <summary>0 is heard the same everywhere, 1 comes from the object's place.</summary>
    public float Spatial { get; set; }
    /// <summary>Metres up to which it is as loud as can be.</summary>
    public float MinDistance { get; set; } = 1;
    /// <summary>Metres from which on it is not heard.</summary>
    public float MaxDistance { get; set; } = 100;
    /// <summary>How much its pitch follows its speed: 1 as in the world, 0 not at all.</summary>
    public float Doppler { get; set; } = 1;
    /// <summary>When too many sounds play at once, those with a higher one are heard.</summary>
    public int Priority { get; set; }

    /// <summary>The path of the mixer's bus that it goes through.</summary>
    public string Group { get; set; } = "Master";

    /// <summary>Filters in hertz; null lets everything pass. A resonance of 1 adds nothing, more lifts what lies around the filter's frequency.</summary>
    public float? LowPass { get; set; }
    public float? HighPass { get; set; }
    public float LowPassResonance { get; set; } = 1;
    public float HighPassResonance { get; set; } = 1;

    /// <summary>Plays its clip whenever the object is shown.</summary>
    public bool PlaysWhenShown { get; set; }

    public bool IsPlaying => voice is { IsOver: false, IsStopping: false };
    public int Waiting => queue.Count;

    /// <summary>Seconds from the start of the clip.</summary>
    public double Position
    {
        get
        {
            if (voice is null) return 0;
            lock (Sound.Mixer.Gate) return voice.Position;
        }
        set
        {
            if (voice is null) return;
            lock (Sound.Mixer.Gate) voice.Position = value;
        }
    }

    /// <summary>Plays the clip from its start and cuts what was playing. The queue stays.</summary>
    public void Play()
    {
        Stop();
        if (Clip is null || !Running) return;
        voice = new Voice(Clip.Open(Loop), Clip.IsStereo, Sound.Mixer.Bus(Group) ?? Sound.Mixer.Bus("bus:/")!);
        track = default;
        isNew = true;
    }

    public void Play(SoundClip? clip)
    {
        Clip = clip;
        Play();
    }

    /// <summary>Plays the clip after everything that plays or waits now.</summary>
    public void Enqueue(SoundClip clip, bool loop = false) => queue.Enqueue((clip, loop));

    public void Stop()
    {
        if (voice is null) return;
        lock (Sound.Mixer.Gate) voice.Stop();
        voice = null;
    }

    protected override void OnEnabled()
    {
        Sound.Enlist(this);
        if (PlaysWhenShown) Play();
    }

    protected override void OnDisabled()
    {
        Stop();
        Sound.Dismiss(this);
    }

    internal void Update(in Hearing hearing, float seconds)
    {
        if (!IsPlaying && queue.TryDequeue(out var next))
        {
            (Clip, Loop) = next;
            Play();
        }
        if (voice is null) return;
        var around = Heard.Everywhere;
        if (Spatial > 0)
        {
            var there = hearing.Listen(Transform.Position, MinDistance, MaxDistance, Doppler, ref track, seconds);
            around = new Heard(
                Maths.Lerp(1, there.Left, Spatial),
                Maths.Lerp(1, there.Right, Spatial),
                Maths.Lerp(1, there.Speed, Spatial),
                Maths.Lerp(Mixer.OpenLowPass, there.LowPass, Spatial));
        }
        voice.Left = Volume * around.Left;
        voice.Right = Volume * around.Right;
        voice.Speed = Math.Clamp(Pitch * around.Speed, Voice.Slowest, Voice.Fastest);
        voice.LowPass = Math.Min(around.LowPass, LowPass ?? Mixer.OpenLowPass);
        voice.HighPass = HighPass ?? 0;
        voice.LowResonance = Filter.Flat * LowPassResonance;
        voice.HighResonance = Filter.Flat * HighPassResonance;
        voice.Priority = Priority;
        if (isNew) Sound.Mixer.Play(voice);
        isNew = false;
    }
}
