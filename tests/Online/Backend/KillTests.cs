using System.Diagnostics;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Online.Backend;

namespace Orvo.Tests.Online.Backend;

public class KillTests
{
    private const int Accounts = 60;

    /// <summary>KILLS in the environment asks for more.</summary>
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
            var traders = await Task.WhenAll(Enumerable.Range(0, Accounts).Select(_ => Trader.Begin(address, door)));
            for (var i = 0; i < Accounts; i++) traders[i].Friend = traders[(i + 1) % Accounts];
            for (var kill = 0; kill < kills; kill++)
            {
                using var closing = new CancellationTokenSource();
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
                await Task.Delay(200, TestContext.Current.CancellationToken);
                closing.Cancel();
                await Task.WhenAll(trading);
                await Task.WhenAll(traders.Select(trader => trader.Check()));
                if (kill % 50 < 2) Console.Error.WriteLine($"{DateTime.Now:HH:mm:ss} {kill + 1} kills, {traders.Sum(trader => trader.Deals)} deals");
            }
            var (deals, gifts) = (traders.Sum(trader => trader.Deals), traders.Sum(trader => trader.Unpacked));
            TestContext.Current.TestOutputHelper!.WriteLine($"{Accounts} accounts, {kills} kills, {deals} deals, {gifts} gifts unpacked: all books agree");
            Assert.True(deals > Accounts * kills && gifts > 0);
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
    /// Shut from the server's death until it answers again, however long a busy machine takes to start it. What was cut off by the
    /// death still fails, and is sent again by the client.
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
            await door.Opened.WaitAsync(cancel);
            return await base.SendAsync(request, cancel);
        }
    }

    private sealed class Trader
    {
        private const int CarPrice = 75000;
        private const int GoldInGift = 200;
        private const int GiftsPerDay = 30;

        private readonly BackendClient client;
        private readonly string id;
        private readonly HashSet<string> cars = [];
        private readonly HashSet<string> parts = [];
        private int silver;
        private int bought;
        private int sent;

        private Trader(BackendClient client, string id) => (this.client, this.id) = (client, id);

        public Trader Friend { get; set; } = null!;
        public int Deals { get; private set; }
        public int Unpacked { get; private set; }

        public static async Task<Trader> Begin(Uri address, Door door)
        {
            var client = new BackendClient(Task.FromResult(address), new Visitor(door));
            var trader = new Trader(client, (await client.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId);
            await client.Run(UserScripts.CheckEmpty);
            trader.cars.Add(Done(await client.Run(CarScripts.Buy, new Purchase("HALVREN_PIM", Currency.SL)))!);
            await client.Run(UserScripts.AddCurrency, new CurrencyGrant(Currency.SL, 60000));
            trader.silver = (await trader.Balances())[0];
            return trader;
        }

        public async Task Trade(CancellationToken closing)
        {
            for (var number = 0; !closing.IsCancellationRequested; number = (number + 1) % 10)
            {
                if (number % 5 == 0) await Give();
                else if (silver - (cars.Count == 1 ? CarPrice : 0) >= 2000)
                {
                    if (parts.Contains($"Any_vnl_1_{number}")) Done(await client.Run(TuneScripts.SetCarColor, new Look(cars.First(), 0, "FF7A1A")));
                    else await client.Purchase(new PurchaseRequest("Catalog", "Tuning", $"Any_vnl_1_{number}", Currency.SL, 2000));
                    parts.Add($"Any_vnl_1_{number}");
                    silver -= 2000;
                }
                else if (cars.Count == 1)
                {
                    cars.Add(Done(await client.Run(CarScripts.Buy, new Purchase("LUNEV_STEPA", Currency.SL)))!);
                    silver -= CarPrice;
                }
                else
                {
                    var sold = cars.Last();
                    Done(await client.Run(CarScripts.Sell, new ById(sold)));
                    cars.Remove(sold);
                    silver += CarPrice + 9 * 180;
                }
                Deals++;
            }
        }

        public async Task Check()
        {
            var balances = await Balances();
            Assert.Equal((silver, Unpacked * GoldInGift), (balances[0], balances[2]));
            Assert.Equal(cars.Order(), (await client.GetCharacters()).Select(car => car.CharacterId).Order());
            Assert.Equal(parts.Order(), (await client.GetInventory()).Select(item => item.ItemId).Where(item => item != "NoADS").Order());

            var own = (await Gifts()).Where(gift => gift.senderId == id).ToList();
            Assert.Equal((bought, sent), (own.Count, own.Count(gift => gift.recipientId == Friend.id)));
            // What was on its way goes on as soon as its sender is back.
            for (var tries = 0; ; tries++)
            {
                var arrived = (await Friend.Gifts()).Where(gift => gift.senderId == id).Select(gift => gift.instanceId).Order().ToList();
                if (arrived.Count < sent && tries < 100) await Task.Delay(100, TestContext.Current.CancellationToken);
                else
                {
                    Assert.Equal(own.Where(gift => gift.recipientId.Length > 0).Select(gift => gift.instanceId).Order(), arrived);
                    return;
                }
            }
        }

        /// <summary>One step of a gift's way: buy it, send it, or unpack what a friend has sent.</summary>
        private async Task Give()
        {
            if (bought > sent)
            {
                Done(await client.Run(GiftScripts.Send, new Parcel(Friend.id, null, "donategold_1", false)));
                sent++;
            }
            else if ((await Gifts()).Find(gift => gift.recipientId == id && !gift.isReceive) is { } waiting)
            {
                Done(await client.Run(GiftScripts.Receive, new Receipt(waiting.giftId, waiting.instanceId!)));
                Unpacked++;
            }
            else if (bought == 0 || bought < GiftsPerDay && Random.Shared.Next(10) == 0)
            {
                await client.BuyForTest(new TestPurchase("donategold_1", AsGift: true));
                bought++;
            }
        }

        private async Task<List<GiftData>> Gifts() => ContractJson.Read<List<GiftData>>(Done(await client.Run(GiftScripts.GetData)))!;

        private async Task<int[]> Balances() => ContractJson.Read<int[]>(Done(await client.Run(UserScripts.GetBalances)))!;

        private static string? Done(ScriptResult answer)
        {
            Assert.True(answer.Response is { s: true }, answer.Response?.e ?? answer.Error?.Message);
            return answer.Response!.d;
        }
    }
}
