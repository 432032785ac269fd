using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Clans;

// Contests between two clans: how they come about, and how they end.
internal sealed partial class Deed
{
    private static readonly TimeSpan challengeLife = TimeSpan.FromDays(1);
    /// <summary>The shortest driving time that can bring all the points that one player may bring a day.</summary>
    private static readonly TimeSpan quickestDay = TimeSpan.FromMinutes(5);
    /// <summary>The part of that time that can count at once, however long ago the player last brought points.</summary>
    private const double atOnce = 1 / 3.0;
    /// <summary>Driving counts from this long before the contest begins.</summary>
    private static readonly TimeSpan headStart = TimeSpan.FromMinutes(1);

    private static Refusal InVersus => new(ErrorCode.VERSUS_ALREADY_STARTED, "One of the clans is in a contest already.");

    public async Task Challenge(string opponent)
    {
        var clan = await OwnFor(RolePermission.HandleVersus);
        if (opponent == clan || await connection.One<long>("SELECT 1 FROM clans WHERE id = $1", opponent) == 0)
            throw new Refusal(ErrorCode.NOT_FOUND, "There is no such clan.");
        if (await connection.One<long>("SELECT count(*) FROM clans WHERE id IN ($1, $2) AND versus IS NOT NULL", clan, opponent) > 0) throw InVersus;
        var invite = new Invite(clan, opponent, IsoDate.Read(Now)!.Value, IsoDate.Read(IsoDate.Write(now + challengeLife))!.Value);
        if (await connection.Run(
            """
            INSERT INTO versus_invites (sender, receiver, created, ends) VALUES ($1, $2, $3, $4)
            ON CONFLICT (sender, receiver) DO UPDATE SET created = excluded.created, ends = excluded.ends WHERE versus_invites.ends <= $3
            """,
            clan, opponent, Now, IsoDate.Write(invite.ExpiredAt)) == 0)
            throw new Refusal(ErrorCode.ALREADY_EXISTS_INVITE, "They have been asked already.");
        Tell(opponent, SocialSignals.VsInviteReceived, new(invite));
    }

    public async Task AcceptChallenge(string opponent)
    {
        var clan = await OwnFor(RolePermission.HandleVersus);
        await AnswerChallenge(opponent, clan);
        await StartVersus(opponent, clan);
    }

    public async Task DeclineChallenge(string opponent)
    {
        var clan = await OwnFor(RolePermission.HandleVersus);
        await AnswerChallenge(opponent, clan);
        foreach (var side in (string[])[clan, opponent]) Tell(side, SocialSignals.VsInviteDeclined, new(clan, opponent));
    }

    /// <summary>Lets the server look for an opponent.</summary>
    public async Task Search()
    {
        var clan = await OwnFor(RolePermission.HandleVersus);
        if (await connection.One<string>("SELECT versus FROM clans WHERE id = $1", clan) != null) throw InVersus;
        if (await connection.Run("INSERT INTO searches (clan, step, tries, next) VALUES ($1, 0, 0, $2) ON CONFLICT DO NOTHING", clan, Now) == 0)
            throw new Refusal(ErrorCode.SEARCH_ALREADY_ACTIVE, "The search is on already.");
        Tell(clan, SocialSignals.VsSearchStateChanged, new(clan, true), except: player);
    }

    public async Task StopSearch()
    {
        var clan = await OwnFor(RolePermission.HandleVersus);
        if (await connection.Run("DELETE FROM searches WHERE clan = $1", clan) == 0) throw new Refusal(ErrorCode.NOT_FOUND, "There is no search to end.");
        Tell(clan, SocialSignals.VsSearchStateChanged, new(clan, false), except: player);
    }

    /// <summary>
    /// Tries once more to find an opponent for a clan. After some vain tries it looks among clans of more levels, and at last gives up. False when no
    /// try is due.
    /// </summary>
    public async Task<bool> TrySearch(string clan)
    {
        var search = await connection.All("SELECT s.step, s.tries, c.level FROM searches s JOIN clans c ON c.id = s.clan WHERE s.clan = $1 AND s.next <= $2",
            row => (Step: row.GetInt32(0), Tries: row.GetInt32(1), Level: row.GetInt32(2)), clan, Now);
        if (search is not [var (step, tries, level)]) return false;
        var steps = rules.Data.VersusConfig.QuickSearch.Iterations;
        // After a change of the rules there may be fewer steps than when the search began.
        if (step >= steps.Length) return await GiveUpSearch(clan);
        var opponent = await connection.One<string>(
            "SELECT s.clan FROM searches s JOIN clans c ON c.id = s.clan WHERE s.clan <> $1 AND c.level BETWEEN $2 AND $3 ORDER BY s.next LIMIT 1",
            clan, level - steps[step].Range, level + steps[step].Range);
        if (opponent != null)
        {
            foreach (var side in (string[])[clan, opponent]) Tell(side, SocialSignals.VersusCreatingProcess, new(side, true));
            await StartVersus(clan, opponent);
            return true;
        }

        if (++tries >= steps[step].RetryCount) (step, tries) = (step + 1, 0);
        if (step >= steps.Length) return await GiveUpSearch(clan);
        await connection.Run("UPDATE searches SET step = $2, tries = $3, next = $4 WHERE clan = $1", clan, step, tries, IsoDate.Write(now.AddSeconds(steps[step].Cooldown)));
        return true;
    }

