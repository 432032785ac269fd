/*
 * Tries the rules of clans on a room that has a database and a clock. A test lets a named player
 * do a deed with As, which gives null when it succeeded and an error code when it was refused. It
 * moves time by setting Now, and uses SQL for what no deed shows or brings about at once. Contests
 * and seasons end in two ways: some tests call EndVersus or CloseSeason themselves, others set the
 * clock and wait with Look until the room has done it.
 */
using Orvo.Contract;
using Orvo.Contract.Social;
using ErrorCode = Orvo.Contract.Social.ErrorCode;

namespace Orvo.Tests.Server.Clans;

/// <summary>What becomes of clans when their members, others and the clock get into each other's way.</summary>
public sealed class ClanDeedTests : IAsyncDisposable
{
    private readonly ClanRoom room = new();

    public ValueTask DisposeAsync() => room.DisposeAsync();

    [Fact]
    public async Task A_player_and_a_clan_that_have_asked_each_other_are_together_at_once()
    {
        var clan = await room.Found("ann", ClanVisibility.Closed);
        foreach (var guest in (string[])["bob", "cat"]) await room.As(guest, static _ => Task.CompletedTask);
        // Both orders are tried: Bob is invited and then asks, Cat asks and is then invited. The
        // second step joins them without AcceptInvite. While Cat's request is open, another one is
        // refused.
        Assert.Null(await room.As("ann", static deed => deed.Invite("bob")));
        Assert.Null(await room.As("bob", deed => deed.AskToJoin(clan)));
        Assert.Null(await room.As("cat", deed => deed.AskToJoin(clan)));
        Assert.Equal(ErrorCode.ALREADY_EXISTS_INVITE, await room.As("cat", deed => deed.AskToJoin(clan)));
        Assert.Null(await room.As("ann", static deed => deed.Invite("cat")));
        Assert.Equal((clan, clan), (await room.ClanOf("bob"), await room.ClanOf("cat")));
    }

    [Fact]
    public async Task A_player_who_leaves_an_open_clan_has_to_wait_before_he_returns_unless_it_invites_him()
    {
        var clan = await room.Found("ann");
        foreach (var guest in (string[])["bob", "cat"])
        {
            Assert.Null(await room.As(guest, deed => deed.Join(clan)));
            Assert.Null(await room.As(guest, static deed => deed.Leave()));
            // The wait also applies to somebody who left of his own accord, though the code speaks
            // of a kick.
            Assert.Equal(ErrorCode.RECENTLY_KICK, await room.As(guest, deed => deed.Join(clan)));
        }
        // An invitation lifts Bob's wait. Cat, who has none, can join again after the hour below.
        Assert.Null(await room.As("ann", static deed => deed.Invite("bob")));
        Assert.Null(await room.As("bob", deed => deed.AcceptInvite(clan)));
        // Bob has accepted the invitation, not declined it, so he can be asked again at once.
        Assert.Null(await room.As("bob", static deed => deed.Leave()));
        Assert.Null(await room.As("ann", static deed => deed.Invite("bob")));
        room.Now += TimeSpan.FromHours(1);
        Assert.Null(await room.As("cat", deed => deed.Join(clan)));
    }

    /// <summary>Without a limit somebody could found and leave one clan after another, and ask the same player, or clan, each time.</summary>
    [Fact]
    public async Task Nobody_is_asked_again_and_again_by_way_of_new_clans()
    {
        var other = await room.Found("bob", ClanVisibility.Closed);
        Assert.Null(await room.As("ann", deed => deed.AskToJoin(other)));
        await room.Found("ann");
        Assert.Null(await room.As("ann", static deed => deed.Leave()));
        // The request from before she had a clan is still remembered, although founding and
        // leaving one came in between.
        Assert.Equal(ErrorCode.ALREADY_EXISTS_INVITE, await room.As("ann", deed => deed.AskToJoin(other)));
        // Founding is limited as well; half an hour later both the request and a new clan go
        // through.
        Assert.Equal(ErrorCode.CONDITION_FAILED, await room.As("ann", static deed => deed.Found(new("Next.clan", "NXT", 1, 1, 1, ClanVisibility.Open, "Italy"))));
        room.Now += TimeSpan.FromMinutes(30);
        Assert.Null(await room.As("ann", deed => deed.AskToJoin(other)));
        await room.Found("ann");
    }

