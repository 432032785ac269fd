using Orvo.Game.Commands;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge of the fair: it is driven with certain tricks, and with no others.</summary>
public sealed class AprilChallengeTaskConfig : ChallengeTaskConfig
{
    public AprilCommandType[] CommandTypes = [];

    /// <summary>The car plays all these tricks and nothing else.</summary>
    public bool HasItsCommands => CommandDetector.Own is { } detector && detector.ActiveCommands.Select(static command => command.CommandType).ToHashSet().SetEquals(CommandTypes);

    public override string? Refusal => CommandDetector.Own?.ExistCheats(CommandTypes) == true ? null : "aprilTaskNeedsTricks";

    public override TaskHandler AddHandler(SceneObject manager) => (TaskHandler)manager.Add(OrvoSettings.Instance.GetAprilChallengeHandler(challengeType));

    public override TaskInfoPanel MakeInfoPanel() => AprilChallengeInfoPanel.Make();

    public void ResetOtherCommands()
    {
        var detector = CommandDetector.Own!;
        foreach (var other in detector.ActiveCommands.Where(command => !CommandTypes.Contains(command.CommandType)).ToArray()) detector.End(other);
    }
}
