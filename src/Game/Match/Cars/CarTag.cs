using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Match.Skills;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

/// <summary>Finds the car to which a collider belongs, and all that the car has. Also tells the mode which cars the player's car touches.</summary>
public sealed class CarTag : Component
{
    public Tarvo_CarControllerV3 CarController => LerpCar.Controller;
    public LerpCar LerpCar => field ??= Object.Get<LerpCar>()!;
    public CarSkin CarSkin => LerpCar.Skin;
    public DriftCalculator? DriftCalculator => Object.Get<DriftCalculator>();
    public NetworkView PhotonView => LerpCar.View;

    private static GameMode Mode => GameManager.Instance!.currentGameMode;

    /// <summary>
    /// The car to which a collider belongs, also while it lets others through, as when it has just been put there; null if it is no car's shell.
    /// </summary>
    public static CarTag? GetCarTagFromCollider(Collider collider) =>
        collider.Object.Layer is GameLayers.CarCollider or GameLayers.CarOtherCollider or GameLayers.OpenToCars ? collider.Body?.Object.Get<CarTag>() : null;

    public static bool IsCar(Collider collider, out CarTag carTag) => (carTag = GetCarTagFromCollider(collider)!) is not null;

    public static bool IsLocalPlayerCar(Collider collider) => GetCarTagFromCollider(collider) is { LerpCar.IsMine: true };

    public Vector3 GetPosition() => LerpCar.Rigidbody.Position;

    protected override void OnContact(in Contact contact)
    {
        // In a training race the player's own car has a "bot", too. There, nothing changes hands by a touch.
        if (GameManager.Instance is null || !LerpCar.IsMine || LerpCar.Bot is not null || !IsCar(contact.Other, out var tag)) return;
        Touch(tag.LerpCar);
    }

    /// <summary>The player's car has touched another player's. It takes over a bonus that the other one carries, and the mode does the rest.</summary>
    internal void Touch(LerpCar other)
    {
        if (other.Owner is not { } owner || LerpCar.Owner is not { } own) return;
        if (other.Tacom.silverBonusBooster is var bonus and not BonusBooster.None)
            PhotonView.Call(To.All, LerpCar.SilverBoosterStealed, owner, own, bonus == BonusBooster.Silver ? BoosterType.SilverBonus : BoosterType.Special);
        Mode.Touch(LerpCar, other);
    }
}
