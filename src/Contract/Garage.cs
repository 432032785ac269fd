using System.Text.Json.Serialization;

namespace Orvo.Contract;

public enum ChestRarity
{
    Common,
    Rare,
    Legendary,
}

/// <summary>The garage's tools; travels as its number. The keys of a tool's texts have the next number: "ext3" is the lift.</summary>
public enum GarageExtension
{
    /// <summary>Only an ornament, and so are the gearbox and the welder.</summary>
    Lift = 2,
    BalancingStand = 4,
    AlignmentStand = 5,
    AutomaticGearbox = 10,
    Weilder = 11,
    ColorChanger = 14,
    PaintCan = 15,
    /// <summary>For neon of one colour.</summary>
    SkeinOfNeon = 16,
    /// <summary>The controller for neon that runs through all colours.</summary>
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

/// <summary>
/// What follows from the way in which a car came to its owner. The same model can be bought by one player and given to another, so
/// never ask the model: ask the pack that this very car came in.
/// </summary>
public static class CarOrigin
{
    /// <summary>Whether the owner can sell the car. Presents stay with him.</summary>
    public static bool CanBeSold(this CarPackData.CarPackGroup group) => group is not (
        CarPackData.CarPackGroup.ClubMembership or CarPackData.CarPackGroup.DailyReward or CarPackData.CarPackGroup.TotalDonate
        or CarPackData.CarPackGroup.Event or CarPackData.CarPackGroup.Clan or CarPackData.CarPackGroup.RouletteNew);

    /// <summary>
    /// Whether the car counts as an ordinary one: a player can't sell his last of these. Cars of an event count, though they can't be sold
    /// themselves.
    /// </summary>
    public static bool IsOrdinary(this CarPackData.CarPackGroup group) => group.CanBeSold() || group == CarPackData.CarPackGroup.Event;

    /// <summary>
    /// Whether the place that the car came with is left out where the next place is priced. Other presents bring a place, too, but theirs counts like a
    /// bought one.
    /// </summary>
    public static bool HasOwnPlace(this CarPackData.CarPackGroup group) =>
        group is CarPackData.CarPackGroup.ClubMembership or CarPackData.CarPackGroup.DailyReward;
}
