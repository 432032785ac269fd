namespace Orvo.Game.Car.Panels;

/// <summary>Something that stands over a car: a name, a sign, a countdown.</summary>
public abstract class CarUIPanel : Component
{
    public CarUIController CarUI { get; private set; } = null!;
    /// <summary>Nothing in the game reads it.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Steps aside while the car shows an emoji.</summary>
    public virtual bool YieldsToEmoji => false;

    /// <summary>Belongs over the car again once the emoji is gone.</summary>
    public virtual bool IsDue => false;

    /// <summary>Binds the panel to a car, and hangs it on one of the car's canvases.</summary>
    public virtual void Init(IRoomCar lerpCar)
    {
        CarUI = lerpCar.CarUI;
        IsInitialized = true;
    }

    public virtual void SetActive(bool value) => Object.Active = value;

    protected void HangOn(Component canvas) => Transform.SetParent(canvas.Transform, keepWorld: false);
}
