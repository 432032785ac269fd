using System.Text.Json;
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Shell;

namespace Orvo.Tests.Workshop;

/// <summary>Names in a table that stand for something elsewhere: a text, a sound, a picture, a car. Prizes and prices are checked with the economy's tables.</summary>
public sealed class ContentTests : WholeGame
{
    private const string Settings = "settings/OrvoSettings/", Street = "settings/StreetTasks/";

    /// <summary>The files, the path to the names in them (* is every entry, : the entries' own names), and the check that a name stands for something.</summary>
    private static readonly (string Files, string Path, Func<string, bool> Knows)[] Names =
    [
        ("Camera/GarageZoomSettings.json", "cameraOrbits.:", IsInGarage),
        ("CarPainting/RimsTextureManager.json", "texturedDisks.*.texture", static path => Assets.LoadIfAny<Texture>(path) is not null),
        ("DriveSkillSets/*.json", "driveSkills.*.localKey", IsText),
        ("DriveSkillSets/*.json", "driveSkills.*.icon", IsSign),
        ("DriveSkillSets/Drift.json", "driveSkills.*.angleTable.*.localKey", IsText),
        ("DriveSkillSets/Drift.json", "driveSkills.*.withTransitionLocalKey", IsText),
        ("cars/handling.json", ":", IsCar),
        ("clans/look.json", "sounds.*", IsClip),
        ("clans/look.json", "sounds.buyCars.:", IsPack),
        ("clans/look.json", "sounds.buyCars.*", IsClip),
        ("economy/clans.json", "roleConfig.Permissions.*.RoleId", static role => IsText("clanRole_" + role)),
        ("economy/tasks.json", "learning.*.id", static task => OrvoSettings.Instance.taskDescriptionMap.ContainsKey(task)),
        ("economy/tasks.json", "pool.*.*.id", static task => OrvoSettings.Instance.taskDescriptionMap.ContainsKey(task)),
        ("settings/Collections/collections.json", "collections.*.place", IsPlace),
        ("settings/Collections/collections.json", "collections.*.icon", IsSign),
        ("settings/Collections/collections.json", "hidden.:", IsPlace),
        ("settings/OrvoDatabase/countries.json", "languageGroups.*.groupShortName", static language => IsText("spoken_" + language)),
        ("settings/OrvoDatabase/tuning.json", "customItems.*", IsCar),
        (Settings + "cars.json", "carsForNewcomers.*", IsCar),
        (Settings + "cars.json", "accessoryRandomSounds.*.car", IsCar),
        (Settings + "cars.json", "accessoryRandomSounds.*.sound", Sound.Exists),
        (Settings + "cars.json", "collections.*.name", IsText),
        (Settings + "cars.json", "perks.*.perkType", static perk => Enum.TryParse<DetailPerk>(perk, out var known) && IsText($"perk{(int)known}")),
        (Settings + "look.json", "currenciesVisual.*.iconCode", static icon => IconSheet.Standard.Names.Any(name => icon == $"<sprite={name}>")),
        (Settings + "modes.json", "mapsSettingsForSkillsTest.*.pathConfigDatas.*.IdCar.*", IsPack),
        (Settings + "passes.json", "eventViewConfig.*.*.place", IsPlace),
        (Settings + "players.json", "customerSupportMenu.*.nameProblem", IsText),
        (Settings + "players.json", "customerSupportMenu.*.solvingProblem", IsText),
        (Settings + "presents.json", "clickerLevelVisuals.*.sprite", static path => Assets.LoadIfAny<Sprite>(path) is not null),
        (Settings + "roulettes.json", "rouletteVisuals.:", static id => OrvoSettings.Economy.Roulettes.TryGetById(id, out _)),
        (Settings + "roulettes.json", "rouletteVisuals.*.character", IsLook),
        (Settings + "sounds.json", "carSoundConfigs.*.carName", IsCar),
        (Settings + "tasks.json", "taskDescriptionMap.*.spriteId", IsSign),
        (Settings + "tasks.json", "taskDescriptionMap.*.tooltip.value", static value =>
            IsText(value) || Enum.TryParse<GameType>(value, out _) || Enum.TryParse<GarageExtension>(value, out _) || OrvoSettings.Economy.Collections.ContainsKey(value)),
        (Settings + "world.json", "VororuvCansConfig.pickupClip", IsClip),
        ("settings/SpecialEvent/rooms.json", "miniGames.*.*.boosters.*", static kind =>
            Enum.TryParse<Booster.BoosterType>(kind, out var known) && PickupLooks.GetBoosterIcon(known) is not null),
        (Street + "april.json", "aprilChallenges.*.HintKey", IsText),
        (Street + "deliveries.json", "deliveries.*.cargos.*.name", IsText),
        ("sounds/engines.json", ":", IsCar),
        ("world/*.json", "*.event", Sound.Exists),
        ("world/*.json", "*.speaker", IsText),
        ("world/*.json", "*.says.*", IsText),
    ];

