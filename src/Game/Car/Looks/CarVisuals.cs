using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car.Looks;

/// <summary>What a body builder is asked for.</summary>
/// <param name="UseCombine">Draws the parts together, by their materials. The spawner chooses the builder by it.</param>
/// <param name="IsSceneView">The car belongs to the scene rather than to a player. No builder reads it.</param>
public record BodyVisualsProviderArguments(
    CarLook Look,
    Material BodyMat,
    Material WindowMat,
    bool UseLOD,
    bool UseCombine,
    bool IsSceneView)
{
    /// <summary>The player drives it, so that a camera is close behind it all the time.</summary>
    public bool IsFollowed { get; init; }
}

/// <summary>A body that was built. The objects belong to the tree below the visuals object, and that tree to the caller.</summary>
/// <param name="TuningContainer">Where single parts hang.</param>
/// <param name="TotalVertices">Of merged meshes; 0 from the other builders.</param>
/// <param name="HighQualityRenderers">The parts' renderers, for switching quality and layer.</param>
public record CarVisuals(
    SceneObject VisualsObject,
    Transform TuningContainer,
    Material BodyMaterial,
    Material WindowsMaterial,
    List<MovablePart> MovableParts,
    List<Tarvo_Exhaust> Exhausts,
    List<ExhaustController> ExhaustsControllers,
    ProjectorInstance? Projector,
    int TotalVertices,
    Dashboard?[] Dashboards,
    CarVFX? CarVFX,
    List<MeshRenderer> HighQualityRenderers,
    Tarvo_RES_camera? EngineSound)
{
    /// <summary>Always empty: builders give a car's materials one by one, as above.</summary>
    public List<Material> CarMaterials { get; } = [];

    /// <summary>Moves the root itself and the parts' renderers to a layer, and nothing else.</summary>
    public void SetLayer(int layer)
    {
        VisualsObject.Layer = layer;
        foreach (var renderer in HighQualityRenderers) renderer.Object.Layer = layer;
    }
}

/// <summary>Builds a car's body with everything mounted on it. Each build makes a new tree of objects.</summary>
public interface ICarVisualProvider
{
    /// <summary>Builds over many frames.</summary>
    Task<CarVisuals> GetCarVisualsAsync(BodyVisualsProviderArguments arguments);

    CarVisuals GetCarVisualsSync(BodyVisualsProviderArguments arguments);
}
