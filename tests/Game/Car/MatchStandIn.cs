/*
 * Takes the place of a match, its screen and the room's side of a car, so that driving code can
 * run in tests without them. Creating a MatchStandIn makes it the current match and screen, after
 * which several calls leave a short text in one list, in the order they came. RoomCarStandIn
 * belongs on the object that carries the car's controller, and is the player's own car until a
 * test says otherwise.
 */
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Car;

/// <summary>A match and its screen, which remember what the player's car has told them.</summary>
internal sealed class MatchStandIn : IDrivingMatch, ICarHud
{
    public MatchStandIn() => (Current<IDrivingMatch>.It, Current<ICarHud>.It) = (this, this);

    public bool IsConnecting => false;
    public bool IsCarOnShow { get; set; }
    public IReadOnlyList<ItemSettings>? LentCards { get; set; }
    public bool ShowsFlipButton { get; set; }
    public Booster.BoosterType? ShownBooster { get; private set; }
    public List<string> Told { get; } = [];

    public bool Drives { get; init; } = true;

    public bool IsDriver(Tarvo_CarControllerV3 car) => Drives;
    public void TakePlayerCar(Tarvo_CarControllerV3 car) => Told.Add("car");
    /// <summary>
    /// Two of 5 SL are told apart by their texts: a bonus adds "5 SL", a notice "notice 5 SL".
    /// </summary>
    public void AddBonus(Currency currency, int amount) => Told.Add($"{amount} {currency}");
    public void EndDrive() => Told.Add("end");
    public void PlayLoop(string clip) { }
    public void StopLoop() { }
    public void ShowMoney() { }
    /// <summary>
    /// The seconds are ignored, so the booster stays shown until HideBooster is called.
    /// </summary>
    public void ShowBooster(Booster.BoosterType booster, float seconds) => ShownBooster = booster;
    public void HideBooster() => ShownBooster = null;
    public void Notify(Currency currency, int amount) => Told.Add($"notice {amount} {currency}");
    public void ShowOverheat() => Told.Add("overheat");
}

/// <summary>Makes a car that can be driven behave as one in a room.</summary>
internal sealed class RoomCarStandIn : Component, IRoomCar, IDriftCalculator
{
    public event Action<int>? MultiplierChanged;

    public Tarvo_CarControllerV3 Controller => Object.Get<Tarvo_CarControllerV3>()!;
    public bool HasView => true;
    public bool IsMine { get; set; } = true;
    public bool IsSceneView => false;
    public bool IsHighQuality => true;
    public string CarName => "";
    public RoomPlayer? Owner => null;
    public ICarBot? Bot => null;
    public bool IsInitialized => true;
    public float UntouchableTime => 0;
    public CarVFX? CarVFX => null;
    public CarUIController CarUI => throw new NotSupportedException();

    public bool IsDrifting { get; set; }
    public float Angle => 30;
    /// <summary>
    /// Each assignment raises the event, even when the value stays the same. The starting 1 goes
    /// straight into the backing field and raises nothing.
    /// </summary>
    public int Multiplier
    {
        get;
        set
        {
            field = value;
            MultiplierChanged?.Invoke(value);
        }
    } = 1;

    public void DriftBoosterV1PickupHandler() { }
    public void DriftBoosterV2PickupHandler() { }
}
