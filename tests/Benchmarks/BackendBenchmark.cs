using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Online.Backend;
using Orvo.Server;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// 2,000 accounts play against one server with its database on this machine: each signs in, loads the garage, then buys, drives and
/// is paid. The first half goes as fast as it can, which gives the rate; the second half at a steady 3,000 requests a second, which
/// gives the times.
/// </summary>
internal sealed class BackendBenchmark : Benchmark
{
    private const int Accounts = 2000;
    private const int Lines = 48;
    private const int SteadyRate = 3000;

    public override string Name => "backend";

    public override void Run(Action<string, double> print) => Measure(print).GetAwaiter().GetResult();

    private static async Task Measure(Action<string, double> print)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-load").FullName;
        try
        {
            var starting = Stopwatch.StartNew();
            await using (var inside = OrvoServer.Start(Path.Combine(folder, "inside")))
            {
                await inside.Ready;
                print("start.ms", starting.Elapsed.TotalMilliseconds);
            }

            var address = new Uri($"http://127.0.0.1:{FreePort()}");
            var program = Path.Combine(AppContext.BaseDirectory, "Orvo.Server.dll");
            // All the accounts sit at one address.
            string[] settings = ["--urls", address.ToString(), "--Backend:Database", Path.Combine(folder, "orvo.db"), "--Backend:PlayersPerAddress", "100000"];
            using var server = Process.Start(new ProcessStartInfo("dotnet", [program, .. settings, "--Backend:RequestsPerSecond", "10000"]))!;
            try
            {
                var requests = await Load(address, print);
                server.Refresh();
                print("cpu.us", server.TotalProcessorTime.TotalMicroseconds / requests);
            }
            finally
            {
                server.Kill();
                await server.WaitForExitAsync();
            }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private static async Task<int> Load(Uri address, Action<string, double> print)
    {
        using var lines = new SocketsHttpHandler { MaxConnectionsPerServer = Lines };
        var watch = new Watch(lines);
        var accounts = Enumerable.Range(0, Accounts).Select(_ => new BackendClient(Task.FromResult(address), watch)).ToArray();
        await accounts[0].SignIn(new SignInRequest(FirstVisit.Secret()));

        var clock = Stopwatch.StartNew();
        var hurried = await PlayAll(accounts[..(Accounts / 2)]);
        print("requests_per_s", hurried.Length / clock.Elapsed.TotalSeconds);

        watch.Rate = SteadyRate;
        clock.Restart();
        var steady = await PlayAll(accounts[(Accounts / 2)..]);
        print("steady_per_s", steady.Length / clock.Elapsed.TotalSeconds);
        print("p50.ms", steady[steady.Length / 2]);
        print("p99.ms", steady[steady.Length * 99 / 100]);
        return hurried.Length + steady.Length;

        async Task<double[]> PlayAll(BackendClient[] players)
        {
            watch.Begin();
            await Parallel.ForEachAsync(players, new ParallelOptions { MaxDegreeOfParallelism = Lines }, async (client, _) => await FirstVisit.Play(client));
            return watch.End();
        }
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Times every request between the game and the server, and holds it back to keep a rate.</summary>
    private sealed class Watch(HttpMessageHandler lines) : DelegatingHandler(lines)
    {
        private ConcurrentBag<double> times = [];
        private readonly Stopwatch clock = Stopwatch.StartNew();
        private long sent;

        /// <summary>Requests a second; 0 for as many as go.</summary>
        public int Rate { get; set; }

        public void Begin()
        {
            times = [];
            sent = 0;
            clock.Restart();
        }

        public double[] End() => [.. times.Order()];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            if (Rate > 0 && Interlocked.Increment(ref sent) * 1000 / Rate - clock.ElapsedMilliseconds is var early and > 0)
                await Task.Delay((int)early, cancel);
            var began = Stopwatch.GetTimestamp();
            var answer = await base.SendAsync(request, cancel);
            times.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
            return answer;
        }
    }
}
