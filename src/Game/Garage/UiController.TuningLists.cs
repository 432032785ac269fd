using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// Opens the lists of parts. A body kit takes the place of single parts, and some roofs carry no accessories: the player is asked before such a part
// is taken off.
public sealed partial class UiController
{
    /// <summary>Where the roof stands in the list of places at which a car can be tuned.</summary>
    private const int RoofPoint = 5;

    /// <summary>Opens what can be changed of this kind, and looks at that place of the car.</summary>
    /// <param name="replacesLayer">Whether it takes the place of another layer of the paint: the way back does not lead through all of them.</param>
    public void ShowTuningGroups(TunningType kind, bool replacesLayer = false)
    {
        currentTunningType = kind;
        // The same screen opens anew for another kind.
        if (replacesLayer) currentScreenID = ScreenId.None;
        SwitchScreen(kind switch
        {
            TunningType.paint => ScreenId.Paint,
            TunningType.nn => ScreenId.Neon,
            TunningType.plt => ScreenId.Plate,
            TunningType.discs or TunningType.tires or TunningType.labels or TunningType.cloud => ScreenId.WheelsWorkshop,
            TunningType.tex or TunningType.vnl => ScreenId.TuningGroups,
            _ => ScreenId.TuningItems,
        }, null, pushToStack: !replacesLayer);
        if (currentTunningType == kind && IsTuningList(currentScreenID)) CamGarage.Instance?.ActivateGarageTuningCam((int)kind);
    }

    /// <summary>The same, unless a part of another kind is in the way: then the player is first asked to take that one off.</summary>
    public void ShowTuningGroupsWithCheck(TunningType kind)
    {
        if (currentCar is not { } car) return;
        if (kind == TunningType.acsry) ShowAccessoriesWithCheck(car);
        else if (car.SelectedBodyKit != 0 && kind != TunningType.bKit && PartPlace.Of(kind) is not null)
            AskToRemove(TunningType.bKit, "bodyCheck1", kind).ByItself();
        else ShowTuningGroups(kind);
    }

    private static bool IsTuningList(int screen) =>
        screen is ScreenId.TuningGroups or ScreenId.TuningItems or ScreenId.TuningItem or ScreenId.Neon or ScreenId.Paint;

    private void ShowAccessoriesWithCheck(CarSkin car)
    {
        var config = car.CarConfig;
        if (car.SelectedBodyKit != 0 && !config.bodyKitConfigs[car.SelectedBodyKit].tuningPartConfigs[0].allowAccessory)
        {
            AskToRemove(TunningType.bKit, "bodyCheck1", TunningType.acsry).ByItself();
            return;
        }
        var roofs = config.tuningPointConfigs[RoofPoint];
        if (car.SelectedBodyKit != 0 || Allows(car.SelectedRoof)) ShowTuningGroups(TunningType.acsry);
        else if (car.SelectedRoof != 0 && Allows(0)) AskToRemove(TunningType.roof, "accessoryInstallFail", TunningType.acsry).ByItself();
        else Refuse("bodyCheck2");

        bool Allows(int roof) => roofs.GetPartConfig(ref roof).allowAccessory;
    }

    /// <summary>Asks, and takes off a part that stands in the way of the kind that the player wants to see.</summary>
    private async Task AskToRemove(TunningType inTheWay, string question, TunningType wanted)
    {
        if (!await Deal.Agrees(this, question) || currentCar is not { } car) return;
        var removed = await PartPlace.Of(inTheWay)!.Send(car.CarID, null).Told();
        if (!removed || IsDestroyed) return;
        CarPark.Now.Keep(car.CarID, removed.Data);
        if (!car.IsDestroyed) car.Wear(CarLook.Own(car.CarID));
        ShowTuningGroups(wanted);
    }

    private static void Refuse(string key) => AnimationManager.ShowRefusal(LocalizationService.Instance.GetTextByKey(key));
}
