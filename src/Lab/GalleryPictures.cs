/*
 * Makes the textures of the gallery in code, without image files. Ground and plaster come from
 * Grain, which asks a function for the colour of each pixel; the functions build it from the
 * repeatable noise of Dot and Soft. The other pictures are mostly drawn on a Skia canvas, and
 * Facade joins both ways through Over. Seeds are fixed, so each picture comes out the same in
 * every run. Every call makes a new texture, so callers should keep the result and share it.
 */
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Lab;

/// <summary>The pictures on the gallery's surfaces. Those that are repeated have no seams.</summary>
internal static class GalleryPictures
{
    /// <summary>Grey stones in tar: grain for near by, soft stains for the middle distance.</summary>
    public static Texture Asphalt() => Grain(512, (x, y) =>
    {
        // Each layer has its own seed, or their patterns would coincide.
        var stone = Dot(x, y, 1);
        // Taking 0.5 from each layer makes it swing around zero, so the mean stays at 0.35 and the
        // sum between 0.27 and 0.43. Halved coordinates give grains of 2 by 2 pixels, 8 cells give
        // stains 64 pixels wide.
        var value = 0.35f + (Dot(x / 2, y / 2, 2) - 0.5f) * 0.06f + (Dot(x, y, 3) - 0.5f) * 0.05f + (Soft(x, y, 8, 4) - 0.5f) * 0.025f
            + (Soft(x, y, 128, 5) - 0.5f) * 0.025f;
        // About 1.5% of the pixels become light stones, and 2% dark pits in the next step.
        if (stone > 0.985f) value += 0.07f;
        if (stone < 0.02f) value -= 0.06f;
        return new Vector3(value * 1.01f, value, value * 1.015f);
    });

    /// <summary>White paint in the middle quarter, nothing beside it.</summary>
    public static Texture Line()
    {
        var pixels = new byte[64 * 4 * 4];
        // The remainder is the column: 24 to 39 are painted, 16 of 64. Clear pixels carry the same
        // colour, so that filtering at the border does not mix in a dark one.
        for (var i = 0; i < 64 * 4; i++)
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (233, 228, 216, (byte)(i % 64 is >= 24 and < 40 ? 240 : 0));
        return new Texture(64, 4, pixels);
    }

    /// <summary>Slabs twice as long as wide, in rows that are shifted against each other.</summary>
    public static Texture Slabs() => Grain(512, (x, y) =>
    {
        var row = y / 64;
        // Odd rows move by half a slab. The remainder wraps the slab that the picture's edge cuts:
        // in row 1, x = 448 gives 0 and x = 0 gives 64, both in slab 0, so both halves get one
        // shade.
        var across = (x + row % 2 * 64) % 512;
        var (u, v) = (across % 128, y % 64);
        // Distance to the nearest edge of the slab, 0 at the border. Two dark pixels from each
        // neighbour make a joint of four, and the light rim inside it lies only on the left and
        // upper edges, like a bevel.
        var gap = Math.Min(Math.Min(u, 127 - u), Math.Min(v, 63 - v));
        var value = 0.76f + (Dot(across / 128, row, 6) - 0.5f) * 0.1f + (Dot(x, y, 7) - 0.5f) * 0.06f + (Soft(x, y, 32, 8) - 0.5f) * 0.06f;
        if (gap < 2) value *= 0.62f;
        else if (gap < 4 && (u < 4 || v < 4)) value *= 1.06f;
        return new Vector3(value, value * 0.975f, value * 0.93f);
    });

    public static Texture Meadow() => Grain(512, (x, y) =>
    {
        // Dividing y by 3 stretches the specks to three pixels in height, which reads as blades of
        // grass.
        var value = 0.72f + (Dot(x, y / 3, 11) - 0.5f) * 0.22f + (Soft(x, y, 8, 12) - 0.5f) * 0.3f;
        // Red swings from 0.92 to 1.12 of green in broad patches, so the meadow shifts between
        // fresh and dry.
        return new Vector3(value * (0.92f + Soft(x, y, 4, 13) * 0.2f), value, value * 0.8f);
    });

