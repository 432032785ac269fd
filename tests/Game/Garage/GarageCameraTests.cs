/*
 * Follows the garage's cameras through simulated time: turning, zooming, close-ups, focus, and the
 * frame that panels leave free for the car. Each test gets a fresh `CamGarage`, changes its
 * screen, target or input, plays frames or seconds, and then compares the active camera or its
 * heading and distance. Most movements are eased, so the time played between a change and its
 * check is part of the test. Waits meant to show a still car must also stay below the ten seconds
 * after which it turns by itself.
 */
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Views;

namespace Orvo.Tests.Game.Garage;

/// <summary>From where the garage shows the car and the avatar.</summary>
public sealed class GarageCameraTests : FreshGame
{
    private readonly CamGarage views;

    public GarageCameraTests()
    {
        LocalizationService.Instance.Localization = "English";
        views = CamGarage.Create(new SceneObject("Stage").Transform);
        // Gives the cameras two frames to take their places before a test reads its starting
        // values.
        Play(2);
    }

    private CameraBrain Brain => Camera.Main!.Object.Get<CameraBrain>()!;

    [Fact]
    public void A_car_that_nobody_touches_begins_to_turn_after_ten_seconds()
    {
        var start = views.OrbitCam.X.Value;
        PlaySeconds(9.9);
        // Compared without tolerance, since nothing at all may move before the ten seconds are
        // over.
        Assert.Equal(start, views.OrbitCam.X.Value);
        PlaySeconds(2);
        var slow = views.OrbitCam.X.Value - start;
        // About 1.9 seconds into the turn the full speed of 3 degrees a second would have given
        // nearly 6 degrees, so a limit of 1 proves a slow start.
        Assert.InRange(slow, 0.05f, 1);
        PlaySeconds(30);
        var before = views.OrbitCam.X.Value;
        PlaySeconds(1);
        Assert.Equal(3, views.OrbitCam.X.Value - before, 0.1f);

        // Any key ends it, and not with a jerk.
        before = views.OrbitCam.X.Value;
        Devices.Feed(Key.Tab, true);
        Devices.Feed(Key.Tab, false);
        Play(2);
        // At 3 degrees a second two frames make at most `6 * Frame` degrees. The lower limit shows
        // that the view still coasts after the key instead of stopping dead.
        Assert.InRange(views.OrbitCam.X.Value - before, 0.1f, 6 * Frame);
        PlaySeconds(2);
        before = views.OrbitCam.X.Value;
        // With the two seconds before, this is seven seconds after the key, too soon for the turn
        // to begin again.
        PlaySeconds(5);
        Assert.Equal(before, views.OrbitCam.X.Value);
    }

    /// <summary>
    /// The cases cover several pointer reports within a frame (30 frames, 125 reports) and frames
    /// without any new report (144 frames, 60 reports). Turning by frame instead of by distance
    /// would make them differ.
    /// </summary>
    [Theory]
    [InlineData(30, 125)]
    [InlineData(60, 125)]
    [InlineData(144, 125)]
    [InlineData(144, 60)]
    public void The_same_drag_turns_the_view_as_far_on_every_screen(int frames, int reports)
    {
        var start = views.OrbitCam.X.Value;
        // The drag is a share of the window's width, 200 pixels at a width of 1280, so the
        // expected 34 to 42 degrees don't depend on the window's size.
        Throw(new Vector2(Screen.Width, Screen.Height) / 2, new Vector2(Screen.Width * 200 / 1280f, 0), frames, reports);
        Assert.InRange(views.OrbitCam.X.Value - start, 34, 42);
    }

    [Fact]
    public void Another_view_begins_at_its_usual_distance()
    {
        var (hand, usual) = (Camera.Main!.Object.Get<GarageCamera>()!, views.OrbitCam.Orbits[1].Radius);
        hand.AddGarageZoomInput(100);
        PlaySeconds(2);
        Assert.True(views.OrbitCam.Orbits[1].Radius > usual * 1.2f);
        // Going to the avatar and back has to drop the zoom, which is why the radius is first
        // shown to be more than a fifth above the usual one.
        views.SetTarget(isCharacterTarget: true);
        PlaySeconds(1);
        views.SetTarget(isCharacterTarget: false);
        PlaySeconds(2);
        Assert.Equal(usual, views.OrbitCam.Orbits[1].Radius, 0.05f);
    }

