using Orvo.Contract;

namespace Orvo.Server.Backend.Players;

/// <summary>
/// All that one player has and is, kept as one row: a change is stored whole or not at all. It is stored under the names of the fields, here and in
/// all that they hold. If one gets another name, a step in <see cref="Storage.Upgrades"/> has to rename it in the database, or players lose it.
/// </summary>
internal sealed class PlayerState
{
    public DateTime Created;
    public string? Name;
    /// <summary>Two letters, as the device says.</summary>
    public string? Country;
    public Dictionary<Currency, int> Money = [];
    /// <summary>Everything in the inventory, by instance id; cards on a car too.</summary>
    public Dictionary<string, Item> Items = [];
    /// <summary>By instance id, in the order in which they came.</summary>
    public Dictionary<string, Car> Cars = [];
    /// <summary>Places in the garage, those taken by cars included.</summary>
    public int Capacity;
    /// <summary>The garage's tools that he has bought.</summary>
    public List<GarageExtension> Extensions = [];
    public Dictionary<string, int> Statistics = [];
    /// <summary>Texts that the game reads back: its tutorial step, groups of its tests, and so on.</summary>
    public Dictionary<string, string> Data = [];
    public bool StartMoneyGiven;
    /// <summary>For each thing that driving earns, by its name, how much of it may still be earned.</summary>
    public Dictionary<string, Allowance> Earned = [];
    public List<string> Friends = [];

    public Career Career = new();
    public VipTime Vip = new();
    public Membership Membership = new();
    public BattlePassStatus RacePass = new();
    /// <summary>The race pass of another season, should the date have been wrong when this one began.</summary>
    public LeftRacePass? LeftRacePass;
    public PassTaskState? RacePassTask;
    public UserEventDetail Event = new();
    /// <summary>When that event began. It may come again, with another date and a new pass.</summary>
    public DateTime EventStart;
    /// <summary>The pass of another event, should the date have been wrong when this one began.</summary>
    public LeftEvent? LeftEvent;
    public List<Contract.Tasks.Task> Tasks = [];
    /// <summary>How many of the lessons he has been given as tasks.</summary>
    public int LearningTasks;
    public Popularity Popularity = new();
    public ClickerPlayerData Clicker = new();
    /// <summary>The number of the next daily reward, from 0, and when the last one was taken.</summary>
    public int DailyRewardDay;
    public DateTime DailyRewardTaken;
    /// <summary>By the reward's number, what was paid in place of one that he had already.</summary>
    public Dictionary<int, CurrencyAmount> DailyRewardPaid = [];
    /// <summary>When he last took the free spin of a day, and the one that an advert pays.</summary>
    public DateTime FreeSpin;
    public DateTime AdvertSpin;
    /// <summary>The advert that was begun last and has paid nothing yet.</summary>
    public WatchedAdvert? Advert;
    /// <summary>Whether he has had the one repair that is a present. The present game does not ask for it, as its engines don't break.</summary>
    public bool FirstDamageFixed;
    /// <summary>When an advert last paid for a chest.</summary>
    public DateTime AdvertChest;
    /// <summary>When the day began for which adverts are counted that pay for oil and tyres.</summary>
    public DateTime AdvertService;
    /// <summary>Whether an advert has paid for [oil, tyres] since then: 1 if so.</summary>
    public int[] AdvertServices = [0, 0];
    public CustomizationPlayerData Avatar = new();
    /// <summary>The best result in each challenge, by "group/name". The present game sends none.</summary>
    public Dictionary<string, int> Challenges = [];
    /// <summary>The collections that are complete.</summary>
    public List<string> Collections = [];
    public int ProfileBackground;
    /// <summary>The social networks whose reward was taken.</summary>
    public List<string> Subscriptions = [];
    public RouletteUserDetail Roulettes = new();
    public List<GiftData> Gifts = [];
    /// <summary>Packs that were paid for or won and still wait to become a car.</summary>
    public List<string> Packs = [];
    /// <summary>US dollars, all of them test purchases.</summary>
    public decimal Paid;
    /// <summary>The levels of that total whose reward was taken.</summary>
    public List<int> PaidLevels = [];

    /// <summary>Reports about others today.</summary>
    public List<string> ReportsToday = [];
    public DateTime ReportsDay;
    /// <summary>Who has reported this player, by the reason.</summary>
    public Dictionary<string, List<string>> ReportedBy = [];
    /// <summary>How often he was banned for each reason.</summary>
    public Dictionary<string, int> Bans = [];

    /// <summary>News for other players that they haven't confirmed yet.</summary>
    public List<Message> Outbox = [];
}

