using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>Pages side by side, of which one is chosen. They are dragged or turned with the arrow keys and snap into place.</summary>
public sealed class Pages : Control, IDraggable, IReveals
{
    /// <summary>Units a second from which a drag turns the page, however short it was.</summary>
    private const float Fling = 500;

    private readonly List<Rect> pages = [];
    private readonly HandSpeed hand = new();
    /// <summary>How far the pages are moved to the left, in units.</summary>
    private float offset;
    private bool isHeld;
    private int current;
    /// <summary>The size of the view when the pages were last put into their places.</summary>
    private Vector2 placedFor;

    /// <summary>Raised by every call of <see cref="GoTo"/> for an existing page, even the one already shown.</summary>
    public Signal<int> Paged { get; } = new();

    /// <summary>A drag began (true) or ended.</summary>
    public Signal<bool> Dragged { get; } = new();

    public float Gap { get; set; } = Theme.Gap;

    /// <summary>Width of a page; 0 is as wide as the view.</summary>
    public float PageWidth { get; set; }

    public int Count => pages.Count;

    /// <summary>The chosen page; 0 when there are none.</summary>
    public int Current => current;

    public Rect this[int page] => pages[page];

    internal Rect Content { get; set; } = null!;

    public void Add(Component page)
    {
        page.Transform.SetParent(Content.Transform, keepWorld: false);
        pages.Add(page.RectOf());
        Place();
    }

    /// <summary>Takes out all pages and destroys them.</summary>
    public void Clear()
    {
        foreach (var page in pages) page.Object.Destroy();
        pages.Clear();
        current = 0;
        offset = 0;
    }

    /// <summary>Shows a page and tells the listeners; does nothing when there is no such page.</summary>
    public void GoTo(int page)
    {
        if (page < 0 || page >= pages.Count) return;
        SetSilently(page, glide: true);
        Paged.Raise(page);
    }

    public void SetSilently(int page, bool glide = false)
    {
        if (page < 0 || page >= pages.Count) return;
        current = page;
        if (!glide) offset = Goal;
        Place();
    }

    protected internal override bool Take(Stroke stroke)
    {
        var key = stroke.Key;
        if (key is not (Key.Left or Key.Right)) return false;
        var page = current + (key == Key.Left ? -1 : 1);
        if (page < 0 || page >= pages.Count) return false;
        Turn(page);
        return true;
    }

    // For the player's keys and drags: with a sound when the page changes.
    private void Turn(int page)
    {
        var before = current;
        GoTo(page);
        if (current != before) Answer(Feel.Choose);
    }

    bool IDraggable.Wants(Pointer pointer, Vector2 way) => IsUsable && MathF.Abs(way.X) > MathF.Abs(way.Y);

    void IDraggable.BeginDrag(Pointer pointer)
    {
        isHeld = true;
        hand.Begin();
        Dragged.Raise(true);
    }

    void IDraggable.Drag(Pointer pointer)
    {
        var move = -pointer.MoveIn(Rect).X;
        // Beyond the first and last page they follow the finger less.
        var isBeyond = offset < 0 || offset > Math.Max(0, pages.Count - 1) * Step;
        offset += isBeyond ? move * 0.4f : move;
        hand.Add(new Vector2(move, 0));
        Place();
    }

    void IDraggable.EndDrag(Pointer pointer)
    {
        isHeld = false;
        Dragged.Raise(false);
        if (pages.Count == 0) return;
        // A quick flick turns one page even when it was short.
        var page = (int)MathF.Round(offset / Step);
        if (page == current && MathF.Abs(hand.Value.X) > Fling) page += Math.Sign(hand.Value.X);
        Turn(Math.Clamp(page, 0, pages.Count - 1));
    }

    void IReveals.Reveal(Rect rect)
    {
        for (var at = rect.Transform; at is not null; at = at.Parent)
            if (pages.FindIndex(page => page.Transform == at) is >= 0 and var page && page != current) GoTo(page);
    }

    protected override void OnFrame()
    {
        if (isHeld) hand.Pass(Clock.RealFrameTime);
        if (isHeld || pages.Count == 0) return;
        var next = Maths.LerpFree(offset, Goal, 1 - MathF.Exp(-14 * Clock.RealFrameTime));
        if (MathF.Abs(next - Goal) < 0.5f) next = Goal;
        if (next == offset && placedFor == Rect.Size) return;
        offset = next;
        Place();
    }

    private float Wide => PageWidth > 0 ? PageWidth : Rect.Width;
    private float Step => Wide + Gap;
    private float Goal => current * Step;

    private void Place()
    {
        placedFor = Rect.Size;
        var start = (Rect.Width - Wide) / 2 - offset;
        for (var i = 0; i < pages.Count; i++)
        {
            var page = pages[i];
            if (page.Pivot != Vector2.UnitY) page.Hang(Ui.Place.TopLeft);
            page.Free = true;
            page.Size = new Vector2(Wide, Rect.Height);
            page.Position = new Vector2(start + i * Step, 0);
        }
    }
}
