using Orvo.Content.Cars.Shaping;

namespace Orvo.Content.Cars;

/// <summary>Something drawn onto a shell: a door, a lamp, a window.</summary>
public sealed record Area
{
    public string Name { get; init; } = "";
    public View View { get; init; }
    public float[][] Points { get; init; } = [];
    public float Round { get; init; } = 0.02f;
}

public sealed record WheelsDesign
{
    /// <summary>Places of the axles along the car, and half the distance between the wheels' middles.</summary>
    public float Front { get; init; }
    public float Rear { get; init; }
    public float Track { get; init; } = 0.73f;
    public float RearTrack { get; init; }
    public float Radius { get; init; } = 0.31f;
    public float RearRadius { get; init; }
    public float Width { get; init; } = 0.2f;

    /// <summary>Room between tyre and arch, and how the arch stands out.</summary>
    public float Gap { get; init; } = 0.05f;
    public float Out { get; init; } = 0.02f;
    public float Spread { get; init; } = 0.12f;
    public float Hard { get; init; } = 0.3f;
}

/// <summary>All that a designer says about a car. Metres; the origin lies on the ground between the axles, z points forward.</summary>
public sealed record CarDesign
{
    public string Color { get; init; } = "#C0392B";
    public WheelsDesign Wheels { get; init; } = new();
    public ShellDesign Body { get; init; } = new();
    public ShellDesign Cabin { get; init; } = new();
    public Area[] Areas { get; init; } = [];
    public Area[] Windows { get; init; } = [];
}
