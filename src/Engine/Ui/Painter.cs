/*
 * Draws the quads of a canvas with OpenGL, one draw call for each batch. Draw is the way in: it
 * builds the shader program on first use, lets Upload send the changed corners, then walks the
 * batches in order and switches clip and picture only where they differ from the batch before.
 * Vertex arrays and textures are made when first needed and remembered per canvas and per picture,
 * while the program and the index list are shared. Everything here needs the current OpenGL
 * context.
 */
using System.Runtime.CompilerServices;
using Orvo.Engine.Graphics;
using Silk.NET.OpenGL;
using Texture = Orvo.Engine.Graphics.Texture;

namespace Orvo.Engine.Ui;

/// <summary>Gives the corners of a canvas to the graphics card: one call for all neighbours with the same picture and clip.</summary>
internal static unsafe class Painter
{
    /// <summary>
    /// Lengths of the rounded box arrive as whole eighths of a unit: 80 in shape or corner means
    /// 10. As box and look are flat, each triangle takes them from a single corner, so all four
    /// corners of a quad must carry the same values.
    /// </summary>
    private const string VertexCode = """
        #version 330 core
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 color;
        layout(location = 3) in vec4 edge;
        layout(location = 4) in vec4 shape;
        layout(location = 5) in vec2 corner;
        layout(location = 6) in vec4 tone;
        uniform mat4 view;
        out vec2 at;
        out vec2 pixel;
        out vec4 fill;
        out vec4 rim;
        out vec2 local;
        flat out vec4 box;
        flat out vec4 look;
        void main()
        {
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

    /// <summary>
    /// Works in colours multiplied by their alpha; look.w marks a picture whose pixels are not so
    /// yet. box holds half the width, half the height, the corner radius and the edge; a width of 0
    /// skips the shape. An edge above 0 is a rim of that width inside the outline. Below 0 it
    /// blurs: -4 fades from full at 4 units inside, over half at the outline, to nothing at 4
    /// outside. Last, look.z greys, look.x whitens and look.y darkens.
    /// </summary>
    private const string FragmentCode = """
        #version 330 core
        in vec2 at;
        in vec2 pixel;
        in vec4 fill;
        in vec4 rim;
        in vec2 local;
        flat in vec4 box;
        flat in vec4 look;
        uniform sampler2D picture;
        uniform vec4 clip;
        uniform float clipRadius;
        out vec4 result;

        float outside(vec2 p, vec2 size, float radius)
        {
            vec2 q = abs(p) - size + radius;
            return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
        }

