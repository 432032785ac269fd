namespace Orvo.Engine.Graphics;

/// <summary>The light and the air of a place. Colours are what the sky shows; the light on things follows from them.</summary>
public sealed record SkyLook
{
    public Color Top { get; init; }
    public Color Horizon { get; init; }
    public Color Ground { get; init; }

    /// <summary>The air around the sun.</summary>
    public Color Glow { get; init; }
    public Color SunColor { get; init; } = Color.White;
    public float SunStrength { get; init; } = 3;

    /// <summary>
    /// Height of the sun above the horizon and its heading, in degrees. If the scene shows a <see cref="Light"/> of the kind Sun, that counts in place
    /// of these two and of the sun's colour and strength.
    /// </summary>
    public float SunHeight { get; init; } = 45;
    public float SunHeading { get; init; } = 40;

    /// <summary>How much light comes from the sky itself.</summary>
    public float Fill { get; init; } = 1;

    /// <summary>How much of the sky is clouded; 0 for none.</summary>
    public float Clouds { get; init; } = 0.4f;

    /// <summary>How brightly the stars shine, 0 to 1.</summary>
    public float Stars { get; init; }

    /// <summary>At this distance half of the picture is haze; 0 for clear air.</summary>
    public float HazeDistance { get; init; } = 600;

    /// <summary>Shaders see it as the darkness that lights lamps and windows: 0 by day, 1 at night.</summary>
    public float Night { get; init; }

    /// <summary>What falls on roads and houses from the lamps beside them.</summary>
    public Color LampColor { get; init; } = new(1, 0.78f, 0.5f);

    /// <summary>Metres over which, from east to west, red and blue of that light change places; 0 where all lamps are alike.</summary>
    public float LampSides { get; init; }

    /// <summary>The light of the lamps at a place.</summary>
    public Color LampAt(Vector3 place) => LampSides > 0
        ? Color.Lerp(LampColor, new Color(LampColor.B, LampColor.G, LampColor.R), Math.Clamp(0.5f - place.X / LampSides, 0, 1)) : LampColor;

    public static SkyLook Day { get; } = new()
    {
        Top = Color.Hex("#3F7DC4"),
        Horizon = Color.Hex("#BFD9EA"),
        Ground = Color.Hex("#7C776C"),
        Glow = Color.Hex("#F2EBD8"),
        SunColor = Color.Hex("#FFF1DC"),
        SunStrength = 2.7f,
        SunHeight = 48,
        SunHeading = 35,
        Fill = 1,
        Clouds = 0.45f,
        HazeDistance = 900,
    };

    public static SkyLook Evening { get; } = new()
    {
        Top = Color.Hex("#5C86BF"),
        Horizon = Color.Hex("#EBCFB2"),
        Ground = Color.Hex("#77706A"),
        Glow = Color.Hex("#F6DDB4"),
        SunColor = Color.Hex("#FFDDB2"),
        SunStrength = 2.6f,
        SunHeight = 20,
        SunHeading = 28,
        Fill = 1,
        Clouds = 0.5f,
        HazeDistance = 480,
    };

    public static SkyLook Dusk { get; } = new()
    {
        Top = Color.Hex("#35487F"),
        Horizon = Color.Hex("#D9A38F"),
        Ground = Color.Hex("#4E4A5A"),
        Glow = Color.Hex("#FFAE78"),
        SunColor = Color.Hex("#FFB98E"),
        SunStrength = 1.2f,
        SunHeight = 5,
        SunHeading = 50,
        Fill = 1.35f,
        Clouds = 0.6f,
        Stars = 0.2f,
        HazeDistance = 460,
        Night = 0.6f,
    };

    public static SkyLook AtNight { get; } = new()
    {
        Top = Color.Hex("#18233F"),
        Horizon = Color.Hex("#3A4A6B"),
        Ground = Color.Hex("#2A2D38"),
        Glow = Color.Hex("#4A5A7B"),
        SunColor = Color.Hex("#B4C4E4"),
        SunStrength = 0.4f,
        SunHeight = 40,
        SunHeading = 200,
        Fill = 2.6f,
        Clouds = 0.3f,
        Stars = 1,
        HazeDistance = 520,
        Night = 1,
    };

    /// <summary>A neutral room of soft light, for garages and pictures of single things.</summary>
    public static SkyLook Studio { get; } = new()
    {
        Top = Color.Hex("#C9D2DC"),
        Horizon = Color.Hex("#707A86"),
        Ground = Color.Hex("#2B2E33"),
        Glow = Color.Hex("#8A94A0"),
        SunColor = Color.Hex("#FFF6EA"),
        SunStrength = 2.2f,
        SunHeight = 55,
        SunHeading = 30,
        Fill = 1.1f,
        Clouds = 0,
        HazeDistance = 0,
    };
}

/// <summary>The sky over a scene: background, sun, fill light, reflections and haze in one. The last shown one counts.</summary>
public sealed class Sky : Component
{
    private static readonly List<Sky> Shown = [];

    public static SkyLook Current => Shown.Count > 0 ? Shown[^1].Look : SkyLook.Day;

    /// <summary>Whether this is the sky that counts.</summary>
    internal bool IsCurrent => Shown.Count > 0 && Shown[^1] == this;

    public SkyLook Look { get; set; } = SkyLook.Day;

    protected override void OnEnabled()
    {
        Shown.Add(this);
        if (Object.Get<StarField>() is null) Object.Add<StarField>();
    }

    protected override void OnDisabled() => Shown.Remove(this);
}
