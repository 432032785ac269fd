/*
 * Tests the settings from their stored values to their effect on picture, sound, language and
 * controls. The constructor's Start makes a SettingsManager in a fresh store, which counts as the
 * first start of the game; destroying its object and calling Start again plays the next one with
 * the same store. Options are changed through the manager's methods or through the widgets, where
 * some changes ask for confirmation. The tests then compare the value in effect, the one stored
 * and the one shown, which may differ until the player has answered.
 */
using Orvo.Engine.Audio;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Shell;

public sealed class SettingsScreenTests : FreshGame
{
    private readonly SettingsManager settings;

    public SettingsScreenTests()
    {
        LocalizationService.Instance.Localization = "English";
        Tarvo_Settings.Instance.mobileController = Tarvo_Settings.MobileController.Joystick;
        ConfirmationController.Create();
        settings = Start();
    }

    /// <summary>
    /// Picture level and units are static and would carry over into other tests.
    /// </summary>
    public override void Dispose()
    {
        Quality.Level = QualityLevel.Low;
        GameRun.ImperialUnits = false;
        base.Dispose();
    }

    private static SettingsManager Start()
    {
        var made = SettingsManager.Create();
        Play(2);
        return made;
    }

    /// <summary>
    /// Hidden objects count too, so controls can be used while the settings are closed or on
    /// another page.
    /// </summary>
    private static T Find<T>(string name) where T : Component => Scenes.Find(name, hidden: true)!.FirstInChildren<T>(hidden: true)!;
    /// <summary>From 0, the simplest picture, to 3; 4 is the player's own choice of options, and -1 none yet.</summary>
    private static int Preset => Store.Main.GetInt("graphicsPreset", -1);

    private static void Answer(string button)
    {
        Play(4);
        Find<Button>(button).Click();
        Play(2);
    }

    [Fact]
    public void The_first_start_stores_what_it_puts_into_effect()
    {
        foreach (var key in new[] { "carVol", "musicVol", "sfxVol", "voiceVol", "interfaceVol", "visibilityUIcontrol", "visibilityUI", "visibilityUiName",
            "visibilityUIChallenge", "cameraShake" })
            Assert.Equal(1, Store.Main.GetFloat(key));
        Assert.Equal((2, 3, true), (Preset, Store.Main.GetInt("controlType"), Store.Main.GetBool("useSkidmarks")));
        Assert.False(settings.IsOpen);
    }

    [Fact]
    public void A_note_at_the_bottom_waits_until_the_settings_are_closed()
    {
        var overlays = AnimationManager.Create();
        Social.Now.Notifications.Push(new Notification("New tasks", null));
        overlays.ShowNotificationsFromStack();
        bool IsSeen() => Scenes.Find("BottomNote", hidden: true)!.ActiveInTree;
        Assert.True(IsSeen());
        settings.Open();
        Assert.False(IsSeen());
        settings.Close();
        Assert.True(IsSeen());
    }

    [Fact]
    public void The_frame_rate_is_measured_once_preparation_is_over_and_again_on_another_day()
    {
        settings.Object.Destroy();
        GameRun.IsPreparing = true;
        Start();
        PlaySeconds(10);
        Assert.Equal("", Store.Main.GetText("autoFPSday"));
        GameRun.IsPreparing = false;
        PlaySeconds(10);
        Assert.NotEqual("", Store.Main.GetText("autoFPSday"));
        // The day is noted after the first measurement, but the matter isn't closed: a second one
        // on another day settles it.
        Assert.False(Store.Main.GetBool("autoFPSdone"));

        // An old date makes today another day. The frames played here are fast enough, so the
        // second measurement raises the preset from 0 to 2 and marks the measuring as done.
        Store.Main.Set("autoFPSday", "2026-01-01");
        // One slow measurement may have been a bad moment.
        GraphicsOptions.Presets[0].Keep();
        GraphicsOptions.Preset = 0;
        Start();
        PlaySeconds(10);
        Assert.Equal((true, 2), (Store.Main.GetBool("autoFPSdone"), Preset));
    }

