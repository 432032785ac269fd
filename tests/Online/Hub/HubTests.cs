/*
 * Starts a whole server in the test's own process and checks what clients of pushed news and of
 * chat get from it. InitializeAsync opens the server on a loopback port with its database in a
 * temporary folder; DisposeAsync undoes this, clients first. The test object also serves as the
 * server's IClanMembers, so a test changes the clan by replacing the members array. Clients are a
 * PushConnection, a ChatClient or a bare HubConnection, and they go into connections to be
 * disposed. RealTime plays the main loop's frames while the tests wait for an answer.
 */
using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Orvo.Contract.Hub;
using Orvo.Online.Hub;
using Orvo.Online.Voice;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Hub;
using Orvo.Server.Rooms;
using Orvo.Tests.Online.Rooms;

namespace Orvo.Tests.Online.Hub;

/// <summary>Pushed news and the chat's text channels, at one server.</summary>
[Collection(nameof(MainLoop))]
public sealed class HubTests : IAsyncLifetime, IClanMembers
{
    /// <summary>
    /// Belongs to the test, not to one server: Close leaves it alone, so a server opened again
    /// finds the same database.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-hub-").FullName;
    private readonly List<IAsyncDisposable> connections = [];
    /// <summary>
    /// What Notes has logged. It is a concurrent queue because the server may log from several
    /// threads at once.
    /// </summary>
    private readonly ConcurrentQueue<string> faults = new();
    /// <summary>
    /// Null until Open has run, and replaced when a test opens the server again. The properties
    /// below therefore read it at each use instead of keeping its services.
    /// </summary>
    private WebApplication server = null!;
    /// <summary>The server's ends of all connections for pushed news.</summary>
    private readonly ConcurrentQueue<HttpContext> lines = new();
    /// <summary>
    /// Who is in clan 7. The server's threads read it through Of, so a test replaces the whole
    /// array and never edits it in place.
    /// </summary>
    private string[] members = ["ann", "bob"];

    /// <summary>
    /// Known only after the start: the server is asked for port 0, and Urls then names the port
    /// that the system has chosen.
    /// </summary>
    private Uri Address => new(server.Urls.First());
    private ISessions Sessions => server.Services.GetRequiredService<ISessions>();
    private IPush Push => server.Services.GetRequiredService<IPush>();

    public ValueTask InitializeAsync()
    {
        Loop.Reset();
        return Open("http://127.0.0.1:0");
    }

    /// <summary>
    /// Also starts the server again within a test. With the address of the one before, clients find
    /// it where they look for it, and with the same folder it has the same database.
    /// </summary>
    private async ValueTask Open(string address)
    {
        var builder = WebApplication.CreateBuilder(["--urls", address, "--Backend:Database", Path.Combine(folder, "orvo.db"), "--Voice:Address", "127.0.0.1", "--Rooms:Address", "127.0.0.1"]);
        // The minimum level keeps everything below Error away from Notes, whose own IsEnabled lets
        // all levels pass.
        builder.Logging.SetMinimumLevel(LogLevel.Error).AddProvider(new Notes(faults));
        builder.AddBackend();
        // The container doesn't dispose an instance that it was given ready-made, so the test
        // object outlives Close and can serve the next server too.
        builder.Services.AddSingleton<IClanMembers>(this);
        builder.AddRooms();
        builder.AddHub();
        server = builder.Build();
        // Keeps the requests for pushed news so that a test can break a line from the server's
        // side. The context is stored before next runs, because the request of an open line ends
        // only with the line.
        server.Use((context, next) =>
        {
            if (context.Request.Path == HubRoutes.Push) lines.Enqueue(context);
            return next(context);
        });
        server.MapHub();
        await server.StartAsync();
    }

