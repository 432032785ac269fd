using System.Diagnostics;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// How many requests a second one, two and three servers answer that share a PostgreSQL. Each has one core of this machine to itself, as if
/// it were a small machine of its own; the database and the players have the rest.
/// </summary>
internal sealed class ClusterBenchmark : Benchmark
{
    private const int MostServers = 3;
    private const int AccountsPerServer = 300;

    public override string Name => "cluster";

    public override void Run(Action<string, double> print) => Measure(print).GetAwaiter().GetResult();

    private static async Task Measure(Action<string, double> print)
    {
        for (var count = 1; count <= MostServers; count++)
        {
            var database = Postgres.NewDatabase();
            var servers = Enumerable.Range(0, count).Select(core => new ServerProgram(database, core)).ToList();
            try
            {
                foreach (var server in servers) await server.Answers();
                using var crowd = new Crowd([.. servers.Select(server => server.Address)]);
                // Warms the servers up.
                await crowd.Play(10 * count);

                var (clock, before) = (Stopwatch.StartNew(), Worked());
                var times = await crowd.Play(AccountsPerServer * count);
                print($"{count}.requests_per_s", times.Length / clock.Elapsed.TotalSeconds);
                print($"{count}.p99.ms", times[times.Length * 99 / 100]);
                print($"{count}.cpu.us", (Worked() - before) / times.Length);

                double Worked() => servers.Sum(server => server.Worked.TotalMicroseconds);
            }
            finally
            {
                servers.ForEach(server => server.Dispose());
            }
        }
    }
}
