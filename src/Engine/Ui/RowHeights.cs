namespace Orvo.Engine.Ui;

/// <summary>
/// How tall the entries of a long list are, and so where each one stands. An entry that was never seen counts as tall as the others are on average.
/// </summary>
internal sealed class RowHeights
{
    /// <summary>The distance from the top of the list to the end of each entry, for as many as were needed so far.</summary>
    private readonly List<float> ends = [];
    /// <summary>Measured, or estimated once something asks where the entry or a later one ends; null until then.</summary>
    private readonly List<float?> heights = [];
    private (float Sum, int Count) measured;

    public int Count => heights.Count;

    private float Usual => measured.Count > 0 ? measured.Sum / measured.Count : Theme.Touch;

    public float Total => TopOf(Count);

    /// <summary>The height of an entry, measured or estimated; null while it is neither.</summary>
    public float? this[int index] => heights[index];

    /// <summary>Where an entry begins. The index after the last entry gives the end of the list.</summary>
    public float TopOf(int index)
    {
        while (ends.Count < index) ends.Add((ends.Count > 0 ? ends[^1] : 0) + (heights[ends.Count] ??= Usual));
        return index == 0 ? 0 : ends[index - 1];
    }

    /// <summary>The entry that covers this distance from the top.</summary>
    public int At(float distance)
    {
        TopOf(Count);
        var found = ends.BinarySearch(distance);
        return Math.Clamp(found < 0 ? ~found : found + 1, 0, Math.Max(0, Count - 1));
    }

    public void Set(int index, float height)
    {
        measured = (measured.Sum + height, measured.Count + 1);
        if (heights[index] == height) return;
        heights[index] = height;
        Forget(index);
    }

    public void Insert(int index, int count)
    {
        heights.InsertRange(index, Enumerable.Repeat((float?)null, count));
        Forget(index);
    }

    public void Remove(int index, int count)
    {
        heights.RemoveRange(index, count);
        Forget(index);
    }

    private void Forget(int index)
    {
        if (index < ends.Count) ends.RemoveRange(index, ends.Count - index);
    }
}
