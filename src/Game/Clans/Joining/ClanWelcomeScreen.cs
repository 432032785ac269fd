using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Joining;

/// <summary>For players without a clan: found one, find one, or accept an invitation.</summary>
[OnScreens(ScreenId.ClanWelcome)]
public sealed class ClanWelcomeScreen : LiveView, IScreenPart
{
    /// <summary>The most clans that the server describes in one answer.</summary>
    private const int MostAtOnce = 50;

    private readonly List<Clan> clans = [];
    /// <summary>Clans that were asked for on this visit, also known ones: they may have changed since. One that is still unknown no longer exists.</summary>
    private readonly HashSet<string> asked = [];
    private bool isLoading;
    private Engine.Ui.ListView<ClanRow> rows = null!;
    private ServerPage page = null!;
    private Component nobody = null!;
    private Label count = null!;

    private static SocialServices Services => SocialServices.Now;
    /// <summary>The ids of the clans that have invited the player.</summary>
    private static IEnumerable<string> Inviting => Services.Profile.UserProfile.CurrentValue?.ReceivedInviteToClanList.Select(static invite => invite.SenderId).Distinct() ?? [];
    /// <summary>Those of them that have to be loaded next.</summary>
    private string[] Unasked => [.. Inviting.Where(id => !asked.Contains(id)).Take(MostAtOnce)];

    public void Open(ScreenVisit visit)
    {
        Forget();
        asked.Clear();
        if (Services.Profile.UserProfile.CurrentValue is { } own) Follow(own.ReceivedInviteToClanList);
        page.Load();
    }

    protected override void OnWake()
    {
        Object.Add<ScreenGround>();
        var list = Area(name: "Invitations").Holds(
            (rows = List(() => ClanRow.Make(static clan => AboutClan.Open(clan.Id),
                    static row => Button("", () => Accept(row.Clan), "Accept").Says("accept"),
                    static row => IconButton(Icon.Close, () => Decline(row.Clan), "Decline").Tells("decline")),
                (row, place) => row.Show(clans[place]), rowHeight: ClanRow.Height, name: "Invitations")).View.Fill(),
            nobody = Column(16, 32, across: Align.Middle, name: "No invitations").Pin(Place.Middle).Holds(
                Sign(Icon.Mail, Theme.Big, Theme.Muted),
                Text(color: Theme.Muted, align: Align.Middle).Says("noClanInvitations").Wrapped().Width(640)));
        this.Holds(Row(24, across: Align.Stretch, name: "Welcome").Fill().Holds(
            Column(24, name: "Ways in").Width(620).Holds(
                Column(20, 32, name: "Why").OnPanel().Holds(
                    Row(20, along: Align.Middle, name: "Emblems").Holds([.. Enumerable.Range(0, 3).Select(static _ => ClanEmblem.Make(150).With(static emblem => emblem.Show(ClanViewConfig.Emblems.Random())))]),
                    Title("").Says("clanWelcome").Wrapped(),
                    Text(color: Theme.Muted).Says("clanWelcomeText").Wrapped()),
                MainButton("", static () => UiController.instance?.SwitchScreen(ScreenId.ClanSearch), "Find a clan").Says("findClan"),
                Button("", static () => UiController.instance?.SwitchScreen(ScreenId.NewClanLogo), "Found a clan").Says("foundClan").Height(Theme.MainTouch)),
            Column(16, 24, name: "Invitations").OnPanel().Grow().Holds(
                count = Title("", Theme.Caption),
                (page = ServerPage.Make(list, Load)).Grow())));
    }

    protected override void Draw()
    {
        clans.Clear();
        clans.AddRange(Inviting.Select(static id => Services.Clan.TryGetClan(id, out var clan) ? clan : null).OfType<Clan>());
        rows.Count = clans.Count;
        nobody.Object.Active = clans.Count == 0;
        count.Text = $"{ClanLabels.Say("invitations")}: {clans.Count}";
        // Some clans are still to be asked for when invitations came while the page was loading, or when there are too many for one answer.
        if (!isLoading && Unasked.Length > 0) page.Load();
    }

    private async Task<bool> Load()
    {
        var unasked = Unasked;
        isLoading = true;
        var hasFailed = unasked.Length > 0 && (await Services.Clan.LoadClans(unasked, ClanConstraints.ForList)).IsFailure;
        isLoading = false;
        if (hasFailed) return false;
        asked.UnionWith(unasked);
        if (!IsDestroyed) Refresh();
        return true;
    }

    private static async Task Accept(Clan clan) => await Services.Profile.AcceptInviteToClan(clan.Id).Told();

    private static async Task Decline(Clan clan) => await Services.Profile.DeclineInviteToClan(clan.Id).Told();
}
