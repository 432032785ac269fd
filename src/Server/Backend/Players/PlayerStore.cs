using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend.Players;

/// <summary>What a player's request may ask about him and others beyond his own record.</summary>
internal interface IPeople
{
    Task<bool> Exists(string player);

    Task<string?> NameOf(string player);

    Task<PlayerState?> Find(string player);

    /// <summary>The last ban of a player; it may be over.</summary>
    Task<(string Reason, DateTime Ends)?> BanOf(string player);

    /// <summary>Whether these two players were in one room within the last day.</summary>
    bool HaveMet(string one, string other);

    /// <summary>A mark that stands for the address from which a player plays; null where it is not known.</summary>
    string? OriginOf(string player);

    /// <summary>How long a player has driven with others since then, within the last day.</summary>
    TimeSpan DrivenWithOthers(string player, DateTime since);

    /// <summary>Whether nobody but this player was in a room within the last day.</summary>
    bool IsAlone(string player);
}

/// <summary>Players on disk.</summary>
internal sealed class PlayerStore(IDatabase database, Sessions sessions, Meetings meetings, Origins? origins = null) : IPeople
{
    /// <summary>How long a player's request is recognised when it comes again. News from other players are recognised for longer.</summary>
    public static readonly TimeSpan AnswerLife = TimeSpan.FromDays(1);

    /// <summary>How many letters the kept answers of one player may have, enough for many hours of play. Beyond that the oldest go early.</summary>
    private const int KeptLetters = 1_000_000;
    private const int ChangesBetweenTidyings = 50;

