using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Shell.Settings;

/// <summary>
/// What the settings of the garage and of a match have in common. Each choice has one operation, which puts it into effect at once and stores it;
/// the controls only call them.
/// </summary>
public abstract partial class SettingsScreen : Component
{
    private SettingsSnapshot before = null!;
    private Button undoButton = null!;
    private Component panel = null!;
    private ToggleGroup tabs = null!;
    // The number of the last question: an answer to an earlier one no longer counts.
    private int questions;

    /// <summary>The player opened the settings, or closed them.</summary>
    public event Action<bool>? Shown;

    public bool IsOpen => panel.Object.Active;

    /// <summary>Something lies over the settings, such as a question. The key for the settings then opens and closes nothing behind it.</summary>
    private bool IsCovered
    {
        get
        {
            var top = Pointers.Hit(new Vector2(Screen.Width, Screen.Height) / 2)?.GetInParents<Canvas>();
            var own = Object.GetInParents<Canvas>();
            // Lists of the settings themselves do not cover them, and close with them. The editor of the buttons does: it stands in their place.
            return top is not null && own is not null && (top == own ? !IsOpen : top.Order > own.Order);
        }
    }

    public void Open()
    {
        if (IsOpen) return;
        before = SettingsSnapshot.Take();
        OpenAgain();
    }

    /// <summary>Opens the settings again after another screen took their place. What was changed before can still be undone.</summary>
    public void OpenAgain()
    {
        if (IsOpen) return;
        if (realtimeLightsCT is { } lights) lights.Object.Active = Current<ICarMatch>.It is { UseRealtimeLights: true };
        panel.FadeIn();
        AnimationManager.instance?.HideNote(true);
        TakeFocus();
        Shown?.Invoke(true);
    }

    public void Close()
    {
        if (!IsOpen) return;
        panel.Object.Active = false;
        AnimationManager.instance?.HideNote(false);
        Shown?.Invoke(false);
    }

    /// <summary>Gives back what was changed since the settings were opened, as far as <see cref="SettingsSnapshot"/> keeps it.</summary>
    public void Undo()
    {
        var wasMute = Store.Main.GetFloat(SettingKeys.MusicVolume, 1) == 0;
        before.Restore();
        LoadSettings();
        // Only music that the player had silenced is started again: a match may have its own reasons to be without.
        if (wasMute) MusicRandom.Instance?.PlayMusic();
    }

    public void ChangeTab(int index)
    {
        tabs.Value = index;
        if (IsOpen) TakeFocus();
    }

    /// <summary>Puts what is stored into effect and shows it.</summary>
    protected abstract void LoadSettings();

    protected override void OnStart()
    {
        SettingsSnapshot.RestoreAbandoned();
        GraphicsOptions.ChooseFirst();
        LoadSettings();
        LocalizationService.Instance.OnChangeLocalization.Add(this, Localize);
        Display.Changed += ShowWindow;
    }

    protected override void OnFrame()
    {
        if (InputManager.Screens.Settings.WasPressed && !IsCovered)
        {
            if (IsOpen) Close();
            else Open();
        }
        if (!IsOpen) return;
        undoButton.Usable = !before.IsCurrent;
        if (Devices.IsTyping) return;
        if (Devices.WasPressed(PadButton.LeftShoulder) && tabs.Value > 0) ChangeTab(tabs.Value - 1);
        if (Devices.WasPressed(PadButton.RightShoulder) && tabs.Value < pages.Length - 1) ChangeTab(tabs.Value + 1);
    }

    protected override void OnDestroyed() => Display.Changed -= ShowWindow;

    // A player without a mouse goes on here, and not on the screen behind.
    private void TakeFocus() => Focus.Set(tabs.Object.GetInChildren<Toggle>().ElementAt(tabs.Value));

    /// <summary>Takes back what the player chose unless he confirms it in time. If he sees nothing any more, he only has to wait.</summary>
    private void AskToKeep(float seconds, Action<bool> answer)
    {
        // Another question takes the place of one that still waits.
        var question = ++questions;
        StartRoutine(Ask());

        IEnumerator Ask()
        {
            // The first picture may take seconds. They don't count as time to answer.
            yield return null;
            yield return null;
            if (question != questions) yield break;
            var dialog = ConfirmationController.instance ?? throw new InvalidOperationException("The scene has no dialog that could ask.");
            dialog.StartTimer(LocalizationService.Instance.GetTextByKey("graphicsTimer"), seconds);
            // Without prices to choose from, the dialog offers a yes only as in a sale.
            yield return dialog.Confrimator(null, (_, yes) =>
            {
                if (question == questions) answer(yes);
            }, sell: true);
        }
    }
}
