using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What newcomers are told while they play.
public sealed partial class UIObject
{
    private const float SecondsOfReminder = 5;

    private bool hasReminded;
    private Component infoGame = null!;
    private Label infoGameText = null!;

    /// <summary>What to do now; an empty text hides it.</summary>
    public void ShowHint(string text)
    {
        infoGame.Object.Active = text.Length > 0;
        infoGameText.Text = text;
    }

    /// <summary>Reminds the player of how to get rid of a bomb or how to hunt: once a match, in his first matches.</summary>
    public void ControllingTrainingButton()
    {
        if (hasReminded) return;
        hasReminded = true;
        var (key, text) = GameManager.Instance?.currentGameType switch
        {
            GameType.Bomb => ("trainingBomb", "ridBomb"),
            GameType.Hunt => ("trainingHunting", "trainingHunting"),
            _ => ("", ""),
        };
        if (key.Length == 0 || Store.Main.GetInt(key) >= OrvoSettings.Instance.numberEducationalImpressions) return;
        Store.Main.Set(key, Store.Main.GetInt(key) + 1);
        NotificationPanel.ShowNotification(Say(text), SecondsOfReminder);
    }

    private Component Hint() => infoGame = Row(14, (26, 12), Align.Middle, name: "Hint").On(HudLook.Glass, Theme.CardRadius).Hidden()
        .Holds(Sign(Icon.Info, Theme.Caption, Theme.Accent), infoGameText = Text("", Theme.Normal));
}
