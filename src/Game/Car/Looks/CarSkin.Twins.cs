namespace Orvo.Game.Car.Looks;

// A car in the garage is drawn again for its shadow and for the floor's mirror. These twins are simple ones in the same paint.
public sealed partial class CarSkin
{
    private bool sharesPaint;

    /// <summary>A part, the wheels or the whole body were exchanged.</summary>
    public event Action? PartsChanged;

    /// <summary>The wheels now stand further out, deeper or at another angle.</summary>
    public event Action? StanceChanged;

    /// <summary>Loads in the background what the chosen car is built of, in full and simple, so that building it then takes only a moment.</summary>
    public Task Prepare()
    {
        var (config, look) = (CarConfig, Look);
        return Task.Run(() =>
        {
            foreach (var useLOD in new[] { false, true })
            {
                AssetsLoader.LoadAsset<TuningPart>(useLOD ? config.BasePartsPathLOD : config.BasePartsPath);
                CarSpawner.LoadAllTuningParts(config, look.Parts, useLOD);
            }
            foreach (var picture in look.Pictures)
            {
                AssetsLoader.LoadAsset<Texture>(picture);
                AssetsLoader.LoadAsset<Texture>(picture + CarMaterialsDrawer.GlossEnd);
            }
        });
    }

    /// <summary>Builds a simple twin of this car. The twin shares this car's paint.</summary>
    public CarSkin AddTwin(SceneObject parent)
    {
        var twin = new SceneObject(Object.Name + " twin", parent).Add<CarSkin>();
        (twin.IsSimple, twin.HasShade, twin.sharesPaint, twin.isPainted) = (true, false, true, true);
        twin.materials = materials;
        twin.Choose(Look);
        twin.SetSkin(useAsync: false, redrawVinyls: false).GetAwaiter().GetResult();
        return twin;
    }
}
