using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Garage.Cars;

/// <summary>
/// A car that stands on a polished floor to be looked at. It rolls the last metres to its place, nods when it stops, and greets with its lamps.
/// Whatever is changed on its <see cref="Skin"/>, its shadow and its mirrored picture follow.
/// </summary>
public sealed class GarageCar : Component
{
    private const float RollDistance = 2.4f;
    /// <summary>How long it takes to roll or to turn to its place.</summary>
    private const float Seconds = 0.9f;
    private const float CalmLamps = 0.16f;

    /// <summary>How much of the box around the car its body fills.</summary>
    private const float BodyShare = 0.85f;

    private CarSkin shadow = null!, mirrored = null!;
    private Tween? steering;
    /// <summary>How bright the lamps are while they don't flash, 0 to 1.</summary>
    private float lamps = CalmLamps;
    /// <summary>Degrees by which the front wheels are turned.</summary>
    private float steered;
    /// <summary>Degrees by which it is still turned away while it greets.</summary>
    private float greeting;

    public CarSkin Skin { get; private set; } = null!;

    /// <summary>Degrees by which the podium below the car has turned it.</summary>
    public float Heading
    {
        get;
        set
        {
            field = value;
            Turn();
        }
    }

    /// <summary>The rear lamps burn as if it braked.</summary>
    public bool RearLampsAreOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Shine(lamps);
        }
    }

    /// <summary>Builds a car in the background and leaves it hidden: the caller shows it when the place is free.</summary>
    /// <param name="look">Called once the model has been read, which a look needs.</param>
    /// <param name="id">The instance id of a car of the player's.</param>
    public static async Task<GarageCar> Build(Transform place, string model, Func<CarLook> look, string id = "")
    {
        // The first car of a model is designed here, which takes a while.
        await Task.Run(() => CarSpawner.ReadCarConfig(model));
        var car = new SceneObject("Garage car", place.Object) { Active = false }.Add<GarageCar>();
        try
        {
            await car.Make(look(), id);
            return car;
        }
        catch
        {
            car.Object.Destroy();
            throw;
        }
    }

    /// <summary>The car has rolled to its place and is not turned.</summary>
    public bool IsAtRest => Transform.LocalPosition == Vector3.Zero && Transform.LocalAngles == Vector3.Zero;

    /// <summary>Metres from the car's middle to its left side, at this height and this far ahead of the middle.</summary>
    public float SideAt(float height, float ahead) => Flank.Of(Skin.Object, Transform, -1, height, ahead);

    /// <summary>Rolls from behind to its place. The player can use the screen meanwhile.</summary>
    public void RollIn()
    {
        var wheels = Skin.Wheels.Select(static wheel => (wheel, wheel.LocalRotation)).ToArray();
        var radius = ((Vector3)Skin.CarConfig.wheels[0]!.position).Y;
        var (shell, lean) = (Skin.Visuals!.Transform, Skin.Visuals.Transform.LocalRotation);
        Roll(0);
        Tween.Run(Seconds, Roll, this).With(Ease.OutCubic);
        // The body nods on its springs when the car stops.
        Tween.Run(0.7f, t =>
        {
            if (!shell.Object.IsDestroyed) shell.LocalRotation = lean * Maths.FromAngles(1.3f * MathF.Sin(t * MathF.PI * 2.5f) * (1 - t) * (1 - t), 0, 0);
        }, this).After(Seconds * 0.55f);
        Flash(Seconds * 0.8f);

        void Roll(float t)
        {
            var left = RollDistance * (1 - t);
            Transform.LocalPosition = new Vector3(0, 0, -left);
            var turn = Maths.AxisAngle(Vector3.UnitX, -left / radius * Maths.ToDegrees);
            foreach (var (wheel, stand) in wheels)
                if (!wheel.Object.IsDestroyed) wheel.LocalRotation = turn * stand;
        }
    }

    /// <summary>Turns to its place and flashes its lamps, as a greeting.</summary>
    public void Greet()
    {
        Tween.Run(Seconds, t =>
        {
            greeting = -24 * (1 - t);
            Turn();
        }, this).With(Ease.OutCubic);
        Flash(0.15f);
    }

    /// <summary>Turns the front wheels, in degrees to the car's right.</summary>
    public void Steer(float degrees)
    {
        const float SteeringSeconds = 1;
        var from = steered;
        steering?.Stop();
        steering = Tween.Run(SteeringSeconds, t =>
        {
            steered = Maths.Lerp(from, degrees, t);
            foreach (var car in (ReadOnlySpan<CarSkin>)[Skin, shadow, mirrored]) car.SteerStanding(steered);
        }, this).With(Ease.InOutCubic);
    }

    private async Task Make(CarLook look, string id)
    {
        Skin = new SceneObject(look.Model, Object).Add<CarSkin>();
        (Skin.CarID, Skin.HasShade) = (id, false);
        Skin.Choose(look);
        await Skin.Prepare();
        await WaitFrame();
        // This build is complete when the call returns, so nothing is waited for.
        Skin.SetSkin(useAsync: false, redrawVinyls: true).GetAwaiter().GetResult();
        // Two simple copies of the car: one throws its shadow, the other is its mirrored picture. Each is built in a frame of its own.
        await WaitFrame();
        shadow = Skin.AddTwin(Object);
        await WaitFrame();
        mirrored = Skin.AddTwin(Object);
        Draw();
        // This body hides the tuning's markers on the far side of the car.
        TRS box = Skin.CarConfig.triggerTRS;
        var body = new SceneObject("Body", Object).Add<BoxCollider>(made => made.Size = (Vector3)box.scale * BodyShare);
        body.Transform.LocalPosition = box.position;
        CarShade.Lay(Object, Skin.CarConfig.wheels[0]!.position, ~(1 << CarShade.Layer | 1 << GameLayers.Mirror), always: true);
        // A copy's new body becomes a mere shadow or mirror picture at once, or it would be seen for a frame.
        shadow.BodyChanged += _ => Draw();
        mirrored.BodyChanged += _ => Draw();
        Skin.PartsChanged += FollowParts;
        Skin.StanceChanged += FollowStance;
    }

    private async Task WaitFrame()
    {
        await Loop.NextFrame();
        if (IsDestroyed) throw new OperationCanceledException("The garage was left.");
    }

    /// <summary>Switches the lamps fully on, while the player chooses other ones, or back to their calm light.</summary>
    public void ShowLamps(bool isOn) => Shine(lamps = isOn ? 1 : CalmLamps);

    private void Flash(float delay) =>
        Tween.Run(0.5f, t => Shine(t is > 0.1f and < 0.4f or > 0.6f and < 0.9f ? 1 : lamps), this).After(delay);

    private void Turn() => Transform.LocalAngles = new Vector3(0, Heading + greeting, 0);

    // In the picture of the lamps, mask 3 marks the front ones, and mask 2 the rear ones.
    private void Shine(float strength) => Skin.Lamps?.Set("_EmissMask3", strength).Set("_EmissMask2", RearLampsAreOn ? 1 : strength * 0.5f);

    private void Draw()
    {
        Show(Skin, Shadows.Off, CarShade.Layer);
        Show(shadow, Shadows.Only, CarShade.Layer);
        Show(mirrored, Shadows.Off, GameLayers.Mirror);
        Shine(lamps);

        static void Show(CarSkin car, Shadows shadows, int layer)
        {
            foreach (var part in car.Object.GetInChildren<MeshRenderer>(hidden: true))
                (part.Shadows, part.ReceivesShadows, part.Object.Layer) = (shadows, false, layer);
        }
    }

    private void FollowParts()
    {
        Draw();
        BuildTwins().ByItself();
    }

    private async Task BuildTwins()
    {
        foreach (var twin in new[] { shadow, mirrored })
        {
            twin.Choose(Skin.Look);
            await twin.SetSkin(useAsync: true, redrawVinyls: false);
            if (IsDestroyed) return;
        }
    }

    private void FollowStance()
    {
        foreach (var twin in new[] { shadow, mirrored })
        {
            twin.Choose(Skin.Look);
            twin.InitWheels();
        }
    }
}
