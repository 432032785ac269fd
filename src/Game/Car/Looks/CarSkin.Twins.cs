namespace Orvo.Game.Car.Looks;

// A car in the garage is drawn again for its shadow and for the floor's mirror. These twins are simple ones in the same paint.
public sealed partial class CarSkin
{
    private bool sharesPaint;

    /// <summary>A part, the wheels or the whole body were exchanged.</summary>
    public event Action? PartsChanged;

    /// <summary>The wheels stand in another way.</summary>
    public event Action? StanceChanged;

    /// <summary>Loads beside the game what the chosen car is built of, in full and simple, so that building it takes but a moment.</summary>
    public Task Prepare()
    {
        var (config, parts) = (CarConfig, selectedParts.ToArray());
        var pictures = new[] { SelectedTexture, SelectedV1, SelectedV2 };
        return Task.Run(() =>
        {
            foreach (var useLOD in new[] { false, true })
            {
                AssetsLoader.LoadAsset<TuningPart>(useLOD ? config.BasePartsPathLOD : config.BasePartsPath);
                CarSpawner.LoadAllTuningParts(config, parts, useLOD);
            }
            foreach (var picture in pictures.Where(static picture => picture.Length > 0))
            {
                AssetsLoader.LoadAsset<Texture>(picture);
                AssetsLoader.LoadAsset<Texture>(picture + CarMaterialsDrawer.GlossEnd);
            }
        });
    }

    /// <summary>Builds a simple twin of this car. Its paint is this car's own; parts it takes over with <see cref="TakeAfter"/>.</summary>
    public CarSkin AddTwin(SceneObject parent)
    {
        var twin = new SceneObject(Object.Name + " twin", parent).Add<CarSkin>();
        (twin.IsSimple, twin.HasShade, twin.sharesPaint, twin.isPainted) = (true, false, true, true);
        twin.materials = materials;
        twin.TakeAfter(this);
        twin.SetSkin(useAsync: false, redrawVinyls: false).GetAwaiter().GetResult();
        return twin;
    }

    /// <summary>Chooses what another car of the same model wears. Nothing is built yet.</summary>
    public void TakeAfter(CarSkin other)
    {
        (CarConfig, CarName, CarID) = (other.CarConfig, other.CarName, other.CarID);
        SetTuningInfoFromCustomProps(other.GetCustomProps());
    }
}
