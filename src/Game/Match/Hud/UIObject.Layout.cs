using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Shell.Settings;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    private static readonly Color Glass = Theme.Ink.WithAlpha(0.55f);

    public static UIObject Create()
    {
        var canvas = Canvas.Create("Match screen");
        // Keys drive; they do not walk from button to button.
        canvas.TakesFocus = false;
        var hud = New<UIObject>("Match").Fill();
        hud.voice = hud.Object.Add<SoundSource>(source => source.Group = "Interface");
        var settings = SettingsManagerGame.Create();
        canvas.Holds(hud.Holds(hud.Driving(settings), hud.Messages(), hud.Results()));
        settings.UIMenu.Add(hud.gameUI.Object.GetOrAdd<Group>());
        settings.UIcontrol.Add(DrivingScreen.Build().Object.GetOrAdd<Group>());
        return hud;
    }

    private Component Driving(SettingsManagerGame settings)
    {
        infoLabels = [Info("Time", Icon.Clock), Info("Way", Icon.Flag), Info("Lap", Icon.Refresh)];
        foreach (var label in infoLabels) label.Transform.Parent!.Object.Active = false;
        leftTopPlayersLabelsParent = Column(6, name: "Players").Size(430, 700).Pin(Place.TopLeft, 40, -130);
        return gameUI = Area(name: "Driving").Fill().Holds(
            Row(12).Pin(Place.TopLeft, 40, -40).Holds(
                IconButton(Icon.Back, ExitGameWithConfrim, "Leave the match").AsBack(),
                IconButton(Icon.Settings, settings.Open, "Open settings")),
            Row(14, along: Align.Middle, name: "Info").Size(900, 64).Pin(Place.Top, 0, -40)
                .Holds([.. infoLabels.Select(label => label.Transform.Parent!.Object.Get<Flow>()!)]),
            Shape(Glass, Theme.CardRadius, "Silver").With(plate => plate.Lean = Theme.Lean).Size(200, 56).Pin(Place.TopRight, -150, -48).Holds(
                InfoMoneyText = Text("0", Theme.Caption, Theme.Silver, Align.Middle).With(Digits).Fill()),
            leftTopPlayersLabelsParent);

        static Label Info(string name, string icon)
        {
            var label = Text("", Theme.Title, Theme.Text, Align.Middle, name).With(Digits);
            Row(10, new Edges(20, 8, 20, 8), name: name).On(Glass, Theme.CardRadius).Holds(Sign(icon, Theme.Caption, Theme.Muted), label);
            return label;
        }
    }

    private Component Messages() => Area(name: "Messages").Fill().Holds(
        waitingLabel = Title("", Theme.Title, Theme.Text, Align.Middle).Says("waitingForPlayers").Size(1200, 80).Pin(Place.Bottom, 0, 120).Hidden(),
        countdown = Title("", 320, Theme.Text, Align.Middle, "Countdown").Size(1400, 420).Pin(Place.Middle, 0, 60).Hidden(),
        respawnWarning = Shape(Theme.Bad.WithAlpha(0.85f), Theme.CardRadius, "Wrong way").With(plate => plate.Lean = Theme.Lean).Size(640, 84)
            .Pin(Place.Top, 0, -150).Hidden().Holds(
            respawnWarningText = Title("", Theme.Caption, Theme.Text, Align.Middle).Fill()),
        disconnectedPanel = Shape(Theme.Panel, Theme.PanelRadius, "Connection").Size(900, 200).Pin(Place.Middle).Hidden().Holds(
            disconnectedText = Text("", Theme.Normal, Theme.Text, Align.Middle).With(label => label.Wraps = true).Fill()));

    private static void Digits(Label label) => (label.Font, label.FixedDigits, label.Upright) = (Font.Title, true, Align.Middle);
}
