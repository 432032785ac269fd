/*
 * Turns the batches of a canvas into OpenGL draw calls, for the overlay on the screen and for
 * panels in the world alike. Draw first sends the corners that changed since the last upload, then
 * walks the batches in order and changes program, clip or picture just where a batch differs from
 * the one before. Programs come from one text each for corners and pixels, compiled in variants by
 * what a batch needs and kept for good. Each canvas has its own vertex array and corner buffer,
 * while one index list serves them together. The calls need the GL context to be current on the
 * calling thread.
 */
using System.Runtime.CompilerServices;
using Orvo.Engine.Graphics;
using Silk.NET.OpenGL;
using Texture = Orvo.Engine.Graphics.Texture;

namespace Orvo.Engine.Ui;

/// <summary>Gives the corners of a canvas to the graphics card: one call for all neighbours with the same picture and clip.</summary>
internal static unsafe class CanvasPainter
{
    /// <summary>
    /// Shape and corner arrive as whole eighths of a pixel, hence the division by 8: a stored 20
    /// means 2.5 pixels. Under CLIPPED the uniforms go on as flat values, the same at all corners
    /// of a quad.
    /// </summary>
    private const string VertexCode = """
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 color;
        layout(location = 3) in vec4 edge;
        layout(location = 4) in vec4 shape;
        layout(location = 5) in vec2 corner;
        layout(location = 6) in vec4 tone;
        uniform mat4 view;
        out vec2 at;
        // The place in the picture, in shares of its size. For glass its x is the strength of the tint: glass finds its picture by "at".
        out vec2 pixel;
        out vec4 fill;
        out vec4 rim;
        // From the middle of the shape, in pixels.
        out vec2 local;
        // Half the width and height of the shape, the radius of its corners, and its border or, below 0, the width of its blurred edge.
        flat out vec4 box;
        // How light, dark and grey it is, and above 0.5 a picture whose colours are not yet multiplied by their opacity.
        flat out vec4 look;
        #ifdef CLIPPED
        // A processor in place of a card reads a uniform anew for every pixel, number by number, but what comes from the corners only once.
        uniform vec4 clip;
        uniform float clipRadius;
        uniform vec4 fade;
        uniform vec4 outerClip;
        uniform float outerRadius;
        flat out vec4 inner;
        flat out vec4 fading;
        flat out vec4 outer;
        flat out vec2 radii;
        #endif
        void main()
        {
        #ifdef CLIPPED
            inner = clip;
            fading = 1.0 / fade;
            outer = outerClip;
            radii = vec2(clipRadius, outerRadius);
        #endif
            at = place;
            pixel = uv;
            fill = color;
            rim = edge;
            local = shape.xy / 8.0;
            box = vec4(shape.zw, corner) / 8.0;
            look = tone;
            gl_Position = view * vec4(place, 0, 1);
        }
        """;

