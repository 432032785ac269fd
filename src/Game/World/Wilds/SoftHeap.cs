using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Wilds;

/// <summary>A drift of snow or sand beside the road. Whoever slides into it is held softly, and it flies up around him.</summary>
[OnMaps("soft heap", GameType.FreeRoam)]
public sealed class SoftHeapDesign : MapThing
{
    private static readonly Vector3 Size = new(9, 2, 6);

    // In the order of the shape's parts. Neither sand nor snow shines.
    private static readonly Material[] Finishes = [new Material("Lit"), new Material("Lit") { Name = "Drift" }.Set("_Smoothness", 0.06f), new Material("Unlit/Color")];

    public bool Sand;

    protected override void Build(SceneObject thing)
    {
        var drawn = PartyLooks.Put(thing, Sand ? "SandDrift" : "SnowDrift");
        (drawn.Materials, drawn.Levels) = (Finishes, [new DetailLevel(220, null)]);
        thing.Add<BoxCollider>(static near => (near.Size, near.Center, near.IsTrigger) = (Size, Vector3.UnitY / 2, true));
        thing.Add<CarSlowdownArea>(static deep => deep.dragAmount = 1.6f);
        var powder = new SceneObject("Powder", thing).Add<Particles>(cloud =>
        {
            (cloud.Material, cloud.Emits, cloud.Most, cloud.Color) = (new Material("Particles/Smoke"), false, 160, Color.Hex(Sand ? "#C8935C" : "#FFFFFF").WithAlpha(0.85f));
            (cloud.Shape, cloud.ShapeSize, cloud.ShapeAngles, cloud.ShapeAngle) = (EmitterShape.Cone, new Vector3(2.6f), new Vector3(-90, 0, 0), 50);
            // Raised, as powder inside the heap would not be seen.
            cloud.ShapePosition = 1.1f * Vector3.UnitY;
            (cloud.Life, cloud.Speed, cloud.Size) = (new Spread(0.9f, 2.2f), new Spread(2, 8), new Spread(0.7f, 1.9f));
            (cloud.Gravity, cloud.Drag, cloud.SizeOverLife) = (0.35f, 0.8f, Curve.Linear(0, 0.6f, 1, 2));
            cloud.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        thing.Add<ParticleSystemTrigger>(burst =>
        {
            (burst.CollisionLayerMask, burst.ParticleSystemToActivate) = (1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider, powder);
            (burst.Count, burst.ReanableDelay, burst.Audio) = (120, 1.5f, "event:/World/SoftHeap");
        });
    }
}
