/*
 * Starts two complete servers in this process on one fresh database and checks that pushes,
 * sessions, channels and player meetings cross from one to the other. xUnit runs InitializeAsync
 * before each test, and it returns only when neither server counts itself alone, so a test may use
 * either at once. Tests pick a server by index and reach it through its services or through real
 * clients. Those clients go into a shared list, which DisposeAsync empties out before it stops the
 * servers they talk to.
 */
using System.Collections.Concurrent;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Npgsql;
using Orleans.Runtime;
using Orvo.Contract.Hub;
using Orvo.Online.Hub;
using Orvo.Online.Voice;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Clans;
using Orvo.Server.Cluster;
using Orvo.Server.Hub;
using Orvo.Server.Rooms;
using Orvo.Tests.Online.Rooms;

namespace Orvo.Tests.Online.Cluster;

/// <summary>Two servers that share a database, in this process: what players of one hear of the other.</summary>
[Collection(nameof(MainLoop))]
public sealed class ClusterTests : IAsyncLifetime
{
    /// <summary>
    /// A slot stays null until its server has started, which is why DisposeAsync filters out nulls.
    /// </summary>
    private readonly WebApplication[] servers = new WebApplication[2];
    private readonly List<IAsyncDisposable> connections = [];
    private string database = "";

    public async ValueTask InitializeAsync()
    {
        Loop.Reset();
        database = Postgres.NewDatabase();
        for (var i = 0; i < servers.Length; i++) servers[i] = await Open(database);
        RealTime.Until(() => servers.All(server => !server.Services.GetRequiredService<INeighbours>().IsAlone), 60);
    }

    private static async Task<WebApplication> Open(string database)
    {
        // Port 0 lets the system choose a free port, so that several servers can run side by side.
        // The real port is known only after the start, and Address reads it from Urls.
        var builder = WebApplication.CreateBuilder(["--urls", "http://127.0.0.1:0", "--Backend:Database", database, "--Voice:Address", "127.0.0.1", "--Rooms:Address", "127.0.0.1"]);
        builder.Logging.SetMinimumLevel(LogLevel.Error);
        builder.AddBackend();
        builder.AddRooms();
        builder.AddHub();
        builder.AddClans();
        var server = builder.Build();
        server.MapHub();
        await server.StartAsync();
        return server;
    }

    public async ValueTask DisposeAsync()
    {
        foreach (var connection in connections) await connection.DisposeAsync();
        foreach (var server in servers.Where(server => server is not null))
        {
            // A test may have stopped its server already, so this can be the second stop.
            await server.StopAsync();
            await server.DisposeAsync();
        }
    }

    [Fact]
    public async Task News_reaches_a_player_from_every_server_in_order_even_while_he_reconnects()
    {
        // The session begins at server 1 but is used to negotiate with server 0, so this already
        // needs sessions to be shared.
        var negotiated = await PushConnection.Negotiate(new Uri(Address(0), HubRoutes.Negotiate), "ann", await Sessions(1).Begin("ann"));
        var connection = new PushConnection(negotiated.Url, negotiated.AccessToken);
        connections.Add(connection);
        var (heard, missed) = (new ConcurrentQueue<string>(), 0);
        // The handlers are set before Start, so that nothing can arrive unheard.
        connection.On("ClanChanged", heard.Enqueue);
        connection.Missed += () => missed++;
        await connection.Start();

        using var end = new CancellationTokenSource();
        var talking = Task.WhenAll(Enumerable.Range(0, 2).Select(Talk));
        // Each round is about 50 ms connected and 20 ms away, while both servers push every few
        // milliseconds. So news falls into the gaps and has to be delivered afterwards.
        for (var i = 0; i < 10; i++)
        {
            await Task.Delay(50, TestContext.Current.CancellationToken);
            await connection.Stop();
            await Task.Delay(20, TestContext.Current.CancellationToken);
            await connection.Start();
        }
        await end.CancelAsync();
        var told = await talking;
        RealTime.Until(() => heard.Count >= told.Sum());
        // The wait above ends at the expected count; this extra moment lets a surplus duplicate
        // arrive, which the comparison below would then catch.
        RealTime.For(0.1);
        // Order is checked for each server by itself, since the two talk independently. If server
        // 0 told 3, its lines must be exactly 0:0, 0:1, 0:2.
        for (var server = 0; server < 2; server++)
            Assert.Equal(Enumerable.Range(0, told[server]).Select(number => $"{server}:{number}"), heard.Where(line => line.StartsWith($"{server}:")));
        Assert.Equal(0, missed);

        async Task<int> Talk(int server)
        {
            var push = servers[server].Services.GetRequiredService<IPush>();
            for (var number = 0; ; number++)
            {
                // Checked before sending, so the number returned is the count sent: ending at 5
                // means that 0 to 4 went out.
                if (end.IsCancellationRequested) return number;
                // Both ways of pushing share one numbering, so the order must hold between them
                // too.
                if (number % 2 == 0) await push.ToPlayer("ann", "ClanChanged", $"{server}:{number}");
                else await push.ToAll("ClanChanged", $"{server}:{number}");
                // Takes no token, because a cancelled delay would throw and lose the count.
                await Task.Delay(2);
            }
        }
    }

