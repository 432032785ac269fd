/*
 * Films a car in a small scene and checks which view is at work, where the camera stands and what
 * its picture shows. Most tests begin with Film, then change the view, the car or the
 * surroundings, let frames pass with Play or PlaySeconds, and only then read the camera. Places
 * are mostly taken relative to the car or as shares of the picture, so that the limits do not
 * depend on where the car stands.
 */
using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.People;
using Orvo.Game.People.Looks;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.People;
using static Orvo.Game.Car.Driving.Tarvo_Camera;
using static Orvo.Game.People.Movement.CharacterComponentHelper;

namespace Orvo.Tests.Game.Car;

/// <summary>The driving camera: its views, and what it follows.</summary>
public sealed class CameraTests : TestTrack
{
    // The numbers of the views for ChangeCamera; the first two lead from the present view to its neighbours.
    private const int NextView = -1, ViewBefore = -2, FromBehind = 0, FromTheSeat = 1, FixedView = 3, Drone = 5, AtTheWheels = 7;

    private static (Tarvo_Camera Camera, Tarvo_CarControllerV3 Car) Film()
    {
        Ground();
        var camera = StartCam.Create();
        var car = Car();
        // Registration names the car to follow; the test that destroys its car hands over the next
        // one in the same way.
        Tarvo.RegisterPlayerVehicle(car);
        Play(3);
        return (camera, car);
    }

    [Fact]
    public void The_views_go_round_both_ways_and_skip_what_a_scene_lacks()
    {
        var (camera, _) = Film();
        var heard = new List<CameraMode>();
        OnCameraChanged += heard.Add;
        // Five steps forward go once round, from TPS over FPS, ORBIT_CAM, FIXED and FRONTCAMERA
        // back to TPS. The two steps back then meet FRONTCAMERA and FIXED in reverse order.
        foreach (var step in new[] { NextView, NextView, NextView, NextView, NextView, ViewBefore, ViewBefore })
        {
            camera.ChangeCamera(step);
            Play();
        }
        Assert.Equal([CameraMode.FPS, CameraMode.ORBIT_CAM, CameraMode.FIXED, CameraMode.FRONTCAMERA, CameraMode.TPS, CameraMode.FRONTCAMERA,
            CameraMode.FIXED], heard);

        camera.ChangeCamera(FromBehind);
        // This scene has no view 6, so the next one comes.
        camera.ChangeCamera(6);
        Assert.Equal(CameraMode.FPS, camera.cameraMode);
        camera.ChangeCamera(Drone);
        Play();
        // The drone is no station of the round, so the step from it leads to the view from behind
        // and not to a neighbour by number.
        camera.ChangeCamera(NextView);
        Assert.Equal(CameraMode.TPS, camera.cameraMode);
        camera.ChangeCamera(CameraMode.CINEMATIC);
        Play(3);
        Assert.Equal(CameraMode.TPS, camera.cameraMode);
    }

    [Fact]
    public void The_view_from_the_seat_gives_way_to_each_shot_and_ends_when_the_car_is_hidden()
    {
        var (camera, car) = Film();
        StartCam.Instance!.AddShots(new Vector3(0, 10, -20), Vector3.Zero);
        camera.ChangeCamera(FromTheSeat);
        Play(2);
        Assert.Same(car, Inside);
        var shot = StartCam.Instance.FinishCam;
        // An active shot goes before the seat: Inside becomes null, and asking for the seat again
        // does not bring it back while the shot lasts.
        shot.Active = true;
        Play(2);
        Assert.Null(Inside);
        camera.ChangeCamera(FromTheSeat);
        Play(2);
        Assert.Null(Inside);
        // At the end of a drift he sees his wheels.
        shot.Active = false;
        camera.ChangeCamera(CameraMode.WHEEL);
        Play(2);
        // The shot is off by now, so here it is the wheel view that keeps Inside null.
        Assert.Null(Inside);

        camera.ChangeCamera(FromTheSeat);
        Play(2);
        Assert.Same(car, Inside);
        // Without renderers there is no seat to look out of, and one frame later the view is TPS.
        // The round then leaves the seat out as well: the step forward gives ORBIT_CAM instead of
        // FPS, and the step back gives TPS.
        car.Object.Add<CarSkin>().DisableAllRenderers();
        Play();
        Assert.Equal(CameraMode.TPS, camera.cameraMode);
        camera.ChangeCamera(NextView);
        Assert.Equal(CameraMode.ORBIT_CAM, camera.cameraMode);
        camera.ChangeCamera(ViewBefore);
        Assert.Equal(CameraMode.TPS, camera.cameraMode);
    }

