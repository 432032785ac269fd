using Orvo.Game.Car.Looks;

namespace Orvo.Workshop.Carmaking;

/// <summary>A finished car: its configuration, and all its parts by their paths.</summary>
public sealed record CarModel(CarConfig Config, IReadOnlyDictionary<string, TuningPart> Parts);

/// <summary>The materials that all cars share. Builders merge meshes by them, so there is one of each.</summary>
public static class CarMaterials
{
    /// <summary>Trim, lamps and cabin, from one picture.</summary>
    public static Material Details { get; } = new Material("Brenk/CarTexturesShader") { Name = "Cars_Textures" }
        .Set("_MainTex", DetailPictures.Colors).Set("_MetallicGlossMap", DetailPictures.Gloss).Set("_EmissionMap", DetailPictures.Lamps);

    /// <summary>The clear covers of lamps.</summary>
    public static Material Lens { get; } = new Material("Brenk/CarShaders/CarWindows") { Name = "Cars_Lens" }.Set("_Color", new Color(0.9f, 0.93f, 1, 0.06f));

    /// <summary>Pillars and roof from within, as others see them.</summary>
    public static Material Lining { get; } = new Material("Lit") { Name = CarSkin.Lining }.Set("_MainTex", DetailPictures.Colors).Set("_Smoothness", 0.05f);

    /// <summary>The shaded lines between panels.</summary>
    public static Material Seams { get; } = new Material("Brenk/CarShaders/CarSeams") { Name = "Cars_Seams" };

    /// <summary>Plain paint for a car that is still being loaded; each car colours its own copy.</summary>
    public static Material Placeholder { get; } = new Material("Brenk/CarShaders/CarPaint") { Name = "Cars_Placeholder" };

    /// <summary>The files of finished cars name these materials by their index here.</summary>
    public static Material[] Others { get; } = [Details, Lens, Seams, Placeholder, Lining];
}
