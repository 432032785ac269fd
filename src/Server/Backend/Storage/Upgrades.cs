using System.Text;
using System.Text.Json.Nodes;

namespace Orvo.Server.Backend.Storage;

/// <summary>
/// The steps from an empty file to today's, in the order in which the game took them. The file knows its number. A step that was once
/// released stays as it is; whatever changes next is a new step at the end.
/// </summary>
internal static class Upgrades
{
    private static readonly Action<Connection>[] steps =
    [
        // The first files had no number: they may have all of these tables already.
        connection => connection.Run(
            """
            CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, state BLOB) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS credentials (hash BLOB PRIMARY KEY, kind INTEGER NOT NULL, player TEXT NOT NULL) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS credentials_by_player ON credentials (player, kind);
            CREATE TABLE IF NOT EXISTS sessions (hash BLOB PRIMARY KEY, player TEXT NOT NULL, ends TEXT NOT NULL) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS sessions_by_player ON sessions (player);
            CREATE TABLE IF NOT EXISTS names (name TEXT PRIMARY KEY, player TEXT NOT NULL UNIQUE, shown TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS bans (player TEXT PRIMARY KEY, reason TEXT NOT NULL, ends TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS statistics (name TEXT NOT NULL, player TEXT NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (name, player)) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS statistics_by_value ON statistics (name, value DESC);
            CREATE TABLE IF NOT EXISTS requests (
                player TEXT NOT NULL, id TEXT NOT NULL, until TEXT NOT NULL, answer TEXT NOT NULL, PRIMARY KEY (player, id)) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS requests_by_age ON requests (until);
            CREATE TABLE IF NOT EXISTS events (at TEXT NOT NULL, player TEXT NOT NULL, name TEXT NOT NULL, body TEXT NOT NULL);
            """),
        // Grows with every change of the row, so that nobody writes over what he hasn't read.
        connection => connection.Run("ALTER TABLE players ADD COLUMN revision INTEGER NOT NULL DEFAULT 0"),
        // Collections were once kept without their rewards, under any name. The game reports the real ones again.
        connection => EachPlayer(connection, state => state["Collections"] = new JsonArray()),
    ];

    /// <summary>For changes of what is kept about a player: his record as it was written then.</summary>
    private static void EachPlayer(Connection connection, Action<JsonObject> change)
    {
        foreach (var id in connection.All("SELECT id FROM players", row => row.GetString(0)))
        {
            var state = JsonNode.Parse(connection.One<byte[]>("SELECT state FROM players WHERE id = $1", id))!.AsObject();
            change(state);
            connection.Run("UPDATE players SET state = $2, revision = revision + 1 WHERE id = $1", id, Encoding.UTF8.GetBytes(state.ToJsonString()));
        }
    }

    public static void Apply(Connection connection)
    {
        var version = connection.One<long>("PRAGMA user_version");
        if (version > steps.Length) throw new InvalidOperationException("The database was written by a newer server. Update this one first.");
        for (; version < steps.Length; version++)
        {
            connection.Run("BEGIN IMMEDIATE");
            try
            {
                steps[version](connection);
                connection.Run($"PRAGMA user_version = {version + 1}");
                connection.Run("COMMIT");
            }
            catch
            {
                connection.TryRun("ROLLBACK");
                throw;
            }
        }
    }
}
