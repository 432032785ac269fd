using Orvo.Engine.Audio;
using Orvo.Workshop.Sounds;
using Orvo.Workshop.Sounds.Engines;

namespace Orvo.Tests.Benchmarks;

/// <summary>How much the cars' engines sound like real ones. The figures in the comments were measured on recordings of real engines.</summary>
internal sealed class EnginesBenchmark : Benchmark
{
    /// <summary>The speeds at which each engine is heard, in percent of the way from idling to its limit.</summary>
    private static readonly float[] Shares = [20, 35, 50, 65, 80];

    public override string Name => "engines";

    public override void Run(Action<string, double> print)
    {
        AllSounds.Register();
        var specs = DataFile.Read<Dictionary<string, EngineSpec>>("sounds/engines.json");
        var heard = specs.ToDictionary(car => car.Key, car => Shares.Select(share => Listen(car.Key, share)).ToArray());

        var likeness = specs.ToDictionary(car => car.Key,
            car => Shares.Zip(heard[car.Key], (share, sound) => CycleLikeness(sound, Cycle(car.Value, share))).Average());
        var halfOrders = specs.ToDictionary(car => car.Key,
            car => Shares.Zip(heard[car.Key], (share, sound) => HalfOrders(sound, Cycle(car.Value, share), car.Value.Firing.Length)).Average());
        foreach (var car in specs.Keys)
        {
            print($"{car}.cycle_likeness", likeness[car]);
            print($"{car}.half_orders.db", halfOrders[car]);
        }
        print("cycle_likeness", likeness.Values.Average()); // 0.41
        print("half_orders.db", halfOrders.Values.Average()); // 2
        print("fours_apart.db", Apart([.. specs.Where(car => car.Value.Firing.Length == 4).Select(car => heard[car.Key])])); // 9.2
    }

    /// <summary>Two seconds of a car's engine under full load.</summary>
    private static float[] Listen(string car, float share)
    {
        var reader = Assets.Load<SoundClip>("Sounds/Engines/" + car)!.Open();
        // The first input is the engine's speed, the second its load.
        reader.Steer(0, share);
        reader.Steer(1, 1);
        var samples = new float[SoundClip.Rate * 2];
        for (var i = 0; i < samples.Length; i += 256) reader.Read(samples.AsSpan(i, 256), default, 1, 1);
        return samples;
    }

    /// <summary>Samples that two turns of the crankshaft take.</summary>
    private static double Cycle(EngineSpec spec, float share) => 120 / Maths.Lerp(spec.Idle, spec.Limiter, share / 100) * SoundClip.Rate;

    /// <summary>How alike one cycle is to the next between 1 and 4 kHz; at 1 all cycles are copies, which sounds like a machine gun.</summary>
    private static double CycleLikeness(float[] samples, double cycle)
    {
        var bright = samples.ToArray();
        var filter = new Filter();
        filter.High(bright, 1000, 1000);
        filter = new Filter();
        filter.Low(bright, 4000, 4000);
        var likeness = new List<double>();
        // Pieces of 0.2 s are compared with what follows one cycle later, give or take 3 %; the best match counts.
        for (var start = 4800; start + 14400 < bright.Length; start += 9600)
        {
            var best = 0.0;
            for (var late = (int)(cycle * 0.97); late <= cycle * 1.03 + 1; late++)
                best = Math.Max(best, Likeness(bright.AsSpan(start, 9600), bright.AsSpan(start + late, 9600)));
            likeness.Add(best);
        }
        return likeness.Average();
    }

    private static double Likeness(ReadOnlySpan<float> one, ReadOnlySpan<float> other)
    {
        double both = 0, first = 1e-12, second = 1e-12;
        for (var i = 0; i < one.Length; i++)
        {
            both += one[i] * other[i];
            first += one[i] * one[i];
            second += other[i] * other[i];
        }
        return both / Math.Sqrt(first * second);
    }

    /// <summary>The notes that tell cylinders apart, against those that all of them share.</summary>
    private static double HalfOrders(float[] samples, double cycle, int cylinders)
    {
        var spectrum = new Spectrum(samples.AsSpan(4800, 24000));
        var order = SoundClip.Rate / cycle;
        double shared = 0, own = 0;
        for (var i = 1; i <= cylinders * 6; i++)
        {
            var power = spectrum.Between(order * (i - 0.3), order * (i + 0.3));
            if (i % cylinders == 0) shared += power;
            else own += power;
        }
        return Spectrum.Decibels(own / shared);
    }

    /// <summary>How much the engines' tone colours differ over their whole range, on average over all pairs.</summary>
    private static double Apart(IReadOnlyList<float[][]> engines)
    {
        var colours = engines.Select(engine => new Spectrum([.. engine.SelectMany(sound => sound)]).Thirds()).ToArray();
        var pairs = from a in colours from b in colours where a != b select a.Zip(b, (x, y) => Math.Abs(x - y)).Average();
        return pairs.Average();
    }
}
