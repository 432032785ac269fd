using Orvo.Game.Base;
using Orvo.Places.ProvingGround;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;
using SkiaSharp;

namespace Orvo.Places.Screens;

/// <summary>Pictures of the places that one can drive to. They may be asked for beside the game.</summary>
internal static class PlacePictures
{
    private const int Width = 640;
    private const int Height = 360;

    public static Sprite Get(string scene) =>
        MapWorkshop.Maps.Contains(scene) ? new Sprite(MapPictures.Preview(scene, 0)) : KeptPictures.Find(File(scene)) ?? Circuit();

    /// <summary>Places without a painted view are photographed when somebody first drives there, with his car before it all.</summary>
    public static void Photograph(Transform car)
    {
        var scene = Scenes.Active.Name;
        if (!Renderer.IsOn || MapWorkshop.Maps.Contains(scene) || System.IO.File.Exists(File(scene))) return;
        var camera = new SceneObject("Photographer").Add<Camera>(made => (made.Enabled, made.FieldOfView) = (false, 48));
        camera.Transform.Position = car.PointToWorld(new Vector3(-4.6f, 2.3f, -7.5f));
        camera.Transform.LookAt(car.PointToWorld(new Vector3(1.6f, 1.3f, 6)));
        KeptPictures.Keep(File(scene), Renderer.Photograph(camera, Width, Height));
        camera.Object.Destroy();
    }

    private static string File(string scene) => KeptPictures.PathOf($"Place {scene}.jpg");

    /// <summary>Until then the proving ground shows its circuit as it is drawn on the notice board, seen from above the start.</summary>
    private static Sprite Circuit() => Drawing.Draw(Width, Height, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, Height), [SKColor.Parse("#C08A5E"), SKColor.Parse("#6E7A4C"), SKColor.Parse("#4E5E38")], [0, 0.34f, 1], SKShaderTileMode.Clamp) };
        canvas.DrawRect(0, 0, Width, Height, paint);
        paint.Shader = null;
        using var road = new SKPath();
        for (var i = 0; i < 160; i++)
        {
            var at = On(DriveCircuit.At(i / 160f).Place);
            if (i == 0) road.MoveTo(at);
            else road.LineTo(at);
        }
        road.Close();
        (paint.Style, paint.StrokeJoin) = (SKPaintStyle.Stroke, SKStrokeJoin.Round);
        foreach (var (color, width) in (ReadOnlySpan<(string, float)>)[("#2A3320", 30), ("#E8E4DA", 24), ("#3A3D42", 19)])
        {
            (paint.Color, paint.StrokeWidth) = (SKColor.Parse(color), width);
            canvas.DrawPath(road, paint);
        }
        var (start, _, across) = DriveCircuit.At(0);
        (paint.Color, paint.StrokeWidth) = (SKColor.Parse("#FF7A1A"), 8);
        canvas.DrawLine(On(start - across * 12), On(start + across * 12), paint);

        static SKPoint On(Vector3 place)
        {
            // Laid back a little, as one looks at a table.
            var depth = 1 + (place.Z + 190) / 760;
            return new(Width / 2 + place.X * 1.28f / depth, 318 - (place.Z + 190) * 0.95f / depth);
        }
    });
}
