using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>All countries in the player's language and alphabet. The numbers and ids that are stored and sent are the same for all players.</summary>
public sealed class CountryList
{
    private readonly string[] ids;

    public CountryList()
    {
        ids = [.. OrvoDatabase.Instance.allCountries.OrderBy(NameOf, StringComparer.Create(LocalizationService.Instance.Culture, ignoreCase: true))];
        Names = [.. ids.Select(NameOf)];
    }

    public IReadOnlyList<string> Names { get; }

    /// <summary>A country as the player calls it. One that the game doesn't know keeps its id.</summary>
    public static string NameOf(string id) =>
        LocalizationService.Instance.HasKey("region_" + id) ? LocalizationService.Instance.GetTextByKey("region_" + id) : id;

    public string IdAt(int place) => ids[place];

    public int NumberAt(int place) => OrvoDatabase.Instance.allCountries.IndexOf(ids[place]);

    /// <summary>Where a country stands in the list; none for one that the game doesn't know.</summary>
    public int? PlaceOf(string? id) => Array.FindIndex(ids, known => known.Equals(id, StringComparison.OrdinalIgnoreCase)) is >= 0 and var place ? place : null;

    public int? PlaceOf(int number) => PlaceOf(OrvoDatabase.Instance.allCountries.ElementAtOrDefault(number));
}
