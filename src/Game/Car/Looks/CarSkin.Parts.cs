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

    private static readonly CarTuningApi Server = ServerApi.Cars.Tuning;

    /// <summary>
    /// Shows another part at one place; the rest of the car stays. A part that the car does not have becomes the stock one, on the server too.
    /// </summary>
    public void ReplaceOnePart(TunningType tuningType, int newPartIndex)
    {
        if (body is null) return;
        if (tuningType == TunningType.acsry)
        {
            // One that fits every car is known by its number among them.
            if (OrvoDatabase.Instance.GetCarTuningItem(CarName, tuningType, newPartIndex) is { isGeneral: true } item) newPartIndex = item.GetPartId();
            FitAccessory(newPartIndex);
            PartsChanged?.Invoke();
            return;
        }
        if (PartPlace.Of(tuningType) is not { } place) return;
        TuningPartConfig part;
        if (place.Point == Kit)
        {
            if (newPartIndex < 0 || newPartIndex >= CarConfig.bodyKitConfigs.Count)
            {
                ClearOnServer(place);
                newPartIndex = 0;
            }
            part = CarConfig.bodyKitConfigs[newPartIndex].tuningPartConfigs[0];
        }
        else
        {
            part = CarConfig.tuningPointConfigs[place.Point].GetPartConfig(ref newPartIndex, () => ClearOnServer(place));
        }
        selectedParts[place.Point] = newPartIndex;
        if (place.Point == Kit || SelectedBodyKit > 0 || body.TotalVertices > 0)
        {
            // A kit stands for all other parts, and merged ones cannot be told apart.
            SetSkin(useAsync: false, redrawVinyls: false).GetAwaiter().GetResult();
            return;
        }

        var name = CarSpawner.TuningPointsNames[place.Point];
        var old = body.TuningContainer.Children.FirstOrDefault(child => child.Object.Name == name)?.Object;
        if (old is not null) Forget(old);
        CarSpawner.SpawnTuningPart(CarConfig, place.Point, newPartIndex, body, SelectedPlateText);
        if (place.Point == Roof) FitAccessory(SelectedAccessory, isShown: part.allowAccessory);
        TakeRenderers();
        TakeMovableParts();
        realtimeLightAllowedByTuning = CarConfig.RealtimeLightAllowedByTuning(selectedParts);
        InitLights();
        WirePipes();
        if (tuningType == TunningType.hLights) SetHeadlightState(true);
        PartsChanged?.Invoke();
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

    /// <summary>The field before kind, group and number names the model; what fits any car may still be kept for some.</summary>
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
                SelectedTexture = TuningIds.GetVinylOrTexturePath(type, itemName);
                DrawVinyls(useAsync: false).GetAwaiter().GetResult();
                break;
            case TunningType.vnl:
                SelectedV1 = TuningIds.GetVinylOrTexturePath(type, itemName);
                DrawVinyls(useAsync: false).GetAwaiter().GetResult();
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

    /// <summary>Shows another picture on the accessory.</summary>
    public void ShowAccessoryTexture(int texture)
    {
        SelectedAccessoryTexture = texture;
        body?.TuningContainer.Object.Find(AccessoryName)?.Get<TexturedPart>()?.UpdateTexture(texture);
    }

    private void FitAccessory(int index, bool isShown = true)
    {
        var container = body!.TuningContainer.Object;
        if (container.Find(AccessoryName) is { } old) Forget(old);
        if (!isShown) return;
        SelectedAccessory = index;
        if (CarSpawner.SpawnAccessory(CarConfig, index, container) is not { } made) return;
        var detail = CarPaintManager.AccessoryName(index);
        if (CarPaintManager.Instance.IsDetailTexturePainted(TunningType.acsry, detail))
            made.Get<TexturedPart>()?.UpdateTexture(SelectedAccessoryTexture = CarPaintManager.Instance.GetInstalledTexture(CarID, TunningType.acsry, detail));
        TakeRenderers();
    }

    private void Forget(SceneObject part)
    {
        foreach (var renderer in part.GetInChildren<MeshRenderer>(hidden: true)) body!.HighQualityRenderers.Remove(renderer);
        body!.MovableParts.RemoveAll(moving => part.GetInChildren<MovablePart>(hidden: true).Contains(moving));
        // Not in the way of the part that takes its place.
        part.Transform.SetParent(null);
        part.Destroy();
    }
}
