using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Tasks;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

/// <summary>
/// The backend client. It fills the state of the signed-in player, which lives in <see cref="PlayerState"/>, and tells of changes through its
/// events. Main loop only. Another player replaces everything, so read a name again instead of keeping what it answered.
/// </summary>
public partial class PlayfabController : Component
{
    /// <summary>Generation of special points; players of another one have theirs wiped.</summary>
    public static readonly int wipeID = 10;

    /// <summary>Discount cards that make a car free.</summary>
    public static int dailySpinMaxDiscounts => OrvoSettings.Economy.Services.MostDiscounts;

    // The run.
    public static string? sceneToLoad { get => GameRun.SceneToLoad; set => GameRun.SceneToLoad = value; }
    public static bool IsDisconnected { get => GameRun.LostConnection; set => GameRun.LostConnection = value; }
    public static bool measureUnit { get => GameRun.ImperialUnits; set => GameRun.ImperialUnits = value; }
    public static bool BotModeActive { get => GameRun.AgainstBots; set => GameRun.AgainstBots = value; }

    // The player.
    public static string? playfabId { get => Identity.Now.Id; private set => Identity.SignIn(value); }
    public static string? displayName { get => Identity.Now.DisplayName; set => Identity.Now.DisplayName = value; }
    public static string? EntityId { get => Identity.Now.EntityId; private set => Identity.Now.EntityId = value; }
    public static byte TS { get => Identity.Now.TutorialStep; set => Identity.Now.TutorialStep = value; }
    public static Stack<Notification> notificationsStack => Social.Now.Notifications;
    public static ChestRecorder ChestCounter => Inventory.Now.History;
    public static List<PopularityLevel>? userPopularity { get => Social.Now.Popularity; set => Social.Now.Popularity = value; }
    public static CharacterData? CharacterData { get => Wardrobe.Now.Owned; set => Wardrobe.Now.Owned = value; }
    public static CharacterSamples? CharacterSamples { get => Wardrobe.Now.Looks; set => Wardrobe.Now.Looks = value; }

    // Balances. Others change them through operations that tell of it.
    public static int userSilverPoints => Purse.Now.Silver;
    public static int userGoldPoints => Purse.Now.Gold;
    public static int userCasePoints => Purse.Now.CasePoints;
    public static int userRareKeys => Purse.Now.RareKeys;
    public static int userLegendaryKeys => Purse.Now.LegendaryKeys;
    public static int userSpecialPoints => Purse.Now.SpecialPoints;
    public static int userEventPoints => Purse.Now.EventPoints;
    public static int userClanPoints => Purse.Now.ClanPoints;

    // Cars, garage and inventory.
    public static OrderedDictionary<string, CarInfo> userCars { get => CarPark.Now.Cars; set => CarPark.Now.Cars = value; }
    public static Dictionary<string, CarInstanceTuning> carsTunning { get => CarPark.Now.Tuning; set => CarPark.Now.Tuning = value; }
    public static Dictionary<string, WheelType> PrefsWheelTypeData => CarPark.Now.DriveTypes;
    public static int userGarageCapacity { get => CarPark.Now.Capacity; set => CarPark.Now.Capacity = value; }
    public static List<GarageExtension> userGarageExtensions { get => CarPark.Now.Extensions; set => CarPark.Now.Extensions = value; }
    public static GarageInfo? garageInfo => CarPark.Now.Info;
    public static bool demoRace { get => CarPark.Now.DemoRace; set => CarPark.Now.DemoRace = value; }
    public static Dictionary<string, string> allUserTunning { get => Inventory.Now.Parts; set => Inventory.Now.Parts = value; }
    public static Dictionary<string, ItemSettings> userInvertory { get => Inventory.Now.Cards; private set => Inventory.Now.Cards = value; }
    public static Dictionary<string, ItemSettings> currentChestDetails => Inventory.Now.ChestCards;
    public static Dictionary<string, int> dailySpinCars { get => Inventory.Now.SpinCars; set => Inventory.Now.SpinCars = value; }
    public static Dictionary<string, int> dailySpinCarsDiscount { get => Inventory.Now.SpinDiscounts; set => Inventory.Now.SpinDiscounts = value; }

    // Catalogue and prices.
    public static string[]? availableCars => Catalogue.Now.Models;
    public static Dictionary<string, CarColors> defaultCarColors => Catalogue.Now.CarColors;
    public static Dictionary<string, CarServerInfo> carServerInfo => Catalogue.Now.Cars;
    public static List<ChangeCarPackData> userChangeCarPackData { get => Catalogue.Now.ChangingPacks; private set => Catalogue.Now.ChangingPacks = value; }
    public static Dictionary<string, VirtualCurrencyPrices> tunningPrices => Catalogue.Now.TuningPrices;

