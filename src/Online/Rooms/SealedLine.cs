using System.Net;
using LiteNetLib.Layers;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>Seals all that a client sends after it has knocked, and opens what it hears.</summary>
/// <param name="isService">For a service that has one client.</param>
public sealed class SealedLine(byte[] key, bool isService = false) : PacketLayerBase(DatagramSeal.Growth)
{
    /// <summary>The lowest five bits of what the library sends tell what it is.</summary>
    private const int Kinds = 0x1F;
    /// <summary>A request to connect.</summary>
    private const int Knock = 6;
    /// <summary>The end of a connection, or the refusal of one.</summary>
    private const int Farewell = 8;

    private readonly DatagramSeal seal = new(key, isService);
    private readonly byte[] buffer = new byte[ushort.MaxValue];
    // Needed because a goodbye is sent on the game's own thread, and all else on the links' thread.
    private readonly Lock guard = new();
    private bool isAnswered;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (!DatagramSeal.IsSealed(data.AsSpan(0, length)))
        {
            // Only a knock comes unsealed, and a refusal, because a client that is refused has no key. All else is dropped.
            if (isAnswered || (data[0] & Kinds) is not (Farewell or Knock)) length = 0;
            return;
        }
        lock (guard)
        {
            length = seal.Open(data.AsSpan(0, length), buffer);
            buffer.AsSpan(0, length).CopyTo(data);
        }
        isAnswered |= length > 0 && !isService;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if ((data[offset] & Kinds) == Knock) return;
        lock (guard)
        {
            length = seal.Seal(data.AsSpan(offset, length), buffer);
            buffer.AsSpan(0, length).CopyTo(data.AsSpan(offset));
        }
    }
}
