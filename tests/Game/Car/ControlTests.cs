using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Tests.Game.Car;

/// <summary>What the driver's hands, the gearbox and the helpers make of each other.</summary>
public sealed class ControlTests : TestTrack
{
    [Fact]
    public void Gears_are_spread_over_the_top_speed_and_pull_less_the_higher_they_are()
    {
        Ground();
        var car = Car();
        // Six gears reach a tenth beyond the top speed of 220 km/h.
        Assert.Equal([40.33f, 80.67f, 121, 161.33f, 201.67f, 242], car.maxSpeedForGear, (a, b) => MathF.Abs(a - b) < 0.01f);
        Assert.Equal([31.17f, 62.33f, 93.5f, 124.67f, 155.83f], car.targetSpeedForGear, (a, b) => MathF.Abs(a - b) < 0.01f);
        Assert.Equal([2, 0.683f, 0.525f], car.engineTorqueCurve.Take(3).Select(curve => curve.Evaluate(0)), (a, b) => MathF.Abs(a - b) < 0.01f);

        // A worn card lowers the top speed on the road; the car stays in the gear that suits its speed.
        Reach(car, 120);
        var gear = car.currentGear;
        car.maxspeed = 200;
        Play();
        Assert.InRange(car.currentGear, gear, gear + 1);
    }

    [Fact]
    public void A_held_key_steers_further_and_further_and_a_stick_near_its_middle_not_at_all()
    {
        Ground();
        var car = Car();
        car.externalController = false;
        Hold(Key.D);
        PlaySeconds(0.2);
        Assert.Equal(0.6f, car.steerInput, 0.07f);
        PlaySeconds(0.2);
        Assert.Equal(1, car.steerInput);
        car.isInverseControl = true;
        Play();
        Assert.Equal(-1, car.steerInput);
        car.isInverseControl = false;
        Hold(Key.D, false);
        PlaySeconds(0.4);
        Devices.Feed(PadAxis.LeftX, 0.04f);
        Play();
        Assert.Equal(0, car.steerInput);
        Devices.Feed(PadAxis.LeftX, 0);
    }

    [Fact]
    public void A_driver_who_shifts_by_hand_gets_an_automatic_gearbox_as_soon_as_he_uses_a_gamepad()
    {
        Ground();
        var car = Car();
        (car.externalController, Instance.useAutomaticGear) = (false, false);
        Hold(Key.S);
        PlaySeconds(3);
        Assert.Equal((1, 0), (car.gearDirection, (int)car.Speed));
        Hold(Key.S, false);
        Devices.Feed(PadAxis.LeftTrigger, 1);
        PlaySeconds(3);
        Assert.Equal(-1, car.gearDirection);
        Assert.True(car.Speed > 5);
        Devices.Feed(PadAxis.LeftTrigger, 0);
        Instance.useAutomaticGear = true;
    }

    [Theory]
    [InlineData(BehaviorType.Racing, true, 0.25f, 10000, 50)]
    [InlineData(BehaviorType.Drift, false, 0, 10000, 100)]
    [InlineData(BehaviorType.Fun, false, 0.5f, 20000, 100)]
    [InlineData(BehaviorType.Custom, true, 0.25f, 10000, 50)]
    public void Manners_switch_the_helpers(BehaviorType manners, bool safe, float helped, float roll, float speed)
    {
        Ground();
        var car = Car();
        car.highspeedsteerAngleAtspeed = 50;
        car.SwitchBehaviorType(manners);
        Assert.Equal((safe, safe, safe), (car.ABS, car.TCS, car.ESP));
        Assert.Equal((helped, roll, speed), (car.steerHelperLinearVelStrength, car.antiRollFrontHorizontal, car.highspeedsteerAngleAtspeed));
    }

    [Fact]
    public void Nitro_pushes_until_only_its_reserve_is_left()
    {
        Ground();
        var car = Car(Power.Plain, 80);
        car.gearShiftingDelay = 0;
        var before = car.Speed;
        PlaySeconds(1);
        var gained = car.Speed - before;
        (car.useNOS, car.NoS, car.NosCapacity, car.boostInput) = (true, 60, 100, 2);
        before = car.Speed;
        PlaySeconds(1);
        Assert.True(car.NosActive && car.Speed - before > 2 * gained, $"{gained:0} km/h a second, with nitro {car.Speed - before:0}");
        PlaySeconds(1);
        Assert.False(car.NosActive);
        // The reserve is 5.
        Assert.InRange(car.NoS, 4, 5);
    }

    [Fact]
    public void The_colour_fringes_of_nitro_end_though_a_photograph_was_taken_meanwhile()
    {
        Ground();
        var car = Car();
        (car.externalController, car.useNOS, car.NoS, car.NosCapacity) = (false, true, 100, 100);
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        var road = new SceneObject("Road").Add<EffectVolume>().Profile.ChromaticAberration;
        Hold(Key.W);
        Hold(Key.F);
        PlaySeconds(1);
        Assert.True(road.IsOn);
        new SceneObject("Photograph").Add<EffectVolume>(static photo => photo.Order = 10);
        Hold(Key.W, false);
        Hold(Key.F, false);
        PlaySeconds(2);
        Assert.False(road.IsOn);
    }

