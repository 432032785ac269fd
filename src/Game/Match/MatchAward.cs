using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>What a place is worth.</summary>
/// <param name="Silver">Whole hundreds.</param>
/// <param name="PassPoints">For the race pass, while one runs.</param>
/// <param name="SpecialPoints">For the special event, while one runs.</param>
public readonly record struct MatchAward(int Silver, int CasePoints, int PassPoints, int SpecialPoints)
{
    private const int SilverStep = 100;

    /// <param name="place">From 0. Places beyond the tables are worth as much as the last one in them.</param>
    /// <param name="players">For how many the room is made: a place among many is worth more.</param>
    /// <param name="route">How much more the route is worth than others.</param>
    /// <param name="vip">VIP players earn more money.</param>
    public static MatchAward For(GameType mode, int place, int players, float route, float vip, OrvoSettings settings)
    {
        var (silver, casePoints, passPoints, specialPoints) = mode == GameType.Event
            ? (settings.awardsForRaceEventMode, settings.awardsCPForRaceEventMode, settings.awardsEPForRaceEventMode, settings.awardsSPForRaceEventMode)
            : (settings.awardsForRace, settings.awardsCPForRace, settings.awardsEPForRace, settings.awardsSPForRace);
        var share = players / (mode is GameType.SkillsTest or GameType.RedLightGreenLight ? 10f : 6f) * route;
        return new(
            ((int)(vip * (share * At(silver))) + SilverStep / 2) / SilverStep * SilverStep,
            (int)(vip * (share * At(casePoints))),
            (int)(share * At(passPoints)),
            (int)MathF.Round(share * At(specialPoints)));

        int At(int[] table) => table.Length == 0 ? 0 : table[Math.Min(place, table.Length - 1)];
    }

    /// <summary>How much a route is worth by the settings of its map; 1 where they say nothing.</summary>
    public static float WorthOf(GameType mode, Maps map, int route, OrvoSettings settings)
    {
        var routes = settings.RoutesOf(map);
        return mode switch
        {
            GameType.SkillsTest => settings.mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas.ElementAtOrDefault(route)?.awardCoef,
            GameType.Race or GameType.Drift => routes.ElementAtOrDefault(route)?.awardCoef,
            GameType.RedLightGreenLight => routes.FirstOrDefault()?.awardCoef,
            _ => null,
        } ?? 1;
    }
}
