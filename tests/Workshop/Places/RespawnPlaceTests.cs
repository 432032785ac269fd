using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Modes;
using Orvo.Game.Match.Routes;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Where a car comes back to the road of a map.</summary>
public sealed class RespawnPlaceTests : RoomGame
{
    [Fact]
    public void Nobody_comes_back_into_a_sign_that_he_has_driven_over()
    {
        Begin<FreeRoam>(Maps.Desert, GameType.FreeRoam);
        var sign = MapWorkshop.Get("Desert").Props.First(static stand => stand.Prop.Breaks is not null).Place;
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        var (start, respawn) = (car.Transform.Position, car.Object.GetOrAdd<RespawnSystem>());
        respawn.Init(car);
        foreach (var (away, returns) in new[] { (0, false), (1.5f, false), (12, true) })
        {
            // The road beside it may climb.
            Assert.True(PhysicsWorld.Ray(sign + away * Vector3.UnitZ + 5 * Vector3.UnitY, -Vector3.UnitY, 10, out var ground));
            var place = ground.Point;
            respawn.SetRespawnTransformationForced(new Transformation(place, Quaternion.Identity));
            respawn.Respawn();
            Play(0.1);
            Assert.True(Vector3.Distance(car.Transform.Position, returns ? place : start) < 3, $"From {away} m beside the sign it has come to {car.Transform.Position}.");
        }
    }
}
