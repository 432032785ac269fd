using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;
using Orvo.Server.Hub;

namespace Orvo.Server.Backend.Scripts;

/// <summary>A request from the server's operator about one player: his id or name, what to do, and the argument for it.</summary>
internal sealed record OperatorRequest(string Player, string Do, object? With = null);

/// <summary>
/// What the server's operator can do about a player. No client can call these methods: they need the key that is set as
/// <see cref="BackendOptions.OperatorKey"/>.
/// </summary>
internal sealed class OperatorHandler : Handler
{
    private const double LongestBanHours = 24 * 365 * 100;

    public OperatorHandler(IPush push)
    {
        Ask(new("operator/show"), async player => Reply.Of(new
        {
            player.Id,
            player.State.Name,
            player.State.Created,
            player.State.Money,
            Level = player.CareerLevel,
            Cars = player.State.Cars.Values.Select(car => car.Model),
            player.State.Statistics,
            player.State.Paid,
            player.State.ReportedBy,
            player.State.Bans,
            Banned = await player.FindBan() is var (reason, ends) ? new { Reason = reason, Ends = ends } : null,
        }));
        Do<Ban>(new("operator/ban"), (player, ban) =>
        {
            if (!(ban.Hours is > 0 and <= LongestBanHours)) throw new Refusal("A ban lasts between an instant and a hundred years.");
            player.Ban = (ban.Reason, player.Now.AddHours(ban.Hours));
            return Note(player, "ban", ban, string.Create(CultureInfo.InvariantCulture, $"is banned until {player.Ban.Value.Ends:yyyy-MM-dd HH:mm} UTC."));
        });
        Do(new("operator/pardon"), player =>
        {
            // A ban that is over at once takes the place of the one that runs.
            player.Ban = ("", player.Now);
            player.State.ReportedBy.Clear();
            return Note(player, "pardon", null, "may play.");
        });
        Do<CurrencyAmount>(new("operator/give"), (player, amount) =>
        {
            if (amount.amount <= 0) throw new Refusal("Only a whole positive amount can be given.");
            var before = player.Balance(amount.currency);
            player.Give(amount);
            var added = player.Balance(amount.currency) - before;
            if (added == 0) throw new Refusal($"Nobody can have more {amount.currency}.");
            player.Tidings = () => push.ToPlayer(player.Id, SocialSignals.MoneyGiven.Name, ContractJson.Write(new MoneyGivenSignal(amount.currency)));
            return Note(player, "give", amount, $"got {added} {amount.currency}, and now has {player.Balance(amount.currency)}.");
        });
    }

    private static Reply Note(Player player, string deed, object? details, string outcome)
    {
        player.Happened.Add(new PlayerEvent($"operator {deed}", new() { ["details"] = ContractJson.Write(details) }));
        return Reply.Of($"{(player.State.Name is { Length: > 0 } name ? name : player.Id)} {outcome}");
    }

    private sealed record Ban(string Reason, double Hours);
}
