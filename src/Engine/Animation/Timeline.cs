namespace Orvo.Engine.Animation;

/// <summary>
/// A scene of fixed length: a camera's ride, a gate that opens, a lamp that fades. It moves named outputs, to which the code that plays it binds things
/// of the world.
/// </summary>
public sealed class Timeline : Component
{
    private readonly List<(string Name, Action<SceneObject, float> Show)> outputs = [];
    private readonly Dictionary<string, SceneObject> bound = [];

    /// <summary>The timeline has come to its end; not raised when it was stopped before.</summary>
    public event Action? Ended;

    /// <summary>In seconds.</summary>
    public float Length { get; set; }

    /// <summary>Seconds since it began.</summary>
    public float Time { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <param name="show">Lays the moment, in seconds, on whatever is bound to the output.</param>
    public void Add(string output, Action<SceneObject, float> show) => outputs.Add((output, show));

    /// <summary>Lets every output of this name move the thing from now on. An output to which nothing is bound does nothing.</summary>
    public void Bind(string output, SceneObject thing) => bound[output] = thing;

    public void Play()
    {
        (Time, IsPlaying) = (0, true);
        Show();
    }

    public void Stop() => IsPlaying = false;

    protected override void OnFrame()
    {
        if (!IsPlaying) return;
        Time = Math.Min(Time + Clock.FrameTime, Length);
        Show();
        if (Time < Length) return;
        IsPlaying = false;
        Ended?.Invoke();
    }

    private void Show()
    {
        foreach (var (name, show) in outputs)
            if (bound.GetValueOrDefault(name).Alive() is { } thing) show(thing, Time);
    }
}
