using System.Runtime.Intrinsics;

namespace Orvo.Engine.Graphics;

/// <summary>Six planes around what can be seen; points inside lie in front of all of them. All are tested in one go.</summary>
internal struct Frustum
{
    private const int Near = 4;
    private Vector256<float> x, y, z, offset;

    public Frustum(in Matrix4x4 m)
    {
        var along = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var up = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var ahead = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        // Everything lies in front of the last two: they only fill up the vector.
        ReadOnlySpan<Vector4> planes = [w + along, w - along, w + up, w - up, w + ahead, w - ahead, Vector4.UnitW, Vector4.UnitW];
        for (var i = 0; i < planes.Length; i++)
        {
            x = x.WithElement(i, planes[i].X);
            y = y.WithElement(i, planes[i].Y);
            z = z.WithElement(i, planes[i].Z);
            offset = offset.WithElement(i, planes[i].W);
        }
    }

    /// <summary>Light falls in from beyond the near plane: casters there count too.</summary>
    public void OpenNear() => Open(Near);

    /// <summary>Takes in whatever throws its shadow inside, when light falls in this direction.</summary>
    public void OpenAgainst(Vector3 light)
    {
        for (var i = 0; i < 6; i++)
            if (x[i] * light.X + y[i] * light.Y + z[i] * light.Z > 0) Open(i);
    }

    public readonly bool Sees(in Bounds box)
    {
        var (center, extents) = (box.Center, box.Extents);
        var reach = x * center.X + y * center.Y + z * center.Z + offset
            + Vector256.Abs(x) * extents.X + Vector256.Abs(y) * extents.Y + Vector256.Abs(z) * extents.Z;
        return Vector256.GreaterThanAll(reach, Vector256<float>.Zero);
    }

    private void Open(int plane)
    {
        (x, y, z) = (x.WithElement(plane, 0), y.WithElement(plane, 0), z.WithElement(plane, 0));
        offset = offset.WithElement(plane, 1);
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

    /// <summary>It is day: no lamp or window shines.</summary>
    public bool IsDay;

    /// <summary>Where it draws, and how large that is.</summary>
    public uint Target;
    public int Width;
    public int Height;

    /// <summary>This camera draws first, so the target still shows an older picture.</summary>
    public bool IsFirst;

    /// <summary>It is a side of a small reflection that is taken anew all the time: its six sides share one coarse shadow map.</summary>
    public bool IsAround;

    /// <summary>Factor of distances when a narrow lens brings things near; 1 for a lens of 60 degrees.</summary>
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
        // An orthographic camera shows all things as if they were near, so it gets the finest meshes.
        Zoom = camera.Orthographic ? 0.01f : MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) / MathF.Tan(30 * Maths.ToRadians);
    }
}
