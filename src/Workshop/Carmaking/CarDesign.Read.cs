using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Workshop.Carmaking;

public sealed partial record CarDesign
{
    // A misspelt name in a design is a mistake that nobody would see on the car.
    private static readonly JsonSerializerOptions Options = new(DataFile.Format) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };

    /// <summary>The car's name in lists and paths.</summary>
    [JsonIgnore]
    public string Id { get; init; } = "";

    public static CarDesign Read(string id, string text) =>
        (JsonSerializer.Deserialize<CarDesign>(text, Options) ?? throw new FormatException($"The design of {id} is empty.")) with { Id = id };
}
