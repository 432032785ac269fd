using System.Collections.Concurrent;
using System.Security.Cryptography;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend.Players;

/// <summary>
/// A player while a request is answered: what he has, and the rules of money, goods and rewards that every method works with. Changes count once they are
/// stored; after a refusal they are forgotten.
/// </summary>
internal sealed partial class Player(
    string id, PlayerState state, EconomyTables tables, IPeople people, IGrainFactory grains, TimeProvider clock, ILogger log)
{
    /// <summary>Reports that were logged as not believable: who has earned what, and the day.</summary>
    private static readonly ConcurrentDictionary<(string, DateTime), bool> doubts = new();

    public string Id { get; } = id;
    public PlayerState State { get; private set; } = Fit(state, tables);
    public EconomyTables Tables { get; } = tables;
    public ILogger Log { get; } = log;
    public DateTime Now { get; } = clock.GetUtcNow().UtcDateTime;

    /// <summary>The id of the request that is being answered. Others whom a method asks can recognise a repetition by it.</summary>
    public string? Request { get; init; }

    /// <summary>
    /// Set when a question has changed something after all, which then has to be stored. Methods that are declared as changes ("Do") are stored without it.
    /// </summary>
    public bool Changed { get; set; }

    /// <summary>A name that the player wants, to be claimed together with the change.</summary>
    public string? ClaimedName { get; set; }

    /// <summary>A ban that comes into force together with the change.</summary>
    public (string Reason, DateTime Ends)? Ban { get; set; }

    /// <summary>
    /// The part of the change that concerns what players share, such as a clan. It is stored together with the player or not at all. It may
    /// run again after a failed attempt, so it must keep nothing of that.
    /// </summary>
    public Func<Connection, Task>? Shared { get; set; }

    /// <summary>Tells those whom the change concerns, once it is stored.</summary>
    public Func<Task>? Tidings { get; set; }

    /// <summary>Events to be noted about the player: those that his game reports, and what the operator has done.</summary>
    public List<PlayerEvent> Happened { get; } = [];

    public HashSet<string> ChangedStatistics { get; } = [];

    /// <summary>What this request has cost the player.</summary>
    public Dictionary<Currency, int> Spent { get; } = [];

    /// <summary>What others see of the player, which is also kept where they can read it without all the rest.</summary>
    public Sight Sight => Sight.Of(State);
    public Sight SightBefore { get; } = Sight.Of(state);

    public static string NewId() => Convert.ToHexString(RandomNumberGenerator.GetBytes(8));

    public int Balance(Currency currency) => State.Money.GetValueOrDefault(currency);

    public int[] Balances()
    {
        RacePass(); // The points of a season that is over are gone, whatever the game asks for first.
        return [.. Currencies.BalanceOrder.Select(Balance)];
    }

    public void Pay(Currency currency, int amount)
    {
        if (amount < 0) throw new ArgumentOutOfRangeException(nameof(amount));
        if (amount > Balance(currency))
            throw new Refusal(ErrorCode.ENOUGH_CURRENCY, $"Not enough {Name(currency)}: it costs {amount}, you have {Balance(currency)}.");
        if (amount == 0) return;
        State.Money[currency] = Balance(currency) - amount;
        Spent[currency] = Spent.GetValueOrDefault(currency) + amount;
    }

    public void Pay(CurrencyAmount price) => Pay(price.currency, price.amount);

    /// <summary>Adds money, and returns the new balance.</summary>
    public int Give(Currency currency, int amount)
    {
        if (amount < 0) throw new ArgumentOutOfRangeException(nameof(amount));
        if (currency == Currency.RV) return 0; // Watched adverts pay for things, but nobody has a balance of them.
        return State.Money[currency] = (int)Math.Min((long)Balance(currency) + amount, int.MaxValue);
    }

    public void Give(CurrencyAmount reward) => Give(reward.currency, reward.amount);

    /// <summary>
    /// The part of what the game reports as earned that play can really have brought; refuses if none of it can. It is the caller who gives it to the player.
    /// </summary>
    public int Allow(string what, int amount)
    {
        if (amount < 0) throw new Refusal("Only a whole positive amount can be earned.");
        if (!Tables.Matches.Limits.TryGetValue(what, out var limit)) throw new Refusal("This can't be earned by playing.");
        if (amount == 0) return 0; // Not every match pays, and all report their end.

        var allowance = AllowanceOf(what, limit);
        var earned = (int)Math.Clamp(allowance.Left, 0, amount);
        if (earned < amount && IsFirstToday($"{Id} {what}")) Log.LogWarning("{Player} reported {Amount} {What}; {Earned} of it is believable", Id, amount, what, earned);
        if (earned == 0) throw new Refusal("That is more than play can earn in this time.");
        allowance.Left -= earned;
        return earned;
    }

    // A doubt is logged once a day, however often the player reports too much.
    private bool IsFirstToday(string doubt)
    {
        const int MostKept = 10_000;
        if (doubts.Count > MostKept) doubts.Clear();
        return doubts.TryAdd((doubt, Now.Date), true);
    }

    /// <summary>
    /// Gives a reward for driving that no match pays, such as that of a task, as the game reports it. A player who has earned much in a short time
    /// has to come back for it later.
    /// </summary>
    public void GiveForDriving(CurrencyAmount reward)
    {
        if (!CountAsEarned(reward)) throw new Refusal("You have earned much in a short time. Take this in a few minutes.");
        Give(reward);
    }

    /// <summary>Takes a reward out of the allowance from which matches are paid.</summary>
    /// <returns>Whether enough is left for the next match.</returns>
    private bool CountAsEarned(CurrencyAmount reward)
    {
        const double ForNextMatch = 0.25;
        if (!Tables.Matches.Limits.TryGetValue(reward.currency.ToString(), out var limit)) return true;
        var allowance = AllowanceOf(reward.currency.ToString(), limit);
        allowance.Left -= reward.amount;
        return allowance.Left >= limit.AtOnce * ForNextMatch;
    }

    /// <summary>How much of something may have been earned by now.</summary>
    private Allowance AllowanceOf(string what, EarningLimit limit)
    {
        if (!State.Earned.TryGetValue(what, out var allowance)) State.Earned[what] = allowance = new Allowance { Left = limit.AtOnce, At = Now };
        if (!IsToday(allowance.At)) allowance.Alone = 0;
        var hours = Passed(allowance.At);
        // Where the limit says nothing about driving alone, all time counts in full.
        var hoursInFull = limit.Alone == null ? hours : HoursWithOthers(allowance.At);
        allowance.Left = Math.Min(limit.AtOnce, allowance.Left + hoursInFull * limit.PerHour);

        // Nobody sees a player who drives alone: he may have done so all the rest of the time, but not day and night.
        var perHourAlone = (limit.Alone ?? 0) * (Vip?.currencyCoef ?? 1);
        var leftToday = Tables.Matches.HoursAlone * perHourAlone - allowance.Alone;
        var mostAlone = Math.Max(0, Math.Min(limit.AtOnce - allowance.Left, leftToday));
        var alone = Math.Clamp((hours - hoursInFull) * perHourAlone, 0, mostAlone);
        (allowance.Left, allowance.Alone, allowance.At) = (allowance.Left + alone, allowance.Alone + alone, Now);
        return allowance;
    }

    /// <summary>
    /// The hours since then that count as driving. Nobody sees a player who drives alone, so all the time that he has not driven with others counts, too,
    /// but less.
    /// </summary>
    public double Driven(DateTime since)
    {
        var withOthers = HoursWithOthers(since);
        return withOthers + (Passed(since) - withOthers) * Tables.Matches.Alone;
    }

    private double HoursWithOthers(DateTime since) => Math.Clamp(people.DrivenWithOthers(Id, since).TotalHours, 0, Passed(since));

    /// <summary>The hours since then. A clock that was put back takes nothing away.</summary>
    private double Passed(DateTime since) => Math.Max(0, (Now - since).TotalHours);

    public void Count(string statistic, int amount)
    {
        State.Statistics[statistic] = (int)Math.Min((long)State.Statistics.GetValueOrDefault(statistic) + amount, int.MaxValue);
        ChangedStatistics.Add(statistic);
    }

    /// <summary>Leaves news for another player; it is delivered once this change is stored.</summary>
    public async Task Tell<T>(string player, Operation<T> operation, T news)
    {
        if (!await people.Exists(player)) throw new Refusal(ErrorCode.PROFILE_NOT_FOUND, "There is no such player.");
        State.Outbox.Add(new Message { Id = NewId(), To = player, Operation = operation.Path, Argument = ContractJson.Write(news) });
    }

    /// <summary>Another player as he was last stored, to be read only: changes to him would be lost.</summary>
    public async Task<Player> Other(string player) =>
        new(player, await people.Find(player) ?? throw new Refusal(ErrorCode.PROFILE_NOT_FOUND, "There is no such player."),
            Tables, people, grains, clock, Log);

    /// <summary>The ban that is in force, if any.</summary>
    public async Task<(string Reason, DateTime Ends)?> FindBan() => await people.BanOf(Id) is { } ban && ban.Ends > Now ? ban : null;

    public Task<string?> NameOf(string player) => people.NameOf(player);

    /// <summary>
    /// How far away a moment is, also one in the future: that comes from a clock that was wrong, and nobody should have to wait for it.
    /// </summary>
    public TimeSpan Since(DateTime moment) => (Now - moment).Duration();

    public bool IsToday(DateTime moment) => moment.Date == Now.Date;

    /// <summary>Whether the player is in the club whose membership is bought. Clans have nothing to do with it.</summary>
    public bool IsMember => State.Membership.Ends > Now;

    /// <summary>Counted from 0.</summary>
    public int VipLevel
    {
        get
        {
            var level = new VIP { totalExperience = State.Vip.Experience }.GetVIPLevel(Tables.Vip.Levels);
            return level == null ? 0 : Tables.Vip.Levels.IndexOf(level);
        }
    }

    /// <summary>The bonuses in force; null without VIP time.</summary>
    public VIPLevel? Vip => State.Vip.Ends > Now ? Tables.Vip.Levels[VipLevel] : null;

    /// <summary>Draws an index by weight.</summary>
    public static int Draw(IReadOnlyList<int> weights)
    {
        var ticket = RandomNumberGenerator.GetInt32(weights.Sum());
        for (var i = 0; i < weights.Count; i++)
        {
            ticket -= weights[i];
            if (ticket < 0) return i;
        }
        throw new InvalidOperationException("Nothing to draw from.");
    }

    /// <summary>
    /// Tables may have become shorter since the player was last here. Who stands beyond the end of one goes on from its last entry, and begins a calendar anew.
    /// </summary>
    private static PlayerState Fit(PlayerState state, EconomyTables tables)
    {
        var (rewards, clicker) = (tables.Rewards, state.Clicker);
        if (state.DailyRewardDay >= rewards.Daily.Count) state.DailyRewardDay = 0;
        state.Popularity.Level = Math.Min(state.Popularity.Level, rewards.Popularity.Count - 1);
        var last = rewards.Clicker.levels.Count - 1;
        // One click is left, as it brings the reward for the last level.
        if (clicker.level > last) (clicker.level, clicker.clicks) = (last, Math.Min(clicker.clicks, rewards.Clicker.levels[last].maxClick - 1));
        return state;
    }

    private static string Name(Currency currency) => currency switch
    {
        Currency.SL => "silver",
        Currency.GL => "gold",
        Currency.CP => "case points",
        Currency.RK => "rare keys",
        Currency.LK => "legendary keys",
        Currency.SP => "special points",
        Currency.EP => "event points",
        Currency.CC => "clan points",
        _ => "of that currency",
    };
}

/// <summary>What others see of a player.</summary>
internal readonly record struct Sight(string? Name, long Experience, bool Premium, int Background)
{
    public static Sight Of(PlayerState state) => new(state.Name, state.Career.totalExperience, state.Career.premium, state.ProfileBackground);
}
