using System.Globalization;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>Why a car drops its gears.</summary>
public enum LooseBy
{
    /// <summary>The hunter has rammed it.</summary>
    Hit,
    Fist,
    /// <summary>Its player has left.</summary>
    Disconnect,
}

// Gears: out of the well, into cars, and out of them again.
public sealed partial class Hunt
{
    private const int GearsAPlayer = 10, Pool = 64;
    private const float SecondsBetweenGears = 4, SecondsOfPause = 1.5f;
    private const double SecondsOnGround = 30;
    /// <summary>Metres along each side in which gears fall around the well, and around a car that loses them.</summary>
    private const float Spread = 10, WiderSpread = 20;
    private const float SecondsToWin = 15;

    private readonly GearBook gears = new();
    private readonly Dictionary<int, BoosterGear> spawnedGears = [];
    private readonly Stack<BoosterGear> gearsPool = [];
    /// <summary>Gears that the master throws out or puts back next; empty at all other times.</summary>
    private readonly List<int> due = [];

    // How many gears each car had before it lost some, and until when they still count.
    private readonly Dictionary<LerpCar, (int Count, double Until)> lost = [];

    private SceneObject gearsParent = null!;
    private Well well = null!;
    private float heldFor;

    // Room time up to which, as far as this client has heard, nobody held enough gears to win.
    private double freeAt;
    private int shownSeconds = -1;

    private static int MaxGears => Client.Room!.MaxPlayers * GearsAPlayer;

