namespace Orvo.Engine;

/// <summary>A point of a curve with the slopes into and out of it. Weights from 0 to 1 say how far a slope reaches; a third is plain.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0, float InWeight = 1 / 3f, float OutWeight = 1 / 3f);

public enum Wrap { Hold, Repeat, PingPong }

/// <summary>A smooth line through keys, as designers draw it. Takes keys in any order, also several at one time.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(key => key.Time)];

    public IReadOnlyList<CurveKey> Keys => keys;
    public Wrap Before { get; init; } = Wrap.Hold;
    public Wrap After { get; init; } = Wrap.Hold;

    /// <summary>Time of the last key.</summary>
    public float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    /// <summary>A smooth line through points: flat where it turns, never beyond its neighbours.</summary>
    public static Curve Through(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var sorted = points.ToArray().OrderBy(point => point.Time).ToArray();
        var made = new CurveKey[sorted.Length];
        for (var i = 0; i < sorted.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i < sorted.Length - 1)
            {
                var left = Slope(sorted[i - 1], sorted[i]);
                var right = Slope(sorted[i], sorted[i + 1]);
                if (left * right > 0) slope = 2 * left * right / (left + right);
            }
            made[i] = new CurveKey(sorted[i].Time, sorted[i].Value, slope, slope);
        }
        return new Curve(made);

        static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
            b.Time == a.Time ? 0 : (b.Value - a.Value) / (b.Time - a.Time);
    }

    public static Curve Linear(float fromTime, float from, float toTime, float to)
    {
        var slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, from, slope, slope), new CurveKey(toTime, to, slope, slope));
    }

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0;
        time = Wrapped(time);
        // Asked this way round, it also answers for a time that is no number.
        if (!(time > keys[0].Time)) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;

        var low = 0;
        var high = keys.Length - 1;
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle;
            else high = middle;
        }
        return Between(keys[low], keys[high], time);
    }

    private float Wrapped(float time)
    {
        var start = keys[0].Time;
        var length = keys[^1].Time - start;
        if (length <= 0 || (time >= start && time <= start + length)) return time;
        return (time < start ? Before : After) switch
        {
            Wrap.Repeat => start + Maths.Repeat(time - start, length),
            Wrap.PingPong => start + Maths.PingPong(time - start, length),
            _ => time,
        };
    }

    private static float Between(in CurveKey a, in CurveKey b, float time)
    {
        var length = b.Time - a.Time;
        if (length <= 0) return b.Value;
        // An infinite slope is a jump: the value stays until the next key.
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In)) return a.Value;
        var t = (time - a.Time) / length;
        const float Plain = 1 / 3f;
        if (MathF.Abs(a.OutWeight - Plain) > 1e-4f || MathF.Abs(b.InWeight - Plain) > 1e-4f)
            t = Parameter(t, a.OutWeight, 1 - b.InWeight);
        var first = a.Value + a.Out * a.OutWeight * length;
        var second = b.Value - b.In * b.InWeight * length;
        return Bezier(a.Value, first, second, b.Value, t);
    }

    // Finds where a weighted stretch passes a time; it only ever moves forward, so halving is safe.
    private static float Parameter(float time, float first, float second)
    {
        float low = 0, high = 1;
        for (var i = 0; i < 24; i++)
        {
            var middle = (low + high) / 2;
            if (Bezier(0, first, second, 1, middle) < time) low = middle;
            else high = middle;
        }
        return (low + high) / 2;
    }

    private static float Bezier(float a, float b, float c, float d, float t)
    {
        var u = 1 - t;
        return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d;
    }
}
