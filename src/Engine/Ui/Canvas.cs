using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>
/// The root of an interface. On the screen it is 1920 x 1080 units, more where the window is wider or higher; in the world
/// its units take the scale of its transform. Children are drawn and touched in the order of the tree, the last on top.
/// </summary>
public sealed partial class Canvas : Component
{
    public const float Width = 1920;
    public const float Height = 1080;

    private static readonly List<Canvas> Shown = [];
    private static bool unsorted;

    private int order;
    private Rect rect = null!;

    static Canvas()
    {
        Loop.Add(Phase.Settle, SettleAll);
        Renderer.Overlay += DrawAll;
        Pointers.Start();
        Focus.Start();
    }

    /// <summary>Stands in the world, where the main camera sees it, and not on the screen.</summary>
    public bool InWorld { get; set; }

    /// <summary>Canvases of a higher order lie above the others.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            unsorted = true;
        }
    }

    /// <summary>Whether arrow keys and the gamepad move the focus here; off for displays shown while driving.</summary>
    public bool TakesFocus { get; set; } = true;

    /// <summary>Pixels that a unit covers; in the world, the fineness of its texts.</summary>
    public float Scale { get; private set; } = 1;

    public Rect Rect => rect;

    /// <summary>All shown canvases, the lowest first.</summary>
    internal static IReadOnlyList<Canvas> All
    {
        get
        {
            if (!unsorted) return Shown;
            unsorted = false;
            // Stable: of two with the same order, the later one lies above.
            var sorted = Shown.OrderBy(static canvas => canvas.order).ToArray();
            Shown.Clear();
            Shown.AddRange(sorted);
            return Shown;
        }
    }

    /// <summary>A new canvas on the screen.</summary>
    public static Canvas Create(string name, int order = 0) => new SceneObject(name).Add<Canvas>(canvas => canvas.Order = order);

    protected override void OnWake()
    {
        rect = Object.GetOrAdd<Rect>();
        Fit();
    }

    protected override void OnEnabled()
    {
        Shown.Add(this);
        unsorted = treeStale = true;
    }

    protected override void OnDisabled() => Shown.Remove(this);

    protected override void OnDestroyed() => Painter.Forget(this);

    /// <summary>From pixels of the window, counted from the bottom left, to this canvas; null where a ray misses it.</summary>
    public Vector2? FromScreen(Vector2 pixel)
    {
        if (!InWorld) return pixel;
        if (Camera.Main is not { } camera) return null;
        var (from, way) = camera.ToRay(pixel);
        var normal = Transform.Forward;
        var slope = Vector3.Dot(way, normal);
        if (MathF.Abs(slope) < 1e-5f) return null;
        var distance = Vector3.Dot(Transform.Position - from, normal) / slope;
        if (distance <= 0) return null;
        var point = Transform.PointToLocal(from + way * distance);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>The other way: where a point of the canvas is seen, in pixels.</summary>
    internal Vector2 ToScreen(Vector2 point)
    {
        if (!InWorld || Camera.Main is not { } camera) return point;
        var seen = camera.ToScreen(Transform.PointToWorld(new Vector3(point, 0)));
        return new Vector2(seen.X, seen.Y);
    }

    /// <summary>Objects came, went, hid or changed order below this rectangle: the drawing order is read anew.</summary>
    internal static void TreeChanged(Rect changed)
    {
        if (changed.Canvas is { IsDestroyed: false } known)
        {
            known.treeStale = true;
            return;
        }
        for (var at = changed.Transform.Parent; at is not null; at = at.Parent)
        {
            if (at.Object.Get<Rect>()?.Canvas is not { } above) continue;
            above.treeStale = true;
            return;
        }
        if (changed.Transform.Root.Object.Get<Canvas>() is { } root) root.treeStale = true;
    }

    internal static void SettleAll()
    {
        Glyphs.Tidy();
        var all = All;
        for (var i = 0; i < all.Count; i++) all[i].Fit();
        Rect.SettleAll();
        Focus.Settle();
        for (var i = 0; i < all.Count; i++) all[i].Refresh();
    }

    private static void DrawAll()
    {
        var all = All;
        for (var i = 0; i < all.Count; i++)
            if (all[i].InWorld && Camera.Main is { } camera) Painter.Draw(all[i], all[i].Transform.World * camera.ViewProjection);
        var toScreen = Matrix4x4.CreateScale(2f / Screen.Width, 2f / Screen.Height, 0) * Matrix4x4.CreateTranslation(-1, -1, 0);
        for (var i = 0; i < all.Count; i++)
            if (!all[i].InWorld) Painter.Draw(all[i], toScreen);
    }

    // The transform of a canvas on the screen counts in pixels, so that everything below knows its pixels too.
    private void Fit()
    {
        if (InWorld)
        {
            Scale = 2;
            return;
        }
        var scale = MathF.Min(Screen.Width / Width, Screen.Height / Height);
        var size = new Vector2(Screen.Width, Screen.Height) / scale;
        if (scale == Scale && rect.Size == size) return;
        Scale = scale;
        rect.Size = size;
        rect.Position = new Vector2(Screen.Width, Screen.Height) / 2;
        Transform.LocalScale = new Vector3(scale, scale, 1);
    }
}
