/*
 * BoughtChoice puts the purchase before the fitting: Take buys the part if need be, then hands its
 * instance to Fit, which each kind of choice sends in its own way. PartChoice does so for body
 * parts through their PartPlace.
 */
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>A choice that is bought once, and is then the player's: he may fit it again whenever he likes.</summary>
public abstract class BoughtChoice(CarSkin car, ShopPart part) : TuningChoice(car)
{
    public ShopPart Part => part;

    /// <summary>
    /// An owned part costs 0 in its own currency.
    /// </summary>
    public override Price Price => part.IsOwned ? new Price(part.Price.currency, 0) : part.Price;

    public override ItemLock? Lock => base.Lock ?? part.Lock;

    public override async Task<Reply<CarInstanceTuning>> Take()
    {
        // A refused purchase ends here with its error and an empty tuning, and nothing is fitted.
        if (!part.IsOwned && await part.Buy() is { Success: false } refused)
            return new Reply<CarInstanceTuning>(refused.Error, refused.Message, new CarInstanceTuning());
        // Read only after the purchase, not before.
        return await Fit(part.Instance);
    }

    protected abstract Task<Reply<CarInstanceTuning>> Fit(string? instance);
}

/// <summary>A part of the body.</summary>
public sealed class PartChoice(CarSkin car, ShopPart part) : BoughtChoice(car, part)
{
    private readonly PartPlace place = PartPlace.Of(part.Kind)!;

    /// <summary>
    /// Null and empty text count as equal, so an unbought part without an instance would match an
    /// empty place; the ownership check rules that out.
    /// </summary>
    public override bool IsWorn => (place.Read(Worn) ?? "") == (Part.Instance ?? "") && Part.IsOwned;

    protected override CarLook TryOn(CarLook worn) => worn.With(Part.Kind, Part.Index, Car.CarID);

    protected override Task<Reply<CarInstanceTuning>> Fit(string? instance) => place.Send(Car.CarID, instance);
}
