using Orvo.Contract;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// Who has it. Of all that is told the latest word counts, so that all clients agree in whatever order they hear it.
public abstract partial class PartyMode
{
    /// <summary>Seconds for which a car is safe after it was robbed or has passed something on.</summary>
    protected const float SafeSeconds = 5;

    private const float SecondsToHandOut = 0.5f;
    private const float HeightOverRoof = 0.35f;

    /// <summary>Clocks differ a little. A word from further ahead would stand for ever.</summary>
    private const double ClockError = 5;

    /// <summary>Room time of the word that counts.</summary>
    protected double lastTime;

    private LerpCar? holder;
    private float withoutHolder;
    private LerpCar? marked;
    private SceneObject? sign;

    public override LerpCar? Holder => holder.Alive();
    public virtual string Emblem => "Bomb";
    public abstract bool Shows(CarUIPanel panel);

    /// <summary>The template that hangs over the holder's roof: everybody sees at once whose car it is.</summary>
    protected abstract string Sign { get; }

    /// <summary>The car has it from now on.</summary>
    protected virtual void Give(LerpCar car)
    {
        holder = car;
        infoGameMode.GameModeTutorialMessage(car.IsMine);
    }

    /// <summary>Nobody has it.</summary>
    protected virtual void TakeAway() => holder = null;

    /// <summary>Somebody tells whose it is.</summary>
    /// <returns>That player's car, if it is news.</returns>
    protected LerpCar? Learn(RoomPlayer newHolder, double timestamp)
    {
        if (gameState == GameState.Ended || IsLate(timestamp) || Manager.GetPlayerCar(newHolder) is not { } car) return null;
        lastTime = timestamp;
        return car == Holder ? null : car;
    }

    /// <summary>Whether something newer is known already.</summary>
    protected bool IsLate(double timestamp) => !(timestamp >= lastTime && timestamp <= Client.ServerTime + ClockError);

    /// <summary>The master gives it to somebody as soon as nobody has it.</summary>
    /// <param name="role">The remote method that tells who has it.</param>
    protected void HandOut(string role, float passed)
    {
        withoutHolder = Holder is null ? withoutHolder + passed : 0;
        if (!IsMaster || withoutHolder < SecondsToHandOut) return;
        withoutHolder = 0;
        UpdateListOfCars();
        if (listOfCars.FindAll(static car => car.Owner is { IsInactive: false }) is { Count: > 0 } here)
            View.Call(To.All, role, Draw.Of(here).Owner, Client.ServerTime, false);
    }

    /// <summary>Who has passed it on is safe for a while, and cannot get it straight back.</summary>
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
