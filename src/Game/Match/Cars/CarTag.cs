using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>Finds a car by what it is touched with, and everything else of it.</summary>
public sealed partial class CarTag : Component
{
    public Tarvo_CarControllerV3 CarController => LerpCar.Controller;
    public Tacom Tacom => LerpCar.Tacom;
    public LerpCar LerpCar => field ??= Object.Get<LerpCar>()!;
    public CarSkin CarSkin => LerpCar.Skin;
    public NetworkView PhotonView => LerpCar.View;

    /// <summary>The car that owns a collider; none for what is no car's shell.</summary>
    public static CarTag? GetCarTagFromCollider(Collider collider) =>
        collider.Object.Layer is GameLayers.CarCollider or GameLayers.CarOtherCollider ? collider.Body?.Object.Get<CarTag>() : null;

    public static bool IsCar(Collider collider, out CarTag carTag) => (carTag = GetCarTagFromCollider(collider)!) is not null;

    public static bool IsLocalPlayerCar(Collider collider) => GetCarTagFromCollider(collider) is { LerpCar.IsMine: true };

    public Vector3 GetPosition() => LerpCar.Rigidbody.Position;
}
