using System.Buffers;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Makes the smaller sizes of a picture, each from the one before it, where there is no graphics card to do so.</summary>
internal static class SmallerSizes
{
    /// <summary>Picks every other byte of a colour, so that sums of four have room.</summary>
    private const uint Parts = 0x00FF00FF;
    /// <summary>Added to both sums before they are divided by four, so that they are rounded.</summary>
    private const uint Half = 0x00020002;

    /// <summary>Uploads the smaller sizes to the bound texture, which has the full one already.</summary>
    public static unsafe void Upload(byte[] pixels, int width, int height)
    {
        var made = ArrayPool<uint>.Shared.Rent(Math.Max(1, width / 2) * Math.Max(1, height / 2));
        var from = MemoryMarshal.Cast<byte, uint>(pixels);
        for (var level = 1; width > 1 || height > 1; level++)
        {
            Halve(from, width, height, made);
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            fixed (uint* data = made)
                Renderer.Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba,
                    PixelType.UnsignedByte, data);
            from = made;
        }
        ArrayPool<uint>.Shared.Return(made);
    }

    /// <summary>
    /// Makes a picture of half the width and height. The result may take the place of the first rows: it is written no faster than they are read.
    /// </summary>
    internal static void Halve(ReadOnlySpan<uint> from, int width, int height, Span<uint> to)
    {
        var (columns, rows) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var right = width > 1 ? 1 : 0;
        for (var y = 0; y < rows; y++)
        {
            var upper = from.Slice(y * 2 * width, width);
            var lower = height > 1 ? from.Slice((y * 2 + 1) * width, width) : upper;
            var result = to.Slice(y * columns, columns);
            var x = 0;
            for (; x + Vector<uint>.Count <= columns && right > 0; x += Vector<uint>.Count)
            {
                var (a, b) = (new Vector<uint>(upper[(x * 2)..]), new Vector<uint>(lower[(x * 2)..]));
                var (c, d) = (new Vector<uint>(upper[(x * 2 + Vector<uint>.Count)..]), new Vector<uint>(lower[(x * 2 + Vector<uint>.Count)..]));
                var even = Sum((a & new Vector<uint>(Parts)) + (b & new Vector<uint>(Parts)), (c & new Vector<uint>(Parts)) + (d & new Vector<uint>(Parts)));
                var odd = Sum((a >> 8 & new Vector<uint>(Parts)) + (b >> 8 & new Vector<uint>(Parts)),
                    (c >> 8 & new Vector<uint>(Parts)) + (d >> 8 & new Vector<uint>(Parts)));
                (even | odd << 8).CopyTo(result[x..]);
            }
            for (; x < columns; x++)
            {
                var (a, b, c, d) = (upper[x * 2], upper[x * 2 + right], lower[x * 2], lower[x * 2 + right]);
                var even = (a & Parts) + (b & Parts) + (c & Parts) + (d & Parts) + Half >> 2 & Parts;
                var odd = (a >> 8 & Parts) + (b >> 8 & Parts) + (c >> 8 & Parts) + (d >> 8 & Parts) + Half >> 2 & Parts;
                result[x] = even | odd << 8;
            }
        }
    }

    /// <summary>Adds neighbours and divides by the four pixels that are in each sum now.</summary>
    private static Vector<uint> Sum(Vector<uint> left, Vector<uint> right)
    {
        var (a, b) = (Vector.AsVectorUInt64(left), Vector.AsVectorUInt64(right));
        return Vector.Narrow(a + (a >> 32), b + (b >> 32)) + new Vector<uint>(Half) >> 2 & new Vector<uint>(Parts);
    }
}
