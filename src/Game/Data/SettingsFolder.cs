using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Orvo.Game.Data;

/// <summary>A large record whose fields stand in several files of one folder, one for each topic, so that people can work side by side.</summary>
internal static class SettingsFolder
{
    /// <summary>It is an error of the data when a file names something unknown, when two files set the same name, and when a required value is missing.</summary>
    public static T Read<T>(string folder) where T : class
    {
        var all = new JsonObject();
        var format = new JsonSerializerOptions(DataFile.Strict) { RespectRequiredConstructorParameters = true };
        var reading = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        var files = Directory.GetFiles(Path.Combine(ContentFolder.Path, folder), "*.json").Order(StringComparer.Ordinal).ToArray();
        foreach (var file in files)
        {
            try
            {
                foreach (var (name, value) in JsonNode.Parse(File.ReadAllText(file), documentOptions: reading)!.AsObject())
                    all.Add(name, value?.DeepClone());
            }
            catch (Exception fault) when (fault is JsonException or ArgumentException or InvalidOperationException)
            {
                // For broken text this throws an error that names the line.
                DataFile.Read(file, typeof(JsonObject));
                throw new InvalidDataException($"{file}: {fault.Message}", fault);
            }
        }
        try
        {
            return all.Deserialize<T>(format)!;
        }
        catch (JsonException fault)
        {
            // Only when a file is read by itself does the error name its line.
            var part = new JsonSerializerOptions(DataFile.Strict) { TypeInfoResolver = DataFile.Strict.TypeInfoResolver!.WithAddedModifier(LeaveToOthers) };
            foreach (var file in files) DataFile.Parse<T>(file, File.ReadAllText(file), part);
            throw new InvalidDataException($"{folder}: {fault.Message}", fault);
        }

        // A required value of the record itself may stand in another file. One of an entry stands with that entry.
        static void LeaveToOthers(JsonTypeInfo type)
        {
            if (type.Type != typeof(T)) return;
            foreach (var property in type.Properties) property.IsRequired = false;
        }
    }
}
