using Orvo.Game.Vehicle;

namespace Orvo.Content;

/// <summary>A car for the test ground.</summary>
public static class DriveCar
{
    public static Tarvo_CarControllerV3 Build(Vector3 place, Color paint)
    {
        var thing = new SceneObject("Car");
        thing.Transform.Position = place;
        var car = BareCar.Build(thing, new CarMeasures { Wheelbase = 2.62f, Track = 1.64f });
        (car.useNOS, car.NoS, car.NosCapacity) = (true, 100, 100);
        Dress(car, paint);
        _ = BareCar.Start(car);
        return car;
    }

    private static void Dress(Tarvo_CarControllerV3 car, Color paint)
    {
        var looks = GalleryCar.Build(car.Object, paint);
        car.chassis = looks;
        looks.Add<Tarvo_Chassis>().Init(car);
        var wheels = looks.Transform.Children.Where(part => part.Object.Name == "Tyre").ToList();
        foreach (var wheel in wheels)
        {
            var place = wheel.LocalPosition;
            var model = car.wheelTransforms.MinBy(model => Vector3.Distance(model!.LocalPosition, place))!;
            wheel.SetParent(model, keepWorld: false);
            wheel.LocalPosition = Vector3.Zero;
        }
    }
}
