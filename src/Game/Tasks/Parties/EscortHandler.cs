using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Parties;

/// <summary>
/// The members of a party escort its leader, the VIP, along his way. His game decides how the escort ends. The game of each other member watches the
/// distance to the leader, and takes its own player out, and nobody else, when that player is too far away for too long.
/// </summary>
public sealed class EscortHandler : PartyHandler
{
    private const float SecondsBetweenCollisions = 1;

    private LerpCar? vip;
    // Seconds without a break for which the escorted player has driven too fast or too slowly; his own game alone counts them.
    private float offSpeed;
    // Seconds without a break for which this player has been too far away from him.
    private float offRadius;
    // When two cars last touched.
    private float lastCollision = -SecondsBetweenCollisions;

    // Metres that the escorted player had driven before the escort began.
    private float driven;
    private int violations, collisions;
    private bool isPaid;
    private EscortPanel panel = null!;

    public new EscortTaskConfig Config => (EscortTaskConfig)base.Config;

    protected override int SecondsOfCountdown => 5;
    protected override string Orders => Config.GetOrders(IsHolder);

    private int TimeLeft => Math.Max(0, (int)(Config.maxTaskTime - ElapsedTime));

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive || vip is null) return;
        Hud?.raceTimer.SetText(UIObject.CachedNiceTime(TimeLeft));
        if (IsHolder) Lead(deltaTime);
        else Follow(deltaTime);
        if (!IsTaskActive) return;
        ShowMembers();
        panel.Show(Config.CalculateReward(Members.Count, TimeLeft, violations, collisions), offSpeed > 0, collisions, Config.collisionCountLimit);
    }

    protected override void Prepare()
    {
        vip = Members.Find(member => member.Owner == TaskHolderPlayer);
        CreatePathRenderer(Config.Places.Path);
        // The ring around the escorted car shows how far away the others may be.
        foreach (var member in Members) CarMark.Show(member, member == vip ? Theme.Gold : Theme.Good, member == vip ? Config.escortRadius : null);
        if (IsHolder) PutFinish(Config.Places, Arrive).Object.Active = true;
        LocalCar.OnCollisionWithCar += OnCollision;
        Hud?.leftList.Holds(panel = Put(EscortPanel.Make(Config.SpeedLimit)).Hidden());
        ShowMembers();
    }

    protected override void Go()
    {
        driven = vip?.Trail.Driven ?? 0;
        Hud?.raceTimer.SetActive(true);
        panel.Object.Active = true;
        if (IsHolder) Hud?.OfferCancel(() => FailParty("escort_failReason_canceledByVIP"));
    }

    protected override void Forget(LerpCar member)
    {
        base.Forget(member);
        // The escort has failed, unless the player who left had already arrived and paid the others.
        if (member == vip && !isPaid) Fail("escort_vipGone");
    }

    protected override void OnDestroyed()
    {
        if (!LocalCar.IsDestroyed) LocalCar.OnCollisionWithCar -= OnCollision;
        Hud?.raceTimer.SetActive(false);
        Hud?.Counter.SetValue(-1);
        base.OnDestroyed();
    }

    private void Lead(float deltaTime)
    {
        WatchTrack();
        if (!IsTaskActive) return;
        var speed = LocalCar.Controller.Speed;
        // The highest speed that he reads in his orders is allowed as long as his speedometer shows it.
        var isFast = Speeds.Shown(speed) > Speeds.Shown(Config.speedMax);
        // The speed counts only after the first seconds.
        var isOff = ElapsedTime > Config.speedFailDelay && (isFast || speed < Config.speedMin);
        // Each full second at a wrong speed counts as a fault.
        if (isOff && (int)offSpeed != (int)(offSpeed + deltaTime))
        {
            violations++;
            Hud?.NotificationPanel.ShowUniqueNotification(Say(isFast ? "escort_slowdown" : "escort_faster"), 1, Icon.Speed);
        }
        offSpeed = isOff ? offSpeed + deltaTime : 0;
        if (offSpeed > Config.speedFailDelay) FailParty(isFast ? "escort_failReason_tooFast" : "escort_failReason_tooSlow");
        else if (TimeLeft == 0) FailParty("taskSystem_failReason_timeIsOver");
    }

    private void Follow(float deltaTime)
    {
        var isFar = Vector3.Distance(LocalCar.Position, vip!.Position) > Config.escortRadius;
        if (isFar && offRadius == 0) Hud?.NotificationPanel.ShowUniqueNotification(Say("escort_stayCloserToVIP"), 3, Icon.Warning);
        if (isFar) Hud?.Counter.SetValue((int)MathF.Ceiling(Config.radiusFailDelay - offRadius), isModest: true);
        else if (offRadius > 0) Hud?.Counter.SetValue(-1);
        offRadius = isFar ? offRadius + deltaTime : 0;
        PointTo(vip.Position);
        if (offRadius > Config.radiusFailDelay) Fail("escort_failReason_tooFarFromVIP");
    }

    private void ShowMembers() => List.Show(Members, member =>
    {
        if (member == vip) return ("VIP", Theme.Gold);
        var away = Vector3.Distance(member.Position, vip!.Position);
        return away > Config.escortRadius ? (Distances.Tell(away), Theme.Bad) : ("", Theme.Text);
    });

    private void Arrive()
    {
        if (!IsTaskActive || !IsAtEnd) return;
        var amount = Config.CalculateReward(Members.Count, TimeLeft, violations, collisions);
        foreach (var member in Members.ToArray())
            if (member is { IsDestroyed: false, Owner: { } owner }) View.Call(owner, RewardPlayer, amount);
    }

    private void FailParty(string reason)
    {
        foreach (var member in Members.ToArray())
            if (member is { IsDestroyed: false, IsMine: false, Owner: { } owner }) View.Call(owner, FailEscort, reason);
        BreakOff(reason);
    }

    /// <summary>Both cars report a collision. All reports within a second count as one.</summary>
    private void OnCollision(LerpCar other)
    {
        if (!IsTaskActive || !Members.Contains(other)) return;
        foreach (var member in Members)
            if (member is { IsDestroyed: false, Owner: { } owner }) View.Call(owner, IncreaseCollisionCount);
    }

    [Remote]
    private void IncreaseCollisionCount(CallInfo info)
    {
        if (!IsTaskActive || ElapsedTime - lastCollision < SecondsBetweenCollisions || !Members.Exists(member => member.Owner == info.Sender)) return;
        lastCollision = ElapsedTime;
        collisions++;
        Hud?.NotificationPanel.ShowUniqueNotification($"{Say("escort_collisions")}: {collisions}", 1, Icon.Crash);
        if (IsHolder && Config.collisionCountLimit > 0 && collisions > Config.collisionCountLimit) FailParty("escort_failReason_toManyCollisions");
    }

    [Remote]
    private void FailEscort(string reason, CallInfo info)
    {
        if (info.Sender == TaskHolderPlayer && !isPaid) BreakOff(reason);
    }

    /// <summary>The escorted player's game tells the others their reward. It is believed once, at the finish, and up to the highest reward there is.</summary>
    [Remote]
    private void RewardPlayer(int rewardAmount, CallInfo info)
    {
        if (info.Sender != TaskHolderPlayer || isPaid || !IsTaskActive) return;
        if (!GameManager.Instance!.currentGameMode.Judges.HasDriven(Config.Places.Path.length, info, driven)) return;
        isPaid = true;
        panel.Object.Active = false;
        Hud?.raceTimer.SetActive(false);
        Hud?.Counter.SetValue(-1);
        var paid = Math.Clamp(rewardAmount, 0, Config.rewardTable.elements.Max(static row => row.rewards[0].rewardAmount));
        if (paid > 0)
            foreach (var member in Members) member.CarVFX?.EnableVFX<GetCoin>();
        // The silver tells which row of the table is reached: its medal, and what it pays besides.
        var reached = Config.rewardTable.elements.FindLastIndex(row => paid > 0 && paid >= row.rewards[0].rewardAmount);
        TaskReward[] besides = reached < 0 ? [] : [.. Config.rewardTable[reached].rewards[1..]];
        Step(ShowResults(Say("escort_done"), paid == 0 ? null : new() { rewards = [new TaskReward(Currency.SL, paid), .. besides] }, Medal.InRow(reached),
            [.. Members.Select(static member => member.Owner).OfType<RoomPlayer>().Select(player => new PartyResult(0, player, player == TaskHolderPlayer ? "VIP" : ""))],
            Config.endTimeout));
    }
}
