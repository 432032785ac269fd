using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.Performance;

/// <summary>A place on a map where the player stops and picks the colour of his car's headlights. It is remembered for each car.</summary>
public sealed class LightUIManager : Component
{
    private const string Key = "LightColor_Id";

    /// <summary>The player's own car, while it stands here.</summary>
    private Tarvo_CarControllerV3? car;
    private bool isOffered;

    /// <summary>The bulb over the ground, seen while nobody picks a colour.</summary>
    public SceneObject? _sprite;
    /// <summary>The ring on the ground, seen at the same times.</summary>
    public SceneObject? _circle;

    /// <summary>Shows the car while its colour is picked.</summary>
    public VirtualCamera cameraLight = null!;

    /// <summary>Keeps the colour for this car.</summary>
    public static void Save(CarSkin car) => Store.Main.Set(Key + car.CarID, car.LightColor.ToHex());

    /// <summary>Gives the player's car the colour that he has picked for it, wherever it stands.</summary>
    internal static void Restore(CarSkin car)
    {
        // Without a stored colour the car keeps the one it has.
        if (car.CarController is { IsLocal: true } && Color.TryParse("#" + Store.Main.GetText(Key + car.CarID), out var color)) car.LightColor = color;
    }

    /// <summary>Gives the driver his car back, or takes it from him while he picks a colour.</summary>
    /// <param name="isOnTrigger">The driver has the car: he doesn't pick a colour now.</param>
    public void IsCarOnTrigger(bool isOnTrigger)
    {
        if (car.Alive() is { IsDriverCar: true } driven) driven.canControl = isOnTrigger;
        if (_sprite is not null) _sprite.Active = isOnTrigger;
        if (_circle is not null) _circle.Active = isOnTrigger;
    }

    protected override void OnWake() => cameraLight.Enabled = false;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Car() is not { IsLocal: true } entered) return;
        car = entered;
        (cameraLight.LookAt, cameraLight.Follow) = (entered.Transform, entered.Transform);
    }

    // Only the driver may pick a colour. Getting out closes the panel.
    protected override void OnFrame()
    {
        if (car.Alive() is { } near) Offer(near.IsDriverCar);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (car is null || other.Car() != car) return;
        Offer(false);
        car = null;
    }

    private void Offer(bool isOpen)
    {
        if (isOpen == isOffered || Current<LightningPanel>.It is not { } panel) return;
        isOffered = isOpen;
        if (isOpen) panel.Init(car!, this);
        else panel.CancelTuning();
        panel.Object.Active = isOpen;
    }
}