    /// <summary>Four windows across and four floors high, each a little different.</summary>
    public static Texture Facade()
    {
        // The plaster stays between 0.87 and 0.99, nearly white, because each house multiplies its
        // own wall colour onto it.
        var plaster = Grain(512, (x, y) => new Vector3(0.93f + (Dot(x, y, 21) - 0.5f) * 0.05f + (Soft(x, y, 16, 22) - 0.5f) * 0.07f));
        return Over(plaster, canvas =>
        {
            var random = new Random(4);
            using var paint = new SKPaint { IsAntialias = true };
            for (var i = 0; i < 16; i++)
            {
                // Each window has a cell of 128 pixels, and all its parts stay inside, so nothing
                // is cut where the picture repeats. LitWindows uses the same layout at half the
                // size: its pane at 20, 11 wide, is the one at 40, 22 wide, here. Move both
                // together.
                var (x, y) = (i % 4 * 128 + 36f, i / 4 * 128 + 22f);
                Fill(x - 8, y - 8, 72, 90, "#FFFFFF");
                Fill(x - 3, y - 3, 62, 80, "#8F8A84");
                Fill(x, y + 2, 56, 75, "#F4F0E8");
                using (var glass = SKShader.CreateLinearGradient(new SKPoint(0, y), new SKPoint(0, y + 70),
                    [SKColor.Parse("#8FA9BF"), SKColor.Parse("#4A6076"), SKColor.Parse("#26333F")], SKShaderTileMode.Clamp))
                {
                    paint.Shader = glass;
                    canvas.DrawRect(x + 4, y + 6, 22, 66, paint);
                    canvas.DrawRect(x + 30, y + 6, 22, 66, paint);
                    // Fill uses the same paint, and a shader would override its colour. This one
                    // is also disposed at the end of the block.
                    paint.Shader = null;
                }
                // Curtains and blinds: somebody lives here.
                if (random.Next(3) == 0) Fill(x + 4, y + 6, 7 + random.Next(5), 66, "#C9C0B0");
                if (random.Next(3) == 0) Fill(x + 43, y + 6, 9, 66, "#B9AFA0");
                if (random.Next(4) == 0) Fill(x + 4, y + 6, 48, 14 + random.Next(20), "#D8D2C4");
                // The crossbar comes after curtains and blinds, so that they appear to hang behind
                // it.
                Fill(x + 4, y + 30, 48, 3, "#F4F0E8");
                Fill(x - 10, y + 80, 76, 5, "#FFFFFF");
                Fill(x - 8, y + 85, 72, 4, "#A9A296");
            }

            void Fill(float left, float top, float width, float height, string color)
            {
                paint.Color = SKColor.Parse(color);
                canvas.DrawRect(left, top, width, height, paint);
            }
        });
    }

    /// <summary>What shines out of the same windows at night: light from some rooms, nothing from the others.</summary>
    public static Texture LitWindows() => Drawing.Texture(256, 256, canvas =>
    {
        canvas.Clear(SKColors.Black);
        string[] rooms = ["#FFE2B0", "#000000", "#D9A868", "#000000", "#FFF0D2", "#8FB0D8", "#000000"];
        using var paint = new SKPaint();
        for (var i = 0; i < 16; i++)
        {
            // Steps of 5 through seven entries scatter the dark rooms: the top floor takes 0, 5, 3
            // and 1, which is two lit and two dark. Of all sixteen windows, ten are lit.
            paint.Color = SKColor.Parse(rooms[i * 5 % 7]);
            canvas.DrawRect(i % 4 * 64 + 20, i / 4 * 64 + 14, 11, 33, paint);
            canvas.DrawRect(i % 4 * 64 + 33, i / 4 * 64 + 14, 11, 33, paint);
        }
    });

