using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Matches;

namespace Orvo.Places.Roads;

/// <summary>A quarter whose streets are closed while the event plays there.</summary>
[OnMaps("closed quarter", GameType.Event)]
public sealed class ClosedQuarter : MapThing
{
    /// <summary>Metres that the invisible walls reach above the ground, and below it.</summary>
    private const float High = 12;

    /// <summary>Red and white walls across the streets that lead out. The scale's x is the width.</summary>
    public List<TRS> Blocks = [];

    /// <summary>Invisible walls that close the gaps between houses. The scale's x is the width.</summary>
    public List<TRS> Sides = [];

    protected override void Build(SceneObject thing)
    {
        foreach (var place in Blocks) RoadBlock.Build(At(place), place.scale.x);
        foreach (var place in Sides)
            At(place).Add<BoxCollider>(wall => (wall.Size, wall.Surface) = (new Vector3(place.scale.x, 2 * High, 0.6f), Surface.Named("Barrier")));

        SceneObject At(TRS place)
        {
            var row = new SceneObject("Closed", thing);
            row.Transform.SetPose(place.position, place.rotation);
            return row;
        }
    }
}
