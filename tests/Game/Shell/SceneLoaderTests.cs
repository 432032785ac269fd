/*
 * Tests how SceneLoader takes the player from one scene to another by way of the loading scene,
 * and how the start menu reaches the garage. The constructor registers an empty garage and a
 * loading scene, and marks the first start's questions as answered; tests add their own
 * destination, open it and play frames until the next state is due. Pool plays the part of the
 * cars being made: its progress and its end are set by hand, and it records whether it was
 * cleared.
 */
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Online;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Shell;

/// <summary>The start of the game, and changes of scene with a loading screen.</summary>
public sealed class SceneLoaderTests : FreshGame
{
    private readonly string garage = OrvoSettings.Instance.GarageSceneNameIgnoreRoulette;

    public SceneLoaderTests()
    {
        LocalizationService.Instance.Localization = "English";
        // The player has answered the questions of the first start, and has chosen English.
        foreach (var answered in new[] { "EULA", "GDPR" }) Store.Main.Set(answered, true);
        Store.Main.Set("langNew", 1);
        Scenes.Register(garage, static () => { });
        Scenes.Register(OrvoSettings.Instance.loadingSceneName,
            static () => Canvas.Create("canvas").Holds(SceneLoader.MakeLoadingScreen(AlternativeLoadingTester.Choose())));
    }

    [Fact]
    public void A_change_of_scene_shows_a_tip_until_the_new_scene_is_whole()
    {
        Scenes.Register("Detroit", Pieces);
        SceneLoader.Open("Detroit");
        Play(3);
        Assert.Equal(OrvoSettings.Instance.loadingSceneName, Scenes.Active.Name);
        Assert.DoesNotContain("ERROR", Scenes.Find("tipsText", hidden: false)!.Get<Label>()!.Text);
        // Three frames in, a scene that comes in ten pieces is under way but not whole, so the bar
        // stands between its ends.
        Assert.InRange(Scenes.First<Progress>()!.Value, 0.05f, 0.6f);
        Play(12);
        Assert.Equal("Detroit", Scenes.Active.Name);

        static IEnumerable Pieces()
        {
            for (var part = 1; part <= 10; part++) yield return part / 10f;
        }
    }

    [Fact]
    public void The_loading_screens_look_is_first_the_computers_choice_and_then_the_accounts()
    {
        // The stored 0 wins the first choice, although the account's test says 1. The second
        // choice takes the account's value.
        Store.Main.Set("AlternativeLoadingTest", 0);
        ABTestManager.Now.SetUserABTests("""[{"id":"AlternativeLoadingTest","status":1}]""");
        Assert.Equal((false, true), (AlternativeLoadingTester.Choose(), AlternativeLoadingTester.Choose()));
    }

    [Fact]
    public void A_loading_screen_without_a_destination_leads_to_the_garage()
    {
        // The loading scene is loaded directly, past SceneLoader.Open, so no destination has been
        // set.
        Scenes.Load(OrvoSettings.Instance.loadingSceneName);
        Play(5);
        Assert.Equal(garage, Scenes.Active.Name);
    }

    [Fact]
    public void A_map_opens_when_all_cars_are_made_and_no_sooner_than_its_match_wants()
    {
        var pool = new Pool { LeastSeconds = 5 };
        // The pool is reached through Current, so it has to be in place before Open.
        Current<ICarsPreparation>.It = pool;
        var client = RoomClient.Current;
        client.Offline = true;
        _ = client.CreateRoom("room", new RoomOptions(), []);
        Scenes.Register("Detroit", static () => { });
        SceneLoader.Open("Detroit");
        PlaySeconds(1);
        pool.Progress = 0.5f;
        Play(2);
        // The progress also goes on with real time.
        Assert.InRange(Scenes.First<Progress>()!.Value, 0.149f, 1);
        pool.IsDone = true;
        // With the second played above, more than 5.9 seconds have passed since Open, so the 5 are
        // not counted from there: the map comes between 4.9 and 5.2 seconds after the cars are
        // done.
        PlaySeconds(4.9);
        Assert.Equal((true, OrvoSettings.Instance.loadingSceneName), (client.Paused, Scenes.Active.Name));
        PlaySeconds(0.3);
        Assert.Equal("Detroit", Scenes.Active.Name);

        SceneLoader.Open(garage);
        Play(5);
        Assert.Equal((garage, true), (Scenes.Active.Name, pool.IsCleared));
    }

    [Fact]
    public void A_player_who_is_sent_away_while_the_cars_are_made_does_not_end_up_on_the_map()
    {
        var pool = new Pool();
        Current<ICarsPreparation>.It = pool;
        Scenes.Register("Detroit", static () => { });
        Scenes.Register("StartMainMenu", static () => { });
        SceneLoader.Open("Detroit");
        PlaySeconds(1);
        // Scenes.Load goes past SceneLoader. The wait for the cars has to end with it, or their
        // late completion below would open the map over the start menu.
        Scenes.Load("StartMainMenu");
        Play(2);
        Assert.True(pool.IsCleared);
        Assert.Null(Scenes.Find("tipsText", hidden: true));
        pool.IsDone = true;
        PlaySeconds(2);
        Assert.Equal("StartMainMenu", Scenes.Active.Name);
    }

