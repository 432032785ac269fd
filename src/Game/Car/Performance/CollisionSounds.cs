using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Performance;

internal static class CarColliders
{
    /// <summary>The car that the collider belongs to.</summary>
    public static Tarvo_CarControllerV3? Car(this Collider collider) => collider.Body?.Object.Get<Tarvo_CarControllerV3>();
}

/// <summary>Plays a sound event whenever a car touches the object, however gently.</summary>
public class CollisionSounds : Component
{
    public string EventReference { get; set; } = "";

    protected override void OnContact(in Contact contact)
    {
        if (contact.Other.Car() is not null) Sound.Play(EventReference, Transform.Position);
    }
}
