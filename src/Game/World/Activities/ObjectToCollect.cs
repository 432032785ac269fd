using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.World.Activities;

/// <summary>A star that turns over the road. The player's own car takes it by driving through it.</summary>
public sealed class ObjectToCollect : Component
{
    private const float Reach = 3.2f, Height = 1.5f, Size = 1.15f, SecondsToGrow = 0.6f;

    private bool isPickedUp;

    /// <summary>Sent when the player has taken the star.</summary>
    public event Action<ObjectToCollect>? Collected;

    public static ObjectToCollect Make(TRS place)
    {
        var thing = new SceneObject("Star");
        thing.Transform.SetPose(place.position, place.rotation);
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<MoveToTarget>();
        thing.Add<RayVFX>().SetSettings(Theme.Gold, RayVFX.Beacon);
        var star = PartyLooks.Show(thing, "Star", Height, 0).Transform;
        Tween.Run(SecondsToGrow, t => star.LocalScale = new Vector3(t * Size), star.Object.Get<MeshRenderer>()!).With(Ease.OutBack);
        return thing.Add<ObjectToCollect>();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (isPickedUp || !CarTag.IsLocalPlayerCar(other)) return;
        isPickedUp = true;
        UIObject.instance?.PlayClip(OrvoSettings.Instance.raisingGearPumpkins);
        CarTag.GetCarTagFromCollider(other)!.LerpCar.CarVFX?.EnableVFX<GetCoin>();
        Collected?.Invoke(this);
        Object.Get<MoveToTarget>()!.Vanish(other.Body?.Transform, Object.Destroy);
    }
}
