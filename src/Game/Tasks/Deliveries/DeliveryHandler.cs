using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Points;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Deliveries;

/// <summary>The player fetches one cargo after the other and brings it to the finish, until nothing more is wanted.</summary>
public sealed class DeliveryHandler : TaskHandler
{
    private readonly List<Collectable> places = [];
    private CargoList list = null!;
    private CargoPanel panel = null!;
    private FinishTrigger finish = null!;
    private Cargo? carried;
    private float elapsed;

    public new DeliveryTaskConfig Config => (DeliveryTaskConfig)base.Config;

    public override void StartTask(IReadOnlyList<RoomPlayer> partyMembers, double timestamp)
    {
        base.StartTask(partyMembers, timestamp);
        Drift.SetUI(isChallenge: false, isOtherPanel: true);
        list = new CargoList(Config.cargos);
        Hud?.leftList.Holds(panel = Put(CargoPanel.Make(Config.cargos)));
        panel.Show(list);
        finish = PutFinish(Config.Places, Unload);
        Hud?.raceTimer.SetActive(true);
        Hud?.NotificationPanel.ShowUniqueNotification(Config.Description, 4, Icon.Gift);
        ShowPlaces();
        IsTaskActive = true;
    }

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive) return;
        elapsed += deltaTime;
        Hud?.raceTimer.SetText(UIObject.CachedNiceTime(Math.Max(0, (int)MathF.Ceiling(Config.maxTaskTime - elapsed))));
        OfferCancel(deltaTime);
        if (carried is null)
        {
            PointTo(places.MinBy(place => Vector3.DistanceSquared(place.Transform.Position, LocalCar.Position))!.Transform.Position);
            if (places.Exists(place => place.TakeBy(LocalCar.Position, hits: true))) Load();
        }
        if (elapsed > Config.maxTaskTime) Fail("taskSystem_failReason_timeIsOver");
    }

    protected override void OnDestroyed()
    {
        Hud?.raceTimer.SetActive(false);
        base.OnDestroyed();
    }

    private void ShowPlaces()
    {
        foreach (var place in places) place.Object.Destroy();
        places.Clear();
        foreach (var place in Config.Places.AllCollectables) places.Add(Put(Collectable.Make(place, onlyInDrift: false)));
    }

    private void Load()
    {
        carried = list.RequestCargo(Random.Shared)!;
        foreach (var place in places) place.Object.Active = false;
        finish.Object.Active = true;
        PointTo(finish.Transform.Position);
        Hud?.NotificationPanel.ShowUniqueNotification(Say(carried.Name), 2, Icon.Gift);
    }

    private void Unload()
    {
        if (!IsTaskActive || carried is not { } cargo) return;
        carried = null;
        list.OnCargoDelivered(cargo);
        panel.Show(list);
        finish.Object.Active = false;
        Hud?.NotificationPanel.ShowUniqueNotification($"{Say(cargo.Name)} {list.CountOf(cargo)}/{cargo.Target}", 2, Icon.Check);
        if (list.IsAllCargoDelivered) Step(Reward());
        else ShowPlaces();
    }

    private IEnumerator Reward()
    {
        IsTaskActive = false;
        HidePointer();
        EndDriving();
        Hud?.raceTimer.SetActive(false);
        panel.Object.Active = false;
        var brought = SendRewardToLocalPlayer(Config.rewardTable[0]);
        Hud?.gameUI.Get<Rect>()!.Holds(Put(PartyFinishPanel.Make(Config.FullName, Say("taskSystem_taskCompleted"), brought, Medal.Gold, [])));
        yield return Wait.Seconds(Config.endTimeout);
        Manager.Complete("");
    }
}