    [Fact]
    public void The_first_picture_of_a_new_car_is_taken_from_where_the_ride_round_it_begins()
    {
        var home = views.OrbitCam.X.Value;
        views.ActivateGarageCamers(ScreenId.CarShop);
        // Lets the camera really arrive in the shop, so that a blend from there would be noticed
        // in the next check.
        PlaySeconds(2);
        views.ActivateGarageCamers(ScreenId.Main);
        views.Present();
        // After a single frame the main camera must already stand at the orbit camera, 200 to 230
        // degrees past the usual heading. A gradual move from the shop would still be far off.
        Play(1);
        Assert.InRange(views.OrbitCam.X.Value - home, 200, 230);
        Assert.Equal(0, Vector3.Distance(views.OrbitCam.Transform.Position, Camera.Main!.Transform.Position), 0.01f);
    }

    [Fact]
    public void A_visit_to_the_wardrobe_ends_the_ride_round_a_new_car_and_both_are_seen_from_the_front()
    {
        var home = views.OrbitCam.X.Value;
        views.Present();
        PlaySeconds(1);
        views.SetTarget(isCharacterTarget: true);
        // Long enough for an unfinished ride to show up as a changed heading. The avatar's own
        // camera must stay at 180, his front.
        PlaySeconds(5);
        Assert.Equal(180, views.OrbitCamCharacter.X.Value);
        views.SetTarget(isCharacterTarget: false);
        PlaySeconds(5);
        Assert.Equal(home, views.OrbitCam.X.Value, 0.1f);
    }

    /// <summary>The avatar stands beside the car, so a turn round him stops before it. While he is being dressed nothing turns by itself.</summary>
    [Fact]
    public void The_camera_round_the_avatar_never_runs_into_the_car()
    {
        // Half the car's measures, compared below with the eye's X and Z around the world's
        // origin. Height is left out, so a camera above the car would fail as well.
        Vector3 half = (Vector3)views.Car.triggerTRS.scale / 2;
        views.SetTarget(isCharacterTarget: true);
        PlaySeconds(30);
        Assert.Equal(180, views.OrbitCamCharacter.X.Value);
        // The null in front stands for the avatar's general view; the other views are opened by
        // their index in the list.
        foreach (var place in views.CharacterCamers.Prepend(null))
        {
            if (place is not null) views.ActivateCharacterCam(views.CharacterCamers.ToList().IndexOf(place), SkinPartGroup.Default);
            PlaySeconds(2);
            // 24 steps of 15 degrees make a full circle, first one way and then the other, with
            // the eye checked after each step rather than only at the end.
            foreach (var step in new[] { -15, 15 })
                for (var i = 0; i < 24; i++)
                {
                    ((OrbitCamera)Brain.Active!).Turn(step, 0);
                    PlaySeconds(0.2);
                    var eye = Camera.Main!.Transform.Position;
                    Assert.False(MathF.Abs(eye.X) < half.X && MathF.Abs(eye.Z) < half.Z, $"{place?.Object.Name} in the car at {eye}");
                }
        }
    }

    [Fact]
    public void The_wheel_leads_to_the_avatar_s_face_and_what_is_chosen_next_is_seen_whole()
    {
        const float Eyes = 1.65f, Soles = 0;
        views.SetTarget(isCharacterTarget: true);
        PlaySeconds(2);
        Assert.True(IsSeen(Eyes) && IsSeen(Soles));
        Turn(steps: 10);
        // Half of the eyes' height, 0.825, has left the picture while the eyes are still in it, so
        // the zoom went to the face and not to the middle of the body.
        Assert.True(IsSeen(Eyes) && !IsSeen(Eyes / 2));

        // A close-up is near enough, and what was turned there moves no other view.
        views.ActivateCharacterCam((int)SkinPartType.Hair, SkinPartGroup.Default);
        PlaySeconds(2);
        Turn(steps: 10);
        views.ExitCharacterCam();
        PlaySeconds(3);
        // Seeing him whole again proves two things: the wheel steps in the close-up were not
        // carried over, and neither were those made before it.
        Assert.True(IsSeen(Eyes) && IsSeen(Soles));

        void Turn(int steps)
        {
            Devices.FeedWheel(new Vector2(0, steps));
            PlaySeconds(3);
        }

        // Projects a height above the avatar's parent to the screen and tests just the vertical
        // position; being off to the side doesn't count as unseen.
        bool IsSeen(float height) => Camera.Main!.ToScreen(views.CharacterTarget.Parent!.PointToWorld(new Vector3(0, height, 0))).Y is > 0 and var y && y < Screen.Height;
    }

    [Fact]
    public void A_backpack_is_seen_from_behind_and_gloves_from_the_front_again()
    {
        views.SetTarget(isCharacterTarget: true);
        // The part type is the same for all three, so the group alone decides the side. The watch
        // comes after the backpack to show that the view from behind is not kept.
        Assert.Equal([false, true, false], new[] { SkinPartGroup.Gloves, SkinPartGroup.Backpack, SkinPartGroup.Watch }.Select(group =>
        {
            views.ActivateCharacterCam((int)SkinPartType.Hand, group);
            PlaySeconds(2);
            // Looking along positive Z means standing behind the avatar.
            return Camera.Main!.Transform.Forward.Z > 0;
        }));
    }

