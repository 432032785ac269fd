using System.Diagnostics;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// Everything about the player, in the order in which it is loaded. The steps of a group run side by side; the next group starts when all of them are
// through, so that a step may rely on the groups before its own.
//
// A step asks, puts the answer into the player's state, and ends. When it could not get its data it throws: the sequence asks again, and tells the player.
// One that needs another step of its own group awaits Loaded("Cars").
public partial class PlayfabController
{
    /// <summary>What the player reads when these are through, by the number of its text.</summary>
    private static readonly string[] Milestones =
        ["BundlesInfo", "TunningPrices", "PlayerProfile", "UserVirtualCurrency", "PlayerStatistics", "Inventory", "GarageExtensions", "Tasks", "Cars"];

    private readonly Dictionary<string, TaskCompletionSource> underWay = [];

    /// <summary>How long the last player's steps took.</summary>
    public double LoadingMilliseconds { get; private set; }

    private int StepCount => Sequence.Sum(static group => group.requests.Length);

    private PlayfabRequest[] Sequence => field ??=
    [
        new(21, ("CheckCarPacks", CheckCarPacks)),
        new(15, ("CareerStatus", GetCareerStatus)),
        new(0,
            ("TunningPrices", GetTunningPrices),
            ("BundlesInfo", GetBundlesInfo),
            ("PlayerProfile", GetPlayerProfile),
            ("UserVirtualCurrency", GetUserVirtualCurrency)),
        new(4,
            ("Cars", GetUserCars),
            ("CarsTuning", GetUserCarsTuning),
            ("Inventory", GetUserInvertory)),
        new(5,
            ("CarsEquippedDetails", GetUserCarsEquippedDetails),
            ("PlayerStatistics", GetPlayerStatistics),
            ("CarPrices", GetCarServerInfo),
            ("Friends", GetFriends)),
        new(9,
            ("VIPStatus", GetVipStatus),
            ("GarageExtensions", GetUserGarageExtensions),
            ("SocialSubscriptions", GetSocialSubscriptions),
            ("CareerData", GetCareerData),
            ("CurrentSpecialEvent", GetCurrentSpecialEvent),
            ("GarageInfo", GetGarageInfo),
            ("GetOilTiresAndOdo", GetOilTiresAndOdo)),
        new(11, ("Tasks", GetTasks)),
        new(27, ("BattlePassSeasons", GetBattlePassSeasons)),
        new(25, ("BattlePassStatus", GetBattlePassStatus)),
        new(30,
            ("ClubMembershipData", GetClubMembershipAwardData),
            ("UserDonate", GetUserTotalDonateValues),
            ("CompletedCollection", GetCompletedCollection),
            ("CharacterData", GetCharacterData),
            ("TotalDonateUserData", GetTotalDonateUserData),
            ("DailyRewardUserData", GetDailyRewardUserData),
            ("ChangingPack", GetChangingPackData)),
        new(29,
            ("ClubMembershipStatus", GetClubMembershipStatus),
            ("Popularity", GetPopularityLevelStart),
            ("TotalDonateRewards", GetTotaldonateRewards),
            ("DailyRewardData", GetDailyRewardData),
            ("VIPData", GetVipData),
            ("RewardedVideoData", GetRewardedVideoData)),
        new(35,
            ("GiftData", GetGiftData),
            ("EventPassData", GetEventPassData),
            ("RouletteData", GetRouletteData)),
        new(34, ("ClanData", GetClanData)),
    ];

    /// <summary>Loads all steps, or loads them afresh.</summary>
    public async Task GetData()
    {
        var player = Identity.Now;
        var watch = Stopwatch.StartNew();
        foreach (var group in Sequence)
        {
            foreach (var (key, _) in group.requests) underWay[key] = new TaskCompletionSource();
            await Task.WhenAll(group.requests.Select(step => Load(step.Key, step.Load)));
            // Somebody else has signed in, and his own loading goes on.
            if (player != Identity.Now) return;
        }
        if (player.IsLoaded) return;
        LoadingMilliseconds = watch.Elapsed.TotalMilliseconds;
        await HelpEmptyAccount();
        Log.Info("All data loaded!");
        player.FinishLoading();
    }

    /// <summary>Ends when the data of another step is there: at once, unless it is just being loaded.</summary>
    private Task Loaded(string step) => underWay.TryGetValue(step, out var known) ? known.Task : Task.CompletedTask;

    private async Task Load(string key, Func<Task> load)
    {
        await Ask(key, async () =>
        {
            await load();
            return true;
        });
        OnDataLoaded(key);
        underWay[key].TrySetResult();
    }

    private void OnDataLoaded(string dataType)
    {
        var done = Identity.Now.LoadedSteps;
        done.Add(dataType);
        StartScreen?.ShowProgress(done.Count / (float)StepCount);
        if (Array.IndexOf(Milestones, dataType) is >= 0 and var text) StartScreen?.Tell(Texts($"loadingJokes{text}"));
        Log.Info($"{dataType}: loaded. ({done.Count}/{StepCount})");
    }

    /// <summary>Whoever has neither a car nor the money for one may have lost them to a broken start. The server knows, and helps.</summary>
    private async Task HelpEmptyAccount()
    {
        const int EnoughForACar = 74_000;
        if (userCars.Count > 0 || userSilverPoints >= EnoughForACar) return;
        var check = await Ask("Empty account", static async () => (await ServerApi.User.CheckUserEmpty()).Decided());
        if (check.Success) await Load("UserVirtualCurrency", GetUserVirtualCurrency);
    }

    /// <summary>A group of steps under its number in the log.</summary>
    private sealed record PlayfabRequest(int id, params (string Key, Func<Task> Load)[] requests);
}
