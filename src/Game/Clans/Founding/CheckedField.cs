using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Founding;

/// <summary>A field for a clan's name or tag, which must be free. The game checks it at once, the server when the player has stopped typing.</summary>
internal sealed class CheckedField : Component
{
    private readonly Label counter = Text(size: Theme.Small, color: Theme.Muted), verdict = Text(size: Theme.Small, color: Theme.Bad, name: "Verdict");
    private readonly WaitingSign waiting = WaitingSign.Make(36);
    private readonly Component free = Sign(Icon.Check, Theme.Normal, Theme.Good, "Free").Hidden();
    private TextInput input = null!;
    private int longest;
    private Func<string, Result> check = null!;
    private Func<string, Task<Result>> ask = null!;
    private Setting<string> text = null!;
    private IDisposable? delayedAsk;
    /// <summary>Counts the changes of the text. An answer about an older text is thrown away.</summary>
    private int round;

    /// <summary><see cref="IsFree"/> was decided anew.</summary>
    public event Action? Settled;

    /// <summary>The server accepts the text in the field.</summary>
    public bool IsFree { get; private set; }

    /// <param name="title">The key of what stands above the field.</param>
    /// <param name="check">The game's own rules.</param>
    /// <param name="ask">Asks the server.</param>
    public static CheckedField Make(string title, int longest, Func<string, Result> check, Func<string, Task<Result>> ask)
    {
        var made = Column(8, name: title).Object.Add<CheckedField>();
        (made.longest, made.check, made.ask) = (longest, check, ask);
        made.input = TextInput(maxLength: longest, name: title + "Input").Says("clanNameHint");
        made.input.IsLatin = true;
        made.input.Changed.Bind(made.Take);
        return made.Holds(
            Row().Holds(Text(color: Theme.Muted).Says(title).Grow(), made.counter),
            made.input.Holds(Row(8, along: Align.End).Pin(Place.Right, -16, 0).Holds(made.waiting, made.free)),
            made.verdict);
    }

    /// <summary>Shows the text of a form, and checks it anew.</summary>
    public void Show(Setting<string> shown)
    {
        text = shown;
        input.SetSilently(shown.Current);
        Take(shown.Current);
    }

    private void Take(string typed)
    {
        delayedAsk?.Dispose();
        var asked = ++round;
        text.SetCurrentValue(typed);
        counter.Text = $"{typed.Length}/{longest}";
        Judge(null, isFree: false);
        if (typed.Length == 0) return;
        if (check(typed).Error is { } problem)
        {
            Judge(problem, isFree: false);
            return;
        }
        waiting.Show(true);
        delayedAsk = After(ClanViewConfig.Instance.ThrottleValidationTime, () => Ask(typed, asked).ByItself("Whether a clan's name is free"));
    }

    private async Task Ask(string typed, int asked)
    {
        var answer = await ask(typed);
        if (asked != round || IsDestroyed) return;
        if (answer.IsSuccess) text.ApplyChanges();
        Judge(answer.Error, answer.IsSuccess);
    }

    private void Judge(Error? problem, bool isFree)
    {
        waiting.Show(false);
        IsFree = free.Object.Active = isFree;
        verdict.Text = problem is null ? "" : ClanLabels.Explain(problem, text.Current);
        var back = input.Object.Get<Image>()!;
        back.Edge = problem is not null ? Theme.Bad : isFree ? Theme.Good : Theme.Line;
        Settled?.Invoke();
    }
}
