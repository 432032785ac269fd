namespace Orvo.Places;

/// <summary>A box on a plain, to see that the picture works.</summary>
[Scene("Empty", Furniture.None)]
public static class Empty
{
    public static void Build()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(2, 2, -4);
        camera.Transform.LookAt(Vector3.Zero);
        var box = new SceneObject("Box").Add<MeshRenderer>();
        box.Mesh = Shapes.Box(Vector3.One);
        box.Material = new Material("Lit").Set("_Color", Color.Hex("#FF7A1A"));
    }
}
