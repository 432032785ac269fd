using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;
using static Orvo.Game.World.Machines.Activatable;

namespace Orvo.Game.World.Machines;

/// <summary>A drawbridge to nowhere: it lies in the ground until somebody drives over its pad, and is a ramp until the next one does.</summary>
[OnMaps("folding ramp", GameType.FreeRoam)]
public sealed class FoldingRampDesign : MapThing
{
    /// <summary>Degrees by which the ramp slopes when it is up.</summary>
    private const float Steep = 13;

    /// <summary>Where its pad lies.</summary>
    public TRS Pad = new();

    protected override void Build(SceneObject thing)
    {
        thing.Add<NetworkView>(view => view.Id = ViewId);
        var pad = new SceneObject("Pad", thing);
        pad.Transform.SetPose(Pad.position, Pad.rotation);
        PartyLooks.Put(new SceneObject("Plate", pad), "GatePad").Transform.LocalScale = new Vector3(5, 1, 5);
        pad.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Center, zone.Size) = (true, new Vector3(0, 1, 0), new Vector3(5, 2, 5)));
        var plate = pad.Add<Trigger>(static pressed => pressed.operationMode = Trigger.OperationMode.Toggle);

        var leaf = new SceneObject("Leaf", thing);
        leaf.Transform.LocalPosition = new Vector3(0, 0.03f, 0);
        PartyLooks.Put(leaf, "FoldingRamp");
        leaf.Add<BoxCollider>(static steel => (steel.Center, steel.Size, steel.Surface) = (new Vector3(0, -0.12f, 4), new Vector3(6, 0.24f, 8), Surface.Named("Metal")));
        leaf.Add<Lerper>(ramp =>
        {
            (ramp.operationMode, ramp.speed) = (Lerper.OperationMode.SwitchTRS, 0.5f);
            ramp.offsetTRS = new TRS(Vector3.Zero, Maths.FromAngles(-Steep, 0, 0));
            ramp.activatorsTable = [new ActivatorTableElement(plate)];
        });
        thing.Add<ActivatableSynchronizer>();
    }
}
