/*
 * Holds the SQL by which the Orleans library keeps its list of members in PostgreSQL.
 * Members.FindMembers runs Script while it sets up the clustering: this creates the tables and
 * writes the entries of queries into OrleansQuery, under the keys by which the library looks them
 * up. One row per cluster carries a version number, and inserting or updating a member goes
 * through NextVersion, so that two servers cannot both change the list from the same reading.
 * UpdateIAmAlivetimeKey leaves the version alone.
 */
namespace Orvo.Server.Cluster;

/// <summary>The tables in which servers find each other, and the queries that the cluster's library looks up in one of them.</summary>
internal static class MemberTables
{
    /// <summary>
    /// These four columns are the table's primary key, so at most one row matches. Generation tells
    /// apart servers that ran one after another at the same address and port.
    /// </summary>
    private const string Entry = "DeploymentId = @DeploymentId AND Address = @Address AND Port = @Port AND Generation = @Generation";

    /// <summary>
    /// The join starts from the version table, so a cluster without members still yields one row,
    /// with its version and null member columns. The text has to end inside the ON condition,
    /// because MembershipReadRowKey appends further terms there; in a WHERE they would remove that
    /// row.
    /// </summary>
    private const string Read =
        """
        SELECT v.DeploymentId, m.Address, m.Port, m.Generation, m.SiloName, m.HostName, m.Status, m.ProxyPort, m.SuspectTimes, m.StartTime,
            m.IAmAliveTime, v.Version
        FROM OrleansMembershipVersionTable v LEFT JOIN OrleansMembershipTable m ON m.DeploymentId = v.DeploymentId
        """;

    /// <summary>Each change of the list raises its version, and happens only if the version is still the one that the server has read.</summary>
    private const string NextVersion =
        """
        WITH next AS (
            UPDATE OrleansMembershipVersionTable SET Timestamp = now(), Version = Version + 1
            WHERE DeploymentId = @DeploymentId AND Version = @Version RETURNING 1)
        """;

    /// <summary>
    /// The member insert and update answer with a count of 1 or 0. If two servers have both read
    /// version 4, the first raises it to 5; for the second, next is then empty, entry writes
    /// nothing and the count is 0. This field has to stand before Script, which reads it, since
    /// static initializers run in textual order. No query may contain $$, because Script uses that
    /// as the quotes around each text.
    /// </summary>
    private static readonly Dictionary<string, string> queries = new()
    {
        ["GatewaysQueryKey"] =
            "SELECT Address, ProxyPort, Generation FROM OrleansMembershipTable WHERE DeploymentId = @DeploymentId AND Status = @Status AND ProxyPort > 0",
        ["MembershipReadRowKey"] = $"{Read} AND m.Address = @Address AND m.Port = @Port AND m.Generation = @Generation WHERE v.DeploymentId = @DeploymentId",
        ["MembershipReadAllKey"] = $"{Read} WHERE v.DeploymentId = @DeploymentId",
        ["InsertMembershipVersionKey"] =
            """
            WITH first AS (INSERT INTO OrleansMembershipVersionTable (DeploymentId) VALUES (@DeploymentId) ON CONFLICT DO NOTHING RETURNING 1)
            SELECT count(*) FROM first
            """,
        ["InsertMembershipKey"] =
            $"""
            {NextVersion}, entry AS (
                INSERT INTO OrleansMembershipTable (
                    DeploymentId, Address, Port, Generation, SiloName, HostName, Status, ProxyPort, StartTime, IAmAliveTime)
                SELECT @DeploymentId, @Address, @Port, @Generation, @SiloName, @HostName, @Status, @ProxyPort, @StartTime, @IAmAliveTime FROM next
                RETURNING 1)
            SELECT count(*) FROM entry
            """,
        ["UpdateMembershipKey"] =
            $"""
            {NextVersion}, entry AS (
                UPDATE OrleansMembershipTable SET Status = @Status, SuspectTimes = @SuspectTimes, IAmAliveTime = @IAmAliveTime
                WHERE {Entry} AND EXISTS (SELECT 1 FROM next) RETURNING 1)
            SELECT count(*) FROM entry
            """,
        ["UpdateIAmAlivetimeKey"] = $"UPDATE OrleansMembershipTable SET IAmAliveTime = @IAmAliveTime WHERE {Entry}",
        ["DeleteMembershipTableEntriesKey"] =
            """
            DELETE FROM OrleansMembershipTable WHERE DeploymentId = @DeploymentId;
            DELETE FROM OrleansMembershipVersionTable WHERE DeploymentId = @DeploymentId
            """,
        ["CleanupDefunctSiloEntriesKey"] =
            $"DELETE FROM OrleansMembershipTable WHERE DeploymentId = @DeploymentId AND IAmAliveTime < @IAmAliveTime AND Status <> {(int)SiloStatus.Active}",
    };

    /// <summary>
    /// Makes what is missing; servers that start together do this one after another. The lock's number only has to be the same for all of them.
    /// </summary>
    public static string Script { get; } =
        $"""
        SELECT pg_advisory_xact_lock(7073);
        CREATE TABLE IF NOT EXISTS OrleansQuery (QueryKey TEXT PRIMARY KEY, QueryText TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS OrleansMembershipVersionTable (
            DeploymentId TEXT PRIMARY KEY, Timestamp TIMESTAMPTZ NOT NULL DEFAULT now(), Version INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE IF NOT EXISTS OrleansMembershipTable (
            DeploymentId TEXT, Address TEXT, Port INTEGER, Generation INTEGER, SiloName TEXT NOT NULL, HostName TEXT NOT NULL, Status INTEGER NOT NULL,
            ProxyPort INTEGER, SuspectTimes TEXT, StartTime TIMESTAMPTZ NOT NULL, IAmAliveTime TIMESTAMPTZ NOT NULL,
            PRIMARY KEY (DeploymentId, Address, Port, Generation));
        {string.Concat(queries.Select(query =>
            $"INSERT INTO OrleansQuery VALUES ('{query.Key}', $${query.Value}$$) ON CONFLICT (QueryKey) DO UPDATE SET QueryText = excluded.QueryText;"))}
        """;
}
