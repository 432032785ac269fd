namespace Orvo.Game.Data;

/// <summary>How something to wear is coloured, as it stands beside its shape in content/people/wear.json.</summary>
public record WearColors
{
    /// <summary>Up to four, as in "6A7482 4A5464": those of its cloth, or of hair.</summary>
    public string Colors { get; init; } = "";

    /// <summary>The colours of its glass; the last two digits of each tell how dark it is.</summary>
    public string Glass { get; init; } = "";

    /// <summary>
    /// What the player may change: the channels of its cloth, those of its glass, and the atlas of the pictures that it can show: "RG", "RG/R", "RG//Prints".
    /// </summary>
    public string Paints { get; init; } = "";
}
