namespace Orvo.Engine.Ui;

public enum FlowKind { Row, Column, Grid, Wrap }

/// <summary>Where children stand when there is room left. Stretch makes those that hug their content fill their line instead.</summary>
public enum Align { Start, Middle, End, Stretch }

/// <summary>Space on the four sides.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }

    public Edges(float sides, float ends) : this(sides, ends, sides, ends) { }

    /// <summary>Left and right together, whichever way a <see cref="Flow"/> runs.</summary>
    public float Across => Left + Right;
    /// <summary>Top and bottom together.</summary>
    public float Along => Top + Bottom;

    public static implicit operator Edges(float all) => new(all);
    public static implicit operator Edges((float Sides, float Ends) pair) => new(pair.Sides, pair.Ends);
}

/// <summary>Places the shown children in their order: in a row, a column, a grid, or in lines that wrap.</summary>
public sealed class Flow : Component
{
    private FlowKind kind;
    private Edges padding;
    private Vector2 spacing;
    private Align along;
    private Align across;
    private int columns;
    private Vector2 cell;
    private bool evens;

    public FlowKind Kind { get => kind; set => Change(ref kind, value); }
    public Edges Padding { get => padding; set => Change(ref padding, value); }

    /// <summary>Between neighbours and between lines.</summary>
    public Vector2 Spacing { get => spacing; set => Change(ref spacing, value); }

    /// <summary>Placing in the direction of the flow.</summary>
    public Align Along { get => along; set => Change(ref along, value); }

    /// <summary>
    /// Placing of each child across its row, column or line; in a grid, both ways within its cell. Children that hug their content fill their cells anyway.
    /// </summary>
    public Align Across { get => across; set => Change(ref across, value); }

    /// <summary>Columns of a grid; 0 takes as many as fit.</summary>
    public int Columns { get => columns; set => Change(ref columns, value); }

    /// <summary>Size of a grid's cells. With X = 0 the columns share the width; with Y = 0 each line is as high as its highest child.</summary>
    public Vector2 Cell { get => cell; set => Change(ref cell, value); }

    /// <summary>Lines that wrap are about as long as each other, instead of the last one being short.</summary>
    public bool Evens { get => evens; set => Change(ref evens, value); }

    /// <summary>Columns that a grid of this width has.</summary>
    public int ColumnsAt(float width)
    {
        if (columns > 0) return columns;
        if (cell.X <= 0) return 1;
        return Math.Max(1, (int)((width - padding.Across + spacing.X + 0.01f) / (cell.X + spacing.X)));
    }

    protected override void OnEnabled() => Object.Get<Rect>()?.Changed();
    protected override void OnDisabled() => Object.Get<Rect>()?.Changed();