    /// <summary>The others go on without the player, and he would drive alone on their map.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_whose_computer_slept_on_the_way_to_others_is_back_in_the_garage_and_told_why(bool hasOthers)
    {
        using var rooms = new PlayedRooms();
        var client = RoomClient.Current;
        client.Door = rooms.DoorOf("ann");
        // Offline means that nobody else is in the match, so the sleep does no harm.
        client.Offline = !hasOthers;
        client.Connect("eu", "orvo", "1", "ann");
        PlaySeconds(1);
        _ = client.CreateRoom("room", new RoomOptions(), []);
        PlaySeconds(1);
        Assert.True(client.InRoom);
        Scenes.Register("Detroit", static () => { });
        var pool = new Pool();
        Current<ICarsPreparation>.It = pool;
        SceneLoader.Open("Detroit");
        PlaySeconds(1);
        // The sleep falls into the wait for the cars. With others it leads to the garage and
        // leaves a reason in GameRun.BadNews; alone the map opens and BadNews stays null.
        App.NoticeSleep();
        pool.IsDone = true;
        PlaySeconds(1);
        Assert.Equal(hasOthers ? (garage, "sleptOnTheWay") : ("Detroit", null), (Scenes.Active.Name, GameRun.BadNews));
        client.Disconnect();
    }

    [Fact]
    public void The_loading_picture_stays_until_the_driving_camera_stands_behind_a_car()
    {
        Scenes.Register("Detroit", static () => StartCam.Create());
        SceneLoader.Open("Detroit");
        // The new scene is active after these frames, yet the tips stay, because the camera has no
        // car to follow.
        Play(30);
        Assert.Equal("Detroit", Scenes.Active.Name);
        Assert.NotNull(Scenes.Find("tipsText", hidden: false));

        Tarvo_Camera.Instance!.SetTarget(BareCar.Build(new SceneObject("Car"), new CarMeasures()).Object);
        Play(10);
        Assert.Null(Scenes.Find("tipsText", hidden: true));
    }

    [Fact]
    public void A_place_that_will_not_open_leads_back_to_the_garage()
    {
        Expect("on purpose");
        Scenes.Register("Broken", static () => throw new InvalidDataException("on purpose"));
        SceneLoader.Open("Broken");
        Play(4);
        Assert.True(Eyes.See("This place won't open"));
        Scenes.Find("backToGarage", hidden: false)!.Get<Button>()!.Click();
        Play(5);
        Assert.Equal(garage, Scenes.Active.Name);
    }

    [Fact]
    public void The_start_waits_for_its_preparation_and_the_server()
    {
        Expect("port taken");
        var usual = OnlineServices.Address;
        // Both waits are finished by hand, the server's first, so that each status text can be
        // seen in turn.
        var (prepared, server) = (new TaskCompletionSource(), new TaskCompletionSource<Uri>());
        OnlineServices.Address = server.Task;
        Canvas.Create("canvas").Holds(SceneLoader.MakeStartMenu().With(menu => menu.Preparation = _ => prepared.Task));
        Play(3);
        Assert.Equal("Connecting…", Status());
        server.SetResult(new Uri("http://localhost"));
        Play(3);
        Assert.Equal("Getting your garage ready…", Status());
        prepared.SetResult();
        Play(5);
        Assert.Equal(garage, Scenes.Active.Name);

        // A failed address ends the start with a message that gives the reason. The last text
        // looked for below belongs to a different failure and must stay away.
        OnlineServices.Address = Task.FromException<Uri>(new InvalidOperationException("port taken"));
        Canvas.Create("canvas").Holds(SceneLoader.MakeStartMenu());
        Play(3);
        // Tests of other screens need the usual address, too.
        OnlineServices.Address = usual;
        Assert.True(Eyes.See("The game can't start") && Eyes.See("port taken") && !Eyes.See("no room to keep"));

        static string Status() => Scenes.Find("loadingStatusText", hidden: false)!.Get<Label>()!.Text;
    }

    [Theory, InlineData("banUI"), InlineData("versionPanel"), InlineData("failPanel")]
    public void The_game_can_be_left_from_every_panel_that_ends_the_start(string panel)
    {
        // The menu is disabled so that its own start doesn't carry the player past the panel being
        // tested.
        Canvas.Create("canvas").Holds(SceneLoader.MakeStartMenu().With(static menu => menu.Enabled = false));
        var end = Scenes.Find(panel, hidden: true)!;
        end.Active = true;
        Play(2);
        end.FirstInChildren<Button>()!.Click();
        Assert.True(App.IsQuitting);
    }

    /// <summary>
    /// Nothing moves here unless the test sets it. CreatePool takes back an earlier clearing, so
    /// IsCleared tells which of the two methods was called last.
    /// </summary>
    private sealed class Pool : ICarsPreparation
    {
        public bool IsDone { get; set; }
        public float Progress { get; set; }
        public float LeastSeconds { get; init; }
        public bool IsCleared { get; private set; }

        public void CreatePool() => IsCleared = false;
        public void ClearPool() => IsCleared = true;
    }
}
