/*
 * Turns the server's economy tables into the catalogues that the game looks things up in, joined
 * with settings that are deserialized into the private fields. ListTuning builds the shared tuning
 * items and each car's own parts; ListClothes builds clothes, animations and sample looks. Both
 * replace whole lists, so the fields must be filled before either runs. An item's position in its
 * table group serves as its number, so reordering a group changes what stored or transmitted
 * numbers mean.
 */
using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

// The lists of tuning parts and clothes come from the tables that the server sells by, so that their ids agree.
public partial class OrvoDatabase
{
    // These kinds come first and in this order, because other code finds them by their position.
    private static readonly TunningType[] SharedOrder = [TunningType.discs, TunningType.tex, TunningType.vnl];

    /// <summary>Shared tuning items that only one car model can have: the item's id and the model.</summary>
    [JsonInclude] private Dictionary<string, string> customItems = [];

    /// <summary>The groups of clothes that belong to each place, the most usual first.</summary>
    [JsonInclude] private Dictionary<SkinPartType, SkinPartGroup[]> _clothesByPlace = [];

    /// <summary>The tools that colour groups of clothes; others are coloured with <see cref="GarageExtension.WearPaint"/>.</summary>
    [JsonInclude] private Dictionary<SkinPartGroup, GarageExtension> _clothesPaintTools = [];

    /// <summary>Groups whose colours need no tool.</summary>
    [JsonInclude] private HashSet<SkinPartGroup> _paintedWithoutTool = [];

    /// <summary>What a worn garment of each group blocks.</summary>
    [JsonInclude] private Dictionary<SkinPartGroup, List<BlockedType>> _clothesBlockPlaces = [];

    /// <summary>Groups of faces whose skin is of the dark kind.</summary>
    [JsonInclude] private HashSet<SkinPartGroup> _darkFaces = [];

    /// <summary>
    /// The groups that each animation type offers, in list order. A type without an entry here gets
    /// no AnimationCustomization, and looking it up with Animations then throws.
    /// </summary>
    [JsonInclude] private Dictionary<AnimationType, CharacterAnimationGroup[]> _animationsByType = [];

    /// <summary>
    /// The shared list has to be built first, because the loops after it find items by id and mark
    /// them in place. A new call starts from unmarked items.
    /// </summary>
    private void ListTuning(EconomyTables tables)
    {
        // Items are named by their position among the prices: three prices give "00", "01" and
        // "02". A kind outside SharedOrder sorts as 3, after discs (0), tex (1) and vnl (2); the
        // sort is stable, so such kinds keep the table's order.
        generalTuning =
        [
            .. tables.Tuning.Shared.Select(shared => new GeneralTuning
            {
                tunningType = Enum.Parse<TunningType>(shared.Key),
                groups = [.. shared.Value.Select(group => new GeneralTuningGroup
                {
                    groupName = group.Name,
                    items = [.. group.Prices.Select((_, number) => new TuningItem { itemName = $"{number:00}", isGeneral = true })],
                })],
            }).OrderBy(tuning => Array.IndexOf(SharedOrder, tuning.tunningType) is >= 0 and var place ? place : SharedOrder.Length),
        ];
        // An unknown id stops the loading here, whereas the two loops below skip ids that match no
        // shared item.
        foreach (var (item, car) in customItems)
            (GetGeneralTuningItem(item) ?? throw new InvalidDataException($"There is no tuning item \"{item}\".")).onlyForCars = [car];
        foreach (var part in tables.Tuning.New) GetGeneralTuningItem(part)?.newItem = true;
        // If two seasons give the same prize, the later one in the table sets its lockEvent.
        foreach (var season in tables.Events)
            foreach (var prize in season.Pass.Tuning)
                if (GetGeneralTuningItem(prize) is { } item) (item.isEventLock, item.lockEvent) = (true, season.Pass.Event);
        // Parts without a car are left out. Unlike shared items, these carry their full id as
        // name.
        carsTuning =
        [
            .. tables.TuningItems.Values.Where(item => item.Car is not null).GroupBy(item => item.Car!).Select(car => new CarTuning
            {
                carName = car.Key,
                groups = [.. car.GroupBy(item => item.Kind).Select(kind => new CarsTuningGroup
                {
                    tunningType = Enum.Parse<TunningType>(kind.Key),
                    items = [.. kind.Select(item => new TuningItem { itemName = item.Id, newItem = tables.Tuning.IsNew(item) })],
                })],
            }),
        ];
    }

