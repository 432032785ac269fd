/*
 * Turns the database's rows on clan contests, invitations and opponent searches into contract
 * objects. It keeps no results between calls. A contest has two sides, one and other, and
 * versus_lines holds points both for the clans and for their members, so Find combines the two
 * kinds. RunningOf only takes the contest's id from the clan's row and leaves the rest to Find, in
 * a second read.
 */
using System.Data.Common;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Clans;

/// <summary>Reads contests between clans from the database.</summary>
internal sealed class VersusViews(IDatabase database)
{
    /// <summary>How many ended contests a clan is told of. The database keeps them all.</summary>
    private const int KeptInHistory = 50;

    public static Refusal NoVersus => new(ErrorCode.VERSUS_NOT_FOUND, "There is no such contest.");

    /// <summary>A contest with the points of both clans and of all their members, including those who have brought none.</summary>
    public async Task<VersusDto> Find(string id) => await database.Read(async connection =>
    {
        var versus = (await connection.All("SELECT season, task, began, ends, one, other, one_reward, other_reward FROM versus WHERE id = $1", row => new VersusDetail
        {
            Id = id,
            SeasonId = row.GetString(0),
            Task = (ClanVersusTask)row.GetInt32(1),
            Period = new(Date(row, 2), Date(row, 3)),
            Participants = [row.GetString(4), row.GetString(5)],
            Reward = [new(row.GetString(4), row.GetInt32(6)), new(row.GetString(5), row.GetInt32(7))],
        }, id)).FirstOrDefault() ?? throw NoVersus;
        var lines = new List<VersusParticipantDetail>();
        foreach (var clan in versus.Participants)
        {
            // A clan's own points stand in the line whose id is the clan itself. It gets no
            // ParentId, unlike the members' lines below.
            lines.Add(new() { Id = clan, VersusId = id, Points = (int)await connection.One<long>("SELECT points FROM versus_lines WHERE versus = $1 AND id = $2", id, clan) });
            // Starting from members lists the clan as it is now: somebody who has left drops out,
            // and somebody without a line shows 0. The match on l.clan keeps points brought for
            // another clan in the same contest from counting here.
            lines.AddRange(await connection.All(
                """
                SELECT m.player, coalesce(l.points, 0) FROM members m LEFT JOIN versus_lines l ON l.versus = $1 AND l.id = m.player AND l.clan = m.clan
                WHERE m.clan = $2 ORDER BY m.since
                """,
                row => new VersusParticipantDetail { Id = row.GetString(0), ParentId = clan, VersusId = id, Points = row.GetInt32(1) }, id, clan));
        }
        return new VersusDto { Id = id, Versus = versus, Participants = lines };
    });

    /// <summary>The contest that a clan is in, if any.</summary>
    public async Task<VersusDto?> RunningOf(string? clan) =>
        await database.Read(connection => connection.One<string>("SELECT versus FROM clans WHERE id = $1", clan)) is { } id ? await Find(id) : null;

    public async Task<Invite> Invite(string? clan, string opponent) => (await database.Read(connection => connection.All(
        $"{AllInvites} WHERE sender = $1 AND receiver = $2", ReadInvite, clan, opponent))).FirstOrDefault()
        ?? throw new Refusal(ErrorCode.NOT_FOUND, "This invitation is no longer open.");

    public Task<InviteList> InvitesOf(string clan) => database.Read(async connection => new InviteList
    {
        Received = await connection.All($"{AllInvites} WHERE receiver = $1", ReadInvite, clan),
        Sending = await connection.All($"{AllInvites} WHERE sender = $1", ReadInvite, clan),
    });

    public async Task<bool> IsSearching(string clan) => await database.Read(connection => connection.One<long>("SELECT 1 FROM searches WHERE clan = $1", clan)) == 1;

    /// <summary>How the last contests of a clan have ended, the latest last, because the game appends the next one.</summary>
    public Task<List<VersusHistoryItem>> HistoryOf(string clan) => database.Read(async connection =>
    {
        // The query sorts newest first so that its limit drops the oldest: of 60 ended contests it
        // returns the 60th down to the 11th, and Reverse then puts the 11th first.
        var latest = await ReadHistory(connection, clan);
        latest.Reverse();
        return latest;
    });

    private static Task<List<VersusHistoryItem>> ReadHistory(Connection connection, string clan) => connection.All(
        """
        SELECT v.id, v.task, v.season, v.one, v.other, v.one_gain, v.other_gain, coalesce(a.points, 0), coalesce(b.points, 0) FROM versus v
        LEFT JOIN versus_lines a ON a.versus = v.id AND a.id = v.one LEFT JOIN versus_lines b ON b.versus = v.id AND b.id = v.other
        WHERE (v.one = $1 OR v.other = $1) AND v.closed = 1 ORDER BY v.ends DESC LIMIT $2
        """,
        row =>
        {
            // The columns come in pairs for one and other, and the asking clan may be either. If
            // it is other, the rival's name is in column 3 and the rival's points in column 7,
            // while the clan's own gain is in column 6 and its points in column 8.
            var isOne = row.GetString(3) == clan;
            return new VersusHistoryItem(row.GetString(0), row.GetString(isOne ? 4 : 3), (ClanVersusTask)row.GetInt32(1), row.GetString(2),
                row.GetInt32(isOne ? 5 : 6), row.GetInt32(isOne ? 7 : 8), row.GetInt32(isOne ? 8 : 7));
        }, clan, KeptInHistory);

    /// <summary>
    /// ReadInvite takes these columns by position, so their order must match it.
    /// </summary>
    private const string AllInvites = "SELECT sender, receiver, created, ends FROM versus_invites";

    private static Invite ReadInvite(DbDataReader row) => new(row.GetString(0), row.GetString(1), Date(row, 2), Date(row, 3));

    /// <summary>
    /// Dates are stored as text. One that IsoDate reads as null ends in an exception here.
    /// </summary>
    private static DateTime Date(DbDataReader row, int column) => IsoDate.Read(row.GetString(column))!.Value;
}