    [Fact]
    public void Only_the_head_that_the_camera_looks_out_of_is_hidden_even_in_a_watched_rivals_car()
    {
        StickFigure.Register();
        var (camera, car) = Film();
        var (driver, guest) = (Sit(StatesType.Driver), Sit(StatesType.Passenger));
        Assert.Equal((true, true), Heads());
        camera.ChangeCamera(FromTheSeat);
        Assert.Equal((false, true), Heads());
        // The player himself rides along.
        RoomClient.Current.Offline = true;
        RoomClient.Current.CreateRoom("", new RoomOptions(), []);
        guest.Object.Add<NetworkView>();
        // Once the guest has his NetworkView and the camera has this eye, the hidden head changes
        // from the driver to the guest, without another call of ChangeCamera.
        camera.PassengerEye = new SceneObject("Eye", car.Object).Transform;
        Assert.Equal((true, false), Heads());
        camera.ChangeCamera(FromBehind);
        Assert.Equal((true, true), Heads());

        CharacterSkin Sit(StatesType type)
        {
            var skin = CharacterFactory.CreateDriver().Get<CharacterSkin>()!;
            skin.InitForced(new CharacterConfig());
            var dressing = skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
            // Dressing goes on only while frames are played. The limit of 1000 frames keeps a load
            // that never ends from hanging the run.
            for (var i = 0; !dressing.IsCompleted && i < 1000; i++) Play();
            CharacterFactory.Seat(skin.Object, new DriverPosition(), type, car.Transform, car);
            return skin;
        }

        (bool Driver, bool Guest) Heads()
        {
            // The faces are switched while frames run, so they are read two frames after the
            // change and not at once.
            Play(2);
            return (HasFace(driver), HasFace(guest));
        }

        // The enum value serves as the index of the renderer, and the head counts as shown while
        // the object of its face is active.
        static bool HasFace(CharacterSkin skin) => skin.Body!.SkinMeshRenderers[(int)SkinPartType.Face].Object.Active;
    }

    [Fact]
    public void The_camera_outlives_its_car_and_takes_the_next_one()
    {
        var (camera, car) = Film();
        // The wheel view puts the camera at a point below the car in the hierarchy, where the
        // car's end could most easily take the camera with it.
        camera.ChangeCamera(AtTheWheels);
        Play(2);
        Assert.Equal(car.Object.FirstInChildren<Tarvo_WheelCamera>()!.Transform.Position, camera.Transform.Position);
        car.ForceStop(changeDrag: false);
        car.Object.Destroy();
        Play(2);
        Assert.False(camera.IsDestroyed);

        // The next car stands 30 m aside, so a camera that stayed at the old place would miss the
        // range of 3 to 9 m. Behind means a smaller Z here.
        var next = Car(at: new Vector3(30, 0, 0));
        Tarvo.RegisterPlayerVehicle(next);
        camera.ChangeCamera(FromBehind);
        PlaySeconds(1);
        Assert.InRange(Vector3.Distance(camera.Transform.Position, next.Transform.Position), 3, 9);
        Assert.True(camera.Transform.Position.Z < next.Transform.Position.Z - 3);
    }

