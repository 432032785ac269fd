using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Machines;

/// <summary>A portal that scans every car that drives up to it, with a boom across the lane. Its place's scale, if above 1, is its width in metres.</summary>
[OnMaps("checkpoint", GameType.FreeRoam)]
public sealed class CheckpointDesign : MapThing
{
    /// <summary>Metres before and behind the portal within which a car is scanned.</summary>
    private const float Reach = 7;

    /// <summary>Metres from the road to the scanner.</summary>
    private const float High = 4.9f;

    /// <summary>The cars that may pass.</summary>
    public BarrierType Passes;

    protected override void Build(SceneObject thing)
    {
        var width = Portal.Build(thing, At.scale.x);
        // Each player's game holds back only his own car; others' cars are held back by theirs.
        var wall = new SceneObject("Wall", thing) { Layer = GameLayers.OpenToOthers };
        wall.Add<BoxCollider>(box => (box.Center, box.Size, box.Surface) = (new Vector3(0, 1, 0), new Vector3(width, 2.4f, 0.4f), Surface.Named("Barrier")));

        var post = new SceneObject("Boom post", thing);
        post.Transform.LocalPosition = new Vector3(width / 2 - 0.35f, 0, 0);
        PartyLooks.Put(post, "BoomPost");
        // The boom reaches across the lane.
        var joint = new SceneObject("Joint", post);
        joint.Transform.SetLocalPose(new Vector3(0, 0.95f, 0), Maths.FromAngles(0, 90, 0));
        var boom = new SceneObject("Boom", joint);
        PartyLooks.Put(new SceneObject("Arm", boom), "Boom").Transform.LocalScale = new Vector3(1, 1, width - 0.9f);
        var arm = boom.Add<BarrierArm>(static boom => boom.speed = 1.2f);

        var pivot = new SceneObject("Scanner", thing);
        pivot.Transform.LocalPosition = new Vector3(0, High, 0);
        var scanner = pivot.Add<ScannerRay>(ray => (ray.rayRenderer, ray.startAngle, ray.endAngle, ray.rotationSpeed) = (ScanLight.Put(pivot, width - 1.4f, High), 12, 58, 1.5f));

        var (red, green) = (Lamp("SignalRed"), Lamp("SignalGreen"));
        thing.Add<BoxCollider>(zone => (zone.IsTrigger, zone.Center, zone.Size) = (true, new Vector3(0, 1, 0), new Vector3(width, 2, 2 * Reach)));
        thing.Add<TriggerBarrier>(barrier =>
        {
            (barrier.scannerRay, barrier.barrierType, barrier.blockerCollider) = (scanner, Passes, wall.Get<BoxCollider>());
            barrier.scanCompleted += arm.SetTargetAngle;
            barrier.scanCompleted += Show;
        });
        Show(false);

        void Show(bool isOpen) => (red.Enabled, green.Enabled) = (!isOpen, isOpen);

        MeshRenderer Lamp(string shape)
        {
            var lamp = new SceneObject("Lamp", thing);
            lamp.Transform.LocalPosition = new Vector3(0, High + 0.32f, 0);
            return PartyLooks.Put(lamp, shape);
        }
    }
}

/// <summary>The sheet of light of a scanner: it hangs down, and is brightest at its lower edge.</summary>
internal static class ScanLight
{
    private static readonly Material Shine = new("Unlit/Additive") { Name = "Scanner" };

    public static MeshRenderer Put(SceneObject pivot, float width, float length)
    {
        (float Down, float Light)[] rows = [(0, 0.5f), (0.06f, 0.22f), (0.8f, 0.16f), (0.97f, 0.3f), (1, 1), (1.01f, 0)];
        var mesh = new Mesh { Name = "Scan", Positions = new Vector3[rows.Length * 2], Colors = new Color[rows.Length * 2] };
        var corners = new List<int>();
        for (var i = 0; i < rows.Length; i++)
            for (var side = 0; side < 2; side++)
            {
                var at = 2 * i + side;
                mesh.Positions[at] = new Vector3((side - 0.5f) * width * (0.25f + 0.75f * rows[i].Down), -rows[i].Down * length, 0);
                mesh.Colors[at] = (Color.White * rows[i].Light).WithAlpha(1);
                // The light has two sides.
                if (i > 0 && side == 1) corners.AddRange([at - 3, at - 2, at, at - 3, at, at - 1, at, at - 2, at - 3, at - 1, at, at - 3]);
            }
        mesh.Triangles = [[.. corners]];
        return new SceneObject("Light", pivot).Add<MeshRenderer>(drawn =>
            (drawn.Mesh, drawn.Material, drawn.Shadows, drawn.ReceivesShadows) = (mesh, Shine, Shadows.Off, false));
    }
}
