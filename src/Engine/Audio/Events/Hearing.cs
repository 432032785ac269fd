namespace Orvo.Engine.Audio;

/// <summary>What reaches the ears of a sound somewhere in the world.</summary>
/// <param name="Left">How loud the left ear hears it; 1 is the sound's own loudness.</param>
/// <param name="Speed">A factor for its pitch: above 1 while it comes nearer.</param>
/// <param name="LowPass">The highest frequency that is left, in hertz.</param>
internal readonly record struct Heard(float Left, float Right, float Speed, float LowPass)
{
    public static readonly Heard Everywhere = new(1, 1, 1, Mixer.OpenLowPass);
    public static readonly Heard Nothing = Everywhere with { Left = 0, Right = 0 };
}

/// <summary>The ears: where the listener is and which way they face.</summary>
internal readonly struct Hearing(Vector3 position, Quaternion rotation)
{
    private const float SpeedOfSound = 343;

    /// <summary>Metres a second. Nothing in the game moves faster, so a sound that seems to was put somewhere else.</summary>
    private const float Jump = 150;
    /// <summary>Seconds that a change of speed takes to be heard for the most part.</summary>
    private const float SpeedSmoothing = 0.06f;
    /// <summary>How much a sound from the side moves into the nearer ear: at 1 the other one would hear nothing.</summary>
    private const float HeadWidth = 0.85f;
    /// <summary>How much of the treble is lost from behind.</summary>
    private const float DullBehind = 0.45f;
    /// <summary>Over this many metres the air takes almost two thirds of the treble.</summary>
    private const float DullingWay = 220;

    private readonly Quaternion inverse = Quaternion.Inverse(rotation);

    /// <summary>How far away a sound was last, in metres, and how fast it moved away, in m/s.</summary>
    public struct Track
    {
        public float Distance;
        public float Speed;
        public bool IsKnown;
    }

    public Heard Listen(Vector3 source, float min, float max, float doppler, ref Track track, float seconds)
    {
        var way = Vector3.Transform(source - position, inverse);
        var distance = way.Length();
        if (!float.IsFinite(distance))
        {
            // Ears or sound are nowhere for now; where they have been says nothing about their speed when they are back.
            track = default;
            return Heard.Nothing;
        }
        var speed = SpeedAway(distance, ref track, seconds);
        var gain = Fade(distance, min, max);

        // Close by, a sound is all around; the nearer half of the head hears the rest better.
        var side = distance < 0.01f ? 0 : way.X / distance * HeadWidth * Math.Min(1, distance / Math.Max(min, 0.5f));
        var angle = (side + 1) * MathF.PI / 4;
        var ahead = distance < 0.01f ? 1 : way.Z / distance;
        var brightness = MathF.Exp(-distance / DullingWay) * (1 - DullBehind * Math.Max(0, -ahead) * Math.Min(1, distance / Math.Max(min, 0.5f)));
        // However fast a sound comes nearer, it gets at most 2.5 times as high.
        return new Heard(
            gain * MathF.Cos(angle) * MathF.Sqrt(2),
            gain * MathF.Sin(angle) * MathF.Sqrt(2),
            SpeedOfSound / Math.Max(SpeedOfSound * 0.4f, SpeedOfSound + speed * doppler),
            Mixer.OpenLowPass * brightness);
    }

    /// <summary>Full up to the near distance, then less and less, and nothing at the far one.</summary>
    public static float Fade(float distance, float min, float max)
    {
        if (distance <= min) return 1;
        if (distance >= max) return 0;
        var left = (max - distance) / (max - min);
        return left * left;
    }

    private static float SpeedAway(float distance, ref Track track, float seconds)
    {
        if (track.IsKnown && seconds > 0)
        {
            var speed = (distance - track.Distance) / seconds;
            track.Speed = MathF.Abs(speed) > Jump ? 0 : track.Speed + (speed - track.Speed) * (1 - MathF.Exp(-seconds / SpeedSmoothing));
        }
        track.Distance = distance;
        track.IsKnown = true;
        return track.Speed;
    }
}