    internal float NaturalWidth(Rect rect)
    {
        var total = 0f;
        var count = 0;
        var all = rect.Children;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i].Free) continue;
            var width = all[i].NaturalWidth;
            if (kind is FlowKind.Column or FlowKind.Grid) total = Math.Max(total, width);
            else total += width;
            count++;
        }
        if (kind == FlowKind.Grid)
        {
            var used = columns > 0 ? columns : count;
            return padding.Across + used * (cell.X > 0 ? cell.X : total) + Math.Max(0, used - 1) * spacing.X;
        }
        return total + padding.Across + (kind == FlowKind.Column ? 0 : Math.Max(0, count - 1) * spacing.X);
    }

    internal float NaturalHeight(Rect rect)
    {
        switch (kind)
        {
            case FlowKind.Grid:
                return LayGrid(rect, place: false);
            case FlowKind.Wrap:
                return LayLines(rect, place: false);
        }
        var total = 0f;
        var count = 0;
        var all = rect.Children;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i].Free) continue;
            var height = all[i].NaturalHeight;
            total = kind == FlowKind.Row ? Math.Max(total, height) : total + height;
            count++;
        }
        return total + padding.Along + (kind == FlowKind.Row ? 0 : Math.Max(0, count - 1) * spacing.Y);
    }

    internal void GiveWidths(Rect rect)
    {
        var inner = rect.Width - padding.Across;
        var all = rect.Children;
        if (kind == FlowKind.Row)
        {
            var (spare, weight) = SpareIn(rect, inner, isRow: true);
            // In a row that is too narrow, one child gives up all that is missing. If none gives way, those that grow shrink by their shares.
            var narrowed = spare < 0 ? FirstGivingWay(all) : null;
            for (var i = 0; i < all.Count; i++)
            {
                var child = all[i];
                if (child.Free) continue;
                child.GiveWidth(narrowed is null ? Share(child, child.NaturalWidth, spare, weight, child.MinWidth)
                    : child == narrowed ? Math.Max(child.MinWidth, child.NaturalWidth + spare) : child.NaturalWidth);
            }
            return;
        }
        var room = kind == FlowKind.Grid ? CellWidth(rect) : inner;
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (child.Free) continue;
            var stretched = kind == FlowKind.Grid || (kind == FlowKind.Column && across == Align.Stretch);
            if (stretched && child.HugsWidth) child.GiveWidth(Math.Clamp(room, child.MinWidth, Math.Max(child.MinWidth, child.MaxWidth)));
            else child.GiveWidth(child.HugsWidth ? Math.Max(child.MinWidth, Math.Min(room, child.NaturalWidth)) : child.NaturalWidth);
        }
    }

    internal void GiveHeights(Rect rect)
    {
        switch (kind)
        {
            case FlowKind.Grid:
                LayGrid(rect, place: true);
                break;
            case FlowKind.Wrap:
                LayLines(rect, place: true);
                break;
            case FlowKind.Row:
                LayRow(rect);
                break;
            default:
                LayColumn(rect);
                break;
        }
    }

    private static Rect? FirstGivingWay(IReadOnlyList<Rect> all)
    {
        for (var i = 0; i < all.Count; i++)
            if (all[i] is { Free: false, GivesWay: true }) return all[i];
        return null;
    }

    private void LayRow(Rect rect)
    {
        var inner = rect.Height - padding.Along;
        var all = rect.Children;
        var used = -spacing.X;
        for (var i = 0; i < all.Count; i++)
            if (!all[i].Free) used += all[i].Width + spacing.X;
        var x = padding.Left + Offset(along, rect.Width - padding.Across - used);
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (child.Free) continue;
            child.GiveHeight(across == Align.Stretch && child is { HugsHeight: true, Aspect: 0 } ? inner : child.NaturalHeight);
            child.PutAt(x, padding.Top + Offset(across, inner - child.Height), rect);
            x += child.Width + spacing.X;
        }
    }

    private void LayColumn(Rect rect)
    {
        var inner = rect.Height - padding.Along;
        var (spare, weight) = SpareIn(rect, inner, isRow: false);
        var all = rect.Children;
        var y = padding.Top + (weight > 0 ? 0 : Offset(along, spare));
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (child.Free) continue;
            child.GiveHeight(Share(child, child.NaturalHeight, spare, weight, child.MinHeight));
            child.PutAt(padding.Left + Offset(across, rect.Width - padding.Across - child.Width), y, rect);
            y += child.Height + spacing.Y;
        }
    }

    private float LayGrid(Rect rect, bool place)
    {
        var all = rect.Children;
        var count = ColumnsAt(rect.Width);
        var width = CellWidth(rect);
        var start = padding.Left + Offset(along, rect.Width - padding.Across - count * width - (count - 1) * spacing.X);
        var y = padding.Top;
        for (var first = 0; first < all.Count;)
        {
            // One line of cells: as high as its highest child unless the cells have a height. Children outside the flow begin no new line.
            var end = first;
            var height = cell.Y;
            for (var taken = 0; end < all.Count && (taken < count || all[end].Free); end++)
            {
                if (all[end].Free) continue;
                if (cell.Y <= 0) height = Math.Max(height, all[end].NaturalHeight);
                taken++;
            }
            var x = start;
            for (var i = first; place && i < end; i++)
            {
                var child = all[i];
                if (child.Free) continue;
                child.GiveHeight(child is { HugsHeight: true, Aspect: 0 } ? height : child.NaturalHeight);
                child.PutAt(x + Offset(across, width - child.Width), y + Offset(across, height - child.Height), rect);
                x += width + spacing.X;
            }
            y += height + spacing.Y;
            first = end;
        }
        return Math.Max(padding.Top, y - spacing.Y) + padding.Bottom;
    }

    private float LayLines(Rect rect, bool place)
    {
        var all = rect.Children;
        var inner = rect.Width - padding.Across;
        var most = evens ? EvenLength(all, inner) : inner;
        var y = padding.Top;
        var any = false;
        for (var first = 0; first < all.Count;)
        {
            var end = first;
            var used = -spacing.X;
            var height = 0f;
            for (; end < all.Count; end++)
            {
                if (all[end].Free) continue;
                if (used >= 0 && used + spacing.X + all[end].Width > most + 0.01f) break;
                used += spacing.X + all[end].Width;
                height = Math.Max(height, all[end].NaturalHeight);
            }
            var x = padding.Left + Offset(along, inner - used);
            for (var i = first; place && i < end; i++)
            {
                var child = all[i];
                if (child.Free) continue;
                child.GiveHeight(across == Align.Stretch && child is { HugsHeight: true, Aspect: 0 } ? height : child.NaturalHeight);
                child.PutAt(x, y + Offset(across, height - child.Height), rect);
                x += child.Width + spacing.X;
            }
            any |= used >= 0;
            y += height + spacing.Y;
            first = end;
        }
        return (any ? y - spacing.Y : padding.Top) + padding.Bottom;
    }

    // The average length of a line, and room for one more child: lines break only between children, so exact averages would need another line.
    private float EvenLength(IReadOnlyList<Rect> all, float inner)
    {
        var (total, widest) = (-spacing.X, 0f);
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i].Free) continue;
            total += spacing.X + all[i].Width;
            widest = Math.Max(widest, all[i].Width);
        }
        return Math.Min(inner, total / Math.Max(1, MathF.Ceiling(total / inner)) + widest);
    }

    private float CellWidth(Rect rect)
    {
        if (cell.X > 0) return cell.X;
        var count = ColumnsAt(rect.Width);
        return Math.Max(0, (rect.Width - padding.Across - (count - 1) * spacing.X) / count);
    }

    // The space that the children leave over in a row or column (below 0 if they need more than there is), and the sum of their shares in it.
    private (float Spare, float Weight) SpareIn(Rect rect, float inner, bool isRow)
    {
        var gap = isRow ? spacing.X : spacing.Y;
        var used = -gap;
        var weight = 0f;
        var all = rect.Children;
        for (var i = 0; i < all.Count; i++)
        {
            var child = all[i];
            if (child.Free) continue;
            used += gap + (isRow ? child.NaturalWidth : child.NaturalHeight);
            weight += child.Grow;
        }
        return (inner - used, weight);
    }

    private static float Share(Rect child, float natural, float spare, float weight, float least) =>
        weight <= 0 || child.Grow <= 0 ? natural : Math.Max(least, natural + spare * child.Grow / weight);

    private static float Offset(Align align, float spare) => align switch
    {
        Align.Middle => spare / 2,
        Align.End => spare,
        _ => 0,
    };

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (Object is not null) Object.Get<Rect>()?.Changed();
    }
}
