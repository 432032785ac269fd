using Orvo.Engine.Physics;

namespace Orvo.Game.Vehicle;

// Which impacts count as collisions, and who hears of them.
public sealed partial class Tarvo_CarControllerV3
{
    /// <summary>The player's car hit something.</summary>
    public static event onTarvoPlayerCollision? OnTarvoPlayerCollision;

    /// <summary>The same for this car, right after it.</summary>
    public event onTarvoPlayerCollision? OnTarvoPlayerCollisionNonStatic;

    /// <summary>Metres per second.</summary>
    public float minimumCollisionForce = 5;

    protected override void OnContact(in Contact contact)
    {
        var other = contact.Other.Body?.Object ?? contact.Other.Object;
        if (other.Tag == "NoCrashSound" || Layers.NameOf(contact.Other.Object.Layer) == "Gears") return;
        if (contact.RelativeSpeed.Length() < minimumCollisionForce) return;
        if (OnTarvoPlayerCollision is null || Tarvo_SceneManager.Instance.activePlayerVehicle != this) return;
        OnTarvoPlayerCollision(this, contact);
        OnTarvoPlayerCollisionNonStatic?.Invoke(this, contact);
    }
}
