using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Wilds;

/// <summary>A mine, left over from some training ground. A car that drives over it sets it off, which only makes noise and a hole.</summary>
[OnMaps("mine", GameType.FreeRoam)]
public sealed class MineDesign : MapThing
{
    private const float SecondsOfFire = 4;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "Mine").Levels = [new DetailLevel(120, null)];
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (1.6f, true));
        var crater = new SceneObject("Crater", thing) { Active = false };
        PartyLooks.Put(crater, "Crater").Levels = [new DetailLevel(160, null)];
        PartyLooks.Steam(crater).Play();
        var clods = new SceneObject("Clods", thing).Add<Particles>(static earth =>
        {
            (earth.Material, earth.Emits, earth.Most, earth.Color) = (new Material("Particles/Dirt"), false, 80, Color.Hex("#7A5236"));
            (earth.Shape, earth.ShapeSize, earth.ShapeAngles, earth.ShapeAngle) = (EmitterShape.Cone, new Vector3(0.7f), new Vector3(-90, 0, 0), 40);
            (earth.Life, earth.Speed, earth.Size, earth.Gravity) = (new Spread(2, 3), new Spread(5, 16), new Spread(0.12f, 0.5f), 1.4f);
            (earth.Angle, earth.Spin) = (new Spread(0, 360), new Spread(-300, 300));
        });
        thing.Add<ParticleSystemTrigger>(blast =>
        {
            (blast.CollisionLayerMask, blast.ParticleSystemToActivate) = (1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider, clods);
            (blast.Count, blast.ReanableDelay, blast.Audio) = (70, 12, "event:/World/Mine");
            blast.Fired += () =>
            {
                var fire = PartyLooks.Explosion(thing);
                fire.Active = true;
                Loop.Delay(SecondsOfFire, fire.Destroy, blast);
            };
        });
        clods.Object.Add<MineDamage>(mine => mine.Damage = crater);
    }
}
