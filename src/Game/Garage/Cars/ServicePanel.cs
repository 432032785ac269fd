/*
 * Builds one row for oil and one for tires, each with a wear bar and a renew button, above a
 * button that renews both. OnWake lays out the rows and then ties UpdateDamages to changes of
 * wear, of the current car and of the loaded advert. UpdateDamages reads everything afresh from
 * CarManager, and the buttons only pass the request on to it.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>How worn the car in the garage is, and what renews it.</summary>
[OnScreens(ScreenId.Service, ScreenId.Details)]
public sealed class ServicePanel : Component
{
    private static readonly (CarService Service, string Text, string Sign)[] Services =
        [(CarService.Oil, "oil", Icon.Fuel), (CarService.Tires, "tires", Icon.Speed)];

    private const float RenewWidth = 196;

    /// <summary>
    /// Shares its index with Services, so UpdateDamages can pair a row with its service.
    /// </summary>
    private readonly (DamageSlider Level, Button Renew)[] rows = new (DamageSlider, Button)[Services.Length];
    private Label drive = null!;
    private Button all = null!;

    protected override void OnWake()
    {
        this.Holds(Column(16, (28, 24), name: "Service").OnPanel().Width(480).Pin(Place.BottomRight).Holds(
            Row().Holds(Title(size: Theme.Caption).Says("carCondition").Grow(), drive = Text(size: Theme.Small, color: Theme.Muted)),
            Line(),
            Column(12).Holds([.. Services.Select(Service)]),
            all = Button(" ", static () => CarManager.instance?.RepairAll(), "Renew all")));
        CarManager.instance?.DamagesChanged.RefreshWhileShown(this, UpdateDamages);
        CarManager.instance?.OnCurrentCarChanged.RefreshWhileShown(this, UpdateDamages);
        ADS_Manager.Instance.RewardedAdLoaded.RefreshWhileShown(this, UpdateDamages);
    }

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>
    /// Besides returning the row, this stores its bar and button in rows. The spread in OnWake runs
    /// it for each service at once, so rows is full before UpdateDamages is tied to a signal.
    /// </summary>
    private Component Service((CarService Service, string Text, string Sign) entry, int index)
    {
        var row = rows[index] = (DamageSlider.Make(entry.Text, entry.Sign),
            Button(" ", () => CarManager.instance?.FixOilOrTires(entry.Service), $"Renew {entry.Service}").Width(RenewWidth));
        return Row(18).Holds(row.Level.Grow(), row.Renew);
    }

    private void UpdateDamages()
    {
        if (CarManager.instance is not { currentCarSkin: { } skin } cars) return;
        drive.Text = Texts($"drive{skin.WheelType}");
        for (var i = 0; i < rows.Length; i++)
        {
            var (service, (level, renew)) = (Services[i].Service, rows[i]);
            // The cast drops the fraction before the bar compares it with its limit: a level of
            // 0.305 becomes 30, which already shows red.
            level.SetValue((int)(cars.LevelOf(service) * 100), damage: false);
            renew.Usable = cars.IsDue(service);
            // Free needs both a loaded advert and a service that may be renewed by one. A service
            // that is not due shows neither this nor a price.
            var isFree = ADS_Manager.Instance.IsRewardedLoaded && CarManager.CanChangeOilOrTiresAdsForType(service);
            var text = !renew.Usable ? Texts("driveFirst") : isFree ? $"<sprite=RV> {Texts("free")}" : Silver(CarManager.PriceOf(service));
            renew.Text = $"<size={Theme.Small}>{text}</size>";
        }
        all.Object.Active = cars.IsAllWorn;
        all.Text = $"{Texts("renewAll")}  {Silver(cars.totalPrice)}";
    }

    private static string Silver(int amount) => $"{NumberFormatter.NiceNumber(amount)} <sprite=4>";
}