    // A processor in place of a card computes both sides of an "if" for every pixel: what whole batches do without is left out of their program.
    private const string FragmentCode = """
        in vec2 at;
        in vec2 pixel;
        in vec4 fill;
        in vec4 rim;
        in vec2 local;
        flat in vec4 box;
        flat in vec4 look;
        uniform sampler2D picture;
        #ifdef CLIPPED
        flat in vec4 inner;
        flat in vec4 fading;
        flat in vec4 outer;
        flat in vec2 radii;
        #endif
        uniform vec2 window;
        out vec4 result;

        float outside(vec2 p, vec2 size, float radius)
        {
            vec2 q = abs(p) - size + radius;
            return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
        }

        float inside(vec4 area, float radius)
        {
            float d = outside(at - (area.xy + area.zw) * 0.5, (area.zw - area.xy) * 0.5, radius);
            return clamp(0.5 - d / max(fwidth(at.x) + fwidth(at.y), 0.0001) * 2.0, 0.0, 1.0);
        }

        void main()
        {
        #ifdef GLASS
            // Dark glass: texts stay readable before a bright sky.
            vec4 c = texture(picture, at / window);
            c.rgb /= 1.0 + 1.8 * dot(c.rgb, vec3(0.3, 0.59, 0.11));
            c = vec4(mix(c.rgb, fill.rgb, pixel.x), 1.0) * fill.a;
        #else
        #ifdef IN_WORLD
            // Letters seen at an angle have more points than the picture has pixels: all of them count.
            vec2 x = dFdx(pixel) * 0.25, y = dFdy(pixel) * 0.25;
            vec4 c = (texture(picture, pixel + x + y * 0.5) + texture(picture, pixel - x - y * 0.5) + texture(picture, pixel + y - x * 0.5)
                + texture(picture, pixel - y + x * 0.5)) * 0.25;
        #else
            vec4 c = texture(picture, pixel);
        #endif
            if (look.w > 0.5) c.rgb *= c.a;
            c *= vec4(fill.rgb * fill.a, fill.a);
        #endif
            if (box.x > 0.0)
            {
                float d = outside(local, box.xy, box.z);
                float step = max(length(vec2(dFdx(d), dFdy(d))), 0.0001);
                if (box.w < 0.0)
                {
                    c *= 1.0 - smoothstep(box.w, -box.w, d);
                }
                else
                {
                    if (box.w > 0.0) c = mix(c, vec4(rim.rgb * rim.a, rim.a) + c * (1.0 - rim.a), clamp((d + box.w) / step + 0.5, 0.0, 1.0));
                    c *= clamp(0.5 - d / step, 0.0, 1.0);
                }
            }
        #ifdef CLIPPED
            c *= inside(inner, radii.x);
            vec4 depth = clamp((vec4(at - inner.xy, inner.zw - at) + 1.0) * fading, 0.0, 1.0);
            c *= depth.x * depth.y * depth.z * depth.w;
            if (radii.y > 0.0) c *= inside(outer, radii.y);
        #endif
            // Without colour, yet as cool as everything around it.
            c.rgb = mix(c.rgb, dot(c.rgb, vec3(0.3, 0.59, 0.11)) * vec3(0.9, 1.0, 1.16), look.z);
            c.rgb = mix(c.rgb, vec3(c.a), look.x) * (1.0 - look.y);
        #ifdef IN_WORLD
            c.rgb = show(vec4(c.rgb / max(c.a, 0.0001), c.a)).rgb * c.a;
        #endif
            result = c;
        }
        """;

    /// <summary>What a batch asks of its program.</summary>
    [Flags]
    private enum Needs { None = 0, InWorld = 1, Glass = 2, Clipped = 4 }

    /// <summary>
    /// Size does double duty: it is the room in the corner buffer, and at 0 it tells that the
    /// vertex array may still lack its layout, so Describe has to run first.
    /// </summary>
    private sealed class Buffers
    {
        public readonly GpuName Array = new(GpuKind.VertexArray);
        public readonly GpuName Corners = new(GpuKind.Buffer);
        /// <summary>For how many corners there is room; 0 before the first use.</summary>
        public int Size;
    }

    /// <summary>
    /// Holds the canvas weakly: an entry lives as long as its canvas and doesn't keep it from being
    /// collected.
    /// </summary>
    private static readonly ConditionalWeakTable<Canvas, Buffers> Canvases = [];
    private static readonly Buffers Nothing = new();
    /// <summary>
    /// Vertex arrays refer to this buffer by its name, so a longer list must go into the same
    /// buffer and not into a new one.
    /// </summary>
    private static readonly GpuName Indices = new(GpuKind.Buffer);
    /// <summary>
    /// Indexed by the value of Needs, whose three flags give 8 combinations: InWorld with Clipped
    /// is 1 + 4 = 5. Another flag would need twice the room.
    /// </summary>
    private static readonly ShaderProgram?[] Programs = new ShaderProgram?[8];
    private static int indexedQuads;

    private static GL Gl => Renderer.Gl;

