/*
 * Plays whole mini games with three simulated rivals beside the player's real client, and breaks
 * the player's view at the moments that decide the result. Start gathers everybody, makes the
 * leader master and notes where the cars stand. The rivals then write room properties, send calls
 * and move with Drive, while Play lets time pass. Set switches the hitches, which hang on two
 * shared line objects and the player's Paused flag, and a hitch lasts until Set is called again.
 * The checks read the result from the player's own game, so a hitch has to end before them.
 */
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

/// <summary>
/// Mini games among honest players, who now and then do not see each other for a moment: a line or a game hangs, but never so long that the room misses
/// anybody. All of them must still see the same result.
/// </summary>
public sealed class BrokenSightTests : RoomGame
{
    /// <summary>
    /// The leader and the mate share othersLine, so one Cut silences both at once. The third rival
    /// has neither object and is touched by none of the hitches.
    /// </summary>
    private readonly LineQuality line = new() { Delay = 100, Jitter = 100 }, othersLine = new() { Delay = 50 };
    private readonly Rival leader, mate, third;
    /// <summary>
    /// Where each rival's car was last put. Start fills it and every MoveCar must update it,
    /// because Drive steps on from here and would throw for a rival without an entry.
    /// </summary>
    private readonly Dictionary<Rival, Vector3> places = [];

    public BrokenSightTests()
    {
        (leader, mate) = (new Rival(Enter("leader", new RoomClient { Line = othersLine })), new Rival(Enter("mate", new RoomClient { Line = othersLine })));
        third = new Rival(Enter("third", new RoomClient()));
        RoomClient.Current.Line = line;
        Enter("player", RoomClient.Current);
    }

    /// <summary>What breaks the sight: the player's line, his game, or the line of the leader and the mate.</summary>
    public enum Hitch { None, Line, Game, OthersLine }

    /// <summary>
    /// Asked anew at each use, since the mode belongs to the running match. A missing mode passes
    /// the cast as null, which a pattern test then rejects.
    /// </summary>
    private static EventMode Match => (EventMode)GameManager.Instance!.currentGameMode;

    public override void Dispose()
    {
        RoomClient.Current.Line = null;
        leader.Dispose();
        mate.Dispose();
        third.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(Hitch.Line), InlineData(Hitch.Game), InlineData(Hitch.OthersLine)]
    public void A_goal_counts_even_for_a_player_who_could_not_see_it(Hitch hitch)
    {
        Start(Maps.Stadium, "beachFootball");
        var (room, goals, ball) = (leader.Client.Room!, ((FootballDesign)Match.Game.Design).Goals, Scenes.First<SharedBody>()!);
        var match = new FootballGameModel(0, 0, FootballPeriod.Regular, leader.Client.ServerTime, 180);
        match.Write(room);
        Play(1);
        // The hitch covers the whole flight of the first ball, 16 times 0.125 s or 2 s, and 0.7 s
        // after it. AssertGoals ends it, so the two later goals fall in plain sight.
        Set(hitch);
        Score(0);
        Play(0.7);
        AssertGoals(1, 0);
        // The next goal falls as soon as all may drive again.
        Play(5);
        // The pause of 7 s is over when this ball arrives: 0.7, 0.5 and 5 s of waiting and 2 s of
        // flight make at least 8.2 s since the last goal.
        Score(0);
        Play(7);
        Score(1);
        AssertGoals(2, 1);

        // Side 0 shoots at goals[1] and side 1 at goals[0]. The leader reports the ball in 16
        // steps, the last with i / 16 = 1 and so exactly at the goal. Then follow the new state,
        // the scorer's point and the ball's return to the middle.
        void Score(int side)
        {
            // The ball flies over the cars that keep the goal.
            var (middle, goal) = (4 * Vector3.UnitY, goals[1 - side].position + 4 * Vector3.UnitY);
            for (var i = 1; i <= 16; i++)
            {
                leader.SayOf(ball, To.Others, "Lie", Vector3.Lerp(middle, goal, i / 16f), Quaternion.Identity);
                Play(0.125);
            }
            (match = match.Goal(side, leader.Client.ServerTime, pause: 7)).Write(room);
            var scorer = ScorerOf(room, side);
            scorer.SetScore(scorer.GetScore() + 1);
            leader.SayOf(ball, To.Others, "Lie", middle, Quaternion.Identity);
        }

        // Waits until the player reads the last state written from his own room, so that the
        // scores are compared after the missed news has reached him.
        void AssertGoals(int red, int blue)
        {
            Set(Hitch.None);
            Until(() => FootballGameModel.Read(RoomClient.Current.Room) == match);
            Play(0.5);
            Assert.Equal((red, blue), (Match.Game.GetScore(ScorerOf(RoomClient.Current.Room!, 0)), Match.Game.GetScore(ScorerOf(RoomClient.Current.Room!, 1))));
        }

        // Each client has its own view of the room, so the scorer is looked up by number in the
        // one asked for. The leader scores for side 0, the third rival for side 1.
        RoomPlayer ScorerOf(Room where, int side) => where.Find((side == 0 ? leader : third).Client.LocalPlayer.Number)!;
    }

