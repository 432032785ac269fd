namespace Orvo.Game.Data;

/// <summary>The sliders of the photo mode and the drone.</summary>
public enum FloatKey
{
    WheelRotation,
    HeightChange,
    MoveSpeed,
    RotationSpeed,
    Lens,
    ShakeAmplitude,
    ShakeFrequency,
    ShadowsIntensity,
    ShadowsRadius,
    DepthOfSharpness,
    Incline,
}
