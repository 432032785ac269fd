using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Wheels;

/// <summary>The workshop for rims, tyres, their lettering, paint and smoke. Everything is tried on the car; nothing is kept until it is applied.</summary>
[OnScreens(ScreenId.WheelsWorkshop)]
public sealed partial class WheelsManager : Component, IScreenPart, IRenews
{
    /// <summary>The car's look as the server keeps it.</summary>
    private CarLook worn = null!;
    /// <summary>The look that the player tries on.</summary>
    private CarLook tried = null!;

    /// <summary>The car on which wheels are tried. It may leave the garage meanwhile, when the player is given another one.</summary>
    private CarSkin? dressed;

    private WheelsBill bill = null!;
    private WheelsAnimation _wheelsAnimation = null!;
    private SteeringRotation steering = null!;
    private bool isApplying;

    /// <summary>What the player was trying on when he left to buy a tool or join the club. It goes back onto the car when he returns.</summary>
    private CarLook? postponed;

    /// <summary>Which wheels the player changes.</summary>
    public enum WheelsAxis
    {
        All,
        Front,
        Rear,
    }

    public WheelsAxis currentWheelsAxis { get; private set; }

    public WheelsTuning currentTuningType { get; private set; }

    private static CarSkin? Car => UiController.currentCar;

    /// <summary>The axle whose values the controls show.</summary>
    private AxleWheels Shown => currentWheelsAxis == WheelsAxis.Rear ? tried.Rear : tried.Front;

    public void Open(ScreenVisit visit)
    {
        if (Car is not { } car) return;
        // Wheels that are still being paid for are on the car already, but not the player's: what he had before stays known.
        if (!isApplying || dressed != car) (dressed, worn, tried) = (car, car.Look, car.Look);
        if (UiController.IsErrand(visit.From) && postponed is not null) PutOn(car, tried = postponed);
        postponed = null;
        ChangeWheelsTuningType(currentTuningType);
        steering.SetWheelAngle();
    }

    public void Renew()
    {
        if (isApplying || bill is null || Car is null) return;
        ShowItems();
        CheckWheelsTunningForChanges();
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        _wheelsAnimation = Object.Add<WheelsAnimation>();
        steering = Object.Add<SteeringRotation>();
    }

    protected override void OnDisabled()
    {
        // Wheels that were only tried on come off. If they are being bought, the server's answer decides.
        if (!isApplying) SetWheelsTuningFromServer();
        Empty();
    }

    /// <summary>Changes the chosen wheels, and shows them.</summary>
    private void Try(Func<AxleWheels, AxleWheels> change) => Try(tried with
    {
        Front = currentWheelsAxis == WheelsAxis.Rear ? tried.Front : change(tried.Front),
        Rear = currentWheelsAxis == WheelsAxis.Front ? tried.Rear : change(tried.Rear),
    });

    private void Try(CarLook next)
    {
        if (isApplying || Car is not { } car || next == tried) return;
        tried = next;
        PutOn(car, next);
        CheckWheelsTunningForChanges();
    }

    /// <summary>Puts the car's own wheels back on, as the server knows them: those that were only tried come off.</summary>
    private void SetWheelsTuningFromServer()
    {
        if (worn is null || tried == worn || dressed.Alive() is not { } car) return;
        tried = worn;
        PutOn(car, worn);
    }

    /// <summary>Only the wheels of a look and its smoke: the paint may be another one by now, as when a respray was refused meanwhile.</summary>
    private static void PutOn(CarSkin car, CarLook look) => car.Wear(car.Look with { Front = look.Front, Rear = look.Rear, Smoke = look.Smoke });

    /// <summary>Works out what the tried wheels would cost.</summary>
    private void CheckWheelsTunningForChanges()
    {
        bill = new WheelsBill(Car!.CarID, worn, tried);
        ShowBill();
    }

    private async Task ApplyTuning()
    {
        if (isApplying || !bill.HasChanges || UiController.instance is not { } screens) return;
        if (CarManager.instance is { testMode: true })
        {
            // The wheels stay on the car for the test, and nothing is bought.
            worn = tried;
            CarPark.Now.Keep(Car!.CarID, tried.ToTuning());
            CheckWheelsTunningForChanges();
            return;
        }
        if (bill.Lock is { } locked)
        {
            postponed = tried;
            screens.Explain(locked);
            return;
        }
        if (bill.MissingTool is { } tool)
        {
            postponed = tried;
            screens.SorryNoExtension(tool);
            return;
        }
        var (car, wanted, owed) = (Car!, tried, bill);
        // The garage asks, not this screen, so the answer counts even if the player has left the screen.
        if (await (owed.Total.Count > 0 ? Deal.Agrees(screens, "buyWTQ", [.. owed.Total]) : Deal.Wants(screens, "applyWTQ"))) await Buy(car, wanted, owed);
    }

    /// <summary>
    /// Pays for the wheels and has them fitted. If the player has left the screen meanwhile, wheels that were refused come off the car.
    /// </summary>
    private async Task Buy(CarSkin car, CarLook wanted, WheelsBill owed)
    {
        isApplying = true;
        try
        {
            if (!await owed.Pay(car, wanted).Told()) return;
            SoundManager.instance?.PlayClip(SoundManager.instance.installTuning);
            // Another car may stand in the workshop by now.
            if (dressed == car) worn = wanted;
        }
        finally
        {
            isApplying = false;
            if (IsDestroyed || !Object.Active) SetWheelsTuningFromServer();
            else ChangeWheelsTuningType(currentTuningType);
        }
        // The button disappears once the wheels are bought, so the focus moves to the fitted part.
        if (Running && shelf.Object.Active && spawnedButtons.Find(button => Shown.Parts(car.CarConfig).Contains(button.Part)) is { } fitted)
            Focus.Lead(fitted.Object.Get<Toggle>()!);
    }
}

/// <summary>What the workshop changes. The kinds up to <see cref="Labels"/> are parts from the shelf.</summary>
public enum WheelsTuning
{
    Disks,
    Tires,
    Labels,
    Size,
    RimsPaint,
    CloudPaint,
}
