using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>One car has the trophy, which all others want, or which its holder wants to be rid of. The match ends for all at once.</summary>
public abstract partial class PartyMode : GameMode, ITrophyMatch
{
    /// <summary>In a room for at least this many players, a player who is left alone need not play out the last minutes.</summary>
    private const int ManyPlayers = 4;
    private const float LastSeconds = 120;
    private const float SecondsToRead = 4;

    /// <summary>The players who have brought a car into the match so far.</summary>
    private readonly HashSet<RoomPlayer> brought = [];

    protected InfoGameMode infoGameMode = null!;

    protected static float endTimerValue => GetGameModeData().endTimerValue;
    protected static OrvoSettings Settings => OrvoSettings.Instance;

    public override void Init()
    {
        base.Init();
        PartyTemplates.Register();
        Current<ITrophyMatch>.It = this;
        infoGameMode = Object.Add<InfoGameMode>();
        Probes.Add("holder", () => Holder is { } car ? PlayerLabel.NameOf(car) : "nobody");
        Probes.Add("holder.mine", () => Holder is { IsMine: true } ? 1 : 0);
        Probes.Add("standings", () => string.Join(", ", listOfCars.Where(static car => !car.IsDestroyed).Select(Standing)));
    }

    public override void StartGame()
    {
        base.StartGame();
        StartRoutine(SpawnBoosterRoutine());
        UIObject.instance?.infoLabels[0].SetActive(true);
        if (Judges.Passed < Late) return;
        // The match has been going on without this player, so the others tell him how things stand.
        AwaitNews();
        // The master tells each player the time that he has counted for him. Nobody does so for the master, who has no answer to wait for.
        if (IsMaster) unsureUntil = 0;
        Ask();
    }

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        // Messages about this car that came before it was built are lost, so the others are asked. That is not needed for a player who only brings
        // another car.
        var isFirst = car.Owner is not { } owner || brought.Add(owner);
        if (isFirst && gameState == GameState.Started) Ask();
    }

    protected override void OnFrame()
    {
        if (gameState == GameState.Started)
        {
            if (IsHere) PlayOn(Clock.RealFrameTime);
            else PlayAlone(Clock.RealFrameTime);
            NoteTime();
        }
        MarkHolder();
    }

    protected override string? RefusalOf(RespawnSystem help) => help.IsStuck ? null : "onlyStuck";

    /// <summary>What happens in each frame of play while the player is connected: times are counted, and the trophy finds a holder.</summary>
    /// <param name="passed">Real seconds since the last frame: slow pictures must not make long matches.</param>
    protected abstract void PlayOn(float passed);

    /// <summary>The same while the connection is down, when the others play on without this player.</summary>
    protected virtual void PlayAlone(float passed) { }

    /// <summary>What the car has reached so far, for scripts.</summary>
    protected abstract string Standing(LerpCar car);

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.ShowTimeLeft(Math.Max((int)endTimerValue - (int)gameTime, 0));
    }

    protected override void CheckTime()
    {
        base.CheckTime();
        if (gameTime > endTimerValue) CallEnd();
        // Others have said so while this player could not judge it. Now he can.
        else if (isSaidOver && IsOver) EndGame();
    }

    protected void EndForTheLastCar()
    {
        if (IsLastCar) CallEnd();
    }

    private bool IsLastCar => listOfCars.Count == 1 && Client.Room?.MaxPlayers >= ManyPlayers && endTimerValue - gameTime < LastSeconds;

    // The match goes on, whoever leaves. Only near its end a player who is left alone is done early: see EndForTheLastCar.
    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        if (gameState == GameState.Started && Client.Room is { PlayerCount: 1 }) Notify("taskSystem_notEnoughtPlayers", SecondsToRead);
    }

    /// <summary>All places that stand below another one in the tree of the scene, in their order.</summary>
    public static Transform[] SpotsBelow(Transform? parent) =>
        parent is null ? [] : [.. parent.Children.SelectMany(static spot => SpotsBelow(spot).Prepend(spot))];

    /// <summary>A time in whole seconds for the statistics. More than five minutes can't be true, as no match is longer.</summary>
    protected static int WholeSeconds(float time) => float.IsFinite(time) ? (int)Math.Clamp(time, 0, 300) : 0;

    protected static void Notify(string key, float seconds, params ReadOnlySpan<object?> names) =>
        UIObject.instance?.NotificationPanel.ShowNotification(string.Format(LocalizationService.Instance.GetTextByKey(key), names), seconds);
}
