using Orvo.Engine.Physics;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>A part of a course that moves by itself. It goes by the time of the match, so everybody meets it in the same place.</summary>
public sealed class CourseRide : Component
{
    /// <summary>A part that has to go more metres in one step is put there, or it would catapult whatever is in its way.</summary>
    private const float Leap = 5;

    private Body body = null!;

    /// <summary>Where it is at a time in seconds.</summary>
    public Func<double, (Vector3 Place, Quaternion Turn)> Way { get; set; } = null!;
    public double Time { get; private set; }

    protected override void OnWake()
    {
        body = Object.Get<Body>()!;
        var (place, turn) = Way(0);
        Transform.SetPose(place, turn);
    }

    protected override void OnPhysicsStep()
    {
        // The match's clock is corrected now and then. A ferry that followed it at once would jump, and throw off its car.
        var mode = GameManager.Instance?.currentGameMode;
        Time = mode is { gameTime: 0 } ? 0 : MapClock.Lead(Time, mode?.gameTime);
        var (place, turn) = Way(Time);
        if (Vector3.Distance(body.Position, place) > Leap) body.Place(place, turn);
        else body.MoveTo(place, turn);
    }
}
