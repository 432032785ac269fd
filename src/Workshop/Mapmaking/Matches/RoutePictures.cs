/*
 * Draws a square plan of a race when an asset below "RoutePictures" is asked for, which works once
 * Register has run. The path names a map and counts its routes from 0; an unknown map, or a number
 * that is unreadable or out of range, gives null. Draw finds the way through the map's road net,
 * fits the scale to it and paints in layers: ground, areas, streets, way, arrow. Later layers
 * cover earlier ones, so their order matters. The road nets are kept and shared by the routes of a
 * map.
 */
using System.Collections.Concurrent;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking.Roads;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>Small plans of the races, drawn from a map's design, so that they are there before the map itself is made.</summary>
internal static class RoutePictures
{
    private const int Side = 512;

    /// <summary>Space around the way, as a share of its size.</summary>
    private const float Margin = 0.16f;

    private static readonly SKColor Ground = SKColor.Parse("#212936"), Street = SKColor.Parse("#5B6878"), Edge = SKColor.Parse("#0D1015"),
        Way = SKColor.Parse("#FF7A1A");

    /// <summary>
    /// Threads that ask for the same map at once may each make a Lazy, but one is stored and handed
    /// to them all, so the net is built once. It stays for good: later changes to a design's roads
    /// don't reach it.
    /// </summary>
    private static readonly ConcurrentDictionary<string, Lazy<RoadNet>> Roads = [];

    /// <summary>How areas are coloured on the plan; kinds that are not named here are left out.</summary>
    private static readonly Dictionary<string, SKColor> Areas = new()
    {
        ["water"] = SKColor.Parse("#1F4A68"),
        ["park"] = SKColor.Parse("#26433A"),
        ["green"] = SKColor.Parse("#26433A"),
    };

    /// <summary>"RoutePictures/MAP/NUMBER", north up.</summary>
    public static void Register() => Assets.AddFolder("RoutePictures", static path =>
        path.Split('/') is [var map, var number] && MapWorkshop.Maps.Contains(map) && int.TryParse(number, out var route)
            && MapWorkshop.Design(map).Routes.ElementAtOrDefault(route) is { } design ? new Sprite(Draw(map, design)) : null);

    private static Texture Draw(string map, RouteDesign route)
    {
        var net = Roads.GetOrAdd(map, static name => new(() => new RoadNet(MapWorkshop.Design(name).Roads))).Value;
        Vector3[] way = [.. new RouteFinder(net).Find(route).FromLine.Select(static spot => spot.Place)];
        // Aggregate has no start value here, so an empty way throws.
        var (least, most) = (way.Aggregate(Vector3.Min), way.Aggregate(Vector3.Max));
        // The longer extent counts for both directions, so the plan isn't stretched. A way 1000 by
        // 600 metres gives 1320 metres across, and a scale of about 0.39 pixels per metre.
        var (middle, size) = ((least + most) / 2, Math.Max(most.X - least.X, most.Z - least.Z) * (1 + 2 * Margin));
        var scale = Side / size;
        return Drawing.Texture(Side, Side, canvas =>
        {
            canvas.Clear(Ground);
            foreach (var area in MapWorkshop.Design(map).Land.Areas)
                if (Areas.TryGetValue(area.Kind, out var color))
                    Fill(canvas, [.. area.Points.Select(point => On(new Vector3(point[0], 0, point[1])))], color);
            foreach (var section in net.Sections)
                Line(canvas, [.. section.Spots.Select(spot => On(spot.Place))], Street, Math.Max(3, section.Road.Half * 2 * scale));
            SKPoint[] points = [.. way.Select(On)];
            // Line leaves its path open, so a round course needs its first point again at the end.
            if (route.Looped) points = [.. points, points[0]];
            // The wider dark line goes first and shows 4.5 pixels on both sides of the way.
            Line(canvas, points, Edge, 22);
            Line(canvas, points, Way, 13);
            Start(canvas, points);
        });

        // Z is turned round because y grows downwards in a picture. The middle of the way lands at
        // 256, 256.
        SKPoint On(Vector3 place) => new((place.X - middle.X) * scale + Side / 2f, (middle.Z - place.Z) * scale + Side / 2f);
    }

    /// <summary>An arrow on the line that shows where the race starts and in which direction.</summary>
    private static void Start(SKCanvas canvas, SKPoint[] way)
    {
        const float Size = 21;
        // Looks more than 21 pixels ahead, so that a tiny first step can't twist the arrow. Some
        // point must lie that far off, or First throws.
        var ahead = way.First(point => SKPoint.Distance(point, way[0]) > Size) - way[0];
        using var arrow = new SKPath();
        arrow.AddPoly([new(Size, 0), new(-Size * 0.7f, -Size * 0.8f), new(-Size * 0.3f, 0), new(-Size * 0.7f, Size * 0.8f)]);
        canvas.Save();
        canvas.Translate(way[0]);
        canvas.RotateRadians(MathF.Atan2(ahead.Y, ahead.X));
        using var rim = new SKPaint { Color = Edge, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, StrokeJoin = SKStrokeJoin.Round };
        using var fill = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawPath(arrow, rim);
        canvas.DrawPath(arrow, fill);
        canvas.Restore();
    }

    private static void Fill(SKCanvas canvas, SKPoint[] outline, SKColor color)
    {
        using var path = new SKPath();
        path.AddPoly(outline);
        using var fill = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawPath(path, fill);
    }

    private static void Line(SKCanvas canvas, SKPoint[] points, SKColor color, float width)
    {
        using var path = new SKPath();
        path.AddPoly(points, close: false);
        using var pen = new SKPaint
        {
            Color = color,
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = SKStrokeCap.Round
        };
        canvas.DrawPath(path, pen);
    }
}
