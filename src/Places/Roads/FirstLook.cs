namespace Orvo.Places.Roads;

/// <summary>
/// Shows the whole map to the graphics card once, before anybody drives:
/// what is first drawn in a corner taken at speed makes the game stumble.
/// </summary>
internal sealed class FirstLook : Component
{
    private const int Width = 96;
    private const int Height = 54;

    /// <summary>Half the side of the map in metres.</summary>
    public float Reach { get; set; }

    protected override void OnStart()
    {
        // A processor that draws has all of it in its own memory already.
        if (!Renderer.IsOn || Renderer.IsSoftware) return;
        using var picture = new RenderTexture(Width, Height);
        var eye = new SceneObject("First look");
        var camera = eye.Add<Camera>(camera => (camera.Target, camera.FieldOfView, camera.Far) = (picture, 75, Reach * 5));
        foreach (var (x, z) in new[] { (-1, -1), (1, 1) })
        {
            eye.Transform.Position = new Vector3(x * Reach, Reach * 0.6f, z * Reach);
            eye.Transform.LookAt(Vector3.Zero);
            camera.Render();
        }
        eye.Destroy();
    }
}
