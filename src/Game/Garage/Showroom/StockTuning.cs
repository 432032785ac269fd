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
        var offer = OrvoSettings.Economy.Car(model);
        var rims = new Paintable { paint = new Paint { type = (int)PaintType.Metallic, color = offer?.Rims } };
        return new CarInstanceTuning
        {
            plate = Plate,
            paint = new Paint { color = offer?.Paint },
            glass = new Glass { alpha = 1, color = "080A0C" },
            discs = new Disks { front = rims, rear = rims },
        };
    }

    public static CarInstanceTuning Of(CarPackData pack)
    {
        var tuning = pack.tuning ?? new CarInstanceTuning();
        tuning.plate = Plate;
        return tuning;
    }
}
