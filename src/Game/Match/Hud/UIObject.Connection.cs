using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Animates;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What the player reads while his connection is broken.
public sealed partial class UIObject
{
    private const int SearchFrames = 8;

    private Component disconnectedPanel = null!, wayHome = null!;
    private Label disconnectedText = null!;
    private Component? FakeDisconnectPanel;

    /// <param name="helpsItself">The game reconnects, or looks for another match, without the player. Otherwise all that is left is the way home.</param>
    public void ShowDisconnected(string key, bool helpsItself)
    {
        disconnectedPanel.Object.Active = true;
        // While the game tries to reconnect, the player goes on watching the road and the messages above it. So this panel stands at the bottom.
        if (helpsItself) disconnectedPanel.Pin(Place.Bottom, 0, 40);
        else disconnectedPanel.Pin(Place.Middle);
        disconnectedText.Text = Say(key);
        disconnectedText.Color = helpsItself ? Theme.Text : Theme.Bad;
        wayHome.Object.Active = !helpsItself;
    }

    public void HideDisconnected() => disconnectedPanel.Object.Active = false;

    /// <summary>A joke of the map, where a router's plug can be pulled: the player's real connection is as good as ever.</summary>
    public void EnableDisconnectPanel()
    {
        if (FakeDisconnectPanel is null) this.Holds(FakeDisconnectPanel = PulledPlug());
        FakeDisconnectPanel.Object.Active = true;
    }

    public void DisableDisconnectPanel() => FakeDisconnectPanel?.Object.Active = false;

    private Component Connection() =>
        disconnectedPanel = Column(32, (40, 64), across: Align.Middle, name: "Connection").OnPanel().Width(860).Pin(Place.Middle).Hidden().Holds(
            disconnectedText = Text("", Theme.Normal, Theme.Text, Align.Middle).Wrapped(),
            wayHome = MainButton("", ExitGame, "Way home").Says("backToGarage").LiesOverRoad(leavesScreen: true));

    // Above the road, so that a player who falls for the joke can still steer.
    private static Component PulledPlug() => Row(28, (36, 24), name: "Pulled plug").OnPanel().Pin(Place.Top, 0, -190).Holds(
        Picture(null, 96, 96, "Searching").And<Image, FramesAnimation>(static search =>
            search.Frames = [.. Enumerable.Range(0, SearchFrames).Select(static i => Assets.Load<Sprite>($"Searching/{i}")).OfType<Sprite>()]),
        Text("", Theme.Normal).Says("pulledPlug").Wrapped().Width(620));
}
