using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.World.Machines;

/// <summary>A tug that pulls carts around, always on the same way. Cars in its way are pushed aside.</summary>
[OnMaps("road train", GameType.FreeRoam)]
public sealed class RoadTrainDesign : MapThing
{
    /// <summary>Metres a second, and metres from one cart to the next.</summary>
    private const float Speed = 4.5f, Apart = 3.8f;

    /// <summary>The way, which must be closed.</summary>
    public CurvePath Path = new();
    public int Carts = 3;

    protected override void Build(SceneObject thing)
    {
        // The last point is the first one again.
        var way = new SplinePath(Path.curvePoints[..^1], isClosed: true);
        for (var i = 0; i <= Carts; i++)
        {
            var part = new SceneObject(i == 0 ? "Tug" : "Cart", thing);
            PartyLooks.Put(part, i == 0 ? "Tug" : "Cart").Levels = [new DetailLevel(220, null)];
            part.Add<BoxCollider>(static shell => (shell.Center, shell.Size, shell.Surface) = (new Vector3(0, 1.1f, 0), new Vector3(1.7f, 1.8f, 3), Surface.Named("Metal")));
            part.Add<Body>(static body => body.Kinematic = true);
            part.Add<MoveAlongPath>(ride => (ride.splinePath, ride.moveSpeed, ride.positionTimeOffset) = (way, Speed / Path.length, -i * Apart / Path.length));
        }
    }
}
