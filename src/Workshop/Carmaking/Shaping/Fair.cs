using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>
/// A draughtsman's curve through a few points: value over position, bending as little as it can.
/// Written as a number, or as pairs [position, value]; a third number other than 0 marks a corner.
/// </summary>
[JsonConverter(typeof(FairReader))]
public sealed class Fair
{
    // One entry for each point in all three.
    private readonly float[] at;
    private readonly float[] value;
    private readonly float[] slope;

    public Fair(float constant) : this([(0, constant, false)]) { }

    public Fair(IReadOnlyList<(float At, float Value, bool Corner)> keys)
    {
        // A corner appears twice, as the end of one piece and the start of the next.
        var points = new List<(float At, float Value, int Piece)>();
        var piece = 0;
        foreach (var key in keys.OrderBy(key => key.At))
        {
            points.Add((key.At, key.Value, piece));
            if (key.Corner) points.Add((key.At, key.Value, ++piece));
        }
        at = [.. points.Select(point => point.At)];
        value = [.. points.Select(point => point.Value)];
        slope = new float[at.Length];
        foreach (var part in points.Select((point, index) => (point.Piece, index)).GroupBy(point => point.Piece))
            Bend(part.First().index, part.Last().index);
    }

    public static implicit operator Fair(float constant) => new(constant);

    /// <summary>Where its first and its last point lie.</summary>
    public float From => at[0];
    public float To => at[^1];

    public float this[float x]
    {
        get
        {
            if (x <= at[0]) return value[0];
            if (x >= at[^1]) return value[^1];
            var i = 1;
            while (at[i] < x) i++;
            var width = at[i] - at[i - 1];
            var t = (x - at[i - 1]) / width;
            float t2 = t * t, t3 = t2 * t;
            return value[i - 1] * (2 * t3 - 3 * t2 + 1) + value[i] * (3 * t2 - 2 * t3)
                + width * (slope[i - 1] * (t3 - 2 * t2 + t) + slope[i] * (t3 - t2));
        }
    }

    // The natural cubic spline: its slopes solve a three-banded system.
    private void Bend(int first, int last)
    {
        var count = last - first + 1;
        if (count < 2) return;
        Span<float> diagonal = stackalloc float[count], right = stackalloc float[count], upper = stackalloc float[count];
        for (var i = 0; i < count; i++)
        {
            var (low, high) = (i > 0 ? 1 / Width(i - 1) : 0, i < count - 1 ? 1 / Width(i) : 0);
            diagonal[i] = 2 * (low + high);
            upper[i] = high;
            right[i] = 3 * ((i > 0 ? low * low * Rise(i - 1) : 0) + (i < count - 1 ? high * high * Rise(i) : 0));
            if (i == 0) continue;
            var factor = low / diagonal[i - 1];
            diagonal[i] -= factor * upper[i - 1];
            right[i] -= factor * right[i - 1];
        }
        for (var i = count - 1; i >= 0; i--)
            slope[first + i] = (right[i] - (i < count - 1 ? upper[i] * slope[first + i + 1] : 0)) / diagonal[i];

        float Width(int i) => at[first + i + 1] - at[first + i];
        float Rise(int i) => value[first + i + 1] - value[first + i];
    }

    private sealed class FairReader : JsonConverter<Fair>
    {
        public override Fair Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number) return new Fair(reader.GetSingle());
            var keys = JsonSerializer.Deserialize<float[][]>(ref reader, options) ?? throw new JsonException("A curve needs points.");
            return new Fair([.. keys.Select(key => (key[0], key[1], key.Length > 2 && key[2] != 0))]);
        }

        public override void Write(Utf8JsonWriter writer, Fair curve, JsonSerializerOptions options) =>
            throw new NotSupportedException("Curves are written by hand.");
    }
}
