/*
 * Offers one kind of drive for a car, at a single price from the settings whichever kind it is. Of
 * finds the present drive from the player's own tuning record, given the model's stock drive, or
 * takes the stock drive when there is no record.
 */
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>Which wheels the engine drives.</summary>
public sealed class DriveChoice(CarSkin car, WheelType type) : TuningChoice(car)
{
    public override bool IsWorn => Of(Car) == type;

    public override Price Price => new(Currency.GL, OrvoSettings.Instance.wheelTypeChangePrice);

    public override bool ClosesScreen => true;

    /// <summary>A car that nobody has changed is driven as it left the works.</summary>
    public static WheelType Of(CarSkin car) =>
        CarList.DriveOf(car.CarName) is var stock && CarPark.Now.Tuning.GetValueOrDefault(car.CarID) is { } own ? own.DriveOf(stock) : stock;

    protected override CarLook TryOn(CarLook worn) => worn with { Drive = type };

    public override async Task<Reply<CarInstanceTuning>> Take()
    {
        var reply = await Server.SetWheelType(Car.CarID, type);
        // A refusal goes back to the caller unreported, so only accepted changes are counted.
        if (!reply.Success) return reply;
        PlayfabController.ReportAppMetricaEvent("ChangeWheelType", type.ToString(), Car.CarName);
        return reply;
    }
}
