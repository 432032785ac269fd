using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Pushes the player's car ahead until it has the pad's speed.</summary>
public sealed class BoostPad : Component
{
    /// <summary>Metres a second squared.</summary>
    private const float Push = 34;

    public string Audio { get; set; } = "SkillsTest/Boost";

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.IsLocalPlayerCar(other)) UIObject.instance?.PlayClip(Audio);
    }

    protected override void OnTriggerStay(Collider other)
    {
        if (CarTag.GetCarTagFromCollider(other) is not { LerpCar: { IsMine: true } car }) return;
        var (ahead, body) = (Transform.Forward, car.Rigidbody);
        var missing = Speed - Vector3.Dot(body.Velocity, ahead);
        if (missing > 0) body.Push(ahead * Math.Min(missing, Push * Clock.PhysicsStep), PushMode.SpeedChange);
    }
}