    // Progression.
    public static Career? userCareerStatus { get => Passes.Now.Career; set => Passes.Now.Career = value; }
    public static CareerReward? careerData => Passes.Now.CareerLevels;
    public static BattlePassStatus? battlePassStatus { get => Passes.Now.RacePass; set => Passes.Now.RacePass = value; }
    public static List<BattlePassSeason> battlePassSeasons => Passes.Now.RacePassSeasons;
    public static Dictionary<TaskDifficulty, Contract.Tasks.Task> userTasks { get => Journal.Now.Tasks; set => Journal.Now.Tasks = value; }
    public static Queue<TaskUpdateRequest> taskUpdateRequestsQueue => Journal.Now.TaskUpdates;
    public static List<string> collection { get => Journal.Now.Collections; set => Journal.Now.Collections = value; }
    public static SpecialEvent currentSpecialEvent => ServerRules.Now.SpecialEvent;
    public static DateTime? currentSpecialEventEndDate => ServerRules.Now.SpecialEventEnd;

    // Shop, VIP and membership.
    public static List<VIPLevel>? vipData => Passes.Now.VipLevels;
    public static ClubMembershipStatus? clubMembersipStatus { get => Passes.Now.Membership; set => Passes.Now.Membership = value; }
    public static ClubMembershipAward? ClubMembershipAward => Passes.Now.MembershipAward;
    public static List<DailyReward> DailyReward { get => Bonuses.Now.DailyRewards; set => Bonuses.Now.DailyRewards = value; }
    public static DailyRewardUserData? DailyRewardUserData { get => Bonuses.Now.DailyRewardsTaken; set => Bonuses.Now.DailyRewardsTaken = value; }
    public static DailySpinData? dailySpinData => Bonuses.Now.DailySpin;
    public static UserTotalDonate? totalDonateUserData { get => Bonuses.Now.PurchaseLevelsTaken; set => Bonuses.Now.PurchaseLevelsTaken = value; }
    public static List<TotalDonateLvl> TotalDonateLevels => Bonuses.Now.PurchaseLevels;
    public static float UserTotalDonateValueInUSD { get => Bonuses.Now.PurchaseTotal; set => Bonuses.Now.PurchaseTotal = value; }
    public static List<string> donatePacks { get => Bonuses.Now.BoughtPacks; set => Bonuses.Now.BoughtPacks = value; }
    public static ClickerPlayerData? ClickerPlayerData { get => Bonuses.Now.ClickerProgress; set => Bonuses.Now.ClickerProgress = value; }
    public static ClickerData? ClickerData => Bonuses.Now.Clicker;
    public static Dictionary<string, bool> userSocialSubscriptions { get => Bonuses.Now.Subscriptions; set => Bonuses.Now.Subscriptions = value; }

    // What the server sets.
    public static List<GameTypeSettings> overrideGameTypeSettings { get => ServerRules.Now.GameTypes; private set => ServerRules.Now.GameTypes = value; }
    public static float[]? skillTestsWinRate { get => ServerRules.Now.SkillTestWinRates; private set => ServerRules.Now.SkillTestWinRates = value; }
    public static bool moderationMode
    {
        get => ServerRules.Now.ModerationMode;
        private set => Backend.WantsLatestScripts = ServerRules.Now.ModerationMode = value;
    }
    public static AzureVersion AzureVersion { get => ServerRules.Now.SocialVersion; private set => ServerRules.Now.SocialVersion = value; }
    public static List<UniqueMetricsType> uniqueMetrics { get => ServerRules.Now.ReportedFacts; private set => ServerRules.Now.ReportedFacts = value; }

    // What is asked of the running client.
    public bool playfabDataLoaded => Identity.Now.IsLoaded;
    public HashSet<string> loadedData => Identity.Now.LoadedSteps;
    public int _daysSinceCreation => Identity.Now.DaysSinceCreation;
    public CarRewardedVideoData? RewardedVideoData { get => Bonuses.Now.VideoCars; set => Bonuses.Now.VideoCars = value; }
    public bool _hasNoADSItem { get => Inventory.Now.HasNoAds; set => Inventory.Now.HasNoAds = value; }
    public bool HasTempNoADSItem { get => Inventory.Now.HasNoAdsToday; set => Inventory.Now.HasNoAdsToday = value; }
    public bool _hasStarterBundleItem { get => Inventory.Now.HasStarterBundle; set => Inventory.Now.HasStarterBundle = value; }
    public bool HasClanToken { get => Inventory.Now.HasClanToken; set => Inventory.Now.HasClanToken = value; }
    public float adsInterval => Bonuses.Now.AdvertInterval;
    public double lastAdsTime { get => Bonuses.Now.LastAdvertTime; set => Bonuses.Now.LastAdvertTime = value; }
    public Queue<ItemSettings> sellDetailRequestsQueue => Inventory.Now.Sales;
    public Queue<IReadOnlyList<ItemSettings>> sellDetailsRequestsQueue => Inventory.Now.GroupSales;
}
