namespace Orvo.Game.People.Bodies;

/// <summary>Eyes that blink and look about a little: nothing else makes a face look so alive.</summary>
public sealed class Glances : Component
{
    private const float BlinkTime = 0.17f, TurnTime = 0.05f;

    private float untilBlink = Between(1.6f, 5.5f), untilGlance, blink = 1;
    /// <summary>Where the eyes look and where they turn to, in degrees to the right and down.</summary>
    private Vector2 gaze, wanted;
    private Vector2 speed;

    public Transform[] Eyes { get; set; } = [];
    public Transform[] Lids { get; set; } = [];

    /// <summary>Degrees by which a lid turns down to shut its eye.</summary>
    public float LidTurn { get; set; }

    /// <summary>The eyes move only while this is in the picture.</summary>
    public MeshRenderer Face { get; set; } = null!;

    // Runs after the animation, which has no movements for the eyes.
    protected override void OnLateFrame()
    {
        if (!Face.IsSeen) return;
        if ((untilBlink -= Clock.FrameTime) <= 0) (untilBlink, blink) = (Between(1.6f, 5.5f), 0);
        if ((untilGlance -= Clock.FrameTime) <= 0) Glance();
        blink = Math.Min(1, blink + Clock.FrameTime / BlinkTime);
        gaze = new Vector2(Maths.SmoothDamp(gaze.X, wanted.X, ref speed.X, TurnTime), Maths.SmoothDamp(gaze.Y, wanted.Y, ref speed.Y, TurnTime));
        // The lids follow the eyes up and down.
        var shut = MathF.Sin(MathF.PI * blink) * LidTurn;
        foreach (var lid in Lids) lid.LocalRotation = Maths.FromAngles(Math.Max(shut, gaze.Y * 0.7f), 0, 0);
        foreach (var eye in Eyes) eye.LocalRotation = Maths.FromAngles(gaze.Y, gaze.X, 0);
    }

    // The eyes often look straight on; when they turn far, they blink.
    private void Glance()
    {
        untilGlance = Between(0.5f, 2.8f);
        wanted = Random.Shared.NextSingle() < 0.45f ? Vector2.Zero : new Vector2(Between(-13, 13), Between(-4, 6));
        if ((wanted - gaze).Length() > 14) untilBlink = 0;
    }

    private static float Between(float low, float high) => low + (high - low) * Random.Shared.NextSingle();
}
