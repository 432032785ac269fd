/*
 * Gathers stateless helpers for masks and numbers, for dates and spans of time, and for
 * quaternions. ToReadableString joins counts with the unit words of GetLocalizedTimeWord. Slerp
 * and Lerp blend through ScalarMultiply and Add, component by component. SmoothDampQuaternion
 * leaves its speed with the caller, who has to pass the same variable on each step.
 */
using System.Globalization;

namespace Orvo.Game.Base;

public static partial class Extentions
{
    public enum TimeType
    {
        Day,
        Hour,
        Minute,
        Second,
    }

    /// <summary>Whether a layer is in a mask.</summary>
    public static bool Contains(this int mask, int layer) => Layers.Has(mask, layer);

    public static bool IsEven(this int value) => (value & 1) == 0;

    /// <summary>Reads a date that the server sent; without a zone it is this computer's time. No text stands for now.</summary>
    public static DateTime FromISOStringToDateTime(string? isoString) => string.IsNullOrEmpty(isoString)
        ? DateTime.UtcNow
        : DateTime.Parse(isoString, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeLocal);

    /// <summary>A span in words, without the units that are zero: "1 d 5 min".</summary>
    public static string ToReadableString(this TimeSpan span)
    {
        var parts = new List<string>(4);
        // These are the span's parts, not totals: 90 seconds give 1 minute and 30 seconds.
        Add(span.Days, TimeType.Day);
        Add(span.Hours, TimeType.Hour);
        Add(span.Minutes, TimeType.Minute);
        Add(span.Seconds, TimeType.Second);
        // A span under one second, such as 400 ms, leaves the list empty and reads as zero
        // seconds.
        return parts.Count > 0 ? string.Join(" ", parts) : $"0 {GetLocalizedTimeWord(TimeType.Second)}";

        void Add(int count, TimeType type)
        {
            if (count != 0) parts.Add($"{count} {GetLocalizedTimeWord(type)}");
        }
    }

    public static string GetLocalizedTimeWord(TimeType type) => type switch
    {
        TimeType.Day => LocalizationService.Instance.GetTextByKey("daysShort"),
        TimeType.Hour => LocalizationService.Instance.GetTextByKey("hoursShort"),
        TimeType.Minute => LocalizationService.Instance.GetTextByKey("minutesShort"),
        TimeType.Second => LocalizationService.Instance.GetTextByKey("secondsShort"),
        _ => "",
    };

    /// <summary>Follows a rotation like a damped spring.</summary>
    public static Quaternion SmoothDampQuaternion(Quaternion current, Quaternion target, ref float angularVelocity, float smoothTime)
    {
        const float AsGoodAsThere = 0.999999f;
        // A quaternion and its negative are the same rotation, hence the absolute value.
        if (MathF.Abs(Quaternion.Dot(current, target)) > AsGoodAsThere) return current;
        var angle = Maths.Angle(current, target);
        if (angle <= 0) return current;
        var left = Maths.SmoothDamp(angle, 0, ref angularVelocity, smoothTime);
        // Turns the remaining angle into a share of the way: from 40 down to 30 is 1 - 30/40, a
        // quarter. The clamp stops an overshoot at the target.
        return Quaternion.Slerp(current, target, Math.Clamp(1 - left / angle, 0, 1));
    }

    /// <summary>A straight blend, not normalised.</summary>
    public static Quaternion Lerp(Quaternion p, Quaternion q, float t, bool shortWay)
    {
        // Negating p keeps its rotation but makes the blend take the shorter arc.
        if (shortWay && Quaternion.Dot(p, q) < 0) p = -p;
        return p.ScalarMultiply(1 - t).Add(q.ScalarMultiply(t));
    }

    public static Quaternion Slerp(Quaternion p, Quaternion q, float t, bool shortWay)
    {
        var dot = Quaternion.Dot(p, q);
        if (shortWay && dot < 0) (p, dot) = (-p, -dot);
        // Rounding can push the dot product just past 1, where Acos would return NaN.
        var angle = MathF.Acos(Math.Clamp(dot, -1, 1));
        var sin = MathF.Sin(angle);
        // Between equal rotations there is no arc to follow.
        if (sin < 1e-6f) return Lerp(p, q, t, shortWay: false);
        // At 90 degrees and t = 0.5 both weights are about 0.707, which keeps unit length.
        return p.ScalarMultiply(MathF.Sin((1 - t) * angle) / sin).Add(q.ScalarMultiply(MathF.Sin(t * angle) / sin));
    }

    /// <summary>
    /// Scales W too, so the result is a term for a blend, no longer of unit length.
    /// </summary>
    public static Quaternion ScalarMultiply(this Quaternion input, float scalar) =>
        new(input.X * scalar, input.Y * scalar, input.Z * scalar, input.W * scalar);

    public static Quaternion Add(this Quaternion p, Quaternion q) => new(p.X + q.X, p.Y + q.Y, p.Z + q.Z, p.W + q.W);
}
