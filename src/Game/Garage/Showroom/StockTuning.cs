using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Showroom;

/// <summary>How cars for sale look before anybody owns them.</summary>
public static class StockTuning
{
    private const string Plate = "Orvo";

    /// <summary>As a model leaves the works.</summary>
    public static CarInstanceTuning Of(string model)
    {
        var tuning = OrvoSettings.Economy.Car(model)?.Stock() ?? new CarInstanceTuning();
        tuning.plate = Plate;
        return tuning;
    }

    public static CarInstanceTuning Of(CarPackData pack)
    {
        var tuning = pack.tuning ?? new CarInstanceTuning();
        tuning.plate = Plate;
        return tuning;
    }
}
