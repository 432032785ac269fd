using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// Paint, body picture, two vinyls, glass and rims.
public sealed partial class CarSkin
{
    private CarMaterialSet materials = new();
    private int paintWish;
    private bool isPainted;

    /// <summary>Small pictures, for cars that others drive.</summary>
    private bool IsSimplified => IsRemote && Store.Main.GetBool(SettingKeys.SimplifiedCars);

    /// <summary>Paints the car as it is chosen now. Of several wishes that run at once the last one counts.</summary>
    public async Task DrawVinyls(bool useAsync)
    {
        var mine = ++paintWish;
        var paint = ChosenPaint();
        if (useAsync)
        {
            foreach (var picture in new[] { paint.Texture, paint.VinylOne, paint.VinylTwo })
            {
                await AssetsLoader.LoadAssetAsync<Texture>(picture);
                await AssetsLoader.LoadAssetAsync<Texture>(string.IsNullOrEmpty(picture) ? null : picture + CarMaterialsDrawer.GlossEnd);
            }
        }
        if (mine != paintWish || IsDestroyed) return;
        CarSpawner.MaterialsDrawingProvider.PaintCarMaterials(materials, paint, IsSimplified);
        isPainted = true;
    }

    private CarPaint ChosenPaint() => new()
    {
        Body = BodyC,
        BodyType = BodyPaintType,
        Texture = SelectedTexture,
        TextureColor = TextureC,
        VinylOne = SelectedV1,
        VinylOneColor = V1C,
        VinylOneIsPaint = VinylOneIsPaint,
        VinylTwo = SelectedV2,
        VinylTwoColor = V2C,
        VinylTwoIsPaint = VinylTwoIsPaint,
        FrontRims = RimsFrontColor,
        FrontRimsType = RimsFrontPaintType,
        RearRims = RimsRearColor,
        RearRimsType = RimsRearPaintType,
        Rims = new Rims(new Rim(SelectedFrontRimsGroup, SelectedFrontRims), new Rim(SelectedRearRimsGroup, SelectedRearRims)),
        Windows = WinC,
        WindowsTint = SelectedTint,
    };
}
