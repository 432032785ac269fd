/*
 * Runs several room clients in one process against a service and checks what arrives when lines
 * delay, lose or cut traffic, when a service stays silent, and when malformed packets pour in.
 * Players come from a Meeting that is made anew for each test and disposed after it, except in the
 * silent-service test, which builds its own client. Diaries under a shared view id record the
 * calls and states a player receives. Until waits for a condition up to a time limit, so the
 * limits are part of what is tested.
 */
using System.Net.Sockets;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using static Orvo.Tests.Online.Rooms.Meeting;

namespace Orvo.Tests.Online.Rooms;

/// <summary>Rooms on bad lines, with a service that is silent, and under a rain of rubbish.</summary>
[Collection(nameof(MainLoop))]
public sealed class LineTests : IDisposable
{
    private readonly Meeting meeting = new();

    public void Dispose() => meeting.Dispose();

    [Fact]
    public void On_a_bad_line_no_call_is_lost_or_swapped_and_states_stay_in_order()
    {
        var (ann, bob) = (meeting.Player("ann", Bad()), meeting.Player("bob", Bad()));
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        bob.JoinRoom("ROOM");
        Until(() => bob.InRoom);
        var car = ann.ReserveViewId();
        var (sent, received) = (Diary.Of(ann, car), Diary.Of(bob, car));
        var states = 0;
        // Numbers the states 1, 2, 3 and so on as they are made, so the receiver's list shows gaps
        // and wrong order, and the final count tells how many were made.
        sent.Made = () => BitConverter.GetBytes(++states);

        for (var i = 0; i < 400; i++)
        {
            sent.View.Call(To.Others, sent.Note, i.ToString());
            ann.LocalPlayer.SetProperty("step", i);
            For(0.012);
        }
        // The 400 calls and the last property value, 399, must all have come through despite the
        // loss before anything is compared.
        Until(() => received.Lines.Count == 400 && bob.Room!.Players[0].Properties.Get<int>("step") == 399, 20);

        Assert.Equal(Enumerable.Range(0, 400).Select(i => i.ToString()), received.Lines);
        // Holds only for rising numbers without repeats: 1, 2, 4 passes although 3 is missing,
        // while 1, 3, 2 fails.
        Assert.Equal(received.States.Distinct().Order(), received.States);
        // Two lossy directions: one in ten states is missing, and some came too late.
        Assert.InRange(received.States.Count, states * 0.7, states);
        Assert.InRange(Math.Abs(ann.ServerTime - meeting.Service.Now), 0, 0.05);
        // The range lies around 200, twice the delay of 100, with room for jitter.
        Assert.InRange(ann.Ping, 150, 260);

        static LineQuality Bad() => new() { Delay = 100, Jitter = 20, Loss = 0.05 };
    }

    [Fact]
    public void Players_who_return_together_and_a_newcomer_to_a_full_room_are_answered_by_all_at_once()
    {
        LineQuality[] lines = [.. Enumerable.Range(0, 8).Select(static _ => new LineQuality { Delay = 100, Loss = 0.05 })];
        RoomClient[] players = [.. lines.Select((line, number) => meeting.Player($"{number}", line))];
        players[0].CreateRoom("ROOM", new RoomOptions { MaxPlayers = players.Length, PlayerLifetime = 60_000 }, []);
        Until(() => players[0].InRoom);
        // Seven players enter; the last one stays outside until the end, when he takes the eighth
        // and final place.
        foreach (var player in players[1..^1])
        {
            player.JoinRoom("ROOM");
            Until(() => player.InRoom);
        }
        Diary[] diaries = [.. players.Select(static player => Diary.Of(player, 7))];
        for (var drop = 0; drop < 2; drop++)
        {
            foreach (var line in lines[..3]) line.Cut = true;
            // The lines are mended only after all three clients have noticed the loss, so that
            // they really have to come back.
            Until(() => players[..3].All(static player => player.State == ClientState.Disconnected), 20);
            foreach (var line in lines[..3]) line.Cut = false;
            foreach (var player in players[..3]) player.ReconnectAndRejoin();
            Until(() => players[..3].All(static player => player.InRoom), 20);
            foreach (var diary in diaries[..3])
            {
                // Old answers are cleared, or those of the first drop would count in the second.
                // Seven are in the room, so whoever returns asks six others, among them the two
                // who returned with him, and needs exactly six answers.
                diary.Lines.Clear();
                foreach (var other in diary.View.Client.Room!.Players.Where(static player => !player.IsLocal)) diary.View.Call(other, diary.Ask, "");
            }
            Until(() => diaries[..3].All(static diary => diary.Lines.Count(static line => line.StartsWith("answer")) == 6), 5);
        }

        // The seven already inside greet the newcomer, so his diary must reach seven lines.
        foreach (var diary in diaries[..^1]) diary.View.Client.NewcomerWaits += player => diary.View.Call(player, diary.Note, "welcome");
        players[^1].JoinRoom("ROOM");
        Until(() => diaries[^1].Lines.Count == 7, 5);
        Assert.All(players, player => Assert.Equal(8, player.Room!.Players.Count(static other => !other.IsInactive)));
    }

