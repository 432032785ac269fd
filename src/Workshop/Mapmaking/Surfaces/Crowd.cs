using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>
/// People in the rows of a stadium, as a picture for the steps of a stand: each row of the picture shows different people. Below them are the lodges,
/// where guests sit behind glass.
/// </summary>
internal static class Crowd
{
    /// <summary>Metres that the picture covers.</summary>
    public const float Width = 24;
    /// <summary>How many metres of a person show above the one in front.</summary>
    public const float Height = 0.78f;

    /// <summary>How many different rows of people there are. The lower half of the picture shows the same people a moment later.</summary>
    public const int Rows = 4;
    /// <summary>The picture's width, and the height of a row in it.</summary>
    private const int Pixels = 2048, RowPixels = 64;
    /// <summary>Seats in a row.</summary>
    private const int Seats = 46;

    /// <summary>How many rows of the picture lie between one row of the stand and the next.</summary>
    public const int NextRow = 7;
    /// <summary>How far the next row is shifted, so that people sit in the gaps.</summary>
    public const float NextStart = (Seats - 1.5f) / Seats;

    /// <summary>The height of the lodges, in rows.</summary>
    private const int Lodges = 4;
    /// <summary>The height of the whole picture, in rows.</summary>
    private const int Lines = 2 * (Rows + Lodges);

    private static readonly string[] Skins = ["#E8B998", "#C98F68", "#8A5A3C", "#F0CBB0", "#5F3D2A"],
        Hairs = ["#2B211C", "#5A3B24", "#B98A4A", "#1D1D22", "#8C3B22", "#D9D4CC"],
        Shirts = ["#F3F1EA", "#D94A38", "#3E7FC4", "#F0B53A", "#4E9A63", "#2C333D", "#E27FA4", "#F3F1EA", "#8C7BC2", "#FF8A3A"];

    /// <summary>By row and seat; none where a seat is free.</summary>
    private static readonly Guest?[][] Guests = Seat();

    /// <summary>The people are divided into two halves that jump at different times.</summary>
    private static readonly Material[] Halves = Make();

    /// <summary>The lower and the upper edge of one row of people, or of all rows, as shares of the picture's height.</summary>
    /// <param name="first">The number of a single row; after the last one they begin anew.</param>
    public static (float Low, float High) Part(int first, int rows)
    {
        const float Edge = 0.002f;
        var top = (rows == 1 ? first % Rows : 0) / (float)Lines;
        return (top + rows / (float)Lines - Edge, top + Edge);
    }

    /// <summary>The lower and the upper edge of the lodges.</summary>
    public static (float Low, float High) Glass { get; } = ((Rows + Lodges) / (float)Lines - 0.002f, Rows / (float)Lines + 0.002f);

    /// <summary>
    /// Somebody on his seat. In metres: how far he sits beside its middle and above the row's lower edge, and how far to each side he holds his hands when he
    /// cheers.
    /// </summary>
    private sealed record Guest(float Aside, float Up, SKColor Skin, SKColor Shirt, SKColor Hair, float Spread, bool IsLively);

    public static Material Half(int number) => Halves[number];

    /// <summary>Lets one half of the people cheer, or sit still.</summary>
    public static void Cheer(int half, bool cheers) => Halves[half].Set("_MainTex_ST", new Vector4(1, 1, 0, cheers ? 0.5f : 0));

    private static Material[] Make()
    {
        var (picture, glow) = (Drawing.Texture(Pixels, RowPixels * Lines, canvas => Paint(canvas, shade: 0)),
            Drawing.Texture(Pixels, RowPixels * Lines, canvas => Paint(canvas, shade: 210, lodgeShade: 122)));
        return [.. Enumerable.Range(0, 2).Select(half => new Material("Scenery") { Name = "Crowd " + half }
            .Set("_MainTex", picture).Set("_EmissionMap", glow).Set("_EmissionColor", Color.White * 1.7f))];
    }

