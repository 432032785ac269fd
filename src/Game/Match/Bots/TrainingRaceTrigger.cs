using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

/// <summary>The place at which a free drive ends and the training race begins: a column of light on the road.</summary>
public sealed class TrainingRaceTrigger : Component
{
    private const float LightHeight = 40, LightWidth = 3;

    private SphereCollider _startZoneTrigger = null!;

    public event Action? PlayerEnterTrigger;

    public void Init(float triggerRadius) => _startZoneTrigger.Radius = triggerRadius;

    internal static void Build(SceneObject point)
    {
        var light = new SceneObject("Light", point);
        light.Transform.LocalPosition = new Vector3(0, LightHeight / 2, 0);
        light.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Shapes.Cylinder(LightWidth / 2, LightWidth, LightHeight),
            new Material("Unlit/Additive").Set("_Color", Theme.Good.WithAlpha(0.16f)), Shadows.Off));
        point.Add<SphereCollider>(static zone => zone.IsTrigger = true);
        point.Add<TrainingRaceTrigger>();
    }

    protected override void OnWake() => _startZoneTrigger = Object.Get<SphereCollider>()!;

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsCar(other, out var car) || car.LerpCar.botsId != 0) return;
        // A car has several colliders.
        _startZoneTrigger.Enabled = false;
        // From inside, the light would be a pane across the road.
        foreach (var light in Object.GetInChildren<MeshRenderer>()) light.Enabled = false;
        PlayerEnterTrigger?.Invoke();
    }
}
