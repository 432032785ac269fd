using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Society.Conversation;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>The settings on a map. What they change is seen at once on the running drive.</summary>
public sealed partial class SettingsManagerGame : SettingsScreen
{
    /// <summary>Smaller changes of the voices' volume are ignored.</summary>
    private const float SmallestStep = 0.01f;
    private static SettingsManagerGame? known;

    private Button leaveButton = null!;
    private Action? leave;

    public static SettingsManagerGame? Instance => known.Alive() ?? (known = Scenes.First<SettingsManagerGame>(hidden: true));

    /// <summary>The player steers in another way from now on.</summary>
    public event Action<Tarvo_Settings.MobileController>? OnControlTypeChanged;

    /// <summary>The driving controls on the screen, which fade as the player likes.</summary>
    public List<Group> UIcontrol { get; } = [];
    /// <summary>The menus of the match, which fade by a slider of their own.</summary>
    public List<Group> UIMenu { get; } = [];

    public static SettingsManagerGame Create() => Create<SettingsManagerGame>();
    public static SettingsManagerGame Make() => Make<SettingsManagerGame>();

    /// <summary>The way back to the garage. It is here because a gamepad has no button left for it.</summary>
    public Action? Leave
    {
        get => leave;
        set
        {
            leave = value;
            leaveButton.Object.Active = value is not null;
        }
    }

    public override void SetControlType(int value)
    {
        var before = Tarvo_Settings.Instance.mobileController;
        base.SetControlType(value);
        if (Enum.IsDefined((Tarvo_Settings.MobileController)value) && (int)before != value)
            OnControlTypeChanged?.Invoke((Tarvo_Settings.MobileController)value);
    }

    /// <summary>Nobody talks in a race against the game's own drivers.</summary>
    public override void SetVoiceVolume(float value)
    {
        if (GameRun.AgainstBots || MathF.Abs(Store.Main.GetFloat(SettingKeys.VoiceVolume, 1) - value) <= SmallestStep) return;
        base.SetVoiceVolume(value);
        voiceS.SetSilently(value);
        ChannelLine.Now.Voice.ApplyVolume();
        VoiceManager.instance?.OnVoiceChanged(value);
    }

    public override void SetHideNickCT(bool value)
    {
        base.SetHideNickCT(value);
        Current<IMatchScreen>.It?.SwitchNickname(!value);
    }

    public override void SetVisibilityUIcontrol(float value)
    {
        base.SetVisibilityUIcontrol(value);
        foreach (var group in UIcontrol) group.Alpha = value;
    }

    public override void SetVisibilityUI(float value)
    {
        base.SetVisibilityUI(value);
        foreach (var group in UIMenu) group.Alpha = value;
    }

    public override void SetVisibilityUiName(float value)
    {
        base.SetVisibilityUiName(value);
        Current<IMatchScreen>.It?.SetNameVisibility(value);
    }

    public override void SetVisibilityUIChallenge(float value)
    {
        base.SetVisibilityUIChallenge(value);
        Current<AllMapIcons>.It?.SetAlpha(value);
    }

    protected override void Build() => Build(
        leaveButton = Button("", LeaveDrive, "Leave the drive").Says("leaveDrive").Hidden(),
        ("tabGraphics", GraphicsPage(isOnMap: true)),
        ("tabSound", SoundPage()),
        ("tabControls", ControlsPage(Item("arrangeControls", Button("", () => CustomizatorButton(true), "Arrange").Says("arrange")))),
        ("tabGeneral", Page(PlayLines())));

    private void LeaveDrive()
    {
        Close();
        leave?.Invoke();
    }

    protected override void LoadSettings()
    {
        LoadPlay();
        LoadWindow();
        LoadVolumes();
        LoadGraphics();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (known == this) known = null;
    }
}
