using Orvo.Contract;

namespace Orvo.Server.Backend.Players;

/// <summary>A place on a car for one tuning item.</summary>
/// <param name="Code">The name by which the game calls it.</param>
internal sealed record TuningSlot<T>(string Code, Func<CarInstanceTuning, T?> Get, Action<CarInstanceTuning, T?> Set) where T : class;

/// <summary>The places on a car that hold no more than a tuning item and perhaps its colour. Bonnet and wheels have more to them, and are not here.</summary>
internal static class TuningSlots
{
    /// <summary>The code of each is also the kind of its items.</summary>
    public static readonly TuningSlot<string>[] Parts =
    [
        new("bKit", car => car.bodyKit, (car, part) => car.bodyKit = part),
        new("bFront", car => car.bodyFront, (car, part) => car.bodyFront = part),
        new("bBack", car => car.bodyBack, (car, part) => car.bodyBack = part),
        new("bSide", car => car.bodySide, (car, part) => car.bodySide = part),
        new("fWing", car => car.frontWings, (car, part) => car.frontWings = part),
        new("rWing", car => car.rearWings, (car, part) => car.rearWings = part),
        new("roof", car => car.roof, (car, part) => car.roof = part),
        new("acsry", car => car.accessory, (car, part) => car.accessory = part),
        new("splr", car => car.spoiler, (car, part) => car.spoiler = part),
        new("hLights", car => car.headLights, (car, part) => car.headLights = part),
        new("rLights", car => car.rearLights, (car, part) => car.rearLights = part),
        new("mirrors", car => car.mirrors, (car, part) => car.mirrors = part),
    ];

    /// <summary>Texture and vinyls. Both vinyl layers take items of the kind "vnl".</summary>
    public static readonly TuningSlot<Colorable>[] Decals =
    [
        new("tex", car => car.texture, (car, decal) => car.texture = decal),
        new("vnl1", car => car.vinyl1, (car, decal) => car.vinyl1 = decal),
        new("vnl2", car => car.vinyl2, (car, decal) => car.vinyl2 = decal),
    ];
}
