namespace Orvo.Game.Data;

/// <summary>How the engine of a car model answers in its sound.</summary>
public class CarSoundConfig
{
    /// <summary>How fast the revolutions rise.</summary>
    public float engineResponse = 1;
    /// <summary>A factor on that, by the car's power.</summary>
    public Curve engineResponseCurve = new();
    /// <summary>What part of that speed they have when they fall.</summary>
    public float rpmDropRatio = 0.8f;
    /// <summary>The share of a gear's top speed that is still left when the revolutions are at their highest.</summary>
    public float rpmLimitRatio = 0.1f;
    /// <summary>The same for drift cars.</summary>
    public float rpmDriftLimitRatio = 0.2f;
    /// <summary>The share by which the revolutions drop while a higher gear goes in, or rise while a lower one does, by the seconds since the change began.</summary>
    public Curve gearChangeCurve = new();
    /// <summary>Without gas, the exhaust pops while the revolutions are at least X and at most Y below the highest ones.</summary>
    public Vector2 exhaustRange = new(500, 2000);
}
