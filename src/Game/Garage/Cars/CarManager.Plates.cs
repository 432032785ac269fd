using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Cars;

// The text on the number plate.
public sealed partial class CarManager
{
    private const int ShortestPlate = 3;
    public const int LongestPlate = 8;

    public static Price PlatePrice => new(OrvoSettings.Economy.Services.Plate);

    /// <summary>The key of the message that says why a text can't stand on a plate; null when it can.</summary>
    public static string? CheckPlate(string text)
    {
        if (text.Length is < ShortestPlate or > LongestPlate) return "plateLenghtError";
        if (!PlateSigns().IsMatch(text)) return "plateSymbolsError";
        // True for a clean text.
        return ObsceneWordsFilter.GetBoolFiltered(text.ToLowerInvariant()) ? null : "filteredError";
    }

    /// <summary>Buys a new plate. False when the old one stays.</summary>
    public async Task<bool> ChangeCarPlates(string text)
    {
        if (currentCar is not { } car) return false;
        if (UiController.ShowDonateOffer(PlatePrice)) return false;
        if (CheckPlate(text) is { } fault)
        {
            AnimationManager.ShowRefusal(Texts(fault));
            return false;
        }
        var made = await ServerApi.Cars.Tuning.SetPlate(car.carId, text.ToUpperInvariant()).Told();
        if (!made) return false;
        if (CarPark.Now.Tuning.TryGetValue(car.carId, out var own)) own.plate = made.Data.plate;
        if (currentCarInstanceId == car.carId) currentCarSkin?.Wear(CarLook.Own(car));
        return true;
    }

    [GeneratedRegex(@"^[a-zA-Z0-9]+\z")]
    private static partial Regex PlateSigns();
}
