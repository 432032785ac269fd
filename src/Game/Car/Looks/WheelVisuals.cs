namespace Orvo.Game.Car.Looks;

/// <summary>What the wheels builder is asked for.</summary>
public record WheelsVisualsProviderArguments(CarLook Look, Material RimsFrontMaterial, Material RimsRearMaterial);

/// <summary>Four wheels that were built: front right, front left, rear right, rear left.</summary>
public record WheelVisuals(SceneObject VisualsObject, List<RimSettings> RimSettings, List<MeshRenderer> WheelsRenderers);

/// <summary>A rim by its group and its number there. The default is the model's own rim.</summary>
/// <param name="Group">0 Common, 1 LowRider, 2 Razvarki, 3 Muscle, 4 Speener.</param>
public readonly record struct Rim(int Group, int Id);

/// <summary>On every tyre: the renderers that take the tyre's material.</summary>
public class TireSettings : Component
{
    public MeshRenderer[] Renderers = [];
}
