using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Photos;

namespace Orvo.Places.Roads;

/// <summary>
/// Lets the street pass over paint and glass: what stands around the player's car is pictured as it drives.
/// Below high quality the car reflects the sky alone, except while the player takes photographs.
/// </summary>
internal sealed class StreetMirror : Component
{
    private const float AboveRoad = 1.3f;
    private ReflectionProbe probe = null!;

    protected override void OnWake()
    {
        var eye = new SceneObject("Street mirror", Object) { Active = false };
        probe = eye.Add<ReflectionProbe>(static probe => (probe.Size, probe.Range, probe.Far, probe.IsLive) = (128, 60, 260, true));
        probe.Mask &= ~(1 << GameLayers.CarOther | 1 << GameLayers.CarShadow);
    }

    protected override void OnLateFrame()
    {
        var car = Tarvo_SceneManager.Instance?.activePlayerVehicle.Alive();
        probe.Object.Active = car is not null && (Quality.Detail > 1 || PhotoMode.Instance is { IsOpen: true }) && PhotoMode.Instance is not { HasMirror: true };
        if (car is not null) probe.Transform.Position = car.Transform.Position + Vector3.UnitY * AboveRoad;
    }
}
