using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.SidePanels;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Details;

public sealed partial class ItemsMenu
{
    private const int Columns = 3;
    private const float Gap = 12, Padding = 18, ScrollBar = 20;
    private const float PanelWidth = Columns * ItemUiSettings.Width + (Columns - 1) * Gap + 2 * Padding + ScrollBar;
    private const float SheetWidth = 480, SheetHeight = 260;

    private SpecsInfoController specsInfoLabel = null!;
    private Component placePanel = null!, cards = null!, sheet = null!, detailSeparator = null!, noOthers = null!;
    private Flow categorySpace = null!, itemsSpace = null!, otherItemSpace = null!;
    private Scroll itemsScroll = null!;
    private ToggleGroup placeTabs = null!;
    private Button showOtherDetailButton = null!, sellButton = null!;
    private Toggle selectAllToggle = null!;
    private Label invertoryCounter = null!;

    private Component Layout() => Area(name: "Details").Fill().Holds(
        placePanel = Column(0, Padding, name: "Places").OnPanel().Pin(Place.TopLeft).Holds(categorySpace = Cards("Place cards")),
        cards = Column(14, Padding, name: "Card list").OnPanel().Width(PanelWidth).Pin(Place.TopLeft).Holds(
            placeTabs = Row(4, name: "Classes").OneOf(place => ShowRealItemsOfType((CarDetailClass)place))
                .Holds([.. Enum.GetValues<CarDetailClass>().Select(PlaceTab)]),
            itemsScroll = Scroll(Column(Gap, name: "All cards").Holds(
                itemsSpace = Cards("Own cards"),
                noOthers = Column(name: "No other cards").Holds(
                    Text(size: Theme.Small, color: Theme.Muted).Wrapped().Says("noOtherDetails"),
                    AvailableChestsButton.Make()),
                detailSeparator = Text(size: Theme.Small, color: Theme.Muted, name: "Separator").Says("detailsForOthers"),
                otherItemSpace = Cards("Other cards"),
                showOtherDetailButton = Button(" ", ShowOtherDetail, "showOtherDetailButton"))),
            Row(12, name: "Sale").Holds(
                invertoryCounter = Text(size: Theme.Small, color: Theme.Muted),
                Space(),
                selectAllToggle = Choice("", changed: sale.TakeAll, name: "selectAllToggle").Says("selectAllDetail"),
                sellButton = Button(" ", sale.Press, "sellButton"))),
        specsInfoLabel = SpecsInfoController.Make().Width(SheetWidth).Pin(Place.TopRight),
        // The sheet always has at least this height, or the car would move into the room that becomes free.
        sheet = ChosenSheet().Width(SheetWidth).Pin(Place.BottomRight).With(static sheet => sheet.RectOf().MinHeight = SheetHeight));

    private static Flow Cards(string name) => Grid(Columns, ItemUiSettings.Width, ItemUiSettings.Height, Gap, name: name);

    private static Component PlaceTab(CarDetailClass place)
    {
        var picture = OrvoDatabase.Instance.GetSpriteByNameAndType(OrvoDatabase.Instance.cardsItemsSprite[(int)place], OrvoDatabase.SpriteType.Cards);
        // Nine tabs, with gaps of 4 between them, fill the panel's width.
        return ChoiceCard(name: $"{place} tab", padding: 2).Size((PanelWidth - 2 * Padding - 8 * 4) / 9, Theme.Touch)
            .Holds(Picture(picture, name: "Detail").Fill(4, 4, 4, 4)).Tells(place.ToString()).With(static tab => tab.Object.Get<Tooltip>()!.EndsRow = true);
    }

    /// <summary>
    /// The list is as high as its cards, as far as there is room, and at least as high as the panel of places: otherwise the car would move.
    /// </summary>
    private void FitList()
    {
        // Above the list are the tabs, below it is the row for sales.
        const float Around = 2 * Padding + 2 * 14 + 2 * Theme.Touch;
        const float Least = Columns * ItemUiSettings.Height + (Columns - 1) * Gap + 2 * Padding - Around;
        itemsScroll.Height(Math.Clamp(itemsScroll.Content.Height, Least, Math.Max(Least, this.RectOf().Height - Around)));
    }

    private void ShowInventory() => invertoryCounter.Text = $"{Texts("invertory")} {Inventory.Now.Count}/{Inventory.Now.Limit}";
}
