/*
 * Reads sound clips into arrays of samples, without playing them aloud, and prints figures about
 * them. Registration comes first, because Play searches the banks for an event. Play takes one
 * layer's clip through Read and scales it by the event's gains, whereas the crash, wind and tyre
 * clips come straight from Read at their own level. Level and Loudest turn samples into decibels,
 * and Alike compares the two ears.
 */
using Orvo.Engine.Audio;
using Orvo.Workshop.Sounds;
using Orvo.Workshop.Sounds.Engines;

namespace Orvo.Tests.Benchmarks;

/// <summary>The sounds of a car besides its engine, compared with the engine and with recordings.</summary>
internal sealed class NoisesBenchmark : Benchmark
{
    /// <summary>Samples of ten milliseconds.</summary>
    private const int Moment = SoundClip.Rate / 100;

    public override string Name => "noises";

    public override void Run(Action<string, double> print)
    {
        AllSounds.Register();
        // One level for each engine; the gravel and the gear change are both held against this
        // list.
        var engines = DataFile.Read<Dictionary<string, EngineSpec>>("sounds/engines.json").Keys
            .Select(car => Loudest(Play($"event:/Cars/{car}/Engine", 0, 1, 50))).ToList();

        foreach (var crash in new[] { "Light1", "Middle1", "Heavy1" })
        {
            var heard = Read("Crash/" + crash, 1.2f).Left;
            var spectrum = new Spectrum(heard);
            var moments = heard.Chunk(Moment).Select(Level).ToArray();
            print($"crash.{crash}.middle_percent", spectrum.Between(125, 2000) / spectrum.Between(20, 16000) * 100);
            // The middle of the loudest moment: index 3 covers 30 to 40 ms and gives 35. Of equal
            // moments the first counts.
            print($"crash.{crash}.main_blow.ms", Array.IndexOf(moments, moments.Max()) * 10 + 5);
        }

        var gravel = Play("event:/Cars/Roll", 3, 2, 80);
        print("gravel.centre.hertz", new Spectrum(gravel).Centre(50, 8000));
        print("gravel.drowned_engines", engines.Count(engine => engine < Loudest(gravel)));
        print("gear_change.over_engine.db", Loudest(Play("event:/Cars/GearChange", 0, 0.3f, 80)) - engines.Average());

        // Pieces of a fifth of a second, about 25 in five seconds. The figure is the standard
        // deviation of their levels: if they alternate between 60 and 66 dB, it is 3.
        var gusts = Read("Cars/Wind", 5).Left.Chunk(Moment * 20).Select(Level).ToList();
        print("wind.gusts.db", Math.Sqrt(gusts.Average(level => Math.Pow(level - gusts.Average(), 2))));
        foreach (var clip in new[] { "Cars/Wind", "Tyres/RollAsphalt", "Tyres/RollGravel", "Tyres/Squeal" }) print($"{clip}.ears_alike", Alike(Read(clip, 3)));
        print("engine_from_the_seat.ears_alike",
            Alike(Read(Sound.Banks["Cars/TOKARI_AKUMO"].Events["event:/Cars/TOKARI_AKUMO/Interior"].Layers[0].Sounds[0], 3)));
    }

    /// <summary>One layer of an event as loud as the game plays it to the driver, at this speed or these revolutions.</summary>
    private static float[] Play(string name, int layer, float seconds, float speed)
    {
        var sound = Sound.Banks.Values.SelectMany(bank => bank.Events.Values).First(sound => sound.Name == name);
        var gain = sound.Gain * sound.Layers[layer].Gain;
        // Only steerings of the volume count. Speed gets the given value, LimiterMute gets 0 and
        // any other parameter gets 1.
        foreach (var (what, by, curve) in sound.Steerings)
            if (what == Steered.Volume) gain *= curve.Evaluate(by == SoundParameter.Named("Speed") ? speed : by == SoundParameter.Named("LimiterMute") ? 0 : 1);
        var heard = Read(sound.Layers[layer].Sounds[0], seconds).Left;
        foreach (ref var sample in heard.AsSpan()) sample *= gain;
        return heard;
    }

    private static (float[] Left, float[] Right) Read(string name, float seconds)
    {
        var clip = Assets.Load<SoundClip>("Sounds/" + name)!;
        var reader = clip.Open();
        // The first input is held at 50 and the others at 1. The speed given to Play therefore
        // changes the gain, not the clip's own sound.
        for (var input = 0; input < reader.Inputs.Length; input++) reader.Steer(input, input == 0 ? 50 : 1);
        // The reader is asked for blocks of 256 samples, so the length is rounded down to whole
        // blocks. At a rate of 48000, 0.3 seconds would be 14400 samples, of which 14336 are read.
        var (left, right) = (new float[(int)(seconds * SoundClip.Rate) / 256 * 256], new float[(int)(seconds * SoundClip.Rate) / 256 * 256]);
        for (var i = 0; i < left.Length; i += 256) reader.Read(left.AsSpan(i, 256), clip.IsStereo ? right.AsSpan(i, 256) : default, 1, 1);
        // With a mono clip both names stand for the same array, and Alike finds the ears the same.
        return (left, clip.IsStereo ? right : left);
    }

    /// <summary>Decibels of the loudest twentieth of a second.</summary>
    private static double Loudest(float[] samples)
    {
        // The filter changes the samples in place. A copy is needed because the gravel is measured
        // anew for each engine it is compared with.
        var heard = samples.ToArray();
        // The ear hardly notices the lowest notes.
        new Filter().High(heard, 150, 150);
        return heard.Chunk(Moment * 5).Max(Level);
    }

    /// <summary>
    /// The mean of the squares is the power. The tiny addition keeps the logarithm finite in
    /// silence.
    /// </summary>
    private static double Level(float[] samples) => Spectrum.Decibels(samples.Average(sample => (double)sample * sample) + 1e-12);

    /// <summary>How alike both ears' sounds are; at 1 they are the same.</summary>
    private static double Alike((float[] Left, float[] Right) heard) =>
        heard.Left.Zip(heard.Right, (a, b) => (double)a * b).Sum() / Math.Sqrt(heard.Left.Sum(a => (double)a * a) * heard.Right.Sum(b => (double)b * b));
}
