namespace Orvo.Online.Rooms;

/// <summary>Puts the service's notices together again from the pieces in which they come.</summary>
internal sealed class NewsStream
{
    /// <summary>The largest buffer that is kept.</summary>
    private const int LargestKept = 64 * 1024;

    private byte[] buffer = new byte[256];
    private int begin;
    private int end;

    public void Add(ReadOnlySpan<byte> piece)
    {
        if (begin == end) begin = end = 0;
        if (end + piece.Length > buffer.Length)
        {
            var held = buffer.AsSpan(begin, end - begin);
            var larger = held.Length + piece.Length > buffer.Length / 2 ? new byte[(held.Length + piece.Length) * 2] : buffer;
            held.CopyTo(larger);
            (buffer, begin, end) = (larger, 0, held.Length);
        }
        piece.CopyTo(buffer.AsSpan(end));
        end += piece.Length;
    }

    /// <summary>The next notice, if all of it has come. It may be read until the next piece comes.</summary>
    public bool TryTake(out ReadOnlySpan<byte> notice)
    {
        notice = default;
        // A notice begins with its length, seven bits in each byte, the lowest first. A byte from 128 on says that another follows.
        long length = 0;
        for (var (at, shift) = (begin, 0); at < end; shift += 7)
        {
            var group = buffer[at++];
            length |= (long)(group & 0x7F) << shift;
            if (group >= 0x80) continue;
            if (length > end - at) return false;
            notice = buffer.AsSpan(at, (int)length);
            begin = at + (int)length;
            return true;
        }
        // The notice that tells a whole room needs a large buffer, which is given back: most notices are short.
        if (begin == end && buffer.Length > LargestKept) buffer = new byte[256];
        return false;
    }

    public void Clear() => begin = end = 0;
}
