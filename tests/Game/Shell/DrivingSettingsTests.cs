/*
 * Tests the settings that a player opens during a drive: steering, names, voice, view distance,
 * button layout and frame counter. The constructor prepares the same world for each test, with
 * English texts, a joystick and a MatchScreen that the settings reach through Current. The tests
 * then call the settings as their controls would, and look at that screen, the Store, the scene or
 * the visible texts. Effects that come with a frame are read only after Play.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Shell;

public sealed class DrivingSettingsTests : FreshGame
{
    private readonly SettingsManagerGame settings;
    private readonly MatchScreen screen;

    /// <summary>
    /// xUnit makes a new object for each test, so this runs before each one. English is set because
    /// buttons are looked up by their text, and the joystick so that choosing the wheel is a real
    /// change.
    /// </summary>
    public DrivingSettingsTests()
    {
        LocalizationService.Instance.Localization = "English";
        Tarvo_Settings.Instance.mobileController = Tarvo_Settings.MobileController.Joystick;
        ConfirmationController.Create();
        Current<IMatchScreen>.It = screen = new MatchScreen();
        settings = SettingsManagerGame.Create();
        Play(2);
    }

    /// <summary>
    /// Keeps what the settings tell the match, so that tests can read it back. Two of its three
    /// objects start hidden, which lets a test see whether the earlier state returns.
    /// </summary>
    private sealed class MatchScreen : IMatchScreen
    {
        public SceneObject? EmojiButton { get; } = new("emoji") { Active = false };
        public SceneObject? CarControls { get; } = new("car controls") { Active = false };
        public SceneObject? CharacterControls { get; } = new("character controls");
        public bool HasNames { get; private set; } = true;
        public float Names { get; private set; } = 1;
        /// <summary>
        /// Names only the active objects, in a fixed order, so that one text describes the whole
        /// state.
        /// </summary>
        public string Shown =>
            string.Join(", ", new[] { EmojiButton, CarControls, CharacterControls }.Where(thing => thing!.Active).Select(thing => thing!.Name));

        public void SwitchNickname(bool shown) => HasNames = shown;
        public void SetNameVisibility(float alpha) => Names = alpha;
    }

    [Fact]
    public void Another_way_to_steer_is_told_and_stored()
    {
        var told = new List<Tarvo_Settings.MobileController>();
        settings.OnControlTypeChanged += told.Add;
        settings.SetControlType(2);
        // An unknown number is stored, but changes nothing.
        settings.SetControlType(7);
        // Listeners hear of the one valid choice only: number 7 reaches the Store but neither the
        // event nor the active controller.
        Assert.Equal([Tarvo_Settings.MobileController.SteeringWheel], told);
        Assert.Equal((Tarvo_Settings.MobileController.SteeringWheel, 7), (Tarvo_Settings.Instance.mobileController, Store.Main.GetInt("controlType")));
    }

    [Fact]
    public void Names_fade_and_hide_on_the_running_match()
    {
        settings.SetVisibilityUiName(0.2f);
        // True means hidden, so HasNames turns false. The transparency set before it stays at 0.2.
        settings.SetHideNickCT(true);
        Assert.Equal((0.2f, false, 0.2f), (screen.Names, screen.HasNames, Store.Main.GetFloat("visibilityUiName")));
    }

    [Fact]
    public void The_voice_volume_is_stored_but_not_for_tiny_changes_or_against_bots()
    {
        // This is only 0.005 away from 1, too little to be stored, so the reading still gives 1.
        settings.SetVoiceVolume(0.995f);
        Assert.Equal(1, Store.Main.GetFloat("voiceVol", 1));
        settings.SetVoiceVolume(0.4f);
        // The flag is static and is put back before the check, so that a failure here can't leave
        // it set. The 0.9 set meanwhile isn't stored, and 0.4 remains.
        GameRun.AgainstBots = true;
        settings.SetVoiceVolume(0.9f);
        GameRun.AgainstBots = false;
        Assert.Equal(0.4f, Store.Main.GetFloat("voiceVol"));
    }

    [Fact]
    public void Keys_drive_the_car_only_while_the_settings_are_closed()
    {
        new SceneObject("Drive").Add<RoadWatch>();
        Assert.False(Drives(settings.Open));
        Assert.True(Drives(settings.Close));
        Assert.False(Drives(settings.Open));
        // Destroying the open settings must count as closing them, or the keys would stay off for
        // the rest of the drive.
        Assert.True(Drives(settings.Object.Destroy));

        static bool Drives(Action change)
        {
            change();
            // One frame has to pass before the change reaches the input actions.
            Play();
            return InputManager.Game.Actions.AreOn;
        }
    }

    [Fact]
    public void A_gamepad_leaves_the_drive_from_the_settings()
    {
        var hasLeft = false;
        settings.Open();
        PlaySeconds(0.5f);
        // While nobody has said how to leave, there is no such button. It appears once Leave is
        // set, even though the settings are already open.
        Assert.Null(Eyes.Find("Leave the drive"));
        settings.Leave = () => hasLeft = true;
        PlaySeconds(0.5f);
        settings.Object.GetInChildren<Button>().Single(static button => button.Object.Name == "Leave the drive").Click();
        Assert.Equal((true, false), (hasLeft, settings.IsOpen));
    }

    [Fact]
    public void All_buttons_show_while_they_are_arranged_and_then_only_those_shown_before()
    {
        settings.CustomizatorButton(true);
        Assert.Equal("emoji, car controls, character controls", screen.Shown);
        settings.CustomizatorButton(false);
        Assert.Equal("character controls", screen.Shown);
    }

    [Fact]
    public void A_match_that_ends_closes_the_settings_and_everything_opened_from_them()
    {
        DrivingScreen.Build();
        settings.Open();
        settings.CustomizatorButton(true);
        Play(2);
        // Shows that the layout tool was really open, so that its absence after CloseAll means
        // something.
        Assert.NotNull(Eyes.Find("Layout done"));
        settings.CloseAll();
        Play(2);
        Assert.Equal((null, false), (Eyes.Find("Layout done"), settings.IsOpen));
    }

    /// <summary>
    /// The reach runs from 200 to 1000, so a share of 0.25 gives 200 + 0.25 * 800 = 400. Shares
    /// outside 0 to 1 are cut off: 1.5 gives 1000 and -1 gives 200. In ArenaOne the haze stays at
    /// the scene's own 600 even at the shortest reach.
    /// </summary>
    [Theory]
    [InlineData("Detroit", 0.25f, 400, 280)]
    [InlineData("Detroit", 1.5f, 1000, 600)]
    [InlineData("ArenaOne", -1, 200, 600)]
    public void View_distance_moves_the_camera_s_reach_and_the_haze(string scene, float share, float reach, float haze)
    {
        Scenes.Register(scene, () =>
        {
            new SceneObject("Range").Add<CustomRenderDistances>(range => (range.MinClipDistance, range.MaxClipDistance) = (200, 1000));
            new SceneObject("Sky").Add<Sky>().Look = SkyLook.Day with { HazeDistance = 600 };
            StartCam.Create();
        });
        Scenes.Load(scene);
        Play(2);
        // The first call moves the values away from their start, so the second result must follow
        // from its own share and not from what was there before.
        QualityController.Instance.UpdateCameraClipPlaneAndFogDistance(0);
        QualityController.Instance.UpdateCameraClipPlaneAndFogDistance(share);
        Assert.Equal((reach, haze), (StartCam.Instance!.virtCam.Far, Sky.Current.HazeDistance));
    }

    [Fact]
    public void Each_layer_is_drawn_as_far_as_the_players_view_distance_says()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        var before = OrvoDatabase.Instance.distance;
        // Half of the way from 100 to 300 is 200 for layer 9. The sum below is also 200, so the
        // entry for layer 40 adds nothing.
        OrvoDatabase.Instance.distance = [new() { layer = 9, min = 100, max = 300 }, new() { layer = 40, min = 1, max = 2 }];
        QualityController.UpdateLayerCullDistances(0.5f);
        // The database is shared, so its list is restored before the check, which might fail.
        OrvoDatabase.Instance.distance = before;
        Assert.Equal((200, 200), (camera.LayerDistances[9], camera.LayerDistances.Sum()));
    }

    [Fact]
    public void The_frame_counter_counts_real_seconds()
    {
        var counter = FPSCounter.Create();
        Play();
        Assert.False(counter.Object.Active);
        counter.SetVisibility(true);
        // Game time runs at half speed, but the counter must go by real time. 70 frames of 1/60
        // second are a little over one second, enough for one full count, and rounding may make it
        // 59 or 60.
        Clock.Speed = 0.5f;
        Play(70, 1 / 60.0);
        Assert.True(Eyes.See("FPS: 60") || Eyes.See("FPS: 59"));
        counter.SetVisibility(false);
        Play();
        Assert.False(Eyes.See("FPS"));
    }
}
