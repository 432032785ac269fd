using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.World.Activities;

/// <summary>The rules of a speed camera: how fast a car has to pass it.</summary>
public sealed class SpeedCameraConfig : ActivityConfig
{
    public override string NotificationIcon => Icon.Camera;
    public override string ProgressInfoKey => "speedCamera_progress";

    protected override string HeaderKey => "speedCamera_header";
    protected override string DescriptionKey => "speedCamera_how";
    protected override string RecordPrefix => "SpeedCamera";

    public override string PointsFormatter(float points) => Speeds.Tell(points);
    public override string GoalFormatter(float points) => Speeds.TellGoal(points);
}
