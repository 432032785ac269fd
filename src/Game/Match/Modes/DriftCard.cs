using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Modes;

internal sealed class DriftCard() : ModeCard<Drift>(GameType.Drift)
{
    public override string Sign => Icon.Turn;
    public override bool OnRoute => true;
    public override bool LeadsWay => true;
    public override bool ScoresDrifts => true;
    public override bool IsForSliding => true;

    // Fewer than usual, since drift points lie on the route as well.
    public override float PickupChance => 0.35f;

    public override EndTexts EndTexts { get; } = new()
    {
        Record = "personalRecord",
        Value = "score",
        Write = static points => RollingNumber.Grouped((long)points),
        Reached = static row => RollingNumber.Grouped(row.endData.Get<int>(ScoreExtensions.PlayerScoreProp)),
    };

    public override string Cup(PropertyTable room, Medal medal) => RouteIn(room) is { } route
        ? $"{Say("cupPoints")} {RollingNumber.Grouped(medal switch { Medal.Gold => route.goldMedalPoints, Medal.Silver => route.silverMedalPoints, _ => route.bronzeMedalPoints })}"
        : "";
}
