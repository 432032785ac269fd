using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// Paint, body picture, two vinyls, glass and rims.
public sealed partial class CarSkin
{
    /// <summary>Places of the lists in the catalogue of general tuning.</summary>
    private const int BodyTextures = 1, Vinyls = 2;

    private CarMaterialSet materials = new();
    private int paintWish;
    private bool isPainted;

    /// <summary>Small pictures, for cars that others drive.</summary>
    private bool IsSimplified => IsRemote && Store.Main.GetBool("useSimplifiedCars");

    /// <summary>The path of a picture by the name of its item, "Any_vnl_3_15"; none for no name.</summary>
    /// <param name="type">0 for a vinyl, anything else for a body texture.</param>
    public static string GetVinylOrTexturePath(int type, string? detailName)
    {
        if (string.IsNullOrEmpty(detailName)) return "";
        var fields = detailName.Split('_');
        var list = type == 0 ? Vinyls : BodyTextures;
        if (fields.Length > 3 && int.TryParse(fields[2], out var group) && int.TryParse(fields[3], out var number)
            && OrvoDatabase.Instance.generalTuning[list].groups.ElementAtOrDefault(group) is { } found && found.items.ElementAtOrDefault(number) is { } item)
            return PathOf(list, found, item);
        Log.Info("Get VinilPath exception");
        return "";
    }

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

    private static string PathOf(int list, OrvoDatabase.GeneralTuningGroup group, OrvoDatabase.TuningItem item) =>
        $"{(list == Vinyls ? "vinils" : "textures")}/{group.groupName}/{group.groupName}_{item.itemName}";

    /// <summary>Whether a path that somebody sent is one of the game's own pictures; only those are ever loaded.</summary>
    private static bool IsInCatalogue(string path, int list) =>
        OrvoDatabase.Instance.generalTuning[list].groups.Any(group => path.StartsWith(list == Vinyls ? "vinils/" : "textures/", StringComparison.Ordinal)
            && Array.Exists(group.items, item => PathOf(list, group, item) == path));
}
