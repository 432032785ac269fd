using System.Text;
using System.Text.Json.Nodes;

namespace Orvo.Server.Backend.Storage;

/// <summary>The parts of SQL that differ between databases where tables are created.</summary>
/// <param name="Bytes">The type of a column of bytes.</param>
/// <param name="Counter">A column that numbers its rows.</param>
/// <param name="ByKey">Follows the definition of a table whose rows are kept in the order of their key.</param>
/// <param name="Plain">
/// The type of a text that is sorted by character code, whatever the language, so that texts with the same beginning stand together.
/// </param>
/// <param name="Begin">Begins a transaction that keeps all others of this kind waiting.</param>
/// <param name="Version">Reads how many steps were taken.</param>
/// <param name="SetVersion">Writes it, followed by the number.</param>
internal sealed record Dialect(string Bytes, string Counter, string ByKey, string Plain, string Begin, string Version, string SetVersion);

/// <summary>
/// The steps from an empty database to today's, oldest first. The database stores how many it has taken. A step that was once released stays as it
/// is; the next change is a new step at the end.
/// </summary>
internal static class Upgrades
{
    private static readonly Func<Connection, Dialect, Task>[] steps =
    [
        // The first files didn't store the number of their steps, and may have all of these tables already.
        (connection, words) => connection.Run(
            $"""
            CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, state {words.Bytes}) {words.ByKey};
            CREATE TABLE IF NOT EXISTS credentials (hash {words.Bytes} PRIMARY KEY, kind INTEGER NOT NULL, player TEXT NOT NULL) {words.ByKey};
            CREATE INDEX IF NOT EXISTS credentials_by_player ON credentials (player, kind);
            CREATE TABLE IF NOT EXISTS sessions (hash {words.Bytes} PRIMARY KEY, player TEXT NOT NULL, ends TEXT NOT NULL) {words.ByKey};
            CREATE INDEX IF NOT EXISTS sessions_by_player ON sessions (player);
            CREATE TABLE IF NOT EXISTS names (name TEXT PRIMARY KEY, player TEXT NOT NULL UNIQUE, shown TEXT NOT NULL) {words.ByKey};
            CREATE TABLE IF NOT EXISTS bans (player TEXT PRIMARY KEY, reason TEXT NOT NULL, ends TEXT NOT NULL) {words.ByKey};
            CREATE TABLE IF NOT EXISTS statistics (
                name TEXT NOT NULL, player TEXT NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (name, player)) {words.ByKey};
            CREATE INDEX IF NOT EXISTS statistics_by_value ON statistics (name, value DESC);
            CREATE TABLE IF NOT EXISTS requests (
                player TEXT NOT NULL, id TEXT NOT NULL, until TEXT NOT NULL, answer TEXT NOT NULL, PRIMARY KEY (player, id)) {words.ByKey};
            CREATE INDEX IF NOT EXISTS requests_by_age ON requests (until);
            CREATE TABLE IF NOT EXISTS events (at TEXT NOT NULL, player TEXT NOT NULL, name TEXT NOT NULL, body TEXT NOT NULL);
            """),
        // "revision" grows with every change of the row, so that a server can't overwrite a state that it hasn't read.
        (connection, _) => connection.Run("ALTER TABLE players ADD COLUMN revision INTEGER NOT NULL DEFAULT 0"),
        // The server used to store collections under any name and without giving their rewards. The game reports the real ones again.
        (connection, _) => EachPlayer(connection, state => state["Collections"] = new JsonArray()),
        // The chat made its own table at first.
        (connection, words) => connection.Run(
            $"""
            CREATE TABLE IF NOT EXISTS chat (id {words.Counter}, channel TEXT NOT NULL, sender TEXT NOT NULL, text TEXT NOT NULL, sent BIGINT NOT NULL);
            CREATE INDEX IF NOT EXISTS chat_by_channel ON chat (channel, id);
            CREATE INDEX IF NOT EXISTS chat_by_age ON chat (sent);
            """),
        // Secrets that the servers share.
        (connection, words) => connection.Run($"CREATE TABLE secrets (name TEXT PRIMARY KEY, value {words.Bytes} NOT NULL) {words.ByKey}"),
        // "telling" marks players with news for others that hasn't arrived yet.
        (connection, _) => connection.Run(
            """
            ALTER TABLE players ADD COLUMN telling INTEGER NOT NULL DEFAULT 0;
            CREATE INDEX players_telling ON players (id) WHERE telling = 1;
            """),
        AddClans,
        // What clans win in seasons and contests. A line whose id is the clan's holds the clan's total; the others are its members'. "today" counts the
        // points of the day "day", and "recent" those since "since".
        (connection, words) => connection.Run(
            $"""
            CREATE TABLE seasons (id TEXT PRIMARY KEY, ends TEXT NOT NULL, closed INTEGER NOT NULL) {words.ByKey};
            CREATE TABLE season_lines (
                season TEXT NOT NULL, id TEXT NOT NULL, clan TEXT NOT NULL, points BIGINT NOT NULL, day TEXT NOT NULL, today INTEGER NOT NULL,
                since TEXT NOT NULL, recent INTEGER NOT NULL, PRIMARY KEY (season, id)) {words.ByKey};
            CREATE INDEX season_lines_by_clan ON season_lines (season, clan);
            CREATE INDEX season_lines_by_points ON season_lines (season, points DESC, id) WHERE id = clan;
            CREATE TABLE season_results (
                season TEXT NOT NULL, id TEXT NOT NULL, clan TEXT NOT NULL, place INTEGER NOT NULL, points BIGINT NOT NULL, rarity INTEGER NOT NULL,
                step INTEGER NOT NULL, claimed INTEGER NOT NULL, PRIMARY KEY (season, id)) {words.ByKey};
            CREATE INDEX season_results_by_id ON season_results (id);
            CREATE INDEX season_results_by_place ON season_results (season, place) WHERE id = clan;
            CREATE TABLE versus (
                id TEXT PRIMARY KEY, season TEXT NOT NULL, task INTEGER NOT NULL, began TEXT NOT NULL, ends TEXT NOT NULL, one TEXT NOT NULL, other TEXT NOT NULL,
                one_reward INTEGER NOT NULL, other_reward INTEGER NOT NULL, one_gain INTEGER NOT NULL, other_gain INTEGER NOT NULL,
                closed INTEGER NOT NULL) {words.ByKey};
            CREATE INDEX versus_running ON versus (ends) WHERE closed = 0;
            CREATE INDEX versus_by_one ON versus (one);
            CREATE INDEX versus_by_other ON versus (other);
            CREATE TABLE versus_lines (
                versus TEXT NOT NULL, id TEXT NOT NULL, clan TEXT NOT NULL, points INTEGER NOT NULL, day TEXT NOT NULL, today INTEGER NOT NULL,
                PRIMARY KEY (versus, id)) {words.ByKey};
            CREATE TABLE versus_invites (
                sender TEXT NOT NULL, receiver TEXT NOT NULL, created TEXT NOT NULL, ends TEXT NOT NULL, PRIMARY KEY (sender, receiver)) {words.ByKey};
            CREATE INDEX versus_invites_by_receiver ON versus_invites (receiver);
            CREATE TABLE searches (clan TEXT PRIMARY KEY, step INTEGER NOT NULL, tries INTEGER NOT NULL, next TEXT NOT NULL) {words.ByKey};
            CREATE INDEX searches_by_time ON searches (next);
            """),
        // "unpaid" is the start of a player's driving that has not brought points yet.
        (connection, _) => connection.Run("ALTER TABLE versus_lines ADD COLUMN unpaid TEXT NOT NULL DEFAULT ''"),
        // "planned" is when a contest was meant to end: it may end sooner, but its reward depends on the planned length.
        (connection, _) => connection.Run("ALTER TABLE versus ADD COLUMN planned TEXT"),
        // A session now counts from its first use, and "used" tells how far it has come: see Stage in Sessions. Those stored before counted from the
        // sign-in, so they are used.
        (connection, _) => connection.Run("ALTER TABLE sessions ADD COLUMN used INTEGER NOT NULL DEFAULT 1"),
        // Replaced sessions used to lose their player. Now they keep him, and count among his newest.
        (connection, _) => connection.Run(
            """
            UPDATE sessions SET used = 2 WHERE player = '';
            DROP INDEX sessions_by_player;
            CREATE INDEX sessions_by_player ON sessions (player, ends);
            """),
    ];

