namespace Orvo.Game.Car.Looks;

/// <summary>A car's own materials and the pictures baked for them. They are made once and painted again and again.</summary>
public sealed class CarMaterialSet : IDisposable
{
    public Material Body { get; } = new("Brenk/CarShaders/CarPaint") { Name = "Car body" };
    public Material FrontRims { get; } = new("Brenk/CarShaders/CarPaint") { Name = "Front rims" };
    public Material RearRims { get; } = new("Brenk/CarShaders/CarPaint") { Name = "Rear rims" };
    public Material Windows { get; } = new("Brenk/CarShaders/CarWindows") { Name = "Windows" };

    internal RenderTexture? BodyAlbedo, BodyMetallicSmoothness, RimsFrontAlbedo, RimsRearAlbedo;

    public void Dispose()
    {
        foreach (var baked in new[] { BodyAlbedo, BodyMetallicSmoothness, RimsFrontAlbedo, RimsRearAlbedo }) baked?.Dispose();
    }
}

/// <summary>Bakes a car's colours and sets up its four materials.</summary>
public sealed class CarMaterialsDrawer
{
    /// <summary>A vinyl's own gloss has the vinyl's path with this ending.</summary>
    public const string GlossEnd = "_MS";

    private const string Folder = "CarPainting/Textures/";
    /// <summary>By the kind of film on the glass.</summary>
    private static readonly float[] WindowAlphas = [0.1f, 0.4f, 0.7f, 0.9f];

    /// <summary>Paints a car anew. All of it happens at once, on the graphics card.</summary>
    public void PaintCarMaterials(CarMaterialSet car, CarLook look, bool useLowResolution = false)
    {
        var texture = new Overlay(Find(look.Texture.Picture), look.Texture.Color);
        var (one, glossOne) = Vinyl(look.FirstVinyl);
        var (two, glossTwo) = Vinyl(look.SecondVinyl);
        car.BodyAlbedo = CarTexturePainter.RenderAlbedoTexture(
            car.BodyAlbedo, useLowResolution, look.Paint.Color, Constant("BodyConstantAlbedo"), texture, one, two);
        car.BodyMetallicSmoothness = CarTexturePainter.RenderMetallicSmoothnessTexture(
            car.BodyMetallicSmoothness, useLowResolution, Constant("BodyPaintMask"), Constant("BodyConstantMetallic"), one, glossOne, two, glossTwo);
        SetupMaterial(car.Body, look.Paint.Kind, car.BodyAlbedo, car.BodyMetallicSmoothness, Constant("BodyPaintMask"));
        car.RimsFrontAlbedo = PaintRims(car.FrontRims, car.RimsFrontAlbedo, look.Front, useLowResolution);
        car.RimsRearAlbedo = PaintRims(car.RearRims, car.RimsRearAlbedo, look.Rear, useLowResolution);
        car.Windows.Set("_Color", look.Glass.Color.WithAlpha(WindowAlphas[look.Glass.Kind]));
    }

    private static RenderTexture PaintRims(Material material, RenderTexture? albedo, AxleWheels wheels, bool useLowResolution)
    {
        albedo = CarTexturePainter.RenderAlbedoTexture(albedo, useLowResolution, wheels.Paint.Color, Constant("RimsConstantAlbedo"), default, default, default);
        SetupMaterial(material, wheels.Paint.Kind, albedo, Constant("RimsConstantMetallic"), Constant("RimsPaintMask"));
        // Some rims show a picture of their own in place of the player's paint.
        if (!RimsTextureManager.Instance.TryGetTexture(wheels.Rim.Group, wheels.Rim.Id, out var own)) return albedo;
        material.ChangeShader("Custom/DiskDecals");
        if (own is not null) material.Set("_MainTex", own);
        return albedo;
    }

    private static void SetupMaterial(Material material, int type, Texture albedo, Texture? metallic, Texture? mask)
    {
        if (CarPaintManager.Instance.GetConfig(type)?.materialTemplate is not { } template) return;
        material.ChangeShader(template.Shader);
        material.CopyFrom(template);
        material.Set("_Color", Color.White).Set("_MainTex", albedo).Set("_MetallicGlossMap", metallic).Set("_PaintableMaskTex", mask);
    }

    // With a gloss of its own a vinyl is a sticker and no paint.
    private static (Overlay Vinyl, Texture? Gloss) Vinyl(Decal vinyl)
    {
        var gloss = vinyl.Picture.Length == 0 ? null : Find(vinyl.Picture + GlossEnd);
        return (new Overlay(Find(vinyl.Picture), vinyl.Color, vinyl.IsPaint && gloss is null), gloss ?? Constant("DefaultVinylMetallicSmoothness"));
    }

    /// <summary>Whether a picture has colours of its own, and is no shape that the player gives one colour. Only the former bring a gloss.</summary>
    internal static bool HasColors(string picture) => Find(picture + GlossEnd) is not null;

    private static Texture? Find(string path) => path.Length == 0 ? null : AssetsLoader.LoadAsset<Texture>(path);

    private static Texture? Constant(string name) => AssetsLoader.LoadAsset<Texture>(Folder + name);
}
