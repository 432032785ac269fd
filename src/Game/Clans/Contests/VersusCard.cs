using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>The clan's contest in short: how it stands, and how much time is left. A press leads to it.</summary>
public sealed class VersusCard : LiveView
{
    private readonly VersusScore score = VersusScore.Make(56);
    private readonly Label title = Text(name: "Task"), time = Text(size: Theme.Small, color: Theme.Muted, name: "Time").WithClanSigns();
    private readonly Component running = Column(10, name: "Contest"), none = Column(4, name: "No contest");

    private static IVersusService Contests => SocialServices.Now.Versus;

    /// <summary>Another contest, or the end of its time.</summary>
    internal static Observable<Unit> Changes => Contests.CurrentVersus.Select(static contest => contest is null ? Observable.Return(Unit.Default)
        : Observable.Timer(TimeSpan.FromSeconds(Math.Max(0, (contest.Period.EndDate - Online.OnlineServices.Now).TotalSeconds) + 1), Engine.Streams.RealTime).Prepend(Unit.Default)).Switch();

    /// <summary>The contest's time is not over. After that it takes a little until the result comes.</summary>
    internal static bool IsRunning => Contests.CurrentVersus.CurrentValue is { } contest && contest.Period.EndDate > Online.OnlineServices.Now;

    public static VersusCard Make(Action open)
    {
        var button = CardButton(open, "Versus", padding: 20);
        var made = button.Object.Add<VersusCard>();
        made.title.Overflow = Overflow.Dots;
        EachSecond.On(made.time, static () => Contests.CurrentVersus.CurrentValue is { } contest ? $"<sprite=37/> {VersusTaskCard.TimeTo(contest.Period.EndDate)}" : "");
        return made.Holds(
            made.running.Holds(Row(12).Holds(Sign(Icon.Flag, Theme.Normal, Theme.Accent), made.title.Grow(), made.time), made.score),
            made.none.Holds(Text().Says("versusIdle"), Text(size: Theme.Small, color: Theme.Muted).Says("versusIdleHint").Wrapped()));
    }

    protected override void OnWake() => Follow(Changes);

    protected override void Draw()
    {
        (running.Object.Active, none.Object.Active) = (IsRunning, !IsRunning);
        if (!IsRunning) return;
        var contest = Contests.CurrentVersus.CurrentValue!;
        title.Text = VersusTaskCard.TitleOf(contest.Task);
        score.Show(contest);
    }
}

/// <summary>On the garage's first screen while the clan is in a contest. When one begins, the player hears and reads of it wherever he is in the garage.</summary>
[OnScreens(ScreenId.Main)]
public sealed class VersusBanner : LiveView
{
    private readonly VersusCard card = VersusCard.Make(static () => UiController.instance?.SwitchScreen(ScreenId.ClanVersus));
    private IDisposable? starts, vain;

    protected override void OnWake()
    {
        var back = card.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        this.Holds(card.Width(560).Pin(Place.TopLeft, 496, 0));
        Follow(VersusCard.Changes);
        Probes.Add("clan.points", static () => SocialServices.Now.Season.LocalPoints.CurrentValue);
        Probes.Add("contest.points", static () => SocialServices.Now.Versus.CurrentVersus.CurrentValue?.GetParticipant(Data.Identity.Now.Id)?.Points.Value);
        vain = ClanNotice.Follow(SocialServices.Now.Clan.UserClan.Select(static clan => clan?.IsSearchVain ?? Observable.Return(false)).Switch(), this, TellNoOpponent);
        starts = SocialServices.Now.Versus.CurrentVersus.Skip(1).Where(static contest => contest is not null).Subscribe(static _ => Announce());
    }

    protected override void OnDestroyed()
    {
        starts?.Dispose();
        vain?.Dispose();
    }

    protected override void Draw() => card.Object.Active = VersusCard.IsRunning;

    private static void TellNoOpponent()
    {
        if (SocialServices.Now.Clan.UserClan.CurrentValue is not { IsSearchVain: { Value: true } vain }) return;
        vain.Value = false;
        ClanNotice.Show(NotificationType.NoOpponent);
    }

    private static void Announce()
    {
        SoundManager.instance?.PlayClip(ClanViewConfig.Instance.Sounds.VersusStart);
        ClanNotice.Show(NotificationType.VersusAccepted);
    }
}
