using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Reads what designers write about people, in content/people; places and sizes are [x, y, z].</summary>
internal static class PeopleFile
{
    private static readonly JsonSerializerOptions Format = new(DataFile.Strict) { Converters = { new Places() } };

    public static string TextOf(string name) => File.ReadAllText(Path.Combine(ContentFolder.Path, "people", name + ".json"));

    public static T Read<T>(string name) where T : class => DataFile.Parse<T>($"people/{name}.json", TextOf(name), Format);

    public static T Parse<T>(string text) => JsonSerializer.Deserialize<T>(text, Format)!;

    /// <summary>All that a design says, as text. When it changes, the item is made anew.</summary>
    public static string ToText<T>(T design) => JsonSerializer.Serialize(design, Format);

    private sealed class Places : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader, options) is [var x, var y, var z] ? new(x, y, z) : throw new JsonException("A place is [x, y, z].");

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new[] { value.X, value.Y, value.Z }, options);
    }
}
