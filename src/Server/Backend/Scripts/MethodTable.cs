using Orvo.Contract;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Every method by its path, such as "sh/car/buy".</summary>
internal sealed class MethodTable
{
    private readonly Dictionary<string, Method> methods;

    /// <param name="others">Handlers from other parts of the server. Where one of them has a method with the same path, that one is used.</param>
    public MethodTable(BackendOptions options, IEnumerable<Handler> others)
    {
        var bannedWords = BannedWords.Read(options.Content);
        Handler[] handlers =
        [
            new PlayerHandler(options),
            new NewsHandler(),
            new UserHandler(options, bannedWords),
            new CarHandler(),
            new DetailHandler(),
            new TuneHandler(bannedWords),
            new GarageHandler(),
            new ShopHandler(),
            new CareerHandler(),
            new VipHandler(),
            new MembershipHandler(),
            new PopularityHandler(),
            new RacePassHandler(),
            new EventPassHandler(),
            new TaskHandler(),
            new DailyRewardHandler(),
            new PurchaseTotalHandler(),
            new RouletteHandler(),
            new ClickerHandler(),
            new ChallengeHandler(),
            new CollectionHandler(),
            new CharacterHandler(),
            new GiftHandler(),
            .. others,
        ];
        methods = handlers.SelectMany(handler => handler.Methods).GroupBy(method => method.Path).ToDictionary(same => same.Key, same => same.Last());
    }

    public Method? Find(string path) => methods.GetValueOrDefault(path);
}
