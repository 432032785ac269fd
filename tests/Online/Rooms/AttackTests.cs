/*
 * Plays several players against one room service and checks that none of them can take over,
 * overload or overhear the others. Ordinary players come from Meeting and use RoomClient; a
 * Stranger sends packets written by hand with PacketWriter, and so can send what a RoomClient
 * would not. Diaries with the same view id in several games receive each other's calls, and their
 * Lines show what has arrived. Until and For let time pass, with a limit in seconds where speed
 * matters. Where something must not arrive, a permitted call such as "end" often follows it: once
 * that is there, the earlier one was refused and is not just late.
 */
using System.Net;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using static Orvo.Tests.Online.Rooms.Meeting;

namespace Orvo.Tests.Online.Rooms;

/// <summary>How players may try to spoil or to control the game of others.</summary>
[Collection(nameof(MainLoop))]
public sealed class AttackTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new test object for each test, so each has a service and players
    /// of its own.
    /// </summary>
    private readonly Meeting meeting = new();

    public void Dispose() => meeting.Dispose();

    /// <summary>As poor a line as players still put up with.</summary>
    private static LineQuality Poor() => new() { Delay = 100, Loss = 0.05 };

    /// <summary>A call of <see cref="Diary.Note"/>, as a stranger writes it by hand.</summary>
    /// <param name="receiver">The player's number, if the call is for a single one.</param>
    private static byte[] NoteCall(CallReach reach, object argument, int view = 7, int receiver = 0)
    {
        const double SentAt = 0;
        // The order of these fields is the order in which the service reads them, so it must
        // change on both sides together. The 1 is the number of arguments, of which Value writes
        // the only one.
        return new PacketWriter().Byte((byte)RoomRequest.Call).Byte((byte)reach).Int(receiver).Double(SentAt).Int(view).Text(nameof(Diary.Note)).UInt(1).Value(argument)
            .Written.ToArray();
    }

    /// <summary>
    /// Bob tries to give the role to himself and then to cat, and makes a call that only a master
    /// may make. Cat must hear nothing but "end", and ann must stay master in all three games. Then
    /// ann passes the role on herself, which has to work.
    /// </summary>
    [Fact]
    public void Nobody_takes_the_masters_role_from_a_master_who_is_there()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();

        players[1].SetMaster(players[1].LocalPlayer);
        players[1].SetMaster(players[1].Room!.Players[2]);
        diaries[1].View.Call(To.Others, diaries[1].Decide, "by bob");
        diaries[1].View.Call(To.Others, diaries[1].Note, "end");
        Until(() => diaries[2].Lines.Contains("end"));

        Assert.Equal(["end"], diaries[2].Lines);
        Assert.All(players, player => Assert.Equal("ann", player.Room!.Master!.UserId));
        players[0].SetMaster(players[0].Room!.Players[2]);
        Until(() => players.All(player => player.Room!.Master!.UserId == "cat"));
    }

    /// <summary>
    /// Ann and bob stop answering at the same moment, though their clients stay in the room. After
    /// 13 seconds ann must still be master; within 5 more, so by 18, cat must be. Bob is next in
    /// line but has been silent just as long, so he is passed over. All three still count as
    /// players, so the role moves before the silent ones are removed.
    /// </summary>
    [Fact]
    public void When_the_masters_game_hangs_his_role_passes_to_the_next_player_who_still_answers()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        // Without its Update the client no longer takes part in the frames, just as if its game
        // hung, and nobody is told that it has left.
        Loop.Remove(Phase.Begin, players[0].Update);
        Loop.Remove(Phase.Begin, players[1].Update);
        // Whoever says nothing for 15 seconds counts as gone.
        For(13);
        Assert.Equal("ann", players[2].Room!.Master!.UserId);
        // The next in line hangs too.
        Until(() => players[2].LocalPlayer.IsMaster, 5);
        Assert.Equal(3, players[2].Room!.PlayerCount);
    }

    /// <summary>
    /// StartLevel counts only from whoever is master at the time. Bob's calls before the change and
    /// ann's after it are dropped, whether they go to all or to one player. Bob's first call was
    /// also meant to be kept, so the late joiner shows that a refused call isn't stored either.
    /// </summary>
    [Fact]
    public void A_match_is_led_by_its_master_alone()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        diaries[1].View.Call(To.AllKept, "StartLevel", "by bob");
        diaries[1].View.Call(players[1].Room!.Players[2], "StartLevel", "by bob");
        diaries[0].View.Call(To.AllKept, "StartLevel", "by ann");
        Until(() => diaries[2].Lines.Count == 1);
        players[0].SetMaster(players[0].Room!.Players[1]);
        Until(() => players[1].LocalPlayer.IsMaster);
        diaries[0].View.Call(To.Others, "StartLevel", "too late");
        diaries[0].View.Call(To.Others, "Note", "end");
        Until(() => diaries[2].Lines.Contains("end"));

        Assert.Equal(["started by ann", "end"], diaries[2].Lines);
        var late = meeting.Player("late");
        var copy = Diary.Of(late, 7);
        late.JoinRoom("ROOM");
        Until(() => copy.Lines.Count == 1);
        Assert.Equal(["started by ann"], copy.Lines);
    }

    /// <summary>
    /// Bob changes his own copy of the tables at once, and the service has to refuse the change and
    /// put his copy right. The test therefore looks at bob's tables as well as at those of the
    /// others.
    /// </summary>
    [Fact]
    public void A_guest_changes_neither_the_masters_room_nor_what_belongs_to_others()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var (ann, bob) = (players[0], players[1]);
        ann.Room!.SetProperties(new() { ["map"] = 4, ["mode"] = 2, ["records"] = new BestTime[] { new("ann") } });
        ann.LocalPlayer.SetProperty("score", 7);
        ann.Room.Players[1].SetProperties(new() { ["team"] = (byte)1 });
        Until(() => bob.Room!.Properties.ContainsKey("map") && bob.LocalPlayer.Properties.ContainsKey("team") && bob.Room.Players[0].Properties.ContainsKey("score"));
        // What the room holds before bob tries anything; his table must come back to exactly this.
        var room = new PropertyTable(ann.Room.Properties);

        // Bob tries a new key, another value, a value of another type, a removal and a further new
        // key. None of them may last, though "records" itself is open to guests, as the later
        // write of a BestTime array shows.
        bob.Room!.SetProperty("pass", "bob's");
        bob.Room.SetProperty("map", 5);
        bob.Room.SetProperty("mode", new BestTime[] { new("bob") });
        bob.Room.SetProperty("records", null);
        bob.Room.SetProperty("CompletedTasks", 99);
        bob.Room.Players[0].SetProperty("score", 0);
        bob.Room.Players[0].SetProperty("bodyC", 1);
        bob.Room.Players[0].SetProperty("Health", 0);
        // Nobody chooses his own team.
        bob.LocalPlayer.SetProperty("team", (byte)2);
        bob.LocalPlayer.SetProperty("startPlaceSaved", 3);
        // Change reports whether it took effect, so a refusal has to complete it with false and
        // not leave it waiting.
        var changed = bob.Room.Change<int>("map", map => map + 1);
        // Bob's own game is put right, too, and what he may change still changes.
        Until(() => changed.IsCompleted && Same(bob.Room.Properties, room));
        Assert.All([changed], change => Assert.False(change.Result));
        Assert.Equal(new PropertyTable { ["score"] = 7 }, bob.Room.Players[0].Properties);
        Assert.Equal(new PropertyTable { ["team"] = (byte)1 }, bob.LocalPlayer.Properties);
        bob.Room.SetProperty("records", new BestTime[] { new("bob") });
        // Nobody but the player himself writes how many lives he has, not even the master.
        ann.Room.Players[1].SetProperty("Health", 0);
        Until(() => !ann.Room.Players[1].Properties.ContainsKey("Health") && players.All(player => player.Room!.Properties.Get<BestTime[]>("records") is [{ Name: "bob" }]));
        Assert.All(players, player => Assert.Equal((4, 2, 7, 1),
            (player.Room!.Properties.Get<int>("map"), player.Room.Properties.Get<int>("mode"), player.Room.Players[0].Properties.Get<int>("score"),
                player.Room.Players[1].Properties.Get<byte>("team"))));

        // Bob can't fill the room's table either.
        for (var i = 0; i < 3; i++) bob.Room.SetProperty($"{i}{new string('x', 100_000)}", new BestTime[] { new("bob") });
        for (var i = 0; i < 300; i++) bob.Room.SetProperty($"result {i}", new BestTime[] { new(new string('x', 200)) });
        Until(() => bob.Room.Properties.ContainsKey("result 50") && !bob.Room.Properties.ContainsKey("result 299"));
        ann.Room.SetProperty("big", new byte[100_000]);
        Until(() => players.All(player => player.Room!.Properties.ContainsKey("big")));

        // With equal counts, finding each entry of one table in the other is enough.
        // Values.AreEqual compares the values, since arrays would otherwise be equal only if they
        // were the same object.
        static bool Same(PropertyTable one, PropertyTable other) => one.Count == other.Count && one.All(entry => Values.AreEqual(entry.Value, other.GetValueOrDefault(entry.Key)));
    }

    /// <summary>
    /// Ann is master, but the car has an id that bob reserved. She tries to drop his kept calls, to
    /// take the car and to destroy what is his. The newcomer proves that all three failed at the
    /// service: he still gets "here" and sees bob as the owner.
    /// </summary>
    [Fact]
    public void The_master_cannot_touch_what_belongs_to_others_and_a_newcomer_does_not_choose_his_team()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var bobsCar = players[1].ReserveViewId();
        var cars = players.Select(player => Diary.Of(player, bobsCar)).ToArray();
        cars[1].View.Call(To.AllKept, cars[1].Note, "here");
        players[0].ForgetCallsOf(players[0].Room!.Players[1]);
        cars[0].View.HandOver(players[0].LocalPlayer);
        players[0].DestroyObjectsOf(players[0].Room!.Players[1]);
        var late = meeting.Player("late");
        // Set before joining, so both properties travel with the request to join. The team has to
        // be dropped and the colour kept.
        late.LocalPlayer.SetProperties(new() { ["team"] = (byte)2, ["color"] = 5 });
        var copy = Diary.Of(late, bobsCar);
        late.JoinRoom("ROOM");
        Until(() => copy.Lines.Count == 1);
        Assert.Equal((true, false, "bob"), (cars[1].IsMine, cars[1].IsDestroyed, copy.Owner!.UserId));
        Assert.Equal(new PropertyTable { ["color"] = 5 }, late.LocalPlayer.Properties);
    }

    /// <summary>
    /// The stranger sends up to 1500 calls of 20,000 bytes, one every 4 milliseconds, which is
    /// about 5 MB a second. The service must drop him before so much has piled up on the victim's
    /// slow line that the victim is lost too.
    /// </summary>
    [Fact]
    public void A_flood_throws_out_its_sender_and_nobody_else()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var victim = meeting.Player("victim", new LineQuality { Delay = 50, Loss = 0.02 });
        victim.JoinRoom("ROOM");
        Until(() => victim.InRoom);
        using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
        Until(() => stranger.IsIn);
        stranger.Join("ROOM");
        Until(() => victim.Room!.PlayerCount == 3);

        var call = NoteCall(CallReach.Others, new byte[20_000]);
        for (var i = 0; i < 1500 && stranger.IsIn; i++)
        {
            stranger.Send(call);
            For(0.004);
        }
        // The victim hears that the stranger was thrown out only after all that was said before.
        Until(() => !stranger.IsIn && victim.Room!.PlayerCount == 2);
        Assert.True(victim.InRoom && ann.InRoom);
    }

    /// <summary>
    /// Here each line is short: at most 38 calls of 100,000 bytes in about 0.2 seconds, then a new
    /// line under the same name. Over seven lines this could reach 26.6 MB. A limit that began anew
    /// with each connection would let all of it through to the victim.
    /// </summary>
    [Fact]
    public void A_player_who_connects_again_and_again_floods_nobody_either()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var victim = meeting.Player("victim", new LineQuality { Delay = 60 });
        victim.JoinRoom("ROOM");
        Until(() => victim.InRoom);

        // The number that the room gives to its second player.
        const int Victim = 2;
        var call = NoteCall(CallReach.One, new byte[100_000], receiver: Victim);
        for (var line = 0; line < 7; line++)
        {
            using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
            Until(() => stranger.IsIn);
            stranger.Join("ROOM");
            for (var i = 0; i < 38 && stranger.IsIn; i++)
            {
                stranger.Send(call);
                For(0.005);
            }
            For(0.6);
        }
        For(1);
        Assert.True(victim.InRoom && ann.InRoom);
        // Others reach the victim as soon as the earlier calls have been delivered.
        var (from, to) = (Diary.Of(ann, 8), Diary.Of(victim, 8));
        from.View.Call(To.Others, from.Note, "hello");
        Until(() => to.Lines.Count == 1, 10);
    }

    /// <summary>
    /// A newcomer is sent the whole story of a million characters, and the service limits how much
    /// it sends to a player who keeps coming back. It must count what went over the line: were it
    /// to count the whole story for each visit, those who break off early would soon get nothing.
    /// </summary>
    [Fact]
    public void A_player_who_reconnects_for_a_long_history_is_charged_for_what_has_reached_him_and_no_more()
    {
        const int Story = 1_000_000;
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new RoomOptions { MaxPlayers = 2 }, []);
        Until(() => ann.InRoom);
        var diary = Diary.Of(ann, 7);
        for (var i = 0; i < 10; i++) diary.View.Call(To.AllKept, diary.Note, new string('x', Story / 10));
        // His line breaks soon each time, as on a train.
        Assert.InRange(Hear(times: 20, seconds: 0.02), Story / 100, 5 * Story);
        // The short visits before may not have used up his share: a single longer one must now
        // bring the whole story.
        Assert.InRange(Hear(times: 1, seconds: 1), Story, 1.5 * Story);
        // Nobody needs the whole story so often.
        Assert.InRange(Hear(times: 20, seconds: 0.5), 5 * Story, 11 * Story);

        // Returns how much the service's total has grown during the visits, so it includes
        // everything else that was sent meanwhile. Each line is disposed before the next one
        // opens.
        long Hear(int times, double seconds)
        {
            var before = meeting.Service.BytesSent;
            for (var i = 0; i < times; i++)
            {
                using var line = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
                Until(() => line.IsIn);
                line.Join("ROOM");
                For(seconds);
            }
            return meeting.Service.BytesSent - before;
        }
    }

    /// <summary>
    /// Four waves of seven strangers send ten rounds each, with 120,000 bytes per stranger and
    /// round, 33.6 MB in all. No single one sends enough to be thrown out, as the last check shows,
    /// so the service has to limit what goes to the victim. Ann's 40 words must all arrive in
    /// order, while of the properties only the latest state has to.
    /// </summary>
    [Fact]
    public void A_player_whom_many_flood_stays_hears_his_friends_and_sees_the_latest_properties()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var victim = meeting.Player("victim", Poor());
        victim.JoinRoom("ROOM");
        Until(() => victim.InRoom);
        var (from, to) = (Diary.Of(ann, 8), Diary.Of(victim, 8));
        var call = NoteCall(CallReach.One, new byte[100_000], receiver: victim.LocalPlayer.Number);
        // Empty at first, so the first wave has nobody to dispose of.
        Stranger[] some = [];
        for (var wave = 0; wave < 4; wave++)
        {
            foreach (var one in some) one.Dispose();
            // The earlier wave has to be gone, or the count of 9 below, two friends and seven
            // strangers, would not be reached.
            Until(() => ann.Room!.PlayerCount == 2);
            some = [.. Enumerable.Range(0, 7).Select(i => new Stranger(meeting.Service.Port, meeting.Service.Admit($"stranger {wave}.{i}")))];
            Until(() => some.All(static one => one.IsIn));
            foreach (var one in some) one.Join("ROOM");
            Until(() => ann.Room!.PlayerCount == 9);
            // The request for a player's properties names him by the number that the room gave
            // him, and ann's game can look this up by user id.
            var numbers = some.Select((_, i) => ann.Room!.Find($"stranger {wave}.{i}")!.Number).ToArray();
            for (var i = 0; i < 10; i++)
            {
                for (var j = 0; j < some.Length; j++)
                {
                    some[j].Send(call);
                    some[j].Send(new PacketWriter().Byte((byte)RoomRequest.SetPlayerProperties).Int(numbers[j]).UInt(2)
                        .Text("look").Value(new byte[20_000]).Text("round").Value(wave * 10 + i).Written);
                }
                from.View.Call(To.Others, from.Note, $"{wave}.{i}");
                For(0.05);
            }
        }
        Until(() => to.Lines.Count == 40);
        Assert.Equal(Enumerable.Range(0, 40).Select(static i => $"{i / 10}.{i % 10}"), to.Lines);
        // The last round is 3 * 10 + 9 = 39. Rounds in between may be skipped on the way, but all
        // seven strangers must end with this one.
        Until(() => victim.Room!.Players.Count(static player => player.Properties.Get<int>("round") == 39) == 7);
        Assert.All(some, static one => Assert.True(one.IsIn));
    }

    /// <summary>
    /// The deaf player's line runs through a BadLine whose quality changes while he is in the room.
    /// What is sent to him stays unconfirmed, and the service must give him up instead of the one
    /// who speaks.
    /// </summary>
    [Fact]
    public void A_player_who_receives_nothing_is_thrown_out_but_nobody_who_talks_to_him()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        var quality = new LineQuality();
        using var line = new BadLine(new IPEndPoint(IPAddress.Loopback, meeting.Service.Port), quality);
        using var deaf = new Stranger(line.Entrance.Port, meeting.Service.Admit("deaf"));
        Until(() => deaf.IsIn);
        deaf.Join("ROOM");
        Until(() => players[0].Room!.PlayerCount == 3);
        quality.Deaf = true;
        var said = 0;
        // Three calls of a little over 1000 characters go out every 0.05 seconds until the deaf
        // player is gone, 1500 at most, which takes about 25 seconds. said numbers them, and bob
        // must have heard exactly as many.
        while (players[0].Room!.PlayerCount == 3 && said < 1500)
        {
            for (var i = 0; i < 3; i++) diaries[0].View.Call(To.Others, diaries[0].Note, $"{said++}{new string('x', 1000)}");
            For(0.05);
        }
        Until(() => diaries[1].Lines.Count == said);
        Assert.All(players, static player => Assert.Equal(["ann", "bob"], player.Room!.Players.Select(static one => one.UserId)));
    }

    /// <summary>
    /// The room holds a property of 100,000 bytes, and the questions about it are only a few bytes
    /// each. They go out 2500 at once with no pause, so a limit on what the stranger sends would
    /// hardly notice them; he must be gone within 5 seconds all the same.
    /// </summary>
    [Fact]
    public void Nobody_asks_for_more_at_once_than_he_can_hear()
    {
        using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
        Until(() => stranger.IsIn);
        var room = new PacketWriter().Byte((byte)RoomRequest.CreateRoom).Text("ROOM");
        // The options stand between the room's name and the counts that follow, so they have to be
        // written at this point.
        new RoomOptions().Write(room);
        stranger.Send(room.UInt(0).UInt(1).Text("big").Value(new byte[100_000]).UInt(0).Written);
        var question = new PacketWriter().Byte((byte)RoomRequest.ExchangeProperties).Int(0).UInt(1).Text("big").Value(null).UInt(0).Written.ToArray();
        for (var i = 0; i < 2500; i++) stranger.Send(question);
        Until(() => !stranger.IsIn, 5);
    }

    /// <summary>
    /// Ann answers bob's first question at once and puts off the others. Cat's single question must
    /// not wait behind them, so she has her answer while bob still has one. Later bob gets a second
    /// answer, to the last of his 2500 questions.
    /// </summary>
    [Fact]
    public void A_player_who_is_asked_without_end_answers_each_in_turn_and_stays()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        for (var i = 0; i < 2500; i++) diaries[1].View.Call(players[1].Room!.Players[0], diaries[1].Ask, $"{i}");
        diaries[2].View.Call(players[2].Room!.Players[0], diaries[2].Ask, "by cat");
        Until(() => diaries[2].Lines.Count == 1 && diaries[1].Lines.Count == 1);
        // Questions that came too soon are answered late, with one answer for all of them.
        Until(() => diaries[1].Lines.Count == 2, 5);
        // Long enough for a third answer to show up, if the waiting questions were answered one by
        // one.
        For(1.2);
        Assert.Equal(["answer to 0", "answer to 2499"], diaries[1].Lines);
        Assert.Equal(["answer to by cat"], diaries[2].Lines);
        Assert.All(players, player => Assert.Equal(3, player.Room!.PlayerCount));
    }

    /// <summary>
    /// NewcomerWaits is where a game would send a newcomer what he has missed, so it may not be
    /// raised for each short visit. Six visits and the two final joins make eight arrivals, which
    /// are all reported, but only three to five calls to tell somebody. Both who stay must be among
    /// those told.
    /// </summary>
    [Fact]
    public void A_player_who_comes_and_goes_all_the_time_is_told_once_a_second_what_he_has_missed()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var (told, arrived) = (new List<int>(), 0);
        ann.NewcomerWaits += player => told.Add(player.Number);
        ann.PlayerArrived += _ => arrived++;
        var (visitor, friend) = (meeting.Player("visitor"), meeting.Player("friend"));
        for (var visit = 0; visit < 6; visit++)
        {
            visitor.JoinRoom("ROOM");
            Until(() => visitor.InRoom);
            visitor.LeaveRoom();
            Until(() => visitor.InLobby);
        }
        foreach (var player in (RoomClient[])[visitor, friend])
        {
            player.JoinRoom("ROOM");
            Until(() => player.InRoom);
        }
        Until(() => arrived == 8 && told.Contains(friend.LocalPlayer.Number) && told.Contains(visitor.LocalPlayer.Number), 5);
        Assert.InRange(told.Count, 3, 5);
    }

    /// <summary>
    /// Each arrival carries 32,000 bytes of properties. Ten visitors who come 40 times would bring
    /// the victim 12.8 MB, and ann's words must not queue behind this.
    /// </summary>
    [Fact]
    public void Friends_hear_each_other_at_once_however_many_others_come_and_go_with_large_properties()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var victim = meeting.Player("victim", new LineQuality { Delay = 100 });
        victim.JoinRoom("ROOM");
        Until(() => victim.InRoom);
        var (from, to) = (Diary.Of(ann, 8), Diary.Of(victim, 8));
        var arrived = 0;
        victim.PlayerArrived += _ => arrived++;
        var join = new PacketWriter().Byte((byte)RoomRequest.JoinRoom).Text("ROOM").Text("").UInt(1).Text("look").Value(new byte[32_000]).Written.ToArray();
        var some = Strangers("visitor", 10);
        for (var visit = 0; visit < 40; visit++)
        {
            foreach (var one in some) one.Send(join);
            For(0.1);
            foreach (var one in some) one.Send(new PacketWriter().Byte((byte)RoomRequest.LeaveRoom).Bool(false).Written);
            from.View.Call(To.Others, from.Note, $"{visit}");
            For(0.1);
            // Allows a lag of a few words: at visit 20, when 21 have been said, at least 11 must
            // have arrived.
            Assert.True(to.Lines.Count > visit - 10, $"After {visit} words he has heard {to.Lines.Count}.");
        }
        Until(() => to.Lines.Count == 40 && victim.Room!.PlayerCount == 2, 2);
        // Makes sure that there really was a crowd: of up to 400 arrivals the victim must have
        // noticed more than 100.
        Assert.True(arrived > 100);

        // They all stay. The victim first hears who they are, then what friends say, and last how they look.
        some = Strangers("guest", 18);
        foreach (var one in some) one.Send(join);
        For(0.3);
        from.View.Call(To.Others, from.Note, "hello");
        Until(() => to.Lines.Count == 41, 1.5);
        Assert.Equal(20, victim.Room!.PlayerCount);
        Until(() => victim.Room.Players.Count(static player => player.Properties.Get<byte[]>("look")?.Length == 32_000) == some.Length, 5);

        Stranger[] Strangers(string name, int count)
        {
            // Each has a name of his own, so that limits for one player don't hold back the crowd.
            Stranger[] strangers = [.. Enumerable.Range(0, count).Select(i => new Stranger(meeting.Service.Port, meeting.Service.Admit($"{name} {i}")))];
            Until(() => strangers.All(static one => one.IsIn));
            return strangers;
        }
    }

    /// <summary>
    /// A thousand names are asked for, 999 times ann and then bob. Ann's mode is a list and not a
    /// number, so it is answered with null; bob's is 4. The answers stand in the order of the
    /// names, which is why the first and the last are checked.
    /// </summary>
    [Fact]
    public void A_question_for_many_players_is_answered_at_once_however_large_a_rooms_mode_is()
    {
        var (ann, bob, asker) = (meeting.Player("ann"), meeting.Player("bob"), meeting.Player("asker"));
        ann.CreateRoom("A", new(), new() { [KnownProperties.Mode] = new object?[100_000] });
        bob.CreateRoom("B", new(), new() { [KnownProperties.Mode] = 4 });
        Until(() => ann.InRoom && bob.InRoom);
        var before = GC.GetAllocatedBytesForCurrentThread();
        asker.FindPlayers([.. Enumerable.Repeat("ann", 999), "bob"]);
        Until(() => asker.FoundPlayers is not null);
        Assert.Equal((null, 4), (asker.FoundPlayers![0].Mode, asker.FoundPlayers[^1].Mode));
        // The service works on this thread too. Reading the whole list for each name would take some hundred times as much.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000_000);
    }

    /// <summary>
    /// Five wrong guesses, "0000" to "0004", are answered as wrong. The sixth try has the right
    /// password and is refused all the same, so that the answer doesn't tell a guesser that he has
    /// hit it.
    /// </summary>
    [Fact]
    public void A_password_may_be_mistyped_but_not_guessed()
    {
        var (ann, guesser, friend) = (meeting.Player("ann"), meeting.Player("guesser"), meeting.Player("friend"));
        ann.CreateRoom("ROOM", new(), new() { [KnownProperties.Password] = "0042" });
        Until(() => ann.InRoom);
        Assert.All(Enumerable.Range(0, 5), guess => Assert.Equal(JoinFailure.WrongPassword, Try(guesser, "ROOM", $"{guess:0000}")));
        Assert.Equal(JoinFailure.TooManyGuesses, Try(guesser, "ROOM", "0042"));
        // Only the guesser has to wait, and only for this room.
        Assert.Equal(JoinFailure.WrongPassword, Try(friend, "ROOM", "42"));
        Assert.Null(Try(friend, "ROOM", "0042"));
        ann.CreateRoom("OTHER", new(), new() { [KnownProperties.Password] = "0042" });
        Until(() => ann.Room?.Name == "OTHER");
        Assert.Null(Try(guesser, "OTHER", "0042"));

        // Returns null if the player got in. Result is read only once the answer is there, because
        // blocking on it would stop the frames that bring it.
        static JoinFailure? Try(RoomClient player, string room, string password)
        {
            var answer = player.JoinRoom(room, password);
            Until(() => answer.IsCompleted);
            return answer.Result.Failure;
        }
    }

    /// <summary>
    /// All lines run through the same BadLine, so to the service they come from one address. While
    /// the victim holds it, a newcomer from there may neither push him out nor get in; once he has
    /// left, the next one must be let in within 5 seconds.
    /// </summary>
    [Fact]
    public void A_connection_from_a_players_own_address_waits_until_he_has_left()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        var quality = Poor();
        using var line = new BadLine(new IPEndPoint(IPAddress.Loopback, meeting.Service.Port), quality);
        // At first the answer gets lost, and the victim has to knock again.
        quality.Deaf = true;
        // Disposed by hand further down, since his leaving is part of the test.
        var victim = new Stranger(line.Entrance.Port, meeting.Service.Admit("victim"));
        For(1.2);
        quality.Deaf = false;
        Until(() => victim.IsIn);

        using var stranger = new Stranger(line.Entrance.Port, "no pass");
        For(1.5);
        Assert.Equal((true, false), (victim.IsIn, stranger.IsIn));
        victim.Join("ROOM");
        Until(() => ann.InRoom && ann.Room!.PlayerCount == 2);

        victim.Dispose();
        Until(() => ann.Room!.PlayerCount == 1);
        using var next = new Stranger(line.Entrance.Port, meeting.Service.Admit("next"));
        Until(() => next.IsIn, 5);
    }

    /// <summary>
    /// The name of a voice channel stands in the room's properties, so bob knows it after a visit.
    /// He tries to give it to his own room, once when creating it and once afterwards. The service
    /// has to put a channel of its own there, so that bob hears that one and no longer ann's.
    /// </summary>
    [Fact]
    public void Nobody_listens_in_on_a_room_by_giving_his_own_the_same_channel()
    {
        var (ann, bob) = (meeting.Player("ann", Poor()), meeting.Player("bob"));
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        bob.JoinRoom("ROOM");
        Until(() => bob.InRoom);
        var channel = bob.Room!.Properties.Get(KnownProperties.Voice, "");
        // Both must really hear the channel first, or bob's not hearing it later would prove
        // nothing.
        Until(() => meeting.Service.Hears("ann", channel) && meeting.Service.Hears("bob", channel));

        bob.LeaveRoom();
        Until(() => bob.InLobby);
        bob.CreateRoom("TRAP", new(), new() { [KnownProperties.Voice] = channel });
        Until(() => bob.InRoom);
        bob.Room!.SetProperty(KnownProperties.Voice, channel);
        Until(() => bob.Room.Properties.Get(KnownProperties.Voice, "") is var own && own != channel && meeting.Service.Hears("bob", own));
        Assert.Equal((true, false), (meeting.Service.Hears("ann", channel), meeting.Service.Hears("bob", channel)));
    }

    /// <summary>
    /// The stranger leaves up to 4.5 MB of kept calls, 45 of 100,000 bytes. Ann's kept call of
    /// 100,000 characters must still reach bob, who is there, and also the late joiner, to whom it
    /// comes only if it was stored.
    /// </summary>
    [Fact]
    public void A_player_who_leaves_much_for_late_joiners_leaves_room_for_the_others()
    {
        using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
        Until(() => stranger.IsIn);
        stranger.Create("ROOM");
        var call = NoteCall(CallReach.AllKept, new byte[100_000], view: 9);
        for (var i = 0; i < 45; i++)
        {
            stranger.Send(call);
            For(0.1);
        }
        var diaries = new[] { "ann", "bob" }.Select(Come).ToArray();
        diaries[0].View.Call(To.AllKept, diaries[0].Note, new string('x', 100_000));
        Until(() => diaries[1].Lines.Count == 1);
        var late = Come("late");
        Until(() => late.Lines.Count == 1);

        Diary Come(string name)
        {
            var player = meeting.Player(name, Poor());
            // The diary must exist before the join, so that the kept calls find somebody to
            // receive them.
            var diary = Diary.Of(player, 7);
            player.JoinRoom("ROOM");
            Until(() => player.InRoom);
            return diary;
        }
    }

    /// <summary>
    /// Seven strangers leave 104, 52, 26, 13, 6, 3 and 1 calls, 205 in all with 20,000 characters
    /// each. Ann, who speaks last, must still find room for hers, while at least 50 of theirs stay.
    /// </summary>
    [Fact]
    public void Everybody_has_a_share_of_what_is_kept_for_late_joiners_however_many_came_before()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new RoomOptions { MaxPlayers = 12 }, []);
        Until(() => ann.InRoom);
        var call = NoteCall(CallReach.AllKept, new string('x', 20_000), view: 9);
        var strangers = new List<Stranger>();
        // Each takes half of what the others have left.
        for (var calls = 104; calls > 0; calls /= 2)
        {
            var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit($"stranger {calls}"));
            strangers.Add(stranger);
            Until(() => stranger.IsIn);
            stranger.Join("ROOM");
            for (var i = 0; i < calls; i++)
            {
                stranger.Send(call);
                For(0.01);
            }
            Assert.True(stranger.IsIn);
        }
        var diary = Diary.Of(ann, 7);
        diary.View.Call(To.AllKept, diary.Note, new string('y', 50_000));
        Assert.InRange(Late("late"), 50, 200);
        // Before a match all that leavers have said goes with them.
        foreach (var stranger in strangers) stranger.Dispose();
        // Only ann and the first late joiner are left.
        Until(() => ann.Room!.PlayerCount == 2);
        Assert.Equal(0, Late("later"));

        // How many of the strangers' calls have reached a late joiner when he hears Ann's.
        int Late(string name)
        {
            var player = meeting.Player(name);
            var (anns, others) = (Diary.Of(player, 7), Diary.Of(player, 9));
            player.JoinRoom("ROOM");
            Until(() => anns.Lines.Count == 1);
            return others.Lines.Count;
        }
    }

    /// <summary>
    /// The stranger hands ann every id that is his to give, and the service must not let this use
    /// up the room's table of owners for ann and bob. Both then hand something over, and each must
    /// own what he was given within 5 seconds.
    /// </summary>
    [Fact]
    public void A_player_who_hands_over_all_that_he_could_own_does_not_keep_others_from_handing_over()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var balls = players.Select(player => Diary.Of(player, 7)).ToArray();
        var bobsThing = players[1].ReserveViewId();
        var things = players.Select(player => Diary.Of(player, bobsThing)).ToArray();
        using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit("stranger"));
        Until(() => stranger.IsIn);
        stranger.Join("ROOM");
        Until(() => players[0].Room!.PlayerCount == 3);
        // The stranger is player 3, and hands each of his ids to player 1.
        for (var i = 0; i < ViewIds.PerPlayer; i++)
        {
            stranger.Send(new PacketWriter().Byte((byte)RoomRequest.SetOwner).Int(3 * ViewIds.PerPlayer + i).Int(1).Written);
            if (i % 50 == 0) For(0.05);
        }
        stranger.Send(NoteCall(CallReach.Others, "end"));
        Until(() => balls[0].Lines.Contains("end"));
        // Some of his transfers must have been accepted, or the rest of the test would check
        // nothing.
        Assert.True(players[0].Room!.Owners.Count > 0);

        balls[0].View.HandOver(players[0].Room!.Players[1]);
        things[1].View.HandOver(players[1].Room!.Players[0]);
        Until(() => balls[1].IsMine && things[0].IsMine, 5);
    }

    /// <summary>
    /// Own counts only from the owner at the time of the call. Ann's kept call must outlast her
    /// handing over, and bob's must count once the object is his. His earlier try is refused and
    /// not kept either, so the late joiner gets two lines.
    /// </summary>
    [Fact]
    public void Late_joiners_get_the_kept_calls_of_an_owner_who_has_handed_over()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        diaries[0].View.HandOver(players[0].LocalPlayer);
        diaries[0].View.Call(To.AllKept, diaries[0].Own, "by ann");
        Until(() => diaries[1].Lines.Count == 1);
        diaries[1].View.Call(To.AllKept, diaries[1].Own, "by a thief");
        diaries[1].View.Call(To.Others, diaries[1].Note, "end");
        Until(() => diaries[0].Lines.Contains("end"));
        diaries[0].View.HandOver(players[0].Room!.Players[1]);
        Until(() => diaries[1].IsMine);
        diaries[1].View.Call(To.AllKept, diaries[1].Own, "by bob");

        var late = meeting.Player("late");
        var copy = Diary.Of(late, 7);
        late.JoinRoom("ROOM");
        Until(() => copy.Lines.Count == 2);
        Assert.Equal(["owned by ann", "owned by bob"], copy.Lines);
    }

    /// <summary>
    /// Some 4000 calls of a little over 100 characters are kept, and a newcomer has to get them
    /// without a gap and in order. Ann's own diary serves as the model, because a call to all is
    /// carried out in her game too.
    /// </summary>
    [Fact]
    public void A_room_full_of_calls_and_a_long_list_reach_newcomers_whole()
    {
        var ann = meeting.Player("ann");
        ann.CreateRoom("ROOM", new(), []);
        Until(() => ann.InRoom);
        var diary = Diary.Of(ann, 7);
        for (var i = 0; i < 4000; i++)
        {
            diary.View.Call(To.AllKept, diary.Note, $"{i} {new string('x', 100)}");
            // Spreads the calls over about 5 seconds, so that ann herself is not thrown out for a
            // flood.
            if (i % 40 == 0) For(0.05);
        }
        var late = meeting.Player("late");
        var copy = Diary.Of(late, 7);
        late.JoinRoom("ROOM");
        Until(() => copy.Lines.Count == 4000);
        Assert.Equal(diary.Lines, copy.Lines);
    }

    /// <summary>
    /// Ann leaves 20 rooms in turn, each time with the right to return. Only the last seat may be
    /// held: "ROOM 18" has ended when she left the next room, and "ROOM 19" still lets her in. A
    /// room that holds nothing but such a seat stays out of the list until she is back.
    /// </summary>
    [Fact]
    public void A_player_leaves_one_held_seat_behind_and_no_empty_rooms_in_the_list()
    {
        var (ann, viewer) = (meeting.Player("ann"), meeting.Player("viewer"));
        for (var i = 0; i < 20; i++)
        {
            Until(() => ann.InLobby);
            ann.CreateRoom($"ROOM {i}", new RoomOptions { PlayerLifetime = 600_000 }, []);
            Until(() => ann.InRoom);
            ann.LeaveRoom(mayReturn: true);
        }
        Until(() => ann.InLobby);
        For(0.5);
        Assert.Empty(viewer.Rooms);
        var answers = new List<JoinFailure>();
        viewer.JoinFailed += (code, _) => answers.Add(code);
        viewer.JoinRoom("ROOM 18");
        Until(() => answers.Count == 1);
        ann.JoinRoom("ROOM 19");
        Until(() => ann.InRoom && viewer.Rooms.Count == 1);
    }

    /// <summary>
    /// Two rooms ask to show 90,000 bytes each in the list. The list must still arrive, with "mode"
    /// but without the long "map", and each region sees only its own rooms. Then two strangers send
    /// packets with thousands of keys; each must be thrown out while ann and bob go on talking.
    /// </summary>
    [Fact]
    public void A_room_with_long_properties_blocks_no_list_and_a_table_of_too_many_keys_blocks_no_room()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        for (var i = 0; i < 2; i++)
        {
            var heavy = meeting.Player($"heavy {i}");
            heavy.CreateRoom($"HEAVY {i}", new(), new() { ["map"] = new byte[90_000], ["mode"] = i }, "map", "mode");
            Until(() => heavy.InRoom);
        }
        var (near, far) = (meeting.Player("near"), meeting.Player("far", region: "us"));
        Until(() => near.Rooms.Count == 3);
        Assert.Equal(new PropertyTable { ["mode"] = 1 }, near.Rooms.Single(room => room.Name == "HEAVY 1").Properties);
        var host = meeting.Player("host", region: "us");
        host.CreateRoom("FAR", new(), []);
        Until(() => far.Rooms.Count == 1);

        var listing = new PacketWriter().Byte((byte)RoomRequest.CreateRoom).Text("KEYS");
        new RoomOptions().Write(listing);
        // The count comes before the keys, 20,000 names in hexadecimal, all different. The other
        // packet sets 14,000 properties in the same manner.
        listing.UInt(20_000);
        for (var i = 0; i < 20_000; i++) listing.Text($"{i:x}");
        var writing = new PacketWriter().Byte((byte)RoomRequest.SetRoomProperties).UInt(14_000);
        for (var i = 0; i < 14_000; i++) writing.Text($"{i:x}").Value(true);
        foreach (var (name, attack) in new[] { ("lister", listing.UInt(0).UInt(0)), ("writer", writing) })
        {
            using var stranger = new Stranger(meeting.Service.Port, meeting.Service.Admit(name));
            Until(() => stranger.IsIn);
            stranger.Join("ROOM");
            stranger.Send(attack.Written);
            diaries[0].View.Call(To.Others, diaries[0].Note, name);
            // Bob has heard ann's word after the packet was sent, so the room still works, and its
            // sender is gone.
            Until(() => diaries[1].Lines.Contains(name) && !stranger.IsIn);
        }
        // Of the 14,000 properties none may have been stored: the room has only the one for its
        // voice channel.
        Assert.Equal([KnownProperties.Voice], players[1].Room!.Properties.Keys);
    }
}