    /// <summary>
    /// Shade is how much darkness lies over the people, from 0 to 255, and lodgeShade the same behind the glass. With any shade, phones shine in their hands.
    /// </summary>
    private static void Paint(SKCanvas canvas, byte shade, byte lodgeShade = 0)
    {
        canvas.Clear(SKColor.Parse("#2A3038"));
        using var dark = new SKPaint { Color = SKColors.Black.WithAlpha(shade) };
        for (var moment = 0; moment < 2; moment++)
        {
            var top = moment * (Rows + Lodges);
            Paint(canvas, top, cheers: moment == 1);
            canvas.DrawRect(0, top * RowPixels, Pixels, Rows * RowPixels, dark);
            if (shade > 0) Phones(canvas, top, moment);
            Lodge(canvas, (top + Rows) * RowPixels);
            dark.Color = SKColors.Black.WithAlpha(lodgeShade);
            canvas.DrawRect(0, (top + Rows) * RowPixels, Pixels, Lodges * RowPixels, dark);
            dark.Color = SKColors.Black.WithAlpha(shade);
        }
    }

    /// <summary>Lights that people hold up: some burn on, others are there for a moment.</summary>
    private static void Phones(SKCanvas canvas, int firstRow, int moment)
    {
        const int Every = 56, Size = 6;
        using var paint = new SKPaint { IsAntialias = true };
        for (var row = 0; row < Rows; row++)
        {
            var (steady, brief) = (new Random(row), new Random(row * 2 + moment + 40));
            for (var x = Every / 2; x < Pixels; x += Every)
            {
                var random = x / Every % 2 == 0 ? steady : brief;
                var (away, up, isLit) = (random.Next(Every / 2), random.Next(16, 44), random.Next(3) == 0);
                if (!isLit) continue;
                foreach (var (size, strength) in (ReadOnlySpan<(int, byte)>)[(Size * 2, 90), (Size, 255)])
                {
                    paint.Color = SKColor.Parse("#F4F7FF").WithAlpha(strength);
                    canvas.DrawCircle(x + away, (firstRow + row) * RowPixels + up, size, paint);
                }
            }
        }
    }

    /// <summary>Rooms with a view, each with guests of its own.</summary>
    private static void Lodge(SKCanvas canvas, int top)
    {
        const int Rooms = 8, Wide = Pixels / Rooms, High = Lodges * RowPixels, Sill = 150;
        string[] lights = ["#F2B66A", "#E8A45C", "#7FB6E8", "#F0C27E", "#C98AE0", "#F2B66A", "#E89A62", "#9CC8E0"];
        var random = new Random(21);
        using var paint = new SKPaint { IsAntialias = true };
        Fill("#14181F", 0, 0, Pixels, High);
        for (var room = 0; room < Rooms; room++)
        {
            var left = room * Wide;
            for (var part = 0; part < 6; part++)
                Fill(lights[room], left + 6, 44 + part * (Sill - 44) / 6, Wide - 12, (Sill - 44) / 6 + 1, (byte)(235 - part * 24));
            for (var lamp = 0; lamp < 4; lamp++) Fill("#FFF6E2", left + 24 + lamp * 60, 50, 26, 7);
            for (var guest = random.Next(2, 6); guest > 0; guest--)
            {
                var (x, size) = (left + random.Next(24, Wide - 24), 1 + 0.2f * random.NextSingle());
                paint.Color = SKColor.Parse("#1B1A22");
                canvas.DrawOval(x, top + Sill - 50 * size, 8 * size, 10 * size, paint);
                canvas.DrawRoundRect(SKRect.Create(x - 13 * size, top + Sill - 39 * size, 26 * size, 44 * size), 8, 8, paint);
            }
            Fill("#14181F", left + Wide / 2 - 2, 44, 4, Sill - 44);
        }
        Fill("#14181F", 0, Sill, Pixels, High - Sill);
        // A line of light runs below all of them.
        Fill("#FFE9C8", 0, Sill + 16, Pixels, 7);

        void Fill(string color, int x, int y, int width, int height, byte strength = 255)
        {
            paint.Color = SKColor.Parse(color).WithAlpha(strength);
            canvas.DrawRect(x, top + y, width, height, paint);
        }
    }

