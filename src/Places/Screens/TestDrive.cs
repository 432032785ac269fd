using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Screens;

/// <summary>The way out of the garage: choose a place, and drive.</summary>
public sealed partial class TestDrive : Component
{
    private const string PlaceKey = "testDrivePlace";

    /// <summary>The scenes that one can drive to, the one he chose last first.</summary>
    public static IEnumerable<string> Destinations =>
        Enumerable.Range(Store.Main.GetInt(PlaceKey, 0), Places.Length).Select(static i => Places[i % Places.Length].Scene);

    /// <summary>What happens when the player wants to race others.</summary>
    public Action? Race { get; set; }

    public static TestDrive Make() => Kit.New<TestDrive>("Test drive").Fill();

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
        places.SetSilently(Math.Clamp(Store.Main.GetInt(PlaceKey, 0), 0, Places.Length - 1));
        places.Changed.Add(place =>
        {
            Store.Main.Set(PlaceKey, place);
            SoundManager.instance?.PlayClip(SoundManager.instance.chooseDetail);
        });
    }

    protected override void OnStart()
    {
        sheet.FadeIn();
        if (CarManager.instance is { } cars) cars.OnCurrentCarChanged += Describe;
        StartRoutine(ShowPlaces());
    }

    private void Describe(CarInfo car) => facts.Show(car.carName, car.carInstalledCards.Values);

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
