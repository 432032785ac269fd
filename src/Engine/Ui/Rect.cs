namespace Orvo.Engine.Ui;

/// <summary>
/// The rectangle of an interface object, in canvas units with y up. It hangs between two anchors of its parent (0 left or
/// bottom, 1 right or top) or is placed by the parent's <see cref="Flow"/>. An axis is either set or hugs the content.
/// </summary>
public sealed partial class Rect : Component, IOrdersChildren, IHangs
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 position;

    /// <summary>What is added to the distance between the anchors to make the size.</summary>
    private Vector2 extra;
    private Vector2 size;

    /// <summary>Where this rectangle last put its transform. If the transform is elsewhere now, something else has moved it.</summary>
    private Vector2 placed;
    private bool hugsWidth;
    private bool hugsHeight;
    private float grow;
    private float aspect;
    private bool free;
    private Vector2 min;
    private float maxWidth = float.PositiveInfinity;
    private Transform? placedIn;
    private Transform? knownAbove;
    private Rect? above;
    private List<Rect>? children;
    private bool childrenStale = true;

    /// <summary>Grows with each change of the size, so that others notice it.</summary>
    internal int SizeVersion { get; private set; }

    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }

    /// <summary>The point of the rectangle that stands at its position, and round which it turns and grows.</summary>
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    /// <summary>From the anchor to the pivot.</summary>
    public Vector2 Position
    {
        get
        {
            Adopt();
            return position;
        }
        set
        {
            Adopt();
            position = value;
            Place();
        }
    }

    public Vector2 Size
    {
        get => size;
        set
        {
            Width = value.X;
            Height = value.Y;
        }
    }

    /// <summary>The width as it is; setting it keeps the anchors and the height.</summary>
    public float Width
    {
        get => size.X;
        set
        {
            if (!hugsWidth && size.X == value && extra.X == value && !WidthStretches) return;
            hugsWidth = false;
            extra.X = value - (anchorMax.X - anchorMin.X) * (Above?.size.X ?? 0);
            Resize(value, size.Y);
            Changed();
        }
    }

    public float Height
    {
        get => size.Y;
        set
        {
            if (!hugsHeight && size.Y == value && extra.Y == value && !HeightStretches) return;
            hugsHeight = false;
            extra.Y = value - (anchorMax.Y - anchorMin.Y) * (Above?.size.Y ?? 0);
            Resize(size.X, value);
            Changed();
        }
    }

    /// <summary>The width follows the content: text, picture or children in a flow.</summary>
    public bool HugsWidth { get => hugsWidth; set => Change(ref hugsWidth, value); }
    public bool HugsHeight { get => hugsHeight; set => Change(ref hugsHeight, value); }

    /// <summary>The share of what is left over in the parent's row or column; 0 takes none.</summary>
    public float Grow { get => grow; set => Change(ref grow, value); }

    /// <summary>When the row is too narrow for its content, only this rectangle becomes narrower.</summary>
    public bool GivesWay { get; set => Change(ref field, value); }

    /// <summary>Width divided by height; the height follows the width. 0 leaves both alone.</summary>
    public float Aspect { get => aspect; set => Change(ref aspect, value); }

    /// <summary>Not placed by the parent's flow, but by its own anchors.</summary>
    public bool Free { get => free; set => Change(ref free, value); }

    public float MinWidth { get => min.X; set => Change(ref min, min with { X = value }); }
    public float MinHeight { get => min.Y; set => Change(ref min, min with { Y = value }); }
    public float MaxWidth { get => maxWidth; set => Change(ref maxWidth, value); }

    /// <summary>Left, bottom, width and height round the pivot.</summary>
    public (float Left, float Bottom, float Width, float Height) Local => (-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);

    /// <summary>The middle in the space of the object's transform.</summary>
    public Vector2 Middle => (new Vector2(0.5f) - pivot) * size;

    /// <summary>The rectangle of the parent object, if it has one.</summary>
    public Rect? Above
    {
        get
        {
            var parent = Transform.Parent;
            if (parent == knownAbove && (above is not null || parent is null)) return above;
            knownAbove = parent;
            return above = parent?.Object.Get<Rect>();
        }
    }

    /// <summary>The canvas that shows this rectangle, known once it was drawn.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>Fills the parent but for these margins.</summary>
    public void Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        hugsWidth = hugsHeight = false;
        extra = new Vector2(-left - right, -top - bottom);
        // The pivot stands at its fraction of the parent, moved by what the margins take on its near side.
        position = new Vector2(left * (1 - pivot.X) - right * pivot.X, bottom * (1 - pivot.Y) - top * pivot.Y);
        placed = Flat(Transform.LocalPosition);
        placedIn = Transform.Parent;
        Changed();
    }

    /// <summary>Hangs both anchors and the pivot at one point of the parent: (0, 1) is its top left corner.</summary>
    public void Hang(Vector2 point, Vector2 offset = default)
    {
        anchorMin = anchorMax = pivot = point;
        position = offset;
        placed = Flat(Transform.LocalPosition);
        placedIn = Transform.Parent;
        Changed();
    }

    public void ChildrenChanged()
    {
        childrenStale = true;
        Canvas.TreeChanged(this);
        Changed();
    }

    // No place equals NaN, so the position below the new parent is worked out when it is next needed.
    void IHangs.PlaceKept() => placed = new Vector2(float.NaN);

    protected override void OnEnabled()
    {
        // Whatever changed while the object was hidden was not laid out.
        childrenStale = true;
        stale = false;
        Canvas.TreeChanged(this);
        Changed();
    }

    protected override void OnDisabled() => Canvas.TreeChanged(this);

    // With its anchors apart, the rectangle grows and shrinks with its parent.
    private bool WidthStretches => anchorMin.X != anchorMax.X;
    private bool HeightStretches => anchorMin.Y != anchorMax.Y;

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        Adopt();
        field = value;
        Changed();
    }

    private void Resize(float width, float height)
    {
        if (size.X == width && size.Y == height) return;
        size = new Vector2(width, height);
        SizeVersion++;
    }

    // Tweens and markers may move the transform itself; the rectangle takes that over. Below a new parent, position is worked out anew.
    private void Adopt()
    {
        var now = Flat(Transform.LocalPosition);
        if (now != placed) position = placedIn == Transform.Parent ? position + now - placed : now - Origin;
        placed = now;
        placedIn = Transform.Parent;
    }

    private void Place() => MoveTo(Origin + position);

    private Vector2 Origin =>
        Above is { } parent ? (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.size : Vector2.Zero;

    private void MoveTo(Vector2 point)
    {
        placed = point;
        placedIn = Transform.Parent;
        Transform.LocalPosition = new Vector3(point, Transform.LocalPosition.Z);
    }

    private static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
}
