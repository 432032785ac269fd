using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Engine;

/// <summary>Data that designers write: JSON with comments, enums by name, vectors as {x, y, z}.</summary>
public static class DataFile
{
    public static readonly JsonSerializerOptions Format = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        WriteIndented = true,
        IndentSize = 2,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new JsonStringEnumConverter(), new ColorConverter(), new CurveConverter() },
    };

    /// <summary>The same for what was written by hand: an unknown name is an error, because nobody would notice it in the game.</summary>
    public static readonly JsonSerializerOptions Strict = HandWritten.Strict(Format);

    /// <exception cref="InvalidDataException">Something in the file is wrong; the message names the line.</exception>
    public static object? Read(string file, Type type) => Parse(file, File.ReadAllText(file), type, Strict);

    /// <param name="path">Where the file lies in the content folder.</param>
    /// <inheritdoc cref="Read(string, Type)"/>
    public static T Read<T>(string path) where T : class =>
        (T?)Read(Path.Combine(ContentFolder.Path, path), typeof(T)) ?? throw new InvalidDataException($"{path} is empty.");

    /// <summary>Understands the text of a file.</summary>
    /// <inheritdoc cref="Read(string, Type)"/>
    public static T Parse<T>(string file, string text, JsonSerializerOptions? format = null) where T : class =>
        (T?)Parse(file, text, typeof(T), format ?? Strict) ?? throw new InvalidDataException($"{file} is empty.");

    /// <summary>The mistake in a data file that has caused this fault; null when something else did.</summary>
    public static InvalidDataException? SlipIn(Exception? fault)
    {
        while (fault is not (null or InvalidDataException { InnerException: JsonException })) fault = fault.InnerException;
        return (InvalidDataException?)fault;
    }

    private static object? Parse(string file, string text, Type type, JsonSerializerOptions format)
    {
        try
        {
            return JsonSerializer.Deserialize(text, type, format);
        }
        catch (JsonException fault)
        {
            throw HandWritten.Fault(file, fault);
        }
    }

    private sealed class ColorConverter : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String && Color.TryParse(reader.GetString(), out var color)
                ? color
                : throw new JsonException("A colour is written like \"#FF7A1A\".");

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) =>
            writer.WriteStringValue("#" + value.ToHex() + (value.A < 1 ? $"{(byte)MathF.Round(value.A * 255):X2}" : ""));
    }

    /// <summary>A curve as its points, [[0, 0], [1, 5]], smooth by itself; or with the slopes into and out of each, [time, value, in, out].</summary>
    private sealed class CurveConverter : JsonConverter<Curve>
    {
        public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var points = JsonSerializer.Deserialize<float[][]>(ref reader, options)!;
            if (points.All(point => point.Length == 2)) return Curve.Through([.. points.Select(point => (point[0], point[1]))]);
            if (points.Any(point => point.Length != 4)) throw new JsonException("A point of a curve is [time, value] or [time, value, in, out].");
            return new Curve(points.Select(point => new CurveKey(point[0], point[1], point[2], point[3])));
        }

        public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value.Keys.Select(key => new[] { key.Time, key.Value, key.In, key.Out }), options);
    }
}
