using System.Text.Json.Serialization;

namespace Orvo.Contract;

public enum ChestRarity
{
    Common,
    Rare,
    Legendary,
}

/// <summary>The garage's tools; travels as its number.</summary>
public enum GarageExtension
{
    Lift = 2,
    BalancingStand = 4,
    AlignmentStand = 5,
    AutomaticGearbox = 10,
    Weilder = 11,
    ColorChanger = 14,
    PaintCan = 15,
    SkeinOfNeon = 16,
    Babuino = 17,
    HairPaint = 18,
    WearPaint = 19,
    ShoesPaint = 20,
}

public class GarageInfo
{
    /// <summary>The price of each next place for a car.</summary>
    [JsonPropertyName("gcp")] public CurrencyAmount[] garageCapacityPrices = [];
    /// <summary>The price of each tool, by its number.</summary>
    [JsonPropertyName("gep")] public CurrencyAmount[] garageExtensionsPrices = [];
}
