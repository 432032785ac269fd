using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Microsoft.AspNetCore.SignalR;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;
using Orvo.Tests.Online.Rooms;
using ErrorCode = Orvo.Contract.Social.ErrorCode;

namespace Orvo.Tests.Online.Backend;

/// <summary>A server in a process of its own, with limits for each address and player.</summary>
public sealed class TargetFixture : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-attack").FullName;
    private Process server = null!;
    private int machines;

    public Uri Address { get; private set; } = null!;

    public async ValueTask InitializeAsync()
    {
        (Address, server) = await ServerProcess.Start(
            Path.Combine(folder, "orvo.db"), "--Backend:PlayersPerAddress", "50", "--Backend:RequestsPerSecond", "40");
    }

    public async ValueTask DisposeAsync()
    {
        server.Kill();
        await server.WaitForExitAsync();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A connection from a machine of its own, as the server sees it.</summary>
    public HttpMessageHandler NewMachine()
    {
        var source = new IPAddress([127, 0, 1, (byte)Interlocked.Increment(ref machines)]);
        return new SocketsHttpHandler
        {
            ConnectCallback = async (context, cancel) =>
            {
                var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
                socket.Bind(new IPEndPoint(source, 0));
                await socket.ConnectAsync(IPAddress.Loopback, context.DnsEndPoint.Port, cancel);
                return new NetworkStream(socket, ownsSocket: true);
            },
        };
    }

    public BackendClient NewClient(HttpMessageHandler? machine = null) => new(Task.FromResult(Address), machine ?? NewMachine());

    public async Task<(BackendClient Client, string Id)> NewPlayer(HttpMessageHandler? machine = null)
    {
        var client = NewClient(machine);
        return (client, (await client.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId);
    }
}

/// <summary>Attacks by throw-away clients that speak the game's own protocol.</summary>
public class AttackTests(TargetFixture target) : IClassFixture<TargetFixture>
{
    [Fact]
    public async Task Old_requests_that_are_sent_again_later_send_no_gift_twice()
    {
        const int Gifts = 12;
        var (ann, _) = await target.NewPlayer();
        var (bob, bobId) = await target.NewPlayer();
        var (_, carlId) = await target.NewPlayer();
        for (var i = 0; i < Gifts; i++) await ann.BuyForTest(new TestPurchase("donategold_1", AsGift: true));
        var parcel = ContractJson.Write(new ScriptCall("gifts", "sendGift", ContractJson.Write(new Parcel(bobId, "Ann", "donategold_1", false))));
        for (var sent = 0; sent < Gifts; sent++)
        {
            Assert.Equal(HttpStatusCode.OK, await Post(ann, BackendRoutes.Script, parcel, $"gift {sent}"));
            if (sent is 0 or Gifts - 1) continue;
            // The server remembers the last answers, so the old requests wait until it has forgotten theirs.
            for (var other = 0; other < 22; other++) await ann.Run(UserScripts.UpdateTrainingStep, new Value<int>(other));
            await ann.Run(PopularityScripts.Add, new Likes(carlId, 1));
            await Task.WhenAll(Enumerable.Range(0, sent + 1).Select(old => Post(ann, BackendRoutes.Script, parcel, $"gift {old}")));
        }
        await RealTime.Until(async () => (await GiftsOf(bob)).Count >= Gifts);
        await Task.Delay(500, TestContext.Current.CancellationToken);
        var received = await GiftsOf(bob);
        Assert.Equal((Gifts, Gifts), (received.Count, received.DistinctBy(gift => gift.instanceId).Count()));
    }

    [Fact]
    public async Task A_stolen_session_opens_the_account_no_longer_than_until_the_next_sign_in()
    {
        var secret = new SignInRequest(BackendFixture.Secret());
        using var victim = target.NewClient();
        var player = (await victim.SignIn(secret)).PlayerId;
        using var thief = target.NewClient();
        var platform = BackendFixture.Secret();
        // The thief tries to add his platform account to the victim's, with sign-ins of his own in place of the victim's, and without any.
        foreach (var own in new[] { new SignInRequest(Code: await thief.GetPlatformCode(platform)), new SignInRequest(platform), null })
        {
            var code = await thief.GetPlatformCode(platform);
            var request = own == null ? ContractJson.Write(new { Code = code }) : ContractJson.Write(new LinkRequest(new SignInRequest(Code: code), own));
            await Post(victim, BackendRoutes.Link, request);
        }
        await Post(victim, BackendRoutes.Unlink, ContractJson.Write(new { Secret = BackendFixture.Secret() }));
        Assert.NotEqual(player, (await thief.SignIn(new SignInRequest(Code: await thief.GetPlatformCode(platform)))).PlayerId);

        var stolen = victim.Session!;
        await using var spy = new ChatClient(_ => null);
        await spy.LogIn(target.Address, player, () => stolen);
        Assert.True(spy.IsLoggedIn);
        var again = await victim.SignIn(secret);
        Assert.Equal((player, false), (again.PlayerId, again.Created));
        await victim.GetInventory();
        Assert.Equal(HttpStatusCode.Unauthorized, await Post(stolen, BackendRoutes.Inventory, "null"));
        await RealTime.Until(() => Task.FromResult(!spy.IsLoggedIn));
    }

    [Fact]
    public async Task New_accounts_can_not_have_a_player_banned()
    {
        var (victim, id) = await target.NewPlayer();
        var machine = target.NewMachine();
        for (var i = 0; i < 20; i++)
        {
            var (client, _) = await target.NewPlayer(machine);
            // Reports count only from a certain level on.
            await client.Run(CareerScripts.AddExperience, new Experience(3000));
            await client.Run(UserScripts.ReportPlayer, new Report(id, ReportReason.Cheating));
        }
        await Task.Delay(500, TestContext.Current.CancellationToken);
        await victim.GetInventory();
    }

    [Fact]
    public async Task Only_reports_about_somebody_met_in_a_room_count()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-report").FullName;
        ServerProcess.CopyTables(folder, ("\"daysToReport\": 3", "\"daysToReport\": 0"), ("\"reportsForBullyingBan\": 15", "\"reportsForBullyingBan\": 1"));
        var (address, server) = await ServerProcess.Start(Path.Combine(folder, "orvo.db"), "--Backend:Content", folder);
        using var running = server;
        using var ann = new BackendClient(Task.FromResult(address));
        using var bob = new BackendClient(Task.FromResult(address));
        var annId = (await ann.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId;
        var bobId = (await bob.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId;
        // Reports count only from a certain level on.
        await ann.Run(CareerScripts.AddExperience, new Experience(3000));
        var report = new Report(bobId, ReportReason.Bullying);
        Assert.Contains("met", (await ann.Run(UserScripts.ReportPlayer, report)).Response!.e);

        // A player who only knows the name of a room's channel has met nobody there.
        await using var spy = new ChatClient(_ => null);
        await spy.LogIn(address, annId, () => ann.Session);
        await Assert.ThrowsAsync<HubException>(() => spy.Join("vc.room", ChatCapability.AudioOnly));
        await Assert.ThrowsAsync<HubException>(() => spy.Join("vc.room", ChatCapability.TextOnly));
        using var hers = await Connect(ann);
        hers.Create("ROOM");
        using var his = await Connect(bob);
        his.Join("ROOM");
        await RealTime.Until(async () => (await ann.Run(UserScripts.ReportPlayer, report)).Response!.s);

        // The ban ends Bob's session a moment later.
        Exception? refusal = null;
        await RealTime.Until(async () => (refusal = await Record.ExceptionAsync(bob.GetInventory)) is not null);
        Assert.Equal(BackendErrorCode.InvalidSessionTicket, (refusal as BackendException)?.Error.Error);
        server.Kill();
        await server.WaitForExitAsync(TestContext.Current.CancellationToken);
        Directory.Delete(folder, recursive: true);

        async Task<Stranger> Connect(BackendClient player)
        {
            var entry = await ServerDoor.At(Task.FromResult(address), () => player.Session)(new RoomWish("eu", null, TestContext.Current.CancellationToken));
            var client = new Stranger(entry.Port, entry.Pass);
            while (!client.IsIn) await Task.Delay(10, TestContext.Current.CancellationToken);
            return client;
        }
    }

    [Fact]
    public async Task A_flood_of_codes_accounts_and_events_only_stops_its_sender()
    {
        using var machine = target.NewMachine();
        var (codes, accounts) = (0, 0);
        // A player behind the same address, as at a school.
        var schoolmate = target.NewClient(machine);
        var secret = BackendFixture.Secret();
        await schoolmate.SignIn(new SignInRequest(secret));
        var flooding = Parallel.ForAsync(0, 10_500, new ParallelOptions { MaxDegreeOfParallelism = 32 }, async (number, _) =>
        {
            var request = ContractJson.Write(new PlatformCodeRequest($"{number:00000000000000000000000000000000}"));
            if (await Post("", BackendRoutes.PlatformCode, request, machine: machine) == HttpStatusCode.OK) Interlocked.Increment(ref codes);
        });
        for (var round = 0; !flooding.IsCompleted; round++)
        {
            await schoolmate.GetInventory();
            if (round < 20) await schoolmate.GetPlatformCode(secret);
            await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        await flooding;
        using var crowd = target.NewMachine();
        await Parallel.ForAsync(0, 500, new ParallelOptions { MaxDegreeOfParallelism = 32 }, async (_, _) =>
        {
            var request = ContractJson.Write(new SignInRequest(BackendFixture.Secret()));
            if (await Post("", BackendRoutes.SignIn, request, machine: crowd) == HttpStatusCode.OK) Interlocked.Increment(ref accounts);
        });
        Assert.InRange(codes, 1, 200);
        Assert.InRange(accounts, 1, 60);

        using var neighbour = target.NewClient();
        Assert.True((await neighbour.SignIn(new SignInRequest(Code: await neighbour.GetPlatformCode(BackendFixture.Secret())))).Created);

        var kept = 0;
        for (var number = 0; number < 300; number++)
        {
            var text = new string('x', 1900);
            var noise = ContractJson.Write(new PlayerEvent("noise", new() { ["text"] = text }));
            if (await Post(neighbour, BackendRoutes.Event, noise) == HttpStatusCode.OK) kept += text.Length;
        }
        Assert.InRange(kept, 1900, 50_000);
    }

    /// <summary>The server keeps in memory what it has heard of a request, until it is whole.</summary>
    [Fact]
    public async Task Before_the_sign_in_long_requests_are_refused()
    {
        using var machine = target.NewMachine();
        var request = ContractJson.Write(new SignInRequest(BackendFixture.Secret()));
        Assert.NotEqual(HttpStatusCode.OK, await Post("", BackendRoutes.SignIn, request + new string(' ', 20_000), machine: machine));
        Assert.Equal(HttpStatusCode.OK, await Post("", BackendRoutes.SignIn, request + new string(' ', 5000), machine: machine));
    }

    [Fact]
    public async Task A_code_that_nobody_was_given_is_refused_as_such_however_many_try_it_at_once()
    {
        var machine = target.NewMachine();
        var answers = new ConcurrentBag<HttpStatusCode>();
        for (var tries = 0; tries < 5; tries++)
            await Parallel.ForAsync(0, 9, new ParallelOptions { MaxDegreeOfParallelism = 9 }, async (_, _) =>
                answers.Add(await Post("", BackendRoutes.Carried, ContractJson.Write(new PlatformCode("23456789ABCD")), machine: machine)));
        Assert.All(answers, static answer => Assert.Equal(HttpStatusCode.Conflict, answer));
    }

    /// <summary>The server keeps each announced connection for a while.</summary>
    [Fact]
    public async Task Connections_that_are_only_announced_count_as_requests()
    {
        var (ann, _) = await target.NewPlayer();
        using var http = new HttpClient { BaseAddress = target.Address };
        http.DefaultRequestHeaders.Authorization = new("Bearer", ann.Session);
        const int All = 5000;
        var accepted = 0;
        await Parallel.ForAsync(0, All, async (_, end) =>
        {
            using var answer = await http.PostAsync(HubRoutes.Push + "/negotiate?negotiateVersion=1", null, end);
            if (answer.IsSuccessStatusCode) Interlocked.Increment(ref accepted);
        });
        Assert.InRange(accepted, 300, All - 1);
    }

    [Fact]
    public async Task A_refusal_never_repeats_the_players_own_text()
    {
        var (client, _) = await target.NewPlayer();
        client.Language = "ru";
        // A sentence so deeply nested that translating its parts, and theirs in turn, would never end.
        const int Depth = 8700;
        var sentence = string.Concat(Enumerable.Repeat("You have ", Depth)) + "no" + string.Concat(Enumerable.Repeat(" likes left.", Depth));
        var name = $"Not enough {sentence}: it costs 1, you have 2";
        Assert.InRange((await client.Run(UserScripts.UpdateStatistic, new StatisticChange(name, 1))).Response!.e!.Length, 1, 100);
        Assert.InRange((await client.RunScript("user", name, "null")).Response!.e!.Length, 1, 100);
        Assert.StartsWith("Не хватает золота: нужно 260, ", (await client.Run(CarScripts.Buy, new Purchase("VESSARI_FOLGA", Currency.GL))).Response!.e);
    }

    [Fact]
    public async Task A_player_has_sixty_unopened_gifts_at_most_bought_or_received()
    {
        var (ann, _) = await target.NewPlayer();
        var (carl, _) = await target.NewPlayer();
        var (bob, bobId) = await target.NewPlayer();
        var bought = 0;
        var purchase = ContractJson.Write(new TestPurchase("donategold_1", AsGift: true));
        foreach (var buyer in new[] { ann, carl })
            for (var i = 0; i < 65; i++)
                if (await Post(buyer, BackendRoutes.TestPurchase, purchase) == HttpStatusCode.OK) bought++;
        Assert.Equal(120, bought);

        // Each may send 30 gifts a day; together they fill Bob's list, and race for its last places.
        await Task.WhenAll(new[] { ann, carl }.Select(async sender =>
        {
            for (var i = 0; i < 30; i++) await sender.Run(GiftScripts.Send, new Parcel(bobId, "", "donategold_1", false));
        }));
        var (dora, _) = await target.NewPlayer();
        await dora.BuyForTest(new TestPurchase("donategold_1", AsGift: true));
        await RealTime.Until(async () => (await GiftsOf(bob)).Count >= 60);
        Assert.False((await dora.Run(GiftScripts.Send, new Parcel(bobId, "", "donategold_1", false))).Response!.s);
        Assert.Equal(60, (await GiftsOf(bob)).Count);
    }

    [Fact]
    public async Task Progress_that_a_client_claims_is_checked_against_the_tables()
    {
        var (client, id) = await target.NewPlayer();
        Assert.False((await client.Run(CollectionScripts.Complete, new ByIds(["anything"]))).Response!.s);
        Assert.True((await client.Run(CollectionScripts.Complete, new ByIds(["SpeedCameras"]))).Response!.s);
        Assert.Contains("Cap_5", (await client.Run(CharacterScripts.GetUserData)).Response!.d);

        await client.Run(TaskScripts.Get);
        await client.Run(TaskScripts.SetProgress, new TaskProgress(0, 1));
        Assert.Equal(1, ContractJson.Read<Contract.Tasks.Task>((await client.Run(TaskScripts.SetProgress, new TaskProgress(0, 0))).Response!.d)!.Progress);

        foreach (var (result, code, field) in new[]
        {
            (await client.Run(SocialFunctions.GetProfileDetail, new("nobody", ProfileConstraints.Full, true)), ErrorCode.PROFILE_NOT_FOUND, null),
            (await client.Run(SocialFunctions.UpdateProfileDetail, new(id, null, 0, false, -1)), ErrorCode.VALIDATION, "BackgroundId"),
            (await client.Run(new Function<string>("NoSuchFunction"), ""), ErrorCode.INVALID_INPUT, null),
        })
            Assert.Equal((code, field), (result.Error!.ErrorCode, result.Error.InvalidField));
    }

    private static async Task<List<GiftData>> GiftsOf(BackendClient player) =>
        ContractJson.Read<List<GiftData>>((await player.Run(GiftScripts.GetData)).Response!.d)!;

    private Task<HttpStatusCode> Post(BackendClient client, string route, string json, string? id = null) => Post(client.Session!, route, json, id);

    private async Task<HttpStatusCode> Post(string session, string route, string json, string? id = null, HttpMessageHandler? machine = null)
    {
        using var http = new HttpClient(machine ?? target.NewMachine(), disposeHandler: machine == null);
        using var message = new HttpRequestMessage(HttpMethod.Post, new Uri(target.Address, route)) { Content = new StringContent(json, Encoding.UTF8) };
        message.Headers.Add(BackendRoutes.RequestHeader, id ?? Guid.NewGuid().ToString("N"));
        message.Headers.Authorization = new("Bearer", session);
        using var answer = await http.SendAsync(message, TestContext.Current.CancellationToken);
        return answer.StatusCode;
    }
}
