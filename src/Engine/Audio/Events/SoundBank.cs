namespace Orvo.Engine.Audio;

/// <summary>Events that are loaded together, such as all sounds of one car.</summary>
public sealed class SoundBank
{
    /// <summary>All banks together leave two processors to the picture and the loudspeakers.</summary>
    private static readonly TaskScheduler Workers =
        new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(1, Environment.ProcessorCount - 2)).ConcurrentScheduler;

    private readonly Lock gate = new();
    private Task? loading;

    internal SoundBank(string name, Dictionary<string, SoundEvent> events)
    {
        Name = name;
        Events = events;
        foreach (var (path, sound) in events)
        {
            if (sound.LayersOf is { } other) sound.Layers = events[other].Layers;
            sound.Prepare(path);
        }
    }

    public string Name { get; }
    public IReadOnlyDictionary<string, SoundEvent> Events { get; }

    /// <summary>Whether it was asked for and not given back.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Whether every clip is in memory and will sound without delay.</summary>
    public bool AreClipsReady => Events.Values.All(sound => sound.AreClipsReady());

    /// <summary>Makes the bank's clips ready on other threads. Asking twice loads once.</summary>
    public Task Load()
    {
        lock (gate)
        {
            IsLoaded = true;
            return loading is { IsFaulted: false }
                ? loading
                : loading = Task.Factory.StartNew(LoadClips, CancellationToken.None, TaskCreationOptions.None, Workers);
        }
    }

    /// <summary>Forgets the clips. Sounds that are playing go on to their end.</summary>
    public void Unload()
    {
        lock (gate)
        {
            if (!IsLoaded && loading is null) return;
            IsLoaded = false;
            loading = null;
            foreach (var layer in Events.Values.SelectMany(sound => sound.Layers))
            {
                layer.Clips = [];
                foreach (var clip in layer.Sounds) Assets.Unload(Sound.ClipFolder + clip);
            }
        }
    }

    private void LoadClips()
    {
        var layers = Events.Values.SelectMany(sound => sound.Layers).ToList();
        var names = layers.SelectMany(layer => layer.Sounds).Distinct().ToList();
        Parallel.ForEach(names, new ParallelOptions { TaskScheduler = Workers }, name =>
        {
            if (Assets.Load<SoundClip>(Sound.ClipFolder + name) is null) Log.Error($"Bank {Name}: there is no sound \"{name}\".");
        });
        var silence = new SampledClip([]);
        lock (gate)
        {
            // The bank was unloaded while its clips were read.
            if (!IsLoaded) return;
            foreach (var layer in layers)
                layer.Clips = [.. layer.Sounds.Select(name => Assets.Load<SoundClip>(Sound.ClipFolder + name) ?? silence)];
        }
    }
}
