using Orvo.Engine.Physics;
using Orvo.Game.Match;

namespace Orvo.Game.World.Machines;

/// <summary>Travels along a way by the clock of the room. With a body it pushes and carries cars; without one it is only seen.</summary>
public sealed class MoveAlongPath : Component
{
    /// <summary>Metres: a longer step is the jump from the way's end to its beginning, and must not push cars that stand between.</summary>
    private const float Leap = 5;

    private Body? body;

    public SplinePath splinePath { get; set; } = null!;

    /// <summary>Laps a second.</summary>
    public float moveSpeed { get; set; } = 1;

    /// <summary>The part of a lap by which it is ahead of others on the same way.</summary>
    public float positionTimeOffset { get; set; }

    /// <summary>The place on the way at each share of the lap's time, for stops and slow stretches.</summary>
    public Curve? timeRemapCurve { get; set; }

    protected override void OnStart()
    {
        body = Object.Get<Body>();
        if (body is not null) body.Kinematic = true;
    }

    protected override void OnFrame()
    {
        if (body is not null) return;
        var (place, turn) = Now();
        Transform.SetPose(place, turn);
    }

    protected override void OnPhysicsStep()
    {
        if (body is null) return;
        var (place, turn) = Now();
        if (Vector3.Distance(body.Position, place) > Leap) body.Place(place, turn);
        else body.MoveTo(place, turn);
    }

    private (Vector3 Place, Quaternion Turn) Now()
    {
        var share = MapClock.Share(1 / moveSpeed);
        var time = (timeRemapCurve?.Evaluate(share) ?? share) + positionTimeOffset;
        return (splinePath.EvaluateByTime(time), Maths.LookRotation(splinePath.EvaluateDirectionByTime(time)));
    }
}