    [Fact]
    public async Task When_two_members_buy_a_level_at_once_it_is_paid_once()
    {
        var clan = await room.Found("ann");
        await room.Write("UPDATE clans SET balance = 50000 WHERE id = $1", clan);
        // Buying a level that the clan has already reached succeeds and takes nothing, so the
        // second 2 is free: 50000 - 2000 - 8000 leaves 40000.
        foreach (var wanted in (int[])[2, 2, 3]) Assert.Null(await room.As("ann", deed => deed.BuyLevel(wanted)));
        Assert.Equal(ErrorCode.NEED_MORE_LEVEL, await room.As("ann", static deed => deed.BuyLevel(5)));
        // The prices of level 2 and of level 3.
        Assert.Equal(50000 - 2000 - 8000, await Balance());

        // The same with the mechanic, who comes with his first span.
        Assert.Null(await room.As("ann", static deed => deed.BuyAccess(new(3, 0))));
        // Read after the access is bought, so that its price doesn't count below.
        var before = await Balance();
        foreach (var (days, price) in new[] { (2, 1000), (3, 1000) })
        {
            var shown = IsoDate.Read(await room.Read<string>("SELECT mechanic FROM clans WHERE id = $1", clan));
            room.Now += TimeSpan.FromDays(days);
            // Both presses name the end that was stored before them. The first one moves that end,
            // so the second no longer matches it and succeeds without being paid.
            for (var press = 0; press < 2; press++) Assert.Null(await room.As("ann", deed => deed.ExtendMechanic(shown)));
            Assert.Equal(before -= price, await Balance());
            Assert.Null(await room.As("ann", deed => deed.ExtendMechanic(room.Now.AddYears(1))));
            Assert.Equal(before, await Balance());
        }

        Task<long> Balance() => room.Read<long>("SELECT balance FROM clans WHERE id = $1", clan);
    }

    /// <summary>
    /// After so many hours Ann's clan has so many points in the contest, and gains so much for the season. Of its 100 points the other clan has then left what is
    /// given; below 0, that clan ends before the contest does.
    /// </summary>
    [Theory]
    // A player whose clan ends takes nothing from the other one.
    [InlineData(1, 20, 1000, -1)]
    [InlineData(6, 5, 250, -1)]
    [InlineData(6, 0, 0, -1)]
    [InlineData(24, 20, 1000, 0)]
    // A tenth of the points that one player can bring in a day earns a tenth of the reward.
    [InlineData(24, 2, 100, 75)]
    public async Task A_contest_pays_for_what_was_driven_however_it_has_ended(int hours, int points, int gain, int left)
    {
        var (clan, other) = (await room.Found("ann"), await room.Found("bob"));
        var contest = await room.Fight("ann", "bob");
        // The player has always driven for an hour.
        for (var more = points; more > 0; more -= 5) Assert.Null(await room.As("ann", deed => deed.AddVersusPoints(Math.Min(more, 5), static _ => 1)));
        // Bob's clan has brought 20 points when it ends, at least as many as Ann's in each such
        // row. Leaving forfeits them: with 5 against 20, Ann's clan still wins.
        for (var i = 0; i < 4 && left < 0; i++) Assert.Null(await room.As("bob", static deed => deed.AddVersusPoints(5, static _ => 1)));
        room.Now += TimeSpan.FromHours(hours);
        // Bob was alone in his clan, which ends when he leaves.
        if (left < 0) Assert.Null(await room.As("bob", static deed => deed.Leave()));
        else await room.Write(
            "INSERT INTO season_lines (season, id, clan, points, day, today, since, recent) SELECT season, $2, $2, 100, '', 0, began, 0 FROM versus WHERE id = $1", contest, other);
        Assert.Null(await room.As("", deed => deed.EndVersus(contest)));
        // Each point earns 50 in these rows, whatever the hours: 20 give 1000, 5 give 250 and 2
        // give 100.
        Assert.Equal(gain, await room.Read<long>("SELECT points FROM season_lines WHERE id = $1", clan));
        var told = Assert.Single(await room.Contests.HistoryOf(clan));
        Assert.Equal((points > 0 ? VsResult.Win : VsResult.Parity, gain), (told.GetState(), told.SeasonPoints));
        // With 2 points against it the other clan loses 25 of its 100; with 20 it stops at 0 and
        // doesn't go below.
        if (left >= 0) Assert.Equal(left, await room.Read<long>("SELECT points FROM season_lines WHERE id = $1", other));
    }

