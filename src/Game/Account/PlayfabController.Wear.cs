using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

public partial class PlayfabController
{
    /// <summary>Saves what a drive has done to a car. Each value changes here only when the server has saved it.</summary>
    /// <param name="totalKmIE">The distance of this drive, as <see cref="CarWear"/> counts it.</param>
    public Task StartSaveOilAndTiresEn(string carIDIE, float oilLevelIE, float tiresConditionIE, float totalKmIE) =>
        Finish(SaveOilAndTires(carIDIE, oilLevelIE, tiresConditionIE, totalKmIE));

    private async Task SaveOilAndTires(string carId, float oil, float tires, float distance)
    {
        if (!CarPark.Now.Cars.TryGetValue(carId, out var car)) return;
        if ((await ServerApi.Cars.ReduceOil(carId, oil)).Success) car.oil = oil;
        await Rest();
        if ((await ServerApi.Cars.ReduceTires(carId, tires)).Success) car.tires = tires;
        await Rest();
        if (await ServerApi.Cars.AddOdometer(carId, distance) is { Success: true, Data: var total }) car.odometer = total;

        // The requests go out a second apart; at once when the game closes or changes garages, which waits for them.
        Task Rest() => isEnding ? Task.CompletedTask : Pause(1);
    }
}