    /// <summary>Cars of several sizes in metres, in pictures of several widths, of which the car takes at least the last number as a share.</summary>
    [Theory]
    [InlineData(3.5f, 1.6f, 1.5f, 1920, 0.22f)]
    [InlineData(5.1f, 2, 1.8f, 1920, 0.22f)]
    [InlineData(4.4f, 1.9f, 1.2f, 2520, 0.21f)]
    [InlineData(5.1f, 2, 1.95f, 2520, 0.16f)]
    public void Any_car_is_large_in_any_picture_and_leaves_the_road_ahead_free(float length, float width, float height, int pixels, float leastShare)
    {
        // The width is set before Film, so that the camera starts with it. The height is 1080 in
        // every case, and On relies on that.
        Screen.Resize(pixels, 1080);
        var (camera, car) = Film();
        // The outline gives the camera the size of the car. A car of 5.1 by 2 by 1.8 m reaches
        // from (-1, 0, -2.55) to (1, 1.8, 2.55), centred on its length and width and standing on
        // its lower edge.
        car.Outline = new Bounds(new Vector3(-width / 2, 0, -length / 2), new Vector3(width / 2, height, length / 2));
        PlaySeconds(2);
        Look();
        // The same limits are checked at rest and again at speed, one second after the gas is
        // released.
        Reach(car, 120);
        car.gasInput = 0;
        PlaySeconds(1);
        Look();
        Screen.Resize(1920, 1080);

        void Look()
        {
            // A car is widest over its rear wheels.
            Vector2 left = On(-width / 2, 0.6f, -length * 0.36f), right = On(width / 2, 0.6f, -length * 0.36f), roof = On(0, height, 0);
            // The upper limit is the same for all cars, while the lower one comes from the row, as
            // a low or wide picture leaves less room.
            Assert.InRange(right.X - left.X, leastShare, 0.24f);
            Assert.InRange(On(0, 0.2f, -length / 2).Y, 0.75f, 0.81f);
            // A point 2000 m ahead at the camera's height lies practically on the horizon. Shares
            // grow downwards, so the roof has to have the larger number, by more than 0.05, for
            // the road to be seen above it.
            var horizon = On(0, camera.Transform.Position.Y, 2000).Y;
            Assert.True(horizon > 0.23f && roof.Y - horizon > 0.05f, $"At {car.Speed:0} km/h the horizon is at {horizon:0.00} and the roof at {roof.Y:0.00}.");
        }

        // From the top left, as shares of the picture.
        Vector2 On(float x, float y, float z)
        {
            // ToScreen counts pixels from the bottom, so the height is turned round: a point 270
            // pixels up gets 1 - 270 / 1080 = 0.75.
            var point = camera.thisCam.ToScreen(car.Transform.PointToWorld(new Vector3(x, y, z)));
            return new Vector2(point.X / pixels, 1 - point.Y / 1080);
        }
    }

