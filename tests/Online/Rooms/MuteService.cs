/*
 * Plays the service's side of a connection just far enough to put a client into the lobby: whoever
 * connects is accepted and gets a welcome and a lobby notice, and what he sends afterwards gets no
 * reply. The network runs in manual mode, so nothing moves until a round calls Turn, which the
 * constructor hands to the rounds.
 */
using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Online.Rooms;

/// <summary>A room service that lets everybody into the lobby and answers nothing more, though its lines stay open.</summary>
internal sealed class MuteService : IDisposable
{
    private readonly NetManager net;

    public MuteService()
    {
        var listener = new EventBasedNetListener();
        net = new NetManager(listener, new SealedLine(KeyedPass.Read("").Key, isService: true)) { AutoRecycle = true };
        listener.ConnectionRequestEvent += request => request.Accept();
        listener.PeerConnectedEvent += peer =>
        {
            Tell(peer, new PacketWriter().Byte((byte)RoomNotice.Welcome).Text("ann").Int(1).Double(0));
            Tell(peer, new PacketWriter().Byte((byte)RoomNotice.LobbyJoined));
        };
        net.StartInManualMode(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
        Rounds.Current.Add(Turn);
    }

    public int Port => net.LocalPort;

    public void Dispose() => net.Stop();

    private bool Turn(double milliseconds)
    {
        // Dispose only stops the network; the next round finds that out here and ends before it
        // polls.
        if (!net.IsRunning) return false;
        net.PollEvents();
        net.ManualUpdate((float)milliseconds);
        return true;
    }

    private static void Tell(NetPeer peer, PacketWriter notice) => peer.Send(
        new PacketWriter().Byte((byte)RoomNotice.News).UInt((uint)notice.Length).Raw(notice.Written).Written, 0, DeliveryMethod.ReliableOrdered);
}
