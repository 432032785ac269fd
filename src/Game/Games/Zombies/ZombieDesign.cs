/*
 * Puts the component with the zombie hunt's rules on the object it is given.
 */
using Orvo.Contract;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Zombies;

/// <summary>Where zombies hunt.</summary>
[OnMaps("zombies", GameType.Event)]
public sealed class ZombieDesign : MiniGameDesign
{
    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<ZombieModeMiniGame>();
}