    /// <summary>Draws what the canvas holds; "in scene" is 1 while the picture is still to be finished by other passes.</summary>
    public static void Draw(Canvas canvas, in Matrix4x4 view, float inScene)
    {
        // Leaves before the upload, so fresh ranges stay listed for a later draw that has batches.
        if (canvas.Batches.Count == 0) return;
        // The backdrop is taken at most once for a canvas, before its first batch is drawn,
        // however many batches show glass.
        foreach (var batch in canvas.Batches)
        {
            if (batch.Texture != Backdrop.Picture) continue;
            Backdrop.Take();
            break;
        }
        SetBlend();
        // Also binds the vertex array that the draw calls below read from, even when there is
        // nothing new to send.
        Upload(canvas);
        // No clip has this number, so the first clipped batch sets its own.
        var clip = -1;
        ShaderProgram? program = null;
        Texture? picture = null;
        foreach (var batch in canvas.Batches)
        {
            var needs = (canvas.InWorld ? Needs.InWorld : 0) | (batch.Texture == Backdrop.Picture ? Needs.Glass : 0) | (batch.Clip > 0 ? Needs.Clipped : 0);
            if (Warmup.IsWatched && canvas.InWorld) Warmup.See((int)needs, batch.Texture, inScene > 0);
            var next = ProgramFor(needs);
            // Uniforms belong to a program, so a change of program means setting them again.
            if (next != program)
            {
                program = next;
                program.Use();
                program.Set("window", new Vector2(Screen.Width, Screen.Height));
                program.Set("view", view);
                program.Set("inScene", inScene);
                program.Set("picture", 0);
                // The new program may still hold the clip of an earlier draw; -1 makes the next
                // clipped batch send its own even if the number is the same.
                clip = -1;
            }
            // Clip 0 is the window, which cuts by itself.
            if (batch.Clip > 0 && batch.Clip != clip) SetClip(program, canvas, clip = batch.Clip);
            // The binding belongs to the texture unit and not to the program, so it outlasts a
            // change of program and is compared on its own.
            if (batch.Texture != picture) Renderer.Bind(0, picture = batch.Texture);
            // First and Quads count quads of six indices. The last argument is an offset in bytes
            // into the index buffer, not an address: First = 10 starts at 10 * 6 * 4 = 240.
            Gl.DrawElements(PrimitiveType.Triangles, (uint)batch.Quads * 6, DrawElementsType.UnsignedInt, (void*)(batch.First * 6 * sizeof(uint)));
        }
        // A vertex array records which index buffer gets bound while it is current; unbinding
        // keeps later code from changing this canvas's.
        Gl.BindVertexArray(0);
        Gl.Disable(EnableCap.Blend);
        // Makes one more program in each frame, so that all are there before a click needs them.
        if (Array.IndexOf(Programs, null) is >= 0 and var missing) ProgramFor((Needs)missing);
    }

