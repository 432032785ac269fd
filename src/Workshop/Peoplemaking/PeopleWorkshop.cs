using System.Collections.Concurrent;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Workshop.Peoplemaking.Moves;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Makes people: their bodies and everything that they wear. An item is made once from its design and then kept on disk.</summary>
public static class PeopleWorkshop
{
    private const string BodyPath = "Bodies/";

    /// <summary>For somebody who sits: the most flare and the deepest pleats of a skirt, the hem of a coat, and how loose it may be.</summary>
    private const float SeatedFlare = 2, SeatedPleats = 3, SeatedHem = 0.75f, SeatedLoose = 5;

    private static readonly Lazy<Dictionary<string, GarmentDesign>> Wear = new(static () => PeopleFile.Read<Dictionary<string, GarmentDesign>>("wear"));
    private static readonly ConcurrentDictionary<string, Lazy<CharacterCustomizationPart?>> Made = [];
    private static readonly ConcurrentDictionary<SkinType, CharacterBodyConfig> Configs = [];
    private static readonly Dictionary<SkinType, Lazy<Tailor>> Tailors =
        new[] { SkinType.Male, SkinType.Female }.ToDictionary(static type => type, static type => new Lazy<Tailor>(() => new Tailor(Anatomy.Of(type))));

    /// <summary>All items that have a group and a number: "Shirt/3".</summary>
    public static IEnumerable<string> Items => FaceDesign.Names.Concat(Wear.Value.Keys).Where(static key => !key.Contains("Default"));

    public static void Register()
    {
        Assets.AddFolder("Visuals", static path => Made.GetOrAdd(path, static path => new(() => Make(path))).Value, mayLack: true);
        Assets.AddFolder("BodyConfigs", static name => Enum.TryParse<SkinType>(name, out var type) && type != SkinType.Default ? Config(type) : null);
        WearPictures.Register();
        Template.Register(nameof(Phone), Phone.Build);
        ShirtPrints.Register();
        foreach (var type in Tailors.Keys) Template.Register(BodyPath + type, body => BodyTemplate.Build(body, Anatomy.Of(type)));
    }

    /// <summary>Makes the items that are missing on disk: those that everybody wears at first, or all that can be worn.</summary>
    public static void MakeAll(bool onlyStock = false)
    {
        var paths = from type in Tailors.Keys
                    from place in Enum.GetValues<SkinPartType>().Where(static place => place != SkinPartType.Default)
                    from item in (onlyStock ? WornAtFirst(type, place) : Sold(type, place)).Prepend("Default")
                    select $"{type}/{place}/{item}";
        // Only two at a time, because the making of one item is itself shared out among the processor's cores.
        Parallel.ForEach(paths, new ParallelOptions { MaxDegreeOfParallelism = 2 }, static path => Make(path));
    }

    private static IEnumerable<string> WornAtFirst(SkinType type, SkinPartType place) => OrvoDatabase.Instance.skinSamples
        .Where(look => look.SkinType == type).Select(look => look.SkinParts[(int)place])
        .Where(static part => part.group != SkinPartGroup.Default).Select(static part => $"{part.group}/{part.id}").Distinct();