    private void ListClothes(AvatarTable table)
    {
        characterCustomizations = [Clothes(SkinType.Male, table.Male), Clothes(SkinType.Female, table.Female)];
        // A group without offers stays in the list with no animations, so finding it by type and
        // group still works.
        animationCustomization =
        [
            .. _animationsByType.Select(type => new AnimationCustomization
            {
                type = type.Key,
                AnimationGroups = [.. type.Value.Select(group => new AnimationGroup
                {
                    group = group,
                    animations = [.. Offers(table.Animations, group).Select((offer, number) => new CharacterAnimation
                    {
                        price = offer.price,
                        receivingType = offer.receivingType,
                        newItem = IsNew(table.Animations, group, number),
                    })],
                })],
            }),
        ];
        // PlaceOf reads _clothesByPlace, and the place's enum value is the index into SkinParts.
        // Of two parts for one place the later wins; a group that no place lists lands in Default.
        skinSamples = [.. table.Samples.Select(look =>
        {
            var sample = new BufferedCharacterConfig { SkinType = look.Skin };
            foreach (var part in look.Parts.Select(static id => new SkinPartData(id)))
                sample.SkinParts[(int)PlaceOf(part.group)] = new BufferedCharacterPart(part.group, part.id);
            return sample;
        })];
        increaseSamplesCountPrice = table.SlotPrice;
    }

    /// <summary>
    /// Groups that the table doesn't sell for this skin are dropped, so HasCustomizationGroup is
    /// false for them. All garments of a group are given the same blockedType list: changing it
    /// through one would change the others.
    /// </summary>
    private CharacterCustomization Clothes(SkinType skin, AvatarGroup[] sold) => new()
    {
        skin = skin,
        skinPresets = skinPresets.GetValueOrDefault(skin) ?? [],
        customization =
        [
            .. _clothesByPlace.Select(place => new SkinCustomization
            {
                skinPartType = place.Key,
                defaultItem = Paint(new CustomizationItem { skinPartType = place.Key, newItem = false }, skin, $"{place.Key}/Default"),
                groups = [.. place.Value.Where(group => Offers(sold, group).Any()).Select(group => new CharacterCustomizationGroup
                {
                    group = group,
                    skinPartType = place.Key,
                    needExtension = !_paintedWithoutTool.Contains(group),
                    paintExtension = _clothesPaintTools.GetValueOrDefault(group, GarageExtension.WearPaint),
                    items = [.. Offers(sold, group).Select((offer, number) => Paint(new CustomizationItem
                    {
                        price = offer.price,
                        receivingType = offer.receivingType,
                        skinPartType = place.Key,
                        newItem = IsNew(sold, group, number),
                        skinBrightness = _darkFaces.Contains(group) ? SkinBrightness.Dark : SkinBrightness.Default,
                        blockedType = _clothesBlockPlaces.GetValueOrDefault(group) ?? [],
                    }, skin, $"{group}/{number}"))],
                })],
            }),
        ],
    };

    /// <summary>
    /// Matches the enum's name exactly, including case; a group without a match yields nothing.
    /// </summary>
    private static IEnumerable<Contract.CustomizationItem> Offers<T>(AvatarGroup[] sold, T group) where T : Enum =>
        Array.Find(sold, known => known.Group == group.ToString())?.Items ?? [];

    /// <summary>
    /// Call it only for a group that has an entry in the table, or it throws. The callers do so by
    /// asking only while they walk through that group's offers.
    /// </summary>
    private static bool IsNew<T>(AvatarGroup[] sold, T group, int number) where T : Enum =>
        Array.Find(sold, known => known.Group == group.ToString())!.New.Contains(number);
}
