using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>What is played in a room; rooms carry the number.</summary>
public enum GameType
{
    Race = 0,
    Drift = 1,
    Crown = 2,
    Bomb = 3,
    FreeRoam = 4,
    Hunt = 5,
    SkillsTest = 6,
    RedLightGreenLight = 7,
    TrainingRace = 8,
    Event = 9,
    Unknown = 99,
}

/// <summary>The map of a room, which carries the number. Only maps with a scene of the same name are built; nothing leads to the others.</summary>
public enum Maps
{
    Desert = 0,
    Stadium = 1,
    SPB = 2,
    Colosseum = 3,
    WinterLake = 4,
    Junk = 5,
    Gymkhana = 6,
    GymkhanaArena = 7,
    Skilltest = 8,
    Detroit = 9,
    Tokyo = 10,
    Mountains = 11,
    April1st = 12,
    Mountains_Autumn = 13,
    Colosseum_Winter = 14,
    Mountains_Winter = 15,
    SPB_Winter = 16,
    Detroit_Winter = 17,
    Airfield = 18,
    Beach_Test = 19,
    Beach = 20,
    Detroit_Night = 21,
    SPB_Night = 22,
    SPBWinter = 23,
    ArenaStadium = 24,
    ArenaOnWater = 25,
    ArenaDesert = 26,
    Unknown = 99,
}

/// <summary>How many play a game type, and where. The server may override it with an entry that fills only some of this.</summary>
public class GameTypeSettings
{
    [JsonPropertyName("t")] public GameType gameType;
    [JsonPropertyName("minP"), JsonConverter(typeof(IntStringConverter))] public int minPlayersCount;
    [JsonPropertyName("maxP"), JsonConverter(typeof(IntStringConverter))] public int maxPlayersCount;
    [JsonPropertyName("m")] public List<Maps>? maps;

    /// <summary>Fills the gaps of this entry from another one. An empty list of maps is no gap.</summary>
    public void Merge(GameTypeSettings settings)
    {
        if (minPlayersCount == 0) minPlayersCount = settings.minPlayersCount;
        if (maxPlayersCount == 0) maxPlayersCount = settings.maxPlayersCount;
        maps ??= [.. settings.maps ?? []];
    }
}

/// <summary>A whole number that travels as text; a plain number is read as well.</summary>
public class IntStringConverter : JsonConverter<int>
{
    public override int Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number) return reader.GetInt32();
        return int.TryParse(reader.GetString(), System.Globalization.NumberStyles.Integer, System.Globalization.CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new JsonException("A whole number was expected.");
    }

    public override void Write(Utf8JsonWriter writer, int value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString(System.Globalization.CultureInfo.InvariantCulture));
}