    private static IEnumerable<string> Sold(SkinType type, SkinPartType place) => OrvoDatabase.Instance.GetCharacterCustomizationGroups(type, place)
        .SelectMany(static sold => Enumerable.Range(0, sold.items.Count).Select(number => $"{sold.group}/{number}"));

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
    });

    // "Male/Body/Shirt/13" or "Male/Hair/Default".
    private static CharacterCustomizationPart? Make(string path)
    {
        var words = path.Split('/');
        if (words.Length is not (3 or 4) || !Enum.TryParse<SkinType>(words[0], out var type) || !Tailors.TryGetValue(type, out var tailor)) return null;
        var key = words.Length == 3 ? $"{words[1]}/Default" : $"{words[2]}/{words[3]}";
        if (words[1] == nameof(SkinPartType.Face) && (key == "Face/Default" || FaceDesign.Names.Contains(key)))
        {
            var face = FaceDesign.Read(type, key);
            return Get(type, key, face, face => new FaceMaker(Anatomy.Of(type), face).Make());
        }
        if (!Wear.Value.TryGetValue($"{type}/{key}", out var design) && !Wear.Value.TryGetValue(key, out design)) return null;
        var part = Get(type, key, design, tailor.Value.Sew);
        if (design.Top is { } top) part.Thickness = MoveBook.ThicknessOf(top);
        part.NeedReplaceToDefault = words[1] == nameof(SkinPartType.Hair) && design.Tall;
        // Long trousers fall over shoes and would come through high boots, so they have a second shape, tucked in, for these.
        if (words[1] == nameof(SkinPartType.Pants) && design.Legs is { Length: > 0.9f } legs)
            Follow(part, SkinPartType.Shoes, static boots => boots is { Top: null, Shoes.Shaft: >= Cobbler.HighShaft },
                Get(type, key + "/Tucked", design with { Legs = legs with { Tucked = true } }, tailor.Value.Sew));
        // A wide skirt would come through a coat, so it has a second, narrower shape for coats.
        if (words[1] == nameof(SkinPartType.Pants) && design.Skirt is { } skirt)
            Follow(part, SkinPartType.Body, static coat => coat.Top is { Hem: > Tailor.Coat },
                Get(type, key + "/Coat", design with { Skirt = skirt with { Below = Wear.Value.Values.Max(static coat => coat.Top?.Hem ?? 0) } }, tailor.Value.Sew));
        var seated = Seated(design);
        if (seated == design) return part;
        (part.NeedReplaceWhenDriverToCustom, part.Custom) = (true, Get(type, key + "/Seated", seated, tailor.Value.Sew));
        part.Custom.Thickness = part.Thickness;
        return part;
    }

    /// <summary>The clothes of somebody who sits: the skirt lies on the thighs, and a coat ends at the hips, because it falls aside.</summary>
    private static GarmentDesign Seated(GarmentDesign design) => design with
    {
        Top = design.Top is { Hem: > 1 } coat ? coat with { Hem = SeatedHem, Loose = Math.Min(coat.Loose, SeatedLoose) } : design.Top,
        Skirt = design.Skirt is { } skirt
            ? skirt with { Flare = Math.Min(skirt.Flare, SeatedFlare), Deep = Math.Min(skirt.Deep, SeatedPleats), Lies = true } : null,
    };

    /// <summary>Gives trousers or skirts another mesh for when certain items are worn with them.</summary>
    /// <param name="place">Where those items are worn.</param>
    /// <param name="isBeside">Whether an item is one of them.</param>
    /// <param name="other">What has the other mesh.</param>
    private static void Follow(CharacterCustomizationPart part, SkinPartType place, Func<GarmentDesign, bool> isBeside, CharacterCustomizationPart other)
    {
        (part.ChangingMesh, part.CheckedType) = (true, place);
        foreach (var (key, design) in Wear.Value)
            if (isBeside(design)) part.Meshes[key.Replace('/', '_')] = other.Mesh!;
        part.LevelsOf[other.Mesh!] = other.Levels;
    }

    /// <summary>An item from disk; it is made first if it is missing there.</summary>
    private static CharacterCustomizationPart Get<T>(SkinType type, string key, T design, Func<T, Sheet> make)
    {
        var anatomy = Anatomy.Of(type);
        var file = MadeThings.PathOf("people", $"{type}.{key.Replace('/', '.')}", PeopleFile.TextOf("bodies") + PeopleFile.ToText(design), ".item");
        var item = ItemFile.Read(file, anatomy.Bones.BindPoses);
        if (item is null)
        {
            item = Finisher.Finish(make(design), anatomy, key);
            item.Write(file);
        }
        Task.Run(() => MadeThings.Use(file)).ByItself();
        return new CharacterCustomizationPart
        {
            Name = key.Split('/')[1],
            Mesh = item.Meshes[0],
            Levels = [.. item.Meshes.Skip(1).Select(static (mesh, level) => new DetailLevel(Finisher.Distances[level], mesh))],
            MaterialDatas = [.. item.Stuffs.Select(PeopleMaterials.Of)],
        };
    }
}
