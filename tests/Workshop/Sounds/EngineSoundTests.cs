/*
 * Measures the engine sounds of the cars and checks that pitch, loudness and treble answer the
 * steering. The listening tests open a reader on an EngineClip, steer its numbered inputs, let
 * Ear.Listen read samples and compare pitches or decibels taken from them. An input has to be
 * steered before the samples that should show it, because the reader moves on with each read.
 */
using Orvo.Engine.Audio;
using Orvo.Game.Data;
using Orvo.Workshop.Sounds;
using Orvo.Workshop.Sounds.Engines;

namespace Orvo.Tests.Workshop.Sounds;

public sealed class EngineSoundTests
{
    /// <summary>
    /// Static, because xUnit asks for Cars without an instance, before the constructor has run.
    /// </summary>
    private static readonly Dictionary<string, EngineSpec> Specs = DataFile.Read<Dictionary<string, EngineSpec>>("sounds/engines.json");

    public EngineSoundTests() => AllSounds.Register();

    public static TheoryData<string> Cars => [.. Specs.Keys];

    private static SoundReader Start(string car) => ((EngineClip)Ear.Clip("Engines/" + car)).Open(1);

    /// <param name="revolutions">In percent of the way from idle to the limiter.</param>
    /// <param name="load">How far the throttle is open, 0 to 1.</param>
    private static float[] Run(string car, float revolutions, float load, float seconds)
    {
        var reader = Start(car);
        reader.Steer(0, revolutions);
        reader.Steer(1, load);
        return Ear.Listen(reader, seconds);
    }

    [Fact]
    public void Every_car_has_an_engine_of_its_own()
    {
        var cars = DataFile.Read<List<Dictionary<string, System.Text.Json.JsonElement>>>("cars/list.json").Select(car => car["id"].GetString());
        // A car without a spec fails here, while a spec without a car passes.
        Assert.Empty(cars.Except(Specs.Keys!));
        Assert.All(Specs.Values, spec => Assert.Equal(spec.Firing.Length, spec.Pipes.Length));
        var answers = Specs.Keys.Select(OrvoSettings.Instance.GetCarSoundConfig).ToArray();
        Assert.True(answers.Select(answer => answer.exhaustRange).Distinct().Count() > 6
            && answers.All(answer => answer.exhaustRange.X < answer.exhaustRange.Y));
    }

    [Theory, MemberData(nameof(Cars))]
    public void An_engine_sings_at_the_pace_of_its_firings(string car)
    {
        var spec = Specs[car];
        foreach (var share in new[] { 0f, 55, 99 })
        {
            var heard = Run(car, share, 0.8f, 1);
            // Each cylinder fires once in two revolutions.
            var firings = Maths.Lerp(spec.Idle, spec.Limiter, share / 100) / 120 * spec.Firing.Length;
            // The firing pattern repeats every two revolutions, so uneven cylinders make notes at
            // multiples of firings divided by their number. Probing half such a step above each
            // multiple misses them: twelve cylinders at 453 Hz have steps of 37.75 Hz, and the
            // first probe is at 471.9 Hz.
            var between = Enumerable.Range(1, 6).Max(i => Ear.Strength(heard, firings * (i + 0.5 / spec.Firing.Length)));
            var notes = Enumerable.Range(1, 6).Max(i => Ear.Strength(heard, firings * i));
            Assert.True(notes > between * 2.5, $"At {share} %, {firings:0} Hz does not stand out.");
        }
    }

