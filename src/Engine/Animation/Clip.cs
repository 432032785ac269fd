namespace Orvo.Engine.Animation;

/// <summary>How one object below the animated one moves: its turns, places and sizes at even steps through the clip. Empty lists leave them alone.</summary>
/// <param name="Path">"Lid", or "Arm/Hand" where names repeat: the first object below whose path ends so.</param>
public sealed record ClipTrack(string Path)
{
    public Quaternion[] Turns { get; init; } = [];
    public Vector3[] Places { get; init; } = [];
    public Vector3[] Scales { get; init; } = [];
}

/// <summary>Something that happens at a moment of a clip: a step, a landing.</summary>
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

    /// <summary>A clip of one object whose turn (degrees) and place follow curves.</summary>
    public static Clip Of(string name, string path, float length, Func<float, Vector3>? angles = null, Func<float, Vector3>? place = null, bool loops = false)
    {
        const int StepsPerSecond = 30;
        var steps = Math.Max(1, (int)MathF.Ceiling(length * StepsPerSecond));
        var times = Enumerable.Range(0, steps + 1).Select(step => length * step / steps).ToArray();
        return new Clip(name, length, loops)
        {
            Tracks = [new ClipTrack(path)
            {
                Turns = angles is null ? [] : [.. times.Select(time => Maths.FromAngles(angles(time)))],
                Places = place is null ? [] : [.. times.Select(place)],
            }],
        };
    }
}
