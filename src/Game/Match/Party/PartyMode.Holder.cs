using Orvo.Contract;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// Who holds the trophy, as the crown, the bomb and the hunt are called below. Of all messages about it the latest counts, so that all clients agree
// in whatever order they hear them.
public abstract partial class PartyMode
{
    /// <summary>Seconds for which a car is safe after it was robbed or has passed something on.</summary>
    protected const float SafeSeconds = 5;

    private const float SecondsToHandOut = 0.5f;

    /// <summary>Seconds in which a player who has dropped out may come back to his trophy.</summary>
    private const float SecondsToReturn = 5;
    private const float HeightOverRoof = 0.35f;

    /// <summary>Seconds in which several players may pass the trophy on, each before he has heard that others did, too.</summary>
    protected const double SecondsToHear = 3;

    /// <summary>Room time of the latest message about who has the trophy.</summary>
    protected double lastTime;

    private LerpCar? holder, formerHolder;

    // The player who got the trophy last, even if his car has gone since.
    private RoomPlayer? carrier;
    private double formerHolderUntil;
    private float withoutHolder;
    /// <summary>The car over which the sign hangs.</summary>
    private LerpCar? marked;

    // The last hand-over that this client did not believe, as the giver was not seen near the receiver. And the players who have already refused one.
    private (RoomPlayer To, double At) doubted;
    private readonly HashSet<RoomPlayer> refusing = [];
    private SceneObject? sign;

    public override LerpCar? Holder => holder.Alive();
    /// <summary>The shape that jumps up from a car when it gets the bomb or the hunt.</summary>
    public virtual string Emblem => "Bomb";
    /// <summary>Whether a panel belongs over its car now.</summary>
    public abstract bool Shows(CarUIPanel panel);

    /// <summary>The template that hangs over the holder's roof: everybody sees at once whose car it is.</summary>
    protected abstract string Sign { get; }

    /// <summary>Who had the trophy before, for as long as somebody may still believe that he has it.</summary>
    protected LerpCar? FormerHolder => Clock.RealTime < formerHolderUntil ? formerHolder.Alive() : null;

    /// <summary>Nobody has the trophy, or its holder has dropped out.</summary>
    private bool IsOrphan => Holder is not { Owner.IsInactive: false };

    public override bool HasHeld(LerpCar car) => car == Holder || car == FormerHolder;

    /// <summary>The car has the trophy from now on.</summary>
    protected virtual void Give(LerpCar car)
    {
        ClearHolder();
        (holder, carrier) = (car, car.Owner);
        infoGameMode.GameModeTutorialMessage(car.IsMine);
    }

    /// <summary>Nobody has the trophy any more.</summary>
    protected virtual void TakeFromHolder() => ClearHolder();

    private void ClearHolder()
    {
        if (holder is null) return;
        (formerHolder, formerHolderUntil) = (holder, Clock.RealTime + SecondsToHear);
        holder = null;
    }

    /// <summary>
    /// Whether the sender can have handed the trophy to a car: by touch, or as the master when nobody had it. Where clients see that differently, the
    /// player who is to get it decides and tells all.
    /// </summary>
    /// <param name="hasFist">The sender may also have knocked it from a third car into this one.</param>
    protected bool CanHandOn(RoomPlayer to, double timestamp, in CallInfo info, bool hasFist = false)
    {
        if (info.Sender.IsLocal || Judges.IsBlind || IsOrphan && info.FromMaster || info.Sender == to && doubted == (to, timestamp)) return true;
        if (Manager.GetPlayerCar(info.Sender) is { } giver && Judges.Met(giver, Manager.GetPlayerCar(to), info)
            && (HasHeld(giver) || hasFist && Judges.MayUse(Booster.BoosterType.Fist, info, lasts: Settings.fistTime))) return true;
        if (info.Sender != to) doubted = (to, timestamp);
        if (to.IsLocal) Refuse(timestamp, info);
        return false;
    }

    /// <summary>Tells all that the trophy has not changed hands. Only the player who should have got or lost it does so.</summary>
    protected void Refuse(double timestamp, in CallInfo info) => Client.Answer(info.Sender, nameof(Refuse), () =>
    {
        if (Holder is { Owner: { } owner }) View.Call(To.All, TellRefusal, owner, timestamp);
    });

    /// <summary>The player confirms that somebody has given him the trophy, for those who doubted it.</summary>
    /// <param name="tellHolder">The name of the mode's remote method that tells who has the trophy.</param>
    protected void Confirm(string tellHolder, double timestamp, in CallInfo info)
    {
        if (!info.Sender.IsLocal) Client.Answer(info.Sender, nameof(Confirm), () =>
        {
            if (Holder is { IsMine: true }) View.Call(To.Others, tellHolder, Client.LocalPlayer, timestamp, true);
        });
    }

