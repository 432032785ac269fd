namespace Orvo.Engine.Audio;

/// <summary>The buses, sliders and snapshots of a mixer, as a sound designer writes them down.</summary>
public sealed class MixerPlan
{
    /// <summary>The buses by path. "bus:/Cars/Tyres" flows into "bus:/Cars" if there is one, else into "bus:/". "Voices" has no bus above it.</summary>
    public Dictionary<string, BusPlan> Buses { get; init; } = new() { ["bus:/"] = new() };

    /// <summary>Changes of the whole mix that can be switched on by name.</summary>
    public Dictionary<string, Snapshot> Snapshots { get; init; } = [];

    /// <summary>Parameters that every event can follow, with their values at the start.</summary>
    public Dictionary<string, float> Parameters { get; init; } = [];
}

public sealed class BusPlan
{
    /// <summary>The slider that turns this bus up and down, such as "vca:/Music".</summary>
    public string? Channel { get; init; }

    /// <summary>The name by which the running game can change the bus's level; see <see cref="Mixer.Set"/>. It adds to <see cref="Decibels"/>.</summary>
    public string? Parameter { get; init; }
    public float Decibels { get; init; }

    /// <summary>How much of it echoes in the room.</summary>
    public float Echo { get; init; }
}

/// <summary>A change of the whole mix while it is on: of levels, dullness and echo of buses, and of the room itself.</summary>
public sealed class Snapshot
{
    public float FadeIn { get; init; } = 0.5f;
    public float FadeOut { get; init; } = 0.5f;

    /// <summary>Seconds until an echo is gone; 0 leaves the room alone.</summary>
    public float EchoTime { get; init; }
    public float EchoBrightness { get; init; } = 0.6f;
    public Dictionary<string, SnapshotBus> Buses { get; init; } = [];
}

/// <summary>What a snapshot adds to a bus's own level and echo, and the highest frequency that it leaves, in hertz; 0 leaves all.</summary>
public sealed class SnapshotBus
{
    public float Decibels { get; init; }
    public float Echo { get; init; }
    public float LowPass { get; init; }
}
