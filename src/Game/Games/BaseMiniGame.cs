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
    /// <summary>Seconds for which the start signal stands before other news is shown.</summary>
    protected const float SecondsOfStart = 1.5f;

    /// <summary>Seconds by which the clocks of two players may differ.</summary>
    protected const float ClocksApart = 5;

    /// <summary>Seconds before which no game can be won.</summary>
    internal const float Shortest = 20;

    /// <summary>The fewest places of the first side, except in a room for two players, where each side has one.</summary>
    private const int SmallestSide = 2;

    /// <summary>The colours of the first and the second side.</summary>
    protected static readonly Color[] Colors = [PlayerLabel.Red, PlayerLabel.Blue];

    private Tally? seen;
    private double lastUpdate;

    public MiniGameDesign Design { get; internal set; } = null!;

    /// <summary>The name of the game in rooms, texts and settings.</summary>
    public string Name => Design.Name;

    /// <summary>Seconds that the game lasts, unless its rules end it sooner.</summary>
    public abstract float PlayTime { get; }

    /// <summary>Seconds that the clock shows.</summary>
    public virtual float SecondsLeft => Math.Max(Mode.PlayTime - Mode.gameTime, 0);

    /// <summary>
    /// Null while the game goes on, else a number for how it has ended. The room's master decides, so that the game ends for all alike;
    /// the other clients check him by calling this, too. So the answer may not rest on what the master alone has written or dealt.
    /// </summary>
    public virtual int? Judge() => SecondsLeft <= 0 ? 0 : null;

    /// <summary>Whether the game can be over as this client sees it. A client that was away believes the master, once the game has lasted long enough.</summary>
    public bool IsOver => IsTimeUp || !Mode.Judges.HasSeenAll && Mode.Judges.Passed > Shortest || Judge() is not null;

    /// <summary>Whether the time is up, by a clock that no other player can set.</summary>
    internal bool IsTimeUp => Math.Max(Mode.gameTime, Mode.Judges.Passed) > LongestTime - ClocksApart;

    /// <summary>Seconds after which the game ends in any case.</summary>
    protected virtual float LongestTime => Mode.PlayTime;

    /// <summary>Whether cars may drive as soon as the game begins.</summary>
    public virtual bool ControlsAvailableFromStart => true;

    /// <summary>Whether the usual pickups appear.</summary>
    public virtual bool BoostersAvailable => true;

    /// <summary>Whether the players are listed by their scores.</summary>
    public virtual bool IsDefaultLeaderBoardActive => true;

    /// <summary>Whether players have sides, and can't harm their own.</summary>
    public virtual bool PlaysInTeams => false;

    /// <summary>The words of the table of results.</summary>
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

    /// <summary>Whether this client decides what is decided once for the room. If it leaves, another one goes on.</summary>
    protected static bool IsMaster => LocalPlayer.IsMaster;

    /// <summary>0 or 1: the first half of a room's start places is one side, the second half the other.</summary>
    /// <param name="seats">How many players the room is made for.</param>
    public static int GetTeamByStartPlace(int startPlace, int seats) => startPlace >= SeatsOfFirst(seats) ? 1 : 0;

    public static int GetTeamByStartPlace(RoomPlayer player) => GetTeamByStartPlace(player.GetStartPlace(), Room.MaxPlayers);

    public virtual Transform GetStartPoint(int startPlace)
    {
        var stand = new SceneObject($"Start {startPlace}", Object).Transform;
        var place = Design.Starts[StartOf(startPlace, Room.MaxPlayers, Design.Starts.Count)];
        (stand.Position, stand.Rotation) = (place.position, place.rotation);
        return stand;
    }

    /// <summary>The start of a place in a room of any size: the first half of the map's starts is for the first side, the second half for the other.</summary>
    internal static int StartOf(int startPlace, int seats, int starts)
    {
        var side = GetTeamByStartPlace(startPlace, seats);
        var (first, half) = (side * SeatsOfFirst(seats), Math.Max(starts / 2, 1));
        return (side * half + (startPlace - first) % half) % starts;
    }

    /// <summary>A player's score so far, by which the players are ranked. For others it is no more than this client has seen them earn.</summary>
    public int GetScore(RoomPlayer player) => Seen.Believe(player, CountOf(player), MoreOf(player));

    /// <summary>The score as the player's own game counts it.</summary>
    protected virtual int CountOf(RoomPlayer player) => player.GetScore();

    /// <summary>Points that a player may have though nobody has seen him earn them, such as those for staying alive.</summary>
    protected virtual int MoreOf(RoomPlayer player) => 0;

    /// <summary>The points that each player was seen to earn. What others report is added here once it is believed.</summary>
    protected Tally Seen => seen ??= new Tally(Mode.Judges, BestPace);

    /// <summary>Points that the best player earns in a second.</summary>
    protected virtual float BestPace => 1;

    /// <summary>A player's result in the end, as all others know it.</summary>
    public virtual PropertyTable GetEndData(RoomPlayer player) => new() { [ScoreExtensions.PlayerScoreProp] = GetScore(player) };

    /// <summary>What only the player's own game has counted. It can decide about the medal, but not about the place.</summary>
    public virtual PropertyTable OwnData => [];

    /// <summary>By how much a player's rank may exceed what this client has seen, in games whose ranks grow with the distance driven.</summary>
    public virtual int RankLeeway => 0;

    /// <summary>The number by which the results are ordered. The greatest wins, and equals share a place.</summary>
    public virtual int GetRank(PropertyTable endData) => endData.Get<int>(ScoreExtensions.PlayerScoreProp);

    /// <summary>The number that is kept as the player's record; 0 for none.</summary>
    public virtual int GetRecord(PropertyTable endData) => GetRank(endData);

    /// <summary>The place, from 0, of a player behind these better ranks. Equals share a place.</summary>
    public virtual int PlaceBehind(IEnumerable<int> better) => better.Distinct().Count();

    /// <summary>What all players read when the game is over, such as who has won.</summary>
    public virtual (string Text, Color Color) Outcome => (Say("finish"), Theme.Text);

    /// <summary>The key of what the player has to do next, to be read once the help has gone.</summary>
    public virtual string NextStep => "";

    /// <summary>Where simulated players drive now.</summary>
    public virtual Vector3? Goal => null;

    public abstract Medal GetMedal(PropertyTable endData);

    /// <summary>The beginning of the keys of the texts that tell what each medal asks for.</summary>
    public virtual string TrophyKey => Name;

    /// <summary>Called when the scene is ready, before cars are made.</summary>
    public virtual void Initialize() { }
    /// <summary>Called when the players read "go", a moment before <see cref="StartGame"/>.</summary>
    public virtual void OnTimerGo() { }
    public virtual void StartGame() { }

    /// <summary>Called when the game is over for this player.</summary>
    public virtual void EndGame() { }

    /// <summary>Called some ten times a second while the game runs.</summary>
    public virtual void UpdateUi() { }

    /// <summary>Seconds since the last call of <see cref="UpdateUi"/>.</summary>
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

    /// <summary>Whether a player is out while others play on.</summary>
    public virtual bool IsOut(RoomPlayer player) => false;

    /// <summary>Whether a player who is out would like to watch this one first.</summary>
    public virtual bool CheersFor(RoomPlayer player) => true;

    /// <summary>Called when this client is back in the running game.</summary>
    public virtual void OnReconnect() { }

    /// <inheritdoc cref="GameMode.TakePickup"/>
    public virtual bool TakePickup(LerpCar car, Booster.BoosterType kind) => false;

    /// <summary>Called when the player's car has touched another player's.</summary>
    public virtual void Touch(LerpCar own, LerpCar other) { }

    /// <summary>The rules by which a car is put back on the road.</summary>
    public virtual Match.Routes.RespawnLogic? RespawnOf(Car.Driving.Tarvo_CarControllerV3 car) => new Match.Routes.FreeRoamRespawn(car);

    private static int SeatsOfFirst(int seats) => seats == 2 ? 1 : Math.Max(seats / 2, SmallestSide);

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

    /// <summary>Lets a player who is done watch those who still drive.</summary>
    /// <param name="reason">The key of the text that tells why; without it the player has finished, and waits.</param>
    protected static void Retire(string? reason = null)
    {
        TakeAwayControl();
        if (Hud is not { } hud) return;
        hud.EndDriving();
        hud.OnWaitingFinishUI(reason);
        hud.SpyOnGame();
    }

    /// <param name="winner">The winning side; null at a draw.</param>
    protected static (string Text, Color Color) WinOf(int? winner) =>
        (Say(winner switch { 0 => "redWins", 1 => "blueWins", _ => "footballDraw" }), winner is { } side ? Colors[side] : Theme.Text);

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    protected static void Notify(string key, float seconds, params ReadOnlySpan<object?> names) =>
        Hud?.NotificationPanel.ShowNotification(string.Format(CultureInfo.InvariantCulture, Say(key), names), seconds);
}
