/*
 * Builds a panel on the left with one card for each steering the settings offer, and a button that
 * starts the race. A chosen card goes through SelectButton into the settings at once, so the
 * button has nothing left to save. OnLateFrame reads that setting back each frame to show or hide
 * the key hints, and fits the camera's picture into the space beside the panel. Next tells the
 * race and removes the screen, and OnDisabled gives the camera its whole picture back.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Bots;

/// <summary>Asks a newcomer how he wants to steer, before he drives for the first time.</summary>
public sealed class ButtonIllumination : Component
{
    /// <summary>
    /// Card looks its sign up here by index, so a steering that is offered in
    /// SettingsScreen.Steerings without an entry here throws while the screen is being built.
    /// </summary>
    private static readonly Dictionary<Tarvo_Settings.MobileController, string> Signs = new()
    {
        [Tarvo_Settings.MobileController.Joystick] = Icon.Gamepad,
        [Tarvo_Settings.MobileController.TouchScreen] = Icon.Tap,
        [Tarvo_Settings.MobileController.SteeringWheel] = Icon.Refresh,
        [Tarvo_Settings.MobileController.Gyro] = Icon.Turn,
    };

    private const float PanelWidth = 640;
    private const float Margin = 90;

    private TrainingRace race = null!;
    private Component keys = null!;

    public static ButtonIllumination Make(TrainingRace race) => New<ButtonIllumination>("Choice of controls").Fill().LiesOverRoad().With(made => made.race = race);

    protected override void OnWake()
    {
        TrainingRace.ReportDemoRaceMetrics("ControlsScreenLoaded");
        var steerings = SettingsScreen.Steerings;
        var cards = Column(14).OneOf(SelectButton).Holds([.. steerings.Select(Card)]);
        // IndexOf gives -1 for a setting that is not on offer; Math.Max then marks the first card
        // instead.
        cards.SetSilently(Math.Max(0, Array.IndexOf(steerings, Tarvo_Settings.Instance.mobileController)));
        this.Holds(Column(26, (44, 36), name: "Controls").OnPanel().Width(PanelWidth).Pin(Place.Left, Margin, 0).Appears().Holds(
            Title("").Says("howToSteer"),
            cards,
            keys = Column(8, (28, 0), name: "Keys").Holds([.. KeyHints.Actions.Select(static entry => KeyHints.Line(entry.Text, entry.Action))]),
            Text(size: Theme.Small, color: Theme.Muted).Wrapped().Says("steerLater"),
            MainButton("", Next, "Next").Says("startRace")));
    }

    // Moves the picture aside, so that the player sees his car beside the question.
    protected override void OnLateFrame()
    {
        // "Joystick" means keyboard and gamepad. Who steers on the screen needs no keys.
        keys.Object.Active = Tarvo_Settings.Instance.mobileController == Tarvo_Settings.MobileController.Joystick;
        var width = this.RectOf().Width;
        // The screen has no width before it is laid out.
        if (width == 0) return;
        // The share of the width that the panel takes, with its margin. At a width of 1920 it is
        // 730 / 1920, about 0.38, so the picture is centred at 0.69 and 0.62 wide.
        var covered = (Margin + PanelWidth) / width;
        Camera.Main?.Object.Get<CameraBrain>()?.Frame = new PictureFrame(new Vector2((1 + covered) / 2, 0.5f), new Vector2(1 - covered, 1));
    }

    protected override void OnDisabled() => Camera.Main?.Object.Get<CameraBrain>()?.Frame = null;

    /// <summary>
    /// The text's key is put together from the enum value's name, so renaming a value also changes
    /// the key that is looked up.
    /// </summary>
    private static Component Card(Tarvo_Settings.MobileController steering) => ChoiceCard(padding: (28, 14), name: steering.ToString()).Holds(
        Row(24).Holds(Sign(Signs[steering], Theme.Title).Width(64), Text().Says("steerBy" + steering).Grow()));

    /// <summary>
    /// The choice is a position in SettingsScreen.Steerings, which holds because the cards were
    /// made from that list in the same order.
    /// </summary>
    private static void SelectButton(int choice) => SettingsManagerGame.Instance?.SetControlType((int)SettingsScreen.Steerings[choice]);

    private void Next()
    {
        Log.Info($"The player steers by {Tarvo_Settings.Instance.mobileController}.");
        race.OnSelectControlType();
        Object.Destroy();
    }
}
