using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>Asks before something that can't be undone. The yes button works only after some seconds, so that nobody presses it by habit.</summary>
internal sealed class GraveQuestion : Component
{
    /// <summary>Seconds until the yes button works.</summary>
    public const int UsualDelay = 10, ShortDelay = 5;

    private readonly TaskCompletionSource<bool> answer = new();
    private Button yes = null!;
    private IDisposable? loss;

    /// <param name="question">The text itself and not its key. The same holds for the warning, which may be empty.</param>
    /// <returns>False also when the window closes without an answer.</returns>
    public static Task<bool> Ask(string question, string warning = "", int delay = UsualDelay)
    {
        GraveQuestion made = null!;
        Action end = null!;
        Overlay.Open("clanSure", 860, close =>
        {
            end = close;
            var column = Column(28, name: "Question");
            made = column.Object.Add<GraveQuestion>();
            made.Holds(
                Text(question).With(static text => text.Plain = true).Wrapped(),
                warning.Length == 0 ? null : Text(warning, color: Theme.Bad).Wrapped(),
                Row().Holds(
                    Button("", () => made.Say(false, close), "no").Says("no").Grow(),
                    made.yes = Button(" ", () => made.Say(true, close), "yes").Disabled().Grow()));
            return [made];
        });
        // Once the player has lost his clan, the question makes no sense.
        made.loss = SocialServices.Now.Clan.IsUserInClan.Where(static isIn => !isIn).Subscribe(_ => end());
        made.StartRoutine(made.CountDown(delay));
        return made.answer.Task;
    }

    protected override void OnDestroyed()
    {
        loss?.Dispose();
        answer.TrySetResult(false);
    }

    private void Say(bool agrees, Action close)
    {
        answer.TrySetResult(agrees);
        close();
    }

    private IEnumerator CountDown(int seconds)
    {
        for (var left = seconds; left > 0; left--)
        {
            yes.Label!.Text = $"{ClanLabels.Say("yes")} ({left})";
            yield return Wait.RealSeconds(1);
        }
        yes.Label!.Text = ClanLabels.Say("yes");
        yes.Usable = true;
    }
}
