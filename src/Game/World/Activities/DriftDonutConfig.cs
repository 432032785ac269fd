using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;

namespace Orvo.Game.World.Activities;

/// <summary>The rules for drifting circles around a place.</summary>
public sealed class DriftDonutConfig : ActivityConfig
{
    public int DriftPointsPerCircle = 100;

    /// <summary>Kilometres an hour from which a circle counts on snow, where faster cars slide out of the ring.</summary>
    public int SpeedThresholdOnSnow = 14;

    public override string NotificationIcon => Icon.Turn;
    public override string ProgressInfoKey => "driftDonut_progress";

    protected override string HeaderKey => "driftDonut";
    // Cars with front drive can't drift in circles, and the panel says so.
    protected override string DescriptionKey =>
        MatchCarSpawner.Instance?.PlayerCarController.Alive() is { WheelTypeChoice: WheelType.FWD } ? "noFWDcars" : "driftDonut_how";
}
