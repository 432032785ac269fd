using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// The notices that have yet to reach a client, as one stream that leaves in datagrams as fast as the client takes them. An answer can therefore be
/// of any length without holding up other clients, and a part that is the same for many clients is stored once.
/// </summary>
/// <param name="busy">Holds all outboxes that have something to send.</param>
internal sealed class Outbox(NetPeer peer, HashSet<Outbox> busy)
{
    /// <summary>
    /// How many datagrams the library holds ready, besides those under way: enough for a round. More of them would only delay what is said next.
    /// </summary>
    private const int Ready = 16;
    /// <summary>When the segment that is being written is longer than this, the next notice begins a new one.</summary>
    private const int LongestOpen = 32 * 1024;

    /// <summary>Bytes of the stream that are written ahead: more than leaves in one round. What comes after them waits notice by notice.</summary>
    private const int Ahead = 32 * 1024;

    /// <summary>
    /// A client that takes fewer bytes than this within <see cref="Patience"/>, though more are waiting, no longer listens. A cut connection is
    /// noticed sooner.
    /// </summary>
    private const int Least = 32 * 1024;
    /// <summary>Seconds.</summary>
    private const int Patience = 10;

    private readonly Queue<ReadOnlyMemory<byte>> segments = new();
    private readonly PacketWriter newest = new();
    private readonly PacketWriter length = new();
    private readonly Backlog backlog = new();

    // How much of the oldest segment has left, or of the newest when it is the only one.
    private int gone;

    // How much of the stream is written and has not left yet.
    private int written;

    // All bytes that have left, without those that were left out.
    private long taken;
    // The same when IsHeard last found that the client listens, and how often IsHeard has found too little since.
    private long takenBefore;
    private int unheard;

    /// <summary>Bytes that were ever put in.</summary>
    public long Told { get; private set; }
    /// <summary>Bytes that have left or were left out.</summary>
    public long Sent { get; private set; }

    public bool IsEmpty => written == 0 && backlog.IsEmpty;

    /// <summary>Bytes that wait and cannot be left out.</summary>
    public long Waiting => Told - Sent - backlog.Said;

    /// <summary>Whether other players have sent this client more than it can take.</summary>
    public bool IsFlooded => backlog.IsFull;

    /// <param name="by">The player who has said it; null if it can't be left out.</param>
    public void Add(ReadOnlySpan<byte> notice, string? by = null)
    {
        if (!backlog.IsEmpty || written > Ahead)
        {
            Queue(new Backlog.Entry(notice.ToArray(), by));
            return;
        }
        busy.Add(this);
        Told += SizeOf(notice.Length);
        Write(LengthOf(notice.Length));
        Write(notice);
    }

    /// <summary>Adds a notice whose end is the same for others, and is not copied.</summary>
    /// <param name="by">The player who has just come, when the end is his table; null if it can't be left out.</param>
    public void Add(ReadOnlySpan<byte> beginning, Pages end, string? by = null) => Queue(new Backlog.Entry(beginning.ToArray(), by, end));

    /// <summary>Leaves out the notices of those players who have most waiting here.</summary>
    /// <returns>The notices that were left out.</returns>
    public List<Backlog.Entry> Shorten()
    {
        var leftOut = backlog.Shorten();
        foreach (var entry in leftOut) Sent += SizeOf(entry.Length) - (entry.Rest is { } rest ? SizeOf(rest.Length) : 0);
        return leftOut;
    }

    /// <summary>
    /// Whether the client takes what he is told. Asked once a second. It counts these calls and not the time, so that a client isn't blamed when
    /// the service itself has hung.
    /// </summary>
    public bool IsHeard()
    {
        if (Told - Sent < Least || taken - takenBefore >= Least) (takenBefore, unheard) = (taken, 0);
        else unheard++;
        return unheard < Patience;
    }

    /// <param name="piece">Where datagrams are put together.</param>
    public void Send(PacketWriter piece)
    {
        var most = peer.GetMaxSinglePacketSize(DeliveryMethod.ReliableOrdered);
        while (!IsEmpty && peer.GetPacketsCountInReliableQueue(0, true) < Ready)
        {
            while (!backlog.IsEmpty && written < Ahead) Write(backlog.Take());
            piece.Clear().Byte((byte)RoomNotice.News);
            while (piece.Length < most && written > 0) Take(piece, most - piece.Length);
            peer.Send(piece.Written, 0, DeliveryMethod.ReliableOrdered);
        }
    }

    /// <summary>Drops everything, because the client is gone.</summary>
    public void Forget()
    {
        segments.Clear();
        newest.Clear();
        backlog.Clear();
        gone = written = 0;
        Sent = Told;
    }

    private ReadOnlySpan<byte> LengthOf(int notice) => length.Clear().UInt((uint)notice).Written;

    private int SizeOf(int notice) => LengthOf(notice).Length + notice;

    private void Queue(in Backlog.Entry entry)
    {
        busy.Add(this);
        backlog.Add(entry);
        Told += SizeOf(entry.Length);
    }

    private void Write(in Backlog.Entry entry)
    {
        var end = entry.EndLength;
        var length = entry.Notice.Length + end;
        Write(LengthOf(length));
        Write(entry.Notice);
        // The end may have shrunk while the notice waited. What is gone from it counts as left out.
        Sent += SizeOf(entry.Length) - SizeOf(length);
        if (end == 0) return;
        CloseNewest();
        foreach (var page in entry.End!.Read(0, end)) segments.Enqueue(page);
        written += end;
    }

    private void Write(ReadOnlySpan<byte> text)
    {
        if (newest.Length > LongestOpen) CloseNewest();
        newest.Raw(text);
        written += text.Length;
    }

    private void Take(PacketWriter piece, int most)
    {
        var rest = (segments.TryPeek(out var oldest) ? oldest.Span : newest.Written)[gone..];
        var part = rest[..Math.Min(most, rest.Length)];
        piece.Raw(part);
        Sent += part.Length;
        taken += part.Length;
        written -= part.Length;
        gone += part.Length;
        if (part.Length < rest.Length) return;
        gone = 0;
        if (!segments.TryDequeue(out _)) newest.Clear();
    }

    private void CloseNewest()
    {
        var begun = segments.Count == 0 ? gone : 0;
        if (begun > 0) gone = 0;
        foreach (var page in new Pages(newest.Written[begun..]).Read()) segments.Enqueue(page);
        newest.Clear();
    }
}
