using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

/// <summary>
/// The backend client. It keeps the whole state of the signed-in player for the run of the game; every part reads it here and hears of changes
/// through its events. Main loop only. A loaded container replaces the old one, so read the field again instead of keeping it.
/// </summary>
public partial class PlayfabController : Component
{
    /// <summary>Generation of special points; players of another one have theirs wiped.</summary>
    public static readonly int wipeID = 10;

    /// <summary>Discount cards that make a car free.</summary>
    public static readonly int dailySpinMaxDiscounts = 10;

    public static PlayfabController? instance;
    public static string? playfabId;
    /// <summary>The player's name as others see it.</summary>
    public static string? displayName { get; set; }
    public static string? EntityId;
    /// <summary>The scene that the loading scene opens next.</summary>
    public static string? sceneToLoad;
    /// <summary>The connection broke during a match.</summary>
    public static bool IsDisconnected;
    /// <summary>Miles and feet in place of kilometres and metres.</summary>
    public static bool measureUnit;
    /// <summary>The step of the tutorial.</summary>
    public static byte TS;
    /// <summary>A match against drivers played by the game.</summary>
    public static bool BotModeActive;
    public static Stack<Notification> notificationsStack = new();
    public static ChestRecorder ChestCounter = new();

    // Balances.
    public static int userSilverPoints;
    public static int userGoldPoints;
    public static int userCasePoints;
    public static int userRareKeys;
    public static int userLegendaryKeys;
    public static int userSpecialPoints;
    public static int userEventPoints;
    public static int userClanPoints;

    // Cars, garage and inventory; keys are instance ids unless told otherwise.
    public static OrderedDictionary<string, CarInfo> userCars = [];
    public static Dictionary<string, CarInstanceTuning> carsTunning = [];
    /// <summary>From the item's name to its instance.</summary>
    public static Dictionary<string, string> allUserTunning = [];
    public static Dictionary<string, ItemSettings> userInvertory = [];
    /// <summary>Things that take a place in the inventory without being cards.</summary>
    public static int inventoryExtraItemsCount;
    public static Dictionary<string, ItemSettings> currentChestDetails = [];
    public static int userGarageCapacity = 2;
    public static List<GarageExtension> userGarageExtensions = [];
    public static GarageInfo? garageInfo;
    /// <summary>The models that the shop sells.</summary>
    public static string[]? availableCars;
    /// <summary>By model.</summary>
    public static Dictionary<string, CarColors> defaultCarColors = [];
    public static List<ChangeCarPackData> userChangeCarPackData = [];
    public static bool demoRace;

    // Catalogue and prices.
    /// <summary>By model.</summary>
    public static Dictionary<string, CarServerInfo> carServerInfo = [];
    /// <summary>By item name.</summary>
    public static Dictionary<string, VirtualCurrencyPrices> tunningPrices = [];
    /// <summary>Cars won at the daily spin and not taken yet, by model.</summary>
    public static Dictionary<string, int> dailySpinCars = [];
    /// <summary>Discount cards won at the daily spin, by model.</summary>
    public static Dictionary<string, int> dailySpinCarsDiscount = [];
    public static DailySpinData? dailySpinData;

    // Progression.
    public static Career? userCareerStatus;
    public static CareerReward? careerData;
    public static BattlePassStatus? battlePassStatus;
    public static List<BattlePassSeason> battlePassSeasons = [];
    public static Dictionary<TaskDifficulty, Contract.Tasks.Task> userTasks = [];
    public static Queue<TaskUpdateRequest> taskUpdateRequestsQueue = new();
    /// <summary>The completed ones.</summary>
    public static List<string> collection = [];
    public static SpecialEvent currentSpecialEvent = SpecialEvent.None;
    public static DateTime? currentSpecialEventEndDate;

    // Shop, VIP and membership.
    public static VIP? _userVipStatus;
    public static List<VIPLevel>? vipData;
    public static ClubMembershipStatus? clubMembersipStatus;
    public static ClubMembershipAward? ClubMembershipAward;
    public static List<DailyReward> DailyReward = [];
    public static DailyRewardUserData? DailyRewardUserData;
    public static UserTotalDonate? totalDonateUserData;
    public static List<TotalDonateLvl> TotalDonateLevels = [];
    public static float UserTotalDonateValueInUSD;
    public static List<string> donatePacks = [];
    public static ClickerPlayerData? ClickerPlayerData;
    public static ClickerData? ClickerData;
    public static Dictionary<string, bool> userSocialSubscriptions = [];
    public static WatchedVideoData? _watchedVideoData;

    // Social.
    public static List<PopularityLevel>? userPopularity;

    // What the server sets for all players.
    public static List<GameTypeSettings> overrideGameTypeSettings = [];
    public static float[]? skillTestsWinRate;
    public static bool moderationMode;
    public static AzureVersion AzureVersion = new();
    public static List<UniqueMetricsType> uniqueMetrics = [];

    // Avatar.
    public static CharacterData? CharacterData;
    public static CharacterSamples? CharacterSamples;

    // What belongs to the running client.
    public bool playfabDataLoaded;
    public List<string> loadedData = [];
    public CarRewardedVideoData? RewardedVideoData;
    public int _daysSinceCreation = 30;
    public bool _hasNoADSItem;
    public bool HasTempNoADSItem;
    public bool _hasStarterBundleItem;
    public bool HasClanToken;
    /// <summary>Seconds between two adverts.</summary>
    public float adsInterval = 300;
    public double lastAdsTime;
    public Queue<ItemSettings> sellDetailRequestsQueue = new();
    public Queue<IReadOnlyList<ItemSettings>> sellDetailsRequestsQueue = new();
}
