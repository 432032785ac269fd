using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>Sells points for gold, up to the level that the player chooses, and shows the rewards that he reaches with them.</summary>
internal sealed class PointsWindow : Component
{
    private const int MostTiles = 5;

    private readonly IReadOnlyList<LevelDetail> levels = EventService.UnreachedLevels;
    private Button less = null!, more = null!, buy = null!;
    private Label goal = null!, needsPass = null!;
    private Component rewards = null!;
    private int chosen;

    private int Points => levels[chosen].TargetPoints - EventService.CurrentPoints;
    private Price Price => new(Currency.GL, EventService.CalculatePriceForPoints(Points));

    public static Component Make()
    {
        var made = New<PointsWindow>("Points");
        var window = Window(LocalizationService.Instance.GetTextByKey("buyEventPoints"), made.Close, 1240,
            Row(20, along: Align.Middle, name: "Level").Holds(
                made.less = IconButton(Icon.Minus, () => made.Choose(made.chosen - 1), "Fewer"),
                made.goal = Title(size: Theme.Caption, align: Align.Middle).Width(560),
                made.more = IconButton(Icon.Plus, () => made.Choose(made.chosen + 1), "More")),
            made.rewards = Row(14, along: Align.Middle, name: "Rewards").Height(208),
            made.needsPass = Text(size: Theme.Small, color: Theme.Premium, align: Align.Middle).Says("needsEventPass"),
            made.buy = MainButton(" ", made.Buy, "Buy"));
        made.Fill(-UiController.Side, -UiController.Above, -UiController.Side, -UiController.Bottom).Holds(window);
        made.Choose(0);
        return made;
    }

    private void Close() => Object.Destroy();

    private void Choose(int level)
    {
        chosen = Math.Clamp(level, 0, levels.Count - 1);
        (less.Usable, more.Usable) = (chosen > 0, chosen < levels.Count - 1);
        var texts = LocalizationService.Instance;
        goal.Text = $"{texts.GetTextByKey("upToLevel")} {EventService.Levels.Count - levels.Count + chosen + 1}:  +{NumberFormatter.NiceNumber(Points)}";
        buy.Label!.Text = $"{texts.GetTextByKey("buyFor")} {Price.amount} {OrvoSettings.Instance.GetCurrencyVisual(nameof(Currency.GL)).IconCode}";
        rewards.Object.DestroyChildren();
        // Where there are too many rewards for the window, the last ones are shown: the player is paying for those.
        foreach (var passed in levels.Take(chosen + 1).TakeLast(MostTiles))
            rewards.Holds(RewardTile.Make(passed.Rewards[0]).With(tile => tile.Mark(IsClosed(passed) ? Icon.Lock : null, Theme.Premium)));
        needsPass.Object.Active = levels.Take(chosen + 1).Any(IsClosed);

        static bool IsClosed(LevelDetail level) => level.Premium && !EventService.HasPremium;
    }

    private async Task Buy()
    {
        // A player who hasn't enough gold is offered some instead.
        if (UiController.ShowDonateOffer(Price) || !await EventService.BuyPoints(Points)) return;
        if (!IsDestroyed) Close();
    }
}
