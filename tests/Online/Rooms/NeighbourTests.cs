/*
 * Runs two room services, A and B, in one process and in one played time, and checks that players
 * see them as one. Each Server stands in for the network between services: it puts itself into the
 * shared list, and what its service tells goes straight to the takers of the others. Player gives
 * a client a Door that asks its home server for a pass, connects it and waits for the lobby. The
 * tests then act as players and let Until or For move the time, without which no answer comes.
 */
using System.Collections.Concurrent;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using Orvo.Server.Cluster;
using Orvo.Server.Rooms;
using static Orvo.Tests.Online.Rooms.Meeting;

namespace Orvo.Tests.Online.Rooms;

/// <summary>Room services of several servers, between which players notice no difference.</summary>
[Collection(nameof(MainLoop))]
public sealed class NeighbourTests : IDisposable
{
    private readonly PlayedTime time;
    private readonly List<Server> servers = [];
    private readonly List<RoomClient> players = [];

    public NeighbourTests()
    {
        Loop.Reset();
        time = new PlayedTime();
        // Nothing needs to be kept of these objects, as each adds itself to the list. The order
        // counts: tests take A as servers[0] and B as servers[1].
        _ = new Server("A", servers, time);
        _ = new Server("B", servers, time);
    }

    public void Dispose()
    {
        foreach (var player in players) player.Dispose();
        time.Dispose();
        Loop.Reset();
    }

    [Fact]
    public void The_rooms_and_players_of_two_servers_are_one_list_and_a_player_who_joins_a_room_is_taken_to_its_server()
    {
        var (ann, bob) = (Player("ann", "A"), Player("bob", "B"));
        ann.CreateRoom("ROOM", new() { MaxPlayers = 2 }, new() { ["map"] = "Desert", ["pass"] = "blue" }, "map");
        // Bob is at B, yet he has to see Ann's room at A and count her too, so 2 is himself and a
        // player of the other server.
        Until(() => bob.Rooms.Count == 1 && bob.PlayersOnline == 2);
        Assert.Equal(("ROOM", 1, "Desert"), (bob.Rooms[0].Name, bob.Rooms[0].PlayerCount, (string)bob.Rooms[0].Properties["map"]!));
        bob.FindPlayers(["ann", "cat"]);
        Until(() => bob.FoundPlayers is not null);
        Assert.Equal([new("ann", true, "ROOM"), new("cat", false, "")], bob.FoundPlayers!);

        var (failure, lost) = (JoinFailure.NoAnswer, 0);
        bob.JoinFailed += (code, _) => failure = code;
        bob.Disconnected += _ => lost++;
        // The name is in use at A, so this request from B has to end with Bob in the lobby again
        // and not with a second room of that name.
        bob.CreateRoom("ROOM", new(), []);
        Until(() => bob.InLobby);
        bob.JoinRoom("ROOM", "red");
        Until(() => failure == JoinFailure.WrongPassword && bob.InLobby);
        bob.JoinRoom("ROOM", "blue");
        Until(() => bob.InRoom && ann.Room!.PlayerCount == 2);
        // Bob has moved from B to A by now, but his game must not be told of the change as a lost
        // connection.
        Assert.Equal(0, lost);

        var (first, second) = (Diary.Of(ann, 7), Diary.Of(bob, 7));
        second.View.Call(To.Others, second.Note, "hello");
        Until(() => first.Lines.Count == 1);
    }

    [Fact]
    public void A_room_that_no_list_shows_can_be_entered_from_another_server_by_name_alone()
    {
        var (ann, bob) = (Player("ann", "A"), Player("bob", "B"));
        ann.CreateRoom("HIDDEN", new() { IsVisible = false }, []);
        Until(() => ann.InRoom);
        // The question is put again with each frame, because an answer from before B has heard of
        // Ann's room would not name it, and no later one would come by itself.
        Until(() =>
        {
            bob.FindPlayers(["ann"]);
            return bob.FoundPlayers is [{ RoomName: "HIDDEN" }];
        });
        Assert.Empty(bob.Rooms);
        bob.JoinRoom("HIDDEN");
        Until(() => bob.InRoom && ann.Room!.PlayerCount == 2);
    }

