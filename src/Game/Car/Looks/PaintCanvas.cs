namespace Orvo.Game.Car.Looks;

/// <summary>
/// Another way to a car's paint than <see cref="CarMaterialsDrawer"/>, by which the game paints: a small stage of plain surfaces and pictures, which
/// a camera of its own photographs into the car's texture. Nothing in the game uses it.
/// </summary>
public class PaintCanvas : Component
{
    private const int Full = 1024, Half = 512, Plain = 256;

    /// <summary>Out of everybody's way, and on a layer that nobody else sees.</summary>
    private static readonly Vector3 Away = new(0, -5000, 0);

    private static PaintCanvas? instance;

    private bool isInitialized;
    private Camera canvasCamera = null!;
    // The first vinyl lies above the second one, and so in the layer v2Render.
    private SpriteRenderer v1Render = null!, v2Render = null!, textureRender = null!;
    private Material bodyMaterial = null!, rimsMaterial = null!;

    public static PaintCanvas Instance => instance.Alive() ?? new SceneObject(nameof(PaintCanvas)).Add<PaintCanvas>();

    /// <summary>A texture for a car; in low resolution it is the smaller the less there is to show.</summary>
    public static RenderTexture GetNewAlbedoTexture(bool useLowResolution, string? selectedTexture, string? selectedV1, string? selectedV2)
    {
        var isPlain = string.IsNullOrEmpty(selectedTexture) && string.IsNullOrEmpty(selectedV1) && string.IsNullOrEmpty(selectedV2);
        var side = !useLowResolution ? Full : isPlain ? Plain : Half;
        return new RenderTexture(side, side, hasDepth: false) { Name = "Car paint" };
    }

    /// <summary>The first vinyl lies over the second, and each in its own colour.</summary>
    public RenderTexture DrawAlbedo(RenderTexture albedoTexture, string? selectedTexture, string? selectedV1, string? selectedV2,
        Color bodyC, Color rimC, Color textureC, Color v1C, Color v2C)
    {
        Init();
        Show(textureRender, selectedTexture, textureC);
        Show(v1Render, selectedV2, v2C);
        Show(v2Render, selectedV1, v1C);
        bodyMaterial.Set("_Color", bodyC);
        rimsMaterial.Set("_Color", rimC);
        canvasCamera.Target = albedoTexture;
        canvasCamera.Render();
        return albedoTexture;

        static void Show(SpriteRenderer layer, string? picture, Color color) => (layer.Sprite, layer.Tint) = (Assets.Load<Sprite>(picture), color);
    }

    protected override void OnWake()
    {
        if (instance.Alive() is not null)
        {
            Object.Destroy();
            return;
        }
        instance = this;
        Object.Survive();
    }

    // The body takes the whole picture, the rims its lower right corner.
    private void Init()
    {
        if (isInitialized) return;
        isInitialized = true;
        Transform.Position = Away;
        (bodyMaterial, rimsMaterial) = (new Material("Unlit/Color"), new Material("Unlit/Color"));
        canvasCamera = Place("Camera", -5).Add<Camera>(static camera =>
        {
            (camera.Orthographic, camera.HalfHeight, camera.Aspect) = (true, 0.5f, 1);
            (camera.Near, camera.Far) = (0.1f, 10);
            (camera.Mask, camera.Clear, camera.BackColor) = (1 << Layers.Hidden, ClearMode.Color, Color.Black);
            (camera.HasEffects, camera.HasShadows, camera.Enabled) = (false, false, false);
        });
        Surface("Body", 4, Vector2.Zero, 1, bodyMaterial);
        textureRender = Place("Texture", 3).Add<SpriteRenderer>();
        v1Render = Place("Lower vinyl", 2).Add<SpriteRenderer>();
        v2Render = Place("Upper vinyl", 1).Add<SpriteRenderer>();
        Surface("Rims", 0, new Vector2(0.45f, -0.45f), 0.1f, rimsMaterial);
        foreach (var layer in (ReadOnlySpan<SpriteRenderer>)[textureRender, v1Render, v2Render]) layer.PixelsPerMetre = Full;
    }

    private void Surface(string name, float depth, Vector2 middle, float side, Material material)
    {
        var surface = Place(name, depth);
        surface.Transform.LocalPosition = new Vector3(middle, depth);
        surface.Add<MeshRenderer>(quad => (quad.Mesh, quad.Material, quad.Shadows) = (Shapes.Quad(side, side), material, Shadows.Off));
    }

    private SceneObject Place(string name, float depth)
    {
        var thing = new SceneObject(name, Object) { Layer = Layers.Hidden };
        thing.Transform.LocalPosition = new Vector3(0, 0, depth);
        return thing;
    }
}
