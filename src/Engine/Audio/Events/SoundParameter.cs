namespace Orvo.Engine.Audio;

/// <summary>The name of a value that steers sounds, such as "RPM", looked up once and then as quick as a number.</summary>
public readonly record struct SoundParameter
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, int> Known = [];
    private static readonly List<string> Names = [];

    private SoundParameter(int id) => Id = id;

    internal int Id { get; }

    public static SoundParameter Named(string name)
    {
        lock (Gate)
        {
            if (Known.TryGetValue(name, out var id)) return new SoundParameter(id);
            Names.Add(name);
            return new SoundParameter(Known[name] = Names.Count - 1);
        }
    }

    public override string ToString()
    {
        lock (Gate) return Id < Names.Count ? Names[Id] : "";
    }
}
