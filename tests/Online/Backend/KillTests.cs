using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Online.Backend;
using Orvo.Server.Backend;

namespace Orvo.Tests.Online.Backend;

public class KillTests
{
    private const int Accounts = 200;
    private const int Kills = 6;

    /// <summary>
    /// Every account buys and sells without a pause, and keeps its own books. What the server owns up to after each death must be
    /// exactly what the books say: nothing lost, nothing paid twice.
    /// </summary>
    [Fact]
    public async Task Money_and_goods_add_up_however_often_the_server_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-kill").FullName;
        CopyTables(folder);
        var address = new Uri($"http://127.0.0.1:{FreePort()}");
        var door = new Door();
        var server = StartServer(address, folder);
        try
        {
            await door.Open(address);
            var traders = await Task.WhenAll(Enumerable.Range(0, Accounts).Select(_ => Trader.Begin(address, door)));
            for (var kill = 0; kill < Kills; kill++)
            {
                using var closing = new CancellationTokenSource();
                var trading = traders.Select(trader => trader.Trade(closing.Token)).ToArray();
                await Task.Delay(600 + 250 * kill, TestContext.Current.CancellationToken);
                server.Kill();
                door.Close();
                await server.WaitForExitAsync(TestContext.Current.CancellationToken);
                server.Dispose();
                server = StartServer(address, folder);
                await door.Open(address);
                await Task.Delay(300, TestContext.Current.CancellationToken);
                closing.Cancel();
                await Task.WhenAll(trading);
                await Task.WhenAll(traders.Select(trader => trader.Check()));
            }
            var deals = traders.Sum(trader => trader.Deals);
            TestContext.Current.TestOutputHelper!.WriteLine($"{Accounts} accounts, {Kills} kills, {deals} deals: all books agree");
            Assert.True(deals > Accounts * Kills);
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync(CancellationToken.None);
            server.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Here a car brings back what it cost, so that the trade never dries up.</summary>
    private static void CopyTables(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(new BackendOptions().Content, "economy")).Append(Path.Combine(new BackendOptions().Content, "cars", "list.json")))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(new BackendOptions().Content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.WriteAllText(copy, File.ReadAllText(file).Replace("\"sellCarCoef\": 1,", "\"sellCarCoef\": 2,"));
        }
    }

    private static Process StartServer(Uri address, string folder)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Orvo.Server.dll");
        string[] settings = ["--urls", address.ToString(), "--Backend:Database", Path.Combine(folder, "orvo.db"), "--Backend:Content", folder, "--Logging:LogLevel:Default", "Warning"];
        return Process.Start(new ProcessStartInfo("dotnet", [program, .. settings]))!;
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>
    /// Shut from the server's death until it answers again, however long a busy machine takes to start it. What was cut off by the
    /// death still fails, and is sent again by the client.
    /// </summary>
    private sealed class Door
    {
        private volatile TaskCompletionSource open = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public Task Opened => open.Task;

        public void Close() => open = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public async Task Open(Uri address)
        {
            using var http = new HttpClient();
            for (var tries = 0; ; tries++)
            {
                try
                {
                    using var answer = await http.PostAsync(new Uri(address, BackendRoutes.Inventory), new StringContent("null"), TestContext.Current.CancellationToken);
                    open.SetResult();
                    return;
                }
                catch (HttpRequestException) when (tries < 600)
                {
                    await Task.Delay(100, TestContext.Current.CancellationToken);
                }
            }
        }
    }

    private sealed class Visitor(Door door) : DelegatingHandler(new SocketsHttpHandler())
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            await door.Opened.WaitAsync(cancel);
            return await base.SendAsync(request, cancel);
        }
    }

    private sealed class Trader
    {
        private static readonly int carPrice = 86000;
        private readonly BackendClient client;
        private readonly HashSet<string> cars = [];
        private readonly HashSet<string> parts = [];
        private int silver;

        private Trader(BackendClient client) => this.client = client;

        public int Deals { get; private set; }

        public static async Task<Trader> Begin(Uri address, Door door)
        {
            var trader = new Trader(new BackendClient(Task.FromResult(address), new Visitor(door)));
            await trader.client.SignIn(new SignInRequest(BackendFixture.Secret()));
            await trader.client.Run("user", "checkUserEmpty");
            trader.cars.Add((await trader.client.Run("car", "buy", new { id = "HALVREN_PIM", c = "SL" })).d!);
            await trader.client.Run("user", "addCurrency", new { c = "SL", a = 60000 });
            trader.silver = await trader.client.Silver();
            return trader;
        }

        public async Task Trade(CancellationToken closing)
        {
            for (var number = 0; !closing.IsCancellationRequested; number = (number + 1) % 10)
            {
                if (silver - (cars.Count == 1 ? carPrice : 0) >= 2000)
                {
                    if (parts.Contains($"Any_vnl_1_{number}")) Done(await client.Run("tune", "setCarColor", new { cid = cars.First(), t = 0, c = "FF7A1A" }));
                    else await client.Purchase(new PurchaseRequest("Catalog", "Tuning", $"Any_vnl_1_{number}", Currency.SL, 2000));
                    parts.Add($"Any_vnl_1_{number}");
                    silver -= 2000;
                }
                else if (cars.Count == 1)
                {
                    cars.Add(Done(await client.Run("car", "buy", new { id = "LUNEV_STEPA", c = "SL" })).d!);
                    silver -= carPrice;
                }
                else
                {
                    var sold = cars.Last();
                    Done(await client.Run("car", "sell", new { id = sold }));
                    cars.Remove(sold);
                    silver += carPrice + 9 * 180;
                }
                Deals++;
            }
        }

        private static ServerResponse Done(ServerResponse answer)
        {
            Assert.True(answer.s, answer.e);
            return answer;
        }

        public async Task Check()
        {
            Assert.Equal(silver, await client.Silver());
            Assert.Equal(cars.Order(), (await client.GetCharacters()).Select(car => car.CharacterId).Order());
            Assert.Equal(parts.Order(), (await client.GetInventory()).Select(item => item.ItemId).Order());
        }
    }
}
