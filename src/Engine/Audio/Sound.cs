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
    private static readonly HashSet<string> Missing = [];
    private static float[] globals = new float[64];
    private static Lazy<SoundBook> book = new(() => new SoundBook());
    private static Lazy<Mixer> mixer = new(MakeMixer);
    private static SoundOutput output = new Silence();

    static Sound()
    {
        Loop.Add(Phase.Settle, Update);
        Probes.Add("sound.voices", () => Mixer.VoiceCount);
        Probes.Add("sound.peak", () => Mixer.Peak);
        Probes.Add("sound.events", () => string.Join(' ', Playing.Select(instance => instance.Name)));
    }

    public static Mixer Mixer => mixer.Value;

    /// <summary>Every bank by name.</summary>
    public static IReadOnlyDictionary<string, SoundBank> Banks => book.Value.Banks;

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

    /// <summary>Gives the game its sounds. They are read beside the game and waited for when first needed.</summary>
    public static void Use(Func<SoundBook> read)
    {
        foreach (var instance in Playing) instance.Abandon();
        Playing.Clear();
        book = new Lazy<SoundBook>(read);
        mixer = new Lazy<Mixer>(MakeMixer);
        Missing.Clear();
        var (readBook, makeMixer) = (book, mixer);
        Task.Run(() => (readBook.Value, makeMixer.Value));
    }

    public static bool Exists(string? name) => !string.IsNullOrEmpty(name) && book.Value.TryFind(name, out _, out _);

    /// <summary>An instance of an event, to be steered and started. An empty or unknown name gives a silent one.</summary>
    public static SoundInstance Create(string? name)
    {
        if (string.IsNullOrEmpty(name)) return new SoundInstance();
        if (book.Value.TryFind(name, out var sound, out var bank)) return new SoundInstance(sound, bank);
        if (Missing.Add(name)) Log.Warn($"There is no sound event \"{name}\".");
        return new SoundInstance();
    }

    /// <summary>Plays an event once, everywhere or at a point.</summary>
    public static SoundInstance Play(string? name, Vector3? at = null)
    {
        var instance = Create(name);
        if (at is { } place) instance.Place(place);
        return Go(instance);
    }

    /// <summary>Plays an event once on an object that may move.</summary>
    public static SoundInstance Play(string? name, SceneObject on)
    {
        var instance = Create(name);
        instance.Attach(on);
        return Go(instance);
    }

    /// <summary>Loads a bank beside the game, or answers null when there is none of this name. Events also load theirs when first played.</summary>
    public static SoundBank? LoadBank(string name, bool clips = true)
    {
        if (!Banks.TryGetValue(name, out var bank)) return null;
        bank.Load(clips);
        return bank;
    }

    public static SoundBus? Bus(string path) => Mixer.Bus(path);
    public static SoundChannel? Channel(string path) => Mixer.Channel(path);

    public static void Set(string parameter, float value) => Set(SoundParameter.Named(parameter), value);

    /// <summary>Sets a parameter that all events can follow.</summary>
    public static void Set(SoundParameter parameter, float value)
    {
        // The mixer's plan holds the values at the start, so it comes first.
        _ = Mixer;
        if (float.IsFinite(value)) Keep(parameter, value);
    }

    public static float Get(SoundParameter parameter)
    {
        _ = Mixer;
        return parameter.Id < globals.Length ? globals[parameter.Id] : 0;
    }

    public static void StopAll()
    {
        foreach (var instance in Playing.ToArray())
        {
            instance.Stop(fade: false);
            instance.Release();
        }
    }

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

    private static void Update()
    {
        if (Playing.Count == 0 && Sources.Count == 0 && !mixer.IsValueCreated) return;
        var ears = SoundListener.Current;
        var hearing = new Hearing(ears?.Position ?? Vector3.Zero, ears?.Rotation ?? Quaternion.Identity);
        var seconds = Clock.FrameTime;
        for (var i = 0; i < Playing.Count; i++)
            if (!Playing[i].Update(hearing, seconds)) Playing.RemoveAt(i--);
        for (var i = 0; i < Sources.Count; i++) Sources[i].Update(hearing, seconds);
        output.Frame(Mixer, Clock.RealFrameTime);
    }

    private static SoundInstance Go(SoundInstance instance)
    {
        instance.Start();
        instance.Release();
        return instance;
    }

    private static Mixer MakeMixer()
    {
        var plan = book.Value.Mixer;
        Array.Clear(globals);
        foreach (var (name, value) in plan.Parameters) Keep(SoundParameter.Named(name), value);
        return new Mixer(plan);
    }

    private static void Keep(SoundParameter parameter, float value)
    {
        if (parameter.Id >= globals.Length) Array.Resize(ref globals, parameter.Id * 2);
        globals[parameter.Id] = value;
    }
}
