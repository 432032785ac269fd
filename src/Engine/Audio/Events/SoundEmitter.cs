namespace Orvo.Engine.Audio;

/// <summary>
/// Plays an event on its object: an engine, a fountain. It falls silent while the object is hidden and ends with it.
/// </summary>
public sealed class SoundEmitter : Component
{
    private readonly List<(SoundParameter Parameter, float Value)> settings = [];
    private float? minDistance, maxDistance;

    /// <summary>Whether the sound begins again once the object is shown.</summary>
    private bool resumes;

    /// <summary>The event's name. A new one is heard from the next <see cref="Play"/> on.</summary>
    public string? Event { get; set; }

    /// <summary>Whether <see cref="Stop"/> lets the sound fade.</summary>
    public bool FadesOut { get; set; } = true;

    /// <summary>Plays by itself whenever its object is shown.</summary>
    public bool PlaysWhenShown { get; set; }

    /// <summary>Whether the sound has begun and was not stopped or hidden, and has not come to its end.</summary>
    public bool IsPlaying => Instance is { IsPlaying: true };

    /// <summary>What plays at the moment.</summary>
    public SoundInstance? Instance { get; private set; }

    /// <summary>This and <see cref="MaxDistance"/> replace the event's own distances when set.</summary>
    public float? MinDistance
    {
        get => minDistance;
        set
        {
            minDistance = value;
            if (Instance is not null) Instance.MinDistance = value;
        }
    }

    public float? MaxDistance
    {
        get => maxDistance;
        set
        {
            maxDistance = value;
            if (Instance is not null) Instance.MaxDistance = value;
        }
    }

    /// <summary>Seconds from the start of the sound; 0 while nothing plays.</summary>
    public double Position
    {
        get => Instance?.Position ?? 0;
        set
        {
            if (Instance is not null) Instance.Position = value;
        }
    }

    /// <summary>Begins, or begins anew if it plays already. On a hidden object the sound waits until that is shown.</summary>
    public void Play()
    {
        if (IsDestroyed || string.IsNullOrEmpty(Event)) return;
        if (!Object.ActiveInTree || !Enabled)
        {
            resumes = true;
            return;
        }
        if (Instance?.Name != Event || !Instance.IsPlaying)
        {
            LetGo();
            Instance = Sound.Create(Event);
            Instance.Attach(Object);
            (Instance.MinDistance, Instance.MaxDistance) = (minDistance, maxDistance);
            foreach (var (parameter, value) in settings) Instance.Set(parameter, value);
        }
        Instance.Start();
    }

    public void Stop()
    {
        resumes = false;
        LetGo();
    }

    public void Set(string parameter, float value) => Set(SoundParameter.Named(parameter), value);

    /// <summary>Sets a parameter of the event, also for every later <see cref="Play"/>.</summary>
    public void Set(SoundParameter parameter, float value)
    {
        Instance?.Set(parameter, value);
        for (var i = 0; i < settings.Count; i++)
        {
            if (settings[i].Parameter != parameter) continue;
            settings[i] = (parameter, value);
            return;
        }
        settings.Add((parameter, value));
    }

    protected override void OnEnabled()
    {
        if (!resumes && !PlaysWhenShown) return;
        resumes = false;
        Play();
    }

    protected override void OnDisabled()
    {
        resumes = IsPlaying;
        LetGo();
    }

    private void LetGo()
    {
        Instance?.Stop(FadesOut);
        Instance?.Release();
        Instance = null;
    }
}
