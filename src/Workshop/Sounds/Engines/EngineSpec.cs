namespace Orvo.Workshop.Sounds.Engines;

/// <summary>What makes one car's engine sound like no other. The cars' engines stand in content/sounds/engines.json.</summary>
public sealed class EngineSpec
{
    /// <summary>Degrees of the crankshaft, 0 to 720, at which the cylinders fire, in the order in which they do.</summary>
    public float[] Firing { get; init; } = [0, 180, 360, 540];

    /// <summary>For each of them, the exhaust pipe that it blows into: 0 or 1.</summary>
    public int[] Pipes { get; init; } = [0, 0, 0, 0];

    public float Idle { get; init; } = 900;
    public float Limiter { get; init; } = 6500;

    /// <summary>Litres a cylinder: big ones thud, small ones tick.</summary>
    public float Litres { get; init; } = 0.4f;

    /// <summary>How much one firing differs from the next, 0 to 1.</summary>
    public float Roughness { get; init; } = 0.08f;
    public ExhaustSpec Exhaust { get; init; } = new();
    public IntakeSpec Intake { get; init; } = new();

    /// <summary>Ticking of valves and chains, and the hard knock of a diesel.</summary>
    public float Valves { get; init; } = 0.1f;
    public float Knock { get; init; }
    public TurboSpec? Turbo { get; init; }

    /// <summary>Loudness against the other cars.</summary>
    public float Decibels { get; init; }
}

public sealed class ExhaustSpec
{
    /// <summary>Metres from the valves to the open end; the second pipe may differ.</summary>
    public float Length { get; init; } = 3;
    public float Difference { get; init; } = 0.05f;

    /// <summary>How strongly the pipe sings, 0 to 0.9.</summary>
    public float Ring { get; init; } = 0.55f;

    /// <summary>Hertz above which the silencer swallows the sound, and the share that escapes it.</summary>
    public float Silencer { get; init; } = 600;
    public float Rasp { get; init; } = 0.2f;
}

public sealed class IntakeSpec
{
    /// <summary>The note of the air box, how loud the engine draws breath, and how much of that is hiss.</summary>
    public float Tone { get; init; } = 160;
    public float Level { get; init; } = 0.3f;
    public float Hiss { get; init; } = 0.2f;
}

public sealed class TurboSpec
{
    /// <summary>Hertz of the whistle at full boost, its loudness, and the seconds it takes to spin up.</summary>
    public float Whistle { get; init; } = 7000;
    public float Level { get; init; } = 0.05f;
    public float Lag { get; init; } = 0.5f;
}
