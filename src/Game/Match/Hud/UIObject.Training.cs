using Orvo.Engine.Ui;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What the race against bots adds to the screen: hidden layers over everything else, which the race fills and shows.
public sealed partial class UIObject
{
    public Component trainingInfoPanel { get; private set; } = null!;
    public Component controlSrlrctionScreen { get; private set; } = null!;
    public Component finishScreenTrainingRace { get; private set; } = null!;
    public Component skipTrainingButton { get; private set; } = null!;

    public void ShowTraingInfoPanel(bool value) => trainingInfoPanel.Object.Active = value;

    private Component Training() => Area(name: "Training").Fill().Holds(
        trainingInfoPanel = Layer("Training info").LiesOverRoad(),
        skipTrainingButton = Layer("Skip the training"),
        controlSrlrctionScreen = Layer("Choice of controls"),
        finishScreenTrainingRace = Layer("Training finish"));

    private static Component Layer(string name) => Area(name: name).Fill().Hidden();
}
