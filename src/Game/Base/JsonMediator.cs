using System.Text.Json;
using Orvo.Contract;

namespace Orvo.Game.Base;

/// <summary>
/// Objects as JSON and back, the one way for everything that is stored or sent. Members keep their declared names, enumerations travel by name.
/// </summary>
public static class JsonMediator
{
    public const string EMPTY_JSON = "{}";

    public static string SerializeObject(object? value) =>
        JsonSerializer.Serialize(value, value?.GetType() ?? typeof(object), ContractJson.Options);

    /// <summary>No text gives the type's default; a text that does not fit throws <see cref="JsonException"/>.</summary>
    public static T? DeserializeObject<T>(string? json) => ContractJson.Read<T>(json);

    public static string ToJsonCompress(object? value) => Compressor.Compress(SerializeObject(value));

    public static T? FromJsonDecompress<T>(string rawData) => DeserializeObject<T>(Compressor.Decompress(rawData));

    /// <summary>Whether the text has the outline of an object or an array. It is not parsed.</summary>
    public static bool IsValidJson(string? text)
    {
        var trimmed = text.AsSpan().Trim();
        return trimmed.Length > 1 && (trimmed[0], trimmed[^1]) is ('{', '}') or ('[', ']');
    }
}
