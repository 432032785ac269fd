using Orvo.Engine.Input;

namespace Orvo.Game.Car.Driving;

/// <summary>Two fingers on the screen bring the driving camera nearer.</summary>
public class PinchZoom : Component
{
    private const float Narrowest = 10;
    private const float Widest = 55;

    public float ZoomSpeed { get; set; } = 0.1f;

    protected override void OnFrame()
    {
        if (Devices.Touches is not [var first, var second] || Tarvo_SceneManager.Instance.activePlayerCamera.Alive() is not { } camera) return;
        var before = Vector2.Distance(first.Position - first.Move, second.Position - second.Move);
        var now = Vector2.Distance(first.Position, second.Position);
        camera.TPSMinimumFOV = Math.Clamp(camera.TPSMinimumFOV + (before - now) * ZoomSpeed, Narrowest, Widest);
    }
}
