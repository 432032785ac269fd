namespace Orvo.Game.Data;

/// <summary>How the engine of a car model answers in its sound.</summary>
public class CarSoundConfig
{
    /// <summary>How fast the revolutions rise, also by the car's power, and what part of that speed they have when they fall.</summary>
    public float engineResponse = 1;
    public Curve engineResponseCurve = new();
    public float rpmDropRatio = 0.8f;
    /// <summary>The share of a gear's top speed that is still left when the revolutions are at their highest; and the same for drift cars.</summary>
    public float rpmLimitRatio = 0.1f;
    public float rpmDriftLimitRatio = 0.2f;
    /// <summary>Revolutions during a gear change.</summary>
    public Curve gearChangeCurve = new();
    /// <summary>The exhaust pops this far below the highest revolutions.</summary>
    public Vector2 exhaustRange = new(500, 2000);
}
