using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>The moved bones of everything that one camera draws.</summary>
internal sealed class BoneBuffer
{
    /// <summary>
    /// The steps in which the buffer grows, in bytes. Software drivers build every program that reads it anew when certain bits of its size change;
    /// with these steps, and <see cref="First"/>, those bits stay the same.
    /// </summary>
    private const int Growth = 0x10000;
    /// <summary>The buffer's smallest size, in bytes.</summary>
    private const int First = 0xC000;

    private readonly GpuName buffer = new(GpuKind.Buffer);
    private readonly GpuName texture = new(GpuKind.Texture);
    private Vector4[] rows = new Vector4[3 * 256];
    private int used;

    /// <summary>Grows whenever the buffer begins anew and forgets what it held.</summary>
    public int Round { get; private set; }

    public void Begin()
    {
        used = 0;
        Round++;
    }

    /// <summary>Keeps a pose and answers where it starts.</summary>
    public int Add(ReadOnlySpan<Matrix4x4> pose)
    {
        var start = used;
        if (used + pose.Length * 3 > rows.Length) Array.Resize(ref rows, (used + pose.Length * 3) * 2);
        foreach (ref readonly var m in pose)
        {
            rows[used++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            rows[used++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            rows[used++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
        return start;
    }

    public unsafe void Upload()
    {
        if (used == 0) return;
        var gl = Renderer.Gl;
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer.Id);
        var size = used * Unsafe.SizeOf<Vector4>();
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(First + (Math.Max(0, size - First) + Growth - 1) / Growth * Growth), null, BufferUsageARB.StreamDraw);
        GpuData.Put<Vector4>(BufferTargetARB.TextureBuffer, 0, rows.AsSpan(0, used));
        gl.ActiveTexture(TextureUnit.Texture0 + Units.Bones);
        gl.BindTexture(TextureTarget.TextureBuffer, texture.Id);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, buffer.Id);
    }
}
