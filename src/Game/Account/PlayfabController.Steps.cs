/*
 * Gives callers loading steps that are complete as soon as they return: an await on one goes
 * straight on, with no request sent, no state changed and no failure to handle.
 */
namespace Orvo.Game.Account;

// Steps of loading that nothing depends on yet.
public partial class PlayfabController
{
    public Task GetCareerStatus() => Task.CompletedTask;

    public Task GetTunningPrices() => Task.CompletedTask;
    public Task GetBundlesInfo() => Task.CompletedTask;
    public Task GetPlayerProfile() => Task.CompletedTask;
    public Task GetUserVirtualCurrency() => Task.CompletedTask;

    /// <summary>
    /// Adds nothing to CarPark.Now.Cars, and SaveOilAndTires returns without saving for a car whose
    /// id is missing there.
    /// </summary>
    public Task GetUserCars() => Task.CompletedTask;
    public Task GetUserCarsTuning() => Task.CompletedTask;
    public Task GetUserInvertory() => Task.CompletedTask;

    public Task GetUserCarsEquippedDetails() => Task.CompletedTask;
    public Task GetPlayerStatistics() => Task.CompletedTask;
    public Task GetCarServerInfo() => Task.CompletedTask;
    public Task GetFriends() => Task.CompletedTask;

    /// <summary>
    /// VipTimer passes this to ServerDate.Follow as its question, so it must stay without
    /// parameters. It does not move Passes.Now.VipEnd; while that passed date stands, Follow calls
    /// again after 5, 10, 20 seconds and so on, up to 300.
    /// </summary>
    public Task GetVipStatus() => Task.CompletedTask;
    public Task GetUserGarageExtensions() => Task.CompletedTask;
    public Task GetSocialSubscriptions() => Task.CompletedTask;
    public Task GetCareerData() => Task.CompletedTask;
    public Task GetGarageInfo() => Task.CompletedTask;
    public Task GetOilTiresAndOdo() => Task.CompletedTask;

    /// <summary>
    /// Puts no task into Journal.Now.Tasks. SendTaskProgress takes an update off the queue unsent
    /// when its difficulty has no task there.
    /// </summary>
    public Task GetTasks() => Task.CompletedTask;
    public Task GetBattlePassSeasons() => Task.CompletedTask;
    public Task GetBattlePassStatus() => Task.CompletedTask;

    public Task GetClubMembershipAwardData() => Task.CompletedTask;
    public Task GetUserTotalDonateValues() => Task.CompletedTask;
    public Task GetCompletedCollection() => Task.CompletedTask;
    public Task GetCharacterData() => Task.CompletedTask;
    public Task GetTotalDonateUserData() => Task.CompletedTask;
    public Task GetDailyRewardUserData() => Task.CompletedTask;

    public Task GetClubMembershipStatus() => Task.CompletedTask;
    public Task GetPopularityLevelStart() => Task.CompletedTask;
    public Task GetTotaldonateRewards() => Task.CompletedTask;
    public Task GetDailyRewardData() => Task.CompletedTask;
    public Task GetVipData() => Task.CompletedTask;
    public Task GetRewardedVideoData() => Task.CompletedTask;

    public Task GetGiftData() => Task.CompletedTask;
    public Task GetEventPassData() => Task.CompletedTask;
    public Task GetRouletteData() => Task.CompletedTask;
}
