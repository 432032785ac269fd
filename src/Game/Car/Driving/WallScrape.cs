using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>A car that slides along a wall throws sparks all the way, and leaves a scuff there. The physics engine reports only the first touch.</summary>
internal sealed class WallScrape : Component
{
    // Metres per second.
    private const float Slow = 4;
    /// <summary>Metres between wall and flank that still count as touching.</summary>
    private const float Reach = 0.3f;
    private const float SparksEachMetre = 5;
    private const float DoorHeight = 0.55f;

    private Tarvo_CarControllerV3 car = null!;
    private Vector3 away;
    /// <summary>Sparks that are still to fly.</summary>
    private float due;
    /// <summary>The section that ends the scuff; -1 before it begins.</summary>
    private int scuff = -1;

    /// <param name="normal">From the wall to the car.</param>
    public void Begin(Tarvo_CarControllerV3 owner, Vector3 normal) => (car, away, Enabled) = (owner, normal, true);

    protected override void OnFrame()
    {
        var (place, velocity) = (car.Transform, car.RigidBody.Velocity);
        var half = car.Outline.Extents;
        var flank = MathF.Abs(Vector3.Dot(place.Right, away)) * half.X + MathF.Abs(Vector3.Dot(place.Forward, away)) * half.Z;
        var speed = velocity.Length();
        if (speed < Slow || !PhysicsWorld.Ray(place.PointToWorld(new Vector3(0, DoorHeight, 0)), -away, flank + Reach, out var wall, without: car.RigidBody) || wall.Body is not null)
        {
            (Enabled, scuff) = (false, -1);
            return;
        }
        away = wall.Normal;
        for (due += speed * Clock.FrameTime * SparksEachMetre; due >= 1; due--) car.Spark(wall.Point - place.Forward * Draw.Float(0, half.Z), away, velocity);
        if (Store.Main.GetBool(SettingKeys.Skidmarks, true))
            scuff = Tarvo_Skidmarks.Instance.AddSkidMark(wall.Point, away, width: 0.18f, intensity: 0.6f, groundIndex: 0, scuff);
    }
}
