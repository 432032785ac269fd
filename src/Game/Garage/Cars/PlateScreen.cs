using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>Where the player chooses the text of his number plate. The car wears it while he types.</summary>
[OnScreens(ScreenId.Plate)]
public sealed class PlateScreen : Component, IScreenPart
{
    private TextInput plateInputField = null!;
    private Button buy = null!;
    /// <summary>The text that stays on the car unless the player buys another.</summary>
    private string worn = "";

    public void Open(ScreenVisit visit)
    {
        worn = CarManager.instance?.currentCarSkin?.Look.Plate ?? "";
        plateInputField.SetSilently("");
        buy.Text = $"{LocalizationService.Instance.GetTextByKey("buy")}  {CarManager.PlatePrice}";
        plateInputField.StartTyping();
    }

    protected override void OnWake()
    {
        this.Holds(Column(20, (32, 28), name: "Plate").OnPanel().Width(560).Pin(Place.Right).Holds(
            Text(color: Theme.Muted).Says("plateHint").Wrapped(),
            plateInputField = TextInput(maxLength: CarManager.LongestPlate, name: "plateInputField")
                .With(static field => field.Allows = char.IsAsciiLetterOrDigit),
            Row(14).Holds(
                Button(" ", static () => UiController.instance?.BackButtonClick(), "Cancel").Says("cancel").AsBack().Grow(),
                buy = MainButton(" ", Buy, "Buy plate").Grow())));
        plateInputField.Changed.Add(text => Wear(text.Length > 0 ? text.ToUpperInvariant() : worn));
    }

    protected override void OnDisabled() => Wear(worn);

    private static void Wear(string text)
    {
        if (CarManager.instance?.currentCarSkin is { } car) car.Wear(car.Look with { Plate = text });
    }

    private async Task Buy()
    {
        if (CarManager.instance is not { } cars || !await cars.ChangeCarPlates(plateInputField.Text)) return;
        worn = cars.currentCarSkin?.Look.Plate ?? "";
        SoundManager.instance?.PlayClip(SoundManager.instance.installTuning);
        // The player may have left this screen before the answer came.
        if (Running) UiController.instance?.BackButtonClick();
    }
}
