using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>A place for one exchangeable part: what the shop calls it, its number in <see cref="FittedParts"/>, and where its part is kept.</summary>
/// <param name="Send">Tells the server which of the player's parts is fitted, none for the stock part.</param>
public sealed record PartPlace(TunningType Type, int Point, Func<string, string?, Task<Reply<CarInstanceTuning>>> Send,
    Func<CarInstanceTuning, string?> Read, Action<CarInstanceTuning, string?> Write)
{
    private const string White = "FFFFFF";

    private static readonly CarTuningApi Server = ServerApi.Cars.Tuning;

    public static readonly IReadOnlyList<PartPlace> All =
    [
        new(TunningType.acsry, 0, Server.SetAccessory, static car => car.accessory, static (car, id) => car.accessory = id),
        new(TunningType.bKit, 1, Server.SetBodyKit, static car => car.bodyKit, static (car, id) => car.bodyKit = id),
        new(TunningType.bFront, 2, Server.SetBodyFront, static car => car.bodyFront, static (car, id) => car.bodyFront = id),
        new(TunningType.bBack, 3, Server.SetBodyBack, static car => car.bodyBack, static (car, id) => car.bodyBack = id),
        new(TunningType.bHood, 4, SendHood, static car => car.bodyHood?.id, static (car, id) => (car.bodyHood ??= new Paintable()).id = id),
        new(TunningType.roof, 5, Server.SetRoof, static car => car.roof, static (car, id) => car.roof = id),
        new(TunningType.bSide, 6, Server.SetBodySide, static car => car.bodySide, static (car, id) => car.bodySide = id),
        new(TunningType.splr, 7, Server.SetSpoiler, static car => car.spoiler, static (car, id) => car.spoiler = id),
        new(TunningType.hLights, 8, Server.SetHeadLights, static car => car.headLights, static (car, id) => car.headLights = id),
        new(TunningType.rLights, 9, Server.SetRearLights, static car => car.rearLights, static (car, id) => car.rearLights = id),
        new(TunningType.fWing, 10, Server.SetFrontWings, static car => car.frontWings, static (car, id) => car.frontWings = id),
        new(TunningType.rWing, 11, Server.SetRearWings, static car => car.rearWings, static (car, id) => car.rearWings = id),
        new(TunningType.mirrors, 12, Server.SetMirrors, static car => car.mirrors, static (car, id) => car.mirrors = id),
    ];

    public static PartPlace? Of(TunningType type) => All.FirstOrDefault(place => place.Type == type);

    // A hood wears the paint of the car. The paint that is stored with the hood is sent back unchanged, so that changing hoods costs nothing.
    private static Task<Reply<CarInstanceTuning>> SendHood(string car, string? part)
    {
        var paint = CarPark.Now.Tuning.GetValueOrDefault(car)?.bodyHood?.paint;
        return Server.SetBodyHood(car, part, (PaintType)(paint?.type ?? 0), paint?.color ?? White);
    }
}
