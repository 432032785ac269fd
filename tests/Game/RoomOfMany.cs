using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game;

/// <summary>A real room whose players all live in this world.</summary>
public abstract class RoomOfMany : FreshGame
{
    private readonly PlayedRooms rooms = new();
    private readonly List<RoomClient> clients = [];

    public override void Dispose()
    {
        foreach (var client in clients) client.Dispose();
        base.Dispose();
        rooms.Dispose();
    }

    /// <summary>Runs this in the game of one player, to whom all belongs that it makes.</summary>
    protected static T As<T>(RoomClient client, Func<T> make)
    {
        T made = default!;
        client.Run(() => made = make());
        return made;
    }

    /// <summary>Brings a player into the room. The first one opens it and is its master.</summary>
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

    /// <summary>Brings a player only as far as the lobby.</summary>
    protected RoomClient Connect(string name)
    {
        var client = new RoomClient { Door = rooms.DoorOf(name) };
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

    protected static T Finish<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    protected static void Until(Func<bool> condition)
    {
        const int Patience = 5000;
        for (var frames = 0; !condition(); Play())
            Assert.True(frames++ < Patience, "The condition was never met.");
    }
}
