namespace Orvo.Game.Car.Looks;

/// <summary>How a car is painted. Pictures are named by their paths: "vinils/NAME/NAME_1"; an unknown one counts as none.</summary>
public sealed record CarPaint
{
    public Color Body { get; init; } = Color.White;
    public int BodyType { get; init; }
    public string? Texture { get; init; }
    public Color TextureColor { get; init; } = Color.White;
    public string? VinylOne { get; init; }
    public Color VinylOneColor { get; init; } = Color.White;
    public bool VinylOneIsPaint { get; init; }
    public string? VinylTwo { get; init; }
    public Color VinylTwoColor { get; init; } = Color.White;
    public bool VinylTwoIsPaint { get; init; }
    public Color FrontRims { get; init; } = Color.White;
    public int FrontRimsType { get; init; }
    public Color RearRims { get; init; } = Color.White;
    public int RearRimsType { get; init; }
    public Rims Rims { get; init; }
    public Color Windows { get; init; } = Color.Black;

    /// <summary>0 is nearly clear, 3 nearly black.</summary>
    public int WindowsTint { get; init; } = 1;
}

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

public interface ICarMaterialsDrawingProvider
{
    /// <summary>Paints a car anew. All of it happens at once, on the graphics card.</summary>
    void PaintCarMaterials(CarMaterialSet car, CarPaint paint, bool useLowResolution = false);
}

/// <summary>Bakes a car's colours and sets up its four materials.</summary>
public sealed class CarMaterialsDrawer : ICarMaterialsDrawingProvider
{
    /// <summary>A vinyl's own gloss stands beside it under this name.</summary>
    public const string GlossEnd = "_MS";

    private const string Folder = "CarPainting/Textures/";
    private static readonly float[] WindowAlphas = [0.1f, 0.4f, 0.7f, 0.9f];

    public void PaintCarMaterials(CarMaterialSet car, CarPaint paint, bool useLowResolution = false)
    {
        var texture = new Overlay(Find(paint.Texture), paint.TextureColor);
        var (one, glossOne) = Vinyl(paint.VinylOne, paint.VinylOneColor, paint.VinylOneIsPaint);
        var (two, glossTwo) = Vinyl(paint.VinylTwo, paint.VinylTwoColor, paint.VinylTwoIsPaint);
        car.BodyAlbedo = CarTexturePainter.RenderAlbedoTexture(car.BodyAlbedo, useLowResolution, paint.Body, Constant("BodyConstantAlbedo"), texture, one, two);
        car.BodyMetallicSmoothness = CarTexturePainter.RenderMetallicSmoothnessTexture(
            car.BodyMetallicSmoothness, useLowResolution, Constant("BodyPaintMask"), Constant("BodyConstantMetallic"), one, glossOne, two, glossTwo);
        SetupMaterial(car.Body, paint.BodyType, car.BodyAlbedo, car.BodyMetallicSmoothness, Constant("BodyPaintMask"));
        car.RimsFrontAlbedo = PaintRims(car.FrontRims, car.RimsFrontAlbedo, paint.FrontRims, paint.FrontRimsType, paint.Rims.Front, useLowResolution);
        car.RimsRearAlbedo = PaintRims(car.RearRims, car.RimsRearAlbedo, paint.RearRims, paint.RearRimsType, paint.Rims.Rear, useLowResolution);
        car.Windows.Set("_Color",
            paint.Windows.WithAlpha(paint.WindowsTint >= 0 && paint.WindowsTint < WindowAlphas.Length ? WindowAlphas[paint.WindowsTint] : 0.45f));
    }

    private static RenderTexture PaintRims(Material material, RenderTexture? albedo, Color color, int type, Rim rim, bool useLowResolution)
    {
        albedo = CarTexturePainter.RenderAlbedoTexture(albedo, useLowResolution, color, Constant("RimsConstantAlbedo"), default, default, default);
        SetupMaterial(material, type, albedo, Constant("RimsConstantMetallic"), Constant("RimsPaintMask"));
        if (RimsTextureManager.Instance?.TryGetTexture(rim.Group, rim.Id, out var own) != true) return albedo;
        material.ChangeShader("Custom/DiskDecals");
        if (own is not null) material.Set("_MainTex", own);
        return albedo;
    }

    // A type that another player invented is gloss.
    private static void SetupMaterial(Material material, int type, Texture albedo, Texture? metallic, Texture? mask)
    {
        if ((CarPaintManager.Instance.GetConfig(type) ?? CarPaintManager.Instance.GetConfig(0))?.materialTemplate is not { } template) return;
        material.ChangeShader(template.Shader);
        material.CopyFrom(template);
        material.Set("_Color", Color.White).Set("_MainTex", albedo).Set("_MetallicGlossMap", metallic).Set("_PaintableMaskTex", mask);
    }

    // With a gloss of its own a vinyl is a sticker and no paint.
    private static (Overlay Vinyl, Texture? Gloss) Vinyl(string? name, Color color, bool isPaint)
    {
        var gloss = string.IsNullOrEmpty(name) ? null : Find(name + GlossEnd);
        return (new Overlay(Find(name), color, isPaint && gloss is null), gloss ?? Constant("DefaultVinylMetallicSmoothness"));
    }

    private static Texture? Find(string? path) => string.IsNullOrEmpty(path) ? null : AssetsLoader.LoadAsset<Texture>(path);

    private static Texture? Constant(string name) => AssetsLoader.LoadAsset<Texture>(Folder + name);
}
