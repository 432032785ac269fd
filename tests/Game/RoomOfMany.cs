using System.Diagnostics;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Game;

/// <summary>A real room whose players all live in this world. Its time is that of the wall.</summary>
public abstract class RoomOfMany : FreshGame
{
    /// <summary>Frames. On a busy computer each takes longer.</summary>
    private const int Patience = 5000;

    private readonly RoomService service = new(NullLogger<RoomService>.Instance, TimeProvider.System);
    private readonly List<RoomClient> clients = [];
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double shown;

    protected RoomOfMany() => service.Start(0, IPAddress.Loopback);

    public override void Dispose()
    {
        foreach (var client in clients) client.Dispose();
        base.Dispose();
        service.Dispose();
    }

    /// <summary>Makes something that belongs to this player.</summary>
    protected static T As<T>(RoomClient client, Func<T> make)
    {
        T made = default!;
        client.Run(() => made = make());
        return made;
    }

    /// <summary>The first one is the master.</summary>
    protected RoomClient Enter(string name)
    {
        var client = Connect(name);
        if (clients.Count == 0) client.CreateRoom("ROOM", new RoomOptions { MaxPlayers = 4 }, []);
        else client.JoinRoom("ROOM");
        Until(() => client.InRoom);
        clients.Add(client);
        Until(() => clients.TrueForAll(other => other.Room!.PlayerCount == clients.Count));
        return client;
    }

    /// <summary>Comes into the lobby.</summary>
    protected RoomClient Connect(string name)
    {
        var client = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, service.Admit(name))) };
        client.Connect("eu", "orvo", "1", name);
        Until(() => client.InLobby);
        return client;
    }

    protected void Leave(RoomClient client)
    {
        clients.Remove(client);
        client.LeaveRoom();
        Until(() => clients.TrueForAll(other => other.Room!.PlayerCount == clients.Count));
        client.Dispose();
    }

    protected T Finish<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    protected void Until(Func<bool> condition)
    {
        for (var frames = 0; !condition(); Advance())
            Assert.True(frames++ < Patience, "It never came to that.");
    }

    protected void Play(double seconds)
    {
        for (var end = watch.Elapsed.TotalSeconds + seconds; watch.Elapsed.TotalSeconds < end;) Advance();
    }

    private void Advance()
    {
        Thread.Sleep(10);
        (var before, shown) = (shown, watch.Elapsed.TotalSeconds);
        Loop.Advance(shown - before);
    }
}
