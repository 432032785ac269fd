using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Places.Screens;

/// <summary>Leads a driver back to the garage, by its button or by Escape.</summary>
internal sealed class WayBack : Component
{
    private const string Garage = "Old_Garage";

    private RoadWatch road = null!;

    public static void Add(Tarvo_MobileButtons buttons)
    {
        // Keys drive; they do not walk from button to button.
        var canvas = Canvas.Create("Way back");
        canvas.TakesFocus = false;
        var settings = SettingsManagerGame.Create();
        settings.Leave = Leave;
        var menu = Kit.Row(12).Pin(Place.TopLeft, 40, -40).Holds(
            Kit.IconButton(Icon.Back, Leave, "To the garage").AsBack(),
            Kit.IconButton(Icon.Settings, settings.Open, "Open settings"));
        canvas.Holds(menu);
        settings.UIMenu.Add(menu.Object.GetOrAdd<Group>());
        settings.UIcontrol.Add(buttons.Object.GetOrAdd<Group>());
        canvas.Object.Add<WayBack>(way => way.road = canvas.Object.Add<RoadWatch>());
    }

    protected override void OnFrame()
    {
        if (!road.IsClear || !Devices.WasPressed(Key.Escape)) return;
        Leave();
        ControlSounds.Play(Feel.Back);
    }

    private static void Leave() => SceneLoader.Open(Garage);
}
