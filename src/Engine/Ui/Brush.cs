using System.Runtime.InteropServices;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>
/// One corner of what the painter draws. Its position is in pixels, or in units of the canvas where that hangs in the world; all other lengths are in
/// eighths of those.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Vertex
{
    public Vector2 Position;
    public ushort U, V;
    public uint Color;
    public uint Edge;
    public short X, Y, HalfWidth, HalfHeight;
    public short Radius;
    /// <summary>Below 0 it is the width of a blurred edge.</summary>
    public short Border;
    /// <summary>How light, dark and grey the control's state makes it, and where its colours come from.</summary>
    public uint Tone;
}

/// <summary>Neighbouring quads with one texture.</summary>
internal struct Run
{
    public Texture Texture;
    public int Quads;
}

/// <summary>How a box is filled: a rounded, leaning, bordered or softened shape, plain or with a picture.</summary>
public struct Fill
{
    public Fill(Color color) => Top = Bottom = color;

    public Color Top;
    public Color Bottom;
    public float Radius;
    public float Border;
    public Color Edge;

    /// <summary>Sideways shift for each unit up: 0.176 leans by ten degrees.</summary>
    public float Lean;

    /// <summary>More colours than the two, with their places from 0 at the top or left to 1.</summary>
    public Gradient? Colors;

    /// <summary>The colours change from left to right and not from top to bottom.</summary>
    public bool Sideways;

    /// <summary>Width of a blurred edge, for shadows and glows.</summary>
    public float Soft;

    /// <summary>
    /// How much of the blurred picture behind shines through, 0 to 1. On a canvas in the world, and at the lowest detail, the box is plain.
    /// </summary>
    public float Glass;

    internal readonly bool IsSeen => Top.A > 0 || Bottom.A > 0 || (Border > 0 && Edge.A > 0);
}

/// <summary>Records what a graphic draws, in units round the pivot of its rectangle.</summary>
public sealed class Brush
{
    private const float StepsPerPixel = 8;

    /// <summary>Colours come from a picture whose colours are multiplied by their opacity already.</summary>
    private const uint Ready = 0;
    /// <summary>They come from a picture with colours as they are.</summary>
    private const uint Straight = 0xFF000000;
    /// <summary>They come from what lies behind the interface.</summary>
    private const uint FromBehind = 0x80000000;

    internal Vertex[] Vertices = new Vertex[4096];
    internal int Count;
    private Graphic graphic = null!;
    /// <summary>Where a unit to the right is, in pixels.</summary>
    private Vector2 right;
    /// <summary>Where a unit up is.</summary>
    private Vector2 up;
    /// <summary>Where the pivot is.</summary>
    private Vector2 origin;
    private float alpha;
    private uint tone;
    private bool hasGlass;

    /// <summary>Pixels that a unit of the graphic covers.</summary>
    public float Scale { get; private set; }

    /// <summary>Pixels that a unit of the canvas covers; texts are made for this size.</summary>
    public float TextScale { get; private set; }

