using Orvo.Engine.Audio;

namespace Orvo.Content.Sounds;

/// <summary>
/// Works out what an engine sounds like at steady revolutions: every firing sends a push of hot gas down a pipe
/// that sings at its own notes, through a silencer and into the open.
/// </summary>
internal sealed class EngineModel(EngineSpec spec)
{
    private const float SpeedInExhaust = 520;
    private const int Rate = SoundClip.Rate;

    /// <summary>Samples after which the pipes have settled.</summary>
    private const int WarmUp = 14000;

    /// <summary>
    /// One lap of so many working cycles, each of two turns of the crankshaft. Its end flows into its start.
    /// Load goes from 0, the throttle closed, to 1.
    /// </summary>
    public float[] Render(float revolutions, float load, int cycles)
    {
        var length = (int)MathF.Round(cycles * 120 / revolutions * Rate);
        var firings = Firings(cycles, length, load);
        var lap = new float[length];
        for (var pipe = 0; pipe < 2; pipe++)
            if (spec.Pipes.Contains(pipe)) AddExhaust(lap, firings, pipe, load);
        AddIntake(lap, firings, load);
        AddMechanics(lap, firings, revolutions, load);
        return lap;
    }

    private Firing[] Firings(int cycles, int length, float load)
    {
        var noise = new Noise(spec.Firing.Length * 31 + cycles);
        var cycle = (float)length / cycles;
        // With the throttle closed, little burns and no two firings are alike.
        var spread = spec.Roughness * Maths.Lerp(2.2f, 1, load);
        var strengths = spec.Firing.Select(_ => 1 + noise.Next() * spec.Roughness * 0.8f).ToArray();
        var firings = new Firing[cycles * spec.Firing.Length];
        for (var i = 0; i < firings.Length; i++)
        {
            var cylinder = i % spec.Firing.Length;
            var at = (i / spec.Firing.Length + spec.Firing[cylinder] / 720 + noise.Next() * spread * 0.006f) * cycle;
            firings[i] = new Firing(at, cylinder, strengths[cylinder] * (1 + noise.Next() * spread));
        }
        return firings;
    }

    private void AddExhaust(float[] lap, Firing[] firings, int pipe, float load)
    {
        // A push rises as the valve opens and falls as the cylinder empties; the piston then drives out the rest.
        var cycle = lap.Length / (float)firings.Length * spec.Firing.Length;
        var stroke = cycle / 4;
        var rise = 0.00016f * MathF.Cbrt(spec.Litres / 0.4f) * Rate;
        var fall = Math.Min(0.0016f * MathF.Cbrt(spec.Litres / 0.4f) * Rate, cycle / 12);
        var (burst, push) = (Maths.Lerp(0.32f, 1, load), Maths.Lerp(0.16f, 0.07f, load));
        var shape = Shape(stroke + fall * 5, i => burst * (1 - MathF.Exp(-i / rise)) * MathF.Exp(-i / fall) + (i < stroke ? push * MathF.Sin(MathF.PI * i / stroke) : 0));
        var gas = new float[lap.Length];
        foreach (var firing in firings)
            if (spec.Pipes[firing.Cylinder] == pipe) Lay(gas, firing.At, shape, firing.Strength);
        Centre(gas);

        var noise = new Noise(77 + pipe);
        var hiss = new float[lap.Length];
        for (var i = 0; i < hiss.Length; i++) hiss[i] = noise.Next();
        var roar = Maths.Lerp(0.1f, 0.34f, load) * (0.4f + spec.Exhaust.Rasp);

        var metres = spec.Exhaust.Length * (1 + pipe * spec.Exhaust.Difference);
        var delay = new float[Math.Max(8, (int)(2 * metres / SpeedInExhaust * Rate))];
        var header = new float[(int)(delay.Length * 0.23f)];
        var (place, headerPlace) = (0, 0);
        float echo = 0, headerEcho = 0, muffled = 0;
        Filter wool = new(), rasp = new(), mouth = new();
        var softness = 1 - MathF.Exp(-2 * MathF.PI * spec.Exhaust.Silencer * Maths.Lerp(0.4f, 1, load) / Rate);
        wool.Tune(spec.Exhaust.Silencer * Maths.Lerp(2, 6.5f, load), 0.6f);
        rasp.Tune(1100, 0.7f);
        // A narrow tail pipe cannot push the lowest notes into the air.
        mouth.Tune(48 / MathF.Cbrt(spec.Litres / 0.4f), 0.7f);
        var bite = spec.Exhaust.Rasp * Maths.Lerp(0.06f, 0.6f, load);

        // The end of a lap fills the pipes before its start is kept: what repeats at the input then repeats at the output.
        for (var i = -Math.Min(WarmUp, lap.Length); i < lap.Length; i++)
        {
            var at = i < 0 ? i + lap.Length : i;
            var flow = gas[at] + hiss[at] * roar * Math.Max(0, gas[at] + 0.08f);
            headerEcho += (header[headerPlace] - headerEcho) * 0.5f;
            flow -= headerEcho * spec.Exhaust.Ring * 0.55f;
            header[headerPlace] = flow;
            if (++headerPlace == header.Length) headerPlace = 0;

            // The open end sends the wave back upside down and keeps the treble.
            echo += (delay[place] - echo) * 0.32f;
            var pressure = flow - echo * spec.Exhaust.Ring;
            delay[place] = pressure;
            if (++place == delay.Length) place = 0;

            // Loud waves grow steep fronts on their way, which is what makes an open exhaust crackle.
            var steep = Wave.Saturate(pressure * 1.6f);
            muffled += (steep - muffled) * softness;
            var sound = wool.Low(muffled) + rasp.High(steep) * bite;
            sound = mouth.High(sound);
            if (i >= 0) lap[at] += sound;
        }
    }

