using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// One car model: where its tuning points, wheels, lights, cameras and seats are, how far it may be adjusted, and where its parts' assets lie.
/// Written as JSON under "CarConfigs/" and the car's name; nobody changes it after it was read.
/// </summary>
public class CarConfig
{
    public enum SizeCar { Small, Normal, Big }

    public enum DashboardMode { Normal, Custom, Both }

    private static readonly JsonSerializerOptions Format = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    /// <summary>The parts are data assets; otherwise single parts are made from object templates.</summary>
    public bool IsTuningScriptableObjectsCreated;
    public string CarName = "";
    public Vector3Serializable DefaultBodyColor = new(1, 1, 1);
    public WheelType wheelsType = WheelType.FWD;
    /// <summary>The box round the whole car: its middle and its size.</summary>
    public TRS triggerTRS = new(new(0, 0.69f, 0), Quaternion.Identity, new(2.175116f, 1.293886f, 4.732029f));
    public TRS TPCameraAnchor = new(new(0, 0.7077968f, 0), Quaternion.Identity);
    public TRS DronCameraAnchor = new(new(2.4f, 1.55f, 4.2f), Maths.FromAngles(16, -144, 0));
    /// <summary>Where the car's neon light, or else its soft shadow, falls onto the ground. The skill of near misses takes its size for the car's.</summary>
    public TRS ProjectorTRS = new(default, Quaternion.Identity, new(2.175116f, 1.293886f, 4.732029f));

    /// <summary>One for each place of <see cref="FittedParts"/>. The first two are empty: accessories and kits have lists of their own.</summary>
    public List<TuningPointConfig> tuningPointConfigs = [];

    /// <summary>The first is the car without a kit. A kit's look is its first part.</summary>
    public List<TuningPointConfig> bodyKitConfigs = [];

    /// <summary>Poses and sizes of the wheels: front right, front left, rear right, rear left.</summary>
    public TRS?[] wheels = new TRS?[4];
    public RangeFloat wheelsWidthLimits = new(-0.3f, 0.3f, 0.5f);
    /// <summary>The kind of tyres that it leaves the works with.</summary>
    public int stockTires;
    /// <summary>The size step of its first rims.</summary>
    public int stockRimsRadius;
    public RangeFloat wheelsHeightLimits = new(-0.15f, 0.15f, 0.5f);
    public List<TRS> wheelsTuningPoints = [];

    /// <summary>One pose for each accessory.</summary>
    public List<TRS> accessoriesPoints = [];
    /// <summary>Where panels hang: left of the car (and as far to its right), over the roof, and over the bonnet.</summary>
    public List<TRS> uiElementsPoints = [];
    /// <summary>Where on the dashboard a cat may lie.</summary>
    public TRS CatTrs = new();
    public TRS FPCameraPoint = new();
    public TRS FrontCameraPoint = new();
    public TRS windowsTuningPoint = new();
    /// <summary>For tools, as are the mass and the downforce below: the game itself takes all three from <see cref="CarHandling"/>.</summary>
    public TRS centerOfMass = new();

    /// <summary>Kilograms.</summary>
    public int customMass;
    public float downForce = 25;
    /// <summary>Only stored, as are the two after it: nothing reads them.</summary>
    public SizeCar carSize = SizeCar.Normal;
    public List<LightConfig> lightConfigs = [];
    public TRS HeadlightsPosition = new();
    public Vector3Serializable HeadlightsColor = new(1, 1, 1);

    /// <summary>Only stored: nothing reads it.</summary>
    public bool useCalipersOnStokDisks = true;