    [Fact]
    public void Speed_blurs_only_the_view_from_behind_and_only_when_the_player_wants_it()
    {
        var (camera, car) = Film();
        var effects = EffectVolume.Current;
        effects.MotionBlur.IsOn = true;
        Reach(car, 130);
        Assert.True(effects.SpeedBlur.Strength > 0.3f);
        camera.ChangeCamera(FromTheSeat);
        // The blur has to be gone within two frames of leaving the view, but gets a whole second
        // to come back.
        Play(2);
        Assert.Equal(0, effects.SpeedBlur.Strength);
        camera.ChangeCamera(FromBehind);
        PlaySeconds(1);
        Assert.True(effects.SpeedBlur.Strength > 0.3f);
        // View and speed still ask for blur here, so a strength of 0 shows that the player's
        // switch alone is enough to end it.
        effects.MotionBlur.IsOn = false;
        Play();
        Assert.Equal(0, effects.SpeedBlur.Strength);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Landing_the_drone_releases_the_handbrake_unless_the_car_is_on_show(bool isShown)
    {
        var (camera, car) = Film();
        _ = new MatchStandIn { IsCarOnShow = isShown };
        camera.ChangeCamera(Drone);
        car.HandbrakeUp();
        Play(2);
        camera.ChangeCamera(FromBehind);
        // No frame runs between the change of view and this check, so the change itself has to
        // release the handbrake. The input is 0 when released and 1 while it is still on.
        Assert.Equal(isShown ? 1 : 0, car.handbrakeInput);
    }

    [Fact]
    public void A_wall_behind_the_camera_makes_it_rise_and_a_trunk_makes_it_step_aside_but_no_car_moves_it()
    {
        var (camera, car) = Film();
        PlaySeconds(1);
        // The offset with nothing in the way is the measure for the three cases that follow.
        var free = View();
        var block = new SceneObject("Block");
        // The block is 0.5 m thick and its middle lies 3.6 m behind the car, so its near face is
        // at -3.35. A camera with Z above -3.4 therefore stands before the wall and has not passed
        // through it.
        block.Transform.Position = car.Transform.Position + new Vector3(0, 2, -3.6f);
        var box = block.Add<BoxCollider>(static box => box.Size = new Vector3(20, 8, 0.5f));
        PlaySeconds(3);
        var walled = View();
        Assert.True(walled.Z > -3.4f && walled.Y > free.Y + 0.5f, $"It stands at {walled}, without a wall at {free}.");

        // A trunk of 0.4 m leaves room beside it, so the camera keeps its distance of more than 4
        // m and moves over 1 m sideways instead of coming closer.
        box.Size = new Vector3(0.4f, 8, 0.4f);
        PlaySeconds(3);
        var aside = View();
        Assert.True(MathF.Abs(aside.X) > 1 && aside.Z < -4, $"It stands at {aside}, without a trunk at {free}.");

        // Some modes let cars drive through each other.
        (block.Layer, box.Size) = (GameLayers.CarOtherCollider, new Vector3(20, 8, 0.5f));
        // The block is as wide as the first wall again, and only its layer differs. The camera
        // gets five seconds to return to within 0.3 m of its free place.
        PlaySeconds(5);
        Assert.True(Vector3.Distance(View(), free) < 0.3f, $"It stands at {View()}, without a car behind at {free}.");

        Vector3 View() => camera.Transform.Position - car.Transform.Position;
    }

    [Fact]
    public void With_a_wall_behind_it_the_camera_leaves_out_what_hangs_before_the_car_but_cuts_into_no_person()
    {
        var (_, car) = Film();
        var wall = new SceneObject("Wall");
        // The near face of this wall is 4.35 m behind the car, which leaves the camera little
        // room.
        wall.Transform.Position = car.Transform.Position + new Vector3(0, 2, -4.6f);
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(20, 8, 0.5f));
        PlaySeconds(3);
        var eye = StartCam.Instance!.virtCam;
        // Near is the distance at which the picture begins; whatever is closer to the camera than
        // this is not drawn.
        var free = eye.Near;
        Assert.True(free > 0.6f, $"The picture begins {free} m ahead.");

        var person = new SceneObject("Person") { Layer = GameLayers.Character };
        // The body is a trigger, which stops nothing. The camera still has to take account of it,
        // or it would draw a person cut open.
        person.Add<CapsuleCollider>(static body => (body.Height, body.Radius, body.Center, body.IsTrigger) = (1.8f, 0.25f, new Vector3(0, 0.9f, 0), true));
        person.Transform.Position = car.Transform.Position + new Vector3(1, 0, -2.9f);
        PlaySeconds(2);
        // The product tells how far ahead of the camera the top of the head lies, measured along
        // the view. Near may not go beyond that. The 0.31 keeps the upper limit above the lower
        // one of 0.3 when the head is very close or behind the camera.
        Assert.InRange(eye.Near, 0.3f, Math.Max(0.31f, Vector3.Dot(person.Transform.Position + 1.8f * Vector3.UnitY - eye.Transform.Position, eye.Transform.Forward)));
        Assert.True(eye.Near < free);
    }

