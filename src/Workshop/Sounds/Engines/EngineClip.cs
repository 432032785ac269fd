using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Engines;

/// <summary>
/// A running engine. Short loops ("laps") are made once, at several revolutions and with the throttle open and closed. While it plays, the engine fades
/// from one lap to the next and keeps its place in the cycle, so that it glides from any speed to any other.
/// </summary>
internal sealed class EngineClip : SoundClip
{
    /// <summary>By what the revolutions are multiplied from one lap to the next, at most, and about how long a lap is.</summary>
    private const float StepBetweenLaps = 1.22f;
    private const float LapSeconds = 0.85f;

    private readonly EngineSpec spec;
    private readonly Lap[] laps;

    /// <summary>From one lap to the next, the logarithm of the revolutions grows by this much.</summary>
    private readonly float step;

    public EngineClip(EngineSpec spec)
    {
        this.spec = spec;
        var range = MathF.Log(spec.Limiter / spec.Idle);
        var count = (int)MathF.Ceiling(range / MathF.Log(StepBetweenLaps)) + 1;
        step = range / (count - 1);
        var model = new EngineModel(spec);
        Orders? orders = null;
        laps = new Lap[count];
        for (var i = 0; i < count; i++)
        {
            var revolutions = spec.Idle * MathF.Exp(step * i);
            // The numbers of cycles are powers of two, so that all laps stay in step with each other.
            var cycles = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)MathF.Ceiling(LapSeconds * revolutions / 120 * 0.75f));
            laps[i] = new Lap(cycles, Render(load: 0), Render(load: 1));

