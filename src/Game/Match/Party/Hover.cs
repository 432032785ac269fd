namespace Orvo.Game.Match.Party;

/// <summary>Hangs in the air, turns and rises and sinks a little: something to take.</summary>
public sealed class Hover : Component
{
    private const float DegreesPerSecond = 90, Rise = 0.12f, RisesPerSecond = 0.45f;

    public float Height { get; set; }

    /// <summary>The object does not turn, but always shows its front to the camera.</summary>
    public bool FacesCamera { get; set; }

    protected override void OnFrame()
    {
        var time = (float)(Clock.Time % 1000);
        if (!FacesCamera) Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitY, time * DegreesPerSecond);
        else if (Camera.Main is { } camera) Transform.Rotation = camera.Transform.Rotation;
        Transform.LocalPosition = new Vector3(0, Height + Rise * MathF.Sin(time * RisesPerSecond * MathF.Tau), 0);
    }
}
