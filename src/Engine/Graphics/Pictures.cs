/*
 * Turns textures that keep their pixels in memory into PNG, JPEG or WebP bytes with SkiaSharp, and
 * such bytes back into textures. Save picks the format by the file name and writes what Encode
 * returns. Both directions use RGBA with unmultiplied alpha and give the library a raw address, so
 * the pixel array is pinned meanwhile.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orvo.Engine.Graphics;

/// <summary>Pictures to and from files.</summary>
public static class Pictures
{
    /// <summary>Saves as PNG, or as JPEG or WebP when the name ends in .jpg or .webp.</summary>
    public static void Save(Texture picture, string path, int quality = 90)
    {
        // A bare file name has an empty folder part, which CreateDirectory would refuse.
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var jpeg = path.EndsWith(".jpg", StringComparison.OrdinalIgnoreCase) || path.EndsWith(".jpeg", StringComparison.OrdinalIgnoreCase);
        var webp = path.EndsWith(".webp", StringComparison.OrdinalIgnoreCase);
        // Any other ending, such as .bmp, still gets PNG data.
        File.WriteAllBytes(path, webp ? Encode(picture, SKEncodedImageFormat.Webp, quality) : Encode(picture, jpeg, quality));
    }

    public static byte[] Encode(Texture picture, bool jpeg = false, int quality = 90) =>
        Encode(picture, jpeg ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, quality);

    private static unsafe byte[] Encode(Texture picture, SKEncodedImageFormat format, int quality)
    {
        var pixels = picture.Pixels ?? throw new ArgumentException("The picture exists on the graphics card only.", nameof(picture));
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        fixed (byte* start = pixels)
        {
            using var image = new SKPixmap(info, (nint)start);
            using var data = image.Encode(format, quality);
            return data!.ToArray();
        }
    }

    /// <summary>Reads a PNG, JPEG or WebP; null when the bytes are no picture.</summary>
    public static Texture? Decode(byte[] bytes)
    {
        using var codec = SKCodec.Create(new MemoryStream(bytes));
        if (codec is null) return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        // Four bytes a pixel: 100 by 50 takes 20,000.
        var pixels = new byte[info.BytesSize];
        var pin = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            // A file that breaks off early still gives a texture; any other failure gives null.
            return codec.GetPixels(info, pin.AddrOfPinnedObject()) is SKCodecResult.Success or SKCodecResult.IncompleteInput
                ? new Texture(info.Width, info.Height, pixels)
                : null;
        }
        finally
        {
            // Without this the array could never be collected, even after a failed decode.
            pin.Free();
        }
    }
}
