/*
 * Lets several clients play against one room service within this process and compares what each of
 * them sees. A new Meeting is made for each test, and its Dispose also fails the test if the
 * service logged an error. Requests travel only while frames pass, so a test acts, calls Until or
 * For, and then looks; what it checks without such a wait must have happened at once. Diaries with
 * the same view id are the players' copies of one shared object and write down what reaches each
 * copy. The tests share one main loop and therefore must not run side by side.
 */
using System.Runtime.CompilerServices;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using static Orvo.Tests.Online.Rooms.Meeting;

namespace Orvo.Tests.Online.Rooms;

/// <summary>What the players of a room share, and how they find it, leave it and return.</summary>
[Collection(nameof(MainLoop))]
public sealed class RoomTests : IDisposable
{
    private readonly Meeting meeting = new();

    public void Dispose() => meeting.Dispose();

    [Fact]
    public void The_lobby_lists_visible_rooms_with_their_listed_properties_and_no_passwords()
    {
        var (ann, bob, viewer) = (meeting.Player("ann"), meeting.Player("bob"), meeting.Player("viewer"));
        // She is in another region, so she counts among the players online but sees none of the
        // rooms made in this one.
        var elsewhere = meeting.Player("elsewhere", region: "us");
        ann.CreateRoom("OPEN", new RoomOptions { MaxPlayers = 3 }, new() { ["map"] = 4, ["pass"] = "s3cret", ["vc"] = "vc.ann.1234", ["fromSearch"] = true },
            "map", "pass", "vc");
        bob.CreateRoom("HIDDEN", new RoomOptions { IsVisible = false }, new() { ["mode"] = 3 });
        // While she sits in her own room, Ann hears of others.
        ann.FollowsLobby = true;
        Until(() => viewer.Rooms.Count == 1);

        var room = viewer.Rooms[0];
        Assert.Equal(("OPEN", 1, 3, true), (room.Name, room.PlayerCount, room.MaxPlayers, room.IsOpen));
        // Three properties were named for the list. The password shows only as a star, "vc" is
        // left out in spite of being named, and "fromSearch" is missing because it was not named.
        Assert.Equal(new PropertyTable { ["map"] = 4, ["pass"] = "*" }, room.Properties);

        ann.Room!.SetProperty("map", 5);
        Until(() => viewer.Rooms[0].Properties.Get<int>("map") == 5);
        bob.Room!.IsVisible = true;
        Until(() => viewer.Rooms.Count == 2 && ann.Rooms.Count == 2);
        // Ann was alone in her room, so it vanishes with her, and both lists keep only Bob's.
        ann.LeaveRoom();
        Until(() => viewer.Rooms.Count == 1 && ann.Rooms.Count == 1);
        // The four are Ann, Bob, the viewer and the one in the other region: the count spans
        // regions, though the lists do not.
        Until(() => ann.PlayersOnline == 4);
        Assert.Empty(elsewhere.Rooms);

        elsewhere.CreateRoom("FAR", new(), []);
        Until(() => elsewhere.InRoom);
        viewer.FindPlayers(["ann", "bob", "nobody", "elsewhere"]);
        Until(() => viewer.FoundPlayers is not null);
        // The 3 is the mode of Bob's room, given here though he did not name it for the list. The
        // player in the other region is online, but her room is not told.
        Assert.Equal([new("ann", true, ""), new("bob", true, "HIDDEN", 3), new("nobody", false, ""), new("elsewhere", true, "")], viewer.FoundPlayers!);

        // Whoever shows the list learns that it has ended with the connection.
        var shown = viewer.Rooms.Count;
        viewer.RoomListChanged += () => shown = viewer.Rooms.Count;
        viewer.Disconnect();
        Until(() => shown == 0);
    }

