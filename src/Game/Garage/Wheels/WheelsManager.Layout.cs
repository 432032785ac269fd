/*
 * Builds the workshop's controls and keeps them in step with the look that is tried on. A control
 * that the player moves calls Try, which dresses the car, makes a new bill and ends in ShowBill.
 * In the other direction ChangeWheelsTuningType, ShowValues and ShowItems copy the tried look into
 * the controls, silently where a change would call back into this class. Layout has to run before
 * all of these, because it assigns the controls that they use.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tools;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Garage.Views;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Wheels;

public sealed partial class WheelsManager
{
    /// <summary>The step of the smallest rims; the largest have 0. Players move the slider to the right for larger ones.</summary>
    private const int SmallestRims = 3;
    /// <summary>
    /// Used for the panel and for ClearPlace, so that both agree.
    /// </summary>
    private const float Width = 540;

    /// <summary>Room for a name with a price below it.</summary>
    private const float KindHeight = 78;

    /// <summary>
    /// Put behind a label's text; the leading spaces keep it off the last word.
    /// </summary>
    private const string Locked = "  <sprite=15>";

    /// <summary>
    /// The index is the smoke's Kind, so the order matters: 0 is none and 1 is
    /// WheelsBill.PlainSmoke. The names are also the keys of the texts.
    /// </summary>
    private static readonly string[] Smokes = ["smokeNone", "simple", "animated"];

    /// <summary>
    /// The tiles now on the shelf. ShowTuningItems fills the list, ShowItems marks its tiles and
    /// Empty destroys them.
    /// </summary>
    private readonly List<TunningDetail> spawnedButtons = [];

    private ToggleGroup kinds = null!, axes = null!, groups = null!, _cloudPaintTypeChanger = null!;
    private Component sizes = null!, tyresNote = null!;
    private Slider radius = null!, height = null!, width = null!;
    private Flow buttonsParent = null!;
    private Scroll shelf = null!;
    private ColorGenerator colorChanger = null!;
    private Label price = null!;
    private Button applyButton = null!;

    /// <summary>
    /// The toggles of kinds and axles are made from the enums' names in order, so that an index can
    /// be cast to the enum value. The radius runs against its slider: position 1 gives step 3 - 1 =
    /// 2, and position 3 gives 0, the largest rims.
    /// </summary>
    private Component Layout() => Area(name: "Wheels workshop").Fill().Holds(
        Row(8, name: "Kinds").Pin(Place.TopLeft).Holds(kinds = Row(8).OneOf(index => ChangeWheelsTuningType((WheelsTuning)Math.Max(index, 0)))
            .Holds([.. Enum.GetNames<WheelsTuning>().Select(static kind => Choice(" ", name: kind).Says("wheels" + kind).Height(KindHeight))])),
        ClearPlace.AtTheRight(Width).Holds(Column(16, (28, 24), name: "Wheels").OnPanel().Width(Width).Pin(Place.TopRight).Holds(
            axes = Row(8, name: "Axle").OneOf(OnWheelsAxisChanged)
                .Holds([.. Enum.GetNames<WheelsAxis>().Select(static axis => Choice(" ", name: axis).Says("axle" + axis))]),
            sizes = Column(14, name: "Sizes").Holds(
                Size("rimsRadius", radius = Slider(0, SmallestRims, SmallestRims, value => Try(axle => axle with { Radius = SmallestRims - (int)value }),
                    whole: true, name: "radius")),
                Size("wheelsHeight", height = Slider(0, 1, 0, value => Try(axle => axle with { Height = value }), name: "height")),
                Size("wheelsWidth", width = Slider(0, 1, 0, value => Try(axle => axle with { Width = value }), name: "width"))),
            _cloudPaintTypeChanger = Wrap(8, name: "Smoke").OneOf(OnCloudPaintTypeChanged)
                .Holds([.. Smokes.Select(static smoke => Choice(" ", name: smoke).Says(smoke))]),
            colorChanger = ColorGenerator.Make(CarPaintConfig.PaintingPlace.discs, ShowValues),
            tyresNote = Text(size: Theme.Small, color: Theme.Muted).Wrapped().Says("tyresOnlyLook"),
            price = Title(size: Theme.Caption, name: "Total"),
            applyButton = MainButton(" ", ApplyTuning, "applyButton"))),
        Column(14, name: "Shelf").Pin(Place.BottomLeft).With(static shelf => shelf.RectOf().AnchorMax = Place.BottomRight).Holds(
            groups = Row(8, name: "Groups").OneOf(group => ShowTuningItems(Math.Max(group, 0)))
                .Holds([.. ShopParts.GroupsOf(TunningType.discs).Select(static group => Choice(" ", name: group.groupName).Says("group_" + group.groupName).Holds(NewMark.Make()))]),
            shelf = Scroll(buttonsParent = Row(12, name: "Items"), horizontal: true, name: "Items").Height(ShelfTile.Height + 24)));

    private static Component Size(string text, Slider slider) => Row().Holds(Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(170), slider.Grow());

    /// <summary>
    /// Shows the controls of one kind of change. It also serves to refresh the whole screen, as
    /// when it opens or a purchase ends.
    /// </summary>
    private void ChangeWheelsTuningType(WheelsTuning type)
    {
        // Set first, because ShowValues and ShowTuningItems read it.
        currentTuningType = type;
        // The toggles call this method themselves; a loud change here would enter it again.
        kinds.SetSilently((int)type);
        axes.SetSilently((int)currentWheelsAxis);
        // Smoke belongs to the whole car, so there is no axle to choose.
        axes.Object.Active = type != WheelsTuning.CloudPaint;
        sizes.Object.Active = type == WheelsTuning.Size;
        tyresNote.Object.Active = type == WheelsTuning.Tires;
        _cloudPaintTypeChanger.Object.Active = type == WheelsTuning.CloudPaint;
        groups.Object.Active = type == WheelsTuning.Disks;
        // Relies on the enum's order: Disks, Tires and Labels come first and have a shelf.
        shelf.Object.Active = type <= WheelsTuning.Labels;
        // All kinds but smoke share the camera of the rims.
        CamGarage.Instance?.ActivateGarageTuningCam(type == WheelsTuning.CloudPaint ? CamGarage.Leave : (int)TunningType.discs);
        (_wheelsAnimation.Car, _wheelsAnimation.IsDampingRotation) = (Car, type != WheelsTuning.CloudPaint);
        ShowValues();
        // Rims open at the group of those on the shown axle; tyres and lettering have only group 0
        // here.
        if (type <= WheelsTuning.Labels) ShowTuningItems(type == WheelsTuning.Disks ? Shown.Rim.Group : 0);
        CheckWheelsTunningForChanges();
    }

    /// <summary>
    /// Choosing an axle changes no wheel, so the bill stays as it is and only values and marks are
    /// renewed.
    /// </summary>
    private void OnWheelsAxisChanged(int axis)
    {
        if (axis < 0) return;
        currentWheelsAxis = (WheelsAxis)axis;
        ShowValues();
        ShowItems();
    }

    /// <summary>Sets the controls to what the car shows, without changing the car.</summary>
    private void ShowValues()
    {
        // What differs between the axles has no single value: the slider stays where it is until it is moved.
        var (isAll, front, rear) = (currentWheelsAxis == WheelsAxis.All, tried.Front, tried.Rear);
        // With All, Shown is the front axle, so its value is used only if the rear one agrees.
        // Step 0 puts the slider at 3 - 0 = 3, the right end.
        if (!isAll || front.Radius == rear.Radius) radius.SetSilently(SmallestRims - Shown.Radius);
        if (!isAll || front.Height == rear.Height) height.SetSilently(Shown.Height);
        if (!isAll || front.Width == rear.Width) width.SetSilently(Shown.Width);
        // The smoke's Kind doubles as the index of its toggle.
        _cloudPaintTypeChanger.SetSilently(tried.Smoke.Kind);
        UpdateCloudUI();
        // Null is passed where there is no colour to edit: for parts, sizes, textured rims and any
        // smoke but the plain one.
        colorChanger.Edit(currentTuningType switch
        {
            // Some rims wear a picture, which no paint covers.
            WheelsTuning.RimsPaint when !RimsTextureManager.Instance.IsDiskTextured(Shown.Rim.Group, Shown.Rim.Id) => new RimsPaint(this),
            WheelsTuning.CloudPaint when tried.Smoke.Kind == WheelsBill.PlainSmoke => new SmokePaint(this),
            _ => null,
        });
    }

    /// <summary>Smoke is for members of the club. Others see a lock on it, but may try it on.</summary>
    private void UpdateCloudUI()
    {
        // The row is hidden for all kinds but smoke, yet ShowValues comes here for each of them,
        // so hidden labels are searched too.
        var choices = _cloudPaintTypeChanger.Transform.Children;
        // Starts at 1, since having no smoke needs no membership.
        for (var type = 1; type < Smokes.Length; type++)
            choices[type].Object.FirstInChildren<Label>(hidden: true)!.Text =
                LocalizationService.Instance.GetTextByKey(Smokes[type]) + (WheelsBill.IsMember ? "" : Locked);
    }

    private void OnCloudPaintTypeChanged(int type)
    {
        if (type < 0) return;
        // Black smoke could hardly be told from none.
        Try(tried with { Smoke = new Coat(tried.Smoke.Color == Color.Black ? Color.White : tried.Smoke.Color, type) });
        // The colour editor comes and goes with plain smoke. If Try refused because a purchase is
        // running, this also sets the toggle back to the tried smoke.
        ShowValues();
    }

    /// <summary>
    /// Fills the shelf anew with the parts of one group that the shop lists for this car.
    /// </summary>
    private void ShowTuningItems(int group)
    {
        // Comes before the check for a car, so that no old tiles stay when there is none.
        Empty();
        groups.SetSilently(group);
        if (Car is not { } car) return;
        var kind = KindOf(currentTuningType);
        // If stockTires is 5, part 0 stands for those tyres and part 5 is skipped; otherwise they
        // would be on the shelf twice.
        foreach (var part in ShopParts.OfGroup(kind, group, car.CarName))
        {
            // The car's own tyres are the first entry.
            if (kind == TunningType.tires && part.Index > 0 && part.Index == car.CarConfig.stockTires) continue;
            var button = TunningDetail.Make(part);
            // The toggle's new state is ignored: a tap on the part already worn leads to an equal
            // look, which Try drops, and ShowItems then renews the marks.
            button.Object.Get<Toggle>()!.Changed.Add(_ => Fit(part));
            spawnedButtons.Add(button);
            buttonsParent.Holds(button);
        }
        ShowItems();
    }

    /// <summary>
    /// Puts a part on the chosen axles by way of Try, which also renews the bill.
    /// </summary>
    private void Fit(ShopPart part)
    {
        part.MarkSeen();
        // Tile 0 puts on the factory tyres by their real number, say 5. Parts turns 5 back into
        // part 0, and so ShowItems finds the right tile.
        var stock = Car!.CarConfig.stockTires;
        Try(axle => part.Kind switch
        {
            TunningType.discs => axle with { Rim = new Rim(part.Group, part.Index) },
            TunningType.tires => axle with { Tyres = part.Index == 0 ? stock : part.Index },
            _ => axle with { Label = part.Index },
        });
        // Try renews only the bill, so the tiles' marks are renewed here.
        ShowItems();
    }

    /// <summary>
    /// Tells each tile two things: whether the shown axle has its part on trial, and whether either
    /// axle wears it in the kept look.
    /// </summary>
    private void ShowItems()
    {
        if (Car is not { } car) return;
        // Asked again on each call, since Fit marks parts as seen.
        NewMark.Show(groups, ShopParts.NewsOf(TunningType.discs, car.CarName));
        foreach (var button in spawnedButtons)
            button.Show(Shown.Parts(car.CarConfig).Contains(button.Part),
                worn.Front.Parts(car.CarConfig).Contains(button.Part) || worn.Rear.Parts(car.CarConfig).Contains(button.Part));
    }

    /// <summary>
    /// Only displays the bill; CheckWheelsTunningForChanges must have made it from the current look
    /// before.
    /// </summary>
    private void ShowBill()
    {
        var texts = LocalizationService.Instance;
        // Total is summed anew at each reading, so it is read once.
        var total = bill.Total;
        // The first case that holds wins: nothing changed, locked, free, and last the sums, one
        // for each currency. Parts already owned are not in the total.
        price.Text = !bill.HasChanges ? texts.GetTextByKey("installed")
            : bill.Lock is { } locked ? locked.Hint ?? texts.GetTextByKey("locked" + locked.By)
            : total.Count == 0 ? texts.GetTextByKey("free") : string.Join("   ", total);
        price.Color = bill.HasChanges ? Theme.Text : Theme.Good;
        applyButton.Object.Active = bill.HasChanges;
        // A missing tool is named only when nothing is locked, the same order in which ApplyTuning
        // deals with them.
        applyButton.Text = bill is { Lock: null, MissingTool: { } tool } ? GarageExtensionsController.AskFor(tool)
            : texts.GetTextByKey(bill.Lock is not null ? "howToGet" : total.Count > 0 ? "buy" : "install");
        // Each kind tells what it adds to the sum, or that it can't be had.
        var toggles = kinds.Transform.Children;
        for (var i = 0; i < toggles.Count; i++)
        {
            // Holds because the toggles were made in the enum's order.
            var kind = (WheelsTuning)i;
            // One new rim for both axles is counted once, but paint is counted for each axle that
            // changes. Size costs nothing and is never locked.
            var (isLocked, prices) = kind switch
            {
                <= WheelsTuning.Labels => (bill.IsLocked(KindOf(kind)), bill.Of(KindOf(kind))),
                WheelsTuning.RimsPaint => (bill.IsPaintLocked, bill.Paint),
                WheelsTuning.CloudPaint => (bill.IsSmokeLocked, bill.Smoke),
                _ => (false, []),
            };
            // A lock takes the place of the prices, which otherwise stand on a second line in
            // small type.
            toggles[i].Object.FirstInChildren<Label>()!.Text =
                $"{texts.GetTextByKey("wheels" + kind)}{(isLocked ? Locked : prices.Count > 0 ? $"\n<size={Theme.Small}>{string.Join(' ', prices)}</size>" : "")}";
        }
    }

    /// <summary>
    /// The list is cleared as well, or ShowItems would go on to use destroyed tiles.
    /// </summary>
    private void Empty()
    {
        foreach (var button in spawnedButtons) button.Object.Destroy();
        spawnedButtons.Clear();
    }

    /// <summary>
    /// Meaningful only for kinds with a shelf; the remaining ones fall through to discs.
    /// </summary>
    private static TunningType KindOf(WheelsTuning type) => type switch
    {
        WheelsTuning.Tires => TunningType.tires,
        WheelsTuning.Labels => TunningType.labels,
        _ => TunningType.discs,
    };

    /// <summary>
    /// Lets the colour editor work on the rims. It keeps no colour of its own but reads the tried
    /// look each time, so it stays right after each Try.
    /// </summary>
    private sealed class RimsPaint(WheelsManager workshop) : IColored
    {
        /// <summary>
        /// The front axle's colour when both are chosen.
        /// </summary>
        public Color Color => workshop.Shown.Paint.Color;
        // Two axles of different paint have no kind in common.
        public int? PaintType => workshop.currentWheelsAxis == WheelsAxis.All && workshop.tried.Front.Paint.Kind != workshop.tried.Rear.Paint.Kind
            ? -1 : workshop.Shown.Paint.Kind;

        // Another kind of paint leaves each axle its own colour.
        public void Recolor(Color color, int? paintType) => workshop.Try(axle => axle with
        {
            Paint = paintType is { } kind ? axle.Paint with { Kind = kind } : axle.Paint with { Color = color },
        });
    }

    /// <summary>
    /// Does the same for plain smoke, whichever axle is chosen.
    /// </summary>
    private sealed class SmokePaint(WheelsManager workshop) : IColored
    {
        public Color Color => workshop.tried.Smoke.Color;
        /// <summary>
        /// Smoke has no kinds of paint to choose from.
        /// </summary>
        public int? PaintType => null;

        /// <summary>
        /// The paint kind is ignored, and the smoke's own Kind is kept.
        /// </summary>
        public void Recolor(Color color, int? paintType) => workshop.Try(workshop.tried with { Smoke = workshop.tried.Smoke with { Color = color } });
    }
}
