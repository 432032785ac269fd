/*
 * Plays one account against a running backend and checks that the server's books agree with its
 * own. Begin signs a player in, buys a first car and reads the silver that is left. Trade then
 * makes one deal after another until it is told to stop, and books a deal in the local fields once
 * the server has answered. Check compares these fields with the balances, cars, inventory and
 * gifts that the server reports, so it belongs after Trade has ended. Friend must be set before
 * either of them runs, because gifts go to that trader and their arrival is looked up in its
 * account.
 */
using System.Diagnostics;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Tests.Online.Backend;

/// <summary>An account that buys, sells and gives, and keeps its own books.</summary>
internal sealed class Trader
{
    /// <summary>
    /// Used for buying the second car and again in the sum that a sale brings back. It must agree
    /// with the server's price, or Check finds other silver than the server.
    /// </summary>
    private const int CarPrice = 75000;
    /// <summary>Of a vinyl, and of a new paint.</summary>
    private const int LookPrice = 2000;
    private const int GoldInGift = 200;
    private const int GiftsPerDay = 30;

    private readonly BackendClient client;
    private readonly string id;
    private readonly HashSet<string> cars = [];
    private readonly HashSet<string> parts = [];
    private int silver;
    /// <summary>
    /// Equal to sent or one ahead of it, because Give sends a bought gift before it buys another.
    /// </summary>
    private int bought;
    private int sent;

    private Trader(BackendClient client, string id) => (this.client, this.id) = (client, id);

    public BackendClient Client => client;
    public string Id => id;
    public Trader Friend { get; set; } = null!;
    public int Deals { get; private set; }
    public int Unpacked { get; private set; }

    /// <summary>Seconds.</summary>
    public double LongestDeal { get; private set; }

    /// <summary>
    /// The starting silver is read from the server after the first car and the grant, so neither
    /// the car's price nor the initial sum has to be known here. Gold is not read: Check expects
    /// 200 for each unpacked gift and nothing else.
    /// </summary>
    public static async Task<Trader> Begin(ServerAddress address, HttpMessageHandler? lines = null)
    {
        var client = new BackendClient(address, lines);
        var trader = new Trader(client, (await client.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId);
        await client.Run(UserScripts.CheckEmpty);
        trader.cars.Add(Done(await client.Run(CarScripts.Buy, new Purchase("HALVREN_PIM", Currency.SL)))!);
        await client.Run(UserScripts.AddCurrency, new CurrencyGrant(Currency.SL, 60000));
        trader.silver = (await trader.Balances())[0];
        return trader;
    }

    /// <param name="pause">Milliseconds between two deals.</param>
    public async Task Trade(CancellationToken closing, int pause = 0)
    {
        var watch = new Stopwatch();
        // The number runs from 0 to 9 and round again; 0 and 5 are gift steps. The token is looked
        // at between deals only, so a deal that has begun is finished and booked.
        for (var number = 0; !closing.IsCancellationRequested; number = (number + 1) % 10)
        {
            if (pause > 0) await Task.Delay(pause, CancellationToken.None);
            watch.Restart();
            // With one car, 75000 is held back for the second. At 76620 silver only 1620 is free,
            // less than a look costs, so the car is bought and 1620 is left.
            if (number % 5 == 0) await Give();
            else if (silver - (cars.Count == 1 ? CarPrice : 0) >= LookPrice)
            {
                // A vinyl that is already owned cannot be added to the books twice, so its turn
                // becomes a paint job at the same price, and both ways share the booking below.
                if (parts.Contains($"Any_vnl_1_{number}")) Done(await client.Run(TuneScripts.SetCarColor, new Look(cars.First(), 0, "FF7A1A")));
                else await client.Purchase(new PurchaseRequest("Catalog", "Tuning", $"Any_vnl_1_{number}", Currency.SL, LookPrice));
                parts.Add($"Any_vnl_1_{number}");
                silver -= LookPrice;
            }
            else if (cars.Count == 1)
            {
                cars.Add(Done(await client.Run(CarScripts.Buy, new Purchase("LUNEV_STEPA", Currency.SL)))!);
                silver -= CarPrice;
            }
            else
            {
                // Two cars are owned here, since the second is bought at one and a sale follows at
                // two. One is left to paint.
                var sold = cars.Last();
                Done(await client.Run(CarScripts.Sell, new ById(sold)));
                cars.Remove(sold);
                // In these tests a car brings back its whole price, and 180 for each of its nine cards.
                silver += CarPrice + 9 * 180;
            }
            // A gift step counts too, even if Give found nothing to do.
            Deals++;
            LongestDeal = Math.Max(LongestDeal, watch.Elapsed.TotalSeconds);
        }
    }

    public async Task Check()
    {
        var balances = await Balances();
        Assert.Equal((silver, Unpacked * GoldInGift), (balances[0], balances[2]));
        Assert.Equal(cars.Order(), (await client.GetCharacters()).Select(car => car.CharacterId).Order());
        // Whoever has bought something for money sees no adverts. That right is an item, too.
        Assert.Equal(parts.Order(), (await client.GetInventory()).Select(item => item.ItemId).Where(item => item != "NoADS").Order());

        var own = (await Gifts()).Where(gift => gift.senderId == id).ToList();
        Assert.Equal((bought, sent), (own.Count, own.Count(gift => gift.recipientId == Friend.id)));
        // What was on its way when a server died goes on within a minute.
        for (var tries = 0; ; tries++)
        {
            var arrived = (await Friend.Gifts()).Where(gift => gift.senderId == id).Select(gift => gift.instanceId).Order().ToList();
            // Gives up after 900 waits of 100 ms, about 90 seconds, and lets the comparison below
            // show what is missing. Too many arrivals end the wait at once and fail there as well.
            if (arrived.Count < sent && tries < 900) await Task.Delay(100, TestContext.Current.CancellationToken);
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
            // The first gift is bought at once, later ones with a chance of one in ten. The count
            // is not reset, so 30 is the limit for this trader's whole life.
            await client.BuyForTest(new TestPurchase("donategold_1", AsGift: true));
            bought++;
        }
    }

    private async Task<List<GiftData>> Gifts() => ContractJson.Read<List<GiftData>>(Done(await client.Run(GiftScripts.GetData)))!;

    /// <summary>Silver first, gold third.</summary>
    private async Task<int[]> Balances() => ContractJson.Read<int[]>(Done(await client.Run(UserScripts.GetBalances)))!;

    /// <summary>
    /// Fails the test on the spot if the script did not succeed, so callers change their books
    /// after a success only.
    /// </summary>
    private static string? Done(ScriptResult answer)
    {
        Assert.True(answer.Response is { s: true }, answer.Response?.e ?? answer.Error?.Message);
        return answer.Response!.d;
    }
}
