using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Shell.Settings;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Places.Screens;

public sealed partial class TestDrive
{
    private static readonly (string Scene, string Text)[] Places = [("Desert", "mapDesert"), ("Detroit", "mapDetroit"), ("Gymkhana", "mapProvingGround")];

    private readonly Image[] views = new Image[Places.Length];
    private ToggleGroup places = null!;
    private CarFacts facts = null!;
    private Component page = null!, sheet = null!;

    private Component Layout() => page = Column(24, (48, 40)).Fill().Holds(
        Row(across: Align.Start).Grow().Holds(
            sheet = Column(18, (32, 26)).OnPanel().Width(480).Holds(
                facts = CarFacts.Make(),
                Line(),
                Row(14).Holds(
                    Button(" ", static () => UiController.instance?.SwitchScreen(ScreenId.CarChoice), "My cars").Says("screenCarChoice").Grow(),
                    Button(" ", static () => UiController.instance?.SwitchScreen(ScreenId.CarShop), "Car shop").Says("screenCarShop").Grow())),
            Space(),
            IconButton(Icon.Settings, static () => SettingsManager.Instance?.Open(), "Open settings"),
            IconButton(Icon.Power, AskToLeave, "Leave the game").AsBack()),
        Row(24, across: Align.End).Holds(
            Button(" ", () => Race?.Invoke(), "Race").Says("raceOnline").Width(280),
            Space(),
            Column(10).Holds(
                Text(size: Theme.Small).Shadowed().Says("whereTo"),
                places = Row(12).Object.Add<ToggleGroup>().Holds([.. Places.Select(Place)])),
            MainButton(" ", Drive, "Drive").Says("drive").Width(300).Height(108)));

    private Component Place((string Scene, string Text) place, int index) => ChoiceCard(padding: 6, gap: 4, name: place.Scene).Holds(
        views[index] = Picture(null, 232, 130, "View").With(static view => (view.Color, view.Radius, view.KeepsShape) = (Theme.Ink, 5, false)),
        Text(size: Theme.Small, align: Align.Middle).Says(place.Text));
}
