/*
 * Checks where RespawnSystem puts a car that calls for help or lies on its roof. While the car
 * stands on the ground the system keeps return places, and Respawn goes back through them, passing
 * over those that are blocked, off the road or where the car already is. The constructor runs anew
 * for each test case, so every case begins with a fresh car near X = 0. Tests then build up places
 * with StandAt and read from X which one was chosen.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Routes;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>How cars in trouble come back outside of races.</summary>
public sealed class RespawnTests : TestTrack
{
    private readonly Tarvo_CarControllerV3 car;
    private readonly RespawnSystem respawn;

    public RespawnTests()
    {
        Ground();
        car = Car();
        respawn = car.Object.Add<RespawnSystem>();
        respawn.Init(car);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_car_on_its_roof_stands_on_its_wheels_again_after_six_seconds_also_if_its_driver_has_got_out(bool isDriven)
    {
        car.canControl = isDriven;
        // The car first stands upright near 0, so that there is a place to return to before it is
        // turned over at 30.
        PlaySeconds(2);
        car.RigidBody.Place(new Vector3(30, 1.2f, 0), Maths.FromAngles(0, 0, 180));
        car.SetVelocityToZero();
        PlaySeconds(4);
        Assert.True(car.Transform.Up.Y < 0, "It gets a little time to come free by itself.");
        PlaySeconds(4);
        Assert.True(car.Transform.Up.Y > 0.9f && car.IsAllWheelsGrounded);
        // The car is not merely turned over where it lay at 30, but brought back to its place near
        // 0.
        Assert.InRange(car.Transform.Position.X, -1, 1);
    }

    [Fact]
    public void A_car_that_already_stands_at_its_return_place_goes_to_the_one_before()
    {
        PlaySeconds(2);
        StandAt(30);
        respawn.Respawn();
        PlaySeconds(0.1f);
        Assert.InRange(car.Transform.Position.X, -1, 1);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(GameLayers.CarOtherCollider)]
    public void No_car_is_brought_to_a_place_where_a_sign_or_another_car_now_stands(int layer)
    {
        PlaySeconds(2);
        StandAt(30);
        var sign = new SceneObject("Sign") { Layer = layer };
        sign.Transform.Position = new Vector3(30.5f, 1, 1);
        // The post is only 0.1 wide and stands beside the kept place at 30, so looking at the
        // exact point would miss it; the room the car takes up has to be free.
        sign.Add<BoxCollider>(static post => post.Size = new Vector3(0.1f, 2, 0.1f));
        car.RigidBody.Place(new Vector3(60, car.Transform.Position.Y, 0), Quaternion.Identity);
        respawn.Respawn();
        PlaySeconds(0.1f);
        Assert.InRange(car.Transform.Position.X, -1, 1);
    }

    [Fact]
    public void A_car_that_has_slid_off_comes_back_to_the_road_at_the_first_call()
    {
        Stretch("Asphalt", 60);
        Stretch("Sand", 120);
        // Asphalt reaches from 30 to 90 and sand from 90 to 150. The stands at 105 and 120 are on
        // sand and 90 is on the seam, so 75 is the last one wholly on the road.
        foreach (var away in new[] { 45, 60, 75, 90, 105, 120 }) StandAt(away);
        respawn.Respawn();
        Assert.InRange(car.RigidBody.Position.X, 70, 80);

        static void Stretch(string surface, float away)
        {
            var ground = new SceneObject(surface);
            ground.Transform.Position = new Vector3(away, 0.05f, 0);
            ground.Add<BoxCollider>(made => (made.Size, made.Surface) = (new Vector3(60, 0.1f, 30), Surface.Named(surface)));
        }
    }

    [Fact]
    public void Each_call_for_help_leads_farther_back_but_never_before_a_new_beginning()
    {
        PlaySeconds(2);
        foreach (var away in new[] { 15, 20, 35, 50 }) StandAt(away);
        // 20 was too near to the place before to be kept.
        Assert.Equal([35, 15, 0, 0], Enumerable.Range(0, 4).Select(_ => Back()));

        respawn.BeginAt(new Transformation(new Vector3(90, 0, 0), Quaternion.Identity));
        Assert.Equal([90, 90], Enumerable.Range(0, 2).Select(_ => Back()));
        PlaySeconds(2);
        // Standing at the new beginning for a while must not bring the older places back either.
        Assert.Equal([90, 90], Enumerable.Range(0, 2).Select(_ => Back()));

        int Back()
        {
            respawn.Respawn();
            return (int)MathF.Round(car.RigidBody.Position.X);
        }
    }

    private void StandAt(float away)
    {
        car.RigidBody.Place(new Vector3(away, 1.2f, 0), Quaternion.Identity);
        car.SetVelocityToZero();
        // The car drops from a little above the ground and needs this time to settle and have the
        // spot kept as a return place; the tests above rely on that.
        PlaySeconds(1.5f);
    }
}
