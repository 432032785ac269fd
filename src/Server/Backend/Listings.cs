/*
 * Answers read-only questions about the title, shop, names and rankings. The constructor turns the
 * content and economy tables into title data, store shelves and a catalog, held as finished
 * strings, so those requests need neither the database nor new serialization. The clan season is
 * the exception: it is worked out from the clock at each call. Leaderboards and friends' names are
 * queried from the database each time.
 */
using System.Text.Json;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend;

/// <summary>What everybody may read: the title's settings, the shelves of the shop, names and leaderboards.</summary>
internal sealed class Listings
{
    private const int LongestLeaderboard = 100;
    /// <summary>The key under which the game asks for the season that clans play now.</summary>
    private const string ClanSeason = "clanSeasonId";

    private readonly IDatabase database;
    private readonly EconomyTables tables;
    private readonly TimeProvider clock;
    private readonly Dictionary<string, string> titleData;
    private readonly Dictionary<string, string> stores;

    public Listings(IDatabase database, EconomyTables tables, BackendOptions options, TimeProvider clock)
    {
        (this.database, this.tables, this.clock) = (database, tables, clock);
        // A JSON string is kept without its quotes, anything else as raw JSON: "abc" becomes abc,
        // while 5 or {"a":1} stays as written.
        titleData = EconomyTables.Read<Dictionary<string, JsonElement>>(options.Content, "economy/title.json").ToDictionary(
            entry => entry.Key,
            entry => entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : entry.Value.GetRawText());
        stores = new()
        {
            ["Cars"] = ContractJson.Write(tables.Cars.Where(car => car.IsForSale).Select(car => Shelve(car.Id, car.Price))),
            ["Tuning"] = ContractJson.Write(tables.TuningItems.Values.Select(item => Shelve(item.Id, item.Price))),
        };
        // A currency listed twice for one product would make ToDictionary throw, and the
        // constructor with it.
        Catalog = ContractJson.Write(tables.Products.Select(product => new CatalogItem(
            product.Id, product.Price, new([.. product.Items], product.Currencies.ToDictionary(part => part.currency, part => part.amount)))));
    }

    public string Catalog { get; }

    public string Store(string name) => stores.GetValueOrDefault(name) ?? throw new Refusal("There is no such store.");

    public Dictionary<string, string> TitleData(string[] keys)
    {
        // Unknown keys are left out without an error. Distinct is needed because ToDictionary
        // throws on a repeated key.
        var found = keys.Where(titleData.ContainsKey).Distinct().ToDictionary(key => key, key => titleData[key]);
        // Set last, so the calendar's season replaces any value from title.json.
        if (keys.Contains(ClanSeason)) found[ClanSeason] = tables.Clans.Calendar.Find(clock.GetUtcNow().UtcDateTime).SeasonId;
        return found;
    }

    public Task<List<LeaderboardEntry>> Leaderboard(LeaderboardRequest request) => database.Read(connection =>
    {
        // Counts rows in the order of the query, from 0, so equal values still get different
        // positions: 900, 900, 700 become 0, 1, 2.
        var position = 0;
        // The left join keeps players without a name. A count of 500 is cut to 100, and -3 becomes
        // 0.
        return connection.All(
            "SELECT s.player, n.shown, s.value FROM statistics s LEFT JOIN names n ON n.player = s.player WHERE s.name = $1 ORDER BY s.value DESC LIMIT $2",
            row => new LeaderboardEntry(row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1), position++, row.GetInt32(2)),
            request.Statistic, Math.Clamp(request.Count, 0, LongestLeaderboard));
    });

    /// <summary>Each of these players with his name.</summary>
    public Task<List<Friend>> Friends(string[] players) => database.Read(async connection =>
    {
        var friends = new List<Friend>();
        // One query per player keeps the answer in the order asked, repeated players included.
        foreach (var player in players)
            friends.Add(new Friend(player, await connection.One<string>("SELECT shown FROM names WHERE player = $1", player)));
        return friends;
    });

    private static StoreItem Shelve(string id, CurrencyAmount price) => new(id, new() { [price.currency] = price.amount });
}
