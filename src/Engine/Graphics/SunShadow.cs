using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// What the sun does not reach: the scene's depth as the sun sees it, in squares that are finer near the camera. What rests
/// is drawn once and kept until the camera leaves a square; only what moves is drawn for every frame.
/// </summary>
/// <param name="most">The most squares that it takes.</param>
/// <param name="firstMark">Where things keep the marks of its squares. Two maps that are in use at the same time need places of their own.</param>
internal sealed class SunShadow(int most, int firstMark)
{
    private static readonly Material Plain = new("Lit");
    private static ShaderProgram? restorer;
    private readonly GpuName block = new(GpuKind.Buffer);
    // All shadows, as the shaders read them; below it those of things that rest, from which the first is mended when something has moved.
    private readonly DepthMap map = new(compares: true);
    private readonly DepthMap kept = new(compares: false);
    private readonly ShadowSquare[] squares = [.. Enumerable.Range(0, most).Select(static _ => new ShadowSquare())];
    private readonly DrawList casters = new();
    /// <summary>What all squares depend on: when any of it changes, they are placed anew.</summary>
    private (Quaternion Turn, float Depth, int Mask, int Size, int Count) basis;
    /// <summary>Where the eye was at that time, along the sun's axes.</summary>
    private Vector3 origin;

    public void Bind()
    {
        Renderer.Gl.ActiveTexture(TextureUnit.Texture0 + Units.SunShadow);
        Renderer.Gl.BindTexture(TextureTarget.Texture2D, map.Texture);
    }

    /// <summary>Sees to it that the map is as large as the quality says.</summary>
    internal (int Count, int Size, int Columns, int Rows) Resize()
    {
        var count = Math.Clamp(Quality.ShadowCascades, 1, squares.Length);
        var size = Quality.ShadowSize;
        var (columns, rows) = (count > 1 ? 2 : 1, count > 2 ? 2 : 1);
        map.Resize(size * columns, size * rows);
        kept.Resize(size * columns, size * rows);
        return (count, size, columns, rows);
    }

    public void Draw(in View view, ref FrameBlock light, BoneBuffer bones)
    {
        var (count, size, columns, rows) = Resize();

        var towards = new Vector3(light.SunDirection.X, light.SunDirection.Y, light.SunDirection.Z);
        var turn = Maths.LookRotation(-towards);
        var furthest = Math.Min(view.Camera.Far, Quality.ShadowDistance);

        // All squares share the sun's axes and its depth, which reaches far enough for the camera to move on a while.
        var depth = furthest * 1.5f + 60;
        var eye = Vector3.Transform(view.Eye, Quaternion.Inverse(turn));
        if (basis != (turn, depth, view.Mask, size, count) || MathF.Abs(eye.Z - origin.Z) > depth / 5)
        {
            (basis, origin) = ((turn, depth, view.Mask, size, count), eye);
            foreach (var square in squares) square.Forget();
        }
        var toSun = Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(turn)) * Matrix4x4.CreateTranslation(-origin) * Matrix4x4.CreateScale(1, 1, 1 / depth);
        light.ToSun = toSun * Matrix4x4.CreateScale(1, 1, 0.5f) * Matrix4x4.CreateTranslation(0, 0, 0.5f);

        var near = view.Camera.Near;
        var reach = new Vector4(float.MaxValue);
        for (var i = 0; i < count; i++)
        {
            // Each square serves a slice of the view that is a few times as deep as the one before it.
            var share = (i + 1f) / count;
            var far = i == count - 1 ? furthest : furthest * (0.25f * share + 0.75f * share * share * share);
            reach[i] = far;
            squares[i].Follow(view, near, far, towards, toSun, size);
            near = far * 0.95f;
        }
        Sort(view.Mask, count);

        BeginDepths();
        for (var i = 0; i < count; i++)
        {
            if (!squares[i].IsOutdated) continue;
            var (left, bottom) = (i % columns * size, i / columns * size);
            kept.Clear(left, bottom, size);
            DepthMap.Choose(left, bottom, size);
            Keep(i, view.Mask);
            DrawCasters(view, squares[i], ref light, bones);
            squares[i].Touched.Clear();
            squares[i].Touched.Add(new TexelBox(0, 0, size, size));
        }

