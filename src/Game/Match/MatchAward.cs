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
    public static MatchAward For(ModeCard mode, int place, int players, float route, float vip, OrvoSettings settings)
    {
        var worth = mode.AwardsIn(settings);
        var share = players / (float)mode.MostSeats * route;
        return new(
            ((int)(vip * (share * At(worth.Silver))) + SilverStep / 2) / SilverStep * SilverStep,
            (int)(vip * (share * At(worth.CasePoints))),
            (int)(share * At(worth.PassPoints)),
            (int)MathF.Round(share * At(worth.SpecialPoints)));

        int At(int[] table) => table.Length == 0 ? 0 : table[Math.Min(place, table.Length - 1)];
    }
}
