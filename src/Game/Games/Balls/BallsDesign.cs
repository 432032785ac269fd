using Orvo.Contract;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Balls;

/// <summary>Where balls lie about.</summary>
[OnMaps("balls", GameType.Event)]
public sealed class BallsDesign : MiniGameDesign
{
    /// <summary>At most 250 places, from which each match draws. Their numbers are sent as bytes.</summary>
    public List<Vector3> Balls = [];

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<BrownBallMiniGame>();
}
