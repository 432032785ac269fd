/*
 * Builds a free-roam map object whose collider and rotator sit on the same object, so that what
 * cars touch turns too.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Machines;

/// <summary>A disc that slowly turns a car before its admirers.</summary>
[OnMaps("turntable", GameType.FreeRoam)]
public sealed class TurntableDesign : MapThing
{
    protected override void Build(SceneObject thing)
    {
        var looks = PartyLooks.Put(thing, "Turntable");
        // Needs the look from the step before, whose mesh also gives the solid shape.
        thing.Add<MeshCollider>(disc => (disc.Mesh, disc.Convex, disc.Surface) = (looks.Mesh, true, Surface.Named("Metal")));
        thing.Add<Rotator>(static disc => (disc.speed, disc.IsActive) = (14, true));
    }
}
