using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>A connected client of the room service.</summary>
internal sealed class Guest(NetPeer peer, string userId, string name, Lobby lobby)
{
    private const double PerSecond = 1000;
    private const double Burst = 3000;
    private double allowance = Burst;
    private double refilled;

    public NetPeer Peer => peer;
    public string UserId => userId;
    public string Name => name;
    public Lobby Lobby => lobby;
    public Member? Seat { get; set; }

    public void Tell(PacketWriter notice) => peer.Send(notice.Written, 0, DeliveryMethod.ReliableOrdered);

    public void TellLoosely(PacketWriter notice) => peer.Send(notice.Written, 0, DeliveryMethod.Unreliable);

    /// <summary>Whether the client may ask for this much more now. Nobody who plays comes near the limit.</summary>
    public bool MaySpend(double cost, double now)
    {
        allowance = Math.Min(Burst, allowance + (now - refilled) * PerSecond) - cost;
        refilled = now;
        return allowance >= 0;
    }
}
