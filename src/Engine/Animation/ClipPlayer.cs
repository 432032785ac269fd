namespace Orvo.Engine.Animation;

/// <summary>Plays single clips by name on the objects below its own, without states: a door, a chest, a scene of a show.</summary>
public sealed class ClipPlayer : Component
{
    private PoseMixer? mixer;
    private Clip? clip;

    /// <summary>A clip that does not repeat has reached its end.</summary>
    public event Action<Clip>? Ended;

    public List<Clip> Clips { get; } = [];
    public float Speed { get; set; } = 1;

    /// <summary>Seconds since the clip began.</summary>
    public float Time { get; private set; }
    public bool IsPlaying => clip is not null;

    public bool Play(string name)
    {
        if (Clips.Find(known => known.Name == name) is not { } found)
        {
            Log.ErrorOnce($"{Object} has no clip \"{name}\".");
            return false;
        }
        (clip, Time) = (found, 0);
        Show(found, 0);
        return true;
    }

    public void Stop() => clip = null;

    /// <summary>Lays one moment of a clip on the objects.</summary>
    public void Show(Clip shown, float time)
    {
        mixer ??= new PoseMixer(Transform);
        mixer.Clear();
        mixer.Add(shown, time, 1);
        mixer.Apply(1);
    }

    protected override void OnFrame()
    {
        if (clip is not { } playing) return;
        Time += Clock.FrameTime * Speed;
        Show(playing, playing.Loops ? Maths.Repeat(Time, playing.Length) : Time);
        if (playing.Loops || Time < playing.Length) return;
        clip = null;
        Ended?.Invoke(playing);
    }
}
