using System.Globalization;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games;

/// <summary>
/// The rules of a mini game. It sits at its place on the map, on an object whose network view has the same number everywhere, and says here all that
/// sets it apart; nothing else asks which game it is.
/// </summary>
public abstract class BaseMiniGame : NetworkComponent
{
    /// <summary>Seconds for which the start signal stands, where the player reads something else after it.</summary>
    protected const float SecondsOfStart = 1.5f;

    /// <summary>Seconds by which the clocks of two players may differ.</summary>
    protected const float ClocksApart = 5;

    /// <summary>Seconds from the start in which no game can have been won.</summary>
    internal const float Shortest = 20;

    /// <summary>The fewest seats of a side; only in a room for two each side has one.</summary>
    private const int SmallestSide = 2;

    /// <summary>The colours of the first and the second side.</summary>
    protected static readonly Color[] Colors = [PlayerLabel.Red, PlayerLabel.Blue];

    private Tally? seen;
    private double lastUpdate;

    public MiniGameDesign Design { get; internal set; } = null!;

    /// <summary>The name by which rooms, texts and settings know it.</summary>
    public string Name => Design.Name;

    /// <summary>Seconds of play; nothing ends it sooner unless its rules do.</summary>
    public abstract float PlayTime { get; }

    /// <summary>Seconds that the clock shows.</summary>
    public virtual float SecondsLeft => Math.Max(Mode.PlayTime - Mode.gameTime, 0);

    /// <summary>
    /// How the game has ended, as it counts that itself; none while it goes on. The master's answer ends it for all alike, but the others ask themselves, too.
    /// So the answer may not rest on anything that only the master has written or dealt.
    /// </summary>
    public virtual int? Judge() => SecondsLeft <= 0 ? 0 : null;

    /// <summary>Whether the game is over as far as this client can see. One that was away believes the master whatever is possible.</summary>
    public bool IsOver => IsTimeUp || !Mode.Judges.HasSeenAll && Mode.Judges.Passed > Shortest || Judge() is not null;

    /// <summary>Whether the time is up, also by a clock that no other player can set.</summary>
    internal bool IsTimeUp => Math.Max(Mode.gameTime, Mode.Judges.Passed) > LongestTime - ClocksApart;

    /// <summary>Seconds after which it ends by the clock.</summary>
    protected virtual float LongestTime => Mode.PlayTime;

    /// <summary>Cars may drive as soon as it begins.</summary>
    public virtual bool ControlsAvailableFromStart => true;

    /// <summary>Pickups come one after the other.</summary>
    public virtual bool BoostersAvailable => true;

    /// <summary>The players are listed by their scores.</summary>
    public virtual bool IsDefaultLeaderBoardActive => true;

    /// <summary>Cars of one side are no prey to each other.</summary>
    public virtual bool PlaysInTeams => false;

    /// <summary>How its results are written down.</summary>
    public virtual EndTexts EndTexts { get; } = new()
    {
        Value = "points",
        Write = static points => points.ToString("0", CultureInfo.InvariantCulture),
        Reached = static row => EndTexts.Count(row, ScoreExtensions.PlayerScoreProp),
        Record = "",
    };

    protected static EventMode Mode => (EventMode)GameManager.Instance!.currentGameMode;
    protected static LerpCar? OwnCar => Mode.localPlayerCar.Alive();
    protected static UIObject? Hud => UIObject.instance;
    protected static RoomClient Client => RoomClient.Current;
    protected static Room Room => Client.Room!;
    protected static RoomPlayer LocalPlayer => Client.LocalPlayer;

    /// <summary>This client decides what is decided once for the whole room. If it is lost, the next master goes on.</summary>
    protected static bool IsMaster => LocalPlayer.IsMaster;

    /// <summary>0 or 1: the first half of a room's start places is one side, the second half the other.</summary>
    /// <param name="seats">For how many the room is made.</param>
    public static int GetTeamByStartPlace(int startPlace, int seats) => startPlace >= SeatsOfFirst(seats) ? 1 : 0;

    public static int GetTeamByStartPlace(RoomPlayer player) => GetTeamByStartPlace(player.GetStartPlace(), Room.MaxPlayers);

    public virtual Transform GetStartPoint(int startPlace)
    {
        var stand = new SceneObject($"Start {startPlace}", Object).Transform;
        var place = Design.Starts[StartOf(startPlace, Room.MaxPlayers, Design.Starts.Count)];
        (stand.Position, stand.Rotation) = (place.position, place.rotation);
        return stand;
    }

    /// <summary>The designer's start place for a seat. The first half of the places is the first side's, also in a small room.</summary>
    internal static int StartOf(int startPlace, int seats, int starts)
    {
        var side = GetTeamByStartPlace(startPlace, seats);
        var (first, half) = (side * SeatsOfFirst(seats), Math.Max(starts / 2, 1));
        return (side * half + (startPlace - first) % half) % starts;
    }

    /// <summary>What a player has reached so far: the most leads. Of others it is no more than this client has seen them earn.</summary>
    public int GetScore(RoomPlayer player) => Seen.Believe(player, CountOf(player), MoreOf(player));

    /// <summary>What a player has reached by his own count.</summary>
    protected virtual int CountOf(RoomPlayer player) => player.GetScore();

