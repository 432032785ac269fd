/*
 * Shows cars for inspection, either live or as a saved picture. Build picks one of two components:
 * CarPhotographer when a sheet file is named, CarTurntables otherwise. Both get their cars from
 * CarPreview and their ground and random outfits from CarSheet. The photographer runs as a routine
 * that renders car by car into one byte array, saves it and quits.
 */
using Orvo.Content.Cars;

namespace Orvo.Content;

/// <summary>
/// One car from eight sides, with random parts and paint: --car NAME. Space dresses it anew.
/// --sheet FILE.png saves all cars, or the named one, in one picture and ends.
/// </summary>
[Scene("CarSheet")]
public static class CarSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(sky => sky.Look = SkyLook.Studio);
        if (App.Options.TryGetValue("sheet", out var file)) new SceneObject("Photographer").Add<CarPhotographer>().File = file;
        else new SceneObject("Turntables").Add<CarTurntables>();
    }

    /// <summary>Finds a car by its id or a part of it.</summary>
    internal static string? Find(string name) =>
        CarWorkshop.Cars.FirstOrDefault(car => car.Id.Contains(name, StringComparison.OrdinalIgnoreCase))?.Id;

    internal static CarDress Random(Random dice)
    {
        // One entry for each part slot, holding how many choices it has. Slots with 0 stay at part
        // 0 and use no roll. A slot with 4 gets part 0 with a chance of 0.4 + 0.6 / 4 = 0.55,
        // since the second roll can also give 0.
        var counts = new[] { 0, 0, 4, 4, 4, 3, 4, 5, 3, 3, 3, 3, 3 };
        return new CarDress
        {
            Parts = [.. counts.Select(count => count == 0 || dice.NextDouble() < 0.4 ? 0 : dice.Next(count))],
            Paint = Color.FromHsv(dice.NextSingle(), 0.35f + 0.6f * dice.NextSingle(), 0.25f + 0.7f * dice.NextSingle()),
            PaintType = dice.Next(6),
        };
    }

    internal static void Floor(SceneObject? parent, float radius, Vector3 place)
    {
        var floor = new SceneObject("Floor", parent).Add<MeshRenderer>();
        floor.Mesh = Shapes.Cylinder(radius, radius, 0.04f, 48);
        floor.Material = new Material("Lit").Set("_Color", Color.Hex("#4A4F57")).Set("_Smoothness", 0.3f);
        floor.Transform.LocalPosition = place - new Vector3(0, 0.02f, 0);
    }
}

/// <summary>Shows eight copies of a car, each turned an eighth further.</summary>
public sealed class CarTurntables : Component
{
    private readonly Random dice = new();

    protected override void OnWake()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 13;
        camera.Transform.Position = new Vector3(0, 13, -43);
        camera.Transform.LookAt(new Vector3(0, 0.6f, 0.6f));
        Dress(new CarDress());
    }

    protected override void OnFrame()
    {
        if (Orvo.Engine.Input.Devices.WasPressed(Orvo.Engine.Input.Key.Space)) Dress(CarSheet.Random(dice));
    }

    private void Dress(CarDress dress)
    {
        // Floors and cars are children of this object, while the camera is not, so clearing the
        // children leaves the camera in place. The copy keeps the loop independent of the list
        // that destroying may change.
        foreach (var old in Transform.Children.ToArray()) old.Object.Destroy();
        // A name that fits no car gives null, and the first car steps in.
        var id = CarSheet.Find(App.Options.GetValueOrDefault("car", "")) ?? CarWorkshop.Cars[0].Id;
        for (var i = 0; i < 8; i++)
        {
            // Two rows of four: x runs -7.8, -2.6, 2.6, 7.8, and the first four cars stand in the
            // row farther from the camera.
            var place = new Vector3((i % 4 - 1.5f) * 5.2f, 0, i < 4 ? 4.4f : -4.2f);
            CarSheet.Floor(Object, 2.5f, place);
            var car = CarPreview.Build(id, dress, Object);
            car.Transform.LocalPosition = place;
            car.Transform.LocalAngles = new Vector3(0, 150 + i * 45, 0);
        }
    }
}

/// <summary>Takes a row of pictures of every car and saves them as one.</summary>
public sealed class CarPhotographer : Component
{
    private const int Width = 560, Height = 320;

