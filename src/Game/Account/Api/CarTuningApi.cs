using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

/// <summary>
/// What is fitted to a car and painted on it. All setters answer with the car's whole tuning. For them a part is the id of an item that the player has,
/// or null for the stock part; a colour is six upper-case hexadecimal digits.
/// </summary>
public sealed class CarTuningApi
{
    private const string White = "FFFFFF";

    /// <summary>Buys a part, and answers with the new item's id.</summary>
    /// <param name="part">The part as the shop names it.</param>
    /// <param name="price">The price that the player was shown. When the server's is another by now, nothing is bought.</param>
    public async Task<Reply<string>> Buy(string part, Currency currency, int price)
    {
        // Made before the request, to notice other answers about money that come meanwhile.
        var till = new Till();
        var reply = await Backend.Purchase(new PurchaseRequest("Catalog", "Tuning", part, currency, price)).Read();
        if (reply.Success)
        {
            await till.Pay(new Dictionary<Currency, int> { [currency] = price });
            PurchaseReports.TuningPart(part, currency, price);
        }
        return reply.Select(static bought => bought[0].ItemInstanceId);
    }

    public Task<Reply<CarInstanceTuning>> GetCarTuning(string carId) => Run(TuneScripts.Get, new(carId)).Read<CarInstanceTuning>();

    public Task<Reply<CarInstanceTuning>> SetPlate(string carId, string plate) => Change(TuneScripts.SetPlate, new(carId, plate)).Read<CarInstanceTuning>();

    public Task<Reply<CarInstanceTuning>> SetBodyKit(string carId, string? part) => SetBodyPart(carId, part, "bKit");
    public Task<Reply<CarInstanceTuning>> SetBodyFront(string carId, string? part) => SetBodyPart(carId, part, "bFront");
    public Task<Reply<CarInstanceTuning>> SetBodyBack(string carId, string? part) => SetBodyPart(carId, part, "bBack");
    public Task<Reply<CarInstanceTuning>> SetBodySide(string carId, string? part) => SetBodyPart(carId, part, "bSide");
    public Task<Reply<CarInstanceTuning>> SetHeadLights(string carId, string? part) => SetBodyPart(carId, part, "hLights");
    public Task<Reply<CarInstanceTuning>> SetRearLights(string carId, string? part) => SetBodyPart(carId, part, "rLights");
    public Task<Reply<CarInstanceTuning>> SetMirrors(string carId, string? part) => SetBodyPart(carId, part, "mirrors");
    public Task<Reply<CarInstanceTuning>> SetFrontWings(string carId, string? part) => SetBodyPart(carId, part, "fWing");
    public Task<Reply<CarInstanceTuning>> SetRearWings(string carId, string? part) => SetBodyPart(carId, part, "rWing");
    public Task<Reply<CarInstanceTuning>> SetRoof(string carId, string? part) => SetBodyPart(carId, part, "roof");
    public Task<Reply<CarInstanceTuning>> SetSpoiler(string carId, string? part) => SetBodyPart(carId, part, "splr");
    public Task<Reply<CarInstanceTuning>> SetAccessory(string carId, string? part) => SetBodyPart(carId, part, "acsry");

    public Task<Reply<CarInstanceTuning>> SetTuningTexture(string carId, string? part, string color) => SetDecal(carId, part, "tex", color);
    public Task<Reply<CarInstanceTuning>> SetTuningVinyl1(string carId, string? part, string color) => SetDecal(carId, part, "vnl1", color);
    public Task<Reply<CarInstanceTuning>> SetTuningVinyl2(string carId, string? part, string color) => SetDecal(carId, part, "vnl2", color);

    public Task<Reply<CarInstanceTuning>> SetBodyHood(string carId, string? part, PaintType paint, string color) =>
        Change(TuneScripts.SetHood, new(carId, part, "bHood", (int)paint, color)).Read<CarInstanceTuning>();

    public Task<Reply<CarInstanceTuning>> SetCarColor(string carId, PaintType paint, string color) =>
        Change(TuneScripts.SetCarColor, new(carId, (int)paint, color)).Read<CarInstanceTuning>();

    /// <param name="tint">How dark the glass is.</param>
    public Task<Reply<CarInstanceTuning>> SetGlassColor(string carId, int tint, string color) =>
        Change(TuneScripts.SetGlassColor, new(carId, tint, color)).Read<CarInstanceTuning>();

    public Task<Reply<CarInstanceTuning>> SetNeon(string carId, Neon neon) =>
        Change(TuneScripts.SetNeon, new(carId, neon.type, neon.color ?? White)).Read<CarInstanceTuning>();

    /// <summary>Changes what is given, and leaves what is null.</summary>
    public Task<Reply<CarInstanceTuning>> SetWheels(string carId, Disks? disks, Tires? tires, Cloud? cloud) =>
        Change(TuneScripts.SetWheels, new(carId, Text(disks), Text(tires), Text(cloud))).Read<CarInstanceTuning>();

    public Task<Reply<CarInstanceTuning>> SetWheelType(string carId, WheelType type) =>
        Change(TuneScripts.SetWheelType, new(carId, type)).Read<CarInstanceTuning>();

    private static string? Text<T>(T? record) where T : class => record is null ? null : ContractJson.Write(record);

    private static Task<Reply<CarInstanceTuning>> SetBodyPart(string carId, string? part, string place) =>
        Change(TuneScripts.SetBodyPart, new(carId, part, place)).Read<CarInstanceTuning>();

    private static Task<Reply<CarInstanceTuning>> SetDecal(string carId, string? part, string place, string color) =>
        Change(TuneScripts.SetDecal, new(carId, part, place, color)).Read<CarInstanceTuning>();
}
