using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// The trophy goes from car to car by touch. Some pickups take it or slow down its holder from afar.
public abstract partial class PartyMode
{
    public override void Touch(LerpCar own, LerpCar other)
    {
        if (Holder is not { } holder || !MayAct) return;
        NoteTime();
        Pass(own, other, new Touching(IHold: holder == own, OtherHolds: holder == other)
        {
            IsOtherSafe = other.UntouchableTime > 0,
            HasFist = own.Tacom.fistBooster,
            WaitsForCrown = own.TimeWaitCrown > 0,
            IsTeammate = PlaysInTeams && other.Owner!.GetTeam() == own.Owner!.GetTeam(),
            OtherHasGears = other.Gears.Count > 0,
        });
    }

    public override bool TakePickup(LerpCar car, Booster.BoosterType kind)
    {
        if (TrickOf(kind) is not { } trick) return false;
        if (!car.IsMine) return true;
        LerpCar.ConfirmPickup(kind);
        if (MayAct) trick(car);
        return true;
    }

    /// <summary>What a pickup does that makes sense in this mode alone; null for any other pickup.</summary>
    protected virtual Action<LerpCar>? TrickOf(Booster.BoosterType kind) => kind == Booster.BoosterType.SlowdownKing ? SlowDownHolder : null;

    /// <summary>The text for a player who has slowed down the holder.</summary>
    protected virtual string SlowedHolder => "slowDownKing";

    /// <summary>Passes on whatever goes from one car to the other by this touch.</summary>
    private protected abstract void Pass(LerpCar own, LerpCar other, in Touching touch);

    /// <summary>Tells everybody who has the trophy from now on.</summary>
    /// <param name="tellHolder">The name of the mode's remote method that does so.</param>
    // The last argument, false, says that it was a touch, and neither a blast nor a pickup that steals from afar.
    protected void GiveTo(LerpCar car, string tellHolder) => View.Call(To.All, tellHolder, car.Owner, Client.ServerTime, false);

    // Slows down the holder. If the holder himself took the pickup, it slows down all others.
    private void SlowDownHolder(LerpCar car)
    {
        if (Holder is not { } holder) return;
        if (holder == car)
        {
            car.SlowDownOthers();
            return;
        }
        Notify(SlowedHolder, 3);
        holder.SlowDown();
    }
}
