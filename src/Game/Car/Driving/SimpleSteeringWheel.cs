using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Driving;

/// <summary>A steering wheel that appears under the finger and turns as the finger moves sideways. Let go, it lies faint where the thumb rests.</summary>
public sealed class SimpleSteeringWheel : Component, IDraggable
{
    private const float Faint = 0.5f;
    private static readonly Vector2 RestPoint = new(230, 220);

    public Rect steeringWheel = null!;
    /// <summary>Drag to full lock, in canvas units.</summary>
    public float pixelsToFullInput = 200;

    private Vector2 startPoint;

    /// <summary>-1 to 1.</summary>
    public float input { get; private set; }

    void IDraggable.BeginDrag(Pointer pointer)
    {
        startPoint = pointer.In(this.RectOf());
        steeringWheel.Position = startPoint;
        steeringWheel.Object.GetOrAdd<Group>().Alpha = 1;
    }

    void IDraggable.Drag(Pointer pointer)
    {
        input = Math.Clamp((pointer.In(this.RectOf()).X - startPoint.X) / pixelsToFullInput, -1, 1);
        steeringWheel.Transform.LocalAngles = new Vector3(0, 0, -90 * input);
    }

    void IDraggable.EndDrag(Pointer pointer) => LetGo();

    protected override void OnStart() => LetGo();

    protected override void OnDisabled() => LetGo();

    private void LetGo()
    {
        input = 0;
        steeringWheel.Transform.LocalAngles = Vector3.Zero;
        steeringWheel.Position = RestPoint;
        steeringWheel.Object.GetOrAdd<Group>().Alpha = Faint;
    }
}

/// <summary>
/// A stick on the screen: a ring with a knob that follows the finger. No screen has one. The way to steer that is called Joystick means keyboard and gamepad.
/// </summary>
public sealed class Tarvo_UIJoystick : Component, IDraggable
{
    public Rect backgroundSprite = null!;
    public Rect handleSprite = null!;

    private Vector2 inputVector;

    public float inputHorizontal => inputVector.X;

    void IDraggable.BeginDrag(Pointer pointer) => Follow(pointer);
    void IDraggable.Drag(Pointer pointer) => Follow(pointer);
    void IDraggable.EndDrag(Pointer pointer) => Put(Vector2.Zero);

    protected override void OnDisabled() => Put(Vector2.Zero);

    private void Follow(Pointer pointer)
    {
        var way = pointer.In(backgroundSprite) / (backgroundSprite.Size.X / 2);
        Put(way.Length() > 1 ? Vector2.Normalize(way) : way);
    }

    private void Put(Vector2 value)
    {
        inputVector = value;
        handleSprite.Position = value * (backgroundSprite.Size.X / 2);
    }
}
