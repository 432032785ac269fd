using System.Collections.Concurrent;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Workshop.Peoplemaking.Moves;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Where people come from: bodies and all that they wear. An item is made once out of its design and then kept on disk.</summary>
public static class PeopleWorkshop
{
    private const string BodyPath = "Bodies/";

    private static readonly Lazy<Dictionary<string, GarmentDesign>> Wear = new(static () => PeopleFile.Read<Dictionary<string, GarmentDesign>>("wear"));
    private static readonly ConcurrentDictionary<string, Lazy<CharacterCustomizationPart?>> Made = [];
    private static readonly ConcurrentDictionary<SkinType, CharacterBodyConfig> Configs = [];
    private static readonly Dictionary<SkinType, Lazy<Tailor>> Tailors =
        new[] { SkinType.Male, SkinType.Female }.ToDictionary(static type => type, static type => new Lazy<Tailor>(() => new Tailor(Anatomy.Of(type))));

    /// <summary>All items that have a group and a number: "Shirt/3".</summary>
    public static IEnumerable<string> Items => FaceDesign.Names.Concat(Wear.Value.Keys).Where(static key => !key.Contains("Default"));

    public static void Register()
    {
        Assets.AddFolder("Visuals", static path => Made.GetOrAdd(path, static path => new(() => Make(path))).Value);
        Assets.AddFolder("BodyConfigs", static name => Enum.TryParse<SkinType>(name, out var type) && type != SkinType.Default ? Config(type) : null);
        foreach (var type in Tailors.Keys) Template.Register(BodyPath + type, body => BodyTemplate.Build(body, Anatomy.Of(type)));
    }

    /// <summary>Forgets the items in memory; those on disk stay.</summary>
    public static void Forget()
    {
        foreach (var path in Made.Keys) Assets.Unload("Visuals/" + path);
        Made.Clear();
    }

    private static CharacterBodyConfig Config(SkinType type) => Configs.GetOrAdd(type, static type => new CharacterBodyConfig
    {
        Id = type.ToString(),
        skinType = type,
        ArmaturePrefab = BodyPath + type,
        AnimatorController = new MoveBook(Anatomy.Of(type)).Write(),
        _skinMaterialMap =
        {
            [OrvoDatabase.SkinBrightness.Default] = PeopleMaterials.Skin,
            [OrvoDatabase.SkinBrightness.Dark] = PeopleMaterials.DarkSkin,
            [OrvoDatabase.SkinBrightness.Pale] = PeopleMaterials.PaleSkin,
        },
        DefaultBodyParts = [.. Enumerable.Range(0, 7).Select(slot => Assets.Load<CharacterCustomizationPart>($"Visuals/{type}/{(SkinPartType)slot}/Default")).OfType<CharacterCustomizationPart>()],
    });

    /// <summary>The text of an item's design, and what makes it.</summary>
    private static (string Design, Func<Sheet> Make)? Recipe(SkinType type, Anatomy anatomy, string slot, string key)
    {
        if (slot == nameof(SkinPartType.Face) && (key == "Face/Default" || FaceDesign.Names.Contains(key)))
        {
            var face = FaceDesign.Read(type, key);
            return (PeopleFile.Write(face), () => new FaceMaker(anatomy, face).Make());
        }
        return Wear.Value.TryGetValue($"{type}/{key}", out var design) || Wear.Value.TryGetValue(key, out design) ? (PeopleFile.Write(design), () => Tailors[type].Value.Sew(design)) : null;
    }

    // "Male/Body/Shirt/13" or "Male/Hair/Default".
    private static CharacterCustomizationPart? Make(string path)
    {
        var words = path.Split('/');
        if (words.Length is not (3 or 4) || !Enum.TryParse<SkinType>(words[0], out var type) || !Tailors.ContainsKey(type)) return null;
        var key = words.Length == 3 ? $"{words[1]}/Default" : $"{words[2]}/{words[3]}";
        var anatomy = Anatomy.Of(type);
        if (Recipe(type, anatomy, words[1], key) is not var (design, sew)) return null;
        var file = MadeThings.PathOf("people", $"{type}.{key.Replace('/', '.')}", PeopleFile.TextOf("bodies") + design, ".item");
        var item = ItemFile.Read(file, anatomy.Bones.BindPoses);
        if (item is null)
        {
            item = Finisher.Finish(sew(), anatomy, key);
            item.Write(file);
        }
        MadeThings.Use(file);
        return new CharacterCustomizationPart
        {
            Name = words[^1],
            Mesh = item.Meshes[0],
            Levels = [.. item.Meshes.Skip(1).Select(static (mesh, level) => new DetailLevel(Finisher.Distances[level], mesh))],
            NeedReplaceToDefault = words[1] == nameof(SkinPartType.Hair) && Wear.Value.GetValueOrDefault(key)?.Tall == true,
            MaterialDatas = [.. item.Stuffs.Select(static stuff => new MaterialData { Type = PeopleMaterials.TypeOf(stuff), Material = PeopleMaterials.Of(stuff) })],
        };
    }
}
