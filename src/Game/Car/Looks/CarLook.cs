using Orvo.Contract;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// How a car looks: its model, what is fitted to it and what is painted on it. It is a value: to try something on, copy the look
/// <c>with</c> the change. Cars with equal looks cannot be told apart. <see cref="CarSkin.Wear"/> shows a look.
/// </summary>
/// <param name="Model">Every look is of a model that the game has.</param>
public sealed partial record CarLook(string Model)
{
    // How many there are of each: a kind is a number below this.
    private const int GlassKinds = 4, LightKinds = 3, SmokeKinds = 3, TyreKinds = 4, RimSteps = 4;

    private static int PaintKinds => CarPaintManager.Instance.GetConfigsCount();

    public FittedParts Parts { get; init; } = FittedParts.Stock;

    /// <summary>The cell of a textured accessory's atlas.</summary>
    public int AccessoryPicture { get; init; }

    public Coat Paint { get; init; }

    /// <summary>The picture on the whole body; the vinyls lie over it.</summary>
    public Decal Texture { get; init; } = Decal.None;
    public Decal FirstVinyl { get; init; } = Decal.None;
    public Decal SecondVinyl { get; init; } = Decal.None;

    /// <summary>Kind 0 is nearly clear, 3 nearly black.</summary>
    public Coat Glass { get; init; }

    /// <summary>Kind 0 is no neon, 1 has the colour, 2 runs through all colours.</summary>
    public Coat Neon { get; init; }

    /// <summary>The smoke of the tyres: kind 0 has the colour of the ground, 1 and 2 are as for the neon.</summary>
    public Coat Smoke { get; init; }

    public AxleWheels Front { get; init; }
    public AxleWheels Rear { get; init; }

    /// <summary>How far the front wheels' steering axis leans, in degrees and not as a share; 0 is upright.</summary>
    public float Castor { get; init; }

    /// <summary>Stored and sent with the rest, but no spring uses it.</summary>
    public float Stiffness { get; init; }

    /// <summary>The driven wheels.</summary>
    public WheelType Drive { get; init; } = WheelType.RWD;
    public string Plate { get; init; } = "";

    /// <summary>The paths of the pictures on the body, the lowest first.</summary>
    public IEnumerable<string> Pictures =>
        new[] { Texture, FirstVinyl, SecondVinyl }.Select(static decal => decal.Picture).Where(static path => path.Length > 0);

    public CarConfig Config => CarSpawner.ReadCarConfig(Model) ?? throw new ArgumentException($"There is no car \"{Model}\".");

    /// <summary>A car as it left the works.</summary>
    public static CarLook Stock(string model)
    {
        var look = new CarLook(model);
        var config = look.Config;
        var wheels = new AxleWheels
        {
            Paint = new Coat(new Color(0.62f, 0.64f, 0.67f), (int)PaintType.Metallic),
            Tyres = config.stockTires,
            Radius = config.stockRimsRadius,
            Height = config.wheelsHeightLimits.Percentage,
            Width = config.wheelsWidthLimits.Percentage,
        };
        return look with
        {
            Paint = new Coat(config.DefaultBodyColor),
            Glass = new Coat(new Color(0.03f, 0.035f, 0.04f), 1),
            Smoke = new Coat(Color.White),
            Front = wheels with
            {
                Stance = new Stance(config.frontOffsetRange.Percentage, config.frontHeightRange.Percentage, config.frontCamberRange.Percentage),
            },
            Rear = wheels with
            {
                Stance = new Stance(config.rearOffsetRange.Percentage, config.rearHeightRange.Percentage, config.rearCamberRange.Percentage),
            },
            // Here the settings hold the angle itself, and not a share.
            Castor = config.castorAngles.Percentage,
            Drive = config.wheelsType,
            Plate = "ORVO 01",
        };
    }

    /// <summary>The kind that was read, or the usual one if there is no such kind: builders rely on that.</summary>
    private static int Known(int? kind, int count, int usual = 0) => kind >= 0 && kind < count ? kind.Value : usual;
}

/// <summary>A colour, and the kind of paint, film, light or smoke that has it.</summary>
public readonly record struct Coat(Color Color, int Kind = 0);

/// <summary>A picture on the body, by its path; none when empty.</summary>
/// <param name="IsPaint">It shines as the paint below it.</param>
public readonly record struct Decal(string Picture, Color Color, bool IsPaint = true)
{
    public static readonly Decal None = new("", Color.White);
}

/// <summary>The wheels of one axle.</summary>
public readonly record struct AxleWheels
{
    public Rim Rim { get; init; }
    public Coat Paint { get; init; }

    /// <summary>0 Common, 1 Razvarki, 2 Offroad, 3 Bigfoot.</summary>
    public int Tyres { get; init; }

    /// <summary>The lettering on the tyres; 0 is none.</summary>
    public int Label { get; init; }
    public Color LabelColor { get; init; }

    /// <summary>Size step 0 to 3: how large the rim is within the tyre. The largest has 0.</summary>
    public int Radius { get; init; }

    /// <summary>Shares, 0 to 1, of what the model allows.</summary>
    public float Height { get; init; }
    public float Width { get; init; }
    public Stance Stance { get; init; }
}

/// <summary>How far out an axle's wheels stand, how high the body is above them, and how they lean: shares, 0 to 1, of the model's ranges.</summary>
public readonly record struct Stance(float Offset, float Height, float Camber);
