/*
 * Speaks the room protocol over a LiteNetLib connection of its own, so that tests can put any
 * bytes before a server on this computer. The constructor begins to connect and hands Turn to
 * Rounds.Current; in manual mode the connection moves only while turns are run. Connecting takes
 * several turns, so a test waits for IsIn before it calls Send, Create or Join.
 */
using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Online.Rooms;

/// <summary>A client that can send anything, whatever the rules.</summary>
internal sealed class Stranger : IDisposable
{
    private readonly EventBasedNetListener listener = new();
    private readonly NetManager net;
    private readonly NetPeer peer;
    /// <summary>
    /// Dispose only raises this flag. The next Turn sees it, stops the network and returns false,
    /// so the socket stays open until then.
    /// </summary>
    private volatile bool closing;

    public Stranger(int port, string pass)
    {
        var (shown, key) = KeyedPass.Read(pass);
        net = new NetManager(listener, new SealedLine(key)) { AutoRecycle = true, DisconnectTimeout = 60_000 };
        net.StartInManualMode(0);
        var hello = new PacketWriter().Byte(RoomLimits.ProtocolVersion).Text(shown).Text("eu").Text("orvo").Text("1");
        peer = net.Connect(new IPEndPoint(IPAddress.Loopback, port), hello.Written);
        Rounds.Current.Add(Turn);
    }

    public bool IsIn => peer.ConnectionState == ConnectionState.Connected;

    /// <summary>
    /// Reliable and ordered, so a Create followed by a Join arrives in that order.
    /// </summary>
    public void Send(ReadOnlySpan<byte> message) => peer.Send(message, 0, DeliveryMethod.ReliableOrdered);

    /// <summary>Opens a room with the usual options and no properties.</summary>
    public void Create(string room)
    {
        var request = new PacketWriter().Byte((byte)RoomRequest.CreateRoom).Text(room);
        // The options go into the same writer, between the room's name and the three zeros.
        new RoomOptions().Write(request);
        const uint Listed = 0, Properties = 0, OwnProperties = 0;
        Send(request.UInt(Listed).UInt(Properties).UInt(OwnProperties).Written);
    }

    /// <summary>Asks to be let into a room, without a password or properties of his own.</summary>
    public void Join(string room) => Send(new PacketWriter().Byte((byte)RoomRequest.JoinRoom).Text(room).Text("").UInt(0).Written);

    public void Dispose() => closing = true;

    private bool Turn(double milliseconds)
    {
        if (closing)
        {
            net.Stop();
            return false;
        }
        net.PollEvents();
        net.ManualUpdate((float)milliseconds);
        return true;
    }
}
