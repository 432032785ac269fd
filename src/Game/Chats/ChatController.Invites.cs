using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

// Invitations to tasks of the street. They stand for some seconds, in the chat and over the road.
public sealed partial class ChatController
{
    // The same setting as SettingKeys.NoInvitations, under which the settings' screen stores it.
    private const string InvitesOffKey = "DisableTaskInvitation";

    /// <summary>Seconds that a player has to wait between two invitations.</summary>
    private const float LeastBetweenInvites = 1;

    /// <summary>Those that still stand, the oldest first.</summary>
    public List<Invite> Invites { get; } = [];

    public void OnInviteRecieved(int taskPointIndex, int taskIndex, CallInfo info)
    {
        if (!info.Sender.IsLocal && (Store.Main.GetInt(InvitesOffKey) == 1 || ChatBans.Has(info.Sender.UserId))) return;
        if (Current<ITaskInvites>.It is not { } tasks || tasks.Find(taskPointIndex, taskIndex, info) is not var (name, seconds)) return;
        if (Invites.FindLast(other => other.photonPlayerId == info.Sender.Number) is { } last)
        {
            if (Clock.Time - last.CameAt < LeastBetweenInvites) return;
            // A player who invites the others again has given up his last invitation.
            last.IsOver = true;
        }
        if (!IsHeard(info)) return;
        var invite = new Invite
        {
            text = $"{Say("invite_message")} {name}",
            taskName = name,
            nickname = NameOf(info.Sender),
            senderId = info.Sender.UserId,
            photonPlayerId = info.Sender.Number,
            isPlayerPremium = info.Sender.GetPropertyOfType<bool>("premium"),
            disablingTime = seconds,
            taskPointIndex = taskPointIndex,
            taskIndex = taskIndex,
            readed = IsOpen || info.Sender.IsLocal,
        };
        Invites.Add(invite);
        if (Hud is not { } hud) return;
        if (!info.Sender.IsLocal) hud.PlayClip(Settings.newMessageClip);
        if (!invite.readed) hud.NewMessages++;
        // The row in the chat runs down while the chat is closed, too.
        hud.StartInvitePanelDisable(tasks.AddRow(invite, window!.Invites), invite, seconds);
        if (info.Sender.IsLocal || !IsOpen) hud.StartInvitePanelDisableWithoutRemove(tasks.AddRow(invite, hud.activityUI), invite, seconds);
    }

    public void Forget(Invite invite) => Invites.Remove(invite);
}
