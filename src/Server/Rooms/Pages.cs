namespace Orvo.Server.Rooms;

/// <summary>
/// A long text in pages of moderate size. Allocating much memory in one piece can set off a long garbage collection, for which everybody would have
/// to wait, because this service has only one thread.
/// </summary>
internal sealed class Pages
{
    private const int Size = 32 * 1024;
    private readonly List<byte[]> pages = [];

    public Pages()
    {
    }

    public Pages(ReadOnlySpan<byte> text) => Add(text);

    public int Length { get; private set; }

    /// <summary>Writes on at the end. What was read before stays as it is.</summary>
    public void Add(ReadOnlySpan<byte> text)
    {
        while (text.Length > 0)
        {
            var used = Length % Size;
            var part = text[..Math.Min(text.Length, Size - used)];
            if (used == 0) pages.Add([]);
            if (pages[^1] is var last && last.Length < used + part.Length)
            {
                Array.Resize(ref last, Math.Min(Size, Math.Max(used * 2, used + part.Length)));
                pages[^1] = last;
            }
            part.CopyTo(last.AsSpan(used));
            Length += part.Length;
            text = text[part.Length..];
        }
    }

    public void Replace(ReadOnlySpan<byte> text)
    {
        pages.Clear();
        Length = 0;
        Add(text);
    }

    public IEnumerable<ReadOnlyMemory<byte>> Read() => Read(0, Length);

    public IEnumerable<ReadOnlyMemory<byte>> Read(int start, int length)
    {
        while (length > 0)
        {
            var part = pages[start / Size].AsMemory(start % Size, Math.Min(length, Size - start % Size));
            yield return part;
            start += part.Length;
            length -= part.Length;
        }
    }
}
