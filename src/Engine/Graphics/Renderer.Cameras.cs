using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public static partial class Renderer
{
    private static readonly DrawList Solid = new();
    private static readonly DrawList SeeThrough = new();
    private static readonly Lamps Lamps = new();
    private static readonly SunShadow SunShadow = new(most: 4, firstMark: 0);

    /// <summary>For small reflections that are taken all the time: in the camera's map, their sides would replace what the camera needs.</summary>
    private static readonly SunShadow MirroredShadow = new(most: 1, firstMark: 4);
    private static SkyCube skyCube = null!;
    private static readonly BoneBuffer Bones = new();
    private static readonly GpuName FrameBuffer = new(GpuKind.Buffer);
    private static readonly List<Camera> Drawing = [];
    private static readonly Comparison<Camera> ByOrder = static (a, b) =>
        (a.Target is null, a.Order).CompareTo((b.Target is null, b.Order));
    private static Stage? stage;

    private static void DrawCameras()
    {
        Drawing.Clear();
        Drawing.AddRange(Camera.Shown);
        // Cameras that draw into a picture of their own come first, since the window may show it. Equal ones keep the order in which they were shown.
        for (var i = 1; i < Drawing.Count; i++)
            for (var j = i; j > 0 && ByOrder(Drawing[j - 1], Drawing[j]) > 0; j--)
                (Drawing[j - 1], Drawing[j]) = (Drawing[j], Drawing[j - 1]);

        ReflectionProbe.CaptureWanted();
        stage ??= new Stage();
        stage.Begin(WindowFrame, Screen.Width, Screen.Height, Math.Clamp(Quality.ResolutionScale, 0.25f, 2), Quality.AntiAliasing, Quality.HasEffects,
            Quality.SmoothsEdges, asksForEssential: true);
        foreach (var camera in Drawing)
        {
            if (camera.Target is null) DrawOnStage(camera, stage);
            else DrawNow(camera);
        }
        stage.Show();
        Drawing.Clear();
    }

    /// <summary>Draws a camera into its own picture.</summary>
    internal static void DrawNow(Camera camera)
    {
        if (!IsOn || camera.Target is not { } target) return;
        var view = new View(camera, flipped: true);
        if (target.Samples < 2)
        {
            (view.Target, view.Width, view.Height) = (target.Framebuffer, target.Width, target.Height);
            Draw(ref view);
        }
        else
        {
            var smooth = target.Stage ??= new Stage();
            smooth.Begin(target.Framebuffer, target.Width, target.Height, 1, target.Samples, hasEffects: false);
            smooth.Aim(ref view, hasEffects: true);
            Draw(ref view);
            smooth.Show();
        }
        if (target.KeepsSizes) target.MakeMips();
        Leave();
    }

    /// <summary>
    /// Takes a picture of any size with all that the quality offers; the window need not be as large. A camera that clears
    /// to a see-through colour gives a see-through background.
    /// </summary>
    public static Texture Photograph(Camera camera, int width, int height, int samples = 4)
    {
        if (!IsOn) return new Texture(width, height, new byte[width * height * 4]);
        using var picture = new RenderTexture(width, height);
        var (target, isSeeThrough) = (camera.Target, camera is { Clear: ClearMode.Color, BackColor.A: < 1 });
        // Effects know no see-through background.
        var hasEffects = camera.HasEffects && !isSeeThrough;
        camera.Target = picture;
        try
        {
            var photoStage = new Stage();
            var view = new View(camera, flipped: true);
            photoStage.Begin(picture.Framebuffer, width, height, 1, samples, Quality.HasEffects && hasEffects, asksForEssential: hasEffects);
            photoStage.Aim(ref view, hasEffects: true);
            Draw(ref view);
            photoStage.Show();
        }
        finally
        {
            camera.Target = target;
            Leave();
        }
        return isSeeThrough ? picture.Develop() : picture.Read();
    }

    private static void DrawOnStage(Camera camera, Stage stage)
    {
        var view = new View(camera, flipped: false);
        stage.Aim(ref view, camera.HasEffects);
        Draw(ref view);
        Warmup.Continue(view, SunShadow, Bones);
    }

    internal static void DrawInto(View view) => Draw(ref view);

    private static void Draw(ref View view)
    {
        var detail = Quality.Detail;
        var look = Sky.Current;
        var frame = new FrameBlock();
        SkyLight.Fill(look, ref frame, out var castsShadows);
        view.IsDay = look.Night <= 0;
        skyCube = SkyCube.Of(look, frame);
        var surroundings = ReflectionProbe.Near(view.Eye);
        // The sky that smooth things mirror; null where they mirror what a probe has pictured.
        var mirrored = surroundings?.Instead is { } other ? SkyCube.Of(other, frame) : surroundings is null ? skyCube : null;
        Lamps.Collect(view, ref frame);
        var features = view.IsHdr ? Features.Hdr : Features.None;
        Bones.Begin();
        var shadow = view.IsAround ? MirroredShadow : SunShadow;
        if (castsShadows && Quality.HasShadows && view.Camera is { HasShadows: true, Orthographic: false })
        {
            shadow.Draw(view, ref frame, Bones);
            features |= Features.Shadows;
        }

        frame.ViewProjection = view.ViewProjection;
        frame.Eye = new Vector4(view.Eye, (float)(Clock.Time % 3600));
        frame.EyeForward = new Vector4(view.Forward, 0);
        frame.Screen = new Vector4(1f / view.Width, 1f / view.Height, view.IsFlipped ? 1 : 0, 0);
        // At the lowest detail smooth things mirror the sky in display colours, which are quicker to read than amounts of light.
        var asShown = mirrored is not null && detail == 0;
        frame.Night.Z = asShown ? 1 : 0;
        Upload(frame);
        Collect(view);
        Solid.Settle();
        SeeThrough.Settle();
        Bones.Upload();

        Restore(view);
        StartPicture(view);
        shadow.Bind();
        BindSurroundings();
        Gl.Disable(EnableCap.Blend);
        Solid.Draw(view, features, detail, Lamps);
        DrawProjectors(view, ref frame, features);
        if (view.Camera.Clear == ClearMode.Sky)
        {
            skyCube.DrawBehind(view);
            BindSurroundings();
        }
        Gl.DepthMask(false);
        Gl.Enable(EnableCap.Blend);
        SeeThrough.Draw(view, features, detail, Lamps);
        Gl.DepthMask(true);
        Solid.Clear();
        SeeThrough.Clear();

        void BindSurroundings()
        {
            if (mirrored is not null) mirrored.Bind(asShown);
            else SkyCube.Bind(surroundings!.Cube, inHall: true);
        }
    }

    /// <summary>Sets the card up to draw see-through things for a view: at its start, and after whatever has drawn in its own way, such as a world panel.</summary>
    internal static void Restore(in View view)
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, view.Target);
        Gl.Viewport(0, 0, (uint)view.Width, (uint)view.Height);
        Gl.Enable(EnableCap.DepthTest);
        Gl.DepthFunc(DepthFunction.Lequal);
        Gl.DepthMask(false);
        Gl.Enable(EnableCap.Blend);
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.StencilTest);
        Gl.FrontFace(view.IsFlipped ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        Gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.FrameBlock, FrameBuffer.Id);
        blending = null;
    }

    /// <summary>The shader whose way to mix with the picture is set now.</summary>
    private static Shader? blending;

    internal static void SetBlend(Shader shader)
    {
        if (blending == shader) return;
        blending = shader;
        switch (shader.Blend)
        {
            case Blend.Alpha:
                Gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
                break;
            case Blend.Add: Gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One); break;
            case Blend.Multiply: Gl.BlendFuncSeparate(BlendingFactor.DstColor, BlendingFactor.Zero, BlendingFactor.Zero, BlendingFactor.One); break;
        }
        Switch(EnableCap.CullFace, !shader.TwoSided);
        Gl.CullFace(shader.ShowsBacks ? TriangleFace.Front : TriangleFace.Back);
        Switch(EnableCap.PolygonOffsetFill, shader.IsDecal);
        if (shader.IsDecal) Gl.PolygonOffset(-1, -2);
        Switch(EnableCap.DepthTest, !shader.IsOverAll);
    }

    private static void Switch(EnableCap what, bool on)
    {
        if (on) Gl.Enable(what);
        else Gl.Disable(what);
    }

    private static void StartPicture(in View view)
    {
        if (view.Camera.Clear == ClearMode.Nothing && !view.IsFirst) return;
        var parts = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        if (view.Camera.Clear != ClearMode.Sky)
        {
            // The colour is multiplied by its opacity, or things on a see-through background would get a rim of it.
            var back = view.Camera.Clear == ClearMode.Color ? view.Camera.BackColor : Stage.Empty;
            Gl.ClearColor(back.R * back.A, back.G * back.A, back.B * back.A, back.A);
            parts |= ClearBufferMask.ColorBufferBit;
        }
        Gl.DepthMask(true);
        Gl.Clear(parts);
        SoftwareCard.KeepSignal();
    }

    private static void Upload(in FrameBlock frame)
    {
        Gl.BindBuffer(BufferTargetARB.UniformBuffer, FrameBuffer.Id);
        Gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameBlock>(in frame), BufferUsageARB.StreamDraw);
    }

    private static void Collect(in View view)
    {
        var reach = view.Camera.Far * Quality.ViewDistance;
        foreach (var renderer in MeshRenderer.Shown)
        {
            if (renderer.Shadows == Shadows.Only || renderer.Materials.Length == 0 || renderer.Presence <= 0) continue;
            var layer = renderer.Object.Layer;
            if (!Layers.Has(view.Mask, layer)) continue;
            if (renderer.Mesh is null) continue;
            var box = renderer.WorldBounds;
            if (!view.Frustum.Sees(box)) continue;
            var distance = Math.Max(0, Vector3.Distance(box.Center, view.Eye) - renderer.Radius);
            var limit = view.Camera.LayerDistances[layer];
            if (distance > (limit > 0 ? limit * Quality.ViewDistance : reach)) continue;
            if (renderer.MeshAt(distance * view.Zoom / Quality.DetailDistance) is not { } mesh) continue;
            if (Hills.Shown?.Hide(view.Eye, box) == true) continue;
            renderer.SeenIn = Clock.Frame;
            renderer.Face(view);
            if (mesh.UsedIndices == 0) continue;
            Add(renderer, mesh, distance, renderer.ReceivesShadows && (Travels(renderer) || DepthOf(box, view) < Quality.ShadowDistance),
                renderer.GivesWay && HasGap(box, view.Camera.Gaps));
        }
        foreach (var panel in WorldPanels)
        {
            if (!Layers.Has(view.Mask, panel.Layer)) continue;
            var distance = Vector3.Dot(panel.Center - view.Eye, view.Forward);
            if (distance > view.Camera.Near) SeeThrough.Add(new DrawList.Item { Panel = panel }, SeeThroughKey(distance, 0));
        }
    }

    /// <summary>
    /// Whether a thing may drive past the furthest shadow while the player looks at it. Such a thing always has a program with shadows: building
    /// another one at that moment would hold up the picture.
    /// </summary>
    private static bool Travels(MeshRenderer renderer) =>
        renderer.Radius < 4 || renderer.GetType() != typeof(MeshRenderer);

    /// <summary>How far ahead of the eye a thing begins: beyond the furthest shadow it is drawn by a program without shadows.</summary>
    private static float DepthOf(in Bounds box, in View view) =>
        Vector3.Dot(box.Center - view.Eye, view.Forward) - Vector3.Dot(box.Extents, Vector3.Abs(view.Forward));

    /// <summary>Whether a part of a thing fades before the camera, so that the player sees what is behind it.</summary>
    private static bool HasGap(in Bounds box, List<Gap> gaps)
    {
        foreach (var gap in gaps)
            if (gap.Meets(box)) return true;
        return false;
    }

    private static void Add(MeshRenderer renderer, Mesh mesh, float distance, bool receives, bool hasGap)
    {
        var firstBone = renderer is SkinnedRenderer skinned ? skinned.PlaceIn(Bones) : -1;
        for (var part = 0; part < mesh.Triangles.Length; part++)
        {
            var material = renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)];
            var shader = material.Kind;
            var item = new DrawList.Item
            {
                Renderer = renderer,
                Mesh = mesh,
                Part = part,
                Material = material,
                FirstBone = firstBone,
                Receives = receives,
                HasGap = hasGap,
            };
            if (shader.Blend == Blend.None) Solid.Add(item, SolidKey(renderer, shader, mesh, part, material, distance));
            else SeeThrough.Add(item, SeeThroughKey(distance, renderer.SortOffset));
        }
    }

    // Large pieces fill most of the picture, so they come first: while they are painted, the many triangles of the small ones are prepared. Large
    // ones go from near to far; of two that both surround the eye, the larger comes later, as it lies below. Small ones go in rough steps from near
    // to far, with equal ones next to each other; those with holes come last.
    private static ulong SolidKey(MeshRenderer renderer, Shader shader, Mesh mesh, int part, Material material, float distance)
    {
        if (renderer.Radius > 40)
            return (ulong)Math.Min((distance + renderer.Radius * 0.05f) * 64, 0x3ffff) << 40 | (ulong)(uint)(shader.Number & 0xff) << 32
                | (ulong)(uint)(material.Number & 0xffff) << 16 | (uint)(part & 0xf);
        var step = distance < 9 ? 1u : distance < 25 ? 2u : distance < 60 ? 3u : distance < 140 ? 4u : 5u;
        if (shader.IsCutout) step += 5;
        return (ulong)step << 60 | (ulong)(shader.Number & 0xff) << 52 | (ulong)(material.Number & 0xffff) << 36
            | (ulong)(mesh.Number & 0xffff) << 20 | (ulong)(part & 0xf) << 16 | (ulong)Math.Min(distance * 32, 0xffff);
    }

    private static ulong SeeThroughKey(float distance, float offset)
    {
        // Far ones first. Positive floats sort like whole numbers.
        var near = BitConverter.SingleToUInt32Bits(Math.Max(0, distance + offset));
        return (ulong)(uint.MaxValue - near) << 32;
    }
}
