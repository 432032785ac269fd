using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>What a car's power and handling, each 0 to 1, make of it.</summary>
public static class CarPower
{
    public static void Apply(Tarvo_CarControllerV3 car, float acceleration, float handling)
    {
        (acceleration, handling) = (Math.Clamp(acceleration, 0, 1), Math.Clamp(handling, 0, 1));
        car.engineTorque = 1700 + 1550 * acceleration;
        car.gearShiftingDelay = 0.25f - 0.2f * acceleration;
        car.maxEngineRPM = 6000 + 3000 * acceleration;
        if (acceleration >= 0.35f) car.totalGears = acceleration >= 0.65f ? 7 : 6;
        car.maxspeed = 160 + 190 * acceleration;

        var lead = OrvoSettings.Instance.coefAM.Evaluate(handling - acceleration);
        car.Mass = 1500 - 400 * handling;
        car.highspeedsteerAngleAtspeed = 100;
        car.steerAngle = car.orgSteerAngle = Math.Clamp(30 + 30 * lead, 15, 60);
        car.highspeedsteerAngle = Math.Clamp(16 + 14 * lead, 9, 30);
        car.brakeTorque = 2500 + 10000 * handling;
        car.ABSThreshold = 0.5f - 0.45f * handling;
    }
}