            float[] Render(float load)
            {
                var lap = model.Render(revolutions, load, cycles);
                // The slowest lap has the most notes, so the notes of the others are aligned with it.
                if (orders is null) orders = new Orders(lap, cycles);
                else orders.Lead(lap, cycles);
                return Guard(lap);
            }
        }
        SetLoudness();
    }

    public override float Length => float.PositiveInfinity;
    public override bool IsStereo => false;

    public override SoundReader Open(bool loop = false) => Open(Draw.Int(1, 10000));

    /// <param name="number">The engine's number: different numbers run slightly differently, equal ones alike.</param>
    public SoundReader Open(int number) => new Reader(this, number);

    // Adds a sample before the lap and two behind it: the reader mixes neighbouring samples, and so need not ask where the lap ends.
    private static float[] Guard(ReadOnlySpan<float> lap) => [lap[^1], .. lap, lap[0], lap[1]];

    // Makes engines louder with their revolutions, but evenly, even where their pipes resonate.
    private void SetLoudness()
    {
        for (var i = 0; i < laps.Length; i++)
        {
            var at = i / (laps.Length - 1f);
            Scale(laps[i].Pulling, Maths.Lerp(-28, -17, at) + spec.Decibels);
            Scale(laps[i].Coasting, Maths.Lerp(-29.5f, -23.5f, at) + spec.Decibels);
        }

        static void Scale(float[] lap, float decibels)
        {
            // Measures the loudness without the lowest notes, which the ear and small loudspeakers hardly notice.
            var ear = new Filter();
            ear.Tune(110, 0.5f);
            var power = 0.0;
            foreach (var sample in lap)
            {
                var heard = ear.High(sample);
                power += heard * heard;
            }
            var gain = Loudness.ToGain(decibels) / (float)Math.Sqrt(power / lap.Length + 1e-12);
            for (var i = 0; i < lap.Length; i++) lap[i] *= gain;
        }
    }

    private readonly record struct Lap(int Cycles, float[] Coasting, float[] Pulling);

    private sealed class Reader : SoundReader
    {
        /// <summary>Seconds in which the revolutions and the load follow what the game asks for.</summary>
        private const float Inertia = 0.02f;
        private const float ThrottleTime = 0.045f;

        /// <summary>The turbo that a detail card adds to an engine without one.</summary>
        private static readonly TurboSpec Fitted = new() { Whistle = 6600, Level = 0.03f };
        private static readonly SoundParameter[] Names = [SoundParameter.Named("RPM"), SoundParameter.Named("Load"), SoundParameter.Named("Exhaust"),
            SoundParameter.Named("Turbo")];

        private readonly EngineClip engine;
        private readonly EngineSpec spec;
        /// <summary>What the game asks for, 0 to 1: revolutions between idling and the limiter, and how far the throttle is open.</summary>
        private float wantedShare, wantedLoad;
        /// <summary>What detail cards have changed, 0 to 1: how much freer the exhaust is, and how much stronger the turbo.</summary>
        private float exhaust, turboCard;
        /// <summary>"followed" is eased once towards what the game asks for, and "revolutions" once more towards "followed".</summary>
        private float followed, revolutions, load, boost;
        /// <summary>How many working cycles the engine has done, and where the turbo's whistle is in its swing, 0 to 1.</summary>
        private double cycle, whistle;
        /// <summary>Seconds since the ignition last began to burn at the limiter.</summary>
        private float limiterTime;
        private Noise unrest;

        /// <summary>How far the revolutions stray at the moment, as a share, and how strong the engine is.</summary>
        private float drift;
        private float strength = 1;
        private Filter breath, rasp;

        /// <summary>Whether the engine has sounded yet: the game's first values are taken over at once, later ones eased.</summary>
        private bool begun;

        public Reader(EngineClip engine, int number)
        {
            (unrest, cycle) = (new Noise(number), number * 0.618 % 64);
            this.engine = engine;
            spec = engine.spec;
            followed = revolutions = spec.Idle;
        }

        // A running engine has no beginning to go back to.
        public override double Position { get => cycle; set { } }
        public override ReadOnlySpan<SoundParameter> Inputs => Names;

        public override void Steer(int input, float value)
        {
            // The inputs have the order of their names above.
            if (input == 0) wantedShare = Math.Clamp(value / 100, 0, 1);
            else if (input == 1) wantedLoad = Math.Clamp(value, 0, 1);
            else if (input == 2) exhaust = Math.Clamp(value, 0, 1);
            else turboCard = Math.Clamp(value, 0, 1);
        }

        public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed)
        {
            var seconds = (float)left.Length / Rate;
            var (fromTurns, fromLoad, fromBoost, fromStrength) = (revolutions, load, boost, strength);
            Follow(seconds);
            if (!begun)
            {
                begun = true;
                (fromTurns, fromLoad, fromBoost) = (revolutions, load, boost);
            }

            left.Clear();
            // Cycles within one sample; each takes two turns of the crankshaft.
            var firstPace = fromTurns * speed / 120 / Rate;
            var lastPace = revolutions * endSpeed / 120 / Rate;
            var (firstPlace, lastPlace) = (Place(fromTurns), Place(revolutions));
            for (var i = 0; i < engine.laps.Length; i++)
            {
                var from = Math.Max(0, 1 - MathF.Abs(firstPlace - i)) * fromStrength;
                var to = Math.Max(0, 1 - MathF.Abs(lastPlace - i)) * strength;
                if (from == 0 && to == 0) continue;
                var lap = engine.laps[i];
                if (fromLoad < 0.999f || load < 0.999f) Add(left, lap.Coasting, lap.Cycles, firstPace, lastPace, from * (1 - fromLoad), to * (1 - load));
                if (fromLoad > 0.001f || load > 0.001f) Add(left, lap.Pulling, lap.Cycles, firstPace, lastPace, from * fromLoad, to * load);
            }
            // Every lap's number of cycles divides 65536, so that none jumps when the count starts anew.
            cycle = (cycle + (firstPace + lastPace) / 2 * left.Length) % 65536;
            if (exhaust > 0.01f) Roar(left);
            if (Turbo is { } turbo && Math.Max(fromBoost, boost) > 0.02f) Whistle(left, turbo, fromBoost, speed);
            return left.Length;
        }

        public override bool Skip(int frames, float speed)
        {
            Follow((float)frames / Rate);
            begun = true;
            return true;
        }

        /// <summary>The turbo that the engine was built with, or one that a detail card has added.</summary>
        private TurboSpec? Turbo => spec.Turbo ?? (turboCard > 0.05f ? Fitted : null);

        // Where revolutions lie among the laps: 1.5 is halfway between the second and the third.
        private float Place(float turns) => Math.Clamp(MathF.Log(turns / spec.Idle) / engine.step, 0, engine.laps.Length - 1);

        // Follows the values that the game sets some sixty times a second. Easing them twice makes a smooth line.
        private void Follow(float seconds)
        {
            // No engine turns quite evenly, least of all when it idles.
            drift += (unrest.Next() * spec.Roughness * 0.5f * (1 - 0.8f * wantedShare) - drift) * (1 - MathF.Exp(-seconds / 0.25f));
            // The strength varies, too, by about a decibel.
            strength += (1 + unrest.Next() * spec.Unrest - strength) * (1 - MathF.Exp(-seconds / 0.15f));
            var wanted = Maths.Lerp(spec.Idle, spec.Limiter, wantedShare) * (1 + drift);
            if (!begun) (followed, revolutions, load) = (wanted, wanted, wantedLoad);
            var ease = 1 - MathF.Exp(-seconds / Inertia);
            followed += (wanted - followed) * ease;
            revolutions += (followed - revolutions) * ease;
            load += ((IsCut(seconds) ? 0.1f : wantedLoad) - load) * (1 - MathF.Exp(-seconds / ThrottleTime));
            if (Turbo is not { } turbo) return;
            var push = wantedLoad * MathF.Sqrt(Math.Clamp((revolutions - spec.Idle) / (spec.Limiter - spec.Idle) * 1.6f, 0, 1));
            boost += (push - boost) * (1 - MathF.Exp(-seconds / (push > boost ? turbo.Lag : turbo.Lag * 0.35f)));
        }

        // At the limiter the ignition cuts out again and again.
        private bool IsCut(float seconds)
        {
            if (wantedShare < 0.995f || wantedLoad < 0.5f)
            {
                limiterTime = 0;
                return false;
            }
            limiterTime = (limiterTime + seconds) % 0.085f;
            return limiterTime > 0.045f;
        }

        private void Add(Span<float> to, float[] lap, int cycles, float pace, float endPace, float gain, float endGain)
        {
            var length = lap.Length - 3;
            var at = cycle % cycles / cycles * length;
            var step = pace / cycles * (double)length;
            var change = (endPace - pace) / cycles * (double)length / to.Length;
            var gainStep = (endGain - gain) / to.Length;
            for (var i = 0; i < to.Length; i++)
            {
                if (at >= length) at -= length;
                var index = (int)at;
                var t = (float)(at - index);
                // A smooth curve through the neighbouring samples gives the value between b and c.
                float a = lap[index], b = lap[index + 1], c = lap[index + 2], d = lap[index + 3];
                var slope = (c - a) * 0.5f;
                var bend = a - 2.5f * b + 2 * c - 0.5f * d;
                var twist = (d - a) * 0.5f + (b - c) * 1.5f;
                to[i] += (((twist * t + bend) * t + slope) * t + b) * gain;
                at += step;
                step += change;
                gain += gainStep;
            }
        }

        /// <summary>A freer exhaust lets through what the silencer holds back: steep waves that sound raspy.</summary>
        private void Roar(Span<float> to)
        {
            const float Steepness = 5;
            rasp.Tune(1500);
            foreach (ref var sample in to)
            {
                var steep = Wave.Saturate(sample * Steepness);
                sample += exhaust * (steep * 0.05f + rasp.High(steep) * 0.3f);
            }
        }

        // The turbo: air that rushes over the blades, and a little of their whistle.
        private void Whistle(Span<float> to, TurboSpec turbo, float from, float speed)
        {
            const float Narrow = 9;
            const float Rush = 5.5f;
            var level = turbo.Level * (1 + turboCard);
            breath.Tune(turbo.Whistle * (0.25f + 0.75f * boost) * speed, Narrow);
            for (var i = 0; i < to.Length; i++)
            {
                var now = from + (boost - from) * i / to.Length;
                whistle += turbo.Whistle * (0.25f + 0.75f * now) * speed / Rate;
                if (whistle >= 1) whistle -= 1;
                // A parabola is close enough to a sine for a whistle.
                var x = (float)whistle * 2 - 1;
                var tone = 4 * x * (1 - MathF.Abs(x));
                to[i] += (breath.Band(unrest.Next()) * Rush * 0.5f + tone * 0.12f) * now * now * level;
            }
        }
    }
}
