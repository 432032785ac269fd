using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Places.Screens;

/// <summary>Leads a driver who is in no match back to the garage, by its button or by Escape. The key that leads to the buttons over the road leads here, too.</summary>
internal sealed class WayBack : Component
{
    // Always this one, whichever garage the settings name for the way back from a match.
    private const string Garage = "Old_Garage";

    private static readonly Key[] KeysToRoad = [Key.Tab, Key.Escape, Key.W, Key.Up];

    private RoadWatch road = null!;
    private OverRoad choice = null!;
    private Button back = null!;

    public static void Add(Tarvo_MobileButtons buttons)
    {
        // Keys drive; they do not walk from button to button.
        var canvas = Canvas.Create("Way back");
        canvas.TakesFocus = false;
        var settings = SettingsManagerGame.Create();
        settings.Leave = Leave;
        var back = Kit.IconButton(Icon.Back, Leave, "To the garage").Tells("backToGarage").Holds(
            KeyCaps.AtHand(InputManager.Game.Actions.Buttons).Pin(Place.Bottom, 0, -42).With(static cap => cap.Transform.LocalScale = new Vector3(0.75f, 0.75f, 1)));
        var menu = Kit.Row(12).Pin(Place.TopLeft, 40, -40).Holds(back, Kit.IconButton(Icon.Settings, settings.Open, "Open settings").Tells("settings"));
        var choice = Kit.Area(name: "Choice beside the road").Hidden().LiesOverRoad(leavesScreen: true);
        canvas.Holds(menu, choice);
        settings.UIMenu.Add(menu.Object.GetOrAdd<Group>());
        settings.UIcontrol.Add(buttons.Object.GetOrAdd<Group>());
        canvas.Object.Add<WayBack>(way => (way.road, way.choice, way.back) = (canvas.Object.Add<RoadWatch>(), choice.Object.Get<OverRoad>()!, back));
    }

    protected override void OnFrame()
    {
        if (choice.Object.Active)
        {
            // The choice ends when the player drives on, or when something else opens, which needs the keys for itself.
            if (!choice.IsOnTopForKeys || Devices.WasPressed(PadButton.LeftStick) || Devices.WasPressed(PadButton.East) || KeysToRoad.Any(Devices.WasPressed)) SetChoosing(false);
            return;
        }
        if (!road.IsClear) return;
        if (InputManager.Game.Actions.Buttons.WasPressed) SetChoosing(true);
        if (!Devices.WasPressed(Key.Escape)) return;
        Leave();
        ControlSounds.Play(Feel.Back);
    }

    private void SetChoosing(bool value)
    {
        choice.Object.Active = Object.Get<Canvas>()!.TakesFocus = value;
        if (value) Focus.Show(back);
    }

    private static void Leave() => SceneLoader.Open(Garage);
}
