using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>A list of views. It never destroys one: what is taken out waits for its next use.</summary>
public abstract class ListView<T> : PassiveView<ListView<T>> where T : Component
{
    private const float LongestScroll = 10;

    private readonly List<T> _items = [];
    private readonly Queue<T> _freeList = new();

    /// <summary>Makes a new element.</summary>
    public Func<T> ItemPrefab { get; set; } = null!;

    /// <summary>Where the elements are shown.</summary>
    public Rect Container { get; set; } = null!;

    /// <summary>Shows the container; needed only for scrolling.</summary>
    public Scroll? ScrollView { get; set; }

    /// <summary>Seconds of scrolling from one end to the other.</summary>
    public float TimeFactor { get; set; } = 2;
    public Func<float, float> EasyPreset { get; set; } = Ease.OutQuad;

    public float ContainerWidth => Container.Width;
    public float ContainerHeight => Container.Height;

    /// <summary>All elements in the list, hidden ones included.</summary>
    public int ItemsCount => _items.Count;

    public int GetCountActive() => _items.Count(static item => item.Object.Active);
    public IEnumerable<T> GetActive() => _items.Where(static item => item.Object.Active);
    public bool Contains(T view) => _items.Contains(view);

    /// <summary>An element behind all others: the one that has waited longest, or a new one.</summary>
    public T SpawnElement(bool isActive = true)
    {
        // Those that something else has destroyed are passed over.
        while (_freeList.TryPeek(out var waiting) && waiting.IsDestroyed) _freeList.Dequeue();
        if (_freeList.TryDequeue(out var item))
        {
            item.Object.Active = isActive;
            item.Transform.ToLast();
        }
        else
        {
            item = ItemPrefab();
            item.Object.Active = isActive;
            Container.Holds(item);
        }
        _items.Add(item);
        OnSpawnItem(item);
        OnChanged();
        return item;
    }

    public void DespawnElement(T? item)
    {
        if (item is null || !_items.Remove(item)) return;
        item.Object.Active = false;
        _freeList.Enqueue(item);
        OnDespawnItem(item);
        OnChanged();
    }

    public void Clear()
    {
        foreach (var item in _items)
        {
            if (item.IsDestroyed) continue;
            item.Object.Active = false;
            _freeList.Enqueue(item);
        }
        _items.Clear();
        OnClear();
        OnChanged();
    }

    /// <summary>Forgets the waiting elements. They stay where they are, hidden.</summary>
    public void ClearFreeList() => _freeList.Clear();

    public void SetWidthManual(float width) => Container.Width = width;
    public void SetHeightManual(float height) => Container.Height = height;
    public void SetSizeManual(float width, float height) => Container.Size = new Vector2(width, height);

    /// <summary>Shows an element in the middle.</summary>
    public void SetScrollPosition(Rect currentChildRect) => SetScrollPosition(GetNormalizedPosition(currentChildRect));

    /// <summary>0 is the left end, 1 the right one.</summary>
    public void SetScrollPosition(float normalizedPosition) =>
        ScrollView!.Position = ScrollView.Position with { X = normalizedPosition };

    /// <summary>Rolls an element to the middle. The way from the previous one, if given, decides how long that takes.</summary>
    public Tween SetScrollPositionAnimated(Rect currentChildRect, Rect? previousChildRect = null)
    {
        var from = previousChildRect is null ? ScrollView!.Position.X : GetNormalizedPosition(previousChildRect);
        var to = GetNormalizedPosition(currentChildRect);
        var seconds = Math.Clamp(MathF.Abs(to - from) * TimeFactor, 0, LongestScroll);
        return Tween.To(() => ScrollView!.Position.X, SetScrollPosition, to, seconds, this).With(EasyPreset);
    }

    public int GetElementIndex(T view) => view.Transform.SiblingIndex;
    public void SetElementIndex(T view, int targetIndex) => view.Transform.SiblingIndex = targetIndex;

    protected virtual void OnSpawnItem(T item) { }
    protected virtual void OnDespawnItem(T item) { }
    protected virtual void OnClear() { }
    protected virtual void OnChanged() { }

    private float GetNormalizedPosition(Rect child)
    {
        // Elements may be new, and have no place yet.
        Container.LayOutNow();
        var range = ScrollView!.Range.X;
        if (range <= 0) return 0;
        var middle = child.Transform.PointToWorld(new Vector3(child.Middle, 0));
        var fromLeft = Container.Transform.PointToLocal(middle).X - Container.Local.Left;
        return Math.Clamp((fromLeft - ScrollView.Rect.Width / 2) / range, 0, 1);
    }
}
