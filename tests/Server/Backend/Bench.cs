using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Clans;

namespace Orvo.Tests.Server.Backend;

/// <summary>Players on a workbench: the real rules and tables, a clock that can be turned, and no network or disk.</summary>
internal sealed class Bench : TimeProvider, IPeople
{
    private static readonly BackendOptions options = new() { TestPurchases = true };

    private readonly Dictionary<string, PlayerState> players = [];

    public static EconomyTables Tables { get; } = EconomyTables.Load(options.Content);

    /// <summary>All methods; those of clans need more than a bench.</summary>
    public static MethodTable Methods { get; } = new(options, [new ClanFunctions(new ClanRules(options, Tables), null!, null!), new ProfileFunctions(null!, null!)]);

    public DateTime Now { get; set; } = new(2026, 12, 22, 12, 0, 0, DateTimeKind.Utc);

    public override DateTimeOffset GetUtcNow() => Now;

    public Task<bool> Exists(string player) => Task.FromResult(players.ContainsKey(player));

    public Task<string?> NameOf(string player) => Task.FromResult(players.GetValueOrDefault(player)?.Name);

    public Task<PlayerState?> Find(string player) => Task.FromResult(players.GetValueOrDefault(player));

    public Task<(string Reason, DateTime Ends)?> BanOf(string player) => Task.FromResult<(string, DateTime)?>(null);

    public bool HaveMet(string one, string other) => !Strangers;

    /// <summary>Whether no two players have ever met.</summary>
    public bool Strangers { get; set; }

    public TimeSpan DrivenWithOthers(string player, DateTime since) => Driven ?? Now - since;

    /// <summary>How long everybody has driven with others; null for all the time.</summary>
    public TimeSpan? Driven { get; set; }

    public bool IsAlone(string player) => Deserted;

    /// <summary>Whether nobody plays here but the one who asks.</summary>
    public bool Deserted { get; set; }

    /// <summary>Players who all play at one address.</summary>
    public HashSet<string> Household { get; } = [];

    public string? OriginOf(string player) => Household.Contains(player) ? "home" : $"home of {player}";

    /// <summary>A new player, with money to spend.</summary>
    public string Add(string name, int silver = 10_000_000, int gold = 10_000)
    {
        var state = players[name] = Player.Beginner(Now, Tables, "DE");
        state.Money = new() { [Currency.SL] = silver, [Currency.GL] = gold };
        return name;
    }

    public PlayerState this[string name] => players[name];

    public Player As(string player) => new(player, players[player], Tables, this, null!, this, NullLogger.Instance);

    /// <summary>
    /// Runs a method as the server does: a question about another player is put to that player's record, a refusal leaves everything as it was, and news is
    /// delivered at once. A text is taken as JSON.
    /// </summary>
    public (bool Done, string? Data, string? Note) Run(string player, string method, object? argument = null)
    {
        var (found, json) = (Methods.Find(method)!, argument as string ?? ContractJson.Write(argument));
        player = found.About?.Invoke(json) ?? player;
        var before = PlayerStore.Pack(players[player]);
        var subject = As(player);
        try
        {
            var reply = found.Run(subject, json).AsTask().GetAwaiter().GetResult();
            players[player] = subject.State;
            Deliver(player);
            return (true, reply.Data, reply.Note);
        }
        catch (Refusal refusal)
        {
            players[player] = PlayerStore.Unpack(before);
            return (false, null, refusal.Message);
        }
    }

    public T Get<T>(string player, string method, object? argument = null)
    {
        var (done, data, note) = Run(player, method, argument);
        if (!done) throw new InvalidOperationException($"{method}: {note}");
        return ContractJson.Read<T>(data)!;
    }

    /// <summary>The player watches an advert that pays for something.</summary>
    public void Watch(string player, string placement, int seconds = 5)
    {
        if (!Run(player, "sh/user/beginAdvert", new { id = placement }).Done) throw new InvalidOperationException($"No advert {placement}.");
        Now = Now.AddSeconds(seconds);
    }

    public string BuyCar(string player, string model)
    {
        var (done, instance, note) = Run(player, "sh/car/buy", new { id = model, c = Tables.Car(model)!.Price.currency });
        return done ? instance! : throw new InvalidOperationException(note);
    }

    public string BuyPart(string player, string item)
    {
        var price = Tables.TuningItems[item].Price;
        return Get<ItemInstance[]>(player, "player/purchase", new PurchaseRequest("Catalog", "Tuning", item, price.currency, price.amount))[0].ItemInstanceId;
    }

    private void Deliver(string from)
    {
        while (players[from].Outbox.FirstOrDefault() is { } message)
        {
            players[from].Outbox.Remove(message);
            Run(message.To, message.Operation, message.Argument);
        }
    }
}