    [Fact]
    public void A_room_is_refused_with_its_reason()
    {
        var (ann, bob) = (meeting.Player("ann"), meeting.Player("bob"));
        // One list takes the reasons from all three events, so its order is the order of the
        // requests below.
        var answers = new List<JoinFailure>();
        bob.JoinFailed += (code, _) => answers.Add(code);
        bob.CreateFailed += (code, _) => answers.Add(code);
        bob.JoinAnyFailed += (code, _) => answers.Add(code);
        ann.CreateRoom("A", new RoomOptions { MaxPlayers = 1 }, new() { ["pass"] = "x" });
        Until(() => ann.InRoom);

        Ask(() => bob.JoinRoom("A"));
        // Zero means no limit: the next refusal is about the password and no longer about a full
        // room.
        ann.Room!.MaxPlayers = 0;
        // Without this pause Bob's request could overtake Ann's change and still meet the old
        // limit.
        For(0.1);
        // The star is what others see in place of the password. Writing it back must not make it
        // the password, so Bob is refused with it.
        ann.Room.SetProperties(new() { ["pass"] = "*", ["cc"] = "S" });
        Ask(() => bob.JoinRoom("A", "*"));
        Ask(() => bob.JoinAnyRoom());
        ann.Room.IsOpen = false;
        For(0.1);
        // The password is right this time, so the refusal can only be due to the closed room.
        Ask(() => bob.JoinRoom("A", "x"));
        Ask(() => bob.JoinRoom("B"));
        Ask(() => bob.CreateRoom("A", new(), []));

        Assert.Equal([JoinFailure.Full, JoinFailure.WrongPassword, JoinFailure.NoMatch, JoinFailure.Closed, JoinFailure.Gone, JoinFailure.NameTaken], answers);
        // The service sends this number.
        Assert.Equal(32765, (int)JoinFailure.Full);

        void Ask(Func<Task<JoinAnswer>> request)
        {
            var answer = request();
            // While one request is under way, another is refused on the spot: its result is there
            // without a single frame. It raises no event either, or the list of answers would grow
            // beyond six.
            Assert.Equal(JoinFailure.NotReady, bob.JoinRoom("A").Result.Failure);
            Until(() => answer.IsCompleted);
            Assert.Equal(answers[^1], answer.Result.Failure);
            Assert.True(bob.InLobby);
        }
    }

    /// <summary>
    /// Checks each kind of receiver, and whether the sender's own copy runs before a frame has
    /// passed or only when the call comes back from the service.
    /// </summary>
    [Fact]
    public void Calls_reach_whom_they_are_meant_for_and_the_sender_first()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        var bob = diaries[1];

        bob.View.Call(To.All, bob.Note, "all");
        // No frame has passed since the call, so the sender's copy ran within it.
        Assert.Equal(["all"], bob.Lines);
        bob.View.Call(To.Others, bob.Note, "others");
        bob.View.Call(To.Master, bob.Note, "master");
        bob.View.Call(players[1].Room!.Players[2], bob.Note, "cat");
        bob.View.Call(players[1].LocalPlayer, bob.Note, "me");
        Assert.Equal(["all", "me"], bob.Lines);
        bob.View.Call(To.All, bob.NoteNumbers, new[] { 1, 2 });
        bob.View.Call(To.AllInOrder, bob.Note, "in order");
        bob.View.Call(To.Others, bob.NotePlayers, players[1].LocalPlayer, players[1].Room!.Players.ToArray());
        // "In order" is still missing: such a call comes to its sender by way of the service too,
        // so that all get it in the same place among the others.
        Assert.Equal(["all", "me", "1+2"], bob.Lines);
        Until(() => bob.Lines.Count == 4 && diaries[0].Lines.Count == 6 && diaries[2].Lines.Count == 6);

