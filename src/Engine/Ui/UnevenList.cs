namespace Orvo.Engine.Ui;

/// <summary>
/// A list whose rows are as tall as their content, such as a chat. It makes only as many as can be seen. What the player reads stays in its place,
/// whatever is added above or below; a list that stands at its end follows new entries.
/// </summary>
public sealed class UnevenList<TRow> : Component where TRow : Component
{
    /// <summary>How often rows are measured in one frame: new heights bring other rows into sight, whose heights may be new, too.</summary>
    private const int MostRounds = 8;

    private readonly RowHeights heights = new();
    private readonly Dictionary<int, TRow> shown = [];
    private readonly Stack<TRow> spare = [];
    private readonly List<int> gone = [];
    // The view, and the offset at the list's end, as the last frame left them.
    private (float Offset, float Height, float Width) seen;
    private float end;
    private bool isStale = true;

    public Scroll View { get; set; } = null!;

    /// <summary>Makes a row, whose height follows its content; called only as often as rows fit into the view.</summary>
    public Func<TRow> Make { get; set; } = null!;

    /// <summary>Fills a row with the entry of this place in the list.</summary>
    public Action<TRow, int> Fill { get; set; } = null!;
    public float Gap { get; set; } = 8;
    public int Count => heights.Count;

    /// <summary>The list stands at its end, and follows it when entries are added.</summary>
    public bool IsAtEnd { get; private set; } = true;

    /// <summary>New entries stand before the one that had this place; at <see cref="Count"/> they follow the last one.</summary>
    public void Insert(int index, int count = 1)
    {
        var isAbove = heights.TopOf(index) <= seen.Offset;
        heights.Insert(index, count);
        Renumber(at => at >= index ? at + count : at);
        if (isAbove && !IsAtEnd) Shift(heights.TopOf(index + count) - heights.TopOf(index));
    }

    /// <summary>Tells the list that so many entries are gone, the first of them at this index.</summary>
    public void Remove(int index, int count = 1)
    {
        var lost = Math.Min(heights.TopOf(index + count), seen.Offset) - heights.TopOf(index);
        heights.Remove(index, count);
        Renumber(at => at < index ? at : at >= index + count ? at - count : null);
        if (lost > 0 && !IsAtEnd) Shift(-lost);
    }

    /// <summary>Entries changed: fills the visible rows again.</summary>
    public void Refresh() => isStale = true;

    /// <summary>The row of this entry while it is in sight.</summary>
    public TRow? RowOf(int index) => shown.GetValueOrDefault(index);

    public void ToEnd() => (IsAtEnd, isStale) = (true, true);

    protected override void OnLateFrame()
    {
        var now = (View.Offset.Y, View.Rect.Height, View.Content.Width);
        // Only the player turns away from the end, not a window that grows or shrinks. Moving up leaves it at once; moving down reaches it a unit early.
        if (now.Y != seen.Offset && now.Height == seen.Height && now.Width == seen.Width) IsAtEnd = now.Y >= (now.Y < seen.Offset ? End : End - 1);
        if (now == seen && !isStale && !HaveRowsGrown()) return;
        var fillsAll = isStale || now.Width != seen.Width;
        // While the player pulls the list beyond its end, it stays there.
        var beyond = Math.Max(0, now.Y - end);
        // Of what is in sight already, the topmost row stays where it is.
        var first = heights.At(View.Offset.Y);
        while (shown.Count > 0 && first < Count - 1 && !shown.ContainsKey(first) && heights.TopOf(first + 1) < View.Offset.Y + View.Rect.Height) first++;
        var topBefore = Count > 0 ? heights.TopOf(first) : 0;
        for (var (round, foundNewHeight) = (0, true); round < MostRounds && foundNewHeight; round++)
        {
            View.Shift(IsAtEnd ? End + beyond - View.Offset.Y : heights.TopOf(first) - topBefore);
            topBefore = heights.TopOf(first);
            foundNewHeight = MeasureSeen(fillsAll && round == 0);
        }
        View.Content.Height = Math.Max(0, heights.Total - Gap);
        if (IsAtEnd) View.Shift(End + beyond - View.Offset.Y);
        foreach (var (index, row) in shown) row.RectOf().Position = new Vector2(0, -heights.TopOf(index));
        foreach (var row in spare) row.Object.Active = false;
        (seen, end, isStale) = ((View.Offset.Y, now.Height, now.Width), End, false);
    }

    private float End => Math.Max(0, heights.Total - Gap - View.Rect.Height);

    private void Shift(float by)
    {
        View.Content.Height = Math.Max(0, heights.Total - Gap);
        View.Shift(by);
        seen.Offset += by;
    }

    private bool HaveRowsGrown()
    {
        foreach (var (index, row) in shown)
            if (row.RectOf().Height + Gap != heights[index]) return true;
        return false;
    }

    /// <summary>Shows the rows in sight and one more on each side, so that the focus can walk out of the view. Returns whether any height was new.</summary>
    private bool MeasureSeen(bool fillsAll)
    {
        var from = Math.Max(0, heights.At(View.Offset.Y) - 1);
        var to = Math.Min(Count, heights.At(View.Offset.Y + View.Rect.Height) + 2);
        gone.Clear();
        foreach (var (index, _) in shown)
            if (index < from || index >= to) gone.Add(index);
        foreach (var index in gone)
        {
            shown.Remove(index, out var row);
            spare.Push(row!);
        }
        var foundNewHeight = false;
        for (var index = from; index < to; index++)
        {
            var isNew = !shown.TryGetValue(index, out var row);
            if (isNew) shown[index] = row = Take();
            if (isNew || fillsAll) Put(row!, index);
            var height = row!.RectOf().Height + Gap;
            if (height == heights[index]) continue;
            heights.Set(index, height);
            foundNewHeight = true;
        }
        return foundNewHeight;
    }

    private void Put(TRow row, int index)
    {
        row.Object.Active = true;
        var rect = row.RectOf();
        rect.Width = View.Content.Width;
        Fill(row, index);
        rect.LayOutNow();
    }

    private TRow Take()
    {
        if (spare.TryPop(out var row)) return row;
        row = Make();
        row.Pin(Place.TopLeft);
        row.Transform.SetParent(View.Content.Transform, keepWorld: false);
        return row;
    }

    private void Renumber(Func<int, int?> change)
    {
        isStale = true;
        var before = shown.ToArray();
        shown.Clear();
        foreach (var (index, row) in before)
        {
            if (change(index) is { } now) shown[now] = row;
            else spare.Push(row);
        }
    }
}
