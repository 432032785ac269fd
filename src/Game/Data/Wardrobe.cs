using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>
/// The player's avatar; empty until its data is loaded. The server knows what he owns, this computer how he wears it. His saved looks may be
/// older than what the server says, and are repaired when they are loaded.
/// </summary>
public sealed class Wardrobe : PlayerState<Wardrobe>
{
    public CharacterData? Owned { get; set; }
    public CharacterSamples? Looks { get; set; }

    private static string Key => Identity.Own("CharacterConfigs");
    private static OrvoDatabase Database => OrvoDatabase.Instance;

    public void Fill(CharacterData owned)
    {
        Owned = owned;
        var stored = Store.Main.Get<CharacterSamples>(Key);
        var looks = new List<CharacterConfig>();
        var isRepaired = false;
        // A stored look counts only if it has something for every place; Default is not a place.
        for (var id = 0; id < Database.maxSamplesCount; id++)
        {
            var look = stored?.Configs.Find(config => config.id == id && config.SkinParts.Count == Enum.GetValues<SkinPartType>().Length - 1);
            if (look is not null) isRepaired |= ResetInvalidDefaultParts(look) | ResetInvalidConfig(ref look) | look.ResetInvalidColors();
            looks.Add(look ?? Sample(id));
        }
        Looks = new CharacterSamples(Math.Clamp(stored?.SelectedId ?? 0, 0, looks.Count - 1), looks);
        if (isRepaired) Save();
    }

    /// <summary>Dresses the look that the player wears from head to foot. The colour of his skin stays.</summary>
    public void SetCharacterPreset(SkinType skin, OrvoDatabase.SkinPreset preset)
    {
        if (Looks is not { } looks) return;
        var look = looks.Configs[looks.SelectedId];
        for (var place = 0; place < preset.CharacterParts.Length; place++)
        {
            var wanted = preset.CharacterParts[place];
            if (!Database.HasCharacterCustomizationItem(skin, (SkinPartType)place, wanted.group, wanted.id)) continue;
            var item = Database.GetCharacterCustomizationItem(skin, (SkinPartType)place, wanted.group, wanted.id);
            var worn = look.SkinParts[place];
            look.SkinParts[place] = new SkinPart(wanted.group, wanted.id, item.defaultOpaqueColors, item.defaultTransparentColors, [.. worn.SkinColors])
            {
                TextureIndex = worn.TextureIndex,
            };
        }
        look.skinType = skin;
        for (var place = 0; place < look.SkinParts.Count; place++) look.SaveItemInPrefs((SkinPartType)place, look.SkinParts[place]);
        Save();
    }

    public bool Owns(SkinType skin, SkinPartGroup group, int id) => PartsFor(skin).Exists(part => part.group == group && part.id == id);

    /// <summary>Whether he owns a garment, by its name: "Male_Shirt_13".</summary>
    public bool Owns(string item) => Read(item) is var (skin, part) && Owns(skin, part.group, part.id);

    /// <summary>Takes what the server has given: "Male_Shirt_13".</summary>
    public void Add(string item)
    {
        var (skin, part) = Read(item);
        if (!Owns(skin, part.group, part.id)) PartsFor(skin).Add(part);
    }

    /// <summary>The same for a move: "Dance_4".</summary>
    public void AddMove(string item)
    {
        if (!OwnsMove(item)) Owned!.AnimationDatas.Add(new AnimationData(item));
    }

    public bool OwnsMove(string item)
    {
        var move = new AnimationData(item);
        return Owned!.AnimationDatas.Exists(known => known.group == move.group && known.id == move.id);
    }

    /// <summary>Stores those looks that the player has bought.</summary>
    public void Save()
    {
        if (Looks is { } looks)
            Store.Main.Set(Key, new CharacterSamples(looks.SelectedId, looks.Configs.FindAll(look => Owned?.samples.Contains(look.id) == true)));
    }

    /// <summary>A look as it is at first. A garment that an older account never got with it is replaced by the stock one.</summary>
    private CharacterConfig Sample(int id)
    {
        var sample = Database.skinSamples[id];
        var owned = PartsFor(sample.SkinType);
        // A look that the player has not bought yet is shown with all that it will bring him.
        var isOffer = !Owned!.samples.Contains(id);
        var look = new CharacterConfig(id, new BufferedCharacterConfig
        {
            SkinType = sample.SkinType,
            SkinParts = sample.SkinParts.ConvertAll(part =>
                isOffer || owned.Exists(known => known.group == part.group && known.id == part.id) ? part : new BufferedCharacterPart()),
        });
        // The dice follow from the player's id, so that he looks the same each time.
        if (id == 0) Database.Vary(look, new Random((Identity.Now.Id ?? "").Aggregate(17, static (sum, letter) => sum * 31 + letter)));
        return look;
    }

    private static (SkinType Skin, SkinPartData Part) Read(string item) => (Enum.Parse<SkinType>(item.Split('_')[0]), new SkinPartData(item[(item.IndexOf('_') + 1)..]));

    private List<SkinPartData> PartsFor(SkinType skin) => skin == SkinType.Male ? Owned!.maleParts : Owned!.femaleParts;

    /// <summary>
    /// Where the stock garment of a place comes from a group of clothes, a look has to name that group, and not "Default". Answers whether something changed.
    /// </summary>
    private static bool ResetInvalidDefaultParts(CharacterConfig look)
    {
        var isChanged = false;
        for (var place = (SkinPartType)0; (int)place < look.SkinParts.Count; place++)
        {
            // An "other" stock garment is one that belongs to no group.
            if (look.SkinParts[(int)place].Group != SkinPartGroup.Default || Database.HasOtherDefaultItem(look.skinType, place)) continue;
            look.SkinParts[(int)place] = look.Choose(place, Database.GetCharacterDefaultItemPath(look.skinType, place));
            isChanged = true;
        }
        return isChanged;
    }

    /// <summary>Replaces a look that has something the player doesn't own by the one it began with. Answers whether it did.</summary>
    private bool ResetInvalidConfig(ref CharacterConfig look)
    {
        var owned = PartsFor(look.skinType);
        var isChanged = false;
        for (var place = (SkinPartType)0; (int)place < look.SkinParts.Count; place++)
        {
            var part = look.SkinParts[(int)place];
            if (part.Group == SkinPartGroup.Default) continue;
            if (owned.Exists(known => known.group == part.Group && known.id == part.PartId)
                && Database.HasCharacterCustomizationItem(look.skinType, place, part.Group, part.PartId)) continue;
            look.ForgetItem(place, part);
            isChanged = true;
        }
        if (isChanged) look = Sample(look.id);
        return isChanged;
    }
}
