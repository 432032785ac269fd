using System.Collections.Concurrent;
using System.Diagnostics;
using Orvo.Contract;
using Orvo.Online.Backend;

namespace Orvo.Tests.Benchmarks;

/// <summary>New players who each sign in, load the garage, then buy, drive and are paid, at one of the servers in turn.</summary>
internal sealed class Crowd(params Uri[] servers) : IDisposable
{
    /// <summary>Connections to each server, which is as many players as play there at once.</summary>
    private const int Lines = 48;
    private const int Matches = 12;

    private static readonly (string Handler, string Method)[] loading =
    [
        ("car", "checkPacks"), ("c", "getC"), ("user", "getUserC"), ("vip", "getStatus"), ("gar", "ext"), ("user", "checkSubscriptions"), ("c", "getData"),
        ("user", "getSpecialEvent"), ("gar", "getInfo"), ("task", "getTasks"), ("battlePass", "getSeasons"), ("battlePass", "getStatus"),
        ("clubMembership", "getAwardData"), ("totalDonate", "getTotalDonateValueInUSD"), ("collection", "getCompletedCollections"),
        ("character", "getPlayerData"),
        ("totalDonate", "getUserData"), ("dailyReward", "getPlayerData"), ("clubMembership", "getStatus"), ("p", "getP"), ("totalDonate", "getRewards"),
        ("dailyReward", "getData"), ("vip", "getData"), ("user", "getRewardedVideoData"), ("gifts", "getData"), ("eventPass", "getEventPassTable"),
        ("eventPass", "getUserData"), ("roulette", "getConfig"), ("roulette", "getUserData"), ("clan", "getMetaData"),
    ];

    private readonly Watch watch = new(new SocketsHttpHandler { MaxConnectionsPerServer = Lines });

    /// <summary>Returns how long each request took, in milliseconds, the shortest first.</summary>
    /// <param name="rate">Requests a second; 0 for as many as possible.</param>
    public async Task<double[]> Play(int players, int rate = 0)
    {
        watch.Begin(rate);
        await Parallel.ForEachAsync(Enumerable.Range(0, players), new ParallelOptions { MaxDegreeOfParallelism = Lines * servers.Length },
            async (number, _) => await Play(new BackendClient(Task.FromResult(servers[number % servers.Length]), watch)));
        return watch.End();
    }

    public void Dispose() => watch.Dispose();

    /// <summary>A player's first visit: the loading screen, the first car, some matches with what they pay, wear and cost.</summary>
    private static async Task Play(BackendClient client)
    {
        var id = (await client.SignIn(new SignInRequest(Secret()))).PlayerId;
        await client.GetTitleData("alternativeGarageConfig", "serverConfig", "ErrorsConfig");
        await client.GetPlayerData("TS", "wipeID");
        await Run("user", "checkUserEmpty", null);
        foreach (var (handler, method) in loading) await Run(handler, method, null);
        await client.GetProfile(id);
        await client.GetStoreItems("Cars");
        await client.GetStatistics("totalraces", "totalwins");
        await client.GetFriends();

        var car = await Run("car", "buy", new { id = "HALVREN_PIM", c = "SL" });
        await client.GetCharacters();
        await client.GetInventory();
        await Run("car", "getEquipped", new { cid = car, id = "HALVREN_PIM" });
        await Run("tune", "getCarTunung", new { cid = car });
        for (var match = 0; match < Matches; match++)
        {
            await Run("user", "addCurrency", new { c = "SL", a = 4800 });
            await Run("c", "addExp", new { val = 80 });
            await Run("user", "updateStatsNew", new { sid = "totaltime", v = 20 });
            await Run("car", "reduceOil", new { id = car, v = 1 - match * 0.05 });
            await Run("car", "addOdometer", new { cid = car, v = 4.2 });
            await Run("task", "getTasks", null);
            await Run("user", "getUserC", null);
            if (match % 3 == 0) await client.Purchase(new PurchaseRequest("Catalog", "Tuning", $"Any_vnl_1_{match / 3}", Currency.SL, 2000));
        }

        async Task<string?> Run(string handler, string method, object? argument) =>
            (await client.RunScript(handler, method, ContractJson.Write(argument))).Response!.d;
    }

    private static string Secret() => $"{Guid.NewGuid():N}{Guid.NewGuid():N}";

    /// <summary>Times every request between the game and the server, and holds it back to keep a rate.</summary>
    private sealed class Watch(HttpMessageHandler lines) : DelegatingHandler(lines)
    {
        private ConcurrentBag<double> times = [];
        private readonly Stopwatch clock = Stopwatch.StartNew();
        private long sent;
        private int rate;

        public void Begin(int requestsPerSecond)
        {
            (times, sent, rate) = ([], 0, requestsPerSecond);
            clock.Restart();
        }

        public double[] End() => [.. times.Order()];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            if (rate > 0 && Interlocked.Increment(ref sent) * 1000 / rate - clock.ElapsedMilliseconds is var early and > 0)
                await Task.Delay((int)early, cancel);
            var began = Stopwatch.GetTimestamp();
            var answer = await base.SendAsync(request, cancel);
            times.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
            return answer;
        }
    }
}
