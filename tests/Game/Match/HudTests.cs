/*
 * Checks the display over the road: messages, menu, results, cards, hints and the way between
 * buttons and wheel. Each test gets a fresh UIObject from the constructor, acts on it through its
 * methods or through fed keys, lets frames or seconds pass, and then asks Eyes what can be seen or
 * IsDriving who has the controls. Heights are compared through TopOf and BottomOf. Input and
 * layout need a few frames to take effect, so the waits are part of the steps.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Tasks;
using Orvo.Game.Widgets;
using Orvo.Game.World.Activities;
using Orvo.Game.World.Shows;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Tasks;

namespace Orvo.Tests.Game.Match;

/// <summary>What a player sees while he drives and when it is over.</summary>
public sealed class HudTests : FreshGame
{
    private readonly UIObject hud;

    /// <summary>
    /// English is set first because the tests look for its texts. The two frames let the new
    /// display settle before a test begins.
    /// </summary>
    public HudTests()
    {
        LocalizationService.Instance.Localization = "English";
        RoomClient.Current.Offline = true;
        hud = UIObject.Create();
        Play(2);
    }

    /// <summary>
    /// The driving actions are off while the menu or the buttons beside the road have the input.
    /// </summary>
    private static bool IsDriving => InputManager.Game.Actions.AreOn;

    [Fact]
    public void Messages_follow_one_another_and_an_urgent_one_cuts_in()
    {
        var notices = hud.NotificationPanel;
        notices.ShowNotification("First", 2);
        notices.ShowNotification("Second", 2);
        // After one second the first message stands alone; three seconds after the start it is
        // gone and the second has followed.
        PlaySeconds(1);
        Assert.Equal((true, false), (Eyes.See("First"), Eyes.See("Second")));
        PlaySeconds(2);
        Assert.Equal((false, true), (Eyes.See("First"), Eyes.See("Second")));
        // The second message has been up for about a second of its two. The urgent one takes its
        // place and does not wait for the rest.
        notices.ShowUniqueNotification("Urgent", 2);
        PlaySeconds(1);
        Assert.Equal((false, true), (Eyes.See("Second"), Eyes.See("Urgent")));
    }

    [Fact]
    public void All_driving_buttons_can_be_arranged()
    {
        var settings = SettingsManagerGame.Instance!;
        settings.Open();
        Play(2);
        // The control type is chosen first, as the pedals and arrows to be arranged belong to the
        // touch screen.
        settings.SetControlType((int)Tarvo_Settings.MobileController.TouchScreen);
        settings.CustomizatorButton(true);
        Play(2);
        Assert.All(["Gas", "Brake", "Handbrake", "Left", "Right", "Nitro"], static button => Assert.NotNull(Eyes.Find($"Position {button}")));
    }

    [Fact]
    public void A_player_who_has_finished_does_not_see_the_road_again_whatever_opens_and_closes()
    {
        // From here on the waiting panel stands in the road's place, and closing the chat must
        // lead back to it.
        hud.OnWaitingFinishUI();
        hud.OpenChat();
        Play(2);
        hud.CloseChat();
        Play(2);
        Assert.Equal((false, true), (hud.gameUI.Active, hud.waitingFinishUI.ActiveInTree));
    }

    [Fact]
    public void The_key_that_answers_a_question_does_not_open_the_chat()
    {
        ConfirmationController.Create();
        hud.buttonChat.Object.Active = true;
        // The question is not awaited, since it would stay open until answered and the test has to
        // give that answer itself.
        hud.ExitGameWithConfrim().ByItself();
        PlaySeconds(1);
        // Enter now answers "no". The same press must not reach the chat as well, while the next
        // one does open it.
        Focus.Show(Scenes.Find("noButton", hidden: false)!.Get<Control>());
        Press(Key.Enter);
        Assert.Equal((false, false), (Eyes.See("Leave the match?"), hud.chatUI.Active));
        Press(Key.Enter);
        Assert.True(hud.chatUI.Active);

        static void Press(Key key)
        {
            Devices.Feed(key, true);
            Play(2);
            Devices.Feed(key, false);
            PlaySeconds(1);
        }
    }

    [Fact]
    public void Results_close_the_question_that_was_opened_while_waiting_for_them()
    {
        ConfirmationController.Create();
        hud.OnWaitingFinishUI();
        hud.ExitGameWithConfrim().ByItself();
        PlaySeconds(1);
        Assert.True(Eyes.See("Leave the match?"));
        // The results come while the question is still unanswered, and have to take it off the
        // screen.
        hud.ShowResults([], place: 0, silver: 500, casePoints: 5, value: 60, record: 60);
        PlaySeconds(1);
        Assert.Equal((false, true), (Eyes.See("Leave the match?"), hud.finishUI.ActiveInTree));
    }

    [Fact]
    public void A_gamepad_leads_to_the_buttons_beside_the_road_and_back_to_driving()
    {
        // The throttle is down before the stick leads to the buttons, so it is no new press and
        // must not lead back.
        Devices.Feed(PadAxis.RightTrigger, 1);
        Press(PadButton.LeftStick);
        // A throttle that is still held does not lead back to driving.
        Assert.False(IsDriving);
        Press(PadButton.LeftStick);
        Assert.True(IsDriving);

        Press(PadButton.LeftStick);
        // Let go and pressed anew, the throttle does lead back to driving.
        Devices.Feed(PadAxis.RightTrigger, 0);
        Play(2);
        Assert.False(IsDriving);
        Devices.Feed(PadAxis.RightTrigger, 1);
        Play(2);
        Assert.True(IsDriving);

        // One step back closes the menu, and the stick opens it again.
        foreach (var button in (ReadOnlySpan<PadButton>)[PadButton.LeftStick, PadButton.East, PadButton.LeftStick]) Press(button);
        Assert.NotNull(Eyes.Find("Leave the match"));

        static void Press(PadButton button)
        {
            Devices.Feed(button, true);
            Play(2);
            Devices.Feed(button, false);
            Play(2);
        }
    }

    [Fact]
    public void One_key_opens_the_menu_and_two_steps_back_lead_to_the_wheel()
    {
        Press(Key.Tab);
        Assert.Equal((true, false), (IsOpen(), IsDriving));
        // One step back he is beside the road, where offers and players wait.
        Press(Key.Escape);
        Assert.Equal((false, false), (IsOpen(), IsDriving));
        Press(Key.Escape);
        Assert.True(IsDriving);
        // The key that opened the menu opens it again, and closes it as before.
        Press(Key.Tab);
        Press(Key.Escape);
        Press(Key.Tab);
        Assert.Equal((true, false), (IsOpen(), IsDriving));
        Press(Key.Tab);
        Assert.Equal((false, true), (IsOpen(), IsDriving));
        // The handbrake's key does not open the menu again that the player has closed.
        Press(Key.Tab);
        Press(Key.Escape);
        // From beside the road this driving key leads back to the wheel, and the menu must stay
        // closed on the way.
        Press(Key.Space);
        Assert.Equal((false, true), (IsOpen(), IsDriving));

        Press(Key.Tab);
        // A driving key works from the open menu too: it closes the menu and gives the wheel back
        // in one step.
        Press(Key.W);
        Assert.Equal((false, true), (IsOpen(), IsDriving));

        static bool IsOpen() => Eyes.Find("Leave the match") is not null;
    }

    [Fact]
    public void Each_key_that_stands_on_a_tile_of_the_menu_or_beside_the_road_works_there()
    {
        hud.OffersRespawn = true;
        var pressed = new List<string>();
        // The menu is still closed, so its tiles are looked for among hidden things. Each tile
        // notes its name when clicked, which shows which one a key has reached.
        foreach (var tile in Scenes.Find("Road menu", hidden: true)!.GetInChildren<Button>(hidden: true)) tile.Clicked.Add(_ => pressed.Add(tile.Object.Name));
        Press(Key.Tab);
        Press(Key.D2);
        // The digit on the keypad does the same as the one in the top row, hence two entries for
        // the camera.
        Press(Key.Keypad2);
        Assert.False(IsDriving, "who looks for a view may want the next one");
        Press(Key.D0);
        Assert.Equal(["Camera", "Camera", "Respawn"], pressed);
        Assert.True(IsDriving);

        // The keys work beside the road, too, once the menu is closed.
        Press(Key.Tab);
        Press(Key.Escape);
        Press(Key.D2);
        // With the menu open the camera's key left it open; beside the road the same key leads
        // back to driving.
        Assert.Equal(("Camera", 4, true), (pressed[^1], pressed.Count, IsDriving));

        Press(Key.Tab);
        Press(Key.Escape);
        // Fed by hand, because Hears is asked one frame after the key goes down. Press plays more
        // frames and lets the key go before it returns.
        Devices.Feed(Key.E, true);
        Play();
        Assert.True(hud.Hears(InputManager.Game.Actions.StartTask));
        Play(2);
        Assert.True(IsDriving);
    }

    /// <summary>
    /// Two frames pass with the key down and four after its release, so a step has taken effect
    /// when this returns.
    /// </summary>
    private static void Press(Key key)
    {
        Devices.Feed(key, true);
        Play(2);
        Devices.Feed(key, false);
        Play(4);
    }

    [Fact]
    public void A_player_who_drives_alone_reads_what_a_talking_thing_says()
    {
        new SceneObject("Pump").Add<ChatMessagesSender>(static talker => (talker.senderNameKey, talker.messageKeys) = ("pumpName", ["pump_1"])).DisplayMessages();
        PlaySeconds(1);
        Assert.True(Eyes.See(LocalizationService.Instance.GetTextByKey("pump_1")));
    }

    [Fact]
    public void A_result_goes_by_itself_when_its_activity_is_hidden_for_another_one()
    {
        var camera = new SceneObject("Camera").Add<SpeedCamera>(static camera => camera.Config = ActivitySettings.Find<SpeedCameraConfig>("Detroit_SpeedCamera_00"));
        var panel = UIWithMedals.Now!;
        panel.ShowResult(camera, Medal.None, 90);
        // The activity goes, but its result has its own time: it is still there after two seconds
        // and gone after four.
        camera.SetActive(false);
        PlaySeconds(2);
        Assert.True(panel.Object.Active);
        PlaySeconds(2);
        Assert.False(panel.Object.Active);
    }

    [Fact]
    public void A_medal_won_while_something_covers_the_road_is_shown_afterwards()
    {
        var camera = new SceneObject("Camera").Add<SpeedCamera>(static camera => camera.Config = ActivitySettings.Find<SpeedCameraConfig>("Detroit_SpeedCamera_00"));
        var over = new SceneObject("Over").Add<OverRoad>();
        Play(2);
        var panel = UIWithMedals.Now!;
        panel.ShowFinish(camera, Medal.Gold, 190, 0, camera.Config.RewardTable[Medal.Gold]);
        // Uncovered, the panel is gone seven seconds later at the most. Nine seconds under cover
        // would have used that up, so it must have waited.
        PlaySeconds(9);
        // The road is free again from here, and the medal's time begins.
        over.Object.Destroy();
        PlaySeconds(1);
        Assert.True(panel.Running);
        PlaySeconds(6);
        Assert.False(panel.Object.Active);
    }

    [Fact]
    public void Every_award_says_what_it_is_and_one_of_nothing_is_left_out()
    {
        hud.AddAward("rewardForPlace", 500, Currency.SL);
        // Zero silver must give no row, so five awards make four rows.
        hud.AddAward("tookSilver", 0, Currency.SL);
        hud.AddAward("rewardForPlace", 5, Currency.CP);
        hud.AddAward("rewardForPlace", 7, Currency.EP);
        hud.AddAward("rewardForGold", 9, Currency.CP);
        hud.StartTableFinishPanel();
        PlaySeconds(4);
        var rows = hud.Object.GetInChildren<ResultFinishPanel>().Single().Object.Find("Rows")!;
        // The name of a place award depends on its currency, silver, chest or pass points, while
        // the medal's award is named after the medal.
        Assert.Equal(["For your place", "Chest points", "Pass points", "Gold medal"],
            rows.Transform.Children.Select(static row => row.Object.GetInChildren<Label>().First().Text));
    }

    [Fact]
    public void Drivers_stand_in_the_order_of_their_places_however_many_change_at_once()
    {
        var list = Kit.Column();
        var (a, b, c, d) = (Row(), Row(), Row(), Row());
        // From one order to the next several rows move, up to all four. Places are given one after
        // another, so for a while two rows may claim the same one; the order must be right once
        // the last is set.
        foreach (var order in (PlayerLabel[][])[[a, b, c, d], [c, b, d, a], [d, c, b, a], [d, a, c, b]])
        {
            for (var place = 0; place < order.Length; place++) order[place].SetPosition(place);
            Assert.Equal(order, list.Transform.Children.Select(static row => row.Object.Get<PlayerLabel>()));
        }

        PlayerLabel Row()
        {
            var car = new SceneObject("Car") { Active = false };
            car.Add<NetworkView>();
            var row = PlayerLabel.Make(car.Add<LerpCar>());
            list.Holds(row);
            return row;
        }
    }

    [Fact]
    public void Panels_of_modes_and_tasks_stand_in_order_and_take_no_room_when_hidden()
    {
        hud.flipButton.Object.Active = true;
        var (task, mode) = (Kit.Area(400, 120), Kit.Area(400, 90));
        hud.activityUI.Holds(task);
        hud.modeUI.Holds(mode);
        Play(2);
        // Heights grow upwards, so the lower edge of the upper panel minus the upper edge of the
        // next is the gap between them. At least 1 means that they do not overlap.
        Assert.InRange(BottomOf(hud.flipButton) - TopOf(mode), 1, 50);
        Assert.InRange(BottomOf(mode) - TopOf(task), 1, 50);
        var low = TopOf(task);
        mode.Object.Active = false;
        Play(2);
        // The task's panel rises by the 90 units of the hidden one.
        Assert.Equal(low + 90, TopOf(task), 1);
    }

    [Fact]
    public void The_button_that_cancels_a_task_goes_when_it_is_pressed()
    {
        var ended = 0;
        hud.OfferCancel(() => ended++);
        var cancel = Scenes.Find("Cancel the task", hidden: false)!.Get<Button>()!;
        cancel.Click();
        // No frame is played after the click: the button must be gone at once, so that it cannot
        // end the task twice.
        Assert.Equal((1, false), (ended, cancel.Object.Active));
    }

    [Fact]
    public void The_card_of_a_task_never_covers_the_driving_controls()
    {
        Current<IRacePass>.It = new RunningPass { PointsLeft = 100 };
        // The more stands above the card, the less room it has.
        var mode = Kit.Area(400, 240);
        hud.modeUI.Holds(mode);
        var task = StreetTasks.Instance.Find("Detroit_Race_01")!;
        var card = task.MakeInfoPanel();
        hud.activityUI.Holds(card);
        card.UpdatePanel(task);
        card.SetBeginTaskButtonEnabled(true);
        Play(4);
        Assert.NotNull(Eyes.Find("Start the task"));
        // The card's lower edge must not come below the upper edge of the speedometer; the height
        // of the display is merely the upper bound of the range.
        Assert.InRange(BottomOf(card), TopOf(hud.speedometr.Get<Rect>()!), hud.RectOf().Height);

        mode.Object.Active = false;
        // Texts differ in length between languages, so the layout is looked over in both.
        foreach (var language in (string[])["Russian", "English"])
        {
            LocalizationService.Instance.Localization = language;
            Play(4);
            Assert.Empty(Eyes.Flaws());
        }
        // With pedals on the screen there is less room. The card folds up by itself and the start
        // button comes back when the player opens it.
        Tarvo_Settings.Instance.mobileController = Tarvo_Settings.MobileController.TouchScreen;
        Play(4);
        Assert.All(["Gas", "Brake", "Handbrake"], static pedal => Assert.NotNull(Eyes.Find(pedal)));
        Assert.Null(Eyes.Find("Start the task"));
        Scenes.Find("Open the card", hidden: false)!.Get<Button>()!.Click();
        Play(4);
        Assert.NotNull(Eyes.Find("Start the task"));
    }

    public override void Dispose()
    {
        // The settings are reached through a shared instance, so a test that chose the touch
        // screen would otherwise hand it on to the next.
        Tarvo_Settings.Instance.mobileController = Tarvo_Settings.MobileController.Joystick;
        base.Dispose();
    }

    [Fact]
    public void Chat_and_names_are_shown_as_plain_text_and_a_gift_has_no_sender()
    {
        // Tags in a name or text must appear letter by letter and not change how the line looks.
        hud.PopUp(new Message { nickname = "<b>Max</b>", text = "<size=900>Hi" });
        hud.PopUp(new Message { nickname = "Max", text = "Max gives you a wheel", giftId = "wheel" });
        PlaySeconds(1);
        Assert.True(Eyes.See("<b>Max</b>") && Eyes.See("<size=900>Hi"));
        // The second message waits for the first. 4.5 seconds later they have changed places, and
        // the gift's text stands without a nickname before it.
        Assert.False(Eyes.See("gives you a wheel"));
        PlaySeconds(4.5);
        Assert.Equal((true, false), (Eyes.See("gives you a wheel"), Eyes.See("<b>Max</b>")));
    }

    [Fact]
    public void An_invitation_takes_only_itself_away_when_its_time_runs_out()
    {
        var chat = new SceneObject("Chat").Add<ChatController>();
        // Both invitations come from the same sender, so taking them away by sender would remove
        // the older one too.
        var (row, older, newer) = (new Row(), new Invite { senderId = "max" }, new Invite { senderId = "max", readed = true });
        chat.Invites.AddRange([older, newer]);
        hud.StartInvitePanelDisable(row, newer, 2);
        // Somebody has written since the chat was closed.
        hud.NewMessages = 1;
        // A lost pickup ends its own bar and nothing else.
        hud.DisableShowBoosterOnCar();
        PlaySeconds(1);
        // One of the two seconds has gone, so about half of the bar is left.
        Assert.InRange(row.Left, 0.4f, 0.6f);
        PlaySeconds(1.5);
        Assert.Equal([older], chat.Invites);
        Assert.Equal((false, 1), (row.Shown, hud.NewMessages));
    }

    [Fact]
    public void Only_three_two_one_and_go_are_counted_down_and_each_is_heard()
    {
        var heard = new List<string>();
        // Loading serves as the ear: each clip that is asked for leaves its name in heard, and
        // null stands for a sound that is lacking.
        Assets.AddFolder<SoundClip>(Sound.ClipFolder + "Interface", name =>
        {
            heard.Add(name);
            return null;
        }, mayLack: true);
        hud.ShowTimer(3);
        Play();
        Assert.True(hud.Counter.Object.Active);
        // Four lies outside the countdown and hides the counter at once, without a sound; -1 does
        // the same below.
        hud.ShowTimer(4);
        Assert.False(hud.Counter.Object.Active);
        hud.ShowTimer(0);
        Play();
        Assert.True(Eyes.See("GO!"));
        hud.ShowTimer(-1);
        Assert.False(hud.Counter.Object.Active);
        Assert.Equal(["Countdown", "Go"], heard);
    }

    [Fact]
    public void A_hint_ends_only_if_nothing_else_has_taken_its_place()
    {
        hud.ShowHint("zombie_help");
        hud.ShowHint("zombie_hunt");
        // The second hint has replaced the first, so ending the first must change nothing.
        hud.EndHint("zombie_help");
        Play(2);
        Assert.True(Eyes.See("Ram the living"));
        // Several names may be given, and it is enough that one of them is the hint on show.
        hud.EndHint("zombie_hunt", "BombTrue");
        Play(2);
        Assert.False(Eyes.See("Ram the living"));
    }

    // Below all of these stands the car, with what hangs over its roof.
    [Theory]
    [InlineData(1280, 720, false)]
    [InlineData(1920, 1080, true)]
    [InlineData(3440, 1440, false)]
    public void Time_hint_messages_and_the_large_number_stand_one_below_the_other(int width, int height, bool isRace)
    {
        // The upper edge of a digit is taken as 0.4 of its letter size above the middle of the
        // label.
        const float HalfALetter = 0.4f;
        // Pixels for one unit of the canvas, so that local sizes can be added to positions in the
        // world.
        var unit = height / Canvas.Height;
        Screen.Resize(width, height);
        hud.infoLabels[0].SetActive(true);
        hud.ShowRacePanel(isRace);
        if (!isRace) hud.ShowHint("BombTrue");
        // The text is repeated five times to make a long message, which needs more room.
        hud.NotificationPanel.ShowNotification(string.Join(' ', Enumerable.Repeat(LocalizationService.Instance.GetTextByKey("ridBomb"), 5)), 5);
        hud.ShowTimer(0);
        PlaySeconds(1);
        var number = hud.Counter.Object.GetInChildren<Label>().Single();
        (float Top, float Bottom)[] seen =
        [
            Ends(hud.infoLabels[0]), Ends(isRace ? hud.RacePanel : Named("Hint")), Ends(Named("Notification")),
            (number.Transform.Position.Y + number.Size * HalfALetter * unit, 0),
        ];
        // Heights grow upwards: each thing must begin below the lower end of the one before it.
        for (var i = 1; i < seen.Length; i++)
            Assert.True(seen[i].Top < seen[i - 1].Bottom, $"Number {i} begins at {seen[i].Top}, the one above ends at {seen[i - 1].Bottom}.");

        (float Top, float Bottom) Ends(Component thing)
        {
            var rect = thing.Object.Get<Rect>()!;
            var bottom = thing.Transform.Position.Y + rect.Local.Bottom * unit;
            return (bottom + rect.Height * unit, bottom);
        }

        // A faded thing of the same name may still be in the tree, so those whose group has alpha
        // 0 are passed over.
        static Component Named(string name) => Scenes.All<Rect>().First(rect => rect.Object.Name == name && rect.Object.Get<Group>() is not { Alpha: 0 });
    }

    // A record of yesterday allows all videos; loyal buyers see fewer.
    [Theory]
    [InlineData(0, 9, 25, true)]
    [InlineData(0, 10, 25, false)]
    [InlineData(0, 39, 20, true)]
    [InlineData(0, 40, 20, false)]
    [InlineData(1, 50, 25, true)]
    public void Videos_for_silver_have_a_limit_a_day(int daysAgo, int watched, float purchases, bool isOffered)
    {
        var now = new DateTime(2030, 5, 4, 12, 0, 0, DateTimeKind.Utc);
        // With purchases of 25 the tenth video is the last of the day, with 20 the fortieth. The
        // 50 of yesterday no longer count.
        var record = new WatchedVideoData { date = now.AddDays(-daysAgo), watchedVideoCount = watched };
        Assert.Equal(isOffered, SilverOffer.CanShowAds(record, purchases, now));
    }

    [Fact]
    public void Hints_are_for_the_first_four_matches_of_each_kind()
    {
        // Each call counts as one match, so four calls use up the hints of this kind and the fifth
        // gets none. Another kind has its own count.
        Assert.All(Enumerable.Range(0, 4), static _ => Assert.True(InfoGameMode.EventValidation(GameType.Crown)));
        Assert.False(InfoGameMode.EventValidation(GameType.Crown));
        Assert.True(InfoGameMode.EventValidation(GameType.Bomb));
    }

    private float TopOf(Component panel) => BottomOf(panel) + panel.RectOf().Height;
    /// <summary>
    /// Goes through world space into the space of the display, so that panels with different
    /// parents can be compared.
    /// </summary>
    private float BottomOf(Component panel) => hud.Transform.PointToLocal(panel.Transform.PointToWorld(new Vector3(0, panel.RectOf().Local.Bottom, 0))).Y;

    /// <summary>
    /// Takes the place of an invitation's row and keeps what the countdown writes to it: the part
    /// of the time left and whether it is shown.
    /// </summary>
    private sealed class Row : IInvitePanel
    {
        public bool IsDestroyed => false;
        public float Left { get; set; }
        public bool Shown { get; set; } = true;
        public void SetStateButton(bool pending) { }
    }
}
