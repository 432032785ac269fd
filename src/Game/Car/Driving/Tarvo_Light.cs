using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>The glare of one lamp of a car. It fades with distance, and is not seen from behind the lamp.</summary>
public sealed partial class Tarvo_Light : Component
{
    private bool _isInitialized;
    private bool _isEnabled = true;

    public LightType Type;
    public LensFlare? Flare;
    public float MaxDistance = 100;
    /// <summary>Degrees from straight ahead.</summary>
    public float VisibilityAngle = 80;

    public void Init()
    {
        if (_isInitialized) return;
        Flare ??= Object.Get<LensFlare>();
        _isInitialized = true;
        _isEnabled = false;
        SetBrightness(0);
    }

    public void SetBrightness(float brightness)
    {
        if (Flare is not null) Flare.Brightness = brightness;
    }

    public void SetFlareEnabled(bool state) => _isEnabled = state;

    /// <summary>Glides to the brightness that suits the distance.</summary>
    public void LerpBrightness(float sqrDistToCamera)
    {
        if (Flare is null) return;
        var share = MaxDistance > 0 ? Math.Clamp(sqrDistToCamera / (MaxDistance * MaxDistance), 0, 1) : 0;
        var target = _isEnabled ? OrvoSettings.Instance.lightFlaresBrightnessCurve.Evaluate(share) : 0;
        if (MathF.Abs(Flare.Brightness - target) > 0.001f) Flare.Brightness = Maths.Lerp(Flare.Brightness, target, Clock.FrameTime * Flare.FadeSpeed);
    }
}
