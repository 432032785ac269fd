using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.People.Seats;

namespace Orvo.Game.Commands;

/// <summary>A dog runs where the car was, and its driver rides on it. There is no seat for anybody else.</summary>
public sealed class DogMode() : SwitchableCommand(AprilCommandType.DogMode)
{
    private DogBehaviour? dog;

    private PassengerPlacement? Seats => Car.Object.Get<PassengerPlacement>();

    // Not while somebody sits beside the driver: the dog has no seat for him.
    protected override bool CanStart() => Seats?.IsAllPlaceFree ?? true;

    protected override void OnStart()
    {
        dog = DogBehaviour.Create(Car);
        Car.Skin.DisableAllRenderers();
        SharedTricks.HideWheels(Car, true);
        if (Seats is not { } seats) return;
        seats.SetBusyAll();
        seats.CharactersParent.Transform.SetParent(dog.Saddle, keepWorld: false);
    }

    protected override void OnEnd()
    {
        if (Car.IsDestroyed) return;
        Car.Skin.EnableAllRenderers();
        SharedTricks.HideWheels(Car, false);
        if (Seats is { } seats)
        {
            seats.SetFreeAll();
            var people = seats.CharactersParent.Transform;
            people.SetParent(Car.Transform, keepWorld: false);
            people.LocalScale = Vector3.One;
        }
        if (dog.Alive() is { } gone) gone.Object.Destroy();
        dog = null;
    }

    public override void OnOtherCommandExecuted(Command command)
    {
        // The pistol stands on the car, and the optimization draws the car as something else: neither goes with a dog.
        if (command is Pistol or Optimization) Reset();
        else if (command is PartyMode or Labyrinth) dog.Alive()?.StopSound();
    }
}

/// <summary>How the dog runs, barks, and leaves its trail.</summary>
public sealed class DogBehaviour : Component
{
    /// <summary>Where the driver sits.</summary>
    private static readonly Vector3 Back = new(0, 0.92f, -0.45f);
    /// <summary>How wide the trail of paws is.</summary>
    private const float MarkWidth = 0.35f;
    /// <summary>Kilometres an hour at which it gallops with all its might.</summary>
    private const float Gallop = 90;
    /// <summary>Its steps a second then.</summary>
    private const float Steps = 4.5f;

    /// <summary>How much later each leg steps than the first, as a share of a step.</summary>
    private static readonly float[] Beats = [0, 0.12f, 0.5f, 0.62f];

    private DogFigure figure = null!;
    private SoundInstance? bark;
    private LerpCar car = null!;
    /// <summary>How far the dog has come in its present step, from 0 to 1, and the seconds until it barks again.</summary>
    private float step, nextBark;
    /// <summary>The mark that the next one is joined to; -1 for none.</summary>
    private int lastSkidmark = -1;

    public Transform Saddle { get; private set; } = null!;

    public static DogBehaviour Create(LerpCar car)
    {
        var made = new SceneObject("Dog", car.Object).Add<DogBehaviour>();
        made.car = car;
        made.figure = DogFigure.Build(made.Object);
        made.Saddle = new SceneObject("Saddle", made.figure.Body.Object).Transform;
        // The driver's figure hangs at the car's seat, so the saddle is moved by the difference.
        made.Saddle.LocalPosition = Back - (Vector3)(car.Object.Get<PassengerPlacement>()?.GetDriverPosition(SkinType.Male).PlayerTRS.position ?? Vector3.Zero);
        return made;
    }

    public void StopSound() => bark?.Stop();

    protected override void OnFrame()
    {
        var haste = Math.Clamp(car.Controller.Speed / Gallop, 0, 1);
        step = Maths.Repeat(step + Steps * MathF.Sqrt(haste) * Clock.FrameTime, 1);
        var (body, head, tail, legs) = figure;
        for (var i = 0; i < legs.Length; i++) legs[i].LocalAngles = new Vector3(48 * MathF.Sqrt(haste) * MathF.Sin((step + Beats[i]) * MathF.Tau), 0, 0);
        var time = (float)Clock.Time;
        body.LocalPosition = new Vector3(0, 0.16f * haste * MathF.Abs(MathF.Sin(step * MathF.Tau)), 0);
        body.LocalAngles = new Vector3(5 * haste * MathF.Sin(step * MathF.Tau + 0.8f), 0, 0);
        head.LocalAngles = new Vector3(-6 * haste * MathF.Sin(step * MathF.Tau), 25 * car.Controller.steerInput, 4 * MathF.Sin(time * 1.3f));
        // The tail wags.
        tail.LocalAngles = new Vector3(0, 0, 30 * MathF.Sin(time * 11));
        if ((nextBark -= Clock.FrameTime) > 0) return;
        nextBark = 4 + 5 * Random.Shared.NextSingle();
        PlaySound();
    }

    protected override void OnPhysicsStep()
    {
        var controller = car.Controller;
        if (controller.RearLeftWheelCollider is not { IsGrounded: true } left || controller.RearRightWheelCollider is not { IsGrounded: true } right
            || controller.Speed < 1)
        {
            lastSkidmark = -1;
            return;
        }
        // Paws are on the ground only in the first half of a step, and leave their marks then.
        if (step > 0.5f) lastSkidmark = -1;
        else if (Tarvo_Skidmarks.Instance is { } marks)
            lastSkidmark = marks.AddSkidMark((left.currWheelHit.Point + right.currWheelHit.Point) / 2, left.currWheelHit.Normal, MarkWidth, 1, 0, lastSkidmark);
    }

    protected override void OnDestroyed() => StopSound();

    // The dog does not bark over the party's music or the roar of the lava.
    private void PlaySound()
    {
        if (Scenes.First<PartyModeController>() is not { IsRunning: true } && Scenes.First<LabyrinthController>() is not { IsRunning: true })
            bark = Sound.Play("event:/Games/Bark", Object);
    }
}