    [Fact]
    public void The_pitch_follows_the_revolutions_from_idle_to_the_limiter_without_steps()
    {
        const float Seconds = 4;
        // Seconds by which the sound lags behind its steering.
        const float Delay = 0.049f;
        // Samples that are listened to at once, and from one time to the next.
        const int Window = 2400, Hop = 480;
        // Twelve cylinders that fire all alike, without a hiss, leave nothing near the note that is followed.
        var spec = new EngineSpec
        {
            Firing = [.. Enumerable.Range(0, 12).Select(i => i * 60f)],
            Pipes = new int[12],
            Roughness = 0,
            Unrest = 0,
            Valves = 0,
            Idle = 900,
            Limiter = 7500,
            Intake = new() { Level = 0 },
            Unevenness = 0,
            Exhaust = new() { Rasp = 0, Uneven = 0, Roar = 0 },
        };
        var reader = new EngineClip(spec).Open(1);
        reader.Steer(1, 1);
        var heard = Ear.Listen(reader, Seconds, steer: time => reader.Steer(0, time / Seconds * 98));
        var previous = 0.0;
        for (var start = 9600; start + Window < heard.Length; start += Hop)
        {
            // The middle of the window, less the lag, tells which steering is heard. A time of 2 s
            // means 49 percent, 4134 revolutions per minute and 413.4 Hz.
            var time = (start + Window / 2f) / Ear.Rate - Delay;
            // Twelve cylinders fire six times in a revolution: a tenth of the revolutions per minute is the number of firings per second.
            var expected = Maths.Lerp(spec.Idle, spec.Limiter, time / Seconds * 0.98f) / 10;
            // Tries 121 pitches, from 3 percent below the expected one to 3 percent above. That is
            // wider than the 1 percent allowed next, so a pitch that strays can be found and fail.
            var found = Enumerable.Range(-60, 121).Select(i => expected * (1 + i * 0.0005)).MaxBy(hertz => Ear.Strength(heard.AsSpan(start, Window), hertz));
            Assert.Equal(1, found / expected, 0.01);
            // Zero marks the first window, which has none before it. Later ones have to rise by
            // less than 2.5 percent, and an equal pitch fails too.
            Assert.True(previous == 0 || found > previous && found < previous * 1.025, $"It steps from {previous:0.0} to {found:0.0} Hz after {time:0.00} s.");
            previous = found;
        }
    }

    [Theory, MemberData(nameof(Cars))]
    public void A_freer_exhaust_is_louder_and_rasps_and_a_bigger_turbo_whistles(string car)
    {
        var (usual, exhaust, turbo) = (Run(0, 0), Run(1, 0), Run(0, 1));
        var (louder, raspier) = (Ear.Level(exhaust) - Ear.Level(usual), Treble(exhaust, 1500) - Treble(usual, 1500));
        // Treble has to gain over 1 dB more than the whole, so mere loudness does not pass as
        // rasp: 3 dB louder needs more than 4 dB above 1500 Hz.
        Assert.True(louder is > 0.5 and < 8 && raspier > louder + 1, $"Louder by {louder:0.0} dB, its rasp by {raspier:0.0} dB.");
        var whistle = Tone(turbo) - Tone(usual);
        Assert.True(whistle > 0.8 && Ear.Level(turbo) - Ear.Level(usual) < 1, $"Whistles by {whistle:0.0} dB.");

        float[] Run(float exhaust, float turbo)
        {
            var reader = Start(car);
            // The clip's inputs in their order: revolutions in percent, load, exhaust, turbo.
            foreach (var (input, value) in new[] { 65, 1, exhaust, turbo }.Index()) reader.Steer(input, value);
            // These two seconds are dropped; the same reader then goes on, so the measured part
            // begins after them.
            Ear.Listen(reader, 2);
            return Ear.Listen(reader, 1.5f);
        }

        double Tone(float[] heard)
        {
            var filter = new Filter();
            // A car without a turbo is measured at 6600 Hz and has to pass the same check.
            filter.Tune(Specs[car].Turbo?.Whistle ?? 6600, 8);
            return Ear.Level(Array.ConvertAll(heard, sample => filter.Band(sample)));
        }

        static double Treble(float[] heard, float hertz) => Ear.Level(Ear.Above(heard, hertz));
    }

    [Theory, MemberData(nameof(Cars))]
    public void An_open_throttle_sounds_louder_and_brighter(string car)
    {
        // The three speeds are joined before measuring, so Level averages their energy and one
        // speed can make up for another.
        float[] closed = [.. Run(car, 30, 0, 1), .. Run(car, 55, 0, 1), .. Run(car, 80, 0, 1)];
        float[] open = [.. Run(car, 30, 1, 1), .. Run(car, 55, 1, 1), .. Run(car, 80, 1, 1)];
        var louder = Ear.Level(open) - Ear.Level(closed);
        var brighter = Ear.Level(Ear.Above(open, 1200)) - Ear.Level(Ear.Above(closed, 1200));
        Assert.True(louder > 2 && brighter > louder + 1, $"Louder by {louder:0.0} dB, its treble by {brighter:0.0} dB.");
    }
}
