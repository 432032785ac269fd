using System.Text.Json.Serialization;

namespace Orvo.Game.Base;

/// <summary>A range, and the place in it that counts as the usual one.</summary>
public class RangeFloat
{
    [JsonInclude] private float min;
    [JsonInclude] private float max;
    [JsonInclude] private float percentage;

    public RangeFloat() : this(0, 1, 0.5f)
    {
    }

    public RangeFloat(float min, float max, float percentage) => (this.min, this.max, this.percentage) = (min, max, percentage);

    [JsonIgnore] public float Min => min;
    [JsonIgnore] public float Max => max;
    /// <summary>The usual place in the range, from 0 to 1.</summary>
    [JsonIgnore] public float Percentage => percentage;

    /// <summary>The value at a place from 0 to 1.</summary>
    public float GetValue(float p) => min + Math.Clamp(p, 0, 1) * (max - min);

    public bool IsInRange(float value) => min <= value && value <= max;
}
