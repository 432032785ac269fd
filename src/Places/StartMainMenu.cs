using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Car.Looks;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.People.Looks;
using Orvo.Game.Progression;
using Orvo.Game.Roulettes;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.World.Collections;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places;

/// <summary>The first thing that a player sees: a road in the evening, and what the game is waiting for.</summary>
[Scene("StartMainMenu")]
public static class StartMainMenu
{
    private static Task made = Task.CompletedTask;

    /// <summary>Makes the car in this picture if that was never done here. It begins with the program, long before there is a window.</summary>
    public static void Prepare() => made = Task.Run(static () => CarWorkshop.Make(LastCar.Model));

    public static void Build()
    {
        var main = Road();
        var fun = OpenRoad.Build("Night", SkyLook.AtNight with { HazeDistance = 260 });
        OpenRoad.Park(fun, static () => ParkedCar.Prepare(static () => CarLook.Stock("TOKARI_POKKO") with { Paint = new Coat(Color.Hex("#35C989")) }));
        fun.Active = false;
        // Until the car stands there the road is empty, so whatever else has to be made waits for it. Only one of the two places is shown.
        var parked = Task.WhenAny(main.Get<ParkedCar>()!.Standing, fun.Get<ParkedCar>()!.Standing);
        PrepareRest(parked).ByItself("What comes after the start");
        new SceneObject("Choice").Add<FunScreenSaver>(choice => (choice.Main, choice.Fun) = (main, fun));

        new SceneObject("Backend").Add<PlayfabController>();
        ShellServices.Start();
        ProgressionServices.Start();
        RouletteServices.Start();
        ClanServices.Start();
        _ = CollectionsManager.Instance;
        Canvas.Create("Start menu").Holds(SceneLoader.MakeStartMenu().With(loader => loader.Preparation = async tell =>
        {
            await made;
            // A newcomer's garage needs another car than this picture. It is made once the picture's car stands there.
            if (!LastCar.IsKnown) await parked;
            // The garage opens as soon as the player's own car is there, or the first one that he will look at; the others are made meanwhile.
            var car = LastCar.IsKnown ? LastCar.Model : OrvoSettings.Instance.carsForNewcomers[0];
            var looks = OrvoDatabase.Instance.skinSamples;
            // Beside his car stands a newcomer in the first of the catalogue's looks.
            await Task.WhenAll(Task.Run(() => CarWorkshop.Prepare(car)),
                Task.Run(() => CharacterSkin.Fetch(looks[0])));
            tell(1);
            if (!LastCar.IsKnown) Task.Run(DressOthers).ByItself("Clothes");
        }));
    }

    private static async Task PrepareRest(Task parked)
    {
        await parked;
        // With the variants of all seasons, because the server tells only later which season it is.
        Backstage.Prepare([.. Destinations.ByInterest.Select(static place => Destinations.All[place].Scene), .. EventMaps.Variants], LastCar.Model);
    }

    /// <summary>Fetches the looks of the people whom a newcomer meets in his first race.</summary>
    private static async Task DressOthers()
    {
        // The other body is soon tried on, too, in its stock wear.
        foreach (var look in OrvoDatabase.Instance.skinSamples.Skip(1).Append(new BufferedCharacterConfig { SkinType = SkinType.Female }))
            await CharacterSkin.Fetch(look);
    }

    /// <summary>The player's own car waits for him at the road; now and then somebody else's.</summary>
    internal static SceneObject Road()
    {
        // The player's car takes time to prepare, so that begins before the hills are made.
        var car = ParkedCar.Prepare(static () => CarLook.Last);
        // The sun goes down where the road ends.
        var road = OpenRoad.Build("Evening", SkyLook.Dusk with
        {
            Top = Color.Hex("#2C4A93"),
            Horizon = Color.Hex("#FF9478"),
            Glow = Color.Hex("#FFB48A"),
            SunColor = Color.Hex("#FF9A5E"),
            SunHeading = 6,
            SunHeight = 0.3f,
            SunStrength = 1.8f,
            HazeDistance = 420,
            Stars = 0,
        });
        OpenRoad.Park(road, () => car);
        road.Add<OwnCar>(own => own.Look = car);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Far) = (38, 1600);
        camera.Object.Add<SwayingCamera>();
        return road;
    }
}

/// <summary>Beside the road waits the car of the player who was here last. When somebody else signs in, his own car takes its place.</summary>
internal sealed class OwnCar : Component
{
    /// <summary>The look of the car that stands there.</summary>
    public Task<CarLook> Look { get; set; } = null!;

    protected override void OnStart() => StartRoutine(Follow());

    private IEnumerator Follow()
    {
        string? player = null;
        while (true)
        {
            yield return Look;
            while (Identity.Now.Id is not { } now || now == player) yield return null;
            player = Identity.Now.Id;
            if (Look.Result == CarLook.Last) continue;
            Object.Get<ParkedCar>()!.Destroy();
            var own = Look = ParkedCar.Prepare(static () => CarLook.Last);
            // Waited for here: a ParkedCar whose car is not ready halts the whole game for a while.
            yield return own;
            OpenRoad.Park(Object, () => own);
        }
    }
}

/// <summary>A camera that breathes: it never stands quite still.</summary>
internal sealed class SwayingCamera : Component
{
    protected override void OnFrame()
    {
        var t = (float)Clock.RealTime * 0.1f;
        Transform.Position = new Vector3(-1.9f + MathF.Sin(t) * 0.5f, 0.95f + MathF.Sin(t * 1.3f) * 0.08f, -7.6f + MathF.Cos(t * 0.7f) * 0.3f);
        Transform.LookAt(new Vector3(0.1f, 1.25f, 0));
    }
}
