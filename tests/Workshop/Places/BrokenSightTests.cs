using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games;
using Orvo.Game.Games.Balls;
using Orvo.Game.Games.Castles;
using Orvo.Game.Games.Football;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Games.Laps;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Mini games among honest players, one of whom does not see everything: his line or his game hangs now and then, but never so long that the room misses him.</summary>
public sealed class BrokenSightTests : RoomGame
{
    private readonly LineQuality line = new() { Delay = 100, Jitter = 100 };
    private readonly LineQuality leadersLine = new() { Delay = 50 };
    private readonly Rival leader, mate, third;

    public BrokenSightTests()
    {
        (leader, mate) = (new Rival(Enter("leader", new RoomClient { Line = leadersLine })), new Rival(Enter("mate", new RoomClient())));
        third = new Rival(Enter("third", new RoomClient()));
        RoomClient.Current.Line = line;
        Enter("player", RoomClient.Current);
    }

    public enum Hitch { None, Line, Game, LeadersLine }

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
    [InlineData(Hitch.None, 3), InlineData(Hitch.Line, 2), InlineData(Hitch.Line, 4), InlineData(Hitch.Game, 2), InlineData(Hitch.Game, 5), InlineData(Hitch.LeadersLine, 2.5)]
    public void A_goal_counts_also_for_who_could_not_see_it(Hitch hitch, double seconds)
    {
        Start(Maps.Stadium, "beachFootball");
        var (room, goals, ball) = (leader.Client.Room!, ((FootballDesign)Match.Game.Design).Goals, Scenes.First<SharedBody>()!);
        var match = new FootballGameModel(0, 0, FootballPeriod.Regular, leader.Client.ServerTime, 180);
        match.Write(room);
        Play(6);
        Begin(hitch);
        Play(seconds / 2);
        Score(0);
        Play(seconds / 2);
        Begin(Hitch.None);
        Play(7 - seconds / 2);
        Until(() => FootballGameModel.Read(RoomClient.Current.Room) == match);
        Assert.Equal((1, 0), Goals());
        // It was kicked off near the goal.
        Play(1);
        Score(0);
        Play(8);
        Score(1);
        Play(1);
        Until(() => FootballGameModel.Read(RoomClient.Current.Room) == match);
        Assert.Equal((2, 1), Goals());

        void Score(int side)
        {
            // Over those who keep the goal.
            var (middle, goal) = (4 * Vector3.UnitY, goals[1 - side].position + 4 * Vector3.UnitY);
            for (var i = 1; i <= 16; i++)
            {
                leader.SayOf(ball, To.Others, "Lie", Vector3.Lerp(middle, goal, i / 16f), Quaternion.Identity);
                Play(0.125);
            }
            (match = match.Goal(side, leader.Client.ServerTime, 7)).Write(room);
            var scorer = ScorerOf(room, side);
            scorer.SetScore(scorer.GetScore() + 1);
            leader.SayOf(ball, To.Others, "Lie", middle, Quaternion.Identity);
        }

        (int, int) Goals() => (OfSide(0), OfSide(1));
        int OfSide(int side) => Match.Game.GetScore(ScorerOf(RoomClient.Current.Room!, side));
        RoomPlayer ScorerOf(Room where, int side) => where.Find((side == 0 ? leader : third).Client.LocalPlayer.Number)!;
    }

    /// <summary>Every other load comes home unseen.</summary>
    [Theory]
    [InlineData(Hitch.None), InlineData(Hitch.Line), InlineData(Hitch.Game), InlineData(Hitch.LeadersLine)]
    public void A_castle_is_full_for_all_however_fast_it_was_built(Hitch hitch)
    {
        Start(Maps.Beach, "sandyCastle");
        var (room, design, rules) = (leader.Client.Room!, (CastleDesign)Match.Game.Design, EventActivitiesConfig.Instance.sandyCastleMiniGameConfig);
        var (builder, game) = (mate.Client.LocalPlayer.Number, SandGame.New);
        game.Write(room);
        Play(1);
        for (var load = 0; load < rules.MaxSandBoxLevel; load++)
        {
            if (load % 2 == 1) Begin(hitch);
            mate.MoveCar(design.Heaps[game.Heap]);
            Play(0.5);
            (game = game.Take(builder, rules, design.Heaps.Count)!).Write(room);
            Play(1.5);
            mate.MoveCar(design.Castles[0].position);
            Play(0.5);
            (game = game.Build(builder, 0)!).Write(room);
            Play(0.5);
            mate.MoveCar(Vector3.Lerp(design.Castles[0].position, design.Heaps[game.Heap], 0.5f));
            Play(0.5);
            Begin(Hitch.None);
            Play(1.5);
        }
        room.SetProperty("verdict", 1);
        Until(static () => Match.Verdict is not null);
        Play(1);
        Assert.Equal((GameState.Ended, rules.MaxSandBoxLevel), (Match.gameState, Match.Game.GetScore(RoomClient.Current.Room!.Find(builder)!)));
    }

