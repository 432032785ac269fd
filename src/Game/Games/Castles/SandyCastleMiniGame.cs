using Orvo.Contract.Rooms;
using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Castles;

/// <summary>Two sides build a castle of sand each, from one heap, and rob each other's.</summary>
public sealed class SandyCastleMiniGame : BaseMiniGame
{
    private const string LevelKey = "sandBoxLevel", HighestKey = "maxSandBoxLevel", StolenKey = "stolenSand", TeamKey = "team";
    private const string Load = "Load of sand";
    /// <summary>Counted from 0: the side that loses is paid as for a fourth place.</summary>
    private const int PlaceOfLosers = 3;
    /// <summary>Metres from the heap's middle within which cars pick up sand.</summary>
    private const float HeapReach = 5.5f;
    /// <summary>A player whose shield lasts no longer than these seconds can be robbed again.</summary>
    private const float Safe = 0.1f;
    /// <summary>Metres within which a simulated player chases somebody with sand.</summary>
    private const float Chase = 40;
    /// <summary>Seconds in which a car comes to rest in a castle when the game is over.</summary>
    private const float SecondsToStop = 0.5f;

    private readonly Castle[] castles = new Castle[2];
    private readonly PointArea[] ways = new PointArea[2];
    private SandWitness witness = null!;
    private SandGame? state;
    private SceneObject heap = null!;
    private MeshRenderer sand = null!;
    private PointArea wayToHeap = null!;
    private SpeedBooster slow = null!;
    private ScorePopUp? popUp;
    /// <summary>The highest level that the own side's castle has had.</summary>
    private int highest;

    /// <summary>To take sand from the heap, to build with it, to rob the other castle, or to ram it out of a car that carries some.</summary>
    private enum Act { Take, Build, Rob, Ram }

