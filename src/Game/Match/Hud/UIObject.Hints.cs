using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// Hints that tell what to do now, and a mode's reminder for newcomers.
public sealed partial class UIObject
{
    private const float SecondsOfReminder = 5;

    /// <summary>A longer hint is wrapped, so that it does not cover the players and their points on the left.</summary>
    private const float WidthOfHint = 860;

    private bool hasReminded;
    /// <summary>The hint's panel. <see cref="OnFrame"/> shows it while there is a hint.</summary>
    private Component infoGame = null!;
    private Label infoGameText = null!;
    private string hint = "";
    private object[] hintDetails = [];

    /// <summary>Shows what to do now, by the key of a text; an empty key hides it. Menu, settings and photo mode hide it for a while.</summary>
    public void ShowHint(string key, params object[] details)
    {
        (hint, hintDetails) = (key, details);
        WriteHint();
    }

    /// <summary>Takes a hint off the screen, unless another one has taken its place since.</summary>
    /// <param name="next">What to tell instead.</param>
    public void EndHint(string key, string next = "")
    {
        if (hint == key) ShowHint(next);
    }

    /// <summary>Shows the mode's reminder for newcomers, such as how to get rid of the bomb: once a match, in the player's first matches.</summary>
    public void ControllingTrainingButton()
    {
        if (hasReminded || GameManager.Instance?.Card.Reminder is not var (counter, text)) return;
        hasReminded = true;
        if (Store.Main.GetInt(counter) >= OrvoSettings.Instance.numberEducationalImpressions) return;
        Store.Main.Set(counter, Store.Main.GetInt(counter) + 1);
        NotificationPanel.ShowNotification(Say(text), SecondsOfReminder);
    }

    private void WriteHint() => infoGameText.Text = hint.Length > 0 ? string.Format(CultureInfo.InvariantCulture, Say(hint), hintDetails) : "";

    private Component Hint() => infoGame = Row(14, (26, 12), Align.Middle, name: "Hint").On(HudLook.NumberGlass, Theme.CardRadius).Hidden()
        .Holds(Sign(Icon.Info, Theme.Caption, Theme.Accent),
            infoGameText = Text("", Theme.Normal).Wrapped().With(static text => text.Rect.MaxWidth = WidthOfHint));
}
