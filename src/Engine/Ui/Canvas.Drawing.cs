using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

// What is drawn is kept from frame to frame: a list of graphics in their order, and the corners that each one drew. A frame
// compares version numbers and draws anew only what changed.
public sealed partial class Canvas
{
    /// <summary>A graphic, and what is known of it from when it was last drawn.</summary>
    internal struct Item
    {
        public Graphic Graphic;
        public Rect Rect;

        /// <summary>The index of the nearest group or control that shades it; 0 for none.</summary>
        public int Scope;
        /// <summary>The index of the nearest mask that cuts it; 0 for none.</summary>
        public int Clip;

        /// <summary>The versions that were drawn. Where one has changed since, the graphic may have to be drawn anew.</summary>
        public int PoseVersion, SizeVersion, LookVersion, ShadeVersion;
        public Matrix4x4 Place;
        public Shade Shade;

        /// <summary>Where its corners begin among <see cref="Vertices"/>.</summary>
        public int Start;
        /// <summary>For how many corners there is room.</summary>
        public int Room;
        /// <summary>How many it has.</summary>
        public int Corners;

        /// <summary>Where its new corners begin in the brush; -1 if it was not drawn in this frame.</summary>
        public int InBrush;
        /// <summary>The corners of an upright box round its rectangle: in pixels on the screen, in units of the canvas in the world.</summary>
        public Vector2 Min, Max;
        /// <summary>Whether any of it lay inside its clip when it was last drawn.</summary>
        public bool Seen;
    }

    /// <summary>A group or a control, with the shade that it gives to everything on its object and below.</summary>
    private struct Scope
    {
        public IShades Source;
        public int Above;
        public Shade Shade;
        public int Version;
    }

    /// <summary>The part of the canvas that a mask leaves in sight. The first one has no mask and hides nothing.</summary>
    internal struct Clip
    {
        public Mask? Mask;
        public int Above;
        public int PoseVersion, SizeVersion;
        public float Radius;

        /// <summary>The nearest clip above that has round corners, or 0.</summary>
        public int Rounded;
        public Vector2 Min;
        public Vector2 Max;
    }

    internal record struct Batch(Texture Texture, int Clip, int First, int Quads);

    private static readonly Brush Brush = new();

    private Item[] items = [];
    private Item[] previous = [];
    private int itemCount;
    private Scope[] scopes = [];
    private int scopeCount;
    private Clip[] clips = [];
    private int clipCount;
    /// <summary>The list into which the corners are copied when they have to be laid out anew. Then it changes places with <see cref="Vertices"/>.</summary>
    private Vertex[] spare = [];
    private bool treeStale = true;
    private bool mustLayAnew;
    /// <summary><see cref="Glyphs.Generation"/> and <see cref="Scale"/> when all was last drawn.</summary>
    private int generation;
    private float drawnScale;

    /// <summary>Makes the corners even when no window would show them; for measurements.</summary>
    internal static bool DrawsWithoutWindow { get; set; }

    /// <summary>How long a unit of the layout is where corners are measured: in pixels on the screen, units in the world.</summary>
    internal float Unit => InWorld ? 1 : Scale;

    internal Vertex[] Vertices { get; private set; } = [];
    internal int VertexCount { get; private set; }
    internal List<Batch> Batches { get; } = [];

    /// <summary>Ranges of corners that changed since they were last uploaded.</summary>
    internal List<(int First, int End)> Fresh { get; } = [];

    internal ReadOnlySpan<Item> Items => items.AsSpan(0, itemCount);
    internal ReadOnlySpan<Clip> Clips => clips.AsSpan(0, clipCount);

    /// <summary>Adds the controls of this canvas that aren't faded out, from the lowest to the topmost.</summary>
    internal void CollectControls(List<Control> found)
    {
        for (var i = 1; i < scopeCount; i++)
            if (scopes[i].Source is Control { Running: true } control && scopes[i].Shade.Alpha > 0.05f) found.Add(control);
    }

