/*
 * Supplies the fixed traits and end texts with which ModeCard presents RedLightGreenLight, and
 * ties medal times and worth to a map's first route, whichever route is played.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Doll;

internal sealed class DollCard() : ModeCard<RedLightGreenLight>(GameType.RedLightGreenLight)
{
    public override string Sign => Icon.Show;
    public override bool OnRoute => true;
    public override bool StaysChosen => false;
    public override int MostSeats => 10;
    public override string Hint => "Doll";
    public override bool WatchesAhead => true;
    // It is no race, so its wins don't count as won races either.
    public override bool CountsAsRace => false;
    public override EndTexts EndTexts { get; } = new() { Record = "personalRecord", Write = EndTexts.Tried, Second = "gotcha", More = EndTexts.TimesPutBack };

    /// <summary>
    /// The number online is ignored: 3 or 3000 give 10, which must not exceed MostSeats.
    /// </summary>
    public override int QuickSeats(int online) => 10;

    // Judged by the map's first route, whichever is open.
    public override string Cup(PropertyTable room, Medal medal) =>
        OrvoSettings.Instance.RoutesOf(MapOf(room)) is [var first, ..] ? TimeFor(medal, first.goldMedalTime, first.silverMedalTime, first.bronzeMedalTime) : "";

    /// <summary>
    /// Replaces the route asked for with 0, so route 2 is worth as much as route 0, in line with
    /// Cup, which reads only the first route's times.
    /// </summary>
    public override float WorthOf(Maps map, int route, OrvoSettings settings) => base.WorthOf(map, 0, settings);
}
