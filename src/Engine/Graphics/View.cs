namespace Orvo.Engine.Graphics;

/// <summary>Six planes around what can be seen; points inside lie in front of all of them.</summary>
internal struct Frustum
{
    private Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        left = Unit(w + x);
        right = Unit(w - x);
        bottom = Unit(w + y);
        top = Unit(w - y);
        near = Unit(w + z);
        far = Unit(w - z);

        static Vector4 Unit(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();
    }

    /// <summary>Light falls in from beyond the near plane: casters there count too.</summary>
    public void OpenNear() => near = new Vector4(0, 0, 0, 1);

    public readonly bool Sees(in Bounds box)
    {
        var center = new Vector4(box.Center, 1);
        var extents = box.Extents;
        return Reaches(left) && Reaches(right) && Reaches(bottom) && Reaches(top) && Reaches(near) && Reaches(far);

        bool Reaches(in Vector4 plane) =>
            Vector4.Dot(plane, center) > -(MathF.Abs(plane.X) * extents.X + MathF.Abs(plane.Y) * extents.Y + MathF.Abs(plane.Z) * extents.Z);
    }
}

/// <summary>A camera as it stands in this frame.</summary>
internal struct View
{
    public Camera Camera;
    public Matrix4x4 ViewProjection;
    public Frustum Frustum;
    public Vector3 Eye;
    public Vector3 Forward;
    public int Mask;
    public bool IsHdr;
    public bool IsFlipped;

    /// <summary>Where it draws, and how large that is.</summary>
    public uint Target;
    public int Width;
    public int Height;

    /// <summary>Factor of distances when a narrow lens brings things near.</summary>
    public float Zoom;

    /// <param name="flipped">Pictures hold their top row first, the window its bottom row.</param>
    public View(Camera camera, bool flipped)
    {
        Camera = camera;
        IsFlipped = flipped;
        var projection = camera.Projection;
        Frustum = new Frustum(camera.View * projection);
        if (flipped) projection *= Matrix4x4.CreateScale(1, -1, 1);
        ViewProjection = camera.View * projection;
        Eye = camera.Transform.Position;
        Forward = camera.Transform.Forward;
        Mask = camera.Mask;
        Zoom = camera.Orthographic ? 0.01f : MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) / MathF.Tan(30 * Maths.ToRadians);
    }
}
