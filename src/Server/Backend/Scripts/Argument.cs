using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Contract.Social;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Reads what clients send: complete, of the right kind and within its range, or not at all.</summary>
internal static class Argument
{
    private static readonly JsonSerializerOptions strict = new()
    {
        IncludeFields = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters = { new DefinedEnumConverter(), new TextsConverter() },
    };

    public static T Read<T>(string? json)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json ?? "null", strict) ?? throw new Refusal(ErrorCode.INVALID_INPUT, "The request has no argument.");
        }
        catch (JsonException)
        {
            throw new Refusal(ErrorCode.INVALID_INPUT, "The request's argument can't be read.");
        }
    }

    /// <summary>Reads the body of a request. What can't be read is a <see cref="JsonException"/> here, and no refusal.</summary>
    public static async ValueTask<T> Read<T>(Stream json, CancellationToken cancel) =>
        await JsonSerializer.DeserializeAsync<T>(json, strict, cancel) ?? throw new JsonException();

    /// <summary>Refuses a list of texts with null in it, which nullable annotations don't check.</summary>
    private sealed class TextsConverter : JsonConverter<string[]>
    {
        public override string[] Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException();
            var texts = new List<string>();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                texts.Add(reader.TokenType == JsonTokenType.String ? reader.GetString()! : throw new JsonException());
            return [.. texts];
        }

        public override void Write(Utf8JsonWriter writer, string[] value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>Reads an enumeration by name or number, and nothing that it doesn't define.</summary>
    private sealed class DefinedEnumConverter : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsEnum;

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type))!;
    }

    private sealed class Converter<T> : JsonConverter<T> where T : struct, Enum
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var text = reader.TokenType switch
            {
                JsonTokenType.String => reader.GetString(),
                JsonTokenType.Number when reader.TryGetInt32(out var number) => number.ToString(),
                _ => null,
            };
            return Enum.TryParse<T>(text, out var value) && Enum.IsDefined(value) ? value : throw new JsonException();
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
    }
}
