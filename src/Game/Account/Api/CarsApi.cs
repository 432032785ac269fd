using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

/// <summary>Cars and their performance cards. A <c>carId</c> is one car that the player has, a <c>model</c> a name in the price list.</summary>
public sealed class CarsApi
{
    private const string Oil = "oil";
    private const string Tires = "tir";
    private const string Odometer = "odo";

    public CarTuningApi Tuning { get; } = new();

    public Task<Reply<List<Character>>> GetUserCars() => Backend.GetCharacters().Read();

    /// <summary>Answers with the new car's id.</summary>
    public Task<Reply<string>> BuyCar(string model, Currency currency) => Once(CarScripts.Buy, new(model, currency)).Text();

    public Task<Reply> SellCar(string carId) => Once(CarScripts.Sell, new(carId)).Done();

    /// <summary>The models that are for sale.</summary>
    public Task<Reply<string[]>> GetAvailableCars() => Run(CarScripts.GetAvailable).Read<string[]>();

    public Task<Reply<CarColors[]>> GetDefaultColors(string[] models) => Run(CarScripts.GetDefaultColors, new(models)).Read<CarColors[]>();

    /// <summary>The cards that each model has when it leaves the works.</summary>
    public Task<Reply<DefaultCards[]>> GetCarANOM() => Run(CarScripts.GetDefaultCards).Read<DefaultCards[]>();

    /// <summary>Puts the next car that waits for the player, such as one from a pack, into his garage. Declined when none waits.</summary>
    public Task<Reply<PackCar>> CheckAvailablePacks() => Once(CarScripts.CheckPacks).Read(static answer => ContractJson.Read<string[]>(answer.d) switch
    {
        [var car, var model, var pack] => new PackCar(car, model, pack),
        [] => throw Failure(BackendErrorCode.Refused, "No car is waiting."),
        _ => null,
    });

    /// <summary>The cards on a car.</summary>
    public Task<Reply<List<ItemInstance>>> GetEquippedDetails(string carId, string model) =>
        Run(CarScripts.GetEquipped, new(carId, model)).Read<List<ItemInstance>>();

    public Task<Reply> EquipDetail(string carId, string detailId) => Run(CarScripts.EquipDetail, new(carId, detailId)).Done();

    public Task<Reply> SellDetails(string[] detailIds) => Once(CarScripts.SellDetails, new(detailIds)).Watched().Done();

    /// <summary>Wears down one of the car's cards, as a drive does, and answers with that card.</summary>
    public Task<Reply<ItemInstance>> ReduceDetailCondition(string carId) => Run(CarScripts.WearDetail, new(carId)).Read<ItemInstance>();

    /// <summary>Begins to repair a card. It is the only one in the answer.</summary>
    public Task<Reply<List<ItemInstance>>> RepairDetail(string detailId, string carId) =>
        Once(CarScripts.RepairDetail, new(detailId, carId)).Read<List<ItemInstance>>();

    /// <summary>Has the mechanic of the player's clan repair cards on a car, which is quicker. Answers with those that he has begun.</summary>
    public Task<Reply<List<ItemInstance>>> RepairDetailFromMechanic(string[] detailIds, string carId) =>
        Once(CarScripts.RepairDetailsByMechanic, new(detailIds, carId)).Read<List<ItemInstance>>();

    /// <param name="forGold">True when gold pays for it, false when an advert does.</param>
    public Task<Reply<ItemInstance>> SpeedUpDetailRepair(string detailId, string carId, bool forGold) =>
        Once(CarScripts.SpeedUpRepair, new(detailId, carId, forGold)).Read<ItemInstance>();

    /// <summary>Ends a repair whose time is up, and answers with the card.</summary>
    public Task<Reply<ItemInstance>> CheckDetailRepair(string detailId, string carId) =>
        Once(CarScripts.CheckRepair, new(detailId, carId)).Read<ItemInstance>();

    public async Task<Reply<CarWear>> GetOilTiresAndOdo(string carId)
    {
        return (await Backend.GetCharacterData(carId, Oil, Tires, Odometer).Read()).Select(static known =>
            new CarWear(Number(known, Oil, 1), Number(known, Tires, 1), Number(known, Odometer, 0)));

        static float Number(Dictionary<string, string> known, string key, float usual) =>
            known.TryGetValue(key, out var text) ? ContractJson.Read<float>(text) : usual;
    }

    /// <param name="level">What is left, 0 to 1. The server never raises it.</param>
    public Task<Reply> ReduceOil(string carId, float level) => Run(CarScripts.ReduceOil, new(carId, Math.Clamp(level, 0, 1))).Done();

    /// <inheritdoc cref="ReduceOil"/>
    public Task<Reply> ReduceTires(string carId, float level) => Run(CarScripts.ReduceTires, new(carId, Math.Clamp(level, 0, 1))).Done();

    /// <param name="currency"><see cref="Currency.RV"/> for an advert.</param>
    public Task<Reply<CarRewardedVideoData>> FixOil(string carId, Currency currency) =>
        Once(CarScripts.FixOil, new(carId, currency)).Read<CarRewardedVideoData>();

    public Task<Reply<CarRewardedVideoData>> FixTires(string carId, Currency currency) =>
        Once(CarScripts.FixTires, new(carId, currency)).Read<CarRewardedVideoData>();

    /// <summary>Adds a drive, and answers with the car's whole distance, both in units of <see cref="CarWear"/>.</summary>
    public Task<Reply<float>> AddOdometer(string carId, float distance) => Run(CarScripts.AddOdometer, new(carId, distance)).Read<float>();
}

/// <summary>A car that came in a pack.</summary>
public sealed record PackCar(string CarId, string Model, string Pack);

/// <summary>Oil and tyres from 0 to 1, and the distance driven in the odometer's own units, which dashboards show as kilometres.</summary>
public readonly record struct CarWear(float Oil, float Tires, float Odometer);