        // All in one go: a processor that draws is held up by each change from one picture to another.
        map.Aim();
        Restore(count, size, columns);
        for (var i = 0; i < count; i++)
        {
            var square = squares[i];
            if (square.Moving.Count > 0)
            {
                DepthMap.Choose(i % columns * size, i / columns * size, size);
                foreach (var renderer in square.Moving)
                {
                    square.Touched.Add(square.PlaceOf(renderer, size));
                    Add(renderer, bones);
                }
                square.Moving.Clear();
                DrawCasters(view, square, ref light, bones);
            }

            // From the square (-half to half) to its tile of the map (0 to 1).
            var scale = new Vector2(0.5f / square.Half / columns, 0.5f / square.Half / rows);
            light.Cascades[i] = new Vector4(
                scale, (i % columns + 0.5f) / columns - square.Center.X * scale.X, (i / columns + 0.5f) / rows - square.Center.Y * scale.Y);
        }
        SoftwareCard.KeepSignal();
        EndDepths();
        light.ShadowReach = reach;
        light.ShadowMap = new Vector4(size * columns, size * rows, 0.5f / (size * columns), 0.5f / (size * rows));
        light.ShadowLook = new Vector4(squares[0].Texel * 1.5f, 0, 8 / furthest, 0);
    }

    /// <summary>Sets the card up to draw nothing but distances from the sun.</summary>
    internal static void BeginDepths()
    {
        var gl = Renderer.Gl;
        gl.Disable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.DepthClamp);
        gl.FrontFace(FrontFaceDirection.CW);
        gl.Enable(EnableCap.CullFace);
        gl.CullFace(TriangleFace.Back);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(1.8f, 4);
    }

    internal static void EndDepths()
    {
        Renderer.Gl.Disable(EnableCap.DepthClamp);
        Renderer.Gl.Disable(EnableCap.PolygonOffsetFill);
    }

    /// <summary>
    /// Takes the shadows of moving things out of the map, by drawing the kept ones over them: a copy would wait until the last picture is done.
    /// </summary>
    private void Restore(int count, int size, int columns)
    {
        var gl = Renderer.Gl;
        restorer ??= new ShaderProgram("Depths", ShaderFiles.Read("Full"), ShaderFiles.Read("Depths"));
        restorer.Use();
        restorer.Set("depths", Units.SunShadow);
        gl.ActiveTexture(TextureUnit.Texture0 + Units.SunShadow);
        gl.BindTexture(TextureTarget.Texture2D, kept.Texture);
        gl.DepthFunc(DepthFunction.Always);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.ScissorTest);
        for (var i = 0; i < count; i++)
        {
            var touched = squares[i].Touched;
            for (var j = 0; j < touched.Count; j++)
            {
                var box = touched[j];
                gl.Scissor(i % columns * size + box.Left, i / columns * size + box.Bottom, (uint)box.Width, (uint)box.Height);
                Painter.Cover();
            }
            touched.Clear();
        }
        gl.Disable(EnableCap.ScissorTest);
        gl.Enable(EnableCap.CullFace);
        gl.DepthFunc(DepthFunction.Lequal);
    }

    /// <summary>Finds what moves in each square, and the squares that no longer hold what rests in them.</summary>
    private void Sort(int mask, int count)
    {
        foreach (var renderer in MeshRenderer.Shown)
        {
            if (!IsCaster(renderer, mask)) continue;
            var box = renderer.WorldBounds;
            for (var i = 0; i < count; i++)
            {
                var square = squares[i];
                if (renderer.KeptIn[firstMark + i] == square.Number) square.Found++;
                else if (!renderer.Rests)
                {
                    if (square.ShowsMovingShadowOf(renderer, box)) square.Moving.Add(renderer);
                }
                else if (square.ShowsShadowOf(renderer, box)) square.IsOutdated = true;
            }
        }
        // Something has gone, or begun to move.
        for (var i = 0; i < count; i++) squares[i].IsOutdated |= squares[i].Found != squares[i].Count;
    }

    /// <summary>Fills a square anew with all that rests in it, ready to be drawn.</summary>
    private void Keep(int number, int mask)
    {
        var square = squares[number];
        square.Renew();
        foreach (var renderer in MeshRenderer.Shown)
        {
            if (!renderer.Rests || !IsCaster(renderer, mask) || !square.Holds(renderer, renderer.WorldBounds)) continue;
            renderer.KeptIn[firstMark + number] = square.Number;
            square.Count++;
            Add(renderer, null);
        }
    }

    private static bool IsCaster(MeshRenderer renderer, int mask) =>
        renderer.Shadows != Shadows.Off && renderer.Mesh is not null && renderer.Materials.Length > 0 && Layers.Has(mask, renderer.Object.Layer);

    private void Add(MeshRenderer renderer, BoneBuffer? bones)
    {
        var mesh = renderer.ShadowMesh;
        var firstBone = bones is not null && renderer is SkinnedRenderer skinned ? skinned.PlaceIn(bones) : -1;
        var item = new DrawList.Item { Renderer = renderer, Mesh = mesh, FirstBone = firstBone, Material = Plain, Part = -1 };
        var plain = true;
        foreach (var material in renderer.Materials) plain = plain && IsPlain(material.Kind);
        if (plain)
        {
            casters.Add(item, DrawList.FirstSmall | (uint)mesh.Number);
            return;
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

        static bool IsPlain(Shader shader) => shader is { Blend: Blend.None, IsCutout: false };
    }

    private void DrawCasters(in View view, ShadowSquare square, ref FrameBlock light, BoneBuffer bones)
    {
        var gl = Renderer.Gl;
        casters.Settle();
        bones.Upload();
        light.ViewProjection = square.Matrix;
        gl.BindBuffer(BufferTargetARB.UniformBuffer, block.Id);
        gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameBlock>(in light), BufferUsageARB.StreamDraw);
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, block.Id);
        casters.Draw(view, Features.Depth, 0, null, square.Column);
        casters.Clear();
    }
}
