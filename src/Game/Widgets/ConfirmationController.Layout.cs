/*
 * Builds the confirmation dialog and changes its look, while the other half of the class asks the
 * questions. Build makes the veil, the window and one price button for each currency, once; after
 * that, each question only shows, hides and refills them. The yes and no buttons answer nothing
 * themselves: they set YesPressed or NoPressed, which the running Confrimator looks at on each
 * pass. A price button is filled by Show, may then be held back by Await, and is marked by Choose.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

public partial class ConfirmationController
{
    private const int OverScreens = 50;

    private readonly Dictionary<Currency, CurrencyButton> buttons = [];
    private static readonly Color Veil = Theme.Ink.WithAlpha(0.62f);

    private Component window = null!;
    private Component priceRow = null!;
    private Label text = null!;
    private TextInput inputField = null!;
    private Button yesButton = null!;
    private Button noButton = null!;

    /// <summary>Puts the dialog, hidden, into the scene that is being made.</summary>
    public static ConfirmationController Create()
    {
        var dialog = Make().Hidden();
        Canvas.Create("Dialogs", OverScreens).Holds(dialog);
        return dialog;
    }

    /// <summary>
    /// Builds the dialog but leaves it shown and on no canvas; Create does the rest.
    /// </summary>
    public static ConfirmationController Make()
    {
        var dialog = New<ConfirmationController>("Confirmation").Fill();
        dialog.Build();
        return dialog;
    }

    private void Build()
    {
        priceRow = Row(16, along: Align.Middle, across: Align.Stretch, name: "prices");
        // The buttons are made in the order of the currency values, whatever order a caller lists
        // his prices in. With one button for each currency, two prices in the same currency share
        // it, and the later one is what it shows.
        foreach (var currency in Enum.GetValues<Currency>())
        {
            var button = CurrencyButton.Make(currency);
            buttons.Add(currency, button);
            priceRow.Holds(button);
        }

        // Submitting the text field counts as yes only while the yes button is shown. The lambda
        // reads yesButton when it runs, so it does not matter that the button is made further
        // down.
        this.On(Veil, catches: true).LiesOverRoad(leavesScreen: true).Holds(
            window = Column(36, (56, 48), Align.Middle).OnPanel().Width(880).Pin(Place.Middle).Holds(
                text = Text("", Theme.Caption, align: Align.Middle, name: "text").Wrapped(),
                inputField = TextInput(name: "inputField", submitted: _ => YesPressed = yesButton.Object.Active).With(field => field.Rect.HugsWidth = true),
                priceRow,
                Row(20).Holds(
                    noButton = Button("", () => NoPressed = true, "noButton").Says("no").Height(Theme.MainTouch).Grow(),
                    yesButton = MainButton("", () => YesPressed = true, "yesButton").Says("yes").Grow())));
        // The way back answers no, so it also ends the question.
        noButton.GoesBack = true;
    }

    /// <summary>Moves the dialog into the corner and lifts its veil, so that what it asks about stays in sight; or brings both back.</summary>
    private void StandAside(bool isAside)
    {
        // Only the alpha changes, so the veil's colour is the same when it returns. EndQuestion
        // calls this with false after each question.
        Object.Get<Image>()!.Color = isAside ? Veil.WithAlpha(0) : Veil;
        window.Width(isAside ? 720 : 880).Pin(isAside ? Place.BottomRight : Place.Middle, isAside ? -40 : 0, isAside ? 40 : 0);
    }

    /// <summary>A price to choose, with a line below the chosen one.</summary>
    private sealed class CurrencyButton : Component
    {
        private Image background = null!;
        private Image bottomIcon = null!;
        private Label priceValueText = null!;
        private Label choiceMark = null!;
        private Button button = null!;

        public static CurrencyButton Make(Currency currency)
        {
            var card = CardButton(name: currency.ToString(), padding: (28, 20));
            card.RectOf().MinWidth = 190;
            var made = card.Object.Add<CurrencyButton>();
            made.button = card;
            made.background = card.Object.Get<Image>()!;
            made.priceValueText = Title("", Theme.Caption, align: Align.Middle, name: "priceValueText");
            made.choiceMark = Sign(Icon.Check, Theme.Small, Theme.Accent, "choiceMark").Pin(Place.TopRight, -12, -12);
            made.bottomIcon = Shape(Theme.Accent, 2, "bottomIcon").Height(6).Pin(Place.Bottom).With(line =>
            {
                line.Lean = Theme.Lean;
                line.Rect.AnchorMin = new Vector2(0.1f, 0);
                line.Rect.AnchorMax = new Vector2(0.9f, 0);
            });
            card.Holds(made.priceValueText, made.choiceMark, made.bottomIcon);
            made.Choose(false);
            return made;
        }

        /// <summary>Shows the price; without an action it cannot be pressed and only informs.</summary>
        public void Show(Price price, Action? choose)
        {
            var (_, icon) = OrvoSettings.Instance.GetCurrencyVisual(price.currency.ToString());
            priceValueText.Text = price.currency == Currency.RV
                ? $"<sprite=RV> {LocalizationService.Instance.GetTextByKey("forFreeChest")}"
                : $"{icon} {NumberFormatter.NiceNumber(price.amount)}";
            // The button outlives the question, so the last question's action has to go before the
            // new one is added.
            button.Clicked.Clear();
            if (choose is not null) button.Clicked.Add(_ => choose());
            button.TakesFocus = choose is not null;
            // An earlier Await may have left the button unusable.
            button.Usable = true;
            // When selling, Offer runs before Inform and may have marked this price as chosen; a
            // price that only informs must lose that mark.
            if (choose is null) Choose(false);
            Object.Active = true;
        }

        /// <summary>Lets the price be chosen only from a later moment on. Until then the button counts down the time.</summary>
        public void Await(DateTime moment)
        {
            // Call this after Show, which makes the button usable again and writes the price that
            // the countdown later puts back. The button must be shown already, so that the
            // countdown runs.
            button.Usable = false;
            StartRoutine(Wait());

            IEnumerator Wait()
            {
                var free = priceValueText.Text;
                // The time left is worked out anew on each pass, so late wake-ups do not add up.
                // If the moment has already passed, the loop is skipped and the price stays as it
                // is.
                while (moment - OnlineServices.Now is var left && left > TimeSpan.Zero)
                {
                    // With 90 seconds left, the second line reads 00:01:30.
                    priceValueText.Text = $"<size=25>{LocalizationService.Instance.GetTextByKey("freeAfter")}\n{left:hh\\:mm\\:ss}</size>";
                    // The name is qualified because the local function Wait hides the class here.
                    yield return Engine.Wait.RealSeconds(1);
                }
                priceValueText.Text = free;
                button.Usable = true;
            }
        }

        /// <summary>
        /// Changes only the look; SetCurrency keeps the choice itself and takes the mark off the
        /// old button before it marks the new one.
        /// </summary>
        public void Choose(bool chosen)
        {
            choiceMark.Object.Active = bottomIcon.Object.Active = chosen;
            background.Edge = chosen ? Theme.Accent : Theme.Line;
        }
    }
}
