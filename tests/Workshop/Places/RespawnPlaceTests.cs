/*
 * Moves the player's car about by hand, asks for a respawn and measures where it ends up: beside a
 * breakable sign, in the countdown, on the grid and along a route. The tests load a map through
 * the helpers of RoomGame and wait for the car or the match, since neither is there at once. Play
 * then lets game time pass, so that the car can settle before the next step.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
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
        Until(() => car.Object.Get<LerpCar>()!.IsInitialized);
        Play(2);
        var (start, respawn) = (car.Transform.Position, car.Object.Get<RespawnSystem>()!);
        // At 0 m and 1.5 m from the sign the place must not be kept, so the car is expected at its
        // start; at 12 m it must be. The far case comes last, because a good place found earlier
        // could be where the near cases return to.
        foreach (var (away, returns) in new[] { (0, false), (1.5f, false), (12, true) })
        {
            // The road beside it may climb.
            Assert.True(PhysicsWorld.Ray(sign + away * Vector3.UnitZ + 5 * Vector3.UnitY, -Vector3.UnitY, 10, out var ground));
            var place = ground.Point;
            car.RigidBody.Place(place + 0.3f * Vector3.UnitY, Quaternion.Identity);
            car.RigidBody.Velocity = 10 * Vector3.UnitZ;
            Play(0.04);
            car.SetVelocityToZero();
            Play(1.5);
            // Back at the start first, so that a car found at the far place can only have got
            // there by the respawn.
            car.RigidBody.Place(start, Quaternion.Identity);
            respawn.Respawn();
            Play(0.1);
            Assert.True(Vector3.Distance(car.Transform.Position, returns ? place : start) < 3, $"From {away} m beside the sign it has come to {car.Transform.Position}.");
        }
    }

    [Theory]
    [InlineData(Maps.Desert, GameType.Race)]
    [InlineData(Maps.ArenaStadium, GameType.Crown)]
    public void In_the_countdown_a_car_stays_where_it_stands_and_its_driver_reads_nothing(Maps map, GameType mode)
    {
        LoadAlone(map, mode);
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        // Once when it has just come, and once when it has stood for a while.
        for (var again = 0; again < 2; again++)
        {
            var height = car.Transform.Position.Y;
            GameManager.Instance!.currentGameMode.RespawnPlayer();
            Play(0.1);
            Assert.Equal(height, car.Transform.Position.Y, 0.2f);
            Assert.False(Eyes.See("Stop first"));
            Play(2);
        }
        // Shows that both rounds ran before the start; had the match begun meanwhile, they would
        // have tested another state.
        Assert.Equal(GameState.Connection, GameManager.Instance!.currentGameMode.gameState);
    }

    [Theory]
    [InlineData(GameType.Race)]
    [InlineData(GameType.Drift)]
    public void On_the_grid_a_car_stays_in_its_place_and_later_it_comes_back_to_the_route(GameType mode)
    {
        Begin<GameMode>(Maps.Desert, mode);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        var start = car.Transform.Position;
        for (var again = 0; again < 2; again++)
        {
            GameManager.Instance!.currentGameMode.RespawnPlayer();
            Play(1.5);
            Assert.True(Vector3.Distance(car.Transform.Position, start) < 1, $"It was put {car.Transform.Position - start} from its place.");
        }
        var route = PathManager.instance!.selectedConfig!;
        var (left, right) = (route.leftBorderSpline, route.rightBorderSpline);
        // Twelve stops of 0.2 s, midway between the borders and 1 m up, lead the car along the
        // route in 2.4 s. Both splines need at least twelve points.
        for (var post = 0; post < 12; post++)
        {
            car.RigidBody.Place((left[post] + right[post]) / 2 + Vector3.UnitY, car.RigidBody.Rotation);
            Play(0.2);
        }
        var reached = car.Transform.Position;
        car.RigidBody.Place(start, car.RigidBody.Rotation);
        GameManager.Instance!.currentGameMode.RespawnPlayer();
        // Measured without another Play, so the move has to be done when the call returns.
        Assert.True(Vector3.Distance(car.Transform.Position, reached) < 15);
    }
}
