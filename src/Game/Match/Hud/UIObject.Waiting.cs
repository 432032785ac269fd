using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// After the player's own finish, until the last one has come in: he waits, or watches the others.
public sealed partial class UIObject
{
    private const float SecondsOfFinish = 4;

    /// <summary>Notifications stand between the time and this text.</summary>
    private const float BelowNews = -200;

    private Label waitingFinishText = null!, watchedText = null!;
    private Component spectating = null!, early = null!;
    /// <summary>Replaces the word for the finish after some seconds.</summary>
    private IDisposable? laterText;
    private Button watchOthers = null!;

    /// <summary>Tells a player who is done how his drive ended, until the results are there.</summary>
    public SceneObject waitingFinishUI { get; private set; } = null!;
    /// <summary>The way back to the results, for a player who has left them to watch the others.</summary>
    public SceneObject monitoringScreenUI { get; private set; } = null!;
    /// <summary>Leads from one car to the next; hidden once there is nobody to watch.</summary>
    public Button watchGameButton { get; private set; } = null!;
    /// <summary>The match's time, for those who are done.</summary>
    public TextPanelTMP finishChatTimer { get; private set; } = null!;

    /// <summary>The player is done and the match is not: its results come when everybody has finished.</summary>
    /// <param name="reason">The key of the text that tells a player why he did not finish; null for one who did.</param>
    public void OnWaitingFinishUI(string? reason = null)
    {
        isDone = true;
        CloseReadChat();
        waitingFinishUI.Active = spectating.Object.Active = true;
        // Only a player who has not finished may see his results early.
        early.Object.Active = reason is not null;
        OfferChat();
        (waitingFinishText.Text, waitingFinishText.Size) = (Say(reason ?? "finish"), reason is null ? Theme.Big : Theme.Title);
        if (reason is null && RoomClient.Current.Room is { PlayerCount: > 1 })
            laterText = After(SecondsOfFinish, () => (waitingFinishText.Text, waitingFinishText.Size) = (Say("waitingForResults"), Theme.Title));
    }

    /// <summary>The match is over for all players at once, and the results are being counted.</summary>
    /// <param name="outcome">The outcome in words; null for the usual one.</param>
    public void ShowEnd(string? outcome = null, Color? color = null)
    {
        // Messages for drivers are of no use any more.
        NotificationPanel.Clear();
        laterText?.Dispose();
        early.Object.Active = false;
        waitingFinishUI.Active = true;
        (waitingFinishText.Text, waitingFinishText.Size, waitingFinishText.Color) = (outcome ?? Say("finish"), Theme.Big, color ?? Theme.Text);
    }

    private void ShowResultsNow()
    {
        early.Object.Active = false;
        GameManager.Instance?.currentGameMode.EndEarly();
    }

    /// <summary>The waiting is over: the camera is back at the player's own car, whatever is shown next.</summary>
    public void EndWaiting()
    {
        waitingFinishUI.Active = monitoringScreenUI.Active = spectating.Object.Active = false;
        CloseReadChat();
        LookAtOwnCar();
    }

    /// <summary>The camera goes on to the next car.</summary>
    public void SpyOnGame()
    {
        StartCam.Instance?.FinishCam.Active = false;
        // A drift match ends with a look at the player's own wheels.
        Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.TPS);
        GameManager.Instance?.currentGameMode.ChangeFollowCamera();
    }

    /// <summary>Names the driver whom the camera follows.</summary>
    public void ShowWatched(string name) => watchedText.Text = name;

    /// <summary>Nobody is left on the road. The player sees his own car again.</summary>
    public void EndSpying()
    {
        watchedText.Text = "";
        watchGameButton.Object.Active = false;
        LookAtOwnCar();
    }

    /// <summary>Leads from the results to those who still drive, and back.</summary>
    public void FinishScreen()
    {
        var watches = !monitoringScreenUI.Active;
        (monitoringScreenUI.Active, spectating.Object.Active, finishUI.Active) = (watches, watches, !watches);
        ShowNames();
        if (watches) SpyOnGame();
        else LookAtOwnCar();
    }

    // The finish shot stays with the car that was followed when the shot began. So it is begun anew with the player's own car.
    private static void LookAtOwnCar()
    {
        if (MatchCarSpawner.Instance?.PlayerCarController.Alive() is not { } own || StartCam.Instance is not { } views) return;
        if (views.FinishCam.Active && Tarvo_SceneManager.Instance.activePlayerVehicle == own) return;
        views.FinishCam.Active = false;
        Tarvo_SceneManager.Instance.RegisterPlayer(own);
        views.FinishCam.Active = true;
    }

    // There is nothing to see once everybody has finished.
    private void OfferWatching() => watchOthers.Object.Active = GameManager.Instance?.currentGameMode.GetFirstNotFinishedOpponent() is not null;

    private Component Waiting() => Area(name: "Waiting for the others").Fill().Holds(
        Area(name: "Finished").Fill().Hidden().With(screen => waitingFinishUI = screen.Object).Holds(
            // The plate keeps the text readable in front of a wall of neon.
            Row(0, (44, 14), Align.Middle, name: "Outcome").On(HudLook.NumberGlass, Theme.CardRadius).Pin(Place.Top, 0, BelowNews).Holds(
                waitingFinishText = Title("", Theme.Big, Theme.Text, Align.Middle).Shadowed())),
        Area(name: "Watching").Fill().Hidden().With(screen => monitoringScreenUI = screen.Object).Holds(
            Button("", FinishScreen, "Back to the results").Says("toResults").AsBack().Pin(Place.BottomLeft, 60, 60)),
        spectating = Area(name: "Spectating").Fill().Hidden().Holds(
            Row(12, name: "Words").Pin(Place.TopRight, -40, -40).Holds(TalkButton("Talk while waiting"), ChatButton("Chat while waiting")),
            finishChatTimer = TextPanelTMP.Make("Match time", Icon.Clock).Pin(Place.Top, 0, -40).With(static timer => timer.SetActive(true)),
            early = Column(16, (24, 20), name: "Early").On(HudLook.Glass, Theme.CardRadius).Pin(Place.BottomLeft, 40, 40).Hidden().Holds(
                Text("", Theme.Small).Says("resultsNowCost").Shadowed().Wrapped().Width(440),
                Button("", ShowResultsNow, "Results now").Says("seeResults")),
            watchedText = Title("", Theme.Title, align: Align.Middle, name: "Watched player").Shadowed().With(static name => name.Plain = true)
                .Size(900, 70).Pin(Place.Bottom, 0, 164),
            watchGameButton = MainButton("", SpyOnGame, "Next car").Says("watchNext").Pin(Place.Bottom, 0, 60)));
}
