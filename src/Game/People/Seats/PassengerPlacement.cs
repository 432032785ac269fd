using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Seats;

/// <summary>A seat beside or behind the driver.</summary>
public sealed class PassengerPlaceData
{
    /// <summary>The car's owner lets nobody else sit down here.</summary>
    public bool Locked { get; set; }

    /// <summary>Nobody can sit down here for now, although the seat is empty.</summary>
    public bool IsBlocked { get; set; }

    public RoomPlayer? Player { get; set; }
    public bool IsBusy => IsBlocked || Player is not null;
}

/// <summary>The seats of a car: which there are with its present body, who sits where, and whether its owner lets others in.</summary>
public sealed class PassengerPlacement : NetworkComponent, ICarFitting
{
    // The fifth letter is Cyrillic: other builds of the game write it so.
    private const string LockCar = "LockСar";

    private List<PassengerPlaceData>? places;
    private CarConfig? overrideCarConfig;
    private CarSkin? carSkin;
    private SceneObject? people;
    private Tarvo_Chassis? chassis;

    /// <summary>The car has got its seats, or others along with another shape.</summary>
    public event Action? OnConfigChanged;

    /// <summary>Somebody took a seat or left it, or all seats were blocked or are free again. The lock has its own event.</summary>
    public event Action? OnPlacesStatusChanged;

    /// <summary>Tells true when the car is locked, and false when it is open again.</summary>
    public event Action<bool>? OnCarLocked;

    public CarConfig? CarConfig => overrideCarConfig ?? carSkin?.CarConfig;
    public bool IsReady => places is not null;

    /// <summary>The parent of all avatars in the car. It sways with the car's body.</summary>
    public SceneObject CharactersParent => people ??= new SceneObject("People", Object);

    /// <summary>Also true for a car that has no seats, or none yet.</summary>
    public bool IsCarLocked => places?.TrueForAll(static place => place.Locked) != false;

    void ICarFitting.Init(CarSkin skin)
    {
        carSkin = skin;
        InitPlaces();
        OnConfigChanged?.Invoke();
    }

    /// <summary>How passengers sit, by the number of their seat, with the body and roof that the car has now.</summary>
    public List<DriverPosition> GetSortedPositions(SkinType skin)
    {
        if (CarConfig is not { } config) return [];
        var all = skin == SkinType.Male ? config.PassengerPositions : config.FemalePassengerPositions;
        // With some bodies and roofs a seat lies elsewhere than usual, and some seats exist only with these.
        var seats = all.FindAll(static seat => !seat.IsOverride && !seat.IsOnlyFor);
        foreach (var seat in all)
            if (seat.IsOverride && seat.OverrideData.Find(IsFitted) is { OverrideId: var id } && id >= 0 && id < seats.Count) seats[id] = seat;
        seats.AddRange(all.Where(seat => seat.IsOnlyFor && seat.OnlyForData.Exists(IsFitted)));
        return seats;
    }

    public DriverPosition GetDriverPosition(SkinType skin)
    {
        var config = CarConfig!;
        var (all, only) = skin == SkinType.Male
            ? (config.MaleDriverPositions, config.DriverPosition)
            : (config.FemaleDriverPositions, config.FemaleDriverPosition);
        return all.Find(seat => seat.OverrideData.Exists(IsFitted)) ?? all.Find(static seat => !seat.IsOverride) ?? only ?? new DriverPosition();
    }

    /// <summary>Whether somebody at this point is near enough to get in.</summary>
    public bool IsBeside(Vector3 point)
    {
        // Metres beyond the box that the car's settings put around it.
        const float Reach = 1.2f;
        if (CarConfig is not { } config) return false;
        var way = Vector3.Abs(Transform.PointToLocal(point) - config.triggerTRS.position);
        var room = (Vector3)config.triggerTRS.scale / 2 + new Vector3(Reach);
        return way.X < room.X && way.Y < room.Y && way.Z < room.Z;
    }

    /// <summary>Whether the car has a seat of this number. For distances there is <see cref="IsBeside"/>.</summary>
    public bool IsInRange(int placeId) => places is not null && placeId >= 0 && placeId < places.Count;

    /// <summary>Whether a seat is taken. One that does not exist counts as taken.</summary>
    public bool GetPlaceStatus(int placeId) => !IsInRange(placeId) || places![placeId].IsBusy;
    public bool IsPlaceLocked(int placeId) => !IsInRange(placeId) || places![placeId].Locked;
    public RoomPlayer? GetPassenger(int placeId) => IsInRange(placeId) ? places![placeId].Player : null;

