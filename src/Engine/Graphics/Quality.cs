namespace Orvo.Engine.Graphics;

public enum QualityLevel { Low, Medium, High, Ultra }

/// <summary>How much the picture may cost. A level sets every switch; each can be changed alone afterwards.</summary>
public static class Quality
{
    private static QualityLevel level;
    private static int antiAliasing;

    static Quality() => Level = QualityLevel.Low;

    /// <summary>Raised when a level is chosen.</summary>
    public static event Action? Changed;

    /// <summary>Whether the command line chose the level for this run, and not the player.</summary>
    public static bool IsFixed { get; set; }

    public static QualityLevel Level
    {
        get => level;
        set
        {
            level = value;
            var i = (int)value;
            Detail = i;
            ResolutionScale = 1;
            AntiAliasing = Pick(0, 0, 4, 4);
            SmoothsEdges = i < 2;
            HasShadows = true;
            ShadowCascades = Pick(2, 2, 3, 4);
            ShadowSize = Pick(1024, 1024, 1536, 2048);
            ShadowDistance = Pick(60, 90, 140, 240);
            HasEffects = i > 0;
            HasAmbientOcclusion = i > 1;
            DetailDistance = Pick(0.6f, 1, 1.5f, 2.5f);
            ViewDistance = Pick(0.7f, 1, 1, 1);
            SkippedMips = 0;
            Particles = Pick(0.4f, 0.7f, 1, 1);
            Changed?.Invoke();

            T Pick<T>(params ReadOnlySpan<T> choices) => choices[i];
        }
    }

    /// <summary>How carefully surfaces, lamps and reflections are drawn: 0 to 3, like the levels.</summary>
    public static int Detail { get; set; }

    /// <summary>Share of the window's width and height that is really drawn; the interface stays sharp.</summary>
    public static float ResolutionScale { get; set; }

    /// <summary>Samples a pixel at edges: 0, 2, 4 or 8, as far as the graphics card goes.</summary>
    public static int AntiAliasing
    {
        get => antiAliasing;
        set => antiAliasing = value is 0 or 2 or 4 or 8 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "0, 2, 4 or 8");
    }

    /// <summary>Softens edges afterwards: cheaper than samples, and less fine.</summary>
    public static bool SmoothsEdges { get; set; }

    public static bool HasShadows { get; set; }
    public static int ShadowCascades { get; set; }
    /// <summary>Texels along a side of each cascade's map.</summary>
    public static int ShadowSize { get; set; }
    /// <summary>Metres from the camera at which the sun's shadows end.</summary>
    public static float ShadowDistance { get; set; }

    /// <summary>Everything that happens after the picture: bloom, grading, blur.</summary>
    public static bool HasEffects { get; set; }
    public static bool HasAmbientOcclusion { get; set; }

    /// <summary>Factor of the distances at which things get coarser.</summary>
    public static float DetailDistance { get; set; }

    /// <summary>Factor of the distances at which things vanish.</summary>
    public static float ViewDistance { get; set; }

    /// <summary>How many of the finest sizes of each texture are left out.</summary>
    public static int SkippedMips { get; set; }

    /// <summary>Factor of the number of particles.</summary>
    public static float Particles { get; set; }
}
