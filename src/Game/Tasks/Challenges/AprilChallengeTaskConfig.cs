using Orvo.Game.Account;
using Orvo.Game.Commands;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge of the fair: it is driven with certain tricks, and with no others.</summary>
public sealed class AprilChallengeTaskConfig : ChallengeTaskConfig
{
    public AprilCommandType[] CommandTypes = [];

    /// <summary>What one has to know of it, as a text's key; without one it is told like others of its kind.</summary>
    public string HintKey = "";

    /// <summary>The car plays all these tricks and nothing else.</summary>
    public bool HasItsCommands => CommandDetector.Own is { } detector && detector.ActiveCommands.Select(static command => command.CommandType).ToHashSet().SetEquals(CommandTypes);

    protected override string DescriptionKey => HintKey.Length > 0 ? HintKey : base.DescriptionKey;

    /// <summary>Why the car is of no use here, whatever it plays.</summary>
    public string? RefusalOfCar => base.Refusal;

    public override string? Refusal => RefusalOfCar ?? (CommandDetector.Own?.ExistCheats(CommandTypes) == true ? null : "aprilTaskNeedsTricks");

    public override TaskHandler AddHandler(SceneObject manager) => (TaskHandler)manager.Add(OrvoSettings.Instance.GetAprilChallengeHandler(challengeType));

    public override TaskInfoPanel MakeInfoPanel() => AprilChallengeInfoPanel.Make();

    /// <summary>Who has done it once knows its tricks.</summary>
    public override void PrepareAgain()
    {
        if (CommandDetector.Own is not { } detector) return;
        foreach (var type in CommandTypes)
            if (!detector.ExistCheats(type)) detector.Activate(type);
    }

    public void Begin()
    {
        CommandDetector.Own!.End(other => !CommandTypes.Contains(other));
        PlayfabController.ReportAppMetricaEvent("AprilEvent2025", "StartEventTask", Name);
    }
}
