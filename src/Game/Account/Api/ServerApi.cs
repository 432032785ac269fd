namespace Orvo.Game.Account.Api;

/// <summary>
/// Everything that the server does for the player, by subject: <c>await ServerApi.Cars.BuyCar(model, Currency.SL)</c>. Call it on the main loop.
/// No operation throws or shows anything; whoever asks tells the player how it went.
/// </summary>
public static class ServerApi
{
    public static readonly UserApi User = new();

    public static readonly CarsApi Cars = new();
    public static readonly GarageApi Garage = new();
    public static readonly ShopApi Shop = new();
    public static readonly TotalDonateApi TotalDonateApi = new();
    public static readonly DailyRewardApi DailyReward = new();
    public static readonly RouletteApi Roulette = new();
    public static readonly ClickerApi Clicker = new();

    public static readonly CareerApi Career = new();
    public static readonly VIPApi VIP = new();
    public static readonly PopularityApi Popularity = new();
    public static readonly BattlePassApi BattlePass = new();
    public static readonly ClubMembershipApi ClubMembership = new();
    public static readonly EventPassApi EventPass = new();
    public static readonly TasksApi Tasks = new();
    /// <summary>Nothing in the game asks for these. The street's challenges keep their records on this computer.</summary>
    public static readonly ChallengesApi Challenges = new();

    public static readonly GiftsApi Gift = new();
    public static readonly CollectionsApi Collection = new();
    public static readonly CharacterApi Character = new();
    public static readonly ClanApi Clan = new();
}
