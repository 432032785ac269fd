using Orvo.Contract;

namespace Orvo.Game.Data;

// What avatars wear and how they move. Kinds, places and groups that a caller names must exist.
public partial class OrvoDatabase
{
    public List<AnimationGroup> GetCharacterAnimationGroups(AnimationType type) => [.. Animations(type)];

    /// <summary>All animations of one group.</summary>
    public List<CharacterAnimation> GetCharacterAnimationInGroups(AnimationType type, CharacterAnimationGroup group) =>
        [.. Animations(type).First(known => known.group == group).animations];

    public CharacterAnimation? GetCharacterAnimation(AnimationType type, CharacterAnimationGroup group, int animationId) =>
        Animations(type).First(known => known.group == group).animations.ElementAtOrDefault(animationId);

    /// <summary>Those of the owned animations that belong to a type.</summary>
    public List<AnimationData> SelectAnimationForType(AnimationType type, IEnumerable<AnimationData> datas)
    {
        var groups = Animations(type).Select(group => group.group).ToHashSet();
        return [.. datas.Where(data => groups.Contains(data.group))];
    }

    public List<SkinPreset> GetSkinPresetsForType(SkinType skin)
    {
        var clothes = Clothes(skin);
        clothes.UpdateTooltips();
        return clothes.skinPresets;
    }

    public List<CharacterCustomizationGroup> GetCharacterCustomizationGroups(SkinType skin, SkinPartType part) => [.. Place(skin, part).groups];

    public CharacterCustomizationGroup GetCharacterCustomizationGroup(SkinType skin, SkinPartType part, SkinPartGroup group) =>
        Place(skin, part).groups.First(known => known.group == group);

    public List<CustomizationItem> GetCharacterCustomizationItems(SkinType skin, SkinPartType part, SkinPartGroup group) =>
        GetCharacterCustomizationGroup(skin, part, group).items;

    public bool HasCustomizationGroup(SkinType skin, SkinPartType part, SkinPartGroup group) =>
        Place(skin, part).groups.Any(known => known.group == group);

    /// <summary>Where a group of clothes is worn.</summary>
    public SkinPartType PlaceOf(SkinPartGroup group) =>
        _clothesByPlace.Where(place => place.Value.Contains(group)).Select(static place => place.Key).FirstOrDefault(SkinPartType.Default);

    /// <summary>Checks numbers that come from elsewhere, such as other players. The stock item always exists.</summary>
    public bool HasCharacterCustomizationItem(SkinType skin, SkinPartType part, SkinPartGroup group, int id) => group == SkinPartGroup.Default
        || HasCustomizationGroup(skin, part, group) && id >= 0 && id < GetCharacterCustomizationItems(skin, part, group).Count;

    /// <summary>Whether the stock item of a place belongs to no group of clothes. In the game that is so for all places.</summary>
    public bool HasOtherDefaultItem(SkinType skin, SkinPartType part) => !Place(skin, part).defaultItemForPath;

    public CustomizationItem GetCharacterDefaultItem(SkinType skin, SkinPartType part)
    {
        var place = Place(skin, part);
        return place.defaultItemForPath
            ? GetCharacterCustomizationItem(skin, part, place.defaultItemPath.group, place.defaultItemPath.id)
            : place.defaultItem;
    }

    public BufferedCharacterPart GetCharacterDefaultItemPath(SkinType skin, SkinPartType part) => Place(skin, part).defaultItemPath;

    /// <summary>An item by place, group and position; the group Default is the stock item.</summary>
    public CustomizationItem GetCharacterCustomizationItem(SkinType skin, SkinPartType part, SkinPartGroup group, int index) =>
        group == SkinPartGroup.Default ? GetCharacterDefaultItem(skin, part) : GetCharacterCustomizationItems(skin, part, group)[index];

    /// <summary>An item by its group alone, as the server names it.</summary>
    public CustomizationItem? GetCharacterCustomizationItem(SkinType skin, SkinPartGroup group, int index) =>
        group == SkinPartGroup.Default
            ? null
            : Clothes(skin).customization.SelectMany(place => place.groups).FirstOrDefault(known => known.group == group)?.items.ElementAtOrDefault(index);

    /// <summary>The places whose worn item blocks an item: by its place, its group, or itself.</summary>
    public List<SkinPartType> GetTypeBlockedItem(SkinType skin, SkinPartType part, SkinPartGroup group, int partId, SkinPart[] activeParts)
    {
        var found = new List<SkinPartType>();
        for (var place = 0; place < activeParts.Length; place++)
        {
            var worn = GetCharacterCustomizationItem(skin, (SkinPartType)place, activeParts[place].Group, activeParts[place].PartId);
            if (worn.blockedType.Exists(blocked => blocked.blockedType == part)
                || worn.blockedGroup.Exists(blocked => blocked.blockedGroup == group)
                || worn.blockedItem.Exists(blocked => blocked.group == group && blocked.id == partId))
                found.Add((SkinPartType)place);
        }
        return found;
    }

    private AnimationGroup[] Animations(AnimationType type) => animationCustomization.First(known => known.type == type).AnimationGroups;
    private CharacterCustomization Clothes(SkinType skin) => characterCustomizations.First(known => known.skin == skin);
    private SkinCustomization Place(SkinType skin, SkinPartType part) => Clothes(skin).customization.First(place => place.skinPartType == part);
}
