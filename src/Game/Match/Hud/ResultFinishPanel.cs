using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>What the match has brought. The awards wait until the results are shown, and then come one after the other.</summary>
public sealed class ResultFinishPanel : Component
{
    private const float SecondsBetween = 0.35f;
    private const float RowHeight = 54;

    private readonly Queue<FinishAward> finishAward = [];
    private Flow rows = null!;
    private bool hasBegun;
    private string lastCaption = "";

    /// <param name="Sign">What stands behind the amount, in its colour; none for a notice.</param>
    private readonly record struct FinishAward(string Caption, int Amount, Currency? Currency, Func<Component>? Sign, Color Color);

    public void Add(string caption, int amount, Currency currency)
    {
        if (amount <= 0) return;
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(currency.ToString());
        finishAward.Enqueue(new(caption, amount, currency, () => Text(icon, Theme.Caption), color));
    }

    /// <summary>Points for the pass of the running event, in its colour.</summary>
    public void AddEventPoints(string caption, int amount)
    {
        if (amount <= 0 || Passes.Now.RunningEvent is not { } running) return;
        var color = OrvoSettings.Instance.EventViewConfig.Of(running.Event).Main;
        finishAward.Enqueue(new(caption, amount, null, () => Sign(Icon.Star, color: color), color));
    }

    /// <summary>What the player has brought his clan's contest.</summary>
    public void AddVersusPoints(string caption, int amount)
    {
        if (amount > 0) finishAward.Enqueue(new(caption, amount, null, static () => Sign(Icon.Bolt, color: Theme.Accent), Theme.Accent));
    }

    /// <summary>Tells something in place of an amount, such as that no more can be earned today, or that an award comes later.</summary>
    public void AddNotice(string text) => finishAward.Enqueue(new(text, 0, null, null, Theme.Muted));

    /// <summary>Begins to show the awards. Those that come later are shown as soon as they are there.</summary>
    public void AnimationAwardsForRace()
    {
        if (hasBegun) return;
        hasBegun = true;
        if (Object.ActiveInTree) StartRoutine(ShowAll());
    }

    // Awards that came while the player watched the others are shown when he is back.
    protected override void OnEnabled()
    {
        if (hasBegun) StartRoutine(ShowAll());
    }

    internal static ResultFinishPanel Make()
    {
        var made = Column(20, (32, 28), name: "Awards").OnPanel().Object.Add<ResultFinishPanel>();
        return made.Holds(Title("", Theme.Caption, Theme.Muted).Says("yourReward"), made.rows = Column(4, name: "Rows"));
    }

    private IEnumerator ShowAll()
    {
        while (true)
        {
            if (finishAward.TryDequeue(out var award))
            {
                Show(award);
                yield return Wait.RealSeconds(SecondsBetween);
            }
            else
            {
                yield return null;
            }
        }
    }

    private void Show(FinishAward award)
    {
        RollingNumber? amount = null;
        // When one thing has brought several currencies, the first row names the thing, and the others name their currency.
        var currencyKey = award.Caption == lastCaption && award.Currency is { } more ? $"currency{more}" : null;
        var caption = currencyKey is null ? lastCaption = award.Caption : LocalizationService.Instance.GetTextByKey(currencyKey);
        var row = Row(10, new Edges(currencyKey is null ? 0 : 24, 0, 0, 0)).Height(RowHeight)
            .Holds(Text(caption, Theme.Small, Theme.Muted).With(static text => text.Overflow = Overflow.Shrink).Grow());
        if (award.Sign is { } sign)
            row.Holds(
                amount = New<RollingNumber>("Amount").With(number => (number.Size, number.Align, number.Color, number.Write) =
                    (Theme.Caption, Align.End, award.Color, static value => value > 0 ? "+" + RollingNumber.Grouped(value) : "")).Size(150, RowHeight),
                sign().Width(44));
        rows.Holds(row);
        row.FadeIn();
        // The number rolls up from an empty text: a 0 would be read as the award.
        amount?.Jump(0);
        amount?.Value = award.Amount;
    }
}
