using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Presents for coming back, for buying, for watching and for clicking.</summary>
public sealed class Bonuses : PlayerState<Bonuses>
{
    public List<DailyReward> DailyRewards { get; set; } = [];
    public DailyRewardUserData? DailyRewardsTaken { get; set; }
    public DailySpinData? DailySpin { get; set; }

    public List<TotalDonateLvl> PurchaseLevels { get; set; } = [];
    public UserTotalDonate? PurchaseLevelsTaken { get; set; }
    /// <summary>US dollars.</summary>
    public float PurchaseTotal { get; set; }
    /// <summary>All packs whose car the player has received: not only those that he bought, but also won ones and those that his clan opened.</summary>
    public List<string> BoughtPacks { get; set; } = [];

    public RouletteConfigs? Roulettes { get; set; }
    public RouletteUserDetail? RouletteProgress { get; set; }
    /// <summary>Requests for spins whose answer never came, by wheel: the server may have made the spin.</summary>
    public Dictionary<string, string> UnansweredSpins { get; } = [];

    public ClickerData? Clicker { get; set; }
    public ClickerPlayerData? ClickerProgress { get; set; }
    /// <summary>Taps on the lucky charm that the server does not know of yet.</summary>
    public int UnsentTaps { get; set; }
    /// <summary>A request with taps is running just now.</summary>
    public bool AreTapsUnderway { get; set; }
    /// <summary>
    /// Taps that were sent to the server and not answered yet. They are sent again if their request has failed, and count as unsent, too.
    /// </summary>
    public TapBundle? UnansweredTaps { get; set; }
    /// <summary>By social network: whether the player has had his reward for it.</summary>
    public Dictionary<string, bool> Subscriptions { get; set; } = [];

    /// <summary>When videos last paid for a chest, and for service on a car.</summary>
    public CarRewardedVideoData? VideoCars { get; set; }
    /// <summary>Seconds between two adverts that come unasked. Those that pay the player have their own pauses.</summary>
    public float AdvertInterval { get; set; } = 300;
    /// <summary>When an advert last came unasked, by <see cref="Clock.RealTime"/>.</summary>
    public double LastAdvertTime { get; set; }
}

/// <param name="Request">By this the server recognises taps that are sent again.</param>
public sealed record TapBundle(int Taps, string Request);
