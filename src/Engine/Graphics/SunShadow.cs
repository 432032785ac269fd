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
        var near = view.Camera.Near;
        var reach = new Vector4(float.MaxValue);
        var texels = Vector4.Zero;
        for (var i = 0; i < count; i++)
        {
            // Each cascade is a few times as deep as the one before it.
            var share = (i + 1f) / count;
            var far = Math.Min(view.Camera.Far, Quality.ShadowDistance) * (0.25f * share + 0.75f * share * share * share);
            if (i == count - 1) far = Math.Min(view.Camera.Far, Quality.ShadowDistance);
            reach[i] = far;
            var (center, radius) = Around(view, near, far);
            near = far * 0.95f;
            var texel = radius * 2 / size;
            texels[i] = texel;

            // Moving in whole texels keeps edges from crawling.
            var local = Vector3.Transform(center, Quaternion.Inverse(turn));
            local.X = MathF.Floor(local.X / texel) * texel;
            local.Y = MathF.Floor(local.Y / texel) * texel;
            center = Vector3.Transform(local, turn);
            var depth = radius + 60;
            Matrix4x4.Invert(Maths.Pose(center, turn, Vector3.One), out var toSun);
            var matrix = toSun * Matrix4x4.CreateScale(1 / radius, 1 / radius, 1 / depth);
            var frustum = new Frustum(matrix);
            frustum.OpenNear();

            Collect(frustum, view.Mask, texel, bones);
            casters.Settle();
            bones.Upload();
            light.ViewProjection = matrix;
            gl.BindBuffer(BufferTargetARB.UniformBuffer, block.Id);
            gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameBlock>(in light), BufferUsageARB.StreamDraw);
            gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, block.Id);
            var (column, row) = (i % columns, i / columns);
            gl.Viewport(column * size, row * size, (uint)size, (uint)size);
            gl.Enable(EnableCap.PolygonOffsetFill);
            gl.PolygonOffset(1.5f, 2);
            gl.Disable(EnableCap.CullFace);
            casters.Draw(view, Features.Depth, 0, null);
            casters.Clear();

            // From the sun's picture (-1 to 1) to its tile in the map (0 to 1).
            light.ShadowMatrix[i] = matrix * Matrix4x4.CreateScale(0.5f / columns, 0.5f / rows, 0.5f)
                * Matrix4x4.CreateTranslation((column + 0.5f) / columns, (row + 0.5f) / rows, 0.5f);
        }
        gl.Disable(EnableCap.DepthClamp);
        gl.Disable(EnableCap.PolygonOffsetFill);
        light.ShadowReach = reach;
        light.ShadowTexel = texels;
        light.ShadowMap = new Vector4(1f / made.Width, 1f / made.Height, 0, 0);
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

    private void Collect(in Frustum frustum, int mask, float texel, BoneBuffer bones)
    {
        foreach (var renderer in MeshRenderer.Shown)
        {
            if (renderer.Shadows == Shadows.Off || renderer.Mesh is not { } mesh || renderer.Materials.Length == 0) continue;
            if (!Layers.Has(mask, renderer.Object.Layer)) continue;
            var box = renderer.WorldBounds;
            if (renderer.Radius < texel * 1.5f || !frustum.Sees(box)) continue;
            if (renderer.Levels.Length > 0 && renderer.ShadowMesh is { } simple) mesh = simple;
            var firstBone = renderer is SkinnedRenderer skinned && skinned.Pose(out var pose) ? bones.Add(pose) : -1;
            var item = new DrawList.Item { Renderer = renderer, Mesh = mesh, FirstBone = firstBone, Material = Plain, Part = -1 };
            var plain = true;
            foreach (var material in renderer.Materials) plain = plain && IsPlain(Shader.Find(material.Shader));
            if (plain)
            {
                casters.Add(item, (ulong)mesh.Number);
                continue;
            }
            for (var part = 0; part < mesh.Triangles.Length; part++)
            {
                var material = renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)];
                var shader = Shader.Find(material.Shader);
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
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)made.Width, (uint)made.Height, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        Renderer.SetSampling(TextureTarget.Texture2D, false, false);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, map.Id, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }
}