    /// <summary>Four kinds of shop windows, one above the other: books, bread, clothes and plants.</summary>
    public static Texture ShopWindows() => Drawing.Texture(512, 512, canvas =>
    {
        (string Light, string Wall, string Floor)[] rooms = [("#FFE4B8", "#B98552", "#3E2C20"), ("#FFEBC8", "#D9A25E", "#5A3A22"),
            ("#F6F0E6", "#B9B2A8", "#4C4844"), ("#EAF2DC", "#8FA582", "#38402E")];
        string[] goods = ["#B8432F", "#2F6F8E", "#E0B040", "#F2EBDD", "#4E7F52", "#7A4A86", "#D98C5F"];
        var random = new Random(9);
        using var paint = new SKPaint { IsAntialias = true };
        for (var room = 0; room < 4; room++)
        {
            // Each kind fills a band 128 pixels high. GalleryHouses picks the band by the number
            // of the shop, so the order of the rooms matters there.
            var top = room * 128f;
            using (var shader = SKShader.CreateLinearGradient(new SKPoint(0, top), new SKPoint(0, top + 128),
                [SKColor.Parse(rooms[room].Light), SKColor.Parse(rooms[room].Wall), SKColor.Parse(rooms[room].Floor)], SKShaderTileMode.Clamp))
            {
                paint.Shader = shader;
                canvas.DrawRect(0, top, 512, 128, paint);
                paint.Shader = null;
            }
            // Eight lamps, 64 pixels apart, go evenly into 512, so their row continues where a
            // pane runs past the picture's edge.
            for (var x = 20; x < 512; x += 64)
            {
                paint.Color = SKColor.Parse("#FFFBEA");
                canvas.DrawCircle(x, top + 12, 5, paint);
            }
            for (var shelf = 0; shelf < 3 && room != 2; shelf++)
            {
                paint.Color = SKColor.Parse("#5A4030");
                canvas.DrawRect(0, top + 54 + shelf * 30, 512, 3, paint);
                // Books are 6 wide and move on by 6 to 11, so they never overlap. Other goods are
                // wider and get 18 to 33.
                for (var x = 6; x < 500; x += random.Next(room == 0 ? 6 : 18, room == 0 ? 12 : 34)) Thing(room, x, top + 54 + shelf * 30);
            }
            for (var x = 28; x < 500 && room == 2; x += 58) Figure(x, top + 124);
        }

        void Thing(int room, float x, float foot)
        {
            paint.Color = SKColor.Parse(room == 1 ? random.Next(2) == 0 ? "#C98A45" : "#E2B070" : goods[random.Next(goods.Length)]);
            // The number is drawn for every thing, though only books use it. Drawing it for books
            // alone would change all the goods that follow.
            var height = random.Next(10, 22);
            if (room == 0) canvas.DrawRect(x, foot - height, 6, height, paint);
            else if (room == 1) canvas.DrawOval(x + 8, foot - 5, 9, 6, paint);
            else
            {
                canvas.DrawRoundRect(x, foot - 8, 10, 8, 2, 2, paint);
                paint.Color = SKColor.Parse(random.Next(2) == 0 ? "#4E8A48" : "#6FA35A");
                canvas.DrawOval(x + 5, foot - 14, 9, 8, paint);
            }
        }

        void Figure(float x, float foot)
        {
            paint.Color = SKColor.Parse("#E9DCCB");
            canvas.DrawCircle(x, foot - 84, 6, paint);
            paint.Color = SKColor.Parse(goods[random.Next(goods.Length)]);
            canvas.DrawRoundRect(x - 11, foot - 76, 22, 36, 6, 6, paint);
            paint.Color = SKColor.Parse(goods[random.Next(goods.Length)]);
            canvas.DrawRect(x - 9, foot - 42, 18, 34, paint);
        }
    });