    private void Refresh()
    {
        var isTreeNew = treeStale;
        if (isTreeNew) ReadTree();
        RefreshScopes();
        var clipsMoved = RefreshClips() || isTreeNew;
        var redrawsAll = generation != Glyphs.Generation || drawnScale != Scale;
        (generation, drawnScale) = (Glyphs.Generation, Scale);
        var draws = Renderer.IsOn || DrawsWithoutWindow;

        Brush.Count = 0;
        var changed = false;
        var fits = true;
        for (var i = 0; i < itemCount; i++)
        {
            ref var item = ref items[i];
            var graphic = item.Graphic;
            item.InBrush = -1;
            var pose = item.Rect.Transform.Version;
            var moved = item.PoseVersion != pose || item.SizeVersion != item.Rect.SizeVersion;
            var lookChanged = item.LookVersion != graphic.Version;
            ref readonly var scope = ref scopes[item.Scope];
            if (item.ShadeVersion != scope.Version)
            {
                item.ShadeVersion = scope.Version;
                lookChanged |= item.Shade != scope.Shade;
                item.Shade = scope.Shade;
            }
            if (!moved && !lookChanged && !redrawsAll && !clipsMoved) continue;
            var matrix = PlaceOf(item.Rect.Transform);
            // A canvas that moves through the world takes its parts along as they are.
            if (InWorld && item.PoseVersion != pose && item.SizeVersion == item.Rect.SizeVersion && item.Place == matrix)
            {
                (item.PoseVersion, moved) = (pose, false);
                if (!lookChanged && !redrawsAll && !clipsMoved) continue;
            }
            item.Place = matrix;
            if (moved || redrawsAll) Measure(ref item, matrix);
            ref var clip = ref clips[item.Clip];
            var overhang = graphic.Overhang * Unit;
            var seen = item.Max.X + overhang > clip.Min.X && item.Min.X - overhang < clip.Max.X
                && item.Max.Y + overhang > clip.Min.Y && item.Min.Y - overhang < clip.Max.Y;
            if (!seen && !item.Seen && item.Corners == 0)
            {
                // Out of sight before and after: it is drawn once it comes into view.
                (item.PoseVersion, item.SizeVersion) = (pose, item.Rect.SizeVersion);
                continue;
            }
            if (!moved && !lookChanged && !redrawsAll && seen == item.Seen) continue;
            (item.PoseVersion, item.SizeVersion, item.LookVersion) = (pose, item.Rect.SizeVersion, graphic.Version);
            item.Seen = seen;
            if (!draws) continue;

            item.InBrush = Brush.Count;
            graphic.RunCount = 0;
            if (seen && item.Shade.Alpha > 0.002f)
            {
                Brush.Begin(graphic, matrix, item.Shade, Scale, InWorld);
                Draw(graphic);
            }
            item.Corners = Brush.Count - item.InBrush;
            fits &= item.Corners <= item.Room;
            changed = true;
        }
        if (!changed && !mustLayAnew) return;
        if (fits && !mustLayAnew) PutInPlace();
        else LayAnew();
        mustLayAnew = false;
        MakeBatches();
    }

