/*
 * Starts a whole server in a temporary folder for each test and lets players in separate processes
 * meet there. A DistantPlayer is led by lines of text: Tell gives a command, and Expect waits for
 * an answer and returns what follows its first word. Unlike the tests that play frames, these run
 * in real time, so each step has to wait for an answer before the next one may rely on it.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Server;
using Orvo.Tests.Online.Backend;

namespace Orvo.Tests.Online.Rooms;

/// <summary>Players in processes of their own, at a whole server.</summary>
public sealed class ProcessTests : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-rooms-").FullName;
    private OrvoServer server = null!;
    private Uri address = null!;

    public async ValueTask InitializeAsync()
    {
        server = OrvoServer.Start(folder, networkPort: 0);
        // The address is known only when the server is ready, and all players and backends of a
        // test are built from it.
        address = await server.Ready;
    }

    public async ValueTask DisposeAsync()
    {
        // The server works in this folder, so it has to end before the folder can be deleted.
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Players_in_processes_of_their_own_survive_their_master_and_a_drop()
    {
        using var ann = new DistantPlayer(address, "ann");
        using var bob = new DistantPlayer(OnNetwork(address), "bob");
        using var cat = new DistantPlayer(address, "cat");
        ann.Tell("create ROOM");
        // The answer carries the player's number, not a count: Dan gets 4 below although only
        // three are left, and Cat still has 3 after her return.
        Assert.Equal("1", ann.Expect("in"));
        bob.Tell("join ROOM");
        Assert.Equal("2", bob.Expect("in"));
        cat.Tell("join ROOM");
        Assert.Equal("3", cat.Expect("in"));
        ann.Tell("call one");
        bob.Expect("heard 1:one");
        bob.Tell("call two");
        cat.Expect("heard 2:two");

        // The process ends without a goodbye, so the server must notice the loss by itself and
        // make Bob the master, who came next.
        ann.Kill();
        Assert.Equal("BOB", cat.Expect("master"));

        cat.Tell("call three");
        bob.Expect("heard 3:three");
        using var dan = new DistantPlayer(address, "dan");
        dan.Tell("join ROOM");
        Assert.Equal("4", dan.Expect("in"));
        // Dan gets all earlier calls in order, even the one by Ann, whose process no longer
        // exists.
        Assert.Equal(["1:one", "2:two", "3:three"], new[] { dan.Expect("heard"), dan.Expect("heard"), dan.Expect("heard") });

        cat.Tell("cut");
        // The line is mended only after the drop was noticed; otherwise the old connection might
        // simply go on and no return would be tested.
        Assert.Equal("ClientTimeout", cat.Expect("dropped"));
        cat.Tell("mend");
        Assert.Equal("3", cat.Expect("in"));
        dan.Tell("call four");
        cat.Expect("heard 4:four");
    }

    [Fact]
    public async Task A_pass_names_the_host_of_the_rooms_when_that_is_not_the_server()
    {
        var cancel = TestContext.Current.CancellationToken;
        var (elsewhere, process) = await ServerProcess.Start(Path.Combine(folder, "elsewhere.db"), "--Rooms:Host", "rooms.example");
        try
        {
            // The first server has no host set and names its own, while the second names the one
            // it was given. Only the pass is looked at, so that host need not exist.
            foreach (var (server, host) in new[] { (address, address.Host), (elsewhere, "rooms.example") })
            {
                using var backend = new BackendClient(Task.FromResult(server));
                await backend.SignIn(new SignInRequest(BackendFixture.Secret()));
                var pass = await ServerDoor.At(Task.FromResult(server), () => backend.Session)(new RoomWish("eu", null, cancel));
                Assert.Equal(host, pass.Host);
                Assert.True(pass.Port > 0);
            }
        }
        finally
        {
            process.Kill();
            // This wait ignores the test's cancellation: the process has its database in the
            // folder that is deleted next.
            await process.WaitForExitAsync(CancellationToken.None);
            process.Dispose();
        }
    }

    /// <summary>The server's address for other machines, if this one is on a network.</summary>
    private static Uri OnNetwork(Uri address)
    {
        // Takes the first IPv4 address of a running network card that is not loopback. Scheme and
        // port stay as they are, and without such an address the given one is used.
        var own = NetworkInterface.GetAllNetworkInterfaces().Where(card => card.OperationalStatus == OperationalStatus.Up)
            .SelectMany(card => card.GetIPProperties().UnicastAddresses).Select(entry => entry.Address)
            .FirstOrDefault(ip => ip.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(ip));
        return own is null ? address : new UriBuilder(address) { Host = own.ToString() }.Uri;
    }

    [Fact]
    public void Two_processes_hear_each_other()
    {
        using var ann = new DistantPlayer(address, "ann");
        using var bob = new DistantPlayer(OnNetwork(address), "bob");
        ann.Tell("create ROOM");
        ann.Expect("in");
        bob.Tell("join ROOM");
        bob.Expect("in");
        ann.Tell("voice");
        bob.Tell("voice");
        ann.Expect("joined");
        bob.Expect("joined");

        // Each hums a different tone, so that a player who heard himself would not pass: Ann must
        // hear 1000 and Bob 400.
        ann.Tell("hum 400");
        bob.Tell("hum 1000");
        Assert.InRange(Listen(ann, 1000).Loudness, 0.2, 0.5);
        Assert.InRange(Listen(bob, 400).Loudness, 0.2, 0.5);

        ann.Tell("hum 0");
        // All three numbers must be zero, which means silence and no speaker. Ann's silence must
        // not end what she hears of Bob.
        Until(() => Measure(bob, 400) == (0, 0, 0));
        Assert.InRange(Listen(ann, 1000).Loudness, 0.2, 0.5);

        // Once Bob has left the room, neither hears the other.
        ann.Tell("hum 400");
        // Ann's tone has to be back before Bob leaves, or the silence afterwards would prove
        // nothing.
        Assert.InRange(Listen(bob, 400).Loudness, 0.2, 0.5);
        bob.Tell("leave room");
        Until(() => Measure(bob, 400) == (0, 0, 0) && Measure(ann, 1000) == (0, 0, 0));

        // Waits until nearly all that is heard is this one tone, from one speaker.
        static (double Loudness, double Share, int Speakers) Listen(DistantPlayer player, int hertz)
        {
            var heard = default((double, double Share, int Speakers));
            Until(() => (heard = Measure(player, hertz)) is { Share: > 0.9, Speakers: 1 }, () => $"It hears {heard}.");
            return heard;
        }

        static (double Loudness, double Share, int Speakers) Measure(DistantPlayer player, int hertz)
        {
            // The answer is three numbers in a row: "0.3 0.95 1" would be a loudness of 0.3, of
            // which the asked tone makes up 0.95, from one speaker.
            player.Tell($"listen {hertz}");
            var numbers = player.Expect("sound").Split(' ').Select(number => double.Parse(number, CultureInfo.InvariantCulture)).ToArray();
            return (numbers[0], numbers[1], (int)numbers[2]);
        }

        static void Until(Func<bool> condition, Func<string>? tell = null)
        {
            // Asks every 50 milliseconds in real time. The text for the error is made only on
            // failure, so it shows the last measurement.
            for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(50))
                if (watch.Elapsed.TotalMinutes > 5) throw new TimeoutException("They do not hear each other. " + tell?.Invoke());
        }
    }
}
