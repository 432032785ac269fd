using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// Turns the driving camera by fingers, mouse or right stick, and zooms its free view, the one that circles the car. A drag that began on a widget does
/// neither.
/// </summary>
public sealed class Tarvo_UIDrag : Component
{
    /// <summary>Metres for each pixel by which two fingers come closer together.</summary>
    private const float PinchSpeed = 0.0025f;
    /// <summary>Metres for each notch of the mouse wheel.</summary>
    private const float WheelStep = 0.5f;
    /// <summary>The stick tells its pixels for one frame at this frame rate, whatever the real one is.</summary>
    private const float StickFrames = 60;

    // The limits of the free view's orbits, the highest first.
    private static readonly (float Near, float Far)[] Radii = [(0.1198861f, 6.062487f), (2.859883f, 8.802481f), (1.859884f, 7.802485f)];
    private static readonly (float Near, float Far)[] Heights = [(2.059885f, 8.002489f), (-0.2201135f, 5.722487f)];

    /// <summary>Nothing in the game reads it.</summary>
    public static Tarvo_UIDrag? Instance => Current<Tarvo_UIDrag>.It ??= Scenes.First<Tarvo_UIDrag>();

    protected override void OnFrame()
    {
        if (Tarvo_SceneManager.Instance.activePlayerCamera.Alive() is not { } camera) return;
        HandleRightStick(camera);
        var fingers = 0;
        Touch first = default, second = default;
        foreach (var touch in Devices.Touches)
        {
            if (Pointers.Owns(touch.Id)) continue;
            if (fingers == 0) first = touch;
            else if (fingers == 1) second = touch;
            fingers++;
        }
        // One finger turns the view, and two zoom. If one of the two rests, the other does both.
        var bothMove = fingers == 2 && first.Move != Vector2.Zero && second.Move != Vector2.Zero;
        if (fingers > 0 && !bothMove)
        {
            var move = first.Move != Vector2.Zero ? first.Move : second.Move;
            if (move != Vector2.Zero) camera.OnDrag(move.X, move.Y);
        }
        if (fingers == 2)
        {
            var before = Vector2.Distance(first.Position - first.Move, second.Position - second.Move);
            Pinch((before - Vector2.Distance(first.Position, second.Position)) * PinchSpeed);
        }
        if (Devices.Wheel.Y != 0 && !Pointers.IsOver(Devices.Pointer)) Pinch(-Devices.Wheel.Y * WheelStep);
    }

    public void HandleRightStick(Tarvo_Camera camera)
    {
        var stick = InputManager.Game.RightStick;
        if (stick.LengthSquared() <= 0.01f) return;
        var frames = Clock.RealFrameTime * StickFrames;
        camera.OnDrag(stick.X * frames, stick.Y * frames);
    }

    /// <summary>Moves the free view nearer (below 0) or further away, within its limits. The lowest orbit keeps its height.</summary>
    private static void Pinch(float metres)
    {
        if (metres == 0 || StartCam.Instance?.orbitCam is not { } view) return;
        var orbits = view.Orbits;
        for (var i = 0; i < orbits.Length; i++)
        {
            var radius = Math.Clamp(orbits[i].Radius + metres, Radii[i].Near, Radii[i].Far);
            var height = i < Heights.Length ? Math.Clamp(orbits[i].Height + metres, Heights[i].Near, Heights[i].Far) : orbits[i].Height;
            orbits[i] = new Orbit(height, radius);
        }
    }
}
