using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Shell.Settings;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The buttons of the driving screen. Modes show and hide them; those of later floors say what they do.
public sealed partial class UIObject
{
    public SceneObject buttonExit { get; private set; } = null!;
    public SceneObject audioSettingsButton { get; private set; } = null!;
    public Button buttonChat { get; private set; } = null!;
    public Button emojiButton { get; private set; } = null!;
    public Button buttonCopter { get; private set; } = null!;
    public Button lockCarButton { get; private set; } = null!;
    public Button talk { get; private set; } = null!;

    /// <summary>Traction control off: the car slides.</summary>
    public Button driftButton { get; private set; } = null!;
    /// <summary>Puts the car back on its wheels where it stands.</summary>
    public Button respawnButtonFreeRoam { get; private set; } = null!;

    private Component Menu(SettingsManagerGame settings) => Row(12, name: "Menu").Pin(Place.TopRight, -120, -40).Holds(
        Shape(HudLook.Glass, Theme.CardRadius, "Silver").With(plate => (plate.Lean, InfoMoney) = (Theme.Lean, plate.Object)).Size(200, 56).Holds(
            InfoMoneyText = Text("0", Theme.Caption, Theme.Silver, Align.Middle).With(HudLook.Digits).Fill()),
        driftButton = IconButton(Icon.Turn, SwitchTCS, "Slide").Hidden(),
        respawnButtonFreeRoam = IconButton(Icon.Undo, RespawnButton, "Respawn").Hidden(),
        emojiButton = IconButton(Icon.Smile, name: "Emoji").Hidden(),
        talk = IconButton(Icon.Microphone, name: "Talk").Hidden(),
        lockCarButton = IconButton(Icon.Lock, name: "Lock the car").Hidden(),
        buttonCopter = IconButton(Icon.Camera, name: "Photo mode").Hidden(),
        buttonChat = IconButton(Icon.Chat, name: "Chat").Hidden(),
        IconButton(Icon.Settings, settings.Open, "Open settings").With(button => audioSettingsButton = button.Object),
        IconButton(Icon.Exit, ExitGameWithConfrim, "Leave the match").AsBack().With(button => buttonExit = button.Object));

    public void SwitchTCS()
    {
        if (MatchCarSpawner.Instance is { } spawner) spawner.SwitchTCS(!Store.Main.GetBool("TCS_State"));
    }

    public void RespawnButton()
    {
        if (MatchCarSpawner.Instance?.PlayerCarController is not { canControl: true } car) return;
        car.Respawn(new Transformation(car.Transform.Position, Maths.LookRotation(car.Transform.Forward with { Y = 0 })));
    }
}
