using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Orvo.Contract;

/// <summary>One owned car as the game keeps it.</summary>
public class CarInfo
{
    /// <summary>The car instance.</summary>
    public string carId = "";
    /// <summary>The car model.</summary>
    public string carName = "";
    /// <summary>The pack that it came in; null for one from the shop.</summary>
    public string? pack;
    /// <summary>The installed cards by instance id.</summary>
    public Dictionary<string, ItemSettings> carInstalledCards = [];
    /// <summary>What is left of oil and tyres, 1 when new.</summary>
    public float oil = 1;
    public float tires = 1;
    /// <summary>How far it has been driven; a unit is a little more than a kilometre.</summary>
    public float odometer;
    /// <summary>Nothing sets or reads it: the game keeps the tuning of all cars beside them, by <see cref="carId"/>.</summary>
    public CarInstanceTuning? carTunning;

    /// <summary>
    /// The silver that the car's sale will bring, from its model's price and its cards, as the game tells it beforehand. The server itself works out what it
    /// pays, in the same way.
    /// </summary>
    /// <param name="model">Null, for a model that no list of prices has, makes it 0.</param>
    public float GetPrice(CarServerInfo? model)
    {
        if (model == null) return 0;
        var rates = ItemSettings.Rates;
        var sum = model.GLPrice >= 1 ? rates.sellCarCoef * (model.GLPrice / 2) * DetailRates.SilverPerGold : rates.sellCarCoef * (model.SLPrice / 2);
        foreach (var card in carInstalledCards.Values)
        {
            if (card.rarity < 0 || card.rarity >= ItemSettings.sellDetailPriceMultipliers.Length) break;
            sum += ItemSettings.sellDetailPriceMultipliers[card.rarity] * (card.Stats * DetailRates.SilverPerPoint) * rates.sellDetailCoef;
        }
        return MathF.Floor(sum);
    }
}

/// <summary>The price of one car model, 0 where it isn't sold for that currency, and the cards it comes with.</summary>
public class CarServerInfo(int goldPrice, int silverPrice)
{
    public int SLPrice = silverPrice;
    public int GLPrice = goldPrice;
    public List<ItemSettings> carInstalledCards = [];
}

/// <summary>A car with its tuning and cards, sold or given as one.</summary>
public partial class CarPackData
{
    public enum CarPackGroup
    {
        Shop,
        Testing,
        SkillTests,
        TrainingRace,
        BattlePass,
        ClubMembership,
        DailyReward,
        TotalDonate,
        Event,
        Clan,
        RouletteNew,
    }

    /// <summary>The car model, an underscore and a number.</summary>
    public string id = "";
    /// <summary>Its place on the shop's shelf.</summary>
    [JsonPropertyName("pos")] public int position;
    /// <summary>In cents.</summary>
    [JsonPropertyName("p")] public int price;
    /// <summary>Per cent by which that price is already lowered.</summary>
    [JsonPropertyName("d")] public int discount;
    [JsonPropertyName("g")] public CarPackGroup group;
    public SpecialEvent specialEvent;
    [JsonPropertyName("tune")] public CarInstanceTuning? tuning;
    [JsonPropertyName("cd")] public CardData[]? cardsData;
    /// <summary>Sold in a bundle, and so not by itself.</summary>
    public bool existOnBundle;
    /// <summary>Sold beside its model, among the tuned cars. No pack is at present.</summary>
    public bool existOnTuning;
    /// <summary>Also shown in the carousel of offers.</summary>
    public bool showInDonateScroll;

    /// <summary>The car model of the pack.</summary>
    public string GetCarId() => Suffix().Replace(id, "").ToUpperInvariant();

    [GeneratedRegex(@"_[0-9]*\z")]
    private static partial Regex Suffix();
}

public enum ChangeType
{
    None,
    DemoRace,
}

/// <summary>A timed change of the shop's car bundles.</summary>
public class ChangeCarPackData
{
    public ChangeType changeType;
    /// <summary>Which set of bundles replaces the usual one.</summary>
    public int changeId;
    public DateTime expirationDate;
}

/// <summary>The factory colours of a car model.</summary>
public class CarColors
{
    [JsonPropertyName("id")] public string carId = "";
    [JsonPropertyName("gls")] public Glass? glass;
    [JsonPropertyName("p")] public Paint? paint;
    [JsonPropertyName("dp")] public Paint? disksPaint;
}

/// <summary>What was already taken for watching adverts.</summary>
public class CarRewardedVideoData
{
    [JsonPropertyName("chestRvDate")] public string? chestLastDate;
    [JsonPropertyName("carRvDate")] public string? carLastDate;
    /// <summary>Oil, tyres: non-zero when that service was paid by an advert since <see cref="carLastDate"/>.</summary>
    [JsonPropertyName("carRt")] public int[]? repairedType;
}

/// <summary>Travels as its number. The first name begins with a Cyrillic letter: a search for it in Latin ones finds nothing.</summary>
public enum EngineDamage
{
    СylinderBurst,
    CamshaftCrack,
    TurbinePressureReduction,
    ValveDamage,
    FuelPumpDepressurization,
    CylinderDetonation,
    CandleBurnOut,
    ECUOverload,
    FuseBurnedOut,
    FlywheelCleavage,
}

/// <summary>Chassis settings; travels as its number.</summary>
public enum CarParameter
{
    FwdClearance,
    BwdClearance,
    FwdAlignment,
    BwdAlignment,
    Susprension,
}

/// <summary>What an owner can have raised on his car, step by step, for gold.</summary>
public enum PumpParameter
{
    SpikeCD,
    BlockMax,
    TiresTime,
    Fuel,
    CrownTime,
    BoosterTime,
    TiresDamage,
    NitroConsumption,
}
