using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.SkillsTests;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The buttons of the driving screen. Modes show and hide them. What some of them do is decided by folders that this one doesn't know.
public sealed partial class UIObject
{
    /// <summary>Everything that a driver reads and presses, apart from the controls of the car.</summary>
    public SceneObject menuForCar { get; private set; } = null!;
    public SceneObject carControls { get; private set; } = null!;
    public Button cameraButton { get; private set; } = null!;
    public SceneObject speedometr { get; private set; } = null!;
    public SceneObject keyHints { get; private set; } = null!;

    // How far up a car's roof points, 1 being straight up: with less, the car lies on its side or on the roof.
    private const float Leaning = 0.5f;

    private Button reportButton = null!, menuButton = null!, respawnTile = null!;
    private RoadMenu roadMenu = null!;

    /// <summary>Where the player reports others.</summary>
    public ReportSystemManager reportSystemManager { get; private set; } = null!;

    public Button buttonChat { get; private set; } = null!;
    public Button emojiButton { get; private set; } = null!;
    /// <summary>Leads to photo mode.</summary>
    public Button buttonCopter { get; private set; } = null!;
    /// <summary>Locks the doors of the player's car, or opens them to passengers.</summary>
    public Button lockCarButton { get; private set; } = null!;

    /// <summary>
    /// An open panel over the road, such as the emotes. A step back closes it first; only the next one asks whether to leave the match.
    /// </summary>
    public ITakesBack? Panel { get; set; }

    /// <summary>Lets the player get out of the car; <see cref="driveButton"/> leads him back to his own.</summary>
    public Button walkButton { get; private set; } = null!;
    public Button driveButton { get; private set; } = null!;

    /// <summary>Switches traction control. Without it the car slides.</summary>
    public Button driftButton { get; private set; } = null!;
    /// <summary>The menu has a tile that puts the car back on the road. The key for it works in every match, as far as the mode allows it.</summary>
    public bool OffersRespawn { get; set; }

    /// <summary>
    /// Puts the car back in matches in which that counts against the player. He has to hold the button, so that he does not press it by mistake.
    /// </summary>
    public RestartButtonSkillsTest respawnButton { get; private set; } = null!;
    /// <summary>For a car that lies on its roof.</summary>
    public FlippingButtonSkillsTest flipButton { get; private set; } = null!;

    private Component Helps() => Row(20, name: "Helps").Holds(
        flipButton = FlippingButtonSkillsTest.Make().Hidden(), respawnButton = RestartButtonSkillsTest.Make().Hidden());

    // What is needed on every drive stays at hand in this row. The other buttons wait in the menu that its last one opens, each with its name.
    private Component ButtonRow() => buttonRow = Row(12, name: "Menu").Pin(Place.TopRight, -40, -40).Holds(
        rightTopLabels = Row(8, name: "Counts").QuietOnRoad(),
        Shape(HudLook.Glass, Theme.CardRadius, "Silver").With(plate => (plate.Lean, InfoMoney) = (Theme.Lean, plate.Object)).Size(230, Theme.Touch).Hidden().Holds(
            Text("<sprite=4>", Theme.Caption).Pin(Place.Left, 20, 0),
            InfoMoneyText = Title("0", Theme.Caption, Theme.Silver, Align.End).Fill(right: 28)),
        emojiButton = IconButton(Icon.Smile, name: "Emoji").Tells("iconEmoji").Hidden(),
        TalkButton("Talk"),
        buttonChat = ChatButton("Chat"),
        // The signs of its keys hang on the button itself: when they come and go, no button moves away from the mouse.
        menuButton = IconButton(Icon.Menu, name: "Open the menu").Tells("roadMenu").Holds(
            keyToButtons = ButtonsKey(DeviceKind.Keyboard), padToButtons = ButtonsKey(DeviceKind.Gamepad))).With(static row =>
        {
            // The counts, which come first, are quiet already.
            for (var i = 1; i < row.Transform.ChildCount; i++) row.Transform.Child(i).Object.Get<Rect>()!.QuietOnRoad(0.5f, 0.8f);
        });

    private static Component ButtonsKey(DeviceKind device) => KeyCaps.Of(InputManager.Game.Actions.Buttons, device).Pin(Place.Bottom, 0, -14).Hidden()
        .With(static cap => cap.Transform.LocalScale = new Vector3(0.75f, 0.75f, 1));