    /// <param name="inWorld">Drawn on a panel that hangs in the scene, and not on the screen.</param>
    internal void Begin(Graphic drawn, in Matrix4x4 pose, in Shade shade, float textScale, bool inWorld)
    {
        graphic = drawn;
        graphic.RunCount = 0;
        right = new Vector2(pose.M11, pose.M12);
        up = new Vector2(pose.M21, pose.M22);
        Scale = right.Length();
        // A text that is grown a lot gets letters made for its new size; a little growth only stretches the ones it has.
        // The pose counts in pixels on the screen, and in units of the canvas in the world.
        var growth = up.Length() / (inWorld ? 1 : textScale);
        TextScale = textScale * MathF.Pow(2, MathF.Round(MathF.Log2(Math.Max(0.1f, growth)) * 2) / 2);
        origin = new Vector2(pose.M41, pose.M42 - shade.Sink * Scale);
        alpha = shade.Alpha * (1 - 0.35f * shade.Grey);
        // At the lowest detail panels are plain: blurred glass costs as much as a whole car.
        hasGlass = !inWorld && Backdrop.IsOn && Quality.Detail > 0;
        tone = Part(shade.Light) | Part(shade.Dark + 0.22f * shade.Grey) << 8 | Part(shade.Grey) << 16;

        static uint Part(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
    }

    /// <summary>A box without a picture.</summary>
    public void Box(Vector2 min, Vector2 max, in Fill fill)
    {
        if (fill.Glass > 0 && hasGlass)
        {
            // The shader finds the place in the blurred picture by the place in the window; the corners only tell how strong the tint is.
            Shape(Backdrop.Picture, new Vector4(1 - fill.Glass), min, max, fill, FromBehind);
            return;
        }
        var white = Glyphs.White;
        var middle = new Vector4(white.U, white.V, white.U, white.V);
        Shape(white.Page, middle, min, max, fill, Ready);
    }

    /// <summary>A part of a picture, given in pixels from its top left.</summary>
    public void Picture(Texture texture, Vector2 from, Vector2 to, Vector2 min, Vector2 max, in Fill fill)
    {
        var uv = new Vector4(from.X / texture.Width, from.Y / texture.Height, to.X / texture.Width, to.Y / texture.Height);
        Shape(texture, uv, min, max, fill, Straight);
    }

    /// <summary>A whole picture that cameras draw, whose colours are multiplied by their opacity already.</summary>
    internal void CameraPicture(Texture texture, Vector2 min, Vector2 max, in Fill fill) => Shape(texture, new Vector4(0, 0, 1, 1), min, max, fill, Ready);

    /// <summary>A part of a picture with hard edges, to be put beside other parts without a seam.</summary>
    internal void Piece(Texture texture, Vector2 from, Vector2 to, Vector2 min, Vector2 max, Color color)
    {
        if (max.X <= min.X || max.Y <= min.Y) return;
        var uv = new Vector4(from.X / texture.Width, from.Y / texture.Height, to.X / texture.Width, to.Y / texture.Height);
        var half = (max - min) / 2;
        Quad(texture, uv, (min + max) / 2, half, new Fill(color) { Radius = -1 }, Straight, new(-half.X, half.Y), half, new(half.X, -half.Y), -half);
    }

    public void Line(Vector2 from, Vector2 to, float width, Color color)
    {
        var way = to - from;
        var length = way.Length();
        if (length <= 0) return;
        var kept = Turn((from + to) / 2, way / length);
        Box(new Vector2(-length - width, -width) / 2, new Vector2(length + width, width) / 2, new Fill(color));
        (right, up, origin) = kept;
    }

    /// <summary>A part of a picture around a point, turned until its right side looks along a direction of length one.</summary>
    /// <param name="uv">Left, top, right and bottom, as shares of the picture.</param>
    public void Turned(Texture texture, Vector4 uv, Vector2 middle, Vector2 size, Vector2 along, Color color)
    {
        var kept = Turn(middle, along);
        Shape(texture, uv, -size / 2, size / 2, new Fill(color), Straight);
        (right, up, origin) = kept;
    }

    /// <summary>Draws from here on around a point, with another direction to the right. Answers how it was before.</summary>
    private (Vector2 Right, Vector2 Up, Vector2 Origin) Turn(Vector2 middle, Vector2 along)
    {
        var kept = (right, up, origin);
        origin += right * middle.X + up * middle.Y;
        (right, up) = (right * along.X + up * along.Y, up * along.X - right * along.Y);
        return kept;
    }

    /// <summary>A part of a full circle or box, clockwise from an angle in degrees measured from the top.</summary>
    internal void Sector(Texture? texture, Vector4 uv, Vector2 min, Vector2 max, in Fill fill, float start, float sweep)
    {
        var page = texture ?? Glyphs.White.Page;
        if (texture is null) uv = new Vector4(Glyphs.White.U, Glyphs.White.V, Glyphs.White.U, Glyphs.White.V);
        // A fan of triangles from the middle to the sides, with a point at every corner on the way.
        var half = (max - min) / 2;
        var corner = MathF.Atan2(half.X, half.Y) * Maths.ToDegrees;
        Span<float> corners = [corner, 180 - corner, 180 + corner, 360 - corner];
        var end = start + sweep;
        for (var from = start; from < end - 0.001f;)
        {
            var to = end;
            foreach (var angle in corners)
            {
                var next = angle + MathF.Floor((from - angle) / 360 + 1) * 360;
                if (next > from + 0.001f) to = Math.Min(to, next);
            }
            Quad(page, uv, (min + max) / 2, half, fill, texture is null ? Ready : Straight, Vector2.Zero, Side(from), Side(to), Side(to));
            from = to;
        }

        Vector2 Side(float degrees)
        {
            var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
            return new Vector2(sin, cos) / Math.Max(MathF.Abs(sin) / half.X, MathF.Abs(cos) / half.Y);
        }
    }

    /// <param name="isPicture">It has colours of its own, and takes only the opacity.</param>
    internal void Glyph(Glyph glyph, Vector2 at, Color color, bool isPicture)
    {
        // An upright text at its normal size is set on whole pixels; each glyph has pictures for parts of a pixel.
        var point = origin + right * at.X + up * at.Y;
        var exact = up.X == 0 && MathF.Abs(up.Y - TextScale) < 0.001f * TextScale;
        var shift = 0;
        if (exact)
        {
            var x = MathF.Floor(point.X * Ui.Glyph.Shifts + 0.5f);
            shift = (int)(x - MathF.Floor(x / Ui.Glyph.Shifts) * Ui.Glyph.Shifts);
            point = new Vector2(MathF.Floor(x / Ui.Glyph.Shifts), MathF.Floor(point.Y + 0.5f));
        }
        ref readonly var picture = ref glyph.Picture(shift);
        if (picture.Width == 0) return;
        var (x1, y1) = exact ? (Vector2.UnitX, Vector2.UnitY) : (right / TextScale, up / TextScale);
        var left = point + x1 * picture.Left + y1 * picture.Top;
        var tint = Pack(isPicture ? Color.White.WithAlpha(color.A) : color);
        var page = picture.Page;
        var (u0, v0, u1, v1) = (picture.X, picture.Y, picture.X + picture.Width, picture.Y + picture.Height);
        var corners = AddQuad(page);
        Set(ref corners[0], left, u0, v0, tint);
        Set(ref corners[1], left + x1 * picture.Width, u1, v0, tint);
        Set(ref corners[2], left + x1 * picture.Width - y1 * picture.Height, u1, v1, tint);
        Set(ref corners[3], left - y1 * picture.Height, u0, v1, tint);

        void Set(ref Vertex vertex, Vector2 place, int u, int v, uint packed) => vertex = new Vertex
        {
            Position = place,
            U = (ushort)(u * 65535 / Glyphs.PageSize),
            V = (ushort)(v * 65535 / Glyphs.PageSize),
            Color = packed,
            Tone = tone,
        };
    }

    private void Shape(Texture texture, Vector4 uv, Vector2 min, Vector2 max, in Fill fill, uint source)
    {
        if (max.X <= min.X || max.Y <= min.Y || !fill.IsSeen) return;
        var half = (max - min) / 2;
        // Room for the smooth edge, which lies half outside.
        var room = half + new Vector2(fill.Soft + 1 / Math.Max(0.01f, Scale));
        var middle = (min + max) / 2;
        if (fill.Colors is not { } colors)
        {
            Quad(texture, uv, middle, half, fill, source, new(-room.X, room.Y), room, new(room.X, -room.Y), -room);
            return;
        }
        // One quad for each stretch between two colours.
        var reach = fill.Sideways ? half.X : half.Y;
        var end = fill.Sideways ? room.X : room.Y;
        var from = -end;
        for (var i = 0; i <= colors.Keys.Length; i++)
        {
            var to = i == colors.Keys.Length ? end : Math.Clamp((colors.Keys[i].At * 2 - 1) * reach, -end, end);
            if (to <= from) continue;
            if (fill.Sideways) Quad(texture, uv, middle, half, fill, source, new(from, room.Y), new(to, room.Y), new(to, -room.Y), new(from, -room.Y));
            else Quad(texture, uv, middle, half, fill, source, new(-room.X, -from), new(room.X, -from), new(room.X, -to), new(-room.X, -to));
            from = to;
        }
    }

    private void Quad(Texture texture, Vector4 uv, Vector2 middle, Vector2 half, in Fill fill, uint source, Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var corners = AddQuad(texture);
        var look = new Vertex
        {
            Edge = Pack(fill.Edge),
            // A radius below 0 asks for hard edges. A half width of 0 tells the shader so: there is no shape to cut out.
            HalfWidth = fill.Radius < 0 ? (short)0 : Short(half.X),
            HalfHeight = Short(half.Y),
            Radius = Short(Math.Min(fill.Radius, Math.Min(half.X, half.Y))),
            Border = Short(fill.Soft > 0 ? -fill.Soft : fill.Border),
            Tone = tone | source,
        };
        corners[0] = Corner(look, uv, middle, half, fill, a);
        corners[1] = Corner(look, uv, middle, half, fill, b);
        corners[2] = Corner(look, uv, middle, half, fill, c);
        corners[3] = Corner(look, uv, middle, half, fill, d);
    }

    private Vertex Corner(Vertex vertex, Vector4 uv, Vector2 middle, Vector2 half, in Fill fill, Vector2 point)
    {
        var x = middle.X + point.X + fill.Lean * point.Y;
        vertex.Position = origin + right * x + up * (middle.Y + point.Y);
        vertex.X = Short(point.X);
        vertex.Y = Short(point.Y);
        var across = Math.Clamp(point.X / half.X / 2 + 0.5f, 0, 1);
        var down = Math.Clamp(0.5f - point.Y / half.Y / 2, 0, 1);
        vertex.U = (ushort)((uv.X + (uv.Z - uv.X) * across) * 65535 + 0.5f);
        vertex.V = (ushort)((uv.Y + (uv.W - uv.Y) * down) * 65535 + 0.5f);
        var share = fill.Sideways ? across : down;
        vertex.Color = Pack(
            fill.Colors is not null ? fill.Colors.Evaluate(share) * fill.Top
            : fill.Top == fill.Bottom ? fill.Top
            : Color.Lerp(fill.Top, fill.Bottom, share));
        return vertex;
    }

    /// <summary>The four corners of a new quad, to be filled in.</summary>
    private Span<Vertex> AddQuad(Texture texture)
    {
        if (Count + 4 > Vertices.Length) Array.Resize(ref Vertices, Vertices.Length * 2);
        var runs = graphic.RunCount;
        if (runs > 0 && graphic.Runs[runs - 1].Texture == texture)
        {
            graphic.Runs[runs - 1].Quads++;
        }
        else
        {
            if (runs == graphic.Runs.Length) Array.Resize(ref graphic.Runs, runs * 2);
            graphic.Runs[runs] = new Run { Texture = texture, Quads = 1 };
            graphic.RunCount++;
        }
        Count += 4;
        return Vertices.AsSpan(Count - 4, 4);
    }

    private uint Pack(Color color) => color.WithAlpha(color.A * alpha).ToRgba();

    private short Short(float units) => (short)Math.Clamp(units * Scale * StepsPerPixel, short.MinValue, short.MaxValue);
}
