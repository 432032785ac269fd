using System.Text.Json.Serialization;

namespace Orvo.Contract.Tasks;

public enum TaskDifficulty
{
    Easy,
    Normal,
    Hard,
    Rare,
    Legendary,
}

/// <summary>A daily task. It has a namespace of its own because of the library's type of that name.</summary>
public class Task
{
    [JsonPropertyName("id")] public string Id = "";
    [JsonPropertyName("target")] public float Goal;
    [JsonPropertyName("val"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public float? Progress;
    [JsonPropertyName("gTime"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? Given;
    [JsonPropertyName("claim"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public bool? Claimed;
    /// <summary>Whether the task was given up but keeps its place. The server never sets this: it puts another task there at once.</summary>
    [JsonPropertyName("r"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public bool? Reseted;
    /// <summary>The weight in the draw.</summary>
    public int chance;
    /// <summary>Only stored and sent: nothing reads it.</summary>
    public int group;
    [JsonPropertyName("rewards")] public CurrencyAmount[] Rewards = [];
}
