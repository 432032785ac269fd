using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>
/// A well throws out gears, and all players but one gather them. That one is the hunter: a player whom he rams loses all gears and hunts in his
/// place.
/// </summary>
public sealed partial class Hunt : PartyMode
{
    private const string GearsKey = "gears", KnockedKey = "knockedGears", PickUpKey = "timeLastPickUp";
    private const int gearsToWin = 10;

    private static readonly CacheIntString Counts = new(static count => count, static count => count.ToString(CultureInfo.InvariantCulture), initMin: 0, initMax: 160, initStep: 1);

    /// <summary>How often the player has become the hunter.</summary>
    private byte bombGets;
    /// <summary>The room was opened for two teams.</summary>
    private bool commandGame;

    // Once the other side has left, those who stay hunt each other.
    public override bool PlaysInTeams => commandGame
        && listOfCars.Exists(static car => !car.IsDestroyed && car.Owner?.GetTeam() != Client.LocalPlayer.GetTeam());

    public override string Emblem => "Hunt";
    protected override string Sign => Holder is { IsMine: true } ? "HunterOnOwnRoof" : "HunterOnRoof";

    protected override Goal? WayTo => Holder switch
    {
        { IsMine: false } other => new(other.Position, WaypointType.Hunt),
        { } => WayToPrey,
        _ => null,
    };

    /// <summary>Of those whom the hunter may ram, the one with most gears: the cars are sorted by them.</summary>
    private Goal? WayToPrey
    {
        get
        {
            foreach (var car in listOfCars)
                if (car is { IsDestroyed: false, IsMine: false } && !IsFriend(car)) return new(car.Position, WaypointType.Custom);
            return null;
        }
    }

    public override void Init()
    {
        base.Init();
        commandGame = Client.Room?.Properties.Get<bool>(RoomPropsKey.COMMAND_GAME_KEY) ?? false;
        PrepareGears();
    }

    public override void StartGame()
    {
        base.StartGame();
        localPlayerCar.Alive()?.CarUI.HuntCarUILocalPanel.SetActive(true);
        StartRoutine(FeedWell());
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        SetPassage(isHunter: false);
        foreach (var car in listOfCars)
            if (!car.IsDestroyed) GearHoard.Hide(car.Object);
    }

    /// <summary>
    /// The hunter passes the hunt on to a car that he touches. A player with the fist knocks the gears out of any car but the hunter's.
    /// </summary>
    internal static Passed By(in Touching touch) => touch switch
    {
        { IsOtherSafe: true } => Passed.Nothing,
        { IHold: true, IsTeammate: false } => Passed.Hunt,
        { IHold: false, HasFist: true, OtherHolds: false, OtherHasGears: true } => Passed.Gears,
        _ => Passed.Nothing,
    };

    private protected override void Pass(LerpCar own, LerpCar other, in Touching touch)
    {
        switch (By(touch))
        {
            case Passed.Hunt:
                GiveTo(other, SetNewHunter);
                break;
            case Passed.Gears:
                own.Tacom.DisableAllBoosters();
                LooseSeeds(other, LooseBy.Fist);
                break;
        }
    }

