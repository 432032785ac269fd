using System.Globalization;
using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Laps;

/// <summary>A race in laps with a cocktail in each. Whoever drives through the right holes makes it well, and is the faster for it.</summary>
public sealed class AssembleCocktail2MiniGame : BaseMiniGame
{
    private const string LapsKey = "cocktailLaps", ProgressKey = "lapProgress", FinishKey = "lapFinish";
    private const string EndsKey = "lapEnds", OrderKey = "lapOrder", FirstInKey = "firstCameIn";
    private const string FinishedKey = "finished", IdealKey = "idealAssembled", FirstKey = "finishedFirst";
    private const int FinishedRankBase = 1_000_000;

    /// <summary>After the first has come in, the others have so many seconds left.</summary>
    private const float SecondsForOthers = 40;

    private readonly List<Gate> gates = [];

    // Of each gate: it leads there from wherever one does not see its pictures yet.
    private readonly List<PointArea> ways = [];

    private readonly List<bool> picks = [];
    private CocktailLaps? laps;
    private SpeedBooster booster = null!;
    private RecipePanel? recipe;
    private ScorePopUp? popUp;
    private AssembleAnimation? mixing;
    private int lap, placed, idealAssembled, finishedFirst;

    public override float PlayTime => Config.PlayTime;

    public override float SecondsLeft => Client.Room is { } room && room.Properties.TryGet<double>(FirstInKey, out var firstIn)
        ? Math.Clamp((float)(firstIn + SecondsForOthers - Client.ServerTime), 0, base.SecondsLeft) : base.SecondsLeft;

