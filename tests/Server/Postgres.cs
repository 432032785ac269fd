using System.Diagnostics;
using Npgsql;
using Orvo.Server.Backend;

namespace Orvo.Tests;

/// <summary>A PostgreSQL of this program's own, started when it is first needed. It ends with the program, even when that crashes.</summary>
public static class Postgres
{
    private static readonly Lazy<string> server = new(Start);
    private static Process? process;

    /// <summary>A new, empty database.</summary>
    public static string NewDatabase()
    {
        var name = $"test_{Guid.NewGuid():N}";
        using var connection = new NpgsqlConnection(server.Value + ";Pooling=false");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = $"CREATE DATABASE {name}";
        command.ExecuteNonQuery();
        return new NpgsqlConnectionStringBuilder(server.Value) { Database = name }.ToString();
    }

    private static string Start()
    {
        var script = Path.Combine(new BackendOptions().Content, "..", ".ci", "postgres");
        // Kept in a field: if the process were tidied away, its input would end, and the database with it.
        process = Process.Start(new ProcessStartInfo(script) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        return process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("PostgreSQL did not start.");
    }
}