internal sealed record LeftRacePass(BattlePassStatus Pass, int Points);

internal sealed record LeftEvent(UserEventDetail Pass, DateTime Start);

internal sealed record WatchedAdvert(string Placement, DateTime Begun);

internal sealed class Item
{
    public string Id = "";
    public string Class = "";
    /// <summary>How many are left of what is spent one by one.</summary>
    public int? Uses;
    public DetailCard? Card;
    /// <summary>The car that it is mounted on.</summary>
    public string? Car;
    /// <summary>A bonnet that was never on a car: its first paint is in its price.</summary>
    public bool Unpainted;
}

/// <summary>The values of a performance card. The place on a car where it belongs is its item's id.</summary>
internal sealed class DetailCard
{
    /// <summary>Acceleration.</summary>
    public int A;
    /// <summary>Nitro.</summary>
    public int C;
    /// <summary>Overheating.</summary>
    public int O;
    /// <summary>Control.</summary>
    public int M;
    public Rarity Rarity;
    public DetailPerk Perk;
    /// <summary>The model that it fits; null for any.</summary>
    public string? Model;
    /// <summary>The number of the collection to which a card belongs that fits any model.</summary>
    public string? Collection;
    /// <summary>In percent; 0 when it is broken.</summary>
    public int Condition = 100;
    /// <summary>When its repair began; null while it is not under repair.</summary>
    public DateTime? Repair;

    public int Stats => A + C + O + M;
}

internal sealed class Car
{
    public string Model = "";
    /// <summary>The pack that it came in, if any.</summary>
    public string? Pack;
    /// <summary>How much is left of oil and tyres, 0 to 1.</summary>
    public float Oil = 1;
    public float Tires = 1;
    /// <summary>In kilometres.</summary>
    public float Odometer;
    public CarInstanceTuning Tuning = new();
    /// <summary>The members' paint that the car wore, in case the membership only seemed to be over because of a wrong date.</summary>
    public LeftPaint? LeftPaint;
    // From here on all is kept for scripts that the present game does not call: its cars neither break nor have these settings.
    /// <summary>What is broken, by the numbers of <see cref="EngineDamage"/>.</summary>
    public List<int> Damages = [];
    /// <summary>The settings of its chassis, 0 to 1, in the game's order.</summary>
    public float[] Parameters = [0, 0, 0, 0, 0];
    /// <summary>The settings of its gearbox; empty while the player has made none.</summary>
    public float[] Gears = [];
    /// <summary>By the property that was raised, how many steps the player has bought for it.</summary>
    public Dictionary<PumpParameter, int> Pumps = [];
}

/// <param name="Began">When that membership began.</param>
/// <param name="Paints">In the order of <see cref="Player.PaintsOf"/>; null where the paint was not for members alone.</param>
internal sealed record LeftPaint(DateTime Began, Paint?[] Paints, Cloud? Smoke);

/// <summary>How much may still be earned, and when that was counted.</summary>
internal sealed class Allowance
{
    public double Left;
    public DateTime At;
    /// <summary>How much of it was given back today for driving alone.</summary>
    public double Alone;
}

internal sealed class VipTime
{
    public ulong Experience;
    public DateTime Ends;
    /// <summary>When it was last extended.</summary>
    public DateTime Changed;
    /// <summary>Extensions that tasks have earned and the player has not got yet.</summary>
    public int Gifts;
}

internal sealed class Membership
{
    public DateTime Ends;
    public DateTime Began;
    /// <summary>Up to when the weekly awards were taken.</summary>
    public DateTime Awarded;
    public bool CarGranted;
    /// <summary>Weeks whose award was taken. They stay when the time is over.</summary>
    public int Weeks;
    /// <summary>Weeks of an earlier membership whose award was not taken.</summary>
    public int Owed;

    /// <summary>Weeks that are paid for and whose award waits, also when the time is over.</summary>
    public int WaitingAt(DateTime now) => Owed + (int)Math.Max(0, ((now < Ends ? now : Ends) - Awarded).TotalDays / 7);
}

internal sealed class PassTaskState
{
    public int Id;
    public float Progress;
    public DateTime Given;
    public bool Claimed;
}

internal sealed class Popularity
{
    public int Level;
    public int Progress;
    /// <summary>How many likes he can still give.</summary>
    public int Bank;
    /// <summary>When <see cref="Bank"/> last became as many as his level allows.</summary>
    public DateTime Refilled;
}

/// <summary>News for another player; its id makes sure that it counts once.</summary>
internal sealed class Message
{
    public string Id = "";
    public string To = "";
    public string Operation = "";
    public string Argument = "";
}
