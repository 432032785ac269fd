using Orvo.Engine.Input;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.People.Walking;

/// <summary>What the player's hands ask of his avatar: by keys, gamepad, mouse, or the buttons on the screen.</summary>
public sealed class StarterAssetsInputs : Component
{
    /// <summary>A direction key counts as a stick pushed this far: the avatar trots. While the run key is held as well, he runs.</summary>
    private const float Trot = 0.85f;

    /// <summary>Forwards is y; up to 1 long.</summary>
    public Vector2 Move { get; private set; }

    /// <summary>How far the view was dragged since the last frame, in pixels.</summary>
    public Vector2 Look { get; private set; }
    public bool Jump { get; private set; }

    protected override void OnFrame()
    {
        var (actions, screen) = (InputManager.Game.Actions, WalkingControls.Instance);
        var isRunning = actions.Run.IsHeld || screen is { IsRunHeld: true };
        Move = screen?.Stick ?? Vector2.Zero;
        if (Move == Vector2.Zero)
        {
            Move = InputManager.Game.LeftStick;
            if (actions.LeftStick.Device == DeviceKind.Keyboard && !isRunning) Move *= Trot;
        }
        else if (isRunning)
        {
            Move = Vector2.Normalize(Move);
        }
        Look = CharacterUIDragHandler.TouchDistance;
        Jump = actions.Jump.WasPressed || screen is { WasJumpPressed: true };
    }

    protected override void OnDisabled() => (Move, Look, Jump) = (Vector2.Zero, Vector2.Zero, false);
}
