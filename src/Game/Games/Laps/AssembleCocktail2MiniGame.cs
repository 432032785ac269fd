using System.Globalization;
using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Laps;

/// <summary>
/// A race in laps. In each lap the player makes a cocktail: at each gate he drives through the hole with the part that it needs. A perfect cocktail makes his
/// car faster for a while.
/// </summary>
public sealed class AssembleCocktail2MiniGame : BaseMiniGame
{
    private const string LapsKey = "cocktailLaps", ProgressKey = "progress", FinishKey = "lapFinish";
    private const string EndsKey = "lapEnds", OrderKey = "lapOrder", FirstArrivalKey = "firstCameIn";
    private const string FinishedKey = "finished", IdealKey = "idealAssembled", TimesFirstKey = "finishedFirst";
    /// <summary>The rank of a player who has finished is this less the hundredths of a second that he took, and so above all who still drive.</summary>
    private const int FinishedRankBase = 1_000_000;

    /// <summary>Seconds that the others have left once the first has finished.</summary>
    private const float SecondsForOthers = 40;

    /// <summary>Metres from which the pictures of a gate can be seen.</summary>
    private const float SeenFrom = 60;

    /// <summary>Metres beyond a gate at which a car that came through none of its holes has missed it.</summary>
    private const float Behind = 15;

    private readonly List<Gate> gates = [];

    // For each gate, the share of the lap, 0 to 1, from which a car that took none of its holes has missed it.
    private readonly List<float> missedFrom = [];

    // For each gate, the marker that leads there until its pictures can be seen.
    private readonly List<PointArea> markers = [];

    // For each gate that the player has passed in making the present cocktail, whether he took the right hole.
    private readonly List<bool> picks = [];
    /// <summary>The time in seconds of each player who has finished.</summary>
    private readonly Dictionary<RoomPlayer, float> finishes = [];
    private CocktailLaps? laps;
    private SpeedBooster booster = null!;
    private RecipePanel? recipe;
    private ScorePopUp? popUp;
    private AssembleAnimation? mixing;
    /// <summary>Room time at which the first player finished, as this client has heard it from him; null while it has heard of none.</summary>
    private double? firstSeen;
    // The lap whose cocktail is being made, from 0: it changes at the last gate, before the line.
    private int lap;
    // For how many laps the player knows in which place he ended them, and has his points for it.
    private int placed;
    private int idealAssembled, finishedFirst;

    private static PathManager Road => PathManager.instance!;

    public override float PlayTime => Config.PlayTime;

    /// <summary>The time that is left of the race. Once somebody has finished, that is no more than <see cref="SecondsForOthers"/>.</summary>
    public override float SecondsLeft
    {
        get
        {
            if (Client.Room is not { } room || !room.Properties.TryGet<double>(FirstArrivalKey, out var firstIn)) return base.SecondsLeft;
            // The master notes when the first player finished. A client that was never away believes him only once it has heard of that player itself,
            // and no client accepts a moment long before the one that it has heard.
            if (firstSeen is null && Mode.Judges.HasSeenAll) return base.SecondsLeft;
            var end = Math.Max(firstIn, (firstSeen ?? 0) - ClocksApart) + SecondsForOthers;
            return Math.Clamp((float)(end - Client.ServerTime), 0, base.SecondsLeft);
        }
    }

