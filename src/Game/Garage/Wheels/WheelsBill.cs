using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage.Wheels;

/// <summary>What it costs to change the car's wheels to those that the player tries on.</summary>
public sealed class WheelsBill
{
    /// <summary>Only this smoke has a colour.</summary>
    public const int PlainSmoke = 1;

    private readonly List<Price> paint = [];
    private readonly bool isPaintForMembers;

    private readonly ItemLock? carLock;

    /// <param name="carId">The car whose wheels they are.</param>
    public WheelsBill(string carId, CarLook worn, CarLook tried)
    {
        carLock = Locks.OfOwnCar(carId);
        var car = tried.Config;
        HasChanges = worn != tried;
        var before = worn.Front.Parts(car).Concat(worn.Rear.Parts(car)).ToHashSet();
        Parts = [.. tried.Front.Parts(car).Concat(tried.Rear.Parts(car)).Distinct().Where(part => !before.Contains(part) && !part.IsOwned)];
        // Each sprayed axle is charged for.
        foreach (var (old, now) in new[] { (worn.Front, tried.Front), (worn.Rear, tried.Rear) })
        {
            if (IsSame(old.Paint, now.Paint)) continue;
            paint.Add(new Price(Currency.SL, Prices.Paints[(PaintType)now.Paint.Kind].Rims));
            if (CarPaintManager.Instance.GetConfig(now.Paint.Kind) is not { } config) continue;
            if (config.isEquipmentRequired && !CarPark.Now.Extensions.Contains(config.requaredGarageExtension)) MissingTool ??= config.requaredGarageExtension;
            isPaintForMembers |= config.isPremium;
        }
        HasNewSmoke = tried.Smoke.Kind != 0 && (tried.Smoke.Kind == PlainSmoke ? !IsSame(tried.Smoke, worn.Smoke) : tried.Smoke.Kind != worn.Smoke.Kind);
    }

    public bool HasChanges { get; }

    /// <summary>What has to be bought.</summary>
    public IReadOnlyList<ShopPart> Parts { get; }

    private bool HasNewSmoke { get; }

    /// <summary>The tool that the garage lacks for the paint.</summary>
    public GarageExtension? MissingTool { get; }

    public bool IsPaintLocked => isPaintForMembers && !IsMember;

    public bool IsSmokeLocked => HasNewSmoke && !IsMember;

    internal static bool IsMember => Passes.Now.Membership?.status == true;

    /// <summary>What keeps the player from having these wheels.</summary>
    public ItemLock? Lock => carLock ?? (IsPaintLocked || IsSmokeLocked ? new ItemLock(LockedBy.Club)
        : Parts.Select(static part => part.Lock).FirstOrDefault(static locked => locked is not null));

    /// <summary>Paint and smoke, which are paid when the wheels are fitted.</summary>
    public IReadOnlyList<Price> Work => Sum([.. Paint, .. Smoke]);

    public IReadOnlyList<Price> Paint => Sum(paint);

    public IReadOnlyList<Price> Smoke => HasNewSmoke ? [new Price(Prices.Smoke)] : [];

    public IReadOnlyList<Price> Total => Sum([.. Parts.Select(static part => part.Price), .. Work]);

    /// <summary>The prices of parts of one kind.</summary>
    public IReadOnlyList<Price> Of(TunningType kind) => Sum(Parts.Where(part => part.Kind == kind).Select(static part => part.Price));

    /// <summary>Buys one thing after the other and has the wheels fitted, up to the first refusal. Only what the player gets is paid.</summary>
    /// <param name="wanted">The look for which this bill was made.</param>
    public async Task<Reply> Pay(CarSkin car, CarLook wanted)
    {
        foreach (var part in Parts)
            if (await part.Buy() is { Success: false } refused) return refused;
        var wheels = wanted.ToTuning();
        var fitted = await ServerApi.Cars.Tuning.SetWheels(car.CarID, wheels.discs!, wheels.tires!, wheels.cloud!);
        if (!fitted.Success) return fitted;
        CarPark.Now.Keep(car.CarID, fitted.Data);
        return fitted;
    }

    public bool IsLocked(TunningType kind) => Parts.Any(part => part.Kind == kind && part.Lock is not null);

    // The server keeps colours as text and charges for each text that differs, so texts are compared here, too.
    private static bool IsSame(Coat a, Coat b) => a.Kind == b.Kind && a.Color.ToHex() == b.Color.ToHex();

    private static ServicePrices Prices => OrvoSettings.Economy.Services;

    private static List<Price> Sum(IEnumerable<Price> prices) =>
        [.. prices.GroupBy(static price => price.currency, static price => price.amount).Select(static sum => new Price(sum.Key, sum.Sum()))
            .Where(static price => price.amount > 0)];
}
