/*
 * Seeds a random generator with the letter's number and lets it choose the strokes, so the same
 * number gives the same letter at whatever size. Draw splits the square into one or two parts, and
 * Part sets up a stem and adds strokes at even heights. All of them take from one generator in
 * turn, so an added or removed random call changes what is drawn after it.
 */
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>Letters of an invented script: each number is a letter of strokes, boxes and dots in its own square.</summary>
internal static class Glyphs
{
    public static void Draw(SKCanvas canvas, int number, SKRect place, SKPaint pen)
    {
        var random = new Random(number * 131 + 7);
        // The stroke follows the square's width, so letters keep their proportions. The caller's
        // pen keeps its colour, but its other settings here stay changed afterwards.
        var weight = place.Width * 0.105f;
        (pen.Style, pen.StrokeWidth, pen.StrokeCap, pen.IsAntialias) = (SKPaintStyle.Stroke, weight, SKStrokeCap.Butt, true);
        // As with real letters, some have two parts, side by side or one above the other; the others are one piece.
        switch (random.Next(4))
        {
            case 0:
                Part(SKRect.Create(0.04f, 0.06f, 0.3f, 0.9f), 2);
                Part(SKRect.Create(0.42f, 0.06f, 0.54f, 0.9f), 4);
                break;
            case 1:
                Part(SKRect.Create(0.08f, 0.04f, 0.84f, 0.36f), 3);
                Part(SKRect.Create(0.14f, 0.5f, 0.72f, 0.46f), 3);
                break;
            // Both 2 and 3 land here, so about half of the letters are one piece.
            default: Part(SKRect.Create(0.06f, 0.06f, 0.88f, 0.88f), 5); break;
        }

        void Part(SKRect part, int strokes)
        {
            var stem = 0.3f + random.Next(3) * 0.2f;
            Line(stem, random.Next(3) * 0.1f, stem, 1);
            for (var i = 0; i < strokes; i++)
            {
                // Five strokes sit at 0.1, 0.3, 0.5, 0.7 and 0.9 of the part's height.
                var level = (i + 0.5f) / strokes;
                switch (random.Next(7))
                {
                    case 0:
                        canvas.DrawRect(SKRect.Create(X(0.12f), Y(level - 0.14f), part.Width * place.Width * 0.76f, part.Height * place.Height * 0.3f), pen);
                        break;
                    case 1: Line(stem, level, 0, level + 0.34f); break;
                    case 2: Line(stem, level, 1, level + 0.34f); break;
                    case 3: Line(0.08f, level - 0.1f, 0.26f, level + 0.06f); break;
                    default: Line(random.Next(2) * 0.14f, level, 1 - random.Next(2) * 0.14f, level); break;
                }
            }

            // A slanted stroke from 0.9 would end at 1.24, so its end is held at the part's lower
            // edge.
            void Line(float x, float y, float toX, float toY) => canvas.DrawLine(X(x), Y(y), X(toX), Y(Math.Min(1, toY)), pen);

            float X(float x) => place.Left + (part.Left + x * part.Width) * place.Width;

            float Y(float y) => place.Top + (part.Top + y * part.Height) * place.Height;
        }
    }
}