    [Fact]
    public void A_respawn_ends_a_flip_and_killing_the_engine_ends_its_start()
    {
        Ground();
        var car = Car(turn: Maths.FromAngles(0, 0, 180), at: new Vector3(0, 2, 0));
        car.FlippingCar();
        PlaySeconds(0.2);
        car.Respawn(new Transformation(new Vector3(50, 0, 0), Quaternion.Identity));
        PlaySeconds(1.5);
        Assert.Equal(50, car.RigidBody.Position.X, 0.5f);
        Assert.True(car.IsAllWheelsGrounded && car.Transform.Up.Y > 0.99f);

        car.KillEngine();
        car.StartEngine();
        PlaySeconds(0.5);
        car.KillEngine();
        PlaySeconds(1.5);
        Assert.False(car.engineRunning);
    }

    [Fact]
    public void A_car_that_is_put_elsewhere_while_it_touches_down_on_one_side_falls_straight()
    {
        Ground();
        var car = Car();
        car.RigidBody.Place(new Vector3(0, 1, 0), Maths.FromAngles(0, 0, 25));
        Play(3);
        while (!car.IsAnyWheelGrounded) Play();
        Assert.False(car.IsAllWheelsGrounded);
        car.Respawn(new Transformation(new Vector3(80, 30, 80), Quaternion.Identity));
        PlaySeconds(0.2);
        Assert.True(car.RigidBody.Velocity.Length() < 3, $"It was thrown away with {car.RigidBody.Velocity}.");
    }

    [Fact]
    public void One_tap_on_nitro_holds_gas_and_nitro_until_the_driver_brakes()
    {
        Ground();
        Tarvo.SetMobileController(MobileController.TouchScreen);
        var buttons = DrivingScreen.Build();
        var car = Car();
        (car.externalController, car.NoS, car.NosCapacity) = (false, 100, 100);
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        Tap(buttons.NOSButton!);
        // A boost of 1 is none.
        Assert.Equal((1, 2.5f), (car.gasInput, car.boostInput));
        // Another tap ends the boost, also while the driver holds the gas himself.
        buttons.gasButton!.OnPress(true);
        PlaySeconds(0.5);
        Tap(buttons.NOSButton!);
        Assert.Equal((1, 1), (car.gasInput, car.boostInput));
        buttons.gasButton.OnPress(false);
        PlaySeconds(0.5);
        Tap(buttons.NOSButton!);
        buttons.brakeButton!.OnPress(true);
        PlaySeconds(0.5);
        Assert.Equal((0, 1, 1), (car.gasInput, car.boostInput, car.brakeInput));

        Tarvo.SetMobileController(MobileController.Joystick);

        static void Tap(Tarvo_UIController button)
        {
            var plate = button.Object.Get<Control>()!;
            plate.Pressed.Raise(null);
            Play(2);
            plate.Released.Raise(null);
            PlaySeconds(1);
        }
    }

    [Fact]
    public void A_car_that_stopped_in_neutral_drives_on_in_gear()
    {
        Ground();
        var car = Car(Power.Plain, 80);
        car.NGear = true;
        Stop(car);
        car.NGear = false;
        car.brakeInput = 0;
        Assert.True(Reach(car, 50, patience: 10) < 10);
    }

    [Theory]
    [InlineData(false, "keyBrake")]
    [InlineData(true, "keyBrakeOnly", "keyGearUp", "keyGearDown")]
    public void A_driver_who_shifts_by_hand_is_shown_the_keys_for_it(bool byHand, params string[] told)
    {
        Instance.useAutomaticGear = !byHand;
        DrivingScreen.Build();
        Play(2);
        string[] all = ["keyBrake", "keyBrakeOnly", "keyGearUp", "keyGearDown"];
        Assert.Equal(told, all.Where(static hint => Scenes.Find(hint, hidden: true)!.ActiveInTree));
        Instance.useAutomaticGear = true;
    }

    [Fact]
    public void The_press_that_closes_a_question_does_not_count_as_knowing_a_button_of_the_car()
    {
        var hints = KeyHints.Make();
        Canvas.Create("Test").Holds(hints);
        hints.Object.Active = false;
        Play(2);
        Devices.Feed(PadButton.South, true);
        hints.Object.Active = true;
        Play(2);
        Devices.Feed(PadButton.South, false);
        Play(2);
        Assert.False(IsKnown());
        Devices.Feed(PadButton.South, true);
        Play(2);
        Assert.True(IsKnown());

        static bool IsKnown() => Store.Main.GetBool("knownKey" + InputManager.Game.Actions.Handbrake.Name);
    }

    [Fact]
    public void Tyre_marks_join_into_a_trail_and_the_oldest_make_room_for_new_ones()
    {
        var marks = Tarvo_Skidmarks.Instance;
        // A touch too weak leaves no mark, which is told by -1.
        Assert.Equal(-1, Add(0, 0.19f, -1));
        var trail = Add(0, 1.5f, -1);
        trail = Add(1, 1, trail);
        // So close to the last mark no other one is needed.
        Assert.Equal(trail, Add(1.05f, 1, trail));
        for (var i = 2; i < Tarvo_Skidmarks.MaxMarks + 100; i++) trail = Add(i, 1, trail);
        Play();
        Assert.Equal(Tarvo_Skidmarks.MaxMarks + 99, trail);
        // The oldest mark is joined to none any more: the one before it was replaced.
        Assert.Equal(Tarvo_Skidmarks.MaxMarks - 1, marks.Mesh.Positions.Chunk(4).Count(static quad => quad[0] != quad[2]));
        // A wheel that held on to a mark long replaced begins anew.
        Assert.Equal(trail + 1, Add(5000, 1, 3));
        Play();
        Assert.DoesNotContain(marks.Mesh.Positions, corner => corner.Z > 4000);

        int Add(float z, float intensity, int last) => marks.AddSkidMark(new Vector3(0, 0, z), Vector3.UnitY, 0.3f, intensity, 0, last);
    }
}
