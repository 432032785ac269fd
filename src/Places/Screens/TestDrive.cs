using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Places.Halls;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Screens;

/// <summary>The way out of the garage: choose one of the cars, a paint and a place, and drive.</summary>
public sealed partial class TestDrive : Component
{
    private const string CarKey = "testDriveCar";
    private const string PaintKey = "testDrivePaint.";
    private const string PlaceKey = "testDrivePlace";

    private static readonly Dictionary<string, int[]> Cards = DataFile.Read<Offer[]>("economy/cars.json").ToDictionary(offer => offer.Id, offer => offer.Card);
    private static readonly float FullCard = Cards.Values.Max(static card => card.Max());

    private Transform stage = null!;
    private GarageCar? shown;
    private int car;

    private sealed record Offer(string Id, int[] Card);

    /// <summary>The car that waits in the garage and is driven on every map; the command line may name another one.</summary>
    public static string Car =>
        CarList.IdOf(App.Options.GetValueOrDefault("car", Store.Main.GetText(CarKey, "TOKARI_SARN"))) ?? "TOKARI_SARN";

    /// <summary>Its paint; none for the one it left the works with.</summary>
    public static Color? Paint => PaintOf(Car) is >= 0 and var paint ? Paints[paint] : null;

    // Each car keeps its own.
    private static int PaintOf(string id) => Store.Main.GetInt(PaintKey + id, -1) is var paint && paint < Paints.Length ? paint : -1;

    /// <summary>The scenes that one can drive to, the one he chose last first.</summary>
    public static IEnumerable<string> Destinations =>
        Enumerable.Range(Store.Main.GetInt(PlaceKey, 0), Places.Length).Select(static i => Places[i % Places.Length].Scene);

    /// <summary>What happens when the player wants to race others.</summary>
    public Action? Race { get; set; }

    public static TestDrive Make(Transform stage)
    {
        var made = Kit.New<TestDrive>("Test drive").Fill();
        made.stage = stage;
        return made;
    }

    /// <summary>Makes room for another screen, and comes back.</summary>
    public void StepAside(bool isAside)
    {
        if (isAside) page.FadeOut(Theme.Quick);
        else page.FadeIn(Theme.Quick);
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        // Blurred glass costs as much as a car; simple pictures have plain panels.
        if (Quality.Detail == 0)
            foreach (var panel in Object.GetInChildren<Image>(hidden: true))
                if (panel.Glass > 0) (panel.Glass, panel.Color) = (0, Theme.Panel);
        paints.Changed.Add(paint =>
        {
            Store.Main.Set(PaintKey + CarWorkshop.Cars[car].Id, paint);
            shown?.Repaint(Paints[paint]);
            SoundManager.instance?.PlayClip(SoundManager.instance.paint);
        });
        places.SetSilently(Math.Clamp(Store.Main.GetInt(PlaceKey, 0), 0, Places.Length - 1));
        places.Changed.Add(place =>
        {
            Store.Main.Set(PlaceKey, place);
            SoundManager.instance?.PlayClip(SoundManager.instance.chooseDetail);
        });
        car = Math.Max(0, CarWorkshop.Cars.ToList().FindIndex(static entry => entry.Id == Car));
        LocalizationService.Instance.OnChangeLocalization += Describe;
        Describe();
        Show();
    }

    protected override void OnStart()
    {
        sheet.FadeIn();
        StartRoutine(ShowPlaces());
    }

    protected override void OnDestroyed() => LocalizationService.Instance.OnChangeLocalization -= Describe;

    private void Next(int step)
    {
        car = (car + step + CarWorkshop.Cars.Count) % CarWorkshop.Cars.Count;
        Store.Main.Set(CarKey, CarWorkshop.Cars[car].Id);
        SoundManager.instance?.SwitchCar();
        Describe();
        StartRoutine(Bring(CarWorkshop.Cars[car].Id));
    }

    private void Describe()
    {
        var (entry, texts) = (CarWorkshop.Cars[car], LocalizationService.Instance);
        (make.Text, name.Text, rank.Text) = (entry.Make, entry.Name, entry.Class);
        about.Text = $"{entry.Era}, {texts.GetTextByKey($"carKind_{entry.Id}")}, {texts.GetTextByKey($"drive{entry.Drive}")}";
        number.Text = $"{car + 1} / {CarWorkshop.Cars.Count}";
        paints.SetSilently(PaintOf(entry.Id));
        for (var i = 0; i < stats.Length; i++) stats[i].RunTo(Cards[entry.Id][i] / FullCard);
    }

    // The old car stays until the new one is there; whoever presses on gets the last one he asked for.
    private IEnumerator Bring(string id)
    {
        yield return System.Threading.Tasks.Task.Run(() => GarageCar.Prepare(id));
        if (CarWorkshop.Cars[car].Id == id) Show();
    }

    private void Show()
    {
        shown?.Object.Destroy();
        shown = GarageCar.Build(stage, CarWorkshop.Cars[car].Id, PaintOf(CarWorkshop.Cars[car].Id) is >= 0 and var paint ? Paints[paint] : null);
        shown.RollIn();
        // Its neighbours will be asked for next.
        var (before, after) = (CarWorkshop.Cars[(car + CarWorkshop.Cars.Count - 1) % CarWorkshop.Cars.Count].Id,
            CarWorkshop.Cars[(car + 1) % CarWorkshop.Cars.Count].Id);
        System.Threading.Tasks.Task.Run(() =>
        {
            GarageCar.Prepare(after);
            GarageCar.Prepare(before);
        });
    }

    // Maps are painted once on each computer, the chosen one first; until then a drawn road stands for them.
    private IEnumerator ShowPlaces()
    {
        int[] order = [.. Enumerable.Range(places.Value, Places.Length).Select(static place => place % Places.Length)];
        foreach (var place in order)
            if (!Painted(place).IsCompleted) Hang(place, NewsPictures.EveningRoad(place, 480));
        foreach (var place in order)
        {
            yield return Painted(place);
            var paint = System.Threading.Tasks.Task.Run(() => new Sprite(MapPictures.Preview(Places[place].Scene, 0)));
            yield return paint;
            Hang(place, paint.Result);
        }

        static System.Threading.Tasks.Task Painted(int place) => Backstage.Ready(Rehearsal.PictureOf(Places[place].Scene));
    }

    private void Hang(int place, Sprite picture)
    {
        var view = views[place];
        (view.Sprite, view.Color) = (picture, Theme.Ink);
        Tween.To(() => view.Color, color => view.Color = color, Color.White, Theme.Calm, view).InRealTime();
    }

    private void AskToLeave() => StartRoutine(ConfirmationController.instance!.Confrimator(null, static (_, yes) =>
    {
        if (yes) App.Quit();
    }, sell: true, message: LocalizationService.Instance.GetTextByKey("leaveGameQ")));

    private void Drive()
    {
        Engine.Audio.Sound.Play("event:/Garage/Leave");
        SceneLoader.Open(Places[places.Value].Scene);
    }
}
