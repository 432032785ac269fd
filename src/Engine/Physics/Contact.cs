namespace Orvo.Engine.Physics;

/// <summary>Two colliders that began to touch, as one of them sees it.</summary>
/// <param name="Own">The receiver's collider.</param>
/// <param name="Other">The collider it touched.</param>
/// <param name="Point">The first point of contact in the world.</param>
/// <param name="Normal">Points from the other collider to the receiver.</param>
/// <param name="RelativeSpeed">How the other one came at the receiver just before they met, in the world's axes.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeSpeed);

/// <summary>What a ray or a moving shape met first.</summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Body? Body => Collider.Body;
}
