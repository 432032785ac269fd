using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Machines;

/// <summary>A sheet of light that hangs from a portal and sweeps over a car, which glows where it is lit and shows in the end what was found.</summary>
public sealed class ScannerRay : Component
{
    /// <summary>Seconds in which the light widens and narrows.</summary>
    private const float Unfolding = 1;

    private CarTag? _car;
    private Routine? _animation;
    private bool _stopRequested;

    public MeshRenderer rayRenderer { get; set; } = null!;

    /// <summary>The angle from which the light sweeps: at 0 degrees it hangs down, at 90 it would lie level over the car.</summary>
    public float startAngle { get; set; }
    /// <summary>The angle at which it turns back.</summary>
    public float endAngle { get; set; } = 90;
    /// <summary>A sweep there and back takes pi seconds, divided by this.</summary>
    public float rotationSpeed { get; set; } = 2;
    public Color scanningColor { get; set; } = new(1, 0.75f, 0.16f);
    public Color successfulColor { get; set; } = new(0.58f, 1, 0.11f);
    public Color unsuccessfulColor { get; set; } = new(1, 0.18f, 0.05f);

    public void StartAnimation(CarTag car)
    {
        End();
        (_car, _stopRequested) = (car, false);
        _animation = StartRoutine(Scan());
    }

    public void StopAnimation(bool isSuccessful)
    {
        SetColors(isSuccessful ? successfulColor : unsuccessfulColor);
        _stopRequested = true;
    }

    protected override void OnWake() => rayRenderer.Enabled = false;
    protected override void OnDisabled() => End();

    private IEnumerator Scan()
    {
        // The light leans over the car, from whichever side the car comes.
        var heading = Transform.Parent is { } portal && portal.PointToLocal(_car!.GetPosition()).Z > 0 ? 180 : 0;
        var (width, swept) = (0f, 0f);
        rayRenderer.Enabled = true;
        SetColors(scanningColor);
        if (_car!.LerpCar.CarVFX is { } shown)
        {
            shown.GetVFX<Scan>()?.SetScannerTransform(Transform);
            shown.EnableVFX<Scan>();
        }
        while (!_stopRequested)
        {
            width = Math.Min(width + Clock.FrameTime / Unfolding, 1);
            if (width >= 1) swept += Clock.FrameTime;
            Pose();
            yield return null;
        }
        _car.Alive()?.LerpCar.CarVFX?.EnableVFX<ScanCompleted>();
        while (width > 0)
        {
            width -= Clock.FrameTime / Unfolding;
            Pose();
            yield return null;
        }
        End();

        void Pose()
        {
            Transform.LocalScale = new Vector3(Math.Max(width, 0.01f), 1, 1);
            Transform.LocalRotation = Maths.FromAngles(Maths.Lerp(startAngle, endAngle, MathF.Abs(MathF.Sin(swept * rotationSpeed))), heading, 0);
        }
    }

    private void End()
    {
        _animation?.Stop();
        rayRenderer.Enabled = false;
        if (_car.Alive()?.LerpCar.CarVFX is { } shown)
        {
            shown.DisableVFX<Scan>();
            shown.DisableVFX<ScanCompleted>();
        }
        _car = null;
    }

    private void SetColors(Color color)
    {
        rayRenderer.Tint = color;
        if (_car.Alive()?.LerpCar.CarVFX is not { } shown) return;
        shown.GetVFX<Scan>()?.SetColor(color);
        shown.GetVFX<ScanCompleted>()?.SetColor(color);
    }
}
