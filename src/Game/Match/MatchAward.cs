using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>What a match pays a player for his place, or for his medal.</summary>
/// <param name="Silver">Whole hundreds.</param>
/// <param name="PassPoints">For the race pass, while one runs.</param>
/// <param name="SpecialPoints">For the special event, while one runs.</param>
public readonly record struct MatchAward(int Silver, int CasePoints, int PassPoints, int SpecialPoints)
{
    private const int SilverStep = 100;

    /// <param name="place">From 0. Places beyond the tables are worth as much as the last one in them.</param>
    /// <param name="people">How many have played: a place among many is worth more.</param>
    /// <param name="way">By how much the driven route multiplies the award: more than 1 if it takes longer than a usual match.</param>
    /// <param name="vip">The player's factor for silver and case points; it is higher for VIP players.</param>
    public static MatchAward For(ModeCard mode, int place, int people, float way, float vip, OrvoSettings settings)
    {
        var worth = mode.AwardsIn(settings);
        var share = way * Share(people, settings);
        return new(
            ((int)(vip * (share * At(worth.Silver))) + SilverStep / 2) / SilverStep * SilverStep,
            (int)(vip * (share * At(worth.CasePoints))),
            (int)(share * At(worth.PassPoints)),
            (int)MathF.Round(share * At(worth.SpecialPoints)));

        int At(int[] table) => table.Length == 0 ? 0 : table[Math.Min(place, table.Length - 1)];
    }

    /// <summary>What a medal brings beside the place: something on every way, and more on a long one.</summary>
    public static MatchAward ForMedal(ModeCard mode, Medal medal, float way, float vip, OrvoSettings settings)
    {
        var worth = mode.MedalsIn(settings);
        return new(0, At(worth.CasePoints, vip), At(worth.PassPoints), At(worth.SpecialPoints));

        int At(int[] table, float factor = 1) => Math.Max((int)MathF.Round(factor * way * table[medal.FromGold]), 1);
    }

    /// <summary>The part of a full room's reward that is paid when this many people have played. It is never 0: a player who drives alone is paid, too.</summary>
    public static float Share(int people, OrvoSettings settings)
    {
        const float FullRoom = 6;
        return settings.shareOfAwardAlone + (1 - settings.shareOfAwardAlone) * (people - 1) / (FullRoom - 1);
    }
}
