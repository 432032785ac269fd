using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Shell.Settings;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    public static UIObject Create()
    {
        var canvas = Canvas.Create("Match screen");
        // Keys drive; they do not walk from button to button.
        canvas.TakesFocus = false;
        var hud = New<UIObject>("Match").Fill();
        hud.audioSource = hud.Object.Add<SoundSource>(static source => source.Group = "Interface");
        var settings = SettingsManagerGame.Create();
        canvas.Holds(hud.Holds(
            Area(name: "Driving").Fill().With(screen => hud.gameUI = screen.Object).Holds(hud.Standings(), hud.Numbers(), hud.Menu(settings)),
            hud.Waiting(), hud.Messages(), hud.Training(), hud.Results(), hud.Connection()));
        settings.UIMenu.Add(hud.gameUI.GetOrAdd<Group>());
        settings.UIcontrol.Add(DrivingScreen.Build().Object.GetOrAdd<Group>());
        return hud;
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
