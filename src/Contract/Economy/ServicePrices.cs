namespace Orvo.Contract;

/// <summary>What the workshop takes, and what it pays.</summary>
public class ServicePrices
{
    public DetailRates Details = new();
    /// <summary>What a broken card still brings.</summary>
    public int BrokenDetailPrice;
    /// <summary>Hours that the repair of a worn-out common card takes.</summary>
    public float MechanicFactor;
    /// <summary>Per cent of condition that a card loses each time when driving wears one.</summary>
    public int DetailWear;

    public int StartSilver;
    /// <summary>How many cars a newcomer has room for.</summary>
    public int GarageCapacity;
    /// <summary>The price in gold of the next place for a car, by how many places there are; <see cref="CarOrigin.HasOwnPlace"/> tells which don't count.</summary>
    public int[] CapacityPrices = [];
    public Dictionary<GarageExtension, CurrencyAmount> Extensions = [];

    /// <summary>Silver for new oil.</summary>
    public int Oil;
    /// <summary>Silver for new tyres.</summary>
    public int Tires;
    /// <summary>Silver for each engine damage.</summary>
    public int EngineDamage;
    public CurrencyAmount Plate = new();
    public Dictionary<PaintType, PaintOffer> Paints = [];
    public CurrencyAmount Neon = new();
    public CurrencyAmount Smoke = new();
    public CurrencyAmount WheelType = new();
    /// <summary>One step of a <see cref="PumpParameter"/>.</summary>
    public CurrencyAmount Pump = new();
    /// <summary>How many steps each <see cref="PumpParameter"/> has.</summary>
    public int MostPumps;
    /// <summary>Another name, in gold. The first one is free.</summary>
    public int Nickname;
    /// <summary>How many performance cards the player has room for.</summary>
    public int DetailLimit;
    /// <summary>How many more a member of the club has room for, by the weeks of his membership.</summary>
    public int[] DetailLimitForMembers = [];
    /// <summary>How many won discounts make a car free.</summary>
    public int MostDiscounts;

    private const int MostSpent = 5;

    /// <summary>How many of the discounts won for a car its purchase uses up. The rest lower the price of the next one.</summary>
    public static int DiscountsSpent(int won) => Math.Clamp(won, 0, MostSpent);

    /// <summary>Whether the paint is only for members of the club. Paints travel as numbers, so a client may send one that doesn't exist.</summary>
    public bool IsForMembers(Paint paint) => Paints.GetValueOrDefault((PaintType)paint.type) is { ForMembers: true };
}

/// <summary>What a paint costs, in silver, and who may spray it.</summary>
public class PaintOffer
{
    public int Body;
    /// <summary>For each axle.</summary>
    public int Rims;
    public GarageExtension? Tool;
    public bool ForMembers;
}