    /// <summary>If two players take a seat at the same moment, it belongs to the one with the lower number, on all clients.</summary>
    public void SetPlaceBusy(int placeId, RoomPlayer player)
    {
        if (!IsInRange(placeId) || places![placeId].Player is { } other && other.Number < player.Number) return;
        places[placeId].Player = player;
        OnPlacesStatusChanged?.Invoke();
    }

    public void SetPlaceFree(int placeId, RoomPlayer player)
    {
        if (GetPassenger(placeId) != player) return;
        places![placeId].Player = null;
        OnPlacesStatusChanged?.Invoke();
    }

    public bool IsAllPlaceFree => places?.Exists(static place => place.IsBusy) != true;

    /// <summary>Lets nobody get in while the car is turned into something without seats, such as an animal.</summary>
    public void SetBusyAll() => Block(true);
    public void SetFreeAll() => Block(false);

    public void LockAll() => View.Call(To.All, LockCar, true);
    public void UnlockAll() => View.Call(To.All, LockCar, false);

    /// <summary>The car takes the seats of another model, or its own again for an empty id. Nothing in the game asks for it.</summary>
    public void SetOverrideCarId(string id) => View.Call(To.All, SetOverrideConfig, id);
    /// <summary>Dresses somebody for the car: a roof leaves no room for tall hair.</summary>
    public void ReplaceBlockedPart(Looks.CharacterSkin skin, Movement.CharacterComponentHelper.StatesType state)
    {
        skin.SetHairForState(carSkin is { IsNoRoof: true } ? Movement.CharacterComponentHelper.StatesType.Walker : state);
        skin.UpdateStateType(state);
    }

    protected override void OnEnabled()
    {
        View.Client.PlayerLeft += OnPlayerLeft;
        View.Client.NewcomerWaits += OnPlayerArrived;
    }

    protected override void OnDisabled()
    {
        View.Client.PlayerLeft -= OnPlayerLeft;
        View.Client.NewcomerWaits -= OnPlayerArrived;
    }

    protected override void OnFrame()
    {
        if (people is null) return;
        // The car's body is built later than its seats, and may be replaced.
        if (chassis.Alive() is null && Clock.Frame % 32 == 0) chassis = Object.FirstInChildren<Tarvo_Chassis>();
        if (chassis.Alive() is { } body) people.Transform.SetLocalPose(body.Transform.LocalPosition, body.Transform.LocalRotation);
    }

    private void Block(bool value)
    {
        foreach (var place in places ?? []) place.IsBlocked = value;
        OnPlacesStatusChanged?.Invoke();
    }

    private void InitPlaces()
    {
        var count = Math.Max(GetSortedPositions(SkinType.Male).Count, GetSortedPositions(SkinType.Female).Count);
        places = [.. Enumerable.Range(0, count).Select(static _ => new PassengerPlaceData())];
    }

    private bool IsFitted(PositionOverrideData condition) => carSkin is { } skin && (skin.SelectedBodyKit != 0
        ? condition.TuningType == TunningType.bKit && condition.TuningId == skin.SelectedBodyKit
        : condition.TuningType == TunningType.roof && condition.TuningId == skin.SelectedRoof);

    private void OnPlayerLeft(RoomPlayer player)
    {
        if (places?.FindIndex(place => place.Player == player) is >= 0 and var placeId) SetPlaceFree(placeId, player);
    }

    // The room does not keep the lock for newcomers: the car's owner tells them.
    private void OnPlayerArrived(RoomPlayer player)
    {
        if (IsMine && places is { Count: > 0 } && IsCarLocked) View.Call(player, LockCar, true);
    }

    [Remote(From = Caller.Owner)]
    private void SetOverrideConfig(string id)
    {
        var config = id.Length == 0 ? null : CarSpawner.ReadCarConfig(id);
        if (id.Length > 0 && config is null) return;
        overrideCarConfig = config;
        InitPlaces();
        OnConfigChanged?.Invoke();
    }

    [Remote(LockCar, From = Caller.Owner)]
    private void Lock(bool value) => StartRoutine(LockWhenReady(value));

    private IEnumerator LockWhenReady(bool value)
    {
        while (places is null) yield return null;
        foreach (var place in places) place.Locked = value;
        OnCarLocked?.Invoke(value);
    }
}