    /// <summary>
    /// Points for the player's clan in its contest. What exceeds the day's limit is dropped; what comes too early is refused and can be sent again.
    /// </summary>
    /// <param name="driven">The hours that the player can have driven since a given moment.</param>
    public async Task AddVersusPoints(int points, Func<DateTime, double> driven)
    {
        if (points < 0) throw new Refusal(ErrorCode.INVALID_INPUT, "Only a whole positive amount can be earned.");
        var (clan, _) = await Own();
        var running = await connection.All("SELECT v.id, v.task, v.began FROM clans c JOIN versus v ON v.id = c.versus WHERE c.id = $1 AND v.closed = 0 AND v.ends > $2",
            row => (Id: row.GetString(0), Task: (ClanVersusTask)row.GetInt32(1), Began: IsoDate.Read(row.GetString(2))!.Value), clan, Now);
        if (running is not [var versus]) throw new Refusal(ErrorCode.VERSUS_NOT_FOUND, "Your clan is in no contest.");
        if (points == 0) return;
        var most = MostADay(versus.Task);
        var (day, today, unpaidSince) = (await connection.All("SELECT day, today, unpaid FROM versus_lines WHERE versus = $1 AND id = $2",
            row => (row.GetString(0), row.GetInt32(1), IsoDate.Read(row.GetString(2))), versus.Id, player)).FirstOrDefault();
        if (day != CurrentDay) today = 0;
        var earned = Math.Min(points, most - today);
        if (earned <= 0) throw new Refusal(ErrorCode.LIMIT, "You have brought your clan all that you can for now.");
        var since = unpaidSince ?? versus.Began - headStart;
        // Points use up driving time. What is left of it counts for the next points, as if the player had driven since a later moment.
        var hours = driven(since);
        var left = Math.Min(hours, atOnce * quickestDay.TotalHours) - quickestDay.TotalHours * earned / most;
        if (left < 0) throw new Refusal(ErrorCode.CONDITION_FAILED, "That is more than play can earn in this time.");
        since = now - (now - since) * (left / hours);
        // In the clan's own line only the points matter; the other columns are read for players alone.
        foreach (var id in (string[])[player, clan])
            await connection.Run(
                """
                INSERT INTO versus_lines (versus, id, clan, points, day, today, unpaid) VALUES ($1, $2, $3, $4, $5, $6, $7)
                ON CONFLICT (versus, id) DO UPDATE SET points = CASE WHEN versus_lines.clan = excluded.clan THEN versus_lines.points + $4 ELSE $4 END,
                    clan = excluded.clan, day = excluded.day, today = excluded.today, unpaid = excluded.unpaid
                """,
                versus.Id, id, clan, earned, CurrentDay, today + earned, IsoDate.Write(since));
        tidings.Add(() => news.ScoredInVersus(versus.Id, clan));
    }

    /// <summary>Ends a contest: the winner gains his reward, and the loser loses a part of his own. False when another server has done so.</summary>
    public async Task<bool> EndVersus(string id)
    {
        if (await connection.Run("UPDATE versus SET closed = 1 WHERE id = $1 AND closed = 0", id) == 0) return false;
        var (season, sides, fullPoints) = (await connection.All("SELECT season, one, other, one_reward, other_reward, task, began, coalesce(planned, ends) FROM versus WHERE id = $1", row => (
            row.GetString(0), new[] { new VersusReward(row.GetString(1), row.GetInt32(3)), new VersusReward(row.GetString(2), row.GetInt32(4)) },
            MostADay((ClanVersusTask)row.GetInt32(5)) * (IsoDate.Read(row.GetString(7))!.Value - IsoDate.Read(row.GetString(6))!.Value).TotalDays), id))[0];
        var scores = new PointPerEntity[2];
        for (var i = 0; i < 2; i++)
        {
            // A clan that has ended can't win: -1 is less than any points.
            var isThere = await connection.Run("UPDATE clans SET versus = NULL WHERE id = $1", sides[i].ParticipantId) == 1;
            var points = await connection.One<long>("SELECT points FROM versus_lines WHERE versus = $1 AND id = $2", id, sides[i].ParticipantId);
            scores[i] = new(sides[i].ParticipantId, isThere ? (int)points : -1);
            // The history names winners by their points, so a clan that has ended keeps none.
            if (!isThere) await connection.Run("UPDATE versus_lines SET points = 0 WHERE versus = $1 AND id = $2", id, sides[i].ParticipantId);
        }
        // The whole reward takes as many points as one member can bring in the planned time. With fewer points both reward and loss shrink in
        // proportion.
        var part = Math.Min(1, scores.Max(score => score.Points) / Math.Max(1, fullPoints));
        var gains = new PointPerEntity[2];
        for (var i = 0; i < 2; i++)
        {
            var gain = scores[i].Points.CompareTo(scores[1 - i].Points) switch
            {
                > 0 when scores[i].Points > 0 => (int)(sides[i].Amount * part),
                < 0 => -(int)(sides[i].Amount * part * rules.Data.VersusConfig.LoseFactor),
                _ => 0,
            };
            gains[i] = new(sides[i].ParticipantId, scores[i].Points < 0 ? 0 : await ChangePoints(rules.Data.Calendar.Find(season)!, sides[i].ParticipantId, gain));
        }
        await connection.Run("UPDATE versus SET one_gain = $2, other_gain = $3 WHERE id = $1", id, gains[0].Points, gains[1].Points);

        string[] winners = [.. scores.Where(score => score.Points > scores.Min(other => other.Points)).Select(score => score.Id)];
        var end = new VersusFinishedSignal(id, gains, [.. scores.Select(score => score with { Points = Math.Max(0, score.Points) })], winners, sides);
        foreach (var side in sides) Tell(side.ParticipantId, SocialSignals.VersusFinished, end);
        foreach (var side in sides.Where((_, i) => scores[i].Points >= 0)) tidings.Add(() => news.Changed(side.ParticipantId, ClanConstraints.ForList));
        return true;
    }

