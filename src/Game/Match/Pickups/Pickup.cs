using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>Something on the road that a car collects by driving through it.</summary>
public sealed class Pickup : Component
{
    private const float DriftPointRest = 2;

    private readonly HashSet<RoomPlayer> _ignores = [];

    public BoosterType boosterType { get; private set; }
    public int positionIndex { get; private set; }
    /// <summary>Everybody takes it for himself.</summary>
    public bool onlyLocalDestroy { get; private set; }

    public void SetIgnored(RoomPlayer player) => _ignores.Add(player);

    /// <summary>Shows which kind it is.</summary>
    public Text3D? Sign { get; set; }

    public void Init(Vector3 position, int slot, BoosterType kind, bool onlyLocal)
    {
        Transform.Position = position;
        (positionIndex, boosterType, onlyLocalDestroy) = (slot, kind, onlyLocal);
        _ignores.Clear();
        if (Sign is { } sign) (sign.Text, sign.Color) = PickupLooks.SignOf(kind);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsCar(other, out var car) || !car.LerpCar.IsMine || car.LerpCar.Owner is { } owner && _ignores.Contains(owner)) return;
        // A car has several colliders and takes it once.
        Enabled = false;
        car.LerpCar.OnLocalPlayerPickUpBooster(positionIndex, boosterType);
    }

    /// <summary>Drift points finish their show first.</summary>
    public void Vanish()
    {
        if (boosterType is BoosterType.DriftPoint or BoosterType.DriftPointV2) Loop.Delay(DriftPointRest, Object.Destroy, this);
        else Object.Destroy();
    }
}