    /// <summary>Every third task is done unseen, and a new one comes for each.</summary>
    [Theory]
    [InlineData(Hitch.None), InlineData(Hitch.Line), InlineData(Hitch.Game)]
    public void Ghosts_have_won_for_all_when_their_work_is_done(Hitch hitch)
    {
        Start(EventActivitiesConfig.Instance.miniGames.First(static map => map.Value.ContainsKey("ghostHunters")).Key, "ghostHunters");
        var (room, design, rules) = (leader.Client.Room!, (GhostDesign)Match.Game.Design, EventActivitiesConfig.Instance.ghostHuntersConfig);
        foreach (var player in room.Players) player.SetTeam(player == leader.Player(RoomClient.Current.LocalPlayer) || player.Number == third.Client.LocalPlayer.Number ? RoomTeam.red : RoomTeam.blue);
        room.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[0] });
        Play(1);
        for (var done = 0; done < rules.GhostTasksToWin; done++)
        {
            if (done % 3 == 0) Begin(hitch);
            var task = done % design.Cameras.Count;
            mate.MoveCar(design.Cameras[task].position);
            Play(1.5);
            mate.SayOf(Match.Game, To.All, "CompleteTask", task);
            Play(0.2);
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = done + 1, ["ghostTasks"] = (int[])[(done + 1) % design.Cameras.Count] });
            if (done % 3 != 1) continue;
            Begin(Hitch.None);
            Play(1.5);
        }
        Begin(Hitch.None);
        Play(1);
        room.SetProperty("verdict", 0);
        Until(static () => Match.Verdict is not null);
        Play(1);
        Assert.Equal((GameState.Ended, LocalizationService.Instance.GetTextByKey("ghostsWin")), (Match.gameState, Match.Game.Outcome.Text));
    }

    /// <summary>Zombies and living are far from each other but for the moment of each bite, and that goes unseen.</summary>
    [Theory]
    [InlineData(Hitch.None), InlineData(Hitch.Line), InlineData(Hitch.Game)]
    public void Zombies_have_won_for_all_when_nobody_lives(Hitch hitch)
    {
        Start(EventActivitiesConfig.Instance.miniGames.First(static map => map.Value.ContainsKey("zombie")).Key, "zombie");
        var (room, rules) = (leader.Client.Room!, EventActivitiesConfig.Instance.zombieModeConfig);
        Rival[] living = [leader, mate];
        foreach (var player in room.Players) player.SetTeam(Array.Exists(living, other => other.Client.LocalPlayer.Number == player.Number) ? RoomTeam.blue : RoomTeam.red);
        Play(rules.HideTime + 1);
        for (var life = rules.SurvivorLives - 1; life >= 0; life--)
        {
            third.MoveCar(new Vector3(0, 0.6f, -90));
            Play(2);
            Begin(hitch);
            Play(0.5);
            third.MoveCar(leader.Car!.Position);
            Play(1);
            foreach (var victim in living)
            {
                victim.Client.LocalPlayer.SetProperty("Health", life);
                victim.SayOf(Match.Game, To.All, "TellHit", victim.Client.Room!.Find(third.Client.LocalPlayer.Number));
            }
            Play(0.3);
            third.MoveCar(new Vector3(0, 0.6f, -90));
            Play(0.7);
            Begin(Hitch.None);
        }
        room.SetProperty("verdict", 1);
        Until(static () => Match.Verdict is not null);
        Play(1);
        Assert.Equal((GameState.Ended, LocalizationService.Instance.GetTextByKey("zombiesWin")), (Match.gameState, Match.Game.Outcome.Text));
    }

    /// <summary>Every few seconds the others are not seen for a moment, and so it is when the first one comes in.</summary>
    [Theory]
    [InlineData(Hitch.None), InlineData(Hitch.Line), InlineData(Hitch.Game)]
    public void The_first_who_has_driven_all_laps_is_so_for_all(Hitch hitch)
    {
        const float Step = 6;
        Start(Maps.ArenaStadium, "assembleCocktail2");
        var (game, road, laps) = (Match.Game, ((LapDesign)Match.Game.Design).Path, EventActivitiesConfig.Instance.assembleCocktail2Config.LoopCount);
        var steps = 0;
        for (var way = 0f; way < road.length * laps; way += Step, Play(0.1))
        {
            if (++steps % 80 == 0) Begin(Hitch.None);
            else if (steps % 80 == 50) Begin(hitch);
            mate.MoveCar(road.curvePoints[(int)(way % road.length / road.length * road.curvePoints.Count)]);
        }
        Begin(hitch);
        Play(1);
        mate.SayOf(game, To.AllKept, "TellFinish", Match.gameTime);
        leader.Client.Room!.SetProperty("firstCameIn", leader.Client.ServerTime);
        Play(1.5);
        Begin(Hitch.None);
        Until(static () => RoomClient.Current.Room!.Properties.ContainsKey("firstCameIn"));
        Play(0.5);
        Assert.InRange(game.SecondsLeft, 30, 40);
        Assert.InRange(game.GetScore(RoomClient.Current.Room!.Find(mate.Client.LocalPlayer.Number)!), 500_000, 1_000_000);
    }

    /// <summary>Half of the time nobody sees them.</summary>
    [Theory]
    [InlineData(Hitch.None), InlineData(Hitch.Line), InlineData(Hitch.Game)]
    public void All_balls_are_gone_for_all_when_they_were_run_down(Hitch hitch)
    {
        Start(Maps.ArenaStadium, "brownBall");
        var (game, points, others) = (Match.Game, ((BallsDesign)Match.Game.Design).Balls, (Rival[])[leader, mate, third]);
        byte[] all = [.. Enumerable.Range(0, Math.Min(points.Count, EventActivitiesConfig.Instance.brownBallMiniGameConfig.SpawnBallsCount)).Select(static point => (byte)point)];
        leader.SayOf(game, To.AllKept, "SpawnBalls", all, new byte[all.Length]);
        Play(1);
        foreach (var (turn, taken) in all.Chunk(others.Length).Index())
        {
            Begin(turn % 16 < 8 ? Hitch.None : hitch);
            foreach (var (other, point) in others.Zip(taken)) other.MoveCar(points[point]);
            Play(0.3);
            foreach (var (other, point) in others.Zip(taken))
            {
                other.Client.LocalPlayer.AddScore(2);
                other.SayOf(game, To.AllKept, "CollectBall", (int)point);
            }
        }
        Begin(Hitch.None);
        leader.Client.Room!.SetProperty("verdict", 0);
        Until(static () => Match.Verdict is not null);
        Play(1);
        Assert.Equal(GameState.Ended, Match.gameState);
        Assert.All(others, other => Assert.Equal(other.Client.LocalPlayer.GetScore(), game.GetScore(RoomClient.Current.Room!.Find(other.Client.LocalPlayer.Number)!)));
    }

    private void Begin(Hitch hitch) => (line.Cut, RoomClient.Current.Paused, leadersLine.Cut) = (hitch == Hitch.Line, hitch == Hitch.Game, hitch == Hitch.LeadersLine);

    private void Start(Maps map, string game)
    {
        Begin(GameType.Event, map, game, leader, mate, third);
        if (!leader.Client.LocalPlayer.IsMaster) RoomClient.Current.SetMaster(RoomClient.Current.Room!.Find(leader.Client.LocalPlayer.Number)!);
        Until(() => leader.Client.LocalPlayer.IsMaster);
        foreach (var player in leader.Client.Room!.Players) player.SetProperty(TableRights.StartPlace, player.Number - 1);
    }
}
