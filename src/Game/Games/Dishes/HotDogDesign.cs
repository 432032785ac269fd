using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Dishes;

/// <summary>Where hot dogs are made.</summary>
[OnMaps("hot dogs", GameType.Event)]
public sealed class HotDogDesign : MiniGameDesign
{
    public List<Vector3> Sausages = [], Buns = [], Mustard = [], Ketchup = [];

    /// <summary>Where a car parks beside the fire.</summary>
    public List<TRS> Grills = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<AssembleHotDogMiniGame>();
}
