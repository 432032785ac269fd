using Orvo.Content.Cars;
using Orvo.Engine.Ui;
using Orvo.Game.AppShell;

namespace Orvo.Content.Screens;

/// <summary>The way out of the garage: choose one of the cars, a paint and a place, and drive.</summary>
public sealed partial class TestDrive : Component
{
    private const string CarKey = "testDriveCar";
    private const string PaintKey = "testDrivePaint";
    private const string PlaceKey = "testDrivePlace";
    private const string Garage = "Old_Garage";

    private Transform stage = null!;
    private SceneObject? shown;
    private int car;

    /// <summary>The car that waits in the garage and is driven on every map; the command line may name another one.</summary>
    public static string Car =>
        CarSheet.Find(App.Options.GetValueOrDefault("car", Store.Main.GetText(CarKey, "TOKARI_SARN"))) ?? "TOKARI_SARN";

    /// <summary>Its paint; none for the one it left the works with.</summary>
    public static Color? Paint => Store.Main.GetInt(PaintKey, 0) is var paint && paint >= 0 && paint < Paints.Length ? Paints[paint] : null;

    public static TestDrive Make(Transform stage)
    {
        var made = Kit.New<TestDrive>("Test drive").Fill();
        made.stage = stage;
        return made;
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        paints.SetSilently(Store.Main.GetInt(PaintKey, 0));
        paints.Changed.Add(paint =>
        {
            Store.Main.Set(PaintKey, paint);
            Show();
        });
        places.SetSilently(Math.Clamp(Store.Main.GetInt(PlaceKey, 0), 0, Places.Length - 1));
        places.Changed.Add(place => Store.Main.Set(PlaceKey, place));
        car = Math.Max(0, CarWorkshop.Cars.ToList().FindIndex(static entry => entry.Id == Car));
        Show();
    }

    private void Next(int step)
    {
        car = (car + step + CarWorkshop.Cars.Count) % CarWorkshop.Cars.Count;
        Store.Main.Set(CarKey, CarWorkshop.Cars[car].Id);
        Show();
    }

    private void Show()
    {
        var entry = CarWorkshop.Cars[car];
        name.Text = $"{entry.Make} {entry.Name}";
        about.Text = $"{entry.Era}  {entry.Kind}, class {entry.Class}, {entry.Drive}";
        shown?.Destroy();
        shown = GalleryCar.Build(new SceneObject("Shown", stage.Object), entry.Id, Paint ?? Color.White).Object.Transform.Parent!.Object;
    }

    private void Drive() => SceneLoader.Open(Places[places.Value].Scene);
}
