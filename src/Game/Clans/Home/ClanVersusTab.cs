using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The contest with another clan, or the ways to one.</summary>
public sealed class ClanVersusTab : ClanTab
{
    /// <summary>The most seconds that the page waits for the players' names before it shows the contest.</summary>
    private const float Patience = 3;

    private readonly VersusScore score = VersusScore.Make(emblem: 112);
    private readonly VersusMembers own = VersusMembers.Make(VersusScore.Own), rivals = VersusMembers.Make(VersusScore.Rival);
    private readonly VersusTaskCard task = VersusTaskCard.Make();
    private readonly NoVersus noContest = New<NoVersus>("No contest").Fill();
    private ServerPage page = null!;
    private Versus? shown;

    private static SocialServices Services => SocialServices.Now;

    public override void Open(ScreenVisit visit) => ExplainOnce("clanVersusScreen");

    protected override void OnWake()
    {
        var contest = Column(20, name: "Contest").Holds(
            Column(0, 28, name: "Standing").OnPanel().Holds(score),
            Row(20, across: Align.Stretch, name: "People").Grow().Holds(
                Column(0, 20, name: "Own members").OnPanel().Share().Holds(own.Grow()),
                Column(0, 20, name: "Rivals").OnPanel().Share().Holds(rivals.Grow()),
                task.Width(460)));
        this.Holds(page = ServerPage.Make(contest, Load).Fill().Hidden(), noContest.Hidden());
        Follow(Services.Versus.CurrentVersus);
        Follow(Services.Clan.UserClan);
        Follow(Services.Versus.CurrentVersus.Select(static contest => Observable.Merge(contest?.Participants.Select(static side => side.SubParticipants.ObserveCountChanged()) ?? [])).Switch());
    }

    protected override void Draw()
    {
        var contest = Services.Versus.CurrentVersus.CurrentValue;
        var isOn = contest?.GetSides(Services.Clan.UserClan.CurrentValue?.Id) is not null;
        (page.Object.Active, noContest.Object.Active) = (isOn, !isOn);
        if (!isOn) shown = null;
        else if (shown != contest)
        {
            shown = contest;
            page.Load();
        }
        else
        {
            task.Show(contest!);
            // For members who join later only an id is known: their names are loaded.
            LoadNames(contest!).ByItself("Names in a contest");
        }
    }

    /// <returns>Always true: a contest is shown even when its players' names can't be had.</returns>
    private async Task<bool> Load()
    {
        if (shown is not { } contest) return true;
        await Task.WhenAny(LoadNames(contest), Task.Delay(TimeSpan.FromSeconds(Patience), Engine.Streams.RealTime));
        // The player may have left his clan meanwhile.
        if (shown != contest || IsDestroyed || contest.GetSides(Services.Clan.UserClan.CurrentValue?.Id) is not var (ours, theirs)) return true;
        score.Show(contest);
        own.Show(ours);
        rivals.Show(theirs);
        task.Show(contest);
        return true;
    }

    private async Task LoadNames(Versus contest)
    {
        string[] unknown = [.. contest.Participants.SelectMany(static clan => clan.SubParticipants).Select(static member => member.Id)
            .Where(static id => !Services.Profile.TryGetProfile(id, out _))];
        if (unknown.Length == 0) return;
        var loaded = await Services.Profile.LoadProfiles(unknown, ProfileConstraints.Default);
        if (loaded.Error is { } problem) Log.Info($"Players in the contest have no names: {problem.Message}");
        own.Refresh();
        rivals.Refresh();
    }
}