    /// <summary>Light that falls through a window onto the pavement: bright at the wall, gone a few steps away.</summary>
    public static Texture Spill() => Drawing.Texture(64, 64, canvas =>
    {
        using var light = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(0, 64),
            [SKColor.Parse("#FFC880"), SKColor.Parse("#5A4020"), SKColors.Black], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = light };
        canvas.DrawRect(0, 0, 64, 64, paint);
        // Multiplying by a second gradient darkens the left and right ends too. The material adds
        // its light to the ground, so black leaves no trace and the pool has no hard border there.
        using var edge = new SKPaint { BlendMode = SKBlendMode.Multiply };
        using var sides = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(64, 0),
            [SKColors.Black, SKColors.White, SKColors.White, SKColors.Black], SKShaderTileMode.Clamp);
        edge.Shader = sides;
        canvas.DrawRect(0, 0, 64, 64, edge);
    });

    /// <summary>A bunch of leaves with gaps between them. Transparent pixels have the leaves' colour too, or edges would turn dark.</summary>
    public static Texture Leaves()
    {
        var made = Drawing.Texture(128, 128, canvas =>
        {
            canvas.Clear(SKColors.Transparent);
            var random = new Random(12);
            using var paint = new SKPaint { IsAntialias = true };
            for (var i = 0; i < 110; i++)
            {
                // The square root spreads leaves evenly over the disc instead of crowding them in
                // the middle. The farthest centre is 50 out and a leaf reaches 9 more, so none
                // touches the edge at 64.
                var (angle, far) = (random.NextSingle() * MathF.Tau, MathF.Sqrt(random.NextSingle()) * 50);
                // Later leaves lie on top and are lighter, from 165 up to 254, which still fits a
                // byte.
                var light = (byte)(165 + i * 90 / 110);
                paint.Color = new SKColor((byte)(light * 0.97f), light, (byte)(light * 0.82f));
                canvas.Save();
                canvas.Translate(64 + MathF.Cos(angle) * far, 64 + MathF.Sin(angle) * far);
                canvas.RotateDegrees(random.Next(360));
                canvas.DrawOval(0, 0, 9, 4.5f, paint);
                canvas.Restore();
            }
        });
        var pixels = made.Pixels!;
        // Only the colour changes, in the texture's own array; alpha stays as it is.
        for (var i = 0; i < pixels.Length; i += 4)
            if (pixels[i + 3] < 8) (pixels[i], pixels[i + 1], pixels[i + 2]) = (190, 198, 160);
        return made;
    }

    /// <summary>Draws over a finished picture.</summary>
    private static Texture Over(Texture ground, Action<SKCanvas> draw) => Drawing.Texture(ground.Width, ground.Height, canvas =>
    {
        // The format has to match the bytes that Grain writes: red, green, blue, alpha, not
        // premultiplied.
        var info = new SKImageInfo(ground.Width, ground.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var image = SKImage.FromPixelCopy(info, ground.Pixels!);
        canvas.DrawImage(image, 0, 0);
        draw(canvas);
    });

    /// <summary>
    /// Rows are filled in parallel, and each writes only its own bytes, so no lock is needed. The
    /// colour function runs on several threads at once and must not use shared state such as a
    /// Random.
    /// </summary>
    private static Texture Grain(int size, Func<int, int, Vector3> color)
    {
        var pixels = new byte[size * size * 4];
        Parallel.For(0, size, y =>
        {
            for (var x = 0; x < size; x++)
            {
                // Without the clamp, values above 1 or below 0 would not fit a byte, and bright
                // grains could turn dark.
                var c = Vector3.Clamp(color(x, y), Vector3.Zero, Vector3.One) * 255;
                var at = (y * size + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)c.X, (byte)c.Y, (byte)c.Z, 255);
            }
        });
        return new Texture(size, size, pixels);
    }

    /// <summary>A random number from 0 to 1 for each pixel or cell, the same every time.</summary>
    private static float Dot(int x, int y, int seed)
    {
        // The products overflow and wrap around, which the mixing relies on; checked arithmetic
        // would throw here. The lowest 16 bits of the result become the number, with both 0 and 1
        // possible.
        var h = (uint)(x * 374761393 + y * 668265263 + seed * 1274126177);
        h = (h ^ h >> 13) * 1274126177;
        return ((h ^ h >> 16) & 0xffff) / 65535f;
    }

    /// <summary>Such numbers for the corners of cells, and between them what blends from one to the next.</summary>
    /// <param name="cells">How many of them lie side by side on a picture of 512 pixels.</param>
    private static float Soft(int x, int y, int cells, int seed)
    {
        var (u, v) = (x * cells / 512f, y * cells / 512f);
        var (left, top) = ((int)u, (int)v);
        var (s, t) = (Maths.Smooth(u - left), Maths.Smooth(v - top));
        // The last cell blends towards the first, which removes the seam: with 8 cells, x = 511
        // lies in cell 7 and its right neighbour is 0. Coordinates must stay below 512.
        var (right, bottom) = ((left + 1) % cells, (top + 1) % cells);
        return float.Lerp(float.Lerp(Dot(left, top, seed), Dot(right, top, seed), s), float.Lerp(Dot(left, bottom, seed), Dot(right, bottom, seed), s), t);
    }
}
