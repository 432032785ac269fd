namespace Orvo.Engine.Animation;

/// <summary>How one object below the animated one moves: its turns, places and sizes at even steps through the clip. Empty lists leave them alone.</summary>
/// <param name="Path">"Lid", or "Arm/Hand" where names repeat: the first object below whose path ends so.</param>
public sealed record ClipTrack(string Path)
{
    public Quaternion[] Turns { get; init; } = [];
    public Vector3[] Places { get; init; } = [];
    public Vector3[] Scales { get; init; } = [];
}

/// <summary>Something that happens at a moment of a clip, in seconds: a step, a landing.</summary>
public readonly record struct ClipEvent(float Time, string Name);

/// <summary>A movement of any tree of objects.</summary>
public sealed class Clip(string name, float length, bool loops = false)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;
    public bool Loops { get; } = loops;
    public ClipTrack[] Tracks { get; init; } = [];
    public ClipEvent[] Events { get; init; } = [];
}
