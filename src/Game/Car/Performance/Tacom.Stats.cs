using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

// From cards to stats, and from stats to what the car does on the road. The stats A, N, O and M are acceleration, nitro, resistance to overheating and
// lightness.
public sealed partial class Tacom
{
    private const string ReportedKey = "CarClassIsA";

    /// <summary>Sums the cards that lie on the player's car.</summary>
    public void CalculateANOM()
    {
        if (!CarPark.Now.Cars.TryGetValue(carID, out var owned)) return;
        var working = CardStats.Working(owned.carInstalledCards.Values);
        stats = CardStats.OfCar(owned.carInstalledCards.Values);
        TakePerks(working);
        (ExhaustCard, TurboCard) = (Ahead(CarDetailClass.Exhaust), Ahead(CarDetailClass.Turbine));
        CalculateRate();
        ReportFastCar(owned);

        float Ahead(CarDetailClass place) =>
            Array.Find(working, card => card.typeID == place) is { } card ? CardStats.Ahead(CardStats.Of(card), CardStats.OfNewCard(owned.carName)) : 0;
    }

    /// <summary>The stats A, N, O and M that cards bring to one car together, in whole numbers and without a limit.</summary>
    public static int[] CalculateANOM(IReadOnlyCollection<ItemSettings> carInstalledCards)
    {
        var anom = new int[4];
        foreach (var card in carInstalledCards)
        {
            Add(anom, CardStats.Of(card));
            if (card.condition > 0) AddPerkBonus(anom, card.perk, carInstalledCards);
        }
        Add(anom, CardStats.Collections(carInstalledCards));
        return anom;
    }

    /// <summary>Adds what a card's perk brings, by the cards on the same car.</summary>
    public static void AddPerkBonus(int[] anom, DetailPerk perk, IReadOnlyCollection<ItemSettings> carInstalledCards) =>
        Add(anom, CardStats.Perk(perk, carInstalledCards));

    /// <summary>Sums the cards of a car that is only lent. It has no perks that work while driving, and comes with fresh oil and tyres.</summary>
    public void CalculateSkillTestANOM(IReadOnlyCollection<ItemSettings> carInstalledCards)
    {
        TakePerks([]);
        (oilLevel, tiresCondition) = (1, 1);
        stats = CardStats.Clamp(ToStats(CalculateANOM(carInstalledCards)));
    }

    public void CalculateRate() => rate = CardStats.Rate(stats);

    /// <summary>
    /// The rating of a car with these cards, by which menus and rooms know its class. A worn-out card counts for no other card's perk here; it does in
    /// <see cref="CardStats.OfCar"/>, by which the player's car drives.
    /// </summary>
    public static float CalculateRateStatic(IReadOnlyCollection<ItemSettings>? carInstalledCards)
    {
        if (carInstalledCards is null) return 0;
        var working = carInstalledCards.Where(static card => card.condition > 0).ToArray();
        // A worn-out card still brings one point for each stat.
        return CardStats.Rate(ToStats(CalculateANOM(working)) + new Vector4(carInstalledCards.Count - working.Length));
    }

    /// <summary>Lets the car drive by its stats.</summary>
    public void SetTANOM(bool resetNitro)
    {
        ApplyA();
        ApplyN(resetNitro);
        ApplyO();
        ApplyM();
    }

    /// <summary>Lets the car drive by these stats, whatever cards it has.</summary>
    public void SetANOMForced(float a, float n, float o, float m)
    {
        stats = new Vector4(a, n, o, m);
        SetTANOM(resetNitro: true);
    }

    /// <summary>Lets the car drive like a new one of its model, whoever owns it.</summary>
    public void SetFactoryANOM(string model)
    {
        stats = CardStats.OfNewCard(model) * CardStats.Places;
        CalculateRate();
        SetTANOM(resetNitro: true);
    }

    /// <summary>Outside of matches: lets the car drive by the cards on one of the player's own cars.</summary>
    public void DriveByCardsOf(CarInfo own)
    {
        carID = own.carId;
        CalculateANOM();
        SetTANOM(resetNitro: true);
    }

    private void ApplyA()
    {
        var power = accelerationCoef = Maths.Fraction(Settings.minA, Settings.maxA, sumA + (int)AccelerationBonus);
        car.engineTorque = 1700 + 1550 * power;
        car.gearShiftingDelay = 0.25f - 0.2f * power;
        car.maxEngineRPM = 6000 + 3000 * power;
        // A weaker car keeps the gears that it has: six, as every car begins.
        if (power >= 0.35f) car.totalGears = power >= 0.65f ? 7 : 6;
        car.maxspeed = 160 + 190 * power;
    }

    private void ApplyN(bool resetNitro)
    {
        car.NosCapacity = 10 * Math.Clamp(sumN, Settings.minN, Settings.maxN);
        if (resetNitro) car.FillNoS();
        car.NoSConsumption = 120;
    }

    private void ApplyO() => overheatCoef = (sumO - Settings.minO) / (Settings.maxO - Settings.minO);

    private void ApplyM()
    {
        massCoef = LightnessOf(sumM);
        var lead = Settings.coefAM.Evaluate(massCoef - accelerationCoef);
        car.Mass = car.Handling?.MassWith(massCoef) ?? 1500 - 400 * massCoef;
        car.highspeedsteerAngleAtspeed = 100;
        car.steerAngle = car.orgSteerAngle = Math.Clamp(30 + 30 * lead, 15, 60);
        car.highspeedsteerAngle = Math.Clamp(16 + 14 * lead, 9, 30);
        car.brakeTorque = 2500 + 10000 * massCoef;
        car.ABSThreshold = 0.5f - 0.45f * massCoef;
    }

    internal static float LightnessOf(float stat) => Maths.Fraction(Settings.minM, Settings.maxM, stat);

    /// <summary>Reports for the game's statistics, once for each car, that it has reached class A.</summary>
    private void ReportFastCar(CarInfo owned)
    {
        if (CarClasses.Of(rate) < CarClass.A || Store.Main.GetBool(ReportedKey + carID)) return;
        Store.Main.Set(ReportedKey + carID, true);
        PlayfabController.ReportAppMetricaEvent("Funnel", ReportedKey, owned.carName);
    }

    private static Vector4 ToStats(int[] anom) => new(anom[0], anom[1], anom[2], anom[3]);

    private static void Add(int[] anom, Vector4 bonus)
    {
        for (var i = 0; i < anom.Length; i++) anom[i] += (int)bonus[i];
    }
}