    private Component MakeRoadMenu()
    {
        var keys = InputManager.Game.Actions;
        var settings = RoadMenu.Tile(Icon.Settings, "settings", "Open settings", static () => SettingsManagerGame.Instance?.Open(), InputManager.Screens.Settings);
        var exit = RoadMenu.Tile(Icon.Exit, "leaveDrive", "Leave the match", () => ExitGameWithConfrim().ByItself());
        roadMenu = RoadMenu.Make(menuButton,
            respawnTile = RoadMenu.Tile(Icon.Undo, "keyRespawn", "Respawn", RespawnButton, keys.Respawn).Hidden(),
            walkButton = RoadMenu.Tile(Icon.Walk, "iconGetOut", "Get out", key: keys.EnterWalk).Hidden(),
            driveButton = RoadMenu.Tile(Icon.Car, "iconBackToCar", "Back to the car").Hidden(),
            lockCarButton = RoadMenu.Tile(Icon.Unlock, "iconLockCar", "Lock the car").Hidden(),
            driftButton = RoadMenu.Tile(Icon.Turn, "keyManners", "Slide", SwitchTCS, keys.SwitchTCS).Hidden(),
            cameraButton = RoadMenu.Tile(Icon.Camera, "keyNextView", "Camera", static () => Tarvo_MobileButtons.Instance?.ChangeCamera(), keys.ChangeCameraNext),
            cameraSetForCar = RoadMenu.Tile(Icon.Unlock, "iconTurnWithCar", "Turn with the car", CameraSet).Hidden(),
            buttonCopter = RoadMenu.Tile(Icon.Picture, "iconPhotos", "Photo mode", static () => Current<IPhotoMode>.It?.ModeSwitch()).Hidden(),
            reportButton = RoadMenu.Tile(Icon.Block, "iconReport", "Report a player", () => reportSystemManager.Object.Active = true).Hidden(),
            settings, exit);
        // The menu closes when a tile opens something else. It stays open for tiles that switch something, as the player may want to switch it again.
        foreach (var tile in (ReadOnlySpan<Button>)[emojiButton, respawnTile, walkButton, driveButton, buttonCopter, reportButton, settings, exit])
            tile.Clicked.Bind(_ => roadMenu.TakeBack());
        menuButton.Clicked.Bind(_ => Panel?.TakeBack());
        return roadMenu;
    }

    /// <summary>Traction control off and on: with it the car grips, without it slides.</summary>
    public void SwitchTCS()
    {
        if (MatchCarSpawner.Instance is not { } spawner) return;
        PlayClip(OrvoSettings.Instance.changeTCSClip);
        // A player who has found the switch needs no hint.
        if (!Store.Main.Has("tcsCounterCheck")) Store.Main.Set("tcsCounterCheck", true);
        // A car that has slid until now grips from now on.
        var willGrip = spawner.PlayerCarController is { BehaviorType: Tarvo_Settings.BehaviorType.Drift };
        spawner.SwitchTCS(willGrip);
        // Only the player's own choice is remembered, not what a match or a lent car asks for.
        Store.Main.Set(MatchCarSpawner.TractionKey, willGrip);
    }

    /// <summary>With front wheel drive traction control is always on.</summary>
    private static bool OffersTraction => GameManager.Instance is { Card.SwitchesTraction: true }
        && MatchCarSpawner.Instance?.PlayerCarController is { WheelTypeChoice: not WheelType.FWD };

    private void OnOwnCarMade()
    {
        // A newcomer's race against bots has enough to show without photo mode.
        buttonCopter.Object.Active = !GameRun.AgainstBots;
        ShowTraction();
    }

    // Asks the car: a lent one grips, whatever the player has chosen for his own.
    internal void ShowTraction() =>
        driftButton.Label!.Color = MatchCarSpawner.Instance?.PlayerCarController is { BehaviorType: Tarvo_Settings.BehaviorType.Drift } ? Theme.Accent : Theme.Text;

    /// <summary>False while the player walks or rides along: his own car then stays where it stands.</summary>
    private static bool IsAtWheel => Current<IMatchPeople>.It?.IsDriving != false;

    /// <summary>The player's car lies on its side or roof, and the match has no button of its own to turn it.</summary>
    private static bool LiesOnRoof => GameManager.Instance is { currentGameMode.HasStunts: false }
        && MatchCarSpawner.Instance?.PlayerCarController is { Transform.Up.Y: < Leaning };

    /// <summary>Puts the car back where it last stood well.</summary>
    public void RespawnButton() => GameManager.Instance?.currentGameMode.RespawnPlayer();

    // A player who has chosen to steer on the screen, and then takes up a gamepad, would wonder why his car does not move.
    private void SteerAgain()
    {
        SettingsManagerGame.Instance?.SetControlType((int)Tarvo_Settings.MobileController.Joystick);
        NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey("steerAgain"), SecondsOfReminder, Icon.Gamepad);
    }

    private void HearKeys()
    {
        var keys = InputManager.Game.Actions;
        if (Devices.WasPressed(Key.Escape) && !TakeBack()) ExitGameWithConfrim().ByItself();
        if (keys.Gas.IsHeld && !InputManager.Game.Car.Enabled && IsAtWheel) SteerAgain();
        if (IsAtWheel && !respawnButton.Object.Active && (keys.Respawn.WasPressed || keys.Flip.WasPressed && LiesOnRoof)) RespawnButton();
        if (keys.SwitchTCS.WasPressed && driftButton.Object.Active) SwitchTCS();
        if (keys.Chat.WasPressed && buttonChat.Object.Active) OpenChat();
    }
}
