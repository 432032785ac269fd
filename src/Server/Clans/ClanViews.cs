/*
 * Reads clans, profiles and invitations from the database and builds the objects that players are
 * sent. The clan queries share AllClans and turn each row into a clan and its season line through
 * Read, which needs the current Standing; that is why seasons.Now is awaited before them. The
 * constraints passed in decide which further parts are loaded, and those left out keep their
 * defaults. Nothing is cached or written here, so an answer made of several reads can mix slightly
 * different moments.
 */
using System.Data.Common;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Clans;

/// <summary>Clans and players as others see them, read from the database on each call.</summary>
internal sealed class ClanViews(IDatabase database, ClanRules rules, SeasonViews seasons, VersusViews contests)
{
    private const int MostPerPage = 50;

    /// <summary>The length of a clan's id.</summary>
    private const int IdLength = 16;

    /// <summary>Enough for a contest, which shows all members of two large clans.</summary>
    private const int MostProfiles = 150;

    /// <summary>
    /// Read takes these by position, from c.id at 0 to l.points at 17. A column put in the middle
    /// shifts the numbers after it, so Read must change with this list.
    /// </summary>
    private const string Columns =
        """
        c.id, c.name, c.tag, c.description, c.logo, c.background, c.color, c.visibility, c.region, c.founded, c.level, c.places, c.members, c.balance,
        c.accesses, c.mechanic, c.versus, l.points
        """;

    /// <summary>Each clan with its points in the season that the first parameter names.</summary>
    private const string AllClans = $"SELECT {Columns} FROM clans c LEFT JOIN season_lines l ON l.season = $1 AND l.id = c.id";

    /// <summary>
    /// The left join keeps players without a clan, whose clan column is then null. ReadProfile
    /// takes the columns by position.
    /// </summary>
    private const string AllProfiles =
        "SELECT p.player, p.name, p.experience, p.premium, p.background, m.clan FROM profiles p LEFT JOIN members m ON m.player = p.player";

    /// <summary>
    /// ReadInvite uses the first five columns by position; Invites also reads answered at 5, where
    /// 0 means still open.
    /// </summary>
    private const string AllInvites = "SELECT player, clan, by_player, created, ends, answered FROM invites";

    public static Refusal NoClan => new(ErrorCode.CLAN_NOT_FOUND, "There is no such clan.");

    /// <summary>
    /// Null when the player is in no clan, which Clan accepts and turns into its refusal.
    /// </summary>
    public Task<string?> ClanOf(string player) =>
        database.Read(connection => connection.One<string>("SELECT clan FROM members WHERE player = $1", player));

    /// <summary>
    /// Builds one clan with the parts asked for. A null id and an unknown one are both refused with
    /// NoClan, so callers can pass the result of ClanOf without checking it.
    /// </summary>
    public async Task<ClanDetailsDto> Clan(string? id, ClanConstraints parts)
    {
        var standing = await seasons.Now();
        // Either way of finding nothing, a null id or no row, leaves the default pair, whose clan
        // is null.
        var (clan, line) = id == null ? default : (await database.Read(connection => connection.All(
            $"{AllClans} WHERE c.id = $2", row => Read(row, parts, standing), standing.Season.SeasonId, id))).FirstOrDefault();
        if (clan == null) throw NoClan;
        var view = new ClanDetailsDto { Id = clan.Id, ClanEntity = clan, ClanConstraints = parts };
        if (parts.LoadMembers)
            await database.Read(async connection =>
            {
                // Members come in the order in which they joined. A stored role that the rules
                // don't know is shown as the plain member role.
                clan.Members = await connection.All("SELECT player, role FROM members WHERE clan = $1 ORDER BY since", row =>
                    new ClanMemberDetail(row.GetString(0), rules.Role(row.GetString(1))), clan.Id);
                view.ProfileListDto = new()
                {
                    Profiles = await connection.All($"{AllProfiles} WHERE m.clan = $1", ReadProfile, clan.Id),
                    Constraints = ProfileConstraints.Default,
                };
                // Read hands back a result, and this callback has none to give, as it fills clan
                // and view directly.
                return true;
            });
        if (parts.LoadInvites) clan.Invites = await database.Read(connection => Invites(connection, "clan", clan.Id));
        if (parts.LoadMainDetails)
        {
            clan.SeasonHistory.Value = await seasons.HistoryOf(clan.Id);
            clan.VersusHistory.Value = await contests.HistoryOf(clan.Id);
            clan.VersusInvites = await contests.InvitesOf(clan.Id);
            clan.VersusSearch = new(await contests.IsSearching(clan.Id));
        }
        if (parts.LoadVersus && clan.VersusId is { } versus) view.VersusDto = await contests.Find(versus);
        // The clan's own line comes first. Its members' lines follow only if members were asked
        // for too.
        if (parts.LoadCurrentSeasonDetails)
            view.SeasonDto = new() { SeasonId = line.SeasonId, Participants = parts.LoadMembers ? [line, .. await seasons.Members(line)] : [line] };
        return view;
    }

