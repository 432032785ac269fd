using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Reads what clients send: complete, of the right kind and within its range, or not at all.</summary>
internal static class Argument
{
    private static readonly JsonSerializerOptions strict = new()
    {
        IncludeFields = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters = { new DefinedEnumConverter() },
    };

    public static T Read<T>(string? json)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json ?? "null", strict) ?? throw new Refusal("The request has no argument.");
        }
        catch (JsonException)
        {
            throw new Refusal("The request's argument can't be read.");
        }
    }

    public static async ValueTask<T> Read<T>(Stream json, CancellationToken cancel) =>
        await JsonSerializer.DeserializeAsync<T>(json, strict, cancel) ?? throw new JsonException();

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