    public static int Count => steps.Length;

    /// <summary>Takes the steps that are missing, and returns how many there are in all.</summary>
    public static async Task<int> Apply(Connection connection, Dialect words)
    {
        await connection.Run(words.Begin);
        var version = await connection.One<long>(words.Version);
        if (version > steps.Length) throw new InvalidOperationException("The database was written by a newer server. Update this one first.");
        foreach (var step in steps[(int)version..]) await step(connection, words);
        if (version < steps.Length) await connection.Run($"{words.SetVersion} {steps.Length}");
        await connection.Run("COMMIT");
        return steps.Length;
    }

    /// <summary>Clans, who is in them, and what others may see of a player without his whole record.</summary>
    private static async Task AddClans(Connection connection, Dialect words)
    {
        await connection.Run(
            $"""
            CREATE TABLE clans (
                id {words.Plain} PRIMARY KEY, name TEXT NOT NULL, tag TEXT NOT NULL, description TEXT, logo INTEGER NOT NULL, background INTEGER NOT NULL,
                color INTEGER NOT NULL, visibility INTEGER NOT NULL, region TEXT NOT NULL, founded TEXT NOT NULL, level INTEGER NOT NULL,
                places INTEGER NOT NULL, members INTEGER NOT NULL, balance INTEGER NOT NULL, accesses TEXT NOT NULL, mechanic TEXT, versus TEXT) {words.ByKey};
            CREATE UNIQUE INDEX clans_by_name ON clans (upper(name));
            CREATE UNIQUE INDEX clans_by_tag ON clans (upper(tag));
            -- Every ending of a clan's name and tag, in capitals, so that a search for a part of a name is one for the beginning of a word.
            CREATE TABLE clan_words (word {words.Plain} NOT NULL, clan TEXT NOT NULL, PRIMARY KEY (word, clan)) {words.ByKey};
            CREATE INDEX clan_words_by_clan ON clan_words (clan);
            CREATE TABLE members (player TEXT PRIMARY KEY, clan TEXT NOT NULL, role TEXT NOT NULL, since TEXT NOT NULL) {words.ByKey};
            CREATE INDEX members_by_clan ON members (clan, since);
            CREATE TABLE invites (
                player TEXT NOT NULL, clan TEXT NOT NULL, by_player INTEGER NOT NULL, created TEXT NOT NULL, ends TEXT NOT NULL, answered INTEGER NOT NULL,
                PRIMARY KEY (player, clan)) {words.ByKey};
            CREATE INDEX invites_by_clan ON invites (clan);
            CREATE INDEX invites_by_end ON invites (ends);
            CREATE TABLE kicked (player TEXT NOT NULL, clan TEXT NOT NULL, until TEXT NOT NULL, PRIMARY KEY (player, clan)) {words.ByKey};
            CREATE TABLE profiles (
                player TEXT PRIMARY KEY, name TEXT, experience BIGINT NOT NULL, premium INTEGER NOT NULL, background INTEGER NOT NULL) {words.ByKey};
            """);
        foreach (var id in await connection.All("SELECT id FROM players", row => row.GetString(0)))
        {
            var state = JsonNode.Parse((await connection.One<byte[]>("SELECT state FROM players WHERE id = $1", id))!)!;
            await connection.Run(
                "INSERT INTO profiles (player, name, experience, premium, background) VALUES ($1, $2, $3, $4, $5)",
                id, (string?)state["Name"], (long?)state["Career"]?["texp"] ?? 0, (bool?)state["Career"]?["prem"] == true ? 1 : 0,
                (int?)state["ProfileBackground"] ?? 0);
        }
    }

    /// <summary>Changes the stored record of each player. It is plain JSON, because the classes of today may no longer fit it.</summary>
    private static async Task EachPlayer(Connection connection, Action<JsonObject> change)
    {
        foreach (var id in await connection.All("SELECT id FROM players", row => row.GetString(0)))
        {
            var state = JsonNode.Parse((await connection.One<byte[]>("SELECT state FROM players WHERE id = $1", id))!)!.AsObject();
            change(state);
            var changed = Encoding.UTF8.GetBytes(state.ToJsonString());
            await connection.Run("UPDATE players SET state = $2, revision = revision + 1 WHERE id = $1", id, changed);
        }
    }
}
