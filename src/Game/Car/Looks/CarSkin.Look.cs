using Orvo.Contract;

namespace Orvo.Game.Car.Looks;

// The look that the car wears, and what others ask about it.
public sealed partial class CarSkin
{
    private const int Accessory = 0;
    private const int RainbowColors = 20;
    private const double SecondsPerColor = 0.4;

    /// <summary>How the car looks, or will look once it is built.</summary>
    public CarLook Look { get; private set; } = new("");

    /// <summary>The model.</summary>
    public string CarName => Look.Model;
    public CarConfig CarConfig { get; private set; } = new();

    /// <summary>The driven wheels.</summary>
    public WheelType WheelType => Look.Drive;

    public int SelectedAccessory => Look.Parts.Accessory;
    public int SelectedBodyKit => Look.Parts.Kit;
    public int SelectedRoof => Look.Parts.Roof;

    /// <summary>How many places hold something else than the stock part.</summary>
    public int TuningCount => Look.Parts.Count(static part => part != 0);

    public bool IsNoRoof => CarConfig.RoofOf(Look.Parts).noRoof;

    /// <summary>With its kit, the camera stays where it is when the owner shows the car at a car meet.</summary>
    public bool DisableCongregationCamera => SelectedBodyKit > 0 && CarConfig.RoofOf(Look.Parts).disableCongregationCamera;

    /// <summary>The colour of the tyres' smoke at this moment; none for that of the ground.</summary>
    public Color? SmokeColor => Look.Smoke.Kind switch
    {
        1 => Look.Smoke.Color,
        2 => Color.FromHsv(1 - (int)(Clock.Time / SecondsPerColor) % RainbowColors / (float)RainbowColors, 1, 1),
        _ => null,
    };

    /// <summary>Takes a look over for the next build. Nothing changes yet.</summary>
    public void Choose(CarLook look)
    {
        if (look.Model != Look.Model) CarConfig = look.Config;
        Look = look;
        if (CarController is { } car) car.WheelTypeChoice = look.Drive;
    }

    /// <summary>Shows a look at once. Only what differs is made anew.</summary>
    public void Wear(CarLook look)
    {
        var old = Look;
        Choose(look);
        if (body is null || look == old) return;
        if (PaintOf(look) != PaintOf(old)) DrawVinyls(useAsync: false).GetAwaiter().GetResult();
        // A kit stands for all other parts, and in a merged car, which is one with a far twin, parts cannot be told apart.
        var isOnePiece = look.Parts.Kit > 0 || old.Parts.Kit > 0 || HasFarTwin;
        if (look.Model != old.Model || isOnePiece && look.Parts.With(Accessory, 0) != old.Parts.With(Accessory, 0))
        {
            SetSkin(useAsync: false, redrawVinyls: false).GetAwaiter().GetResult();
            return;
        }
        if (look.Parts != old.Parts) Exchange(old.Parts);
        if (look.AccessoryPicture != old.AccessoryPicture) ShowAccessoryPicture();
        if (WheelsOf(look) != WheelsOf(old)) SetDiscsAndTires();
        else if ((look.Front, look.Rear, look.Castor) != (old.Front, old.Rear, old.Castor)) InitWheels();
        if (look.Neon != old.Neon)
        {
            UpdateProjector();
            UpdateRealtimeLightsState();
        }
        if (look.Plate != old.Plate)
            foreach (var plate in plates) plate.Text = look.Plate;
    }

    /// <summary>What the paint shows of a look.</summary>
    private static (Coat, Decal, Decal, Decal, Coat, Coat, Rim, Coat, Rim) PaintOf(CarLook look) => (look.Paint, look.Texture, look.FirstVinyl,
        look.SecondVinyl, look.Glass, look.Front.Paint, look.Front.Rim, look.Rear.Paint, look.Rear.Rim);

    /// <summary>What the wheels are built of. Height and width are left out, since finished wheels can be stretched.</summary>
    private static ((Rim, int, int, int) Front, (Rim, int, int, int) Rear) WheelsOf(CarLook look)
    {
        return (Of(look.Front), Of(look.Rear));

        static (Rim, int, int, int) Of(AxleWheels axle) => (axle.Rim, axle.Tyres, axle.Label, axle.Radius);
    }
}
