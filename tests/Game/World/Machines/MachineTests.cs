/*
 * Checks lifts, gates, switches, traffic lights, barriers and paths. Slide builds a platform that
 * a Lerper moves, Plate a zone that feels cars, and Visitor a bare car that Stand puts on a plate
 * or away from it. A plate's state reaches the Lerper through an ActivatorTableElement, and Way
 * tells how far the platform has come, from 0 to 1. After a car is placed, the tests let some time
 * pass before they look at the machine. Lights, barriers and paths are plain calculations and need
 * no scene.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Game.World.Machines;
using Orvo.Tests.Game.Car;
using static Orvo.Game.World.Machines.Activatable;
using Mode = Orvo.Game.World.Machines.Lerper.OperationMode;

namespace Orvo.Tests.Game.World.Machines;

/// <summary>What moves on the maps by itself, and what cars set going.</summary>
public sealed class MachineTests : TestTrack
{
    [Fact]
    public void A_lift_carries_a_sleeping_car_up_to_its_deck_and_down_again_and_sets_it_down_gently()
    {
        Ground();
        // Up and down again takes 32 seconds, with a rest at both ends.
        var lift = Slide(Mode.Loop, new Vector3(0, 8, 0), 2 / 32f, lift =>
            (lift.moveCurve, lift.IsActive) = (Curve.Through((0, 0), (0.25f, 0), (0.75f, 1), (1, 1)), true), new Vector3(0, 0.04f, 0));
        PlaySeconds(13);
        var car = Car(at: new Vector3(0, 0.1f, 0));
        // The brake is held for the whole ride, so that a car that leaves its place was moved by
        // the lift and did not roll.
        car.brakeInput = 1;
        var (highest, hardest, before) = (0f, 0f, car.RigidBody.Velocity.Y);
        // Thirty-four seconds hold a full round of 32, so the way up and the way down both fall
        // into the loop wherever the lift stands at its start.
        for (var time = 0f; time < 34; time += Frame)
        {
            Play();
            var (over, speed) = (car.RigidBody.Position.Y - lift.Transform.Position.Y, car.RigidBody.Velocity.Y);
            // The height over the platform shows a car that sinks through the floor or is left in
            // the air when the floor goes down.
            Assert.InRange(over, -0.3f, 0.4f);
            Assert.True((car.RigidBody.Position with { Y = 0 }).Length() < 0.3f, $"It slid to {car.RigidBody.Position}.");
            (highest, hardest, before) = (Math.Max(highest, car.RigidBody.Position.Y), Math.Max(hardest, Math.Abs(speed - before) / Frame), speed);
        }
        // The deck lies 8 m above the start, so the car has to have been at the top, and was not
        // thrown far above it.
        Assert.InRange(highest, 7.8f, 8.6f);
        // The change of vertical speed between two frames, divided by the length of a frame, is
        // the acceleration. A jolt at the start, at a stop or on the ground would show up here.
        Assert.True(hardest < 6, $"It was pushed by {hardest:0.0} m/s².");
    }

    [Fact]
    public void A_gate_of_two_plates_opens_while_both_are_as_it_wants_them()
    {
        // The plates are 50 m apart and 4 m wide, so one car presses only one of them. The gate
        // wants the first pressed and the second free.
        var (first, second) = (Plate(0), Plate(50));
        // Its way takes two seconds: the sign of the speed does not matter.
        var gate = Slide(Mode.SwitchTRS, new Vector3(0, 3, 0), -0.5f, gate =>
            gate.activatorsTable = [new ActivatorTableElement(first), new ActivatorTableElement(second, targetState: false)], new Vector3(0, 0, 20));
        var (ann, bob) = (Visitor(), Visitor());
        PlaySeconds(0.1);
        Stand(ann, 0);
        PlaySeconds(1);
        // One of the two seconds has passed, so the gate is about half way.
        Assert.InRange(gate.Way, 0.4f, 0.6f);
        // Makes 2.1 seconds in all, just more than the whole way needs.
        PlaySeconds(1.1);
        Assert.Equal(3, gate.Transform.Position.Y, 0.01f);

        // A car that has just been put there lets others through.
        bob.Object.Layer = GameLayers.OpenToCars;
        // The second plate must feel Bob on this layer too. That breaks the gate's condition
        // although Ann still stands on the first plate.
        Stand(bob, 50);
        // The gate turns back from where it is, and does not leap to an end first.
        var before = gate.Transform.Position.Y;
        for (var time = 0f; time < 1; time += Frame)
        {
            Play();
            // The gate does 3 m in two seconds, little in a single frame, while a leap to an end
            // would be metres at once. It must not rise again either.
            Assert.InRange(before - gate.Transform.Position.Y, -0.001f, 0.15f);
            before = gate.Transform.Position.Y;
        }
        // One second down from 3 m leaves about 1.5 m.
        Assert.InRange(before, 1, 2);
        Stand(bob, 90);
        PlaySeconds(2);
        Assert.Equal(3, gate.Transform.Position.Y, 0.01f);
        // The gate stays open for Ann when Bob has left.
        Stand(bob, 0);
        PlaySeconds(0.2);
        Stand(bob, 90);
        PlaySeconds(2.2);
        Assert.Equal(3, gate.Transform.Position.Y, 0.01f);
        Stand(ann, 90);
        PlaySeconds(2.2);
        Assert.Equal(0, gate.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void A_switch_turns_with_every_car_and_a_single_round_ends_where_it_began()
    {
        // In this mode an arrival turns the state over and leaving does nothing, unlike the plates
        // of the gate, which are on only while a car is there.
        var plate = Plate(0, Trigger.OperationMode.Toggle);
        var ramp = Slide(Mode.OneLoop, new Vector3(0, 2, 0), 1, ramp => ramp.activatorsTable = [new ActivatorTableElement(plate)], new Vector3(0, 0, 20));
        var car = Visitor();
        // These are the states expected after the first, second and third visit.
        foreach (var isOn in new[] { true, false, true })
        {
            PlaySeconds(0.1);
            Stand(car, 0);
            PlaySeconds(0.95);
            Assert.Equal(isOn, plate.IsActive);
            // At a speed of 1 the ramp is nearly at its far end after 0.95 s. On the second visit
            // the plate goes off, and the ramp must not start.
            Assert.Equal(isOn, ramp.Way > 0.8f);
            Stand(car, 90);
            PlaySeconds(1.2);
            // After 2.15 s the ramp has gone there and back, which takes 2 s. It rests at 0
            // although the plate may still be on, so a round is started by the change and not by
            // the state.
            Assert.Equal((isOn, 0), (plate.IsActive, ramp.Way));
        }
    }

    /// <summary>
    /// Both directions are yellow at 3.1 and again at 8.1, and the green changes sides in between.
    /// Green still holds at 7.9 after it was there at 4.1, which is longer than signTime alone.
    /// </summary>
    [Theory]
    [InlineData(0, LightType.Red, LightType.Green)]
    [InlineData(2.9, LightType.Red, LightType.Green)]
    [InlineData(3.1, LightType.Yellow, LightType.Yellow)]
    [InlineData(4.1, LightType.Green, LightType.Red)]
    [InlineData(7.9, LightType.Green, LightType.Red)]
    [InlineData(8.1, LightType.Yellow, LightType.Yellow)]
    [InlineData(9.5, LightType.Red, LightType.Green)]
    [InlineData(12.9, LightType.Red, LightType.Green)]
    public void The_lights_of_a_crossing_take_turns(double time, LightType first, LightType second) =>
        Assert.Equal((first, second), LightsignManager.LightsAt(time, signTime: 3, switchTime: 1));

    /// <summary>A car park is for tuned cars: with a body kit, or with five parts.</summary>
    [Theory]
    [InlineData(false, 0, 0, BarrierType.DefaultBarrier)]
    [InlineData(false, 1, 1, BarrierType.DefaultBarrier, BarrierType.ParkingBarrier)]
    [InlineData(false, 0, 4, BarrierType.DefaultBarrier)]
    [InlineData(false, 0, 5, BarrierType.DefaultBarrier, BarrierType.ParkingBarrier)]
    [InlineData(true, 1, 6, BarrierType.DefaultBarrier, BarrierType.PoliceBarrier)]
    public void A_checkpoint_lets_through_whom_it_is_for(bool isPolice, int kit, int parts, params BarrierType[] open) =>
        Assert.Equal(open, Enum.GetValues<BarrierType>().Where(type => TriggerBarrier.CanPass(isPolice, kit, parts, type)));

    [Fact]
    public void What_travels_on_a_closed_way_never_leaps_however_many_laps_it_is_behind()
    {
        // The corners of a square with sides of 10: a quarter of the time goes to each side, and
        // 0.5 is the third corner.
        var way = new SplinePath([new(0, 0, 0), new(0, 0, 10), new(10, 0, 10), new(10, 0, 0)], isClosed: true);
        Assert.Equal(new Vector3(10, 0, 10), way.EvaluateByTime(0.5f));
        // Three whole laps lie between -2.1 and 0.9, so both are the same place but for rounding.
        Assert.Equal(way.EvaluateByTime(0.9f), way.EvaluateByTime(-2.1f), static (a, b) => Vector3.Distance(a, b) < 0.01f);
        // From -1.5 to 1.5 the path passes its seam at -1, 0 and 1, where a leap would happen.
        for (var time = -1.5f; time < 1.5f; time += 0.01f)
        {
            var step = way.EvaluateByTime(time + 0.01f) - way.EvaluateByTime(time);
            // The square is 40 m round, so a hundredth of a lap is about 0.4 m. The range leaves
            // room for uneven speed, but not for a leap.
            Assert.InRange(step.Length(), 0.1f, 0.7f);
            // A product above 0.99 means that the direction is within about 8 degrees of the real
            // step.
            Assert.True(Vector3.Dot(Vector3.Normalize(step), Vector3.Normalize(way.EvaluateDirectionByTime(time + 0.005f))) > 0.99f);
        }
        // An open path ends at its last point: shortly before 1 it is near 20, and not on its way
        // back to 0.
        var open = new SplinePath([new(0, 0, 0), new(0, 0, 10), new(0, 0, 20)]);
        Assert.Equal((0, 10), (open.EvaluateByTime(0).Z, open.EvaluateByTime(0.5f).Z));
        Assert.InRange(open.EvaluateByTime(0.999f).Z, 19.9f, 20);
    }

    private static Lerper Slide(Mode mode, Vector3 travel, float speed, Action<Lerper> prepare, Vector3 at)
    {
        var thing = new SceneObject("Slide");
        // The place is set before the Lerper is added, because the travel is an offset from where
        // the thing stands.
        thing.Transform.Position = at;
        // The floor is 0.3 thick with its middle 0.15 below, so its upper side lies at the height
        // of the object itself.
        thing.Add<BoxCollider>(static floor => (floor.Center, floor.Size) = (new Vector3(0, -0.15f, 0), new Vector3(5, 0.3f, 8)));
        return thing.Add<Lerper>(moving =>
        {
            (moving.operationMode, moving.speed, moving.offsetTRS) = (mode, speed, new TRS(travel, Quaternion.Identity));
            // Runs after the common values are set, so a test can add to them or replace them.
            prepare(moving);
        });
    }

    private static Trigger Plate(float x, Trigger.OperationMode mode = Trigger.OperationMode.Contactor)
    {
        var plate = new SceneObject("Plate");
        plate.Transform.Position = new Vector3(x, 0, 0);
        // The zone reaches 2 m to each side of its middle.
        plate.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size) = (true, new Vector3(4)));
        return plate.Add<Trigger>(trigger => trigger.operationMode = mode);
    }

    /// <summary>As much of a car as a plate feels.</summary>
    private static Body Visitor()
    {
        var car = new SceneObject("Car") { Layer = GameLayers.CarOtherCollider };
        // Starts at 90, away from the plates at 0 and 50, so nothing is pressed until Stand is
        // called.
        car.Transform.Position = new Vector3(90, 0, 0);
        car.Add<BoxCollider>();
        car.Add<CarTag>();
        // A kinematic body neither falls nor is pushed, and stays where Stand puts it.
        return car.Add<Body>(static body => body.Kinematic = true);
    }

    private static void Stand(Body car, float x) => car.Place(new Vector3(x, 0, 0), Quaternion.Identity);
}
