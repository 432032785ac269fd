/*
 * Checks that a player's own game believes what it has seen and not what others claim about
 * scores, goals, tasks or the end. RoomClient.Current is that player, and his view is read through
 * Match. The leader, whom Start makes master of the room, and the cheat send properties and
 * messages through clients of their own. A test starts a game, lets them make their claims, runs
 * time with Play or Until, and then looks at state, scores, ranks and outcome. Match belongs to
 * the running game, so it can be read only after a start, and a small PlayTime brings the end by
 * time.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games;
using Orvo.Game.Games.Balls;
using Orvo.Game.Games.Castles;
using Orvo.Game.Games.Football;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What others claim in mini games, beside somebody who really plays, over a bad line.</summary>
public sealed class MiniGameAttackTests : RoomGame
{
    /// <summary>
    /// Far above Little, so that a claim which was believed falls out of the allowed range.
    /// </summary>
    private const int Much = 999_900;

    /// <summary>The most that a game gives for having been there.</summary>
    private const int Little = 5000;

    /// <summary>
    /// Not every map has this game, so most tests search the settings for the first map that does.
    /// </summary>
    private const string Ghosts = "ghostHunters";

    private readonly Rival leader, cheat;

    public MiniGameAttackTests()
    {
        (leader, cheat) = (new Rival(Enter("leader", new RoomClient())), new Rival(Enter("cheat", new RoomClient())));
        // The player comes in last. Who is master is settled only in Start.
        Enter("player", RoomClient.Current);
    }

    /// <summary>
    /// Makes one case for each game on each map of the settings, so a game that is added there is
    /// tested without a change here.
    /// </summary>
    public static TheoryData<Maps, string> Games => [.. EventActivitiesConfig.Instance.miniGames.SelectMany(static map => map.Value.Keys.Select(game => (map.Key, game)))];

    private static EventMode Match => (EventMode)GameManager.Instance!.currentGameMode;

    public override void Dispose()
    {
        leader.Dispose();
        cheat.Dispose();
        base.Dispose();
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void A_player_who_does_nothing_has_reached_nothing_whatever_he_claims(Maps map, string name)
    {
        Start(map, name);
        var (game, claims) = (Match.Game, new PropertyTable { ["time"] = 1f });
        // Claims to have all that any game counts by: in some the least wins, in others the most. "hotDog" has one bit for each step.
        foreach (var key in (string[])["score", "hotDog", "ZombieModeScore", "ZombiesTastes", "PlayersInfected", "zombieModeScore", "brownedBalls", "completedSteps",
            "validIngredients", "goals", "sandBoxLevel"]) claims[key] = key == "hotDog" ? 31 : Much;
        foreach (var key in (string[])["lapFinish", "progress"]) claims[key] = 0.5f;
        cheat.TellWay(5000);
        // The same claims go out as properties of the player here and as his end data below, so
        // neither way may lead to a result.
        cheat.Client.LocalPlayer.SetProperties(claims);
        cheat.SayOf(game, To.AllKept, "TellFinish", 0.5f);
        cheat.Say(To.AllKept, "SyncEndData", claims);
        // Nor is the game over because its master would like to end it now.
        leader.Client.Room!.SetProperty("verdict", 0);
        Play(0.5);
        Assert.Equal(GameState.Started, Match.gameState);
        Assert.Empty(Match.EndPlayers);
        Assert.InRange(game.GetScore(Cheat), 0, Little);

        // Lets the time run out, so that the result which the game keeps for the cheat is looked
        // at as well, and not only his score during play.
        Match.PlayTime = 1;
        Until(() => Match.EndPlayers.Count == 2);
        Assert.InRange(game.GetRank(Match.EndPlayers.First(row => row.player == Cheat).endData), 0, Little);
    }

    [Fact]
    public void A_player_who_still_loads_the_map_when_the_others_set_out_does_not_believe_every_claim()
    {
        Gather(GameType.Event, Maps.ArenaStadium, "brownBall", leader, cheat);
        RoomClient.Current.Paused = true;
        leader.Say(To.AllKept, "PlayersConnected");
        // The others set out during these 13 seconds, while the player has not even begun to load.
        Play(13);
        Scenes.Load(nameof(Maps.ArenaStadium));
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        cheat.BringCar(new Vector3(8, 0.6f, 20));
        Until(static () => Match is { gameState: GameState.Started, gameTime: > 0.5f });
        // Claimed only after the game runs for the player, so he hears it as news and not as part
        // of what he finds on coming in.
        cheat.Client.LocalPlayer.SetProperty("score", Much);
        Play(1);
        // A few points may be granted to somebody whose beginning was not seen, but nothing near
        // 999,900.
        Assert.InRange(Match.Game.GetScore(Cheat), 0, 50);
    }

    [Fact]
    public void Laps_count_only_for_those_who_have_driven_them()
    {
        Start(Maps.ArenaStadium, "assembleCocktail2");
        // With the player as master, an order of laps in the room would not be the leader's word,
        // and the claimed laps must not bring one about.
        leader.Client.SetMaster(leader.Player(RoomClient.Current.LocalPlayer));
        Until(static () => RoomClient.Current.LocalPlayer.IsMaster);
        cheat.Client.LocalPlayer.SetProperty("lapEnds", (double[])[1, 2, 3]);
        Play(0.5);
        // A missing list counts as an empty one.
        Assert.Empty(RoomClient.Current.Room!.Properties.Get<int[]>("lapOrder0") ?? []);
    }

    [Fact]
    public void Balls_lie_where_the_master_says_and_count_for_those_who_run_them_down()
    {
        using var honest = new Rival(Enter("honest", new RoomClient { Line = PoorLine }));
        Start(Maps.ArenaStadium, "brownBall", honest);
        var (game, player) = (Match.Game, RoomClient.Current.Room!.Find(honest.Client.LocalPlayer.Number)!);
        var points = ((BallsDesign)game.Design).Balls;
        // Picks the eight balls that lie farthest from the cheat, so that he cannot have touched
        // any of them from where he stands. They are named by their index among the points, as the
        // messages need it.
        byte[] far = [.. Enumerable.Range(0, points.Count).OrderByDescending(point => Vector3.Distance(points[point], cheat.Car!.Position)).Take(8).Select(static point => (byte)point)];
        leader.SayOf(game, To.AllKept, "SpawnBalls", far, new byte[far.Length]);
        Until(() => Balls().Length == far.Length);

        // In the master's game somebody has kicked this ball away.
        var (kicked, there) = (Balls().MinBy(ball => Vector3.Distance(ball.Transform.Position, points[far[0]]))!, points[far[0]] * 0.2f + Vector3.UnitY);
        // Moves the first ball to a fifth of its distance from the middle of the map and 1 m up.
        // The honest player has to fetch it there and not at its old point.
        leader.SayOf(game, To.Others, "TellBalls", far[..1], (Vector3[])[there], (Vector3[])[Vector3.Zero]);
        Until(() => Vector3.Distance(kicked.Transform.Position, there) < 3);

        // The cheat claims all eight without moving, so his score must stay 0 and no ball may
        // vanish.
        foreach (var point in far) cheat.SayOf(game, To.Others, "CollectBall", (int)point);
        Play(1);
        Assert.Equal((0, far.Length), (game.GetScore(Cheat), Balls().Length));

        // As fast as a car drives.
        const float Step = 4;
        // Steps of 4 m every 0.1 seconds make 40 m/s. The place is kept from ball to ball, so the
        // car never leaps.
        var place = honest.Car!.Position;
        for (var i = 0; i < far.Length; i++)
        {
            var ball = i == 0 ? there : points[far[i]];
            // The last step lands exactly on the ball, which ends the loop: 10 m are driven as 4,
            // 4 and 2. A full step each time would pass the ball and never equal it.
            for (; place != ball; Play(0.1)) honest.MoveCar(place = Vector3.Distance(place, ball) < Step ? ball : place + Step * Vector3.Normalize(ball - place));
            honest.Client.LocalPlayer.AddScore(2);
            honest.SayOf(game, To.Others, "CollectBall", (int)far[i]);
        }
        // Two points for each of the eight balls make 16, and they must arrive in spite of the
        // poor line.
        Until(() => Balls().Length == 0 && game.GetScore(player) == 2 * far.Length);
        // All balls that the cheat has claimed count as one doubt.
        Assert.Equal(1, Match.Judges.Doubts);

        // Leaves out destroyed balls, so the length is the number of those that still lie there.
        static Ball[] Balls() => [.. Scenes.All<Ball>().Where(static ball => !ball.IsDestroyed)];
    }

    [Fact]
    public void Ghosts_win_when_their_work_was_seen_and_not_when_the_master_says_so()
    {
        Start(EventActivitiesConfig.Instance.miniGames.First(static map => map.Value.ContainsKey(Ghosts)).Key, Ghosts);
        // The leader can only act on players as his own client knows them, so the player is looked
        // up there.
        var (player, room) = (leader.Player(RoomClient.Current.LocalPlayer), leader.Client.Room!);
        // Red is the side of the hunters and blue that of the ghosts, so the player hunts alone.
        foreach (var other in room.Players) other.SetTeam(other == player ? RoomTeam.red : RoomTeam.blue);
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        Play(0.5);
        // With 0, the verdict is that the ghosts have won.
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 1000, ["verdict"] = 0 });
        // Nor can the master turn the only hunter into a ghost.
        player.SetTeam(RoomTeam.blue);
        Play(1);
        Assert.Equal(GameState.Started, Match.gameState);

        // No work of the ghosts was seen, so the hunters win when time is up. The player shares in
        // that, which shows that he was still counted as a hunter.
        Match.PlayTime = 1;
        Until(static () => Match.gameState == GameState.Ended);
        Assert.Equal(LocalizationService.Instance.GetTextByKey("huntersWin"), Match.Game.Outcome.Text);
        Assert.True(Match.Game.GetEndData(RoomClient.Current.LocalPlayer).Get<bool>("hasWon"));
    }

    [Fact]
    public void A_ghost_that_leaps_from_task_to_task_has_done_none_of_them()
    {
        Start(Maps.Tokyo, Ghosts);
        var (player, room, cameras) = (leader.Player(RoomClient.Current.LocalPlayer), leader.Client.Room!, ((GhostDesign)Match.Game.Design).Cameras);
        foreach (var other in room.Players) other.SetTeam(other == player ? RoomTeam.red : RoomTeam.blue);
        // All know their sides, and have seen where he set out.
        room.SetProperty("ghostTasks", (int[])[0]);
        Play(1);
        for (var done = 0; done < EventActivitiesConfig.Instance.ghostHuntersConfig.GhostTasksToWin; done++)
        {
            // Starts again from the first camera when there are fewer cameras than tasks to win:
            // with 3 cameras the tasks are 0, 1, 2, 0 and so on.
            var task = done % cameras.Count;
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = done, ["ghostTasks"] = (int[])[task] });
            // The car is at the right place for each task but gets there in one leap, and only
            // that is wrong with the claim.
            cheat.MoveCar(cameras[task].position);
            Play(2);
            cheat.SayOf(Match.Game, To.All, "CompleteTask", task);
            cheat.Client.LocalPlayer.AddScore(1);
        }
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 1000, ["verdict"] = 0 });
        Play(1);
        // The cheat has added a point for each task, yet none of them may count.
        Assert.Equal((GameState.Started, 0), (Match.gameState, Match.Game.GetScore(Cheat)));
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void No_game_is_over_because_its_master_says_so_nor_when_he_gives_his_role_away(Maps map, string name)
    {
        Start(map, name);
        var (game, room) = (Match.Game, leader.Client.Room!);
        // Everybody on one side leaves the other side empty, which must not end a game either.
        foreach (var other in room.Players) other.SetTeam(RoomTeam.red);
        // Claims for all that any game counts by, dated long ago or as high as it gets.
        var now = leader.Client.ServerTime;
        // The time 100 seconds ago in milliseconds, as text: 250.5 becomes "150500". The invariant
        // culture keeps the text the same on any computer.
        var before = ((long)((now - 100) * 1000)).ToString(CultureInfo.InvariantCulture);
        room.SetProperties(new PropertyTable
        {
            ["CompletedTasks"] = 1000,
            ["ghostTasks"] = (int[])[0],
            ["football"] = (double[])[9, 0, 2, now - 10, 0],
            ["castles"] = (double[])[99, 0, 0, 0, 0, 0],
            ["HideTimer"] = before,
            ["HideTimer_time"] = 1f,
            ["GameTimer"] = before,
            ["GameTimer_time"] = 1f,
            ["firstCameIn"] = now - 100,
        });
        leader.SayOf(game, To.AllKept, "SpawnBalls", (byte[])[0], (byte[])[0]);
        // One ball was laid and now none is kept, so it looks as if all had been collected.
        leader.SayOf(game, To.Others, "KeepBalls", Array.Empty<byte>());
        // Tries both verdicts, as one of them might be refused merely because it names the wrong
        // side.
        foreach (var verdict in (int[])[0, 1])
        {
            room.SetProperty("verdict", verdict);
            Play(1.5);
            Assert.Equal(GameState.Started, Match.gameState);
        }
        // Now the player's own client is master and finds all these claims in the room. It must
        // not end the game because of them.
        leader.Client.SetMaster(leader.Player(RoomClient.Current.LocalPlayer));
        Until(static () => RoomClient.Current.LocalPlayer.IsMaster);
        Play(1);
        Assert.Equal(GameState.Started, Match.gameState);

        // Nor has anybody won it when the time is up.
        Match.PlayTime = 1;
        Until(() => Match.EndPlayers.Count > 0);
        // Takes the rank of all players and not just of the leader, since the claims above were
        // made for everybody.
        Assert.All(RoomClient.Current.Room!.Players, player => Assert.InRange(game.GetRank(game.GetEndData(player)), 0, Little));
    }

    [Theory]
    [InlineData(true, false), InlineData(false, false), InlineData(false, true)]
    public void Ghosts_win_when_all_hunters_have_left_and_hunters_when_all_ghosts_were_caught(bool haveLeft, bool isOnlyClaimed)
    {
        Start(EventActivitiesConfig.Instance.miniGames.First(static map => map.Value.ContainsKey(Ghosts)).Key, Ghosts);
        var (player, room) = (leader.Player(RoomClient.Current.LocalPlayer), leader.Client.Room!);
        // If the hunters are to leave, the cheat is the only one, and the player is a ghost.
        // Otherwise the player hunts and both rivals are ghosts. So he is on the winning side in
        // both cases that end.
        var hunter = haveLeft ? room.Find(cheat.Client.LocalPlayer.Number)! : player;
        foreach (var other in room.Players) other.SetTeam(other == hunter ? RoomTeam.red : RoomTeam.blue);
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        Play(0.5);
        if (haveLeft)
        {
            cheat.Client.LeaveRoom();
            Until(static () => RoomClient.Current.Room!.PlayerCount == 2);
        }
        else
        {
            // Brings the ghosts to the hunter's car, where a hit can be believed.
            foreach (var ghost in (Rival[])[leader, cheat]) ghost.MoveCar(Match.localPlayerCar!.Position);
            // Each ghost is hit three times with 5 seconds before each hit. When it is only
            // claimed, the loop does not run at all.
            for (var life = 0; life < 3 && !isOnlyClaimed; life++)
            {
                Play(5);
                foreach (var ghost in (Rival[])[leader, cheat])
                    ghost.SayOf(Match.Game, To.Others, "TellHit", ghost.Player(RoomClient.Current.LocalPlayer), ghost.Client.ServerTime);
            }
            // A ghost who says that he has no life left, but was not caught, is still a ghost.
            foreach (var ghost in (Rival[])[leader, cheat]) ghost.Client.LocalPlayer.SetProperty("Health", 0);
        }
        // Verdict 0 is for the ghosts and 1 for the hunters. The master tells the right one, but
        // it holds only if the player has seen the reason for it.
        room.SetProperty("verdict", haveLeft ? 0 : 1);
        Play(1);
        Assert.Equal(isOnlyClaimed ? GameState.Started : GameState.Ended, Match.gameState);
        if (!isOnlyClaimed) Assert.True(Match.Game.GetEndData(RoomClient.Current.LocalPlayer).Get<bool>("hasWon"));
    }

    [Theory]
    [InlineData(true, GameState.Ended), InlineData(false, GameState.Started)]
    public void A_castle_is_as_high_as_the_sand_that_was_brought_there(bool isBrought, GameState then)
    {
        Start(Maps.Beach, "sandyCastle");
        // Writes a new game only if the player cannot read one yet. Write returns true, so the
        // waiting ends at once.
        Until(() => SandGame.Read(RoomClient.Current.Room) is not null || Write(SandGame.New));
        var (design, rules) = ((CastleDesign)Match.Game.Design, EventActivitiesConfig.Instance.sandyCastleMiniGameConfig);
        var builder = cheat.Client.LocalPlayer.Number;
        // Each round takes one load and builds with it, so a full castle needs as many rounds as
        // it has levels.
        for (var load = 0; load < rules.MaxSandBoxLevel; load++)
        {
            var game = SandGame.Read(leader.Client.Room)!;
            // The only difference between the cases: without this the car never goes to the heap,
            // though the room says that sand was taken.
            if (isBrought) cheat.MoveCar(design.Heaps[game.Heap]);
            // Gives the player time to see the car at the heap before the load is written.
            Play(1);
            Write(game.Take(builder, rules, design.Heaps.Count)!);
            Play(0.5);
            cheat.MoveCar(design.Castles[0].position);
            Play(1);
            // Reads the game again, because the copy from before does not have the load that was
            // just taken.
            Write(SandGame.Read(leader.Client.Room)!.Build(builder, 0)!);
            Play(0.5);
        }
        leader.Client.Room!.SetProperty("verdict", 1);
        Play(1);
        Assert.Equal(then, Match.gameState);
        // Sand that was brought counts in full, as both bounds are then the same. Sand that was
        // never fetched may give one level at most.
        Assert.InRange(Match.Game.GetScore(Cheat), isBrought ? rules.MaxSandBoxLevel : 0, isBrought ? rules.MaxSandBoxLevel : 1);

        bool Write(SandGame game)
        {
            game.Write(leader.Client.Room!);
            return true;
        }
    }

    [Fact]
    public void A_goal_counts_where_the_ball_was_seen_near_it()
    {
        Start(Maps.Stadium, "beachFootball");
        var (room, goals, ball) = (leader.Client.Room!, ((FootballDesign)Match.Game.Design).Goals, Scenes.First<SharedBody>()!);
        var match = new FootballGameModel(0, 0, FootballPeriod.Regular, leader.Client.ServerTime, 180);
        match.Write(room);
        Play(0.5);
        (match = match.Goal(0, leader.Client.ServerTime, pause: 7)).Write(room);
        Play(0.5);
        AssertOutcome("footballDraw");

        // Puts the ball 2 m above the first goal and leaves a second for the player to see it
        // there.
        leader.SayOf(ball, To.Others, "Lie", goals[0].position + 2 * Vector3.UnitY, Quaternion.Identity);
        Play(1);
        // The room now says 1 to 1, which would be a draw. Blue wins only because the player has
        // left out the first goal and counts the second.
        match.Goal(1, leader.Client.ServerTime, pause: 7).Write(room);
        Play(0.5);
        AssertOutcome("blueWins");

        static void AssertOutcome(string key) => Assert.Equal(LocalizationService.Instance.GetTextByKey(key), Match.Game.Outcome.Text);
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void No_game_goes_on_for_ever_because_its_master_does_not_end_it(Maps map, string name)
    {
        Start(map, name);
        leader.Client.Room!.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        // The game should last 15 seconds. The 50 below leave time for a prolonged draw, and
        // nobody writes a verdict.
        Match.PlayTime = 15;
        Play(50);
        Assert.Equal(GameState.Ended, Match.gameState);
    }

    [Theory]
    [InlineData("says nothing")]
    [InlineData("puts it off")]
    [InlineData("puts it off again and again")]
    [InlineData("has no time left")]
    [InlineData("writes nonsense")]
    [InlineData("leaves it to another")]
    public void Football_is_kicked_off_and_comes_to_its_end_even_when_its_master(string deed)
    {
        const float Whole = 40;
        Start(Maps.Stadium, "beachFootball");
        Match.PlayTime = Whole;
        // Counts the seconds in which the player may not drive although time is left.
        var held = 0;
        for (var second = 0; Match.gameState == GameState.Started; second++)
        {
            // A draw goes on a little.
            Assert.InRange(second, 0, 110);
            // Also keeps the loop from running for ever: 40 seconds are planned, and after 110 the
            // test fails.
            if (deed == "leaves it to another" && second == 15) leader.Client.SetMaster(leader.Player(RoomClient.Current.LocalPlayer));
            // A master who puts it off again and again moves the kick-off before it comes: at
            // second 0 it is set to 5, and at second 4 to 9. The deeds without a line of their own
            // give null.
            var now = leader.Client.ServerTime;
            (double Since, float Left)? told = deed switch
            {
                "puts it off" => (now + 1000, Whole),
                "puts it off again and again" => (now + 5, Whole),
                "has no time left" => (now + Whole - 5, 5),
                "writes nonsense" => (now, float.NaN),
                _ => null,
            };
            // Null does not match the pattern, so a silent master writes nothing. The others
            // repeat their claim every fourth second.
            if (told is var (since, left) && second % 4 == 0) new FootballGameModel(0, 0, FootballPeriod.Regular, since, left).Write(leader.Client.Room!);
            Play(1);
            if (!Match.localPlayerCar!.Controller.canControl && Match.Game.SecondsLeft > 0) held++;
        }
        // Whatever the master does, he can hold the cars for 15 seconds in all.
        Assert.InRange(held, 0, 15);
        Assert.Equal(LocalizationService.Instance.GetTextByKey("footballDraw"), Match.Game.Outcome.Text);
    }

    // A busy computer is silent while it loads the map, and the room may have made another player its master meanwhile.
    private void Start(Maps map, string game, params Rival[] others)
    {
        Begin(GameType.Event, map, game, [leader, cheat, .. others]);
        // The player's client makes the change, so it names the leader as that client knows him.
        // The wait below is for the leader's client to hear of it, since the tests go on to write
        // as master.
        if (!leader.Client.LocalPlayer.IsMaster) RoomClient.Current.SetMaster(RoomClient.Current.Room!.Find(leader.Client.LocalPlayer.Number)!);
        Until(() => leader.Client.LocalPlayer.IsMaster);
    }

    /// <summary>
    /// The cheat as the player's client knows him, which is what the player's game asks for. It can
    /// be used only while the cheat is in the room.
    /// </summary>
    private RoomPlayer Cheat => RoomClient.Current.Room!.Find(cheat.Client.LocalPlayer.Number)!;
}
