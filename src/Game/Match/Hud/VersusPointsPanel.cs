using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society.Clans;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>
/// The points that the player has won for his clan's contest in this match, and behind them the latest ones. It is shown only while there is a
/// contest.
/// </summary>
public sealed class VersusPointsPanel : Component
{
    private const float SecondsOfNotice = 2;

    private readonly List<IDisposable> following = [];
    private TextPanelTMP counter = null!;
    private int justCame;
    private IDisposable? notice;

    public int Collected { get; private set; }

    internal static VersusPointsPanel Make()
    {
        var made = Row(name: "Contest").Object.Add<VersusPointsPanel>();
        made.Holds(made.counter = TextPanelTMP.Make("Contest points", Icon.Bolt));
        made.counter.SetSign(Icon.Bolt, Theme.Accent);
        return made;
    }

    protected override void OnWake()
    {
        following.Add(SocialServices.Now.Versus.CurrentVersus.Subscribe(Begin));
        following.Add(MessageBroker.Default.Receive<VersusPointsReceived>().Subscribe(Take));
    }

    protected override void OnDestroyed()
    {
        foreach (var old in following) old.Dispose();
    }

    private void Begin(Versus? contest)
    {
        (Collected, justCame) = (0, 0);
        counter.SetActive(contest is not null);
        Write();
    }

    /// <summary>Awards that follow each other closely are shown as one.</summary>
    private void Take(VersusPointsReceived award)
    {
        (Collected, justCame) = (Collected + award.Amount, justCame + award.Amount);
        Write();
        notice?.Dispose();
        notice = After(SecondsOfNotice, () =>
        {
            justCame = 0;
            Write();
        });
    }

    private void Write() => counter.SetText(NumberFormatter.NiceNumber(Collected) + (justCame > 0 ? $" <size=30><color=#{Theme.Accent.ToHex()}>+{NumberFormatter.NiceNumber(justCame)}</color></size>" : ""));
}
