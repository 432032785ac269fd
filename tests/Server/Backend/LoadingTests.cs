using Orvo.Contract;

namespace Orvo.Tests.Server.Backend;

public class LoadingTests
{
    /// <summary>What the game reads before it opens the garage. One missing answer and the player never gets in.</summary>
    public static TheoryData<string, Type> Reads => new()
    {
        { "sh/user/getUserC", typeof(int[]) },
        { "sh/user/checkSubscriptions", typeof(Dictionary<string, string>) },
        { "sh/user/getRewardedVideoData", typeof(CarRewardedVideoData) },
        { "sh/user/getSpinData", typeof(DailySpinData) },
        { "sh/c/getC", typeof(Career) },
        { "sh/c/getData", typeof(CareerReward) },
        { "sh/vip/getStatus", typeof(VIP) },
        { "sh/vip/getData", typeof(List<VIPLevel>) },
        { "sh/p/getP", typeof(List<PopularityLevel?>) },
        { "sh/gar/ext", typeof(int[]) },
        { "sh/gar/getInfo", typeof(GarageInfo) },
        { "sh/task/getTasks", typeof(Contract.Tasks.Task[]) },
        { "sh/battlePass/getSeasons", typeof(List<BattlePassSeason>) },
        { "sh/battlePass/getStatus", typeof(BattlePassStatus) },
        { "sh/clubMembership/getStatus", typeof(ClubMembershipStatus) },
        { "sh/clubMembership/getAwardData", typeof(ClubMembershipAward) },
        { "sh/totalDonate/getUserData", typeof(UserTotalDonate) },
        { "sh/totalDonate/getRewards", typeof(List<TotalDonateLvl>) },
        { "sh/totalDonate/getTotalDonateValueInUSD", typeof(float) },
        { "sh/dailyReward/getPlayerData", typeof(DailyRewardUserData) },
        { "sh/dailyReward/getData", typeof(List<DailyReward>) },
        { "sh/collection/getCompletedCollections", typeof(List<string>) },
        { "sh/character/getPlayerData", typeof(CustomizationPlayerData) },
        { "sh/gifts/getData", typeof(List<GiftData>) },
        { "sh/eventPass/getEventPassTable", typeof(EventPassTable) },
        { "sh/eventPass/getUserData", typeof(UserEventDetail) },
        { "sh/roulette/getConfig", typeof(RouletteConfigs) },
        { "sh/roulette/getUserData", typeof(RouletteUserDetail) },
        { "sh/clicker/getPlayerData", typeof(ClickerPlayerData) },
        { "sh/clicker/getData", typeof(ClickerData) },
        { "sh/challenge/getChallenges", typeof(Dictionary<string, ChallengeGroup>) },
        { "sh/clan/getMetaData", typeof(Dictionary<string, object>) },
        { "sh/car/getACars", typeof(string[]) },
        { "player/inventory", typeof(List<ItemInstance>) },
        { "player/characters", typeof(List<Character>) },
        { "player/friends", typeof(string[]) },
    };

    [Theory, MemberData(nameof(Reads))]
    public void A_new_player_gets_every_answer_that_the_garage_waits_for(string method, Type record)
    {
        var bench = new Bench();
        var (done, data, note) = bench.Run(bench.Add("Ann", silver: 0, gold: 0), method);
        Assert.True(done, note);
        Assert.NotNull(System.Text.Json.JsonSerializer.Deserialize(data!, record, ContractJson.Options));
    }

    [Fact]
    public void Start_money_comes_once_and_buys_the_first_car()
    {
        var bench = new Bench();
        var ann = bench.Add("Ann", silver: 0, gold: 0);
        Assert.True(bench.Run(ann, "sh/user/checkUserEmpty").Done);
        Assert.False(bench.Run(ann, "sh/user/checkUserEmpty").Done);
        Assert.True(bench.Get<int[]>(ann, "sh/user/getUserC")[0] >= 74000);
        bench.BuyCar(ann, "HALVREN_PIM");
        Assert.Equal(9, bench.Get<ItemInstance[]>(ann, "sh/car/getEquipped", new { cid = bench[ann].Cars.Keys.First(), id = "HALVREN_PIM" }).Length);
    }
}
