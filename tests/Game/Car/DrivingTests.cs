using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Tests.Game.Car;

/// <summary>Recorded runs: what the cars can do, in figures.</summary>
public sealed class DrivingTests(ITestOutputHelper output) : TestTrack
{
    [Fact]
    public void Cars_accelerate_and_stop_as_their_class_promises()
    {
        // Seconds to 100 km/h, and metres from there to a stand.
        foreach (var (power, seconds, metres) in new (Power, (float Least, float Most), (float Least, float Most))[]
        {
            (Power.Weak, (9, 13), (26, 40)), (Power.Plain, (6, 8), (26, 40)), (Power.Strong, (2.5f, 4.5f), (22, 34)),
        })
        {
            Loop.Reset();
            Ground();
            var car = Car(power);
            var time = Reach(car, 100);
            var (ahead, aside) = Stop(car);
            Loop.Reset();
            Ground();
            car = Car(power);
            var toTop = Reach(car, power.TopSpeed * 0.98f);
            PlaySeconds(10);
            output.WriteLine($"{power.Name}: 0-100 km/h {time:0.0} s, top speed {car.Speed:0} km/h after {toTop:0} s, from 100 to a stand {ahead:0.0} m");
            Assert.InRange(time, seconds.Least, seconds.Most);
            Assert.InRange(ahead, metres.Least, metres.Most);
            Assert.True(MathF.Abs(aside) < 0.3f, "An ABS stop is straight.");
            Assert.Equal(power.TopSpeed, car.Speed, 2f);
        }
    }

    [Fact]
    public void Brakes_work_in_a_bend_and_do_not_turn_the_car_round()
    {
        Ground();
        var car = Car(Power.Plain, 110);
        (car.gasInput, car.steerInput) = (0, 1);
        PlaySeconds(0.4);
        car.brakeInput = 1;
        var (driven, slide) = (0f, 0f);
        while (car.Speed > 5 && driven < 200)
        {
            Play();
            driven += car.Speed / 3.6f * Frame;
            slide = Math.Max(slide, MathF.Abs(SlideAngle(car)));
        }
        output.WriteLine($"At full lock it stopped within {driven:0} m and slid by {slide:0} degrees.");
        Assert.True(driven < 45 && slide < 25);
    }

    [Fact]
    public void A_beginner_with_keys_holds_a_winding_road_at_150()
    {
        // Metres of road from one bend to the right to the next.
        const float Bend = 390;
        Ground();
        var car = Car(Power.Plain, 150);
        car.externalController = false;
        var start = car.RigidBody.Position.Z + 40;
        var seen = new Queue<float>();
        var (worst, slowest) = (0f, car.Speed);
        for (var time = 0f; time < 40; time += Frame)
        {
            // He looks a second ahead, sees it a fifth of a second late, and presses a key or none.
            var (place, ahead) = (car.RigidBody.Position, car.Speed / 4);
            var goal = Vector3.Transform(new Vector3(Road(place.Z + ahead), 0, place.Z + ahead) - place, Quaternion.Inverse(car.RigidBody.Rotation));
            seen.Enqueue(MathF.Atan2(goal.X, goal.Z) * Maths.ToDegrees);
            var turn = seen.Count > 10 ? seen.Dequeue() : 0;
            Hold(Key.D, turn > 2);
            Hold(Key.A, turn < -2);
            Hold(Key.W, car.Speed < 150);
            Play();
            worst = Math.Max(worst, MathF.Abs(car.RigidBody.Position.X - Road(car.RigidBody.Position.Z)));
            slowest = Math.Min(slowest, car.Speed);
        }
        foreach (var key in new[] { Key.A, Key.D, Key.W }) Hold(key, false);
        output.WriteLine($"Never more than {worst:0.0} m off his line, never slower than {slowest:0} km/h.");
        Assert.True(worst < 5 && slowest > 120);

        float Road(float z) => 7.8f * (1 - MathF.Cos(Math.Max(0, z - start) * MathF.Tau / Bend));
    }

