using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Places;
using Orvo.Workshop.Carmaking;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>
/// One car from eight sides, with the parts and paint of the command line: --car NAME --parts 4. The Space key chooses others at random.
/// --sheet FILE.png saves all cars, or those of --car NAME,NAME, in one picture and ends.
/// </summary>
[Scene("CarSheet", Furniture.None)]
public static class CarSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(sky => sky.Look = LabOptions.Studio ? SkyLook.Studio : SkyLook.Day);
        if (LabOptions.Sheet.Value is { } file) new SceneObject("Photographer").Add<CarPhotographer>().File = file;
        else new SceneObject("Turntables").Add<CarTurntables>();
    }

    /// <summary>Heading and height in degrees, and distance: front quarter, side, rear quarter, nose, low nose, tail, from above, low tail.</summary>
    internal static readonly (float Heading, float Height, float Distance)[] Views =
        [(38, 8, 7.5f), (90, 3, 8), (218, 12, 7.5f), (0, 4, 7.5f), (25, 1, 7), (180, 4, 7.5f), (318, 32, 8), (155, 2, 7)];

    /// <summary>Chooses parts, paint, rims and stance at random.</summary>
    internal static CarLook DressAtRandom(CarLook look, Random dice)
    {
        // Place 1 is the kit's. Most cars get none, as it would replace all other parts.
        FittedParts parts = [.. CarSpawner.TuningPointsNames.Select((_, place) =>
            dice.NextDouble() < (place == 1 ? 0.75 : 0.35) ? 0 : dice.Next(look.Config.CountAt(place)))];
        var (rim, offset) = (new Rim(dice.Next(5), dice.Next(4)), dice.NextSingle());
        return look with
        {
            Parts = parts,
            Paint = new Coat(Color.FromHsv(dice.NextSingle(), 0.35f + 0.6f * dice.NextSingle(), 0.25f + 0.7f * dice.NextSingle()), dice.Next(6)),
            Front = look.Front with { Rim = rim, Stance = new Stance(offset, dice.NextSingle(), dice.NextSingle() / 2) },
            Rear = look.Rear with { Rim = rim, Stance = new Stance(offset, dice.NextSingle(), dice.NextSingle() / 2) },
        };
    }
}

/// <summary>Shows a car from eight sides at once, one of them large.</summary>
public sealed class CarTurntables : Component
{
    private readonly Random dice = new();
    private readonly List<Camera> cameras = [];

    protected override void OnWake()
    {
        Stagecraft.Floor(null, 30, Vector3.Zero);
        var canvas = Canvas.Create("Views");
        // The small views run down the right side and along the lower edge of the large one.
        for (var i = 0; i < CarSheet.Views.Length; i++)
        {
            var camera = new SceneObject("Camera").Add<Camera>();
            cameras.Add(camera);
            var (column, row, size) = i == 0 ? (0, 0, 3) : i < 5 ? (3, i - 1, 1) : (i - 5, 3, 1);
            canvas.Holds(CameraView(camera).Size(480 * size, 270 * size).Pin(Place.TopLeft, 480 * column, -270 * row));
        }
        Show(look => CarPhotographer.Dress(look, 0, dice));
    }

    protected override void OnFrame()
    {
        if (Orvo.Engine.Input.Devices.WasPressed(Orvo.Engine.Input.Key.Space)) Show(look => CarSheet.DressAtRandom(look, dice));
    }

    private void Show(Func<CarLook, CarLook> dress)
    {
        Object.DestroyChildren();
        var id = CarList.IdOf(PlayOptions.Car.Value ?? "") ?? CarWorkshop.Cars[0].Id;
        CarSkin.Show(dress(CarLook.Stock(id)), Object);
        for (var i = 0; i < cameras.Count; i++) CarFraming.Aim(cameras[i], CarWorkshop.Config(id)!.triggerTRS, CarSheet.Views[i]);
    }
}

/// <summary>Takes a row of pictures of every car and saves them as one.</summary>
public sealed class CarPhotographer : Photographer
{
    public string File { get; set; } = "";

