using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Tasks.Parties;

/// <summary>
/// A chase: the leader of the party flees. He wins when he stays away from all others for long enough, or when he is away as the time runs out. Every game
/// judges for its own player, by the cars as it sees them.
/// </summary>
public sealed class ChaseHandler : PartyHandler
{
    private static readonly Color RacerColor = Theme.Accent, CopColor = Theme.Info;

    private LerpCar? racer;
    // The second of the chase in which he got away from all others; below 0 while one of them is near.
    private float awaySince = -1;

    public new ChaseTaskConfig Config => (ChaseTaskConfig)base.Config;

    protected override int SecondsOfCountdown => Config.startTimeout;
    protected override int StartIgnoreCollisionTime => Config.StartIgnoreCollisionTime;
    protected override string Orders => Config.GetTaskDescriptionNotification(IsHolder);

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive || racer is null) return;
        Hud?.raceTimer.SetText(UIObject.CachedNiceTime(Math.Max(0, (int)MathF.Ceiling(Config.maxTaskTime - ElapsedTime))));
        var nearest = Members.Where(member => member != racer).MinBy(member => Vector3.DistanceSquared(member.Position, racer.Position))!;
        var distanceSquared = Vector3.DistanceSquared(nearest.Position, racer.Position);
        // The distance in the settings is a square as well.
        var isEscaping = distanceSquared > Config.escapeDistance;
        if (!isEscaping)
        {
            if (awaySince >= 0) Hud?.Counter.SetValue(-1);
            awaySince = -1;
        }
        else if (awaySince < 0)
        {
            awaySince = ElapsedTime;
        }
        var left = isEscaping ? (int)MathF.Ceiling(Math.Min(Config.escapeTime - (ElapsedTime - awaySince), Config.maxTaskTime - ElapsedTime)) : Config.escapeTime;
        if (isEscaping && left > 0) Hud?.Counter.SetValue(left, isModest: true);
        ShowDistance(MathF.Sqrt(distanceSquared), isEscaping);
        PointTo(IsHolder ? nearest.Position : racer.Position);
        if (left <= 0 || ElapsedTime >= Config.maxTaskTime) End(isEscaping);
    }

    protected override void Prepare()
    {
        racer = Members.Find(member => member.Owner == TaskHolderPlayer);
        foreach (var member in Members) CarMark.Show(member, member == racer ? RacerColor : CopColor);
        ShowMembers();
    }

    protected override void Go()
    {
        Hud?.raceTimer.SetActive(true);
        Journal.Count(Feat.Chase);
    }

    protected override void Forget(LerpCar member)
    {
        base.Forget(member);
        // While the results are shown, everybody may go.
        if (ElapsedTime > 0 && !IsTaskActive) return;
        if (member == racer) Fail("taskSystem_holderLeavedTask");
        else if (Members.Count < 2) Fail("taskSystem_notEnoughtPlayers");
        else ShowMembers();
    }

    protected override void OnDestroyed()
    {
        Hud?.raceTimer.SetActive(false);
        Hud?.DriftPanelSkills.SetActive(false);
        Hud?.Counter.SetValue(-1);
        base.OnDestroyed();
    }

    private void ShowMembers() =>
        List.Show(Members, member => (Say(member == racer ? "RacerPanel" : "CopPanel"), member == racer ? RacerColor : CopColor));

    // Distance is good for the player who flees, and bad for the others.
    private void ShowDistance(float metres, bool isEscaping) =>
        Hud?.DriftPanelSkills.Show(IsHolder ? Icon.Car : Icon.Shield, Distances.Tell(metres), Math.Min(1, metres / MathF.Sqrt(Config.escapeDistance)), isEscaping == IsHolder);

    private void End(bool hasEscaped)
    {
        var hasWon = hasEscaped == IsHolder;
        Hud?.Counter.SetValue(-1);
        Hud?.DriftPanelSkills.SetActive(false);
        Hud?.raceTimer.SetActive(false);
        var rows = Party.Select(player => new PartyResult(0, player, Say((player == TaskHolderPlayer) == hasEscaped ? "taskWon" : "taskLost"))).ToList();
        Step(ShowResults(Say((hasEscaped, IsHolder) switch
        {
            (true, true) => "taskSystem_escapeSuccess",
            (true, false) => "taskSystem_holderEscaped",
            (false, true) => "taskSystem_escapeFailed",
            _ => "taskSystem_holderNotEscaped",
        }), Config.rewardTable[hasWon ? 0 : 1], hasWon ? Medal.Gold : Medal.None, rows, Config.endTimeout,
            placeOf: player => (player == TaskHolderPlayer) == hasEscaped ? 0 : 1));
    }
}
