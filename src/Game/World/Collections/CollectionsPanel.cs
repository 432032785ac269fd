/*
 * Builds the collections screen and the rows of its list. OnWake lays out the choice cards, the
 * prize panel and the list, and Open then picks a collection and asks the server for prizes that
 * are due. Open, a change of the chosen card and the end of that request all lead to
 * ShowCollection, which stores the collection in the shared field "shown" and redraws from it. The
 * list calls Fill for its rows, which reads "shown" and "maps", so both must be set before the
 * list is refreshed.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.World.Collections;

/// <summary>The player's collections: what is missing in each, its prize, and a way to every place.</summary>
[OnScreens(ScreenId.Collections)]
public sealed class CollectionsPanel : Component, IScreenPart
{
    private const float PrizeWidth = 440;

    /// <summary>
    /// The position in this list is also the position of the card in the choice row, so the two
    /// must keep the same order.
    /// </summary>
    private readonly List<CollectionConfig> all = [.. CollectionsManager.Collections];
    /// <summary>
    /// Filled by CardOf while the layout is built, and read by ShowCollection to switch the ticks.
    /// </summary>
    private readonly Dictionary<CollectionConfig, Component> marks = [];
    private ToggleGroup buttons = null!;
    private Engine.Ui.ListView<CollectionItemInUI> rows = null!;
    private RewardTile prize = null!;
    private Label caption = null!, count = null!, info = null!;
    private Progress progress = null!;
    private ScreenGround ground = null!;
    /// <summary>
    /// Null until the first ShowCollection, which Open calls; ShowPrize and Fill rely on it being
    /// set.
    /// </summary>
    private CollectionConfig shown = null!;
    /// <summary>
    /// Empty unless the shown collection is grouped by map.
    /// </summary>
    private IReadOnlyList<IGrouping<Maps, ICollectionItem>> maps = [];

    /// <summary>The payload of the visit names the collection to begin with.</summary>
    public void Open(ScreenVisit visit)
    {
        // A player who has looked at a prize comes back to its collection.
        var last = visit.From is ScreenId.AvatarShop or ScreenId.CarShop ? shown : null;
        // An absent or unknown id gives null and falls through to the collection seen before, then
        // to the first one. The settings must therefore hold at least one collection.
        ShowCollection(CollectionsManager.GetConfigFromId(visit.Payload) ?? last ?? all[0]);
        Check().ByItself();
    }

    protected override void OnWake()
    {
        this.Holds(Column(20, name: "Collections").Fill(0, 12).Holds(
            buttons = Row(12, across: Align.Stretch, name: "Choice").Height(138).Object.Add<ToggleGroup>().Holds([.. all.Select(CardOf)]),
            Row(20, across: Align.Stretch, name: "Collection").Grow().Holds(
                Column(14, 24, across: Align.Stretch, name: "Prize").OnPanel().Width(PrizeWidth).Holds(
                    caption = Title(size: Theme.Caption).Wrapped(),
                    Row(0, along: Align.Middle).Holds(CardButton(ShowPrize, "Look at the prize", padding: 0).Size(260, 240).Holds(prize = RewardTile.Make(260, 240))),
                    count = Title(size: Theme.Caption, color: Theme.Gold, align: Align.Middle, name: "Count"),
                    progress = Progress(0, Theme.Gold),
                    info = Text(size: Theme.Small, color: Theme.Muted).Wrapped()),
                Area(name: "Items").Grow().Holds((rows = List(CollectionItemInUI.Make, Fill, rowHeight: CollectionItemInUI.Height, name: "Items")).View.Fill()))));
        buttons.Changed.Bind(place => ShowCollection(all[place]));
        ground = Object.Add<ScreenGround>();
    }

    /// <summary>
    /// A collection without items still gets a card, so that positions match, but it is dark, can't
    /// be chosen, has no sign and says that it is in development.
    /// </summary>
    private Component CardOf(CollectionConfig collection)
    {
        var hasItems = collection.ItemsCount > 0;
        var card = ChoiceCard(padding: 5, name: collection.Id).Grow();
        card.Usable = hasItems;
        return card.Holds(Area(name: "View").Grow().Holds(
            Picture(Assets.Load<Sprite>(ModePlaces.PictureOf(collection.place)), name: "Place").Fill()
                .With(view => (view.KeepsShape, view.Radius, view.Color) = (false, 5, hasItems ? Color.White : new Color(0.2f, 0.2f, 0.2f))),
            Shape(Theme.Ink.WithAlpha(0.1f), 5, "Dusk").Fill().With(static dusk => dusk.Bottom = Theme.Ink.WithAlpha(0.92f)),
            hasItems ? Sign(collection.icon, Theme.Caption).Shadowed().Pin(Place.TopLeft, 10, -8) : null,
            marks[collection] = CollectionItemInUI.DoneMark(),
            Text(hasItems ? collection.Name : LocalizationService.Instance.GetTextByKey("inDevelopment"), Theme.Small, hasItems ? Theme.Text : Theme.Muted, Align.Middle)
                .With(static name => name.Overflow = Overflow.Shrink).Fill(6, 88, 6, 4)));
    }

    /// <summary>Leads to the prize: to a car in the showroom, or to clothes or a dance in the avatar's shop.</summary>
    private void ShowPrize()
    {
        var (reward, screen) = (shown.Reward, ScreenId.AvatarShop);
        // For a car both values change together, and the pack is set before the screen is
        // switched. Other prizes keep the avatar's shop.
        if (reward.Type == RewardType.CarPack) (CarManager.instance!.packOverride, screen) = (reward.Value, ScreenId.CarShop);
        UiController.instance!.SwitchScreen(screen, reward.Value);
    }

    private async Task Check()
    {
        await CollectionsManager.Instance.CheckCompletedCollection();
        // The panel may be gone after the wait. The player may also have chosen another card
        // meanwhile, so whatever is shown now is redrawn, and its list keeps its scroll position.
        if (!IsDestroyed) ShowCollection(shown);
    }

    private void ShowCollection(CollectionConfig collection)
    {
        // Compared before the field is overwritten: only a change of collection returns the list
        // to its top, not a redraw of the same one.
        if (shown != collection) rows.ScrollTo(0);
        shown = collection;
        buttons.SetSilently(all.IndexOf(collection));
        ground.Show(Theme.Ink.WithAlpha(0.72f), Theme.Ink.WithAlpha(0.94f), ModePlaces.PictureOf(collection.place));
        // The count is tested because "all items done" is also true of an empty collection, which
        // would otherwise get a tick.
        foreach (var (one, mark) in marks) mark.Object.Active = one is { ItemsCount: > 0, IsCompleteFromClient: true };
        prize.Show(collection.Reward);
        // This tick waits for the server, so a card can be ticked while its prize is not yet.
        prize.Mark(collection.IsCompleteFromServer ? Icon.Check : null, Theme.Good);
        (caption.Text, info.Text, count.Text) = (collection.Name, collection.Info, $"{collection.CompletedItems}/{collection.ItemsCount}");
        // With 3 of 8 items done this gives 0.375. The lower bound of 1 keeps an empty collection
        // at 0 instead of dividing zero by zero.
        progress.Value = collection.CompletedItems / (float)Math.Max(1, collection.ItemsCount);
        maps = collection.groupByMap ? collection.GetCollectionItemsGrouppedByMap() : [];
        // The count must match the list that Fill indexes: 30 items on 3 maps make 3 rows when
        // grouped, and 30 otherwise.
        rows.Count = collection.groupByMap ? maps.Count : collection.ItemsCount;
        rows.Refresh();
    }

    private void Fill(CollectionItemInUI row, int place)
    {
        if (shown.groupByMap) row.Show(shown, maps[place]);
        else row.Show(shown, shown.CollectionItems[place]);
    }
}

/// <summary>A row of a collection: one item, or all items of a map, with a button that leads there.</summary>
internal sealed class CollectionItemInUI : Component
{
    public const float Height = 128;

    private Image preview = null!;
    private Label caption = null!, place = null!, medal = null!, progress = null!, rewards = null!;
    private Component done = null!;
    private Button start = null!;
    private Maps map;
    /// <summary>
    /// Null when the row stands for a whole map; the picture, the visible labels and the button
    /// depend on this.
    /// </summary>
    private ICollectionItem? item;

    public static CollectionItemInUI Make()
    {
        // The row component is made first, since the layout below stores its parts in the
        // component's fields and binds the button to its Go.
        var made = Row(22, new Edges(10, 8, 24, 8), name: "Item").OnCard().Object.Add<CollectionItemInUI>();
        return made.Holds(
            Area(196, 110, "Place").Holds(
                made.preview = Picture(null, name: "Preview").Fill().With(static view => (view.KeepsShape, view.Radius) = (false, 5)),
                made.done = DoneMark()),
            Column(2).Grow().Holds(
                made.caption = Text().With(static text => text.Overflow = Overflow.Dots),
                made.place = Text(size: Theme.Small, color: Theme.Muted)),
            Column(2, across: Align.End).Width(330).Holds(
                Row(8, name: "Progress").Holds(made.medal = Sign(Icon.Star, Theme.Small), made.progress = Text(size: Theme.Small)),
                made.rewards = Text(size: Theme.Small, align: Align.End)),
            Row(0, name: "Way").Width(190).Holds(made.start = Button(" ", made.Go, "Start").Says("collectionGo").Grow()));
    }

    /// <summary>A tick for the corner of a picture, hidden at first.</summary>
    public static Component DoneMark() => Shape(Theme.Good, 18, "Complete").Size(36, 36).Pin(Place.TopRight, -8, -8).Hidden()
        .Holds(Sign(Icon.Check, Theme.Small, Theme.Ink).Pin(Place.Middle));

    public void Show(CollectionConfig collection, ICollectionItem shown)
    {
        // The item must have a medal table. Hidden things have none, so their collection has to be
        // grouped by map.
        var goal = shown.MedalRewardInfo![collection.neededMedal];
        // Set before the shared Show, which reads it.
        item = shown;
        Show(CollectionConfig.MapOf(shown), collection.IsDone(shown));
        caption.Text = shown.FullNameLocalized;
        place.Text = Say(map.ToString());
        // Once the server has confirmed the collection, the goal itself is shown, even if the
        // item's own progress is lower: with a goal of 3000 and progress of 1200 the row reads
        // 3000/3000. Otherwise the cast drops the fraction.
        var best = collection.IsCompleteFromServer ? goal.scoreAmount : (int)shown.UserProgress;
        progress.Text = $"{Say(shown.ProgressInfoKey)}: {best}/{goal.scoreAmount}";
        medal.Color = HudLook.ColorOf(collection.neededMedal);
        rewards.Text = MedalElement.Tell(goal, "  ");
    }

    public void Show(CollectionConfig collection, IGrouping<Maps, ICollectionItem> shown)
    {
        var (done, all) = (shown.Count(collection.IsDone), shown.Count());
        // Clears an item that the row may have shown before, or the picture and button would still
        // follow it.
        item = null;
        Show(shown.Key, done == all);
        caption.Text = Say(map.ToString());
        progress.Text = $"{Say("collectionOnMap")}: {done}/{all}";
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void Show(Maps where, bool isDone)
    {
        map = where;
        // For an item "Detroit_SpeedCamera_02" the picture's name ends in "_SpeedCamera_02" after
        // the map's seasonal name; a map row takes the map's own picture.
        preview.Sprite = Assets.Load<Sprite>(item is null ? ModePlaces.PictureOf(map) : CollectionConfig.PictureOf(item));
        done.Object.Active = isDone;
        place.Object.Active = medal.Object.Active = rewards.Object.Active = item is not null;
        // A result can always be beaten. A map on which everything was found needs no button.
        start.Object.Active = !isDone || item is not null;
    }

    private void Go()
    {
        // A null item doesn't match this pattern, so a map row joins its map without an item id.
        if (item is { HasSpawnPoint: false }) AnimationManager.ShowRefusal(Say("noSpawnPoint"));
        else RoomListController.CustomJoin(item?.Id, map.ToString());
    }
}
