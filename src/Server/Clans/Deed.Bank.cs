using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Clans;

// What a clan saves, and what it spends.
internal sealed partial class Deed
{
    private static readonly ClanConstraints withBalance = ClanConstraints.Default with { LoadBalance = true };

    public async Task PayIn(int points)
    {
        var (clan, _) = await Own();
        await connection.Run("UPDATE clans SET balance = balance + $2 WHERE id = $1", clan, points);
        tidings.Add(() => news.Changed(clan, new() { LoadBalance = true }, except: player));
    }

    /// <param name="wanted">The level that the player was shown. If another member bought it at the same moment, nothing more is bought.</param>
    public async Task BuyLevel(int wanted)
    {
        var clan = await OwnFor(RolePermission.BuyLevel);
        var (level, bought, _) = await State(clan);
        if (wanted <= level) return;
        var next = rules.Data.LevelConfig.GetLevel(wanted) ?? throw new Refusal(ErrorCode.MAX_CLAN_LEVEL, "There is no higher level.");
        if (wanted > level + 1) throw NeedsLevel(wanted - 1);
        await Pay(clan, next.Price);
        await connection.Run("UPDATE clans SET level = $2, places = $3 WHERE id = $1", clan, next.Value, rules.PlacesOf(next.Value, bought));
        tidings.Add(() => news.Changed(clan, withBalance, except: player));
        Note(clan, SystemType.LevelUp, [$"{next.Value}"]);
    }

    public async Task BuyAccess(BuyClanLevelAccessCommand wish)
    {
        var clan = await OwnFor(RolePermission.BuyLevel);
        var (level, bought, _) = await State(clan);
        if (!rules.Data.LevelConfig.TryGetLevel(wish.Parent, wish.Value, out var offer)) throw new Refusal(ErrorCode.LEVEL_NOT_FOUND, "No level offers this.");
        if (level < wish.Parent) throw NeedsLevel(wish.Parent);
        var access = new SubLevel(wish.Parent, wish.Value);
        if (bought.Contains(access)) throw new Refusal(ErrorCode.CONFLICT, "The clan has this already.");
        await Pay(clan, offer.Price);
        await connection.Run("UPDATE clans SET accesses = $2 WHERE id = $1", clan, ContractJson.Write(bought.Append(access)));
        // The price of the mechanic includes his first span.
        if (offer.Accesses.Exists(static access => access.Type == AccessType.Mechanic)) await Hire(clan, now);
        tidings.Add(() => news.Changed(clan, withBalance, except: player));
        Note(clan, SystemType.BuyLevelAccess, [$"{wish.Parent}", $"{wish.Value}"]);
    }

    /// <summary>Hires the mechanic for one more span, which begins when those that are paid for are over.</summary>
    /// <param name="shown">
    /// The end of the mechanic's time as the player saw it. If it has changed since, because two members pressed at once, nothing is paid.
    /// </param>
    public async Task ExtendMechanic(DateTime? shown)
    {
        var clan = await OwnFor(RolePermission.BuyLevel);
        var (level, bought, ends) = await State(clan);
        if (!rules.AccessesOf(level, bought).Any(access => access.Type == AccessType.Mechanic))
            throw new Refusal(ErrorCode.NEED_MORE_LEVEL, "The clan has no mechanic yet.");
        if (ends > now && ends != shown) return;
        await Pay(clan, rules.Data.MechanicConfig.Price);
        await Hire(clan, ends > now ? ends.Value : now);
        tidings.Add(() => news.Changed(clan, withBalance, except: player));
    }

    private static Refusal NeedsLevel(int level) => new(ErrorCode.NEED_MORE_LEVEL, $"The clan has to reach level {level} first.");

    /// <summary>Has the mechanic work for the clan for one span from this moment.</summary>
    private Task Hire(string clan, DateTime from) =>
        connection.Run("UPDATE clans SET mechanic = $2 WHERE id = $1", clan, IsoDate.Write(from.AddMinutes(rules.Data.MechanicConfig.Duration)));

    private async Task<(int Level, List<SubLevel> Bought, DateTime? Mechanic)> State(string clan) => (await connection.All(
        "SELECT level, accesses, mechanic FROM clans WHERE id = $1",
        row => (row.GetInt32(0), ContractJson.Read<List<SubLevel>>(row.GetString(1))!, row.IsDBNull(2) ? null : IsoDate.Read(row.GetString(2))), clan))[0];

    private async Task Pay(string clan, int price)
    {
        if (await connection.Run("UPDATE clans SET balance = balance - $2 WHERE id = $1 AND balance >= $2", clan, price) == 0)
            throw new Refusal(ErrorCode.ENOUGH_CURRENCY, "The clan's bank holds too little.");
    }
}
