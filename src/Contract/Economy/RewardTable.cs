namespace Orvo.Contract;

public class RewardTable
{
    /// <summary>The presents for consecutive days; after the last one they start again.</summary>
    public List<DailyReward> Daily = [];
    public DailySpinData Spin = new();
    /// <summary>What a player gets once he has spent so much real money in all.</summary>
    public List<TotalDonateLvl> PurchaseTotal = [];
    public ClickerData Clicker = new();
    public List<PopularityLevel> Popularity = [];
    /// <summary>What the player gets once for each network where he follows the game, and for a review.</summary>
    public Dictionary<string, CurrencyAmount> Subscriptions = [];
    public ClubMembershipAward Membership = new();
    /// <summary>The avatar parts that a player gets for finding all cans of the event.</summary>
    public string[] EventSet = [];
    public ReportRules Reports = new();
}

/// <summary>Who may report others, how many reports bring a ban, and how long it lasts.</summary>
public class ReportRules
{
    public int ReportsPerDay;
    /// <summary>How many days old an account must be for its reports to count.</summary>
    public int DaysToReport;
    /// <summary>The career level from which on a player's reports of cheating count, the first level being 1.</summary>
    public int LevelForCheating;
    /// <summary>The same for reports of bullying.</summary>
    public int LevelForBullying;
    public int ReportsForCheatingBan;
    public int ReportsForBullyingBan;
    /// <summary>How long a ban for cheating lasts: the first one, the second and so on. The last number is for all later ones, too.</summary>
    public int[] CheatingHours = [];
    /// <summary>The same for bullying.</summary>
    public int[] BullyingHours = [];
}

public class AvatarTable
{
    public AvatarGroup[] Male = [];
    public AvatarGroup[] Female = [];
    public AvatarGroup[] Animations = [];

    /// <summary>The garments that everybody owns, for both bodies.</summary>
    public string[] FirstParts = [];
    /// <summary>The gestures that everybody knows.</summary>
    public string[] FirstAnimations = [];
    public CurrencyAmount SlotPrice = new();

    /// <summary>The look that each slot for a saved look starts with; its items come with the slot.</summary>
    public AvatarSample[] Samples = [];

    public int MostSlots => Samples.Length;

    /// <summary>The garments that a newcomer owns: those that everybody has, and those of his first look.</summary>
    public IEnumerable<string> PartsAtFirst(SkinType skin) => Samples[0].Skin == skin ? FirstParts.Union(Samples[0].Parts) : FirstParts;

    /// <summary>Each item with its price, as the avatar shop lists it.</summary>
    public CustomizationTitleData Offers => new()
    {
        maleItems = [.. Male.SelectMany(group => group.Items)],
        femaleItems = [.. Female.SelectMany(group => group.Items)],
        animations = [.. Animations.SelectMany(group => group.Items)],
        increaseSamplesCountPrice = SlotPrice,
        maxSamplesCount = MostSlots,
    };
}

/// <summary>The whole looks that can be put on, and given, at once.</summary>
public class AvatarLooks
{
    public Dictionary<SkinType, AvatarLook[]> SkinPresets = [];
}

public class AvatarLook
{
    public int Id;
    public AvatarLookPart[] CharacterParts = [];
}

public class AvatarLookPart
{
    public string Group = "";
    public int Id;
}

/// <summary>A look for one body: "Shirt_8", "Pants_0". Where it names nothing, the body wears what it has from the start.</summary>
public class AvatarSample
{
    public SkinType Skin;
    public string[] Parts = [];
}

/// <summary>Items of one group: Hat_0, Hat_1 and so on, each with its price.</summary>
public class AvatarGroup
{
    public string Group = "";
    public Currency Currency;
    /// <summary>By item number.</summary>
    public int[] Prices = [];

    /// <summary>Where a player wins the items that aren't for sale, by item number.</summary>
    public Dictionary<int, ReceivingType> Prizes = [];

    /// <summary>The numbers of new items, which carry a mark until the player has looked at them.</summary>
    public int[] New = [];

    public IEnumerable<CustomizationItem> Items => Prices.Select((price, number) =>
        new CustomizationItem { id = $"{Group}_{number}", price = new(Currency, price), receivingType = Prizes.GetValueOrDefault(number) });
}

/// <summary>Inventory items that are traded in for a pass or the membership as soon as that can be opened.</summary>
public static class Tokens
{
    public const string RacePass = "racepass_premium";
    public const string Career = "career_premium";
    public const string Membership = "club_membership";
    public const string EventPass = "event_premium";
}

/// <summary>Something sold for real money; here it is only ever a test purchase.</summary>
public class Product
{
    public string Id = "";
    /// <summary>US dollars.</summary>
    public decimal Price;
    public CurrencyAmount[] Currencies = [];
    /// <summary>Inventory items, such as tokens for a pass.</summary>
    public string[] Items = [];
    public string? CarPack;
    /// <summary>The event during which the shop offers another version of this product for a while.</summary>
    public ChangeType Change;
    /// <summary>Which version this is; the usual one is 0.</summary>
    public int ChangeId;
    /// <summary>Per cent that the price is already lowered by.</summary>
    public int Discount;
    /// <summary>Can also be bought for a friend.</summary>
    public bool Gift;
}
