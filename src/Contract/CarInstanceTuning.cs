using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>The driven wheels.</summary>
public enum WheelType
{
    FWD,
    RWD,
    AWD,
    /// <summary>Those of the stock car.</summary>
    BIASED,
}

/// <summary>Travels as its number.</summary>
public enum PaintType
{
    Gloss,
    Matte,
    Metallic,
    Composite,
    Chameleon,
    Flakes,
}

/// <summary>
/// All that was fitted to and painted on one car. Part fields hold the instance id of the owner's tuning item; none is the stock part.
/// Colours are six upper-case hexadecimal digits.
/// </summary>
public class CarInstanceTuning
{
    [JsonPropertyName("plt")] public string? plate;
    [JsonPropertyName("p")] public Paint? paint;
    [JsonPropertyName("bFront")] public string? bodyFront;
    [JsonPropertyName("bBack")] public string? bodyBack;
    [JsonPropertyName("bSide")] public string? bodySide;
    [JsonPropertyName("fWing")] public string? frontWings;
    [JsonPropertyName("roof")] public string? roof;
    [JsonPropertyName("rWing")] public string? rearWings;
    [JsonPropertyName("bKit")] public string? bodyKit;
    [JsonPropertyName("acsry")] public string? accessory;
    [JsonPropertyName("splr")] public string? spoiler;
    [JsonPropertyName("nn")] public Neon? neon;
    [JsonPropertyName("cl")] public Cloud? cloud = new();
    [JsonPropertyName("hLights")] public string? headLights;
    [JsonPropertyName("rLights")] public string? rearLights;
    [JsonPropertyName("mirrors")] public string? mirrors;
    [JsonPropertyName("gls")] public Glass? glass;
    [JsonPropertyName("tex")] public Colorable? texture;
    [JsonPropertyName("vnl1")] public Colorable? vinyl1;
    [JsonPropertyName("vnl2")] public Colorable? vinyl2;
    [JsonPropertyName("discs")] public Disks? discs;
    [JsonPropertyName("tires")] public Tires? tires;
    [JsonPropertyName("bHood")] public Paintable? bodyHood;
    // How the wheels of each axle stand, 0 to 1 of what the model allows. A "dist" is the height of the body above them.
    [JsonPropertyName("rdo")] public float rearWheelsOffset = 0.5f;
    [JsonPropertyName("rsc")] public float rearWheelsCamber;
    [JsonPropertyName("rsd")] public float rearWheelsDist = 0.5f;
    [JsonPropertyName("fdo")] public float frontWheelsOffset = 0.5f;
    [JsonPropertyName("fsc")] public float frontWheelsCamber;
    [JsonPropertyName("fsd")] public float frontWheelsDist = 0.5f;
    [JsonPropertyName("castor")] public float castorAngles;
    [JsonPropertyName("wType")] public WheelType WheelType = WheelType.BIASED;
    /// <summary>Whether <see cref="vinyl1"/> is plain paint, with no shine map of its own.</summary>
    public bool vinylOneIsPaint = true;
    /// <summary>The same for <see cref="vinyl2"/>.</summary>
    public bool vinylTwoIsPaint = true;

    /// <summary>The driven wheels: those of the stock car, until the owner has changed them.</summary>
    public WheelType DriveOf(WheelType stock) => WheelType == WheelType.BIASED ? stock : WheelType;
}

public class Paint
{
    /// <summary>A <see cref="PaintType"/> number.</summary>
    [JsonPropertyName("t")] public int type;
    [JsonPropertyName("c")] public string? color;
}

public class Neon
{
    /// <summary>0 for no light, 1 for light of this colour, 2 for light that runs through all colours.</summary>
    [JsonPropertyName("t")] public int type;
    [JsonPropertyName("c")] public string? color;
}

/// <summary>Tyre smoke.</summary>
public class Cloud
{
    /// <summary>0 for smoke in the colour of the ground, 1 for smoke of this colour, 2 for smoke that runs through all colours.</summary>
    [JsonPropertyName("t")] public int type;
    [JsonPropertyName("c")] public string? color;
}

public class Glass
{
    /// <summary>The number of the film, from 0 for none; the higher, the darker.</summary>
    [JsonPropertyName("a")] public int alpha;
    [JsonPropertyName("c")] public string? color;
}

public class Colorable
{
    public string? id;
    [JsonPropertyName("c")] public string? color;
}

public class Paintable
{
    public string? id;
    [JsonPropertyName("p")] public Paint? paint;
}

public class Disks
{
    [JsonPropertyName("f")] public Paintable front = new() { paint = new Paint() };
    [JsonPropertyName("r")] public Paintable rear = new() { paint = new Paint() };
    /// <summary>Only stored, as the next one is: nothing reads them.</summary>
    public Colorable frontTexture = new();
    public Colorable rearTexture = new();
}

public class Tires
{
    [JsonPropertyName("f")] public TireInfo front = new();
    [JsonPropertyName("r")] public TireInfo rear = new();
}

public class TireInfo
{
    public string? id;
    [JsonPropertyName("h")] public float height = 0.5f;
    [JsonPropertyName("w")] public float width = 0.5f;
    /// <summary>The number of a rim size. With stock tyres, 1 stands for the stock car's own size until the owner has chosen one.</summary>
    [JsonPropertyName("s")] public int radius = 1;
    /// <summary>Whether the owner has chosen the <see cref="radius"/>.</summary>
    [JsonPropertyName("c")] public bool isChosen;
    /// <summary>The lettering on the side wall.</summary>
    [JsonPropertyName("lbl")] public Colorable label = new();
}
