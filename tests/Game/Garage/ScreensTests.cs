using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Contract.Tasks;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Shell.Training;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Game.World.Collections;

namespace Orvo.Tests.Game.Garage;

/// <summary>Which screen of the garage opens, what stands on it, and where the way back leads.</summary>
public sealed class ScreensTests : FreshGame
{
    // Two screens that exist only here, with one part on both.
    private const int Furnished = 9001, Neighbour = 9002;

    private readonly List<(int Screen, int Before)> told = [];

    public ScreensTests()
    {
        Loop.TakeThread();
        LocalizationService.Instance.Localization = "English";
        Identity.SignIn("ANN");
        Identity.Now.FinishLoading();
        // Without a clan the player would be led to where he finds one.
        SocialServices.Now.Pretend(new() { Id = "foxes", ClanConstraints = ClanConstraints.Default });
        AnimationManager.Create();
        foreach (var place in Destinations.All) Scenes.Register(place.Scene, static () => { });
    }

    private static UiController Garage => UiController.instance!;

    [Fact]
    public void Every_screen_opens_with_its_title_and_stays_open_while_its_language_changes()
    {
        Enter(hasCar: true);
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        Passes.Now.Membership = new ClubMembershipStatus { status = true };
        Assert.All(GarageScreen.All.Values, screen =>
        {
            Garage.SwitchScreen(screen.Id);
            Play(2);
            Assert.Equal((screen.Id, true), (Garage.currentScreenID, LocalizationService.Instance.HasKey(screen.Title)));
            foreach (var language in new[] { "Russian", "English" })
            {
                LocalizationService.Instance.Localization = language;
                Play(2);
                Assert.Equal(screen.Id, Garage.currentScreenID);
            }
        });
    }

    /// <summary>Advice that looks for a button by a name that none has would never be seen.</summary>
    [Fact]
    public void All_advice_to_newcomers_is_about_buttons_that_exist()
    {
        Enter(hasCar: true);
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        foreach (var screen in GarageScreen.All.Values) Garage.SwitchScreen(screen.Id);
        var advice = LearningController.Make().Object.GetInChildren<LearningPointer>(hidden: true);
        Assert.NotEmpty(advice);
        Assert.All(advice, static pointer => Assert.NotNull(Scenes.Find(pointer.Target, hidden: true)));
    }

    /// <summary>Others decide when a player is let into a clan or sent away, whatever he is busy with.</summary>
    [Theory]
    [InlineData(new[] { ScreenId.ClanHome }, ScreenId.Main, ScreenId.ClanHome, ScreenId.Main)]
    [InlineData(new[] { ScreenId.Room }, ScreenId.Room, ScreenId.Room, ScreenId.Main)]
    [InlineData(new[] { ScreenId.ClanHome, ScreenId.Shop }, ScreenId.Shop, ScreenId.Shop, ScreenId.Main)]
    public void A_change_of_clan_switches_the_screen_only_while_the_player_looks_at_clans(int[] open, int withoutClan, int withClan, int below)
    {
        Enter(hasCar: true);
        new SceneObject("Membership").Add<ClanMembership>();
        foreach (var screen in open) Garage.SwitchScreen(screen);
        SocialServices.Now.Clans.Leave();
        Assert.Equal(withoutClan, Garage.currentScreenID);

        if (withoutClan == ScreenId.Main) Garage.SwitchScreen(ScreenId.ClanWelcome);
        SocialServices.Now.Pretend(new() { Id = "wolves", ClanConstraints = ClanConstraints.Default });
        Assert.Equal(withClan, Garage.currentScreenID);
        Garage.BackButtonClick();
        Assert.Equal(below, Garage.currentScreenID);
    }

    [Fact]
    public void Unasked_offers_come_one_at_a_time_and_only_while_the_player_is_idle()
    {
        Enter(hasCar: true);
        var offered = new List<string>();
        Garage.Offer(static () => false, () => offered.Add("a pass that he has"));
        Garage.Offer(static () => true, () => offered.Add("the club"));
        Garage.SwitchScreen(ScreenId.RoomList);
        PlaySeconds(20);
        Garage.SwitchScreen(ScreenId.Main);
        for (var i = 0; i < 10; i++)
        {
            PlaySeconds(2);
            Devices.FeedPointer(new Vector2(i, 0), Vector2.UnitX);
        }
        var window = Overlay.Open("aboutClan", 300, static _ => []);
        PlaySeconds(20);
        Assert.Empty(offered);
        window.Object.Destroy();
        PlaySeconds(10);
        Garage.Offer(static () => true, () => offered.Add("stars"));
        PlaySeconds(20);
        Assert.Equal(["the club"], offered);

        // After a drive there may be another offer.
        Garage.Object.Destroy();
        Enter(hasCar: true);
        Garage.Offer(static () => true, () => offered.Add("stars"));
        PlaySeconds(20);
        Assert.Equal(["the club", "stars"], offered);
    }

