using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The catalogue that many screens and builders share: cards, tuning parts, clothes, countries.</summary>
public partial class OrvoDatabase
{
    public const string DefaultLanguageGroupShortName = "ENG";

    private static readonly string[] CardAtlases = ["Cards/UI_1", "Cards/UI_2", "Cards/UI_3"];
    private static readonly Lazy<OrvoDatabase> Loaded = new(Read);

    public static OrvoDatabase Instance => Loaded.Value;

    // Sprite names by the card's rarity.
    public string[] cardsBgSprite = [];
    public string[] cardsInstalledSprite = [];
    // Sprite names by the card's kind of detail.
    public string[] cardsItemsSprite = [];
    public string[] cardsItemsShadowSprite = [];

    /// <summary>Only stored. How far the player sees is his own setting, <see cref="SettingKeys.RenderDistance"/>.</summary>
    public float renderDistance = 1;
    /// <summary>How many metres the cameras see when that setting is lowest.</summary>
    public float cameraMinDistance = 500;
    /// <summary>How many metres they see when it is highest.</summary>
    public float cameraMaxDistance = 1000;
    /// <summary>The same for single layers, which end earlier.</summary>
    public Distance[] distance = [];

    public GeneralTuning[] generalTuning = [];
    public CarTuning[] carsTuning = [];
    public CharacterCustomization[] characterCustomizations = [];
    public AnimationCustomization[] animationCustomization = [];
    public Dictionary<SkinType, List<SkinPreset>> skinPresets = [];
    /// <summary>A "sample" is a saved look, here and below. These are the ones with which the player begins, one for each place.</summary>
    [JsonIgnore] public List<BufferedCharacterConfig> skinSamples = [];
    /// <summary>What a place for one more saved look costs.</summary>
    public CurrencyAmount increaseSamplesCountPrice = new(Currency.GL, 100);
    public List<LanguageGroup> languageGroups = [];
    /// <summary>A country's position is its id.</summary>
    public List<string> allCountries = [];

    private Task<Dictionary<string, Sprite>>? spritesCards;

    /// <summary>How many looks a player can save once he has bought all places for them.</summary>
    public int maxSamplesCount => skinSamples.Count;

    /// <summary>Loads the pictures of the detail cards. They take long to draw the first time, so ask for them before they are needed.</summary>
    public Task<Dictionary<string, Sprite>> LoadCardSprites() => spritesCards ??= Task.Run(static () =>
        CardAtlases.SelectMany(static path => Assets.Load<SpriteAtlas>(path)?.Sprites ?? new Dictionary<string, Sprite>()).ToDictionary());

    /// <summary>A picture of the detail cards.</summary>
    public Sprite? GetSpriteByNameAndType(string name, SpriteType type)
    {
        if (type != SpriteType.Cards) return null;
        var known = LoadCardSprites().GetAwaiter().GetResult();
        // Where nothing draws card pictures, as in tests, there are none at all. Then a missing one is no error, and the next call looks again.
        if (known.Count == 0) UnloadUnusedSprites();
        if (!known.TryGetValue(name, out var found) && known.Count > 0) Log.Error($"Can't find sprite by Name: {name}");
        return found;
    }

    /// <summary>Forgets the card pictures; the next one asked for brings them back.</summary>
    public void UnloadUnusedSprites() => spritesCards = null;

    /// <summary>An item that fits every car, by its id: "Any_vnl_3_15". None when there is no such item.</summary>
    public TuningItem? GetGeneralTuningItem(string id)
    {
        var parts = id.Split('_');
        if (parts.Length < 4 || !Enum.TryParse<TunningType>(parts[1], out var type) || !int.TryParse(parts[2], out var group)
            || !int.TryParse(parts[3], out var item))
            return null;
        if (type == TunningType.discs) group = TuningIds.GetDisksTuningGroup(group);
        return Array.Find(generalTuning, tuning => tuning.tunningType == type)?.groups.ElementAtOrDefault(group)?.items.ElementAtOrDefault(item);
    }

    /// <summary>What can be exchanged on a car at one place; nothing for kinds that all cars share.</summary>
    public List<TuningItem> GetCarTuningItems(string carName, TunningType type) =>
        carsTuning.First(car => car.carName == carName).groups.FirstOrDefault(group => group.tunningType == type)?.items ?? [];

    public TuningItem? GetCarTuningItem(string carName, TunningType type, int index) =>
        GetCarTuningItems(carName, type).ElementAtOrDefault(index);

    public int GetCountryIdBySystemLanguage() =>
        languageGroups.Find(group => group.groupName == App.Language) is { } group ? allCountries.IndexOf(group.countries[0]) : 0;

    /// <summary>The language group of a country. Ids come from other players too; an unknown one counts as English.</summary>
    public string GetLanguageGroupShortNameByCID(int countryID) =>
        allCountries.ElementAtOrDefault(countryID) is { } country && languageGroups.Find(group => group.countries.Contains(country)) is { } group
            ? group.groupShortName
            : DefaultLanguageGroupShortName;

    /// <summary>Whether a country shares the player's language; his own country is the stored one unless given.</summary>
    public bool IsMyLanguageGroupHasCID(int countryID, int myCountryID = -1)
    {
        if (myCountryID == -1) myCountryID = Store.Main.GetInt(SettingKeys.Country);
        var mine = GetLanguageGroupShortNameByCID(myCountryID);
        return allCountries.ElementAtOrDefault(countryID) is { } country
            && languageGroups.Find(group => group.groupShortName == mine)?.countries.Contains(country) == true;
    }

    private static OrvoDatabase Read()
    {
        var database = SettingsFolder.Read<OrvoDatabase>("settings/OrvoDatabase");
        database.ListTuning(OrvoSettings.Economy);
        database.ListClothes(OrvoSettings.Economy.Avatar);
        return database;
    }
}
