namespace Orvo.Game.Car.Looks;

/// <summary>On a part that is an object template: which of its pieces take the car's paint and glass. The game's own cars are made of data instead.</summary>
public class PaintablePart : Component
{
    public List<MeshRenderer> bodyMatMeshRenderers = [];
    public List<MeshRenderer> windowsMatMeshRenderers = [];

    public void ApplyMaterials(Material bodyMaterial, Material windowsMaterial)
    {
        Give(bodyMatMeshRenderers, bodyMaterial);
        Give(windowsMatMeshRenderers, windowsMaterial);
    }

    private static void Give(List<MeshRenderer> pieces, Material material)
    {
        foreach (var piece in pieces)
            if (!piece.IsDestroyed) piece.Material = material;
    }
}
