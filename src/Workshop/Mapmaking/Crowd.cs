using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking;

/// <summary>People in the rows of a stadium, as a picture to put onto the steps: each row of it shows a different row of them.</summary>
internal static class Crowd
{
    /// <summary>Metres that the picture covers, and how much of a person shows above the one in front.</summary>
    public const float Width = 24, Height = 0.78f;

    /// <summary>Different rows; below them lie the same people a moment later.</summary>
    private const int Rows = 4, Pixels = 2048, RowPixels = 64;

    private static readonly string[] Skins = ["#E8B998", "#C98F68", "#8A5A3C", "#F0CBB0", "#5F3D2A"],
        Hairs = ["#2B211C", "#5A3B24", "#B98A4A", "#1D1D22", "#8C3B22", "#D9D4CC"],
        Shirts = ["#F3F1EA", "#D94A38", "#3E7FC4", "#F0B53A", "#4E9A63", "#2C333D", "#E27FA4", "#F3F1EA", "#8C7BC2", "#FF8A3A"];

    /// <summary>Two halves of the people, who do not jump at the same time.</summary>
    private static readonly Material[] Halves = Make();

    /// <summary>The lower and the upper edge of so many rows in the picture.</summary>
    public static (float Low, float High) Part(int first, int rows)
    {
        const float Edge = 0.002f;
        var top = (rows == 1 ? first % Rows : 0) / (Rows * 2f);
        return (top + rows / (Rows * 2f) - Edge, top + Edge);
    }

    public static Material Half(int number) => Halves[number];

    /// <summary>Lets one half of the people sit, or cheer.</summary>
    public static void Cheer(int half, bool cheers) => Halves[half].Set("_MainTex_ST", new Vector4(1, 1, 0, cheers ? 0.5f : 0));

    private static Material[] Make()
    {
        var picture = Drawing.Texture(Pixels, RowPixels * Rows * 2, canvas =>
        {
            canvas.Clear(SKColor.Parse("#2A3038"));
            Paint(canvas, 0, cheers: false);
            Paint(canvas, Rows, cheers: true);
        });
        return [.. Enumerable.Range(0, 2).Select(half => new Material("Scenery") { Name = "Crowd " + half }
            .Set("_MainTex", picture).Set("_EmissionMap", picture).Set("_EmissionColor", Color.White * 0.2f))];
    }

    private static void Paint(SKCanvas canvas, int firstRow, bool cheers)
    {
        const float Metre = Pixels / Width, Seat = 0.52f;
        var random = new Random(8);
        using var paint = new SKPaint { IsAntialias = true };
        for (var row = firstRow; row < firstRow + Rows; row++)
        {
            canvas.Save();
            canvas.ClipRect(SKRect.Create(0, row * RowPixels, Pixels, RowPixels));
            var bottom = (row + 1) * RowPixels;
            for (var seat = 0; seat < (int)(Width / Seat); seat++)
            {
                var x = (seat + 0.5f) * Pixels / (int)(Width / Seat);
                Fill("#4A525E", SKRect.Create(x - 0.2f * Metre, bottom - 0.42f * Metre, 0.4f * Metre, 0.5f * Metre));
                if (random.Next(12) == 0) continue;
                Person(x + random.Next(-3, 4), bottom - (0.02f + random.NextSingle() * 0.1f) * Metre);
            }
            canvas.Restore();
        }

        void Fill(string color, SKRect place)
        {
            paint.Color = SKColor.Parse(color);
            canvas.DrawRoundRect(place, 4, 4, paint);
        }

        void Person(float x, float y)
        {
            // The same dice for both pictures: only who is in the mood moves.
            var isLively = random.Next(5) < 2;
            if (cheers && isLively) y -= 0.1f * Metre;
            var (skin, shirt) = (SKColor.Parse(Skins[random.Next(Skins.Length)]), SKColor.Parse(Shirts[random.Next(Shirts.Length)]));
            paint.Color = shirt;
            canvas.DrawRoundRect(SKRect.Create(x - 0.21f * Metre, y - 0.36f * Metre, 0.42f * Metre, 0.5f * Metre), 9, 9, paint);
            (paint.Color, paint.StrokeWidth, paint.StrokeCap) = (skin, 0.085f * Metre, SKStrokeCap.Round);
            var spread = 0.2f + random.NextSingle() * 0.08f;
            if (cheers && isLively)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    canvas.DrawLine(x + side * 0.2f * Metre, y - 0.28f * Metre, x + side * spread * Metre, y - 0.6f * Metre, paint);
            paint.Color = SKColor.Parse(Hairs[random.Next(Hairs.Length)]);
            canvas.DrawOval(x, y - 0.53f * Metre, 0.115f * Metre, 0.13f * Metre, paint);
            paint.Color = skin;
            canvas.DrawOval(x, y - 0.49f * Metre, 0.095f * Metre, 0.11f * Metre, paint);
        }
    }
}
