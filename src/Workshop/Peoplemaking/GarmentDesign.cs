using Orvo.Game.Data;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Something to wear as its designer writes it: content/people/wear.json. Lengths are in millimetres unless they are shares. An item is put together
/// from pieces; a costume has several.
/// </summary>
internal sealed record GarmentDesign : WearColors
{
    public TopDesign? Top { get; init; }
    public LegsDesign? Legs { get; init; }
    public SkirtDesign? Skirt { get; init; }
    public ShoeDesign? Shoes { get; init; }
    public HandDesign? Hands { get; init; }
    public PackDesign? Pack { get; init; }
    public HairDesign? Hair { get; init; }
    public HatDesign? Hat { get; init; }
    public CapDesign? Cap { get; init; }
    public MaskDesign? Mask { get; init; }
    public GlassesDesign? Glasses { get; init; }

    /// <summary>What the item is made of: Leather, Denim, Wool, Silk or Nylon; plain cotton by default. Each reflects light in its own way.</summary>
    public Stuff Of { get; init; } = Stuff.Cloth;

    /// <summary>Whether a hat, a mask or hair is too tall for a car with a roof.</summary>
    public bool Tall { get; init; }
}

/// <summary>Shirts, jackets, dresses down to the hips.</summary>
internal sealed record TopDesign
{
    /// <summary>How far the cloth lies off the skin.</summary>
    public float Off { get; init; } = 11;

    /// <summary>How much wider the cloth is at the hem.</summary>
    public float Loose { get; init; } = 5;
    /// <summary>How much wider the sleeves are.</summary>
    public float Wide { get; init; } = 4;

    /// <summary>Cloth that hangs straight from the chest instead of following the waist.</summary>
    public bool Straight { get; init; } = true;

    /// <summary>0 ends at the shoulder, 0.5 at the elbow, 1 at the wrist.</summary>
    public float Sleeves { get; init; } = 0.32f;

    /// <summary>0 ends at the waist, 1 where the legs begin.</summary>
    public float Hem { get; init; } = 0.75f;

    /// <summary>How low the neck is cut.</summary>
    public float Neck { get; init; } = 8;
    /// <summary>Whether the neck is cut to a point.</summary>
    public bool Pointed { get; init; }

    /// <summary>The height of a collar.</summary>
    public float Collar { get; init; }
    /// <summary>Whether the collar is folded over and does not stand up.</summary>
    public bool Folded { get; init; }
    public bool Hood { get; init; }

    /// <summary>The width of an open front at the hem; below it a shirt in the third colour is seen.</summary>
    public float Open { get; init; }

    /// <summary>
    /// For an open front with a button, the button's height over the waist: from there lapels run up to the collar, where the front is as wide as
    /// "open" says.
    /// </summary>
    public float? Closed { get; init; }

    /// <summary>The height of the filled channels of a quilted jacket, which have seams between them.</summary>
    public float Quilted { get; init; }
    /// <summary>How deep the cloth creases.</summary>
    public float Folds { get; init; } = 2.5f;
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>Trousers and shorts.</summary>
internal sealed record LegsDesign
{
    public float Off { get; init; } = 8;

    /// <summary>With 0 the trousers cling to the leg; otherwise they fall straight from the thigh, and wider the higher this is.</summary>
    public float Loose { get; init; } = 5;

    /// <summary>How much wider the trousers are at the bottom than at the top.</summary>
    public float Flare { get; init; }

    /// <summary>0 ends below the hips, 0.5 at the knee, 1 at the ankle.</summary>
    public float Length { get; init; } = 0.97f;
    public float Folds { get; init; } = 2.5f;

    /// <summary>Whether the trousers are tucked into boots.</summary>
    public bool Tucked { get; init; }
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>Skirts, alone or below the top of a dress.</summary>
internal sealed record SkirtDesign
{
    /// <summary>0 ends at the hips, 0.5 at the knee, 1 at the ankle.</summary>
    public float Length { get; init; } = 0.35f;

    /// <summary>How much wider it is at its hem.</summary>
    public float Flare { get; init; } = 70;

    /// <summary>How many pleats there are all round.</summary>
    public int Pleats { get; init; } = 9;
    /// <summary>How deep the pleats are.</summary>
    public float Deep { get; init; } = 7;

    /// <summary>Whether the skirt lies on the thighs of somebody who sits.</summary>
    public bool Lies { get; init; }

    /// <summary>The hem of the coat worn over the skirt, counted like <see cref="TopDesign.Hem"/>: only below it the skirt widens and swings.</summary>
    public float Below { get; init; } = 0.95f;
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>A pair of shoes or boots.</summary>
internal sealed record ShoeDesign
{
    /// <summary>How far the shaft rises over the ankle; 0 leaves the instep open.</summary>
    public float Shaft { get; init; } = 10;
    /// <summary>How thick the sole is.</summary>
    public float Sole { get; init; } = 24;

