namespace Orvo.Game.World.Props;

/// <summary>Somebody who dances, and now and then thinks of another step.</summary>
public sealed class RandomAnimation : Component
{
    /// <summary>Beats a second.</summary>
    private const float Tempo = 124 / 60f;
    /// <summary>Seconds for which a step is danced at least.</summary>
    private const float Shortest = 1;

    /// <summary>For each step where a dancer is at a beat: how high, from 0 to 1, and how many degrees he leans and has turned.</summary>
    private static readonly Func<float, (float Up, float Lean, float Turn)>[] Steps =
    [
        static beat => (MathF.Abs(MathF.Sin(beat * MathF.PI)), 0, 0),
        static beat => (0.2f * MathF.Abs(MathF.Sin(beat * MathF.PI)), 14 * MathF.Sin(beat * MathF.PI), 0),
        static beat => (0.35f * MathF.Abs(MathF.Sin(beat * MathF.PI)), 5 * MathF.Sin(beat * MathF.Tau), 30 * MathF.Sin(beat * MathF.PI / 2)),
        static beat => (0.8f * MathF.Abs(MathF.Sin(beat * MathF.PI)), 0, Maths.Repeat(beat, 4) < 1 ? 360 * Maths.Smooth(Maths.Repeat(beat, 4)) : 0),
    ];

    private Vector3 foot;
    private Quaternion front;
    private MeshRenderer? drawn;
    /// <summary>Seconds by which he dances behind the music, so that not all move as one.</summary>
    private float late;
    private int variant;
    private float timer;

    /// <summary>How high the dancer jumps: 1 for the cats on the dance floor.</summary>
    public float Jump { get; set; } = 1;

    protected override void OnStart()
    {
        (foot, front, drawn) = (Transform.LocalPosition, Transform.LocalRotation, Object.Get<MeshRenderer>());
        (variant, late) = (Draw.Int(0, Steps.Length), Draw.Float(0, 0.12f));
    }

    protected override void OnFrame()
    {
        timer -= Clock.FrameTime;
        var beat = (float)((Clock.Time - late) * Tempo % 64);
        // A new step begins with a new bar.
        if (timer < 0 && beat % 4 < 0.1f) (variant, timer) = (Draw.Int(0, Steps.Length), Shortest);
        if (drawn is { IsSeen: false }) return;
        var (up, lean, turn) = Steps[variant](beat);
        Transform.SetLocalPose(foot + new Vector3(0, up * 0.22f * Jump, 0), front * Maths.FromAngles(0, turn, lean));
    }
}
