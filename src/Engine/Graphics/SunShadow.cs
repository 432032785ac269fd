using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>What the sun does not reach: the scene's depth as the sun sees it, finer near the camera.</summary>
internal sealed class SunShadow
{
    private static readonly Material Plain = new("Lit");
    private readonly GpuName map = new(GpuKind.Texture);
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    private readonly GpuName block = new(GpuKind.Buffer);
    private readonly DrawList casters = new();
    private (int Width, int Height) made;

    public void Bind()
    {
        Renderer.Gl.ActiveTexture(TextureUnit.Texture0 + Units.SunShadow);
        Renderer.Gl.BindTexture(TextureTarget.Texture2D, map.Id);
    }

    public void Draw(in View view, ref FrameBlock light, BoneBuffer bones)
    {
        var gl = Renderer.Gl;
        var count = Math.Clamp(Quality.ShadowCascades, 1, 4);
        var size = Quality.ShadowSize;
        var (columns, rows) = (count > 1 ? 2 : 1, count > 2 ? 2 : 1);
        Prepare((size * columns, size * rows));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.Disable(EnableCap.ScissorTest);
        gl.Viewport(0, 0, (uint)made.Width, (uint)made.Height);
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.DepthClamp);
        gl.FrontFace(FrontFaceDirection.CW);

        var towards = new Vector3(light.SunDirection.X, light.SunDirection.Y, light.SunDirection.Z);
        var turn = Maths.LookRotation(-towards);
        var furthest = Math.Min(view.Camera.Far, Quality.ShadowDistance);

        // All cascades share the sun's axes and depth; each only picks its own square of them.
        var depth = furthest * 1.5f + 60;
        Matrix4x4.Invert(Maths.Pose(view.Eye, turn, Vector3.One), out var toSun);
        toSun *= Matrix4x4.CreateScale(1, 1, 1 / depth);
        light.ToSun = toSun * Matrix4x4.CreateScale(1, 1, 0.5f) * Matrix4x4.CreateTranslation(0, 0, 0.5f);
        var eyeUnderSun = Vector3.Transform(view.Eye, Quaternion.Inverse(turn));
        var near = view.Camera.Near;
        var reach = new Vector4(float.MaxValue);
        for (var i = 0; i < count; i++)
        {
            // Each cascade is a few times as deep as the one before it.
            var share = (i + 1f) / count;
            var far = i == count - 1 ? furthest : furthest * (0.25f * share + 0.75f * share * share * share);
            reach[i] = far;
            var (center, radius) = Around(view, near, far);
            var slice = new Frustum(view.Camera.View * view.Camera.ProjectionOf(near, far));
            slice.OpenAgainst(-towards);
            near = far * 0.95f;
            var texel = radius * 2 / size;
            if (i == 0) light.ShadowLook = new Vector4(texel * 1.5f, 0, 8 / furthest, 0);

            // Moving in whole texels of the world keeps edges from crawling.
            var middle = Vector3.Transform(center, Quaternion.Inverse(turn));
            var (x, y) = (MathF.Floor(middle.X / texel) * texel - eyeUnderSun.X, MathF.Floor(middle.Y / texel) * texel - eyeUnderSun.Y);
            var matrix = toSun * Matrix4x4.CreateTranslation(-x, -y, 0) * Matrix4x4.CreateScale(1 / radius, 1 / radius, 1);
            var frustum = new Frustum(matrix);
            frustum.OpenNear();

            Collect(frustum, slice, view.Mask, texel, bones);
            casters.Settle();
            bones.Upload();
            light.ViewProjection = matrix;
            gl.BindBuffer(BufferTargetARB.UniformBuffer, block.Id);
            gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameBlock>(in light), BufferUsageARB.StreamDraw);
            gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, block.Id);
            var (column, row) = (i % columns, i / columns);
            gl.Viewport(column * size, row * size, (uint)size, (uint)size);
            gl.Enable(EnableCap.PolygonOffsetFill);
            gl.PolygonOffset(1.8f, 4);
            gl.Enable(EnableCap.CullFace);
            gl.CullFace(TriangleFace.Back);
            casters.Draw(view, Features.Depth, 0, null);
            casters.Clear();

            // From the square (-radius to radius) to its tile of the map (0 to 1).
            var scale = new Vector2(0.5f / radius / columns, 0.5f / radius / rows);
            light.Cascades[i] = new Vector4(scale, (column + 0.5f) / columns - x * scale.X, (row + 0.5f) / rows - y * scale.Y);
        }
        gl.Disable(EnableCap.DepthClamp);
        gl.Disable(EnableCap.PolygonOffsetFill);
        light.ShadowReach = reach;
        light.ShadowMap = new Vector4(made.Width, made.Height, 0.5f / made.Width, 0.5f / made.Height);
    }

    /// <summary>A ball around a slice of the view; its size stays the same while the camera turns.</summary>
    private static (Vector3 Center, float Radius) Around(in View view, float near, float far)
    {
        var height = MathF.Tan(view.Camera.FieldOfView * Maths.ToRadians / 2);
        var spread = height * height * (1 + view.Camera.Aspect * view.Camera.Aspect);
        // The ball touches the corners of both ends, unless the far end alone is wider than that.
        var middle = Math.Min(far, (near + far) / 2 * (1 + spread));
        var radius = MathF.Sqrt((far - middle) * (far - middle) + far * far * spread);
        return (view.Eye + view.Forward * middle, MathF.Ceiling(radius * 4) / 4);
    }

    private void Collect(in Frustum frustum, in Frustum slice, int mask, float texel, BoneBuffer bones)
    {
        foreach (var renderer in MeshRenderer.Shown)
        {
            if (renderer.Shadows == Shadows.Off || renderer.Mesh is not { } mesh || renderer.Materials.Length == 0) continue;
            if (!Layers.Has(mask, renderer.Object.Layer)) continue;
            var box = renderer.WorldBounds;
            if (renderer.Radius < texel * 6 || !slice.Sees(box) || !frustum.Sees(box)) continue;
            if (renderer.Levels.Length > 0 && renderer.ShadowMesh is { } simple) mesh = simple;
            var firstBone = renderer is SkinnedRenderer skinned && skinned.Pose(out var pose) ? bones.Add(pose) : -1;
            var item = new DrawList.Item { Renderer = renderer, Mesh = mesh, FirstBone = firstBone, Material = Plain, Part = -1 };
            var plain = true;
            foreach (var material in renderer.Materials) plain = plain && IsPlain(material.Kind);
            if (plain)
            {
                casters.Add(item, (ulong)mesh.Number);
                continue;
            }
            for (var part = 0; part < mesh.Triangles.Length; part++)
            {
                var material = renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)];
                var shader = material.Kind;
                if (shader.Blend != Blend.None) continue;
                item.Part = part;
                item.Material = IsPlain(shader) ? Plain : material;
                casters.Add(item, 1ul << 63 | (ulong)(item.Material.Number & 0xffff) << 40 | (ulong)(uint)mesh.Number << 8 | (uint)(part & 0xff));
            }
        }

        static bool IsPlain(Shader shader) => shader is { Blend: Blend.None, IsCutout: false, Sways: false };
    }

    private unsafe void Prepare((int Width, int Height) wanted)
    {
        if (made == wanted) return;
        made = wanted;
        var gl = Renderer.Gl;
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindTexture(TextureTarget.Texture2D, map.Id);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent16, (uint)made.Width, (uint)made.Height, 0, PixelFormat.DepthComponent, PixelType.UnsignedShort, null);
        Renderer.SetSampling(TextureTarget.Texture2D, false, false);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, map.Id, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }
}
