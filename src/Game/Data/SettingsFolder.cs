using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Orvo.Game.Data;

/// <summary>A large record whose fields stand in several files of one folder, a file a topic, so that people can work side by side.</summary>
internal static class SettingsFolder
{
    /// <summary>A name that the record does not know, one that two files set, and a value that it needs and no file has are errors of the data.</summary>
    public static T Read<T>(string folder)
    {
        var all = new JsonObject();
        var reading = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        foreach (var file in Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, folder), "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                foreach (var (name, value) in JsonNode.Parse(File.ReadAllText(file), documentOptions: reading)!.AsObject())
                    all.Add(name, value?.DeepClone());
            }
            catch (Exception fault) when (fault is JsonException or ArgumentException or InvalidOperationException)
            {
                throw new InvalidDataException($"{file}: {fault.Message}", fault);
            }
        }
        return all.Deserialize<T>(new JsonSerializerOptions(DataFile.Format)
        {
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            RespectRequiredConstructorParameters = true,
        })!;
    }
}
