using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Workshop.Coursemaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Pictures of the maps for the interface, painted from the maps themselves once and kept beside them.</summary>
public static class MapPictures
{
    private const int PreviewWidth = 1280;
    private const int PreviewHeight = 720;
    private const int PlanSide = 640;
    private static readonly Lock Easel = new();

    /// <summary>Ends when another copy of the game has painted this map, if one is about to: two who paint the same only hinder each other.</summary>
    public static Func<string, Task> Elsewhere { get; set; } = static _ => Task.CompletedTask;

    public static void Register()
    {
        Assets.AddFolder("MapPictures", static map =>
        {
            if (!MapWorkshop.Maps.Contains(map)) return null;
            Elsewhere(map).Wait();
            return new Sprite(Preview(map, 0));
        });
        Assets.AddFolder("ModePictures", mode => Enum.TryParse<GameType>(mode, out var known) ? new Sprite(OfType(known)) : null);
        Assets.AddFolder("MapPlans", map => MapWorkshop.Maps.Contains(map) ? new Sprite(Plan(map)) { Name = map } : null);
        Assets.AddFolder("RoutePictures", static path => path.Split('/') is [var map, var route] && MapWorkshop.Maps.Contains(map)
            && int.TryParse(route, out var number) && number >= 0 && number < MapWorkshop.Design(map).Routes.Length ? new Sprite(Route(map, number)) : null);
    }

    /// <summary>A map from one of the places that its design names.</summary>
    public static Texture Preview(string map, int number)
    {
        var design = MapWorkshop.Design(map);
        var views = design.Views.Length > 0 ? design.Views : [[0, 120, -300, 0, 0, 0]];
        var hour = MapSkies.Find(design.Time);
        return Kept(ViewFile(map, number % views.Length), () =>
            MapPainter.Paint(MapWorkshop.Get(map), design.Reach, MapSkies.Of(design, design.Time), hour, PainterView.From(views[number % views.Length]),
                PreviewWidth, PreviewHeight));
    }

    /// <summary>A map from above, north up. It shows the square of twice the map's reach.</summary>
    public static Texture Plan(string map)
    {
        var design = MapWorkshop.Design(map);
        return Kept(MapWorkshop.PathOf(map, $"{map} plan", ".png"), () =>
        {
            var ground = MapPainter.Paint(MapWorkshop.Get(map), design.Reach, MapSkies.Of(design, "noon"), 0, PainterView.Plan(design.Reach), PlanSide,
                PlanSide);
            return Draw(ground, canvas =>
            {
                foreach (var section in new RoadNet(design.Roads).Sections)
                    Line(canvas, section.Spots.Select(spot => OnPlan(spot.Place, design.Reach)), "#F3F6FA",
                        Math.Max(2, section.Road.Half * PlanSide / design.Reach * 0.8f), 150);
            });
        });
    }

    /// <summary>The plan with a way to race drawn onto it.</summary>
    public static Texture Route(string map, int number)
    {
        var reach = MapWorkshop.Design(map).Reach;
        return Kept(MapWorkshop.PathOf(map, $"{map} route{number}", ".png"), () => Draw(Plan(map), canvas =>
        {
            var route = MapWorkshop.Get(map).Plan.Routes[number];
            var points = route.Left.Zip(route.Right, (left, right) => OnPlan((left + right) / 2, reach)).ToList();
            if (route.IsLooped) points.Add(points[0]);
            Line(canvas, points, "#0D1015", 13, 255);
            Line(canvas, points, "#FF7A1A", 8, 255);
            using var start = new SKPaint { Color = SKColors.White, IsAntialias = true };
            canvas.DrawCircle(points[0], 11, start);
        }));
    }

    private static Texture OfType(GameType type)
    {
        if (type == GameType.SkillsTest) return CoursePictures.ShowPiece;
        var map = OrvoSettings.Instance.GetFirstValidMap(type).ToString();
        return Preview(MapWorkshop.Maps.Contains(map) ? map : MapWorkshop.Maps.First(), (int)type + 1);
    }

    private static SKPoint OnPlan(Vector3 place, float reach) => new((place.X / reach + 1) * PlanSide / 2, (1 - place.Z / reach) * PlanSide / 2);

    private static void Line(SKCanvas canvas, IEnumerable<SKPoint> points, string color, float width, byte alpha)
    {
        using var way = new SKPath();
        way.AddPoly([.. points], close: false);
        using var pen = new SKPaint
        {
            Color = SKColor.Parse(color).WithAlpha(alpha),
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = SKStrokeCap.Round
        };
        canvas.DrawPath(way, pen);
    }

    private static Texture Draw(Texture ground, Action<SKCanvas> draw)
    {
        var drawn = Drawing.Texture(ground.Width, ground.Height, canvas =>
        {
            using var image = SKImage.FromPixelCopy(new SKImageInfo(ground.Width, ground.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), ground.Pixels!);
            canvas.DrawImage(image, 0, 0);
            draw(canvas);
        });
        return new Texture(drawn.Width, drawn.Height, drawn.Pixels) { Repeats = false };
    }

    /// <summary>The picture from disk while the map is still the same, else painted now.</summary>
    internal static Texture Kept(string file, Func<Texture> paint)
    {
        if (KeptPictures.Find(file) is { } known) return known.Texture;
        // One at a time: a picture takes many processors, and others may want the same one.
        lock (Easel) return KeptPictures.Find(file)?.Texture ?? KeptPictures.Keep(file, paint());
    }

    private static string ViewFile(string map, int number) => MapWorkshop.PathOf(map, $"{map} view{number}", ".png");
}
