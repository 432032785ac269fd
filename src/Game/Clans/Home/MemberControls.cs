using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The clan's members by their roles, with what the player may do to each.</summary>
internal sealed class MemberControls : LiveView
{
    private Engine.Ui.ListView<MemberRow> rows = null!;
    private ClanMember[] members = [];
    private Clan clan = null!;

    public static MemberControls Make()
    {
        MemberControls made = null!;
        var list = List(static () => MemberRow.Make(MemberRole.Make), (row, place) =>
        {
            row.Show(made.members[place]);
            row.Object.FirstInChildren<MemberRole>(hidden: true)!.Show(made.members[place]);
        }, rowHeight: MemberRow.Height, name: "Members");
        made = list.Object.Add<MemberControls>();
        made.rows = list;
        list.Object.Add<PlayerWatch>();
        return made;
    }

    public void Show(Clan shown)
    {
        clan = shown;
        Forget();
        Follow(clan.Members.ObserveCountChanged(notifyCurrentCount: true)
            .Select(_ => Observable.Merge(clan.Members.Select(static member => member.Role.AsUnitObservable()))).Switch());
    }

    protected override void Draw()
    {
        members = [.. clan.Members.OrderBy(static member => ClanRoles.GetRolePriority(member.Role.Value.Id))];
        rows.Count = members.Length;
    }
}

/// <summary>A member's role, which the player can change if he may, and the button that sends the member away.</summary>
internal sealed class MemberRole : LiveView
{
    private const float ChooserWidth = 310, Gap = 12;

    // As wide as the chooser and the button together, so that all members' points stand below each other.
    private readonly Label role = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "Role").Width(ChooserWidth + Gap + Theme.Touch);
    private DropDown chooser = null!;
    private Button kick = null!;
    private ClanMember member = null!;
    private ClanRole[] options = [];

    private static IClanService Clans => SocialServices.Now.Clan;

    public static MemberRole Make(MemberRow _)
    {
        var made = Row(Gap, name: "Controls").Object.Add<MemberRole>();
        made.chooser = DropDown([], name: "Roles").AtLeast(0).Width(ChooserWidth);
        made.chooser.Changed.Bind(choice => made.Change(choice).ByItself("A member's role"));
        return made.Holds(made.role, made.chooser, made.kick = IconButton(Icon.Exit, () => made.Kick(), "Kick").Tells("clanKick"));
    }

    public void Show(ClanMember shown)
    {
        member = shown;
        Forget();
        Follow(member.Role);
        Follow(Clans.UserClanMember.Select(static own => own?.Role.AsUnitObservable() ?? Observable.Empty<Unit>()).Switch());
        Draw();
    }

    protected override void Draw()
    {
        options = ClanRoles.GetOptions(member);
        (role.Object.Active, chooser.Object.Active, kick.Object.Active) = (options.Length == 0, options.Length > 0, ClanRoles.CanKick(member));
        role.Text = ClanRoles.GetName(member.Role.Value);
        if (options.Length == 0) return;
        chooser.Options = [.. options.Select(ClanRoles.GetName)];
        chooser.SetSilently(Math.Max(0, Array.FindIndex(options, option => option.Id == member.Role.Value.Id)));
    }

    private async Task Change(int choice)
    {
        var (changed, wanted) = (member, options[choice]);
        if (wanted.Id == changed.Role.Value.Id) return;
        var isAgreed = !Clans.MetaData.RoleConfig.IsLeaderRole(wanted.Id)
            || await GraveQuestion.Ask(ClanLabels.Say("clanSureLeader").Replace("{0}", NameOf(changed)), ClanLabels.Say("lostLeaderWarning"), GraveQuestion.ShortDelay);
        if (isAgreed) await Clans.ChangeMemberRole(changed.Id, wanted.Id).Told();
        // When the change was refused or given up, the old role is shown again.
        if (!IsDestroyed) Refresh();
    }

    private async Task Kick()
    {
        var kicked = member;
        if (await GraveQuestion.Ask(ClanLabels.Say("clanSureKick").Replace("{0}", NameOf(kicked)), delay: GraveQuestion.ShortDelay)) await Clans.KickMember(kicked.Id).Told();
    }

    private static string NameOf(ClanMember member) =>
        SocialServices.Now.Profile.TryGetProfile(member.Id, out var profile) ? profile.Called : member.Id;
}

/// <summary>Players who ask to be let in, the longest waiting first.</summary>
internal sealed class JoinRequests : LiveView
{
    private Engine.Ui.ListView<MemberRow> rows = null!;
    private Component nobody = null!;
    private Clan clan = null!;
    private string[] players = [];

    private static IClanService Clans => SocialServices.Now.Clan;

    public static JoinRequests Make()
    {
        var made = Area(name: "Requests").Object.Add<JoinRequests>();
        made.Object.Add<PlayerWatch>();
        return made.Holds(
            (made.rows = List(static () => MemberRow.Make(
                    static row => Button("", () => Accept(row.Id), "Accept").Says("accept"),
                    static row => IconButton(Icon.Close, () => Decline(row.Id), "Decline").Tells("decline")),
                (row, place) => row.ShowStranger(made.players[place]), rowHeight: MemberRow.Height, name: "Requests")).View.Fill(),
            made.nobody = Column(16, 32, across: Align.Middle, name: "No requests").Pin(Place.Middle).Holds(
                Sign(Icon.AddPerson, Theme.Big, Theme.Muted), Text(color: Theme.Muted, align: Align.Middle).Says("noClanRequests").Wrapped().Width(640)));
    }

    public void Show(Clan shown)
    {
        clan = shown;
        Forget();
        Follow(clan.RequestToJoin);
    }

    protected override void Draw()
    {
        players = [.. clan.RequestToJoin.OrderBy(static request => request.CreatedAt).Select(static request => request.SenderId).Distinct()];
        rows.Count = players.Length;
        nobody.Object.Active = players.Length == 0;
    }

    private static async Task Accept(string player) => await Clans.AcceptJoinRequest(player).Told();

    private static async Task Decline(string player) => await Clans.DeclineJoinRequest(player).Told();
}
