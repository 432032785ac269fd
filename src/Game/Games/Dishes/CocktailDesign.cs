/*
 * Pairs the points of a cocktail game with its rules, by adding AssembleCocktailMiniGame to the
 * given scene object.
 */
using Orvo.Contract;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Dishes;

/// <summary>Where the parts of cocktails lie.</summary>
[OnMaps("cocktails", GameType.Event)]
public sealed class CocktailDesign : MiniGameDesign
{
    /// <summary>
    /// Starts empty, not null, so a design without points can still be enumerated.
    /// </summary>
    public List<Vector3> Ingredients = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<AssembleCocktailMiniGame>();
}