    [Fact]
    public async Task A_session_is_known_everywhere_and_ends_everywhere_at_once()
    {
        var first = await Sessions(0).Begin("ann");
        Assert.Equal("ann", await Sessions(1).PlayerOf(first));
        var second = await Sessions(1).Begin("ann");
        // More than a check: asking for the second session is its first use, and that is what ends
        // the first one.
        Assert.Equal("ann", await Sessions(1).PlayerOf(second));
        await RealTime.Until(async () => await Sessions(0).PlayerOf(first) is null);
        // A sign-in that was given up arrives late. Nobody uses its session, so it ends no other one.
        await Sessions(0).Begin("ann");
        Assert.Equal("ann", await Sessions(0).PlayerOf(second));

        var chat = await Chat("ann", 1, second);
        await Sessions(0).EndAll("ann");
        await RealTime.Until(async () => await Sessions(1).PlayerOf(second) is null);
        RealTime.Until(() => !chat.IsLoggedIn);
    }

    [Fact]
    public async Task Players_of_two_servers_talk_in_one_channel()
    {
        var (ann, bob) = (await Chat("ann", 0), await Chat("bob", 1));
        var comings = new List<string>();
        var read = new List<ChannelMessage>();
        // Subscribed before anybody joins, because ann's own arrival is expected as the first
        // entry.
        ann.ParticipantAdded += who => comings.Add("+" + who.PlayerId);
        ann.ParticipantRemoved += who => comings.Add("-" + who.PlayerId);
        ann.MessageReceived += read.Add;
        await ann.Join("room", ChatCapability.TextAndAudio);
        await bob.Join("room", ChatCapability.TextAndAudio);
        // Both sides must see each other before bob speaks, or ann could miss his first messages.
        RealTime.Until(() => comings.Count == 2 && bob.ActiveChannels.GetValueOrDefault("room")?.Count() == 2);
        Assert.Equal(["ann", "bob"], bob.ActiveChannels["room"].Select(who => who.PlayerId).Order());
        for (var i = 0; i < 20; i++) await bob.Send("room", $"{i}");
        RealTime.Until(() => read.Count == 20);
        Assert.Equal(Enumerable.Range(0, 20).Select(i => $"{i}"), read.Select(message => message.Text));
        // Told to server 0 with ann first, then asked of both servers with bob first: a meeting
        // must spread and hold in both directions.
        servers[0].Services.GetRequiredService<Meetings>().Meet("ann", ["bob"]);
        RealTime.Until(() => servers.All(server => server.Services.GetRequiredService<Meetings>().HaveMet("bob", "ann")));

        // Bob's server goes away without bob leaving the channel, and ann at the other server must
        // still see him go.
        await servers[1].StopAsync(TestContext.Current.CancellationToken);
        RealTime.Until(() => comings.Count == 3, 20);
        Assert.Equal(["+ann", "+bob", "-bob"], comings);
    }

    [Fact]
    public async Task Only_a_server_that_can_read_the_database_may_connect_to_another()
    {
        await using var source = NpgsqlDataSource.Create(database);
        await using var command = source.CreateCommand("SELECT value FROM secrets WHERE name = 'certificate'");
        // Takes the servers' own certificate straight from the shared database, as anyone able to
        // read it could.
        var kept = (byte[])(await command.ExecuteScalarAsync(TestContext.Current.CancellationToken))!;
        using var key = ECDsa.Create();
        Assert.True(await IsLetIn(servers[0], X509CertificateLoader.LoadPkcs12(kept, null), seconds: 2));
        // Bears a server-like subject but a key of its own, so the name alone must not open the
        // door.
        var other = new CertificateRequest("CN=Orvo server", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.Now, DateTimeOffset.Now.AddDays(1));
        Assert.False(await IsLetIn(servers[0], other, seconds: 60));

        // A server that is alone has nobody to let in.
        var folder = Directory.CreateTempSubdirectory("orvo-alone").FullName;
        // Given a database file of its own, this server has no neighbours. The block disposes it
        // before the folder is deleted.
        await using (var alone = await Open(Path.Combine(folder, "orvo.db")))
        {
            Assert.False(await IsLetIn(alone, other, seconds: 60));
            await alone.StopAsync(TestContext.Current.CancellationToken);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <param name="seconds">How long to wait for being turned away.</param>
    private static async Task<bool> IsLetIn(WebApplication server, X509Certificate2 certificate, int seconds)
    {
        using var socket = new TcpClient();
        // This is the endpoint where servers talk to each other, not the HTTP address that clients
        // use.
        await socket.ConnectAsync(server.Services.GetRequiredService<ILocalSiloDetails>().SiloAddress.Endpoint);
        await using var line = new SslStream(socket.GetStream());
        // Any server certificate is accepted, as only the client's is on trial. In TLS 1.3 this
        // call can succeed before the server has judged that certificate, so the verdict comes
        // from the read below.
        await line.AuthenticateAsClientAsync(new SslClientAuthenticationOptions
        {
            TargetHost = "orvo",
            ClientCertificates = [certificate],
            RemoteCertificateValidationCallback = (_, _, _, _) => true,
        });
        // Silence until the timeout means let in, so a success always takes the full time and gets
        // a short limit. A refusal shows as a read of 0 bytes or an IOException, and returns as
        // soon as it comes.
        try
        {
            // A connection that is let in waits here for data that never come; one that is not ends here.
            return await line.ReadAsync(new byte[1]).AsTask().WaitAsync(TimeSpan.FromSeconds(seconds)) > 0;
        }
        catch (TimeoutException)
        {
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    private Uri Address(int server) => new(servers[server].Urls.First());

    private ISessions Sessions(int server) => servers[server].Services.GetRequiredService<ISessions>();

    private async Task<ChatClient> Chat(string player, int server, string? session = null)
    {
        var chat = new ChatClient(_ => null);
        // Listed before the login, so that it is disposed even if the login fails.
        connections.Add(chat);
        // Without a given session a new one is begun at the same server that the chat logs in to.
        session ??= await Sessions(server).Begin(player);
        await chat.LogIn(Address(server), player, () => session);
        return chat;
    }
}
