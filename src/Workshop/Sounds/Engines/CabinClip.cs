using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Engines;

/// <summary>An engine as it is heard from the seat: the cabin hums along, and its walls send different echoes to each ear.</summary>
internal sealed class CabinClip(Func<SoundClip> engine) : SoundClip
{
    private const float HumHertz = 95;
    private const float Hum = 0.5f;
    private const float Direct = 0.72f;

    /// <summary>Echoes from the cabin's walls: after how many samples, and how loud. They differ for each ear.</summary>
    private static readonly (int Late, float Gain)[] LeftWalls = [(97, 0.42f), (211, -0.36f), (389, 0.27f)];
    private static readonly (int Late, float Gain)[] RightWalls = [(149, -0.42f), (271, 0.36f), (457, -0.27f)];

    public override float Length => float.PositiveInfinity;
    public override bool IsStereo => true;

    public override SoundReader Open(bool loop = false) => new Reader(engine().Open(loop));

    private sealed class Reader(SoundReader engine) : SoundReader
    {
        /// <summary>How many past samples are kept: enough for the latest echo.</summary>
        private const int Memory = 512;

        /// <summary>The engine's last samples, and behind them those that are being read.</summary>
        private float[] heard = new float[Memory + 256];
        private Filter hum;

        public override double Position { get => engine.Position; set => engine.Position = value; }
        public override ReadOnlySpan<SoundParameter> Inputs => engine.Inputs;

        public override void Steer(int input, float value) => engine.Steer(input, value);
        public override bool Skip(int frames, float speed) => engine.Skip(frames, speed);

        public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed)
        {
            if (heard.Length < Memory + left.Length) Array.Resize(ref heard, Memory + left.Length);
            var now = heard.AsSpan(Memory, left.Length);
            engine.Read(now, default, speed, endSpeed);
            hum.Tune(HumHertz, 1.5f);
            for (var i = 0; i < left.Length; i++) left[i] = right[i] = now[i] * Direct + hum.Band(now[i]) * Hum;
            foreach (var (late, gain) in LeftWalls) Echo(left, late, gain);
            foreach (var (late, gain) in RightWalls) Echo(right, late, gain);
            heard.AsSpan(left.Length, Memory).CopyTo(heard);
            return left.Length;
        }

        private void Echo(Span<float> ear, int late, float gain)
        {
            var before = heard.AsSpan(Memory - late, ear.Length);
            for (var i = 0; i < ear.Length; i++) ear[i] += before[i] * gain;
        }
    }
}
