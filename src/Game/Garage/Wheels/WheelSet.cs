/*
 * Holds the wheels of both axles and the smoke as plain values, apart from the car that wears
 * them. WheelSet.On reads them from a CarSkin and PutOn writes the same properties back, so a
 * value added to one must be added to the other. ToDisks, ToTires and ToCloud turn them into
 * contract records, in which parts go by the Instance of their shop part and colours are hex text.
 */
using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage.Wheels;

/// <summary>The wheels of one axle.</summary>
public readonly record struct AxleWheels(int Group, int Rims, int Paint, Color Color, int Tyres, int Label, Color LabelColor, int Radius,
    float Height, float Width)
{
    /// <summary>What of it is sold: rims, tyres and their lettering.</summary>
    public IEnumerable<ShopPart> Parts(CarConfig car)
    {
        // Rims are found by group and number together, while tyres and lettering are looked up in
        // group 0.
        yield return ShopParts.Shared(TunningType.discs, Group, Rims);
        // Every car has left the works on tyres that suit it; those are nobody's to buy.
        yield return ShopParts.Shared(TunningType.tires, 0, Tyres == car.stockTires ? 0 : Tyres);
        // The parts are worked out anew each time the sequence is gone through, so keep a copy if
        // it is needed more than once.
        yield return ShopParts.Shared(TunningType.labels, 0, Label);
    }

    /// <summary>
    /// The paint kind and colour go along whichever rims are chosen.
    /// </summary>
    internal Paintable RimsRecord => new()
    {
        id = ShopParts.Shared(TunningType.discs, Group, Rims).Instance,
        paint = new Paint { type = Paint, color = Color.ToHex() },
    };

    /// <summary>
    /// Factory tyres are written with a null id, whereas Parts lists them as part 0. If stockTires
    /// is 7, Tyres of 7 gives null and Tyres of 3 gives the Instance of shared part 3. The measures
    /// and the lettering are written in both cases.
    /// </summary>
    internal TireInfo TyreRecord(CarConfig car) => new()
    {
        id = Tyres == car.stockTires ? null : ShopParts.Shared(TunningType.tires, 0, Tyres).Instance,
        height = Height,
        width = Width,
        radius = Radius,
        label = new Colorable { id = ShopParts.Shared(TunningType.labels, 0, Label).Instance, color = LabelColor.ToHex() },
    };
}

/// <summary>All that the workshop changes on a car.</summary>
public sealed record WheelSet(AxleWheels Front, AxleWheels Rear, int Smoke, Color SmokeColor)
{
    /// <summary>Only this smoke has a colour.</summary>
    public const int PlainSmoke = 1;

    /// <summary>What the car shows.</summary>
    public static WheelSet On(CarSkin car) => new(
        new AxleWheels(car.SelectedFrontRimsGroup, car.SelectedFrontRims, car.RimsFrontPaintType, car.RimsFrontColor, car.SelectedFrontTires,
            car.SelectedFrontWheelsLabel, car.FrontWheelsLabelColor, car.SelectedFrontRimsRadius, car.SelectedFrontWheelsHeight, car.SelectedFrontWheelsWidth),
        new AxleWheels(car.SelectedRearRimsGroup, car.SelectedRearRims, car.RimsRearPaintType, car.RimsRearColor, car.SelectedRearTires,
            car.SelectedRearWheelsLabel, car.RearWheelsLabelColor, car.SelectedRearRimsRadius, car.SelectedRearWheelsHeight, car.SelectedRearWheelsWidth),
        car.CloudType, car.CloudC);

    /// <summary>Puts them on. The car does not build them yet.</summary>
    public void PutOn(CarSkin car)
    {
        (car.SelectedFrontRimsGroup, car.SelectedFrontRims, car.RimsFrontPaintType, car.RimsFrontColor) = (Front.Group, Front.Rims, Front.Paint, Front.Color);
        (car.SelectedRearRimsGroup, car.SelectedRearRims, car.RimsRearPaintType, car.RimsRearColor) = (Rear.Group, Rear.Rims, Rear.Paint, Rear.Color);
        (car.SelectedFrontTires, car.SelectedFrontWheelsLabel, car.FrontWheelsLabelColor) = (Front.Tyres, Front.Label, Front.LabelColor);
        (car.SelectedRearTires, car.SelectedRearWheelsLabel, car.RearWheelsLabelColor) = (Rear.Tyres, Rear.Label, Rear.LabelColor);
        (car.SelectedFrontRimsRadius, car.SelectedFrontWheelsHeight, car.SelectedFrontWheelsWidth) = (Front.Radius, Front.Height, Front.Width);
        (car.SelectedRearRimsRadius, car.SelectedRearWheelsHeight, car.SelectedRearWheelsWidth) = (Rear.Radius, Rear.Height, Rear.Width);
        (car.CloudType, car.CloudC) = (Smoke, SmokeColor);
    }

    /// <summary>
    /// Both axles are written, even if only one of them was changed.
    /// </summary>
    public Disks ToDisks() => new() { front = Front.RimsRecord, rear = Rear.RimsRecord };

    /// <summary>
    /// The car is needed only for its stockTires, against which each axle's tyres are compared.
    /// </summary>
    public Tires ToTires(CarConfig car) => new() { front = Front.TyreRecord(car), rear = Rear.TyreRecord(car) };

    /// <summary>
    /// The colour is written for each type, also for those that PlainSmoke's note says have none.
    /// </summary>
    public Cloud ToCloud() => new() { type = Smoke, color = SmokeColor.ToHex() };
}
