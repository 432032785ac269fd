using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Joining;

/// <summary>Why the player can or can't join a clan. The key of each text is "joinClan" and the name.</summary>
public enum JoinState
{
    YourTeam,
    YouAlreadyInTeam,
    Full,
    Join,
    RequestSent,
    Request,
}

/// <summary>Joins a clan or asks it to let the player in, or says why neither is possible.</summary>
public sealed class JoinButton : LiveView
{
    private Button button = null!;
    private Clan clan = null!;

    private static SocialServices Services => SocialServices.Now;

    public static JoinButton Make()
    {
        JoinButton made = null!;
        var button = MainButton(" ", () => Ask(made.clan), "Join the clan");
        made = button.Object.Add<JoinButton>();
        made.button = button;
        return made;
    }

    public static JoinState StateOf(Clan clan)
    {
        var own = Services.Clan.UserClan.CurrentValue;
        return own == clan ? JoinState.YourTeam
            : own is not null ? JoinState.YouAlreadyInTeam
            : clan.MembersCounter.Value is var members && members.Current >= members.Max ? JoinState.Full
            : clan.Visibility.Value == ClanVisibility.Open || IsInvited(clan) ? JoinState.Join
            : Services.Profile.UserProfile.CurrentValue?.SendingInviteToClanList.Any(request => request.ReceiverId == clan.Id) == true ? JoinState.RequestSent
            : JoinState.Request;
    }

    /// <summary>Asks the server. <see cref="ClanMembership"/> leads the player into the clan when he is in.</summary>
    private static async Task Ask(Clan clan)
    {
        var (isInvited, isOpen) = (IsInvited(clan), clan.Visibility.Value == ClanVisibility.Open);
        var answer = await (isInvited ? Services.Profile.AcceptInviteToClan(clan.Id)
            : isOpen ? Services.Clan.JoinToClan(clan.Id)
            : Services.Profile.SendJoinRequestToClan(clan.Id)).Told();
        if (answer.IsFailure)
        {
            // The clan may be full by now, or take people by request only. It is loaded again, so that the button says so. The player's own requests come
            // first: once the button offers to send one, an older list must not arrive any more.
            if (Identity.Now.Id is { } own) await Services.Profile.LoadProfile(own, new() { LoadInvites = true });
            await Services.Clan.LoadClan(clan.Id, ClanConstraints.ForAboutScreen);
        }
        else if (!isInvited && !isOpen && !Services.Clan.IsUserInClan.CurrentValue)
        {
            AnimationManager.instance?.ShowPopUpMessage(ClanLabels.Say("joinRequestGone"));
        }
    }

    public void Show(Clan shown)
    {
        clan = shown;
        Forget();
        Follow(clan.Changed);
        Follow(Services.Clan.UserClan);
        if (Services.Profile.UserProfile.CurrentValue is { } own)
        {
            Follow(own.SendingInviteToClanList);
            Follow(own.ReceivedInviteToClanList);
        }
        Draw();
    }

    protected override void Draw()
    {
        var state = StateOf(clan);
        button.Label!.Text = ClanLabels.Say($"joinClan{state}");
        button.Usable = state is JoinState.Join or JoinState.Request;
    }

    private static bool IsInvited(Clan clan) => Services.Profile.UserProfile.CurrentValue?.ReceivedInviteToClanList.Any(invite => invite.SenderId == clan.Id) == true;
}
