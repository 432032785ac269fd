using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Garage.Views;
using Orvo.Places;
using Orvo.Places.Halls;

namespace Orvo.Lab;

/// <summary>
/// Photographs the signs over the car's parts, and every close-up of the tuning, beside the panels that are open there, with the last part chosen, and
/// ends. The pictures, one for each car, go to --sheet FOLDER, or to the current one; --car NAME,NAME chooses some cars, --parts bKit,splr some close-ups.
/// </summary>
[Scene("TuningSheet")]
public static class TuningSheet
{
    public static IEnumerable Build()
    {
        foreach (var step in OldGarage.Build()) yield return step;
        new SceneObject("Photographer").Add<TuningPhotographer>();
    }
}

/// <summary>Opens one kind of tuning after the other, from either side of the car.</summary>
public sealed class TuningPhotographer : Photographer
{
    private const int Columns = 4;
    private const float FromTheLeft = 120, FromTheRight = 240;

    private static readonly TunningType[] Kinds =
    [
        TunningType.gls, TunningType.bHood, TunningType.discs, TunningType.acsry, TunningType.plt, TunningType.bBack, TunningType.bFront, TunningType.bSide,
        TunningType.splr, TunningType.bKit, TunningType.fWing, TunningType.rWing, TunningType.roof, TunningType.hLights, TunningType.rLights,
        TunningType.mirrors,
    ];

    protected override IEnumerator Shoot()
    {
        yield return Wait.Seconds(1);
        CarPark.Now.Extensions.Add(GarageExtension.BalancingStand);
        var (screens, cameras, cars) = (UiController.instance!, CamGarage.Instance!, CarManager.instance!);
        foreach (var id in Models)
        {
            var car = new CarInfo { carId = id, carName = id };
            (CarPark.Now.Cars, CarPark.Now.Tuning[id]) = (new() { [id] = car }, StockTuning.Of(id));
            // Another car may still be on its way into the garage.
            while (cars.currentCarInstanceId != id)
            {
                var building = cars.CreateCar(car);
                yield return Wait.Until(() => building.IsCompleted);
                yield return null;
            }
            yield return Wait.Seconds(4);
            var sheet = new PictureSheet(Screen.Width / 2, Screen.Height / 2, Columns);
            foreach (var heading in new[] { FromTheLeft, FromTheRight })
            {
                screens.SwitchScreen(ScreenId.BodyTuning);
                cameras.OrbitCam.X.Value = heading;
                yield return Take(sheet);
                foreach (var kind in Kinds)
                {
                    if (!IsChosen(kind)) continue;
                    screens.SwitchScreen(ScreenId.BodyTuning);
                    cameras.OrbitCam.X.Value = heading;
                    screens.ShowTuningGroups(kind);
                    cameras.ActivateGarageTuningCam((int)kind);
                    // Taken from the left already: this close-up has only one side.
                    if (heading == FromTheRight && cameras.TuningCamera?.View.Index == (int)kind) continue;
                    yield return null;
                    if (screens.Object.GetInChildren<TunningDetail>().LastOrDefault()?.Object.Get<Toggle>() is { } part) part.Value = true;
                    yield return Take(sheet);
                }
            }
            sheet.Save(Path.Combine(LabOptions.Sheet.Value ?? ".", id + ".png"));
        }
    }

    private static IEnumerator Take(PictureSheet sheet)
    {
        // The camera moves there meanwhile. Nothing is drawn between the pictures, which saves most of the time.
        yield return Wait.Seconds(1.5f);
        Renderer.Rests = false;
        for (var frame = 0; frame < 3; frame++) yield return null;
        yield return Wait.EndOfFrame;
        sheet.Add(Halve(Renderer.Capture()));
        Renderer.Rests = true;
    }

    private static Texture Halve(Texture picture)
    {
        var (pixels, width, height) = (picture.Pixels!, picture.Width / 2, picture.Height / 2);
        var made = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                for (var channel = 0; channel < 4; channel++)
                {
                    var from = (y * 2 * picture.Width + x * 2) * 4 + channel;
                    var below = from + picture.Width * 4;
                    made[(y * width + x) * 4 + channel] =
                        (byte)((pixels[from] + pixels[from + 4] + pixels[below] + pixels[below + 4]) / 4);
                }
        return new Texture(width, height, made);
    }
}
