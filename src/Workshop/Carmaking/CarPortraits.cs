using Orvo.Contract;
using Orvo.Game.Car;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;

namespace Orvo.Workshop.Carmaking;

/// <summary>Pictures of whole cars for lists and shops, each photographed from the car itself.</summary>
internal static class CarPortraits
{
    private static readonly (int Width, int Height) Size = (640, 360);
    private static readonly (float Heading, float Height, float Distance) View = (35, 9, 14);

    public static void Register()
    {
        Assets.AddFolder("renderings", static model => CarList.All.Any(car => car.Id == model) ? Get(model, model, StockTuning.Of(model)) : null);
        Assets.AddFolder("renderingsForPacks", static id => Pack(id.ToLowerInvariant()));
        Assets.AddFolder("renderingsForBundle", static id => OrvoSettings.Economy.Product(id)?.CarPack is { } pack ? Pack(pack) : null);
    }

    private static Sprite? Pack(string id) => OrvoSettings.Economy.Pack(id) is { } pack ? Get(id, pack.GetCarId(), StockTuning.Of(pack)) : null;

    private static Sprite? Get(string name, string model, CarInstanceTuning tuning) => PhotoBooth.Get(
        MadeThings.PathOf("pictures", name, CarWorkshop.DesignText(model) + ContractJson.Write(tuning), ".png"), model, tuning, Size,
        static (car, camera) => CarFraming.Aim(camera, car.CarConfig.triggerTRS, View, car.Transform.Position));
}
