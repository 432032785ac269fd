using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Props;

/// <summary>Keeps looking at the camera.</summary>
public class LookAtPlayerMesh : Component
{
    /// <summary>How quickly it turns: after a second divided by this, a third of the way is left.</summary>
    public float RotationSpeed { get; set; } = 5;

    protected override void OnFrame() => Face();

    protected void Face()
    {
        if (Tarvo_Camera.Instance is not { } viewer) return;
        var toViewer = viewer.Transform.Position - Transform.Position;
        if (toViewer != Vector3.Zero) Turn(Maths.LookRotation(toViewer), RotationSpeed);
    }

    protected void Turn(Quaternion goal, float speed)
    {
        if (Transform.Rotation != goal) Transform.Rotation = Quaternion.Slerp(Transform.Rotation, goal, Math.Min(speed * Clock.FrameTime, 1));
    }
}

/// <summary>Looks at the camera while the player's car is in its zone, and turns back afterwards.</summary>
public sealed class LookAtPlayerInZoneSmoothReturn : LookAtPlayerMesh
{
    private readonly List<Collider> touching = [];
    private Quaternion initialRotation;

    public float ReturnSpeed { get; set; } = 2;

    protected override void OnStart() => initialRotation = Transform.Rotation;

    protected override void OnFrame()
    {
        if (touching.Count > 0) Face();
        else Turn(initialRotation, ReturnSpeed);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.IsLocalPlayerCar(other)) touching.Add(other);
    }

    protected override void OnTriggerExit(Collider other) => touching.Remove(other);
}
