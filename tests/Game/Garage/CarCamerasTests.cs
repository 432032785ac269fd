/*
 * Drives CarCameras through its modes and measures where the camera comes to rest. The constructor
 * sets up a car and a camera 10 m behind it; a test then picks a mode, moves the car or feeds
 * mouse and fingers, plays some frames or seconds, and compares the camera's offset or angles with
 * Near. Seconds are played where the camera glides to its place, and a few frames where it is
 * fixed to its target. Positions are measured from the car in world axes, so a turn of the car
 * changes the expected offset.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.Garage.Views;

namespace Orvo.Tests.Game.Garage;

/// <summary>The camera that follows a car by itself. The car looks along z, and the camera begins 10 m behind it.</summary>
public sealed class CarCamerasTests : FreshGame
{
    private readonly CarCameras camera;
    private readonly Body car;

    public CarCamerasTests()
    {
        // Without gravity the car stays where it is put, as there is no ground here to carry it.
        car = new SceneObject("Car").Add<Body>(static body => body.UsesGravity = false);
        car.Object.Add<BoxCollider>(static box => box.Size = new Vector3(2, 1, 4));
        var eye = new SceneObject("Camera");
        eye.Add<Camera>();
        eye.Transform.Position = new Vector3(0, 2.5f, -10);
        camera = eye.Add<CarCameras>(follower => follower.target = car.Transform);
        Play(2);
    }

    private Vector3 Offset => camera.Transform.Position - car.Transform.Position;

    [Fact]
    public void The_camera_returns_behind_its_car_after_an_obstacle_a_jolt_and_a_turn_and_rests_without_one()
    {
        PlaySeconds(4);
        Near(new Vector3(0, 2.5f, -10), Offset);
        var wall = new SceneObject("Wall").Add<BoxCollider>(static box => box.Size = new Vector3(20, 20, 0.5f));
        wall.Transform.Position = new Vector3(0, 0, -6);
        PlaySeconds(4);
        // The wall is 0.5 thick around -6, so its near face lies at -5.75. The camera has to stop
        // in front of that, but not run into the car.
        Assert.InRange(Offset.Z, -5.7f, -4);
        wall.Object.Destroy();
        PlaySeconds(6);
        Near(new Vector3(0, 2.5f, -10), Offset);

        camera.Shake(0, 1, 0);
        Play(2);
        // The jolt has to be seen first; otherwise the return below would pass with a Shake that
        // does nothing.
        Assert.True(MathF.Abs(Offset.Y - 2.5f) > 0.1f);
        PlaySeconds(3);
        Near(new Vector3(0, 2.5f, -10), Offset);

        // A quarter turn makes the car look along x, so behind it is now -10 on x.
        car.Place(new Vector3(5, 0, 5), Maths.FromAngles(0, 90, 0));
        PlaySeconds(5);
        Near(new Vector3(-10, 2.5f, 0), Offset);
        // Without a target the camera must stand still, even though the car is moved away at the
        // same time.
        camera.target = null;
        car.Place(Vector3.Zero, Quaternion.Identity);
        var before = camera.Transform.Position;
        PlaySeconds(1);
        Assert.Equal(before, camera.Transform.Position);
    }

    [Fact]
    public void The_mouse_turns_the_camera_only_when_it_drags_the_car()
    {
        camera.mycamera = CarCameras.Cameras.MouseOrbit;
        PlaySeconds(2);
        Near(new Vector3(0, 0, -10), Offset);
        // The drag begins in the corner, away from the car, and turns nothing. The next one begins
        // in the middle of the screen, where the car is seen.
        Drag(new Vector2(5, 5));
        Near(new Vector3(0, 0, -10), Offset);
        Drag(new Vector2(Screen.Width, Screen.Height) / 2);
        Near(new Vector3(-10, 0, 0), Offset);

        // 180 pixels to the right are a quarter turn.
        void Drag(Vector2 from)
        {
            // The pointer is set down without movement and pressed for two frames before it moves,
            // so that the press is noticed at the starting point. The release at the end lets the
            // next drag begin anew.
            Devices.FeedPointer(from, Vector2.Zero);
            Devices.Feed(MouseButton.Left, true);
            Play(2);
            Devices.FeedPointer(from + new Vector2(180, 0), new Vector2(180, 0));
            Play(2);
            PlaySeconds(2);
            Devices.Feed(MouseButton.Left, false);
            Play(2);
        }
    }

    [Fact]
    public void Fingers_turn_and_zoom_the_camera_in_the_middle_of_the_screen()
    {
        camera.mycamera = CarCameras.Cameras.TouchPinch;
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        PlaySeconds(2);
        // A finger that starts 10 pixels from the edge does not turn the camera; the same slide
        // from the middle does.
        Slide(middle with { X = 10 }, new Vector2(180, 0));
        Near(new Vector3(0, 0, -10), Offset);
        Slide(middle, new Vector2(180, 0));
        Near(new Vector3(-10, 0, 0), Offset);

        // Two fingers that close by 50 pixels take the camera 5 m away, and never farther than 20.
        foreach (var away in new[] { 15, 20, 20 })
        {
            // The fingers start 100 pixels apart in each round and are lifted at the end, so each
            // pinch counts by itself: 10 + 5 = 15, then 20, and the third is held at 20.
            Devices.FeedTouch(1, middle, TouchPhase.Began);
            Devices.FeedTouch(2, middle + new Vector2(100, 0), TouchPhase.Began);
            Play(2);
            Devices.FeedTouch(2, middle + new Vector2(50, 0), TouchPhase.Moved);
            Play(2);
            Devices.FeedTouch(1, middle, TouchPhase.Ended);
            Devices.FeedTouch(2, middle + new Vector2(50, 0), TouchPhase.Ended);
            PlaySeconds(3);
            Near(new Vector3(-away, 0, 0), Offset);
        }

        void Slide(Vector2 from, Vector2 movement)
        {
            Devices.FeedTouch(1, from, TouchPhase.Began);
            Play(2);
            Devices.FeedTouch(1, from + movement, TouchPhase.Moved);
            Play(2);
            Devices.FeedTouch(1, from + movement, TouchPhase.Ended);
            PlaySeconds(2);
        }
    }

    [Fact]
    public void A_camera_fixed_to_the_car_turns_with_it_and_feels_the_throttle()
    {
        (camera.mycamera, camera.dampFixedCamera, camera.pitchAngle) = (CarCameras.Cameras.FixedTo, true, 0);
        car.Place(Vector3.Zero, Maths.FromAngles(0, 90, 0));
        Play(3);
        Near(new Vector3(-10, 2.5f, 0), Offset);
        // The car looks along x by now, so 1 m/s more in each of five frames is a steady push
        // forwards.
        for (var step = 0; step < 5; step++)
        {
            car.Velocity += new Vector3(1, 0, 0);
            Play();
        }
        // The camera is pressed back like a passenger, and the nose of the car rises in the picture.
        Assert.InRange(Offset.X, -10.25f, -10.05f);
        // DeltaAngle gives the pitch a sign, so that 357 degrees reads as -3 and fits the range.
        Assert.InRange(Maths.DeltaAngle(0, Maths.ToAngles(camera.Transform.Rotation).X), -5, -1);
    }

    [Fact]
    public void The_map_camera_keeps_its_height_and_the_ball_camera_looks_over_the_car()
    {
        camera.mycamera = CarCameras.Cameras.Map;
        camera.Transform.SetPose(new Vector3(3, 60, 3), Maths.FromAngles(80, 0, 0));
        car.Place(new Vector3(7, 0, 9), Maths.FromAngles(0, 40, 0));
        Play(3);
        // Place and heading come from the car, while the height of 60 and the pitch of 80 are
        // those the camera already had.
        Near(new Vector3(7, 60, 9), camera.Transform.Position);
        Near(new Vector3(80, 40, 0), Maths.ToAngles(camera.Transform.Rotation));

        (camera.mycamera, camera.ball) = (CarCameras.Cameras.LookAtBall, new SceneObject("Ball").Transform);
        camera.ball.Position = car.Transform.Position + new Vector3(20, 0, 0);
        PlaySeconds(4);
        // The ball lies 20 m along x from the car, so the camera stands 7 m on the opposite side
        // and looks along x. The car's own heading of 40 degrees plays no part.
        Near(new Vector3(-7, 2.5f, 0), Offset);
        Near(new Vector3(10, 90, 0), Maths.ToAngles(camera.Transform.Rotation));
    }

    /// <summary>
    /// Also used for angles, which are compared as plain numbers without wrapping round at 360.
    /// </summary>
    private static void Near(Vector3 wanted, Vector3 actual) =>
        Assert.True(Vector3.Distance(wanted, actual) < 0.15f, $"{actual} in place of {wanted}");
}
