/*
 * Builds a pool with a solid rim, and water that carries a ring of tentacles and a ring of
 * floating ducks. A trigger zone around the pool drives the TentacleController: the first visitor
 * closes the group, and it opens again when the last one has left. The controller's open and close
 * events both play the splash, so the sound follows the arms and not the zone.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>A paddling pool with somebody in it who is shy: the arms wave until a car or a walker comes near.</summary>
[OnMaps("kraken pool", GameType.FreeRoam)]
public sealed class KrakenPoolDesign : MapThing
{
    /// <summary>The pool's radius in metres.</summary>
    private const float Radius = 4;
    /// <summary>The height of its water in metres.</summary>
    private const float Level = 0.62f;
    /// <summary>How near, in metres, somebody may come to the pool's middle before the arms hide.</summary>
    private const float Shy = 9;
    private const int Arms = 6, Ducks = 4;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "PoolRim").Levels = [new DetailLevel(220, null)];
        thing.Add<BoxCollider>(static rim => (rim.Size, rim.Center, rim.Surface) = (new Vector3(2 * Radius, 0.9f, 2 * Radius), new Vector3(0, 0.45f, 0), Surface.Named("Tyres")));
        var water = new SceneObject("Water", thing);
        // Arms and ducks are children of the water, so their heights count from its surface and
        // follow any change of Level.
        water.Transform.LocalPosition = new Vector3(0, Level, 0);
        water.Add<MeshRenderer>(static water => (water.Mesh, water.Material, water.Shadows, water.Levels) = (Assets.Load<Mesh>("Party/PoolWater"),
            new Material("Water").Set("_Color", Color.Hex("#1F8FB8")).Set("_ShallowColor", Color.Hex("#63D0DC")).Set("_WavesMult", 1.6f), Shadows.Off, [new DetailLevel(160, null)]));

        var arms = new Tentacle[Arms];
        for (var i = 0; i < Arms; i++)
        {
            var arm = new SceneObject("Tentacle", water);
            var turn = i * 360f / Arms;
            // Six arms stand 60 degrees apart on a circle of 1.1 m, each turned to face outwards.
            arm.Transform.SetLocalPose(Vector3.Transform(1.1f * Vector3.UnitZ, Maths.FromAngles(0, turn, 0)), Maths.FromAngles(0, turn, 0));
            arms[i] = arm.Add<Tentacle>(tentacle => tentacle.Phase = i * 1.7f);
        }
        for (var i = 0; i < Ducks; i++)
        {
            var duck = new SceneObject("Duck", water);
            // The ducks sit at 25, 115, 205 and 295 degrees, 2.9 m out, between the arms and the
            // rim at 4 m. Turning them by 130 degrees apiece makes them look in different
            // directions.
            duck.Transform.SetLocalPose(Vector3.Transform(2.9f * Vector3.UnitZ, Maths.FromAngles(0, i * 90 + 25, 0)), Maths.FromAngles(0, i * 130, 0));
            PartyLooks.Put(duck, "Duck").Levels = [new DetailLevel(90, null)];
            duck.Add<WaterFloat>(static afloat => (afloat.AngleX, afloat.AngleZ, afloat.HeightAmplitude, afloat.HeightSpeed) = (9, 7, 0.05f, 1.8f));
        }

        var group = thing.Add<TentacleController>(group => group.Tentacles = arms);
        group.OpenEvent += Splash;
        group.CloseEvent += Splash;
        var near = new SceneObject("Too near", thing);
        // The zone is a square with sides of 18 m, so Shy holds straight ahead and sideways, while
        // a corner reaches 12.7 m. With its centre at 1.5 m it begins at the ground.
        near.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size, zone.Center) = (true, new Vector3(2 * Shy, 3, 2 * Shy), new Vector3(0, 1.5f, 0)));
        near.Add<CustomTriggerZone>(zone =>
        {
            zone.OnTriggerEnterEvent += group.Close;
            zone.OnTriggerExitEvent += group.Open;
        });

        void Splash() => Engine.Audio.Sound.Play("event:/World/Splash", thing.Transform.Position);
    }
}
