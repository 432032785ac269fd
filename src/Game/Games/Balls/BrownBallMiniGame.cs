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
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Balls;

/// <summary>Balls lie all over the place, and whoever runs down the most wins. Each ball makes his car a little faster for a moment.</summary>
public sealed class BrownBallMiniGame : BaseMiniGame
{
    private const string BallsKey = "brownedBalls";
    private const int Shreds = 26;

    /// <summary>Metres by which a ball may lie elsewhere on another screen until the master's message arrives.</summary>
    private const float Rolls = 15;

    /// <summary>Seconds between two messages about where the balls lie.</summary>
    private const double Pace = 0.3;
    /// <summary>How many balls fit into one message.</summary>
    private const int MostTold = 40;

    private readonly Dictionary<int, Ball> balls = [];

    // All balls that were laid, also those that are gone.
    private readonly Dictionary<int, (PickupPlace Place, CarTrail Trail)> laid = [];
    /// <summary>Room time at which the master has last told where the balls are.</summary>
    private double toldAt;
    /// <summary>How many balls were left when the master last told which, and how many this client has seen being taken.</summary>
    private int toldCount, taken;
    private SpeedBooster speedBooster = null!;
    private ScorePopUp? popUp;
    private Particles burst = null!;
    private bool isLaid;

    public override float PlayTime => Config.PlayTime;
    public override EndTexts EndTexts { get; } = new() { Value = "points", Write = Whole, Record = "personalRecord", Reached = static row => EndTexts.Count(row, BallsKey) };

    public override Vector3? Goal => OwnCar is { } car && balls.Count > 0
        ? balls.Values.MinBy(ball => Vector3.DistanceSquared(ball.Transform.Position, car.Position))!.Transform.Position : null;

    private static BrownBallMiniGameConfig Config => EventActivitiesConfig.Instance.brownBallMiniGameConfig;
    private List<Vector3> Points => ((BallsDesign)Design).Balls;

    /// <summary>How many balls a match has.</summary>
    private int Count => Math.Clamp(Config.SpawnBallsCount, 1, Points.Count);

    public override void StartGame()
    {
        speedBooster = new SpeedBooster(this, Config.SpeedBoost);
        burst = new SceneObject("Shreds", Object).Add<Particles>(static shreds =>
        {
            (shreds.Emits, shreds.Gravity, shreds.Drag) = (false, 1, 0.5f);
            (shreds.Life, shreds.Speed, shreds.Size, shreds.Spin) = (new Spread(0.5f, 1.1f), new Spread(3, 9), new Spread(0.1f, 0.26f), new Spread(-400, 400));
            (shreds.Shape, shreds.ShapeSize) = (EmitterShape.Sphere, new Vector3(0.5f));
        });
        if (Hud is not { } hud) return;
        popUp = ScorePopUp.Make(hud);
        hud.infoLabels[1].SetSign(Icon.Star, Theme.Gold);
        hud.infoLabels[2].SetSign(Icon.Globe, Theme.Muted);
        hud.infoLabels[1].SetActive(true);
        hud.infoLabels[2].SetActive(true);
    }

    public override void EndGame() => speedBooster.StopAllBoostForAll();

    public override PropertyTable GetEndData(RoomPlayer player) => new() { [BallsKey] = GetScore(player) };
    public override int GetRank(PropertyTable endData) => endData.Get<int>(BallsKey);
    public override Medal GetMedal(PropertyTable endData) =>
        Medals.ForPoints(GetRank(endData), Config.Medal.BallsForGold, Config.Medal.BallsForSilver, Config.Medal.BallsForBronze);

    /// <summary>The match ends when no ball is left. This client must have seen most of them being taken, as a dishonest master could lay fewer, or remove them.</summary>
    public override int? Judge() => isLaid && balls.Count == 0 && (!Mode.Judges.HasSeenAll || taken > Count / 2) ? 0 : base.Judge();

    public override void UpdateUi()
    {
        if (IsMaster) Lead();
        if (Hud is not { } hud) return;
        hud.infoLabels[1].SetText(RollingNumber.Grouped(GetScore(LocalPlayer)));
        hud.infoLabels[2].SetText(RollingNumber.Grouped(balls.Count));
    }

    /// <summary>A ball's pickup that is worth points is counted here. Others work as in every match.</summary>
    public override bool TakePickup(LerpCar car, BoosterType kind)
    {
        if (kind != BoosterType.BrownBallBonusBalls) return false;
        if (car.IsMine) Earn(WorthOf(kind));
        return true;
    }

    /// <summary>Which pickup comes with a ball, by the chances in percent.</summary>
    /// <param name="dice">From 0 to less than 1.</param>
    internal static BoosterType Roll(IReadOnlyDictionary<BoosterType, float> chances, float dice)
    {
        var left = dice * Math.Max(chances.Values.Sum(), 100);
        foreach (var (kind, chance) in chances.OrderBy(static entry => entry.Value))
            if ((left -= chance) < 0) return kind;
        return BoosterType.None;
    }

