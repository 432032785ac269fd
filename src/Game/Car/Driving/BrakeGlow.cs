namespace Orvo.Game.Car.Driving;

/// <summary>The red light that the player's brake lamps throw onto the road behind him, as soon as it gets dark.</summary>
public sealed class BrakeGlow : Component
{
    private const float Strength = 5;

    private Light glow = null!;

    public Tarvo_CarControllerV3? Car { get; set; }
    public bool IsOn { get; set; }

    protected override void OnWake()
    {
        // It shines backwards: a lamp does not light its own car.
        var lamp = new SceneObject("Brake glow", Object);
        lamp.Transform.SetLocalPose(new Vector3(0, 0.9f, -1.9f), Maths.FromAngles(35, 180, 0));
        glow = lamp.Add<Light>(static light =>
            (light.Kind, light.Range, light.Angle, light.Strength, light.Color) = (LightKind.Spot, 6, 60, 0, Color.Hex("#FF2A14")));
    }

    protected override void OnDisabled() => glow.Strength = 0;

    protected override void OnFrame()
    {
        var isMine = Car.Alive() is { } car && Tarvo_SceneManager.Instance.activePlayerVehicle == car;
        var target = IsOn && isMine ? Strength * Sky.Current.Night : 0;
        glow.Strength = Maths.MoveTowards(glow.Strength, target, Strength * 10 * Clock.FrameTime);
    }
}
