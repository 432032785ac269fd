using System.Text.Json.Serialization;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>A needle of a dashboard.</summary>
[method: JsonConstructor]
public class DashboardArrowConfig(TRS? startTRS = null)
{
    public float maxValue = 100;
    public float maxAngle = 90;

    /// <summary>The needle's pose at 0.</summary>
    public TRS startTRS = startTRS ?? new();
    /// <summary>The pose that it was made with. Nothing in the game reads it.</summary>
    public TRS initialTRS = new(startTRS ?? new());

    public Quaternion GetRotationByValue(float value)
    {
        var part = maxValue == 0 ? 0 : Math.Clamp(value / maxValue, 0, 1);
        return Maths.AxisAngle(startTRS.Up, part * maxAngle) * startTRS.rotation;
    }
}
