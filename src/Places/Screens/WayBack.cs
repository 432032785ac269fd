using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Shell;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Places.Screens;

/// <summary>Leads a driver back to the garage, by its button or by Escape.</summary>
internal sealed class WayBack : Component
{
    private const string Garage = "Old_Garage";

    public static void Add()
    {
        // Keys drive; they do not walk from button to button.
        var canvas = Canvas.Create("Way back");
        canvas.TakesFocus = false;
        canvas.Holds(Kit.IconButton(Icon.Back, Leave, "To the garage").AsBack().Pin(Place.TopLeft, 40, -40));
        canvas.Object.Add<WayBack>();
    }

    protected override void OnFrame()
    {
        if (!Devices.WasPressed(Key.Escape)) return;
        Leave();
        ControlSounds.Play(Feel.Back);
    }

    private static void Leave() => SceneLoader.Open(Garage);
}