    [Fact]
    public void Friends_go_from_room_to_room_together_as_fast_as_their_lines_let_them()
    {
        string[] rooms = ["ONE", "TWO"];
        foreach (var name in rooms)
        {
            var host = meeting.Player(name);
            host.CreateRoom(name, new(), []);
            Until(() => host.InRoom);
            var thing = Diary.Of(host, 7);
            thing.View.Call(To.AllKept, thing.Note, new string('x', 50_000));
        }
        // Delays run from 20 for the first friend to 160 for the eighth, so they arrive at
        // different times.
        var friends = Enumerable.Range(0, 8).Select(i => meeting.Player($"friend {i}", new LineQuality { Delay = 20 + 20 * i, Jitter = 10 })).ToArray();
        foreach (var friend in friends) friend.LocalPlayer.SetProperties(new() { ["look"] = new byte[5000] });
        for (var move = 0; move < 12; move++)
        {
            // ToArray starts all eight joins at once; a lazy query would join again whenever it
            // was read. Nobody leaves first, so a join must also work from inside the other room.
            var answers = friends.Select(friend => friend.JoinRoom(rooms[move % 2])).ToArray();
            Until(() => answers.All(static answer => answer.IsCompleted), 5);
            Assert.All(answers, static answer => Assert.True(answer.Result.IsIn, answer.Result.Text));
        }
        // The host never sets a look, so the eight counted are the friends, each seeing all the
        // others' full 5000 bytes and his own.
        Until(() => friends.All(static friend => friend.Room!.Players.Count(static other => other.Properties.Get<byte[]>("look")?.Length == 5000) == 8), 5);
    }

