using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Contract.Scripts;

/// <summary>
/// Something that the server does for a player, by the path that it is known under. The game and the server use the same entry of the tables beside
/// this file, so that a wrong name or argument doesn't compile.
/// </summary>
public record Operation(string Path);

/// <summary>An operation with an argument, whose members travel under their own names.</summary>
public record Operation<T>(string Path);

/// <summary>A server script: a method of one of its handlers.</summary>
public sealed record Script(string Handler, string Method) : Operation($"sh/{Handler}/{Method}");

public sealed record Script<T>(string Handler, string Method) : Operation<T>($"sh/{Handler}/{Method}");

/// <summary>A function of the social services, which answers with a packed result: whether it went well.</summary>
public sealed record Function<T>(string Name) : Operation<T>($"function/{Name}");

/// <summary>A function that answers with a value.</summary>
public sealed record Function<T, TValue>(string Name) : Operation<T>($"function/{Name}");

/// <summary>A function that needs no argument, and answers with a value.</summary>
public sealed record FunctionOf<TValue>(string Name) : Operation($"function/{Name}");

/// <summary>The argument of scripts about one thing of the player's, or about another player.</summary>
public sealed record ById(string id);

public sealed record ByIds(string[] ids);

/// <summary>The argument of scripts about one car.</summary>
public sealed record ByCar(string cid);

public sealed record Value<T>(T v);

/// <summary>Writes an enumeration as its number, where names are the rule. Reads both, and nothing that isn't defined.</summary>
public sealed class ByNumber<T> : JsonConverter<T> where T : struct, Enum
{
    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var text = reader.TokenType switch
        {
            JsonTokenType.String => reader.GetString(),
            JsonTokenType.Number when reader.TryGetInt32(out var number) => number.ToString(),
            _ => null,
        };
        return Enum.TryParse<T>(text, out var value) && Enum.IsDefined(value) ? value : throw new JsonException($"This is no {typeof(T).Name}.");
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteNumberValue(Convert.ToInt32(value));
}
