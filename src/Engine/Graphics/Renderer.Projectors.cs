using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public static partial class Renderer
{
    private static readonly DrawList Thrown = new();
    private static readonly GpuName ProjectorBuffer = new(GpuKind.Buffer);

    /// <summary>Draws what lies in each projector's box once more, through the projector's material, and only where the box is seen.</summary>
    private static void DrawProjectors(in View view, ref FrameBlock frame, Features features)
    {
        var bound = false;
        foreach (var projector in Projector.Shown)
        {
            if (projector.Material is not { } material || !Layers.Has(view.Mask, projector.Object.Layer)) continue;
            var toBox = projector.ToBox;
            Matrix4x4.Invert(toBox, out var fromBox);
            var box = new Bounds(-Vector3.One, Vector3.One).Transformed(fromBox);
            if (!view.Frustum.Sees(box) || !FindOnScreen(view, fromBox, out var left, out var bottom, out var right, out var top)) continue;

            foreach (var renderer in MeshRenderer.Shown)
            {
                // Projectors know no poses: on somebody who walks by, the light would have the shape of legs that stand still.
                if (renderer is SkinnedRenderer || !renderer.ReceivesProjections) continue;
                if (renderer.Shadows == Shadows.Only || renderer.Mesh is null || renderer.Materials.Length == 0) continue;
                if (renderer.Presence <= 0) continue;
                if (!Layers.Has(projector.Mask & view.Mask, renderer.Object.Layer) || !renderer.WorldBounds.Meets(box)) continue;
                if (projector.Bearer is { } bearer && renderer.Transform.IsBelow(bearer.Transform)) continue;
                var distance = Math.Max(0, Vector3.Distance(renderer.WorldBounds.Center, view.Eye) - renderer.Radius);
                if (renderer.MeshAt(distance * view.Zoom / Quality.DetailDistance) is not { } mesh) continue;
                for (var part = 0; part < mesh.Triangles.Length; part++)
                {
                    if (renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)].Kind.Blend != Blend.None) continue;
                    var item = new DrawList.Item { Renderer = renderer, Mesh = mesh, Part = part, Material = material, FirstBone = -1 };
                    Thrown.Add(item, (ulong)mesh.Number);
                }
            }
            if (Thrown.Count == 0) continue;

            frame.Projector = toBox;
            Gl.BindBuffer(BufferTargetARB.UniformBuffer, ProjectorBuffer.Id);
            Gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameBlock>(in frame), BufferUsageARB.StreamDraw);
            Gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, ProjectorBuffer.Id);
            Gl.Enable(EnableCap.ScissorTest);
            Gl.Scissor(left, bottom, (uint)(right - left), (uint)(top - bottom));
            Gl.DepthMask(false);
            Gl.Enable(EnableCap.Blend);
            Thrown.Settle();
            Thrown.Draw(view, features & Features.Hdr, 0, null, toBox);
            Thrown.Clear();
            bound = true;
        }
        if (!bound) return;
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.Blend);
        Gl.DepthMask(true);
        Gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, FrameBuffer.Id);
        blending = null;
    }

    /// <summary>Finds the rectangle of pixels around a box: all pixels when it reaches behind the eye. False when it holds none.</summary>
    private static bool FindOnScreen(in View view, in Matrix4x4 fromBox, out int left, out int bottom, out int right, out int top)
    {
        var (min, max) = (new Vector2(1), new Vector2(-1));
        for (var i = 0; i < 8; i++)
        {
            var corner = Vector3.Transform(new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1), fromBox);
            var clip = Vector4.Transform(corner, view.ViewProjection);
            if (clip.W <= 0.01f)
            {
                (min, max) = (new Vector2(-1), new Vector2(1));
                break;
            }
            var at = new Vector2(clip.X, clip.Y) / clip.W;
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        min = Vector2.Max(min, new Vector2(-1)) * 0.5f + new Vector2(0.5f);
        max = Vector2.Min(max, new Vector2(1)) * 0.5f + new Vector2(0.5f);
        left = (int)MathF.Floor(min.X * view.Width);
        bottom = (int)MathF.Floor(min.Y * view.Height);
        right = (int)MathF.Ceiling(max.X * view.Width);
        top = (int)MathF.Ceiling(max.Y * view.Height);
        return right > left && top > bottom;
    }
}