    private void PrepareGears()
    {
        var spot = GetGameModeData().gearsSpawnPoint?.Position ?? MatchMap.Instance!.RespawnPositionArena[0].Transform.Position;
        well = Template.Create<Well>("Well")!;
        well.Transform.Position = spot;
        gearsParent = new SceneObject("GearsPool");
        for (var i = 0; i < Pool; i++) gearsPool.Push(MakeGear());
        Probes.Add("gears", () => gears.Count);
        Probes.Add("gears.ground", () => spawnedGears.Count);
        Probes.Add("gears.cars", () => listOfCars.Where(static car => !car.IsDestroyed).Sum(static car => car.Gears.Count));
        Probes.Add("gears.waiting", () => gears.CountIn(GearPlace.Waiting));
        Probes.Add("gears.mine", () => localPlayerCar.Alive()?.Gears.Count ?? 0);
    }

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        foreach (var (id, _) in gears.All) Assign(id, car);
    }

    /// <summary>The master feeds the well: one new gear at a time, all that nobody came for, and those of players who have left.</summary>
    private IEnumerator FeedWell()
    {
        while (gameState != GameState.Ended)
        {
            yield return Wait.RealSeconds(SecondsOfPause);
            if (IsMaster && IsHere)
            {
                foreach (var (id, gear) in gears.All)
                    if (gear.Where == GearPlace.Waiting || gear.Where == GearPlace.InCar && Client.Room!.Find(gear.Car) is null) due.Add(id);
                if (gears.Count < MaxGears)
                {
                    due.Add(gears.FreeId);
                    if (PlayfabController.specialGameEvent) SpawnPumpkinRequest();
                }
                foreach (var id in due) View.Call(To.All, SpawnGear, id, Landing.Near(well.Transform.Position, Spread));
                due.Clear();
            }
            yield return Wait.RealSeconds(SecondsBetweenGears);
        }
    }

    private void PutBackOldGears()
    {
        gears.FindLyingSince(Client.ServerTime - SecondsOnGround, due);
        foreach (var id in due) View.Call(To.All, ReturnGearToPool, id);
        due.Clear();
    }

    [Remote(From = Caller.Master)]
    private void SpawnGear(int id, Vector3 position, CallInfo info)
    {
        if (id < 1 || id > MaxGears || !Judges.IsPlace(position)) return;
        // A gear that a present player's car holds can't come out of the well.
        if (gears.All.TryGetValue(id, out var known) && known.Where == GearPlace.InCar && known.Taken < info.SentAt - SecondsToHear
            && !Judges.Believe(Client.Room?.Find(known.Car) is null, "has that gear", info)) return;
        if (!gears.Throw(id, position, info.SentAt)) return;
        Assign(id);
        well.Open(() =>
        {
            // While the well opened, the gear may have been thrown anew, or taken: after a pause in the connection both messages arrive at once.
            if (gears.All[id] is { Where: GearPlace.OnGround } gear && gear.Thrown == info.SentAt) Lay(id, well.Mouth, position, lowest: 5, highest: 7);
        });
    }

    [Remote]
    private void GetGear(int seedId, int ownerId, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        var car = Manager.GetPlayerCar(info.Sender);
        if (ownerId != info.Sender.Number || !CanPick(seedId, car, info) || !gears.Take(seedId, ownerId, info.SentAt)) return;
        Assign(seedId);
        if (spawnedGears.Remove(seedId, out var gear)) gear.FlyInto(car?.Transform, Store);
        if (car is null) return;
        car.TimeLastGearPickUp = info.SentAt;
        if (car.IsMine && car.Gears.Count >= gearsToWin) infoGameMode.HoldGEARSMassage();
    });

    // Whether a car can take a gear: where it lies, or on its way there.
    private bool CanPick(int id, LerpCar? car, in CallInfo info) =>
        info.Sender.IsLocal || Judges.IsBlind || !gears.All.TryGetValue(id, out var gear) || info.SentAt <= gear.Thrown
        || Judges.Believe(Judges.WasNear(car, gear.Spot, info)
            || spawnedGears.TryGetValue(id, out var shown) && Judges.WasNear(car, shown.Transform.Position, info), "was near that gear", info);

    [Remote(From = Caller.Master)]
    private void ReturnGearToPool(int gearId, CallInfo info)
    {
        if (gears.PutBack(gearId, info.SentAt) && spawnedGears.Remove(gearId, out var gear)) gear.FlyInto(null, Store);
    }

    /// <summary>
    /// Scatters all gears of a car around it. The client of the player who knocks them out calls this, and they count for him. When a player has left, the
    /// master calls it, and they count for nobody.
    /// </summary>
    public void LooseSeeds(LerpCar car, LooseBy by)
    {
        if (car.Gears.Count == 0 || car.Owner is not { } owner) return;
        int[] ids = [.. car.Gears];
        var place = car.Position;
        View.Call(To.All, LooseGearsRPC, ids, ids.Select(_ => Landing.Near(place, WiderSpread)).ToArray(), owner.Number, by, place);
    }

    [Remote]
    private void LooseGearsRPC(int[] ids, Vector3[] positions, int looserId, LooseBy looseBy, Vector3 looserCarPosition, CallInfo info) =>
        Judges.WhenSeen(info, () => Scatter(ids, positions, looserId, looseBy, looserCarPosition, info));

    private void Scatter(int[] ids, Vector3[] positions, int looserId, LooseBy looseBy, Vector3 looserCarPosition, in CallInfo info)
    {
        var looser = listOfCars.Find(car => NumberOf(car) == looserId);
        if (ids.Length != positions.Length || !CanKnockOut(looser, looseBy, info)
            || !Array.TrueForAll(positions, place => Vector3.Distance(place, looserCarPosition) < 2 * WiderSpread + Landing.Deepest)) return;
        var count = 0;
        for (var i = 0; i < ids.Length; i++)
        {
            if (!gears.All.ContainsKey(ids[i]) || !gears.Throw(ids[i], positions[i], info.SentAt)) continue;
            Assign(ids[i]);
            Lay(ids[i], looserCarPosition + 2 * Vector3.UnitY, positions[i], lowest: 2, highest: 6);
            count++;
        }
        if (looser is { IsMine: true } && looseBy == LooseBy.Fist)
        {
            infoGameMode.GameModeTutorialMessage(false);
            Notify("fistY", 5, info.Sender.Name.ToUpperInvariant());
        }
        if (looseBy == LooseBy.Disconnect || GameManager.Instance!.GetPlayerCar(info.Sender) is not { } knocker) return;
        knocker.KnockedGears += count;
        if (looseBy != LooseBy.Fist) return;
        knocker.CarVFX?.DisableVFX<Fist>();
        looser?.CarVFX?.EnableVFX<FistHit>();
    }

    private bool CanKnockOut(LerpCar? looser, LooseBy by, in CallInfo info)
    {
        if (by == LooseBy.Disconnect) return info.FromMaster;
        if (info.Sender.IsLocal || Judges.IsBlind) return true;
        var knocker = Manager.GetPlayerCar(info.Sender);
        // A player may scatter his own gears as he likes.
        if (knocker is not null && knocker == looser) return true;
        return Judges.Met(knocker, looser, info)
            && (by == LooseBy.Hit ? Judges.Believe(HasHeld(knocker!), "hunts", info) : Judges.MayUse(Booster.BoosterType.Fist, info, lasts: Settings.fistTime));
    }

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        if (IsMaster && gameState == GameState.Started && GameManager.Instance!.GetPlayerCar(player) is { } car) LooseSeeds(car, LooseBy.Disconnect);
        base.OnPlayerLeftRoom(player);
    }

    /// <summary>The match ends once enough gears have been held for long enough without a break, even if the leader has changed meanwhile.</summary>
    private void WatchHold(float passed)
    {
        var leader = listOfCars.Find(static car => !car.IsDestroyed && car.Gears.Count >= gearsToWin);
        if (leader is null) (heldFor, freeAt) = (0, Client.ServerTime - Unheard);
        else if (heldFor == 0) TellOf(leader);
        if (leader is not null) heldFor += passed;
        CountDown();
        if (heldFor > SecondsToWin) CallEnd();
    }

    private void TellOf(LerpCar leader)
    {
        if (!leader.IsMine) Notify("huntWin", 5, PlayerLabel.NameOf(leader), gearsToWin);
        else if (!infoGameMode.IsTeaching) Notify("HoldGears", 5);
    }

    /// <summary>Counts down how long the leader still has to hold his gears. The match may run out before.</summary>
    private void CountDown()
    {
        var seconds = heldFor > 0 ? (int)MathF.Ceiling(Math.Max(Math.Min(SecondsToWin - heldFor, endTimerValue - gameTime), 0)) : -1;
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        UIObject.instance?.Counter.SetValue(seconds, isModest: true);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        gears.Doubt();
    }

    protected override void Answer(RoomPlayer asking)
    {
        if (IsMaster) TellPumpkins(asking);
        if (Holder is { Owner: { } owner })
            View.Call(asking, SyncDataAfterReconnectResponse, owner, lastTime,
                new PropertyTable(gears.All.Select(static known => new KeyValuePair<string, object?>($"{known.Key}", known.Value.Write()))));
    }

    [Remote]
    private void SyncDataAfterReconnectResponse(RoomPlayer currentHunter, double timestamp, PropertyTable known, CallInfo info)
    {
        if (!HasAsked) return;
        foreach (var (key, value) in known)
        {
            if (!int.TryParse(key, CultureInfo.InvariantCulture, out var id) || id < 1 || id > MaxGears) continue;
            if (!Gear.TryRead(value as string, out var gear) || !gears.Learn(id, gear)) continue;
            Assign(id);
            if (spawnedGears.Remove(id, out var shown)) Store(shown);
            if (gear.Where == GearPlace.OnGround) Lay(id, gear.Spot, gear.Spot, lowest: 0, highest: 0);
        }
        if (info.FromMaster)
            foreach (var id in gears.Settle())
            {
                Assign(id);
                if (spawnedGears.Remove(id, out var shown)) Store(shown);
            }
        if (Learn(currentHunter, timestamp) is { } car) Give(car);
    }

    /// <summary>Throws a gear onto its spot.</summary>
    /// <param name="lowest">Metres: the top of its way lies between this height and <paramref name="highest"/>.</param>
    private void Lay(int id, Vector3 from, Vector3 to, float lowest, float highest)
    {
        if (spawnedGears.Remove(id, out var shown)) Store(shown);
        var gear = spawnedGears[id] = gearsPool.TryPop(out var free) ? free : MakeGear();
        gear.Object.Active = true;
        gear.Throw(id, from, to, lowest, highest);
        gear.GearsOfHunter(Holder is { IsMine: true });
    }

    private void Store(BoosterGear gear)
    {
        gear.Object.Active = false;
        gearsPool.Push(gear);
    }

    private BoosterGear MakeGear()
    {
        var gear = Template.Create<BoosterGear>("NewBoosters/BoosterGear", gearsParent)!;
        gear.Object.Active = false;
        return gear;
    }

    // Cars hold the gears that the book says they have.
    private void Assign(int id)
    {
        foreach (var car in listOfCars) Assign(id, car);
    }

    private void Assign(int id, LerpCar car)
    {
        var has = gears.IsIn(id, NumberOf(car));
        if (has == car.Gears.Contains(id)) return;
        if (has)
        {
            car.Gears.Add(id);
            return;
        }
        lost[car] = (MostOf(car), Clock.RealTime + SecondsToHear);
        car.Gears.Remove(id);
    }

    /// <summary>The gears of a car, with those that it lost a moment before.</summary>
    private int MostOf(LerpCar car) =>
        lost.TryGetValue(car, out var before) && Clock.RealTime < before.Until ? Math.Max(before.Count, car.Gears.Count) : car.Gears.Count;

    /// <summary>
    /// No player ends with more gears than he was seen with. Those that he lost a moment before still count, as he may not have heard of it.
    /// </summary>
    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        if (Manager.GetPlayerCar(info.Sender) is not { } car)
        {
            if (HasLeft(info.Sender)) base.SyncEndData(data, info);
            return;
        }
        var most = MostOf(car);
        if (!info.Sender.IsLocal && !Judges.IsBlind && !Judges.Believe(data.Get<byte>(GearsKey) <= most, "has so many gears", info)) data[GearsKey] = (byte)most;
        base.SyncEndData(data, info);
    }
}
