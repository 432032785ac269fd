using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

// Shapes that hide the outlines of other things behind the car.
public sealed partial class CarVFX
{
    private readonly List<SceneObject> _occluderObjects = [];

    public Material? outlineOccluderMaterial;

    /// <summary>Lets this car hide outlines; the shapes for it are made when they are first needed.</summary>
    public void SetOccluderActive(bool isActive)
    {
        Log.Info($"[CarVFX] SetOccluderActive({isActive}) on {Object.Name}");
        if (isActive && _occluderObjects.Count == 0 && !TryCreateOccluders()) return;
        foreach (var occluder in _occluderObjects) occluder.Active = isActive;
        if (_occluderObjects.Count > 0) CarOutlineMaskRenderer.Instance.SetActive(isActive);
    }

    private bool TryCreateOccluders()
    {
        const string Shader = "Custom/OutlineOccluder";
        var material = outlineOccluderMaterial ?? (Material.Exists(Shader) ? new Material(Shader) : null);
        if (material is null)
        {
            Log.Warn("[CarVFX] Outline occluder material/shader not found");
            return false;
        }
        var mesh = _vfxMesh ?? Object.GetInChildren<MeshRenderer>(hidden: true).Find(static renderer => renderer.Mesh is not null)?.Mesh;
        if (mesh is null)
        {
            Log.Warn("[CarVFX] Outline occluder mesh not found");
            return false;
        }
        CreateOccluder(mesh, GameLayers.OutlineOccluder, material);
        return true;
    }

    private void CreateOccluder(Mesh mesh, int layer, Material material)
    {
        var occluder = new SceneObject($"OutlineOccluder_{layer}", Object) { Layer = layer };
        occluder.Add<MeshRenderer>(renderer =>
            (renderer.Mesh, renderer.Material, renderer.Shadows, renderer.ReceivesShadows) = (mesh, material, Shadows.Off, false));
        _occluderObjects.Add(occluder);
    }
}