    /// <summary>The focus moves to the part from farther away, and is released when the player leaves the part.</summary>
    [Fact]
    public void With_a_soft_background_the_focus_moves_to_the_part()
    {
        Store.Main.Set(SettingKeys.DepthOfField, 1);
        // The front bumper.
        views.ActivateGarageTuningCam(11);
        Play(3);
        var sharp = EffectVolume.Current.DepthOfField;
        // Copied now, because `sharp` is read again after two seconds, when its distance has
        // moved.
        var first = sharp.FocusDistance;
        PlaySeconds(2);
        Assert.True(sharp.IsOn);
        Assert.True(first > views.TuningCamera!.Distance + 1);
        Assert.Equal(views.TuningCamera.Distance, sharp.FocusDistance, 0.05f);
        views.ActivateGarageTuningCam(CamGarage.Leave);
        Play(2);
        Assert.False(sharp.IsOn);
    }

    /// <summary>Seen from the right side, the kind's own view of that side opens; kinds that concern the whole car only close the last one.</summary>
    /// <param name="kind">A <see cref="TunningType"/> as a number.</param>
    /// <param name="opens">The number of a view in content/Camera/TuningViews.json.</param>
    [Theory]
    [InlineData(2, 100, 2)]
    [InlineData(2, 200, 19)]
    [InlineData(12, 300, 24)]
    [InlineData(14, 200, 27)]
    [InlineData(7, 100, 7)]
    [InlineData(8, 200, 28)]
    [InlineData(13, 300, 13)]
    [InlineData(4, 100, null)]
    [InlineData(9, 100, null)]
    public void Each_kind_of_tuning_has_its_close_up(int kind, float heading, int? opens)
    {
        // Opens and leaves another close-up first, so that a null result also proves that nothing
        // remains of it. The heading is set after both calls, which therefore can't disturb it.
        views.ActivateGarageTuningCam(1);
        views.ExitTuning();
        views.OrbitCam.X.Value = heading;
        views.ActivateGarageTuningCam(kind);
        Play(2);
        Assert.Equal(opens, views.TuningCamera?.View.Index);
        // Without a close-up the orbit camera must be in charge, not merely `TuningCamera` empty.
        Assert.Equal(opens is null ? views.OrbitCam : views.TuningCamera!.Object.Get<VirtualCamera>(), Brain.Active);
    }

    [Fact]
    public void A_close_up_waits_while_another_screen_is_open_and_gives_back_the_old_view()
    {
        views.OrbitCam.X.Value = 150;
        views.ActivateGarageCamers(ScreenId.TuningItems);
        views.ActivateGarageTuningCam(10);
        views.ActivateGarageCamers(ScreenId.RacePass);
        Play(2);
        // The race pass gets the orbit camera, but the close-up is remembered and comes back with
        // the items screen. Going up to the tuning screen closes it and restores the heading of
        // 150.
        Assert.Same(views.OrbitCam, Brain.Active);
        views.ActivateGarageCamers(ScreenId.TuningItems);
        Play(2);
        Assert.Same(views.TuningCamera!.Object, Brain.Active!.Object);
        views.ActivateGarageCamers(ScreenId.Tuning);
        Play(2);
        Assert.Equal((views.OrbitCam, 150), (Brain.Active, views.OrbitCam.X.Value));
    }

    /// <summary>Also when the player goes home another way than he came.</summary>
    [Fact]
    public void Tuning_shows_the_flank_and_at_home_the_car_stands_as_before()
    {
        var (heading, radius) = (views.OrbitCam.X.Value, views.OrbitCam.Orbits[1].Radius);
        // The new screen comes first and the one left second. Raising the event directly tests the
        // cameras without building any screens.
        UiController.GroundSwitched.Raise(ScreenId.Tuning, ScreenId.Main);
        PlaySeconds(3);
        Assert.Equal(126, views.OrbitCam.X.Value, 1f);
        Assert.True(views.OrbitCam.Orbits[1].Radius > radius * 1.1f);
        // The way home leads through the shop, so the old heading and radius must outlast a screen
        // that is neither tuning nor home.
        UiController.GroundSwitched.Raise(ScreenId.Shop, ScreenId.Tuning);
        UiController.GroundSwitched.Raise(ScreenId.Main, ScreenId.Shop);
        PlaySeconds(3);
        Assert.Equal(heading, views.OrbitCam.X.Value, 1f);
        Assert.Equal(radius, views.OrbitCam.Orbits[1].Radius, 0.05f);
    }

