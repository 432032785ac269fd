using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;

namespace Orvo.Game.World.Activities;

/// <summary>How many circles one has to slide around a place.</summary>
public sealed class DriftDonutConfig : ActivityConfig
{
    public int DriftPointsPerCircle = 100;

    /// <summary>Kilometres an hour from which it counts on snow, where nobody keeps to the ring at more.</summary>
    public int SpeedThresholdOnSnow = 14;

    public override string NotificationIcon => Icon.Turn;
    public override string ProgressInfoKey => "driftDonut_progress";

    protected override string HeaderKey => "driftDonut";
    // What pulls in front spins no circle.
    protected override string DescriptionKey =>
        MatchCarSpawner.Instance?.PlayerCarController.Alive() is { WheelTypeChoice: WheelType.FWD } ? "noFWDcars" : "driftDonut_how";
}