    /// <summary>Tells the others the player's own time, after somebody else has changed it by what he did.</summary>
    protected void TellTime(LerpCar own, RoomPlayer by) => Client.Answer(by, nameof(TellTime), () =>
    {
        if (!own.IsDestroyed) own.View.Call(To.Others, own.SyncTime, own.Time);
    });

    /// <summary>One of the two players concerned has not seen the other near, so the trophy is still where it was. Each player may refuse once.</summary>
    [Remote]
    private void TellRefusal(RoomPlayer owner, double timestamp, CallInfo info)
    {
        if (gameState == GameState.Ended || timestamp != lastTime || info.Sender != Holder?.Owner && info.Sender != owner) return;
        if (FormerHolder is not { } car || car.Owner != owner) return;
        if (refusing.Add(info.Sender)) TakeBack(car);
    }

    /// <summary>
    /// Gives the trophy back to a player who passed it on by a touch and leapt away at once. Nothing is given back if his car had stood there for a
    /// while, as it may then rightly have been put back on the road.
    /// </summary>
    protected void WatchGiver(LerpCar? before, LerpCar next, double timestamp, in CallInfo info)
    {
        if (before is null) return;
        const double SecondsOfStanding = 1.5;
        if ((info.Sender == next.Owner ? before : Manager.GetPlayerCar(info.Sender)) is not { } giver) return;
        // When the receiver confirms a hand-over, he does so later, so the time that he names counts. A giver is judged by the moment of his call,
        // whatever time he names.
        var at = Judges.Moment(info.Sender == next.Owner ? info with { SentAt = timestamp } : info);
        if (giver.Trail.HasStood(at - SecondsOfStanding, at)) return;
        Judges.Meetings.UndoIfItLeaps(giver, next.Trail.PlaceAt(at), at, () =>
        {
            if (Holder == next && lastTime == timestamp && !before.IsDestroyed) TakeBack(before);
        });
    }

    /// <summary>The car has not got rid of the trophy after all.</summary>
    protected virtual void TakeBack(LerpCar car) => Give(car);

    /// <summary>A message says who has the trophy.</summary>
    /// <returns>The new holder's car; null if he had the trophy already or has no car here, or if the message comes too late.</returns>
    protected LerpCar? Learn(RoomPlayer newHolder, double timestamp)
    {
        if (gameState == GameState.Ended || IsLate(timestamp) || Manager.GetPlayerCar(newHolder) is not { } car) return null;
        lastTime = timestamp;
        return car == Holder ? null : car;
    }

    /// <summary>Whether something newer is known already.</summary>
    protected bool IsLate(double timestamp) => !(timestamp >= lastTime && Judges.IsTimely(timestamp));

    /// <summary>The master gives the trophy to somebody when nobody has it, or when its holder has dropped out and doesn't come back.</summary>
    /// <param name="tellHolder">The name of the mode's remote method that tells who has it.</param>
    /// <param name="passed">Seconds since the last call.</param>
    protected void HandOut(string tellHolder, float passed)
    {
        withoutHolder = IsOrphan ? withoutHolder + passed : 0;
        // Nobody gets rid of the trophy by changing his car.
        var isHere = carrier is not null && Client.Room?.Find(carrier.Number) == carrier;
        if (!IsMaster || withoutHolder < (Holder is null && !isHere ? SecondsToHandOut : SecondsToReturn)) return;
        withoutHolder = 0;
        UpdateListOfCars();
        if (listOfCars.FindAll(static car => car.Owner is { IsInactive: false }) is { Count: > 0 } here)
            View.Call(To.All, tellHolder, (here.Find(car => car.Owner == carrier) ?? Draw.Of(here)).Owner, Client.ServerTime, false);
    }

    /// <summary>A player who has passed the trophy on is safe for a while, and can't get it straight back.</summary>
    protected static void Protect(LerpCar car)
    {
        car.Tacom.DisableAllBoosters();
        car.UntouchableTime = SafeSeconds;
        Shine(car);
        if (!car.IsMine) return;
        car.Tacom.EnablePerk(DetailPerk.BombLooseGuard);
        UIObject.instance?.ShowBoosterOnCar(Booster.BoosterType.Untouchable, car.UntouchableTime);
    }

    /// <summary>A shield shows for as long as the car is safe.</summary>
    protected static void Shine(LerpCar car)
    {
        car.CarVFX?.EnableVFX<Shield>();
        // This does not end it now: a shield that is switched off stays until the car's UntouchableTime is over.
        car.CarVFX?.DisableVFX<Shield>();
    }

    private void MarkHolder()
    {
        var holder = gameState == GameState.Ended ? null : Holder;
        if (holder == marked) return;
        sign?.Destroy();
        marked = holder;
        sign = marked is null ? null : HangSign(marked);
    }

    protected SceneObject HangSign(LerpCar over)
    {
        var hung = Template.Create(Sign, over.Object)!;
        hung.Transform.LocalPosition = new Vector3(0, over.TriggerSize.Y + HeightOverRoof, 0);
        return hung;
    }
}
