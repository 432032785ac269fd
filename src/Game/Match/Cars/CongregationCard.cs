using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Cars;

/// <summary>What a player tells the others about the car that he shows, as one text: stats, class, races, wins, and its performance cards.</summary>
public sealed class CongregationCard
{
    private const int CardsOfCar = 9;
    /// <summary>A text with more letters is not read.</summary>
    private const int LongestText = 2000;

    private static readonly string[] Wins =
        ["totalracewins", "totaldriftwins", "totalcrownwins", "totalbombwins", "totalskilltestwins", "totalhuntwins"];

    /// <summary>Acceleration, nitro, resistance to overheating, lightness.</summary>
    public int[] Stats { get; private init; } = [];
    /// <summary>Null when the text comes from an older version of the game.</summary>
    public int? Rating { get; private init; }
    public CarClass Class { get; private init; }
    public int TotalRaces { get; private init; }
    public int TotalWins { get; private init; }
    public IReadOnlyList<ItemSettings> Cards { get; private init; } = [];

    /// <summary>How much of its strip the class fills: where the rating lies between the class's own bounds.</summary>
    public float ClassFill => Class == CarClass.S ? 1 : Rating is { } rating ? CarClasses.Progress(Class, rating) : 0;

    /// <summary>The text of a car that the player owns.</summary>
    public static string Write(Tacom car)
    {
        car.CalculateANOM();
        var stats = string.Join(':', new[] { car.sumA, car.sumN, car.sumO, car.sumM, car.rate }.Select(static stat => (int)stat));
        var cards = CarPark.Now.Cars.GetValueOrDefault(car.carID)?.carInstalledCards.Values.Select(static card => string.Join('%', card.typeID,
            card.acceleration, card.cooling, card.overheat, card.mass, card.condition, (int)card.perk, card.rarity, card.col) + "&") ?? [];
        return $"{stats}/{CarClasses.Of(car.rate)}/{PlayfabController.GetPlayerStatisticsByKey("totalraces")}/"
            + $"{Wins.Sum(PlayfabController.GetPlayerStatisticsByKey)}/{string.Concat(cards)}";
    }

    /// <summary>Reads what another player told; false when it makes no sense.</summary>
    public static bool TryRead(string text, out CongregationCard card)
    {
        card = null!;
        if (text.Length > LongestText || text.Split('/') is not [var stats, var name, var races, var wins, var cards]) return false;
        var numbers = stats.Split(':').Select(Number).ToArray();
        if (numbers.Length < 4 || numbers.Contains(null) || !Enum.TryParse<CarClass>(name, out var carClass) || !Enum.IsDefined(carClass)
            || Number(races) is not { } raced || Number(wins) is not { } won) return false;
        var installed = cards.Split('&', StringSplitOptions.RemoveEmptyEntries).Take(CardsOfCar).Select(ReadCard).ToArray();
        if (installed.Contains(null)) return false;
        card = new CongregationCard
        {
            Stats = [.. numbers.Take(4).Select(static stat => stat!.Value)],
            Rating = numbers.ElementAtOrDefault(4),
            Class = carClass,
            TotalRaces = raced,
            TotalWins = won,
            Cards = [.. installed.OrderBy(static item => item!.typeID)!],
        };
        return true;
    }

    private static ItemSettings? ReadCard(string text)
    {
        if (text.Split('%') is not [var typeName, var acceleration, var cooling, var overheat, var mass, var conditionText, var perkName, var rarityText, var col]) return null;
        if (!Enum.TryParse<CarDetailClass>(typeName, ignoreCase: true, out var type) || !Enum.IsDefined(type)
            || !Enum.TryParse<DetailPerk>(perkName, ignoreCase: true, out var perk) || !Enum.IsDefined(perk)
            || !byte.TryParse(conditionText, CultureInfo.InvariantCulture, out var condition) || Number(rarityText) is not (>= 0 and <= 3 and var rarity))
            return null;
        return Number(acceleration) is { } a && Number(cooling) is { } c && Number(overheat) is { } o && Number(mass) is { } m
            ? new ItemSettings("", "", "", col, type, perk, rarity, a, c, o, m, condition, repairs: false, default, mechanicFactor: 1)
            : null;
    }

    private static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
