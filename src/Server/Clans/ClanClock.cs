using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Hub;

namespace Orvo.Server.Clans;

/// <summary>
/// Ends seasons, contests and invitations whose time is over, and continues searches for opponents. Every server looks each second, and the one
/// that changes the row does the rest, so that the work of a server that has died is taken over.
/// </summary>
internal sealed class ClanClock(
    IDatabase database, ClanRules rules, ClanNews news, SeasonViews seasons, IPush push, TimeProvider clock, ILogger<ClanClock> log) : BackgroundService
{
    private const int MostAtOnce = 100;
    private static readonly TimeSpan pause = TimeSpan.FromSeconds(1);
    /// <summary>How long a season's end waits: servers' clocks may differ a little, and a request may still be on its way.</summary>
    private static readonly TimeSpan grace = TimeSpan.FromSeconds(2);

    private static readonly TimeSpan betweenTidyings = TimeSpan.FromMinutes(1);

    /// <summary>What failed at the last look, so that the log tells it once and not every second.</summary>
    private readonly HashSet<string> waiting = [];
    /// <summary>The season that this server has opened last.</summary>
    private string? opened;
    private DateTime tidied;

    protected override async Task ExecuteAsync(CancellationToken cancel)
    {
        using var timer = new PeriodicTimer(pause, clock);
        await Task.Yield();
        do
        {
            await Try("Tidying", Tidy);
            await Try("The seasons' end", EndSeasons);
            await EndContests();
            await ForEach("search", "SELECT clan FROM searches WHERE next <= $1 ORDER BY next LIMIT $2", static (deed, clan) => deed.TrySearch(clan));
            await ForEach("invitation", "SELECT player || ' ' || clan FROM invites WHERE answered = 0 AND ends <= $1 LIMIT $2", static (deed, key) => deed.EndInvite(key));
        }
        while (await timer.WaitForNextTickAsync(cancel));
    }

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    /// <summary>Deletes what has expired and nobody needs to hear of.</summary>
    private async Task Tidy()
    {
        if ((Now - tidied).Duration() < betweenTidyings) return;
        await database.Write(async connection =>
        {
            foreach (var old in (string[])["invites WHERE answered > 0 AND ends <= $1", "versus_invites WHERE ends <= $1", "kicked WHERE until <= $1"])
                await connection.Run($"DELETE FROM {old}", IsoDate.Write(Now));
            return true;
        });
        tidied = Now;
    }

    private Task EndContests(int most = MostAtOnce) =>
        ForEach("contest", "SELECT id FROM versus WHERE closed = 0 AND ends <= $1 ORDER BY ends LIMIT $2", static (deed, id) => deed.EndVersus(id), most);

    /// <summary>Opens the season that runs now, unless it is open, and closes those that are over.</summary>
    private async Task EndSeasons()
    {
        if (seasons.Current is var current && current.SeasonId != opened)
        {
            await Do(deed => deed.Open(current));
            opened = current.SeasonId;
        }
        // Contests belong to their season, so all of them end before it, however many there are.
        var ended = await database.Read(connection => connection.All("SELECT id FROM seasons WHERE closed = 0 AND ends <= $1", row => row.GetString(0), IsoDate.Write(Now - grace)));
        foreach (var id in ended)
        {
            await EndContests(int.MaxValue);
            if (!await Do(deed => deed.CloseSeason(id))) continue;
            var next = seasons.Current;
            foreach (var (clan, result) in await seasons.Results(id)) await news.ToClan(clan, SocialSignals.SeasonFinished, new(clan, result, id, next.SeasonId));
            await push.ToAll(SocialSignals.SeasonStarted.Name, ContractJson.Write(new StartSeasonSignal(next.SeasonId)));
        }
    }

    /// <summary>Does the same with each row that is due. A row that fails doesn't hold up the others.</summary>
    /// <param name="what">What such a row is, for the log.</param>
    /// <param name="due">The query that finds them, by the time and the number of rows.</param>
    private Task ForEach(string what, string due, Func<Deed, string, Task<bool>> act, int most = MostAtOnce) => Try($"Each {what}", async () =>
    {
        foreach (var id in await database.Read(connection => connection.All(due, row => row.GetString(0), IsoDate.Write(Now), most)))
            await Try($"The {what} {id}", () => Do(deed => act(deed, id)));
    });

    private async Task Try(string what, Func<Task> act)
    {
        try
        {
            await act();
            waiting.Remove(what);
        }
        catch (Exception problem)
        {
            if (waiting.Add(what)) log.LogWarning("{What} has to wait: {Problem}", what, problem.Message);
        }
    }

    /// <summary>Changes something in clans, and tells those whom it concerns. Returns false if there was nothing to do.</summary>
    private async Task<bool> Do(Func<Deed, Task<bool>> act)
    {
        var (done, deed) = await database.Write(async connection =>
        {
            var deed = new Deed(connection, "", Now, rules, news);
            return (await act(deed), deed);
        });
        if (done) await deed.SendTidings();
        return done;
    }
}
