using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend.Players;

internal interface IPeople
{
    bool Exists(string player);

    string? NameOf(string player);

    PlayerState? Find(string player);

    /// <summary>Whether they were in a room or channel together lately.</summary>
    bool HaveMet(string one, string other);
}

/// <summary>Players on disk.</summary>
internal sealed class PlayerStore(Database database, Sessions sessions, Meetings meetings) : IPeople
{
    private static readonly JsonSerializerOptions compact = new(ContractJson.Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    public StoredPlayer? Load(string id) => database.Read(connection => connection.All(
        "SELECT state, revision FROM players WHERE id = $1",
        row => new StoredPlayer(Unpack(row.GetFieldValue<byte[]>(0)), row.GetInt64(1)), id)).FirstOrDefault();

    public PlayerState? Find(string player) => Load(player)?.State;

    public bool Exists(string player) => database.Read(connection => connection.One<long>("SELECT 1 FROM players WHERE id = $1", player)) == 1;

    public string? NameOf(string player) => database.Read(connection => connection.One<string>("SELECT shown FROM names WHERE player = $1", player));

    public bool HaveMet(string one, string other) => meetings.Lately(one, other);

    /// <summary>The id of a player, by his id or name.</summary>
    public string? Identify(string player) => Exists(player)
        ? player
        : database.Read(connection => connection.One<string>("SELECT player FROM names WHERE name = $1", player.ToUpperInvariant()));

    public Answer? FindAnswer(string player, string request) => database.Read(connection => FindAnswer(connection, player, request));

    public static byte[] Pack(PlayerState state) => JsonSerializer.SerializeToUtf8Bytes(state, compact);

    public static PlayerState Unpack(byte[] bytes) => JsonSerializer.Deserialize<PlayerState>(bytes, compact)!;

    /// <summary>
    /// Stores a player together with everything that belongs to the change. When the request was answered before, nothing happens
    /// again and the earlier answer comes back. Throws <see cref="Outdated"/> when the row isn't any more what was read.
    /// </summary>
    public async Task<Answer> Save(Player player, long revision, TimeSpan remembered, Answer answer)
    {
        var (bytes, request) = (Pack(player.State), player.Request);
        var earlier = await database.Write(connection =>
        {
            if (request != null && connection.Run(
                "INSERT INTO requests (player, id, until, answer) VALUES ($1, $2, $3, $4) ON CONFLICT DO NOTHING",
                player.Id, request, IsoDate.Write(player.Now + remembered), ContractJson.Write(answer)) == 0)
                return FindAnswer(connection, player.Id, request);

            if (player.ClaimedName is { } name) ClaimName(connection, player.Id, name);
            if (player.Ban is { } ban)
                connection.Run("INSERT OR REPLACE INTO bans (player, reason, ends) VALUES ($1, $2, $3)", player.Id, ban.Reason, IsoDate.Write(ban.Ends));
            foreach (var statistic in player.ChangedStatistics)
                connection.Run("INSERT OR REPLACE INTO statistics (name, player, value) VALUES ($1, $2, $3)",
                    statistic, player.Id, player.State.Statistics[statistic]);
            foreach (var happened in player.Happened)
                connection.Run("INSERT INTO events (at, player, name, body) VALUES ($1, $2, $3, $4)",
                    IsoDate.Write(player.Now), player.Id, happened.Name, ContractJson.Write(happened.Body));
            return connection.Run("UPDATE players SET state = $2, revision = $3 + 1 WHERE id = $1 AND revision = $3", player.Id, bytes, revision) == 1
                ? null
                : throw new Outdated();
        });

        if (earlier != null) throw new AnsweredBefore(earlier);
        if (player.Ban != null) await sessions.EndAll(player.Id);
        return answer;
    }

    private static Answer? FindAnswer(Connection connection, string player, string request) =>
        ContractJson.Read<Answer>(connection.One<string>("SELECT answer FROM requests WHERE player = $1 AND id = $2", player, request));

    private static void ClaimName(Connection connection, string player, string name)
    {
        if (connection.One<string>("SELECT player FROM names WHERE name = $1", name.ToUpperInvariant()) is { } owner && owner != player)
            throw new Refusal("This name is taken.");
        connection.Run("INSERT OR REPLACE INTO names (name, player, shown) VALUES ($1, $2, $3)", name.ToUpperInvariant(), player, name);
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
