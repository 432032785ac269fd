using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Tasks;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using DailyTask = Orvo.Contract.Tasks.Task;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Game.Account;

// Records that the server holds ready, each in one answer. The state on the left is taken before the question goes out: an answer that comes late reaches the
// player it was asked for. One that does not come throws, and leaves what was known.
public partial class PlayfabController
{
    public async Task GetCareerStatus() => Passes.Now.Career = await Get<Career>(CareerScripts.Get);
    public async Task GetCareerData() => Passes.Now.CareerLevels = await Get<CareerReward>(CareerScripts.GetData);
    public async Task GetVipStatus() => Passes.Now.Vip = await Get<VIP>(VipScripts.GetStatus);
    public async Task GetVipData() => Passes.Now.VipLevels = await Get<List<VIPLevel>>(VipScripts.GetData);
    public async Task GetBattlePassStatus() => Passes.Now.RacePass = await Get<BattlePassStatus>(BattlePassScripts.GetStatus);
    public async Task GetBattlePassSeasons() => Passes.Now.RacePassSeasons = await Get<List<BattlePassSeason>>(BattlePassScripts.GetSeasons);
    public async Task GetClubMembershipStatus() => Passes.Now.Membership = await Get<ClubMembershipStatus>(ClubMembershipScripts.GetStatus);
    public async Task GetClubMembershipAwardData() => Passes.Now.MembershipAward = await Get<ClubMembershipAward>(ClubMembershipScripts.GetData);

    public async Task GetGarageInfo() => CarPark.Now.Info = await Get<GarageInfo>(GarageScripts.GetInfo);
    public async Task GetCompletedCollection() => Journal.Now.Collections = await Get<List<string>>(CollectionScripts.GetCompleted);

    public async Task GetTotaldonateRewards() => Bonuses.Now.PurchaseLevels = await Get<List<TotalDonateLvl>>(PurchaseTotalScripts.GetRewards);
    public async Task GetTotalDonateUserData() => Bonuses.Now.PurchaseLevelsTaken = await Get<UserTotalDonate>(PurchaseTotalScripts.GetUserData);
    public async Task GetDailyRewardData() => Bonuses.Now.DailyRewards = await Get<List<DailyReward>>(DailyRewardScripts.GetData);
    public async Task GetDailyRewardUserData() => Bonuses.Now.DailyRewardsTaken = await Get<DailyRewardUserData>(DailyRewardScripts.GetUserData);
    public async Task GetRewardedVideoData() => Bonuses.Now.VideoCars = await Get<CarRewardedVideoData>(UserScripts.GetRewardedVideoData);
    public async Task GetDailySpinData() => Bonuses.Now.DailySpin = await Get<DailySpinData>(UserScripts.GetSpinData);
    public async Task GetClickerData() => Bonuses.Now.Clicker = await Get<ClickerData>(ClickerScripts.GetData);
    public async Task GetClickerPlayerData() => Bonuses.Now.ClickerProgress = await Get<ClickerPlayerData>(ClickerScripts.GetUserData);

    public async Task GetGiftData() => Social.Now.Gifts = await Get<List<GiftData>>(GiftScripts.GetData);
    public async Task GetFriends() => Social.Now.Friends = await Backend.GetFriends();
    public async Task GetCharacterData() => Wardrobe.Now.Fill(new CharacterData(await Get<CustomizationPlayerData>(CharacterScripts.GetUserData)));

    public async Task GetEventPassData()
    {
        var passes = Passes.Now;
        var (table, own) = (Get<EventPassTable>(EventPassScripts.GetTable), Get<UserEventDetail>(EventPassScripts.GetUserData));
        (passes.EventPasses, passes.EventPass) = (await table, await own);
    }

    public async Task GetRouletteData()
    {
        var bonuses = Bonuses.Now;
        var (wheels, own) = (Get<RouletteConfigs>(RouletteScripts.GetConfig), Get<RouletteUserDetail>(RouletteScripts.GetUserData));
        (bonuses.Roulettes, bonuses.RouletteProgress) = (await wheels, await own);
    }

    /// <summary>By network: whether its reward was taken.</summary>
    public async Task GetSocialSubscriptions()
    {
        var bonuses = Bonuses.Now;
        var taken = await Get<Dictionary<string, string>>(UserScripts.CheckSubscriptions);
        bonuses.Subscriptions = taken.ToDictionary(static network => network.Key, static network => bool.TryParse(network.Value, out var isTaken) && isTaken);
    }

    /// <summary>The day's tasks, in the order of their difficulty.</summary>
    public async Task GetTasks()
    {
        var journal = Journal.Now;
        var tasks = await Get<DailyTask[]>(TaskScripts.Get);
        journal.Tasks = tasks.Index().ToDictionary(static task => (TaskDifficulty)task.Index, static task => task.Item);
    }

    /// <summary>What the player has paid in all. Who has never paid needs no question.</summary>
    public async Task GetUserTotalDonateValues() => Bonuses.Now.PurchaseTotal = DonatedAtLeastOnce ? await Get<float>(PurchaseTotalScripts.GetValue) : 0;

    /// <summary>Who the player is, for himself and for the others of a room.</summary>
    public async Task GetPlayerProfile()
    {
        var player = Identity.Now;
        var profile = player.Profile = await Backend.GetProfile(player.Id!);
        if (profile.Created is { } created) player.DaysSinceCreation = (int)(DateTime.UtcNow - created).TotalDays;
        player.DisplayName = string.IsNullOrEmpty(profile.DisplayName) ? player.Id : profile.DisplayName;
        Log.Info($"Receive display name: {player.DisplayName}");
        var room = RoomClient.Current;
        room.LocalPlayer.SetProperties(new() { [PlayerKey] = player.DisplayName, ["ping"] = room.Ping });
    }

    /// <summary>Reads something afresh for a screen. When it fails, the player is told, and what was known stays.</summary>
    public Task Refresh(Func<Task> read) => Try(read);

    private static async Task<T> Get<T>(Script script) => Read<T>(await Answer(script) ?? "");
}
