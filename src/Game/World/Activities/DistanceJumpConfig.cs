using Orvo.Engine.Ui;
using Orvo.Game.Data;

namespace Orvo.Game.World.Activities;

/// <summary>The rules of a long jump from a ramp.</summary>
public sealed class DistanceJumpConfig : ActivityConfig
{
    /// <summary>Seconds in the air from which a flight counts.</summary>
    public float MinimumJumpTime = 1;

    public override string NotificationIcon => Icon.Send;
    public override string ProgressInfoKey => "distanceJump_progress";

    protected override string HeaderKey => "distanceJump";
    protected override string DescriptionKey => "distanceJump_how";

    public override string PointsFormatter(float points) => Distances.Tell(points);
    public override string GoalFormatter(float points) => Distances.TellGoal(points);
}
