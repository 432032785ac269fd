namespace Orvo.Workshop.Sounds.Engines;

/// <summary>What makes one car's engine sound like no other. The cars' engines stand in content/sounds/engines.json.</summary>
public sealed class EngineSpec
{
    /// <summary>Degrees of the crankshaft, 0 to 720, at which the cylinders fire, in the order in which they do.</summary>
    public float[] Firing { get; init; } = [0, 180, 360, 540];

    /// <summary>For each firing, the exhaust pipe that the cylinder blows into: 0 or 1.</summary>
    public int[] Pipes { get; init; } = [0, 0, 0, 0];

    /// <summary>Revolutions a minute when nobody steps on the gas.</summary>
    public float Idle { get; init; } = 900;
    /// <summary>Revolutions a minute at which the ignition cuts out.</summary>
    public float Limiter { get; init; } = 6500;

    /// <summary>Litres per cylinder: big cylinders thud, small ones tick.</summary>
    public float Litres { get; init; } = 0.4f;

    /// <summary>How much a cylinder's firings differ in time and strength, and how unevenly the engine turns, 0 to 1.</summary>
    public float Roughness { get; init; } = 0.1f;

    /// <summary>How much the engine's strength varies. This also hides that its loops repeat.</summary>
    public float Unrest { get; init; } = 0.9f;

    /// <summary>How much the cylinders differ in strength, 0 to 1.</summary>
    public float Unevenness { get; init; } = 0.35f;
    /// <summary>The seed for their differences.</summary>
    public int Seed { get; init; } = 1;
    public ExhaustSpec Exhaust { get; init; } = new();
    public IntakeSpec Intake { get; init; } = new();

    /// <summary>How loud valves and chains tick.</summary>
    public float Valves { get; init; } = 0.1f;
    /// <summary>How loud a diesel knocks; 0 for other engines.</summary>
    public float Knock { get; init; }
    public TurboSpec? Turbo { get; init; }

    /// <summary>How much louder the engine is than those of other cars.</summary>
    public float Decibels { get; init; }
}

public sealed class ExhaustSpec
{
    /// <summary>Metres from the valves to the open end.</summary>
    public float Length { get; init; } = 3;
    /// <summary>The share by which the second pipe differs.</summary>
    public float Difference { get; init; } = 0.05f;

    /// <summary>How strongly the pipe sings, 0 to 0.9.</summary>
    public float Ring { get; init; } = 0.55f;

    /// <summary>Metres of pipe that each cylinder has to itself.</summary>
    public float Runner { get; init; } = 0.55f;
    /// <summary>The share by which these lengths differ.</summary>
    public float Uneven { get; init; } = 0.48f;
    /// <summary>How strongly they resonate.</summary>
    public float RunnerRing { get; init; } = 0.6f;

    /// <summary>How much the gas hisses and roars as it rushes through.</summary>
    public float Roar { get; init; } = 2.4f;

    /// <summary>Hertz above which the silencer swallows the sound.</summary>
    public float Silencer { get; init; } = 600;
    /// <summary>How much of the sharp sound escapes the silencer.</summary>
    public float Rasp { get; init; } = 0.2f;

    /// <summary>Hertz at which the silencer's box hums along.</summary>
    public float Hum { get; init; } = 300;
    /// <summary>How loud it hums.</summary>
    public float HumLevel { get; init; }

    /// <summary>Hertz below which the narrow end of the pipe hardly lets any sound out.</summary>
    public float Mouth { get; init; } = 45;
}

public sealed class IntakeSpec
{
    /// <summary>Hertz of the air box's note.</summary>
    public float Tone { get; init; } = 160;
    /// <summary>How loud the engine draws breath.</summary>
    public float Level { get; init; } = 0.3f;
    /// <summary>How much of that is hiss.</summary>
    public float Hiss { get; init; } = 0.2f;
}

public sealed class TurboSpec
{
    /// <summary>Hertz of the whistle at full boost.</summary>
    public float Whistle { get; init; } = 7000;
    /// <summary>Its loudness.</summary>
    public float Level { get; init; } = 0.05f;
    /// <summary>Seconds that it takes to spin up.</summary>
    public float Lag { get; init; } = 0.5f;
}
