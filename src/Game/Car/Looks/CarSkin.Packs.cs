using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Car.Looks;

// Matches in which nobody drives a car of his own: the skills test, and the training race against bots.
public sealed partial class CarSkin
{
    /// <summary>Drives a car of the skills test, by its pack.</summary>
    public async Task InitSkillTest(string idCar)
    {
        TakePack(idCar, isFirst: true);
        await StartPack(isLocal: IsMine);
    }

    /// <summary>The next stage of the skills test: another car in place of this one.</summary>
    public async Task ReplaceCarSkillTest(string idCar)
    {
        TakePack(idCar, isFirst: false);
        BankLoader.LoadBanks(CarName);
        if (CarController is { } car) PrepareWheels(car);
        await ShowPack(isLocal: IsMine);
    }

    /// <summary>Drives a car of the training race, by its driver's number; 0 is the player himself.</summary>
    public async Task InitTrainingRace(int idCar)
    {
        isBot = true;
        var pack = OrvoSettings.Instance.configuringBots[idCar].carPackData;
        Take(idCar.ToString(System.Globalization.CultureInfo.InvariantCulture), CarLook.Of(pack) with { Castor = 0 });
        await StartPack(isLocal: idCar == 0);
    }

    private void TakePack(string idCar, bool isFirst)
    {
        var pack = OrvoSettings.Instance.carPacksForSkillTests.Find(pack => pack.id == idCar)
            ?? throw new ArgumentException($"There is no \"{idCar}\" among the skills tests' cars in content/economy/packs.json.", nameof(idCar));
        var look = CarLook.Of(pack);
        // Only the cars of later stages have the castor of their pack.
        Take(idCar, isFirst ? look with { Castor = 0 } : look);
    }

    private void Take(string id, CarLook look)
    {
        (IdCar, CarID) = (id, look.Model);
        Choose(look);
        // The room knows only the player's own car, and has built the chassis for that.
        if (CarController is { } car) DrivenCar.Reshape(car, CarConfig);
        TellFittings();
    }

    private async Task StartPack(bool isLocal)
    {
        if (CarController is { } car) await PutOnWheels(car, useAsync: false, default);
        await ShowPack(isLocal);
    }

    private async Task ShowPack(bool isLocal)
    {
        await SetSkin(useAsync: !isLocal, redrawVinyls: true);
        if (IsDestroyed) return;
        IsInitialize = true;
        if (!isLocal) return;
        Tarvo_Camera.Instance?.UpdateHoodCam();
        Tarvo_Camera.Instance?.UpdateFrontCam();
        Current<ICarMatch>.It?.FitControls(this);
        LightUIManager.Restore(this);
    }
}
