using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>Between contests: who has challenged the clan, and how to find an opponent, for members who may begin a contest.</summary>
internal sealed class NoVersus : LiveView
{
    private readonly List<Clan> challengers = [];
    private Engine.Ui.ListView<ClanRow> rows = null!;
    private Component nobody = null!, choice = null!, searching = null!, noAccess = null!;
    private Button cancel = null!;
    /// <summary>The number of the last request. Answers to older ones are thrown away.</summary>
    private int request;

    private static SocialServices Services => SocialServices.Now;

    protected override void OnWake()
    {
        rows = List(static () => ClanRow.Make(static clan => AboutClan.Open(clan.Id),
            static row => IconButton(Icon.Close, () => Services.Versus.DeclineInvite(row.Clan.Id).Told(), "Decline the challenge").Tells("decline"),
            static row => Button("", () => Services.Versus.AcceptInvite(row.Clan.Id).Told(), "Accept the challenge").Says("accept")),
            (row, place) => row.Show(challengers[place]), rowHeight: ClanRow.Height, name: "Challenges");
        this.Holds(Row(24, across: Align.Stretch).Fill().Holds(
            Column(16, 24, name: "Challenges").OnPanel().Grow().Holds(
                Row(20).Holds(
                    Title("", Theme.Caption).Says("versusChallenges").Grow(),
                    // What a contest brings counts in the season, so its name and time stand here.
                    EachSecond.On(Text(size: Theme.Small, color: Theme.Muted, align: Align.End, name: "Season").WithClanSigns(),
                        static () => $"{SeasonStanding.WriteName()}  {SeasonStanding.WriteTime()}")),
                Area(name: "Clans").Grow().Holds(
                    rows.View.Fill(),
                    nobody = Words(Icon.Mail, "noVersusChallenges"))),
            Column(20, 32, Align.Middle, name: "Opponent").OnPanel().Width(560).Holds(
                Sign(Icon.Flag, 120, Theme.Accent),
                Title("", Theme.Title, align: Align.Middle).Says("versusIdle"),
                choice = Column(16, name: "Choice").Holds(
                    Text(color: Theme.Muted, align: Align.Middle).Says("versusHowTo").Wrapped(),
                    MainButton("", static () => Services.Versus.StartQuickSearchOpponent().Told(), "Any opponent").Says("versusAnyOpponent"),
                    Button("", static () => UiController.instance?.SwitchScreen(ScreenId.VersusSearch), "Choose an opponent").Says("versusChooseOpponent")),
                searching = Column(20, across: Align.Middle, name: "Searching").Holds(
                    Area(84, 84).Holds(Spinner(84).Pin(Place.Middle)),
                    Text(color: Theme.Muted, align: Align.Middle).Says("versusSearching").Wrapped().Width(460),
                    cancel = Button("", static () => Services.Versus.CancelQuickSearchOpponent().Told(), "Stop the search").Says("cancel")),
                noAccess = Text(color: Theme.Muted, align: Align.Middle).Says("versusNoAccess").Wrapped(),
                Button("", VersusHistoryPanel.Open, "History").Says("versusHistory"))));
        Follow(Services.Clan.UserClan.Select(static clan => clan is null ? Observable.Empty<Unit>() : Observable.Merge(
            clan.VersusSearch.AsUnitObservable(), clan.VersusCreateProcess.AsUnitObservable(), clan.ReceivedVersusInvites.ObserveCountChanged().AsUnitObservable())).Switch());
        Follow(Services.Clan.UserClanMember.Select(static member => member?.Role ?? Observable.Empty<ClanRole>()).Switch());
    }

    protected override void Draw()
    {
        if (Services.Clan.UserClan.CurrentValue is not { } clan) return;
        var (may, isSearching) = (Services.Clan.HasLocalPermission(RolePermission.HandleVersus), clan.VersusSearch.Value.IsActive || clan.VersusCreateProcess.Value);
        (choice.Object.Active, searching.Object.Active, noAccess.Object.Active) = (may && !isSearching, isSearching, !may && !isSearching);
        // Once an opponent is found the search can't be stopped.
        cancel.Object.Active = may && !clan.VersusCreateProcess.Value;
        ShowChallenges(clan).ByItself("The challenges of clans");
    }

    private async Task ShowChallenges(Clan clan)
    {
        var asked = ++request;
        string[] ids = [.. clan.ReceivedVersusInvites.Select(static invite => invite.SenderId).Distinct()];
        string[] unknown = [.. ids.Where(static id => !Services.Clan.TryGetClan(id, out _))];
        if (unknown.Length > 0) await Services.Clan.LoadClans(unknown, ClanConstraints.ForList);
        if (asked != request || IsDestroyed) return;
        challengers.Clear();
        foreach (var id in ids)
            if (Services.Clan.TryGetClan(id, out var challenger)) challengers.Add(challenger);
        rows.Count = challengers.Count;
        nobody.Object.Active = challengers.Count == 0;
    }

    /// <summary>A sign and a sentence, for the place where there is nothing to show yet.</summary>
    internal static Component Words(string icon, string key) => Column(16, 32, across: Align.Middle, name: "Nothing yet").Pin(Place.Middle).Hidden().Holds(
        Sign(icon, Theme.Big, Theme.Muted), Text(color: Theme.Muted, align: Align.Middle).Says(key).Wrapped().Width(700));
}
