using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>What the game reads and writes without a script: its own data, goods, statistics and friends.</summary>
internal sealed class PlayerHandler : Handler
{
    public const string Friends = "player/friends";

    /// <summary>The path of the method that answers each route.</summary>
    public static readonly IReadOnlyDictionary<string, string> Routes = new Dictionary<string, string>
    {
        [BackendRoutes.ZeroCurrency] = "player/zeroCurrency",
        [BackendRoutes.PlayerData] = "player/data",
        [BackendRoutes.Profile] = "player/profile",
        [BackendRoutes.Inventory] = "player/inventory",
        [BackendRoutes.Characters] = "player/characters",
        [BackendRoutes.CharacterData] = "player/characterData",
        [BackendRoutes.Purchase] = "player/purchase",
        [BackendRoutes.TestPurchase] = "player/testPurchase",
        [BackendRoutes.Statistics] = "player/statistics",
        [BackendRoutes.AddFriend] = "player/addFriend",
        [BackendRoutes.RemoveFriend] = "player/removeFriend",
        [BackendRoutes.Event] = "player/event",
    };

    private const int MostFriends = 500;

    public PlayerHandler(BackendOptions options)
    {
        Ask<string[]>(new("player/data"), (player, keys) =>
            Reply.Of(keys.Distinct().Where(player.State.Data.ContainsKey).ToDictionary(key => key, key => player.State.Data[key])));
        // What somebody has paid and where he lives is nobody else's business.
        Ask<string>(new("player/profile"), (player, id) => id != player.Id ? throw new Refusal("This isn't your profile.") : Reply.Of(new PlayerProfile
        {
            PlayerId = player.Id,
            DisplayName = player.State.Name,
            Created = player.State.Created,
            Locations = player.State.Country == null ? [] : [new PlayerLocation(player.State.Country)],
            // In cents, whatever its name says.
            TotalValueToDateInUSD = (uint)(player.State.Paid * 100),
        }));

        Ask(new("player/inventory"), player => Reply.Of(player.State.Items.Where(item => item.Value.Car == null).Select(item => player.Show(item.Key))));
        Ask(new("player/characters"), player => Reply.Of(player.State.Cars.Select(car => new Character(car.Key, car.Value.Model, car.Value.Pack ?? "car"))));
        Ask<CharacterDataRequest>(new("player/characterData"), (player, request) =>
        {
            var car = player.OwnCar(request.CharacterId);
            var wear = new Dictionary<string, float> { ["oil"] = car.Oil, ["tir"] = car.Tires, ["odo"] = car.Odometer };
            return Reply.Of(wear.Where(entry => request.Keys.Contains(entry.Key)).ToDictionary(entry => entry.Key, entry => ContractJson.Write(entry.Value)));
        });
        Do<PurchaseRequest>(new("player/purchase"), Purchase);
        Do<TestPurchase>(new("player/testPurchase"), (player, purchase) =>
        {
            if (!options.TestPurchases) throw new Refusal("This server sells nothing.");
            return player.BuyForTest(purchase);
        });

        Ask<string[]>(new("player/statistics"), (player, names) => Reply.Of(new PlayerStatistics
        {
            Statistics = [.. names.Distinct().Where(player.State.Statistics.ContainsKey)
                .Select(name => new StatisticValue(name, player.State.Statistics[name]))],
        }));
        Do<CurrencyToEmpty>(new("player/zeroCurrency"), (player, request) =>
        {
            if (request.c != Currency.SP) throw new Refusal("Only special points can be wiped.");
            player.State.Money.Remove(request.c);
            return Reply.Done;
        });

        Ask(new(Friends), player => Reply.Of(player.State.Friends));
        Do<string>(new("player/addFriend"), (player, friend) => player.Befriend(friend, MostFriends));
        Do<string>(new("player/removeFriend"), (player, friend) =>
        {
            player.State.Friends.Remove(friend);
            return Reply.Done;
        });
        Do<PlayerEvent>(new("player/event"), (player, happened) =>
        {
            var length = happened.Name.Length + happened.Body.Sum(entry => entry.Key.Length + (entry.Value?.Length ?? 0));
            if (length > 2000) throw new Refusal("This event is too long.");
            // The letters of events have a limit like the money that driving earns: so many at once, and so many more each hour.
            if (player.AcceptEarned("eventLetters", length) < length) throw new Refusal("There are too many events.", BackendErrorCode.RequestLimitExceeded);
            player.Happened.Add(happened);
            return Reply.Done;
        });
    }

    /// <summary>Charges the price in the table. The game has to name the same one, so that nobody pays a price he didn't see.</summary>
    private static Reply Purchase(Player player, PurchaseRequest request)
    {
        if (request is not { Catalog: "Catalog", Store: "Tuning" } || !player.Tables.TuningItems.TryGetValue(request.Item, out var offer))
            throw new Refusal("This isn't for sale.");
        if (player.InstanceOf(offer.Id) != null) throw new Refusal("already owned");
        if (player.Tables.RacePass.Around(player.Now).Any(season => season.HasPrize(offer.Id))) throw new Refusal("This is a prize of the race pass.");
        if (player.Tables.Prizes.Contains(offer.Id)) throw new Refusal("This is a prize and not for sale.");
        if (offer.Price.currency != request.Currency || offer.Price.amount != request.Price) throw new Refusal("The price has changed.");
        player.Pay(offer.Price);
        var instance = player.AddTuning(offer);
        player.State.Items[instance].Unpainted = offer.Kind == "bHood";
        return Reply.Of(new[] { player.Show(instance) });
    }

    private sealed record CurrencyToEmpty(Currency c);
}
