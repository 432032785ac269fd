using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>What the pass of the running event gives: at once for the levels that are reached, and later.</summary>
internal static class EventPassOffer
{
    private const int Columns = 6, MostTiles = 12;

    /// <summary>Puts things before money, and adds up the amounts of each currency.</summary>
    public static IReadOnlyList<Reward> Merge(IEnumerable<RewardDetail> rewards)
    {
        var all = rewards.ToArray();
        return
        [
            .. all.Where(static reward => reward.Type != RewardType.Currency).OrderBy(static reward => reward.Type).Select(static reward => (Reward)reward),
            .. all.Where(static reward => reward.Type == RewardType.Currency).GroupBy(static reward => reward.Value)
                .Select(static sum => new Reward(RewardKind.Currency, sum.Key, sum.Sum(static reward => reward.Amount))),
        ];
    }

    public static Component Make(Action bought)
    {
        var forOwners = EventService.Levels.Where(static level => level.Premium).ToArray();
        var (now, later) = (Merge(Of(reached: true)), Merge(Of(reached: false)));
        return Column(20, name: "What the pass gives").Holds(
            Text($"{LocalizationService.Instance.GetTextByKey("left")} {EventService.TimeToEnd.ToTimerText(useOnlyHour: false)}", color: Theme.Muted),
            now.Count > 0 ? Title(size: Theme.Caption, color: Theme.Good).Says("getNow") : null,
            now.Count > 0 ? Tiles(now) : null,
            later.Count > 0 ? Title(size: Theme.Caption, color: Theme.Muted).Says("getLater") : null,
            later.Count > 0 ? Tiles(later) : null,
            PassOffer.Make(Tokens.EventPass, "buyEventPass", bought));

        IEnumerable<RewardDetail> Of(bool reached) => forOwners.Where(level => level.ExistPoints(EventService.CurrentPoints) == reached).SelectMany(static level => level.Rewards);
    }

    private static Component Tiles(IReadOnlyCollection<Reward> rewards) =>
        Grid(Math.Min(Columns, rewards.Count), 190, 190, 12).Holds([.. rewards.Take(MostTiles).Select(static reward => RewardTile.Make(reward, 190, 190))]);
}

/// <summary>The garage's page that sells the pass.</summary>
[OnScreens(ScreenId.EventPassPurchase)]
public sealed class BuyEventPassScreen : Component, IScreenPart
{
    private Component? shown;

    public void Open(ScreenVisit visit)
    {
        if (!MoneyOffers.AreShown)
        {
            UiController.instance?.SwitchScreen(ScreenId.EventPass, null, pushToStack: false);
            return;
        }
        EventBanner.NoteVisit();
        shown?.Object.Destroy();
        this.Holds(shown = Column(24, (48, 36), name: "Offer").OnPanel().Pin(Place.Middle).Holds(
            EventPassOffer.Make(static () => UiController.instance?.Close(ScreenId.EventPassPurchase))));
        // The player has come to this page to buy, so the focus may start on the button.
        Focus.Lead(shown.Object.FirstInChildren<Button>()!);
    }
}
