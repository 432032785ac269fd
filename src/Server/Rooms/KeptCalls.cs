using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>The calls of a room that late joiners get, written down once as all of them are told.</summary>
internal sealed class KeptCalls
{
    private readonly PacketWriter length = new();
    private List<Entry> entries = [];
    private Pages story = new();

    public readonly record struct Entry(uint Number, int Sender, int View, int Start, int Length);

    public int Count => entries.Count;

    /// <summary>All calls, without their count.</summary>
    public Pages Story => story;

    /// <returns>False when there is no room for it.</returns>
    public bool Add(uint number, int sender, int view, ReadOnlySpan<byte> notice)
    {
        if (story.Length + notice.Length > RoomLimits.KeptCalls) return false;
        var start = story.Length;
        story.Add(length.Clear().UInt((uint)notice.Length).Written);
        story.Add(notice);
        entries.Add(new Entry(number, sender, view, start, story.Length - start));
        return true;
    }

    public void Forget(Predicate<Entry> which)
    {
        if (!entries.Exists(which)) return;
        var (oldEntries, oldStory) = (entries, story);
        (entries, story) = ([], new());
        foreach (var entry in oldEntries)
        {
            if (which(entry)) continue;
            entries.Add(entry with { Start = story.Length });
            foreach (var part in oldStory.Read(entry.Start, entry.Length)) story.Add(part.Span);
        }
    }

    /// <summary>Tells what has come since a client was cut off, but for what he said himself.</summary>
    public void Write(PacketWriter packet, uint lastHeard, int except)
    {
        var missed = entries.FindAll(entry => entry.Number > lastHeard && entry.Sender != except);
        packet.UInt((uint)missed.Count);
        foreach (var entry in missed)
            foreach (var part in story.Read(entry.Start, entry.Length)) packet.Raw(part.Span);
    }
}
