using Orvo.Server;

namespace Orvo.Tests.Online.Rooms;

public sealed class ProcessTests : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-rooms-").FullName;
    private OrvoServer server = null!;
    private Uri address = null!;

    public async ValueTask InitializeAsync()
    {
        server = OrvoServer.Start(folder);
        address = await server.Ready;
    }

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Players_in_processes_of_their_own_survive_their_master_and_a_drop()
    {
        using var ann = new DistantPlayer(address, "ann");
        using var bob = new DistantPlayer(address, "bob");
        using var cat = new DistantPlayer(address, "cat");
        ann.Tell("create ROOM");
        Assert.Equal("1", ann.Expect("in"));
        bob.Tell("join ROOM");
        Assert.Equal("2", bob.Expect("in"));
        cat.Tell("join ROOM");
        Assert.Equal("3", cat.Expect("in"));
        ann.Tell("call one");
        bob.Expect("heard 1:one");
        bob.Tell("call two");
        cat.Expect("heard 2:two");

        ann.Kill();
        Assert.Equal("bob", cat.Expect("master", seconds: 10));

        cat.Tell("call three");
        bob.Expect("heard 3:three");
        using var dan = new DistantPlayer(address, "dan");
        dan.Tell("join ROOM");
        Assert.Equal("4", dan.Expect("in"));
        Assert.Equal(["1:one", "2:two", "3:three"], new[] { dan.Expect("heard"), dan.Expect("heard"), dan.Expect("heard") });

        cat.Tell("cut");
        Assert.Equal("ClientTimeout", cat.Expect("dropped"));
        cat.Tell("mend");
        cat.Tell("rejoin");
        Assert.Equal("3", cat.Expect("in"));
        dan.Tell("call four");
        cat.Expect("heard 4:four");
    }

    [Fact]
    public void Two_processes_hear_each_other()
    {
        using var ann = new DistantPlayer(address, "ann");
        using var bob = new DistantPlayer(address, "bob");
        ann.Tell("voice vc.room");
        bob.Tell("voice vc.room");
        ann.Expect("joined vc.room");
        bob.Expect("joined vc.room");

        ann.Tell("hum 440");
        bob.Tell("hum 1000");
        var (annHears, bobHears) = (Listen(ann, 1000), Listen(bob, 440));
        Assert.All([annHears, bobHears], heard =>
        {
            Assert.InRange(heard[0], 0.2, 0.5);
            Assert.InRange(heard[1], 0.9, 1);
            Assert.Equal(1, heard[2]);
        });

        ann.Tell("hum 0");
        Thread.Sleep(2000);
        Assert.Equal([0, 0, 0], Listen(bob, 440, wait: false));

        static double[] Listen(DistantPlayer player, int hertz, bool wait = true)
        {
            if (wait) Thread.Sleep(3000);
            player.Tell($"listen {hertz}");
            return [.. player.Expect("sound").Split(' ').Select(number => double.Parse(number, System.Globalization.CultureInfo.InvariantCulture))];
        }
    }
}
