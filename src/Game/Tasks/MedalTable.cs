using Orvo.Game.Data;
using Orvo.Game.Match;

namespace Orvo.Game.Tasks;

/// <summary>What a task or an activity pays, and what it asks for that.</summary>
public sealed class MedalTable
{
    /// <summary>
    /// One row for each medal, bronze first. A race in which players compete has one for each place instead, the first place first; a chase has one for
    /// winners and one for losers, and a delivery a single one.
    /// </summary>
    public List<RewardTableElement> elements = [];

    public int Length => elements.Count;
    public RewardTableElement this[int row] => elements[row];
    public RewardTableElement this[Medal medal] => elements[medal.FromBronze];

    /// <summary>The best medal that a result earns.</summary>
    /// <param name="moreIsBetter">False for times.</param>
    public Medal MedalFor(float score, bool moreIsBetter) => Medal.InRow(GetElementIndexByScore(score, moreIsBetter));

    /// <summary>The best row that a result earns, or -1. Reaching a row's amount exactly is enough.</summary>
    /// <param name="moreIsBetter">False for times.</param>
    public int GetElementIndexByScore(float score, bool moreIsBetter) =>
        elements.FindLastIndex(row => moreIsBetter ? score >= row.scoreAmount : score <= row.scoreAmount);

    /// <summary>How near a result is to gold: 0 where bronze begins, a third where silver does, and 1 for gold.</summary>
    /// <param name="medal">The medal that the result has earned.</param>
    public float GetProgress(Medal medal, float score)
    {
        if (medal == Medal.None) return 0;
        var share = medal == Medal.Gold ? 1 : Maths.Fraction(this[medal].scoreAmount, this[medal + 1].scoreAmount, score);
        return (medal.FromBronze + share) / Length;
    }
}