    [Theory]
    [InlineData(Hitch.Line), InlineData(Hitch.Game), InlineData(Hitch.OthersLine)]
    public void A_castle_is_full_for_all_even_when_its_sand_came_unseen(Hitch hitch)
    {
        Start(Maps.Beach, "sandyCastle");
        var (room, design, rules) = (leader.Client.Room!, (CastleDesign)Match.Game.Design, EventActivitiesConfig.Instance.sandyCastleMiniGameConfig);
        var (builder, game, home) = (mate.Client.LocalPlayer.Number, SandGame.New, (Vector3)design.Castles[0].position);
        game.Write(room);
        // Each round brings one load: taken at the heap in sight, built in at the castle unseen.
        // Take and Build return the next state, which must replace game and be written, or the
        // next step would start from an old one.
        for (var load = 0; load < rules.MaxSandBoxLevel; load++)
        {
            var heap = design.Heaps[game.Heap];
            Drive(mate, heap);
            (game = game.Take(builder, rules, design.Heaps.Count)!).Write(room);
            Play(1);
            // The hitch sets in on the last 60 m and outlasts the building and the drive back,
            // which is told of no hitch and so leaves it on. The player misses about 1.5 s before
            // the building and 1.5 s after it.
            Drive(mate, home, hitch);
            (game = game.Build(builder, 0)!).Write(room);
            Drive(mate, home + Near * Vector3.Normalize(heap - home));
            Set(Hitch.None);
        }
        AssertEnd(1);
        Assert.Equal(rules.MaxSandBoxLevel, Match.Game.GetScore(RoomClient.Current.Room!.Find(builder)!));
    }

