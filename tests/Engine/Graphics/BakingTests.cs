/*
 * Paints car materials into a RenderTexture and compares single pixels read back from it. A change
 * to a material shows only after the next Paint, so each step sets, paints and reads in that
 * order. HalfCovered supplies pictures that cover only the left half; a pixel near the left edge
 * then shows the layer on top and one near the right edge what lies beneath.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

/// <summary>Paint, pictures and vinyls of a car are painted into one texture.</summary>
public sealed class BakingTests : Studio
{
    /// <summary>Left half of one colour, right half see-through.</summary>
    private static Texture HalfCovered(byte r, byte g, byte b, byte a = 255)
    {
        // Four bytes a pixel; those not written below stay zero and therefore see-through.
        var pixels = new byte[8 * 8 * 4];
        // i % 8 is the column, so columns 0 to 3 are filled in each row.
        for (var i = 0; i < 64; i++)
            if (i % 8 < 4) (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (r, g, b, a);
        // Without mips and repetition the two halves do not run into each other at small sizes or
        // across the edges.
        return new Texture(8, 8, pixels) { HasMips = false, Repeats = false };
    }

    [Fact]
    public void PaintTextureVinylsAndFixedPartsLieOverEachOther() => Draw(() =>
    {
        using var target = new RenderTexture(64, 64, hasDepth: false);
        var painter = new Material("Hidden/CarAlbedoPainter").Set("_BaseColor", Color.Hex("#204060"));

        target.Paint(painter);
        Assert.Equal((0x20, 0x40, 0x60, 255), Pixel(target.Read(), 60, 32));

        // White times the tint gives the tint itself, (255, 128, 0).
        painter.Set("_VinylOne", HalfCovered(255, 255, 255)).Set("_VinylOneColor", Color.Hex("#FF8000"));
        target.Paint(painter);
        var picture = target.Read();
        Assert.Equal((255, 128, 0, 255), Pixel(picture, 4, 32));
        Assert.Equal((0x20, 0x40, 0x60, 255), Pixel(picture, 60, 32));

        // A vinyl that counts as paint takes its tint alone, whatever its own colours are.
        painter.Set("_VinylOne", HalfCovered(0, 0, 0));
        target.Paint(painter);
        Assert.Equal((0, 0, 0, 255), Pixel(target.Read(), 4, 32));
        // Black times any tint stays black, as just seen; from here on only the coverage of the
        // vinyl counts.
        painter.Set("_VinylOneIsPaint", 1);
        target.Paint(painter);
        Assert.Equal((255, 128, 0, 255), Pixel(target.Read(), 4, 32));

        // Lies above the vinyl and hides it wherever it is covered, untouched by the tint.
        painter.Set("_ConstantElementsTex", HalfCovered(1, 2, 3));
        target.Paint(painter);
        Assert.Equal((1, 2, 3, 255), Pixel(target.Read(), 4, 32));
    });

    [Fact]
    public void SurfaceValuesComeFromVinylsOnlyWherePaintMayLie() => Draw(() =>
    {
        using var target = new RenderTexture(64, 64, hasDepth: false);
        // The mask covers the left half, where the vinyl's 200 and 100 are expected; on the right
        // the fixed 10 and 20 remain.
        var painter = new Material("Hidden/CarMetallicSmoothnessPainter")
            .Set("_ConstantMask", HalfCovered(255, 0, 0)).Set("_ConstantMetallicSmoothness", Whole(10, 20))
            .Set("_VinylOneAT", Whole(255, 255)).Set("_VinylOneMS", Whole(200, 100));

        target.Paint(painter);

        var picture = target.Read();
        // The two values travel in red and alpha, so the other channels are not compared.
        Assert.Equal((200, 100), (Pixel(picture, 4, 32).R, Pixel(picture, 4, 32).A));
        Assert.Equal((10, 20), (Pixel(picture, 60, 32).R, Pixel(picture, 60, 32).A));

        // One pixel is enough for a value that is the same everywhere.
        static Texture Whole(byte red, byte alpha) => new(1, 1, [red, red, red, alpha]) { HasMips = false };
    });

    [Fact]
    public void ABakedPictureDressesAMeshAndCanBeReadBack() => Draw(() =>
    {
        using var baked = new RenderTexture(128, 128, hasDepth: false);
        baked.Paint(new Material("Hidden/CarAlbedoPainter").Set("_BaseColor", Color.Hex("#0000FF")).Set("_Texture", HalfCovered(255, 0, 0)));
        using var target = new RenderTexture(32, 32);
        var camera = LookDown(target, 1);
        // Uses the painted texture like any loaded one; red on the left shows that it is not
        // mirrored on its way to the mesh.
        Put(Shapes.Plane(2, 2), new Material("Unlit").Set("_MainTex", baked), Vector3.Zero);

        camera.Render();

        var picture = target.Read();
        Assert.Equal((255, 0, 0, 255), Pixel(picture, 4, 16));
        Assert.Equal((0, 0, 255, 255), Pixel(picture, 28, 16));
        // A released texture must be usable again by painting on it, without making a new one.
        baked.Release();
        baked.Paint(new Material("Hidden/CarAlbedoPainter").Set("_BaseColor", Color.Hex("#00FF00")));
        Assert.Equal((0, 255, 0, 255), Pixel(baked.Read(), 64, 64));
    });
}
