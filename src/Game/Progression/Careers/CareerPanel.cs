using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.Careers;

/// <summary>The whole career: what each level brings, how far the player is, and what waits for him.</summary>
[OnScreens(ScreenId.Career)]
public sealed class CareerPanel : Component, IScreenPart
{
    private AwardStrip<AwardPair> strip = null!;
    private CareerRank medal = null!;
    private Label level = null!, experience = null!;
    private Progress progress = null!;
    private Component offer = null!;

    private static Career Own => Passes.Now.Career ?? new Career();
    private static CareerReward Levels => Passes.Now.CareerLevels ?? new CareerReward();

    /// <param name="visit">May name a car or a garment to look for.</param>
    public void Open(ScreenVisit visit)
    {
        // Each step stands at the experience with which its level begins.
        var (steps, total) = (new List<long>(), 0L);
        foreach (var entry in Levels.freeRewards)
        {
            steps.Add(total);
            total += entry.levelUpPrice;
        }
        strip.Show(steps, Own.totalExperience);
        if (visit.Payload is { Length: > 0 } item && Levels.LockOf(item) is { } wanted) strip.ScrollTo(wanted.neededLvl);
    }

    protected override void OnWake()
    {
        this.Holds(Column(Theme.Gap, name: "Career").Fill().Holds(
            Row(24, (28, 12), name: "Standing").OnPanel().Height(PassOffer.HeadHeight).Holds(
                medal = CareerRank.Make(84),
                Column(10, along: Align.Middle).Grow().Holds(
                    Row().Holds(level = Title(size: Theme.Caption).Grow(), experience = Text(size: Theme.Normal, color: Theme.Muted, align: Align.End)),
                    progress = Progress(0, OrvoSettings.Instance.careerIndicatorColor)),
                offer = PassOffer.Make(Tokens.Career, "premiumCareer")),
            AwardPair.Room(strip = AwardStrip.Make(AwardPair.Make, Fill, AwardPair.Width))));
        strip.Color = OrvoSettings.Instance.careerIndicatorColor;
        Object.Add<ScreenGround>();
        Passes.CareerChanged.RefreshWhileShown(this, Refresh);
        MoneyOffers.Changed.RefreshWhileShown(this, Refresh);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Refresh);
    }

    private void Refresh()
    {
        var now = CareerManager.Now;
        medal.SetRankSprite(CareerManager.GetMedalSprite(now.Medal), now.Level);
        level.Text = $"{LocalizationService.Instance.GetTextByKey("careerLv")} {now.Level}";
        experience.Text = now.Level >= ICareer.LastLevel ? NumberFormatter.NiceNumber(Own.totalExperience)
            : $"{NumberFormatter.NiceNumber(now.Experience)} / {NumberFormatter.NiceNumber(now.Price)}";
        progress.RunTo(now.Progress);
        offer.Object.Active = !Own.premium && MoneyOffers.AreShown;
        strip.Height(AwardPair.StripHeight(Own.premium)).MoveTo(Own.totalExperience);
        strip.Refresh();
    }

    private void Fill(AwardPair pair, int step)
    {
        pair.ShowOwners(Own.premium);
        Fill(pair.ForOwners, Levels.premiumRewards[step], step, free: false);
        Fill(pair.ForAll, Levels.freeRewards[step], step, free: true);
    }

    private void Fill(AwardCard card, CareerLevel entry, int step, bool free)
    {
        var state = StateOf(step, free);
        // What a level opens for sale is shown first; its money comes with it.
        Reward main = entry switch
        {
            { Opens: { } car } when entry.carId!.StartsWith("car-") => new Reward(RewardKind.Car, car),
            { Opens: { } garment } => new Reward(RewardKind.SkinPart, garment),
            _ => entry.rewards[0],
        };
        var more = string.Join("  ", (entry.Opens is null ? entry.rewards.Skip(1) : entry.rewards).Select(static reward => $"+{new Price(reward.currency, reward.amount)}"));
        var texts = LocalizationService.Instance;
        card.Show(main, state, $"{texts.GetTextByKey("level")} {step + 1}", free ? strip.Color : Theme.Premium, state switch
        {
            AwardState.Ready => () => Take(card, entry, step, free).ByItself(),
            AwardState.NeedsPass => () => PassOffer.Point(offer),
            _ => null,
        });
        var opens = entry.Opens is not null ? "opensForSale" : free && step + 1 == NeonChoice.SaturationLevel ? "neonSat" : null;
        card.Mark(free && entry.iconId >= 0 ? CareerManager.GetMedalSprite(entry.iconId) : null, opens is null ? more : $"{texts.GetTextByKey(opens)}\n{more}");
    }

    private static AwardState StateOf(int step, bool free) => (free ? Own.freeRewardsReceived : Own.premRewardsReceived).Contains(step) ? AwardState.Taken
        : !free && !Own.premium ? AwardState.NeedsPass
        : CareerManager.Now.Level > step ? AwardState.Ready
        : AwardState.Ahead;

    private static async Task Take(AwardCard card, CareerLevel entry, int step, bool free)
    {
        if (PlayfabController.instance is not { } account || !await account.GetCareerReward(step, free)) return;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
        if (!card.IsDestroyed) RewardFlight.Start(card, entry.rewards.Select(static reward => (Reward)reward));
        RewardLimitScreen.Checkout();
    }
}
