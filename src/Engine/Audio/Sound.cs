namespace Orvo.Engine.Audio;

/// <summary>
/// The game's sound. Events are played by name: <c>Sound.Play("event:/Cars/Crash", position)</c>.
/// </summary>
public static class Sound
{
    /// <summary>Where clips lie among the assets: the clip "Tyres/Squeal" is the asset "Sounds/Tyres/Squeal".</summary>
    public const string ClipFolder = "Sounds/";

    private static readonly List<SoundInstance> Playing = [];
    private static readonly List<SoundSource> Sources = [];
    private static Lazy<Stage> stage = new(() => new Stage(new SoundBook()));
    private static SoundOutput output = new Silence();

    static Sound()
    {
        Loop.Add(Phase.Settle, Update);
        Loop.Restarted += Abandon;
        Probes.Add("sound.voices", () => Mixer.VoiceCount);
        Probes.Add("sound.peak", () => Mixer.Peak);
        Probes.Add("sound.events", () => string.Join(' ', Playing.Select(instance => instance.Name)));
    }

    public static Mixer Mixer => stage.Value.Mixer;

    /// <summary>Every bank by name.</summary>
    public static IReadOnlyDictionary<string, SoundBank> Banks => stage.Value.Book.Banks;

    /// <summary>Where the sound goes. By default nowhere: time passes, but nothing is heard.</summary>
    public static SoundOutput Output
    {
        get => output;
        set
        {
            if (output != value) output.Dispose();
            output = value;
        }
    }

    /// <summary>Gives the game its sounds. They are read on another thread, and waited for when first needed.</summary>
    public static void Use(Func<SoundBook> read)
    {
        Abandon();
        var next = stage = new Lazy<Stage>(() => new Stage(read()));
        Task.Run(() => next.Value).ByItself("The book of sounds");
    }

    public static bool Exists(string? name) => !string.IsNullOrEmpty(name) && stage.Value.Book.TryFind(name, out _, out _);

    /// <summary>An instance of an event, to be steered and started. An empty or unknown name gives a silent one.</summary>
    public static SoundInstance Create(string? name)
    {
        if (string.IsNullOrEmpty(name)) return new SoundInstance();
        if (stage.Value.Book.TryFind(name, out var sound, out var bank)) return new SoundInstance(sound, bank);
        if (Banks.Count > 0) Log.ErrorOnce($"There is no sound event \"{name}\".");
        return new SoundInstance();
    }

    /// <summary>A plain clip by its name below <see cref="ClipFolder"/>, or null.</summary>
    public static SoundClip? Clip(string? name) => string.IsNullOrEmpty(name) ? null : Assets.Load<SoundClip>(ClipFolder + name);

    /// <summary>Plays an event once, everywhere or at a point.</summary>
    public static SoundInstance Play(string? name, Vector3? at = null)
    {
        var instance = Create(name);
        if (at is { } place) instance.Place(place);
        return StartAndRelease(instance);
    }

    /// <summary>Plays an event once on an object that may move.</summary>
    public static SoundInstance Play(string? name, SceneObject on)
    {
        var instance = Create(name);
        instance.Attach(on);
        return StartAndRelease(instance);
    }

    public static SoundBus? Bus(string path) => Mixer.Bus(path);
    public static SoundChannel? Channel(string path) => Mixer.Channel(path);

    /// <summary>Sets a parameter that all events can follow.</summary>
    public static void Set(SoundParameter parameter, float value)
    {
        if (float.IsFinite(value)) stage.Value.Set(parameter, value);
    }

    public static float Get(SoundParameter parameter) => stage.Value.Get(parameter);

    internal static void Enlist(SoundInstance instance)
    {
        if (!Playing.Contains(instance)) Playing.Add(instance);
    }

    internal static void Enlist(SoundSource source) => Sources.Add(source);
    internal static void Dismiss(SoundSource source) => Sources.Remove(source);

    /// <summary>Lets the oldest instances of an event go when there are more than it allows.</summary>
    internal static void KeepToLimit(SoundEvent sound)
    {
        if (sound.Limit == 0) return;
        var count = 0;
        for (var i = Playing.Count - 1; i >= 0; i--)
            if (Playing[i].Name == sound.Name && Playing[i].IsPlaying && ++count > sound.Limit) Playing[i].Stop();
    }

    private static void Abandon()
    {
        foreach (var instance in Playing) instance.Abandon();
        Playing.Clear();
    }

    private static void Update()
    {
        // Until something is to be heard, no frame waits for the sounds to be read.
        if (Playing.Count == 0 && Sources.Count == 0 && !stage.IsValueCreated) return;
        var ears = SoundListener.Current;
        var hearing = new Hearing(ears?.Position ?? Vector3.Zero, ears?.Rotation ?? Quaternion.Identity);
        var seconds = Clock.FrameTime;
        for (var i = 0; i < Playing.Count; i++)
            if (!Playing[i].Update(hearing, seconds)) Playing.RemoveAt(i--);
        for (var i = 0; i < Sources.Count; i++) Sources[i].Update(hearing, seconds);
        output.Frame(Mixer, Clock.RealFrameTime);
    }

    private static SoundInstance StartAndRelease(SoundInstance instance)
    {
        instance.Start();
        instance.Release();
        return instance;
    }

    /// <summary>The sounds of one game with the mixer and the parameters that they share.</summary>
    private sealed class Stage
    {
        private float[] parameters = new float[64];

        public Stage(SoundBook book)
        {
            Book = book;
            Mixer = new Mixer(book.Mixer);
            foreach (var (name, value) in book.Mixer.Parameters) Set(SoundParameter.Named(name), value);
        }

        public SoundBook Book { get; }
        public Mixer Mixer { get; }

        public float Get(SoundParameter parameter) => parameter.Id < parameters.Length ? parameters[parameter.Id] : 0;

        public void Set(SoundParameter parameter, float value)
        {
            if (parameter.Id >= parameters.Length) Array.Resize(ref parameters, parameter.Id * 2);
            parameters[parameter.Id] = value;
        }
    }
}