    public DashboardMode dashboardMode = DashboardMode.Normal;
    /// <summary>Only stored: the needles that turn are those of the dashboard's own template.</summary>
    public DashboardArrowConfig?[] dashboardArrowConfigs = new DashboardArrowConfig?[4];
    public RangeFloat frontCamberRange = new(0, 20, 0);
    public RangeFloat frontOffsetRange = new(0, 0.1f, 0);
    public RangeFloat frontHeightRange = new(-0.1f, 0.1f, 0.15f);
    public RangeFloat rearCamberRange = new(0, 20, 0);
    public RangeFloat rearOffsetRange = new(0, 0.1f, 0);
    public RangeFloat rearHeightRange = new(-0.1f, 0.1f, 0.15f);
    /// <summary>In degrees. Unlike in all other ranges, <see cref="RangeFloat.Percentage"/> is no share here, but the model's own castor.</summary>
    public RangeFloat castorAngles = new(-0.5f, 0.5f, 0);
    public bool engineBehind;
    /// <summary>How a man sits at the wheel, if none of the <see cref="MaleDriverPositions"/> fits the car's parts. The same goes for women.</summary>
    public DriverPosition? DriverPosition = new();
    public List<DriverPosition> MaleDriverPositions = [];
    public List<DriverPosition> FemaleDriverPositions = [];
    public List<DriverPosition> PassengerPositions = [];
    public DriverPosition? FemaleDriverPosition = new();
    public List<DriverPosition> FemalePassengerPositions = [];
    public List<TRS> ExtremeExitPoints = [];

    /// <summary>Paths of the parts by tuning point and part; at the kits' point by kit.</summary>
    public string[][]? TuningPartsPaths;
    public string[][]? TuningPartsPathsLOD;
    /// <summary>By kit, as are those of the hull on which effects are drawn.</summary>
    public string[]? CollidersPaths;
    public string[]? vfxMeshesPaths;
    public string? EngineSoundPath;
    public string? InternalDashboardPath;
    public string? CustomDashboardPath;
    public string? BasePartsPath;
    public string? BasePartsPathLOD;

    /// <summary>What is shown while the car loads.</summary>
    public string? PlaceholderPath;

    [JsonConstructor]
    public CarConfig()
    {
    }

    public CarConfig(string carName) => CarName = carName ?? throw new ArgumentNullException(nameof(carName));

    /// <summary>From the road to the roof, and as wide as its rear; mirrors stand farther out.</summary>
    [JsonIgnore]
    public Bounds Outline
    {
        get
        {
            const float HalfTyre = 0.12f;
            Vector3 middle = triggerTRS.position, size = triggerTRS.scale;
            var side = wheels[2] is { } rear ? rear.position.x + HalfTyre : size.X / 2;
            return new Bounds(new Vector3(-side, 0, middle.Z - size.Z / 2), new Vector3(side, middle.Y + size.Y / 2, middle.Z + size.Z / 2));
        }
    }

    /// <summary>Where people can leave the car: the driver first, then the passengers, then further points.</summary>
    [JsonIgnore]
    public List<TRS> AllExitPoints
    {
        get
        {
            var points = new List<TRS>();
            if ((DriverPosition ?? MaleDriverPositions.FirstOrDefault() ?? FemaleDriverPositions.FirstOrDefault()) is { } driver)
                points.Add(driver.ExitOffsetTRS);
            points.AddRange(PassengerPositions.Select(passenger => passenger.ExitOffsetTRS));
            points.AddRange(ExtremeExitPoints);
            return points;
        }
    }

    /// <summary>The point of the car where this kind of tuning is seen; on the right, if it is on both sides.</summary>
    public Vector3 PointOf(TunningType kind)
    {
        var points = kind switch
        {
            TunningType.discs => wheelsTuningPoints,
            TunningType.gls => [windowsTuningPoint],
            TunningType.acsry => accessoriesPoints,
            TunningType.bKit => bodyKitConfigs.FirstOrDefault()?.labelsTRS,
            _ => PartPlace.Of(kind) is { } place ? tuningPointConfigs.ElementAtOrDefault(place.Point)?.labelsTRS : null,
        };
        return points is [var first, ..] ? first.position : triggerTRS.position;
    }

