using System.Data.Common;
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Npgsql;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Loads a clan of 50 members, and looks for a clan by its tag, once among few clans and once among 10,000: neither should take longer.
/// </summary>
internal static class ClanLoad
{
    private const int Few = 100, Many = 10_000, Rounds = 200;

    public static async Task Measure(Action<string, double> print, string folder)
    {
        var file = Path.Combine(folder, "clans.db");
        await Measure(print, "sqlite", file, new SqliteConnection($"Data Source={file}"));
        var shared = Postgres.NewDatabase();
        await Measure(print, "postgres", shared, new NpgsqlConnection(shared));
    }

    private static async Task Measure(Action<string, double> print, string kind, string database, DbConnection line)
    {
        using var server = new ServerProgram(database);
        await server.Answers();
        await using var _ = line;
        await line.OpenAsync();
        using var client = new BackendClient(server.Address);
        await client.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"));

        await Fill(line, 0, Few);
        // The members of nine other clans join the first one, which then has 50.
        await Run(line, $"UPDATE members SET clan = '{IdOf(1)}' WHERE clan IN ({string.Join(", ", Enumerable.Range(2, 9).Select(number => $"'{IdOf(number)}'"))})");
        foreach (var count in (int[])[Few, Many])
        {
            if (count == Many) await Fill(line, Few, Many);
            print($"clans.{kind}.{count}.load.ms", await Time(async () =>
            {
                var clan = await client.Run(SocialFunctions.GetClanDetail, new(IdOf(1), ClanConstraints.Full));
                if (clan.Value?.ProfileListDto.Profiles.Count < 45) throw new InvalidOperationException("The clan has lost members.");
            }));
            print($"clans.{kind}.{count}.search.ms", await Time(async () =>
            {
                var found = await client.Run(SocialFunctions.GetClansDetailByFilter, new(new() { Signature = new(false, "0042") }, ClanConstraints.ForList, 20, null));
                if (found.Value?.Clans.Count != 1) throw new InvalidOperationException("The clan was not found.");
            }));
        }
    }

    private static async Task<double> Time(Func<Task> ask)
    {
        for (var i = 0; i < 20; i++) await ask();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Rounds; i++) await ask();
        return watch.Elapsed.TotalMilliseconds / Rounds;
    }

    private static string IdOf(int number) => $"{1_000_000_000_000_000 + number}";

    /// <summary>Clans of five, with points in the season that runs.</summary>
    private static async Task Fill(DbConnection line, int from, int to)
    {
        var season = OrvoSettings.Economy.Clans.Calendar.Find(DateTime.UtcNow).SeasonId;
        // i numbers the clans, and j the five members of each.
        var numbers = $"WITH RECURSIVE n(i) AS (SELECT {from} UNION ALL SELECT i + 1 FROM n WHERE i < {to - 1}), k(j) AS (SELECT 1 UNION ALL SELECT j + 1 FROM k WHERE j < 5)";
        const string Id = "CAST(1000000000000000 + i AS TEXT)", Member = "CAST(2000000000000000 + i * 10 + j AS TEXT)", Tag = "substr(CAST(10000 + i AS TEXT), 2, 4)";
        await Run(line,
            $"""
            {numbers} INSERT INTO clans (id, name, tag, logo, background, color, visibility, region, founded, level, places, members, balance, accesses)
            SELECT {Id}, 'Clan.' || {Tag}, {Tag}, 1, 1, 1, 0, 'Italy', '2026-12-01T00:00:00.000Z', 1, 50, 5, 0, '[]' FROM n
            """);
        await Run(line, $"{numbers} INSERT INTO clan_words (word, clan) SELECT substr({Tag}, j, 4), {Id} FROM n, k WHERE j < 5");
        await Run(line, $"{numbers} INSERT INTO members (player, clan, role, since) SELECT {Member}, {Id}, 'members', '2026-12-01T00:00:00.000Z' FROM n, k");
        await Run(line, $"{numbers} INSERT INTO profiles (player, name, experience, premium, background) SELECT {Member}, 'Somebody', 1000, 0, 0 FROM n, k");
        await Run(line,
            $"""
            {numbers} INSERT INTO season_lines (season, id, clan, points, day, today, since, recent)
            SELECT '{season}', {Id}, {Id}, i % 1000, '', 0, '2026-12-01T00:00:00.000Z', 0 FROM n
            """);
        await Run(line, "ANALYZE");
    }

    private static async Task Run(DbConnection line, string sql)
    {
        await using var command = line.CreateCommand();
        command.CommandText = sql;
        await command.ExecuteNonQueryAsync();
    }
}
