using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Castles;

/// <summary>A beach with a castle for each side and a heap of sand between them.</summary>
[OnMaps("castles", GameType.Event)]
public sealed class CastleDesign : MiniGameDesign
{
    /// <summary>The castles, that of the first side first.</summary>
    public List<TRS> Castles = [];

    /// <summary>Where the heap may lie.</summary>
    public List<Vector3> Heaps = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<SandyCastleMiniGame>();
}
