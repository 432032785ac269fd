using Orvo.Game.Match;

namespace Orvo.Game.Tasks;

/// <summary>The medals of the street, from the easiest on. Their numbers are those of the rows of a <see cref="MedalTable"/>.</summary>
public enum TypeMedal
{
    Bronze,
    Silver,
    Gold,
}

/// <summary>What a task or an activity asks for each medal, and what it pays.</summary>
public sealed class MedalTable
{
    public const int None = -1;

    /// <summary>A row a medal, bronze first.</summary>
    public List<RewardTableElement> elements = [];

    public int Length => elements.Count;
    public RewardTableElement this[int medal] => elements[medal];

    /// <summary>The best medal that a result earns, or <see cref="None"/>. The bounds count.</summary>
    /// <param name="moreIsBetter">False for times.</param>
    public int GetElementIndexByScore(float score, bool moreIsBetter) =>
        elements.FindLastIndex(row => moreIsBetter ? score >= row.scoreAmount : score <= row.scoreAmount);

    /// <summary>How much of the way to gold a result has made, 0 to 1. From each medal to the next it is a third, and with gold it is all.</summary>
    /// <param name="medal">The medal that the result has earned.</param>
    public float GetProgress(int medal, float score)
    {
        if (medal < 0) return 0;
        var share = medal == Length - 1 ? 1 : Maths.Fraction(this[medal].scoreAmount, this[medal + 1].scoreAmount, score);
        return (medal + share) / Length;
    }
}