    /// <summary>Somebody hunts from now on.</summary>
    /// <param name="setThroughBombardment">Only sent along: nothing reads it.</param>
    [Remote(SetNewHunter)]
    private void OnNewHunter(RoomPlayer newOwner, double timestamp, bool setThroughBombardment, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        if (IsLate(timestamp) || !CanHandOn(newOwner, timestamp, info) || Learn(newOwner, timestamp) is not { } car) return;
        var before = Holder;
        if (before is not null)
        {
            // The client of the player who rammed the car scatters its gears.
            if (before.IsMine) LooseSeeds(car, LooseBy.Hit);
            Protect(before);
        }
        Give(car);
        if (car.IsMine) BeginToHunt(timestamp, info);
        WatchGiver(before, car, timestamp, info);
    });

    private void BeginToHunt(double timestamp, in CallInfo info)
    {
        Confirm(SetNewHunter, timestamp, info);
        bombGets++;
        if (!infoGameMode.IsTeaching) Notify("newHunterY", 5);
        UIObject.instance?.PlayClip(Settings.getBombClip);
    }

    public override bool Shows(Car.Panels.CarUIPanel panel) => panel is Car.Panels.HuntUIPanelRemotePlayer;

    protected override void PlayOn(float passed)
    {
        HandOut(SetNewHunter, passed);
        if (Holder is not null) EndForTheLastCar();
        WatchHold(passed);
        if (IsMaster) PutBackOldGears();
    }

    protected override void Give(LerpCar car)
    {
        base.Give(car);
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnBombOwnerChanged(car);
        car.CarVFX?.EnableVFX<GetBomb>();
        SetPassage(isHunter: car.IsMine);
        foreach (var (_, gear) in spawnedGears) gear.GearsOfHunter(car.IsMine);
    }

    protected override void Show(LerpCar car, PlayerLabel label)
    {
        var (isHunter, count) = (car == Holder, car.Gears.Count);
        GearHoard.Show(car.Object, car.TriggerSize.Y, count, car.IsMine);
        // Names make room for the ring of gears. The hunter's name need not: his sign hangs above it.
        car.CarUI.Raise(count > 0 && !isHunter ? GearHoard.Room : 0);
        label.TimeGame = Counts[count];
        label.SetStatusInHunt(isHunter ? 0 : count >= gearsToWin ? 1 : -1);
        var team = TeamOf(car);
        label.SetTeam(team);
        HuntPanelOf(car).UpdatePanel(car.IsMine, count, gearsToWin, isHunter, (int)team);
        if (car.IsMine) HuntPanelOf(car).SetProgressbarFillAmount(Math.Min((float)count / gearsToWin, 1));
    }

    protected override void UpdateUI()
    {
        base.UpdateUI();
        if (commandGame) UIObject.instance?.ShowTeams(GearsOf(RoomTeam.red), GearsOf(RoomTeam.blue));
    }

    protected override string Standing(LerpCar car) => $"{PlayerLabel.NameOf(car)} {car.Gears.Count}";

    protected override void SortPlayersList() => listOfCars.Sort(static (a, b) =>
        Order((b.Gears.Count, a.TimeLastGearPickUp, NumberOf(a)), (a.Gears.Count, b.TimeLastGearPickUp, NumberOf(b))));

    protected override void SortEndPlayersList(List<EndPlayer> rows) => rows.Sort(static (a, b) => Order(
        (b.endData.Get<byte>(GearsKey), a.endData.Get<double>(PickUpKey), a.player.Number),
        (a.endData.Get<byte>(GearsKey), b.endData.Get<double>(PickUpKey), b.player.Number)));

    protected override bool HasReached(EndPlayer row) => row.endData.Get<double>(PickUpKey) > 0;

    protected override Medal GetMedalFromData(PropertyTable data) =>
        data.TryGet<int>(KnockedKey, out var knocked) ? Medals.ForHunt(knocked, gearsToWin) : Medal.None;

    protected override PropertyTable ReachedBy(LerpCar car) =>
        new() { [PickUpKey] = car.TimeLastGearPickUp, [KnockedKey] = car.KnockedGears, [GearsKey] = (byte)car.Gears.Count };

    // Gears decide here, and the table shows them.
    protected override float SecondsIn(PropertyTable data) => 0;

    protected override void TellOfMatch(bool hasWon, PropertyTable data)
    {
        if (hasWon) PlayfabController.UpdatePlayerStatistics("totalhuntwins", 1);
        if (bombGets == 0) Journal.Count(Feat.MatchWithoutBomb);
        if (PlayfabController.specialGameEvent) UIObject.instance?.AddAward("collectedPumpkins", pumpkin, Contract.Currency.SP);
    }

    // The match also ends once enough gears have been held for long enough.
    protected override bool IsNearlyOver => base.IsNearlyOver || heldFor > 0 && Client.ServerTime - freeAt > SecondsToWin - ClocksApart;

    private RoomTeam TeamOf(LerpCar car) => commandGame && car.Owner is { } owner ? owner.GetTeam() : RoomTeam.none;

    private bool IsFriend(LerpCar car) => PlaysInTeams && TeamOf(car) == Client.LocalPlayer.GetTeam();

    private int GearsOf(RoomTeam team)
    {
        var sum = 0;
        foreach (var car in listOfCars)
            if (!car.IsDestroyed && TeamOf(car) == team) sum += car.Gears.Count;
        return sum;
    }

    // Callers swap the gears of the two players, so that the one with more of them comes first. Among equals it is the one who has had them for longer.
    private static int Order((int Gears, double Since, int Number) a, (int Gears, double Since, int Number) b) => a.CompareTo(b);

    /// <summary>Opens the ways that only the hunter may take to the player's car, or closes them.</summary>
    private static void SetPassage(bool isHunter) => PhysicsWorld.LetCollide(GameLayers.CarCollider, GameLayers.OpenToHunter, !isHunter);

    private static Car.Panels.HuntUIPanelLocalPlayer HuntPanelOf(LerpCar car) =>
        car.IsMine ? car.CarUI.HuntCarUILocalPanel : car.CarUI.HuntUIPanelRemotePlayer;
}
