using Orvo.Engine.Physics;
using Theme = Orvo.Engine.Ui.Theme;

namespace Orvo.Game.Match.Pickups;

/// <summary>What a pickup looks like before it knows its kind.</summary>
internal static class PickupLooks
{
    public static void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (1.6f, true));
        var ball = new SceneObject("Ball", thing);
        ball.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material) =
            (Shapes.Sphere(0.5f), new Material("Unlit/Color").Set("_Color", Theme.Info)));
        thing.Add<Pickup>();
    }
}
