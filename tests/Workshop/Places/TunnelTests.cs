/*
 * Cuts the line of one player in a running match, lets things happen on both sides, mends the line
 * and checks that scores agree and that the judges have no doubts. Three clients share the room:
 * the player on RoomClient.Current, and the leader and the mate as rivals with clients of their
 * own. StartGhosts opens the ghost game with the leader as master, and the tests then deal out
 * teams and tasks through room properties. Return is for a player who has to rejoin the room after
 * the cut.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Games;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Honest players who drive on without a line, so that they and the others hear of each other only later. What they did counts.</summary>
public sealed class TunnelTests : RoomGame
{
    private readonly LineQuality line = new(), matesLine = new();
    private readonly Rival leader, mate;

    /// <summary>
    /// Only the mate and the player get a line that can be cut; the leader stays connected
    /// throughout and serves as the witness.
    /// </summary>
    public TunnelTests()
    {
        (leader, mate) = (new Rival(Enter("leader", new RoomClient())), new Rival(Enter("mate", new RoomClient { Line = matesLine })));
        RoomClient.Current.Line = line;
        Enter("player", RoomClient.Current);
    }

    private static GameMode Match => GameManager.Instance!.currentGameMode;

    public override void Dispose()
    {
        // RoomClient.Current is shared beyond this test, so it must not keep this test's line.
        RoomClient.Current.Line = null;
        leader.Dispose();
        mate.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(5, false), InlineData(12, false), InlineData(12, true)]
    public void The_tasks_that_a_ghost_does_without_a_line_count_for_all(double seconds, bool isOverMeanwhile)
    {
        var (game, room) = (StartGhosts(), leader.Client.Room!);
        Vector3[] cameras = [.. ((GhostDesign)game.Design).Cameras.Select(static place => (Vector3)place.position)];
        // Task 0 and the camera nearest to it, so that the ghost has a short way between the two.
        int[] tasks = [0, .. Enumerable.Range(1, cameras.Length - 1).OrderBy(other => Vector3.Distance(cameras[0], cameras[other])).Take(1)];
        // The mate alone is blue, and so the ghost; all others are red.
        foreach (var player in room.Players) player.SetTeam(player.Number == mate.Client.LocalPlayer.Number ? RoomTeam.blue : RoomTeam.red);
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = tasks });
        mate.MoveCar(cameras[0] + 30 * Vector3.UnitX);
        Play(9);

        // The cut lasts as long as the parameter says: half a second here, two equal parts in the
        // loop, and half a second after it. For 12 that is 0.5 + 5.5 + 5.5 + 0.5.
        matesLine.Cut = true;
        Play(0.5);
        // Another ghost has been there too.
        room.SetProperty("ghostTasks", (int[])[]);
        foreach (var task in tasks)
        {
            Play((seconds - 1) / 2);
            mate.MoveCar(cameras[task]);
            mate.Client.LocalPlayer.AddScore(1);
            mate.SayOf(game, To.AllKept, "CompleteTask", task);
        }
        if (isOverMeanwhile)
        {
            // The match ends while the mate's end data is still held up, so the results must take
            // in his score afterwards.
            mate.Say(To.AllKept, "SyncEndData", new PropertyTable { ["score"] = tasks.Length });
            Match.EndGame();
        }
        Play(0.5);
        Return(mate.Client, matesLine);
        var seen = RoomClient.Current.Room!.Find(mate.Client.LocalPlayer.Number)!;
        // What he said without a line is sent again by the real clock, whatever the game's own says.
        Until(() => game.GetScore(seen) == tasks.Length);
        // Two more seconds, in which a report that is counted twice or doubted late would show.
        Play(2);
        Assert.Equal((tasks.Length, 0), (game.GetScore(seen), Match.Judges.Doubts));
        if (isOverMeanwhile) Assert.Equal(tasks.Length, Match.EndPlayers.Single(row => row.player == seen).endData.Get<int>("score"));
    }

    /// <summary>The ghost was caught where the others saw him last, hears of it when he is back, and sets out anew far away.</summary>
    [Theory]
    [InlineData(3), InlineData(5)]
    public void A_ghost_who_was_caught_without_a_line_was_caught_for_all(double seconds)
    {
        var game = StartGhosts();
        foreach (var player in leader.Client.Room!.Players) player.SetTeam(player.Number == mate.Client.LocalPlayer.Number ? RoomTeam.blue : RoomTeam.red);
        leader.Client.Room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        // Taken before the cut: this is where the others go on seeing the mate.
        var place = mate.Car!.Position;
        leader.MoveCar(place + 8 * Vector3.UnitX);
        Play(9);

        matesLine.Cut = true;
        // With the half second further down, the line is cut for the whole of the given time; the
        // catch comes half a second before it is mended.
        Play(seconds - 0.5);
        // The hunter drives on.
        var caughtAt = leader.Client.ServerTime;
        leader.Client.LocalPlayer.AddScore(1);
        leader.MoveCar(place + 20 * Vector3.UnitX);
        // The ghost gets 25 units further for each second of the cut, 75 for 3 and 125 for 5, so
        // he is far from where he was caught.
        mate.MoveCar(place - 25 * (float)seconds * Vector3.UnitX);
        Play(0.5);
        matesLine.Cut = false;
        Play(0.3);
        mate.Client.LocalPlayer.SetProperty("Health", 2);
        // The hit is told late but carries the time of the catch, which the judges have to accept
        // although the two cars are apart by now.
        mate.SayOf(game, To.Others, "TellHit", mate.Player(leader.Client.LocalPlayer), caughtAt);
        mate.MoveCar(place + 500 * Vector3.UnitZ);
        Play(2);
        // The leader gave himself the point during the cut; the late report must neither add a
        // second one nor raise a doubt.
        Assert.Equal((1, 0), (game.GetScore(RoomClient.Current.Room!.Find(leader.Client.LocalPlayer.Number)!), Match.Judges.Doubts));
    }

    [Fact]
    public void A_ghost_who_is_the_master_does_each_task_once_and_leaves_the_count_to_the_next_master()
    {
        // The numbers of tasks begin with the city's four cameras.
        const int FirstZone = 4;
        var (game, player) = (StartGhosts(), RoomClient.Current);
        // StartGhosts has made the leader the master, so it is he who hands the role on.
        leader.Client.SetMaster(leader.Player(player.LocalPlayer));
        Until(() => player.LocalPlayer.IsMaster);
        foreach (var other in player.Room!.Players) other.SetTeam(other.IsLocal ? RoomTeam.blue : RoomTeam.red);
        player.Room.SetProperties(new PropertyTable { ["CompletedTasks"] = 3, ["ghostTasks"] = (int[])[FirstZone] });
        Play(1);
        var heard = 0;
        leader.Client.Run(() =>
        {
            // With the game's view id, this listener on the leader's client hears each
            // CompleteTask that is sent to the game.
            var ears = new SceneObject("Ears").Add<NetworkView>().Object.Add<Ears>();
            (ears.Heard, ears.View.Id) = (() => heard++, game.View.Id);
        });

        line.Cut = true;
        var car = MatchCarSpawner.Instance!.PlayerCarController!.RigidBody;
        // Zone 0 is task 4, as the four cameras take the numbers 0 to 3.
        car.Place((Vector3)((GhostDesign)game.Design).Zones[0].position + 0.4f * Vector3.UnitY, car.Rotation);
        Until(() => player.LocalPlayer.GetScore() == 1);
        // The others choose a new master once the player has gone silent; only then can the count
        // have another owner.
        Until(() => leader.Client.Room!.Master != leader.Player(player.LocalPlayer));
        Play(5);
        // Five seconds in the zone have brought one point and not more, and nobody has heard of it
        // yet.
        Assert.Equal((1, 0), (player.LocalPlayer.GetScore(), heard));
        // The new master's count has moved on to 7. The returning player last knew a lower one and
        // must not write it over this.
        leader.Client.Room!.SetProperty("CompletedTasks", 7);
        Return(player, line);
        Until(() => heard == 1);
        Play(1);
        Assert.Equal((7, 1), (leader.Client.Room!.Properties.Get<int>("CompletedTasks"), player.LocalPlayer.GetScore()));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_pickup_that_the_player_took_counts_also_for_another_who_took_it_before_he_could_hear_of_that(bool isOwnLine)
    {
        const int Slot = 3;
        Begin(GameType.Crown, Maps.ArenaStadium, "", leader, mate);
        var place = GameMode.GetGameModeData().boostersParent!.Children[Slot].Position + 0.6f * Vector3.UnitY;
        mate.MoveCar(place);
        leader.Say(To.All, "SpawnBooster", Slot, Booster.BoosterType.Untouchable, false);
        Play(9);
        var cut = isOwnLine ? line : matesLine;
        cut.Cut = true;
        // The player takes the pickup by a direct call. Whichever line is cut, the mate cannot
        // hear of it before he takes the same one.
        Match.localPlayerCar!.OnLocalPlayerPickUpBooster(Slot, Booster.BoosterType.Untouchable, 0);
        Play(5);
        mate.SayOfOwnCar(To.Others, "PickUpBooster", Slot, Booster.BoosterType.Untouchable, 0);
        cut.Cut = false;
        Until(() => mate.Car!.UntouchableTime > 0);
        Assert.Equal(0, Match.Judges.Doubts);
    }

    private BaseMiniGame StartGhosts()
    {
        Begin(GameType.Event, Maps.Tokyo, "ghostHunters", leader, mate);
        // Only needed when the role fell to someone else on entering.
        if (!leader.Client.LocalPlayer.IsMaster) RoomClient.Current.SetMaster(RoomClient.Current.Room!.Find(leader.Client.LocalPlayer.Number)!);
        Until(() => leader.Client.LocalPlayer.IsMaster);
        return ((EventMode)Match).Game;
    }

    /// <summary>Mends a player's line, and brings him back into the room.</summary>
    private static void Return(RoomClient client, LineQuality line)
    {
        line.Cut = false;
        Until(() =>
        {
            // Asked again at each check until the client is heard, since one attempt may fail. The
            // line has to be mended first.
            client.ReconnectAndRejoin();
            return client.IsHeard;
        });
    }

    private sealed class Ears : NetworkComponent
    {
        public Action Heard { get; set; } = null!;

        /// <summary>
        /// The method's name must stay the same as the one the game calls, or nothing is counted.
        /// </summary>
        [Remote]
        private void CompleteTask(int point) => Heard();
    }
}
