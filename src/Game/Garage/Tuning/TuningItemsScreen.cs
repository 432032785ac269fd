/*
 * Lists the parts of UiController's current kind as tiles and turns a press on one into a choice
 * that the car tries on. Open sets up the screen for the kind and calls ListGroups, which leads to
 * ShowTunningItems; that makes the tiles and chooses the worn one. From then on ShowStates redraws
 * tiles, sheet and buttons from the controller's choice and from the tuning kept in CarPark. It
 * runs after each listing and each press, and is registered for refreshes on ChoiceChanged.
 * Disabling the screen removes the tiles but keeps the last group.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The parts of one kind, side by side below the car that tries them on.</summary>
[OnScreens(ScreenId.TuningGroups, ScreenId.TuningItems, ScreenId.TuningItem)]
public sealed class TuningItemsScreen : Component, IScreenPart, IRenews
{
    /// <summary>Where a locked part leads. Back from there, the player finds the same group of pictures open.</summary>
    private static readonly int[] WaysOut = [ScreenId.RacePass, ScreenId.EventPass, ScreenId.Extensions, ScreenId.ClubMembership];

    private readonly List<TunningDetail> items = [];
    /// <summary>
    /// OnDisabled leaves this alone, so that Open can return to it after a visit to one of WaysOut.
    /// Kinds without group buttons set it to 0.
    /// </summary>
    private int lastTuningGroup;

    /// <summary>What the button offers to take.</summary>
    private ShopPart? offered;

    private PaintLayers layers = null!;
    private ToggleGroup tunningGroupButtons = null!;
    private TuningDecision decision = null!;
    private Flow itemsParent = null!;
    private Scroll shelf = null!;
    private DetailChooserTexturePanel _detailChooserPanel = null!;
    private Button clearVinilAndTextureButton = null!;

    private TunningType Kind => UiController.instance!.CurrentTuning;

    /// <summary>
    /// CurrentTuning must be set before this runs, because the title, the layers, the lamps and the
    /// list all follow from Kind.
    /// </summary>
    public void Open(ScreenVisit visit)
    {
        UiController.instance!.Retitle("tuning_" + Kind);
        var isDecal = Kind is TunningType.tex or TunningType.vnl;
        layers.Object.Active = isDecal;
        if (isDecal) layers.Show();
        CarManager.instance?.currentCarInstance?.ShowLamps(Kind is TunningType.hLights or TunningType.rLights);
        ListGroups(isDecal, WaysOut.Contains(visit.From) ? lastTuningGroup : null);
    }

    public void Renew() => UiController.instance?.TellChoice();

    protected override void OnWake()
    {
        this.Holds(Layout());
        decision.Append(_detailChooserPanel = DetailChooserTexturePanel.Make());
        UiController.instance?.ChoiceChanged.RefreshWhileShown(this, ShowStates);
    }

    protected override void OnDisabled()
    {
        CarManager.instance?.currentCarInstance.Alive()?.ShowLamps(false);
        // Forgotten here so that a part which is already worn at the next opening is not mistaken
        // for one just taken, which would move the focus.
        offered = null;
        Empty();
    }

    private Component Layout() => Area(name: "Parts").Fill().Holds(
        layers = PaintLayers.Make(),
        decision = TuningDecision.Make(
            clearVinilAndTextureButton = Button(" ", static () => UiController.instance?.ClearVinilOrTexture(), "clearVinilAndTextureButton").Says("takeOff")),
        Column(14, name: "Shelf").Pin(Place.BottomLeft).With(static shelf => shelf.RectOf().AnchorMax = Place.BottomRight).Holds(
            tunningGroupButtons = Row(8, name: "Groups").OneOf(ShowGroup),
            shelf = Scroll(itemsParent = Row(12, name: "Items"), horizontal: true, name: "Items").Height(ShelfTile.Height + 24)));

    /// <param name="group">The group to open; null for the group of the picture that the car wears.</param>
    private void ListGroups(bool isDecal, int? group)
    {
        tunningGroupButtons.Object.Active = isDecal;
        tunningGroupButtons.Object.DestroyChildren();
        if (!isDecal)
        {
            ShowTunningItems(0);
            return;
        }
        var texts = LocalizationService.Instance;
        var groups = ShopParts.GroupsOf(Kind);
        // Closed groups get a button too, only hidden. A button's place must equal its group's
        // index: with group 1 hidden, the third button still has to open group 2.
        for (var i = 0; i < groups.Count; i++)
        {
            var (name, key) = (groups[i].groupName, "group_" + groups[i].groupName);
            tunningGroupButtons.Holds(Choice(texts.HasKey(key) ? texts.GetTextByKey(key) : name, name: name).Hidden(!ShopParts.IsOpen(Kind, i)).Holds(NewMark.Make()));
        }
        var worn = DecalChoice.On(CarPark.Now.Tuning[UiController.currentCar!.CarID], UiController.instance!.CurrentLayer)?.id;
        var first = group ?? TuningIds.GetTuningGroup(worn);
        // Set silently because the next line lists the items itself; a reported change would list
        // them a second time through ShowGroup.
        tunningGroupButtons.SetSilently(first);
        ShowTunningItems(first);
    }

    private void ShowGroup(int group)
    {
        // A negative number stands for no group, and the tiles then stay as they are.
        if (group >= 0) ShowTunningItems(group);
    }

    private void ShowTunningItems(int group)
    {
        Empty();
        lastTuningGroup = group;
        if (CarManager.instance?.currentCarId is not { } car) return;
        // Glass has no group buttons but still comes from the shared lists, so it arrives here
        // with group 0. Other kinds that are not shared ignore the group and list the car's own
        // parts.
        var isShared = Kind is TunningType.tex or TunningType.vnl or TunningType.gls;
        foreach (var part in isShared ? ShopParts.OfGroup(Kind, group, car) : ShopParts.OfCar(Kind, car))
        {
            var item = TunningDetail.Make(part);
            // The toggle's new value is ignored, so pressing a chosen tile chooses it again.
            // ShelfTile.Show sets the toggle silently; otherwise ShowStates would come back here
            // without end.
            item.Object.Get<Toggle>()!.Changed.Add(_ => Choose(part));
            items.Add(item);
            itemsParent.Holds(item);
        }
        // The list starts from what the car wears, which also marks that part as seen. If nothing
        // listed is worn, no choice is made, and the ShowStates below still has to draw the new
        // tiles.
        if (items.Find(static item => IsWorn(item.Part)) is { } worn)
        {
            Choose(worn.Part);
            shelf.Center(worn.RectOf());
        }
        ShowStates();
    }

    private void Choose(ShopPart part)
    {
        if (UiController.instance is { } screens && UiController.currentCar is { } car) screens.ClickOnTunningItem(ChoiceOf(part, car, screens.CurrentLayer));
        // Must come before ShowStates, which reads IsNew for the tiles and the groups; the other
        // way round, the mark would linger until the next refresh.
        part.MarkSeen();
        ShowStates();
    }

    private static TuningChoice ChoiceOf(ShopPart part, CarSkin car, DecalLayer layer) => part.Kind switch
    {
        TunningType.gls => new GlassChoice(car, part),
        TunningType.tex or TunningType.vnl => new DecalChoice(car, part, layer),
        _ => new PartChoice(car, part),
    };

    /// <summary>
    /// Tells by what the server keeps, not by what is being tried on. Glass without a record counts
    /// as film 0, and a decal is compared on the current layer only. For other parts null and ""
    /// both mean the car's own. An unbought part has a null Instance as well, so without the
    /// IsOwned test every unbought hood would look worn on a car with an empty hood slot.
    /// </summary>
    private static bool IsWorn(ShopPart part)
    {
        if (UiController.currentCar is not { } car || !CarPark.Now.Tuning.TryGetValue(car.CarID, out var worn)) return false;
        return part.Kind switch
        {
            TunningType.gls => part.Index == (worn.glass?.alpha ?? 0),
            TunningType.tex or TunningType.vnl => part.Instance is { } own && DecalChoice.On(worn, UiController.instance!.CurrentLayer)?.id == own,
            _ => part.IsOwned && (PartPlace.Of(part.Kind)!.Read(worn) ?? "") == (part.Instance ?? ""),
        };
    }

    private void ShowStates()
    {
        var chosen = UiController.instance?.Choice switch { BoughtChoice bought => bought.Part, GlassChoice glass => glass.Film, _ => null };
        // ShopPart is a record, so == compares values, and a tile with a newly made but equal part
        // still matches the choice.
        foreach (var item in items) item.Show(item.Part == chosen, IsWorn(item.Part));
        if (tunningGroupButtons.Object.Active && CarManager.instance?.currentCarId is { } model) NewMark.Show(tunningGroupButtons, ShopParts.NewsOf(Kind, model));
        var isTaken = chosen is not null && IsWorn(chosen);
        // The button disappears once the part is taken, so the focus moves to the part.
        if (isTaken && chosen == offered && items.Find(item => item.Part == chosen) is { } taken) Focus.Lead(taken.Object.Get<Toggle>()!);
        // Holds the chosen part only while it is not worn. The pass in which it turns worn still
        // finds it here, moves the focus once, and then clears it; later passes find null and
        // leave the focus alone.
        offered = isTaken ? null : chosen;
        decision.IsOpen = chosen is not null;
        if (UiController.currentCar is { } shown)
            _detailChooserPanel.Setup(shown, shown.SelectedAccessory, chosen is { Kind: TunningType.acsry } && IsWorn(chosen));
        // Goes by the decal kept for the car on the current layer, so one that is merely tried on
        // does not bring up the button.
        clearVinilAndTextureButton.Object.Active = Kind is TunningType.tex or TunningType.vnl && UiController.currentCar is { } car
            && DecalChoice.On(CarPark.Now.Tuning[car.CarID], UiController.instance!.CurrentLayer)?.id is { Length: > 0 };
    }

    private void Empty()
    {
        foreach (var item in items) item.Object.Destroy();
        items.Clear();
    }
}
