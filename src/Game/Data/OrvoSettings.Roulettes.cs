namespace Orvo.Game.Data;

public partial class OrvoSettings
{
    /// <summary>By the roulette's id.</summary>
    public Dictionary<string, RouletteVisualConfig> rouletteVisuals = [];

    public RouletteVisualConfig VisualOf(string roulette) => rouletteVisuals.GetValueOrDefault(roulette) ?? RouletteVisualConfig.Usual;
}

/// <summary>Where the wheel of a roulette stands, and in which colours.</summary>
public sealed record RouletteVisualConfig
{
    public static readonly RouletteVisualConfig Usual = new();

    public Color Main { get; init; } = Color.Hex("#9B6BFF");
    public Color Second { get; init; } = Color.Hex("#E9B724");

    /// <summary>Dark enough for prizes to shine on it.</summary>
    public Color Deep { get; init; } = Color.Hex("#1D1833");

    /// <summary>What lies round the stage.</summary>
    public RouletteBackdrop Backdrop { get; init; }

    /// <summary>Who stands beside the car: a whole look of the wardrobe.</summary>
    public string Character { get; init; } = "preset-Male_3";
}

public enum RouletteBackdrop
{
    City,
    Workshop,
}
