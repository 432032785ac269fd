using System.Diagnostics;
using System.Net;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Online.Backend;
using Orvo.Online.Hub;
using Orvo.Online.Voice;
using Orvo.Server;

namespace Orvo.Tests.Online.Backend;

/// <summary>One server inside this process for all tests of a class, as the game starts it.</summary>
public class BackendFixture : IAsyncLifetime
{
    public const string OperatorKey = "the key of whoever runs the tests";

    static BackendFixture() => Environment.SetEnvironmentVariable("Backend__OperatorKey", OperatorKey);

    private readonly string folder = Directory.CreateTempSubdirectory("orvo-backend").FullName;
    private OrvoServer server = null!;

    public virtual Task<Uri> Address => server.Ready;

    public virtual async ValueTask InitializeAsync()
    {
        server = OrvoServer.Start(folder);
        await server.Ready;
    }

    public virtual async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A new player, signed in, with start money and a first car.</summary>
    public async Task<(BackendClient Client, string Id, string Car)> NewPlayer()
    {
        var client = new BackendClient(Address);
        var player = await client.SignIn(new SignInRequest(Secret()));
        await client.Run("user", "checkUserEmpty");
        return (client, player.PlayerId, (await client.Run("car", "buy", new { id = "HALVREN_PIM", c = "SL" })).d!);
    }

    public static string Secret() => $"{Guid.NewGuid():N}{Guid.NewGuid():N}";
}

internal static class Calls
{
    public static async Task<ServerResponse> Run(this BackendClient client, string handler, string method, object? argument = null) =>
        (await client.RunScript(handler, method, ContractJson.Write(argument))).Response!;

    public static async Task<int> Silver(this BackendClient client) => ContractJson.Read<int[]>((await client.Run("user", "getUserC")).d)![0];

    public static async Task<BackendErrorCode> Error(Func<Task> call) => (await Assert.ThrowsAsync<BackendException>(call)).Error.Error;
}

/// <summary>Two servers that share a database. Players connect to them in turn.</summary>
public sealed class PairFixture : BackendFixture
{
    private readonly List<(Uri Address, Process Process)> servers = [];
    private int visitors;

    public override Task<Uri> Address => Task.FromResult(servers[Interlocked.Increment(ref visitors) % 2].Address);

    public override async ValueTask InitializeAsync()
    {
        var database = Postgres.NewDatabase();
        while (servers.Count < 2) servers.Add(await ServerProcess.Start(database));
    }

    public override async ValueTask DisposeAsync()
    {
        foreach (var (_, server) in servers)
        {
            server.Kill();
            await server.WaitForExitAsync();
            server.Dispose();
        }
    }
}

public sealed class OneServerTests(BackendFixture backend) : BackendTests(backend), IClassFixture<BackendFixture>
{
    [Fact]
    public async Task Two_servers_never_share_one_file()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-twice").FullName;
        var first = OrvoServer.Start(folder);
        await first.Ready;
        await using (var second = OrvoServer.Start(folder))
            Assert.Contains("Another server", (await Assert.ThrowsAsync<InvalidOperationException>(() => second.Ready)).Message);
        await first.DisposeAsync();
        await using (var next = OrvoServer.Start(folder)) await next.Ready;
        Directory.Delete(folder, recursive: true);
    }
}

public sealed class TwoServerTests(PairFixture backend) : BackendTests(backend), IClassFixture<PairFixture>;

/// <summary>What the game's client gets from the backend, be it one server or two.</summary>
public abstract class BackendTests(BackendFixture backend)
{
    private static readonly PurchaseRequest rim = new("Catalog", "Tuning", "Any_discs_3_0", Currency.SL, 4000);