    [Fact]
    public void Every_name_in_a_table_stands_for_something()
    {
        Scenes.Load(OrvoSettings.Instance.GarageSceneNameIgnoreRoulette);
        foreach (var (files, path, knows) in Names)
        {
            var folder = new DirectoryInfo(Path.Combine(ContentFolder.Path, Path.GetDirectoryName(files)!));
            var found = folder.EnumerateFiles(Path.GetFileName(files), SearchOption.AllDirectories)
                .SelectMany(file => Follow((JsonElement)DataFile.Read(file.FullName, typeof(JsonElement))!, path.Split('.'))).Distinct().ToList();
            Assert.True(found.Count > 0, $"{files} has no {path}.");
            Assert.True(found.TrueForAll(name => knows(name)), $"{files}, {path}: nobody knows {string.Join(", ", found.Where(name => !knows(name)))}.");
            // A misspelt name would be noticed.
            Assert.DoesNotContain(found, name => knows(name + "x"));
        }
    }

    [Fact]
    public void Loading_screens_prepare_shaders_and_places_that_exist()
    {
        foreach (var line in File.ReadLines(SceneLoader.Draws))
        {
            var (kind, places) = (line[..line.IndexOf(": ", StringComparison.Ordinal)], line[(line.IndexOf(": ", StringComparison.Ordinal) + 2)..]);
            Assert.True(kind.StartsWith("Canvas ", StringComparison.Ordinal) || Material.Exists(kind.Split(' ')[0]), line);
            Assert.All(places.Split(' '), static place => Assert.True(Scenes.Exists(place), place));
        }
    }

    private static IEnumerable<string> Follow(JsonElement at, ReadOnlySpan<string> path)
    {
        if (path.Length == 0) return at.ValueKind == JsonValueKind.String ? [at.GetString()!] : [];
        var (step, rest) = (path[0], path[1..].ToArray());
        return (at.ValueKind, step) switch
        {
            (JsonValueKind.Array, "*") => at.EnumerateArray().SelectMany(entry => Follow(entry, rest)),
            (JsonValueKind.Object, "*") => at.EnumerateObject().SelectMany(entry => Follow(entry.Value, rest)),
            (JsonValueKind.Object, ":") => at.EnumerateObject().Select(static entry => entry.Name),
            (JsonValueKind.Object, _) when at.TryGetProperty(step, out var next) => Follow(next, rest),
            _ => [],
        };
    }

    private static bool IsText(string key) => LocalizationService.Instance.HasKey(key);
    private static bool IsClip(string name) => Assets.LoadIfAny<SoundClip>(Sound.ClipFolder + name) is not null;
    private static bool IsCar(string id) => CarList.Find(id) is not null;
    private static bool IsPack(string id) => OrvoSettings.Economy.Pack(id) is not null;
    private static bool IsPlace(string name) => Assets.LoadIfAny<Sprite>("PlacePictures/" + name) is not null;
    private static bool IsLook(string id) => Record.Exception(() => OrvoSettings.Economy.GarmentsOf(id)) is null;
    private static bool IsSign(string letter) => letter.Length == 1 && Font.Icons.Outline(letter, 1).Bounds != Font.Icons.Outline("\uFFFF", 1).Bounds;
    private static bool IsInGarage(string name) => Scenes.Find(name, hidden: true) is not null;
}