    [Fact]
    public void What_a_player_has_earned_is_shown_once_he_is_idle_even_after_an_offer()
    {
        Enter(hasCar: true);
        Garage.SwitchScreen(ScreenId.Main);
        var hasOffered = false;
        Garage.Offer(static () => true, () => hasOffered = true);
        PlaySeconds(20);
        Assert.True(hasOffered);
        Garage.SwitchScreen(ScreenId.Tasks);
        var rest = Garage.QuietMoment();
        PlaySeconds(20);
        Assert.False(rest.IsDone);
        Garage.SwitchScreen(ScreenId.Main);
        PlaySeconds(20);
        Assert.True(rest.IsDone);
    }

    [Theory]
    [InlineData(ScreenId.Tuning, ScreenId.TuningGroups, ScreenId.TuningItems)]
    [InlineData(ScreenId.CarChoice, ScreenId.Tuning, ScreenId.WheelsWorkshop)]
    [InlineData(ScreenId.Tuning, ScreenId.BodyTuning, ScreenId.Paint)]
    [InlineData(ScreenId.Tuning, ScreenId.Service, ScreenId.Plate)]
    [InlineData(ScreenId.CarChoice, ScreenId.Details, ScreenId.DetailCards)]
    [InlineData(ScreenId.Extensions, ScreenId.CarShop, ScreenId.AvatarShop)]
    [InlineData(ScreenId.Tuning, ScreenId.Paint, ScreenId.ClubMembership)]
    [InlineData(ScreenId.BodyTuning, ScreenId.TuningItems, ScreenId.ClubMembership)]
    public void The_way_back_is_the_way_there(int first, int second, int third)
    {
        Enter(hasCar: true);
        Passes.Now.Membership = new ClubMembershipStatus { status = true };
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        int[] way = [first, second, third];
        foreach (var screen in way) Garage.SwitchScreen(screen);
        Garage.SwitchScreen(third);
        told.Clear();
        for (var i = 0; i < way.Length; i++) Garage.BackButtonClick();
        Assert.Equal([(second, third), (first, second), (ScreenId.Main, first)], told);
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.Main, Garage.currentScreenID);
    }

    /// <summary>A refused step leaves the rest of the way as it was.</summary>
    [Fact]
    public void The_way_back_leads_past_a_screen_that_has_closed()
    {
        Enter(hasCar: true);
        foreach (var screen in (int[])[ScreenId.Tuning, ScreenId.Details, ScreenId.Friends]) Garage.SwitchScreen(screen);
        CarPark.Now.Cars.Clear();
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.Friends, Garage.currentScreenID);
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.Tuning, Garage.currentScreenID);
    }

    [Fact]
    public void A_player_without_a_car_lands_in_the_car_shop_and_stays_until_he_has_one()
    {
        Enter(hasCar: false);
        Assert.Equal(ScreenId.CarShop, Garage.currentScreenID);
        Garage.BackButtonClick();
        Play(2);
        Assert.Equal((ScreenId.CarShop, true), (Garage.currentScreenID, Eyes.See("Buy a car first")));
        AddCar();
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.Main, Garage.currentScreenID);
    }

    [Theory]
    [InlineData("task_81", 0, false, 0, LearningStep.FirstCar)]
    [InlineData("task_81", 1, false, 0, LearningStep.TaskDone)]
    // The player has taken the key already, on another screen.
    [InlineData("task_81", 1, true, 1, LearningStep.RareKey)]
    [InlineData("task_55", 0, false, 1, LearningStep.RareKey, LearningStep.TaskDone)]
    [InlineData("task_55", 0, false, 0, LearningStep.None)]
    // The tasks are still on their way.
    [InlineData(null, 0, false, 1, LearningStep.FirstCar)]
    public void The_first_drive_leads_to_a_key_and_the_key_to_the_shop(string? task, float progress, bool claimed, int keys, int step,
        int before = LearningStep.FirstCar)
    {
        // task_81 is the first drive, and task_55 the first card that he fits to his car.
        LearningController.SetStepStatic(before);
        AddCar();
        if (task is not null) Journal.Now.Tasks[0] = new() { Id = task, Goal = 1, Progress = progress, Claimed = claimed };
        Purse.Now.RareKeys = keys;
        Enter(hasCar: false);
        Assert.Equal(step, LearningController.CurrentStep);
    }

    [Theory]
    [InlineData(ScreenId.Details, false, "", ScreenId.Tuning, "Buy a car first")]
    [InlineData(ScreenId.Plate, true, "Clan", ScreenId.Tuning, "Clans open this car at level 3")]
    [InlineData(ScreenId.Plate, true, "Club", ScreenId.ClubMembership, null)]
    [InlineData(ScreenId.WheelAlignment, true, "", ScreenId.Extensions, "You need an alignment stand")]
    [InlineData(ScreenId.WheelsWorkshop, true, "", ScreenId.Extensions, "You need a balancing stand")]
    [InlineData(ScreenId.WheelsWorkshop, true, "Club", ScreenId.ClubMembership, null)]
    [InlineData(ScreenId.WheelsWorkshop, false, "", ScreenId.Tuning, "Buy a car first")]
    public void A_screen_that_stays_closed_says_why(int screen, bool hasCar, string lockedBy, int lands, string? reason)
    {
        Enter(hasCar: true);
        Identity.Now.TutorialStep = 2;
        Garage.SwitchScreen(ScreenId.Tuning);
        if (!hasCar) CarPark.Now.Cars.Clear();
        if (lockedBy.Length > 0)
        {
            var owner = Enum.Parse<LockedBy>(lockedBy);
            Locks.Register(owner, id => owner == LockedBy.Clan ? new ClanCarLock(3) : new ItemLock(owner));
        }
        Garage.SwitchScreen(screen);
        Play(2);
        Assert.Equal(lands, Garage.currentScreenID);
        if (reason is not null) Assert.True(Eyes.See(reason));
        // Where nothing opened, everything is still there.
        if (lands == ScreenId.Tuning) Assert.True(Garage.backButton.Running);
    }

    [Theory]
    [InlineData(true, ScreenId.Main, false, ScreenId.Main)]
    [InlineData(true, ScreenId.ClanLogo, false, ScreenId.ClanLogo)]
    [InlineData(true, ScreenId.Main, true, ScreenId.TasksAtStart)]
    [InlineData(true, ScreenId.ClanLogo, true, ScreenId.ClanLogo)]
    [InlineData(false, ScreenId.ClanLogo, true, ScreenId.CarShop)]
    public void The_garage_opens_on_what_the_player_needs(bool hasCar, int wish, bool hasTasks, int opens)
    {
        Identity.Now.TutorialStep = 2;
        UiController.startScene = wish;
        if (hasTasks) Journal.Now.Tasks[0] = new() { Id = "task_0", Goal = 5, Progress = 0, chance = 5 };
        Enter(hasCar);
        Assert.Equal(opens, Garage.currentScreenID);
    }

    [Fact]
    public void A_newcomer_is_told_of_his_lessons_until_he_has_looked_at_them()
    {
        Identity.Now.TutorialStep = 2;
        Identity.Now.Profile = new PlayerProfile { Created = DateTime.UtcNow };
        Journal.Now.Tasks[0] = new() { Id = "task_61", Goal = 1, Progress = 0 };
        LearningController.SetStepStatic(LearningStep.Extension);
        Assert.False(IsTold());
        LearningController.SetStepStatic(LearningStep.None);
        Assert.True(IsTold());
        Assert.True(IsTold());
        Garage.SwitchScreen(ScreenId.Tasks);
        Assert.False(IsTold());
        Journal.Now.Tasks[0] = new() { Id = "task_67", Goal = 1, Progress = 0 };
        Assert.True(IsTold());

        bool IsTold()
        {
            Scenes.Load(Destinations.All[0].Scene);
            AnimationManager.Create();
            Enter(hasCar: true);
            PlaySeconds(1);
            Assert.Equal(ScreenId.Main, Garage.currentScreenID);
            return Eyes.See("You have new tasks");
        }
    }

    [Fact]
    public void A_player_who_lost_the_rooms_reads_what_helps_once_he_stays_in_the_garage()
    {
        GameRun.BadNews = "youCanChangeServer";
        Store.Main.Set("playAgain", true);
        Assert.False(IsTold());
        Store.Main.Set("playAgain", false);
        Assert.True(IsTold());
        Assert.False(IsTold());

        bool IsTold()
        {
            Scenes.Load(Destinations.All[0].Scene);
            AnimationManager.Create();
            Enter(hasCar: true);
            Play(2);
            return Eyes.See("Check your network");
        }
    }

    [Fact]
    public void What_was_done_before_its_task_was_given_counts_as_soon_as_the_player_is_home()
    {
        Identity.Now.DisplayName = "Ann_7";
        Journal.Now.Collections.Add(TaskTable.Gears);
        _ = CollectionsManager.Instance;
        // To have a car, a name of his own, a found gear and a career level; the balancing stand of the last task he has not bought.
        foreach (var (slot, id) in new[] { "task_88", "task_96", "task_83", "task_85", "task_67" }.Index())
            Journal.Now.Tasks[(TaskDifficulty)slot] = new() { Id = id, Goal = 2, Progress = 0 };
        Enter(hasCar: true);
        Garage.SwitchScreen(ScreenId.Tasks);
        Garage.BackButtonClick();
        Play(2);
        Assert.Equal(["task_83", "task_85", "task_88", "task_96"], Journal.Now.TaskUpdates.Select(static update => update.id).Order());
    }

    [Fact]
    public void From_his_first_car_a_newcomer_goes_back_to_all_his_cars()
    {
        LearningController.SetStepStatic(LearningStep.NewPlayer);
        Enter(hasCar: false);
        AddCar();
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.CarChoice, Garage.currentScreenID);
        Garage.BackButtonClick();
        Assert.Equal(ScreenId.Main, Garage.currentScreenID);
    }

    [Fact]
    public void A_part_is_made_once_shown_on_its_screens_and_told_of_each_visit()
    {
        Enter(hasCar: true);
        Assert.Null(Scenes.First<Part>(hidden: true));
        Garage.SwitchScreen(Furnished, "with this");
        var part = Scenes.First<Part>()!;
        Garage.SwitchScreen(Neighbour);
        Assert.True(part.Running);
        Garage.BackButtonClick();
        Garage.BackButtonClick();
        Assert.False(part.Running);
        Garage.SwitchScreen(Furnished);
        Assert.Equal([new(Furnished, ScreenId.Main, "with this"), new(Neighbour, Furnished, null), new(Furnished, Neighbour, null),
            new(Furnished, ScreenId.Main, null)], part.Visits);
        Assert.Same(part, Scenes.First<Part>());
    }

    /// <summary>The garage glows while a seasonal event runs, and no longer. The invitation hangs there in any language.</summary>
    [Fact]
    public void A_seasonal_event_changes_the_garage_until_it_ends()
    {
        ABTestManager.Now.SetUserABTests("""[{"id":"EventPreview","status":2}]""");
        (ServerRules.Now.SpecialEvent, ServerRules.Now.SpecialEventEnd) = (SpecialEvent.BeachParty, DateTime.MaxValue);
        Enter(hasCar: true);
        var look = SpecialMode.Instance!;
        foreach (var language in new[] { "English", "Russian", "English" })
        {
            LocalizationService.Instance.Localization = language;
            Play(2);
            Assert.Equal((true, true, true), (look.IsSpecial, look.specialBG.Running, Scenes.First<EventInvitation>() is not null));
        }
        ServerRules.Now.SpecialEvent = SpecialEvent.None;
        ServerRules.Now.TellSpecialEventEnded();
        Assert.Equal((false, false, true), (look.IsSpecial, look.specialBG.Object.Active, Scenes.First<EventInvitation>() is null));
    }

    [Fact]
    public void The_garage_tells_the_class_that_the_players_car_has_reached()
    {
        Enter(hasCar: true);
        Assert.Equal(CarList.Find("TOKARI_SARN")!.Class, Class());
        CarPark.Now.Cars["mine"].carInstalledCards["ecu"] =
            new ItemSettings("Ecu", "ecu", "", "", CarDetailClass.Ecu, DetailPerk.None, 0, 900, 900, 900, 900, 100, false, default, 1);
        Garage.SwitchScreen(ScreenId.CarChoice);
        Garage.BackButtonClick();
        Assert.Equal("S", Class());

        static string Class() => Scenes.Find("Class", hidden: true)!.FirstInChildren<Label>()!.Text;
    }

    /// <summary>Profiles, clans and the shop are looked at in passing: over each other in any order.</summary>
    [Fact]
    public void Screens_opened_over_another_one_leave_it_as_it_was()
    {
        var ground = new List<int>();
        UiController.GroundSwitched.Add(told => ground.Add(told.First));
        Enter(hasCar: true);
        Garage.SwitchScreen(Furnished);
        var part = Scenes.First<Part>()!;
        var own = Kit.Button("own");
        part.Holds(own.Pin(Place.Middle));
        Play(2);
        Focus.Set(own);

        Garage.SwitchScreen(ScreenId.Profile, "BOB");
        Garage.SwitchScreen(ScreenId.Shop);
        Garage.SwitchScreen(ScreenId.Clan);
        Garage.SwitchScreen(ScreenId.Profile, "EVE");
        Garage.SwitchScreen(ScreenId.Profile, "ANN");
        Play(2);
        Assert.False(Eyes.See("own"));
        // What a screen shows may be gone before the player is back on it.
        Garage.Close(ScreenId.Clan);
        Assert.Equal([ScreenId.Profile, ScreenId.Shop, ScreenId.Profile, Furnished], Enumerable.Range(0, 4).Select(_ => GoBack()));

        Assert.Equal((true, own, 1, true), (Eyes.See("own"), Focus.Current, part.Visits.Count, part.Running));
        Garage.BackButtonClick();
        Assert.Equal([ScreenId.Main, Furnished, ScreenId.Main], ground);
    }

    /// <summary>Where the player was before he went to the shop, and which screens lie between the new cards and the garage.</summary>
    [Theory]
    [InlineData(new int[0], new int[0])]
    [InlineData(new[] { ScreenId.Details }, new int[0])]
    // His parts of one kind, where "Get parts" leads to the shop.
    [InlineData(new[] { ScreenId.Details, ScreenId.DetailCards }, new int[0])]
    [InlineData(new[] { ScreenId.CarChoice, ScreenId.Details, ScreenId.DetailCards }, new[] { ScreenId.CarChoice })]
    [InlineData(new[] { ScreenId.Tasks }, new[] { ScreenId.Tasks })]
    // A task has led him to the main screen, and he has been in the shop before.
    [InlineData(new[] { ScreenId.Tasks, ScreenId.Shop, ScreenId.Main }, new int[0])]
    [InlineData(new[] { ScreenId.Tuning, ScreenId.ClanHome }, new[] { ScreenId.ClanHome, ScreenId.Tuning })]
    public void From_the_cards_of_a_chest_one_goes_back_to_where_one_was_before_the_shop(int[] before, int[] back)
    {
        Enter(hasCar: true);
        foreach (var screen in before) Garage.SwitchScreen(screen);
        for (var chest = 0; chest < 2; chest++)
        {
            foreach (var screen in new[] { ScreenId.Shop, ScreenId.ChestContent }) Garage.SwitchScreen(screen);
            Play(2);
            Scenes.Find("toCards", hidden: false)!.Get<Button>()!.Click();
            Play(2);
            Assert.Equal(ScreenId.Details, Garage.currentScreenID);
        }
        Assert.Equal([.. back, ScreenId.Main], Enumerable.Range(0, back.Length + 1).Select(_ => GoBack()));
    }

    [Fact]
    public void Settings_close_for_the_shop_and_return_only_if_they_were_the_screen()
    {
        Enter(hasCar: true);
        var settings = SettingsManager.Create();
        Play(2);
        settings.Open();
        Garage.SwitchScreen(ScreenId.Shop);
        Play(2);
        Assert.Equal((false, ScreenId.Main, false), (settings.IsOpen, GoBack(), settings.IsOpen));

        Garage.SwitchScreen(ScreenId.Settings);
        settings.SetMusicVolume(0.3f);
        Garage.SwitchScreen(ScreenId.Shop);
        Play(2);
        Assert.Equal((false, ScreenId.Settings, true), (settings.IsOpen, GoBack(), settings.IsOpen));
        // What was changed before can still be taken back.
        settings.Undo();
        Assert.Equal(1, Store.Main.GetFloat(SettingKeys.MusicVolume, 1));
        settings.Close();
        Assert.Equal(ScreenId.Main, Garage.currentScreenID);
    }

    [Fact]
    public void A_background_that_loads_after_its_screen_was_left_is_there_the_next_time()
    {
        Assets.AddFolder("Grounds", static _ => new Sprite(new Texture(1, 1, new byte[4])));
        var screen = Kit.Area(name: "Screen").Fill();
        Canvas.Create("Grounds").Holds(screen);
        screen.Object.Add<ScreenGround>().Show(Color.White, Color.White, "Grounds/Beach");
        screen.Object.Active = false;
        Play(2);
        screen.Object.Active = true;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Play();
            return Scenes.Find("Place", hidden: false) is not null;
        }, 5000));
    }

    [Fact]
    public void A_screen_whose_language_changed_unseen_is_laid_out_anew_once()
    {
        Enter(hasCar: true);
        Garage.SwitchScreen(Furnished, "with this");
        var english = Scenes.First<Part>()!;
        Garage.SwitchScreen(ScreenId.Profile, "BOB");
        LocalizationService.Instance.Localization = "Russian";
        Play(2);
        Assert.Equal(Furnished, GoBack());
        var russian = Scenes.First<Part>()!;
        Assert.True(english.IsDestroyed);
        Assert.Equal([new(Furnished, ScreenId.Main, "with this")], russian.Visits);

        Garage.SwitchScreen(ScreenId.Profile, "BOB");
        Play(2);
        GoBack();
        Assert.Same(russian, Scenes.First<Part>());
    }

    /// <summary>A room that was lost while its player looked at a profile, from which he went on.</summary>
    [Fact]
    public void Going_back_skips_a_screen_that_was_closed_unseen()
    {
        Enter(hasCar: true);
        Garage.SwitchScreen(Furnished);
        Garage.SwitchScreen(ScreenId.Profile, "BOB");
        Garage.Close(Furnished);
        Garage.SwitchScreen(ScreenId.Tuning);
        // Another screen has the place of the closed one by now.
        Garage.SwitchScreen(ScreenId.Profile, "EVE");
        Play(2);
        Assert.Equal([ScreenId.Tuning, ScreenId.Profile, ScreenId.Main], Enumerable.Range(0, 3).Select(_ => GoBack()));
    }

    /// <summary>Whatever a screen has hung elsewhere, such as above it, goes with it.</summary>
    [Fact]
    public void Screens_in_another_language_take_the_places_of_the_old_ones()
    {
        Enter(hasCar: true);
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        var english = CountTexts();
        LocalizationService.Instance.Localization = "Russian";
        Assert.Equal(english, CountTexts());

        static int CountTexts()
        {
            foreach (var screen in GarageScreen.All.Values)
            {
                Garage.SwitchScreen(screen.Id);
                Play(2);
            }
            return Garage.Transform.Root.Object.GetInChildren<Label>(hidden: true).Count();
        }
    }

    [Fact]
    public void Nothing_in_a_garage_that_was_left_goes_on_listening()
    {
        // The car has no body here, whatever other tests have given to its model.
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = "BODILESS" };
        CarPark.Now.Tuning["mine"] = new CarInstanceTuning();
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        Expect("There is no car");
        // Connections of other tests may still be closing.
        var others = Leftovers.Find();
        for (var visit = 0; visit < 2; visit++)
        {
            CarManager.Create(new SceneObject("Stage").Transform);
            Enter(hasCar: false);
            Canvas.Create("Lessons").Holds(LearningController.Make());
            foreach (var screen in GarageScreen.All.Values)
            {
                Garage.SwitchScreen(screen.Id);
                Play(2);
            }
            Scenes.Load(Destinations.All[0].Scene);
        }
        // Until messages that were still to come are over.
        PlaySeconds(10);
        var left = Left();
        // A line to the server takes its time to close.
        for (var patience = 400; left.Length > 0 && patience > 0; patience--)
        {
            Thread.Sleep(250);
            Play(2);
            left = Left();
        }
        Assert.True(left.Length == 0, left);

        string Left() => string.Join('\n', Leftovers.Find().Except(others));
    }

    /// <summary>As a player does with a key, until he sees what has come of it.</summary>
    private static int GoBack()
    {
        Devices.Feed(Key.Escape, true);
        Devices.Feed(Key.Escape, false);
        Play(3);
        return Garage.currentScreenID;
    }

    private void Enter(bool hasCar)
    {
        if (hasCar) AddCar();
        RoomListController.Create();
        UiController.Create();
        UiController.OnScreenSwitchedEvent.Add(told.Add);
        Play(2);
    }

    private static void AddCar() => CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = "TOKARI_SARN" };

    [OnScreens(Furnished, Neighbour)]
    private sealed class Part : Component, IScreenPart
    {
        public List<ScreenVisit> Visits { get; } = [];

        public void Open(ScreenVisit visit) => Visits.Add(visit);
    }
}
