namespace Orvo.Engine.Ui;

/// <summary>
/// A list of any length that makes only as many rows as can be seen, and fills them anew while it scrolls. While the player presses something in a row, or
/// chooses from what it has opened, that row stays his, and new entries show only in rows that scroll into view: he means the one that he sees there.
/// </summary>
public sealed class ListView<TRow> : Component where TRow : Component
{
    private readonly Dictionary<int, TRow> shown = [];
    private readonly Stack<TRow> spare = [];
    private readonly List<int> gone = [];
    private readonly List<Control> controls = [];
    private int count;
    private int first;
    private int end;
    private int columns = 1;
    private bool stale = true;
    private float rowWidth;

    public Scroll View { get; set; } = null!;

    /// <summary>Makes a row; called only as often as rows fit into the view.</summary>
    public Func<TRow> Make { get; set; } = null!;

    /// <summary>Fills a row with the entry of this place in the list.</summary>
    public Action<TRow, int> Fill { get; set; } = null!;
    public float RowHeight { get; set; } = Theme.Touch;
    public float Gap { get; set; } = 8;

    /// <summary>Entries side by side.</summary>
    public int Columns
    {
        get => columns;
        set
        {
            columns = Math.Max(1, value);
            Refresh();
        }
    }

    /// <summary>Length of the list; all rows are filled anew.</summary>
    public int Count
    {
        get => count;
        set
        {
            count = Math.Max(0, value);
            Refresh();
        }
    }

    private float Step => RowHeight + Gap;
    private int Lines => (count + columns - 1) / columns;

    /// <summary>The entries changed: fills the visible rows again.</summary>
    public void Refresh()
    {
        if (View is null) return;
        View.Content.Height = Math.Max(0, Lines * Step - Gap);
        stale = true;
    }

    public void ScrollTo(int index) =>
        View.GoTo(new Vector2(0, index / columns * Step + RowHeight / 2 - View.Rect.Height / 2), glide: false);

    protected override void OnLateFrame()
    {
        // One row more on each side, so that arrows can move the focus to it, which scrolls the list.
        var from = Math.Max(0, (int)MathF.Floor(View.Offset.Y / Step) - 1) * columns;
        var to = ((int)MathF.Ceiling((View.Offset.Y + View.Rect.Height) / Step) + 1) * columns;
        var width = (View.Content.Width - (columns - 1) * Gap) / columns;
        stale |= width != rowWidth;
        var hasScrolled = from != first || to != end;
        if (!hasScrolled && !stale) return;
        var used = FindUsed();
        if (!hasScrolled && used is not null) return;
        gone.Clear();
        foreach (var (index, row) in shown)
            if (row != used && (index < from || index >= to || (index >= count && used is null))) gone.Add(index);
        foreach (var index in gone)
        {
            shown.Remove(index, out var row);
            spare.Push(row!);
        }
        for (var index = from; index < Math.Min(to, count); index++)
        {
            var isNew = !shown.TryGetValue(index, out var row);
            if (isNew) shown[index] = row = Take();
            if (isNew || (stale && used is null)) Put(row!, index, width);
        }
        foreach (var row in spare) row.Object.Active = false;
        // All are filled once more when the player has let go.
        (first, end, rowWidth, stale) = (from, to, width, used is not null);
    }

    /// <summary>The row in which the player presses or chooses something.</summary>
    private TRow? FindUsed()
    {
        foreach (var (_, row) in shown)
        {
            row.Object.GetInChildren(controls);
            foreach (var control in controls)
                if (control.IsInUse) return row;
        }
        return null;
    }

    private void Put(TRow row, int index, float width)
    {
        row.Object.Active = true;
        var rect = row.RectOf();
        rect.Size = new Vector2(width, RowHeight);
        rect.Position = new Vector2(index % columns * (width + Gap), -(index / columns) * Step);
        Fill(row, index);
    }

    private TRow Take()
    {
        if (spare.TryPop(out var row)) return row;
        row = Make();
        row.Pin(Place.TopLeft);
        row.Transform.SetParent(View.Content.Transform, keepWorld: false);
        return row;
    }
}
