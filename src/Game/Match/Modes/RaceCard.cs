using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Modes;

internal sealed class RaceCard() : ModeCard<Race>(GameType.Race)
{
    public override string Sign => Icon.Flag;
    public override bool OnRoute => true;
    public override bool LeadsWay => true;
    public override EndTexts EndTexts { get; } = new() { Record = "personalRecord" };

    public override string Cup(PropertyTable room, Medal medal) =>
        RouteIn(room) is { } route ? TimeFor(medal, route.goldMedalTime, route.silverMedalTime, route.bronzeMedalTime) : "";
}