    [Fact]
    public async Task A_contest_that_a_seasons_end_cuts_short_still_asks_for_the_points_of_a_whole_one()
    {
        var (clan, other) = (await room.Found("ann"), await room.Found("bob"));
        var end = (await room.Seasons.Now()).Season.Period.EndDate;
        room.Now = end.AddMinutes(-5);
        Assert.Null(await room.As("ann", deed => deed.Challenge(other)));
        Assert.Null(await room.As("bob", deed => deed.AcceptChallenge(clan)));
        var contest = await room.Read<string>("SELECT versus FROM clans WHERE id = $1", clan);
        Assert.Equal(end, IsoDate.Read(await room.Read<string>("SELECT ends FROM versus WHERE id = $1", contest)));
        Assert.Null(await room.As("ann", static deed => deed.AddVersusPoints(1, static _ => 1)));
        room.Now = end;
        Assert.Null(await room.As("", deed => deed.EndVersus(contest!)));
        // One point is worth about 50 by the measure of a whole contest. Were the five minutes
        // taken as the whole, it would count as a far larger share and could leave this range.
        Assert.InRange(await room.Read<long>("SELECT points FROM season_lines WHERE id = $1", clan), 0, 200);
    }

    [Fact]
    public async Task A_contest_s_points_take_time_and_stay_with_the_clan_that_they_were_driven_for()
    {
        var (first, second) = (await room.Found("ann"), await room.Found("bob"));
        Assert.Null(await room.As("cat", deed => deed.Join(first)));
        var contest = await room.Fight("ann", "bob");
        Assert.Equal(ErrorCode.CONDITION_FAILED, await Bring(5));
        room.Now += TimeSpan.FromHours(3);
        Assert.Equal(ErrorCode.CONDITION_FAILED, await Bring(20));
        // Three hours are too few for 20 points but enough for 6. The next 6 come too soon after
        // them and pass a minute and a half later.
        Assert.Null(await Bring(6));
        Assert.Equal(ErrorCode.CONDITION_FAILED, await Bring(6));
        room.Now += TimeSpan.FromMinutes(1.5);
        Assert.Null(await Bring(6));
        Assert.Null(await room.As("cat", static deed => deed.Leave()));
        Assert.Null(await room.As("cat", deed => deed.Join(second)));
        room.Now += TimeSpan.FromHours(1);
        Assert.Null(await Bring(2));
        // The limit of a day goes with the player into his next clan.
        room.Now += TimeSpan.FromHours(1);
        // The day has room for 20 points: 12 went to the first clan and 2 to the second, so just 6
        // of these 20 count, and the next one meets the limit.
        Assert.Null(await Bring(20));
        Assert.Equal(ErrorCode.LIMIT, await Bring(1));
        // The first clan keeps the 12 points that Cat drove for it. Cat's own line has 8, as 2 + 6
        // were driven for the second.
        foreach (var (id, points) in new[] { (first, 12), (second, 8), ("cat", 8) })
            Assert.Equal(points, await room.Read<long>("SELECT points FROM versus_lines WHERE versus = $1 AND id = $2", contest, id));

        // The time driven is all the time since the moment asked about, as if Cat had never
        // stopped, so the refusals above depend on the room's clock.
        Task<ErrorCode?> Bring(int points) => room.As("cat", deed => deed.AddVersusPoints(points, since => (room.Now - since).TotalHours));
    }

