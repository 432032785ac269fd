using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    /// <summary>The screen of a match over the picture, with its settings.</summary>
    public static UIObject Create()
    {
        var canvas = Canvas.Create("Match screen");
        canvas.Object.Add<Tarvo_UIDrag>();
        var settings = SettingsManagerGame.Create();
        var hud = Make();
        hud.canvas = canvas;
        hud.Object.Add<EyesOnRoad>();
        // The first lets settings and photo mode fade all markers over the road at once. By the second the photo mode switches the lamps of all cars.
        hud.Object.Add<AllMapIcons>();
        hud.Object.Add<AllMapFlares>();
        canvas.Holds(hud.Holds(LightningPanel.Make()));
        settings.Leave = () => hud.ExitGameWithConfrim().ByItself();
        settings.menuForCar = hud.menuForCar;
        settings.UIMenu.Add(hud.menuForCar.GetOrAdd<Group>());
        settings.UIcontrol.Add(hud.carControls.GetOrAdd<Group>());
        return hud;
    }

    public static UIObject Make()
    {
        var hud = New<UIObject>("Match").Fill();
        hud.audioSource = hud.Object.Add<SoundSource>(static source => source.Group = "Master/Interface");
        hud.lasting = hud.Object.Add<SoundSource>(static source => (source.Group, source.Loop) = ("Master/Interface", true));
        hud.road = hud.Object.Add<RoadWatch>(watch => watch.IsDriving = hud.HasRoad);
        return hud.Holds(hud.Driving(), hud.Chat(), hud.Messages(), hud.Training(),
            hud.afterFinish = Area(name: "After the finish").Fill().Holds(hud.Waiting(), hud.Results()),
            hud.reportSystemManager = ReportSystemManager.Make(), hud.Connection());
    }

    private Component Driving() => Area(name: "Driving").Fill().With(screen => road.Screen = gameUI = screen.Object).Holds(
        Overheat(),
        DrivingScreen.Controls().With(buttons => carControls = buttons.Object),
        Area(name: "Menu for the car").Fill().With(menu => menuForCar = menu.Object).Holds(
            Standings(), Numbers(), ButtonRow(), RightPanels(),
            Area(name: "Choice beside the road").Hidden().LiesOverRoad(leavesScreen: true).With(area => choice = area.Object.Get<OverRoad>()!),
            KeyHints.Make().Pin(Place.BottomLeft, 40, 40).With(hints => keyHints = hints.Object),
            DrivingScreen.Dashboard().With(dashboard => speedometr = dashboard.Object),
            MakeRoadMenu()));

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
