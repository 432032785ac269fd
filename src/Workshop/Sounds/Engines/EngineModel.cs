using Orvo.Engine.Audio;
using Orvo.Game.Base;

namespace Orvo.Workshop.Sounds.Engines;

/// <summary>
/// Works out what an engine sounds like at steady revolutions: every firing sends a push of hot gas down a pipe
/// that sings at its own notes, through a silencer and into the open.
/// </summary>
internal sealed class EngineModel(EngineSpec spec)
{
    /// <summary>Metres that sound travels in hot gas within a second.</summary>
    private const float SpeedInExhaust = 520;
    private const int Rate = SoundClip.Rate;

    /// <summary>Samples after which the sound in the pipes has become steady.</summary>
    private const int WarmUp = 9000;

    /// <summary>The noise of rushing gas. Both pipes and the intake begin at different places of it, so that they do not sound alike.</summary>
    private static readonly Lazy<float[]> Hiss = new(() => [.. Wave.Noise(4).Samples]);

    private readonly Cylinder[] cylinders = Build(spec);

    // The lap, a short loop, that is being made. The buffer is used again for every lap.
    private float[] lap = [];
    // The source for one of its parts, used again in the same way.
    private float[] source = [];
    private int length;

    /// <summary>
    /// Makes a lap of whole working cycles, each of two turns of the crankshaft; its end flows into its start.
    /// Load goes from 0, the throttle closed, to 1. The result is only valid until the next lap is made.
    /// </summary>
    public Span<float> Render(float revolutions, float load, int cycles)
    {
        length = cycles * (int)MathF.Round(120 / revolutions * Rate);
        if (lap.Length < length) (lap, source) = (new float[length * 2], new float[length * 2]);
        Array.Clear(lap);
        var firings = Firings(cycles, load);
        for (var pipe = 0; pipe < 2; pipe++)
            if (spec.Pipes.Contains(pipe)) AddExhaust(firings, pipe, load);
        AddIntake(firings, load);
        AddMechanics(firings, revolutions, load);
        return lap.AsSpan(0, length);
    }

    // Drawn once for all laps: otherwise the engine would change its character with its revolutions.
    private static Cylinder[] Build(EngineSpec spec)
    {
        var noise = new Noise(spec.Seed);
        return [.. spec.Firing.Select(_ => new Cylinder(1 + noise.Next() * spec.Unevenness, spec.Exhaust.Runner * (1 + noise.Next() * spec.Exhaust.Uneven)))];
    }

    private Firing[] Firings(int cycles, float load)
    {
        var noise = new Noise(cycles);
        var cycle = (float)length / cycles;
        // With the throttle closed, little fuel burns, so the firings differ more.
        var spread = spec.Roughness * Maths.Lerp(2.2f, 1, load);
        var firings = new Firing[cycles * spec.Firing.Length];
        for (var i = 0; i < firings.Length; i++)
        {
            var cylinder = i % spec.Firing.Length;
            var at = (i / spec.Firing.Length + spec.Firing[cylinder] / 720 + noise.Next() * spread * 0.02f) * cycle;
            firings[i] = new Firing(at, cylinder, cylinders[cylinder].Strength * (1 + noise.Next() * spread), cycle);
        }
        return firings;
    }

