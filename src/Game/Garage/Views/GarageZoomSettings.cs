namespace Orvo.Game.Garage.Views;

/// <summary>What a pinch or the mouse wheel changes in the garage.</summary>
public enum GarageZoomMode
{
    /// <summary>The lens.</summary>
    FOV,
    /// <summary>How far the camera stands from the car.</summary>
    Distance,
    Combined,
}

/// <summary>The three orbits of one garage camera.</summary>
public sealed class GarageOrbitPreset
{
    public Orbit TopRig { get; init; }
    public Orbit MiddleRig { get; init; }
    public Orbit BottomRig { get; init; }

    /// <summary>0 is the top one, 1 the middle one.</summary>
    public Orbit GetOrbit(int rigIndex) => rigIndex switch { 0 => TopRig, 1 => MiddleRig, _ => BottomRig };
}

/// <summary>How the garage's cameras circle, and how far the player may zoom. The values stand in content/Camera.</summary>
public sealed class GarageZoomSettings
{
    private static GarageZoomSettings? instance;

    public static GarageZoomSettings Instance => instance ??= Assets.Load<GarageZoomSettings>("Camera/GarageZoomSettings") ?? new GarageZoomSettings();

    public GarageZoomMode Mode { get; init; }

    /// <summary>The lens at rest, in degrees.</summary>
    public float BaseFOV { get; init; } = 55;
    public float MinimumFOV { get; init; } = 20;
    public float MaximumFOV { get; init; } = 80;

    /// <summary>The limits of the zoom, as multiples of the distance at rest.</summary>
    public float MinimumDistanceScale { get; init; } = 0.6f;
    public float MaximumDistanceScale { get; init; } = 2;
    /// <summary>By how much such a multiple changes where the lens would change by a degree.</summary>
    public float DistanceZoomSensitivity { get; init; } = 0.02f;

    /// <summary>How fast the camera follows, per second.</summary>
    public float DistanceZoomDamping { get; init; } = 5;

    /// <summary>Orbits by the name of the camera.</summary>
    public Dictionary<string, GarageOrbitPreset> CameraOrbits { get; init; } = [];

    /// <summary>The distance that goes with a lens when both change together.</summary>
    public float GetDistanceScaleForFOV(float fov)
    {
        var (end, scale) = fov >= BaseFOV ? (MaximumFOV, MaximumDistanceScale) : (MinimumFOV, MinimumDistanceScale);
        return MathF.Abs(end - BaseFOV) < 1e-4f ? 1 : Maths.Lerp(1, scale, Math.Clamp((fov - BaseFOV) / (end - BaseFOV), 0, 1));
    }

    public GarageOrbitPreset? GetOrbitPreset(string cameraName) => CameraOrbits.GetValueOrDefault(cameraName);
}
