using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Hub;
using Orvo.Server;

namespace Orvo.Tests.Online.Backend;

public class TrustTests
{
    [Fact]
    public async Task A_server_at_home_speaks_https_and_nobody_else_can_take_its_place()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-trust").FullName;
        var secret = new SignInRequest(BackendFixture.Secret());
        var (home, thief) = (Path.Combine(folder, "home"), Path.Combine(folder, "thief"));
        foreach (var (place, trusted) in new[] { (home, true), (thief, false), (home, true), (thief, true) })
        {
            await using var server = OrvoServer.Start(place, networkPort: 0, secure: true);
            var address = await server.Ready;
            using var client = new BackendClient(Task.FromResult(new UriBuilder(address) { Host = "home.example" }.Uri), Line(address.Port));
            if (place == thief)
            {
                Assert.Equal(BackendErrorCode.ServiceUnavailable, await Calls.Error(() => client.SignIn(secret)));
                Assert.Equal("home.example", ServerTrust.Stranger);
                if (!trusted) continue;
                // The owner says that it is his.
                ServerTrust.Trust();
            }
            var player = await client.SignIn(secret);
            Assert.Null(ServerTrust.Stranger);
            Assert.Equal("https", address.Scheme);

            var way = await PushConnection.Negotiate(new Uri(address, HubRoutes.Negotiate), player.PlayerId, player.Session,
                TestContext.Current.CancellationToken);
            await using var push = new PushConnection(way.Url, way.AccessToken);
            await push.Start(TestContext.Current.CancellationToken);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Each_server_gets_a_secret_of_its_own_and_players_keep_their_accounts()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-secrets").FullName;
        await using (var server = OrvoServer.Start(Path.Combine(folder, "one"), networkPort: 0, secure: true))
        await using (var other = OrvoServer.Start(Path.Combine(folder, "other"), networkPort: 0, secure: true))
        {
            var (local, elsewhere) = (await server.Ready, await other.Ready);
            // An older version of the game was here: it showed every server the same secret.
            using var old = Client("old.example");
            var player = (await old.SignIn(new SignInRequest(DeviceAccount.Secret))).PlayerId;
            old.ForgetCredentials();

            var seen = new List<string> { DeviceAccount.Secret };
            // The old one has moved: it shows the same certificate at another address.
            foreach (var (host, isKnown) in new[] { ("old.example", true), ("old.example", true), ("moved.example", true), ("new.example", false), ("new.example", false) })
            {
                using var client = Client(host);
                var secret = (await ServerSecrets.For(Address(host), client)).Device;
                var answer = await client.SignIn(new SignInRequest(secret));
                Assert.Equal((isKnown, isKnown || seen.Contains(secret)), (answer.PlayerId == player, !answer.Created));
                seen.Add(secret);
            }
            Assert.Equal(3, seen.Distinct().Count());
            // What the others may have learned opens nothing any more.
            Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => old.SignIn(new SignInRequest(DeviceAccount.Secret, Create: false))));
            Assert.Equal(DeviceAccount.Secret, (await ServerSecrets.For(local, old)).Device);

            BackendClient Client(string host) => new(Task.FromResult(Address(host)), Line(Address(host).Port));
            Uri Address(string host) => new UriBuilder(host == "new.example" ? elsewhere : local) { Host = host }.Uri;
        }
        Directory.Delete(folder, recursive: true);
    }

    [Theory, InlineData("own.example"), InlineData("[2001:db8::7]")]
    public async Task Who_has_a_garage_at_his_own_server_finds_it_at_the_address_that_his_friends_use(string host)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-own").FullName;
        await using (var server = OrvoServer.Start(folder, networkPort: 0, secure: true))
        {
            var here = await server.Ready;
            using var local = new BackendClient(here);
            var player = await local.SignIn(new SignInRequest((await ServerSecrets.For(here, local)).Device));
            Uri address = new UriBuilder(here) { Host = host }.Uri;
            using var client = new BackendClient(address, Line(here.Port));
            Assert.Equal(player.PlayerId, (await client.SignIn(new SignInRequest((await ServerSecrets.For(address, client)).Device))).PlayerId);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Leads to this machine, whatever the name.</summary>
    private static SocketsHttpHandler Line(int port)
    {
        var handler = ServerTrust.NewHandler();
        handler.ConnectCallback = async (_, cancel) =>
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            await socket.ConnectAsync(IPAddress.Loopback, port, cancel);
            return new NetworkStream(socket, ownsSocket: true);
        };
        return handler;
    }
}
