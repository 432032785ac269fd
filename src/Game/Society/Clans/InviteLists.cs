using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Online;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>Lists of invites. An invite leaves its list by itself when its time is over.</summary>
public static class InviteLists
{
    /// <summary>Lists an invite, in place of an earlier one between the same two.</summary>
    public static void Take(this ReactiveCollection<Invite> list, Invite invite)
    {
        var left = invite.ExpiredAt - OnlineServices.Now;
        if (left <= TimeSpan.Zero || list.Contains(invite)) return;
        list.RemoveBetween(invite.SenderId, invite.ReceiverId);
        list.Add(invite);
        // An invite that was answered before is no longer in the list.
        Observable.Timer(left, Engine.Streams.RealTime).Subscribe(_ => list.Remove(invite));
    }

    /// <summary>Makes the list what the server says it is.</summary>
    public static void Match(this ReactiveCollection<Invite> list, IReadOnlyCollection<Invite> invites)
    {
        foreach (var gone in list.Except(invites).ToArray()) list.Remove(gone);
        foreach (var invite in invites) list.Take(invite);
    }

    public static void RemoveFrom(this ReactiveCollection<Invite> list, string sender) => list.RemoveWhere(invite => invite.SenderId == sender);

    public static void RemoveTo(this ReactiveCollection<Invite> list, string receiver) => list.RemoveWhere(invite => invite.ReceiverId == receiver);

    private static void RemoveBetween(this ReactiveCollection<Invite> list, string sender, string receiver) =>
        list.RemoveWhere(invite => invite.SenderId == sender && invite.ReceiverId == receiver);

    private static void RemoveWhere(this ReactiveCollection<Invite> list, Func<Invite, bool> which)
    {
        foreach (var invite in list.Where(which).ToArray()) list.Remove(invite);
    }
}
