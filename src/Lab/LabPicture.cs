using Orvo.Game.Car.Driving;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>Shows a map through a camera of the lab's own.</summary>
internal static class LabPicture
{
    /// <summary>Switches the driving camera off, which would take over the picture, as soon as it wakes: when the scene begins.</summary>
    public static void WithoutDrivingCamera() => FirstMoment.Do(static () => StartCam.Instance!.Object.Active = false);

    /// <summary>Puts effects above those of the scene, which depend on the player's settings.</summary>
    public static void WithEffects(Effects effects) => new SceneObject("Effects").Add<EffectVolume>(volume => (volume.Order, volume.Profile) = (1, effects));
}
