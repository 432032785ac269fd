/*
 * Builds a column at the top right and fills it from the choice that UiController holds. Make sets
 * the order of its contents once; Show rewrites them, and is registered for refreshes on
 * ChoiceChanged and MembershipChanged. The sheet keeps no copy of the choice: colour changes and
 * the main button go back to UiController. Its owner decides through IsOpen whether the column can
 * be seen.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tools;
using Orvo.Game.Garage.Views;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The sheet beside the car: what the player looks at, its colour, what it costs, and the button that makes it his.</summary>
public sealed class TuningDecision : Component
{
    private const float Width = 540;

    private Flow sheet = null!;
    private Label part = null!, status = null!;
    private Button confrimButton = null!;
    private ColorGenerator colorGenerator = null!;

    /// <summary>There is something to decide.</summary>
    public bool IsOpen { set => sheet.Object.Active = value; }

    public static TuningDecision Make(params ReadOnlySpan<Component?> extras)
    {
        var place = ClearPlace.AtTheRight(Width);
        var made = place.Object.Add<TuningDecision>();
        place.Holds(made.sheet = Column(16, (28, 24), name: "Decision").OnPanel().Width(Width).Pin(Place.TopRight));
        made.sheet.Holds(made.part = Title(size: Theme.Caption, name: "Part"));
        made.sheet.Holds(extras);
        made.sheet.Holds(
            made.colorGenerator = ColorGenerator.Make(CarPaintConfig.PaintingPlace.body, static () => UiController.instance?.TellChoice()),
            made.status = Title(size: Theme.Caption, name: "tunningPrice").Wrapped(),
            made.confrimButton = MainButton(" ", static () => UiController.instance?.ApplyTunning(), "confrimButton"));
        return made;
    }

    /// <summary>Puts something more at the foot of the sheet.</summary>
    public void Append(Component extra) => sheet.Holds(extra);

    protected override void OnWake()
    {
        UiController.instance?.ChoiceChanged.RefreshWhileShown(this, Show);
        Passes.MembershipChanged.RefreshWhileShown(this, Show);
    }

    private void Show()
    {
        var choice = UiController.instance?.Choice;
        var texts = LocalizationService.Instance;
        part.Text = choice switch
        {
            BoughtChoice bought => bought.Part.Name,
            GlassChoice glass => glass.Film.Name,
            _ => texts.GetTextByKey(choice is null ? "tuningChoose" : "tuningYours"),
        };
        // A choice can have a colour and still report HasColor as false, so the mixer gets null
        // for that as well as for choices without one.
        colorGenerator.Edit(choice is IColored { HasColor: true } colored ? colored : null);
        // The pattern fails for null too, so the button is hidden both when nothing is chosen and
        // when the car already wears the choice.
        confrimButton.Object.Active = choice is { IsWorn: false };
        if (choice is null)
        {
            status.Text = "";
            return;
        }
        // The first case that fits wins: worn, then locked, then priced. A locked part with a
        // price of 500 therefore shows its hint and not 500. At a price of 0, a stock part and a
        // glass film read "free", other bought parts "buyed".
        var price = choice.Price;
        (status.Text, status.Color) = choice.IsWorn ? (texts.GetTextByKey("installed"), Theme.Good)
            : choice.Lock is { } locked ? (locked.Hint ?? texts.GetTextByKey("locked" + locked.By), Theme.Muted)
            : price.amount > 0 ? (price.ToString(), Theme.Text)
            : (texts.GetTextByKey(choice is BoughtChoice { Part.IsStock: false } ? "buyed" : "free"), Theme.Muted);
        // A missing tool is asked for only when nothing is locked; otherwise the lock decides the
        // words.
        confrimButton.Text = choice is { Lock: null, MissingTool: { } tool } ? GarageExtensionsController.AskFor(tool)
            : texts.GetTextByKey(choice.Lock is not null ? "howToGet" : price.amount > 0 ? "buy" : "install");
    }
}
