/*
 * Drives a real car on a flat ground and measures the sound that comes out. The constructor builds
 * the car, makes it the player's and loads all banks; Listen then advances the game frame by frame
 * into a new recording, and Rev uses it to hold the gas until the engine is steady. The tests
 * judge pitch, events and treble from those recordings.
 */
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Workshop.Sounds.Engines;

namespace Orvo.Tests.Workshop.Sounds;

/// <summary>A car as its driver hears it, recorded while he drives.</summary>
public sealed class DrivenSoundTests : WholeGame
{
    private const string Model = "TOKARI_SARN";
    private const double Frame = 1 / 60.0;

    /// <summary>
    /// The output is shared by all, so Dispose puts this one back after Listen has replaced it.
    /// </summary>
    private readonly SoundOutput before = Sound.Output;
    private readonly Tarvo_CarControllerV3 car;

    public DrivenSoundTests()
    {
        var ground = new SceneObject("Ground");
        // The box is 1 high and centred at -0.5, so its top lies at height 0, where the car is
        // built.
        ground.Add<BoxCollider>(static box =>
            (box.Size, box.Center, box.Surface) = (new Vector3(4000, 1, 4000), new Vector3(0, -0.5f, 0), Surface.Named("Asphalt")));
        StartCam.Create();
        car = DrivenCar.Build(Model, Vector3.Zero);
        car.externalController = true;
        Tarvo.RegisterPlayerVehicle(car);
        Task.WaitAll(Sound.Banks.Values.Select(static bank => bank.Load()));
        Listen(1);
    }

    public override void Dispose()
    {
        Sound.Output = before;
        base.Dispose();
    }

    /// <summary>
    /// Each call records anew, so the result holds only these seconds; the action runs before every
    /// frame.
    /// </summary>
    private static float[] Listen(double seconds, Action? each = null)
    {
        var recording = new SoundRecording();
        Sound.Output = recording;
        for (var time = 0.0; time < seconds; time += Frame)
        {
            each?.Invoke();
            Loop.Advance(Frame);
        }
        return recording.Left;
    }

    /// <summary>Revs the car out of gear until it turns evenly.</summary>
    private float[] Rev(float gas)
    {
        (car.gasInput, car.handbrakeInput) = (gas, 1);
        // These two seconds are thrown away: the revolutions are still changing.
        Listen(2);
        return Listen(1);
    }

    [Fact]
    public void The_engine_sings_at_the_pace_of_its_revolutions()
    {
        var spec = DataFile.Read<Dictionary<string, EngineSpec>>("sounds/engines.json")[Model];
        var last = 0.0;
        foreach (var gas in new[] { 0.2f, 0.45f, 0.7f })
        {
            var heard = Rev(gas);
            // Each cylinder fires once in two revolutions.
            var firings = Maths.Lerp(spec.Idle, spec.Limiter, car.RelativeRPM / 100) / 120 * spec.Firing.Length;
            // Tries 201 notes from 0.9 to 1.1 times the expected one and takes the strongest,
            // together with its octave. At 3000 revolutions and four firings, 3000 / 120 * 4 gives
            // 100 Hz, so 90 to 110 Hz are tried and 98 to 102 pass.
            var note = Enumerable.Range(-100, 201).Select(step => firings * (1 + step * 0.001))
                .MaxBy(hertz => Ear.Strength(heard, hertz) + Ear.Strength(heard, 2 * hertz));
            Assert.Equal(1, note / firings, 0.02);
            Assert.True(note > last * 1.2, $"{note:0} Hz after {last:0} Hz.");
            last = note;
        }
    }

    [Fact]
    public void The_exhaust_pops_when_the_driver_lifts_off_at_high_revolutions()
    {
        Rev(0.9f);
        // With the gas held there must be no pop, so that the next one is due to lifting off.
        Assert.False(Pops(1));
        car.gasInput = 0;
        Assert.True(Pops(1));

        static bool Pops(double seconds)
        {
            var pops = false;
            // Looked up in each frame and gathered, as a short event may be gone by the end.
            Listen(seconds, () => pops |= Probes.Read("sound.events")?.Contains("Cars/Flame") == true);
            return pops;
        }
    }

    [Fact]
    public void Inside_the_car_there_is_less_treble()
    {
        var outside = Rev(0.5f);
        Tarvo_Camera.Instance!.ChangeCamera(Tarvo_Camera.CameraMode.FPS);
        var inside = Rev(0.5f);
        Assert.True(Treble(inside) < Treble(outside) - 4, $"{Treble(inside):0.0} dB inside, {Treble(outside):0.0} dB outside.");

        // Treble is measured against the whole sound's level, so a car that is merely quieter
        // inside does not pass.
        static double Treble(float[] heard) => Ear.Level(Ear.Above(Ear.Above(heard, 3000), 3000)) - Ear.Level(heard);
    }
}
