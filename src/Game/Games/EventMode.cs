using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games;

/// <summary>A match of the event. It plays the one mini game that the room names, and turns its outcome into what the player earns.</summary>
public sealed partial class EventMode : GameMode
{
    private const float SecondsToExplain = 14;
    /// <summary>Seconds after the end of its time at which a game without a connection ends by itself.</summary>
    private const float Patience = 3;

    /// <summary>Seconds after which a room has surely replaced a master who is gone.</summary>
    private const float PatienceWithMaster = 20;
    private const string VerdictKey = "verdict";

    private BaseMiniGameConfig settings = null!;
    private BombRain bombs = null!;
    /// <summary>Seconds for which the game should have been over, though nobody has said so.</summary>
    private float late;

    // How the game has ended as this client sees it, if the master does not tell.
    private int? untold;

    /// <summary>The mini game that is played, once the scene is ready.</summary>
    public BaseMiniGame Game { get; private set; } = null!;

    /// <summary>Seconds of play. If it is set before the match begins, it replaces the game's own.</summary>
    public float PlayTime { get; set; }

    /// <summary>
    /// How the game has ended, as the number that its rules gave. Null while it goes on, and for a client without a connection that the master has not
    /// told.
    /// </summary>
    public int? Verdict => Client.Room is { } room && room.Properties.ContainsKey(VerdictKey) ? room.Properties.Get<int>(VerdictKey) : untold;

    private string Help => Game.Name + "_help";

    public override float WaitOtherPlayersTime => 20;
    public override bool PlaysInTeams => Game.PlaysInTeams;
    protected override bool CheersFor(LerpCar car) => Game.CheersFor(car.Owner!);
    protected override bool ControlsActiveFromStart => Game.ControlsAvailableFromStart;

    public override void Init()
    {
        base.Init();
        var name = Client.Room!.Properties.Get<string>(RoomPropsKey.MINI_GAME_KEY);
        settings = EventActivitiesConfig.Instance.miniGames.GetValueOrDefault(Map)?.GetValueOrDefault(name ?? "")!;
        Game = Scenes.First<BaseMiniGame>() is { } found && settings is not null ? found : throw new InvalidOperationException($"No game \"{name}\" stands in content/world/{Map}, or its room in content/settings/SpecialEvent/rooms.json.");
        if (PlayTime == 0) PlayTime = Game.PlayTime;
        SetAvailableBoosters(settings.Boosters);
        if (Game.Design.Pickups.Count > 0) SetBoostersSpawns(Places(Game.Design.Pickups));
        bombs = Object.Add<BombRain>(rain => rain.Places = Game.Design.Bombs.Count > 0
            ? Places(Game.Design.Bombs) : PartyMode.SpotsBelow(GetGameModeData().bombardmentSpawnsParent));
        Game.Initialize();
        Probes.Add("standings", () => string.Join(", ", listOfCars.Where(static car => !car.IsDestroyed).Select(
            car => $"{PlayerLabel.NameOf(car)} {Game.GetScore(car.Owner!)}")));
        Probes.Add("score", () => Game.GetScore(Client.LocalPlayer));
        if (UIObject.instance is not { } hud) return;
        hud.SetLeaderBoardActive(Game.IsDefaultLeaderBoardActive);
        hud.OffersRespawn = settings.RespawnAvailable;
        hud.InfoMoney.Active = false;
        hud.ShowHint(Help);
    }

    public override void SpawnCars(MatchCarSpawner spawner, int startPlace) => spawner.SpawnCar(Game.GetStartPoint(startPlace));

    public override void StartGame()
    {
        base.StartGame();
        // A player who starts late has not seen what the others did before.
        if (Judges.Passed > BaseMiniGame.Shortest) Judges.Return();
        Game.StartGame();
        if (Game.BoostersAvailable) StartRoutine(SpawnBoosterRoutine());
        Remember(Game.Name);
        // Label 0 shows the time that is left. The two others are the games' own.
        UIObject.instance?.infoLabels[0].SetActive(true);
        After(SecondsToExplain, () => UIObject.instance?.EndHint(Help, Game.NextStep));
    }

    public override void StartBombardment() => bombs.Begin();
    public override bool TakePickup(LerpCar car, Booster.BoosterType kind) => Game.TakePickup(car, kind);
    protected override string? RefusalOf(RespawnSystem help) => settings.RespawnAvailable || help.IsStuck ? null : "onlyStuck";
    public override RespawnLogic? RespawnOf(Tarvo_CarControllerV3 car) => Game.RespawnOf(car);
    public override void OnReconnect() => Game.OnReconnect();

    public override void Touch(LerpCar own, LerpCar other)
    {
        if (gameState == GameState.Started) Game.Touch(own, other);
    }

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        Game.AddCarToList(car);
    }

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        if (gameState == GameState.Started) Game.OnPlayerDisconnected(player);
    }

    protected override void OnTimerGo() => Game.OnTimerGo();

    protected override void SortPlayersList() => listOfCars.Sort((a, b) => StandingOf(a).CompareTo(StandingOf(b)));

    protected override void UpdateUI()
    {
        Game.Update();
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.ShowTimeLeft((int)MathF.Ceiling(Game.SecondsLeft));
    }

    protected override void Show(LerpCar car, PlayerLabel label) => Game.Show(car, label);

    protected override void CheckTime()
    {
        base.CheckTime();
        if (gameState != GameState.Started || Client.Room is not { } room) return;
        if (IsMaster && !room.Properties.ContainsKey(VerdictKey) && Game.Judge() is { } verdict) room.SetProperty(VerdictKey, verdict);
        // Without a connection nobody tells that the game is over, and a dishonest master may not tell either. Only in the latter case does this client
        // judge by itself.
        late = Game.SecondsLeft <= 0 && (!Client.InRoom || Game.IsTimeUp) ? late + gameLoopStepValue : 0;
        var isUntold = late > (Client.InRoom ? PatienceWithMaster : Patience);
        if (isUntold && Client.InRoom) untold = Game.Judge();
        if (room.Properties.ContainsKey(VerdictKey) && Game.IsOver || isUntold) EndGame();
    }

    // The order in the list: by score, and among equals by who came first to the room, so that it is the same on every screen.
    private (int, int) StandingOf(LerpCar car) => (-Game.GetScore(car.Owner!), car.Owner!.Number);

    private static void Remember(string game)
    {
        var played = Store.Main.Get<string[]>(MiniGameChoice.PlayedKey) ?? [];
        if (!played.Contains(game)) Store.Main.Set(MiniGameChoice.PlayedKey, played.Append(game).ToArray());
    }

    private Transform[] Places(List<Vector3> places)
    {
        var group = new SceneObject("Places", Game.Object);
        return [.. places.Select(place =>
        {
            var spot = new SceneObject("Place", group).Transform;
            spot.Position = place;
            return spot;
        })];
    }
}
