using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// Exchanging one part of a car that is built, and putting on what the player was given.
public sealed partial class CarSkin
{
    private const string AccessoryName = "_Accessory_";
    private const string White = "FFFFFF";

    /// <summary>The place of the headlamps among the fitted parts.</summary>
    internal const int HeadLights = 8;

    /// <summary>The first place for a part of its own, after the accessory and the kit.</summary>
    private const int FirstPart = 2;

    private static readonly CarTuningApi Server = ServerApi.Cars.Tuning;

    /// <summary>Shows another part in one place. One that the car does not have becomes the stock one, on the server too.</summary>
    public void ReplaceOnePart(TunningType tuningType, int newPartIndex)
    {
        if (body is null || PartPlace.Of(tuningType) is not { } place) return;
        switch (tuningType)
        {
            case TunningType.acsry:
                // An accessory that fits every car is known by its number among such accessories.
                if (OrvoDatabase.Instance.GetCarTuningItem(CarName, tuningType, newPartIndex) is { isGeneral: true } item) newPartIndex = item.GetPartId();
                break;
            case TunningType.bKit when newPartIndex < 0 || newPartIndex >= CarConfig.CountAt(place.Point):
                ClearOnServer(place);
                newPartIndex = 0;
                break;
            case not TunningType.bKit:
                CarConfig.tuningPointConfigs[place.Point].GetPartConfig(ref newPartIndex, () => ClearOnServer(place));
                break;
        }
        Wear(Look.With(tuningType, newPartIndex, CarID));
    }

    /// <summary>Puts a part that the player was given on every car of his that it is made for.</summary>
    public static async Task InstallItemOnUserCars(string itemName)
    {
        if (!Inventory.Now.Parts.TryGetValue(itemName, out var item) || itemName.Split('_') is not { Length: > 3 } fields) return;
        if (!Enum.TryParse<TunningType>(fields[^3], out var type) || !int.TryParse(fields[^1], out var number)) return;
        if (Current<IShowRoom>.It is { currentCarSkin: { } shown, currentCarId: { } model } && IsMadeFor(itemName, model)) shown.TryOn(type, number, itemName);
        var park = CarPark.Now;
        foreach (var car in park.Cars.Values.Where(car => IsMadeFor(itemName, car.carName)).ToList())
            if (park.Tuning.TryGetValue(car.carId, out var tuned)) await Install(tuned, car.carId, type, item);
    }

    /// <summary>A part's name begins with its model, or with "Any". A part for any model is put on those of its list, and on none if it has no list.</summary>
    private static bool IsMadeFor(string itemName, string model)
    {
        var owner = string.Join('_', itemName.Split('_')[..^3]);
        return owner == model || owner == "Any" && OrvoDatabase.Instance.GetGeneralTuningItem(itemName)?.onlyForCars.Contains(model) == true;
    }

    private void TryOn(TunningType type, int number, string itemName)
    {
        switch (type)
        {
            case TunningType.tex:
                Wear(Look with { Texture = new Decal(TuningIds.GetVinylOrTexturePath(type, itemName), Color.White) });
                break;
            case TunningType.vnl:
                Wear(Look with { FirstVinyl = new Decal(TuningIds.GetVinylOrTexturePath(type, itemName), Color.White, Look.FirstVinyl.IsPaint) });
                break;
            default:
                ReplaceOnePart(type, number);
                break;
        }
    }

    // What the server refuses was never fitted.
    private static async Task Install(CarInstanceTuning tuned, string car, TunningType type, string item)
    {
        if (type is TunningType.tex or TunningType.vnl)
        {
            var isTexture = type == TunningType.tex;
            var layer = isTexture ? tuned.texture ??= new Colorable() : tuned.vinyl1 ??= new Colorable();
            var before = (layer.id, layer.color);
            (layer.id, layer.color) = (item, White);
            var answer = await (isTexture ? Server.SetTuningTexture(car, item, White) : Server.SetTuningVinyl1(car, item, White));
            if (!answer.Success) (layer.id, layer.color) = before;
        }
        else if (PartPlace.Of(type) is { } place)
        {
            var before = place.Read(tuned);
            place.Write(tuned, item);
            if (!(await place.Send(car, item)).Success) place.Write(tuned, before);
        }
    }

    // The car shows its stock part from now on, whatever the server says.
    private void ClearOnServer(PartPlace place)
    {
        if (CarPark.Now.Tuning.TryGetValue(CarID, out var tuned)) Clear(CarID).ByItself();

        async Task Clear(string car)
        {
            await place.Send(car, null);
            place.Write(tuned, null);
        }
    }

    /// <summary>Puts other parts in the places of those that were worn; the rest of the car stays.</summary>
    private void Exchange(FittedParts old)
    {
        var fitted = Look.Parts;
        for (var place = FirstPart; place < fitted.Count; place++)
        {
            if (fitted[place] == old[place]) continue;
            if (body!.TuningContainer.Object.Find(CarSpawner.TuningPointsNames[place]) is { } worn) Forget(worn);
            CarSpawner.SpawnTuningPart(CarConfig, place, fitted[place], body, Look.Plate);
        }
        if (fitted.Accessory != old.Accessory || fitted.Roof != old.Roof) FitAccessory();
        TakeRenderers();
        TakeMovableParts();
        realtimeLightAllowedByTuning = CarConfig.RealtimeLightAllowedByTuning(fitted);
        InitLights();
        WirePipes();
        if (fitted[HeadLights] != old[HeadLights]) SetHeadlightState(true);
        PartsChanged?.Invoke();
    }

    private void FitAccessory()
    {
        var container = body!.TuningContainer.Object;
        if (container.Find(AccessoryName) is { } old) Forget(old);
        if (CarSpawner.AllowsAccessory(CarConfig, Look.Parts)) CarSpawner.SpawnAccessory(CarConfig, SelectedAccessory, container);
        ShowAccessoryPicture();
    }

    private void ShowAccessoryPicture() =>
        body!.TuningContainer.Object.Find(AccessoryName)?.Get<TexturedPart>()?.UpdateTexture(Look.AccessoryPicture);

    private void Forget(SceneObject part)
    {
        // Taken out at once, so that a search by name finds the part that takes its place.
        part.Transform.SetParent(null);
        part.Destroy();
        body!.HighQualityRenderers.RemoveAll(static drawn => drawn.IsDestroyed);
        body.MovableParts.RemoveAll(static moving => moving.IsDestroyed);
        body.Exhausts.RemoveAll(static pipe => pipe.IsDestroyed);
        body.ExhaustsControllers.RemoveAll(static pipes => pipes.IsDestroyed);
    }
}
