using Orvo.Contract;
using Orvo.Game.Match;
using Orvo.Places.Roads;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;
using SkiaSharp;

namespace Orvo.Lab;

/// <summary>Draws a plan of a map with its named places, and takes a picture of each from the road.</summary>
public sealed class PlacePlanner : Photographer
{
    private const int PlanSide = 2000, Width = 480, Height = 270, Columns = 6;
    private const float PlanHeight = 900;
    /// <summary>Metres: how high above the road a place is seen from, and how far before it.</summary>
    private const float Eye = 2.6f, Back = 22;

    private static readonly Color Way = Color.Hex("#FF7A1A"), Place = Color.Hex("#FFE14D"), Road = Color.Hex("#B8C4D6"), Thing = Color.Hex("#4DE1FF"),
        Landmark = Color.Hex("#8FE388");

    private Camera camera = null!;
    private IReadOnlyList<Vector3> way = [];

    public string Map { get; set; } = "";
    /// <summary>Half the side of the map in metres.</summary>
    public float Reach { get; set; }

    protected override IEnumerator Shoot()
    {
        var folder = LabOptions.Sheet.Value!;
        var net = new RoadNet(MapWorkshop.Design(Map).Roads);
        var world = new MapWorld(Map, net);
        var places = world.FindNamed();
        if (LabOptions.Way.Value is { } words)
        {
            Vector3[] through = [.. words.Split(';').Select(word => (Vector3)world.FindOne(word.Trim()).position)];
            var isLooped = through[0] == through[^1];
            if (isLooped) through = through[..^1];
            way = (net.Roads.Count > 0 ? PathLayer.AlongRoads(net, through, isLooped) : PathLayer.OverGround(through, isLooped)).curvePoints;
        }
        foreach (var problem in MapChecker.World(MatchMap.Instance!, Enum.Parse<Maps>(Map))) Console.WriteLine(problem);
        camera = Object.Get<Camera>()!;
        camera.Far = 2000;

        (camera.Orthographic, camera.HalfHeight, camera.Aspect) = (true, Reach * 1.03f, 1);
        (Transform.Position, Transform.Rotation) = (new Vector3(0, PlanHeight, 0), Maths.FromAngles(90, 0, 0));
        yield return null;
        yield return null;
        Pictures.Save(Over(Renderer.Photograph(camera, PlanSide, PlanSide), canvas =>
        {
            foreach (var road in net.Roads)
                for (var at = 0; at < road.Length; at += 100) Label(canvas, road.At(at).Place, at == 0 ? road.Design.Name : $"{at}", Road, 15);
            foreach (var landmark in MapWorkshop.Design(Map).Landmarks)
                if (landmark.Kind != "thing") Label(canvas, new Vector3(landmark.At[0], 0, landmark.At[1]), landmark.Kind, Landmark, 15);
            foreach (var thing in world.Things) Label(canvas, thing.At.position, thing.Name, Thing, 20);
            foreach (var (name, place) in places) Label(canvas, place.position, name, Place, 24);
        }), Path.Combine(folder, Map + ".plan.png"));

        (camera.Orthographic, camera.FieldOfView, camera.Aspect) = (false, 60, (float)Width / Height);
        var sheet = new PictureSheet(Width, Height, Columns);
        foreach (var (name, place) in places)
        {
            Stand(net, place.position, place.Forward);
            yield return null;
            yield return null;
            sheet.Add(Over(Renderer.Photograph(camera, Width, Height), canvas => Label(canvas, place.position, name, Place, 22)));
        }
        while (sheet.Count % Columns != 0) sheet.Add(new Texture(Width, Height, new byte[Width * Height * 4]));
        sheet.Save(Path.Combine(folder, Map + ".places.png"));
    }

    /// <summary>Puts the camera on the nearest road, where a driver comes towards the place.</summary>
    private void Stand(RoadNet net, Vector3 place, Vector3 ahead)
    {
        var eye = place - ahead * Back;
        var flat = new Vector2(place.X, place.Z);
        if (net.Roads.MinBy(road => Vector3.Distance(road.At(road.Nearest(flat, out _)).Place, place)) is { } road)
        {
            var at = road.Nearest(flat, out _);
            var back = Vector3.Dot(road.At(at).Forward, ahead) < 0 ? Back : -Back;
            eye = road.At(at + back).Place;
            // Where the road begins, there is no room before the place: it is seen from the other side.
            if (Vector3.Distance(eye, place) < Back / 2) eye = road.At(at - back).Place;
        }
        Transform.Position = eye + Vector3.UnitY * Eye;
        Transform.LookAt(place + Vector3.UnitY);
    }

    /// <summary>Draws the way over a finished picture, and then whatever the caller adds.</summary>
    private Texture Over(Texture picture, Action<SKCanvas> draw) => Drawing.Texture(picture.Width, picture.Height, canvas =>
    {
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var image = SKImage.FromPixelCopy(info, picture.Pixels!);
        canvas.DrawImage(image, 0, 0);
        using var pen = new SKPaint { Color = Drawing.Paint(Way), IsAntialias = true, StrokeWidth = 4 };
        for (var i = 1; i < way.Count; i++)
            if (On(canvas, way[i - 1]) is { } from && On(canvas, way[i]) is { } to) canvas.DrawLine(from, to, pen);
        draw(canvas);
    });

    private void Label(SKCanvas canvas, Vector3 place, string text, Color color, float size)
    {
        if (On(canvas, place) is not { } at) return;
        using var font = new SKFont(Lettering.Upright, size);
        using var rim = new SKPaint { Color = SKColors.Black, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = size / 5 };
        using var fill = Drawing.Fill(color);
        canvas.DrawCircle(at, size / 4, rim);
        canvas.DrawCircle(at, size / 4, fill);
        canvas.DrawText(text, at.X + size / 2.5f, at.Y + size / 3, font, rim);
        canvas.DrawText(text, at.X + size / 2.5f, at.Y + size / 3, font, fill);
    }

    /// <summary>Where a point of the world is on the picture, unless it lies behind the camera.</summary>
    private SKPoint? On(SKCanvas canvas, Vector3 place)
    {
        canvas.GetDeviceClipBounds(out var frame);
        var clip = Vector4.Transform(new Vector4(place, 1), camera.ViewProjection);
        return clip.W > 0.5f ? new SKPoint((clip.X / clip.W + 1) / 2 * frame.Width, (1 - clip.Y / clip.W) / 2 * frame.Height) : null;
    }
}
