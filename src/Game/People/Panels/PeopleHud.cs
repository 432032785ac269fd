using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.People.Seats;
using Orvo.Game.People.Walking;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Panels;

/// <summary>What a match's screen offers at the wheel, on foot and beside a driver.</summary>
public sealed class PeopleHud : Component
{
    private UIObject hud = null!;

    /// <summary>The player's own car, which the lock button locks.</summary>
    private LerpCar? lockable;
    private WalkingControls controls = null!;
    private PassengerButtonShower seats = null!;
    private EmojiPanel emojis = null!;
    private Component keyHints = null!;

    public static PeopleHud? Instance { get; private set; }

    /// <summary>Whether players may get out: only while they roam freely, and not during a task there.</summary>
    public static bool MayWalk => GameManager.Instance is { Card.IsEndless: true, currentGameMode: { gameState: GameState.Started } mode }
        && mode is not FreeRoam { IsLocalPlayerInTask: true };

    public static PeopleHud Create(UIObject hud)
    {
        var made = New<PeopleHud>("People").Fill();
        made.hud = hud;
        hud.gameUI.Get<Rect>()!.Holds(made.Holds(
            made.controls = WalkingControls.Make().Hidden(),
            made.seats = PassengerButtonShower.Make().Hidden(),
            made.keyHints = KeyHints.Make(isOnFoot: true).Pin(Place.BottomLeft, 40, 40).Hidden(),
            made.emojis = EmojiPanel.Make().Hidden()));
        // A step back closes the emojis first.
        hud.Panel = made.emojis;
        hud.emojiButton.Object.Active = true;
        hud.emojiButton.Clicked.Bind(_ => made.emojis.OnEmojiSwipePanel());
        hud.lockCarButton.Clicked.Bind(_ => made.SwitchLock());
        hud.walkButton.Clicked.Bind(static _ => MatchPeople.Instance?.Player?.EnterWalkingState(forceEnter: false));
        hud.driveButton.Clicked.Bind(static _ => MatchPeople.Instance?.Player?.EnterDrivingState());
        return made;
    }

    /// <summary>Fits the screen to what the player does now.</summary>
    public void Show(LerpCharacter player)
    {
        hud.speedometr.Active = hud.keyHints.Active = player.IsDriver;
        hud.carControls.Active = player.IsDriver && hud.congregationMode is not { IsEnabled: true };
        // The walker's own camera has one view.
        hud.cameraButton.Object.Active = !player.IsWalking;
        controls.Object.Active = seats.Object.Active = keyHints.Object.Active = player.IsWalking;
        hud.walkButton.Object.Active = MayWalk && !player.IsWalking;
        hud.driveButton.Object.Active = MayWalk && !player.IsDriver;
        emojis.ClosePanel();
        if (lockable != player.OwnerCar) OfferLock(player.OwnerCar);
    }

    /// <summary>Tells the player why his avatar stays in the car: it still rolls, or there is no room to get out.</summary>
    /// <param name="ridesAlong">A passenger can't stop the car. He is told to wait, or to go back to his own.</param>
    public void OnWrongExitAnimation(bool ridesAlong) => hud.NotificationPanel.ShowUniqueNotification(
        LocalizationService.Instance.GetTextByKey(ridesAlong ? "rideToGetOut" : "stopToGetOut"), duration: ridesAlong ? 4 : 2, Icon.Walk);

    private void OfferLock(LerpCar car)
    {
        lockable = car;
        hud.lockCarButton.Object.Active = MayWalk;
        car.Object.Get<PassengerPlacement>()!.OnCarLocked += isLocked =>
        {
            (hud.lockCarButton.Text, hud.lockCarButton.Label!.Color) = isLocked ? (Icon.Lock, Theme.Accent) : (Icon.Unlock, Theme.Text);
            hud.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey(isLocked ? "carLocked" : "carUnlocked"), duration: 1,
                isLocked ? Icon.Lock : Icon.Unlock);
        };
    }

    private void SwitchLock()
    {
        if (lockable.Alive()?.Object.Get<PassengerPlacement>() is not { } doors) return;
        if (doors.IsCarLocked) doors.UnlockAll();
        else doors.LockAll();
    }

    protected override void OnWake() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
