/*
 * Drives the photo mode as a player would, with keys, sticks and touches fed to Devices, and looks
 * at where the main camera ends up. The tests start a match on the skills map and open the mode
 * with ModeSwitch, from a standing car or, through OpenWhileDriving, at speed with the gas key
 * still down. Fed input stays as it is until it is fed again, so a key has to be released
 * explicitly. SeeCar holds the shared rule for a good picture of the car, and Eye gives the
 * camera's present place.
 */
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Photos;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The flying camera, and a match that goes on around it.</summary>
public sealed class PhotoModeTests : RoomGame
{
    [Fact]
    public void At_the_end_of_a_match_the_camera_lands_and_a_car_that_may_drive_by_then_still_may()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.FreeRoam);
        var (car, photos, hud) = (MatchCarSpawner.Instance!.PlayerCarController!, PhotoMode.Instance!, UIObject.instance!);
        car.externalController = false;
        var view = Tarvo_Camera.Instance!.currentCam;
        // The match holds all cars for a moment, and lets them go while the photo mode is open.
        car.canControl = false;
        // The mode has to open while the car is held. Only then does the test show that the later
        // release is kept, and not overwritten by what held at the opening.
        photos.ModeSwitch();
        photos.Settings.Floats.Change(FloatKey.WheelRotation, 1);
        Play(0.5);
        car.canControl = true;
        Play(0.5);
        // A wheel setting of 1 turns into a steering input of -1. The car may drive again by now,
        // and still the camera has to fly on and the setting has to hold.
        Assert.Equal((true, -1), (photos.IsFlying, car.steerInput));
        Assert.True(MathF.Abs(car.FrontLeftWheelCollider.WheelCollider.SteerAngle) > 10, "The wheels look straight ahead.");

        // The end of driving has to close the photo mode by itself and give the view back to the
        // camera that was current before.
        hud.EndDriving();
        Play(0.1);
        Assert.Equal((false, false, view), (photos.IsOpen, hud.gameUI.Active, Tarvo_Camera.Instance.currentCam));
        // Control stays true, as it was set during the flight, and the steering from the photo
        // settings is gone.
        Assert.Equal((true, 0), (car.canControl, car.steerInput));
    }

    [Fact]
    public void A_car_that_rolls_stays_in_the_picture_and_the_gas_that_is_still_held_flies_nothing()
    {
        var (car, photos) = (OpenWhileDriving(), PhotoMode.Instance!);
        Play(0.1);
        // The picture is checked soon after the opening and again two seconds later, because the
        // car rolls on in the meantime.
        SeeCar(car);
        Play(2);
        SeeCar(car);
        var near = Away();
        Play(2);
        // W has been down since the drive. Did it lead the camera, the distance would shrink by
        // more than 1 in these two seconds.
        Assert.InRange(Away(), near - 1, near + 1);
        // Pressed anew, the same key leads the camera nearer.
        Devices.Feed(Key.W, false);
        Play(0.1);
        Devices.Feed(Key.W, true);
        Play(1);
        Assert.InRange(Away(), 0, near - 2);
        Devices.Feed(Key.W, false);

        photos.ModeSwitch();
        // With the gas released the car runs out. Opened beside a car this slow, the mode must
        // have the first entry of the list chosen.
        Until(() => car.Speed < 1);
        photos.ModeSwitch();
        Assert.Equal(0, Scenes.Find("Follow a player", hidden: true)!.Get<DropDown>()!.Value);

        float Away() => Vector3.Distance(Camera.Main!.Transform.Position, car.Transform.Position);
    }

    [Theory]
    [InlineData(0.3f)]
    [InlineData(1)]
    public void A_car_that_stops_before_a_wall_is_seen_from_this_side_of_it(float away)
    {
        var car = OpenWhileDriving();
        Devices.Feed(Key.W, false);
        Until(() => car.Speed < 1);
        var wall = new SceneObject("Wall");
        // The wall stands across the car's nose, at the given distance beyond the front edge of
        // its outline. Both distances are far shorter than the 4.9 that SeeCar demands of the
        // camera, so it can't fit in between.
        wall.Transform.SetPose(car.Transform.PointToWorld(new Vector3(0, 0, car.Outline.Max.Z + away)), car.Transform.Rotation);
        // At 60 wide and 12 high the wall can't simply be looked past or over from the other side.
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(60, 12, 0.2f));
        Play(2);
        SeeCar(car);
    }

    [Fact]
    public void A_photograph_shows_what_stands_on_the_screen_however_fast_the_car_is()
    {
        var album = Directory.CreateTempSubdirectory("orvo").FullName;
        // The pictures go to a fresh folder of their own, so the search for a jpg below can only
        // find this one.
        HiResScreenShots.Pictures = album;
        OpenWhileDriving();
        Play(1);
        var shots = UIObject.instance!.Object.Get<HiResScreenShots>()!;
        // Zero means that no picture has been taken yet, and the wait below relies on it. Shot
        // then notes where the camera was at that very moment.
        var taken = Vector3.Zero;
        shots.Shot += () => taken = Eye.Position;
        Devices.Feed(Key.Enter, true);
        Until(() => taken != Vector3.Zero);
        // Read as soon as the wait ends, before more play can move the camera on after the car.
        var shown = Eye.Position;
        // The file is written later than the shot, and the folder may only go once it is there.
        Until(() => Directory.GetFiles(album, "*.jpg", SearchOption.AllDirectories).Length > 0);
        Directory.Delete(album, true);
        Assert.Equal(shown, taken);
    }

    [Fact]
    public void Up_is_up_for_sticks_mouse_and_keys_and_the_camera_stays_where_it_was_led()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.FreeRoam);
        var (photos, car) = (PhotoMode.Instance!, MatchCarSpawner.Instance!.PlayerCarController!);
        photos.ModeSwitch();
        Play(2);
        var (eye, sight) = (Eye.Position, Eye.Forward);
        Push(PadAxis.RightY, 0.3f);
        Assert.True(Eye.Forward.Y > sight.Y + 0.05f, "The stick was pushed up, and the camera looks down.");
        // The view is led back down, so that the push forward flies roughly along the first line
        // of sight, which the next check measures against.
        Push(PadAxis.RightY, -0.3f);
        Push(PadAxis.LeftY, 0.6f);
        Assert.True(Vector3.Dot(Eye.Position - eye, sight) > 0.2f, "The stick was pushed forward, and the camera flies back.");
        // Only sticks have been used so far, so the hint must not speak of keys. After D is
        // pressed below, it must.
        Assert.DoesNotContain("WASD", Hint());

        photos.Settings.Floats.Change(FloatKey.HeightChange, 1);
        // Closed and opened again, the mode starts a new flight with the changed height setting
        // before the follow list is put on its second entry.
        photos.ModeSwitch();
        photos.ModeSwitch();
        Scenes.Find("Follow a player", hidden: true)!.Get<DropDown>()!.Value = 1;
        Play(2);
        var (low, side) = (Eye.Position.Y, Side());
        Hold(Key.D, 0.1);
        Assert.Contains("WASD", Hint());
        // A tenth of a second on D leads the camera a little way round the car. DeltaAngle keeps
        // the result small even if the bearing jumps from 179 to -179.
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(side, Side())), 1, 10);
        Hold(Key.E, 0.5);
        Play(1);
        var high = Eye.Position.Y;
        Assert.True(high > low + 1);
        Play(2);
        // Two seconds without input must not pull the camera back to the height it had before E
        // was held.
        Assert.InRange(Eye.Position.Y, high - 0.2f, high + 0.2f);

        // The hint names the keys or buttons of the device that the player has in his hands.
        static string Hint() => Scenes.Find("Hint", hidden: false)!.GetInChildren<Label>().Single().Text;

        // Gives the bearing from the camera to the car in degrees: 0 if the car lies along Z, 90
        // if it lies along X.
        float Side()
        {
            var toCar = car.Transform.Position - Eye.Position;
            return MathF.Atan2(toCar.X, toCar.Z) * Maths.ToDegrees;
        }

        // Starts and ends with the axis at rest, so one push can't run on into the next.
        void Push(PadAxis axis, float value)
        {
            Devices.Feed(axis, 0);
            Play(0.1);
            Devices.Feed(axis, value);
            Play(0.2);
            Devices.Feed(axis, 0);
            Play(0.1);
        }

        // Lets the key go at the end and plays on briefly, so that the release has been noticed
        // before the caller looks.
        void Hold(Key key, double seconds)
        {
            Devices.Feed(key, true);
            Play(seconds);
            Devices.Feed(key, false);
            Play(0.1);
        }
    }

    [Fact]
    public void Two_quick_taps_clear_the_picture_if_they_hit_one_place()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.FreeRoam);
        var photos = PhotoMode.Instance!;
        photos.ModeSwitch();
        Play(0.5);
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        // A thumb does not come down on quite the same pixel. Two more taps bring everything back, and two in different places change nothing.
        Assert.True(Tap(middle, middle + new Vector2(12, -9)));
        Assert.False(Tap(middle, middle));
        // These two are two fifths of the screen's width apart. The menu was showing before, so
        // false means that nothing has changed.
        Assert.False(Tap(middle - new Vector2(Screen.Width / 5f, 0), middle + new Vector2(Screen.Width / 5f, 0)));

        // Tells whether the picture is clear then.
        bool Tap(params Vector2[] places)
        {
            // With 0.04 s down and 0.04 s up, the second tap starts 0.08 s after the first. The
            // half second after the loop keeps the next pair from being taken for part of this
            // one.
            foreach (var place in places)
            {
                Devices.FeedTouch(1, place, TouchPhase.Began);
                Play(0.04);
                Devices.FeedTouch(1, place, TouchPhase.Ended);
                Play(0.04);
            }
            Play(0.5);
            return photos.Settings.Booleans[BooleanKey.MenuHidden];
        }
    }

    private static Transform Eye => Camera.Main!.Transform;

    /// <summary>Opens the photo mode while the player drives and still gives gas.</summary>
    private Tarvo_CarControllerV3 OpenWhileDriving()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.FreeRoam);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        car.externalController = false;
        // The key is still down when this returns, and the caller has to release it if the car is
        // to stop.
        Devices.Feed(Key.W, true);
        Until(() => car.Speed > 30);
        PhotoMode.Instance!.ModeSwitch();
        return car;
    }

    /// <summary>Checks that the car is large in the middle, before the horizon, and that nothing hides it.</summary>
    private static void SeeCar(Tarvo_CarControllerV3 car)
    {
        var (eye, middle) = (Camera.Main!, car.TPCameraAnchor!.Position);
        var toCar = middle - eye.Transform.Position;
        // Near enough to be large. The tests with a wall rely on the lower bound, too.
        Assert.InRange(toCar.Length(), 4.9f, 7);
        // A cosine of 0.99 lets the car be about 8 degrees off the middle. The bound above 1 only
        // leaves room for rounding.
        Assert.InRange(Vector3.Dot(eye.Transform.Forward, Vector3.Normalize(toCar)), 0.99f, 1.01f);
        // The camera may tilt up or down by a quarter of its field of view, which is 15 degrees if
        // the field is 60.
        Assert.InRange(MathF.Abs(MathF.Asin(eye.Transform.Forward.Y)) * Maths.ToDegrees, 0, eye.FieldOfView / 4);
        // The ray ends at the car's anchor, so things behind the car don't count.
        Assert.False(PhysicsWorld.Ray(eye.Transform.Position, toCar, toCar.Length(), out var hit, GameLayers.HidesCars), $"{hit.Collider} hides the car.");
    }

    [Fact]
    public void Keys_reach_the_tools_while_the_player_drives_and_the_car_does_not_take_them_for_its_own()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.FreeRoam);
        var photos = PhotoMode.Instance!;
        photos.ModeSwitch();
        // With this switched on, the car's controls work while the camera flies, which is why
        // Press can answer true twice.
        photos.Settings.Booleans.Change(BooleanKey.ControlsEnabled, true);
        Assert.Equal((true, true), Press(Key.H));

        // Tab opens the tools, and as long as they are open neither the camera nor the car gets
        // the keys.
        Assert.Equal((false, false), Press(Key.Tab));
        // The same key clears the picture and brings everything back, whatever is open.
        Assert.True(Press(Key.H) == (true, true) && photos.Settings.Booleans[BooleanKey.MenuHidden]);
        Assert.True(Press(Key.H) == (true, true) && !photos.Settings.Booleans[BooleanKey.MenuHidden]);
        Assert.Equal((false, false), Press(Key.Tab));
        Assert.Contains(Focus.All(), static control => control.Object.Name == $"{BooleanKey.GridEnabled}" || control.Object.Name == "photoScene");
        // One step back closes one thing: a list, the tools, the photo mode.
        var list = Scenes.Find("Follow a player", hidden: false)!.Get<DropDown>()!;
        Focus.Show(list);
        Press(Key.Enter);
        Assert.True(list.IsOpen);
        // Escape has closed the list only. The tools are still open, so both answers stay false.
        Assert.Equal((false, false), Press(Key.Escape));
        Assert.False(list.IsOpen);
        Assert.Equal((true, true), Press(Key.Escape));
        Assert.True(photos.IsOpen, "The way out of the tools led out of the photo mode, too.");
        // The third step back leaves the photo mode: nothing flies, and the car has its controls.
        Assert.Equal((false, true), Press(Key.Escape));

        (bool Flies, bool Drives) Press(Key key)
        {
            Devices.Feed(key, true);
            Play(0.1);
            Devices.Feed(key, false);
            Play(0.1);
            return (photos.IsFlying, InputManager.Game.Actions.AreOn);
        }
    }
}