    // Balls roll differently on each player's computer. So the master tells all where they are, and which are left.
    private void Tell()
    {
        if (Client.ServerTime - toldAt < Pace) return;
        toldAt = Client.ServerTime;
        var moved = balls.Where(static ball => ball.Value.HasMoved).Take(MostTold).ToArray();
        foreach (var (_, ball) in moved) ball.Note(toldAt);
        if (moved.Length > 0)
            View.Call(To.Others, TellBalls, moved.Select(static ball => (byte)ball.Key).ToArray(), moved.Select(static ball => ball.Value.Transform.Position).ToArray(),
                moved.Select(static ball => ball.Value.Velocity).ToArray());
        if (toldCount == balls.Count) return;
        toldCount = balls.Count;
        View.Call(To.Others, KeepBalls, balls.Keys.Select(static point => (byte)point).ToArray());
    }

    [Remote(From = Caller.Master)]
    private void TellBalls(byte[] points, Vector3[] places, Vector3[] speeds, CallInfo info)
    {
        if (places.Length != points.Length || speeds.Length != points.Length) return;
        for (var i = 0; i < points.Length; i++)
            if (balls.TryGetValue(points[i], out var ball) && Judges.IsPlace(places[i]) && Judges.IsPlace(speeds[i]))
                ball.Follow(places[i], speeds[i], info.SentAt, Client.ServerTime);
    }

    /// <summary>Removes all balls but these.</summary>
    [Remote(From = Caller.Master)]
    private void KeepBalls(byte[] left)
    {
        foreach (var point in balls.Keys.Where(point => !left.Contains((byte)point)).ToArray()) Remove(point);
    }

    // The master lays the balls, tells all how they roll, and removes one that has left the map.
    private void Lead()
    {
        if (!isLaid)
        {
            var points = Enumerable.Range(0, Points.Count).Select(static point => (byte)point).ToArray();
            Random.Shared.Shuffle(points);
            points = points[..Count];
            View.Call(To.AllKept, SpawnBalls, points, points.Select(static _ => (byte)Roll(Config.ChancesBooster, Random.Shared.NextSingle())).ToArray());
        }
        Tell();
        foreach (var (point, ball) in balls)
        {
            if (MatchMap.Instance?.IsLost?.Invoke(ball.Transform.Position) != true) continue;
            // This changes the list of balls, so the next one has to wait for the next call.
            View.Call(To.AllKept, DeSpawnBall, point);
            return;
        }
    }

    [Remote(From = Caller.Master)]
    private void SpawnBalls(byte[] points, byte[] boosters)
    {
        if (isLaid || points.Length != boosters.Length) return;
        isLaid = true;
        foreach (var (point, booster) in points.Zip(boosters))
        {
            if (point >= Points.Count || balls.ContainsKey(point)) continue;
            var ball = balls[point] = Ball.Make(Object, Points[point], (BoosterType)booster, () => Collect(point));
            ball.Note(Client.ServerTime);
            laid[point] = (new PickupPlace(ball.Booster, isForAll: false), ball.Trail);
        }
    }

    private void Collect(int point)
    {
        if (Mode.gameState != GameState.Started || !balls.TryGetValue(point, out var ball)) return;
        Sound.Play(Config.OtherBrown, ball.Transform.Position);
        Sound.Play(Config.Brown);
        if (ball.Booster != BoosterType.None) OwnCar?.OnLocalPlayerPickUpBooster(spawnPos: -1, ball.Booster, boosterInfo: -1);
        if (ball.Booster != BoosterType.BrownBallBonusBalls) Earn(WorthOf(ball.Booster));
        speedBooster.BoostLocalForAll();
        View.Call(To.AllKept, CollectBall, point);
    }

    private void Earn(int score)
    {
        LocalPlayer.AddScore(score);
        popUp?.ShowGain(score);
        Hud?.infoLabels[1].NotifyChange(Theme.Good);
    }

    [Remote]
    private void CollectBall(int point, CallInfo info) => Mode.Judges.WhenSeen(info, () =>
    {
        if (!laid.TryGetValue(point, out var ball) || !ball.Place.Gives(ball.Place.Kind, info, Mode.Judges.LastHeard(info))) return;
        // A player who comes late has not seen the others drive, and believes them.
        if (Mode.gameState == GameState.Started && !Mode.Judges.WasAt(GameManager.Instance!.GetPlayerCar(info.Sender), ball.Trail, info, Rolls)) return;
        Seen.Add(info.Sender, WorthOf(ball.Place.Kind));
        taken++;
        Remove(point);
    });

    private static int WorthOf(BoosterType booster) => booster switch
    {
        BoosterType.BrownBallBonusBalls => Config.BonusBallsForBooster,
        BoosterType.SelfFreezing => Config.ScoreForFreezingBall,
        _ => Config.ScoreForCollectBall,
    };

    [Remote(From = Caller.Master)]
    private void DeSpawnBall(int point) => Remove(point);

    // The ball stays in the list of those laid: whoever was at it at the same moment gets the points, too.
    private void Remove(int point)
    {
        if (!balls.Remove(point, out var ball)) return;
        laid[point].Place.Empty(Client.ServerTime);
        burst.Transform.Position = ball.Transform.Position;
        for (var i = 0; i < 3; i++)
        {
            burst.Color = PlayColors[i];
            burst.Emit(Shreds / 3);
        }
        ball.Object.Destroy();
    }

    private static readonly Color[] PlayColors = [Color.White, Theme.Accent, Theme.Info];

    private static string Whole(float points) => RollingNumber.Grouped((int)points);
}