    public override float PlayTime => Config.PlayTime;
    public override bool PlaysInTeams => true;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "castleLevel",
        Record = "personalRecord",
        Write = static level => RollingNumber.Grouped((int)level),
        Reached = static row => EndTexts.Count(row, LevelKey),
        Second = "stolenSand",
        More = static row => EndTexts.Count(row, StolenKey),
    };

    /// <summary>A player with sand drives home. Others chase somebody near who carries some, or drive to where most can be had.</summary>
    public override Vector3? Goal
    {
        get
        {
            if (state is not { } now || OwnCar is not { } own || !Client.InRoom) return null;
            if (now.HasSand(LocalPlayer.Number)) return castles[Side].Transform.Position;
            var prey = Mode.listOfCars.Find(car => car is { IsDestroyed: false, Owner: { } owner } && now.HasSand(owner.Number)
                && GetTeamByStartPlace(owner) != Side && Vector3.Distance(car.Position, own.Position) < Chase);
            if (prey is not null) return prey.Position;
            return now.LevelOf(1 - Side) > now.LevelOf(Side) ? castles[1 - Side].Transform.Position : heap.Transform.Position;
        }
    }

    private static SandyCastleMiniGameConfig Config => EventActivitiesConfig.Instance.sandyCastleMiniGameConfig;
    private static int Side => GetTeamByStartPlace(LocalPlayer);
    private CastleDesign Beach => (CastleDesign)Design;

    public override void Initialize()
    {
        for (var side = 0; side < 2; side++)
        {
            var (thing, own) = (new SceneObject("Castle", Object), side);
            thing.Transform.SetPose(Beach.Castles[side].position, Beach.Castles[side].rotation);
            castles[side] = Castle.Make(thing, side == 0 ? "CastleRed" : "CastleBlue", Colors[side]);
            castles[side].Visitors.OnCarEnter.Add(car => Visit(car, own));
            castles[side].Visitors.OnCarExit.Add(Leave);
            ways[side] = thing.Add<PointArea>(static area => (area.Icon, area.Range, area.Height, area.Enabled) = (Assets.Load<Sprite>("Markers/Castle"), 25, 6, false));
        }
        witness = new SandWitness([.. Beach.Castles.Select(static castle => (Vector3)castle.position)]);
        heap = new SceneObject("Heap", Object);
        heap.Transform.Position = Beach.Heaps[0];
        sand = PartyLooks.Put(heap, "SandHeap", isSand: true);
        heap.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (HeapReach, true));
        var diggers = heap.Add<CarEnterListener>();
        diggers.OnCarEnter.Add(car => Dig(car));
        diggers.OnCarExit.Add(Leave);
        wayToHeap = heap.Add<PointArea>(static area => (area.Icon, area.Range, area.Height) = (Assets.Load<Sprite>("Markers/Sand"), 20, 4));
        // A "boost" that makes slower: it starts from 0 and not from the usual 1, so the factor alone is the speed that is left.
        slow = new SpeedBooster(this, new SpeedBoostConfig(Config.SpeedCoefInsideCastle, 1, float.PositiveInfinity, 0));
        if (Hud is { } hud) popUp = ScorePopUp.Make(hud);
    }

    public override void StartGame() => OwnCar?.Object.Add<CarsCrackController>().CarCrackedOtherCarLocally.Add(Ram);

    protected override int CountOf(RoomPlayer player) => state?.LevelOf(GetTeamByStartPlace(player)) ?? 0;

    // Levels are not limited here: the master counts them, and the SandWitness checks him.
    protected override int MoreOf(RoomPlayer player) => Config.MaxSandBoxLevel;
    public override int GetRank(PropertyTable endData) => endData.Get<int>(LevelKey);

    /// <summary>All players of a side share its place.</summary>
    public override int PlaceBehind(IEnumerable<int> better) => better.Any() ? PlaceOfLosers : 0;

    public override (string Text, Color Color) Outcome => WinOf(state?.Winner);

    // GetScore(player) is the level of his side's castle; player.GetScore() counts the loads of sand that he himself has robbed.
    public override PropertyTable GetEndData(RoomPlayer player) => new()
    {
        [LevelKey] = GetScore(player),
        [StolenKey] = player.GetScore(),
        [TeamKey] = GetTeamByStartPlace(player),
    };

    public override PropertyTable OwnData => new() { [HighestKey] = highest };

    public override Medal GetMedal(PropertyTable endData)
    {
        var (level, stolen, medal) = (endData.Get<int>(HighestKey), endData.Get<int>(StolenKey), Config.Medal);
        if (level >= medal.SandBoxLevelGold && stolen >= medal.StealSandGold) return Medal.Gold;
        if (level >= medal.SandBoxLevelSilver) return Medal.Silver;
        return stolen >= medal.StealSandBronze ? Medal.Bronze : Medal.None;
    }

    public override int? Judge() => state is { } now && Math.Max(now.Levels.First, now.Levels.Second) >= Config.MaxSandBoxLevel ? 1 : base.Judge();

    public override void EndGame()
    {
        slow.StopAllBoostForAll();
        Sound.Play(Config.Finish);
        foreach (var castle in castles)
        {
            if (OwnCar is not { } own || !castle.Visitors.IsInside(own)) continue;
            // Hides the walls of a castle in which the player stands: he would see nothing else.
            castle.Open();
            // On sand the handbrake alone would let a car slide out at the other side.
            StartRoutine(GameMode.RollOut(own.Controller, SecondsToStop));
        }
    }

    public override void Show(LerpCar car, PlayerLabel label)
    {
        base.Show(car, label);
        var (owner, side) = (car.Owner!, GetTeamByStartPlace(car.Owner!));
        label.SetMark(Colors[side]);
        CarMark.Show(car, Colors[side]);
        ShowLoad(car, state?.HasSand(owner.Number) == true);
    }

    public override void UpdateUi()
    {
        if (IsMaster && SandGame.Read(Room) is null)
        {
            foreach (var player in Room.Players) player.SetScore(0);
            SandGame.New.Write(Room);
        }
        if (SandGame.Read(Room) is not { } told) return;
        witness.Watch(Mode.listOfCars, heap.Transform.Position, Mode.Judges, Client.ServerTime);
        var now = witness.Believe(told, Mode.Judges, Client.ServerTime);
        var before = state;
        state = now;
        if (before is not null) Tell(before, now);
        highest = Math.Max(highest, now.LevelOf(Side));
        for (var side = 0; side < 2; side++)
        {
            castles[side].Show(now.LevelOf(side), IsSafe(now, side));
            Hud?.MarkTeam(side, ShelterOf(now, side), now.LevelOf(side) >= Config.NotificationLevelStart);
        }
        heap.Transform.Position = Beach.Heaps[now.Heap % Beach.Heaps.Count];
        // Whoever digs in the heap would see nothing but sand.
        sand.Enabled = !IsInHeap(OwnCar?.Transform) && !IsInHeap(Camera.Main?.Transform);
        var hasSand = now.HasSand(LocalPlayer.Number);
        (wayToHeap.Enabled, ways[Side].Enabled) = (!hasSand, hasSand);
        Hud?.ShowTeams(now.Levels.First, now.Levels.Second, Config.MaxSandBoxLevel);
    }

    private bool IsInHeap(Transform? thing) => thing is not null && Vector3.Distance(thing.Position, heap.Transform.Position) < HeapReach;

    // The load of a player who leaves is gone.
    public override void OnPlayerDisconnected(RoomPlayer player)
    {
        if (IsMaster && SandGame.Read(Room) is { } now && now.HasSand(player.Number))
            (now with { Carriers = [.. now.Carriers.Where(other => other != player.Number)] }).Write(Room);
    }

    private void Tell(SandGame before, SandGame now)
    {
        ShowMoves(before, now);
        var (own, had, has) = (Side, before.HasSand(LocalPlayer.Number), now.HasSand(LocalPlayer.Number));
        if (has && !had) popUp?.Show(Say("gotSand"));
        if (now.LevelOf(own) > before.LevelOf(own)) Sound.Play(Config.Build, castles[own].Transform.Position);
        if (now.LevelOf(own) < before.LevelOf(own))
        {
            Sound.Play(Config.Drop);
            var robber = now.Carriers.Except(before.Carriers).Select(Room.Find).FirstOrDefault(player => player is not null && GetTeamByStartPlace(player) != own);
            Notify("castleRobbed", Config.WarningDisplayDuration, PlayerLabel.NameOf(robber));
        }
        if (had && !has && now.LevelOf(own) == before.LevelOf(own)) popUp?.Show(Say("lostSand"), Theme.Bad);
        for (var side = 0; side < 2; side++)
        {
            if (now.LevelOf(side) <= before.LevelOf(side) || now.LevelOf(side) != Config.NotificationLevelStart) continue;
            if (side != own) Sound.Play(Config.Hurry);
            Notify(side == 0 ? "redNearlyDone" : "blueNearlyDone", Config.WarningDisplayDuration);
        }
    }

    // Everybody sees the sand go from hand to hand.
    private void ShowMoves(SandGame before, SandGame now)
    {
        var givers = before.Carriers.Except(now.Carriers).Select(CarOf).OfType<LerpCar>().ToList();
        for (var side = 0; side < 2; side++)
        {
            if (now.LevelOf(side) <= before.LevelOf(side) || givers.Find(car => GetTeamByStartPlace(car.Owner!) == side) is not { } builder) continue;
            SandFlight.Show(builder.Transform, castles[side].Transform);
            givers.Remove(builder);
        }
        foreach (var taker in now.Carriers.Except(before.Carriers).Select(CarOf).OfType<LerpCar>())
        {
            var other = 1 - GetTeamByStartPlace(taker.Owner!);
            var from = now.LevelOf(other) < before.LevelOf(other) ? castles[other].Transform : givers.FirstOrDefault()?.Transform ?? heap.Transform;
            SandFlight.Show(from, taker.Transform);
        }

        static LerpCar? CarOf(int player) => Room.Find(player) is { } owner ? GameManager.Instance!.GetPlayerCar(owner).Alive() : null;
    }

    private void Dig(LerpCar car)
    {
        if (!MayAct(car)) return;
        slow.BoostLocalForAll();
        if (state!.HasSand(LocalPlayer.Number)) return;
        Sound.Play(Config.Collect);
        Ask(Act.Take);
    }

    private void Visit(LerpCar car, int side)
    {
        // After the end a car may still roll into a castle.
        if (car.IsMine && Mode.gameState == GameState.Ended) castles[side].Open();
        if (!MayAct(car)) return;
        slow.BoostLocalForAll();
        if (side == Side) Ask(Act.Build);
        else if (state!.HasSand(LocalPlayer.Number) || state.LevelOf(side) == 0) return;
        else if (IsSafe(state, side)) Notify("sandBoxUnderShield", 3);
        else
        {
            Sound.Play(Config.Steal);
            Ask(Act.Rob);
        }
    }

    private void Leave(LerpCar car)
    {
        if (car.IsMine) slow.StopAllBoostForAll();
    }

    private void Ram(LerpCar other)
    {
        if (state is not { } now || other.Owner is not { } victim || GetTeamByStartPlace(victim) == Side) return;
        if (now.HasSand(LocalPlayer.Number) || !now.HasSand(victim.Number)) return;
        if (other.UntouchableTime > Safe)
        {
            Notify("playerUnderShield", 3);
            return;
        }
        Sound.Play(Config.Steal);
        Ask(Act.Ram, victim.Number);
    }

    /// <summary>Whether a castle can't be robbed: for a while after a robbery, and while a player of its side has a shield.</summary>
    private static bool IsSafe(SandGame game, int side) => ShelterOf(game, side) > 0;

    /// <summary>How much is left of the time for which a castle can't be robbed, from 0 to 1.</summary>
    private static float ShelterOf(SandGame game, int side)
    {
        var left = (float)(game.SafetyOf(side) - Client.ServerTime) / Config.SandboxShieldDurationAfterSteal;
        foreach (var car in Mode.listOfCars)
            if (car is { IsDestroyed: false, UntouchableTime: > Safe and var seconds, Owner: { } owner } && GetTeamByStartPlace(owner) == side)
                left = Math.Max(left, seconds / OrvoSettings.Instance.untouchableTime);
        return Math.Clamp(left, 0, 1);
    }

    private bool MayAct(LerpCar car) => car.IsMine && state is not null && Mode.gameState == GameState.Started;

    private void Ask(Act act, int victim = 0) => View.Call(To.Master, Do, (int)act, victim);

    /// <summary>Runs at the master, when a player asks for one of the acts. The master decides who was first, and whether the player was there.</summary>
    [Remote]
    private void Do(int act, int victim, CallInfo info)
    {
        // Answered once a second at most, as two friends could pass their sand to and fro without end.
        if (IsMaster && Enum.IsDefined((Act)act)) Client.Answer(info.Sender, (Act)act, () => Mode.Judges.WhenSeen(info, () => Decide((Act)act, victim, info)));
    }

    private void Decide(Act act, int victim, CallInfo info)
    {
        if (!IsMaster || Mode.gameState != GameState.Started || SandGame.Read(Room) is not { } now || GameManager.Instance!.GetPlayerCar(info.Sender) is not { } car) return;
        var (player, side) = (info.Sender.Number, GetTeamByStartPlace(info.Sender));
        var next = act switch
        {
            Act.Take when IsNear(heap) => now.Take(player, Config, Beach.Heaps.Count),
            Act.Build when IsNear(castles[side].Object) => now.Build(player, side),
            Act.Rob when IsNear(castles[1 - side].Object) && !IsSafe(now, 1 - side) => now.Rob(player, 1 - side, Client.ServerTime, Config),
            Act.Ram when Room.Find(victim) is { } other && GetTeamByStartPlace(other) != side && GameManager.Instance.GetPlayerCar(other) is { } rammed && Mode.Judges.Met(car, rammed, info)
                => now.Ram(player, victim),
            _ => null,
        };
        if (next is null) return;
        if (act is Act.Rob or Act.Ram) info.Sender.AddScore(1);
        next.Write(Room);

        bool IsNear(SceneObject thing) => Mode.Judges.WasAt(car, thing.Transform.Position, info);
    }

    private static void ShowLoad(LerpCar car, bool isShown)
    {
        var load = car.Transform.Children.FirstOrDefault(static child => child.Object.Name == Load)?.Object;
        if (isShown == load is not null) return;
        load?.Destroy();
        car.CarUI.Raise(isShown && !car.IsMine ? 1.1f : 0);
        if (!isShown) return;
        load = new SceneObject(Load, car.Object);
        load.Transform.LocalPosition = new Vector3(0, car.TriggerSize.Y + 0.3f, 0);
        PartyLooks.Show(load, "Pail", 0, car.IsMine ? 0.4f : 0.9f);
        // The load grows until the sand has arrived.
        Tween.Run(SandFlight.Seconds, passed => load.Transform.LocalScale = new Vector3(MathF.Pow(passed, 4)), load);
    }
}
