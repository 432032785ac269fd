namespace Orvo.Game.Car.Looks;

/// <summary>What the wheels builder is asked for, for each axle.</summary>
/// <param name="FrontRimsRadius">Size step 0 to 3: how large the rim is within the tyre.</param>
/// <param name="FrontRimsGroup">0 Common, 1 LowRider, 2 Razvarki, 3 Muscle, 4 Speener.</param>
/// <param name="FrontTires">0 Common, 1 Razvarki, 2 Offroad, 3 Bigfoot.</param>
/// <param name="TiresFrontLabel">0 is no label.</param>
/// <param name="FrontWheelsHeight">0 to 1 between the car's limits; so are the next three.</param>
public record WheelsVisualsProviderArguments(
    CarConfig CarConfig,
    Material RimsFrontMaterial,
    Material RimsRearMaterial,
    int FrontRimsRadius,
    int RearRimsRadius,
    int FrontRims,
    int FrontRimsGroup,
    int RearRimsGroup,
    int RearRims,
    int FrontTires,
    int RearTires,
    int TiresFrontLabel,
    int TiresRearLabel,
    float FrontWheelsHeight,
    float RearWheelsHeight,
    float FrontWheelsWidth,
    float RearWheelsWidth);

/// <summary>Four wheels that were built: front right, front left, rear right, rear left.</summary>
public record WheelVisuals(SceneObject VisualsObject, List<RimSettings> RimSettings, List<MeshRenderer> WheelsRenderers);

/// <summary>Builds a car's wheels.</summary>
public interface IWheelsVisualsProvider
{
    Task<WheelVisuals> CreateWheelsVisualsAsync(WheelsVisualsProviderArguments arguments);

    WheelVisuals CreateWheelsVisualsSync(WheelsVisualsProviderArguments arguments);
}

/// <summary>A rim by its group and its number there.</summary>
public readonly record struct Rim(int Group, int Id);

/// <summary>The rims of both axles.</summary>
public readonly record struct Rims(Rim Front, Rim Rear);

/// <summary>On every tyre: the renderers that take the tyre's material.</summary>
public class TireSettings : Component
{
    public MeshRenderer[] Renderers = [];
}
