namespace Orvo.Engine.Audio;

public enum PlaybackState { Stopped, Starting, Playing, Stopping }

/// <summary>
/// One playing of an event. It can be steered while it sounds. Released, it frees itself at its end.
/// </summary>
public sealed class SoundInstance
{
    /// <summary>Seconds that a sound may be late because its clips are still read.</summary>
    private const float LatestStart = 0.4f;
    /// <summary>How fast a loop comes and goes with its conditions: in an eighth of a second.</summary>
    private const float LayerChange = 8;

    private readonly SoundEvent? sound;
    private readonly SoundBank? bank;
    private readonly float[] values;
    private readonly List<LayerVoice> voices = [];
    /// <summary>For each layer, when it plays next, in seconds after the start; infinity for one that has no next time.</summary>
    private readonly double[] due;
    private SceneObject? carrier;
    private Vector3? place;
    private Hearing.Track track;
    /// <summary>Switches the event's snapshot off.</summary>
    private IDisposable? snapshot;
    private double startedAt;
    private double? startPosition;
    private bool released;

    internal SoundInstance(SoundEvent? sound = null, SoundBank? bank = null)
    {
        this.sound = sound;
        this.bank = bank;
        values = sound is null ? [] : [.. sound.Defaults];
        due = sound is null ? [] : new double[sound.Layers.Length];
    }

    public string Name => sound?.Name ?? "";
    public PlaybackState State { get; private set; }

    /// <summary>Started and not yet asked to stop.</summary>
    public bool IsPlaying => State is PlaybackState.Starting or PlaybackState.Playing;

    /// <summary>False for an event that does not exist, and after a released instance has ended.</summary>
    public bool IsValid => sound is not null && !(released && State == PlaybackState.Stopped);

    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool Paused { get; set; }

    /// <summary>This and <see cref="MaxDistance"/> replace the event's own distances when set.</summary>
    public float? MinDistance { get; set; }
    public float? MaxDistance { get; set; }

    /// <summary>Seconds from the start of the event's first clip that plays.</summary>
    public double Position
    {
        get
        {
            lock (Sound.Mixer.Gate)
            {
                foreach (var voice in voices)
                    if (!voice.Voice.IsStopping) return voice.Voice.Position;
            }
            return startPosition ?? 0;
        }
        set
        {
            if (State is PlaybackState.Stopped or PlaybackState.Starting) startPosition = value;
            lock (Sound.Mixer.Gate)
            {
                foreach (var voice in voices)
                    if (!voice.Voice.IsStopping) voice.Voice.Position = value;
            }
        }
    }

    /// <summary>Begins, from the start if it was playing already.</summary>
    public void Start()
    {
        if (sound is null || released && State == PlaybackState.Stopped) return;
        Silence(0);
        if (State == PlaybackState.Stopped) Sound.Enlist(this);
        State = PlaybackState.Starting;
        Sound.KeepToLimit(sound);
        startedAt = Clock.RealTime;
        if (!sound.AreClipsReady()) bank!.Load().ByItself();
    }

    /// <summary>Ends, by default with the event's own fade.</summary>
    public void Stop(bool fade = true)
    {
        if (sound is null || State == PlaybackState.Stopped) return;
        Silence(fade ? sound.FadeOut : 0);
        State = PlaybackState.Stopping;
        if (voices.Count == 0) End();
    }

    /// <summary>Lets the instance go as soon as it has ended by itself or was stopped.</summary>
    public void Release() => released = true;

    public void Set(string parameter, float value) => Set(SoundParameter.Named(parameter), value);

    /// <summary>Sets one of the event's own parameters; a name that the event does not know changes nothing.</summary>
    public void Set(SoundParameter parameter, float value)
    {
        if (sound is null || !float.IsFinite(value)) return;
        var index = Array.IndexOf(sound.Own, parameter);
        if (index >= 0) values[index] = value;
    }

    public float Get(SoundParameter parameter)
    {
        var index = sound is null ? -1 : Array.IndexOf(sound.Own, parameter);
        return index >= 0 ? values[index] : Sound.Get(parameter);
    }

