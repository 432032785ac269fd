using System.Text.Json.Serialization;

namespace Orvo.Workshop.Carmaking;

public sealed partial record CarDesign
{
    /// <summary>The car's name in lists and paths.</summary>
    [JsonIgnore]
    public string Id { get; init; } = "";

    public static CarDesign Read(string id, string text) => DataFile.Parse<CarDesign>($"cars/designs/{id}.json", text) with { Id = id };
}
