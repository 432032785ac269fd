using Orvo.Contract;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Zombies;

/// <summary>A place to hide and to hunt.</summary>
[OnMaps("zombies", GameType.Event)]
public sealed class ZombieDesign : MiniGameDesign
{
    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<ZombieModeMiniGame>();
}