    public override bool BoostersAvailable => false;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "time",
        Write = static rank => rank > FinishedRankBase / 2 ? EndTexts.Tried((FinishedRankBase - rank) / 100) : "-",
        Reached = static row => row.endData.Get<bool>(FinishedKey) ? EndTexts.Tried(row.endData.Get<float>(FinishKey)) : $"{(int)(row.endData.Get<float>(ProgressKey) * 100)}%",
        Second = "points",
        More = static row => EndTexts.Count(row, ScoreExtensions.PlayerScoreProp),
    };

    /// <summary>Through the right hole, and on for a bit.</summary>
    public override Vector3? Goal
    {
        get
        {
            if (laps is null || OwnCar is not { } car || picks.Count >= gates.Count || lap >= Config.LoopCount) return null;
            var gate = gates[picks.Count];
            var hole = gate.PlaceOf(Array.IndexOf(laps.HolesAt(lap, picks.Count), laps.TargetAt(lap, picks.Count)));
            return Vector3.Distance(hole, car.Position) > 26 && gate.Transform.PointToLocal(car.Position).Z > -14 ? hole - 22 * gate.Transform.Forward : hole + 8 * gate.Transform.Forward;
        }
    }

    private static AssembleCocktail2Config Config => EventActivitiesConfig.Instance.assembleCocktail2Config;

    public override void Initialize()
    {
        foreach (var place in ((LapDesign)Design).Gates)
        {
            var thing = new SceneObject("Gate", Object);
            thing.Transform.SetPose(place.position, place.rotation);
            gates.Add(Gate.Make(thing, place.scale.x > 1 ? place.scale.x : 21));
            ways.Add(thing.Add<PointArea>(static area => (area.Range, area.Height, area.Enabled) = (60, 5, false)));
        }
        LocalPlayer.SetProperties(new PropertyTable { [ProgressKey] = 0f, [FinishKey] = 0f, [EndsKey] = null });
        booster = new SpeedBooster(this, Config.IdealAssembleSpeedBoost);
        if (Hud is not { } hud) return;
        popUp = ScorePopUp.Make(hud);
        recipe = RecipePanel.Make(hud, gates.Count);
        mixing = AssembleAnimation.Make(hud, gates.Count);
    }

    public override void StartGame() => Hud?.infoLabels[2].SetActive(true);

    public override void EndGame() => booster.StopAllBoostForAll();

    /// <summary>The time of those who are in, and how far the others are.</summary>
    public override int GetScore(RoomPlayer player) => RankOf(player.Properties.Get<float>(FinishKey), player.Properties.Get<float>(ProgressKey));

    public override PropertyTable GetEndData() => new()
    {
        [FinishedKey] = LocalPlayer.Properties.Get<float>(FinishKey) > 0,
        [FinishKey] = LocalPlayer.Properties.Get<float>(FinishKey),
        [ProgressKey] = LocalPlayer.Properties.Get<float>(ProgressKey),
        [IdealKey] = idealAssembled,
        [FirstKey] = finishedFirst,
        [ScoreExtensions.PlayerScoreProp] = LocalPlayer.GetScore(),
    };

    public override int GetRank(PropertyTable endData) => RankOf(endData.Get<float>(FinishKey), endData.Get<float>(ProgressKey));

    public override Medal GetMedal(PropertyTable endData)
    {
        var (ideal, first, medal) = (endData.Get<int>(IdealKey), endData.Get<int>(FirstKey), Config.Medal);
        return ideal >= medal.IdealAssembleGold && first >= medal.FinishedFirstGold ? Medal.Gold : first >= medal.FinishedFirstSilver ? Medal.Silver
            : ideal >= medal.IdealAssembledBronze ? Medal.Bronze : Medal.None;
    }

    /// <summary>It ends when all are in, or a while after the first.</summary>
    public override int? Judge()
    {
        var isIn = Room.Players.Count(static player => player.Properties.Get<float>(FinishKey) > 0);
        if (isIn > 0 && !Room.Properties.ContainsKey(FirstInKey)) Room.SetProperty(FirstInKey, Client.ServerTime);
        return isIn == Room.PlayerCount ? 1 : base.Judge();
    }

    public override void Show(LerpCar car, PlayerLabel label)
    {
        label.SetDriftPoints(car.Owner!.GetScore());
        if (car is { IsMine: false, Object.Active: true } && car.Owner!.Properties.Get<float>(FinishKey) > 0) Mode.TakeOffRoad(car.Owner!);
    }

    public override void UpdateUi()
    {
        if (IsMaster && !Room.Properties.ContainsKey(LapsKey)) Room.SetProperty(LapsKey, CocktailLaps.Draw(Config.Cocktails, Config.LoopCount, gates.Count, Random.Shared).Table);
        if (laps is null && Room.Properties.Get<int[]>(LapsKey) is { } drawn)
        {
            laps = new CocktailLaps(drawn, gates.Count);
            Begin();
        }
        if (IsMaster) Rank();
        for (; placed < lap && Array.IndexOf(OrderOf(placed), LocalPlayer.Number) is >= 0 and var before; placed++) TakePlace(before + 1);
        Hud?.ShowLap(Math.Min(lap + 1, Config.LoopCount), Config.LoopCount);
    }

    /// <summary>Adds those who have ended a lap since. Whoever has a place keeps it.</summary>
    internal static int[] Extend(int[] order, IEnumerable<(int Player, double At)> ended) =>
        [.. order, .. ended.Where(end => !order.Contains(end.Player)).OrderBy(static end => end.At).Select(static end => end.Player)];

    internal static int RankOf(float finish, float progress) => finish > 0 ? FinishedRankBase - (int)MathF.Round(finish * 100) : (int)MathF.Round(progress * 1000);

    protected override void OnPhysicsStep()
    {
        if (laps is null || OwnCar is not { } car || Mode.gameState != GameState.Started) return;
        for (var gate = 0; gate < gates.Count; gate++)
            // In their order: who has left one out must go back for it.
            if (gates[gate].Look(car.Position) is { } hole && gate == picks.Count && lap < Config.LoopCount) Pick(gate, hole);
    }

    private void Begin()
    {
        picks.Clear();
        for (var gate = 0; gate < gates.Count; gate++)
        {
            gates[gate].Show(laps!.HolesAt(lap, gate));
            recipe?.Show(gate, laps.TargetAt(lap, gate), null);
            ways[gate].Icon = PickupLooks.GetBoosterIcon(laps.TargetAt(lap, gate));
        }
        Lead();
    }

    private void Lead()
    {
        for (var gate = 0; gate < gates.Count; gate++) ways[gate].Enabled = gate == picks.Count;
    }

    private void Pick(int gate, int hole)
    {
        var isRight = laps!.HolesAt(lap, gate)[hole] == laps.TargetAt(lap, gate);
        picks.Add(isRight);
        Lead();
        gates[gate].Show(null);
        recipe?.Show(gate, laps.TargetAt(lap, gate), isRight);
        Sound.Play(isRight ? Config.CorrectCollect : Config.InCorrectCollect);
        if (isRight)
        {
            LocalPlayer.AddScore(Config.ScoreForValidIngredient);
            OwnCar!.Tacom.AddNitroByPercentage(Config.NitroPercentageForCorrect);
        }
        LocalPlayer.SetProperty(ProgressKey, (lap * gates.Count + picks.Count) / (float)(Config.LoopCount * gates.Count));
        if (picks.Count == gates.Count) Finish();
        else if (!isRight) popUp?.Show(Say("ingredientNotCollected"), Theme.Bad);
    }

    // The cocktail and the lap are done.
    private void Finish()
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
        }
        Sound.Play(Config.NewLap);
        LocalPlayer.SetProperty(EndsKey, (double[])[.. EndsOf(LocalPlayer), Client.ServerTime]);
        if (++lap < Config.LoopCount)
        {
            Begin();
            return;
        }
        LocalPlayer.SetProperty(FinishKey, Mode.gameTime);
        TakeAwayControl();
        Hud?.ShowHint("lapsDone");
        Mode.ChangeFollowCamera();
    }

    private static double[] EndsOf(RoomPlayer player) => player.Properties.Get<double[]>(EndsKey) ?? [];
    private static int[] OrderOf(int lap) => Room.Properties.Get<int[]>($"{OrderKey}{lap}") ?? [];

    // In the room's table all find the same order, also who was away.
    private static void Rank()
    {
        for (var lap = 0; lap < Config.LoopCount; lap++)
        {
            var before = OrderOf(lap);
            var now = Extend(before, Room.Players.Where(player => EndsOf(player).Length > lap).Select(player => (player.Number, EndsOf(player)[lap])));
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