    /// <summary>
    /// Unlike Clan, this refuses nothing: unknown ids are left out, repeated ones count once, and
    /// ids beyond the first 50 different ones are dropped. The clans keep the order of the ids.
    /// </summary>
    public async Task<ClanListDto> Clans(string[] ids, ClanConstraints parts)
    {
        var standing = await seasons.Now();
        return await database.Read(async connection =>
        {
            var found = new List<(ClanDetail, SeasonParticipantDetail)>();
            foreach (var id in ids.Distinct().Take(MostPerPage))
                found.AddRange(await connection.All($"{AllClans} WHERE c.id = $2", row => Read(row, parts, standing), standing.Season.SeasonId, id));
            return List(found, parts);
        });
    }

    /// <summary>
    /// Finds clans, page by page. One command serves all filters, so that the database plans it once: the condition of a filter that isn't set is always
    /// true. Only a search by name has a command of its own.
    /// </summary>
    /// <param name="token">The id of the last clan on the page before; null for the first page.</param>
    public async Task<ClanListDto> Find(ClanFilter filter, ClanConstraints parts, int size, string? token)
    {
        // The pattern doesn't match null, so the first page passes; a token of any length but 16
        // is refused before the database is asked.
        if (token is { Length: not IdLength }) throw new Refusal(ErrorCode.INVALID_CONTINUATION_TOKEN, "There is no such page.");
        var standing = await seasons.Now();
        // A size of 0 becomes 1 and one of 200 becomes 50. At least one clan per page is also what
        // lets the last one be taken as the token below.
        size = Math.Clamp(size, 1, MostPerPage);
        // Every word that begins with this one comes before the same word with a "~", which no name or tag holds.
        var word = ValueOf(filter.Signature)?.ToUpperInvariant() ?? "";
        // BETWEEN includes both ends, so without a wish every level from 0 up fits.
        var level = filter.Level.IsEmpty ? new(0, int.MaxValue) : filter.Level.Value;
        // These are bounds in points, not ranks: the query takes least itself but stops short of
        // most. A clan without a line in this season counts as having 0 points.
        var (least, most) = filter.SeasonRank.IsEmpty ? (0, long.MaxValue) : standing.Reaching(filter.SeasonRank.Value);
        // A negative number switches off $7, $10 and $15, and 1 switches off $8. $9 is a share of
        // the places: with 20 places and 0.5, a clan needs 10 members. The search for a word uses
        // $11 and $12 in both of its forms, so the numbering stays the same. Going on after the
        // last id, in the order of ids, keeps pages from shifting when clans are added or end in
        // between.
        var found = await database.Read(connection => connection.All(
            $"""
            {AllClans}
            WHERE c.id > $2 AND c.id <> $3 AND c.level BETWEEN $4 AND $5 AND ($6 = '' OR c.region = $6) AND ($7 < 0 OR c.visibility = $7)
                AND ($8 = 1 OR c.members < c.places) AND c.members >= c.places * $9 AND ($10 < 0 OR $10 = CASE WHEN c.versus IS NULL THEN 0 ELSE 1 END)
                AND {(word == "" ? "$11 < $12" : "c.id IN (SELECT clan FROM clan_words WHERE word >= $11 AND word < $12)")}
                AND coalesce(l.points, 0) >= $13 AND coalesce(l.points, 0) < $14 AND ($15 < 0 OR $15 = (SELECT count(*) FROM searches s WHERE s.clan = c.id))
            ORDER BY c.id LIMIT $16
            """,
            row => Read(row, parts, standing), standing.Season.SeasonId, token ?? "", ValueOf(filter.IgnoreId) ?? "", level.Min, level.Max, ValueOf(filter.Region) ?? "",
            filter.Visibility.IsEmpty ? -1 : (int)filter.Visibility.Value, filter.IncludeFull is { IsEmpty: false, Value: false } ? 0 : 1,
            filter.MembersPercentage.IsEmpty ? 0.0 : filter.MembersPercentage.Value, Flag(filter.ActiveVersus), word, word + '~', least, most,
            Flag(filter.ActiveVsSearch), size + 1));
        var list = List([.. found.Take(size)], parts);
        // The query asks for one clan more than the page holds. With a size of 20, a 21st row
        // shows that another page exists; it isn't sent, and the 20th clan's id becomes the token,
        // so the next page begins with that 21st.
        if (found.Count > size) list.ContinuationToken = list.Clans[^1].Id;
        return list;

        // Gives -1 for no wish, 1 for yes and 0 for no, which the query compares with whether a
        // clan has a contest and with its number of searches.
        static int Flag(FilterParam<bool> wish) => wish.IsEmpty ? -1 : wish.Value ? 1 : 0;
    }

