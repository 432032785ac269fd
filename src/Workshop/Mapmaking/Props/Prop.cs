namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>
/// A thing that stands on a map many times. Near by it is drawn in full, far away by its simpler form, and what cars can
/// hit has a box.
/// </summary>
internal sealed record Prop(Sight Sight, (string Material, Mesh Mesh)[] Near, (string Material, Mesh Mesh)[] Far)
{
    /// <summary>A still simpler form for the other end of the map; empty for things that are not seen from there.</summary>
    public (string Material, Mesh Mesh)[] Distant { get; init; } = [];

    /// <summary>The size of the box that cars hit, if the thing has one.</summary>
    public Vector3? Solid { get; init; }

    /// <summary>What it is made of: its crashes sound like that, and its splinters look like it.</summary>
    public string Surface { get; init; } = "Concrete";

    /// <summary>Kilograms, for things that fly off when a car hits them; 0 for things that stand fast.</summary>
    public float Weight { get; init; }

    /// <summary>Mass and size of a thing that breaks off only when a fast car hits it; none if it never does.</summary>
    public (float Mass, Vector3 Size)? Breaks { get; init; }

    /// <summary>Where its light hangs, for lamps.</summary>
    public Vector3? Lamp { get; init; }
    public float LampRange { get; init; } = 15;

    /// <summary>Whether the thing was made for the winter and has its snow already.</summary>
    public bool IsWintry { get; init; }

    /// <summary>Whether the thing hangs in the air and needs no ground.</summary>
    public bool Flies { get; init; }

    /// <summary>Adds what moves, such as sails or birds, to an object that stands in the thing's place.</summary>
    public Action<SceneObject>? AddMovingParts { get; init; }

    /// <summary>How many metres around its middle it keeps to itself.</summary>
    public float Radius { get; init; } = 0.5f;

    public static Prop Make(Sight sight, Action<Clay> near, Action<Clay>? far = null)
    {
        var (full, simple) = (new Clay(), new Clay());
        near(full);
        far?.Invoke(simple);
        return new Prop(sight, full.Parts, simple.Parts);
    }
}
