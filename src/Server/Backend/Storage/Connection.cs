using System.Data.Common;

namespace Orvo.Server.Backend.Storage;

/// <summary>An open line to a database that keeps its prepared commands. One task at a time may use it.</summary>
/// <param name="parameter">Makes the parameter with this number, counted from 1.</param>
internal sealed class Connection(DbConnection line, Func<int, DbParameter> parameter) : IAsyncDisposable
{
    private readonly Dictionary<string, DbCommand> commands = [];

    /// <summary>Runs a command and tells how many rows it changed.</summary>
    public Task<int> Run(string sql, params ReadOnlySpan<object?> values) => Prepare(sql, values).ExecuteNonQueryAsync();

    /// <summary>The first column of the first row, or the type's default when there is no row or nothing in it.</summary>
    public Task<T?> One<T>(string sql, params ReadOnlySpan<object?> values)
    {
        return Get(Prepare(sql, values));

        static async Task<T?> Get(DbCommand command)
        {
            await using var reader = await command.ExecuteReaderAsync();
            return await reader.ReadAsync() && !reader.IsDBNull(0) ? reader.GetFieldValue<T>(0) : default;
        }
    }

    /// <param name="row">Makes the result of each row.</param>
    public Task<List<T>> All<T>(string sql, Func<DbDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        return Get(Prepare(sql, values), row);

        static async Task<List<T>> Get(DbCommand command, Func<DbDataReader, T> row)
        {
            await using var reader = await command.ExecuteReaderAsync();
            var rows = new List<T>();
            while (await reader.ReadAsync()) rows.Add(row(reader));
            return rows;
        }
    }

    public async ValueTask DisposeAsync()
    {
        foreach (var command in commands.Values) await command.DisposeAsync();
        await line.DisposeAsync();
    }

    private DbCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            commands[sql] = command = line.CreateCommand();
            command.CommandText = sql;
            for (var i = 1; i <= values.Length; i++) command.Parameters.Add(parameter(i));
        }
        for (var i = 0; i < values.Length; i++)
        {
            // Not every database takes a text with a zero in it.
            command.Parameters[i].Value = values[i] is string text ? text.Replace('\0', '\uFFFD') : values[i] ?? DBNull.Value;
        }
        return command;
    }
}
