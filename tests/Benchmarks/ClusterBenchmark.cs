using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Npgsql;
using Orvo.Contract;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// New players come to one, two and three servers that share a PostgreSQL, as fast as it goes. All run on this machine, so they share its
/// cores too: what a request costs all servers together tells how much the cluster adds. ORVO_POSTGRES names the database server.
/// </summary>
internal sealed class ClusterBenchmark : Benchmark
{
    private const int Most = 3;
    private const int Players = 400;
    private const int Lines = 48;

    public override string Name => "cluster";

    public override void Run(Action<string, double> print)
    {
        if (Environment.GetEnvironmentVariable("ORVO_POSTGRES") is not { } postgres)
            throw new InvalidOperationException("ORVO_POSTGRES has to name a PostgreSQL, such as \"Host=db;Username=orvo;Database=postgres\".");
        for (var count = 1; count <= Most; count++) Measure(postgres, count, print).GetAwaiter().GetResult();
    }

    private static async Task Measure(string postgres, int count, Action<string, double> print)
    {
        var database = await MakeDatabase(postgres);
        var addresses = Enumerable.Range(0, count).Select(_ => new Uri($"http://127.0.0.1:{FreePort()}")).ToArray();
        var servers = addresses.Select(address => Start(address, database)).ToArray();
        try
        {
            using var lines = new Counter(new SocketsHttpHandler { MaxConnectionsPerServer = Lines });
            // The first visitors find the servers cold.
            foreach (var address in addresses)
                for (var i = 0; i < 5; i++) await Play(address, lines);
            lines.Count = 0;
            var (clock, before) = (Stopwatch.StartNew(), Processor(servers));
            await Parallel.ForAsync(0, Players, new ParallelOptions { MaxDegreeOfParallelism = Lines }, async (number, _) => await Play(addresses[number % count], lines));
            var name = count.ToString(CultureInfo.InvariantCulture);
            print($"{name}.requests_per_s", lines.Count / clock.Elapsed.TotalSeconds);
            print($"{name}.cpu.us", (Processor(servers) - before) / lines.Count);
        }
        finally
        {
            foreach (var server in servers)
            {
                server.Kill();
                await server.WaitForExitAsync();
                server.Dispose();
            }
        }
    }

    private static async Task Play(Uri address, HttpMessageHandler lines)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                await FirstVisit.Play(new BackendClient(address, lines));
                return;
            }
            catch (BackendException problem) when (problem.Error.Error == BackendErrorCode.ServiceUnavailable && tries < 20)
            {
                // The server is still starting.
            }
        }
    }

    private static Process Start(Uri address, string database) => Process.Start(new ProcessStartInfo("dotnet",
        [Path.Combine(AppContext.BaseDirectory, "Orvo.Server.dll"), "--urls", address.ToString(), "--Backend:Database", database,
            "--Backend:PlayersPerAddress", "100000", "--Backend:RequestsPerSecond", "10000", "--Logging:LogLevel:Default", "Error"]))!;

    private static double Processor(Process[] servers) => servers.Sum(server =>
    {
        server.Refresh();
        return server.TotalProcessorTime.TotalMicroseconds;
    });

    private static async Task<string> MakeDatabase(string postgres)
    {
        var name = $"bench_{Guid.NewGuid():N}";
        await using var source = NpgsqlDataSource.Create(postgres);
        await using var command = source.CreateCommand($"CREATE DATABASE {name}");
        await command.ExecuteNonQueryAsync();
        return new NpgsqlConnectionStringBuilder(postgres) { Database = name }.ToString();
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    private sealed class Counter(HttpMessageHandler lines) : DelegatingHandler(lines)
    {
        private int count;

        public int Count { get => count; set => count = value; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            Interlocked.Increment(ref count);
            return base.SendAsync(request, cancel);
        }
    }
}
