/*
 * Checks the smaller sizes of a picture in two ways: by comparing Halve with a plain calculation
 * of the same means, and by drawing finely patterned pictures so small that a pixel must show
 * their average. The drawn tests run inside Draw and read the middle of an 8 by 8 target. One uses
 * a texture made from bytes, the other a render texture that is painted anew between two
 * renderings.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class SmallerSizesTests : Studio
{
    [Theory]
    [InlineData(64, 6)]
    [InlineData(38, 5)]
    [InlineData(2, 2)]
    [InlineData(1, 9)]
    [InlineData(7, 1)]
    public void HalfAPictureShowsTheMeanOfFourPoints(int width, int height)
    {
        // The width is the seed, so a failing case comes back with the same points.
        var random = new Random(width);
        var picture = new uint[width * height];
        foreach (ref var pixel in picture.AsSpan()) pixel = (uint)random.NextInt64(1L << 32);
        // A side of one point stays at one instead of vanishing: 1 by 9 becomes 1 by 4.
        var (columns, rows) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var wanted = new List<uint>();
        for (var i = 0; i < columns * rows; i++)
        {
            var (x, y) = (i % columns * 2, i / columns * 2);
            // Clamping matters only for a side of one point, where the same point is then counted
            // twice. An odd last column or row is left out: a width of 7 gives three columns that
            // read points 0 to 5.
            var (right, below) = (Math.Min(x + 1, width - 1), Math.Min(y + 1, height - 1));
            uint[] four = [picture[y * width + x], picture[y * width + right], picture[below * width + x], picture[below * width + right]];
            uint mean = 0;
            // Takes the four channels of a point one byte at a time. Adding 2 before the division
            // rounds to the nearest: a sum of 5 gives 1, a sum of 6 gives 2.
            for (var shift = 0; shift < 32; shift += 8) mean |= (uint)(four.Sum(pixel => pixel >> shift & 255) + 2) / 4 << shift;
            wanted.Add(mean);
        }

        // In place, as the sizes of one picture follow each other.
        SmallerSizes.Halve(picture, width, height, picture);

        Assert.Equal(wanted, picture[..(columns * rows)]);
    }

    [Fact]
    public void APictureSeenFromAfarShowsTheMeanOfItsPoints() => Draw(() =>
    {
        using var target = new RenderTexture(8, 8);
        var camera = LookDown(target, 4);
        var pixels = new byte[128 * 64 * 4];
        // A chessboard whose squares are single pixels.
        for (var i = 0; i < pixels.Length; i++) pixels[i] = (byte)(i % 4 == 3 || (i / 4 % 128 + i / 512) % 2 == 0 ? 255 : 0);
        // Half the points are 255 and half are 0, so the mean is 127.5. A single point picked from
        // the full size would give 0 or 255 and miss the range.
        Put(Shapes.Plane(8, 8), new Material("Unlit").Set("_MainTex", new Texture(128, 64, pixels) { IsColor = false }), Vector3.Zero);

        camera.Render();

        var (red, green, _, _) = Pixel(target.Read(), 4, 4);
        Assert.InRange(red, 126, 130);
        Assert.Equal(red, green);
    });

    [Fact]
    public void APaintedPictureSeenFromAfarShowsTheMeanOfWhatWasPaintedLast() => Draw(() =>
    {
        using var target = new RenderTexture(8, 8);
        using var painted = new RenderTexture(128, 64);
        var camera = LookDown(target, 4);
        Put(Shapes.Plane(8, 8), new Material("Unlit").Set("_MainTex", painted), Vector3.Zero);

        // The second round repaints the same render texture: the mean must go from 127 to 205,
        // which fails if smaller sizes from the first painting are still in use.
        foreach (var dark in (ReadOnlySpan<byte>)[0, 155])
        {
            var pixels = new byte[128 * 64 * 4];
            // Broad stripes: taken from the full size, the pixel would be a light one.
            for (var i = 0; i < pixels.Length; i++) pixels[i] = i % 4 == 3 || (i / 4 + 2) % 8 < 4 ? (byte)255 : dark;
            painted.Paint(new Material("Hidden/CarAlbedoPainter").Set("_Texture", new Texture(128, 64, pixels)));
            camera.Render();

            var (red, green, _, _) = Pixel(target.Read(), 4, 4);
            Assert.InRange(red, (255 + dark) / 2 - 3, (255 + dark) / 2 + 3);
            Assert.Equal(red, green);
        }
    });
}