    [Fact]
    public async Task An_account_opens_with_its_secret_and_with_a_platform_code_that_works_once()
    {
        using var client = new BackendClient(backend.Address);
        var device = new SignInRequest(BackendFixture.Secret());
        var platform = BackendFixture.Secret();
        var first = await client.SignIn(device);
        Assert.True(first.Created);
        var again = await client.SignIn(device);
        Assert.Equal((first.PlayerId, false), (again.PlayerId, again.Created));

        await client.Link(new SignInRequest(Code: await client.GetPlatformCode(platform)), device);
        await client.Unlink(new SignInRequest(device.Secret));
        var code = await client.GetPlatformCode(platform);
        Assert.Equal(first.PlayerId, (await client.SignIn(new SignInRequest(Code: code))).PlayerId);
        Assert.Equal(BackendErrorCode.NotAuthenticated, await Calls.Error(() => client.SignIn(new SignInRequest(Code: code))));
        var last = new SignInRequest(Code: await client.GetPlatformCode(platform));
        Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => client.Unlink(last)));

        Assert.True((await client.SignIn(device)).Created);
        var taken = await client.GetPlatformCode(platform);
        Assert.Equal(BackendErrorCode.LinkedAccountAlreadyClaimed, await Calls.Error(() => client.Link(new SignInRequest(Code: taken), device)));
        client.ForgetCredentials();
        Assert.Equal(BackendErrorCode.InvalidSessionTicket, await Calls.Error(() => client.GetInventory()));
    }

    [Fact]
    public async Task The_loading_screen_gets_its_settings_the_stores_and_the_players_data()
    {
        var (client, id, car) = await backend.NewPlayer();
        var title = await client.GetTitleData("alternativeGarageConfig", "serverConfig", "ErrorsConfig", "AdsInterval", "unknown");
        Assert.Equal(4, title.Count);
        Assert.Equal("300", title["AdsInterval"]);
        Assert.Equal(12, (await client.GetStoreItems("Cars")).Count);
        Assert.Contains(await client.GetStoreItems("Tuning"), item => item.ItemId == rim.Item && item.VirtualCurrencyPrices[Currency.SL] == rim.Price);
        Assert.Contains(await client.GetCatalogItems(), item => item.ItemId.StartsWith("racepass_ep", StringComparison.Ordinal) && item.Bundle != null);
        Assert.Equal(new Character(car, "HALVREN_PIM", "car"), Assert.Single(await client.GetCharacters()));
        Assert.Equal("1", (await client.GetCharacterData(car, "oil", "tir"))["oil"]);
        Assert.Equal(id, (await client.GetProfile(id)).PlayerId);
        Assert.Equal(id, (await client.Run(SocialFunctions.GetProfileDetail, new(id, ProfileConstraints.Full, true))).Value!.ProfileEntity.Id);

        await client.Run("user", "updateTS", new { v = 2 });
        Assert.Equal("2", (await client.GetPlayerData("TS", "wipeID"))["TS"]);
        await client.Run("user", "updateStatsNew", new { sid = "totalraces", v = 2 });
        Assert.Equal(2, Assert.Single((await client.GetStatistics("totalraces", "totalwins")).Statistics).Value);
        Assert.Contains(await client.GetLeaderboard("totalraces", 10), entry => entry.PlayFabId == id && entry.StatValue == 2);
    }

    [Fact]
    public async Task Names_are_unique_and_friends_go_by_them()
    {
        var (ann, annId, _) = await backend.NewPlayer();
        var (bob, bobId, _) = await backend.NewPlayer();
        const string name = "Comet";
        Assert.True((await ann.Run("user", "changeUserId", new { uid = name, free = true })).s);
        Assert.Equal("This name is taken.", (await bob.Run("user", "changeUserId", new { uid = name, free = true })).e);
        Assert.Null((await bob.GetProfile(bobId)).DisplayName);

        bob.Language = "ru";
        Assert.Equal("Это имя занято.", (await bob.Run("user", "changeUserId", new { uid = name, free = true })).e);
        Assert.Equal("Не хватает золота: нужно 50, у вас 0.", (await bob.Run("vip", "updateVIP", new { ft = false })).e);
        Assert.Equal("Такого игрока нет.", (await Assert.ThrowsAsync<BackendException>(() => bob.AddFriend("nobody"))).Message);

        Assert.True(await bob.AddFriend(annId));
        Assert.False(await bob.AddFriend(annId));
        Assert.Equal(new Friend(annId, "Comet"), Assert.Single(await bob.GetFriends()));
        Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => bob.AddFriend("nobody")));
        await bob.RemoveFriend(annId);
        Assert.Empty(await bob.GetFriends());
    }

    [Fact]
    public async Task The_operator_gives_money_bans_and_pardons()
    {
        using var client = new BackendClient(backend.Address);
        var account = new SignInRequest(BackendFixture.Secret());
        var player = (await client.SignIn(account)).PlayerId;
        var shown = "";
        using var http = new HttpClient { BaseAddress = await backend.Address };
        var negotiated = await PushConnection.Negotiate(new Uri(http.BaseAddress, HubRoutes.Negotiate), player, client.Session!);
        await using var news = new PushConnection(negotiated.Url, negotiated.AccessToken);
        var told = new TaskCompletionSource<string>();
        news.On(SocialSignals.MoneyGiven.Name, told.SetResult);
        await news.Start();
        Assert.Equal(HttpStatusCode.Unauthorized, await Operate(client.Session!, "give", new { currency = "GL", amount = 50 }));
        Assert.Equal(HttpStatusCode.OK, await Operate(BackendFixture.OperatorKey, "give", new { currency = "GL", amount = 50 }));
        Assert.Equal($"\"{player} got 50 GL, and now has 50.\"", shown);
        Assert.Equal(Currency.GL, ContractJson.Read<MoneyGivenSignal>(await told.Task.WaitAsync(TimeSpan.FromMinutes(2)))!.Currency);
        // Gold is the third balance.
        Assert.Equal(50, ContractJson.Read<int[]>((await client.Run("user", "getUserC")).d)![2]);
        // Only what fits into the balance is given, and only that is told.
        Assert.Equal(HttpStatusCode.OK, await Operate(BackendFixture.OperatorKey, "give", new { currency = "GL", amount = int.MaxValue }));
        Assert.Equal($"\"{player} got {int.MaxValue - 50} GL, and now has {int.MaxValue}.\"", shown);
        foreach (var currency in new[] { "GL", "RV" })
            Assert.Equal(HttpStatusCode.Conflict, await Operate(BackendFixture.OperatorKey, "give", new { currency, amount = 1 }));

        await using var chat = new ChatClient(_ => null);
        await chat.LogIn(http.BaseAddress, player, () => client.Session);
        Assert.Equal(HttpStatusCode.OK, await Operate(BackendFixture.OperatorKey, "ban", new { Reason = "Cheating", Hours = 1.5 }));
        Assert.Matches($"^\"{player} is banned until ....-..-.. ..:.. UTC.\"$", shown);
        Assert.Equal(HttpStatusCode.OK, await Operate(BackendFixture.OperatorKey, "show"));
        Assert.Contains("\"Banned\":{\"Reason\":\"Cheating\"", shown);
        // Another server hears of it a moment later.
        Exception? refusal = null;
        await RealTime.Until(async () => (refusal = await Record.ExceptionAsync(client.GetInventory)) is not null && !chat.IsLoggedIn);
        Assert.Equal(BackendErrorCode.InvalidSessionTicket, (refusal as BackendException)?.Error.Error);
        var ban = (await Assert.ThrowsAsync<BackendException>(() => client.SignIn(account))).Error;
        Assert.Equal(BackendErrorCode.AccountBanned, ban.Error);
        Assert.InRange(IsoDate.Read(ban.ErrorDetails!["Cheating"][0])!.Value - DateTime.UtcNow, TimeSpan.FromHours(1.4), TimeSpan.FromHours(1.5));

        Assert.Equal(HttpStatusCode.OK, await Operate(BackendFixture.OperatorKey, "pardon"));
        Assert.Equal($"\"{player} may play.\"", shown);
        Assert.False((await client.SignIn(account)).Created);

        async Task<HttpStatusCode> Operate(string key, string deed, object? with = null)
        {
            http.DefaultRequestHeaders.Authorization = new("Bearer", key);
            var request = ContractJson.Write(new { Player = player, Do = deed, With = with });
            using var answer = await http.PostAsync("/backend/operator", new StringContent(request), TestContext.Current.CancellationToken);
            shown = await answer.Content.ReadAsStringAsync();
            return answer.StatusCode;
        }
    }

    [Fact]
    public async Task Likes_reach_the_other_player_while_both_are_busy()
    {
        var (ann, annId, _) = await backend.NewPlayer();
        var (bob, bobId, _) = await backend.NewPlayer();
        await Task.WhenAll(Enumerable.Range(0, 20).SelectMany(_ => new[]
        {
            ann.Run("p", "addP", new { id = bobId, val = 1 }),
            bob.Run("p", "addP", new { id = annId, val = 1 }),
        }));
        foreach (var client in new[] { ann, bob })
        {
            var progress = 0;
            await RealTime.Until(async () =>
                (progress = ContractJson.Read<List<PopularityLevel>>((await client.Run("p", "getP")).d)![0].progress!.Value) >= 20);
            Assert.Equal(20, progress);
        }
    }

    [Fact]
    public async Task Money_for_one_buys_one()
    {
        var (client, _, _) = await backend.NewPlayer();
        var silver = await client.Silver();
        var dear = (await client.GetStoreItems("Tuning"))
            .Where(item => item.VirtualCurrencyPrices.TryGetValue(Currency.SL, out var price) && price > silver / 2 && price <= silver).Take(8).ToList();
        var results = await Task.WhenAll(dear.Select(async item =>
        {
            try
            {
                await client.Purchase(rim with { Item = item.ItemId, Price = item.VirtualCurrencyPrices[Currency.SL] });
                return item.VirtualCurrencyPrices[Currency.SL];
            }
            catch (BackendException refused) when (refused.Error.Error == BackendErrorCode.Refused)
            {
                return 0;
            }
        }));
        Assert.Equal(8, results.Length);
        Assert.Equal(silver - Assert.Single(results, paid => paid > 0), await client.Silver());
    }

    [Fact]
    public async Task A_request_whose_answer_was_lost_is_paid_once()
    {
        var (client, _, _) = await backend.NewPlayer();
        var silver = await client.Silver();
        using var shaky = new BackendClient(backend.Address, new LosesAnswers(client.Session!));
        Assert.Equal(rim.Item, Assert.Single(await shaky.Purchase(rim)).ItemId);
        Assert.Equal(silver - rim.Price, await client.Silver());
        Assert.Single(await client.GetInventory());
    }

    [Fact]
    public async Task Nonsense_is_refused_in_words_and_the_server_stays_well()
    {
        var (client, _, _) = await backend.NewPlayer();
        var silver = await client.Silver();
        using var raw = new HttpClient { BaseAddress = await backend.Address };
        raw.DefaultRequestHeaders.Authorization = new("Bearer", client.Session);
        foreach (var (text, reason) in new[]
        {
            ("{\"h\":\"car\"", "can't be read"), ("null", "can't be read"), ("[]", "can't be read"),
            ($"{{\"h\":\"user\",\"m\":\"addCurrency\",\"a\":\"{new string('9', 10_000_000)}\"}}", "too long"),
        })
        {
            var answer = await raw.PostAsync(BackendRoutes.Script, new StringContent(text), TestContext.Current.CancellationToken);
            Assert.Equal(HttpStatusCode.BadRequest, answer.StatusCode);
            Assert.Contains(reason,
                ContractJson.Read<BackendError>(await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken))!.ErrorMessage);
        }
        Assert.Contains("no method", (await client.Run("news", "likes", 1000)).e);
        Assert.Contains("no method", (await client.Run("../player", "testPurchase")).e);
        Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => client.Purchase(rim with { Price = 1 })));
        Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => client.Purchase(rim with { Price = -4000 })));
        Assert.Equal(silver, await client.Silver());
    }

    /// <summary>Delivers every request, and loses the first answer to each.</summary>
    private sealed class LosesAnswers(string session) : DelegatingHandler(new SocketsHttpHandler())
    {
        private readonly HashSet<string> seen = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            request.Headers.Authorization = new("Bearer", session);
            var answer = await base.SendAsync(request, cancel);
            return seen.Add(request.Headers.GetValues(BackendRoutes.RequestHeader).First()) ? throw new HttpRequestException("The line is dead.") : answer;
        }
    }
}