    [Fact]
    public void A_server_that_dies_takes_its_rooms_along_and_its_players_find_the_others()
    {
        var (ann, bob) = (Player("ann", "A"), Player("bob", "B"));
        // The room holds seats for those who drop out, so that Bob's failed return below is due to
        // the lost server and not to a seat that was given up.
        ann.CreateRoom("LOST", new() { PlayerLifetime = 60_000 }, []);
        Until(() => bob.Rooms.Count == 1);
        bob.JoinRoom("LOST");
        Until(() => bob.InRoom);
        var cat = Player("cat", "B");
        // Cat came after the room was made, so B must also show newcomers what it heard from A
        // earlier.
        Until(() => cat.Rooms.Count == 1);

        var gone = new List<JoinFailure>();
        bob.JoinFailed += (code, _) => gone.Add(code);
        Kill("A");
        // Bob went over to A when he joined the room, so with A gone the only player left online
        // is Cat.
        Until(() => cat.Rooms.Count == 0 && cat.PlayersOnline == 1);
        Until(() => bob.State == ClientState.Disconnected, 10);
        // True says only that the attempt has begun. That the room is gone comes later through
        // JoinFailed, and Bob ends up in the lobby of a server that still runs.
        Assert.True(bob.ReconnectAndRejoin());
        Until(() => bob.InLobby && gone.Count == 1);
        Assert.Equal((JoinFailure.Gone, (Room?)null), (gone[0], bob.Room));
        bob.CreateRoom("NEW", new(), []);
        Until(() => bob.InRoom);
        cat.JoinAnyRoom();
        Until(() => bob.Room?.PlayerCount == 2);
    }

    [Fact]
    public void One_player_is_at_one_server_only_and_no_pass_opens_two()
    {
        var ann = Player("ann", "A");
        DisconnectCause? cause = null;
        ann.Disconnected += why => cause = why;
        var again = Player("ann", "B");
        Until(() => cause == DisconnectCause.Replaced);
        // Half a second more shows that closing the first connection does not pull down the second
        // one, which has the same player id.
        For(0.5);
        Assert.True(again.InLobby);

        var pass = servers[0].Service.Admit("bob");
        // A pass works once, and only at the server it was made for: the second try with it fails,
        // and so does a pass that A made for itself when it is shown to B.
        Assert.True(Enter(servers[0], pass));
        Assert.False(Enter(servers[0], pass));
        Assert.False(Enter(servers[1], servers[0].Service.Admit("bob")));
        var old = servers[1].Service.Admit("bob");
        servers[1].Service.Dismiss("bob");
        For(0.1);
        Assert.False(Enter(servers[1], old));
        Assert.True(Enter(servers[1], servers[1].Service.Admit("bob")));
    }

    [Fact]
    public void Signing_a_player_out_closes_the_connection_and_the_unused_pass_that_he_has_from_another_server()
    {
        // A sign-out before the passes exist must not spoil them: it counts against what was given
        // out until then, not against the player for good.
        servers[1].Service.Dismiss("ann");
        For(0.1);
        // One pass is used for the connection and the other stays unused, so that a single
        // sign-out can be seen to end both.
        var passes = new[] { PassToSecond(), PassToSecond() };
        var ann = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", servers[1].Service.Port, passes[0])) };
        players.Add(ann);
        ann.Connect("eu", "orvo", "1", "ANN");
        Until(() => ann.InLobby);
        // Ann is connected to B, but A is asked to dismiss her, so this works only if the news
        // travels from A to its neighbour.
        servers[0].Service.Dismiss("ann");
        Until(() => ann.State == ClientState.Disconnected);
        Assert.False(Enter(servers[1], passes[1]));
        Assert.True(Enter(servers[1], PassToSecond()));

        // A pass that the first server gives for the second one.
        string PassToSecond() => servers[0].Service.Admit("ann", "eu", "B").Pass;
    }

