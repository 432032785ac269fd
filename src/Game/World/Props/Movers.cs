namespace Orvo.Game.World.Props;

/// <summary>Turns steadily about its own axes, as a sign on its mast.</summary>
public sealed class Spinner : Component
{
    private MeshRenderer? drawn;

    /// <summary>Degrees a second.</summary>
    public Vector3 Speed { get; set; }

    protected override void OnStart() => drawn = Object.Get<MeshRenderer>();

    protected override void OnFrame()
    {
        if (drawn is not { IsSeen: false }) Transform.LocalRotation *= Maths.FromAngles(Speed * Clock.FrameTime);
    }
}

/// <summary>Lets a thing pass by in the distance, again and again.</summary>
public sealed class SimpleBackgroundMover : Component
{
    private Vector3 startPosition, targetPosition;
    private float timer;

    /// <summary>From the start to the end, in metres along the world's axes.</summary>
    public Vector3 Way { get; set; }

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; } = 2;
    public bool Repeat { get; set; } = true;

    /// <summary>Seconds for which it stands at the start before it moves again.</summary>
    public float RepeatDelay { get; set; } = 2;

    protected override void OnStart() => (startPosition, targetPosition) = (Transform.Position, Transform.Position + Way);

    protected override void OnFrame()
    {
        if ((timer -= Clock.FrameTime) > 0) return;
        Transform.Position = Maths.MoveTowards(Transform.Position, targetPosition, Speed * Clock.FrameTime);
        if (Transform.Position != targetPosition) return;
        if (!Repeat)
        {
            Enabled = false;
            return;
        }
        (Transform.Position, timer) = (startPosition, RepeatDelay);
    }
}