    /// <summary>
    /// The order matters: clients go first, so that none tries to come back to a stopping server,
    /// and the folder goes last, when the server no longer holds its database open.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        foreach (var connection in connections) await connection.DisposeAsync();
        await Close();
        Directory.Delete(folder, recursive: true);
    }

    private async Task Close()
    {
        await server.StopAsync();
        await server.DisposeAsync();
    }

    /// <summary>There is one clan, 7, and its channel is clan7.</summary>
    public ValueTask<IReadOnlyCollection<string>> Of(string clan) => new(clan == "7" ? members : Array.Empty<string>());

    /// <summary>
    /// Ann and bob are in clan 7, cat is not. Of the first three messages bob gets all, ann the two
    /// for clan and everybody, and cat only the last, hence the counts 3, 2 and 1.
    /// </summary>
    [Fact]
    public async Task Push_messages_reach_the_player_the_clan_or_everybody()
    {
        var heard = new ConcurrentDictionary<string, ConcurrentQueue<string>>();
        foreach (var player in new[] { "ann", "bob", "cat" })
        {
            var session = await Sessions.Begin(player);
            var negotiated = await PushConnection.Negotiate(new Uri(Address, HubRoutes.Negotiate + "?code=key"), player, session);
            var connection = new PushConnection(negotiated.Url, negotiated.AccessToken);
            connections.Add(connection);
            // A queue of this player's messages, which hides the field of the same name. The
            // handler is registered before Start, so nothing can arrive unheard.
            var lines = heard[player] = new();
            connection.On("SeasonStarted", lines.Enqueue);
            await connection.Start();
        }

        await Push.ToPlayer("bob", "SeasonStarted", "{\"to\":\"bob\"}");
        await Push.ToClan("7", "SeasonStarted", "{\"to\":\"clan\"}");
        await Push.ToAll("SeasonStarted", "{\"to\":\"all\"}");
        RealTime.Until(() => heard["cat"].Count == 1 && heard["bob"].Count == 3 && heard["ann"].Count == 2);
        Assert.Equal(["{\"to\":\"bob\"}", "{\"to\":\"clan\"}", "{\"to\":\"all\"}"], heard["bob"]);
        Assert.Equal(["{\"to\":\"clan\"}", "{\"to\":\"all\"}"], heard["ann"]);

        await Push.ToClan("7", "SeasonStarted", "{\"by\":\"ann\"}", except: "ann");
        RealTime.Until(() => heard["bob"].Count == 4);
        // That nothing comes can't be waited for. Bob's fourth message shows that the news went
        // out, and a little more time lets a wrong one reach ann.
        RealTime.For(0.1);
        Assert.Equal(2, heard["ann"].Count);
    }

    /// <summary>
    /// Message 0 arrives on the open line, 1 to 49 are sent while there is none, and 50 follows
    /// after the return. All 51 must come in this order, without a call of Missed. In the second
    /// half more is sent than the server keeps, and Missed must tell the client once that it has a
    /// gap.
    /// </summary>
    [Fact]
    public async Task Push_messages_that_a_lost_line_has_missed_arrive_later_in_order_or_the_client_is_told_to_load_anew()
    {
        var negotiated = await PushConnection.Negotiate(new Uri(Address, HubRoutes.Negotiate), "ann", await Sessions.Begin("ann"));
        var connection = new PushConnection(negotiated.Url, negotiated.AccessToken);
        connections.Add(connection);
        var (heard, missed) = (new ConcurrentQueue<string>(), 0);
        connection.On("ClanChanged", heard.Enqueue);
        connection.Missed += () => missed++;
        await connection.Start();
        await Push.ToPlayer("ann", "ClanChanged", "0");
        RealTime.Until(() => heard.Count == 1);
        await connection.Stop();
        for (var i = 1; i < 50; i++) await Push.ToPlayer("ann", "ClanChanged", $"{i}");
        await connection.Start();
        await Push.ToPlayer("ann", "ClanChanged", "50");
        RealTime.Until(() => heard.Count == 51);
        Assert.Equal(Enumerable.Range(0, 51).Select(i => $"{i}"), heard);
        Assert.Equal(0, missed);

        // More than the server keeps.
        await connection.Stop();
        for (var i = 0; i < 1100; i++) await Push.ToPlayer("ann", "ClanChanged", "again");
        await connection.Start();
        RealTime.Until(() => missed == 1);
    }

    /// <summary>
    /// The handler stops at message 0, so 1 to 9 are still unread when the line is stopped. The
    /// next line could bring them a second time, or ahead of the old ones; the exact comparison
    /// with 0 to 10 at the end rules out both.
    /// </summary>
    [Fact]
    public async Task A_client_that_still_reads_when_its_line_breaks_hears_nothing_twice_on_the_next_one()
    {
        var negotiated = await PushConnection.Negotiate(new Uri(Address, HubRoutes.Negotiate), "ann", await Sessions.Begin("ann"));
        var connection = new PushConnection(negotiated.Url, negotiated.AccessToken);
        connections.Add(connection);
        var heard = new ConcurrentQueue<string>();
        using var isRead = new ManualResetEventSlim();
        connection.On("ClanChanged", line =>
        {
            heard.Enqueue(line);
            if (line == "0") isRead.Wait(TestContext.Current.CancellationToken);
        });
        await connection.Start();
        for (var i = 0; i < 10; i++) await Push.ToPlayer("ann", "ClanChanged", $"{i}");
        RealTime.Until(() => heard.Count == 1);
        await connection.Stop();
        // Not awaited yet: the start may have to wait for the handler of the old line, which goes
        // on only after isRead is set below. Awaiting it here could block the test for good.
        var back = connection.Start();
        RealTime.For(0.5);
        isRead.Set();
        await back;
        await Push.ToPlayer("ann", "ClanChanged", "10");
        RealTime.Until(() => heard.Contains("10"));
        RealTime.For(0.1);
        Assert.Equal(Enumerable.Range(0, 11).Select(i => $"{i}"), heard);
    }

    /// <summary>
    /// Uses a bare HubConnection, because the test has to call Listen itself, and more often than a
    /// client would. Message 0 is out before the five further calls, each of which must succeed
    /// without bringing it again, so that exactly 0 and 1 are heard.
    /// </summary>
    [Fact]
    public async Task A_client_that_asks_again_and_again_on_one_line_is_told_the_last_minutes_news_once()
    {
        var negotiated = await PushConnection.Negotiate(new Uri(Address, HubRoutes.Negotiate), "ann", await Sessions.Begin("ann"));
        var line = new HubConnectionBuilder().WithUrl(negotiated.Url, options => options.AccessTokenProvider = () => Task.FromResult<string?>(negotiated.AccessToken)).Build();
        connections.Add(line);
        var heard = new ConcurrentQueue<string>();
        line.On<string, long>("ClanChanged", (text, _) => heard.Enqueue(text));
        await line.StartAsync();
        await line.InvokeAsync<bool>(nameof(IPushHub.Listen), 0);
        await Push.ToPlayer("ann", "ClanChanged", "0");
        for (var i = 0; i < 5; i++) Assert.True(await line.InvokeAsync<bool>(nameof(IPushHub.Listen), 1));
        await Push.ToPlayer("ann", "ClanChanged", "1");
        RealTime.Until(() => heard.Contains("1"));
        Assert.Equal(["0", "1"], heard);
    }

    [Fact]
    public async Task A_line_to_the_news_comes_back_by_itself_until_the_session_ends()
    {
        var negotiated = await PushConnection.Negotiate(new Uri(Address, HubRoutes.Negotiate), "ann", await Sessions.Begin("ann"));
        var connection = new PushConnection(negotiated.Url, negotiated.AccessToken);
        connections.Add(connection);
        var (heard, comings) = (new ConcurrentQueue<string>(), new ConcurrentQueue<string>());
        connection.On("ClanChanged", heard.Enqueue);
        // The three events share one queue, so that their order can be checked and not just their
        // number.
        connection.Reconnecting += _ => comings.Enqueue("away");
        connection.Reconnected += _ => comings.Enqueue("back");
        connection.Closed += _ => comings.Enqueue("closed");
        await connection.Start();
        await Push.ToPlayer("ann", "ClanChanged", "0");
        RealTime.Until(() => heard.Count == 1);

        // Only one request for pushed news has come so far, or Single would fail. Aborting it on
        // the server breaks the line without a farewell, which the client must take for a loss and
        // not for an end.
        Assert.Single(lines).Abort();
        await Push.ToPlayer("ann", "ClanChanged", "1");
        RealTime.Until(() => comings.Count == 2 && heard.Count == 2);
        // With the session gone, the line must end with Closed instead of another attempt to
        // return.
        await Sessions.EndAll("ann");
        RealTime.Until(() => comings.Count == 3);
        Assert.Equal(["away", "back", "closed"], comings);
    }

    /// <summary>
    /// Once the limit is reached, a new channel is refused, but joining one that the client is
    /// already in still works. Leaving a channel frees its place for another.
    /// </summary>
    [Fact]
    public async Task One_client_is_in_a_few_dozen_channels_at_most()
    {
        var ann = await Chat("ann");
        for (var i = 0; i < ChatLimits.Channels; i++) await ann.Join($"channel {i}", ChatCapability.TextOnly);
        await Assert.ThrowsAsync<HubException>(() => ann.Join("one more", ChatCapability.TextOnly));
        await ann.Join("channel 3", ChatCapability.TextOnly);
        await ann.Leave("channel 3");
        await ann.Join("one more", ChatCapability.TextOnly);
    }

    /// <summary>
    /// Twenty lines share one session, and at most six may stay. Each of these writes into a room
    /// of its own, so that only a limit for the player, not one for a line or a room, can hold the
    /// total down.
    /// </summary>
    [Fact]
    public async Task One_player_fills_no_disk_however_many_lines_he_opens()
    {
        var session = await Sessions.Begin("ann");
        var lines = new List<HubConnection>();
        for (var i = 0; i < 20; i++)
        {
            var line = new HubConnectionBuilder()
                .WithUrl(new Uri(Address, HubRoutes.Chat), options => options.AccessTokenProvider = () => Task.FromResult<string?>(session)).Build();
            connections.Add(line);
            lines.Add(line);
            await line.StartAsync();
        }
        RealTime.Until(() => lines.Count(line => line.State == HubConnectionState.Connected) <= 6);

        var kept = 0;
        await Task.WhenAll(lines.Where(line => line.State == HubConnectionState.Connected).Select(async (line, number) =>
        {
            var room = $"room {number}";
            await line.InvokeAsync(nameof(IChatHub.Join), room, ChatCapability.TextOnly);
            // Null arguments must come back to the caller as a HubException, and may not leave an
            // error in the server's log, which is checked at the end.
            await Assert.ThrowsAsync<HubException>(() => line.InvokeAsync(nameof(IChatHub.Join), null, ChatCapability.TextOnly));
            await Assert.ThrowsAsync<HubException>(() => line.InvokeAsync(nameof(IChatHub.Leave), (object?)null));
            await Assert.ThrowsAsync<HubException>(() => line.InvokeAsync(nameof(IChatHub.Send), room, (object?)null));
            await Assert.ThrowsAsync<HubException>(() => line.InvokeAsync(nameof(IChatHub.History), null, 1, null, null));
            for (var i = 0; i < 60; i++)
            {
                try
                {
                    await line.InvokeAsync(nameof(IChatHub.Send), room, "noise");
                    // The lines send in parallel and share this counter, so a plain increment
                    // could lose some.
                    Interlocked.Increment(ref kept);
                }
                catch (HubException)
                {
                    // Refused.
                }
            }
        }));
        // Six lines with 60 messages each would make 360. The lower bound shows that a player may
        // still write a fair amount, the upper one that more lines don't bring him more.
        Assert.InRange(kept, 50, 150);
        await (await Chat("bob")).Join("room", ChatCapability.TextOnly);
        Assert.Empty(faults);
    }

    /// <summary>
    /// Three ways to come in with a wrong session: a valid one of another player, an invented one,
    /// and an invented one taken straight to the address for news without negotiating.
    /// </summary>
    [Fact]
    public async Task Nobody_listens_in_on_another_player()
    {
        var address = new Uri(Address, HubRoutes.Negotiate);
        await Assert.ThrowsAsync<HttpRequestException>(async () => await PushConnection.Negotiate(address, "ann", await Sessions.Begin("cat")));
        await Assert.ThrowsAsync<HttpRequestException>(() => PushConnection.Negotiate(address, "ann", "made up"));
        var connection = new PushConnection(new Uri(Address, HubRoutes.Push).ToString(), "made up");
        connections.Add(connection);
        await Assert.ThrowsAsync<HttpRequestException>(() => connection.Start());
    }

    [Fact]
    public async Task A_text_channel_carries_messages_in_order_keeps_them_and_knows_who_is_there()
    {
        var (ann, bob, cat) = (await Chat("ann"), await Chat("bob"), await Chat("cat"));
        var comings = new List<string>();
        ann.ParticipantAdded += who => comings.Add("+" + who.PlayerId);
        ann.ParticipantRemoved += who => comings.Add("-" + who.PlayerId);
        // Opened for voices, the clan's channel would be closed to all who want to write.
        await Assert.ThrowsAsync<HubException>(() => bob.Join("clan7", ChatCapability.AudioOnly));
        await ann.Join("clan7", ChatCapability.TextOnly);
        await bob.Join("clan7", ChatCapability.TextOnly);
        // Cat has a valid session but is not in the clan, so joining, writing and reading the
        // history must each be refused.
        await Assert.ThrowsAsync<HubException>(() => cat.Join("clan7", ChatCapability.TextOnly));
        await Assert.ThrowsAsync<HubException>(() => cat.Send("clan7", "hello"));
        await Assert.ThrowsAsync<HubException>(() => cat.GetHistory("clan7", 100));

        var read = new List<ChannelMessage>();
        ann.MessageReceived += read.Add;
        for (var i = 0; i < 20; i++) await bob.Send("clan7", $"Привет {i}");
        await Assert.ThrowsAsync<HubException>(() => bob.Send("clan7", new string('x', 321)));
        RealTime.Until(() => read.Count == 20 && comings.Count == 2);
        Assert.Equal(Enumerable.Range(0, 20).Select(i => ("bob", $"Привет {i}")), read.Select(message => (message.Sender, message.Text)));

        // A limited history holds the latest messages, still with the oldest first. The times that
        // bound it are included: from the first message's time to the last one's, all 20 come
        // back.
        Assert.Equal(read[^5..], await ann.GetHistory("clan7", 5));
        Assert.Equal(read, await ann.GetHistory("clan7", 100, read[0].SentAt, read[^1].SentAt));
        Assert.Empty(await ann.GetHistory("clan7", 100, read[^1].SentAt.AddSeconds(1)));

        // Bob was thrown out of the clan: he hears and says nothing more, though his line is still open.
        var overheard = 0;
        bob.MessageReceived += _ => overheard++;
        // Bob's channel stays joined on his side. The server must ask for the members again when
        // he writes or reads, and when it passes on what others write.
        members = ["ann"];
        await Assert.ThrowsAsync<HubException>(() => bob.Send("clan7", "hello"));
        await Assert.ThrowsAsync<HubException>(() => bob.GetHistory("clan7", 100));
        await ann.Send("clan7", "He is gone");
        RealTime.Until(() => read.Count == 21);
        RealTime.For(0.1);
        Assert.Equal(0, overheard);

        await bob.DisposeAsync();
        RealTime.Until(() => comings.Count == 3);
        Assert.Equal(["+ann", "+bob", "-bob"], comings);
        Assert.Single(ann.ActiveChannels["clan7"]);
    }

    /// <summary>
    /// The clients get no call to return; they must log in and join again by themselves.
    /// ChannelJoined may not be raised for this, so joined stays at 2, and the mute that ann has
    /// set for bob must still hold.
    /// </summary>
    [Fact]
    public async Task Channels_come_back_after_a_restart_of_the_server()
    {
        var (ann, bob) = (await Chat("ann"), await Chat("bob"));
        var joined = 0;
        ann.ChannelJoined += _ => joined++;
        foreach (var chat in new[] { ann, bob })
        {
            await chat.Join("clan7", ChatCapability.TextOnly);
            await chat.Join("voices", ChatCapability.AudioOnly);
        }
        RealTime.Until(() => ann.ActiveChannels.Count == 2 && ann.ActiveChannels.Values.All(channel => channel.Count == 2));
        ann.ActiveChannels["voices"].Single(one => !one.IsLocal).IsMuted = true;

        // Has to be read before Close, since it comes from the running server.
        var address = Address.ToString();
        await Close();
        await Open(address);
        ChannelMessage? read = null;
        ann.MessageReceived += message => read = message;
        RealTime.Until(() => ann.IsLoggedIn && bob.IsLoggedIn, 20);
        RealTime.Until(() => ann.ActiveChannels["voices"].Count == 2 && ann.ActiveChannels["clan7"].Count == 2);
        await bob.Send("clan7", "back again");
        RealTime.Until(() => read?.Text == "back again");
        Assert.True(ann.ActiveChannels["voices"].Single(one => !one.IsLocal).IsMuted);
        Assert.Equal(2, joined);
    }

    /// <summary>
    /// The session is begun inside the callback, which reads Sessions when it is called. After a
    /// restart it therefore gets its session from the new server. The callback is synchronous, so
    /// it has to block on Result.
    /// </summary>
    private async Task<ChatClient> Chat(string player)
    {
        var chat = new ChatClient(_ => null);
        connections.Add(chat);
        await chat.LogIn(Address, player, () => Sessions.Begin(player).Result);
        return chat;
    }

    /// <summary>What the server writes into its log.</summary>
    private sealed class Notes(ConcurrentQueue<string> faults) : ILoggerProvider, ILogger
    {
        /// <summary>
        /// One object serves as provider and as logger for all categories, so their entries end up
        /// in the same queue.
        /// </summary>
        public ILogger CreateLogger(string categoryName) => this;

        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel level) => true;

        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? fault, Func<TState, Exception?, string> write) =>
            faults.Enqueue($"{write(state, fault)} {fault}");

        public void Dispose() { }
    }
}
