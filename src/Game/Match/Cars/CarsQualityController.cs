using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Cars;

/// <summary>Lets other players' cars rest while they are far from the camera: nobody sees their springs work, or hears their engines, from there.</summary>
public sealed class CarsQualityController : Component
{
    /// <summary>Metres beyond the setting: a car wakes up before one can tell the difference.</summary>
    private const float Reserve = 60;
    private const int FramesBetweenLooks = 10;

    private readonly List<LerpCar> AllCars = new(10);

    private static float lowQualityDistance => OrvoSettings.Instance.oponentsPhysicDisableThreshold + Reserve;

    public void RegisterCar(LerpCar car)
    {
        if (!AllCars.Contains(car)) AllCars.Add(car);
        car.InitQualityControl();
        EvaluateCarQuality(car, forced: true);
    }

    /// <param name="forced">Sets the quality even if it is what the car has already.</param>
    public static void EvaluateCarQuality(LerpCar car, bool forced)
    {
        if (Tarvo_Camera.Instance is not { } eye) return;
        var isNear = Vector3.DistanceSquared(car.Position, eye.thisCam.Transform.Position) < lowQualityDistance * lowQualityDistance;
        if (forced || isNear != car.IsHighQuality) car.SetCarQuality(isNear);
    }

    protected override void OnFrame()
    {
        if (Clock.Frame % FramesBetweenLooks != 0) return;
        for (var i = AllCars.Count - 1; i >= 0; i--)
            if (AllCars[i].IsDestroyed) AllCars.RemoveAt(i);
            else EvaluateCarQuality(AllCars[i], forced: false);
    }
}
