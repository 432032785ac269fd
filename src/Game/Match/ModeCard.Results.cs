using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Match;

// What a match has come to.
public partial class ModeCard
{
    /// <summary>How its results are written down.</summary>
    public virtual EndTexts EndTexts { get; } = new();

    /// <summary>What had to be reached for a medal, in words; empty where there is nothing to tell.</summary>
    /// <param name="room">Names the map and the way.</param>
    public virtual string Cup(PropertyTable room, Medal medal) => "";

    /// <summary>What the places are worth.</summary>
    public virtual PlaceAwards AwardsIn(OrvoSettings settings) =>
        new(settings.awardsForRace, settings.awardsCPForRace, settings.awardsEPForRace, settings.awardsSPForRace);

    /// <summary>What gold, silver and bronze medals are worth. They never bring silver coins.</summary>
    public virtual PlaceAwards MedalsIn(OrvoSettings settings) => new([],
        [settings.goldMedalAward, settings.silverMedalAward, settings.bronzeMedalAward],
        [settings.goldMedalEPReward, settings.silverMedalEPReward, settings.bronzeMedalEPReward],
        [settings.goldMedalSPReward, settings.silverMedalSPReward, settings.bronzeMedalSPReward]);

    /// <summary>
    /// By how much the rewards of a route or course are multiplied: the time that it takes, as a multiple of a usual match's. 1 where the settings say
    /// nothing.
    /// </summary>
    public virtual float WorthOf(Maps map, int route, OrvoSettings settings) =>
        OnRoute && settings.RoutesOf(map).ElementAtOrDefault(route) is { } known ? known.awardCoef : 1;

    protected static Maps MapOf(PropertyTable room) => room.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);

    /// <summary>The settings of the route that was driven, with what its medals ask for.</summary>
    protected static PathConfigData? RouteIn(PropertyTable room) =>
        OrvoSettings.Instance.RoutesOf(MapOf(room)).ElementAtOrDefault(PathManager.instance?.selectedConfigId ?? 0);

    /// <summary>The time that had to be reached for a medal. For silver and bronze a second line tells the time for gold.</summary>
    // The key's first letter is a Cyrillic one.
    protected static string TimeFor(Medal medal, params ReadOnlySpan<int> seconds) => $"{Say("сupTime")} {UIObject.NiceTime(seconds[medal.FromGold], decimals: true)}"
        + (medal < Medal.Gold ? $"\n{Say("goldMedal")}: {UIObject.NiceTime(seconds[0], decimals: true)}" : "");
}

/// <summary>Tables of four currencies, the winner's amount first.</summary>
public readonly record struct PlaceAwards(int[] Silver, int[] CasePoints, int[] PassPoints, int[] SpecialPoints);
