using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Foundation;

/// <summary>
/// Everything that a designer sets: scenes, modes, prices, rewards, sounds, colours. The values stand in content/settings/OrvoSettings, one file
/// a topic; what no file names keeps the default given here. A subsystem adds the settings of its own records in a part of its own.
/// </summary>
public partial class OrvoSettings
{
    private const string Folder = "settings/OrvoSettings";
    private static readonly Lazy<OrvoSettings> Loaded = new(Read);

    public static OrvoSettings Instance => Loaded.Value;

    /// <summary>Puts the files together. A name that no setting has, or that two files set, is an error of the data.</summary>
    private static OrvoSettings Read()
    {
        var all = new JsonObject();
        var reading = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        foreach (var file in Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, Folder), "*.json").Order(StringComparer.Ordinal))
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
        var format = new JsonSerializerOptions(DataFile.Format) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };
        var settings = all.Deserialize<OrvoSettings>(format)!;
        ItemSettings.Rates = new DetailRates
        {
            sellCarCoef = settings.sellCarCoef,
            sellDetailCoef = settings.sellDetailCoef,
            detailRepairCoef = settings.detailRepairCoef,
            speedUpDetailRepairPrices = settings.speedUpDetailRepairPrices,
        };
        return settings;
    }
}
