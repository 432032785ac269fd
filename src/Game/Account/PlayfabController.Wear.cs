using System.Globalization;
using Orvo.Contract.Scripts;

namespace Orvo.Game.Account;

public partial class PlayfabController
{
    /// <summary>Keeps what a drive has done to a car. Each value counts once the server has it; one that fails stays as it was.</summary>
    /// <param name="totalKmIE">The distance of this drive.</param>
    public async Task StartSaveOilAndTiresEn(string carIDIE, float oilLevelIE, float tiresConditionIE, float totalKmIE)
    {
        const float SecondsBetween = 1;
        if (!userCars.TryGetValue(carIDIE, out var car)) return;
        await Try(async () =>
        {
            await Answer(CarScripts.ReduceOil, new WearLevel(carIDIE, oilLevelIE));
            car.oil = oilLevelIE;
        });
        await Pause(SecondsBetween);
        await Try(async () =>
        {
            await Answer(CarScripts.ReduceTires, new WearLevel(carIDIE, tiresConditionIE));
            car.tires = tiresConditionIE;
        });
        await Pause(SecondsBetween);
        await Try(async () =>
        {
            if (float.TryParse(await Answer(CarScripts.AddOdometer, new Distance(carIDIE, totalKmIE)), CultureInfo.InvariantCulture, out var total)) car.odometer = total;
        });
    }
}