    [Theory]
    [InlineData(0, 0.5f, 0, 0.3f, false, false, false, 1)]
    [InlineData(1, 0.7f, 2, 0.5f, false, true, false, 1)]
    [InlineData(2, 0.85f, 2, 0.75f, false, true, true, 0)]
    [InlineData(3, 1, 4, 1, true, true, true, 0)]
    public void A_preset_sets_the_whole_picture(int preset, float share, int samples, float distance, bool shadows, bool carShadows, bool effects,
        int skippedMips)
    {
        settings.SetGraphicsPreset(preset);
        Assert.Equal((share, samples, shadows, effects, skippedMips),
            (Quality.ResolutionScale, Quality.AntiAliasing, Quality.HasShadows, Quality.HasEffects, Quality.SkippedMips));
        // Glow and motion blur stay off in all four presets, even the highest. Car shadows are an
        // option apart: presets 1 and 2 have them without shadows in general.
        Assert.Equal((distance, carShadows ? 1 : 0, 0, 0),
            (Store.Main.GetFloat("renderDistance"), Store.Main.GetInt("shadowsP"), Store.Main.GetInt("glow"), Store.Main.GetInt("motionBlur")));
        Assert.Equal(effects, ChosenEffects.AreNeeded);
        Assert.Equal(preset, Preset);
    }

    [Fact]
    public void Changing_a_single_option_makes_the_preset_the_players_own()
    {
        settings.SetGraphicsPreset(1);
        // One option changed turns preset 1 into 4, but the rest of preset 1 stays in force: 0.7
        // of the resolution and 2 samples.
        settings.SetDetailingLevel(1);
        Assert.Equal((4, 4), (Preset, Find<DropDown>("graphicsPresetDD").Value));
        Assert.Equal((0.7f, 2), (Quality.ResolutionScale, Quality.AntiAliasing));
        Assert.Equal((false, 1, true), (Store.Main.GetBool("useSimplifiedCars"), Store.Main.GetInt("outlineEffect"),
            Store.Main.GetBool("useParticles")));
    }

    [Theory]
    [InlineData("yesButton", 0)]
    [InlineData("noButton", 2)]
    [InlineData(null, 2)]
    public void A_chosen_preset_stays_only_when_the_player_says_so(string? answer, int kept)
    {
        // The choice takes effect at once, before the player has answered. Silence counts as no:
        // eleven seconds outlast the dialog, and preset 2 from the first start comes back.
        Find<DropDown>("graphicsPresetDD").Value = 0;
        Assert.Equal(0.5f, Quality.ResolutionScale);
        if (answer is null) PlaySeconds(11);
        else Answer(answer);
        Assert.Equal((kept, kept), (Preset, Find<DropDown>("graphicsPresetDD").Value));
        Assert.Equal(kept == 0 ? 0.5f : 0.85f, Quality.ResolutionScale);
        Assert.False(ConfirmationController.instance!.Object.Active);
    }

    [Fact]
    public void A_preset_that_ended_the_game_is_taken_back_by_the_next_start()
    {
        Find<DropDown>("graphicsPresetDD").Value = 3;
        // The new preset is already stored although nobody has confirmed it. The next start must
        // therefore know that the answer is missing, and goes back to 2.
        Assert.Equal(3, Preset);
        settings.Object.Destroy();
        Start();
        Assert.Equal((2, 0.85f), (Preset, Quality.ResolutionScale));
    }

    [Theory]
    [InlineData("yesButton", true)]
    [InlineData("noButton", false)]
    [InlineData(null, false)]
    public void Glow_has_to_be_confirmed(string? answer, bool kept)
    {
        Find<CustomToogleGame>("glow").State = true;
        Assert.True(ChosenEffects.Volume!.Profile.Bloom.IsOn);
        // Unlike a preset, glow is in effect but not stored while the question is open.
        Assert.Equal(0, Store.Main.GetInt("glow"));
        if (answer is null) PlaySeconds(6);
        else Answer(answer);
        Assert.Equal((kept, kept, kept), (ChosenEffects.Volume!.Profile.Bloom.IsOn, Find<CustomToogleGame>("glow").State, Store.Main.GetInt("glow") == 1));
        Assert.Equal(4, Preset);
    }

