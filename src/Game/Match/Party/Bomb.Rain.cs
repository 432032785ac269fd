using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// A pickup lets bombs rain on a row of places. Everybody drops his own and feels only for his own car.
public sealed partial class Bomb
{
    private const float Height = 50;
    private const float SecondsOfFire = 2, SecondsOfWarning = 4;
    private const string LossText = "+00:10";

    private Transform[] bombardmentSpawns = [];

    public override void Init()
    {
        base.Init();
        bombardmentSpawns = SpotsBelow(GetGameModeData().bombardmentSpawnsParent);
    }

    public override void StartBombardment()
    {
        if (bombardmentSpawns.Length > 0)
            View.Call(To.All, StartBombardment, Draw.Int(0, bombardmentSpawns.Length), Draw.Of(StepsAround(bombardmentSpawns.Length)));
    }

    /// <summary>From place to place: a step that shares a divisor with their number would leave most of them out.</summary>
    internal static int[] StepsAround(int places) =>
        [.. Enumerable.Range(2, 6).Where(step => BigInteger.GreatestCommonDivisor(step, places) == 1).DefaultIfEmpty(1)];

    /// <summary>A blast has caught the player's car: it carries the bomb now, or carries it for longer.</summary>
    /// <returns>Whether it did anything to the car.</returns>
    internal bool Catch(LerpCar car)
    {
        if (gameState != GameState.Started || Holder is not null && car.UntouchableTime > 0) return false;
        if (Holder == car)
        {
            car.Time += Settings.bombardmentTimeAdd;
            Bonus(car, LossText, Settings.offlineСolor);
            car.View.Call(To.Others, car.SyncTime, car.Time);
        }
        else View.Call(To.All, SetNewOwner, car.Owner, Client.ServerTime, true);
        car.CarVFX?.EnableVFX<BombDamage>();
        car.CarVFX?.DisableVFX<BombDamage>(SecondsOfFire);
        return true;
    }

    [Remote]
    private void StartBombardment(int startSpawn, int incSpawn, CallInfo info)
    {
        if (gameState != GameState.Started || startSpawn < 0 || incSpawn < 1 || bombardmentSpawns.Length == 0) return;
        var transit = (float)(Client.ServerTime - info.SentAt);
        Log.Info($"Bombardment starts from {startSpawn} every {incSpawn}, delay {transit}");
        Notify("bombardment", SecondsOfWarning);
        StartRoutine(Rain(startSpawn % bombardmentSpawns.Length, incSpawn % bombardmentSpawns.Length, transit));
    }

    /// <param name="transit">Seconds that the call was under way: the first bomb falls that much sooner, and so at the same moment for all.</param>
    private IEnumerator Rain(int spot, int step, float transit)
    {
        var pause = Settings.bombardmentEveryTime;
        var wait = Math.Clamp(pause - transit, 0, 1);
        for (var left = Settings.bombardmentTime - wait; ; left -= pause)
        {
            yield return Wait.Seconds(wait);
            Template.Create("Game/Bombardment")!.Transform.Position = bombardmentSpawns[spot].Position + Vector3.UnitY * Height;
            if (left < pause) yield break;
            (spot, wait) = ((spot + step) % bombardmentSpawns.Length, pause);
        }
    }
}
