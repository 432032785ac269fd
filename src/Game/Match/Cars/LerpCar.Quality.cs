using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Cars;

// Far away the car only glides: it has no springs, no weight, no sound, and a plain look.
public sealed partial class LerpCar
{
    private readonly List<Component> _behavioursToDisable = [];

    /// <summary>Collects what rests while the car is far away. A new body brings new parts.</summary>
    public void InitQualityControl()
    {
        _behavioursToDisable.Clear();
        if (Object.FirstInChildren<Tarvo_RES_camera>() is { } sound) _behavioursToDisable.Add(sound);
        _behavioursToDisable.AddRange(Object.GetInChildren<Text3D>());
        var flames = Store.Main.GetBool(SettingKeys.Exhaust);
        foreach (var exhaust in Object.GetInChildren<Tarvo_Exhaust>())
            if (flames) _behavioursToDisable.Add(exhaust);
            else exhaust.Enabled = false;
    }

    public void SetCarQuality(bool isHighQuality)
    {
        foreach (var part in _behavioursToDisable)
            if (!part.IsDestroyed) part.Enabled = isHighQuality;
        foreach (var wheel in Controller.wheelColliders) wheel.Object.Active = isHighQuality;
        // A car that has not been heard from yet waits below the map.
        Rigidbody.UsesGravity = isHighQuality && follower is not null;
        Skin.SetCarQuality(isHighQuality, ignoreQualityControl: false);
        IsHighQuality = isHighQuality;
    }
}
