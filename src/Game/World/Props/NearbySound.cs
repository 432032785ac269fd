using Orvo.Engine.Audio;
using Orvo.Game.Match;

namespace Orvo.Game.World.Props;

/// <summary>Something that is heard at a place: gulls over a quay, a fountain.</summary>
[OnMaps("sound")]
public sealed class PlaceSoundDesign : MapThing
{
    public string Event = "";

    protected override void Build(SceneObject thing) => thing.Add<NearbySound>(sound => sound.Event = Event);
}

/// <summary>Plays a sound while the camera is near enough to hear it.</summary>
public sealed class NearbySound : Component
{
    /// <summary>Seconds between two looks at the distance.</summary>
    private const float BetweenLooks = 0.5f;
    /// <summary>Metres beyond its reach at which a sound that plays stops.</summary>
    private const float Leeway = 8;

    private SoundEmitter emitter = null!;
    private float next;

    public string Event { get; set; } = "";

    /// <summary>Metres.</summary>
    public float Reach { get; set; } = 90;

    /// <summary>Sets a parameter of the sound.</summary>
    public void Set(string parameter, float value) => emitter.Set(parameter, value);

    protected override void OnWake() => emitter = Object.Add<SoundEmitter>(sound => sound.Event = Event);

    protected override void OnFrame()
    {
        if ((next -= Clock.FrameTime) > 0 || Camera.Main is not { } ear) return;
        next = BetweenLooks;
        var away = Vector3.Distance(ear.Transform.Position, Transform.Position);
        var isNear = emitter.IsPlaying ? away < Reach + Leeway : away <= Reach;
        if (isNear == emitter.IsPlaying) return;
        if (isNear) emitter.Play();
        else emitter.Stop();
    }
}
