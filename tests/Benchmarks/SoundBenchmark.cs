/*
 * Times the loading of all sound banks, then plays batches of looping voices through a fresh mixer
 * and reports how much of one core that takes. Run registers the sounds and waits for the banks
 * before it opens any clip. Measure fills the mixer, warms it up and only then starts its
 * stopwatch. Clips is lazy, so its assets are fetched while Measure adds the voices, outside the
 * measured time.
 */
using System.Diagnostics;
using Orvo.Engine.Audio;
using Orvo.Workshop.Sounds;

namespace Orvo.Tests.Benchmarks;

/// <summary>How long the banks take to load, and how much of a processor the mixer needs.</summary>
internal sealed class SoundBenchmark : Benchmark
{
    private const int Voices = 64;
    private const float Seconds = 20;

    public override string Name => "sound";

    public override void Run(Action<string, double> print)
    {
        var watch = Stopwatch.StartNew();
        AllSounds.Register();
        Task.WaitAll(Sound.Banks.Values.Select(bank => bank.Load()));
        print("banks.ms", watch.Elapsed.TotalMilliseconds);

        print("64voices.core_percent", Measure(Clips(), filtered: true));
        print("16engines.core_percent", Measure(Enumerable.Repeat(Assets.Load<SoundClip>("Sounds/Engines/VESSARI_NOTTURNA")!, 16), filtered: true));
        print("music.core_percent", Measure([Assets.Load<SoundClip>("Sounds/Music/Garage")!], filtered: false));
    }

    private static IEnumerable<SoundClip> Clips()
    {
        string[] loops = ["Tyres/Squeal", "Tyres/RollGravel", "Cars/Wind", "Cars/Nitro"];
        return Enumerable.Range(0, Voices).Select(i => Assets.Load<SoundClip>("Sounds/" + loops[i % loops.Length])!);
    }

    /// <summary>The percentage of one processor core that these sounds need, each bent in pitch.</summary>
    /// <param name="filtered">Whether they also go through both filters.</param>
    private static double Measure(IEnumerable<SoundClip> clips, bool filtered)
    {
        var mixer = new Mixer(new MixerPlan());
        // A fixed seed gives the same speeds and filter settings in each run, so results can be
        // compared.
        var random = new Random(1);
        foreach (var clip in clips)
        {
            var voice = new Voice(clip.Open(loop: true), clip.IsStereo, mixer.Bus("bus:/")!)
            {
                Left = 0.1f,
                Right = 0.1f,
                Speed = 0.8f + random.NextSingle() * 0.4f
            };
            if (filtered) (voice.LowPass, voice.HighPass) = (2000 + random.NextSingle() * 4000, 60 + random.NextSingle() * 100);
            for (var input = 0; input < voice.Reader.Inputs.Length; input++) voice.Reader.Steer(input, 0.5f);
            mixer.Play(voice);
        }
        // Two floats make one frame, so each call of the mixer renders 480 frames.
        var buffer = new float[960];
        // Two seconds are rendered untimed, so that the costs of the first calls stay out of the
        // result.
        Render(2);
        var watch = Stopwatch.StartNew();
        Render(Seconds);
        // One second of work for 20 seconds of sound gives 5 percent.
        return watch.Elapsed.TotalSeconds / Seconds * 100;

        void Render(float seconds)
        {
            for (var frame = 0; frame < seconds * SoundClip.Rate; frame += buffer.Length / 2) mixer.Render(buffer);
        }
    }
}
