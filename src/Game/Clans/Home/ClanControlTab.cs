using System.Globalization;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans.Founding;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The clan's settings, members and requests. Members who may not change a setting only read it.</summary>
public sealed class ClanControlTab : ClanTab
{
    // As long as StringValidator.Description allows, by which the server judges.
    private const int LongestDescription = 64;
    // The places of the two lists' tabs.
    private const int MembersTab = 0, RequestsTab = 1;

    private readonly ClanCard card = ClanCard.Make();
    private readonly MemberControls members = MemberControls.Make();
    private readonly JoinRequests requests = JoinRequests.Make();
    private readonly CountryList countries = new();
    private readonly Label visibility = Text(name: "Visibility"), region = Text(name: "Region"), created = Text(color: Theme.Muted);
    private readonly Badge waiting = Badge(0);
    private readonly Component edit = Button("", static () => UiController.instance?.SwitchScreen(EditLogoScreen.ScreenFor(Clans.UserClan.CurrentValue!)), "Change the emblem")
        .Says("clanChangeEmblem");
    private ToggleGroup lists = null!;
    private Toggle requestsHead = null!;
    private TextInput description = null!;
    private DropDown visibilities = null!, regions = null!;
    private Clan clan = null!;
    /// <summary>The description before the player typed. Only a changed one is sent.</summary>
    private string found = "";
    /// <summary>The server has refused the description. It stays in the field, to be corrected.</summary>
    private bool isRefused;

    private static IClanService Clans => SocialServices.Now.Clan;

    public override void Open(ScreenVisit visit)
    {
        clan = Clans.UserClan.CurrentValue!;
        card.Show(clan);
        members.Show(clan);
        requests.Show(clan);
        KeepDescription(false);
        Forget();
        Follow(clan.Changed);
        Follow(clan.RequestToJoin);
        Follow(Clans.UserClanMember.Select(static own => own?.Role.AsUnitObservable() ?? Observable.Empty<Unit>()).Switch());
        if (visit.Screen == ScreenId.ClanRequests && Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest)) lists.Value = RequestsTab;
    }

    protected override void OnWake()
    {
        visibilities = DropDown(ClanViewConfig.GetVisibilityOptionSetting(), changed: choice => Change(Clans.ChangeVisibility((ClanVisibility)choice)), name: "Visibilities");
        regions = DropDown(countries.Names, changed: choice => Change(Clans.ChangeRegion(countries.IdAt(choice))), name: "Regions");
        description = TextBox(ClanLabels.Say("clanDescription"), maxLength: LongestDescription, height: 104, name: "Clan description");
        description.HasLines = false;
        description.Ended.Bind(typed => Describe(typed).ByItself("The clan's description"));
        var pages = Area(name: "Lists").Holds(members.Fill(), requests.Fill());
        lists = Tabs(ClanLabels.Say("clanMembers"), ClanLabels.Say("clanRequests")).Switches(members, requests);
        requestsHead = lists.Object.GetInChildren<Toggle>(hidden: true)[RequestsTab].Holds(waiting.Pin(Place.TopRight, 14, 4));
        this.Holds(Row(24, across: Align.Stretch, name: "Control").Fill().Holds(
            Column(16, 24, name: "Settings").OnPanel().Width(620).Holds(
                card, description, edit,
                Line(),
                Row().Holds(Text(color: Theme.Muted).Says("clanJoining").Grow(), visibility, visibilities.AtLeast(0).Width(380)),
                Row().Holds(Text(color: Theme.Muted).Says("clanRegion").Grow(), region, regions.AtLeast(0).Width(380)),
                Row().Holds(Text(color: Theme.Muted).Says("clanFounded").Grow(), created),
                Space(),
                Button("", Leave, "Leave the clan").Says("clanLeave")),
            Column(12, 20, name: "People").OnPanel().Grow().Holds(lists, pages.Grow())));
    }

    protected override void Draw()
    {
        var (mayChange, mayAccept) = (Clans.HasLocalPermission(RolePermission.ChangeMetaData), Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest));
        ShowDescription();
        description.Object.Active = edit.Object.Active = visibilities.Object.Active = regions.Object.Active = card.HidesDescription = mayChange;
        visibility.Object.Active = region.Object.Active = !mayChange;
        visibility.Text = ClanViewConfig.GetVisibilityOptionSetting()[(int)clan.Visibility.Value];
        region.Text = CountryList.NameOf(clan.Region.Value);
        // A choice that the server has refused goes back to the old one.
        visibilities.SetSilently((int)clan.Visibility.Value);
        if (countries.PlaceOf(clan.Region.Value) is { } place) regions.SetSilently(place);
        created.Text = clan.CreationDate.ToLocalTime().ToString("dd.MM.yyyy", CultureInfo.InvariantCulture);
        waiting.Count = mayAccept ? clan.RequestToJoin.Count : 0;
        requestsHead.Object.Active = mayAccept;
        if (!mayAccept && lists.Value != MembersTab) lists.Value = MembersTab;
    }

    private void Change(Task<Result> asked)
    {
        Wait().ByItself("The clan's settings");

        async Task Wait()
        {
            await asked.Told();
            if (!IsDestroyed) Refresh();
        }
    }

    private async Task Describe(string typed)
    {
        var problem = typed == found ? null : (await Clans.Customize(new() { Description = typed, ChangeDescription = true }).WithSign()).Error;
        if (problem is not null) AnimationManager.ShowRefusal(ClanLabels.Explain(problem, typed));
        if (!IsDestroyed) KeepDescription(problem is not null);
    }

    /// <param name="refused">The typed description stays in the field, marked as wrong. Otherwise the field shows the clan's own.</param>
    private void KeepDescription(bool refused)
    {
        isRefused = refused;
        description.Object.Get<Image>()!.Edge = refused ? Theme.Bad : Theme.Line;
        ShowDescription();
    }

    private void ShowDescription()
    {
        if (!isRefused && !description.IsTyping) description.SetSilently(found = clan.Name.Value.Description ?? "");
    }

    private static async Task Leave()
    {
        var own = Clans.UserClan.CurrentValue;
        var isLast = own?.Members.Count == 1;
        var warning = isLast ? ClanLabels.Say("clanEndsWarning") : Clans.IsLocalLeader ? ClanLabels.Say("lostLeaderWarning") : "";
        var question = ClanLabels.Say("clanSureLeave");
        if (!isLast && own is { Visibility.Value: ClanVisibility.Open }) question += " " + ClanLabels.Say("clanBackLater");
        // When he has left, ClanMembership leads the player out of the clan's screens.
        if (await GraveQuestion.Ask(question, warning)) await Clans.LeaveClan().Told();
    }
}
