using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Stunts;

/// <summary>Plays the sound of a flight when the player's car leaves a ramp fast enough.</summary>
public sealed class EpicJumpTrigger : Component
{
    /// <summary>Kilometres an hour from which the flight is heard.</summary>
    public float TargetSpeed { get; set; } = 40;

    /// <summary>Puts such a zone around the end of a ramp.</summary>
    public static void Put(Vector3 place, Quaternion turn)
    {
        var zone = new SceneObject("Epic jump");
        zone.Transform.SetPose(place, turn);
        zone.Add<BoxCollider>(static near => (near.Size, near.Center, near.IsTrigger) = (new Vector3(8, 5, 8), 2 * Vector3.UnitY, true));
        zone.Add<EpicJumpTrigger>();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.IsTrigger || !CarTag.IsLocalPlayerCar(other) || CarTag.GetCarTagFromCollider(other)?.LerpCar is not { } car) return;
        if (car.Controller.Speed < TargetSpeed || Vector3.Dot(car.Rigidbody.Velocity, Transform.Forward) <= 0) return;
        car.Object.GetOrAdd<JumpSound>().Begin();
    }
}
