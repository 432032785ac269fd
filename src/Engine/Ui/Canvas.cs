using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>
/// The root of an interface. On the screen it is 1920 x 1080 units, more where the window is wider or higher; in the world
/// its units take the scale of its transform. Children are drawn and touched in the order of the tree, the last on top.
/// </summary>
public sealed partial class Canvas : Component, IWorldPanel
{
    public const float Width = 1920;
    public const float Height = 1080;

    private static readonly List<Canvas> Shown = [];
    private static bool unsorted;

    private int order;
    private bool inWorld;
    private Rect rect = null!;

    static Canvas()
    {
        Loop.Add(Phase.Settle, SettleAll);
        Renderer.Overlay += DrawAll;
        Pointers.Start();
        Focus.Start();
    }

    /// <summary>Stands in the world, where the cameras see it, and not on the screen.</summary>
    public bool InWorld
    {
        get => inWorld;
        set
        {
            if (inWorld == value) return;
            inWorld = value;
            ListInWorld(Running && value);
        }
    }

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
    public bool TakesFocus
    {
        get;
        set
        {
            if (field && !value) Focus.Leave(this);
            field = value;
        }
    } = true;

    /// <summary>Pixels that a unit covers. For a canvas in the world only about so many, in steps: its texts are made for that size.</summary>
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
        ListInWorld(inWorld);
    }

    protected override void OnDisabled()
    {
        Shown.Remove(this);
        ListInWorld(false);
    }

    int IWorldPanel.Layer => Object.Layer;
    Vector3 IWorldPanel.Center => Transform.Position;
    void IWorldPanel.Draw(in WorldPass pass) => CanvasPainter.Draw(this, Transform.World * pass.ViewProjection, pass.InScene);

    /// <summary>
    /// Where a pixel of the window, counted from the bottom left, lies on this canvas. A canvas on the screen counts in the same pixels; one in the
    /// world counts in its units, and gives null when the camera doesn't see its plane there.
    /// </summary>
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

    /// <summary>The pixel of the window at which a point is seen that <see cref="FromScreen"/> gave.</summary>
    internal Vector2 ToScreen(Vector2 point)
    {
        if (!InWorld || Camera.Main is not { } camera) return point;
        var seen = camera.ToScreen(Transform.PointToWorld(new Vector3(point, 0)));
        return new Vector2(seen.X, seen.Y);
    }

    /// <summary>Objects or widgets came, went, hid or changed order at a rectangle or below it: its canvas reads the drawing order anew.</summary>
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
        var toScreen = Matrix4x4.CreateScale(2f / Screen.Width, 2f / Screen.Height, 0) * Matrix4x4.CreateTranslation(-1, -1, 0);
        for (var i = 0; i < all.Count; i++)
            if (!all[i].InWorld) CanvasPainter.Draw(all[i], toScreen, inScene: 0);
    }

    private void ListInWorld(bool listed)
    {
        Renderer.WorldPanels.Remove(this);
        if (listed) Renderer.WorldPanels.Add(this);
    }

    // Letters are made for the size in which the camera sees them, in steps, so that moving past seldom makes new ones.
    private float ScaleInWorld()
    {
        if (Camera.Main is not { } camera) return 1;
        var distance = Math.Max(camera.Near, Vector3.Dot(Transform.Position - camera.Transform.Position, camera.Transform.Forward));
        var height = camera.Orthographic ? camera.HalfHeight * 2 : 2 * distance * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        var pixels = Screen.Height / height * Transform.Scale.Y;
        return Math.Clamp(MathF.Pow(2, MathF.Ceiling(MathF.Log2(pixels) * 2) / 2), 0.25f, 4);
    }

    // The transform of a canvas on the screen counts in pixels, so that everything below knows its pixels too.
    private void Fit()
    {
        if (InWorld)
        {
            Scale = ScaleInWorld();
            return;
        }
        var scale = MathF.Min(Screen.Width / Width, Screen.Height / Height);
        var size = new Vector2(MathF.Round(Screen.Width / scale, 2), MathF.Round(Screen.Height / scale, 2));
        if (scale == Scale && rect.Size == size) return;
        Scale = scale;
        rect.Size = size;
        rect.Position = new Vector2(Screen.Width, Screen.Height) / 2;
        Transform.LocalScale = new Vector3(scale, scale, 1);
    }
}