    private void AddExhaust(Firing[] firings, int pipe, float load)
    {
        var exhaust = spec.Exhaust;
        BlowGas(firings.Where(firing => spec.Pipes[firing.Cylinder] == pipe), load);
        var (gas, hiss) = (source, Hiss.Value);
        var roar = Maths.Lerp(0.1f, 0.34f, load) * exhaust.Roar;
        var flow = Maths.Lerp(0.02f, 0.08f, load);
        var metres = exhaust.Length * (1 + pipe * exhaust.Difference);
        var header = new Pipe(metres * 0.23f, exhaust.Ring * 0.55f, brightness: 0.5f);
        var tail = new Pipe(metres, exhaust.Ring, brightness: 0.32f);

        Filter wool = new(), rasp = new(), box = new(), mouth = new();
        var softness = 1 - MathF.Exp(-2 * MathF.PI * exhaust.Silencer * Maths.Lerp(0.3f, 1, load) / Rate);
        wool.Tune(exhaust.Silencer * Maths.Lerp(1.7f, 6.5f, load), 0.6f);
        rasp.Tune(1100);
        box.Tune(exhaust.Hum, 3);
        mouth.Tune(exhaust.Mouth);
        var bite = exhaust.Rasp * Maths.Lerp(0.06f, 0.6f, load);
        var muffled = 0f;
        AddSettled(at =>
        {
            var pressure = tail.Pass(header.Pass(gas[at] + hiss[at + pipe * 9000] * roar * (flow + Math.Max(0, gas[at] + 0.08f))));
            // Loud waves grow steep fronts on their way, which is what makes an open exhaust crackle.
            var steep = Wave.Saturate(pressure * 1.6f);
            muffled += (steep - muffled) * softness;
            return mouth.High(wool.Low(muffled) + box.Band(steep) * exhaust.HumLevel + rasp.High(steep) * bite);
        });
    }

    /// <summary>Fills the source with the gas that the cylinders blow into a pipe: a push as the valve opens, then what the piston drives out.</summary>
    private void BlowGas(IEnumerable<Firing> firings, float load)
    {
        var stroke = firings.First().Cycle / 4;
        var size = MathF.Cbrt(spec.Litres / 0.4f);
        var rise = 0.00016f * size * Rate;
        var fall = Math.Min(0.0016f * size * Rate, stroke / 3);
        var (burst, push) = (Maths.Lerp(0.32f, 1, load), Maths.Lerp(0.16f, 0.07f, load));
        var blow = Shape(stroke + fall * 5, i =>
            burst * (1 - MathF.Exp(-i / rise)) * MathF.Exp(-i / fall) + (i < stroke ? push * MathF.Sin(MathF.PI * i / stroke) : 0));
        var shapes = cylinders.Select(cylinder => ThroughRunner(blow, cylinder.Runner)).ToArray();
        Array.Clear(source);
        foreach (var firing in firings) Lay(firing.At, shapes[firing.Cylinder], firing.Strength);
        CentreSource();
    }

    /// <summary>Sends the gas of a cylinder through its own piece of pipe, which resonates, too. Each has a different length.</summary>
    private float[] ThroughRunner(float[] blow, float metres)
    {
        const int Echoes = 7;
        var pipe = new Pipe(metres, spec.Exhaust.RunnerRing, brightness: 0.6f);
        var shape = new float[blow.Length + Echoes * pipe.Length + 1];
        for (var i = 0; i < shape.Length - 1; i++)
            shape[i] = pipe.Pass(i < blow.Length ? blow[i] : 0) * Math.Min(1, (shape.Length - 1 - i) / (float)pipe.Length);
        return shape;
    }

    private void AddIntake(Firing[] firings, float load)
    {
        var level = spec.Intake.Level * Maths.Lerp(0.1f, 1, load);
        var stroke = firings[0].Cycle / 4;
        var breathIn = Shape(stroke, i => MathF.Sin(MathF.PI * i / stroke));
        Array.Clear(source);
        // Each cylinder draws in half a cycle after it fired.
        foreach (var firing in firings) Lay(firing.At + stroke * 2, breathIn, firing.Strength);
        CentreSource();
        var (air, hiss) = (source, Hiss.Value);
        Filter box = new(), trumpet = new(), breath = new();
        box.Tune(spec.Intake.Tone, 2.2f);
        trumpet.Tune(spec.Intake.Tone * 3.1f, 3);
        breath.Tune(2600);
        AddSettled(at => level * (
            box.Band(air[at]) * 1.2f
            + trumpet.Band(air[at]) * 0.9f
            + breath.Band(hiss[at + 20000] * (0.3f + Math.Max(0, air[at])) * spec.Intake.Hiss) * 0.7f));
    }

