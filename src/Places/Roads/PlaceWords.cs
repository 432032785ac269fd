using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Places.Roads;

/// <summary>Reads places where a setting asks for one: a pose or a position, a list of them, or a way through them.</summary>
internal static class PlaceWords
{
    public static JsonSerializerOptions Format(MapWorld world)
    {
        var format = new JsonSerializerOptions(DataFile.Format) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };
        Add(static place => place);
        Add(static place => (Vector3)place.position);
        Add(static place => (Vector3Serializable)place.position);
        format.Converters.Add(new Path(world));
        format.Converters.Add(new Thing(world));
        return format;

        void Add<T>(Func<TRS, T> take)
        {
            format.Converters.Add(new One<T>(world, take));
            format.Converters.Add(new Many<List<T>>(world, places => [.. places.Select(take)]));
            format.Converters.Add(new Many<T[]>(world, places => [.. places.Select(take)]));
        }
    }

    private abstract class Converter<T> : JsonConverter<T>
    {
        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>A text is a place. Any other value is a size or another plain vector.</summary>
    private sealed class One<T>(MapWorld world, Func<TRS, T> take) : Converter<T>
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType == JsonTokenType.String
            ? take(world.FindOne(reader.GetString()!))
            : JsonSerializer.Deserialize<T>(ref reader, DataFile.Format);
    }

    private sealed class Many<T>(MapWorld world, Func<IEnumerable<TRS>, T> take) : Converter<T>
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            take(JsonSerializer.Deserialize<string[]>(ref reader, options)!.SelectMany(world.Find));
    }

    private sealed class Path(MapWorld world) : Converter<CurvePath>
    {
        public override CurvePath? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            world.Lay(JsonSerializer.Deserialize<PathDesign>(ref reader, options)!);
    }

    private sealed class Thing(MapWorld world) : Converter<MapThing>
    {
        public override MapThing? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => world.Read(JsonElement.ParseValue(ref reader));
    }
}

/// <summary>A way through places: along the roads, or over open ground.</summary>
internal sealed record PathDesign
{
    /// <summary>Places between which the way follows the roads.</summary>
    public List<Vector3> Through { get; init; } = [];
    /// <summary>Places of a way over open ground. They count only if <see cref="Through"/> is empty.</summary>
    public List<Vector3> Over { get; init; } = [];
    public bool Looped { get; init; }

    /// <summary>Whether the way leads through the air, and not along the ground.</summary>
    public bool Flown { get; init; }

    /// <summary>Metres to each side; by default a little more than the road, and over open ground as much as any <see cref="CurvePath"/>.</summary>
    public float? Width { get; init; }
}