    protected override IEnumerator Shoot()
    {
        var dice = new Random(LabOptions.Seed);
        // Below 1 the cars look as they do from farther away.
        if (LabOptions.Detail.Value is { } detail) Quality.DetailDistance = detail;
        var ids = Models.ToList();
        var shots = LabOptions.Views.Value is { } views ? Math.Clamp(int.Parse(views), 1, CarSheet.Views.Length) : 3;
        var columns = shots == 4 ? 2 : Math.Min(shots, 3);
        var (width, height) = ids.Count == 1 ? (960, 540) : (560, 315);
        var rows = (shots + columns - 1) / columns;
        var sheet = new byte[columns * width * ids.Count * rows * height * 4];
        using var target = new RenderTexture(width * 2, height * 2);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Target = target;
        Stagecraft.Floor(null, 14, Vector3.Zero);
        for (var number = 0; number < ids.Count; number++)
        {
            var car = CarSkin.Show(Dress(CarLook.Stock(ids[number]), number, dice), null,
                static skin => (skin.IsSimple, skin.IsMerged) = (LabOptions.Low, LabOptions.Merged));
            if (LabOptions.Open) car.Open(1);
            yield return null;
            for (var shot = 0; shot < shots; shot++)
            {
                CarFraming.Aim(camera, CarWorkshop.Config(ids[number])!.triggerTRS, CarSheet.Views[shot]);
                camera.FieldOfView /= LabOptions.Zoom;
                camera.Render();
                Shrink(target.Read().Pixels!, (width, height), sheet, columns * width, shot % columns * width, (number * rows + shot / columns) * height);
            }
            car.Object.Destroy();
        }
        Pictures.Save(new Texture(columns * width, ids.Count * rows * height, sheet), File);
    }

    /// <summary>Dresses a car as the command line says. From a list of pictures, paints or rims there, each car gets the next one.</summary>
    internal static CarLook Dress(CarLook look, int number, Random dice)
    {
        var parts = LabOptions.Parts.Value;
        if (parts == "random") look = CarSheet.DressAtRandom(look, dice);
        else if (parts.StartsWith("kit")) look = look.With(TunningType.bKit, int.Parse(parts[3..]));
        // The first two places are the car itself and the kit, which would replace all other parts.
        else look = look with { Parts = [0, 0, .. Enumerable.Range(2, 11).Select(place => Math.Min(look.Config.CountAt(place) - 1, int.Parse(parts)))] };
        if (Choice(LabOptions.Picture) is { } picture) look = look with { Texture = new Decal(picture, Color.White) };
        if (Choice(LabOptions.Paint) is { } paint) look = look with { Paint = look.Paint with { Kind = int.Parse(paint) } };
        if (Choice(LabOptions.Rim) is { } rim) look = look with { Front = look.Front with { Rim = RimOf(rim) }, Rear = look.Rear with { Rim = RimOf(rim) } };
        return look;

        string? Choice(string? choices) => choices is not null ? choices.Split(',')[number % choices.Split(',').Length] : null;
    }

    /// <summary>A rim by its group and number: 2:3.</summary>
    private static Rim RimOf(string text)
    {
        var parts = text.Split(':');
        return new Rim(int.Parse(parts[0]), int.Parse(parts[1]));
    }

    // Four pixels become one: smooth edges without help from the card.
    private static void Shrink(byte[] from, (int Width, int Height) size, byte[] to, int stride, int left, int top)
    {
        for (var y = 0; y < size.Height; y++)
        {
            for (var x = 0; x < size.Width; x++)
            {
                var source = (2 * y * 2 * size.Width + 2 * x) * 4;
                for (var channel = 0; channel < 4; channel++)
                    to[((top + y) * stride + left + x) * 4 + channel] = (byte)((from[source + channel] + from[source + 4 + channel]
                        + from[source + 8 * size.Width + channel] + from[source + 8 * size.Width + 4 + channel] + 2) / 4);
            }
        }
    }
}
