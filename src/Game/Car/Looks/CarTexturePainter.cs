namespace Orvo.Game.Car.Looks;

/// <summary>A picture to lay over a body, and its tint. One that counts as paint gives its shape alone and takes the tint's colour.</summary>
public readonly record struct Overlay(Texture? Picture, Color Color, bool IsPaint = false);

/// <summary>
/// Bakes paint, body texture and two vinyls into a picture of a car's colours, and another one of its gloss, on the graphics card. A bake sets and draws
/// at once, so that cars painted at the same time never mix their colours.
/// </summary>
public static class CarTexturePainter
{
    private const int Detailed = 1024, Plain = 128;

    private static readonly Material AlbedoPainter = new("Hidden/CarAlbedoPainter");
    private static readonly Material MetallicSmoothnessPainter = new("Hidden/CarMetallicSmoothnessPainter");

    /// <summary>The target itself if it has the right size, else a new one; the old one gives its memory back.</summary>
    public static RenderTexture VerifyTextureResolution(RenderTexture? target, bool isDetailed, bool halfRes)
    {
        var side = (isDetailed ? Detailed : Plain) / (halfRes ? 2 : 1);
        if (target?.Width == side) return target;
        target?.Release();
        return Create(side);
    }

    /// <summary>Bakes the colours of a body or of rims.</summary>
    /// <param name="constantElements">What keeps its colours under any paint; it lies over all the rest.</param>
    public static RenderTexture RenderAlbedoTexture(RenderTexture? target, bool halfRes, Color baseColor, Texture? constantElements, Overlay texture,
        Overlay one, Overlay two)
    {
        target = VerifyTextureResolution(target, texture.Picture is not null || one.Picture is not null || two.Picture is not null, halfRes);
        AlbedoPainter.Set("_BaseColor", baseColor).Set("_ConstantElementsTex", constantElements)
            .Set("_Texture", texture.Picture).Set("_TextureColor", texture.Color)
            .Set("_VinylOne", one.Picture).Set("_VinylOneColor", one.Color).Set("_VinylOneIsPaint", one.IsPaint ? 1 : 0)
            .Set("_VinylTwo", two.Picture).Set("_VinylTwoColor", two.Color).Set("_VinylTwoIsPaint", two.IsPaint ? 1 : 0);
        target.Paint(AlbedoPainter);
        return target;
    }

    /// <summary>Bakes how metallic and how smooth a body is.</summary>
    /// <param name="constantMask">Black where no paint comes: there <paramref name="constantMetallicSmoothness"/> stays.</param>
    /// <param name="glossOne">The first vinyl's own gloss; one pixel stands for none.</param>
    public static RenderTexture RenderMetallicSmoothnessTexture(RenderTexture? target, bool halfRes, Texture? constantMask,
        Texture? constantMetallicSmoothness, Overlay one, Texture? glossOne, Overlay two, Texture? glossTwo)
    {
        target = VerifyTextureResolution(target, HasGloss(one, glossOne) || HasGloss(two, glossTwo), halfRes);
        MetallicSmoothnessPainter.Set("_ConstantMask", constantMask).Set("_ConstantMetallicSmoothness", constantMetallicSmoothness)
            .Set("_VinylOneAT", one.Picture).Set("_VinylOneMS", glossOne).Set("_VinylOneIsPaint", one.IsPaint ? 1 : 0)
            .Set("_VinylTwoAT", two.Picture).Set("_VinylTwoMS", glossTwo).Set("_VinylTwoIsPaint", two.IsPaint ? 1 : 0);
        target.Paint(MetallicSmoothnessPainter);
        return target;
    }

    private static bool HasGloss(Overlay vinyl, Texture? gloss) => !vinyl.IsPaint && gloss is { Width: > 1 };

    private static RenderTexture Create(int side) => new(side, side, hasDepth: false) { Name = "Car paint" };
}
