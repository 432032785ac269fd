using Orvo.Contract;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Dishes;

/// <summary>A place strewn with what belongs into a cocktail.</summary>
[OnMaps("cocktails", GameType.Event)]
public sealed class CocktailDesign : MiniGameDesign
{
    public List<Vector3> Ingredients = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<AssembleCocktailMiniGame>();
}
