/*
 * Gives clan tests a temporary SQLite file with the server's clan rules on top, and acts as both
 * clock and push channel itself. A test acts through As, which runs a deed inside a database write
 * and hands back the refusal's code, or null if it went through. Found and Fight build on As to
 * set up a clan or a running contest, while Read and Write go straight to the tables. Time stands
 * still at Now until a test sets it, and Look runs a ClanClock for work that falls due.
 */
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Clans;
using Orvo.Server.Hub;
using Orvo.Tests.Server.Backend;
using ErrorCode = Orvo.Contract.Social.ErrorCode;

namespace Orvo.Tests.Server.Clans;

/// <summary>Clans in a file of their own, with the real rules and a clock that can be turned. Their news goes to nobody.</summary>
internal sealed class ClanRoom : TimeProvider, IPush, IAsyncDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-clans").FullName;
    private readonly SqliteDatabase database;
    private readonly ClanNews news;

    public ClanRoom()
    {
        database = new(Path.Combine(folder, "orvo.db"));
        Seasons = new(database, Rules, this);
        Contests = new(database);
        // Comes last because the news and its views take Seasons and Contests, which must be set
        // by then.
        news = new(this, null!, null!, null!, Rules, new ClanViews(database, Rules, Seasons, Contests), Contests, null!);
    }

    public ClanRules Rules { get; } = new(new BackendOptions(), Bench.Tables);
    public SeasonViews Seasons { get; }
    public VersusViews Contests { get; }
    /// <summary>
    /// The kind has to stay UTC: GetUtcNow converts this value implicitly, and any other kind would
    /// take on the machine's own offset.
    /// </summary>
    public DateTime Now { get; set; } = new(2026, 12, 22, 12, 0, 0, DateTimeKind.Utc);

    public override DateTimeOffset GetUtcNow() => Now;

    /// <summary>Does something as a player, or without a name as the server; a refusal comes back as its code.</summary>
    public async Task<ErrorCode?> As(string player, Func<Deed, Task> act)
    {
        try
        {
            await database.Write(async connection =>
            {
                // Makes sure the player has a profile before the deed runs; when there is one
                // already, the conflict clause leaves it alone.
                await connection.Run("INSERT INTO profiles (player, name, experience, premium, background) VALUES ($1, $1, 0, 0, 0) ON CONFLICT DO NOTHING", player);
                await act(new Deed(connection, player, Now, Rules, news));
                return true;
            });
            return null;
        }
        catch (Refusal refusal)
        {
            // Refusals alone become a result; another exception passes through and fails the test.
            return refusal.Social;
        }
    }

    /// <returns>The clan's id.</returns>
    public async Task<string> Found(string leader, ClanVisibility visibility = ClanVisibility.Open)
    {
        // Names come from the leader, so "ann" founds "ann.clan" with "ANN", and clans of
        // different leaders don't clash.
        Assert.Null(await As(leader, deed => deed.Found(new($"{leader}.clan", leader.ToUpperInvariant(), 1, 1, 1, visibility, "Italy"))));
        return (await ClanOf(leader))!;
    }

    public Task<string?> ClanOf(string player) => Read<string>("SELECT clan FROM members WHERE player = $1", player);

    public Task<T?> Read<T>(string sql, params object?[] values) => database.Read(connection => connection.One<T>(sql, values));

    public Task Write(string sql, params object?[] values) => database.Write(connection => connection.Run(sql, values));

    /// <summary>Two clans begin a contest in cameras for a day.</summary>
    public async Task<string> Fight(string one, string other)
    {
        Assert.Null(await As(one, async deed => await deed.Challenge((await ClanOf(other))!)));
        Assert.Null(await As(other, async deed => await deed.AcceptChallenge((await ClanOf(one))!)));
        var contest = (await Read<string>("SELECT versus FROM clans WHERE id = $1", await ClanOf(one)))!;
        // Overwrites what the challenge set, so that a test knows the task, the rewards and the
        // end; ends and planned both get one day after Now.
        await Write("UPDATE versus SET task = $2, ends = $3, planned = $3, one_reward = 1000, other_reward = 1000 WHERE id = $1", contest, (int)ClanVersusTask.Camera, IsoDate.Write(Now.AddDays(1)));
        return contest;
    }

    /// <summary>Lets the server look at what is due until something has happened.</summary>
    public async Task Look(Func<Task<bool>> until)
    {
        using var clock = new ClanClock(database, Rules, news, Seasons, this, this, NullLogger<ClanClock>.Instance);
        await clock.StartAsync(default);
        for (var tries = 0; !await until(); tries++)
        {
            // With 50 ms a try this gives up after about 250 seconds of real time, as Now doesn't
            // move by itself.
            Assert.True(tries < 5000, "It has not happened.");
            await Task.Delay(50);
        }
        await clock.StopAsync(default);
    }

    Task IPush.ToPlayer(string player, string name, string json) => Task.CompletedTask;

    Task IPush.ToClan(string clan, string name, string json, string? except) => Task.CompletedTask;

    Task IPush.ToAll(string name, string json) => Task.CompletedTask;

    public async ValueTask DisposeAsync()
    {
        // The database must let go of its file first, or Windows would refuse to delete the
        // folder.
        await database.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }
}
