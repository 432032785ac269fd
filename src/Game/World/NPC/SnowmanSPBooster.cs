using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.NPC;

/// <summary>The present that a snowman was hiding. It flies out in an arc and lies where it falls, until somebody drives through it.</summary>
public sealed class SnowmanSPBooster : Component
{
    /// <summary>Metres that the present flies.</summary>
    private const float Away = 5;
    /// <summary>The least and the greatest height of its arc, in metres.</summary>
    private const float Lowest = 5, Highest = 7;
    /// <summary>Seconds until the present can be taken, and until it has its full size.</summary>
    private const float SecondsToReady = 1, SecondsToGrow = 1;
    /// <summary>Metres at which a car takes it.</summary>
    private const float Reach = 1.6f;

    private MoveToTarget move = null!;
    private Action<LerpCar, int>? _onLocalPlayerPickupBooster;
    private int _index;
    private double readyAt;

    internal static SnowmanSPBooster Drop(Vector3 from, int index, Action<LerpCar, int> pickup)
    {
        var thing = new SceneObject("Present");
        thing.Transform.Position = from;
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY * 0.6f));
        var present = thing.Add<SnowmanSPBooster>();
        (present._index, present._onLocalPlayerPickupBooster, present.readyAt) = (index, pickup, Clock.Time + SecondsToReady);
        present.move = thing.Add<MoveToTarget>();
        var shape = PartyLooks.Show(thing, "Present", 0.6f).Object;
        present.move.Throw(from, Landing(from), Draw.Float(Lowest, Highest));
        Tween.Run(SecondsToGrow, t => shape.Transform.LocalScale = new Vector3(t), present);
        return present;
    }

    public void Vanish() => Object.Destroy();

    protected override void OnTriggerEnter(Collider other) => Touch(other);
    protected override void OnTriggerStay(Collider other) => Touch(other);

    /// <summary>The place on the ground where the present lands.</summary>
    private static Vector3 Landing(Vector3 from)
    {
        var to = from + Vector3.UnitZ * Away;
        return PhysicsWorld.Ray(to + Vector3.UnitY * 3, -Vector3.UnitY, 8, out var ground, GameLayers.HidesCars) ? ground.Point : to;
    }

    private void Touch(Collider other)
    {
        if (Clock.Time < readyAt || !CarTag.IsLocalPlayerCar(other)) return;
        // The present lies here until the room's answer arrives, and must not pay twice.
        readyAt = double.PositiveInfinity;
        UIObject.instance?.PlayClip(OrvoSettings.Instance.goodDriftClip);
        _onLocalPlayerPickupBooster?.Invoke(CarTag.GetCarTagFromCollider(other)!.LerpCar, _index);
    }
}
