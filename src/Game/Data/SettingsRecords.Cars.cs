using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>A car pack sold together with money and clothes.</summary>
public class CarBundleData
{
    public string id = "";
    /// <summary>Its place in the shop.</summary>
    public int position;
    /// <summary>In cents of real money.</summary>
    public int price;
    /// <summary>Per cent by which the price is already lowered.</summary>
    public int discount;
    public string carPackId = "";
    /// <summary>Whether the garage's main screen shows it among the offers.</summary>
    public bool showInDonateScroll;
    public List<Price> currencies = [];
    /// <summary>The ids of the clothes. At present no bundle has any.</summary>
    public List<string> characterItems = [];
    public ChangeCarPackData changeData = new();

    /// <summary>
    /// One bundle of every changing kind, the one that its running offer names (without an offer, number 0), then all lasting ones.
    /// The bundles of the demonstration race are for those who may still buy the starter bundle.
    /// </summary>
    public static List<CarBundleData> Choose(IEnumerable<CarBundleData> all, IReadOnlyCollection<ChangeCarPackData> offers, bool canBuyStarter)
    {
        var bundles = all.ToList();
        var changing = bundles.Where(bundle => bundle.changeData.changeType is var type && type != ChangeType.None
            && (canBuyStarter || type != ChangeType.DemoRace));
        var chosen = new List<CarBundleData>();
        foreach (var kind in changing.GroupBy(bundle => bundle.changeData.changeType))
        {
            var target = offers.FirstOrDefault(offer => offer.changeType == kind.Key)?.changeId ?? 0;
            if (kind.FirstOrDefault(bundle => bundle.changeData.changeId == target) is { } bundle) chosen.Add(bundle);
        }
        chosen.AddRange(bundles.Where(bundle => bundle.changeData.changeType == ChangeType.None));
        return chosen;
    }
}

public class CarSoundData
{
    public string carName = "";
    public CarSoundConfig soundConfig = new();
}

/// <summary>A sound that a car with a certain body kit may make while its driver uses nitro.</summary>
public class AccessoryRandomSound
{
    /// <summary>How often it is not heard, in percent: despite the name, a greater number makes it rarer.</summary>
    public int Chance { get; init; } = 30;
    /// <summary>A sound event.</summary>
    public string Sound { get; init; } = "";
    public string Car { get; init; } = "";
    /// <summary>The number of the body kit.</summary>
    public int BodyKitTarget { get; init; }
}

/// <summary>A driver played by the game: how he is shown, and what he drives.</summary>
public class ConfiguringBots
{
    public string nameBot = "";
    public int popularityLv;
    public int careerLevel;
    public int careerMedalLevel;
    public float acceleration;
    public float noS;
    public float overheat;
    public float controllability;
    public CarPackData carPackData = new();
    /// <summary>Nothing in the game reads it.</summary>
    public CharacterConfig characterConfig = new();
}

/// <summary>What a perk of a detail card does.</summary>
public class Perk
{
    public DetailPerk perkType;
    /// <summary>Its strength; what it measures differs from perk to perk.</summary>
    public float value;
    /// <summary>In percent: how often an overheated engine earns silver. Other perks always work.</summary>
    public byte chance;
}

/// <summary>The stats of a car: acceleration, nitro, cooling and control.</summary>
public enum ANOMChooser
{
    A,
    N,
    O,
    M,
}

/// <summary>A set of cards that raises a stat.</summary>
public class Collection
{
    public byte id;
    public string name = "";
    public ANOMChooser bonusType;
    /// <summary>The whole bonus of a car with one card of the set, with two, and so on.</summary>
    public int[] bonus = [];
}
