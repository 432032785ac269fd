/*
 * Builds the controls of the car shop and keeps in fields those that the rest of the class fills
 * later. OnWake calls Layout first, since the light on the buy button and the subscriptions use
 * controls made here. Texts start blank or empty and are set as a car is selected or the shelf
 * changes. The player's choices come back as an index, through ChooseFilter, ChooseTile and
 * ChooseTuning.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Showroom;

public sealed partial class CarShopScreen
{
    /// <summary>
    /// The order matters: the buttons are made in it, ChooseFilter reads the type at the pressed
    /// index, and ShowFilter looks up the index of a type. Index 2, for example, is Gold.
    /// </summary>
    private static readonly (CarFilterType Type, string Sign)[] Filters =
    [
        (CarFilterType.All, Icon.Grid), (CarFilterType.Silver, "<sprite=4>"), (CarFilterType.Gold, "<sprite=6>"), (CarFilterType.Season, Icon.Flag),
        (CarFilterType.Unique, Icon.Star), (CarFilterType.Collections, Icon.Layers), (CarFilterType.Bundles, Icon.Gift), (CarFilterType.Event, Icon.Calendar),
    ];

    /// <summary>
    /// Filled by Filter while Layout runs. FillShelf goes through it to hide the buttons whose type
    /// no tile has.
    /// </summary>
    private readonly Dictionary<CarFilterType, Toggle> filterButtons = [];
    /// <summary>
    /// ShowFilter reorders the children of tiles, so an index there points to a child, not to a
    /// place in carItemsInShop.
    /// </summary>
    private ToggleGroup filterPanel = null!, tiles = null!, tuningCarPackParent = null!;
    private Scroll carsScroll = null!;
    private Component carBundlePanel = null!, bundleItems = null!, tuning = null!;
    private CarFacts facts = null!;
    private Label carPrice = null!, priceBefore = null!, note = null!, ownParts = null!, specialEventEndDateText = null!;
    private Button buyCarButton = null!, garageCapacity = null!;
    private WaitingSign waiting = null!;
    private SceneObject lightOnBuyButton = null!;

    /// <summary>
    /// The buy button looks up press at each click, so Offer can change what it does without making
    /// it anew.
    /// </summary>
    private Component Layout() => Area(name: "Car shop").Fill().Holds(
        // Seen while the chosen car is still being built for the stand.
        waiting = WaitingSign.Make(84).Pin(Place.Middle, -250, 150),
        Column(18, (30, 26), name: "Sheet").OnPanel().With(CarFacts.PutAside).Holds(
            facts = CarFacts.Make(),
            ownParts = Text(size: Theme.Small, color: Theme.Good, name: "With own parts").Wrapped(),
            Space(),
            Line(),
            carBundlePanel = Row(14, name: "Bundle").Holds(
                Text(size: Theme.Small, color: Theme.Muted).Says("withTheCar").Grow(),
                bundleItems = Row(14)),
            Row(16, across: Align.End, name: "Price").Height(56).Holds(
                carPrice = Title(size: Theme.Title, name: "carPrice").Grow(),
                priceBefore = Text(size: Theme.Small, color: Theme.Disabled)),
            note = Text(size: Theme.Small, color: Theme.Muted).Wrapped(),
            buyCarButton = MainButton(" ", () => press?.Invoke(), "buyCarButton")),
        tuning = Column(10, 20, name: "Tuned cars").OnPanel().Pin(Place.TopLeft).Holds(
            Text(size: Theme.Small, color: Theme.Muted).Says("tunedCars"),
            tuningCarPackParent = Row(12).OneOf(ChooseTuning)),
        Column(14, name: "Shelf").With(CarFacts.PutBeside).Holds(
            Wrap(12).Holds(
                filterPanel = Row(8, name: "Filters").OneOf(ChooseFilter).Holds([.. Filters.Select(Filter)]),
                garageCapacity = Button(" ", static () => CarManager.instance?.ExtendGarageCapacity(), "Places").Tells("garagePlaces"),
                specialEventEndDateText = Text(size: Theme.Small, color: Theme.Event)),
            carsScroll = Scroll(tiles = Row(14, name: "Cars").OneOf(ChooseTile), horizontal: true, name: "Shelf").Height(CarItemInShop.Height + 24)));

    private Component Filter((CarFilterType Type, string Sign) filter)
    {
        var name = Text(size: Theme.Small, name: "Filter name").Says("Showroom_" + filter.Type.ToString().ToLowerInvariant());
        // Silver and Gold carry sprite markup, which goes through Text; the icons go through Sign.
        var sign = filter.Sign.StartsWith('<') ? Text(filter.Sign, Theme.Normal) : Sign(filter.Sign, Theme.Normal);
        var button = Choice("", name: $"Filter {filter.Type}");
        // The sign and the name in place of the plain caption.
        button.Object.Get<Flow>()!.Padding = (14, 0);
        // Must come before Holds below, or the new sign and name would be hidden too.
        foreach (var caption in button.Transform.Children.ToArray()) caption.Object.Active = false;
        button.Object.Get<Image>()!.Glass = Theme.Glass;
        return filterButtons[filter.Type] = button.Holds(sign, name);
    }
}
