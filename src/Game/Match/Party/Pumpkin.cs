using Orvo.Engine.Physics;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>A treat of the special event: a player who drives through it gets its points.</summary>
public sealed class Pumpkin : Component
{
    private const float SecondsToReady = 1;
    private const float Reach = 1.5f, Lowest = 5, Highest = 7;

    private double readyAt;

    public int id { get; private set; }

    /// <summary>Where it lies, or will in a moment.</summary>
    public Vector3 Spot { get; private set; }
    private MoveToTarget move => field ??= Object.Get<MoveToTarget>()!;

    public void Throw(int number, Vector3 from, Vector3 to)
    {
        (id, Spot) = (number, to);
        readyAt = Clock.RealTime + SecondsToReady;
        move.Throw(from, to, Draw.Float(Lowest, Highest));
    }

    public void FlyInto(Transform? car) => move.Vanish(car, Object.Destroy);

    protected override void OnTriggerEnter(Collider other) => Touch(other);
    protected override void OnTriggerStay(Collider other) => Touch(other);

    internal static void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<MoveToTarget>();
        thing.Add<Pumpkin>();
        PartyLooks.Show(thing, "Pumpkin", 0.7f);
    }

    private void Touch(Collider other)
    {
        if (Clock.RealTime < readyAt || !CarTag.IsCar(other, out var tag) || tag.LerpCar is not { IsMine: true, Owner: { } owner } car) return;
        if (GameManager.Instance?.currentGameMode is not Hunt { gameState: GameState.Started } hunt) return;
        readyAt = double.PositiveInfinity;
        UIObject.instance?.PlayClip(OrvoSettings.Instance.raisingGearPumpkins);
        car.CarVFX?.EnableVFX<GetCoin>();
        hunt.Earn(OrvoSettings.Instance.gearPumpkinReward);
        hunt.View.Call(To.All, "GetPumpkin", id, owner.Number);
    }
}
