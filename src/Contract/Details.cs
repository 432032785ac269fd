using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>The place of a detail card on the car. A card's item id is one of these names.</summary>
public enum CarDetailClass
{
    Camshaft,
    Suspension,
    Exhaust,
    Piston,
    Crankshaft,
    Flywheel,
    Turbine,
    Ecu,
    GearOfCamshaft,
}

public enum Rarity
{
    Common,
    Rare,
    Legendary,
    /// <summary>Belongs to a collection and fits every car.</summary>
    Collectional,
}

/// <summary>What a card does besides its stats. Cards and settings keep the number; the game's Tacom and CardStats say how each perk works.</summary>
public enum DetailPerk
{
    None = 0,
    NitroTempReduce = 1,
    DriftComboAccelerationBoost = 2,
    PerRareDetailBoost = 3,
    BombCrownBoost = 4,
    DriftComboBoost = 5,
    DriftComboSpeed = 6,
    DriftPointsSpeedBoost = 7,
    PerRareDetailMBoost = 8,
    PerRareDetailOBoost = 9,
    PerRareDetailNBoost = 10,
    PerRareDetailWOPerkMBoost = 11,
    PerRareDetailWOPerkNBoost = 12,
    PerRareDetailWOPerkOBoost = 13,
    HighSpeedNitroBoost = 14,
    BombCrownNitroBoost = 15,
    BombLooseGuard = 101,
    CrownTakeGuard = 102,
    LegendaryDetailsBoost = 103,
    CrownBombBoost2 = 104,
    JumpCooldownBoost = 105,
    CrownTempReduce = 106,
    BombTempReduce = 107,
    HighSpeedNitroBoost2 = 108,
    BombCrownNitroBoost2 = 109,
    NitroTempReduce2 = 110,
    LegendaryDetailsBoostM = 111,
    LegendaryDetailsBoostO = 112,
    LegendaryDetailsBoostN = 113,
    CrownSilverBoost = 201,
    BombSilverBoost = 202,
    OverheatSilverBoost = 203,
    CollectionDetailBoost = 204,
    PerUsualDetailABoost = 205,
    PerUsualDetailOBoost = 206,
    PerUsualDetailMBoost = 207,
    PerUsualDetailNBoost = 208,
    NitroPowerBoost = 209,
    AntiRotation = 210,
    FlighInControl = 211,
}

/// <summary>The four stats of a card as an inventory item carries them under "acom": acceleration, nitro, overheating and control.</summary>
public class ACOM
{
    public int a;
    public int c;
    public int o;
    public int m;
}

/// <summary>A detail card as offers, packs and chests describe it.</summary>
public class CardData
{
    /// <summary>A <see cref="CarDetailClass"/> name.</summary>
    [JsonPropertyName("id")] public string itemName = "";
    /// <summary>The collection number; only collection cards use it.</summary>
    [JsonPropertyName("c")] public int col;
    [JsonPropertyName("a")] public int acceleration;
    [JsonPropertyName("n")] public int nitro;
    [JsonPropertyName("o")] public int overheat;
    [JsonPropertyName("m")] public int control;
    [JsonPropertyName("r")] public int rarity;
    [JsonPropertyName("p")] public int perk;

    public static implicit operator ItemSettings(CardData card) => new(
        card.itemName, itemID: "", carID: "", card.rarity == (int)Rarity.Collectional ? card.col.ToString() : "",
        Enum.Parse<CarDetailClass>(card.itemName), (DetailPerk)card.perk, card.rarity,
        card.acceleration, card.nitro, card.overheat, card.control, condition: 100, repairs: false, repairsStartTime: default, mechanicFactor: 1);
}

/// <summary>One performance detail card that a player holds.</summary>
public class ItemSettings : IComparable<ItemSettings>
{
    /// <summary>By rarity.</summary>
    public static readonly float[] sellDetailPriceMultipliers = [1, 1.5f, 2, 3];

    /// <summary>The price factors in force; set once from the shared tables.</summary>
    public static DetailRates Rates { get; set; } = new();

