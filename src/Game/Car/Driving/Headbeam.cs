namespace Orvo.Game.Car.Driving;

/// <summary>
/// The light that the headlamps of a player's car throw onto the road. Both lamps share one beam; it starts above the bonnet, since a light as low
/// as a lamp would only graze the ground.
/// </summary>
public sealed class Headbeam : Component
{
    private const float Strength = 12000;

    /// <summary>The share of the night at which the sun no longer outshines the lamps.</summary>
    private const float LastSun = 0.35f;

    // White light on a road below a red sky looks like fog.
    private static readonly Color Warmth = Color.Hex("#FFD29A");

    private Light beam = null!;

    public Tarvo_CarControllerV3? Car { get; set; }

    /// <summary>Settings, the match and the car's parts let its lamps light the road.</summary>
    public bool IsAllowed { get; set; } = true;

    public Color Color { set => beam.Color = value * Warmth; }

    protected override void OnWake()
    {
        var lamp = new SceneObject("Headbeam", Object);
        lamp.Transform.SetLocalPose(new Vector3(0, 2.6f, 1.6f), Maths.FromAngles(2, 0, 0));
        beam = lamp.Add<Light>(light =>
            (light.Kind, light.Range, light.Angle, light.Strength, light.Dazzle, light.Color) = (LightKind.Spot, 55, 30, 0, 0.3f, Warmth));
    }

    protected override void OnDisabled() => beam.Strength = 0;

    protected override void OnFrame()
    {
        // For each car that other players see, and for the one that the player drives without a match.
        var isOn = IsAllowed && Car.Alive() is { lowBeamHeadLightsOn: true } car
            && (car.LerpCar is { HasView: true } || Tarvo_SceneManager.Instance.activePlayerVehicle == car);
        // By day and in a low sun the lamps glow but light nothing: on a wall their beam would be a pale glare.
        beam.Strength = isOn ? Strength * Math.Clamp((Sky.Current.Night - LastSun) / (1 - LastSun), 0, 1) : 0;
    }
}