    private static readonly JsonSerializerOptions compact = new(ContractJson.Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    public async Task<StoredPlayer?> Load(string id) => (await database.Read(connection => connection.All(
        "SELECT state, revision FROM players WHERE id = $1",
        row => new StoredPlayer(Read(id, row.GetFieldValue<byte[]>(0)), row.GetInt64(1)), id))).FirstOrDefault();

    public async Task<PlayerState?> Find(string player) => (await Load(player))?.State;

    /// <summary>The players whose news for others have not arrived yet.</summary>
    public Task<List<string>> FindSenders() =>
        database.Read(connection => connection.All("SELECT id FROM players WHERE telling = 1", row => row.GetString(0)));

    public async Task<bool> Exists(string player) =>
        await database.Read(connection => connection.One<long>("SELECT 1 FROM players WHERE id = $1", player)) == 1;

    public Task<string?> NameOf(string player) => database.Read(connection => connection.One<string>("SELECT shown FROM names WHERE player = $1", player));

    public async Task<(string Reason, DateTime Ends)?> BanOf(string player) => (await database.Read(connection => connection.All(
        "SELECT reason, ends FROM bans WHERE player = $1", row => ((string, DateTime)?)(row.GetString(0), IsoDate.Read(row.GetString(1))!.Value), player))).FirstOrDefault();

    public bool HaveMet(string one, string other) => meetings.HaveMet(one, other);
    public string? OriginOf(string player) => origins?.Of(player);
    public TimeSpan DrivenWithOthers(string player, DateTime since) => meetings.DrivenWithOthers(player, new DateTimeOffset(DateTime.SpecifyKind(since, DateTimeKind.Utc)));
    public bool IsAlone(string player) => meetings.IsAlone(player);

    /// <summary>The id of a player, by his id or name.</summary>
    public async Task<string?> Identify(string player) => await Exists(player)
        ? player
        : await database.Read(connection => connection.One<string>("SELECT player FROM names WHERE name = $1", player.ToUpperInvariant()));

    public Task<Answer?> FindAnswer(string player, string request) => database.Read(connection => FindAnswer(connection, player, request));

    public static byte[] Pack(PlayerState state) => JsonSerializer.SerializeToUtf8Bytes(state, compact);

    public static PlayerState Unpack(byte[] bytes) => JsonSerializer.Deserialize<PlayerState>(bytes, compact)!;

    /// <summary>
    /// Stores a player together with everything that belongs to the change. When the request was answered before, nothing happens
    /// again, and <see cref="AnsweredBefore"/> is thrown with the earlier answer. Throws <see cref="Outdated"/> when the row has changed since it was read.
    /// </summary>
    /// <param name="revision">The revision that was read.</param>
    /// <param name="remembered">How long the answer is kept for a repetition of the request.</param>
    public async Task Save(Player player, long revision, TimeSpan remembered, Answer answer)
    {
        var (bytes, request) = (Pack(player.State), player.Request);
        Answer? earlier;
        try
        {
            earlier = await database.Write(Change);
        }
        catch (Uncertain) when (request != null)
        {
            // If the first attempt was stored after all, the second finds the request there and changes nothing.
            earlier = await database.Write(Change);
        }

        if (earlier != null) throw new AnsweredBefore(earlier);
        if (player.Ban != null) await sessions.EndAll(player.Id);

        async Task<Answer?> Change(Connection connection)
        {
            if (request != null && await connection.Run(
                "INSERT INTO requests (player, id, until, answer) VALUES ($1, $2, $3, $4) ON CONFLICT DO NOTHING",
                player.Id, request, IsoDate.Write(player.Now + remembered), ContractJson.Write(answer)) == 0)
                return await FindAnswer(connection, player.Id, request);
            if (revision % ChangesBetweenTidyings == 0) await ForgetOldAnswers(connection, player);

            if (player.ClaimedName is { } name) await ClaimName(connection, player.Id, name);
            if (player.Shared is { } change) await change(connection);
            if (player.Sight is var sight && sight != player.SightBefore)
                await connection.Run("UPDATE profiles SET name = $2, experience = $3, premium = $4, background = $5 WHERE player = $1",
                    player.Id, sight.Name, sight.Experience, sight.Premium ? 1 : 0, sight.Background);
            if (player.Ban is { } ban)
            {
                await connection.Run(
                    """
                    INSERT INTO bans (player, reason, ends) VALUES ($1, $2, $3)
                    ON CONFLICT (player) DO UPDATE SET reason = excluded.reason, ends = excluded.ends
                    """,
                    player.Id, ban.Reason, IsoDate.Write(ban.Ends));
                await Sessions.End(connection, player.Id);
            }
            foreach (var statistic in player.ChangedStatistics)
                await connection.Run(
                    "INSERT INTO statistics (name, player, value) VALUES ($1, $2, $3) ON CONFLICT (name, player) DO UPDATE SET value = excluded.value",
                    statistic, player.Id, player.State.Statistics[statistic]);
            foreach (var happened in player.Happened)
                await connection.Run("INSERT INTO events (at, player, name, body) VALUES ($1, $2, $3, $4)",
                    IsoDate.Write(player.Now), player.Id, happened.Name, ContractJson.Write(happened.Body));
            return await connection.Run(
                "UPDATE players SET state = $2, revision = $3 + 1, telling = $4 WHERE id = $1 AND revision = $3",
                player.Id, bytes, revision, player.State.Outbox.Count > 0 ? 1 : 0) == 1
                ? null
                : throw new Outdated();
        }
    }

    private static PlayerState Read(string id, byte[] bytes)
    {
        try
        {
            return Unpack(bytes);
        }
        catch (JsonException problem)
        {
            throw new InvalidDataException($"What {id} owns can't be read: it is damaged, or a newer server has written it. A copy of the database may still have it whole.", problem);
        }
    }

    private static async Task<Answer?> FindAnswer(Connection connection, string player, string request) =>
        ContractJson.Read<Answer>(await connection.One<string>("SELECT answer FROM requests WHERE player = $1 AND id = $2", player, request));

    /// <summary>Forgets a player's oldest answers when they take too much room. Those to news from others are kept longer, and stay.</summary>
    private static Task ForgetOldAnswers(Connection connection, Player player) => connection.Run(
        """
        DELETE FROM requests WHERE player = $1 AND id IN (
            SELECT id FROM (
                SELECT id, sum(length(answer) + 100) OVER (ORDER BY until DESC, id) AS size FROM requests WHERE player = $1 AND until <= $2) newest
            WHERE size > $3)
        """,
        player.Id, IsoDate.Write(player.Now + AnswerLife), KeptLetters);

    private static async Task ClaimName(Connection connection, string player, string name)
    {
        if (await connection.One<string>("SELECT player FROM names WHERE name = $1", name.ToUpperInvariant()) is { } owner && owner != player)
            throw new Refusal("This name is taken.");
        await connection.Run("DELETE FROM names WHERE player = $1", player);
        await connection.Run("INSERT INTO names (name, player, shown) VALUES ($1, $2, $3)", name.ToUpperInvariant(), player, name);
    }
}

/// <param name="Revision">Counts the changes of the row.</param>
internal sealed record StoredPlayer(PlayerState State, long Revision);

/// <summary>Somebody else has changed the row since it was read.</summary>
internal sealed class Outdated : Exception;

/// <summary>The request had been done already, so the work of its repetition has to be forgotten.</summary>
internal sealed class AnsweredBefore(Answer answer) : Exception
{
    public Answer Answer { get; } = answer;
}
