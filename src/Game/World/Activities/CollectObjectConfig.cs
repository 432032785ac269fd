using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.World.Activities;

/// <summary>The rules for collecting stars against the clock.</summary>
public sealed class CollectObjectConfig : ActivityConfig
{
    /// <summary>The key of what the player reads when he has all stars.</summary>
    public string CollectNotificationKey = "collectObjectsDone";

    public CollectObjectConfig() => pays = "hunt";

    public override bool MoreIsBetter => false;
    public override string NotificationIcon => Icon.Star;
    public override string ProgressInfoKey => "collectObject_progress";

    protected override string HeaderKey => "collectObject";
    protected override string DescriptionKey => "collectObject_how";
    // Players' records are stored under this spelling.
    protected override string RecordPrefix => "CollecteObject";

    public override string PointsFormatter(float points) => UIObject.ResultTime(points);
}
