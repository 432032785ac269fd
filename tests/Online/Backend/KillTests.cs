using System.Diagnostics;
using Orvo.Contract;
using Orvo.Online.Backend;

namespace Orvo.Tests.Online.Backend;

public class KillTests
{
    private const int Accounts = 60;

    /// <summary>The environment variable KILLS asks for more.</summary>
    private static readonly int kills = int.Parse(Environment.GetEnvironmentVariable("KILLS") ?? "8");

    /// <summary>
    /// Every account buys, sells and gives without a pause, and keeps its own books. What the server owns up to after each death must be
    /// exactly what the books say: nothing lost, nothing paid twice. Every third server dies while it still starts.
    /// </summary>
    [Fact]
    public async Task Money_and_goods_add_up_however_often_the_server_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-kill").FullName;
        // Here a car brings back what it cost, so that the trade never dries up.
        ServerProcess.CopyTables(folder, ("\"sellCarCoef\": 1,", "\"sellCarCoef\": 2,"));
        var address = new Uri($"http://127.0.0.1:{ServerProcess.FreePort()}");
        var door = new Door();
        var server = StartServer();
        try
        {
            await ServerProcess.Answers(address);
            door.Open();
            var traders = await Task.WhenAll(Enumerable.Range(0, Accounts).Select(_ => Trader.Begin(address, new Visitor(door))));
            for (var i = 0; i < Accounts; i++) traders[i].Friend = traders[(i + 1) % Accounts];
            for (var kill = 0; kill < kills; kill++)
            {
                using var closing = new CancellationTokenSource();
                // However slowly the server works, each round has some deals to check.
                var enough = Deals() + 3 * Accounts;
                var trading = traders.Select(trader => trader.Trade(closing.Token)).ToArray();
                await Task.Delay(Random.Shared.Next(100, 900), TestContext.Current.CancellationToken);
                await Kill();
                if (kill % 3 == 2 && ++kill < kills)
                {
                    await Task.Delay(Random.Shared.Next(50, 1200), TestContext.Current.CancellationToken);
                    await Kill();
                }
                await ServerProcess.Answers(address);
                door.Open();
                await RealTime.Until(() => Task.FromResult(Deals() >= enough || Array.Exists(trading, static trade => trade.IsCompleted)));
                closing.Cancel();
                await Task.WhenAll(trading);
                await Task.WhenAll(traders.Select(trader => trader.Check()));
                if (kill % 50 < 2) Console.Error.WriteLine($"{DateTime.Now:HH:mm:ss} {kill + 1} kills, {Deals()} deals");
            }
            var (deals, gifts) = (Deals(), traders.Sum(trader => trader.Unpacked));
            TestContext.Current.TestOutputHelper!.WriteLine($"{Accounts} accounts, {kills} kills, {deals} deals, {gifts} gifts unpacked: all books agree");
            Assert.True(deals > Accounts * kills && gifts > 0);

            int Deals() => traders.Sum(static trader => trader.Deals);
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync(CancellationToken.None);
            server.Dispose();
            Directory.Delete(folder, recursive: true);
        }

        Process StartServer() => ServerProcess.Start(address, Path.Combine(folder, "orvo.db"), "--Backend:Content", folder);

        async Task Kill()
        {
            server.Kill();
            door.Close();
            await server.WaitForExitAsync(TestContext.Current.CancellationToken);
            server.Dispose();
            server = StartServer();
        }
    }

    /// <summary>
    /// Holds requests back from the server's death until it answers again, however long a busy machine takes to start it. Requests that
    /// the death cut off still fail, and the client sends them again.
    /// </summary>
    private sealed class Door
    {
        private volatile TaskCompletionSource open = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public Task Opened => open.Task;

        public void Close()
        {
            if (open.Task.IsCompleted) open = new(TaskCreationOptions.RunContinuationsAsynchronously);
        }

        public void Open() => open.TrySetResult();
    }

    private sealed class Visitor(Door door) : DelegatingHandler(new SocketsHttpHandler())
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            // This wait ignores the client's timeout, or the client would use up all its tries while the server starts.
            await door.Opened;
            return await base.SendAsync(request, cancel);
        }
    }
}