    private void AddMechanics(Firing[] firings, float revolutions, float load)
    {
        const int Different = 8;
        var noise = new Noise(9);
        var ticks = Enumerable.Range(0, Different).Select(_ => Shape(0.0035f * Rate, i => noise.Next() * MathF.Exp(-i / (0.0006f * Rate)))).ToArray();
        var knocks = Enumerable.Range(0, Different).Select(_ => Shape(0.006f * Rate, i => noise.Next() * MathF.Exp(-i / (0.0011f * Rate)))).ToArray();
        var valves = spec.Valves * MathF.Sqrt(revolutions / 3000) * Maths.Lerp(0.3f, 1, load);
        Array.Clear(source);
        for (var i = 0; i < firings.Length; i++)
        {
            var firing = firings[i];
            Lay(firing.At + firing.Cycle * 0.31f, ticks[i * 3 % Different], valves * 0.3f);
            Lay(firing.At + firing.Cycle * 0.58f, ticks[(i * 5 + 1) % Different], valves * 0.22f);
            if (spec.Knock > 0) Lay(firing.At, knocks[i * 3 % Different], spec.Knock * firing.Strength * Maths.Lerp(0.2f, 1, load));
        }
        Filter block = new(), head = new();
        block.Tune(spec.Knock > 0 ? 1700 : 3300, 1.6f);
        head.Tune(6200, 1.2f);
        AddSettled(at => block.Band(source[at]) + head.Band(source[at]) * 0.5f);
    }

    /// <summary>
    /// Adds a sound that depends on the samples before it. It runs for a while first: once it is steady, it repeats as its source does.
    /// </summary>
    private void AddSettled(Func<int, float> sound)
    {
        for (var i = Math.Max(0, length - WarmUp); i < length; i++) sound(i);
        for (var i = 0; i < length; i++) lap[i] += sound(i);
    }

    private static float[] Shape(float length, Func<float, float> at)
    {
        var shape = new float[(int)length + 2];
        for (var i = 0; i < shape.Length - 1; i++) shape[i] = at(i);
        return shape;
    }

    /// <summary>Adds a shape to the source. The place may lie between two samples, and the shape may go on from the lap's end to its start.</summary>
    private void Lay(float at, float[] shape, float strength)
    {
        var start = (int)MathF.Floor(at);
        var late = at - start;
        var place = (start % length + length) % length;
        var before = 0f;
        foreach (var value in shape)
        {
            source[place] += strength * (value + (before - value) * late);
            before = value;
            if (++place == length) place = 0;
        }
    }

    private void CentreSource()
    {
        var samples = source.AsSpan(0, length);
        var sum = 0.0;
        foreach (var sample in samples) sum += sample;
        var mean = (float)(sum / length);
        foreach (ref var sample in samples) sample -= mean;
    }

    /// <summary>One firing: when, in samples, in which cylinder, how strongly, and how long the whole cycle is.</summary>
    private readonly record struct Firing(float At, int Cylinder, float Strength, float Cycle);

    /// <summary>How cylinders differ: how strongly each fires, and the length of its own piece of pipe in metres.</summary>
    private readonly record struct Cylinder(float Strength, float Runner);

    /// <summary>A pipe whose open end reflects the waves upside down, high notes less than the rest.</summary>
    private sealed class Pipe(float metres, float ring, float brightness)
    {
        private readonly float[] waves = new float[Math.Max(8, (int)(2 * metres / SpeedInExhaust * Rate))];
        private int place;
        private float echo;

        public int Length => waves.Length;

        public float Pass(float flow)
        {
            echo += (waves[place] - echo) * brightness;
            var pressure = flow - echo * ring;
            waves[place] = pressure;
            if (++place == waves.Length) place = 0;
            return pressure;
        }
    }
}