    /// <summary>How much higher the heel is than the toes.</summary>
    public float Heel { get; init; }

    /// <summary>Pointed toes instead of round ones, 0 to 1.</summary>
    public float Pointed { get; init; }

    /// <summary>Whether the shoe is only a band over a bare foot.</summary>
    public bool Slipper { get; init; }
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>
/// A part of a garment in another colour. "on" names it: Cuffs, Hem, Sleeves, Arms, Stripe, Front, Side, Half, Diagonal, Chevron, Disc, Print, Pocket,
/// Knee, Toe, Heel, Shaft, Laces. "at" is its height over the waist, "x" its distance from the middle. "raise" makes it stand off the cloth, as pockets and
/// knee patches do. Buttons have the diameter "size" and stand in a row from "at" to "high". Rings are hard and lie round neck and wrists, a Console is a box
/// on the chest, Strings hang from a hood. "dark" darkens its colour by a percentage.
/// </summary>
internal sealed record PanelDesign(string On, int Color, float Size = 30, float At = 0, float X = 0, float High = 0, float Raise = 0, bool Back = false,
    float Dark = 0);

/// <summary>Bare hands, and what is worn on them.</summary>
internal sealed record HandDesign
{
    /// <summary>Gloves: how far they reach over the wrist; 0 leaves the hands bare.</summary>
    public float Gloves { get; init; }

    /// <summary>Whether the gloves leave the fingertips bare.</summary>
    public bool Fingerless { get; init; }

    /// <summary>The size of a watch on the left wrist.</summary>
    public float Watch { get; init; }

    /// <summary>How many rings there are round the right wrist.</summary>
    public int Bracelets { get; init; }

    /// <summary>Lines painted on the skin: Bands, Flames, Scales.</summary>
    public string Ink { get; init; } = "";
}

/// <summary>A bag on the back.</summary>
internal sealed record PackDesign(float Wide = 135, float High = 190, float Deep = 62, float Round = 0.5f, bool Pocket = true, bool Roll = false);

/// <summary>A round hat, made by turning a profile.</summary>
internal sealed record HatDesign
{
    /// <summary>From the rim to the top: the distance from the head, the height over the brow, and the colour from there on.</summary>
    public float[][] Profile { get; init; } = [];

    /// <summary>How far the sides of the brim are turned up.</summary>
    public float Curl { get; init; }
    /// <summary>How far its front is turned down.</summary>
    public float Snap { get; init; }

    /// <summary>How deep the fold along the top is.</summary>
    public float Crease { get; init; }
    /// <summary>How deep the dents on either side of the front are.</summary>
    public float Pinch { get; init; }

    /// <summary>How many knitted ribs there are all round.</summary>
    public int Ribs { get; init; }

    /// <summary>The radius of a ball of wool on its top, in the third colour.</summary>
    public float Bobble { get; init; }
    /// <summary>Degrees by which the hat leans forwards; below 0 it leans back.</summary>
    public float Tilt { get; init; } = -6;
}

/// <summary>A cap of panels round a button, with a peak. Its colours are counted from 1.</summary>
internal sealed record CapDesign
{
    /// <summary>How high the button is over the eyes.</summary>
    public float High { get; init; } = 124;
    /// <summary>How much the front stands up.</summary>
    public float Stiff { get; init; } = 0.9f;

    /// <summary>How far a soft crown hangs over its band.</summary>
    public float Full { get; init; }

    /// <summary>The number of panels; with an odd number, a broad one is in front.</summary>
    public int Panels { get; init; } = 6;

    /// <summary>How far the peak reaches.</summary>
    public float Peak { get; init; } = 68;
    /// <summary>How far its sides hang down.</summary>
    public float Curve { get; init; } = 18;
    public bool Backwards { get; init; }

    /// <summary>The colour of the front.</summary>
    public int Front { get; init; } = 1;
    /// <summary>The colour of the peak.</summary>
    public int PeakColor { get; init; } = 2;
    /// <summary>The colour of the button.</summary>
    public int Trim { get; init; } = 2;

    /// <summary>The colour of the strap below the opening at the back; with 0 the cap has neither.</summary>
    public int Strap { get; init; }
}

/// <summary>
/// What lies on the face or round the head: Mouth, Warm, Bandana, Filter, Moustache, Goatee, Stubble, Beard, Long, Blush, Stripes, Shadow, Star, Freckles,
/// Balaclava, Wrestler, Hockey, Cat, Robot, Open, Full, Halo.
/// </summary>
internal sealed record MaskDesign(string Kind, float Off = 5);

/// <summary>
/// Glasses: half the width and height of a lens, how square it is, half the thickness of the frame, how far the lenses hang down towards the cheeks, and
/// whether the bridge joins them near the top.
/// </summary>
internal sealed record GlassesDesign(float Wide = 25, float High = 20, float Square = 2.4f, float Frame = 1.8f, float Drop = 0, bool Joined = false);
