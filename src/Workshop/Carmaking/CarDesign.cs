using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// The places of a car's parts. Base is the body itself, of which there is only one. A body kit takes the place of the parts in all slots after it.
/// </summary>
public enum Slot { Base, Kit, Front, Rear, Hood, Roof, Sides, Spoiler, HeadLights, RearLights, FrontWings, RearWings, Mirrors }

/// <summary>What a piece of skin is made into.</summary>
public enum Look { Paint, Glass, Black, Chrome, Grille, HeadLamp, TailLamp, Indicator, Reverse, Hole }

/// <summary>Something drawn onto a shell: a door, a lamp, a window.</summary>
public sealed record Area
{
    public View View { get; init; }

    /// <summary>Corners of the outline, each two numbers in the <see cref="View"/>; a third one is the corner's own rounding.</summary>
    public float[][] Points { get; init; } = [];
    /// <summary>The rounding of all other corners.</summary>
    public float Round { get; init; } = 0.02f;

    /// <summary>
    /// Makes the area a panel with a seam around it, which belongs to this slot: a door to the base, the lid of a pop-up lamp to the headlights.
    /// Without it the area is a piece of the panel that it lies in.
    /// </summary>
    public Slot? Panel { get; init; }

    public Look Look { get; init; }

    /// <summary>Bars of a grille: metres from one to the next, lying, standing, or both.</summary>
    public float Lying { get; init; }
    public float Standing { get; init; }
    public Swatch Bars { get; init; } = Swatch.Black;

    /// <summary>
    /// The lights inside a headlamp, from the middle of the car outwards, a letter each: H low beam, B high beam, P parking light, I indicator.
    /// </summary>
    public string Lights { get; init; } = "";

    /// <summary>A raised frame around a grille or a lamp.</summary>
    public Swatch? Frame { get; init; }

    /// <summary>A modern headlamp: balls of glass instead of reflectors, and glowing lines.</summary>
    public bool Blade { get; init; }
}

public sealed record WheelsDesign
{
    /// <summary>Place of the front axle along the car.</summary>
    public float Front { get; init; }
    /// <summary>Place of the rear axle.</summary>
    public float Rear { get; init; }
    /// <summary>Half the distance between the wheels' middles.</summary>
    public float Track { get; init; } = 0.73f;
    /// <summary>0 for the same as in front.</summary>
    public float RearTrack { get; init; }
    public float Radius { get; init; } = 0.31f;
    /// <summary>0 for the same as in front.</summary>
    public float RearRadius { get; init; }
    public float Width { get; init; } = 0.2f;
    /// <summary>0 for the same as in front.</summary>
    public float RearWidth { get; init; }

    /// <summary>Room between tyre and arch.</summary>
    public float Gap { get; init; } = 0.05f;
    /// <summary>How far the arch stands out.</summary>
    public float Out { get; init; } = 0.02f;
    /// <summary>Over which width around the arch the skin falls back.</summary>
    public float Spread { get; init; } = 0.12f;
    /// <summary>Over which share of that width it still stands out in full.</summary>
    public float Hard { get; init; } = 0.3f;

    public (float Z, float Track, float Radius, float Width) Axle(bool front) => front
        ? (Front, Track, Radius, Width)
        : (Rear, RearTrack > 0 ? RearTrack : Track, RearRadius > 0 ? RearRadius : Radius, RearWidth > 0 ? RearWidth : Width);
}

/// <summary>Where the big panels meet. Heights along the car are written as pairs [distance, height].</summary>
public sealed record SeamsDesign
{
    /// <summary>Where the front wing meets the door.</summary>
    public float Front { get; init; } = 0.7f;
    /// <summary>Where the door meets the rear wing.</summary>
    public float Rear { get; init; } = -0.8f;

    /// <summary>Upper edge of the side skirt; 0 for none.</summary>
    public float Sill { get; init; } = 0.3f;

    /// <summary>Upper edges of the bumpers, from the wheel arch to the middle.</summary>
    public float[][] FrontBumper { get; init; } = [];
    public float[][] RearBumper { get; init; } = [];

    /// <summary>The roof panel: front end, rear end, half its width.</summary>
    public float[] Roof { get; init; } = [];
}

/// <summary>All that a designer says about a car. Metres; the origin lies on the ground between the axles, z points forward.</summary>
public sealed partial record CarDesign
{
    public string Color { get; init; } = "#C0392B";
    public WheelsDesign Wheels { get; init; } = new();
    public ShellDesign Body { get; init; } = new();
    public ShellDesign Cabin { get; init; } = new();
    public SeamsDesign Seams { get; init; } = new();
    public Area[] Areas { get; init; } = [];
    public Area[] Windows { get; init; } = [];
    public TrimDesign Trim { get; init; } = new();

