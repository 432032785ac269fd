using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Online.Rooms;

/// <summary>A client that keeps to no rule.</summary>
internal sealed class Stranger : IDisposable
{
    private readonly EventBasedNetListener listener = new();
    private readonly NetManager net;
    private readonly NetPeer peer;

    public Stranger(int port, string pass)
    {
        var (shown, key) = KeyedPass.Read(pass);
        net = new NetManager(listener, new SealedLine(key)) { UnsyncedEvents = true, AutoRecycle = true, DisconnectTimeout = 60_000 };
        net.Start();
        var hello = new PacketWriter().Byte(RoomLimits.ProtocolVersion).Text(shown).Text("eu").Text("orvo").Text("1");
        peer = net.Connect(new IPEndPoint(IPAddress.Loopback, port), hello.Written);
    }

    public bool IsIn => peer.ConnectionState == ConnectionState.Connected;

    public void Send(ReadOnlySpan<byte> message) => peer.Send(message, 0, DeliveryMethod.ReliableOrdered);

    public void Dispose() => net.Stop();
}
