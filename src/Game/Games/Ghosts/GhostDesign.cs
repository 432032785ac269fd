using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Ghosts;

/// <summary>Where ghosts have something to do.</summary>
[OnMaps("ghosts", GameType.Event)]
public sealed class GhostDesign : MiniGameDesign
{
    /// <summary>A speed camera, a circle to stand in, things to run down; and ways, each from a place to the next one in the list.</summary>
    public List<TRS> Cameras = [], Zones = [], Heaps = [], Ways = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<GhostHuntersMiniGame>();
}