    // A graphic that cannot be drawn is switched off, so that the rest of the screen stays.
    private static void Draw(Graphic graphic)
    {
        try
        {
            graphic.Draw(Brush);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, graphic);
            graphic.Enabled = false;
        }
    }

    // In the world, places are measured on the canvas: far from the world's middle, or on a fast car, world coordinates would be too coarse.
    private Matrix4x4 PlaceOf(Transform part)
    {
        // Read in any case: a part that has moved tells of its next move only after its place in the world was read.
        var world = part.World;
        if (!InWorld) return world;
        var place = Matrix4x4.Identity;
        for (var at = part; at is not null && at != Transform; at = at.Parent) place *= Maths.Pose(at.LocalPosition, at.LocalRotation, at.LocalScale);
        return place;
    }

    private static void Measure(ref Item item, in Matrix4x4 matrix)
    {
        var (left, low, width, height) = item.Rect.Local;
        var origin = new Vector2(matrix.M41, matrix.M42) + new Vector2(matrix.M11, matrix.M12) * left + new Vector2(matrix.M21, matrix.M22) * low;
        var right = new Vector2(matrix.M11, matrix.M12) * width;
        var up = new Vector2(matrix.M21, matrix.M22) * height;
        item.Min = origin + Vector2.Min(right, Vector2.Zero) + Vector2.Min(up, Vector2.Zero);
        item.Max = origin + Vector2.Max(right, Vector2.Zero) + Vector2.Max(up, Vector2.Zero);
    }

    private void PutInPlace()
    {
        for (var i = 0; i < itemCount; i++)
        {
            ref var item = ref items[i];
            if (item.InBrush < 0) continue;
            Brush.Vertices.AsSpan(item.InBrush, item.Corners).CopyTo(Vertices.AsSpan(item.Start));
            Vertices.AsSpan(item.Start + item.Corners, item.Room - item.Corners).Clear();
            if (item.Room == 0) continue;
            MarkFresh(item.Start, item.Start + item.Room);
        }
    }

    // Ranges that nearly touch are joined. When the painter has not uploaded them for long, they become a single one.
    private void MarkFresh(int first, int end)
    {
        const int Near = 256;
        const int Most = 500;
        if (Fresh.Count > 0 && first >= Fresh[^1].First && first - Fresh[^1].End < Near)
        {
            Fresh[^1] = (Fresh[^1].First, Math.Max(end, Fresh[^1].End));
            return;
        }
        if (Fresh.Count == Most)
        {
            Fresh.Clear();
            (first, end) = (0, VertexCount);
        }
        Fresh.Add((first, end));
    }

    // Graphics have come or gone, or one has outgrown its room: all corners are copied into a new list, with a little room for longer texts.
    private void LayAnew()
    {
        var total = 0;
        for (var i = 0; i < itemCount; i++) total += RoomFor(items[i].Corners);
        if (spare.Length < total) spare = new Vertex[Math.Max(1024, total * 5 / 4)];
        var at = 0;
        for (var i = 0; i < itemCount; i++)
        {
            ref var item = ref items[i];
            var room = RoomFor(item.Corners);
            var from = item.InBrush >= 0 ? Brush.Vertices.AsSpan(item.InBrush, item.Corners) : Vertices.AsSpan(item.Start, item.Corners);
            from.CopyTo(spare.AsSpan(at));
            spare.AsSpan(at + item.Corners, room - item.Corners).Clear();
            (item.Start, item.Room) = (at, room);
            at += room;
        }
        (Vertices, spare) = (spare, Vertices);
        VertexCount = at;
        Fresh.Clear();
        Fresh.Add((0, at));
    }

    private static int RoomFor(int corners) => corners <= 4 ? corners : (corners + 15) & ~15;

    private void MakeBatches()
    {
        Batches.Clear();
        for (var i = 0; i < itemCount; i++)
        {
            ref var item = ref items[i];
            if (item.Corners == 0) continue;
            var first = item.Start / 4;
            var graphic = item.Graphic;
            for (var r = 0; r < graphic.RunCount; r++)
            {
                var run = graphic.Runs[r];
                // Corners that are only room for more draw nothing. With them the last run reaches up to the next graphic, and both can share a batch.
                var quads = r == graphic.RunCount - 1 ? (item.Start + item.Room) / 4 - first : run.Quads;
                if (Batches.Count > 0 && Batches[^1] is var last && last.Texture == run.Texture && last.Clip == item.Clip && last.First + last.Quads == first)
                    Batches[^1] = last with { Quads = last.Quads + quads };
                else
                    Batches.Add(new Batch(run.Texture, item.Clip, first, quads));
                first += quads;
            }
        }
    }

    private void RefreshScopes()
    {
        scopes[0].Shade = Shade.Plain;
        for (var i = 1; i < scopeCount; i++)
        {
            ref var scope = ref scopes[i];
            var now = scope.Source.Apply(scopes[scope.Above].Shade);
            if (now == scope.Shade) continue;
            scope.Shade = now;
            scope.Version++;
        }
    }

    private bool RefreshClips()
    {
        var size = InWorld ? new Vector2(1e6f) : new Vector2(Screen.Width, Screen.Height);
        var moved = clips[0].Max != size;
        clips[0].Min = InWorld ? -size : Vector2.Zero;
        clips[0].Max = size;
        for (var i = 1; i < clipCount; i++)
        {
            ref var clip = ref clips[i];
            var rect = clip.Mask!.Object.Get<Rect>()!;
            var radius = clip.Mask.Radius * Unit;
            if (clip.PoseVersion == rect.Transform.Version && clip.SizeVersion == rect.SizeVersion && clip.Radius == radius && !moved) continue;
            var before = (clip.Min, clip.Max, clip.Radius);
            (clip.PoseVersion, clip.SizeVersion, clip.Radius) = (rect.Transform.Version, rect.SizeVersion, radius);
            var probe = new Item { Rect = rect };
            Measure(ref probe, PlaceOf(rect.Transform));
            ref var above = ref clips[clip.Above];
            clip.Rounded = above.Radius > 0 ? clip.Above : above.Rounded;
            clip.Min = Vector2.Max(probe.Min, above.Min);
            clip.Max = Vector2.Max(clip.Min, Vector2.Min(probe.Max, above.Max));
            moved |= before != (clip.Min, clip.Max, clip.Radius);
        }
        return moved;
    }

    private void ReadTree()
    {
        treeStale = false;
        (items, previous) = (previous, items);
        var previousCount = itemCount;
        itemCount = 0;
        scopeCount = clipCount = 1;
        if (scopes.Length == 0) scopes = new Scope[16];
        if (clips.Length == 0) clips = new Clip[4];
        Read(Transform, 0, 0, previousCount);
        Array.Clear(previous, 0, previousCount);
        mustLayAnew = true;
    }

    private void Read(Transform at, int scope, int clip, int previousCount)
    {
        var components = at.Object.Components;
        Mask? mask = null;
        var draws = false;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.Running) continue;
            if (component is Rect own) own.Canvas = this;
            else if (component is Graphic) draws = true;
            else if (component is Mask found) mask = found;
            else if (component is Canvas other && other != this) return;
            if (component is Group group) scope = Add(group, scope);
        }
        // A group on the same object counts for its control too.
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Control { Running: true } control) scope = Add(control, scope);
        for (var i = 0; draws && i < components.Count; i++)
            if (components[i] is Graphic { Running: true } graphic) Add(graphic, scope, clip, previousCount);
        if (mask is not null) clip = Add(mask, clip);
        for (var i = 0; i < at.ChildCount; i++)
            if (at.Child(i) is { Object.ActiveInTree: true } child) Read(child, scope, clip, previousCount);
    }

    private int Add(IShades shades, int above)
    {
        if (scopeCount == scopes.Length) Array.Resize(ref scopes, scopeCount * 2);
        scopes[scopeCount] = new Scope { Source = shades, Above = above };
        return scopeCount++;
    }

    private int Add(Mask mask, int above)
    {
        if (clipCount == clips.Length) Array.Resize(ref clips, clipCount * 2);
        clips[clipCount] = new Clip { Mask = mask, Above = above, PoseVersion = -1 };
        return clipCount++;
    }

    private void Add(Graphic graphic, int scope, int clip, int previousCount)
    {
        if (itemCount == items.Length) Array.Resize(ref items, Math.Max(64, itemCount * 2));
        // What was drawn for a graphic stays valid when only others came or went.
        var slot = graphic.Slot;
        var item = slot < previousCount && previous[slot].Graphic == graphic
            ? previous[slot]
            : new Item { Graphic = graphic, Rect = graphic.Rect, PoseVersion = -1, LookVersion = -1 };
        item.Scope = scope;
        item.Clip = clip;
        item.ShadeVersion = -1;
        graphic.Slot = itemCount;
        items[itemCount++] = item;
    }
}
