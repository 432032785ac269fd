using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Places;
using Orvo.Workshop.Carmaking;

namespace Orvo.Lab;

/// <summary>
/// Photographs cars so close up that one sees how they are made, lamps, grille, wheel and cabin, and ends. The pictures, one for each car, go to
/// --sheet FOLDER, or to the current one; --car NAME,NAME chooses some cars, --sky day, evening, dusk, night or studio the light, and --lamps switches
/// the cars' own on.
/// </summary>
[Scene("CarCloseUps", Furniture.None)]
public static class CarCloseUps
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = Photographer.Light;
        new SceneObject("Photographer").Add<CloseUpPhotographer>();
    }
}

/// <summary>Walks round one car after the other and keeps what he sees.</summary>
public sealed class CloseUpPhotographer : Photographer
{
    private const int Width = 880, Height = 500, Columns = 3;

    protected override IEnumerator Shoot()
    {
        var folder = LabOptions.Sheet.Value ?? ".";
        var lamps = LabOptions.Lamps ? 1 : 0;
        // The headlights, and the tail lamps.
        CarMaterials.Details.Set("_EmissMask3", lamps).Set("_EmissMask2", lamps);
        using var target = new RenderTexture(Width, Height);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Target, camera.Near) = (target, 0.05f);
        Stagecraft.Floor(null, 40, Vector3.Zero);
        foreach (var id in Models)
        {
            var thing = CarSkin.Show(id).Object;
            // Parts that move by themselves take their places first.
            for (var frame = 0; frame < 3; frame++) yield return null;
            Console.WriteLine($"{id}: {Triangles(thing, wheels: false)} triangles and {Triangles(thing, wheels: true)} on its wheels");
            var views = Views(CarWorkshop.Design(id)).ToArray();
            var sheet = new PictureSheet(Width, Height, Columns);
            for (var i = 0; i < views.Length; i++)
            {
                var (goal, heading, rise, distance) = views[i];
                var (turn, up) = (heading * Maths.ToRadians, rise * Maths.ToRadians);
                camera.Transform.Position = goal + distance * new Vector3(MathF.Sin(turn) * MathF.Cos(up), MathF.Sin(up), MathF.Cos(turn) * MathF.Cos(up));
                camera.Transform.LookAt(goal);
                camera.FieldOfView = 24;
                camera.Render();
                sheet.Add(target.Read());
            }
            thing.Destroy();
            sheet.Save(Path.Combine(folder, id + ".png"));
        }
    }

    /// <summary>Counts the triangles of the car's wheels, or those of everything else.</summary>
    private static int Triangles(SceneObject car, bool wheels) =>
        car.Transform.Children.Where(part => (part.Object.Name == "WheelsVisuals") == wheels).SelectMany(part => part.Object.GetInChildren<MeshRenderer>())
            .Sum(part => part.Mesh?.Triangles.Sum(corners => corners.Length) / 3 ?? 0);

    /// <summary>What is looked at, from which heading and height in degrees, and from how far.</summary>
    private static IEnumerable<(Vector3 Goal, float Heading, float Rise, float Distance)> Views(CarDesign design)
    {
        var (body, wheels, trim) = (design.Body, design.Wheels, design.Trim);
        var side = body.Width[body.Front];
        yield return (new(side * 0.62f, body.Edge[body.Front] * 0.95f, body.Front - 0.1f), 22, 10, 1.7f);
        yield return (new(side * 0.62f, body.Edge[body.Rear] * 0.88f, body.Rear + 0.1f), 158, 10, 1.7f);
        yield return (new(-wheels.Track, wheels.Radius, wheels.Front), -68, 8, 1.7f);
        yield return (new(0, body.Edge[body.Front] * 0.72f, body.Front), 8, 6, 2.7f);
        yield return (new(0.3f, trim.SeatHeight + 0.5f, trim.SeatRows[0] + 0.3f), 62, 16, 2.5f);
        yield return (new(0, 0.62f, 0), 36, 9, 7.2f);
        // The car as its driver sees it most of the time.
        yield return (new(0, 0.6f, body.Rear), 180, 17, 6);
        yield return (new(0, 0.6f, 0), 146, 15, 7.6f);
        yield return (new(0, 0.6f, 0), 90, 6, 8.5f);
    }
}