    public void Place(Vector3 position)
    {
        carrier = null;
        place = position;
    }

    /// <summary>Follows an object. Should that be destroyed, the sound ends where it was.</summary>
    public void Attach(SceneObject thing)
    {
        carrier = thing;
        place = thing.Transform.Position;
    }

    /// <summary>Ends at once because its mixer is gone.</summary>
    internal void Abandon()
    {
        voices.Clear();
        released = true;
        End();
    }

    /// <summary>Plays on for one frame. Answers false once the instance has ended.</summary>
    internal bool Update(in Hearing hearing, float seconds)
    {
        if (State == PlaybackState.Starting && !Begin()) return State != PlaybackState.Stopped;
        if (State == PlaybackState.Stopped) return false;

        if (carrier is not null)
        {
            if (carrier.Alive() is null) carrier = null;
            else place = carrier.Transform.Position;
        }
        var heard = sound!.Flat || place is null
            ? Heard.Everywhere
            : hearing.Listen(place.Value, MinDistance ?? sound.Distance[0], MaxDistance ?? sound.Distance[^1], sound.Doppler, ref track, seconds);
        var whole = new Tone { Gain = Volume * sound.Gain, Speed = Pitch * sound.Speed * heard.Speed, LowPass = heard.LowPass };
        Steer(sound, ref whole);

        if (State == PlaybackState.Playing) Continue();
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            if (voices[i].Voice.IsOver) voices.RemoveAt(i);
            else Shape(voices[i], whole, heard, seconds);
        }
        if (voices.Count > 0 || (State == PlaybackState.Playing && (sound.Snapshot is not null || HasMore()))) return true;
        End();
        return false;
    }

    /// <summary>Plays the first layers, as soon as all clips are read. Answers whether it has; a sound that would come too late ends instead.</summary>
    private bool Begin()
    {
        if (!sound!.AreClipsReady())
        {
            // A crash that is heard a second late is worse than none; a loop may join in at any time.
            if (Clock.RealTime - startedAt > LatestStart && !Array.Exists(sound.Layers, layer => layer.Loop || layer.Every.Length > 0)) End();
            return false;
        }
        State = PlaybackState.Playing;
        startedAt = Clock.RealTime;
        track = default;
        if (sound.Snapshot is not null) snapshot ??= Sound.Mixer.Begin(sound.Snapshot);
        for (var i = 0; i < sound.Layers.Length; i++)
        {
            var layer = sound.Layers[i];
            due[i] = layer.Every.Length > 0 ? layer.Delay + Draw.Float(0, layer.Every[0])
                : layer.Delay > 0 ? layer.Delay
                : double.PositiveInfinity;
            if (double.IsPositiveInfinity(due[i]) && IsWanted(layer)) Play(layer, presence: 1);
        }
        startPosition = null;
        return true;
    }

    /// <summary>Plays the layers whose time has come, and the loops whose conditions hold now.</summary>
    private void Continue()
    {
        var time = Clock.RealTime - startedAt;
        for (var i = 0; i < due.Length; i++)
        {
            var layer = sound!.Layers[i];
            if (time >= due[i])
            {
                due[i] = layer.Every.Length > 0 ? time + Draw.Float(layer.Every[0], layer.Every[^1]) : double.PositiveInfinity;
                if (IsWanted(layer)) Play(layer, presence: 1);
            }
            else if (layer.Loop && layer.Conditions.Length > 0 && double.IsPositiveInfinity(due[i]) && !IsHeard(layer) && IsWanted(layer))
            {
                Play(layer, presence: 0);
            }
        }
    }

    private bool IsHeard(SoundLayer layer)
    {
        foreach (var voice in voices)
            if (voice.Layer == layer && !voice.Voice.IsStopping) return true;
        return false;
    }

    private bool HasMore()
    {
        for (var i = 0; i < due.Length; i++)
            if (sound!.Layers[i].Loop || !double.IsPositiveInfinity(due[i])) return true;
        return false;
    }

    private void Play(SoundLayer layer, float presence)
    {
        if (layer.DrawClip() is not { } clip) return;
        var voice = new Voice(clip.Open(layer.Loop), clip.IsStereo, Sound.Mixer.Bus(sound!.Bus) ?? Sound.Mixer.Bus("bus:/")!) { Priority = sound.Priority };
        if (startPosition is { } start) voice.Position = start;
        voice.FadeIn(sound.FadeIn);
        voices.Add(new LayerVoice(layer, voice)
        {
            Presence = presence,
            Gain = layer.Gain * Loudness.ToGain(Draw.Float(-layer.VaryVolume, layer.VaryVolume)),
            Speed = layer.Speed * MathF.Pow(2, Draw.Float(-layer.VaryPitch, layer.VaryPitch) / 12),
        });
    }

    private void Shape(LayerVoice playing, in Tone whole, in Heard heard, float seconds)
    {
        // Loops come and go with their conditions; a single sound that has begun is heard to its end.
        var isWanted = !playing.Layer.Loop || IsWanted(playing.Layer);
        playing.Presence = Maths.MoveTowards(playing.Presence, isWanted ? 1 : 0, seconds * LayerChange);
        if (!isWanted && playing.Presence == 0)
            lock (Sound.Mixer.Gate) playing.Voice.Stop();
        var tone = whole with { Gain = whole.Gain * playing.Gain * playing.Presence, Speed = whole.Speed * playing.Speed };
        Steer(playing.Layer, ref tone);
        var voice = playing.Voice;
        var inputs = voice.Reader.Inputs;
        for (var i = 0; i < inputs.Length; i++) voice.Reader.Steer(i, Get(inputs[i]));
        voice.Left = tone.Gain * heard.Left;
        voice.Right = tone.Gain * heard.Right;
        voice.Speed = Math.Clamp(tone.Speed, Voice.Slowest, Voice.Fastest);
        voice.LowPass = tone.LowPass;
        voice.HighPass = tone.HighPass;
        voice.Paused = Paused;
        if (playing.IsNew)
        {
            playing.IsNew = false;
            Sound.Mixer.Play(voice);
        }
    }

    private bool IsWanted(SoundLayer layer)
    {
        foreach (var (by, from, below) in layer.Conditions)
        {
            var value = Get(by);
            if (value < from || value >= below) return false;
        }
        return true;
    }

    private void Steer(SoundShape shape, ref Tone tone)
    {
        foreach (var (what, by, curve) in shape.Steerings)
        {
            var value = curve.Evaluate(Get(by));
            switch (what)
            {
                case Steered.Volume: tone.Gain *= Math.Max(0, value); break;
                case Steered.Pitch: tone.Speed *= value; break;
                case Steered.LowPass: tone.LowPass = Math.Min(tone.LowPass, value); break;
                case Steered.HighPass: tone.HighPass = Math.Max(tone.HighPass, value); break;
            }
        }
    }

    private void Silence(float seconds)
    {
        lock (Sound.Mixer.Gate)
        {
            foreach (var voice in voices)
                if (!voice.Voice.IsStopping) voice.Voice.Stop(seconds);
        }
        snapshot?.Dispose();
        snapshot = null;
    }

    private void End()
    {
        State = PlaybackState.Stopped;
        snapshot?.Dispose();
        snapshot = null;
    }

    private struct Tone()
    {
        public float Gain = 1;
        public float Speed = 1;
        public float LowPass = Mixer.OpenLowPass;
        public float HighPass = 0;
    }

    private sealed class LayerVoice(SoundLayer layer, Voice voice)
    {
        public SoundLayer Layer => layer;
        public Voice Voice => voice;
        /// <summary>How far a loop has come or gone with its conditions, 0 to 1.</summary>
        public float Presence { get; set; }
        public float Gain { get; init; }
        public float Speed { get; init; }
        public bool IsNew { get; set; } = true;
    }
}
