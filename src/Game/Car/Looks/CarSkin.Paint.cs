using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// Paint, body picture, two vinyls, glass and rims.
public sealed partial class CarSkin
{
    private CarMaterialSet materials = new();
    private int latestPaint;
    private bool isPainted;
    private bool hasGuest;

    /// <summary>Small pictures and plain shapes, for cars that others drive. A quality chosen for this run counts more than what is stored.</summary>
    private bool IsPlainBySettings => IsRemote && !hasGuest && (Quality.IsFixed ? Quality.Detail == 0 : Store.Main.GetBool(SettingKeys.SimplifiedCars));

    /// <summary>The player gets in beside its driver, or watches a race from the driver's seat: from now on this car is as fine as his own.</summary>
    public void ShowAsFineAsOwn()
    {
        var isPlain = IsPlainBySettings;
        hasGuest = true;
        if (isPlain) SetSkin(useAsync: true, redrawVinyls: true).ByItself("A car for its guest");
    }

    /// <summary>Paints the car as it looks now. Of several calls that run at once, the last one counts.</summary>
    public async Task DrawVinyls(bool useAsync)
    {
        var number = ++latestPaint;
        var look = Look;
        if (useAsync)
            await Task.WhenAll(look.Pictures.SelectMany(static picture => new[] { picture, picture + CarMaterialsDrawer.GlossEnd })
                .Select(AssetsLoader.LoadAssetAsync<Texture>));
        if (number != latestPaint || IsDestroyed) return;
        CarSpawner.MaterialsDrawingProvider.PaintCarMaterials(materials, look, IsPlainBySettings);
        isPainted = true;
    }
}