    [Fact]
    public void A_tap_nudges_the_car_and_a_key_that_is_held_steers_as_far_as_a_stick()
    {
        Ground();
        var (tapped, held, pushed) = (Steer(static on => Hold(Key.D, on), 0.2f), Steer(static on => Hold(Key.D, on), 1),
            Steer(static on => Devices.Feed(PadAxis.LeftX, on ? 1 : 0), 1));
        output.WriteLine($"Steered by {tapped:0.00} for a tap, {held:0.00} for a held key and {pushed:0.00} for a stick.");
        Assert.True(tapped < 0.8f * held);
        Assert.Equal(pushed, held, 0.1f * pushed);

        static float Steer(Action<bool> control, float seconds)
        {
            var car = Car(Power.Plain, 90);
            car.externalController = false;
            control(true);
            PlaySeconds(seconds);
            var steered = car.steerInput;
            control(false);
            PlaySeconds(0.5);
            car.Object.Destroy();
            return steered;
        }
    }

    [Fact]
    public void A_rival_whose_stats_arrive_while_he_is_built_can_drive()
    {
        Ground();
        var car = BareCar.Build(new SceneObject("Car"), new CarMeasures());
        (car.externalController, car.totalGears) = (true, 5);
        var building = BareCar.Start(car, useAsync: true);
        Play(2);
        (car.totalGears, car.maxspeed) = (7, 300);
        PlaySeconds(1);
        Assert.True(building.IsCompletedSuccessfully);
        Assert.True(Reach(car, 60) < 10);
    }

