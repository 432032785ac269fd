using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>What an escort would pay if it were over now, and what lowers it: the speed of the one who is escorted, and collisions.</summary>
public sealed class EscortPanel : Component
{
    private Label currRewardText = null!, speedCondValue = null!, colisCondValue = null!;
    private (int Reward, int Collisions) shown = (-1, -1);

    internal static EscortPanel Make(string speedLimit)
    {
        var made = Row(14, (24, 8), name: "Escort").On(HudLook.Glass, Theme.CardRadius).Object.Add<EscortPanel>();
        made.Object.Get<Image>()!.Lean = Theme.Lean;
        return made.Holds(
            made.currRewardText = Title("", Theme.Title, name: "Reward"),
            Sign(Icon.Speed, Theme.Caption), made.speedCondValue = Title(speedLimit, Theme.Caption, name: "Speed limit"),
            Sign(Icon.Crash, Theme.Caption), made.colisCondValue = Title("", Theme.Caption, name: "Collisions"));
    }

    /// <param name="isSpeedOff">Too fast, or too slow.</param>
    /// <param name="collisionLimit">How many collisions the escort survives; 0 when they only lower the pay.</param>
    public void Show(int reward, bool isSpeedOff, int collisions, int collisionLimit)
    {
        speedCondValue.Color = isSpeedOff ? Theme.Bad : Theme.Text;
        if (shown == (reward, collisions)) return;
        if (collisions > shown.Collisions && shown.Collisions >= 0) colisCondValue.Pulse(1.5f);
        shown = (reward, collisions);
        // Rewards of 0 are left out of such texts, so a lost one is passed as 1, and told as 0.
        currRewardText.Text = MedalElement.Tell(new() { rewards = [new TaskReward(Currency.SL, Math.Max(reward, 1))] }, "", isPaid: reward > 0);
        colisCondValue.Text = collisionLimit > 0 ? $"{collisions}/{collisionLimit}" : collisions.ToString();
    }
}
