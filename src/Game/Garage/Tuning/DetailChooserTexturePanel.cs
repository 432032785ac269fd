using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>
/// The pictures that an accessory of the player's can wear. The car shows one while he looks at it; it stays when he applies it. This computer keeps
/// the choice, and it costs nothing.
/// </summary>
public sealed class DetailChooserTexturePanel : Component
{
    private const float PictureSize = 62;

    private readonly List<Toggle> pictures = [];
    private ToggleGroup _textureVisualizer = null!;
    private Button _apply = null!;
    private CarSkin? car;
    /// <summary>The number of the accessory.</summary>
    private int _detail;
    /// <summary>The number of the picture that it shows now.</summary>
    private int _selectedDetail;

    private static CarPaintManager Paints => CarPaintManager.Instance;

    private string Name => CarPaintManager.AccessoryName(_detail);

    private int Installed => Paints.GetInstalledTexture(car!.CarID, TunningType.acsry, Name);

    public static DetailChooserTexturePanel Make()
    {
        var column = Column(14, name: "Textures").Hidden();
        var made = column.Object.Add<DetailChooserTexturePanel>();
        column.Holds(
            Text(size: Theme.Small, color: Theme.Muted).Says("accessoryPicture"),
            made._textureVisualizer = Wrap(6, name: "Pictures").OneOf(made.Preview),
            made._apply = MainButton(" ", made.Apply, "applyTexture").Says("install"));
        return made;
    }

    /// <summary>Offers the pictures of an accessory, if the car wears it and it has any.</summary>
    public void Setup(CarSkin shown, int accessory, bool isWorn)
    {
        var isOffered = isWorn && Paints.IsDetailTexturePainted(TunningType.acsry, CarPaintManager.AccessoryName(accessory));
        if (isOffered && Object.Active && (car, _detail) == (shown, accessory)) return;
        Object.Active = false;
        (car, _detail) = (shown, accessory);
        if (!isOffered) return;
        foreach (var old in pictures) old.Object.Destroy();
        pictures.Clear();
        foreach (var picture in Assets.LoadAll<Sprite>("Textures/PaintAtlases/" + Paints.GetAtlasForTexturePainted(TunningType.acsry, Name)))
            pictures.Add(ChoiceCard(name: $"Texture {pictures.Count}", padding: 4).Size(PictureSize, PictureSize).Holds(Picture(picture, PictureSize - 8, PictureSize - 8)));
        _textureVisualizer.Holds([.. pictures]);
        _textureVisualizer.SetSilently(_selectedDetail = Installed);
        _apply.Object.Active = false;
        Object.Active = true;
    }

    // What was only looked at does not stay on the car.
    protected override void OnDisabled()
    {
        if (car.Alive() is { } shown && shown.SelectedAccessory == _detail && _selectedDetail != Installed) Show(Installed);
        car = null;
    }

    private void Preview(int texture)
    {
        if (texture < 0 || texture == _selectedDetail) return;
        Show(texture);
        _apply.Object.Active = texture != Installed;
    }

    private void Apply()
    {
        Paints.InstallTexture(car!.CarID, TunningType.acsry, Name, _selectedDetail);
        _apply.Object.Active = false;
        SoundManager.instance?.PlayClip(SoundManager.instance.installTuning);
    }

    private void Show(int texture)
    {
        _selectedDetail = texture;
        car!.Wear(car.Look with { AccessoryPicture = texture });
    }
}
