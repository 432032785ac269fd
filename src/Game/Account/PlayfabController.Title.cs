using System.Globalization;
using System.Text.Json;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// What the server sets for everybody, whether this version may play, and what the player's record says about him.
public partial class PlayfabController
{
    /// <summary>The <see cref="Identity.TutorialStep"/> of players who are no newcomers: everybody who has played before.</summary>
    internal const byte Settled = 2;

    private static readonly Dictionary<string, Action<string>> TitleData = new()
    {
        ["OverrideGameType"] = static text => ServerRules.Now.GameTypes = [.. Read<List<GameTypeSettings>>(text).Select(Complete)],
        ["moderationMode77"] = static text => moderationMode = bool.Parse(text),
        ["alternativeGarageConfig"] = RemoteConfigProvider.Add<AlternativeGarageConfig>,
        ["searchGameConfig"] = RemoteConfigProvider.Add<SearchGameConfig>,
        ["pushNotificationConfig"] = RemoteConfigProvider.Add<PushNotificationConfig>,
        ["dailyTasksConfig"] = RemoteConfigProvider.Add<DailyTasksTestConfig>,
        ["rewardLimitConfig"] = RemoteConfigProvider.Add<RewardLimitConfig>,
        ["AzureVersion"] = static text => ServerRules.Now.SocialVersion = Read<AzureVersion>(text),
        ["clanSeasonId"] = static text => ServerRules.Now.ClanSeason = text,
        ["SkillTestsWinRate"] = static text => ServerRules.Now.SkillTestWinRates = Read<float[]>(text),
        ["bannerConfigs"] = RemoteConfigProvider.Add<BannerServiceConfig>,
        ["serverConfig"] = RemoteConfigProvider.Add<ServerConnectionConfig>,
        ["ErrorsConfig"] = RemoteConfigProvider.Add<ErrorsConfig>,
        ["AdsInterval"] = static text => Bonuses.Now.AdvertInterval = Number(text),
        ["ABTests"] = static text => ABTestManager.Now.SetABTests(text),
        ["FunScreenSaverChance"] = static text => Store.Main.Set("FunScreenSaverChance", Number(text)),
    };

    /// <summary>Set for the rest of the run when the server no longer speaks with this version.</summary>
    public bool IsOutdated { get; private set; }

    /// <summary>The player whose data is loaded, or being loaded.</summary>
    private Identity? loadedPlayer;

    /// <summary>Key under which this computer stores how far the player is in the garage's training. The server does not know that step.</summary>
    internal static string TrainingKey => "TrainingStep_" + Identity.Now.Id;

    /// <summary>Sets <see cref="Identity.TutorialStep"/>, here and at the server.</summary>
    public static void UpdateTS(int step)
    {
        Identity.Now.TutorialStep = (byte)step;
        ServerApi.User.UpdateTS(step).ByItself();
    }

    /// <summary>After a sign-in. A player who only got a new session has everything already, or it is on its way.</summary>
    private async Task LoadData()
    {
        if (loadedPlayer == Identity.Now) return;
        loadedPlayer = Identity.Now;
        try
        {
            await ApplyTitleData(await Ask("Title data", static () => Backend.GetTitleData([.. TitleData.Keys])));
            if (!await CheckVersion())
            {
                loadedPlayer = null;
                return;
            }
            await ApplyPlayerData(await Ask("Player data", static () => Backend.GetPlayerData("TS", "ABTests", "wipeID", "uMetrics", "donatePacks", "moneyOffers")));
            await GetData();
        }
        catch (OperationCanceledException)
        {
            loadedPlayer = null;
        }
    }

    /// <summary>Asks whether the server still speaks with this version. The start menu tells the player if it does not.</summary>
    public async Task<bool> CheckVersion()
    {
        var (isCurrent, reason) = await Ask("Version check", static async () => (await ServerApi.User.CheckVersionOfGame(App.Version)).Decided());
        if (isCurrent) return true;
        Log.Warn($"This version is too old. {reason}");
        IsOutdated = true;
        if (StartScreen is { } screen) screen.ShowOldVersion();
        else Scenes.Load(StartScene);
        return false;
    }

    // A value that can't be read is left out: the game keeps what it had.
    private static async Task ApplyTitleData(Dictionary<string, string> title)
    {
        var pace = new Pace();
        foreach (var (key, apply) in TitleData)
        {
            await pace.Keep();
            if (!title.TryGetValue(key, out var text)) continue;
            try
            {
                apply(text);
            }
            catch (Exception problem) when (problem is JsonException or FormatException or OverflowException)
            {
                Log.Warn($"The title's \"{key}\" can't be read: {problem.Message}");
            }
        }
    }

    private async Task ApplyPlayerData(Dictionary<string, string> data)
    {
        ABTestManager.Now.SetUserABTests(data.GetValueOrDefault("ABTests"));
        ServerRules.Now.ReportedFacts = Read<List<UniqueMetricsType>>(data.GetValueOrDefault("uMetrics", "[]"));
        Bonuses.Now.BoughtPacks = Read<List<string>>(data.GetValueOrDefault("donatePacks", "[]"));
        Identity.Now.WantsMoneyOffers = bool.TryParse(data.GetValueOrDefault("moneyOffers"), out var areWanted) ? areWanted : null;
        TellMoneyOffers().ByItself();
        if (data.TryGetValue("TS", out var text))
        {
            // A player with a stored step has played before, even if the step can't be read.
            var step = byte.TryParse(text, CultureInfo.InvariantCulture, out var known) ? known : (byte)0;
            if (step < Settled) UpdateTS(Settled);
            else Identity.Now.TutorialStep = step;
        }
        else
        {
            CarPark.Now.DemoRace = false;
            if (!Store.Main.Has(TrainingKey)) Store.Main.Set(TrainingKey, 0);
            UpdateTS(0);
        }
        if (data.GetValueOrDefault("wipeID") != wipeID.ToString(CultureInfo.InvariantCulture)) await WipeSpecialPoints();
    }

    /// <summary>Tells the server what the player chose, so that it holds at all his computers. When that fails, the next start tries again.</summary>
    private static async Task TellMoneyOffers()
    {
        var player = Identity.Now;
        if (MoneyOffers.Untold is { } areWanted && await ServerApi.User.UpdateMoneyOffers(areWanted) && player == Identity.Now) MoneyOffers.Keep(areWanted);
    }

    /// <summary>
    /// Special points of an older generation are void. The new one is noted only once they are gone; what fails waits for the next start.
    /// </summary>
    private Task WipeSpecialPoints() => Try(static async () =>
    {
        await Backend.ZeroCurrency(Currency.SP);
        await ServerApi.User.UpdateWipeId(wipeID);
    });

    /// <summary>Asks with a session: when it has ended, the next attempt waits for a new one.</summary>
    private Task<T> Ask<T>(string what, Func<Task<T>> ask) => Insist(what, async () =>
    {
        await signIn;
        return await ask();
    });

    /// <summary>Fills what the server's entry leaves out from the game's own settings.</summary>
    private static GameTypeSettings Complete(GameTypeSettings settings)
    {
        if (OrvoSettings.Instance.gameTypeSettings.Find(known => known.gameType == settings.gameType) is { } known) settings.Merge(known);
        return settings;
    }

    private static T Read<T>(string text) => ContractJson.Read<T>(text) ?? throw new JsonException("There is nothing in it.");

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
