using System.Diagnostics;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The game in a room of a real service, with other players whom a test leads.</summary>
public abstract class RoomGame : WholeGame
{
    private readonly RoomService service = new(NullLogger<RoomService>.Instance, TimeProvider.System);

    protected RoomGame() => service.Start(0, IPAddress.Loopback);

    public override void Dispose()
    {
        RoomClient.Current.LeaveRoom();
        base.Dispose();
        service.Dispose();
    }

    protected RoomClient Enter(string name, RoomClient client)
    {
        client.Door = _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, service.Admit(name)));
        client.Connect("eu", "orvo", "1", name);
        Until(() => client.InLobby);
        return client;
    }

    protected static void Until(Func<bool> condition)
    {
        // On a busy computer a frame takes long.
        const int Patience = 6000;
        for (var frames = 0; !condition(); Frame())
            if (frames++ > Patience) throw new TimeoutException("It never came to that.");
    }

    /// <summary>As long as this takes for the game and for the others, whose time is that of the wall.</summary>
    protected static void Play(double seconds)
    {
        var end = Clock.Time + seconds;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds || Clock.Time < end;) Frame();
    }

    private static void Frame()
    {
        Loop.Advance(0.02);
        Thread.Sleep(15);
    }
}