    /// <summary>The rim that it leaves the factory with.</summary>
    public RimDesign Rim { get; init; } = new();
    /// <summary>The size step of its tyres: 0 is the lowest tyre, 3 the highest.</summary>
    public int Tyre { get; init; } = 1;

    /// <summary>The engine sits behind the seats; the bonnet hides luggage.</summary>
    public bool EngineBehind { get; init; }

    /// <summary>A load bed: front end, rear end, half its width, height of its floor.</summary>
    public float[] Bed { get; init; } = [];

    /// <summary>
    /// A soft top instead of a roof: where it begins at the sides, in <see cref="View.Wrap"/>, and where it begins above, along the car.
    /// </summary>
    public float[] SoftTop { get; init; } = [];
}

/// <summary>The details that make a car's character.</summary>
public sealed record TrimDesign
{
    /// <summary>Bumpers that stand out from the body: the height of their middle; 0 for none.</summary>
    public float BumperHeight { get; init; }
    /// <summary>How high such a bumper is from its lower to its upper edge. How far it stands out follows from that.</summary>
    public float BumperSize { get; init; } = 0.1f;
    public Swatch Bumper { get; init; } = Swatch.Plastic;

    /// <summary>A strip along the doors at this height; 0 for none.</summary>
    public float Strip { get; init; }
    public Swatch StripLook { get; init; } = Swatch.Plastic;

    public Swatch Handles { get; init; } = Swatch.Plastic;
    /// <summary>Each [along the car, height].</summary>
    public float[][] HandlePlaces { get; init; } = [];

    /// <summary>A fog lamp in either front corner: place around the nose, height, radius.</summary>
    public float[] FogLamp { get; init; } = [];

    /// <summary>Place of the door mirror at the foot of the window: along the car, height.</summary>
    public float[] Mirror { get; init; } = [0.55f, 0.95f];
    public Vector3? MirrorSize { get; init; }

    /// <summary>Exhaust pipes on the right: place across, height, radius; <see cref="TwoSided"/> mirrors them.</summary>
    public float[][] Exhausts { get; init; } = [[0.45f, 0.24f, 0.028f]];
    public bool TwoSided { get; init; }

    /// <summary>Made for rough ground: its parts are bars, steps and racks instead of lips and wings.</summary>
    public bool Rugged { get; init; }

    /// <summary>Heights of the make's badge on nose and tail; 0 for none.</summary>
    public float[] Badge { get; init; } = [];

    /// <summary>Strips and grips across the tail.</summary>
    public TailBar[] TailBars { get; init; } = [];

    /// <summary>The height of a third brake lamp over the rear window; 0 for none.</summary>
    public float StopLamp { get; init; }
    /// <summary>The height of the foot of the wiper on that window; 0 for none.</summary>
    public float RearWiper { get; init; }

    /// <summary>Red reflectors on the stock rear bumper: place across and height.</summary>
    public float[] Reflectors { get; init; } = [];

    /// <summary>A panel with fins below the rear bumper: half its width, heights of its lower and upper ends, and how many fins stand on each side.</summary>
    public float[] Diffuser { get; init; } = [];

    /// <summary>The height of a wheel on the tail gate; 0 for none.</summary>
    public float SpareWheel { get; init; }
    /// <summary>Rails along both sides of the roof.</summary>
    public bool RoofRails { get; init; }

    /// <summary>Black wheel arches that stand out this far.</summary>
    public float ArchCladding { get; init; }

    /// <summary>The height of the number plate on the nose; 0 for none.</summary>
    public float FrontPlate { get; init; } = 0.4f;
    /// <summary>The height of the one on the tail; 0 for none.</summary>
    public float RearPlate { get; init; } = 0.5f;

    public Swatch Seats { get; init; } = Swatch.Cloth;

    /// <summary>The strip across the dashboard, and the knob of the gear lever.</summary>
    public Swatch Fascia { get; init; } = Swatch.Satin;

    /// <summary>Places of the seats' backs along the car, one a row.</summary>
    public float[] SeatRows { get; init; } = [-0.25f, -1.0f];
    /// <summary>The height of the cushions.</summary>
    public float SeatHeight { get; init; } = 0.42f;
}

/// <summary>A bar across the tail: its height, half its length and its thickness.</summary>
public sealed record TailBar(float Height, float Half, float Thick, Swatch Look);
