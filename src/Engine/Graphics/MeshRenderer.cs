namespace Orvo.Engine.Graphics;

/// <summary>Whether a thing throws a shadow. With Only, the thing itself is not seen.</summary>
public enum Shadows { Off, On, Only }

/// <summary>From this distance on a thing is drawn with a simpler mesh, or not at all when there is none.</summary>
public readonly record struct DetailLevel(float From, Mesh? Mesh)
{
    /// <summary>The distance that counts at the lowest detail.</summary>
    public float LowFrom { get; init; } = From;

    /// <summary>The distance that counts from High on.</summary>
    public float HighFrom { get; init; } = From;

    internal bool Begins(float distance) => distance >= Quality.Detail switch { 0 => LowFrom, 1 => From, _ => HighFrom };
}

/// <summary>Draws a mesh at its object's place.</summary>
public partial class MeshRenderer : Component
{
    internal static readonly List<MeshRenderer> Shown = [];
    /// <summary>Its place in the list of shown ones; -1 while it is hidden.</summary>
    private int shownIndex = -1;
    private Material[]? ownMaterials;
    private Bounds? localBounds;
    private Bounds worldBounds;
    private (Mesh? Mesh, int Version, int Pose, Material[]? Materials) measured;
    /// <summary>The last frame in which it was found in another place, or with another mesh or other materials.</summary>
    private long changedAt;

    public Mesh? Mesh { get; set; }

    /// <summary>One material for each list of triangles; the last one serves the rest.</summary>
    public Material[] Materials { get; set; } = [];

    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value is null ? [] : [value];
    }

    /// <summary>Multiplies the material's colour for this one thing; equal things of many colours still draw in one go.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>The share of its pixels that cameras draw, well scattered, so that anything can fade; at 0 only its shadow is left.</summary>
    public float Presence { get; set; } = 1;

    /// <summary>Whether parts of it fade in a camera's <see cref="Camera.Gaps"/>.</summary>
    public bool GivesWay { get; set; }

    public Shadows Shadows { get; set; } = Shadows.On;
    public bool ReceivesShadows { get; set; } = true;

    /// <summary>Whether a <see cref="Projector"/> falls on it.</summary>
    public bool ReceivesProjections { get; set; } = true;

    /// <summary>Whether any camera had it in view when the last picture was drawn.</summary>
    public bool IsSeen => SeenIn >= Clock.Frame - 1;
    internal long SeenIn { get; set; } = -2;

    /// <summary>Simpler meshes by distance, nearest first.</summary>
    public DetailLevel[] Levels { get; set; } = [];

    /// <summary>The box that counts when the camera asks whether the thing is in view; the mesh's own unless it is set.</summary>
    public Bounds? LocalBounds
    {
        get => localBounds;
        set
        {
            localBounds = value;
            measured = default;
        }
    }

    /// <summary>The box around the thing in the world.</summary>
    public Bounds WorldBounds
    {
        get
        {
            if (Mesh is null) return new Bounds(Transform.Position, Transform.Position);
            var now = (Mesh, Mesh.Version, Transform.Version, Materials);
            if (measured == now) return worldBounds;
            (measured, changedAt, KeptIn) = (now, Clock.Frame, default);
            var box = (localBounds ?? Mesh.Bounds).Transformed(Matrix);
            Radius = box.Extents.Length();
            return worldBounds = box;
        }
    }

    /// <summary>Answers the first material. All of them are copies from now on, so that changes to them touch this thing alone.</summary>
    public Material OwnMaterial()
    {
        if (ownMaterials != Materials)
        {
            Materials = [.. Materials.Select(material => material.Copy())];
            ownMaterials = Materials;
        }
        return Materials[0];
    }

    /// <summary>Moves a see-through thing behind others (positive) or before them, in metres.</summary>
    public float SortOffset { get; set; }

    /// <summary>Half the diagonal of <see cref="WorldBounds"/>, as of when those were last asked for.</summary>
    internal float Radius { get; private set; }

    /// <summary>The squares of the sun's shadow map that hold the thing just as it stands; forgotten when it changes.</summary>
    internal ShadowMarks KeptIn;

    /// <summary>Whether it has looked the same for a while.</summary>
    internal virtual bool Rests => Clock.Frame - changedAt > 10;

    /// <summary>From the mesh's space to the world's.</summary>
    internal virtual Matrix4x4 Matrix => Transform.World;

    /// <summary>A mesh that throws the shadow in place of the one that is seen.</summary>
    public Mesh? Caster { get; set; }

    /// <summary>The size of what throws the shadow, where only a part of the thing does: from afar small shadows are left out.</summary>
    public float? CasterRadius { get; set; }

    /// <summary>The mesh for shadows: the one made for them, or the first simpler one, since nobody counts a shadow's corners.</summary>
    internal Mesh ShadowMesh => Caster ?? (Levels.Length > 0 ? SimpleMesh : null) ?? Mesh!;

    private protected virtual Mesh? SimpleMesh => Levels[0].Mesh;

    internal virtual Mesh? MeshAt(float distance)
    {
        var mesh = Mesh;
        foreach (var level in Levels)
            if (level.Begins(distance)) mesh = level.Mesh;
        return mesh;
    }

    /// <summary>Called before a camera draws the thing, for shapes that turn towards it.</summary>
    internal virtual void Face(in View view) { }

    protected override void OnEnabled()
    {
        shownIndex = Shown.Count;
        Shown.Add(this);
    }

    protected override void OnDisabled()
    {
        if (shownIndex < 0) return;
        var last = Shown[^1];
        Shown[shownIndex] = last;
        last.shownIndex = shownIndex;
        Shown.RemoveAt(Shown.Count - 1);
        shownIndex = -1;
    }
}