    [Fact]
    public void A_service_that_does_not_answer_a_joiner_keeps_him_waiting_for_some_seconds_only()
    {
        using var service = new MuteService();
        using var player = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, "")) };
        player.Connect("eu", "orvo", "1", "ANN");
        Until(() => player.InLobby);
        // Null means that no failure was reported yet, which no failure code could express.
        JoinFailure? answer = null;
        player.JoinFailed += (code, _) => answer = code;
        player.JoinRoom("ROOM");
        Until(() => answer is not null, 15);
        Assert.Equal(JoinFailure.NoAnswer, answer);
        // After the failed join the client must end up disconnected, and the same object must be
        // able to connect again.
        Until(() => player.State == ClientState.Disconnected, 15);
        player.Connect("eu", "orvo", "1", "ANN");
        Until(() => player.InLobby);
    }

    [Fact]
    public void Rubbish_floods_and_giants_do_not_disturb_the_others()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        // Fixed seeds make both sequences repeatable. The flood has its own generator because the
        // number of rounds varies with timing, which would otherwise shift the damaged requests.
        var (random, noise) = (new Random(3), new Random(4));
        using var socket = new UdpClient("127.0.0.1", meeting.Service.Port);
        var (rubbish, floods) = (new byte[1200], true);
        Rounds.Current.Add(_ =>
        {
            for (var i = 0; i < 50; i++)
            {
                noise.NextBytes(rubbish);
                // About half of the packets get a first byte from 0 to 19, the rest keep a fully
                // random one.
                if (noise.Next(2) == 0) rubbish[0] = (byte)noise.Next(20);
                socket.Send(rubbish, noise.Next(1, rubbish.Length));
            }
            return floods;
        });

        var messages = new Dictionary<string, Action<Stranger>>
        {
            ["unknown"] = stranger => stranger.Send([99]),
            ["giant"] = stranger =>
                stranger.Send(new PacketWriter().Byte((byte)RoomRequest.SetRoomProperties).UInt(1).Text("big").Value(new byte[10_000_000]).Written),
            ["joins"] = stranger =>
            {
                var join = new PacketWriter().Byte((byte)RoomRequest.JoinRoom).Text("ROOM").Text("").UInt(0).Written.ToArray();
                for (var i = 0; i < 10_000; i++) stranger.Send(join);
            },
        };
        // A hundred strangers send 200 damaged requests each, 20,000 in all, while the flood goes
        // on.
        for (var i = 0; i < 100; i++)
        {
            using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
            Until(() => stranger.IsIn);
            stranger.Join("ROOM");
            for (var j = 0; j < 200; j++) stranger.Send(Damage(random));
            For(0.005);
        }

        foreach (var (name, send) in messages)
        {
            using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit(name));
            Until(() => stranger.IsIn);
            send(stranger);
            var line = "after " + name;
            // The line carries the message's name, so an earlier line cannot satisfy the wait. Its
            // arrival shows that ann and bob still reach each other.
            diaries[0].View.Call(To.Others, diaries[0].Note, line);
            Until(() => diaries[1].Lines.Contains(line));
            // Unknown requests and masses of joins must get the stranger put out; for the giant
            // this is not awaited.
            if (name != "giant") Until(() => !stranger.IsIn);
        }
        floods = false;

        Assert.Throws<ArgumentException>(() => players[0].Room!.SetProperty("big", new byte[10_000_000]));
        Assert.True(players.All(player => player.InRoom));
        Assert.False(players[1].Room!.Properties.ContainsKey("big"));
        // Here the timeout is the wanted result: a pass that Admit did not give must not get in
        // within 0.3 seconds.
        Assert.Throws<TimeoutException>(() =>
        {
            using var uninvited = new Stranger(meeting.Service.Port, "0123456789ABCDEF");
            Until(() => uninvited.IsIn, 0.3);
        });
    }

    /// <summary>A request that the service could take, with a few bytes changed or its end missing.</summary>
    private static byte[] Damage(Random random)
    {
        var table = new PropertyTable { ["pass"] = "x", ["a"] = new object?[] { 1, 2f, null } };
        var whole = new PacketWriter();
        // The upper bound of Next is exclusive, so the added one lets State be drawn too.
        var request = (RoomRequest)random.Next((int)RoomRequest.State + 1);
        // The product is either 0 or the mark, so about half of the requests carry it.
        whole.Byte((byte)((int)request | random.Next(2) * CountedRequest.Mark));
        switch (request)
        {
            case RoomRequest.CreateRoom:
                whole.Text("NEW" + random.Next(9));
                new RoomOptions().Write(whole);
                whole.UInt(1).Text("a");
                Values.WriteTable(whole, table);
                whole.UInt(0);
                break;
            case RoomRequest.SetRoomProperties: Values.WriteTable(whole, table); break;
            case RoomRequest.SetPlayerProperties:
                whole.Int(random.Next(4));
                Values.WriteTable(whole, table);
                break;
            case RoomRequest.Call:
                // View id 7 and the name Note are those of the diaries in the room, so an
                // undamaged call has a real target.
                whole.Byte((byte)random.Next(7)).Int(random.Next(4)).Double(random.NextDouble()).Int(7).Text("Note").UInt(1).Value("from a stranger");
                break;
            default: whole.Int(random.Next(4)).Int(random.Next(4)).Double(random.NextDouble()); break;
        }
        var bytes = whole.Written.ToArray();
        // Overwrites up to two bytes; with no hits the request stays well formed unless it is cut
        // below.
        for (var hits = random.Next(3); hits > 0; hits--) bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
        // One in ten loses its end: of 20 bytes, between 1 and 19 remain.
        return bytes[..(random.Next(10) == 0 ? random.Next(1, bytes.Length) : bytes.Length)];
    }
}
