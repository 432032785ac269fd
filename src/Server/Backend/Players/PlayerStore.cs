using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend.Players;

internal interface IPeople
{
    bool Exists(string player);

    string? NameOf(string player);
}

/// <summary>Players on disk.</summary>
internal sealed class PlayerStore(Database database, Sessions sessions) : IPeople
{
    private static readonly JsonSerializerOptions compact = new(ContractJson.Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    public PlayerState? Load(string id) =>
        database.Read(connection => connection.One<byte[]>("SELECT state FROM players WHERE id = $1", id)) is { } bytes ? Unpack(bytes) : null;

    public bool Exists(string player) => database.Read(connection => connection.One<long>("SELECT 1 FROM players WHERE id = $1", player)) == 1;

    public string? NameOf(string player) => database.Read(connection => connection.One<string>("SELECT shown FROM names WHERE player = $1", player));

    /// <summary>The id of a player, by his id or name.</summary>
    public string? Find(string player) => Exists(player)
        ? player
        : database.Read(connection => connection.One<string>("SELECT player FROM names WHERE name = $1", player.ToUpperInvariant()));

    public Answer? FindAnswer(string player, string request) => database.Read(connection => FindAnswer(connection, player, request));

    public static byte[] Pack(PlayerState state) => JsonSerializer.SerializeToUtf8Bytes(state, compact);

    public static PlayerState Unpack(byte[] bytes) => JsonSerializer.Deserialize<PlayerState>(bytes, compact)!;

    /// <summary>
    /// Stores a player together with everything that belongs to the change. When the request was answered before, nothing happens
    /// again and the earlier answer comes back.
    /// </summary>
    public async Task<Answer> Save(Player player, string? request, TimeSpan remembered, Answer answer)
    {
        var bytes = Pack(player.State);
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
            connection.Run("UPDATE players SET state = $2 WHERE id = $1", player.Id, bytes);
            return null;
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

/// <summary>The request had been done already, so the work of its repetition has to be forgotten.</summary>
internal sealed class AnsweredBefore(Answer answer) : Exception
{
    public Answer Answer { get; } = answer;
}