    [Fact]
    public void Loose_ground_holds_far_less_than_the_road()
    {
        var (holds, stops) = (new Dictionary<string, float>(), new Dictionary<string, float>());
        foreach (var surface in new[] { "Asphalt", "WetAsphalt", "Grass", "Gravel", "Sand", "Snow" })
        {
            Loop.Reset();
            var ground = Ground();
            var car = Car(Power.Plain, 100);
            ground.Get<BoxCollider>()!.Surface = Surface.Named(surface);
            stops[surface] = Stop(car).Ahead;

            Loop.Reset();
            ground = Ground();
            car = Car(Power.Plain, 60);
            ground.Get<BoxCollider>()!.Surface = Surface.Named(surface);
            holds[surface] = 0;
            // Rough ground shakes the wheels at random, so what counts is the hold over half a second.
            var recent = new Queue<float>();
            for (var time = 0f; time < 4; time += Frame)
            {
                (car.steerInput, car.gasInput) = (time / 4, car.Speed < 60 ? 0.5f : 0);
                var before = car.RigidBody.Velocity;
                Play();
                recent.Enqueue(Vector3.Dot(car.RigidBody.Velocity - before, Vector3.Normalize(new Vector3(before.Z, 0, -before.X))) / Frame / 9.81f);
                if (recent.Count < 25) continue;
                holds[surface] = Math.Max(holds[surface], recent.Average());
                recent.Dequeue();
            }
            output.WriteLine($"{surface}: {stops[surface]:0} m from 100 km/h, {holds[surface]:0.00} g in a bend");
        }
        Assert.True(stops["WetAsphalt"] > stops["Asphalt"] * 1.1f && stops["Grass"] > stops["Asphalt"] * 1.6f && stops["Snow"] > stops["Grass"]);
        Assert.InRange(holds["Grass"], 0.4f, 0.65f);
        Assert.InRange(holds["Gravel"], 0.4f, 0.65f);
        Assert.True(holds["Sand"] < holds["Grass"]);
        Assert.InRange(holds["Snow"], 0.2f, 0.4f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    public void The_handbrake_holds_the_car_on_a_slope(float heading)
    {
        var slope = Maths.FromAngles(10, 0, 0);
        Ground(turn: slope);
        var car = Car(turn: slope * Maths.FromAngles(0, heading, 0));
        car.HandbrakeUp();
        PlaySeconds(2);
        var start = car.RigidBody.Position;
        PlaySeconds(60);
        var crept = Vector3.Distance(start, car.RigidBody.Position);
        output.WriteLine($"Crept {crept * 1000:0.0} mm in 60 s.");
        Assert.True(crept < 0.01f);
    }

    [Fact]
    public void The_same_drive_ends_at_the_same_place_at_any_frame_rate()
    {
        Vector3? first = null;
        foreach (var rate in new[] { 30, 60, 144 })
        {
            Loop.Reset();
            Ground();
            var car = Car(static car => car.externalController = false);
            for (var frame = 0; frame < 20 * rate; frame++)
            {
                var time = frame / (float)rate;
                Hold(Key.W, time < 14);
                Hold(Key.D, time is >= 5 and < 6);
                Hold(Key.A, time is >= 8 and < 9);
                Hold(Key.S, time >= 15);
                Play(1, 1.0 / rate);
            }
            Hold(Key.S, false);
            first ??= car.RigidBody.Position;
            var off = Vector3.Distance(first.Value, car.RigidBody.Position);
            output.WriteLine($"{rate} frames/s: {car.RigidBody.Position}, {off:0.00} m from the first");
            Assert.True(off < 1);
        }
    }

    [Fact]
    public void A_drift_at_full_gas_is_held_by_steering_alone()
    {
        Ground();
        var car = Car(Power.Plain, 60);
        car.SwitchBehaviorType(BehaviorType.Drift);
        car.steerInput = 1;
        PlaySeconds(0.6);
        var (least, most) = (180f, 0f);
        for (var time = 0f; time < 10; time += Frame)
        {
            // A driver's hands: more lock when the tail comes back, less when it runs away.
            car.steerInput = Math.Clamp((-35 - SlideAngle(car)) * -0.04f, -1, 1);
            Play();
            if (time < 2) continue;
            least = Math.Min(least, -SlideAngle(car));
            most = Math.Max(most, -SlideAngle(car));
        }
        output.WriteLine($"Slid at {least:0} to {most:0} degrees for 10 s, now at {car.Speed:0} km/h.");
        Assert.InRange(least, 15, 60);
        Assert.InRange(most, 15, 60);
        Assert.True(car.Speed > 50);
    }

    [Fact]
    public void With_assistance_a_slide_is_caught_by_letting_go()
    {
        Ground();
        var car = Car(Power.Plain, 90);
        (car.gasInput, car.steerInput, car.handbrakeInput) = (0, 1, 1);
        PlaySeconds(0.5);
        var slide = MathF.Abs(SlideAngle(car));
        (car.steerInput, car.handbrakeInput) = (0, 0);
        PlaySeconds(2);
        output.WriteLine($"From {slide:0} degrees to {SlideAngle(car):0.0} within 2 s, at {car.Speed:0} km/h.");
        Assert.True(slide > 15);
        Assert.True(MathF.Abs(SlideAngle(car)) < 3 && car.Speed > 30);
    }

    [Fact]
    public void Gas_and_brake_together_burn_rubber_on_the_spot()
    {
        Ground();
        var car = Car();
        (car.gasInput, car.brakeInput) = (1, 1);
        PlaySeconds(3);
        Assert.True(car.OnBurnout && car.RearLeftWheelCollider.RPM > 200);
        Assert.True(car.RigidBody.Position.Length() < 3, $"It moved to {car.RigidBody.Position}.");
        car.brakeInput = 0;
        PlaySeconds(2);
        Assert.True(!car.OnBurnout && car.Speed > 15);
    }

    [Fact]
    public void Reverse_takes_a_new_press_of_the_brake()
    {
        Ground();
        var car = Car(Power.Plain, 40);
        car.externalController = false;
        Hold(Key.S);
        PlaySeconds(4);
        Assert.True(car.gearDirection == 1 && car.Speed < 0.5f, "Braking ends at a stand.");
        Hold(Key.S, false);
        PlaySeconds(0.4);
        Hold(Key.S);
        PlaySeconds(3);
        Assert.Equal(-1, car.gearDirection);
        Assert.True(car.RigidBody.LocalVelocity.Z < -3);
        Hold(Key.S, false);
        Hold(Key.W);
        PlaySeconds(4);
        Hold(Key.W, false);
        Assert.Equal(1, car.gearDirection);
        Assert.True(car.RigidBody.LocalVelocity.Z > 3);
    }

    [Fact]
    public void A_car_in_gear_stays_where_it_is_left_even_if_it_is_bumped_and_rolls_in_neutral()
    {
        foreach (var (tilt, bump, driver, least, most) in new (float, float, string, float, float)[]
        {
            (-5, 0, "waits", -0.1f, 0.1f), (-5, 0, "chooses neutral", -100, -3), (5, 0, "waits", -0.1f, 0.1f), (5, 0, "chooses neutral", 3, 100),
            (5, 10, "waits", 0.5f, 3), (5, -10, "waits", -3, -0.5f), (0, 10, "waits", 0.5f, 3), (5, 10, "has got out", 0.5f, 3),
            (5, 10, "chooses neutral", 20, 100), (5, 10, "gives gas", 20, 100),
        })
        {
            Loop.Reset();
            var slope = Maths.FromAngles(tilt, 0, 0);
            Ground(turn: slope);
            var car = Car(turn: slope);
            car.Object.Add<InMatch>();
            // The car comes to rest on the slope first.
            PlaySeconds(2);
            var start = car.RigidBody.Position.Z;
            // Wheels that are drawn wake the car, too.
            car.RigidBody.Wake();
            var other = bump == 0 ? null : Car(at: Vector3.Transform(new Vector3(0, 0, -5 * MathF.Sign(bump)), slope), turn: slope);
            other?.RigidBody.Velocity = bump * car.Transform.Forward;
            car.NGear = driver == "chooses neutral";
            if (driver == "has got out") car.HandbrakeUp();
            car.gasInput = driver == "gives gas" ? 1 : 0;
            PlaySeconds(0.4);
            car.gasInput = 0;
            other?.Object.Destroy();
            PlaySeconds(5);
            var moved = car.RigidBody.Position.Z - start;
            output.WriteLine($"{tilt} degrees, bumped at {bump} m/s, the driver {driver}: {moved:0.00} m in 5 s");
            Assert.InRange(moved, least, most);
        }
    }

    [Fact]
    public void A_car_that_is_hit_from_behind_stays_on_the_road()
    {
        Ground();
        var struck = Car(at: new Vector3(0, 0, 12));
        var hitting = Car(mass: 1600);
        hitting.RigidBody.Velocity = new Vector3(0, 0, 60 / 3.6f);
        struck.HandbrakeUp();
        hitting.gasInput = 1;
        var (rest, highest) = (struck.RigidBody.Position.Y, 0f);
        for (var time = 0f; time < 3; time += Frame)
        {
            Play();
            highest = Math.Max(highest, Math.Max(struck.RigidBody.Position.Y, hitting.RigidBody.Position.Y) - rest);
        }
        output.WriteLine($"Lifted by {highest:0.00} m.");
        Assert.True(struck.RigidBody.Position.Z > 14 && highest < 0.05f);
    }

    [Fact]
    public void Cars_that_crash_head_on_stay_on_their_wheels_however_high_they_are()
    {
        var low = new CarMeasures { Height = 1.2f, Clearance = 0.12f, Mass = 1400, Travel = 0.14f };
        var tall = new CarMeasures { Height = 1.9f, Clearance = 0.28f, WheelRadius = 0.42f, Mass = 1950, Travel = 0.3f };
        var (highest, steepest) = (0f, 1f);
        foreach (var aside in new[] { 0.5f, 0.9f, 1.3f })
        {
            Loop.Reset();
            Ground();
            var cars = new (CarMeasures Shape, Vector3 Place, float Heading)[] { (low, new(aside, 0, -8), 0), (tall, new(0, 0, 8), 180) }.Select(static one =>
            {
                var car = BareCar.Build(new SceneObject("Car"), one.Shape);
                car.RigidBody.Place(one.Place, Maths.FromAngles(0, one.Heading, 0));
                car.externalController = true;
                Assert.True(BareCar.Start(car).IsCompletedSuccessfully);
                return car;
            }).ToArray();
            PlaySeconds(0.5);
            foreach (var car in cars) car.RigidBody.Velocity = car.Transform.Forward * (60 / 3.6f);
            for (var time = 0f; time < 3; time += Frame)
            {
                Play();
                highest = Math.Max(highest, cars.Max(static car => car.RigidBody.Position.Y));
                steepest = Math.Min(steepest, cars.Min(static car => car.Transform.Up.Y));
            }
        }
        output.WriteLine($"They rose by {highest:0.00} m and leaned by {MathF.Acos(steepest) * Maths.ToDegrees:0} degrees.");
        Assert.True(highest < 0.3f && steepest > 0.85f);
    }

    [Theory]
    [InlineData(0.8f, 0)]
    [InlineData(0.3f, 0)]
    [InlineData(0.3f, 60)]
    public void No_car_is_too_fast_for_a_thin_wall(float thick, float turn)
    {
        const int Phases = 8;
        Ground();
        foreach (var speed in new[] { 150, 250, 350 })
            for (var phase = 0; phase < Phases; phase++)
            {
                var place = new Vector3(speed * 4, 0, phase * 300);
                var wall = new SceneObject("Wall");
                wall.Transform.SetLocalPose(place, Maths.FromAngles(0, turn, 0));
                wall.Add<BoxCollider>(box => box.Size = new Vector3(200, 2.5f, thick));
                // Each car comes to the wall at another part of a step.
                var car = Car(at: place - new Vector3(0, 0, 12 + speed / 3.6f * Clock.PhysicsStep * phase / Phases));
                car.RigidBody.Velocity = new Vector3(0, 0, speed / 3.6f);
                car.gasInput = 1;
                PlaySeconds(1);
                var beyond = Vector3.Dot(car.RigidBody.Position - place, wall.Transform.Forward);
                Assert.True(beyond < -0.5f, $"At {speed} km/h it got {beyond:0.0} m behind the wall.");
                car.Object.Destroy();
            }
    }

    [Theory]
    [InlineData(BehaviorType.Racing)]
    [InlineData(BehaviorType.Drift)]
    public void Gas_alone_lets_a_strong_car_step_out_a_little_and_keeps_it_in_its_lane(BehaviorType manners)
    {
        Ground();
        var sides = new HashSet<int>();
        // Which side comes first is drawn: a dozen starts can all go the same way, sixty never do.
        for (var start = 0; start < 12 || (start < 60 && sides.Count < 2); start++)
        {
            var car = Car(car => (car.engineTorque, car.WheelTypeChoice, car.useStartRandomForces) = (3250, WheelType.RWD, true), mass: 1100);
            car.SwitchBehaviorType(manners);
            car.gasInput = 1;
            var (least, most) = (0f, 0f);
            for (var time = 0f; time < 4; time += Frame)
            {
                Play();
                var heading = Maths.DeltaAngle(0, Maths.ToAngles(car.RigidBody.Rotation).Y);
                (least, most) = (Math.Min(least, heading), Math.Max(most, heading));
            }
            sides.Add(most > -least ? 1 : -1);
            Assert.InRange(most - least, 0.3f, 6);
            Assert.InRange(car.RigidBody.Position.X, -1, 1);
            car.Object.Destroy();
        }
        Assert.Equal(2, sides.Count);
    }

    [Fact]
    public void Gas_alone_leads_a_strong_car_straight_on_over_snow()
    {
        Ground();
        Tarvo_GroundMaterials.Instance.ExchangeWithSnow();
        try
        {
            var car = Car(car => (car.engineTorque, car.WheelTypeChoice, car.useStartRandomForces) = (3250, WheelType.RWD, true), mass: 1100);
            car.gasInput = 1;
            PlaySeconds(4);
            Assert.True(car.Speed > 30);
            Assert.InRange(car.RigidBody.Position.X, -0.2f, 0.2f);
        }
        finally
        {
            Tarvo_GroundMaterials.Instance.ExchangeWithSnow();
        }
    }

    [Fact]
    public void A_car_that_holds_its_slide_does_not_spin_though_its_driver_never_lifts()
    {
        Ground();
        var handling = CarHandling.Of("BRANNOCK_RAMPART");
        var (alone, held) = (Widest(handling with { HoldsSlide = false }), Widest(handling));
        output.WriteLine($"It slides by {held:0} degrees, and by itself by {alone:0}.");
        Assert.True(alone > 100 && held < 85);

        float Widest(CarHandling handling)
        {
            var car = Car(car =>
            {
                handling.Fit(car);
                (car.engineTorque, car.WheelTypeChoice) = (4000, WheelType.RWD);
            });
            Reach(car, 90);
            car.SwitchBehaviorType(BehaviorType.Drift);
            (car.steerInput, car.handbrakeInput) = (1, 1);
            PlaySeconds(0.5);
            (car.steerInput, car.handbrakeInput) = (0.6f, 0);
            var widest = 0f;
            for (var time = 0f; time < 3; time += Frame)
            {
                Play();
                if (car.Speed > 45) widest = Math.Max(widest, MathF.Abs(SlideAngle(car)));
            }
            car.Object.Destroy();
            return widest;
        }
    }

    [Theory]
    [InlineData("LUNEV_STEPA")]
    [InlineData("BRANNOCK_RAMPART")]
    [InlineData("VESSARI_FOLGA")]
    public void A_driver_with_keys_holds_a_drift(string model)
    {
        Ground();
        var car = Car(CarHandling.Of(model).Fit);
        Reach(car, 70);
        car.SwitchBehaviorType(BehaviorType.Drift);
        car.externalController = false;
        Keys(right: true, handbrake: true);
        PlaySeconds(0.5);
        // He sees the slide 0.15 s late.
        var (seen, held) = (new Queue<float>([20, 20, 20, 20, 20, 20, 20, 20]), 0f);
        for (var time = 0f; time < 10; time += Frame)
        {
            var slide = -SlideAngle(car);
            seen.Enqueue(slide);
            var known = seen.Dequeue();
            Keys(gas: known < 55, right: known < 28, left: known > 42);
            Play();
            if (slide is >= 12 and <= 65) held += Frame;
        }
        Keys();
        output.WriteLine($"{model}: {held:0.0} of 10 s between 12 and 65 degrees");
        Assert.True(held > 8);

        static void Keys(bool gas = false, bool right = false, bool left = false, bool handbrake = false)
        {
            Hold(Key.W, gas);
            Hold(Key.D, right);
            Hold(Key.A, left);
            Hold(Key.Space, handbrake);
        }
    }

    [Fact]
    public void A_gamepad_drives_as_long_as_it_is_chosen()
    {
        Ground();
        var car = Car();
        car.externalController = false;
        Devices.Feed(PadAxis.RightTrigger, 1);
        PlaySeconds(2);
        Devices.Feed(PadAxis.LeftX, 0.5f);
        PlaySeconds(0.4);
        Assert.True(car.Speed > 20 && car.RigidBody.AngularVelocity.Y > 0.1f);
        Assert.InRange(car.steerInput, 0.2f, 0.5f);

        Tarvo.SetMobileController(MobileController.TouchScreen);
        Assert.False(InputManager.Game.Car.GasPressed);
        Assert.Equal(0, InputManager.Game.Car.Steer);
        Tarvo.SetMobileController(MobileController.Joystick);
        Devices.Feed(PadAxis.RightTrigger, 0);
        Devices.Feed(PadAxis.LeftX, 0);
    }

    [Fact]
    public void Nothing_breaks_a_car()
    {
        Ground();
        var wall = new SceneObject("Wall");
        wall.Transform.Position = new Vector3(0, 2, 60);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(40, 4, 0.3f));
        var onRoof = Car(at: new Vector3(-30, 3, 0), turn: Maths.FromAngles(0, 0, 180));
        var thrown = Car(at: new Vector3(0, 0.1f, 30));
        thrown.RigidBody.Velocity = new Vector3(0, 0, 200 / 3.6f);
        var fence = new SceneObject("Fence");
        fence.Add<MeshCollider>(sheet =>
            sheet.Mesh = new Mesh { Positions = [new(-80, -1, 60), new(-80, 5, 60), new(-50, 5, 60), new(-50, -1, 60)], Triangles = [[0, 1, 2, 0, 2, 3]] });
        var fenced = Car(at: new Vector3(-65, 0.1f, 20));
        fenced.RigidBody.Velocity = new Vector3(0, 0, 350 / 3.6f);
        var left = Car(at: new Vector3(30, 0.05f, 0));
        var right = Car(at: new Vector3(32.2f, 0.05f, 0));
        var between = Car(at: new Vector3(31.1f, 0.3f, 0));
        foreach (var car in new[] { left, right, between }) car.HandbrakeUp();
        var fastest = 0f;
        for (var time = 0f; time < 8; time += Frame)
        {
            Play();
            foreach (var car in new[] { onRoof, thrown, fenced, left, right, between })
            {
                var (place, speed) = (car.RigidBody.Position, car.RigidBody.Velocity.Length());
                Assert.True(float.IsFinite(place.Length()) && float.IsFinite(speed));
                Assert.InRange(place.Y, -0.3f, 12);
                if (car != thrown && car != fenced) fastest = Math.Max(fastest, speed);
            }
        }
        output.WriteLine($"The thrown car stopped at {thrown.RigidBody.Position}; the others were never faster than {fastest:0.0} m/s.");
        Assert.True(thrown.RigidBody.Position.Z < 60 && fenced.RigidBody.Position.Z < 60, "Wall and fence held.");
        Assert.True(fastest < 15);
        Assert.All(new[] { onRoof, left, right, between }, car => Assert.True(car.RigidBody.Velocity.Length() < 1.5f, "They calm down."));
    }

    [Fact]
    public void A_ghost_on_the_roof_starts_up_once_when_the_car_sets_off()
    {
        Ground();
        var car = Car();
        var sheet = new SceneObject("Sheet", new SceneObject("Ghost", car.Object));
        sheet.Transform.Parent!.Object.Add<GhostController>(ghost => (ghost._visual, ghost._animationChance) = (sheet.Transform, 100));
        Assert.True(Highest(2) < 0.05f);
        car.gasInput = 1;
        Assert.True(Highest(2) > 0.15f);
        Assert.True(Highest(5) < 0.05f);

        float Highest(float seconds)
        {
            var highest = 0f;
            for (var time = 0f; time < seconds; time += Frame)
            {
                Play();
                highest = MathF.Max(highest, sheet.Transform.LocalPosition.Y);
            }
            return highest;
        }
    }

    /// <summary>Makes a car the player's own in a match.</summary>
    private sealed class InMatch : Component, ICarNetwork
    {
        public bool HasView => true;
        public bool IsMine => true;
        public bool IsSceneView => false;
        public bool IsHighQuality => true;
        public string CarName => "";
    }
}
