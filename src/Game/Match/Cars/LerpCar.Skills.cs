using Orvo.Game.Match.Skills;

namespace Orvo.Game.Match.Cars;

// The player's own car is watched for drifts and tricks, where the match pays for them.
public sealed partial class LerpCar
{
    private void WatchDrifts(ModeCard match)
    {
        if (!IsMine || BotDataInstance is not null || IsSceneView) return;
        var drift = Object.Get<DriftCalculator>()!;
        if (match.ScoresDrifts) drift.Init(Controller);
        else drift.Enabled = false;
        Object.Get<DriveSkillsHandler>()!.Init(Controller, drift, DriveSkillsSet.Of(match.Type.ToString()));
    }
}
