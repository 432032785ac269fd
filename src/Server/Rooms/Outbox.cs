using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// What a client is still to be told, as one stream that leaves in datagrams, as fast as he takes them. So an answer may be
/// of any length, holds up nobody else, and what is the same for many is kept once.
/// </summary>
/// <param name="busy">Holds all outboxes that have something to send.</param>
internal sealed class Outbox(NetPeer peer, HashSet<Outbox> busy)
{
    /// <summary>Datagrams that the library holds ready, beside those under way: what it can send in one round.</summary>
    private const int Ready = 64;
    private const int LongestOpen = 32 * 1024;

    private readonly Queue<ReadOnlyMemory<byte>> segments = new();
    private readonly PacketWriter newest = new();
    private readonly Shares shares = new();

    // How much of the oldest segment has left, or of the newest when it is the only one.
    private int gone;

    /// <summary>Bytes that were ever put in, and those that have left.</summary>
    public long Told { get; private set; }
    public long Sent { get; private set; }
    public long Waiting => Told - Sent;

    public void Add(ReadOnlySpan<byte> notice)
    {
        busy.Add(this);
        if (newest.Length > LongestOpen) Close();
        var before = newest.Length;
        newest.UInt((uint)notice.Length).Raw(notice);
        Told += newest.Length - before;
    }

    /// <summary>The same with something that a player has said.</summary>
    /// <returns>Bytes of his that wait now.</returns>
    public long Add(ReadOnlySpan<byte> notice, string by)
    {
        Add(notice);
        return shares.Add(by, notice.Length, Told);
    }

    /// <summary>Adds a notice whose end is the same for others, and is not copied.</summary>
    public void Add(ReadOnlySpan<byte> beginning, Pages end)
    {
        busy.Add(this);
        var before = newest.Length;
        newest.UInt((uint)(beginning.Length + end.Length)).Raw(beginning);
        Told += newest.Length - before + end.Length;
        Close();
        foreach (var page in end.Read()) segments.Enqueue(page);
    }

    /// <param name="piece">Where datagrams are put together.</param>
    public void Send(PacketWriter piece)
    {
        var most = peer.GetMaxSinglePacketSize(DeliveryMethod.ReliableOrdered);
        while (Waiting > 0 && peer.GetPacketsCountInReliableQueue(0, true) < Ready)
        {
            piece.Clear().Byte((byte)RoomNotice.News);
            while (piece.Length < most && Waiting > 0) Take(piece, most - piece.Length);
            peer.Send(piece.Written, 0, DeliveryMethod.ReliableOrdered);
        }
        shares.Release(Sent);
    }

    /// <summary>Nobody listens any more.</summary>
    public void Forget()
    {
        segments.Clear();
        newest.Clear();
        gone = 0;
        Sent = Told;
        shares.Release(Sent);
    }

    private void Take(PacketWriter piece, int most)
    {
        var rest = (segments.TryPeek(out var oldest) ? oldest.Span : newest.Written)[gone..];
        var taken = Math.Min(most, rest.Length);
        piece.Raw(rest[..taken]);
        Sent += taken;
        gone += taken;
        if (taken < rest.Length) return;
        gone = 0;
        if (!segments.TryDequeue(out _)) newest.Clear();
    }

    private void Close()
    {
        var begun = segments.Count == 0 ? gone : 0;
        if (begun > 0) gone = 0;
        foreach (var page in new Pages(newest.Written[begun..]).Read()) segments.Enqueue(page);
        newest.Clear();
    }
}