    private void AddIntake(float[] lap, Firing[] firings, float load)
    {
        var level = spec.Intake.Level * Maths.Lerp(0.1f, 1, load);
        if (level <= 0) return;
        var cycle = lap.Length / (float)firings.Length * spec.Firing.Length;
        var air = new float[lap.Length];
        // Each cylinder draws in half a cycle after it fired.
        var breathIn = Shape(cycle / 4, i => MathF.Pow(MathF.Sin(MathF.PI * i / (cycle / 4)), 2));
        foreach (var firing in firings) Lay(air, firing.At + cycle * 0.5f, breathIn, firing.Strength);
        Centre(air);
        var noise = new Noise(123);
        var hiss = new float[lap.Length];
        for (var i = 0; i < hiss.Length; i++) hiss[i] = noise.Next() * (0.3f + Math.Max(0, air[i])) * spec.Intake.Hiss;
        Filter box = new(), trumpet = new(), breath = new();
        box.Tune(spec.Intake.Tone, 2.2f);
        trumpet.Tune(spec.Intake.Tone * 3.1f, 3);
        breath.Tune(2600, 0.7f);
        for (var i = -Math.Min(WarmUp, lap.Length); i < lap.Length; i++)
        {
            var at = i < 0 ? i + lap.Length : i;
            var sound = box.Band(air[at]) * 1.2f + trumpet.Band(air[at]) * 0.9f + breath.Band(hiss[at]) * 0.7f;
            if (i >= 0) lap[at] += sound * level;
        }
    }

    private void AddMechanics(float[] lap, Firing[] firings, float revolutions, float load)
    {
        var rattle = new float[lap.Length];
        var cycle = lap.Length / (float)firings.Length * spec.Firing.Length;
        var loudness = spec.Valves * MathF.Sqrt(revolutions / 3000) * Maths.Lerp(0.3f, 1, load);
        var noise = new Noise(9);
        var ticks = Enumerable.Range(0, 8).Select(_ => Shape(0.0035f * Rate, i => noise.Next() * MathF.Exp(-i / (0.0006f * Rate)))).ToArray();
        var knocks = Enumerable.Range(0, 8).Select(_ => Shape(0.006f * Rate, i => noise.Next() * MathF.Exp(-i / (0.0011f * Rate)))).ToArray();
        for (var i = 0; i < firings.Length; i++)
        {
            var firing = firings[i];
            Lay(rattle, firing.At + cycle * 0.31f, ticks[i * 3 % 8], loudness * 0.3f);
            Lay(rattle, firing.At + cycle * 0.58f, ticks[(i * 5 + 1) % 8], loudness * 0.22f);
            if (spec.Knock > 0) Lay(rattle, firing.At - cycle * 0.01f, knocks[i * 3 % 8], spec.Knock * firing.Strength * Maths.Lerp(0.2f, 1, load));
        }
        Filter body = new(), head = new();
        body.Tune(spec.Knock > 0 ? 1700 : 3300, 1.6f);
        head.Tune(6200, 1.2f);
        for (var i = -Math.Min(WarmUp, lap.Length); i < lap.Length; i++)
        {
            var at = i < 0 ? i + lap.Length : i;
            var sound = body.Band(rattle[at]) + head.Band(rattle[at]) * 0.5f;
            if (i >= 0) lap[at] += sound;
        }
    }

    private static float[] Shape(float length, Func<float, float> at)
    {
        var shape = new float[(int)length + 2];
        for (var i = 0; i < shape.Length - 1; i++) shape[i] = at(i);
        return shape;
    }

    /// <summary>Adds a shape to a lap at a place that may lie between two samples, around its end if need be.</summary>
    private static void Lay(float[] lap, float at, float[] shape, float strength)
    {
        var start = (int)MathF.Floor(at);
        var late = at - start;
        var place = (start % lap.Length + lap.Length) % lap.Length;
        var before = 0f;
        foreach (var value in shape)
        {
            lap[place] += strength * (value + (before - value) * late);
            before = value;
            if (++place == lap.Length) place = 0;
        }
    }

    private static void Centre(float[] lap)
    {
        var mean = lap.Average();
        for (var i = 0; i < lap.Length; i++) lap[i] -= mean;
    }

    private readonly record struct Firing(float At, int Cylinder, float Strength);
}
