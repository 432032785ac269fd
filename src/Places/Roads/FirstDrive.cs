using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Places.Screens;

namespace Orvo.Places.Roads;

/// <summary>Puts the player at the wheel of his car, where no match does it.</summary>
internal static class FirstDrive
{
    public static Tarvo_CarControllerV3 Begin(Vector3 place, Quaternion heading)
    {
        var own = CarPark.Now.Current is { carId: not "" } known ? known : null;
        var car = DrivenCar.Build(own is not null ? CarLook.Own(own) : CarLook.Last, place + Vector3.UnitY * 0.1f);
        if (own is { carInstalledCards.Count: > 0 }) car.Tacom.DriveByCardsOf(own);
        car.Transform.Rotation = heading;
        car.Object.Add<DriveGuide>();
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        car.lowBeamHeadLightsOn = Sky.Current.Night > 0.2f;
        // It films from a little above, so that the road stays below its lens.
        new SceneObject("Film car").Add<Tarvo_CinematicCamera>().Transform.LocalAngles = new Vector3(8, 0, 0);
        Tarvo_Camera.Instance!.SetTarget(car.Object);
        WayBack.Add(DrivingScreen.Build());
        return car;
    }
}
