using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Settings;

/// <summary>Everything about the picture that the player can choose.</summary>
public sealed record GraphicsOptions
{
    /// <summary>The number after those of the presets, for all other options: chosen one by one, or made for a computer without a graphics card.</summary>
    public const int Custom = 4;

    // The preset with which a computer with a graphics card begins.
    private const int High = 2;

    /// <summary>From the lowest to the highest. None has glow or motion blur: those are a matter of taste.</summary>
    public static readonly IReadOnlyList<GraphicsOptions> Presets =
    [
        new() { Resolution = 0, RenderDistance = 0.3f },
        new() { Resolution = 1, AntiAliasing = 1, ProjectedShadows = true, RenderDistance = 0.5f },
        new()
        {
            Resolution = 2, AntiAliasing = 1, Detailing = 1, ProjectedShadows = true, Contrast = true, Vignette = true, RenderDistance = 0.75f, Textures = 1,
        },
        new()
        {
            Resolution = 3, AntiAliasing = 2, Detailing = 1, Shadows = true, ProjectedShadows = true, RealtimeLights = true, Contrast = true, Vignette = true,
            RenderDistance = 1, Textures = 1,
        },
    ];

    /// <summary>For computers on which the processor draws. Samples and effects cost it most; full resolution and long shadows are worth more.</summary>
    private static readonly GraphicsOptions WithoutCard = new()
    {
        Resolution = 3,
        Shadows = true,
        ProjectedShadows = true,
        RenderDistance = 0.5f,
        Textures = 1,
    };

    // Of the window's width and height, for each value of Resolution.
    private static readonly float[] Shares = [0.5f, 0.7f, 0.85f, 1];

    /// <summary>0 to 3: half of the window's width and height up to every pixel.</summary>
    public int Resolution { get; init; }

    /// <summary>0 to 3: none, 2, 4 and 8 samples a pixel.</summary>
    public int AntiAliasing { get; init; }

    /// <summary>0 low, 1 high.</summary>
    public int Detailing { get; init; }

    /// <summary>0 half the size, 1 full size.</summary>
    public int Textures { get; init; }
    public bool Shadows { get; init; }

    /// <summary>The dark below each car.</summary>
    public bool ProjectedShadows { get; init; }
    public bool RealtimeLights { get; init; }
    public bool Glow { get; init; }
    public bool Contrast { get; init; }
    public bool MotionBlur { get; init; }
    public bool Vignette { get; init; }
    public bool DepthOfField { get; init; }

    /// <summary>0 to 1.</summary>
    public float RenderDistance { get; init; }

    /// <summary>The preset that is in force, or <see cref="Custom"/>.</summary>
    public static int Preset { get => Store.Main.GetInt(SettingKeys.Preset, High); set => Store.Main.Set(SettingKeys.Preset, value); }

    public static GraphicsOptions Stored
    {
        get
        {
            return new GraphicsOptions
            {
                Resolution = Store.Main.GetInt(SettingKeys.Resolution, 3),
                AntiAliasing = Store.Main.GetInt(SettingKeys.AntiAliasing),
                Detailing = Store.Main.GetInt(SettingKeys.Detailing),
                Textures = Store.Main.GetInt(SettingKeys.Textures),
                Shadows = Flag(SettingKeys.Shadows),
                ProjectedShadows = Flag(SettingKeys.ProjectedShadows),
                RealtimeLights = Store.Main.GetBool(SettingKeys.RealtimeLights),
                Glow = Flag(SettingKeys.Glow),
                Contrast = Flag(SettingKeys.Contrast),
                MotionBlur = Flag(SettingKeys.MotionBlur),
                Vignette = Flag(SettingKeys.Vignette),
                DepthOfField = Flag(SettingKeys.DepthOfField),
                RenderDistance = Store.Main.GetFloat(SettingKeys.RenderDistance),
            };

            static bool Flag(string key) => Store.Main.GetInt(key) == 1;
        }
    }

    /// <summary>Chooses for a player who has never chosen, by whether a graphics card or the processor draws. The frame rate is measured later.</summary>
    public static void ChooseFirst()
    {
        if (!Store.Main.Has(SettingKeys.Preset)) ChooseAgain();
    }

    /// <summary>Chooses in the same way, even if the player or the game has chosen before.</summary>
    public static void ChooseAgain()
    {
        Preset = Renderer.IsSoftware ? Custom : High;
        (Renderer.IsSoftware ? WithoutCard : Presets[High]).Keep();
    }

    /// <summary>The lower preset that a measured frame rate calls for; null if the present options can stay.</summary>
    /// <param name="isSoftware">The processor draws. Half the width and height saves it only a third of its work, so only a very slow one gets another preset.</param>
    public static int? SmootherThan(int framesPerSecond, bool isSoftware = false) => framesPerSecond switch
    {
        < 12 => 0,
        _ when isSoftware => null,
        < 20 => 0,
        < 30 => 1,
        _ => null,
    };

    public void Keep()
    {
        Store.Main.Set(SettingKeys.Resolution, Resolution);
        Store.Main.Set(SettingKeys.AntiAliasing, AntiAliasing);
        Store.Main.Set(SettingKeys.Detailing, Detailing);
        Store.Main.Set(SettingKeys.Textures, Textures);
        Flag(SettingKeys.Shadows, Shadows);
        Flag(SettingKeys.ProjectedShadows, ProjectedShadows);
        Store.Main.Set(SettingKeys.RealtimeLights, RealtimeLights);
        Flag(SettingKeys.Glow, Glow);
        Flag(SettingKeys.Contrast, Contrast);
        Flag(SettingKeys.MotionBlur, MotionBlur);
        Flag(SettingKeys.Vignette, Vignette);
        Flag(SettingKeys.DepthOfField, DepthOfField);
        Store.Main.Set(SettingKeys.RenderDistance, RenderDistance);

        // What follows from the level of detail; cars and scenes read it when they are built.
        Store.Main.Set(SettingKeys.SimplifiedCars, Detailing == 0);
        Flag(SettingKeys.Outline, Detailing != 0);
        Store.Main.Set(SettingKeys.Particles, Detailing != 0);
        // The flames of the exhaust are shown at every level.
        Store.Main.Set(SettingKeys.Exhaust, true);

        static void Flag(string key, bool value) => Store.Main.Set(key, value ? 1 : 0);
    }

    /// <summary>Puts them in force on the scene that is on show.</summary>
    public void Apply()
    {
        // Settings without an option of their own follow the level of detail.
        Quality.Level = Detailing == 0 ? QualityLevel.Low : QualityLevel.High;
        Quality.ResolutionScale = Shares[Math.Clamp(Resolution, 0, Shares.Length - 1)];
        Quality.AntiAliasing = AntiAliasing == 0 ? 0 : 1 << Math.Clamp(AntiAliasing, 1, 3);
        // Two samples alone leave steps at bright lamps.
        Quality.SmoothsEdges = AntiAliasing < 2;
        Quality.HasShadows = Shadows;
        Quality.SkippedMips = Textures == 0 ? 1 : 0;
        // The view distance is set below, for each layer by itself.
        Quality.ViewDistance = 1;
        CarShade.IsShown = ProjectedShadows;
        ChosenEffects.Apply();
        QualityController.Instance.UpdateRenderDistances();
    }
}
