/*
 * Tests how the client recognises a server by its certificate and its mark, and which secrets it
 * is willing to tell it. The tests start servers in temporary folders; starting another folder on
 * the same port plays a stranger that has taken a server's place. Where a test needs invented host
 * names, Line leads them to this machine, and Spy or Faulty in front of it records what the client
 * says. ServerTrust is static and therefore shared by all tests in the process: a refused
 * connection leaves a stranger there, and Trust confirms it. A server must be Ready before a
 * client calls it.
 */
using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Hub;
using Orvo.Server;

namespace Orvo.Tests.Online.Backend;

/// <summary>How the game knows a server again, and what it tells servers of the secrets that open the player's accounts.</summary>
public class TrustTests
{
    /// <summary>
    /// Two servers with different certificates take turns on one port. Home is accepted at the
    /// first meeting, the thief is refused, home is still accepted afterwards, and the thief gets
    /// in only once the player has confirmed it.
    /// </summary>
    [Theory, InlineData("home.example"), InlineData("localhost")]
    public async Task A_server_at_home_speaks_https_and_nobody_else_can_take_its_place(string host)
    {
        var port = ServerProcess.FreePort();
        // The name under which ServerTrust reports a stranger. For localhost the port belongs to
        // it, for other hosts it does not.
        var name = host == "localhost" ? $"localhost:{port}" : host;
        var folder = Directory.CreateTempSubdirectory("orvo-trust").FullName;
        var secret = new SignInRequest(BackendFixture.Secret());
        var (home, thief) = (Path.Combine(folder, "home"), Path.Combine(folder, "thief"));
        // The third round shows that the refused thief has not displaced what was known of home.
        // Each round disposes its server at the end, which frees the port for the next one.
        foreach (var (place, trusted) in new[] { (home, true), (thief, false), (home, true), (thief, true) })
        {
            await using var server = OrvoServer.Start(place, port, secure: true);
            // Only the host is replaced; scheme and port stay those of the running server.
            var address = new UriBuilder(await server.Ready) { Host = host }.Uri;
            using var client = new BackendClient(address, Line(port));
            if (place == thief)
            {
                Assert.Equal(BackendErrorCode.ServiceUnavailable, await Calls.Error(() => client.SignIn(secret)));
                Assert.Equal(name, ServerTrust.Stranger);
                // The second round ends here without a confirmation, so the fourth has to meet a
                // refusal again.
                if (!trusted) continue;
                // The player confirms that this server is his, too.
                ServerTrust.Trust();
            }
            // In the last round the same client that was just refused gets through, so a
            // confirmation takes effect without building a new one.
            var player = await client.SignIn(secret);
            // Another test may have met a stranger of its own, so only this name is checked.
            Assert.NotEqual(name, ServerTrust.Stranger);
            // The push connection is given an address and a token but not the handler from Line,
            // so the host must really resolve to this machine. The invented name does not.
            if (host != "localhost") continue;

            var negotiated = await PushConnection.Negotiate(new Uri(address, HubRoutes.Negotiate), player.PlayerId, player.Session,
                TestContext.Current.CancellationToken);
            await using var push = new PushConnection(negotiated.Url, negotiated.AccessToken);
            // There is no assertion because a connection that is refused throws, and that fails
            // the test.
            await push.Start(TestContext.Current.CancellationToken);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Two servers run side by side: old.example and moved.example lead to the first, new.example
    /// to the second. The player's account at the first was opened with the device's own secret and
    /// has to survive the change to a secret for that server alone.
    /// </summary>
    [Fact]
    public async Task Each_server_gets_a_secret_of_its_own_and_players_keep_their_accounts()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-secrets").FullName;
        await using (var server = OrvoServer.Start(Path.Combine(folder, "one"), networkPort: 0, secure: true))
        await using (var other = OrvoServer.Start(Path.Combine(folder, "other"), networkPort: 0, secure: true))
        {
            // Port 0 lets each server choose its port, so the addresses are known only when Ready
            // has completed.
            var (local, elsewhere) = (await server.Ready, await other.Ready);
            // An older version of the game was here: it showed every server the same secret.
            using var old = Client("old.example");
            var player = (await old.SignIn(new SignInRequest(DeviceAccount.Secret))).PlayerId;
            // Later calls on this client must start from a secret again and not from the session
            // of this sign-in.
            old.ForgetCredentials();

            // Starts with the device's own secret, so that telling it to the second server would
            // count as seen. The test would then expect an existing account there, find a newly
            // created one and fail.
            var seen = new List<string> { DeviceAccount.Secret };
            // The old server has moved: it shows the same certificate at another address.
            foreach (var (host, isKnown) in new[] { ("old.example", true), ("old.example", true), ("moved.example", true), ("new.example", false), ("new.example", false) })
            {
                using var client = Client(host);
                var secret = (await ServerSecrets.For(Address(host), client)).Device;
                var answer = await client.SignIn(new SignInRequest(secret));
                // The first visit to new.example must create an account, because its secret is
                // new. The second visit repeats that secret and must find the account. At the
                // known server nothing is created, even when the secret itself is new.
                Assert.Equal((isKnown, isKnown || seen.Contains(secret)), (answer.PlayerId == player, !answer.Created));
                seen.Add(secret);
            }
            // The three are the device's own secret, the one for the first server under both of
            // its names, and the one for the second server.
            Assert.Equal(3, seen.Distinct().Count());
            // The old secret, which other servers may have learned, opens nothing any more.
            Assert.Equal(BackendErrorCode.Refused, await Calls.Error(() => old.SignIn(new SignInRequest(DeviceAccount.Secret, Create: false))));
            // Another server on this machine is told the same secret as before, and none that opens the garage at the player's own server.
            using var neighbour = new BackendClient(elsewhere);
            // The last entry of seen is what new.example was told. Here the same server is reached
            // by its real address, without Line.
            Assert.Equal(seen[^1], (await ServerSecrets.For(elsewhere, neighbour)).Device);
            // Under its inside address the first server still gets the device's own secret,
            // although that secret no longer opens the account from outside.
            Assert.Equal(DeviceAccount.Secret, (await ServerSecrets.For(ServerAddress.Inside(server.Ready), old)).Device);

            BackendClient Client(string host) => new(Task.FromResult(Address(host)), Line(Address(host).Port));
            // The port is taken from the server behind the name, and Line connects to that port,
            // so the name itself need not resolve.
            Uri Address(string host) => new UriBuilder(host == "new.example" ? elsewhere : local) { Host = host }.Uri;
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The account is opened through the inside address and then looked for under an outer one. No
    /// Trust is called: noting the server's mark as the player's own must be enough for both ways
    /// to lead to the same account.
    /// </summary>
    [Theory, InlineData("own.example"), InlineData("[2001:db8::7]"), InlineData("localhost")]
    public async Task A_player_finds_the_garage_at_his_own_server_also_by_the_address_that_his_friends_use(string host)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-own").FullName;
        await using (var server = OrvoServer.Start(folder, networkPort: 0, secure: true))
        {
            var (here, inside) = (await server.Ready, ServerAddress.Inside(server.Ready));
            // Has to come before the outer address is asked, since that is what ties the unknown
            // name to the player's own server.
            ServerTrust.NoteOwn(server.Mark);
            using var local = new BackendClient(inside);
            var player = await local.SignIn(new SignInRequest((await ServerSecrets.For(inside, local)).Device));
            Uri address = new UriBuilder(here) { Host = host }.Uri;
            using var client = new BackendClient(address, Line(here.Port));
            Assert.Equal(player.PlayerId, (await client.SignIn(new SignInRequest((await ServerSecrets.For(address, client)).Device))).PlayerId);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A hostile server can answer anything, and the game then asks again.</summary>
    [Theory, InlineData("stranger.example"), InlineData("localhost")]
    public async Task A_server_that_only_answers_with_faults_is_never_told_what_opens_a_garage_elsewhere(string host)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-faulty").FullName;
        await using (var server = OrvoServer.Start(folder, networkPort: 0, secure: true))
        {
            var address = new UriBuilder(await server.Ready) { Host = host }.Uri;
            // Shared by the three clients below, so the check at the end covers what was told over
            // all tries.
            var told = new List<string>();
            for (var tries = 0; tries < 3; tries++)
            {
                using var client = new BackendClient(address, new Faulty(Line(address.Port), told));
                // Whether and how the sign-in fails does not matter here, only what was said on
                // the way, so the exception is dropped.
                await Record.ExceptionAsync(async () => await client.SignIn(new SignInRequest((await ServerSecrets.For(address, client)).Device)));
            }
            Assert.All([DeviceAccount.Secret, DeviceAccount.PlatformSecret], secret => Assert.DoesNotContain(secret, string.Concat(told)));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A stranger that passes on what the player's own server says is no better off.</summary>
    [Theory, InlineData("claimed.example", false), InlineData("localhost", false), InlineData("localhost", true)]
    public async Task A_stranger_that_the_player_takes_for_his_own_server_learns_nothing_that_opens_his_garage(string host, bool relays)
    {
        // The port is fixed for the whole test, so that the stranger can later stand at exactly
        // the address where the player's own server stood.
        var (port, folder) = (ServerProcess.FreePort(), Directory.CreateTempSubdirectory("orvo-stranger").FullName);
        var (own, address) = (Path.Combine(folder, "own"), new UriBuilder("https", host, port).Uri);
        using var spy = new Spy(Line(port));
        // One client lives through all three phases. It still holds the session from the own
        // server when it meets the stranger.
        using var client = new BackendClient(address, spy);
        string player;
        await using (var home = OrvoServer.Start(own, port, secure: true))
        {
            await home.Ready;
            ServerTrust.NoteOwn(home.Mark);
            player = await SignIn(address, client);
        }
        var session = client.Session!;
        // The own server was entitled to the secrets. From here on, what is noted was said to the
        // stranger.
        spy.Told.Clear();
        // The own server keeps its folder and with it its identity, but moves to a port of its own
        // choice, while the stranger takes the old port.
        await using (var home = OrvoServer.Start(own, networkPort: 0, secure: true))
        await using (var stranger = OrvoServer.Start(Path.Combine(folder, "stranger"), port, secure: true))
        {
            await stranger.Ready;
            using var asker = new BackendClient(await home.Ready, Line((await home.Ready).Port));
            // When relaying, the stranger's proofs are replaced by genuine ones from the own
            // server, so they are right for the player's secrets and the client must still refuse.
            spy.Other = relays ? asker : null;
            Assert.Equal(BackendErrorCode.ServiceUnavailable, await Calls.Error(() => SignIn(address, client)));
            ServerTrust.Trust();
            // The stranger is now a server like any other, where he has no garage yet.
            Assert.NotEqual(player, await SignIn(address, client));
            // Covers the refused attempt as well as the sign-in after the confirmation. The old
            // session counts as a secret here, too.
            Assert.All([DeviceAccount.Secret, DeviceAccount.PlatformSecret, session], secret => Assert.DoesNotContain(secret, string.Concat(spy.Told)));
        }
        // The player's own server is back.
        await using (var home = OrvoServer.Start(own, port, secure: true))
        {
            await home.Ready;
            // The address was last confirmed for the stranger, so the returning own server may
            // need a confirmation of its own. The account must be the old one all the same.
            Assert.Equal(player, await Insist(address, client));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A stranger that is asked for proofs could pass the question on to other servers.</summary>
    [Fact]
    public async Task A_proof_tells_only_those_who_know_a_secret_whether_it_opens_an_account()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-proofs").FullName;
        await using (var server = OrvoServer.Start(folder, networkPort: 0, secure: true))
        {
            using var client = new BackendClient(await server.Ready);
            string[] secrets = [BackendFixture.Secret(), BackendFixture.Secret()];
            // Only the first secret gets an account; the second stays unknown to the server.
            await client.SignIn(new SignInRequest(secrets[0]));
            byte[][] hashes = [.. secrets.Select(SecretHash.Of)];
            // The server is sent half of each hash, which does not suffice to compute a proof.
            var proofs = await client.GetProofs(hashes.Select(SecretHash.FirstHalf));
            // Asking twice must give the same answers, also for the unknown secret. Otherwise a
            // changing proof would reveal that there is no account behind it.
            Assert.Equal(proofs, await client.GetProofs(hashes.Select(SecretHash.FirstHalf)));
            // Both proofs are present and 32 bytes long, so their form does not tell the two cases
            // apart either.
            Assert.All(proofs, static proof => Assert.Equal(32, proof?.Length));
            // Whoever has the whole hash can sign the server's mark and compare. The result
            // matches for the secret with an account and differs for the other.
            Assert.Equal([true, false], hashes.Zip(proofs, (hash, proof) => SecretHash.Sign(hash, server.Mark).AsSpan().SequenceEqual(proof)));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Holds a request back just before its connection is opened, confirms the stranger in the
    /// meantime, and then lets the request go on. It was meant for the earlier server and must
    /// fail.
    /// </summary>
    [Theory, InlineData("waiting.example"), InlineData("localhost")]
    public async Task A_request_that_waits_for_a_line_is_not_sent_to_a_server_that_has_taken_the_place_meanwhile(string host)
    {
        var (port, folder) = (ServerProcess.FreePort(), Directory.CreateTempSubdirectory("orvo-waiting").FullName);
        var address = new UriBuilder("https", host, port).Uri;
        // The line is free at first. The variable is replaced later, and the function below reads
        // it anew for each connection.
        var (lineIsFree, asked) = (Task.CompletedTask, new TaskCompletionSource());
        using var spy = new Spy(Line(port, () =>
        {
            // Reports that a connection has reached the barrier, but only while the line is
            // blocked. More than one may arrive, hence TrySetResult.
            if (!lineIsFree.IsCompleted) asked.TrySetResult();
            return lineIsFree;
        }));
        using var client = new BackendClient(address, spy);
        await using (var home = OrvoServer.Start(Path.Combine(folder, "own"), port, secure: true))
        {
            await home.Ready;
            await SignIn(address, client);
        }
        var session = client.Session!;
        await using (var stranger = OrvoServer.Start(Path.Combine(folder, "stranger"), port, secure: true))
        {
            await stranger.Ready;
            // This first refusal makes the stranger known to ServerTrust, so that Trust below has
            // something to confirm.
            await Calls.Error(() => client.FindAccounts([DeviceAccount.Secret]));
            spy.Told.Clear();
            var free = new TaskCompletionSource();
            lineIsFree = free.Task;
            var waiting = Calls.Error(() => client.FindAccounts([DeviceAccount.Secret]));
            // Without this wait the confirmation could come before the request has got as far as
            // the connection, and the test would miss the moment it is about.
            await asked.Task;
            ServerTrust.Trust();
            free.SetResult();
            Assert.Equal(BackendErrorCode.ServiceUnavailable, await waiting);
            // Spy notes the authorization header too, so a session sent there would show up.
            Assert.DoesNotContain(spy.Told, told => told.Contains(session));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The client is given two addresses and one secret serves for both. After the server at the
    /// second place was replaced and the newcomer confirmed, the remaining server must still lead
    /// to the same secret.
    /// </summary>
    [Fact]
    public async Task Of_several_shared_servers_one_that_was_replaced_shuts_nobody_out_of_the_others()
    {
        var (port, folder) = (ServerProcess.FreePort(), Directory.CreateTempSubdirectory("orvo-shared").FullName);
        await using (var first = OrvoServer.Start(Path.Combine(folder, "first"), networkPort: 0, secure: true))
        {
            Uri[] both = [new UriBuilder("https", "localhost", port).Uri, await first.Ready];
            string secret;
            await using (var second = OrvoServer.Start(Path.Combine(folder, "second"), port, secure: true))
            {
                await second.Ready;
                secret = (await Visit()).Device;
            }
            await using (var stranger = OrvoServer.Start(Path.Combine(folder, "stranger"), port, secure: true))
            {
                await stranger.Ready;
                using var alone = new BackendClient(both[0]);
                // Greeting the replaced address alone fails and makes the stranger known, which
                // Trust then confirms.
                await Assert.ThrowsAsync<BackendException>(alone.Greet);
                ServerTrust.Trust();
                Assert.Equal(secret, (await Visit()).Device);
                // The stranger itself was not told this secret.
                await Assert.ThrowsAsync<BackendException>(alone.Greet);
            }

            // Builds a new client for each visit, so the secret cannot come from what an earlier
            // client remembered.
            async Task<ServerSecrets> Visit()
            {
                var address = new ServerAddress(Task.FromResult<IReadOnlyList<Uri>>(both));
                using var client = new BackendClient(address);
                return await ServerSecrets.For(address, client);
            }
        }
        Directory.Delete(folder, recursive: true);
    }

    [Theory, InlineData("anew.example"), InlineData("localhost")]
    public async Task A_player_who_sets_his_own_server_up_anew_finds_his_garage_there(string host)
    {
        var (port, folder) = (ServerProcess.FreePort(), Directory.CreateTempSubdirectory("orvo-anew").FullName);
        var own = Path.Combine(folder, "own");
        string? player = null;
        // Each change is made while no server runs, since the previous round has disposed its own.
        // The changes add up: the second certificate is removed from the copied folder and at the
        // new port.
        foreach (var change in new[] { "none", "certificate", "folder", "copy", "port", "certificate" })
        {
            switch (change)
            {
                case "certificate":
                    File.Delete(Path.Combine(own, "certificate.pfx"));
                    break;
                case "folder":
                    // The first argument is read before the assignment in the second, so the
                    // folder moves from the old path to the new one and own holds the new path
                    // afterwards.
                    Directory.Move(own, own += " moved");
                    break;
                case "copy":
                    var copy = Directory.CreateDirectory(own + " copy").FullName;
                    // Single also demands that exactly one copy of the database exists. The new
                    // folder gets nothing else, so the certificate is left behind.
                    File.Copy(Directory.GetFiles(Path.Combine(own, "orvo.db.copies")).Single(), Path.Combine(copy, "orvo.db"));
                    own = copy;
                    break;
                case "port":
                    port = ServerProcess.FreePort();
                    // A new port is a new name for localhost. With the certificate gone as well,
                    // neither can serve to recognise the server.
                    if (host == "localhost") File.Delete(Path.Combine(own, "certificate.pfx"));
                    break;
            }
            await using var server = OrvoServer.Start(own, port, secure: true);
            await server.Ready;
            // Noted in the first round only, so the later rounds must manage with what has been
            // remembered since then.
            if (player is null) ServerTrust.NoteOwn(server.Mark);
            var address = new UriBuilder("https", host, port).Uri;
            using var client = new BackendClient(address, Line(port));
            var found = await Insist(address, client);
            // The first round sets the expected player. The change stands on both sides so that a
            // failure says which round it was.
            Assert.Equal((change, player ??= found), (change, found));
        }
        Directory.Delete(folder, recursive: true);
    }

    private static async Task<string> SignIn(ServerAddress address, BackendClient client) =>
        (await client.SignIn(new SignInRequest((await ServerSecrets.For(address, client)).Device))).PlayerId;

    /// <summary>Signs in as somebody who takes every server for his own.</summary>
    private static async Task<string> Insist(ServerAddress address, BackendClient client)
    {
        // Ends only with a successful sign-in, so the server must be running before this is
        // called.
        while (true)
        {
            try
            {
                return await SignIn(address, client);
            }
            catch (BackendException)
            {
                ServerTrust.Trust();
            }
        }
    }

    /// <summary>Notes all that the client tells a server.</summary>
    private sealed class Spy(HttpMessageHandler line) : DelegatingHandler(line)
    {
        public List<string> Told { get; } = [];

        /// <summary>If set, proofs come from the server at the other end of this client, as if the asked server passed the question on.</summary>
        public BackendClient? Other { get; set; }

        /// <summary>
        /// Notes a request after its answer has come. A request whose connection was refused throws
        /// before that and is not noted, because no server has heard it.
        /// </summary>
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            var answer = await base.SendAsync(request, cancel);
            Told.Add($"{request.Headers.Authorization} {await request.Content!.ReadAsStringAsync(cancel)}");
            if (Other is null || request.RequestUri!.AbsolutePath != BackendRoutes.Proofs) return answer;
            answer.Dispose();
            var proofs = await Other.GetProofs(ContractJson.Read<byte[][]>(await request.Content.ReadAsStringAsync(cancel))!);
            // Makes sure that the own server really supplied a proof; without one the relaying
            // case would be no different from the plain one.
            Assert.Contains(proofs, static proof => proof is not null);
            return new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(ContractJson.Write(proofs)) };
        }
    }

    /// <summary>Answers every request with a fault.</summary>
    private sealed class Faulty(HttpMessageHandler line, List<string> told) : DelegatingHandler(line)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            // Noted before sending, so the text is kept even if the connection then fails. The
            // request still goes to the real server, and its answer is thrown away.
            told.Add(await request.Content!.ReadAsStringAsync(cancel));
            (await base.SendAsync(request, cancel)).Dispose();
            var fault = ContractJson.Write(new BackendError { Error = BackendErrorCode.InternalServerError, ErrorMessage = "No." });
            return new HttpResponseMessage(HttpStatusCode.InternalServerError) { Content = new StringContent(fault) };
        }
    }

    /// <summary>Leads to this machine, whatever the name.</summary>
    /// <param name="untilFree">Ends when the connection may be opened.</param>
    private static HttpMessageHandler Line(int port, Func<Task>? untilFree = null) => ServerTrust.NewHandler(async (_, cancel) =>
    {
        // Waits before the socket is opened, so nothing has been exchanged with the server while a
        // request is held here.
        if (untilFree is not null) await untilFree();
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(IPAddress.Loopback, port, cancel);
        // The stream owns the socket, so closing the connection closes both.
        return new NetworkStream(socket, ownsSocket: true);
    });
}
