using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Modes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Hud;

/// <summary>Parks the player's car for show, and opens the cards of others that are parked so. Free roam alone has it.</summary>
public sealed partial class CongregationMode : Component
{
    /// <summary>Kilometres an hour up to which a car counts as standing.</summary>
    private const float Standing = 10;
    private const float SecondsBetweenSwitches = 1.5f;
    /// <summary>Pixels that a finger may move in a tap.</summary>
    private const float LongestTap = 10;
    /// <summary>Metres from the camera within which a car can be tapped.</summary>
    private const float LongestSight = 25;
    /// <summary>Numbers of the driving camera's views. A car on show is seen from the end where its engine is.</summary>
    private const int ChaseView = 0, ViewFromAhead = 2, ViewFromBehind = 8;

    private double lastTimeChange;
    private RoomPlayer? currentlyDisplayed;
    private Vector2 touchPosition;
    /// <summary>The finger came down on the picture and not on a button.</summary>
    private bool _canOpen;
    /// <summary>The player has let go of the gas since his car went on show. If he gives gas again, he wants to drive on.</summary>
    private bool isAtEase;

    public bool IsEnabled { get; private set; }

    private static LerpCar? Own => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive();
    private static FreeRoam? Roam => GameManager.Instance?.currentGameMode as FreeRoam;
    private static RoomPlayer LocalPlayer => RoomClient.Current.LocalPlayer;

    /// <summary>The player may show his car, as long as he is not busy with a task.</summary>
    public bool IsOffered { set => congregationToogle.Object.Active = value; }

    private static bool IsAtWheel => Current<IMatchPeople>.It is not { IsDriving: false };

    private bool MaySwitch => Own is { IsInitialized: true, Controller.Speed: <= Standing } && Clock.RealTime - lastTimeChange > SecondsBetweenSwitches;

    /// <summary>Shows the car, or drives on. A player who is busy with a task can do neither.</summary>
    public void CongregationModeSelector(bool enable)
    {
        if (Own is not { } car || enable == IsEnabled) return;
        if (LocalPlayer.GetPlayerTaskState() != PlayerTaskState.Free)
        {
            congregationToogle.SetSilently(IsEnabled);
            return;
        }
        IsEnabled = enable;
        lastTimeChange = Clock.RealTime;
        isAtEase = false;
        congregationToogle.SetSilently(enable);
        congregationToogle.Says(enable ? "driveOn" : "showCar");
        // A player on foot needs no controls for the car.
        UIObject.instance?.carControls.Active = !enable && IsAtWheel;
        if (enable) car.View.Call(To.All, LerpCar.EnableCongregation, CongregationCard.Write(car.Tacom));
        else car.View.Call(To.All, LerpCar.DisableCongregation);
        if (!car.Skin.DisableCongregationCamera || !enable)
            Look(!enable ? ChaseView : car.Skin.CarConfig.engineBehind ? ViewFromBehind : ViewFromAhead);
    }

    public bool CurrentlyDisplayed(RoomPlayer player) => currentlyDisplayed == player;

    /// <param name="myPanel">The card is the player's own, and also shows the wear of his car.</param>
    public void ShowPlayerView(RoomPlayer player, bool myPanel)
    {
        if (Roam?.CongregationList.GetValueOrDefault(player) is not { } text || !CongregationCard.TryRead(text, out var card)) return;
        currentlyDisplayed = player;
        Fill(player, card);
        _damagePanel.Object.Active = myPanel;
        if (myPanel) FillWear(Own!);
        congregationPanel.Object.Active = true;
    }

    public void ClosePlayerView(bool needSound)
    {
        currentlyDisplayed = null;
        congregationPanel.Object.Active = false;
        if (needSound) UIObject.instance?.PlayButtonClip();
    }

    protected override void OnFrame()
    {
        if (Own is not { IsInitialized: true } car) return;
        congregationToogle.Usable = MaySwitch;
        if (InputManager.Game.Actions.CongregationMode.WasPressed && MaySwitch) CongregationModeSelector(!IsEnabled);
        driveOn.Object.Active = IsEnabled && IsAtWheel && InputManager.Game.Car.Enabled;
        if (IsEnabled)
        {
            // On foot the same key means walking, so it does not end the show.
            var isGasGiven = InputManager.Game.Car.GasPressed;
            isAtEase = IsAtWheel && (isAtEase || !isGasGiven);
            if (isGasGiven && isAtEase && MaySwitch) CongregationModeSelector(false);
        }
        if (car.Controller.Speed <= Standing && UIObject.instance is { IsOnRoad: true }) WatchTap();
    }

    // In photo mode the player moves the camera himself. The view changes when he is done.
    private static void Look(int view)
    {
        if (Current<IPhotoMode>.It is { IsOpen: true } photos) photos.ViewAfter = view;
        else Tarvo_Camera.Instance?.ChangeCamera(view);
    }

    private void WatchTap()
    {
        if (Devices.Touches is not [var touch]) return;
        if (touch.Phase == TouchPhase.Began) (touchPosition, _canOpen) = (touch.Position, !Pointers.IsOver(touch.Position));
        if (touch.Phase != TouchPhase.Ended || !_canOpen) return;
        _canOpen = false;
        var movement = Vector2.Abs(touch.Position - touchPosition);
        if (movement.X < LongestTap && movement.Y < LongestTap) Open(touch.Position);
    }

    private void Open(Vector2 pixel)
    {
        if (Camera.Main is not { } camera || Roam is not { } roam) return;
        var (eye, sight) = camera.ToRay(pixel);
        if (CarAt(GameLayers.CarOtherCollider) is { Owner: { } other })
        {
            if (roam.CongregationList.ContainsKey(other)) Show(other, myPanel: false);
        }
        else if (IsEnabled && CarAt(GameLayers.CarCollider) is { IsMine: true })
        {
            Show(LocalPlayer, myPanel: true);
        }

        LerpCar? CarAt(int layer) => PhysicsWorld.Ray(eye, sight, LongestSight, out var hit, 1 << layer) ? hit.Body?.Object.Get<LerpCar>() : null;

        void Show(RoomPlayer player, bool myPanel)
        {
            ShowPlayerView(player, myPanel);
            UIObject.instance?.PlayButtonClip();
        }
    }
}
