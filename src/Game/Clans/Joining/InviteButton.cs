using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Joining;

/// <summary>Invites a player without a clan, or lets him in if he has asked already. Shown only to members who may do that.</summary>
public sealed class InviteButton : LiveView
{
    private Button button = null!;
    private Profile player = null!;

    private static IClanService Clans => SocialServices.Now.Clan;

    private bool WantsToJoin => Clans.UserClan.CurrentValue?.RequestToJoin.Any(request => request.SenderId == player.Id) == true;

    public static InviteButton Make()
    {
        var made = Column(0, name: "Invitation").Object.Add<InviteButton>();
        return made.Holds(made.button = Button(" ",
            () => (made.WantsToJoin ? Clans.AcceptJoinRequest(made.player.Id) : Clans.SendInviteToClan(made.player.Id)).Told(), "Invite to the clan"));
    }

    public void Show(Profile profile)
    {
        player = profile;
        // Hidden as a whole where it can never be needed, so that it leaves no gap between its neighbours.
        Object.Active = !player.IsLocal && Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest);
        Forget();
        Follow(Clans.UserClan.Select(static clan => clan is null ? Observable.Return(0)
            : Observable.Merge(clan.SendingInvites.ObserveCountChanged(notifyCurrentCount: true), clan.RequestToJoin.ObserveCountChanged())).Switch());
        Follow(profile.ClanId);
        Draw();
    }

    protected override void Draw()
    {
        var isInvited = Clans.UserClan.CurrentValue?.SendingInvites.Any(invite => invite.ReceiverId == player.Id) == true;
        // Only the button: a hidden view is not drawn again, and so would stay hidden when the player leaves his clan.
        button.Object.Active = !player.IsLocal && string.IsNullOrEmpty(player.ClanId.Value) && Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest);
        button.Usable = !isInvited;
        button.Label!.Text = ClanLabels.Say(isInvited ? "clanInvited" : WantsToJoin ? "clanLetIn" : "clanInvite");
    }
}
