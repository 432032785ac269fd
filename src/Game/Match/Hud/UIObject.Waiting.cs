using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// Between one's own finish and the last one's: wait, or watch the others.
public sealed partial class UIObject
{
    private Label waitingFinishText = null!;

    /// <summary>Waits for the others to finish.</summary>
    public SceneObject waitingFinishUI { get; private set; } = null!;
    /// <summary>The screen of those who watch.</summary>
    public SceneObject monitoringScreenUI { get; private set; } = null!;
    /// <summary>Leads from one car to the next; hidden once there is nobody to watch.</summary>
    public Button watchGameButton { get; private set; } = null!;
    /// <summary>The match's time, for those who are done.</summary>
    public TextPanelTMP finishChatTimer { get; private set; } = null!;
    public SceneObject topLine { get; private set; } = null!;
    public SceneObject chatUI { get; private set; } = null!;

    public void OnWaitingFinishUI()
    {
        gameUI.Active = chatUI.Active = topLine.Active = false;
        waitingFinishUI.Active = true;
        waitingFinishText.Text = Say("waitingForPlayers");
    }

    private Component Waiting() => Area(name: "Waiting for the others").Fill().Holds(
        Area(name: "Top line").Size(900, 64).Pin(Place.Top, 0, -40).With(line => topLine = line.Object).Holds(
            finishChatTimer = TextPanelTMP.Make("Match time", Icon.Clock).Pin(Place.Top)),
        Area(name: "Chat").Fill().Hidden().With(chat => chatUI = chat.Object),
        Area(name: "Finished").Fill().Hidden().With(screen => waitingFinishUI = screen.Object).Holds(
            waitingFinishText = Title("", Theme.Title, Theme.Text, Align.Middle).Shadowed().Pin(Place.Top, 0, -160)),
        Area(name: "Watching").Fill().Hidden().With(screen => monitoringScreenUI = screen.Object).Holds(
            watchGameButton = Button("", name: "Next car").Says("watch").Pin(Place.Bottom, 0, 60)));
}
