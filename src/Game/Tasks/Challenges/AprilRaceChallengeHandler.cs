using Orvo.Game.Base;
using Orvo.Game.Commands;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A race of the fair. Flying cars get no nitro before the start. Over lava there is no way to keep to, but touching it ends the race.</summary>
public sealed class AprilRaceChallengeHandler : RaceChallengeHandler
{
    private LabyrinthController? lava;

    public new AprilChallengeTaskConfig Config => (AprilChallengeTaskConfig)base.Config;

    protected override bool UseTrackCalculation => lava is null;
    protected override TRS StartPlace => lava is null ? base.StartPlace : new TRS(lava.StartPlace.Position, lava.StartPlace.Rotation);

    private bool IsFlown => Config.CommandTypes.Contains(AprilCommandType.FlyMode);

    public override void Init(TaskConfig taskConfig, TaskManager manager)
    {
        base.Init(taskConfig, manager);
        if (!Config.CommandTypes.Contains(AprilCommandType.LavaMode)) return;
        lava = Scenes.First<LabyrinthController>() ?? throw new InvalidOperationException("There is no lava here.");
        lava.NeedShowNotification(false);
        lava.playerRespawned += Burn;
        lava.playerFinished += ReachEnd;
    }

    protected override void OnTaskInit()
    {
        base.OnTaskInit();
        if (IsFlown) LocalCar.Controller.useNOS = false;
    }

    protected override void OnStartTask()
    {
        base.OnStartTask();
        LocalCar.Controller.useNOS = true;
    }

    protected override void OnTaskDestroy()
    {
        base.OnTaskDestroy();
        if (!LocalCar.IsDestroyed) LocalCar.Controller.useNOS = true;
        if (lava.Alive() is not { } left) return;
        left.playerRespawned -= Burn;
        left.playerFinished -= ReachEnd;
        left.NeedShowNotification(true);
        // The player has come through, so the lava goes.
        if (IsPlayerFinished) CommandDetector.Own?.End(static mode => mode == AprilCommandType.LavaMode);
    }

    private void Burn()
    {
        if (IsTaskActive) Fail("lavaTaskBurnt");
    }

    private void ReachEnd()
    {
        if (IsTaskActive) Finish();
    }
}
