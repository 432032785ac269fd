using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>A medal of a task or an activity on the map: what it asks for, what it brings, and how often the player has earned it.</summary>
public sealed class MedalElement : Component
{
    private const float Width = 240, MedalHeight = 128;
    private const float CheckmarkSeconds = 0.5f, MissedAlpha = 0.25f, MissedTextAlpha = 0.5f;

    private Label score = null!, counter = null!, rewards = null!;
    private Component picture = null!, counterPlate = null!, checkmark = null!;

    /// <summary>The result that earns it, in words.</summary>
    public string Score
    {
        set
        {
            score.Text = value;
            score.Object.Active = value.Length > 0;
        }
    }

    public static MedalElement Make(Medal medal)
    {
        var made = Column(6, (16, 14), across: Align.Middle, name: medal.ToString()).OnCard().Width(Width).Object.Add<MedalElement>();
        return made.Holds(
            Area(Width, MedalHeight, "Medal").Holds(
                made.picture = Small(MedalPicture.Make(medal)),
                made.counterPlate = Row(0, (12, 2), Align.Middle, name: "Counter").On(Theme.Ink, Theme.CardRadius).Pin(Place.Bottom, 62, 0).Hidden()
                    .Holds(made.counter = Title("", Theme.Normal)),
                made.checkmark = Shape(Theme.Good, 22, "Checkmark").Size(44, 44).Pin(Place.Bottom, -62, 0).Hidden()
                    .Holds(Sign(Icon.Check, Theme.Normal, Theme.Ink).Pin(Place.Middle))),
            made.score = Title("", Theme.Caption, align: Align.Middle, name: "Score").Hidden(),
            made.rewards = Text("", Theme.Normal, align: Align.Middle, name: "Rewards"));
    }

    /// <param name="count">How often the player has earned it; 0 to leave that out.</param>
    /// <param name="isCompleteMedal">False for a missed medal, whose reward is shown faintly.</param>
    public void UpdateElement(RewardTableElement element, int count, bool isCompleteMedal = true)
    {
        counter.Text = $"×{count}";
        counterPlate.Object.Active = count > 0;
        rewards.Text = Tell(element, "\n");
        picture.Object.GetOrAdd<Group>().Alpha = isCompleteMedal ? 1 : MissedAlpha;
        rewards.Object.GetOrAdd<Group>().Alpha = isCompleteMedal ? 1 : MissedTextAlpha;
    }

    /// <summary>What the player gets, in words. A kind that pays nothing is left out.</summary>
    /// <param name="isPaid">False for a reward that is lost: it is told as 0.</param>
    public static string Tell(RewardTableElement element, string between, bool isPaid = true) => string.Join(between,
        element.rewards.Where(static reward => reward.rewardAmount > 0).Select(reward => Tell(reward.currency, isPaid ? reward.AmountFor(Passes.Now.CurrencyMultiplier) : 0)));

    /// <summary>What the next medal asks for, so that the player may try again. Empty after gold, and without a medal.</summary>
    /// <param name="format">What a medal asks for, in words.</param>
    public static string TellNext(MedalTable table, Medal medal, Func<float, string> format) => medal is Medal.Bronze or Medal.Silver
        ? $"{LocalizationService.Instance.GetTextByKey(medal == Medal.Bronze ? "silverMedal" : "goldMedal")}: {format(table[medal + 1].scoreAmount)}"
        : "";

    public void SetCheckmarkEnabled(bool state) => checkmark.Object.Active = state;

    /// <summary>Shows that the player has just earned this medal.</summary>
    public void RunCheckmarkAnimation()
    {
        checkmark.FadeIn(CheckmarkSeconds);
        Tween.Run(CheckmarkSeconds, t => checkmark.Transform.LocalScale = new Vector3(new Vector2(t), 1), checkmark).With(Ease.OutBack).InRealTime();
    }

    private static string Tell(Currency? currency, int amount) =>
        currency is { } known ? new Price(known, amount).ToString() : $"<#{Theme.Info.ToHex()}>{RollingNumber.Grouped(amount)}</color> {LocalizationService.Instance.GetTextByKey("experienceShort")}";

    private static Component Small(Component medal)
    {
        medal.Transform.LocalScale = new Vector3(new Vector2(MedalHeight / medal.RectOf().Height), 1);
        return medal.Pin(Place.Middle);
    }
}
