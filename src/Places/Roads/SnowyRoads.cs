using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Tyres hold less while snow lies on the map, and throw it up.</summary>
internal sealed class SnowyRoads : Component
{
    protected override void OnEnabled() => Tarvo_GroundMaterials.Instance.ExchangeWithSnow();
    // A second exchange brings the usual grounds back.
    protected override void OnDisabled() => Tarvo_GroundMaterials.Instance.ExchangeWithSnow();
}
