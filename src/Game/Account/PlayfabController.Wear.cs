using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

public partial class PlayfabController
{
    /// <summary>Keeps what a drive has done to a car. Each value counts once the server has it; one that fails stays as it was.</summary>
    /// <param name="totalKmIE">The distance of this drive.</param>
    public async Task StartSaveOilAndTiresEn(string carIDIE, float oilLevelIE, float tiresConditionIE, float totalKmIE)
    {
        const float SecondsBetween = 1;
        if (!userCars.TryGetValue(carIDIE, out var car)) return;
        CarPark.Now.LastDriven = carIDIE;
        if ((await ServerApi.Cars.ReduceOil(carIDIE, oilLevelIE)).Success) car.oil = oilLevelIE;
        await Pause(SecondsBetween);
        if ((await ServerApi.Cars.ReduceTires(carIDIE, tiresConditionIE)).Success) car.tires = tiresConditionIE;
        await Pause(SecondsBetween);
        if (await ServerApi.Cars.AddOdometer(carIDIE, totalKmIE) is { Success: true, Data: var total }) car.odometer = total;
    }
}