    /// <summary>Reads a configuration; a member that the text leaves out keeps its first value.</summary>
    public static CarConfig? Parse(string? json) => string.IsNullOrWhiteSpace(json) ? null : JsonSerializer.Deserialize<CarConfig>(json, Format);

    public string ToJson() => JsonSerializer.Serialize(this, Format);

    /// <summary>How many parts there are for a place of the car, the stock one among them.</summary>
    public int CountAt(int point) => point switch
    {
        0 => accessoriesPoints.Count,
        1 => Math.Min(bodyKitConfigs.Count, CollidersPaths?.Length ?? 0),
        _ => tuningPointConfigs[point].PartsCount,
    };

    /// <summary>What covers the cabin: a kit, or a roof of its own.</summary>
    public TuningPartConfig RoofOf(FittedParts fitted) =>
        fitted.Kit > 0 ? bodyKitConfigs[fitted.Kit].tuningPartConfigs[0] : tuningPointConfigs[FittedParts.RoofPlace].tuningPartConfigs[fitted.Roof];

    /// <summary>The light that the selected headlamps throw.</summary>
    public Color HeadlightsColorOf(FittedParts fitted) =>
        tuningPointConfigs.ElementAtOrDefault(CarSkin.HeadLights)?.tuningPartConfigs.ElementAtOrDefault(fitted[CarSkin.HeadLights])?.headlightsColor
            is { } own && fitted.Kit == 0 ? own : HeadlightsColor;

    /// <summary>Whether the real headlight may shine with the selected parts.</summary>
    public bool RealtimeLightAllowedByTuning(FittedParts fitted) => fitted.Kit > 0
        ? !bodyKitConfigs[fitted.Kit].tuningPartConfigs.Exists(static part => part.disableHeadlights)
        : !fitted.Skip(2).Where((part, place) => tuningPointConfigs[place + 2].tuningPartConfigs[part].disableHeadlights).Any();
}

/// <summary>A place of a car where one of several parts is fitted.</summary>
[method: JsonConstructor]
public class TuningPointConfig(string name = "")
{
    public string Name = name;

    /// <summary>Where the garage hangs its marker; the first one counts.</summary>
    public List<TRS> labelsTRS = [new()];
    public List<TuningPartConfig> tuningPartConfigs = [];

    [JsonIgnore] public int PartsCount => tuningPartConfigs.Count;

    /// <summary>The part of this index. A wrong index is reported, and becomes 0 for the caller too.</summary>
    public TuningPartConfig GetPartConfig(ref int index, Action? onWrongIndex = null)
    {
        if (index >= 0 && index < PartsCount) return tuningPartConfigs[index];
        onWrongIndex?.Invoke();
        Log.Error($"Requested index is out of bounds. \nTuningPoint Name: {Name}\nRequested index: {index},\nMax index: {PartsCount - 1}");
        index = 0;
        return tuningPartConfigs[0];
    }
}

/// <summary>
/// One part that can be fitted. The game reads what it says of roof, accessory, camera and headlamps. Pipes and plates count only for cars made of object
/// templates: all others have them from the part's own data. The rest is only stored.
/// </summary>
public class TuningPartConfig
{
    public bool isDirty;
    public string FullName = "";
    public TRS TRS = new();
    public List<TRS> exhaustControllersTRS = [];
    public List<TRS> platesTRS = [];
    public List<TRS> exhaustsTRS = [];
    public List<LightConfig> lightConfigs = [];
    public string? plateParentTag;
    public bool noRoof;

    /// <summary>With this kit, the camera stays where it is when the owner shows his car at a car meet.</summary>
    public bool disableCongregationCamera;
    public bool allowAccessory = true;
    public bool disableHeadlights;

    /// <summary>Lamps behind coloured glass throw this light, others that of the model.</summary>
    public Vector3Serializable? headlightsColor;
    public bool useTRSDelta;
    public TRSDelta? TRSDelta;
    public bool usePayloadPrefab;
    public string? payloadPrefabPath;
    public TRS payloadPrefabTRS = new();
}
