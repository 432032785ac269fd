using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Rooms;

namespace Orvo.Game.Account;

// Records that the server sends in one answer each. The state on the left is read before the request goes out, so a late answer still reaches the
// player for whom it was asked. A request that fails throws, and leaves what was known.
public partial class PlayfabController
{
    public async Task GetCareerStatus() => Passes.Now.Career = await ServerApi.Career.GetCareerStatus().Needed();
    public async Task GetCareerData() => Passes.Now.CareerLevels = await ServerApi.Career.GetCareerData().Needed();
    public async Task GetVipStatus() => Passes.Now.Vip = await ServerApi.VIP.GetVIPStatus().Needed();
    public async Task GetVipData() => Passes.Now.VipLevels = await ServerApi.VIP.GetVIPData().Needed();
    public async Task GetBattlePassStatus() => Passes.Now.RacePass = await ServerApi.BattlePass.GetBattlePassStatus().Needed();
    public async Task GetBattlePassSeasons() => Passes.Now.RacePassSeasons = await ServerApi.BattlePass.GetBattlePassSeasons().Needed();
    public async Task GetClubMembershipStatus() => Passes.Now.Membership = await ServerApi.ClubMembership.GetClubMembershipStatus().Needed();
    public async Task GetClubMembershipAwardData() => Passes.Now.MembershipAward = await ServerApi.ClubMembership.GetData().Needed();

    public async Task GetGarageInfo() => CarPark.Now.Info = await ServerApi.Garage.GetInfo().Needed();
    public async Task GetCompletedCollection() => Journal.Now.Collections = await ServerApi.Collection.GetCompletedCollections().Needed();

    public async Task GetTasks() => Journal.Now.Tasks = await ServerApi.Tasks.GetTasks().Needed();

    public async Task GetTotaldonateRewards() => Bonuses.Now.PurchaseLevels = await ServerApi.TotalDonateApi.GetTotalDonateRewards().Needed();
    public async Task GetTotalDonateUserData() => Bonuses.Now.PurchaseLevelsTaken = await ServerApi.TotalDonateApi.GetTotalDonateUserData().Needed();
    public async Task GetDailyRewardData() => Bonuses.Now.DailyRewards = await ServerApi.DailyReward.GetDailyRewardData().Needed();
    public async Task GetDailyRewardUserData() => Bonuses.Now.DailyRewardsTaken = await ServerApi.DailyReward.GetDailyRewardUserData().Needed();
    public async Task GetSocialSubscriptions() => Bonuses.Now.Subscriptions = await ServerApi.User.CheckSubscriptions().Needed();
    public async Task GetRewardedVideoData() => Bonuses.Now.VideoCars = await ServerApi.User.GetRewardedVideoData().Needed();
    public async Task GetDailySpinData() => Bonuses.Now.DailySpin = await ServerApi.User.GetDailySpinData().Needed();
    public async Task GetClickerData() => Bonuses.Now.Clicker = await ServerApi.Clicker.GetData().Needed();
    public async Task GetClickerPlayerData() => Bonuses.Now.ClickerProgress = await ServerApi.Clicker.GetPlayerData().Needed();

    public async Task GetGiftData() => Social.Now.Gifts = await ServerApi.Gift.GetData().Needed();
    public async Task GetFriends() => Social.Now.Friends = await Backend.GetFriends();

    public async Task GetCharacterData()
    {
        var wardrobe = Wardrobe.Now;
        // The catalogue of clothes is long: if it was not read yet, that happens on another thread.
        await Task.Run(static () => OrvoDatabase.Instance);
        wardrobe.Fill(new CharacterData(await ServerApi.Character.GetCustomizationPlayerData().Needed()));
    }

    public async Task GetEventPassData()
    {
        var passes = Passes.Now;
        var (table, own) = (ServerApi.EventPass.GetEventPassTable(), ServerApi.EventPass.GetUserData());
        (passes.EventPasses, passes.EventPass) = (await table.Needed(), await own.Needed());
        await Loaded("Inventory");
        // The player may have bought the event's pass and lost the line before it was opened.
        if (passes is { RunningEvent: not null, EventPass.HasPremium: false } && Inventory.Now.Parts.Remove(Tokens.EventPass)
            && await ServerApi.EventPass.BuyPremium() is { Success: true, Data: { } opened }) passes.EventPass = opened;
    }

    public async Task GetRouletteData()
    {
        var bonuses = Bonuses.Now;
        var (wheels, own) = (ServerApi.Roulette.GetRouletteConfig(), ServerApi.Roulette.GetUserData());
        (bonuses.Roulettes, bonuses.RouletteProgress) = (await wheels.Needed(), await own.Needed());
    }

    /// <summary>What the player has paid in all. The server is asked only if he has ever paid.</summary>
    public async Task GetUserTotalDonateValues()
    {
        var bonuses = Bonuses.Now;
        await Loaded("PlayerProfile", "Inventory");
        bonuses.PurchaseTotal = DonatedAtLeastOnce ? await ServerApi.TotalDonateApi.GetTotalDonateValue().Needed() : 0;
    }

    /// <summary>Who the player is, for himself and for the others of a room.</summary>
    public async Task GetPlayerProfile()
    {
        var player = Identity.Now;
        var profile = player.Profile = await Backend.GetProfile(player.Id!);
        if (profile.Created is { } created) player.DaysSinceCreation = (int)(OnlineServices.Now - created).TotalDays;
        player.DisplayName = string.IsNullOrEmpty(profile.DisplayName) ? player.Id : profile.DisplayName;
        Log.Info($"Receive display name: {player.DisplayName}");
        var room = RoomClient.Current;
        room.LocalPlayer.SetProperties(new() { [PlayerKey] = player.DisplayName, ["ping"] = room.Ping });
    }

    /// <summary>Reads something afresh. A failure goes to <see cref="OnPlayfabError"/>, and what was known stays.</summary>
    public Task Refresh(Func<Task> read) => Try(read);
}