    public async Task<ProfileDto> Profile(string player, ProfileConstraints parts)
    {
        // Profiles leaves out unknown players without a word, so the refusal has to be made here.
        var profile = (await Profiles([player], parts)).Profiles.FirstOrDefault() ?? throw new Refusal(ErrorCode.PROFILE_NOT_FOUND, "There is no such player.");
        if (parts.LoadSeasonDetails) profile.LastSeasonResult = await seasons.ResultOf(player);
        return new() { Id = player, ProfileEntity = profile, Constraints = parts };
    }

    /// <summary>The profiles of those players who exist, up to <see cref="MostProfiles"/>.</summary>
    public Task<ProfileListDto> Profiles(string[] players, ProfileConstraints parts) => database.Read(async connection =>
    {
        var list = new ProfileListDto { Constraints = parts };
        foreach (var player in players.Distinct().Take(MostProfiles))
        {
            // A player without a profile gives no rows and so adds nothing to the list.
            var found = await connection.All($"{AllProfiles} WHERE p.player = $1", ReadProfile, player);
            if (parts.LoadInvites)
                foreach (var profile in found) profile.InvitesToClan = await Invites(connection, "player", player);
            list.Profiles.AddRange(found);
        }
        return list;
    });

    /// <summary>A member as others in the clan see him; null when he has left.</summary>
    public async Task<ClanMemberDto?> Member(string clan, string player)
    {
        // Asks for both player and clan, so someone who has moved to another clan counts as having
        // left this one.
        var role = await database.Read(connection => connection.One<string>("SELECT role FROM members WHERE player = $1 AND clan = $2", player, clan));
        // Only a missing membership gives null. A member without a profile makes Profile refuse
        // instead.
        return role == null ? null : new()
        {
            Id = player,
            ClanId = clan,
            MemberEntity = new(player, rules.Role(role)),
            ProfileEntity = (await Profile(player, ProfileConstraints.Default)).ProfileEntity,
            Constraints = ProfileConstraints.Default,
        };
    }

    /// <summary>Whether a clan has this tag, in capitals or not.</summary>
    public async Task<bool> IsTagTaken(string tag) =>
        await database.Read(connection => connection.One<long>("SELECT 1 FROM clans WHERE upper(tag) = upper($1)", tag)) == 1;

    /// <summary>
    /// Both sides are put in capitals, so "Wolves" is taken if "WOLVES" exists. The query gives 1
    /// for a match, and anything else means that the name is free.
    /// </summary>
    public async Task<bool> IsNameTaken(string name) =>
        await database.Read(connection => connection.One<long>("SELECT 1 FROM clans WHERE upper(name) = upper($1)", name)) == 1;

    /// <summary>Null for a clan that has ended.</summary>
    public Task<Counter?> Counter(string clan) => database.Read(async connection => (await connection.All(
        "SELECT members, places FROM clans WHERE id = $1", row => new Counter(row.GetInt32(0), row.GetInt32(1)), clan)).FirstOrDefault());

    /// <summary>
    /// The open invitation between a clan and a player. If each had asked the other, the player is a member by now and no invitation is open: the
    /// answer is then one without dates.
    /// </summary>
    public async Task<Invite> Invite(string player, string clan) => (await database.Read(connection => connection.All(
        $"{AllInvites} WHERE player = $1 AND clan = $2 AND answered = 0", ReadInvite, player, clan))).FirstOrDefault()
        ?? (await ClanOf(player) == clan ? new Invite(player, clan, default, default) : null)
        ?? throw new Refusal(ErrorCode.NOT_FOUND, "This invitation is no longer open.");

    /// <summary>
    /// Both lists are made from the same pairs, so a clan and its season line have the same index.
    /// Without season details the second list is empty.
    /// </summary>
    private static ClanListDto List(List<(ClanDetail Clan, SeasonParticipantDetail Line)> found, ClanConstraints parts) => new()
    {
        Clans = found.ConvertAll(entry => entry.Clan),
        SeasonParticipants = parts.LoadCurrentSeasonDetails ? found.ConvertAll(entry => entry.Line) : [],
        Constraints = parts,
    };