    private int MostADay(ClanVersusTask task) => rules.Data.VersusConfig.TryGetTaskConfig(task, out var config) ? config.DayLimit : 0;

    /// <summary>A clan that ends gives its contest up. The other clan has won, and is paid for what it has driven until then.</summary>
    private Task GiveUpVersus(string clan) =>
        connection.Run("UPDATE versus SET ends = $2, planned = coalesce(planned, ends) WHERE closed = 0 AND (one = $1 OR other = $1)", clan, Now);

    private async Task<bool> GiveUpSearch(string clan)
    {
        await connection.Run("DELETE FROM searches WHERE clan = $1", clan);
        Tell(clan, SocialSignals.VsSearchStateChanged, new(clan, false, IsVain: true));
        return true;
    }

    private async Task AnswerChallenge(string opponent, string clan)
    {
        if (await connection.Run("DELETE FROM versus_invites WHERE sender = $1 AND receiver = $2 AND ends > $3", opponent, clan, Now) == 0)
            throw NotOpen;
    }

    /// <summary>Ends all open challenges to and from two clans that begin a contest. A single clan that ends is given twice.</summary>
    private async Task EndChallenges(string one, string other)
    {
        var ended = await connection.All("DELETE FROM versus_invites WHERE sender IN ($1, $2) OR receiver IN ($1, $2) RETURNING sender, receiver",
            row => (Sender: row.GetString(0), Receiver: row.GetString(1)), one, other);
        foreach (var (sender, receiver) in ended)
            Tell(sender == one || sender == other ? receiver : sender, SocialSignals.VsInviteDeclined, new(receiver, sender));
    }

    private async Task StartVersus(string one, string other)
    {
        var (id, rule, season) = (Player.NewId(), rules.Data.VersusConfig, rules.Data.Calendar.Find(now));
        if (await connection.Run("UPDATE clans SET versus = $3 WHERE id IN ($1, $2) AND versus IS NULL", one, other, id) != 2) throw InVersus;
        await connection.Run("DELETE FROM searches WHERE clan IN ($1, $2)", one, other);
        await EndChallenges(one, other);

        var task = rule.AvailableTasks[Random.Shared.Next(rule.AvailableTasks.Length)];
        var period = rule.AvailablePeriods[Random.Shared.Next(rule.AvailablePeriods.Length)];
        var planned = now.AddMinutes(period.Value);
        // A contest belongs to one season, and ends with it.
        var ends = planned < season.Period.EndDate ? planned : season.Period.EndDate;
        var levels = await connection.All("SELECT id, level FROM clans WHERE id IN ($1, $2)", row => (Clan: row.GetString(0), Level: row.GetInt32(1)), one, other);
        var (first, second) = (levels.Find(entry => entry.Clan == one).Level, levels.Find(entry => entry.Clan == other).Level);
        await connection.Run(
            """
            INSERT INTO versus (id, season, task, began, ends, one, other, one_reward, other_reward, one_gain, other_gain, closed, planned)
            VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9, 0, 0, 0, $10)
            """,
            id, season.SeasonId, (int)task.Value.Task, Now, IsoDate.Write(ends), one, other, Reward(first, second), Reward(second, first),
            IsoDate.Write(planned));
        tidings.Add(() => news.VersusStarted(id));

        int Reward(int level, int opponent) => rule.RewardFor(task.Factor * period.Factor, level, opponent);
    }
}
