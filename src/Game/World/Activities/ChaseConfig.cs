using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.World.Activities;

/// <summary>The rules of a chase: how quickly the fleeing car has to be caught.</summary>
public sealed class ChaseConfig : ActivityConfig
{
    public ChaseConfig() => pays = "hunt";

    public override bool MoreIsBetter => false;
    public override string NotificationIcon => Icon.Flag;
    public override string ProgressInfoKey => "chase_progress";

    protected override string HeaderKey => "chaseTaskName";
    protected override string DescriptionKey => "chase_how";

    public override string PointsFormatter(float points) => UIObject.ResultTime(points);
}