    /// <summary>
    /// Turns a row of AllClans into a clan and its season line. The line is made first because the
    /// clan's rank comes from it.
    /// </summary>
    private (ClanDetail, SeasonParticipantDetail) Read(DbDataReader row, ClanConstraints parts, Standing standing)
    {
        // The points are null when the left join found no line for this season; Standing gets that
        // null and not a 0.
        var line = standing.Line(row.GetString(0), row.IsDBNull(17) ? null : row.GetInt64(17));
        // The accesses column holds only what was bought, as JSON. What the levels give is worked
        // out from the rules: a clan of level 3 that bought sublevel 1 of level 2 has the accesses
        // of all levels up to 3 and those of that sublevel.
        var (level, bought) = (row.GetInt32(10), ContractJson.Read<List<SubLevel>>(row.GetString(14))!);
        var founded = IsoDate.Read(row.GetString(9))!.Value;
        // A balance that wasn't asked for is sent as 0, so a 0 is only meaningful together with
        // the constraints. The mechanic is unlocked by the clan's accesses, while its period
        // depends on the stored date alone and starts at the founding.
        return (new()
        {
            Id = row.GetString(0),
            Name = new(row.GetString(1), row.GetString(2), row.IsDBNull(3) ? null : row.GetString(3)),
            Avatar = new(row.GetInt32(4), row.GetInt32(5), row.GetInt32(6)),
            Visibility = (ClanVisibility)row.GetInt32(7),
            Region = row.GetString(8),
            CreatedAt = founded,
            Level = new() { Value = level, AccessLevels = bought },
            Accesses = new() { Values = [.. rules.AccessesOf(level, bought)] },
            MemberCounter = new(row.GetInt32(12), row.GetInt32(11)),
            Balance = parts.LoadBalance ? row.GetInt32(13) : 0,
            SeasonRank = line.Rank,
            Mechanic = new()
            {
                IsUnlock = rules.AccessesOf(level, bought).Any(access => access.Type == AccessType.Mechanic),
                Period = row.IsDBNull(15) ? null : new Period(founded, IsoDate.Read(row.GetString(15))!.Value),
                TimeFactor = rules.Data.MechanicConfig.TimeFactor,
            },
            VersusId = row.IsDBNull(16) ? null : row.GetString(16),
        }, line);
    }

    /// <param name="side">Whose they are: "player" or "clan".</param>
    private static async Task<InviteList> Invites(Connection connection, string side, string id)
    {
        // The side becomes part of the SQL text as a column name, so it must stay one of the two
        // fixed words that callers here pass; the id goes in as a parameter.
        var all = await connection.All($"{AllInvites} WHERE {side} = $1 ORDER BY created", row => (Invite: ReadInvite(row), IsOpen: row.GetInt32(5) == 0), id);
        // Splits the rows by who sent them, seen from the side that asks: a clan's own are its
        // invitations, and the others are players' requests to join.
        var (own, others) = (all.FindAll(entry => entry.Invite.SenderId == id), all.FindAll(entry => entry.Invite.ReceiverId == id));
        // The history holds what this side has sent, open or answered, so an open one is in
        // Sending as well. Answered ones from the other side are in none of the lists.
        return new()
        {
            Received = [.. others.Where(entry => entry.IsOpen).Select(entry => entry.Invite)],
            Sending = [.. own.Where(entry => entry.IsOpen).Select(entry => entry.Invite)],
            History = [.. own.Select(entry => entry.Invite)],
        };
    }

    private static Invite ReadInvite(DbDataReader row)
    {
        // The table has fixed columns for player and clan, and by_player tells the direction: 1
        // makes the player the sender, anything else the clan.
        var (player, clan, byPlayer) = (row.GetString(0), row.GetString(1), row.GetInt32(2) == 1);
        return new(byPlayer ? player : clan, byPlayer ? clan : player, IsoDate.Read(row.GetString(3))!.Value, IsoDate.Read(row.GetString(4))!.Value);
    }

    /// <summary>
    /// Reads a row of AllProfiles. Name and clan may be null in the database and stay null here.
    /// </summary>
    private static ProfileDetail ReadProfile(DbDataReader row) => new()
    {
        Id = row.GetString(0),
        Name = row.IsDBNull(1) ? null : row.GetString(1),
        Career = new(row.GetInt64(2), row.GetInt32(3) == 1),
        BackgroundId = row.GetInt32(4),
        ClanId = row.IsDBNull(5) ? null : row.GetString(5),
    };

    /// <summary>
    /// Blank text counts as no wish, and spaces around a word are cut off, so " wolf " searches for
    /// "wolf".
    /// </summary>
    private static string? ValueOf(FilterParam<string> wish) => wish.IsEmpty || string.IsNullOrWhiteSpace(wish.Value) ? null : wish.Value.Trim();
}
