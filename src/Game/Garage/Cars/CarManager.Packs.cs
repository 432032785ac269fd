using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage.Cars;

// Cars that came in a pack: bought for money, won, or given. The server hands them over one at a time.
public sealed partial class CarManager
{
    /// <summary>False while a car that came in a pack is being taken over. Nothing in the game reads it.</summary>
    public bool isCarPackChecked { get; private set; } = true;

    /// <summary>Takes over the car that a purchase or a prize has just brought, and shows it.</summary>
    public async Task CheckCarPackAfterPurchase()
    {
        var awaited = CarPark.Now.AwaitedPacks;
        CarPark.Now.AwaitedPacks = 0;
        isCarPackChecked = false;
        try
        {
            // Several cars may have been won away from the garage: only the last one is shown.
            while (--awaited > 0 && await CheckCarPackAsync()) { }
            // Often no car is waiting. That is no failure, so the player is not told.
            var reply = await ServerApi.Cars.CheckAvailablePacks().WithSign();
            if (!reply || IsDestroyed) return;
            await TakePack(reply.Data);
            await AddCarAfterPurchase(reply.Data.CarId, reply.Data.Model, reply.Data.Pack);
        }
        finally
        {
            isCarPackChecked = true;
        }
    }

    /// <summary>Takes over a car that waits for the player, without showing it to him. False when none was waiting.</summary>
    public static async Task<bool> CheckCarPackAsync()
    {
        var reply = await ServerApi.Cars.CheckAvailablePacks();
        if (!reply.Success) return false;
        await TakePack(reply.Data);
        await PlayfabController.instance!.AddUserCarRoutine(reply.Data.CarId, reply.Data.Model, newCar: true, reply.Data.Pack);
        return true;
    }

    private static async Task TakePack(PackCar car)
    {
        ReportNewCar(car.Model);
        WheelFitment.GetAndSaveSettingsFromPack(car.CarId, car.Pack);
        if (!Bonuses.Now.BoughtPacks.Contains(car.Pack)) Bonuses.Now.BoughtPacks.Add(car.Pack);
        try
        {
            await PlayfabController.instance!.GetUserInvertory();
        }
        catch (BackendException problem)
        {
            // The player has his car even if what came with it can't be read yet.
            Log.Warn($"What came with {car.Pack} could not be read yet: {problem.Message}");
        }
    }
}
