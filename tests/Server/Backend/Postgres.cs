using Npgsql;

namespace Orvo.Tests.Server.Backend;

/// <summary>The PostgreSQL that ./test starts. Where tests are run without it, only SQLite is tried.</summary>
public static class Postgres
{
    private static readonly string? server = Environment.GetEnvironmentVariable("ORVO_POSTGRES");

    public static bool IsThere => server != null;

    /// <summary>A new, empty database.</summary>
    public static string NewDatabase()
    {
        var settings = new NpgsqlConnectionStringBuilder(server) { Pooling = false };
        var name = $"test_{Guid.NewGuid():N}";
        using var connection = new NpgsqlConnection(settings.ToString());
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = $"CREATE DATABASE {name}";
        command.ExecuteNonQuery();
        return new NpgsqlConnectionStringBuilder(server) { Database = name }.ToString();
    }
}