        // A player sent as an argument becomes the receiver's own object for him, which is why Ann
        // reads herself as "me" and Cat reads Ann by her id.
        Assert.Equal(["all", "others", "master", "1+2", "in order", "bob of me+bob+cat"], diaries[0].Lines);
        Assert.Equal(["all", "others", "cat", "1+2", "in order", "bob of ann+bob+me"], diaries[2].Lines);
        var call = diaries[2].Calls[0];
        Assert.Equal(("bob", 2, false), (call.Sender.UserId, call.Sender.Number, call.FromMaster));
        // The time of sending is on the service's clock in seconds, so the receiver can compare it
        // with her own ServerTime.
        Assert.InRange(call.SentAt, players[2].ServerTime - 10, players[2].ServerTime);
    }

    [Fact]
    public void Only_marked_methods_run_with_arguments_of_their_types_and_the_masters_only_for_him()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var (ann, bob) = (Diary.Of(players[0], 7), Diary.Of(players[1], 7));

        // None of the next six calls may run at Ann's: the names are of methods that are not
        // marked, the arguments fit no "Note", or the caller is not the master. Calls by name
        // leave Bob's game unchecked, so it is the receiver who drops them.
        bob.View.Call(To.Others, "Secret");
        bob.View.Call(To.Others, "Note", 5);
        bob.View.Call(To.Others, "Note", [null]);
        bob.View.Call(To.Others, "Note", "too", "many");
        bob.View.Call(To.Others, "Destroy");
        bob.View.Call(To.Others, bob.Decide, "by bob");
        ann.View.Call(To.All, ann.Decide, "by ann");
        // Bob's calls arrive in the order he made them, so once this one is there, the six before
        // it have been dealt with.
        bob.View.Call(To.Others, bob.Note, "end");
        Until(() => ann.Lines.Contains("end") && bob.Lines.Count > 0);

        Assert.Equal(["decided by ann", "end"], ann.Lines);
        Assert.Equal(["decided by ann"], bob.Lines);
        // Given the method itself instead of a name, the sender's game can see that it is not
        // marked and throws at once.
        Assert.Throws<ArgumentException>(() => bob.View.Call(To.All, bob.Secret));
    }

    [Fact]
    public void Late_joiners_get_the_kept_calls_in_order_after_the_join_notice_and_a_pause_holds_them()
    {
        var ann = meeting.Room(new(), "ann", "bob")[0];
        var first = Diary.Of(ann, 7);
        var gone = Diary.Of(ann, 8);
        // Decide accepts only the master's calls. That matters below, when Ann hands over the role
        // before the newcomers have run them.
        for (var i = 0; i < 50; i++) first.View.Call(To.AllKept, first.Decide, i.ToString());
        gone.View.Call(To.AllKept, gone.Decide, "forgotten");
        // Forgetting by view takes away the kept calls of object 8 alone; the fifty of object 7
        // stay.
        ann.ForgetCallsOf(gone.View);

        var late = meeting.Player("late");
        // The pause is set in the join event itself. That it holds back all fifty calls shows that
        // the event comes before the first of them.
        late.RoomJoined += () => late.Paused = true;
        late.JoinRoom("ROOM");
        Until(() => late.InRoom);
        For(0.2);
        // The copy is made only now. The calls that wait find it once the pause ends, so a game
        // may load its scene in between.
        var copy = Diary.Of(late, 7);
        Assert.Empty(copy.Lines);
        ann.SetMaster(ann.Room!.Players[1]);
        late.Paused = false;
        Until(() => copy.Lines.Count == 50);
        Assert.Equal(Enumerable.Range(0, 50).Select(i => $"decided {i}"), copy.Lines);
        Until(() => late.Room!.Master!.UserId == "bob");

        // The calls still count as the master's, though somebody else is master now.
        var later = meeting.Player("later");
        var other = Diary.Of(later, 7);
        later.JoinRoom("ROOM");
        Until(() => other.Lines.Count == 50);
        // Forgetting by player clears all that Ann left behind, whatever object it was for, so the
        // last newcomer gets nothing.
        ann.ForgetCallsOf(ann.LocalPlayer);
        For(0.1);
        var last = meeting.Player("last");
        var none = Diary.Of(last, 7);
        last.JoinRoom("ROOM");
        Until(() => last.InRoom);
        For(0.2);
        Assert.Empty(none.Lines);
    }

    [Fact]
    public void A_player_who_joins_while_somebody_speaks_hears_him_once()
    {
        var ann = meeting.Room(new(), "ann")[0];
        var (bob, cat) = (meeting.Player("bob"), meeting.Player("cat"));
        cat.JoinRoom("ROOM");
        Until(() => cat.InRoom);
        // Bob has his copy before he joins, so that a call which reaches him early is written down
        // too.
        var (from, to) = (Diary.Of(cat, 8), Diary.Of(bob, 8));
        bob.JoinRoom("ROOM");
        // The service handles Bob's joining and Cat's call in one round.
        from.View.Call(To.AllKept, from.Note, "hello");
        Until(() => bob.InRoom && ann.Room!.PlayerCount == 3);
        // This second call marks the end: when it is there, a second "hello" would have come
        // before it.
        from.View.Call(To.AllKept, from.Note, "bob");
        Until(() => to.Lines.Contains("bob"));
        Assert.Equal(["hello", "bob"], to.Lines);
    }

    [Fact]
    public void Tables_are_the_same_for_all_however_many_write_at_once()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var told = new List<string>();
        players[2].RoomPropertiesChanged += changes => told.AddRange(changes.Keys);
        for (var i = 0; i < 200; i++)
        {
            foreach (var player in players)
            {
                // The value tells who wrote it and when: player 2 in round 17 writes 2017. No two
                // writes are the same, so equal tables at the end mean that one write won
                // everywhere.
                player.Room!.SetProperty(Goal, Mark(player.LocalPlayer.Number * 1000 + i));
                // The writer sees his own value at once, even while older writes of others are
                // still on their way to him.
                Assert.Equal(player.LocalPlayer.Number * 1000 + i, Marked(player));
            }
            // A few frames pass only in every twentieth round, so that many writes pile up and
            // cross the answers to earlier ones.
            if (i % 20 == 0) For(0.01);
        }
        players[0].Room!.Find(2)!.SetProperty("score", 5);
        // Written straight into the table, this stays in Bob's own game; only SetProperty and
        // SetProperties send. Ann must not see it below.
        players[1].LocalPlayer.Properties["GameEnded"] = true;
        players[0].Room!.SetProperty("pass", "x");
        players[1].Room!.SetProperties(players[1].Room!.Properties);
        // Bob asks for another room while he is in this one. The wait below needs him here still,
        // so the request must neither take him away nor stop his next write.
        players[1].JoinRoom("NOWHERE");
        players[1].LocalPlayer.SetProperty("asked", "on the way out");
        players[0].Room!.SetProperty("gone", 1);
        // Setting null removes the key itself, so ContainsKey must be false for all, and not just
        // the value empty.
        players[0].Room!.SetProperty("gone", null);
        Until(() => players.All(player => player.Room!.Properties.Get<string>("pass") == "*" && player.Room.Find(2)!.Properties.ContainsKey("asked")
            && player.Room.Find(2)!.Properties.Get<int>("score") == 5));

        Assert.Single(players.Select(Marked).Distinct());
        Assert.All(players, player => Assert.False(player.Room!.Properties.ContainsKey("gone")));
        Assert.False(players[0].Room!.Find(2)!.Properties.ContainsKey("GameEnded"));
        Assert.Contains(Goal, told);
    }

    [Fact]
    public void When_many_change_one_value_at_once_no_change_is_lost()
    {
        var players = meeting.Room(new RoomOptions { PlayerLifetime = 30_000 }, "ann", "bob", "cat");
        var told = new List<string>();
        players[2].RoomPropertiesChanged += changes => told.AddRange(changes.Keys);

        // Each change is given as a function of the old value, because another player's change may
        // come first. The function must build on what it is handed, which is null for the first
        // result.
        var records = players.Select(player => player.Room!.Change<BestTime[]>("records", old => [.. old ?? [], new(player.LocalPlayer.UserId)])).ToList();
        // The master and bob himself.
        var points = players.Take(2).SelectMany(player => Enumerable.Range(0, 20).Select(_ => player.Room!.Players[1].Change<int>("score", goals => goals + 1)))
            .ToList();
        // Two players with twenty changes each make the 40 that is checked below, counted on the
        // same player's score.
        Until(() => records.Concat(points).All(change => change.IsCompleted));
        Assert.All(records.Concat(points), change => Assert.True(change.Result));
        Until(() => players.All(player => player.Room!.Players[1].Properties.Get<int>("score") == 40
            && player.Room.Properties.Get<BestTime[]>("records")?.Length == 3));
        // The order of the three results is open, but it has to be the same in all games.
        Assert.Single(players.Select(player => string.Join<BestTime>(' ', player.Room!.Properties.Get<BestTime[]>("records"))).Distinct());
        Assert.Contains("records", told);

        // Only one gets the place; the others are shown who has it.
        var places = players.Select(player => player.Room!.SetProperties(new() { ["place"] = Mark(player.LocalPlayer.Number) }, expected: new() { ["place"] = null }))
            .ToList();
        Until(() => places.All(place => place.IsCompleted));
        // All three asked before a frame passed, each on condition that the place was still empty.
        // The service lets one through; the others get false and see the winner's number.
        var winner = players[places.FindIndex(place => place.Result)];
        Assert.Single(places, place => place.Result);
        Assert.All(players, player => Assert.Equal(winner.LocalPlayer.Number, Read(player.Room!.Properties.Get<BestTime[]>("place"))));
    }

    [Fact]
    public void A_change_that_was_asked_for_before_a_drop_counts_once_and_its_answer_comes()
    {
        var line = new LineQuality();
        var ann = meeting.Player("ann", line);
        ann.CreateRoom("ROOM", new RoomOptions { PlayerLifetime = 30_000 }, []);
        Until(() => ann.InRoom);
        var bob = meeting.Player("bob");
        bob.JoinRoom("ROOM");
        Until(() => bob.InRoom);

        // From here Ann's messages still go out, but she hears nothing: her first change counts,
        // and only its answer is missing.
        line.Deaf = true;
        var heard = ann.Room!.Change<BestTime[]>(Goal, static mark => Mark(Read(mark) + 1));
        Until(() => Marked(bob) == 1);
        bob.Room!.SetProperty(Goal, Mark(10));
        // Now nothing leaves Ann's game either, so the second change cannot have counted before
        // her return.
        line.Cut = true;
        var lost = ann.Room.Change<BestTime[]>(Goal, static mark => Mark(Read(mark) + 1));
        Until(() => !ann.IsConnected, 12);
        line.Deaf = line.Cut = false;
        Assert.True(ann.ReconnectAndRejoin());
        // The first change made 0 into 1, Bob then wrote 10, and the second change makes 11 of it.
        // If the first were repeated on her return, it would be 12; if the second used the value
        // Ann knew, Bob's 10 would be lost.
        Until(() => heard.IsCompleted && lost.IsCompleted && Marked(bob) == 11);
        Assert.All([heard, lost], change => Assert.True(change.Result));
        Assert.Equal(11, Marked(ann));
    }

    [Fact]
    public void Sending_the_whole_table_back_undoes_nobodys_change()
    {
        var players = meeting.Room(new(), "ann", "bob");
        players[0].Room!.SetProperties(new() { ["map"] = 1, ["places"] = new[] { 1, 2 }, [Goal] = Mark(0) });
        Until(() => players[1].Room!.Properties.ContainsKey("map"));
        // While he is paused, Bob's table keeps the old map and places, so what he sends back is
        // out of date in both.
        players[1].Paused = true;
        players[0].Room!.SetProperties(new() { ["map"] = 2, ["places"] = new[] { 3, 4 } });
        For(0.1);
        players[1].Room!.Properties[Goal] = Mark(5);
        // Only the goal differs from what Bob was last told. The rest goes unchanged and must not
        // count as a change of his, or the map would fall back from 2 to 1.
        players[1].Room!.SetProperties(players[1].Room!.Properties);
        players[1].Paused = false;
        Until(() => players.All(player => Marked(player) == 5 && player.Room!.Properties.Get<int>("map") == 2));
        Assert.All(players, player => Assert.Equal([3, 4], player.Room!.Properties.Get<int[]>("places")));
    }

    [Fact]
    public void Two_players_who_come_back_at_once_both_see_that_two_are_online()
    {
        RoomClient[] players = [meeting.Player("ann"), meeting.Player("bob")];
        Until(() => players.All(player => player.PlayersOnline == 2));
        foreach (var player in players) player.Disconnect();
        foreach (var player in players)
        {
            player.Connect("eu", "orvo", "1", "");
            Until(() => player.InLobby);
        }
        // Five seconds are the limit here. Ann is back first, when she may be alone, so she has to
        // be told again when Bob follows.
        Until(() => players.All(player => player.PlayersOnline == 2), 5);
    }

    [Fact]
    public void A_player_who_stays_long_in_a_room_keeps_nothing_of_those_who_left()
    {
        var players = meeting.Room(new(), "ann", "bob");
        // Only a weak reference to Bob's first player object is kept, so that the test does not
        // hold it alive itself.
        var first = Meet();
        for (var visit = 0; visit < 40; visit++)
        {
            players[1].LeaveRoom();
            Until(() => players[1].InLobby);
            players[1].JoinRoom("ROOM");
            Until(() => players[1].InRoom);
        }
        // Bob began as number 2, and gets the next number with each of his 40 returns.
        Until(() => players[0].Room!.Players is [_, { Number: 42 }]);
        // After a full collection the object lives only if Ann's client still refers to it
        // somewhere.
        GC.Collect();
        Assert.False(first.IsAlive);

        // Without inlining, the strong reference ends with this method's frame and cannot linger
        // in the test's own.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Meet() => new(players[0].Room!.Players[1]);
    }

    [Fact]
    public void A_dropped_player_keeps_his_seat_and_what_he_sent_meanwhile_arrives_after_his_return()
    {
        var line = new LineQuality();
        var ann = meeting.Player("ann", line);
        ann.CreateRoom("ROOM", new RoomOptions { PlayerLifetime = 30_000, MaxPlayers = 2 }, []);
        Until(() => ann.InRoom);
        var bob = meeting.Player("bob");
        bob.JoinRoom("ROOM");
        Until(() => bob.InRoom && ann.Room!.PlayerCount == 2);
        var (annsDiary, bobsDiary) = (Diary.Of(ann, 7), Diary.Of(bob, 7));
        ann.LocalPlayer.SetProperty("score", 1);
        ann.LocalPlayer.Properties["GameEnded"] = true;
        // This object is kept over the drop on purpose: the checks after the return read it again,
        // so Ann must come back as the same player and not as a new one.
        var seenByBob = bob.Room!.Players[0];
        DisconnectCause? cause = null;
        ann.Disconnected += why => cause = why;
        // While her seat is kept, a dropped player is inactive but has not left, so this event
        // must not come.
        bob.PlayerLeft += _ => Assert.Fail("The room waits for her.");

        // Three calls follow in three states: one arrives without Ann learning of it, one is sent
        // into a dead line, and one is made after the drop. Each has to reach Bob exactly once.
        line.Deaf = true;
        annsDiary.View.Call(To.AllKept, annsDiary.Note, "heard, but she is not told");
        Until(() => bobsDiary.Lines.Count == 1);
        line.Cut = true;
        annsDiary.View.Call(To.AllKept, annsDiary.Note, "before the drop is noticed");
        Until(() => cause is not null && seenByBob.IsInactive, 12);
        Assert.Equal(DisconnectCause.ClientTimeout, cause);
        Assert.True(bob.LocalPlayer.IsMaster);
        annsDiary.View.Call(To.AllKept, annsDiary.Note, "while away");
        ann.LocalPlayer.SetProperty("score", 2);
        // Her own copy has run all three at once, connection or not.
        Assert.Equal(3, annsDiary.Lines.Count);
        bobsDiary.View.Call(To.AllKept, bobsDiary.Note, "from bob");

        line.Cut = line.Deaf = false;
        Assert.True(ann.ReconnectAndRejoin());
        // A return is already under way, so a second one is refused.
        Assert.False(ann.ReconnectAndRejoin());
        Until(() => ann.InRoom && bobsDiary.Lines.Count == 4 && seenByBob.Properties.Get<int>("score") == 2);
        // Ann has her old number again, but Bob remains master: the role does not go back with the
        // seat.
        Assert.Equal((1, false, false), (ann.LocalPlayer.Number, ann.LocalPlayer.IsMaster, seenByBob.IsInactive));
        Assert.Equal(["heard, but she is not told", "from bob", "before the drop is noticed", "while away"], bobsDiary.Lines);
        Until(() => annsDiary.Lines.Contains("from bob"));
        // Her three lines and Bob's one make four, so none of her own calls came back to her a
        // second time.
        Assert.Equal(4, annsDiary.Lines.Count);
        Assert.Equal(2, ann.LocalPlayer.Properties.Get<int>("score"));
        // What she wrote only into her own table is still there after the return, and still
        // unknown to Bob.
        Assert.True(ann.LocalPlayer.Properties.Get<bool>("GameEnded"));
        Assert.False(seenByBob.Properties.ContainsKey("GameEnded"));
    }

    [Fact]
    public void A_player_who_comes_back_is_told_what_he_missed_and_nothing_twice()
    {
        var players = meeting.Room(new RoomOptions { PlayerLifetime = 30_000 }, "ann", "bob", "cat");
        var (ann, bob, cat) = (players[0], players[1], players[2]);
        var diaries = players.Select(player => Diary.Of(player, 7)).ToArray();
        diaries[1].View.Call(To.AllKept, diaries[1].Note, "before");
        var car = Diary.Of(cat, cat.ReserveViewId());
        var copy = Diary.Of(ann, car.View.Id);
        Until(() => diaries[0].Lines.Count == 1);
        var told = new List<string>();
        ann.MasterChanged += master => told.Add($"master {master.UserId}");
        ann.PlayerArrived += player => told.Add($"+{player.UserId}");
        ann.PlayerLeft += player => told.Add($"-{player.UserId}");
        ann.RoomPropertiesChanged += changes => told.AddRange(changes.Keys);
        ann.PlayerPropertiesChanged += (player, changes) => told.Add($"{player.UserId} {string.Join(' ', changes.Keys)}");

        ann.Disconnect();
        Until(() => bob.LocalPlayer.IsMaster);
        // Ann is away when Cat's car is destroyed and Cat leaves. On her return she must lose her
        // copy of it, though its owner is no longer in the room.
        cat.DestroyObjectsOf(cat.LocalPlayer);
        cat.LeaveRoom();
        Until(() => bob.Room!.PlayerCount == 2);
        var dan = meeting.Player("dan");
        dan.JoinRoom("ROOM");
        bob.Room!.SetProperty("cc", "SA");
        bob.LocalPlayer.SetProperty("score", 3);
        diaries[1].View.Call(To.AllKept, diaries[1].Note, "meanwhile");
        Until(() => dan.InRoom);
        Assert.True(ann.ReconnectAndRejoin());
        // "Before" stood in her diary already, so a count of two means that only the call she
        // missed was sent.
        Until(() => diaries[0].Lines.Count == 2);

        // The news is told as the difference between then and now, not as it happened: "cc" was
        // written before the score but is told last.
        Assert.Equal(["master bob", "-cat", "bob score", "+dan", "cc"], told);
        Assert.Equal(["before", "meanwhile"], diaries[0].Lines);
        Assert.True(copy.IsDestroyed);
    }

    [Fact]
    public void Only_a_player_who_moves_among_others_has_driven_with_them()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var alone = meeting.Player("cat");
        alone.CreateRoom("SOLO", new(), []);
        Until(() => alone.InRoom);
        var passed = 0;
        // Bob's car always sends the same state: it stands.
        foreach (var player in (RoomClient[])[.. players, alone])
            Diary.Of(player, player.ReserveViewId()).Made = () => BitConverter.GetBytes(player == players[1] ? 7 : ++passed);
        // States have to flow for a while before the service is asked who moved. Ann's and Cat's
        // change each time, but Cat is alone in her room.
        For(1);
        (string[] Present, string[] Driving)? told = null;
        // Only the first report is kept, as later ones may follow while the test still looks.
        meeting.Service.Attended = (present, driving) => told ??= (present, driving);
        Until(() => told is not null);
        Assert.Equal(["ann", "bob", "cat"], told!.Value.Present.Order());
        Assert.Equal(["ann"], told.Value.Driving);
    }

    [Fact]
    public void When_the_master_leaves_the_next_one_is_in_place_to_tidy_up()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var annsCar = players[0].ReserveViewId();
        var annsTree = players[0].ReserveViewId();
        // Both ids were reserved by Ann, so she owns the car and the tree, and each player has a
        // copy of both.
        var cars = players.Select(player => Diary.Of(player, annsCar)).ToArray();
        var trees = players.Select(player => Diary.Of(player, annsTree)).ToArray();
        // Cat rides along in Ann's car.
        var cat = Diary.Of(players[2], players[2].ReserveViewId());
        cat.Transform.SetParent(cars[2].Transform);
        var told = new List<string>();
        players[1].MasterChanged += master =>
        {
            // The count is part of the check: Ann must be out of the list already when the new
            // master is named.
            told.Add($"master of {players[1].Room!.PlayerCount}");
            // The tree is handed over here, before PlayerLeft destroys what Ann owns. In the other
            // order it would go down with the car.
            trees[1].View.HandOver(master);
        };
        players[1].PlayerLeft += player =>
        {
            told.Add($"left {players[1].LocalPlayer.IsMaster}");
            players[1].DestroyObjectsOf(player);
        };
        players[0].LeaveRoom();
        Until(() => cars[1].IsDestroyed && cars[2].IsDestroyed);

        // The new master comes first, so that whoever handles the leaving already knows that it is
        // his task to tidy up.
        Assert.Equal(["master of 2", "left True"], told);
        // Cat's object hung below the car in the scene but belongs to her, so it must outlive it.
        Assert.False(cat.IsDestroyed);
        Assert.True(trees[1].IsMine);
        Assert.Equal("bob", trees[2].Owner!.UserId);
    }

    [Fact]
    public void A_seat_is_given_up_when_its_time_is_over()
    {
        var players = meeting.Room(new RoomOptions { PlayerLifetime = 1000 }, "ann", "bob", "cat");
        RoomPlayer? left = null;
        players[1].PlayerLeft += player => left = player;
        // She leaves by herself but keeps her seat, so at first she is only inactive and the role
        // of master moves on.
        players[0].LeaveRoom(mayReturn: true);
        Until(() => players[1].Room!.Players[0].IsInactive && players[1].LocalPlayer.IsMaster);
        Assert.Null(left);
        Until(() => left is not null);
        Assert.Equal(("ann", 2), (left!.UserId, players[1].Room!.PlayerCount));
        players[0].JoinRoom("ROOM");
        Until(() => players[0].InRoom);
        // Numbers 1 to 3 were given out and her seat has expired, so she is a new player with the
        // next number.
        Assert.Equal(4, players[0].LocalPlayer.Number);
    }

    [Fact]
    public void The_master_looks_after_what_nobody_owns_and_objects_go_with_their_player()
    {
        var players = meeting.Room(new(), "ann", "bob", "cat");
        var car = players[1].ReserveViewId();
        var copies = players.Select(player => Diary.Of(player, car)).ToArray();
        // So low an id is that of a thing on the map, which nobody owns.
        var scene = players.Select(player => Diary.Of(player, 3)).ToArray();
        // The id was reserved by Bob, and that alone makes the object his in all games.
        Assert.Equal([false, true, false], copies.Select(copy => copy.IsMine));
        Assert.Equal([true, false, false], scene.Select(copy => copy.IsMine));

        copies[1].View.HandOver(players[1].Room!.Players[2]);
        Until(() => copies[2].IsMine && !copies[1].IsMine && copies[0].Owner!.UserId == "cat");
        players[2].LeaveRoom();
        Until(() => copies[0].IsMine);
        // With Cat gone, the master looks after the car, yet Cat stays its owner. IsMine therefore
        // tells who is in charge, not who owns.
        Assert.Equal("cat", copies[0].Owner!.UserId);
        players[0].SetMaster(players[0].Room!.Players[1]);
        Until(() => copies[1].IsMine && scene[1].IsMine && !scene[0].IsMine);
        // Bob names Cat through the owner that Ann's copy still remembers, as Cat is no longer in
        // the list of players. Being master, he may destroy her things.
        players[1].DestroyObjectsOf(copies[0].Owner!);
        Until(() => copies[1].IsDestroyed && copies[0].IsDestroyed);
        Assert.False(scene[0].IsDestroyed);
    }

    [Fact]
    public void Each_component_reads_its_own_state_even_when_another_sends_none()
    {
        var players = meeting.Room(new(), "ann", "bob");
        var car = players[0].ReserveViewId();
        var copies = players.Select(player => Diary.Of(player, car)).ToArray();
        // Each object now has two diaries behind one view, whose states travel together and must
        // be told apart by the receiver.
        var seconds = copies.Select(copy => copy.Object.Add<Diary>()).ToArray();
        var tick = 0;
        // An empty state means that there is nothing to send: tick 1 gives a state, tick 2 none,
        // and so on.
        copies[0].Made = () => ++tick % 2 == 0 ? [] : BitConverter.GetBytes(1);
        seconds[0].Made = () => BitConverter.GetBytes(2);
        Until(() => copies[1].States.Count > 3);

        // If the missing state let the next one move up, a 2 would turn up here.
        Assert.All(copies[1].States, state => Assert.Equal(1, state));
        Assert.All(seconds[1].States, state => Assert.Equal(2, state));
        // The second component sends each time and the first only every other time, so the counts
        // must differ. The owner's own copy reads nothing.
        Assert.True(seconds[1].States.Count > copies[1].States.Count);
        Assert.Empty(copies[0].States);
    }

    [Fact]
    public void Offline_a_room_is_there_at_once_and_works_alone()
    {
        var player = meeting.Player("ann");
        player.Offline = true;
        var notices = new List<string>();
        player.RoomCreated += () => notices.Add("created");
        player.RoomJoined += () => notices.Add("joined");
        player.CreateRoom("TRAINING", new RoomOptions { MaxPlayers = 1 }, new() { ["mode"] = 8 });

        // No frame has passed since CreateRoom, so both events were raised within it, in the same
        // order as online.
        Assert.Equal(["created", "joined"], notices);
        Assert.True(player is { InRoom: true, IsReady: true } && player.LocalPlayer.IsMaster);
        Assert.Equal(8, player.Room!.Properties.Get<int>("mode"));
        var diary = Diary.Of(player, player.ReserveViewId());
        diary.View.Call(To.AllKept, diary.Note, "kept");
        diary.View.Call(To.AllInOrder, diary.Note, "in order");
        // With nobody to go round to, even a call "in order" runs at once.
        Assert.Equal(["kept", "in order"], diary.Lines);
        Assert.True(diary.IsMine);

        player.Offline = false;
        // Going online again ends the room that existed only here and leaves the client
        // disconnected, so it has to connect anew.
        Assert.Equal((ClientState.Disconnected, null), (player.State, player.Room));
        player.Connect("eu", "orvo", "1", "ANN");
        Until(() => player.InLobby);
    }
}