    private static Guest?[][] Seat()
    {
        var random = new Random(8);
        return [.. Enumerable.Range(0, Rows).Select(_ => Enumerable.Range(0, Seats).Select(_ => random.Next(12) == 0 ? null : new Guest(
            random.NextSingle() * 0.07f - 0.035f, 0.02f + random.NextSingle() * 0.1f, Pick(Skins), Pick(Shirts), Pick(Hairs), 0.2f + random.NextSingle() * 0.08f,
            random.Next(5) < 2)).ToArray())];

        SKColor Pick(string[] colors) => SKColor.Parse(colors[random.Next(colors.Length)]);
    }

    private static void Paint(SKCanvas canvas, int firstRow, bool cheers)
    {
        const float Metre = Pixels / Width, Apart = Pixels / (float)Seats;
        using var paint = new SKPaint { IsAntialias = true };
        for (var row = 0; row < Rows; row++)
        {
            canvas.Save();
            canvas.ClipRect(SKRect.Create(0, (firstRow + row) * RowPixels, Pixels, RowPixels));
            var bottom = (firstRow + row + 1) * RowPixels;
            // Between the heads the shoulders of the row behind are seen; its heads are in the row above.
            for (var seat = -2; seat < Seats; seat++)
                if (Guests[(row + NextRow) % Rows][(seat + Seats) % Seats] is { } behind)
                    Fill(Dim(behind.Shirt), SKRect.Create((seat + 2) * Apart + (behind.Aside - 0.22f) * Metre, bottom - RowPixels - 9, 0.44f * Metre, RowPixels + 9));
            for (var seat = 0; seat < Seats; seat++)
            {
                var x = (seat + 0.5f) * Apart;
                if (Guests[row][seat] is { } guest) Person(guest, x + guest.Aside * Metre, bottom - guest.Up * Metre);
                else Fill(SKColor.Parse("#4A525E"), SKRect.Create(x - 0.2f * Metre, bottom - 0.42f * Metre, 0.4f * Metre, 0.5f * Metre));
            }
            canvas.Restore();
        }

        static SKColor Dim(SKColor color) => new((byte)(color.Red * 0.62f), (byte)(color.Green * 0.62f), (byte)(color.Blue * 0.66f));

        void Fill(SKColor color, SKRect place)
        {
            paint.Color = color;
            canvas.DrawRoundRect(place, 4, 4, paint);
        }

        void Person(Guest guest, float x, float y)
        {
            // Both pictures show the same people: only the lively ones have moved.
            var isUp = cheers && guest.IsLively;
            if (isUp) y -= 0.1f * Metre;
            paint.Color = guest.Shirt;
            canvas.DrawRoundRect(SKRect.Create(x - 0.21f * Metre, y - 0.36f * Metre, 0.42f * Metre, 0.5f * Metre), 9, 9, paint);
            (paint.Color, paint.StrokeWidth, paint.StrokeCap) = (guest.Skin, 0.085f * Metre, SKStrokeCap.Round);
            if (isUp)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    canvas.DrawLine(x + side * 0.2f * Metre, y - 0.28f * Metre, x + side * guest.Spread * Metre, y - 0.6f * Metre, paint);
            paint.Color = guest.Hair;
            canvas.DrawOval(x, y - 0.53f * Metre, 0.115f * Metre, 0.13f * Metre, paint);
            paint.Color = guest.Skin;
            canvas.DrawOval(x, y - 0.49f * Metre, 0.095f * Metre, 0.11f * Metre, paint);
        }
    }
}
