using Orvo.Contract;

namespace Orvo.Game.Data;

// Colours, animations, cameras, and what belongs nowhere else.
public partial class OrvoSettings
{
    public Color standardTextColor;
    public Color greenColor;
    public Color careerIndicatorColor;
    public Color clubMembershipNickColor;
    /// <summary>
    /// These two don't tell who is online: they colour what somebody wins or loses by the bomb. The "С" in both names is a Cyrillic letter, here and in the
    /// settings file.
    /// </summary>
    public Color onlineСolor;
    public Color offlineСolor;
    public Color winnerOfHuntColor;
    public Color huntersColor;
    public Dictionary<int, Color> detailRarityColors = [];
    public List<CurrencyVisual> currenciesVisual = [];

    /// <summary>What colour grading makes of a scene's picture.</summary>
    public Dictionary<string, Grading> colorsOfScenes = [];
    /// <summary>How the lucky charm on the dashboard, which the player taps, looks on each of its levels.</summary>
    public List<ClickerLevelVisual> clickerLevelVisuals = [];

    /// <summary>From where the circling camera first looks at the car: degrees round it.</summary>
    public float orbitXValue = 160;
    /// <summary>The same as a share of its height, only for a car that is parked for others to look at.</summary>
    public float orbitYValue = 0.33f;
    /// <summary>From where it looks at the car from behind: degrees round it.</summary>
    public float behindOrbitXValue = 340;
    /// <summary>The same as a share of its height.</summary>
    public float behindOrbitYValue = 0.33f;
    /// <summary>Nothing reads this, nor the three settings after it.</summary>
    public Curve cameraY = new();
    public float cameraShakePowerBounds = 0.1f;
    public float cameraShakeBoundsTime = 0.2f;
    public ShakeMode cameraShakeMode = ShakeMode.XYZ;

    public EventViewConfig EventViewConfig = new();
    public List<SupportMenu> customerSupportMenu = [];

    /// <summary>Days after the game's start when it reminds the player of itself.</summary>
    public int firstNotifyInDays = 1;
    public int secondNotifyInDays = 2;
    public int thridNotifyInDays = 7;
    public int fourthNotifyInDays = 30;
    /// <summary>Hours before the end of something that the game reminds the player of it.</summary>
    public int clanSeasonEndsBeforeInHours = 24;
    public int vipEndsBeforeInHours = 24;
    public int clubEndsBeforeInHours = 24;
    public int eventEndsBeforeInHours = 24;
    public int bpEndsBeforeInHours = 24;
    /// <summary>Nothing reads this.</summary>
    public int maxNotificationsPerHour = 5;

    /// <summary>Seconds in which <see cref="chatMaxRate"/> messages are allowed.</summary>
    public float chatRateTime = 60;
    public int chatMaxRate = 10;
    public float chatDelayBetweenMessages = 1;
    /// <summary>The greatest loudness of other players' voices while they are muffled.</summary>
    public float muffleVoiceVolume;
    /// <summary>Seconds until a player can like the same one again.</summary>
    public int pauseBetweenLikes;
    public ReportSystemData reportSystemData = new();

    /// <summary>Seconds for which silver is offered for a video after a match.</summary>
    public float VideoDelayTime;
    /// <summary>In how many matches of a kind the player is reminded of what to do.</summary>
    public byte numberEducationalImpressions;
    /// <summary>Kilometres to miles.</summary>
    public float milesRatio;
    /// <summary>Seconds until the shop's row of offers turns to the next page by itself.</summary>
    public float donateCarsScrollDelay = 30;
    public Dictionary<IdleAnimationType, IdleRandomizeSettings> idleRandomizeSettings = [];
    /// <summary>The ranges of the photo mode's sliders.</summary>
    public MinMaxValuePairFloatDrone[] rangeFloatValues = [];
    public string idPlayListYoutubeEnglish = "";
    public string idPlayListYoutubeRussian = "";
    public int maxResultsVideo;
    /// <summary>Nothing reads these two.</summary>
    public int minShowBannerCareerLevel = 5;
    public float rateIncreaseHeart;

    /// <summary>The key of the video service. It is a secret of this installation and never part of the game's data.</summary>
    public static string apiKey => Store.Device.GetText("videoApiKey");

    /// <summary>The colour and the text icon of a currency's code.</summary>
    public (Color Color, string IconCode) GetCurrencyVisual(string currencyCode) =>
        currenciesVisual.Find(visual => visual.Code.ToString() == currencyCode) is { } found ? (found.Color, found.IconCode) : (new Color(1, 0, 1), "");
}

public class CurrencyVisual
{
    public Currency Code;
    /// <summary>The icon as text: &lt;sprite=4&gt;.</summary>
    public string IconCode = "";
    public Color Color;
}

public class ClickerLevelVisual
{
    /// <summary>The picture's path.</summary>
    public string sprite = "";
    public Color color;
}

/// <summary>A question of the support menu and its answer, by text keys.</summary>
public class SupportMenu
{
    public string nameProblem = "";
    public string solvingProblem = "";
    /// <summary>Whether the answer offers to write to us.</summary>
    public bool supportButton;
}

/// <summary>What it takes to report a player, and what reports lead to.</summary>
public class ReportSystemData
{
    /// <summary>Career levels.</summary>
    public int targetLevelForCheatingReport;
    public int targetLevelForBullyingReport;
    public int dailyReportsLimit;
    /// <summary>Nothing in the game reads this, nor the three after it.</summary>
    public int countOfReportsForCheatingBan;
    public int countOfReportsForBullyingBan;
    public List<int> punishmentForCheating = [];
    public List<int> punishmentForBullying = [];
}

/// <summary>How an avatar that stands about chooses what to do.</summary>
public class IdleRandomizeSettings
{
    /// <summary>Seconds until it moves.</summary>
    public int timeThreshold;
    /// <summary>How many movements it draws from.</summary>
    public int animationCount;
}

public class MinMaxValuePairFloatDrone
{
    public FloatKey key;
    public Vector2 minMax = new(-1, 1);
}
