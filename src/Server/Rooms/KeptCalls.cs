using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>The calls of a room that late joiners get, written down once as all of them are told.</summary>
internal sealed class KeptCalls
{
    private readonly PacketWriter length = new();
    private readonly Dictionary<string, int> shares = new(StringComparer.Ordinal);
    private List<Entry> entries = [];
    private Pages story = new();

    public readonly record struct Entry(uint Number, int Sender, string Account, int View, int Start, int Length);

    public int Count => entries.Count;

    /// <summary>All calls, without their count.</summary>
    public Pages Story => story;

    /// <summary>
    /// Keeps a call, if there is room for it. Half of the room is for who needs much, and nobody takes more of it than he leaves to all others. The other
    /// half is dealt out, so that everybody has his part however many came before him.
    /// </summary>
    /// <param name="seats">For how many the room is made.</param>
    public bool TryAdd(uint number, Member sender, int view, ReadOnlySpan<byte> notice, int seats)
    {
        const int Half = RoomLimits.KeptCalls / 2;
        var (share, left) = (shares.GetValueOrDefault(sender.UserId) + notice.Length, RoomLimits.KeptCalls - story.Length - notice.Length);
        if (share > left - Half && (share > Half / seats || left < 0)) return false;
        var start = story.Length;
        story.Add(length.Clear().UInt((uint)notice.Length).Written);
        story.Add(notice);
        Note(new Entry(number, sender.Number, sender.UserId, view, start, story.Length - start));
        return true;
    }

    public void Forget(Predicate<Entry> which)
    {
        if (!entries.Exists(which)) return;
        var (oldEntries, oldStory) = (entries, story);
        (entries, story) = ([], new());
        shares.Clear();
        foreach (var entry in oldEntries)
        {
            if (which(entry)) continue;
            Note(entry with { Start = story.Length });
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

    private void Note(Entry entry)
    {
        entries.Add(entry);
        shares[entry.Account] = shares.GetValueOrDefault(entry.Account) + entry.Length;
    }
}