    /// <summary>Its place on the car.</summary>
    public CarDetailClass typeID;
    /// <summary>It is under repair.</summary>
    public bool repairs;
    public DateTime repairsStartTime;
    public DetailPerk perk;
    /// <summary>Hours that the repair of a fully broken common card takes.</summary>
    public float mechanicFactor;
    public string itemName;
    /// <summary>The car model that the card is made for; empty for any.</summary>
    public string carID;
    /// <summary>Tells this very card from others of its kind.</summary>
    public string itemID;
    /// <summary>The collection's number as text; empty for none.</summary>
    public string col;
    public int acceleration;
    /// <summary>The stat N: nitro.</summary>
    public int cooling;
    public int overheat;
    /// <summary>The stat M: control.</summary>
    public int mass;
    public int rarity;
    /// <summary>Per cent; a card at 0 is broken.</summary>
    public byte condition = 100;
    /// <summary>New to the player.</summary>
    public bool notificationNeeded;

    public ItemSettings(string itemName, string itemID, string carID, string col, CarDetailClass typeID, DetailPerk perk, int rarity,
        int a, int c, int o, int m, byte condition, bool repairs, DateTime repairsStartTime, float mechanicFactor)
    {
        this.itemName = itemName;
        this.itemID = itemID;
        this.carID = carID;
        this.col = col;
        this.typeID = typeID;
        this.perk = perk;
        this.rarity = rarity;
        acceleration = a;
        cooling = c;
        overheat = o;
        mass = m;
        this.condition = condition;
        this.repairs = repairs;
        this.repairsStartTime = repairsStartTime;
        this.mechanicFactor = mechanicFactor;
    }

    public int Stats => acceleration + cooling + overheat + mass;

    public int GetPrice() => Rates.SalePrice(rarity, Stats);

    public int GetRepairPrice() => Rates.RepairPrice(rarity, Stats);

    public int GetSpeedUpRepairPrice() => Rates.speedUpDetailRepairPrices[rarity];

    /// <summary>The order of lists: rarest first, then dearest.</summary>
    public int CompareTo(ItemSettings? other)
    {
        if (other == null) return -1;
        return rarity != other.rarity ? other.rarity.CompareTo(rarity) : other.GetPrice().CompareTo(GetPrice());
    }

    /// <summary>Moves the cards that fit a car model to the front and keeps the order otherwise.</summary>
    public static void SortByCar(string carModel, ref List<ItemSettings> listToSort)
    {
        var ordered = listToSort.OrderByDescending(card => card.Fits(carModel)).ToList();
        listToSort.Clear();
        listToSort.AddRange(ordered);
    }

    public bool Fits(string carModel) => carID == carModel || carID.Length == 0 || rarity == (int)Rarity.Collectional;
}

/// <summary>The factors behind what detail cards and cars are worth, the same for the shop that pays and the screen that shows.</summary>
public class DetailRates
{
    /// <summary>What a gold coin of a car's price counts when the car is sold.</summary>
    public const int SilverPerGold = 2000;
    /// <summary>What each point of a card's stats is worth.</summary>
    public const int SilverPerPoint = 100;

    // The shares of their worth that cars and cards bring when they are sold. What a card's repair costs goes by the second one, too.
    public float sellCarCoef = 1;
    public float sellDetailCoef = 1;
    /// <summary>By rarity, a share of the sale price.</summary>
    public float[] detailRepairCoef = [1, 1, 1, 1];
    /// <summary>By rarity, in gold.</summary>
    public int[] speedUpDetailRepairPrices = [1, 1, 1, 1];

    public int SalePrice(int rarity, int stats) =>
        (int)MathF.Floor(ItemSettings.sellDetailPriceMultipliers[rarity] * (stats * SilverPerPoint) * sellDetailCoef);

    public int RepairPrice(int rarity, int stats) =>
        (int)MathF.Floor(sellDetailCoef * (stats * SilverPerPoint) * ItemSettings.sellDetailPriceMultipliers[rarity] * detailRepairCoef[rarity]);

    /// <summary>Seconds that a repair takes, by the card's wear and the owner's VIP factor.</summary>
    public static double RepairSeconds(float mechanicFactor, float vipFactor, int rarity, int condition) =>
        mechanicFactor * vipFactor * 3600 * ItemSettings.sellDetailPriceMultipliers[rarity] * (100 - condition) / 100;
}
