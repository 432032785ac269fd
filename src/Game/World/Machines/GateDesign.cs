using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using static Orvo.Game.World.Machines.Activatable;

namespace Orvo.Game.World.Machines;

/// <summary>A steel gate that rises for every car that comes near on either side. Its place's scale, if above 1, is its width in metres.</summary>
[OnMaps("gate", GameType.FreeRoam)]
public sealed class GateDesign : MapThing
{
    /// <summary>Metres of the road on each side on which a car keeps the gate open.</summary>
    private const float Zone = 15;
    /// <summary>Metres by which each zone reaches under the gate, so that the gate never comes down on a car.</summary>
    private const float Under = 1.5f;
    /// <summary>The gate's height in metres.</summary>
    private const float High = 2.8f;

    protected override void Build(SceneObject thing)
    {
        var width = Portal.Build(thing, At.scale.x);
        var leaf = new SceneObject("Leaf", thing);
        leaf.Transform.LocalPosition = new Vector3(0, High, 0);
        var looks = PartyLooks.Put(new SceneObject("Steel", leaf), "GateLeaf");
        looks.Transform.LocalScale = new Vector3(width - 0.3f, 1, 1);
        leaf.Add<BoxCollider>(steel => (steel.Center, steel.Size, steel.Surface) = (new Vector3(0, High / 2, 0), new Vector3(width, High, 0.2f), Surface.Named("Metal")));
        leaf.Add<Lerper>(gate =>
        {
            (gate.operationMode, gate.speed) = (Lerper.OperationMode.SwitchTRS, 1.1f);
            // The gate hangs open. While no car is in either zone, it is "on" and comes down.
            gate.offsetTRS = new TRS(new Vector3(0, -High, 0), Quaternion.Identity);
            gate.activatorsTable = [new ActivatorTableElement(ZoneOn(-1), targetState: false), new ActivatorTableElement(ZoneOn(1), targetState: false)];
        });

        Trigger ZoneOn(int side)
        {
            var area = new SceneObject("Plate", thing);
            var pad = PartyLooks.Put(new SceneObject("Pad", area), "GatePad");
            (pad.Transform.LocalPosition, pad.Transform.LocalScale) = (new Vector3(0, 0.02f, side * 6), new Vector3(width * 0.6f, 1, 3));
            pad.Levels = [new DetailLevel(90, null)];
            area.Add<BoxCollider>(zone =>
                (zone.IsTrigger, zone.Center, zone.Size) = (true, new Vector3(0, 1, side * (Zone / 2 - Under)), new Vector3(width, 2, Zone)));
            return area.Add<Trigger>();
        }
    }
}

/// <summary>Two posts and a beam over a lane, and fences from there to the houses.</summary>
internal static class Portal
{
    /// <summary>The usual width in metres.</summary>
    private const float Usual = 8;
    /// <summary>The height of the beam in metres.</summary>
    private const float High = 5.2f;
    /// <summary>The height of the fences in metres.</summary>
    private const float Fence = 1.5f;
    /// <summary>Metres to the farthest house to which a fence leads.</summary>
    private const float Farthest = 6;

    /// <param name="scale">The width in metres; up to 1 for the usual width.</param>
    /// <returns>How wide it is inside.</returns>
    public static float Build(SceneObject thing, float scale)
    {
        var width = scale > 1 ? scale : Usual;
        var steel = Surface.Named("Metal");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var post = new SceneObject("Post", thing);
            post.Transform.LocalPosition = new Vector3(side * (width / 2 + 0.2f), 0, 0);
            PartyLooks.Put(post, "PortalPost");
            var isFenced = PhysicsWorld.Ray(post.Transform.Position + Vector3.UnitY * 1.5f, thing.Transform.Right * side, Farthest, out var house);
            post.Add<BoxCollider>(box => (box.Center, box.Size, box.Surface) = (new Vector3(0, High / 2, 0), new Vector3(0.5f, High, 0.5f), steel));
            if (!isFenced) continue;
            var fence = new SceneObject("Fence", post);
            (fence.Transform.LocalPosition, fence.Transform.LocalScale) = (new Vector3(side * house.Distance / 2, 0, 0), new Vector3(house.Distance, 1, 1));
            PartyLooks.Put(fence, "PortalFence");
            fence.Add<BoxCollider>(box => (box.Center, box.Size, box.Surface) = (new Vector3(0, Fence / 2, 0), new Vector3(1, Fence, 0.2f), steel));
        }
        var beam = new SceneObject("Beam", thing);
        (beam.Transform.LocalPosition, beam.Transform.LocalScale) = (new Vector3(0, High, 0), new Vector3(width + 0.9f, 1, 1));
        PartyLooks.Put(beam, "PortalBeam");
        return width;
    }
}
