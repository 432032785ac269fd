using Orvo.Game.Data.EventGames;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Laps;

/// <summary>
/// Which part of a cocktail each hole of each gate holds, lap by lap: the same for all players. One hole of each gate has the part that the lap's cocktail needs.
/// </summary>
/// <param name="Table">For each lap and gate: the right part, and then the part in each hole.</param>
/// <param name="Gates">How many gates a lap has.</param>
public sealed record CocktailLaps(int[] Table, int Gates)
{
    private const int RowLength = Gate.HolesCount + 1;

    public BoosterType TargetAt(int lap, int gate) => (BoosterType)Table[At(lap, gate)];
    public BoosterType[] HolesAt(int lap, int gate) => [.. Table.AsSpan(At(lap, gate) + 1, Gate.HolesCount).ToArray().Select(static kind => (BoosterType)kind)];

    /// <summary>Draws lots for the cocktails of the laps, and for what else the holes hold.</summary>
    /// <param name="cocktails">The parts of each, one for each gate.</param>
    public static CocktailLaps Draw(IReadOnlyList<BoosterType[]> cocktails, int laps, int gates, Random dice)
    {
        BoosterType[][] order = [.. cocktails];
        dice.Shuffle(order);
        BoosterType[] all = [.. cocktails.SelectMany(static kinds => kinds).Distinct()];
        var table = new List<int>();
        for (var lap = 0; lap < laps; lap++)
            for (var gate = 0; gate < gates; gate++)
            {
                var target = order[lap % order.Length][gate];
                BoosterType[] others = [.. all.Where(kind => kind != target)];
                dice.Shuffle(others);
                BoosterType[] holes = [target, .. others.Take(Gate.HolesCount - 1)];
                dice.Shuffle(holes);
                table.AddRange([(int)target, .. holes.Select(static kind => (int)kind)]);
            }
        return new([.. table], gates);
    }

    /// <param name="correct">How many of the five parts are right.</param>
    public static CocktailGrade GradeOf(int correct) => correct >= 5 ? CocktailGrade.Ideal : correct >= 3 ? CocktailGrade.Good : CocktailGrade.Bad;

    private int At(int lap, int gate) => (lap * Gates + gate) * RowLength;
}
