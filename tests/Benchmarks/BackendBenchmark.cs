using System.Diagnostics;
using Orvo.Server;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// 2,000 accounts play against one server with its database on this machine. The first half goes as fast as it can, which gives the rate;
/// the second half at a steady 3,000 requests a second, which gives the times. Requests about clans are timed separately.
/// </summary>
internal sealed class BackendBenchmark : Benchmark
{
    private const int Accounts = 2000;
    private const int SteadyRate = 3000;

    public override string Name => "backend";

    public override void Run(Action<string, double> print) => Measure(print).GetAwaiter().GetResult();

    private static async Task Measure(Action<string, double> print)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-load").FullName;
        try
        {
            var clock = Stopwatch.StartNew();
            await using (var inside = OrvoServer.Start(Path.Combine(folder, "inside")))
            {
                await inside.Ready;
                print("start.ms", clock.Elapsed.TotalMilliseconds);
            }

            using var server = new ServerProgram(Path.Combine(folder, "orvo.db"));
            await server.Answers();
            using var crowd = new Crowd(server.Address);
            // The first player also pays for the server's warming up, so he is not measured.
            await crowd.Play(1);

            clock.Restart();
            var hurried = await crowd.Play(Accounts / 2);
            print("requests_per_s", hurried.Length / clock.Elapsed.TotalSeconds);

            clock.Restart();
            var steady = await crowd.Play(Accounts / 2, SteadyRate);
            print("steady_per_s", steady.Length / clock.Elapsed.TotalSeconds);
            print("p50.ms", steady[steady.Length / 2]);
            print("p99.ms", steady[steady.Length * 99 / 100]);
            print("cpu.us", server.Worked.TotalMicroseconds / (hurried.Length + steady.Length));
            await ClanLoad.Measure(print, folder);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