        void main()
        {
            vec4 c = texture(picture, pixel);
            if (look.w > 0.5) c.rgb *= c.a;
            c *= vec4(fill.rgb * fill.a, fill.a);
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
            vec2 middle = (clip.xy + clip.zw) * 0.5;
            float cut = outside(at - middle, (clip.zw - clip.xy) * 0.5, clipRadius);
            c *= clamp(0.5 - cut / max(fwidth(at.x) + fwidth(at.y), 0.0001) * 2.0, 0.0, 1.0);
            c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), look.z);
            c.rgb = mix(c.rgb, vec3(c.a), look.x) * (1.0 - look.y);
            result = c;
        }
        """;

    private sealed class Buffers
    {
        public uint Array;
        public uint Corners;
        /// <summary>
        /// Room in the buffer, counted in corners, not bytes.
        /// </summary>
        public int Size;
    }

    private sealed class Uploaded
    {
        public uint Name;
        /// <summary>
        /// Differs from a picture's version until its pixels have been sent.
        /// </summary>
        public int Version = -1;
    }

    /// <summary>
    /// Weak keys: an entry does not keep its canvas alive. Collecting one frees no OpenGL objects,
    /// though, so Forget has to delete them.
    /// </summary>
    private static readonly ConditionalWeakTable<Canvas, Buffers> Canvases = [];
    private static readonly ConditionalWeakTable<Texture, Uploaded> Pictures = [];
    private static uint program;
    private static uint indices;
    private static int indexedQuads;
    private static int viewPlace, clipPlace, radiusPlace;

    private static GL Gl => Renderer.Gl;

    public static void Draw(Canvas canvas, Matrix4x4 view)
    {
        if (canvas.Batches.Count == 0) return;
        if (program == 0) Start();
        Gl.UseProgram(program);
        Gl.Disable(EnableCap.DepthTest);
        Gl.Disable(EnableCap.CullFace);
        Gl.Enable(EnableCap.Blend);
        Gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        // The shader's colours already contain their alpha, so they are added as they are. Half
        // opaque white is 0.5 in all four channels and gives 0.5 over black; multiplying by alpha
        // again would give 0.25.
        Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        // Not transposed: the matrix lies in memory row by row for row vectors, which OpenGL reads
        // as columns for the shader's column vectors.
        Gl.UniformMatrix4(viewPlace, 1, false, (float*)&view);
        Gl.ActiveTexture(TextureUnit.Texture0);
        Upload(canvas);
        var clips = canvas.Clips;
        // No clip has this index, so the first batch sets the uniforms.
        var clip = -1;
        Texture? picture = null;
        foreach (var batch in canvas.Batches)
        {
            if (batch.Clip != clip)
            {
                clip = batch.Clip;
                ref readonly var cut = ref clips[clip];
                // The window cuts by itself; its edge must not be smoothed.
                var room = clip == 0 ? new Vector2(16) : Vector2.Zero;
                Gl.Uniform4(clipPlace, cut.Min.X - room.X, cut.Min.Y - room.Y, cut.Max.X + room.X, cut.Max.Y + room.Y);
                // At most half the shorter side: a clip of 100 by 20 with radius 30 gets 10. A
                // larger radius would break the distance formula in the shader.
                Gl.Uniform1(radiusPlace, MathF.Min(cut.Radius, MathF.Min(cut.Max.X - cut.Min.X, cut.Max.Y - cut.Min.Y) / 2));
            }
            if (batch.Texture != picture) Bind(picture = batch.Texture);
            // The offset is in bytes of the index list: a batch that starts at quad 10 begins at
            // 10 * 6 * 4 = 240.
            Gl.DrawElements(PrimitiveType.Triangles, (uint)batch.Quads * 6, DrawElementsType.UnsignedInt, (void*)(batch.First * 6 * sizeof(uint)));
        }
        Gl.BindVertexArray(0);
        Gl.Disable(EnableCap.Blend);
    }

    /// <summary>
    /// Leaves the shared index list alone. A canvas drawn again afterwards gets new, empty buffers,
    /// which are filled only when Fresh holds a range.
    /// </summary>
    public static void Forget(Canvas canvas)
    {
        if (!Canvases.TryGetValue(canvas, out var buffers)) return;
        Gl.DeleteVertexArray(buffers.Array);
        Gl.DeleteBuffer(buffers.Corners);
        Canvases.Remove(canvas);
    }

    private static void Upload(Canvas canvas)
    {
        var buffers = Canvases.GetOrCreateValue(canvas);
        if (buffers.Array == 0) Describe(buffers);
        // Must stay bound on return, even when nothing has changed, because Draw uses it for its
        // calls.
        Gl.BindVertexArray(buffers.Array);
        if (canvas.Fresh.Count == 0) return;
        Index(canvas.VertexCount / 4);
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Corners);
        fixed (Vertex* corners = canvas.Vertices)
        {
            if (buffers.Size < canvas.VertexCount)
            {
                // Takes the length of the whole array, not just the corners in use, so that a
                // growing canvas does not need a new buffer each time. This sends everything, so
                // the ranges in Fresh are not needed.
                buffers.Size = canvas.Vertices.Length;
                Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(buffers.Size * sizeof(Vertex)), corners, BufferUsageARB.DynamicDraw);
            }
            else
            {
                foreach (var (first, end) in canvas.Fresh)
                    Gl.BufferSubData(BufferTargetARB.ArrayBuffer, first * sizeof(Vertex), (nuint)((end - first) * sizeof(Vertex)), corners + first);
            }
        }
        canvas.Fresh.Clear();
    }

    /// <summary>
    /// The vertex array records the index buffer and, for each attribute, the corner buffer bound
    /// at that moment, so both are bound first.
    /// </summary>
    private static void Describe(Buffers buffers)
    {
        buffers.Array = Gl.GenVertexArray();
        buffers.Corners = Gl.GenBuffer();
        Gl.BindVertexArray(buffers.Array);
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Corners);
        if (indices == 0) indices = Gl.GenBuffer();
        Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        // Offsets and types must match the fields of Vertex, and places those in VertexCode. With
        // true, whole numbers become fractions, a byte of 255 being 1; the shorts keep their value
        // for the division by 8.
        Part(0, 2, VertexAttribPointerType.Float, false, 0);
        Part(1, 2, VertexAttribPointerType.UnsignedShort, true, 8);
        Part(2, 4, VertexAttribPointerType.UnsignedByte, true, 12);
        Part(3, 4, VertexAttribPointerType.UnsignedByte, true, 16);
        Part(4, 4, VertexAttribPointerType.Short, false, 20);
        Part(5, 2, VertexAttribPointerType.Short, false, 28);
        Part(6, 4, VertexAttribPointerType.UnsignedByte, true, 32);

        static void Part(uint place, int count, VertexAttribPointerType type, bool fraction, int offset)
        {
            Gl.EnableVertexAttribArray(place);
            Gl.VertexAttribPointer(place, count, type, fraction, (uint)sizeof(Vertex), (void*)offset);
        }
    }

    // All canvases share one list: corners 0 1 2 and 0 2 3 of each quad.
    private static void Index(int quads)
    {
        if (quads <= indexedQuads) return;
        // Doubled to make rebuilding rare: 5000 quads give room for 10000. The buffer keeps its
        // name, so vertex arrays made earlier see the longer list too.
        indexedQuads = Math.Max(4096, quads * 2);
        var list = new uint[indexedQuads * 6];
        for (uint i = 0, corner = 0; i < list.Length; i += 6, corner += 4)
            (list[i], list[i + 1], list[i + 2], list[i + 3], list[i + 4], list[i + 5]) = (corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
        Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        Gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, list, BufferUsageARB.StaticDraw);
    }

    private static void Bind(Texture picture)
    {
        var known = Pictures.GetOrCreateValue(picture);
        var isNew = known.Name == 0;
        if (isNew) known.Name = Gl.GenTexture();
        Gl.BindTexture(TextureTarget.Texture2D, known.Name);
        // Without pixels the version stays unrecorded, so a later call checks again.
        if (known.Version == picture.Version || picture.Pixels is not { } pixels) return;
        known.Version = picture.Version;
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        if (!isNew && picture is GlyphPage page)
        {
            // Only the changed rows go up, end not included: with (10, 14) and a width of 512,
            // four rows from byte 20480. A page that raises its version must therefore have rows
            // in Fresh, and must keep its size.
            var (first, end) = page.Fresh;
            fixed (byte* rows = &pixels[first * picture.Width * 4])
                Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)picture.Width, (uint)(end - first), PixelFormat.Rgba, PixelType.UnsignedByte, rows);
            // An empty range, as first lies above end.
            page.Fresh = (int.MaxValue, 0);
            return;
        }
        fixed (byte* rows = pixels)
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)picture.Width, (uint)picture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, rows);
        if (picture is GlyphPage whole) whole.Fresh = (int.MaxValue, 0);
        // Must be set: OpenGL's default filter expects mipmaps, and a texture without them would
        // not be sampled properly.
        var smooth = picture.HasMips ? TextureMinFilter.LinearMipmapLinear : TextureMinFilter.Linear;
        var border = picture.Repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge;
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)smooth);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)border);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)border);
        // Built from the pixels just sent, so it has to follow the upload.
        if (picture.HasMips) Gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private static void Start()
    {
        program = Gl.CreateProgram();
        foreach (var (kind, code) in new[] { (ShaderType.VertexShader, VertexCode), (ShaderType.FragmentShader, FragmentCode) })
        {
            var shader = Gl.CreateShader(kind);
            Gl.ShaderSource(shader, code);
            Gl.CompileShader(shader);
            if (Gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0) throw new InvalidOperationException(Gl.GetShaderInfoLog(shader));
            Gl.AttachShader(program, shader);
            // Only marks the shader; it lives on as long as it is attached to the program.
            Gl.DeleteShader(shader);
        }
        Gl.LinkProgram(program);
        // The sampler "picture" needs no place here: it starts at 0, the texture unit that Draw
        // makes active.
        viewPlace = Gl.GetUniformLocation(program, "view");
        clipPlace = Gl.GetUniformLocation(program, "clip");
        radiusPlace = Gl.GetUniformLocation(program, "clipRadius");
    }
}
