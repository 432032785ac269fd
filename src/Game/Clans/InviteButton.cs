using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>Asks a player without a clan into the own one. Only those see it who may let people in.</summary>
public sealed class InviteButton : LiveView
{
    private Button button = null!;
    private string player = "";

    private static IClanService Clans => SocialServices.Now.Clan;

    public static InviteButton Make()
    {
        var made = Column(0, name: "Invitation").Object.Add<InviteButton>();
        return made.Holds(made.button = Button(" ", () => Clans.SendInviteToClan(made.player).Told(), "Invite to the clan"));
    }

    /// <param name="hasClan">Then there is nothing to ask him.</param>
    public void Show(string id, bool hasClan)
    {
        player = id;
        Object.Active = !hasClan;
        Forget();
        Follow(Clans.UserClan.Select(static clan => clan?.SendingInvites.ObserveCountChanged(notifyCurrentCount: true) ?? Observable.Return(0)).Switch());
        Draw();
    }

    protected override void Draw()
    {
        var isAsked = Clans.UserClan.CurrentValue?.SendingInvites.Any(invite => invite.ReceiverId == player) == true;
        button.Object.Active = Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest);
        button.Usable = !isAsked;
        button.Label!.Text = ClanLabels.Say(isAsked ? "clanInvited" : "clanInvite");
    }
}
