using System.Collections.Concurrent;

namespace Orvo.Engine.Physics;

/// <summary>What a thing is made of. There is one for each name, so ground can be told by comparing.</summary>
public sealed class Surface
{
    private static readonly ConcurrentDictionary<string, Surface> Known = new();

    private Surface(string name) => Name = name;

    public static Surface Plain { get; } = Named("Plain");

    public string Name { get; }

    /// <summary>
    /// How hard two things rub on each other; the rougher of the two counts. Things take it and the bounce over when their colliders are made, so later changes
    /// don't reach them. A body with several colliders has the values of the last one.
    /// </summary>
    public float Friction { get; set; } = 0.4f;

    /// <summary>How much of an impact comes back, 0 to 1.</summary>
    public float Bounce { get; set; }

    /// <summary>A body that runs into it glances off, to the side on which most of the body is.</summary>
    public bool Deflects { get; set; }

    /// <summary>The surface of this name, made when first asked for: "Asphalt", "Grass".</summary>
    public static Surface Named(string name) => Known.GetOrAdd(name, static name => new Surface(name));

    public override string ToString() => Name;
}
