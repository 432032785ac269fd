using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Tasks.Challenges;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Deliveries;

/// <summary>The player fetches one cargo after the other and brings it to the finish, until nothing more is wanted.</summary>
public sealed class DeliveryHandler : TaskHandler
{
    private const float Reach = 5;

    private readonly List<Collectable> places = [];
    private CargoList list = null!;
    private Cargo? carried;
    private float elapsed;

    public new DeliveryTaskConfig Config => (DeliveryTaskConfig)base.Config;

    public override void StartTask(IReadOnlyList<RoomPlayer> partyMembers, double timestamp)
    {
        base.StartTask(partyMembers, timestamp);
        list = new CargoList(Config.cargos);
        ShowPlaces();
        IsTaskActive = true;
    }

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive) return;
        elapsed += deltaTime;
        OfferCancel(deltaTime);
        if (carried is null && places.Exists(place => place.TakeBy(LocalCar.Position, hits: true))) Load();
        else if (carried is not null && Vector3.Distance(LocalCar.Position, Config.Places.FinishPlace.position) < Reach) Unload(carried);
        if (IsTaskActive && elapsed > Config.maxTaskTime) Fail("taskSystem_failReason_timeIsOver");
    }

    private void ShowPlaces()
    {
        foreach (var place in places) place.Object.Destroy();
        places.Clear();
        foreach (var place in Config.Places.AllCollectables) places.Add(Put(Collectable.Make(place, onlyInDrift: false)));
    }

    private void Load()
    {
        carried = list.RequestCargo(Random.Shared);
        if (carried is not null) Hud?.NotificationPanel.ShowUniqueNotification(carried.displayedName, 2, Icon.Gift);
    }

    private void Unload(Cargo cargo)
    {
        list.OnCargoDelivered(cargo);
        carried = null;
        Hud?.NotificationPanel.ShowUniqueNotification($"{cargo.displayedName} {list.CountOf(cargo)}/{cargo.target}", 2, Icon.Check);
        if (!list.IsAllCargoDelivered)
        {
            ShowPlaces();
            return;
        }
        IsTaskActive = false;
        SendRewardToLocalPlayer(new() { rewards = [new TaskReward(Currency.SL, list.Worth)] });
        Manager.Complete("");
    }
}