    public override bool BoostersAvailable => false;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "time",
        // What is written here is a rank, from which the time of a player who has finished is read back.
        Write = static rank => rank > FinishedRankBase / 2 ? EndTexts.Tried((FinishedRankBase - rank) / 100) : "-",
        Reached = static row => row.endData.Get<bool>(FinishedKey) ? EndTexts.Tried(row.endData.Get<float>(FinishKey)) : $"{(int)(row.endData.Get<float>(ProgressKey) * 100)}%",
        Second = "points",
        More = static row => EndTexts.Count(row, ScoreExtensions.PlayerScoreProp),
        Record = "personalRecord",
    };

    /// <summary>The right hole of the gate ahead, once its pictures are seen; until then the road leads.</summary>
    public override Vector3? Goal
    {
        get
        {
            if (laps is null || lap >= Config.LoopCount || OwnCar is not { } car) return null;
            var gate = gates[picks.Count];
            if (gate.Transform.PointToLocal(car.Position).Z is < -SeenFrom or > 0) return null;
            var hole = gate.PlaceOf(Array.IndexOf(laps.HolesAt(lap, picks.Count), laps.TargetAt(lap, picks.Count)));
            // A little towards the middle of the gate, and some metres beyond it.
            return Vector3.Lerp(gate.Transform.Position, hole, 0.7f) + 5 * gate.Transform.Forward;
        }
    }

    private static AssembleCocktail2Config Config => EventActivitiesConfig.Instance.assembleCocktail2Config;
    private CurvePath Path => ((LapDesign)Design).Path;

    public override void Initialize()
    {
        foreach (var place in ((LapDesign)Design).Gates)
        {
            var thing = new SceneObject("Gate", Object);
            thing.Transform.SetPose(place.position, place.rotation);
            gates.Add(Gate.Make(thing, place.scale.x > 1 ? place.scale.x : Gate.Width));
            markers.Add(thing.Add<PointArea>(static area => (area.Range, area.Height, area.Enabled) = (SeenFrom, 5, false)));
            missedFrom.Add(Path.ShareAt(place.position) + Behind / Path.length);
        }
        Road.PushTracking(((LapDesign)Design).LayRoute(Object, Config.LoopCount));
        Road.endGameOnFinish = false;
        Road.OnLapChenged += _ => EndLap();
        Road.OnFinished += ComeIn;
        LocalPlayer.SetProperty(EndsKey, null);
        booster = new SpeedBooster(this, Config.IdealAssembleSpeedBoost);
        if (Hud is not { } hud) return;
        popUp = ScorePopUp.Make(hud);
        recipe = RecipePanel.Make(hud, gates.Count);
        mixing = AssembleAnimation.Make(hud, gates.Count);
    }

    public override void StartGame()
    {
        Hud?.infoLabels[1].SetActive(true);
        Hud?.infoLabels[2].SetActive(true);
    }

    public override void EndGame()
    {
        booster.StopAllBoostForAll();
        Hud?.DisableShowBoosterOnCar();
    }

    /// <summary>A car is put back on the road as in any race.</summary>
    public override RespawnLogic RespawnOf(Tarvo_CarControllerV3 car) => new RaceRespawn(car);

    /// <summary>Ranks players by their times, and those who still drive by how far they are.</summary>
    protected override int CountOf(RoomPlayer player) => RankOf(FinishOf(player), ProgressOf(player));

    // Not limited by what was seen of his score: how far the player has driven is checked instead.
    protected override int MoreOf(RoomPlayer player) => int.MaxValue / 2;

    public override PropertyTable GetEndData(RoomPlayer player) => new()
    {
        [FinishedKey] = FinishOf(player) > 0,
        [FinishKey] = FinishOf(player),
        [ProgressKey] = ProgressOf(player),
        [ScoreExtensions.PlayerScoreProp] = player.GetScore(),
    };

    public override PropertyTable OwnData => new() { [IdealKey] = idealAssembled, [TimesFirstKey] = finishedFirst };

    // A twentieth of the whole way.
    public override int RankLeeway => 50;

    public override int GetRank(PropertyTable endData) => RankOf(endData.Get<float>(FinishKey), endData.Get<float>(ProgressKey));

    public override int GetRecord(PropertyTable endData) => endData.Get<bool>(FinishedKey) ? GetRank(endData) : 0;

    public override Medal GetMedal(PropertyTable endData)
    {
        var (ideal, first, medal) = (endData.Get<int>(IdealKey), endData.Get<int>(TimesFirstKey), Config.Medal);
        return ideal >= medal.IdealAssembleGold && first >= medal.FinishedFirstGold ? Medal.Gold : first >= medal.FinishedFirstSilver ? Medal.Silver
            : ideal >= medal.IdealAssembledBronze ? Medal.Bronze : Medal.None;
    }

    /// <summary>The race ends when all have finished, or when no time is left.</summary>
    public override int? Judge()
    {
        var cameIn = Room.Players.Count(player => FinishOf(player) > 0);
        // From now on the others have less time: see SecondsLeft.
        if (cameIn > 0 && IsMaster && !Room.Properties.ContainsKey(FirstArrivalKey)) Room.SetProperty(FirstArrivalKey, Client.ServerTime);
        return cameIn == Room.PlayerCount ? 1 : base.Judge();
    }

    public override void Show(LerpCar car, PlayerLabel label)
    {
        label.SetDriftPoints(car.Owner!.GetScore());
        if (car is { IsMine: false, Object.Active: true } && FinishOf(car.Owner!) > 0) Mode.TakeOffRoad(car.Owner!);
    }

    public override void UpdateUi()
    {
        if (IsMaster && !Room.Properties.ContainsKey(LapsKey)) Room.SetProperty(LapsKey, CocktailLaps.Draw(Config.Cocktails, Config.LoopCount, gates.Count, Random.Shared).Table);
        if (laps is null && Room.Properties.Get<int[]>(LapsKey) is { } drawn)
        {
            laps = new CocktailLaps(drawn, gates.Count);
            BeginCocktail();
        }
        if (IsMaster) NoteOrders();
        var driven = EndsOf(LocalPlayer).Length;
        while (placed < driven && Array.IndexOf(OrderOf(placed), LocalPlayer.Number) is >= 0 and var before)
        {
            TakePlace(before + 1);
            placed++;
        }
        Hud?.infoLabels[1].SetText(UIObject.CachedPercent((int)(Road.CarOnPathProgress * 100)));
        Hud?.ShowLap(Math.Min(driven + 1, Config.LoopCount), Config.LoopCount);
    }

    /// <summary>Adds to the order of a lap the players who have ended it since. Those who have a place keep it.</summary>
    internal static int[] Extend(int[] order, IEnumerable<(int Player, double At)> ended) =>
        [.. order, .. ended.Where(end => !order.Contains(end.Player)).OrderBy(static end => end.At).Select(static end => end.Player)];

    internal static int RankOf(float finish, float progress) => finish > 0 ? FinishedRankBase - (int)MathF.Round(finish * 100) : (int)MathF.Round(progress * 1000);

    protected override void OnPhysicsStep()
    {
        if (laps is null || OwnCar is not { } car || Mode.gameState != GameState.Started) return;
        for (var gate = 0; gate < gates.Count; gate++)
            if (gates[gate].Look(car.Position) is { } hole && gate == picks.Count && lap < Config.LoopCount) Pick(gate, hole);
        while (lap < Config.LoopCount && Road.currentLap - 1 + Road.carOnPathValue > lap + missedFrom[picks.Count]) Pick(picks.Count, null);
    }

    /// <summary>The player's time in seconds; 0 while he still drives.</summary>
    private float FinishOf(RoomPlayer player) => finishes.GetValueOrDefault(player);

    /// <summary>The share of the whole race, 0 to 1, that a player has behind him.</summary>
    private float ProgressOf(RoomPlayer player) =>
        Mode.Judges.ShareOf(player, GameManager.Instance!.GetPlayerCar(player).Alive()?.CurrentPathValue ?? 0, Path.length * Config.LoopCount);

    private void BeginCocktail()
    {
        picks.Clear();
        for (var gate = 0; gate < gates.Count; gate++)
        {
            gates[gate].Show(laps!.HolesAt(lap, gate));
            markers[gate].Icon = PickupLooks.GetBoosterIcon(laps.TargetAt(lap, gate));
        }
        ShowNextGate();
    }

    private void ShowNextGate()
    {
        for (var gate = 0; gate < gates.Count; gate++)
        {
            markers[gate].Enabled = gate == picks.Count;
            recipe?.Show(gate, laps!.TargetAt(lap, gate), gate < picks.Count ? picks[gate] : null, gate == picks.Count);
        }
    }

    /// <param name="hole">The hole; null for a player who has driven past the gate.</param>
    private void Pick(int gate, int? hole)
    {
        var isRight = hole is { } taken && laps!.HolesAt(lap, gate)[taken] == laps.TargetAt(lap, gate);
        picks.Add(isRight);
        ShowNextGate();
        gates[gate].Show(null);
        Sound.Play(isRight ? Config.CorrectCollect : Config.InCorrectCollect);
        if (isRight)
        {
            LocalPlayer.AddScore(Config.ScoreForValidIngredient);
            OwnCar!.Tacom.AddNitroByPercentage(Config.NitroPercentageForCorrect);
        }
        if (picks.Count == gates.Count) Mix();
        else if (!isRight) popUp?.Show(Say(hole is null ? "gateMissed" : "ingredientNotCollected"), Theme.Bad);
    }

    // Mixes the cocktail, and shows the next one before its lap begins.
    private void Mix()
    {
        var grade = CocktailLaps.GradeOf(picks.Count(static isRight => isRight));
        popUp?.Show(Say(grade switch { CocktailGrade.Ideal => "idealCocktail", CocktailGrade.Good => "notBadCocktail", _ => "badCocktail" }),
            grade == CocktailGrade.Ideal ? Theme.Gold : grade == CocktailGrade.Good ? Theme.Good : Theme.Muted);
        mixing?.StartAnimation([.. Enumerable.Range(0, gates.Count).Select(gate => laps!.TargetAt(lap, gate))], grade);
        LocalPlayer.AddScore(Config.Scores[grade]);
        OwnCar!.Tacom.AddNitroByPercentage(Config.NitroPercentageByAssembleGrade[grade]);
        if (grade == CocktailGrade.Ideal)
        {
            idealAssembled++;
            booster.StopAllBoostForAll();
            booster.BoostLocalForAll();
            Hud?.ShowBoosterOnCar(Booster.BoosterType.SpeedUp, Config.IdealAssembleSpeedBoost.TimeBooster);
        }
        if (++lap < Config.LoopCount) BeginCocktail();
    }

    private static void EndLap()
    {
        Sound.Play(Config.NewLap);
        LocalPlayer.SetProperty(EndsKey, (double[])[.. EndsOf(LocalPlayer), Client.ServerTime]);
    }

    private void ComeIn()
    {
        EndLap();
        View.Call(To.AllKept, TellFinish, (float)Mode.Judges.Passed);
        Road.Stop();
        Retire();
    }

    [Remote]
    private void TellFinish(float time, CallInfo info)
    {
        if (!Mode.Judges.HasDriven(Path.length * Config.LoopCount, info, seconds: time) || !Mode.Judges.IsTime(time, slowest: 1, info)) return;
        finishes.TryAdd(info.Sender, time);
        firstSeen ??= Mode.Judges.Moment(info);
    }

    private static double[] EndsOf(RoomPlayer player) => player.Properties.Get<double[]>(EndsKey) ?? [];
    private static int[] OrderOf(int lap) => Room.Properties.Get<int[]>($"{OrderKey}{lap}") ?? [];

    // Keeps the order in which players end each lap in the room's table, so that it is the same for all, also for those who were away.
    private void NoteOrders()
    {
        for (var lap = 0; lap < Config.LoopCount; lap++)
        {
            var before = OrderOf(lap);
            var distance = Path.length * (lap + 1);
            var now = Extend(before, Room.Players.Where(player => EndsOf(player).Length > lap && Mode.Judges.ShareOf(player, 1, distance) == 1)
                .Select(player => (player.Number, EndsOf(player)[lap])));
            if (now.Length > before.Length) Room.SetProperty($"{OrderKey}{lap}", now);
        }
    }

    private void TakePlace(int place)
    {
        LocalPlayer.AddScore(Config.ModifyByPlaceScore / place);
        if (place == 1) finishedFirst++;
        Notify("placeAtLap", 3, place.ToString(CultureInfo.InvariantCulture));
    }
}
