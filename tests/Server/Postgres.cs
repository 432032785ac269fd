using Npgsql;

namespace Orvo.Tests;

/// <summary>The PostgreSQL that ./test starts. A test program that is run by itself leaves out what needs it.</summary>
public static class Postgres
{
    private static readonly string? server = Environment.GetEnvironmentVariable("ORVO_POSTGRES");

    public static bool IsThere => server != null;

    public static void Need() => Assert.SkipUnless(IsThere, "./test starts the PostgreSQL that this needs.");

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
