namespace Orvo.Engine.Graphics;

/// <summary>What happens to the picture after it is drawn. Each effect has its switch and its own few numbers.</summary>
public sealed class Effects
{
    public Bloom Bloom { get; init; } = new();
    public Grading Grading { get; init; } = new();
    public Vignette Vignette { get; init; } = new();
    public DepthOfField DepthOfField { get; init; } = new();
    public MotionBlur MotionBlur { get; init; } = new();
    public AmbientOcclusion AmbientOcclusion { get; init; } = new();
    public ChromaticAberration ChromaticAberration { get; init; } = new();
    public SpeedBlur SpeedBlur { get; init; } = new();

    /// <summary>Whether any of them is drawn even at a quality without effects.</summary>
    internal bool HasEssential => Grading.IsEssential || Vignette.IsEssential || DepthOfField.IsEssential || AmbientOcclusion.IsEssential;

    /// <summary>A profile of its own with the same values.</summary>
    public Effects Copy() => new()
    {
        Bloom = Bloom with { },
        Grading = Grading with { },
        Vignette = Vignette with { },
        DepthOfField = DepthOfField with { },
        MotionBlur = MotionBlur with { },
        AmbientOcclusion = AmbientOcclusion with { },
        ChromaticAberration = ChromaticAberration with { },
        SpeedBlur = SpeedBlur with { },
    };
}

/// <summary>An effect by which the game can also tell the player something. It is then drawn at every quality.</summary>
public abstract record EssentialEffect
{
    public bool IsOn { get; set; } = true;

    /// <summary>The game itself asks for it: a grey picture, a red rim, the lens of a photograph.</summary>
    public bool AtEveryQuality { get; set; }

    internal bool IsEssential => IsOn && AtEveryQuality;
}

/// <summary>Bright spots shine over their edges.</summary>
public sealed record Bloom
{
    public bool IsOn { get; set; } = true;
    public float Strength { get; set; } = 0.35f;

    /// <summary>The amount of light from which on things shine; white paper in the sun has about 2.</summary>
    public float Threshold { get; set; } = 2.2f;
}

/// <summary>Light, contrast and colours of the whole picture.</summary>
public sealed record Grading : EssentialEffect
{
    /// <summary>In stops: 1 doubles the light.</summary>
    public float Exposure { get; set; }

    /// <summary>How steep the middle tones are, 1 to 2; black and white stay where they are.</summary>
    public float Contrast { get; set; } = 1.05f;

    /// <summary>0 for grey, 1 as it is.</summary>
    public float Saturation { get; set; } = 1.06f;

    /// <summary>-1 cold to 1 warm.</summary>
    public float Warmth { get; set; }
    public Color Filter { get; set; } = Color.White;

    /// <summary>The hues towards which dark and bright parts lean; how bright they are does not change.</summary>
    public Color Shadows { get; set; } = Color.White;
    public Color Lights { get; set; } = Color.White;
}

/// <summary>Darkens the corners.</summary>
public sealed record Vignette : EssentialEffect
{
    public float Strength { get; set; } = 0.18f;

    /// <summary>How far the shade reaches in, 0 to 1.</summary>
    public float Smoothness { get; set; } = 0.5f;
    public Color Color { get; set; } = Color.Black;
}

/// <summary>Only what lies at the focus distance is sharp. It is off unless the game asks for it, so it shows at every quality.</summary>
public sealed record DepthOfField : EssentialEffect
{
    public DepthOfField() => (IsOn, AtEveryQuality) = (false, true);

    public float FocusDistance { get; set; } = 10;

    /// <summary>As on a lens: small numbers blur more.</summary>
    public float Aperture { get; set; } = 2.8f;

    /// <summary>In millimetres.</summary>
    public float FocalLength { get; set; } = 50;
}

/// <summary>Blurs along the camera's own movement.</summary>
public sealed record MotionBlur
{
    public bool IsOn { get; set; }

    /// <summary>Share of the time between two frames for which the shutter is open.</summary>
    public float Shutter { get; set; } = 0.5f;

    /// <summary>
    /// A thing that travels with the camera and keeps its edges, such as the player's own car: all that lies in a box in the thing's space.
    /// </summary>
    public (Transform Thing, Bounds Box)? Companion { get; set; }
}

/// <summary>Corners and gaps get less light.</summary>
public sealed record AmbientOcclusion : EssentialEffect
{
    public float Strength { get; set; } = 0.8f;

    /// <summary>In metres.</summary>
    public float Radius { get; set; } = 0.6f;
}

/// <summary>Colours part towards the edges, as in a cheap lens.</summary>
public sealed record ChromaticAberration
{
    public bool IsOn { get; set; }
    public float Strength { get; set; } = 0.2f;
}

/// <summary>Draws the picture's edges out from its middle, as one sees them at speed. What lies in the middle stays sharp.</summary>
public sealed record SpeedBlur
{
    /// <summary>0 for none, 1 for as fast as can be.</summary>
    public float Strength { get; set; }
}

/// <summary>Puts a profile in force while it is shown; of several, the one with the highest order counts, and of equals the newest.</summary>
public sealed class EffectVolume : Component
{
    private static readonly List<EffectVolume> Shown = [];
    private static readonly Effects Usual = new();

    public static Effects Current
    {
        get
        {
            EffectVolume? best = null;
            foreach (var volume in Shown)
                if (best is null || volume.Order >= best.Order) best = volume;
            return best?.Profile ?? Usual;
        }
    }

    public Effects Profile { get; set; } = new();
    public int Order { get; set; }

    protected override void OnEnabled() => Shown.Add(this);

    protected override void OnDisabled() => Shown.Remove(this);
}
