using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Laps;

/// <summary>A course in laps, with gates across it.</summary>
[OnMaps("gates", GameType.Event)]
public sealed class LapDesign : MiniGameDesign
{
    /// <summary>In the order in which one drives through them, looking ahead; the last one ends the lap. Each is as wide as it says.</summary>
    public List<TRS> Gates = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<AssembleCocktail2MiniGame>();
}