    [Fact]
    public async Task Season_rewards_wait_until_they_are_collected_the_oldest_first()
    {
        var clan = await room.Found("ann");
        var season = room.Rules.Data.Calendar.Find(room.Now);
        foreach (var (further, points) in new[] { (0, 0), (1, 1000), (2, 1), (3, 2500), (4, 0) })
        {
            var ended = room.Rules.Data.Calendar.Find(room.Now, further);
            await room.Write("INSERT INTO season_lines (season, id, clan, points, day, today, since, recent) VALUES ($1, $2, $2, $3, '', 0, '', 0)", ended.SeasonId, clan, points);
            Assert.Null(await room.As("", async deed => await deed.Open(ended)));
            Assert.Null(await room.As("", async deed => await deed.CloseSeason(ended.SeasonId)));
        }
        // The numbers count seasons ahead from the present one, so the lowest is the oldest.
        // Seasons 0 and 2, with 0 points and 1 point, are passed over. Season 4 has no points
        // either but is shown, being the latest.
        foreach (var further in (int[])[1, 3, 4])
        {
            var told = (await room.Seasons.ResultOf("ann"))!;
            Assert.Equal((room.Rules.Data.Calendar.Find(room.Now, further).SeasonId, false), (told.SeasonId, told.Reward.IsClaimed));
            Assert.Null(await room.As("ann", deed => deed.Claim(told.SeasonId)));
            Assert.Equal(ErrorCode.SEASON_REWARD_ALREADY_CLAIMED, await room.As("ann", deed => deed.Claim(told.SeasonId)));
        }
        // With nothing left to collect, the last result can still be seen, marked as claimed.
        Assert.True((await room.Seasons.ResultOf("ann"))!.Reward.IsClaimed);
    }

    [Fact]
    public async Task A_season_ends_after_all_of_its_contests()
    {
        var season = (await room.Seasons.Now()).Season;
        await room.Look(async () => await room.Read<long>("SELECT count(*) FROM seasons") > 0);
        // Five hundred open contests end at the very moment of the season, so that some would
        // still be open if it closed too early.
        await room.Write(
            """
            WITH RECURSIVE number (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < 500)
            INSERT INTO versus (id, season, task, began, ends, one, other, one_reward, other_reward, one_gain, other_gain, closed)
            SELECT 'contest' || n, $1, 0, $2, $3, 'one' || n, 'other' || n, 0, 0, 0, 0, 0 FROM number
            """,
            season.SeasonId, IsoDate.Write(room.Now), IsoDate.Write(season.Period.EndDate));
        room.Now = season.Period.EndDate.AddMinutes(1);
        var open = 0L;
        // The open contests are counted in the same look that first finds the season closed. A
        // count made later could miss a wrong order, since the rest might have ended by then.
        await room.Look(async () =>
        {
            if (await room.Read<long>("SELECT closed FROM seasons WHERE id = $1", season.SeasonId) == 0) return false;
            open = await room.Read<long>("SELECT count(*) FROM versus WHERE closed = 0");
            return true;
        });
        Assert.Equal(0, open);
    }

    [Fact]
    public async Task What_fails_holds_up_nothing_else_and_searches_and_invitations_that_are_over_are_deleted()
    {
        foreach (var leader in (string[])["ann", "bob", "cat", "dan", "eve"]) await room.Found(leader);
        var (broken, sound) = (await room.Fight("ann", "bob"), await room.Fight("cat", "dan"));
        Assert.Null(await room.As("ann", static deed => deed.AddVersusPoints(1, static _ => 1)));
        // There is no season called 'gone', so this contest can't be closed; with its end set back
        // to its beginning it is due before the sound one.
        await room.Write("UPDATE versus SET season = 'gone', ends = began WHERE id = $1", broken);
        // Eve's search began when there were more steps than now.
        Assert.Null(await room.As("eve", static deed => deed.Search()));
        await room.Write("UPDATE searches SET step = 99");
        await room.As("guest", static _ => Task.CompletedTask);
        Assert.Null(await room.As("eve", static deed => deed.Invite("guest")));
        var asked = await room.ClanOf("eve");
        Assert.Null(await room.As("guest", deed => deed.DeclineInvite(asked)));
        // A declined invitation stays in the table and blocks another one, so there is one to
        // delete below.
        Assert.Equal(ErrorCode.ALREADY_EXISTS_INVITE, await room.As("eve", static deed => deed.Invite("guest")));

        room.Now += TimeSpan.FromDays(1);
        await room.Look(async () => await room.Read<long>("SELECT (SELECT count(*) FROM searches) + (SELECT count(*) FROM invites)") == 0);
        Assert.Equal((0L, 1L), (await room.Read<long>("SELECT closed FROM versus WHERE id = $1", broken), await room.Read<long>("SELECT closed FROM versus WHERE id = $1", sound)));
    }
}
