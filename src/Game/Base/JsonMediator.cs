using System.Text.Json;
using Orvo.Contract;

namespace Orvo.Game.Base;

/// <summary>
/// Writes an object of any type as the JSON that is stored and sent. Members keep their declared names, enumerations travel by name.
/// </summary>
public static class JsonMediator
{
    /// <summary>Nothing in the game reads it.</summary>
    public const string EMPTY_JSON = "{}";

    public static string SerializeObject(object? value) =>
        JsonSerializer.Serialize(value, value?.GetType() ?? typeof(object), ContractJson.Options);
}