    [Fact]
    public void Samples_have_to_be_confirmed_only_when_they_come_on_top_of_the_glow()
    {
        settings.SetGraphicsPreset(0);
        // Place 2 in the list means 4 samples. Without glow it is stored right away.
        Find<DropDown>("antiAliasingDD").Value = 2;
        Assert.Equal((4, 2), (Quality.AntiAliasing, Store.Main.GetInt("antiAliasing")));
        settings.SetAntiAliasing(0);
        settings.SetGlow(true);
        Find<DropDown>("antiAliasingDD").Value = 2;
        // With glow on, the 4 samples are in effect but the store keeps 0 until the answer; a no
        // puts both picture and list back to 0.
        Assert.Equal((4, 0), (Quality.AntiAliasing, Store.Main.GetInt("antiAliasing")));
        Answer("noButton");
        Assert.Equal((0, 0), (Quality.AntiAliasing, Find<DropDown>("antiAliasingDD").Value));
    }

    [Theory]
    [InlineData(1024, false)]
    [InlineData(1201, true)]
    [InlineData(0, true)]
    public void Effects_need_memory(long megabytes, bool enough) => Assert.Equal(enough, ChosenEffects.IsEnough(megabytes));

    /// <summary>
    /// Below 20 frames a second the choice is preset 0, from 20 to 29 preset 1, and from 30 on
    /// null, which names no simpler preset. Software drawing is judged more mildly: 19 is still
    /// accepted, 11 is not.
    /// </summary>
    [Theory]
    [InlineData(19, false, 0)]
    [InlineData(20, false, 1)]
    [InlineData(29, false, 1)]
    [InlineData(30, false, null)]
    [InlineData(19, true, null)]
    [InlineData(11, true, 0)]
    public void A_slow_picture_becomes_a_simpler_one(int framesPerSecond, bool isSoftware, int? preset) =>
        Assert.Equal(preset, GraphicsOptions.SmootherThan(framesPerSecond, isSoftware));

    [Theory]
    [InlineData(0.1, 0)]
    [InlineData(1 / 60.0, 2)]
    public void The_first_start_measures_once(double frame, int preset)
    {
        Play((int)(9 / frame), frame);
        Assert.Equal(preset, Preset);
        settings.SetGraphicsPreset(3);
        settings.Object.Destroy();
        Start();
        // At 10 frames a second a new measurement would choose 0, so the 3 that remains shows
        // there was none.
        Play(90, 0.1);
        Assert.Equal(3, Preset);
    }

    [Fact]
    public void A_player_who_changes_the_graphics_first_is_not_measured()
    {
        settings.SetRenderDistance(0.9f);
        // The same slow nine seconds lead to preset 0 on an untouched first start.
        Play(90, 0.1);
        Assert.Equal((4, 0.9f), (Preset, Store.Main.GetFloat("renderDistance")));
    }

    [Fact]
    public void Undo_gives_back_all_that_was_changed_since_the_settings_were_opened()
    {
        // Set before Open, so it belongs to the state that Undo returns to. The change to 0.1
        // comes after and is taken back.
        settings.SetEngineVolume(0.5f);
        settings.Open();
        Play();
        Assert.False(Find<Button>("Undo").Usable);
        settings.SetEngineVolume(0.1f);
        settings.SetShadows(true);
        settings.SetSpeedMeasurementUnits(true);
        Play();
        Find<Button>("Undo").Click();
        Play();
        // The preset is 2 again as well, although changing a single option had made it the
        // player's own.
        Assert.Equal((0.5f, false, false, 2), (Store.Main.GetFloat("carVol"), Quality.HasShadows, GameRun.ImperialUnits, Preset));
        Assert.False(Find<Button>("Undo").Usable);
    }

    [Fact]
    public void Volumes_reach_channels_and_plain_clips()
    {
        Sound.Use(static () => new SoundBook
        {
            Mixer = new MixerPlan
            {
                Buses =
                {
                    ["Master"] = new(),
                    ["Master/Sfx"] = new() { Parameter = "sfxVol" },
                    ["bus:/World"] = new() { Channel = "vca:/Ambient_Sound" },
                },
            },
        });
        settings.SetSfxVolume(0.5f);
        Assert.True(Sound.Mixer.TryGet("sfxVol", out var half));
        // The channel takes the volume as it is, the mixer in decibels: 20 times log10(0.5) is
        // about -6.02.
        Assert.Equal((0.5f, -6.02f), (Sound.Channel("vca:/Ambient_Sound")!.Volume, MathF.Round(half, 2)));
        settings.SetSfxVolume(0);
        Sound.Mixer.TryGet("sfxVol", out var silent);
        // The logarithm of 0 has no finite value, so silence is set at -80 decibels.
        Assert.Equal(-80, silent);
    }

