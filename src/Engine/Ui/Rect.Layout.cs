namespace Orvo.Engine.Ui;

/// <summary>Something whose size a rectangle can follow: a text, a picture.</summary>
public interface IContent
{
    /// <summary>Null when it has no size of its own.</summary>
    float? NaturalWidth { get; }

    float? NaturalHeight(float width);
}

// Layout goes down and up twice: all widths first, then heights, which may depend on them as those of wrapped texts do.
// Only rectangles that changed, and those whose size or place depends on them, are visited.
public sealed partial class Rect
{
    private static readonly List<Rect> Waiting = [];

    /// <summary>This rectangle, or one that it places, has changed since the last layout.</summary>
    private bool stale;

    /// <summary>The children have not been given their widths yet.</summary>
    private bool owesWidths;
    private float naturalWidth;
    private float naturalHeight;
    private bool knowsWidth;
    private bool knowsHeight;
    private Flow? flow;
    private IContent? content;

    internal IReadOnlyList<Rect> Children
    {
        get
        {
            // A hidden object is not told which of its children are shown, so they are looked up each time.
            if (!childrenStale && Object.ActiveInTree) return children!;
            childrenStale = false;
            children ??= [];
            children.Clear();
            foreach (var child in Transform.Children)
                if (child.Object.Active && child.Object.Get<Rect>() is { } rect) children.Add(rect);
            return children;
        }
    }

    private Flow? Flow => flow is { IsDestroyed: false } ? flow : flow = Object.Get<Flow>();
    private IContent? Content => content ??= Object.Get<IContent>();
    private bool InFlow => !free && Above?.Flow is not null;

    /// <summary>Lays out this rectangle and everything below it at once; otherwise that happens at the end of the frame.</summary>
    public void LayOutNow()
    {
        var top = this;
        while (top.Above is { } parent && (parent.stale || top.InFlow)) top = parent;
        top.childrenStale = true;
        top.Arrange();
    }

    /// <summary>The size or content changed: the layout is done again at the end of the frame.</summary>
    public void Changed()
    {
        for (var at = this; ;)
        {
            at.knowsWidth = at.knowsHeight = false;
            at.owesWidths = true;
            if (at.stale) return;
            at.stale = true;
            var parent = at.Above;
            if (parent is null || at.free || parent.Flow is null)
            {
                Waiting.Add(at);
                return;
            }
            at = parent;
        }
    }

    /// <summary>Lays out all that has changed, at the end of the frame.</summary>
    internal static void SettleAll()
    {
        // Laying out may show or change more, which is then done in the same frame.
        for (var i = 0; i < Waiting.Count; i++)
            if (Waiting[i] is { stale: true, IsDestroyed: false, Object.ActiveInTree: true } rect) rect.Arrange();
        Waiting.Clear();
    }

    private void Arrange()
    {
        GiveWidth(OwnWidth());
        GiveHeight(OwnHeight());
        if (!InFlow) Reposition();
    }

    /// <summary>Moves the rectangle to its position, whose anchor may have moved with the parent's size. A flow places its children itself.</summary>
    private void Reposition()
    {
        Adopt();
        Place();
    }

    private float OwnWidth() => WidthStretches ? (anchorMax.X - anchorMin.X) * (Above?.size.X ?? 0) + extra.X : NaturalWidth;

    private float OwnHeight() => HeightStretches ? (anchorMax.Y - anchorMin.Y) * (Above?.size.Y ?? 0) + extra.Y : NaturalHeight;

    /// <summary>The width that the rectangle would take by itself.</summary>
    internal float NaturalWidth
    {
        get
        {
            if (knowsWidth) return naturalWidth;
            knowsWidth = true;
            var width = !hugsWidth ? extra.X : Flow?.NaturalWidth(this) ?? Content?.NaturalWidth ?? extra.X;
            return naturalWidth = Math.Clamp(width, min.X, Math.Max(min.X, maxWidth));
        }
    }

    /// <summary>The height that it would take at its present width.</summary>
    internal float NaturalHeight
    {
        get
        {
            if (knowsHeight) return naturalHeight;
            knowsHeight = true;
            var height = aspect > 0 ? size.X / aspect
                : !hugsHeight ? extra.Y
                : Flow?.NaturalHeight(this) ?? Content?.NaturalHeight(size.X) ?? extra.Y;
            return naturalHeight = Math.Max(height, min.Y);
        }
    }

    internal void GiveWidth(float width)
    {
        if (width != size.X)
        {
            Resize(width, size.Y);
            knowsHeight = false;
            stale = true;
        }
        else if (!stale)
        {
            return;
        }
        owesWidths = false;
        Flow?.GiveWidths(this);
        var all = Children;
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (Flow is not null && !child.free) continue;
            child.GiveWidth(child.OwnWidth());
        }
    }

    internal void GiveHeight(float height)
    {
        if (height != size.Y) Resize(size.X, height);
        else if (!stale) return;
        stale = false;
        Flow?.GiveHeights(this);
        var all = Children;
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (Flow is not null && !child.free) continue;
            // A child that waits to be laid out itself may be reached from its parent first.
            if (child.owesWidths) child.GiveWidth(child.OwnWidth());
            child.GiveHeight(child.OwnHeight());
            child.Reposition();
        }
    }

    /// <summary>Puts the top left corner at a point measured from the parent's, y down.</summary>
    internal void PutAt(float left, float top, Rect parent)
    {
        var (x, y, _, height) = parent.Local;
        var point = new Vector2(x + left + pivot.X * size.X, y + height - top - (1 - pivot.Y) * size.Y);
        position = point - Origin;
        MoveTo(point);
    }
}
