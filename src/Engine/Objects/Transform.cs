namespace Orvo.Engine;

/// <summary>Place, turn and size of a scene object, and its position in the tree.</summary>
public sealed class Transform
{
    private readonly List<Transform> children = [];
    private Transform? parent;
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 world = Matrix4x4.Identity;
    private Quaternion worldRotation = Quaternion.Identity;
    private bool stale;
    private bool isRotationStale;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    /// <summary>Grows whenever the world pose may have changed; caches compare it.</summary>
    public int Version { get; private set; }

    public Transform? Parent
    {
        get => parent;
        set => SetParent(value);
    }

    /// <summary>Whether it hangs below another at any depth, or is that one.</summary>
    public bool IsBelow(Transform above)
    {
        for (var at = this; at is not null; at = at.parent)
            if (at == above) return true;
        return false;
    }

    public int ChildCount => children.Count;

    public Transform Child(int index) => children[index];

    /// <summary>The children in drawing and layout order, hidden ones included.</summary>
    public IReadOnlyList<Transform> Children => children;

    public Transform Root
    {
        get
        {
            var top = this;
            while (top.parent is { } next) top = next;
            return top;
        }
    }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value) return;
            localPosition = value;
            Touch();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value) return;
            localRotation = value;
            Touch();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            Touch();
        }
    }

    /// <summary>Local turn in degrees, applied in the order z, x, y.</summary>
    public Vector3 LocalAngles
    {
        get => Maths.ToAngles(localRotation);
        set => LocalRotation = Maths.FromAngles(value);
    }

    public Vector3 Position
    {
        get => World.Translation;
        set => LocalPosition = parent is null ? value : Vector3.Transform(value, parent.WorldInverse);
    }

    public Quaternion Rotation
    {
        get
        {
            if (parent is null) return localRotation;
            Refresh();
            if (isRotationStale)
            {
                worldRotation = Quaternion.Normalize(parent.Rotation * localRotation);
                isRotationStale = false;
            }
            return worldRotation;
        }
        set => LocalRotation = parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value);
    }

    public Vector3 Angles
    {
        get => Maths.ToAngles(Rotation);
        set => Rotation = Maths.FromAngles(value);
    }

    /// <summary>The size in the world; exact as long as no turned parent is stretched unevenly.</summary>
    public Vector3 Scale
    {
        get
        {
            var m = World;
            return new Vector3(
                new Vector3(m.M11, m.M12, m.M13).Length(),
                new Vector3(m.M21, m.M22, m.M23).Length(),
                new Vector3(m.M31, m.M32, m.M33).Length());
        }
    }

    /// <summary>From this object's space to the world's: scale, turn, move.</summary>
    public Matrix4x4 World
    {
        get
        {
            Refresh();
            return world;
        }
    }

    public Matrix4x4 WorldInverse => Matrix4x4.Invert(World, out var inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Maths.LookRotation(value);
    }

    public Vector3 PointToWorld(Vector3 local) => Vector3.Transform(local, World);
    public Vector3 PointToLocal(Vector3 point) => Vector3.Transform(point, WorldInverse);

    /// <summary>Turns a direction into the world, leaving its length alone.</summary>
    public Vector3 DirectionToWorld(Vector3 local) => Vector3.Transform(local, Rotation);
    public Vector3 DirectionToLocal(Vector3 direction) => Vector3.Transform(direction, Quaternion.Inverse(Rotation));

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        if (parent is null)
        {
            if (localPosition == position && localRotation == rotation) return;
            localPosition = position;
            localRotation = rotation;
            Touch();
            return;
        }
        Position = position;
        Rotation = rotation;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        localPosition = position;
        localRotation = rotation;
        Touch();
    }

    public void LookAt(Vector3 target, Vector3? up = null)
    {
        var direction = target - Position;
        if (direction.LengthSquared() > 1e-12f) Rotation = Maths.LookRotation(direction, up ?? Vector3.UnitY);
    }

    /// <summary>Hangs this object below another one, by default without moving it in the world.</summary>
    public void SetParent(Transform? value, bool keepWorld = true)
    {
        if (parent == value) return;
        if (value is not null && value.IsBelow(this)) throw new InvalidOperationException($"{Object.Name} cannot hang below itself.");

        var (position, rotation, scale) = keepWorld ? (Position, Rotation, Scale) : default;
        var before = parent;
        parent?.children.Remove(this);
        parent = value;
        value?.children.Add(this);
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            var above = value?.Scale ?? Vector3.One;
            LocalScale = new Vector3(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
        }
        // So that the children are told even if this one was stale already.
        stale = false;
        Touch();
        Object.ParentChanged(keepWorld);
        before?.Object.ChildrenReordered();

        static float Divide(float a, float b) => b == 0 ? a : a / b;
    }

    /// <summary>Place among the children of the parent; later ones are drawn over earlier ones.</summary>
    public int SiblingIndex
    {
        get => parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (parent is null) return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.Object.ChildrenReordered();
        }
    }

    public void ToFirst() => SiblingIndex = 0;
    public void ToLast() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Takes apart the tree below an object that has ended. Otherwise code that still holds one of its parts, if only for a late call, would keep the
    /// whole scene in memory.
    /// </summary>
    internal void Detach()
    {
        parent?.children.Remove(this);
        TakeApart();
    }

    private void TakeApart()
    {
        // Its pose in the world is worked out now, since others may still ask for it. Without a parent its rotation is read from the local one.
        Refresh();
        foreach (var child in children) child.TakeApart();
        children.Clear();
        (localRotation, parent) = (Rotation, null);
    }

    private void Touch()
    {
        Version++;
        if (stale) return;
        stale = true;
        for (var i = 0; i < children.Count; i++) children[i].Touch();
    }

    private void Refresh()
    {
        if (!stale) return;
        var local = Matrix4x4.CreateFromQuaternion(localRotation);
        if (localScale != Vector3.One)
        {
            local.X *= localScale.X;
            local.Y *= localScale.Y;
            local.Z *= localScale.Z;
        }
        local.Translation = localPosition;
        if (parent is null)
        {
            world = local;
        }
        else
        {
            parent.Refresh();
            world = local * parent.world;
        }
        isRotationStale = true;
        stale = false;
    }
}