    /// <summary>
    /// One entry for each column of the sheet, in order. Distant eyes go with narrow angles, which
    /// flattens the perspective: the side view stands 16 away and sees 11 degrees.
    /// </summary>
    private static readonly (Vector3 Eye, Vector3 Target, float Angle)[] Views =
    [
        (new(4.9f, 1.5f, 6.4f), new(0, 0.52f, 0.05f), 21), (new(16, 1.0f, 0), new(0, 0.68f, 0), 11), (new(-4.9f, 1.9f, -6.4f), new(0, 0.55f, -0.05f), 21),
        (new(0, 1.0f, 12), new(0, 0.72f, 0), 12.5f), (new(0, 1.0f, -12), new(0, 0.72f, 0), 12.5f), (new(2.6f, 5.2f, 6.6f), new(0, 0.4f, 0), 22),
    ];

    public string File { get; set; } = "";

    protected override void OnStart() => StartRoutine(Shoot());

    private IEnumerator Shoot()
    {
        var wanted = App.Options.GetValueOrDefault("car", "");
        // A fixed seed makes random outfits repeat from one run to the next.
        var dice = new Random(7);
        var ids = CarWorkshop.Cars.Select(car => car.Id).Where(id => wanted.Split(',').Any(name => id.Contains(name, StringComparison.OrdinalIgnoreCase))).ToList();
        // Must not exceed the length of Views, because the column number is used as an index into
        // it.
        var columns = App.Options.TryGetValue("views", out var views) ? int.Parse(views) : 3;
        var sheet = new byte[columns * Width * ids.Count * Height * 4];
        // Twice the size of a cell in both directions, as Shrink needs two by two pixels for each
        // one it writes.
        using var target = new RenderTexture(Width * 2, Height * 2);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Target = target;
        CarSheet.Floor(null, 14, Vector3.Zero);
        for (var row = 0; row < ids.Count; row++)
        {
            // "random" rolls an outfit, "kit2" puts 2 in slot 1 and 0 elsewhere, and a plain
            // number goes into slots 2 to 12, capped at the highest part of each. So 3 gives 3, 3,
            // 3, 2, 3, 3 and then 2s. The caps are one below the counts in CarSheet.Random and
            // have to change with them.
            var dress = App.Options.TryGetValue("parts", out var parts)
                ? parts == "random" ? CarSheet.Random(dice) : parts.StartsWith("kit") ? new CarDress { Parts = [0, int.Parse(parts[3..]), .. new int[11]] } : new CarDress { Parts = [0, 0, .. new[] { 3, 3, 3, 2, 3, 4, 2, 2, 2, 2, 2 }.Select(most => Math.Min(most, int.Parse(parts)))] }
                : new CarDress();
            if (App.Options.ContainsKey("low")) dress = dress with { Low = true };
            if (App.Options.TryGetValue("picture", out var picture)) dress = dress with { Picture = picture };
            if (App.Options.ContainsKey("open")) dress = dress with { Open = 1 };
            var car = CarPreview.Build(ids[row], dress);
            // Gives the new car a frame in the scene before its pictures are taken.
            yield return null;
            for (var column = 0; column < columns; column++)
            {
                var (eye, aim, angle) = Views[column];
                camera.FieldOfView = angle;
                camera.Transform.Position = eye;
                camera.Transform.LookAt(aim);
                camera.Render();
                Shrink(target.Read().Pixels!, sheet, columns * Width, column * Width, row * Height);
            }
            // The views all aim at the same spot, so this car has to go before the next one is
            // photographed.
            car.Destroy();
        }
        Pictures.Save(new Texture(columns * Width, ids.Count * Height, sheet), File);
        App.Quit();
    }

    // Four pixels become one: smooth edges without help from the card.
    private static void Shrink(byte[] from, byte[] to, int stride, int left, int top)
    {
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                // A source row is 2 * Width pixels, or 8 * Width bytes, which is the step to the
                // pixel below; 4 bytes lead to the one on the right. The 2 added to the sum rounds
                // to nearest: 10, 10, 11, 11 gives 44 / 4 = 11.
                var source = (2 * y * 2 * Width + 2 * x) * 4;
                for (var part = 0; part < 4; part++)
                    to[((top + y) * stride + left + x) * 4 + part] = (byte)((from[source + part] + from[source + 4 + part] + from[source + 8 * Width + part] + from[source + 8 * Width + 4 + part] + 2) / 4);
            }
        }
    }
}