    /// <summary>
    /// The rates on offer are the screen's own and whole fractions of it, such as 90, 45 and 30.
    /// With 60 the list has two places, so a stored 5 falls back on the last, 60, while 0 means 30.
    /// </summary>
    [Theory]
    [InlineData(60, 5, "30 60", 60)]
    [InlineData(60, 0, "30 60", 30)]
    [InlineData(120, 2, "40 60 120", 120)]
    [InlineData(90, 1, "30 45 90", 45)]
    public void Frame_rates_suit_the_screen(int refreshRate, int stored, string offered, int limit)
    {
        // A place in the list of rates. One from a screen with a longer list means the last.
        Display.NoticeScreen(refreshRate);
        Store.Main.Set("frameLock", stored);
        settings.Object.Destroy();
        Start();
        Assert.Equal(offered, string.Join(' ', Find<DropDown>("frameLockDD").Options));
        Assert.Equal((limit, limit.ToString()), (Display.FrameLimit, Find<DropDown>("frameLockDD").Options[Find<DropDown>("frameLockDD").Value]));
    }

    [Fact]
    public void Another_language_reaches_every_line_at_once()
    {
        settings.Open();
        Find<DropDown>("languageDD").Value = 0;
        Play();
        Assert.Equal("Высокое", Find<DropDown>("graphicsPresetDD").Options[2]);
        Assert.True(Eyes.See("Настройки"));
        Assert.Equal(("Russian", 0), (LocalizationService.Instance.Localization, Store.Main.GetInt("langNew", -1)));
    }

    [Fact]
    public void The_window_fills_the_screen_only_when_the_player_asks()
    {
        Assert.False(Display.IsFullScreen);
        Display.IsFullScreen = true;
        // The switch follows the display even when the change was not made in the settings.
        Assert.True(Find<CustomToogleGame>("fullScreen").State);
        settings.SetGraphicsPreset(3);
        settings.SetFullScreen(false);
        Assert.False(Display.IsFullScreen);
    }

    [Fact]
    public void Countries_stand_in_the_order_of_the_players_language_and_stay_the_same_in_another()
    {
        var list = Find<DropDown>("countryDD");
        LocalizationService.Instance.Localization = "Russian";
        // In English Germany comes before Hungary; in Russian it is the other way round, so the
        // list must be sorted by the language in use.
        Assert.True(PlaceOf("Венгрия") < PlaceOf("Германия"));
        list.Value = PlaceOf("Германия");
        // What is stored is the place in allCountries, not the place in the sorted list, so the
        // country survives a change of language.
        Assert.Equal("Germany", OrvoDatabase.Instance.allCountries[Store.Main.GetInt(SettingKeys.Country)]);
        LocalizationService.Instance.Localization = "English";
        Assert.Equal("Germany", list.Options[list.Value]);

        int PlaceOf(string country) => list.Options.Index().First(entry => entry.Item == country).Index;
    }

    [Fact]
    public void Time_in_the_garage_is_counted_in_steps_of_ten_seconds()
    {
        // Twenty-five seconds hold two full steps; the five left over are not in the store yet.
        PlaySeconds(25);
        Assert.Equal(20, Store.Main.GetInt("timeSpentGarage"));
    }

    [Fact]
    public void A_gamepad_opens_the_settings_turns_their_pages_and_closes_them()
    {
        Press(PadButton.Start);
        Assert.True(settings.IsOpen);
        Assert.True(Eyes.See("Picture quality"));
        Press(PadButton.RightShoulder);
        Assert.True(Eyes.See("Players' voices"));
        Assert.Equal("tabSound", Focus.Current?.Object.Name);

        // The shoulder buttons turn no pages while the player writes his name.
        settings.ChangeTab(4);
        Play(2);
        Focus.Set(Find<TextInput>("nicknameIF"));
        // South begins writing in the field. While that goes on the shoulder button turns no page,
        // and the first East ends the writing; the second closes the settings.
        Press(PadButton.South);
        Press(PadButton.LeftShoulder);
        Press(PadButton.East);
        Assert.Equal((true, "nicknameIF"), (settings.IsOpen, Focus.Current?.Object.Name));
        Press(PadButton.East);
        Assert.False(settings.IsOpen);

        // The button is held for one frame and then let go, so that the next press counts as a new
        // one.
        static void Press(PadButton button)
        {
            Devices.Feed(button, true);
            Play();
            Devices.Feed(button, false);
            Play(20);
        }
    }
}
