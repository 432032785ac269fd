namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>A way of walking: feet that stay where they step, and a body that swings with them.</summary>
/// <param name="Speed">Metres a second.</param>
/// <param name="Length">Seconds of a double step.</param>
/// <param name="Stand">The share of a double step during which a foot is on the ground.</param>
/// <param name="Lift">How high a foot swings, in metres.</param>
/// <param name="Swing">How far the arms swing, as a share of their length.</param>
/// <param name="Bend">How much the elbows are bent.</param>
/// <param name="Lean">Degrees that the body leans forwards.</param>
/// <param name="Bounce">Metres that the body rises and falls.</param>
internal sealed record Gait(float Speed, float Length, float Stand, float Lift, float Swing, float Bend, float Lean, float Bounce)
{
    public static readonly Gait Walk = new(1.45f, 1.04f, 0.6f, 0.07f, 0.3f, 0.12f, 2, 0.018f);
    public static readonly Gait Run = new(3, 0.74f, 0.36f, 0.16f, 0.36f, 0.75f, 7, 0.035f);
    public static readonly Gait Sprint = new(6, 0.58f, 0.27f, 0.26f, 0.5f, 0.9f, 13, 0.04f);

    /// <summary>The body at a moment of the double step, from 0 to 1.</summary>
    public Pose At(float phase)
    {
        var pose = new Pose();
        var turn = phase * MathF.Tau;
        // The body is lowest just after each step, and highest over the standing foot.
        var rise = Bounce * MathF.Cos(2 * turn - 2.1f - (Stand < 0.5f ? 0.9f : 0));
        pose["hips"] = new Vector3(0.016f * MathF.Cos(turn - 0.9f), rise - 0.025f - Bounce * 1.2f, 0);
        pose["turn"] = new Vector3(Lean * 0.4f, -5 * MathF.Cos(turn), 2.5f * MathF.Cos(turn - 1.1f));
        pose["spine"] = new Vector3(Lean * 0.6f + 2, 10 * MathF.Cos(turn - 0.15f), -2.5f * MathF.Cos(turn - 1.1f));
        // The head follows a little late and stays level.
        pose["head"] = new Vector3(-Lean * 0.9f + 1.5f * MathF.Cos(2 * turn - 2.8f), -5 * MathF.Cos(turn - 0.35f), 0);
        foreach (var (side, shift) in new[] { ("right", 0f), ("left", 0.5f) })
        {
            var (foot, sole) = Foot(Maths.Repeat(phase + shift, 1));
            (pose[side + "Foot"], pose[side + "Sole"]) = (foot, sole);
            // Each arm swings with the leg of the other side.
            var swing = -MathF.Cos((phase + shift) * MathF.Tau - 0.25f);
            var bend = Bend * (0.8f + 0.25f * Math.Max(0, swing));
            pose[side + "Hand"] = new Vector3(0.15f - 0.1f * Math.Max(0, swing) * Bend, -0.95f + bend * 0.62f + 0.05f * swing * swing
                + Math.Max(0, swing) * Bend * 0.2f,
                0.04f + Swing * swing + bend * 0.34f);
            pose[side + "Elbow"] = new Vector3(0.45f, -0.35f, -1);
        }
        pose["fists"] = new Vector3(0.35f + 0.35f * Bend, 0.35f + 0.35f * Bend, 0);
        return pose;
    }

    /// <summary>Where a foot is, compared with standing at ease. At phase 0 it touches the ground.</summary>
    public (Vector3 Place, Vector3 Sole) Foot(float phase)
    {
        var stride = Speed * Length * Stand;
        const float Inwards = -0.055f;
        if (phase < Stand)
        {
            var t = phase / Stand;
            // Heel first, then the whole sole, then up on the toes.
            var heel = Stand > 0.5f ? -20 * Math.Max(0, 1 - t * 5) : 0;
            var toes = 42 * MathF.Pow(Math.Max(0, (t - 0.55f) / 0.45f), 1.6f);
            return (new Vector3(Inwards, 0, stride * (0.5f - t) + 0.02f), new Vector3(heel + toes, 3, 0));
        }
        var s = (phase - Stand) / (1 - Stand);
        // When the foot leaves and meets the ground, it moves as fast as the ground passes below, so that it does not slide.
        var speed = -stride * (1 - Stand) / Stand;
        var (from, to) = (-stride / 2, stride / 2);
        var (s2, s3) = (s * s, s * s * s);
        var z = (2 * s3 - 3 * s2 + 1) * from + (s3 - 2 * s2 + s) * speed + (3 * s2 - 2 * s3) * to + (s3 - s2) * speed;
        var up = Lift * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(s, 0.8f)), 1.5f);
        var sole = Maths.LerpFree(42, Stand > 0.5f ? -20 : 0, Maths.Smooth(s * 1.15f)) + (Stand < 0.5f ? 30 * MathF.Sin(MathF.PI * Math.Min(1, s * 1.4f)) : 0);
        return (new Vector3(Inwards, up, z + 0.02f), new Vector3(sole, 3, 0));
    }
}
