using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Orvo;

/// <summary>
/// Reads files that people write by hand: an unknown name in them is an error, and each error names its line. Engine and Contract don't reference
/// each other, so both compile this file.
/// </summary>
internal static class HandWritten
{
    public static JsonSerializerOptions Strict(JsonSerializerOptions format) => new(format)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { DropComputed } },
    };

    public static InvalidDataException Fault(string file, JsonException slip)
    {
        var line = slip.LineNumber is { } number ? $", line {number + 1}" : "";
        // Each path begins with a "$" for the whole file.
        var place = slip.Path is { Length: > 2 } path ? $", {path[(path[1] == '.' ? 2 : 1)..]}" : "";
        return new InvalidDataException($"{file}{line}{place}: {Words(slip.Message)}", slip);
    }

    /// <summary>
    /// Drops the properties that are worked out from others: a value for one of them in a file would be ignored in silence, and so becomes an error.
    /// </summary>
    private static void DropComputed(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        for (var i = type.Properties.Count - 1; i >= 0; i--)
            if (type.Properties[i] is { Set: null, AssociatedParameter: null, IsExtensionData: false }) type.Properties.RemoveAt(i);
    }

    /// <summary>The framework's message in fewer words, and without the place, which is told before it.</summary>
    private static string Words(string message)
    {
        const string Unknown = "The JSON property '", Place = " Path: ";
        if (message.StartsWith(Unknown, StringComparison.Ordinal)) return $"there is no \"{message[Unknown.Length..].Split('\'')[0]}\" here.";
        return message.IndexOf(Place, StringComparison.Ordinal) is >= 0 and var end ? message[..end] : message;
    }
}
