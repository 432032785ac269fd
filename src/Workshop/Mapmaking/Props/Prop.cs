namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>
/// A thing that stands on a map many times. Near by it is drawn in full, far away by its simpler form, and what cars can
/// hit has a box.
/// </summary>
internal sealed record Prop(Sight Sight, (string Material, Mesh Mesh)[] Near, (string Material, Mesh Mesh)[] Far)
{
    /// <summary>What is left of it at the other end of the map; nothing for what is not seen from there.</summary>
    public (string Material, Mesh Mesh)[] Distant { get; init; } = [];

    /// <summary>What stops a car; none for what gives way.</summary>
    public Vector3? Solid { get; init; }
    public string Surface { get; init; } = "Concrete";

    /// <summary>Kilograms of what flies off when a car hits it; 0 for what stands fast.</summary>
    public float Weight { get; init; }

    /// <summary>Kilograms and size of what breaks off only when a fast car hits it; none for what never does.</summary>
    public (float Mass, Vector3 Size)? Breaks { get; init; }

    /// <summary>Where its light hangs, for lamps.</summary>
    public Vector3? Lamp { get; init; }
    public float LampRange { get; init; } = 15;

    /// <summary>It was made for the winter, and carries as much snow as it should.</summary>
    public bool IsWintry { get; init; }

    /// <summary>It needs no ground.</summary>
    public bool Flies { get; init; }

    /// <summary>Adds what moves by itself to the thing's own object.</summary>
    public Action<SceneObject>? Ride { get; init; }

    /// <summary>How much room it takes on the ground.</summary>
    public float Radius { get; init; } = 0.5f;

    public static Prop Make(Sight sight, Action<Clay> near, Action<Clay>? far = null)
    {
        var (full, simple) = (new Clay(), new Clay());
        near(full);
        far?.Invoke(simple);
        return new Prop(sight, full.Parts, simple.Parts);
    }
}
