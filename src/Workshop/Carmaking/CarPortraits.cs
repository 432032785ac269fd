using Orvo.Contract;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Carmaking;

/// <summary>Pictures of whole cars for lists and shops, each photographed from the car itself.</summary>
internal static class CarPortraits
{
    private static readonly (int Width, int Height) Size = (640, 360);
    // Degrees from the nose, degrees above the ground, and metres away.
    private static readonly (float Heading, float Height, float Distance) View = (35, 9, 14);

    public static void Register()
    {
        Assets.AddFolder("renderings", static model => CarList.All.Any(car => car.Id == model) ? Get(model, model, StockTuning.Of(model)) : null, mayLack: true);
        Assets.AddFolder("renderingsForLooks", static text => CarLook.FromText(text) is { } look
            ? Take(look.Model, look, CarWorkshop.DesignText(look.Model) + text) : null, mayLack: true);
        Assets.AddFolder("renderingsForPacks", static id => Pack(id.ToLowerInvariant()), mayLack: true);
        Assets.AddFolder("renderingsForBundle", static id => OrvoSettings.Economy.Product(id)?.CarPack is { } pack ? Pack(pack) : null, mayLack: true);
    }

    /// <summary>The names of all pictures, and the files that come with the game: each is good for one design, and for no other.</summary>
    public static IEnumerable<(string Asset, string File)> Delivered => CarList.All
        .Select(static car => ("renderings/" + car.Id, Delivery(car.Id, DataOf(car.Id, StockTuning.Of(car.Id)))))
        .Concat(OrvoSettings.Economy.Packs.Select(static pack =>
            ("renderingsForPacks/" + pack.id.ToUpperInvariant(), Delivery(pack.id, DataOf(pack.GetCarId(), StockTuning.Of(pack))))));

    private static Sprite? Pack(string id) => OrvoSettings.Economy.Pack(id) is { } pack ? Get(pack.id, pack.GetCarId(), StockTuning.Of(pack)) : null;

    // A car that is newer than its picture is photographed here.
    private static Sprite? Get(string name, string model, CarInstanceTuning tuning)
    {
        var data = DataOf(model, tuning);
        return KeptPictures.Read(Delivery(name, data)) ?? Take(name, CarLook.OfPack(model, tuning), data);
    }

    private static Sprite? Take(string name, CarLook look, string data) => PhotoBooth.Get(MadeThings.PathOf("pictures", name, data, ".png"), look, Size,
        static (car, camera) => CarFraming.Aim(camera, car.CarConfig.triggerTRS, View, car.Transform.Position));

    private static string DataOf(string model, CarInstanceTuning tuning) => CarWorkshop.DesignText(model) + ContractJson.Write(tuning);

    private static string Delivery(string name, string data) => Path.Combine(ContentFolder.Path, "CarPictures", $"{name}.{MadeThings.KeyOf(data)}.png");
}