    [Fact]
    public void The_shop_and_the_club_have_cameras_of_their_own()
    {
        // The expected cameras are read once, before the first switch. The main screen stands last
        // to show that the orbit camera takes over again.
        foreach (var (screen, camera) in new[]
        {
            (ScreenId.CarShop, views.CurrentShowRoomCam), (ScreenId.ClubMembership, views.OrbitCamClubMembership), (ScreenId.ClubDrone, views.OrbitDronCam),
            (ScreenId.CarChoice, views.OrbitCamCarChoiceMenu), (ScreenId.Main, views.OrbitCam),
        })
        {
            views.ActivateGarageCamers(screen);
            Play(2);
            Assert.Same(camera, Brain.Active);
        }
    }

    [Fact]
    public void The_shop_takes_another_camera_when_the_window_becomes_narrow()
    {
        views.ActivateGarageCamers(ScreenId.CarShop);
        Play(2);
        var wide = Brain.Active;
        // The screen stays the same and no camera is activated here; the change of window size
        // alone must bring the switch.
        Screen.Resize(900, 1000);
        Play(2);
        Assert.NotSame(wide, Brain.Active);
        Assert.Same(views.CurrentShowRoomCam, Brain.Active);
    }

    /// <summary>
    /// From 55 to 67.5 the scale grows by 0.04 a degree. At that pace 90 would give 2.4, so the 2
    /// expected there shows that the growth slackens or ends on the way.
    /// </summary>
    [Theory]
    [InlineData(20, 0.6f)]
    [InlineData(55, 1)]
    [InlineData(67.5f, 1.5f)]
    [InlineData(90, 2)]
    public void A_wider_lens_goes_with_more_distance(float lens, float scale) =>
        Assert.Equal(scale, new GarageZoomSettings().GetDistanceScaleForFOV(lens), 0.001f);

    /// <summary>The largest picture that fits beside a sheet on the right and a shelf below, in the middle of what is left.</summary>
    [Fact]
    public void The_car_is_shown_where_panels_leave_the_most_room()
    {
        List<FreeSpace.Area> panels = [new(new(900, 200), new(1280, 700)), new(new(0, 0), new(1280, 180))];
        var free = FreeSpace.Find(new Vector2(1280, 720), panels);
        // Y counts upwards: the shelf takes the lowest 180 and the sheet what lies right of 900,
        // which leaves 900 by 540. With no panels the whole window is free.
        Assert.Equal(new FreeSpace.Area(new(0, 180), new(900, 720)), free);
        Assert.Equal(new Vector2(1280, 720), FreeSpace.Find(new Vector2(1280, 720), []).Size);

        // Between a low sheet in the corner and a shelf, the car stands in the middle rather than larger at the left. A single sheet has the car beside it.
        var shelf = new FreeSpace.Area(new(0, 0), new(700, 162));
        var sheet = new FreeSpace.Area(new(882, 528), new(1280, 720));
        // The room at the left, 882 by 558, has more area than this strip of 1280 by 366, so area
        // alone doesn't decide.
        Assert.Equal(new FreeSpace.Area(new(0, 162), new(1280, 528)), FreeSpace.Find(new Vector2(1280, 720), [shelf, sheet]));
        // Reaching down to 430, the sheet leaves 1280 by 430 below it or 882 by 720 beside it, and
        // the larger one beside it wins.
        Assert.Equal(new FreeSpace.Area(Vector2.Zero, new(882, 720)), FreeSpace.Find(new Vector2(1280, 720), [sheet with { Low = new(882, 430) }]));
    }

    /// <summary>A list that opens over the car does not bring it nearer.</summary>
    [Fact]
    public void A_car_that_is_hidden_for_a_moment_stays_where_it_is()
    {
        var (column, list) = (Panel(), Panel());
        Canvas.Create("Garage").Holds(column.Fill(right: 1500), list.Fill(left: 500, top: 60, right: 500, bottom: 60));
        list.Object.Active = false;
        new SceneObject("Free space").Add<FreeSpace>(free => free.Screens = [column, list]);
        PlaySeconds(2);
        var before = Brain.Frame!.Value.Size.X;
        // Proves that the column already narrows the frame. Otherwise the last comparison would
        // also hold if the panels had no effect at all.
        Assert.True(before < 0.9f);
        list.Object.Active = true;
        PlaySeconds(2);
        Assert.Equal(before, Brain.Frame!.Value.Size.X, 0.01f);

        static Image Panel() => Kit.Shape(Theme.Panel).With(static panel => panel.CatchesTouches = true);
    }
}
