using Orvo.Game.Account;
using Orvo.Game.Commands;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge of the fair, driven with certain tricks and no others.</summary>
public sealed class AprilChallengeTaskConfig : ChallengeTaskConfig
{
    public AprilCommandType[] CommandTypes = [];

    /// <summary>The key of the text that explains this challenge. Without one, the text of its kind is shown.</summary>
    public string HintKey = "";

    /// <summary>Whether the car has exactly the tricks of this challenge switched on.</summary>
    public bool HasItsCommands => CommandDetector.Own is { } detector && detector.ActiveCommands.Select(static command => command.CommandType).ToHashSet().SetEquals(CommandTypes);

    protected override string DescriptionKey => HintKey.Length > 0 ? HintKey : base.DescriptionKey;

    /// <summary>Why the car can't take part, whichever tricks are switched on.</summary>
    public string? RefusalOfCar => base.Refusal;

    public override string? Refusal => RefusalOfCar ?? (CommandDetector.Own?.ExistCheats(CommandTypes) == true ? null : "aprilTaskNeedsTricks");

    public override TaskHandler AddHandler(SceneObject manager) => (TaskHandler)manager.Add(OrvoSettings.Instance.GetAprilChallengeHandler(challengeType));

    public override TaskInfoPanel MakeInfoPanel() => AprilChallengeInfoPanel.Make();

    /// <summary>On a second try the game switches the tricks on by itself.</summary>
    public override void PrepareAgain()
    {
        if (CommandDetector.Own is not { } detector) return;
        foreach (var type in CommandTypes)
            if (!detector.ExistCheats(type)) detector.Activate(type);
    }

    /// <summary>Ends the car's tricks that do not belong to this challenge.</summary>
    public void Begin()
    {
        CommandDetector.Own!.End(other => !CommandTypes.Contains(other));
        PlayfabController.ReportAppMetricaEvent("AprilEvent2025", "StartEventTask", Name);
    }
}