    /// <summary>
    /// Points that a player may have beyond those that this client has seen him earn: what time brings, or all of them where the master counts.
    /// </summary>
    protected virtual int MoreOf(RoomPlayer player) => 0;

    /// <summary>What this client has seen the players earn. Whatever a player says that he has done is added once it is believed.</summary>
    protected Tally Seen => seen ??= new Tally(Mode.Judges, BestPace);

    /// <summary>Points that the best player earns in a second.</summary>
    protected virtual float BestPace => 1;

    /// <summary>What a player has reached in the end, by what all know of him.</summary>
    public virtual PropertyTable GetEndData(RoomPlayer player) => new() { [ScoreExtensions.PlayerScoreProp] = GetScore(player) };

    /// <summary>What only the player's own game has counted. His medal may depend on it, but not his place.</summary>
    public virtual PropertyTable OwnData => [];

    /// <summary>By how much a player's rank may be better than this client has seen, where it grows as he drives.</summary>
    public virtual int RankLeeway => 0;

    /// <summary>The number by which places are given: the highest wins, and equals share a place.</summary>
    public virtual int GetRank(PropertyTable endData) => endData.Get<int>(ScoreExtensions.PlayerScoreProp);

    /// <summary>What the player's record is made of; 0 for none.</summary>
    public virtual int GetRecord(PropertyTable endData) => GetRank(endData);

    /// <summary>The place, from 0, of whoever is behind these ranks: equals share one.</summary>
    public virtual int PlaceBehind(IEnumerable<int> better) => better.Distinct().Count();

    /// <summary>What all read when it is over, such as who has won.</summary>
    public virtual (string Text, Color Color) Outcome => (Say("finish"), Theme.Text);

    /// <summary>The key of what the player has to do next, to be read once the help has gone.</summary>
    public virtual string NextStep => "";

    /// <summary>Where an eager player would drive now, for simulated players.</summary>
    public virtual Vector3? Goal => null;

    public abstract Medal GetMedal(PropertyTable endData);

    /// <summary>Begins the keys of what each medal has asked for.</summary>
    public virtual string TrophyKey => Name;

    /// <summary>The scene stands; cars come next.</summary>
    public virtual void Initialize() { }
    public virtual void OnTimerGo() { }
    public virtual void StartGame() { }

    /// <summary>It is over for this player.</summary>
    public virtual void EndGame() { }

    /// <summary>Some ten times a second while it runs.</summary>
    public virtual void UpdateUi() { }

    /// <summary>Seconds since <see cref="UpdateUi"/> was called before.</summary>
    protected float Passed { get; private set; }

    internal void Update()
    {
        Passed = lastUpdate > 0 ? (float)(Clock.Time - lastUpdate) : 0;
        lastUpdate = Clock.Time;
        UpdateUi();
    }

    /// <summary>What a car's row in the list of players tells besides its place.</summary>
    public virtual void Show(LerpCar car, PlayerLabel label) => label.SetDriftPoints(GetScore(car.Owner!));

    public virtual void AddCarToList(LerpCar car) { }
    public virtual void OnPlayerDisconnected(RoomPlayer player) { }

    /// <summary>Whether nothing that a player does counts any more, though others play on.</summary>
    public virtual bool IsOut(RoomPlayer player) => false;

    /// <summary>Whom somebody who is out would like to watch first.</summary>
    public virtual bool CheersFor(RoomPlayer player) => true;

    /// <summary>This client is back in the running game.</summary>
    public virtual void OnReconnect() { }

    /// <inheritdoc cref="GameMode.TakePickup"/>
    public virtual bool TakePickup(LerpCar car, Booster.BoosterType kind) => false;

    /// <summary>The player's car has touched another player's.</summary>
    public virtual void Touch(LerpCar own, LerpCar other) { }

    /// <summary>When a car needs help, and where it goes on.</summary>
    public virtual Match.Routes.RespawnLogic? RespawnOf(Car.Driving.Tarvo_CarControllerV3 car) => new Match.Routes.FreeRoamRespawn(car);

    private static int SeatsOfFirst(int seats) => seats == SmallestSide ? 1 : Math.Max(seats / 2, SmallestSide);

    protected static void GiveControl()
    {
        if (OwnCar?.Controller is not { } car) return;
        car.canControl = true;
        car.HandbrakeDown();
    }

    protected static void TakeAwayControl()
    {
        if (OwnCar?.Controller is not { } car) return;
        (car.gasInput, car.brakeInput, car.canControl) = (0, 0, false);
        car.HandbrakeUp();
    }

    /// <summary>The player is done while others still drive, and watches any of them.</summary>
    /// <param name="reason">The key of what there is to read meanwhile; without it the player has come in, and waits.</param>
    protected static void Retire(string? reason = null)
    {
        TakeAwayControl();
        if (Hud is not { } hud) return;
        hud.EndDriving();
        hud.OnWaitingFinishUI(reason);
        hud.SpyOnGame();
    }

    /// <param name="winner">The side; none at a draw.</param>
    protected static (string Text, Color Color) WinOf(int? winner) =>
        (Say(winner switch { 0 => "redWins", 1 => "blueWins", _ => "footballDraw" }), winner is { } side ? Colors[side] : Theme.Text);

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    protected static void Notify(string key, float seconds, params ReadOnlySpan<object?> names) =>
        Hud?.NotificationPanel.ShowNotification(string.Format(CultureInfo.InvariantCulture, Say(key), names), seconds);
}