    [Theory]
    [InlineData(Hitch.Line), InlineData(Hitch.Game)]
    public void Ghosts_have_won_for_all_when_their_work_is_done(Hitch hitch)
    {
        // After so many tasks the ghost is caught, and goes on elsewhere.
        const int Caught = 6;
        StartOnItsMap("ghostHunters");
        var (room, tasks) = (leader.Client.Room!, ((GhostDesign)Match.Game.Design).Cameras);
        Deal(leader, mate);
        // The cast makes an array whose one element is 0: task 0 is on offer and none is completed
        // yet.
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        for (var done = 0; done < EventActivitiesConfig.Instance.ghostHuntersConfig.GhostTasksToWin; done++)
        {
            // More tasks may be needed than there are cameras, so they are used in turn: with 4
            // cameras, done = 4 comes back to camera 0.
            var task = done % tasks.Count;
            if (done == Caught)
            {
                mate.Client.LocalPlayer.SetProperty("Health", 2);
                // 50 m from the camera is already less than Near, so the hitch begins with the
                // first step from the new place. The entry in places changes along with the car,
                // or Drive would go on from the old spot.
                mate.MoveCar(places[mate] = tasks[task].position + (Near - 10) * Vector3.UnitX);
            }
            Drive(mate, tasks[task].position, hitch);
            mate.Client.LocalPlayer.AddScore(1);
            mate.SayOf(Match.Game, To.All, "CompleteTask", task);
            Play(0.2);
            // The round counts as done here, so after done = 0 the room says 1 completed and
            // offers task 1. This news too goes out while the hitch lasts.
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = done + 1, ["ghostTasks"] = (int[])[(done + 1) % tasks.Count] });
            Play(0.5);
            Set(Hitch.None);
        }
        AssertEnd(0, "ghostsWin");
        AssertScore(EventActivitiesConfig.Instance.ghostHuntersConfig.GhostTasksToWin);
    }

    /// <summary>The player hears in one moment of a task, that it is done, and of the next one; where the ghost was he sees only later.</summary>
    [Fact]
    public void A_task_that_came_and_went_while_the_player_s_game_hung_counts_for_the_ghost()
    {
        StartOnItsMap("ghostHunters");
        var (room, tasks) = (leader.Client.Room!, ((GhostDesign)Match.Game.Design).Cameras);
        Deal(leader, mate);
        Drive(mate, tasks[0].position);
        mate.HidesCar = true;
        Play(1.5);
        // The player's game hangs for 1.5 s: half a second for each offer and half a second
        // between them. The first task is offered, done and replaced in that time.
        Set(Hitch.Game);
        Offer(0);
        mate.Client.LocalPlayer.AddScore(1);
        mate.SayOf(Match.Game, To.All, "CompleteTask", 0);
        Play(0.5);
        Offer(1);
        Set(Hitch.None);
        // The car stays hidden for another 0.2 s, so that the news of both tasks is handled before
        // the ghost shows a position again.
        Play(0.2);
        mate.HidesCar = false;
        Play(1);
        // The point must count, and the judges must have no doubts about a task whose ghost was
        // not in sight.
        Assert.Equal((1, 0), (Match.Game.GetScore(RoomClient.Current.Room!.Find(mate.Client.LocalPlayer.Number)!), Match.Judges.Doubts));

        void Offer(int task)
        {
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = task, ["ghostTasks"] = (int[])[task] });
            Play(0.5);
        }
    }

    /// <summary>Calls always arrive, so that a ghost has done a task may be heard before his car is heard of again.</summary>
    [Fact]
    public void A_ghost_who_was_caught_right_after_an_unseen_task_does_the_next_one_elsewhere()
    {
        StartOnItsMap("ghostHunters");
        var (room, tasks) = (leader.Client.Room!, ((GhostDesign)Match.Game.Design).Cameras);
        Deal(leader, mate);
        foreach (var task in (int[])[0, 1])
        {
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = task, ["ghostTasks"] = (int[])[task] });
            Drive(mate, tasks[task].position + 10 * Vector3.UnitX);
            // Hidden for task 0 alone, and after the drive, so the player has still seen the ghost
            // come within 10 m of the camera.
            mate.HidesCar = task == 0;
            Play(1.5);
            mate.Client.LocalPlayer.AddScore(1);
            mate.SayOf(Match.Game, To.All, "CompleteTask", task);
            // The catch and the leap belong between the two tasks, so the second round stops
            // before them.
            if (task > 0) break;
            mate.Client.LocalPlayer.SetProperty("Health", 2);
            Play(0.5);
            // The leap is made while the car is hidden, so the next position to be seen is the new
            // one. From 20 m off, the next round drives the 10 m that are left to its own spot.
            mate.MoveCar(places[mate] = tasks[1].position + 20 * Vector3.UnitX);
            mate.HidesCar = false;
        }
        Play(1);
        Assert.Equal((2, 0), (Match.Game.GetScore(RoomClient.Current.Room!.Find(mate.Client.LocalPlayer.Number)!), Match.Judges.Doubts));
    }

    [Theory]
    [InlineData(Hitch.Line), InlineData(Hitch.Game), InlineData(Hitch.OthersLine)]
    public void Zombies_have_won_for_all_when_nobody_lives(Hitch hitch)
    {
        StartOnItsMap("zombie");
        var rules = EventActivitiesConfig.Instance.zombieModeConfig;
        Rival[] living = [leader, mate];
        Deal(living);
        Play(rules.HideTime + 1);
        // The rounds count down to zero: with 3 lives they report 2, 1 and 0, and after the last
        // nobody lives.
        for (var life = rules.SurvivorLives - 1; life >= 0; life--)
        {
            // Starting from 120 m, the zombie is seen for the first half of the way and lost on
            // the second. The leader does not move, so his place serves as the mark for all three
            // drives.
            Drive(third, places[leader] + 2 * Near * Vector3.UnitZ);
            Drive(third, places[leader], hitch);
            foreach (var victim in living)
            {
                victim.Client.LocalPlayer.SetProperty("Health", life);
                // Each victim reports the hit with his own client, and therefore looks up the
                // zombie in his own room.
                victim.SayOf(Match.Game, To.All, "TellHit", victim.Client.Room!.Find(third.Client.LocalPlayer.Number), victim.Client.ServerTime);
            }
            Drive(third, places[leader] + Near * Vector3.UnitZ);
            Set(Hitch.None);
        }
        AssertEnd(1, "zombiesWin");
    }

    [Theory]
    [InlineData(Hitch.Line), InlineData(Hitch.Game), InlineData(Hitch.OthersLine)]
    public void Balls_count_for_all_even_when_they_were_run_down_unseen(Hitch hitch)
    {
        Start(Maps.ArenaStadium, "brownBall");
        var (game, points) = (Match.Game, ((BallsDesign)Match.Game.Design).Balls);
        var left = Enumerable.Range(0, 60).ToList();
        leader.SayOf(game, To.AllKept, "SpawnBalls", left.Select(static point => (byte)point).ToArray(), new byte[left.Count]);
        for (var began = Clock.Time; left.Count > 0;)
        {
            var next = left.MinBy(point => Vector3.Distance(points[point], places[mate]));
            left.Remove(next);
            // In every 8 s the view is clear for 4.5 s and may be broken for 3.5 s: at 5 s the
            // hitch is on, at 8.5 s it is off again. The clock is read once per ball, so a state
            // lasts until the next ball is chosen.
            Set((Clock.Time - began) % 8 > 4.5 ? hitch : Hitch.None);
            Drive(mate, points[next]);
            mate.Client.LocalPlayer.AddScore(2);
            mate.SayOf(game, To.AllKept, "CollectBall", next);
        }
        Set(Hitch.None);
        AssertScore(mate.Client.LocalPlayer.GetScore());
    }

    [Fact]
    public void A_player_who_sets_out_late_knows_who_was_caught_before()
    {
        const string Name = "ghostHunters";
        var map = EventActivitiesConfig.Instance.miniGames.First(static map => map.Value.ContainsKey(Name)).Key;
        Gather(GameType.Event, map, Name, leader, mate, third);
        // Start is of no use here, as the others must begin without the player. Twice 9 s pass for
        // them, with roles dealt and lives lost, before his scene is loaded.
        RoomClient.Current.Paused = true;
        leader.Say(To.AllKept, "PlayersConnected");
        Play(9);
        Rival[] ghosts = [leader, mate];
        Deal(ghosts);
        leader.Client.Room!.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        foreach (var ghost in ghosts) ghost.Client.LocalPlayer.SetProperty("Health", 1);
        Play(9);
        Scenes.Load(map.ToString());
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        foreach (var other in (Rival[])[leader, mate, third]) other.BringCar(new Vector3(8 * other.Client.LocalPlayer.Number, 0.6f, 20));
        Until(static () => Match is { gameState: GameState.Started, gameTime: > 0.5f });
        // The last life goes when all have long been there.
        Play(20);
        foreach (var ghost in ghosts)
        {
            ghost.Client.LocalPlayer.SetProperty("Health", 0);
            ghost.SayOf(Match.Game, To.All, "TellHit", ghost.Client.Room!.Find(third.Client.LocalPlayer.Number), ghost.Client.ServerTime);
        }
        // Gives the two hits time to arrive before the leader announces the verdict.
        Play(0.5);
        AssertEnd(1, "huntersWin");
    }

    /// <summary>The last metres of a drive, which go unseen when there is a hitch.</summary>
    private const float Near = 60;

    /// <summary>Begins a hitch in place of the one before, or with <see cref="Hitch.None"/> ends it.</summary>
    private void Set(Hitch hitch) => (line.Cut, RoomClient.Current.Paused, othersLine.Cut) = (hitch == Hitch.Line, hitch == Hitch.Game, hitch == Hitch.OthersLine);

    /// <param name="hitch">What breaks the sight on the last metres.</param>
    private void Drive(Rival other, Vector3 place, Hitch hitch = Hitch.None)
    {
        // With 0.1 s for each step this is 40 m a second, so the 60 m of Near take 1.5 s.
        const float Step = 4;
        // Exact equality can end the loop because a rest of less than 4 m is covered by landing on
        // the place itself. A car that is already there sends nothing, and no time passes.
        while (places[other] != place)
        {
            var rest = place - places[other];
            // The hitch is still on when the drive ends, and the caller has to end it. A drive
            // without one leaves a running hitch as it is.
            if (hitch != Hitch.None && rest.Length() < Near) Set(hitch);
            other.MoveCar(places[other] = rest.Length() < Step ? place : places[other] + Step * Vector3.Normalize(rest));
            Play(0.1);
        }
    }

    /// <summary>The master says how the game has ended, and the player's own game comes to the same end.</summary>
    /// <param name="verdict">The number that this mini game has for the outcome.</param>
    private void AssertEnd(int verdict, string? outcome = null)
    {
        // The verdict travels from the leader to the player, so a hitch must be over before this
        // call. Without an outcome the text is not compared.
        leader.Client.Room!.SetProperty("verdict", verdict);
        Until(static () => Match.Verdict is not null);
        Play(1);
        Assert.Equal(GameState.Ended, Match.gameState);
        if (outcome is not null) Assert.Equal(LocalizationService.Instance.GetTextByKey(outcome), Match.Game.Outcome.Text);
    }

    /// <summary>The player's own game has given the mate all his points, and no more.</summary>
    private void AssertScore(int points)
    {
        var seen = RoomClient.Current.Room!.Find(mate.Client.LocalPlayer.Number)!;
        // What was said without a line is sent again by the real clock, whatever the game's own says.
        Until(() => Match.Game.GetScore(seen) >= points);
        // The wait above is content with too many points; after one more second the exact
        // comparison finds those that were given twice.
        Play(1);
        Assert.Equal(points, Match.Game.GetScore(seen));
    }

    /// <summary>Makes these players the hunted, ghosts or survivors, and all others their hunters or zombies.</summary>
    private void Deal(params Rival[] prey)
    {
        // Whoever is not among the prey turns red, and that includes the player himself, who is no
        // Rival.
        foreach (var player in leader.Client.Room!.Players)
            player.SetTeam(Array.Exists(prey, other => other.Client.LocalPlayer.Number == player.Number) ? RoomTeam.blue : RoomTeam.red);
    }

    /// <summary>
    /// Takes the first map that offers the game, and throws if none does.
    /// </summary>
    private void StartOnItsMap(string game) => Start(EventActivitiesConfig.Instance.miniGames.First(map => map.Value.ContainsKey(game)).Key, game);

    private void Start(Maps map, string game)
    {
        Begin(GameType.Event, map, game, leader, mate, third);
        // The leader writes the state and the verdict for the room, so he has to be its master.
        // The change goes through the room, hence the wait until his own client knows of it.
        if (!leader.Client.LocalPlayer.IsMaster) RoomClient.Current.SetMaster(RoomClient.Current.Room!.Find(leader.Client.LocalPlayer.Number)!);
        Until(() => leader.Client.LocalPlayer.IsMaster);
        // Player numbers less one give places from 0, so player 1 gets place 0.
        foreach (var player in leader.Client.Room!.Players) player.DealPlace(player.Number - 1);
        foreach (var other in (Rival[])[leader, mate, third]) places[other] = other.Car!.Position;
        Play(0.5);
    }
}