    /// <summary>
    /// Tries a pass with a real client and tells whether it led to the lobby. Either outcome ends
    /// the wait, and the client is disposed before the result is used, so no connection stays
    /// behind. A pass that was let in is used up by this.
    /// </summary>
    private static bool Enter(Server server, string pass)
    {
        using var client = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", server.Service.Port, pass)) };
        var refused = false;
        client.ConnectFailed += _ => refused = true;
        client.Connect("eu", "orvo", "1", "BOB");
        Until(() => client.InLobby || refused);
        return !refused;
    }

    private RoomClient Player(string id, string at)
    {
        var player = new RoomClient
        {
            Door = wish =>
            {
                // If the player's home server has been killed, the first one that is left takes
                // him: once A is gone, a player made at A gets B.
                var server = servers.Find(server => server.Own == at) ?? servers[0];
                // A wish that names a server gets a pass for that one, though the home server
                // still gives it. Port and server therefore come from the reply and not from the
                // home server.
                var reply = server.Service.Admit(id, wish.Region, wish.Server ?? server.Own);
                return Task.FromResult(new RoomPass("127.0.0.1", reply.Port, reply.Pass, reply.Server));
            },
        };
        players.Add(player);
        player.Connect("eu", "orvo", "1", id.ToUpperInvariant());
        Until(() => player.InLobby);
        return player;
    }

    private void Kill(string name)
    {
        var server = servers.Find(server => server.Own == name)!;
        // The dead server leaves the list before the others are told, so that it gets no more news
        // and the loop below reaches only those that remain.
        servers.Remove(server);
        time.Close(server.Service);
        foreach (var other in servers) other.Lose(name);
    }

    /// <summary>A room service whose neighbours are in this process.</summary>
    private sealed class Server : INeighbours
    {
        /// <summary>
        /// All servers share one key, since a pass that A gives for B is shown to B.
        /// </summary>
        private static readonly byte[] key = new byte[32];
        private readonly List<Server> all;
        private readonly ConcurrentDictionary<Type, Action<string, object>> takers = [];

        public Server(string name, List<Server> all, PlayedTime time)
        {
            (Own, this.all) = (name, all);
            // The service is opened before this server enters the list. From then on others may
            // send it news, and Tell expects a taker for each type of news that it delivers.
            Service = time.Open(new RoomService(NullLogger<RoomService>.Instance, time, this), key);
            all.Add(this);
            // Introductions go both ways: when B is made, A hears of B and B hears of A. The first
            // server finds nobody to meet.
            foreach (var other in all.Where(other => other != this))
            {
                other.Came?.Invoke(name);
                Came?.Invoke(other.Own);
            }
        }

        public event Action<string>? Came;
        public event Action<string>? Gone;

        public string Own { get; }
        public RoomService Service { get; }
        public bool IsAlone => all.Count < 2;

        /// <summary>
        /// Delivers at once, within the caller's own call, to all others or only to the named one.
        /// The taker is found by the exact runtime type of the news, and the list is copied because
        /// a taker may lead to a change in it.
        /// </summary>
        public void Tell(object news, string? server = null)
        {
            foreach (var other in all.ToArray())
                if (other != this && (server is null || other.Own == server)) other.takers[news.GetType()](Own, news);
        }

        /// <summary>
        /// There is one taker for each type; hearing the same type again replaces the earlier
        /// taker.
        /// </summary>
        public void Hear<T>(Action<string, T> take) => takers[typeof(T)] = (server, news) => take(server, (T)news);

        public void Lose(string server) => Gone?.Invoke(server);
    }
}
