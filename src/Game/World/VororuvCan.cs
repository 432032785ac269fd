using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.People;
using Orvo.Game.People.Fitting;

namespace Orvo.Game.World;

/// <summary>A hidden can, which each player can find once, by car or on foot.</summary>
public sealed class VororuvCan : Component
{
    /// <summary>Metres from which it is picked up.</summary>
    private const float Reach = 1.5f;

    private bool isPickedUp;

    /// <summary>Tells it from all other cans.</summary>
    public string Id { get; private set; } = "";

    /// <summary>Puts a can somewhere for the player to find, unless he has found it before.</summary>
    public static void Hide(string id, Vector3 place)
    {
        if (VororuvCansProgress.IsCollected(id)) return;
        var thing = new SceneObject("Can");
        thing.Transform.Position = place;
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<MoveToTarget>();
        thing.Add<VororuvCan>(can => can.Id = id);
        PartyLooks.Show(thing, "Can", 0.55f);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (isPickedUp || !CarTag.IsLocalPlayerCar(other) && other.Object.Get<LerpCharacter>() is not { IsLocal: true }) return;
        isPickedUp = true;
        UIObject.instance?.PlayClip(OrvoSettings.Instance.VororuvCansConfig.pickupClip);
        VororuvCansProgress.Collect(Id);
        Object.Get<MoveToTarget>()!.Vanish(other.Body?.Transform ?? other.Transform, Object.Destroy);
    }
}
