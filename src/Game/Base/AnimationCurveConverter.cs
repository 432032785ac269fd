/*
 * Turns a Curve into a JSON object and back. Read and Write have to agree on the property names,
 * those of a key's four numbers included, or stored curves no longer load. WriteNumber and Number
 * form a pair that carries infinite values as strings, and WrapMode reads back the enum names that
 * Write gets from ToString. Input that lacks a needed property ends in a JsonException.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Game.Base;

/// <summary>A curve as its keys and what happens before the first and after the last.</summary>
public sealed class AnimationCurveConverter : JsonConverter<Curve>
{
    public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        // Takes in the whole value first, so its properties may come in any order.
        using var document = JsonDocument.ParseValue(ref reader);
        var curve = document.RootElement;
        if (curve.ValueKind != JsonValueKind.Object || !curve.TryGetProperty("keys", out var keys))
            throw new JsonException("A curve needs its \"keys\".");
        // Select is lazy and reads from the document, so the constructor has to run through the
        // keys before the document is disposed on return.
        return new Curve(keys.EnumerateArray().Select(key =>
            new CurveKey(Number(key, "time"), Number(key, "value"), Number(key, "inTangent"), Number(key, "outTangent"))))
        {
            Before = WrapMode(curve, "preWrapMode"),
            After = WrapMode(curve, "postWrapMode"),
        };
    }

    public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options)
    {
        writer.WriteStartObject();
        writer.WriteStartArray("keys");
        foreach (var key in value.Keys)
        {
            writer.WriteStartObject();
            WriteNumber(writer, "time", key.Time);
            WriteNumber(writer, "value", key.Value);
            WriteNumber(writer, "inTangent", key.In);
            WriteNumber(writer, "outTangent", key.Out);
            writer.WriteEndObject();
        }
        writer.WriteEndArray();
        writer.WriteString("preWrapMode", value.Before.ToString());
        writer.WriteString("postWrapMode", value.After.ToString());
        writer.WriteEndObject();
    }

    // A step in a curve has an endless slope, which JSON has no number for.
    private static void WriteNumber(Utf8JsonWriter writer, string name, float value)
    {
        if (float.IsFinite(value)) writer.WriteNumber(name, value);
        else writer.WriteString(name, value > 0 ? "Infinity" : "-Infinity");
    }

    private static float Number(JsonElement key, string name)
    {
        if (!key.TryGetProperty(name, out var number)) throw new JsonException($"A key of a curve needs its \"{name}\".");
        if (number.ValueKind == JsonValueKind.Number) return number.GetSingle();
        // Only these two exact spellings pass; "infinity" or a quoted "1.5" throws.
        return number.GetString() switch
        {
            "Infinity" => float.PositiveInfinity,
            "-Infinity" => float.NegativeInfinity,
            var text => throw new JsonException($"\"{text}\" is no {name} of a curve."),
        };
    }

    /// <summary>
    /// Enum.TryParse also accepts digits, even of a value that Wrap doesn't have; IsDefined makes
    /// those fail like an unknown name.
    /// </summary>
    private static Wrap WrapMode(JsonElement curve, string name) =>
        curve.TryGetProperty(name, out var mode) && Enum.TryParse<Wrap>(mode.GetString(), out var wrap) && Enum.IsDefined(wrap)
            ? wrap
            : throw new JsonException($"A curve needs its \"{name}\": {string.Join(", ", Enum.GetNames<Wrap>())}.");
}
