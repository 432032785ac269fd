using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>A box as high as a man. Whoever bumps into it, or walks up to it, gets to know who lives there.</summary>
[OnMaps("clown box", GameType.FreeRoam)]
public sealed class ClownBoxDesign : MapThing
{
    /// <summary>Metres of the box's side.</summary>
    private const float Side = 2.2f;
    /// <summary>Metres of the spring.</summary>
    private const float Neck = 2.6f;
    /// <summary>The share of the spring that is left when it is folded.</summary>
    private const float Folded = 0.12f;
    /// <summary>Seconds until the box closes.</summary>
    private const float Rest = 6;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "ClownBox").Levels = [new DetailLevel(220, null)];
        thing.Add<BoxCollider>(static box => (box.Size, box.Center, box.Surface) = (new Vector3(Side), new Vector3(0, Side / 2, 0), Surface.Named("Wood")));
        var lid = Part("ClownLid", thing, new Vector3(0, Side, -Side / 2));
        var spring = Part("ClownSpring", thing, new Vector3(0, Side * 0.4f, 0));
        // The head is no child of the spring: it would be pressed flat with it.
        var head = Part("ClownHead", thing, Vector3.Zero);
        var look = head.Object.Add<LookAtPlayerMesh>();

        var box = thing.Add<ClownBoxController>(box =>
        {
            (box.OpensIn, box.ClosesIn, box.PlayDistance) = (1.4f, 1.6f, 100);
            box.OpenMoments = [(0, "Lid"), (0.12f, "Spring"), (0.55f, "Laugh")];
            box.CloseMoments = [(0.05f, "Lid")];
            box.AnimationEvents =
            [
                new AnimationEventHandler("Lid", "event:/World/BreakWood"), new AnimationEventHandler("Spring", "event:/Places/Spring", IsStoppable: true),
                new AnimationEventHandler("Laugh", "event:/Places/Laugh", IsStoppable: true),
            ];
            box.Pose = share =>
            {
                // The lid stands open after a fifth of the movement.
                lid.LocalRotation = Maths.FromAngles(-118 * Maths.Smooth(Math.Min(share * 5, 1)), 0, 0);
                // The spring shoots out too far, and swings until it comes to rest.
                var springShare = Math.Clamp((share - 0.1f) / 0.9f, 0, 1);
                var length = springShare <= 0 ? Folded : Maths.LerpFree(Folded, 1, 1 - MathF.Exp(-5 * springShare) * MathF.Cos(springShare * 19) * (1 - springShare));
                spring.LocalScale = new Vector3(1, length, 1);
                head.LocalPosition = spring.LocalPosition + new Vector3(0, Neck * length, 0);
                look.Enabled = head.Object.Active = spring.Object.Active = springShare > 0;
            };
        });
        thing.Add<CustomTriggerZone>(zone =>
        {
            zone.CollisionObject = thing.Add<CollisionObject>();
            zone.OnCollidedEvent += Surprise;
        });
        var around = new SceneObject("Around the box", thing);
        around.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size, zone.Center) = (true, new Vector3(2.4f * Side, Side, 2.4f * Side), new Vector3(0, Side / 2, 0)));
        around.Add<CustomTriggerZone>(zone => (zone.Targets, zone.Scope) = (InteractionTargets.Character, ScopeMode.Global)).OnTriggerEnterEvent += Surprise;

        void Surprise()
        {
            if (box.IsOpen) return;
            box.Open();
            box.After(Rest, box.Close);
        }
    }

    private static Transform Part(string shape, SceneObject thing, Vector3 place)
    {
        var part = new SceneObject(shape, thing);
        PartyLooks.Put(part, shape).Levels = [new DetailLevel(160, null)];
        part.Transform.LocalPosition = place;
        return part.Transform;
    }
}
