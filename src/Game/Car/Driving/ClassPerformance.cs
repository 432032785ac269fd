namespace Orvo.Game.Car.Driving;

/// <summary>What a car's class makes of it, as long as no cards do.</summary>
public sealed class ClassPerformance : Component, ICarPerformance
{
    public float accelerationCoef { get; set; } = 0.5f;
    public float massCoef { get; set; } = 0.5f;

    public float sumN => 0;
    public float nitroPowerCoefPerk => 0;
    public float rpmCoef => 1;
    public float rpmStaticCoef => 1;
    public float addToRpm => 0;
    public float perk210Value => 0;
    public bool perk211Value => false;
    public bool freezingBooster => false;
    public float Overheat => 0;
    public float tiresCondition => 1;
}
