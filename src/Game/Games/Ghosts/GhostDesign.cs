using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Ghosts;

/// <summary>Where the ghosts, players whom others hunt, have their tasks.</summary>
[OnMaps("ghosts", GameType.Event)]
public sealed class GhostDesign : MiniGameDesign
{
    /// <summary>Each a speed camera.</summary>
    public List<TRS> Cameras = [];
    /// <summary>Each a circle to stand in.</summary>
    public List<TRS> Zones = [];
    /// <summary>Each a heap of things to run down.</summary>
    public List<TRS> Heaps = [];
    /// <summary>Ways to drive, each from a place to the next one in the list.</summary>
    public List<TRS> Ways = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<GhostHuntersMiniGame>();
}