    /// <summary>Draws four corners in one place with one of the programs, for <see cref="Warmup"/>.</summary>
    internal static void DrawNothing(int needs, Texture picture)
    {
        // The four corners are all zero and so fall on one point: the triangles have no area and
        // colour no pixel, whatever the view. The program made here stays in Programs, ready for
        // Draw.
        SetBlend();
        if (Nothing.Size == 0) Describe(Nothing);
        // Describe runs just the first time, so the array is bound here for later calls too, and
        // before FillIndices, which binds the index buffer into the current array.
        Gl.BindVertexArray(Nothing.Array.Id);
        FillIndices(1);
        if (Nothing.Size == 0)
        {
            Nothing.Size = 4;
            Gl.BindBuffer(BufferTargetARB.ArrayBuffer, Nothing.Corners.Id);
            Gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, new Vertex[Nothing.Size], BufferUsageARB.StaticDraw);
        }
        ProgramFor((Needs)needs).Use();
        Renderer.Bind(0, picture);
        Gl.DrawElements(PrimitiveType.Triangles, 6, DrawElementsType.UnsignedInt, null);
    }

    /// <summary>
    /// The shader gives colours already multiplied by their opacity, so the source counts in full:
    /// white at half opacity yields 0.5 plus half of what lies below. Without culling, quads show
    /// from both sides.
    /// </summary>
    private static void SetBlend()
    {
        Gl.Disable(EnableCap.CullFace);
        Gl.Enable(EnableCap.Blend);
        Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    /// <summary>
    /// Compiles at the first request for a combination and returns the kept program afterwards. The
    /// defined names must match those in the #ifdef lines of both shader texts.
    /// </summary>
    private static ShaderProgram ProgramFor(Needs needs) => Programs[(int)needs] ??= new ShaderProgram("Canvas", VertexCode, FragmentCode,
        (needs.HasFlag(Needs.InWorld) ? "#define IN_WORLD\n" : "") + (needs.HasFlag(Needs.Glass) ? "#define GLASS\n" : "")
        + (needs.HasFlag(Needs.Clipped) ? "#define CLIPPED\n" : ""));

    /// <summary>
    /// Sends rectangles as left, bottom, right, top, in the same coordinates as the corners'
    /// places.
    /// </summary>
    private static void SetClip(ShaderProgram program, Canvas canvas, int clip)
    {
        var clips = canvas.Clips;
        ref readonly var cut = ref clips[clip];
        program.Set("clip", new Vector4(cut.Min, cut.Max.X, cut.Max.Y));
        program.Set("clipRadius", RadiusOf(cut));
        var fade = cut.Mask?.Fade ?? default;
        // The shader divides by these widths, so none may be 0. At the least width of 0.5 the edge
        // itself gives (0 + 1) / 0.5 = 2, cut to 1: no fade. A width of 20 gives 1 / 20 at the
        // edge and full strength 19 further in.
        program.Set("fade", Vector4.Max(new Vector4(0.5f), new Vector4(fade.Left, fade.Bottom, fade.Right, fade.Top) * canvas.Unit));
        // Rounded is the index of a second clip whose round corners cut as well. At 0 there is
        // none: the radius sent is 0 and the shader skips that test.
        ref readonly var outer = ref clips[cut.Rounded];
        program.Set("outerClip", new Vector4(outer.Min, outer.Max.X, outer.Max.Y));
        program.Set("outerRadius", cut.Rounded > 0 ? RadiusOf(outer) : 0f);
    }

    /// <summary>
    /// Limits the radius to half the shorter side, beyond which the corners would overlap: a clip
    /// of 100 x 30 with radius 20 gets 15.
    /// </summary>
    private static float RadiusOf(in Canvas.Clip clip) =>
        MathF.Min(clip.Radius, MathF.Min(clip.Max.X - clip.Min.X, clip.Max.Y - clip.Min.Y) / 2);

    private static void Upload(Canvas canvas)
    {
        var buffers = Canvases.GetOrCreateValue(canvas);
        if (buffers.Size == 0) Describe(buffers);
        Gl.BindVertexArray(buffers.Array.Id);
        // The corners on the card are still valid, and the vertex array is bound already.
        if (canvas.Fresh.Count == 0) return;
        // Must follow the binding of the vertex array, since the index buffer is bound into
        // whichever array is current.
        FillIndices(canvas.VertexCount / 4);
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Corners.Id);
        fixed (Vertex* corners = canvas.Vertices)
        {
            if (buffers.Size < canvas.VertexCount)
            {
                // Takes room for the whole array, not just the corners in use, so that growth
                // within it needs no new buffer: with 400 used of 512, Size becomes 512. The whole
                // array is sent, which covers the fresh ranges too.
                buffers.Size = canvas.Vertices.Length;
                Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(buffers.Size * sizeof(Vertex)), corners, BufferUsageARB.DynamicDraw);
            }
            else
            {
                // The end is exclusive: a range from 8 to 12 sends the four corners 8 to 11.
                foreach (var (first, end) in canvas.Fresh)
                    Gl.BufferSubData(BufferTargetARB.ArrayBuffer, first * sizeof(Vertex), (nuint)((end - first) * sizeof(Vertex)), corners + first);
            }
        }
        // The list is used up here, so drawing the canvas again without changes, as for a second
        // camera, sends nothing.
        canvas.Fresh.Clear();
    }

    private static void Describe(Buffers buffers)
    {
        // The array must be bound first, as it records what follows, and the corner buffer before
        // the parts, as each part takes the buffer bound at that moment.
        Gl.BindVertexArray(buffers.Array.Id);
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Corners.Id);
        Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Indices.Id);
        // Slots must match the locations in VertexCode, and types and offsets the fields of
        // Vertex. Places are floats; picture places and colours are whole numbers read as shares,
        // 65535 or 255 being 1; shape and corner keep their whole values for the shader to divide.
        Part(0, 2, VertexAttribPointerType.Float, false, 0);
        Part(1, 2, VertexAttribPointerType.UnsignedShort, true, 8);
        Part(2, 4, VertexAttribPointerType.UnsignedByte, true, 12);
        Part(3, 4, VertexAttribPointerType.UnsignedByte, true, 16);
        Part(4, 4, VertexAttribPointerType.Short, false, 20);
        Part(5, 2, VertexAttribPointerType.Short, false, 28);
        Part(6, 4, VertexAttribPointerType.UnsignedByte, true, 32);

        static void Part(uint slot, int count, VertexAttribPointerType type, bool fraction, int offset)
        {
            Gl.EnableVertexAttribArray(slot);
            Gl.VertexAttribPointer(slot, count, type, fraction, (uint)sizeof(Vertex), (void*)offset);
        }
    }

    // All canvases share one list: corners 0 1 2 and 0 2 3 of each quad.
    private static void FillIndices(int quads)
    {
        // The list never shrinks, and its content depends on nothing but its length, so a longer
        // one serves smaller canvases too.
        if (quads <= indexedQuads) return;
        // Doubling makes refills rare: 5000 quads make room for 10000, and the next refill comes
        // beyond that.
        indexedQuads = Math.Max(4096, quads * 2);
        var list = new uint[indexedQuads * 6];
        // The second quad, for example, gets 4 5 6 and 4 6 7.
        for (uint i = 0, corner = 0; i < list.Length; i += 6, corner += 4)
            (list[i], list[i + 1], list[i + 2], list[i + 3], list[i + 4], list[i + 5]) = (corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
        Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Indices.Id);
        Gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, list, BufferUsageARB.StaticDraw);
    }
}
