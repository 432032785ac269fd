using System.Diagnostics;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// Everything about the player. All is asked for at once, so that a far server takes as long as a near one; a step that needs the data of others awaits
// Loaded("Cars").
//
// A step asks, puts the answer into the player's state, and ends. When it could not get its data it throws: it is asked again, and the player is told.
public partial class PlayfabController
{
    /// <summary>After each of these steps the start screen shows another text. The step's index here is the text's number.</summary>
    private static readonly string[] Milestones =
        ["BundlesInfo", "TunningPrices", "PlayerProfile", "UserVirtualCurrency", "PlayerStatistics", "Inventory", "GarageExtensions", "Tasks", "Cars"];

    private readonly Dictionary<string, TaskCompletionSource> underWay = [];

    /// <summary>How long the last player's steps took.</summary>
    public double LoadingMilliseconds { get; private set; }

    private (string Key, Func<Task> Load)[] Steps => field ??=
    [
        (PacksStep, CheckCarPacks),
        ("CareerStatus", GetCareerStatus),
        ("TunningPrices", GetTunningPrices),
        ("BundlesInfo", GetBundlesInfo),
        ("PlayerProfile", GetPlayerProfile),
        ("UserVirtualCurrency", GetUserVirtualCurrency),
        ("Cars", GetUserCars),
        ("CarsTuning", GetUserCarsTuning),
        ("Inventory", GetUserInvertory),
        ("CarsEquippedDetails", GetUserCarsEquippedDetails),
        ("PlayerStatistics", GetPlayerStatistics),
        ("CarPrices", GetCarServerInfo),
        ("Friends", GetFriends),
        ("VIPStatus", GetVipStatus),
        ("GarageExtensions", GetUserGarageExtensions),
        ("SocialSubscriptions", GetSocialSubscriptions),
        ("CareerData", GetCareerData),
        ("CurrentSpecialEvent", GetCurrentSpecialEvent),
        ("GarageInfo", GetGarageInfo),
        ("GetOilTiresAndOdo", GetOilTiresAndOdo),
        ("Tasks", GetTasks),
        ("BattlePassSeasons", GetBattlePassSeasons),
        ("BattlePassStatus", GetBattlePassStatus),
        ("ClubMembershipData", GetClubMembershipAwardData),
        ("UserDonate", GetUserTotalDonateValues),
        ("CompletedCollection", GetCompletedCollection),
        ("CharacterData", GetCharacterData),
        ("TotalDonateUserData", GetTotalDonateUserData),
        ("DailyRewardUserData", GetDailyRewardUserData),
        ("ChangingPack", GetChangingPackData),
        ("ClubMembershipStatus", GetClubMembershipStatus),
        ("Popularity", GetPopularityLevelStart),
        ("TotalDonateRewards", GetTotaldonateRewards),
        ("DailyRewardData", GetDailyRewardData),
        ("VIPData", GetVipData),
        ("RewardedVideoData", GetRewardedVideoData),
        ("GiftData", GetGiftData),
        ("EventPassData", GetEventPassData),
        ("RouletteData", GetRouletteData),
        ("ClanData", GetClanData),
    ];

    /// <summary>Loads everything about the player.</summary>
    public async Task GetData()
    {
        var player = Identity.Now;
        var watch = Stopwatch.StartNew();
        foreach (var (key, _) in Steps) underWay[key] = new TaskCompletionSource();
        await Task.WhenAll(await Begin());
        // Somebody else may have signed in, and his own loading goes on.
        if (player != Identity.Now || player.IsLoaded) return;
        LoadingMilliseconds = watch.Elapsed.TotalMilliseconds;
        await HelpEmptyAccount();
        Log.Info("All data loaded!");
        player.FinishLoading();
    }

    private async Task<List<Task>> Begin()
    {
        var (begun, pace) = (new List<Task>(), new Pace());
        foreach (var (key, load) in Steps)
        {
            begun.Add(Load(key, load));
            await pace.Keep();
        }
        return begun;
    }

    /// <summary>Ends when the data of other steps is there: at once, unless it is just being loaded.</summary>
    private Task Loaded(params ReadOnlySpan<string> steps)
    {
        var known = new List<Task>();
        foreach (var step in steps)
            if (underWay.TryGetValue(step, out var loading)) known.Add(loading.Task);
        return Task.WhenAll(known);
    }

    private async Task Load(string key, Func<Task> load)
    {
        try
        {
            await Ask(key, async () =>
            {
                await load();
                return true;
            });
        }
        catch (OperationCanceledException)
        {
            // Steps that wait for this one end, too.
            underWay[key].TrySetCanceled();
            throw;
        }
        OnDataLoaded(key);
        underWay[key].TrySetResult();
    }

    private void OnDataLoaded(string dataType)
    {
        var done = Identity.Now.LoadedSteps;
        done.Add(dataType);
        StartScreen?.ShowProgress(done.Count / (float)Steps.Length);
        if (Array.IndexOf(Milestones, dataType) is >= 0 and var text) StartScreen?.Tell(Texts($"loadingJokes{text}"));
        Log.Info($"{dataType}: loaded. ({done.Count}/{Steps.Length})");
    }

    /// <summary>Lets the game draw frames between many small pieces of work, since code that runs for the first time is slow.</summary>
    private sealed class Pace
    {
        private const double MillisecondsOfFrame = 25;
        private readonly Stopwatch frame = Stopwatch.StartNew();

        public async Task Keep()
        {
            if (frame.Elapsed.TotalMilliseconds < MillisecondsOfFrame) return;
            await Task.Yield();
            frame.Restart();
        }
    }

    /// <summary>A player with neither a car nor the money for one may have lost them when his first start broke off. The server helps.</summary>
    private async Task HelpEmptyAccount()
    {
        const int EnoughForACar = 74_000;
        if (CarPark.Now.Cars.Count > 0 || Purse.Now.Silver >= EnoughForACar) return;
        var check = await Ask("Empty account", static async () => (await ServerApi.User.CheckUserEmpty()).Decided());
        if (check.Success) await Load("UserVirtualCurrency", GetUserVirtualCurrency);
    }
}