    [Fact]
    public void The_fixed_view_comes_out_of_a_house_without_a_leap_and_ignores_a_post()
    {
        var (camera, car) = Film();
        camera.ChangeCamera(FixedView);
        PlaySeconds(2);
        var usual = Away();
        var thing = new SceneObject("Thing");
        thing.Transform.Position = car.Transform.Position - new Vector3(0, 0, 8);
        // A post 0.3 m wide, 8 m behind the car, may not change the distance by more than 0.05 m.
        var box = thing.Add<BoxCollider>(static box => box.Size = new Vector3(0.3f, 20, 0.3f));
        PlaySeconds(2);
        Assert.Equal(usual, Away(), 0.05f);

        // The same box grows into a house that reaches from 6 to 10 m behind the car, so the
        // camera has to end up less than 6 m away.
        box.Size = new Vector3(30, 20, 4);
        for (var (i, last) = (0, Away()); i < 120; i++, last = Away())
        {
            Play();
            // In one frame the camera may come at most 0.5 m closer and go at most 0.01 m back. A
            // leap out of the house would break the first limit, and trembling the second.
            Assert.InRange(last - Away(), -0.01f, 0.5f);
        }
        Assert.InRange(Away(), 3, 6);
        thing.Destroy();
        PlaySeconds(6);
        Assert.Equal(usual, Away(), 0.05f);

        float Away() => Vector3.Distance(camera.thisCam.Transform.Position, car.Transform.Position);
    }

    [Fact]
    public void The_ball_view_shows_the_car_too_when_it_drives_away_and_with_boards_behind_it()
    {
        var (camera, car) = Film();
        var ball = new SceneObject("Ball").Transform;
        ball.Position = car.Transform.Position + new Vector3(0, 1.6f, -12);
        (camera.targetBall, camera.baseBallOffset, camera.verticalBallOffset) = (ball, -8.5f, 4);
        camera.ChangeCamera(BallView);
        // The ball view leaves currentCam at 0, the number of the view from behind, so the two
        // values have to be read separately.
        Assert.Equal((BallView, 0), (camera.View, camera.currentCam));
        PlaySeconds(1);
        AssertSeen("It stands.");
        Reach(car, 90);
        AssertSeen("It drives away.");
        // The ball is now far above the car and may leave the picture, but the car may not.
        ball.Position += 30 * Vector3.UnitY;
        PlaySeconds(0.2);
        AssertSeen("The ball is high in the air.", isBallSeen: false);

        Stop(car);
        var boards = new SceneObject("Boards");
        // The ball is behind the car, so the camera stands on the car's other side, and the boards
        // go there, 3 m ahead. They are too wide and high to look round or over.
        boards.Transform.Position = car.Transform.Position + new Vector3(0, 7, 3);
        boards.Add<BoxCollider>(static box => box.Size = new Vector3(100, 15, 0.5f));
        ball.Position = car.Transform.Position + new Vector3(0, 1.6f, -45);
        PlaySeconds(2);
        AssertSeen("There are boards.");
        // People stand behind the boards, so the camera has to stay before them.
        Assert.InRange(camera.thisCam.Transform.Position.Z, car.Transform.Position.Z, boards.Transform.Position.Z - 0.25f);

        void AssertSeen(string when, bool isBallSeen = true)
        {
            var height = camera.thisCam.PixelHeight;
            // These shares count from the bottom, unlike those of On in the test of car sizes. The
            // car belongs in the lower half and the ball above it.
            float low = camera.thisCam.ToScreen(car.Transform.Position).Y / height, high = camera.thisCam.ToScreen(ball.Position).Y / height;
            Assert.True(low is > 0.05f and < 0.5f && (!isBallSeen || high > low && high < 1), $"{when} The car is at {low:P0} of the picture's height, the ball at {high:P0}.");
        }
    }

