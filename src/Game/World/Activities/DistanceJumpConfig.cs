using Orvo.Engine.Ui;
using Orvo.Game.Account;

namespace Orvo.Game.World.Activities;

/// <summary>How far one has to fly from a ramp.</summary>
public sealed class DistanceJumpConfig : ActivityConfig
{
    private const float FeetPerMetre = 3.28084f;

    /// <summary>Seconds in the air from which it counts.</summary>
    public float MinimumJumpTime = 1;

    public override string NotificationIcon => Icon.Send;
    public override string ProgressInfoKey => "distanceJump_progress";

    protected override string HeaderKey => "distanceJump";
    protected override string DescriptionKey => "distanceJump_how";

    public override string PointsFormatter(float points) =>
        PlayfabController.measureUnit ? $"{(int)(points * FeetPerMetre)} {Say("feetShort")}" : $"{(int)points} {Say("metresShort")}";
}
