using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>A connected client of the room service.</summary>
internal sealed class Guest(NetPeer peer, string userId, string name, Lobby lobby)
{
    public NetPeer Peer => peer;
    public string UserId => userId;
    public string Name => name;
    public Lobby Lobby => lobby;
    public Member? Seat { get; set; }

    /// <summary>Nobody who plays comes near it.</summary>
    public Allowance Allowance { get; } = new(perSecond: 1000, burst: 3000);

    public void Tell(PacketWriter notice) => peer.Send(notice.Written, 0, DeliveryMethod.ReliableOrdered);

    public void TellLoosely(PacketWriter notice) => peer.Send(notice.Written, 0, DeliveryMethod.Unreliable);
}