    [Fact]
    public void Driving_up_to_a_giant_shows_his_face_and_the_players_own_car()
    {
        var (camera, car) = Film();
        camera.Overhead = new SceneObject("Face").Transform;
        // At a height of 100 m these distances put the face about 11, 22 and 34 degrees above the
        // car, so that the picture has to take in ever more height.
        foreach (var away in (ReadOnlySpan<int>)[500, 250, 150])
        {
            camera.Overhead.Position = car.Transform.PointToWorld(new Vector3(0, 100, away));
            PlaySeconds(3);
            Assert.InRange(HeightOf(camera.Overhead.Position), 0.6f, 0.98f);
            Assert.InRange(HeightOf(car.Transform.Position), 0.04f, 0.4f);
        }

        float HeightOf(Vector3 place) => camera.thisCam.ToScreen(place).Y / camera.thisCam.PixelHeight;
    }

    [Fact]
    public void The_finish_shot_never_lets_the_car_hide_the_driver_who_has_got_out()
    {
        var (_, car) = Film();
        var shots = StartCam.Instance!;
        shots.AddShots(new Vector3(0, 10, -20), Vector3.Zero);
        shots.FinishCam.Active = true;
        PlaySeconds(2);
        // The driver leans on his car, and may have found room only on the side that is not seen.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            shots.Driver = new SceneObject("Driver");
            // The driver stands 5 cm inside the outline, as someone who leans on the car does.
            shots.Driver.Transform.Position = car.Transform.PointToWorld(new Vector3(side * (car.Outline.Max.X - 0.05f), 0, 0));
            PlaySeconds(1);
            // The place is checked every second for 45 seconds, so that a shot that wanders round
            // the car is caught as well.
            for (var seconds = 0; seconds < 45; seconds++)
            {
                PlaySeconds(1);
                // Multiplied by the side, X is positive while the camera is on the driver's side.
                // Up to 1 m beyond the middle is allowed; with the driver at side -1, a camera at
                // X = 3 gives -3 and fails.
                Assert.True(side * car.Transform.PointToLocal(shots.Brain.Transform.Position).X > -1, $"It stands behind the car after {seconds} s.");
            }
        }
    }

    [Fact]
    public void The_camera_looks_back_in_reverse_but_not_at_once()
    {
        var (camera, car) = Film();
        car.GearShiftDown();
        PlaySeconds(0.5);
        // In reverse gear it is the brake input that makes the car go. Speed counts upwards in
        // reverse too, or the loop would not end.
        car.brakeInput = 1;
        while (car.Speed < 16) Play();
        Assert.True(camera.Transform.Position.Z > car.Transform.Position.Z - 9);
        // Until here the camera only had to stay within 9 m behind the car. Two seconds later it
        // has to be more than 3 m on the other side.
        PlaySeconds(2);
        Assert.True(camera.Transform.Position.Z > car.Transform.Position.Z + 3, "It stands before the car and sees where it goes.");
    }

    [Fact]
    public void A_camera_by_the_road_watches_the_car_pass_and_moves_on()
    {
        var (camera, car) = Film();
        var roadside = new SceneObject("Roadside").Add<Tarvo_FixedCamera>();
        roadside.canTrackNow = true;
        car.gasInput = 1;
        var (places, last) = (0, Vector3.Zero);
        for (var time = 0f; time < 15; time += Frame)
        {
            Play();
            var toCar = car.Transform.Position - roadside.Transform.Position;
            // A move of more than 20 m in one frame counts as a new place.
            if (Vector3.Distance(roadside.Transform.Position, last) > 20) places++;
            last = roadside.Transform.Position;
            // The first second is left out, so that the camera has time to find a place near the
            // car.
            if (time < 1) continue;
            Assert.InRange(toCar.Length(), 0, roadside.maxDistance + 5);
            Assert.InRange(camera.targetFieldOfView, roadside.minimumFOV, 80);
        }
        // Fewer than two places would mean that it does not follow the car, and more than twenty
        // that it keeps leaping about.
        Assert.InRange(places, 2, 20);
    }
}
