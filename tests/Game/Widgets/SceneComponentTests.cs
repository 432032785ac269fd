/*
 * Checks several scene components that have little to do with each other: the choice of frame
 * rates and garage cameras, the controls a player has moved, and the markers that point to a
 * target. The first two are plain calculations, the others need a canvas and played frames. Stored
 * settings, the screen size and the unit of length are shared by the whole game, so the tests set
 * what they need, and clear the store and reset the unit afterwards.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public class SceneComponentTests : FreshGame
{
    /// <summary>
    /// The rates are whole fractions of the limit: 144 gives 144/4, 144/3 and 144/2. Nothing below
    /// 30 is offered, so 24 gives an empty list. The limit itself may be missing, as with 144, and
    /// so may a lower fraction, as with 120/4 = 30.
    /// </summary>
    [Theory]
    [InlineData(120, "40 60 120")]
    [InlineData(60, "30 60")]
    [InlineData(90, "30 45 90")]
    [InlineData(144, "36 48 72")]
    [InlineData(30, "30")]
    [InlineData(24, "")]
    public void Frame_rates_divide_the_screen_s_own(int limit, string rates) => Assert.Equal(rates, string.Join(' ', FramerateCalculator.GetTargetFPS(limit)));

    /// <summary>
    /// At 1.8 both ranges meet and the first camera wins. Beyond the ranges the nearer one is
    /// taken: 3 lies above 2.4 and gets the second camera, 1 lies below 1.3 and gets the first.
    /// </summary>
    [Theory]
    [InlineData(1.5f, 0)]
    [InlineData(1.8f, 0)]
    [InlineData(1.9f, 1)]
    [InlineData(3f, 1)]
    [InlineData(1f, 0)]
    public void Every_window_has_its_garage_camera(float aspect, int camera)
    {
        ResolutionCamera[] cameras = [new() { MinAspect = 1.3f, MaxAspect = 1.8f }, new() { MinAspect = 1.8f, MaxAspect = 2.4f }];
        Assert.Same(cameras[camera], ResolutionCameraChanger.Choose(cameras, aspect));
    }

    [Fact]
    public void A_control_keeps_the_place_and_size_that_the_player_gave_it()
    {
        Store.Main.Clear();
        Screen.Resize(1920, 1080);
        // Positions count from the middle of the screen. The lower right corner is (960, -540),
        // and the pin of (-180, 120) makes it (780, -420).
        var designed = new Vector3(1920 / 2 - 180, -1080 / 2 + 120, 0);
        var pedal = Pedal();
        var editor = pedal.Object.Add<ButtonCustomizator>(made => made.ObjectToCustomize = pedal.Transform);
        Play();
        // On its start the editor stores the designed place as the default. The player's own key
        // stays absent until something is saved.
        Assert.Equal((designed.X, false), (Store.Main.GetFloat("DefaultGasPositionX"), Store.Main.Has("GasPositionX")));

        pedal.Transform.LocalPosition = new Vector3(-50, 10, 0);
        editor.SaveProperties(defaultProperties: false);
        // A size counts only when all its three numbers are stored, and none may be larger than 2.
        Store.Main.Set("GasSizeX", 3f);
        Store.Main.Set("GasSizeY", -3f);
        var inMatch = Pedal();
        var loader = inMatch.Object.Add<ButtonCustomizationLoader>();
        Play(3);
        // The third number of the size is still missing, so the scale stays 1, while the stored
        // place is applied regardless.
        Assert.Equal((new Vector3(-50, 10, 0), Vector3.One), (inMatch.Transform.LocalPosition, inMatch.Transform.LocalScale));
        Store.Main.Set("GasSizeZ", 1f);
        loader.LoadProperties();
        // The limit of 2 holds in both directions and keeps the sign: 3 becomes 2, -3 becomes -2,
        // and 1 stays.
        Assert.Equal(new Vector3(2, -2, 1), inMatch.Transform.LocalScale);

        editor.ResetProperties();
        Play();
        // A reset moves the control back and also writes the default under the player's key, so
        // that key exists afterwards.
        Assert.Equal((designed, designed.X), (pedal.Transform.LocalPosition, Store.Main.GetFloat("GasPositionX")));
        Store.Main.Clear();

        // Both pedals are built alike, so a difference in place comes from the stored values. No
        // control is named for either component, and both use the keys that begin with Gas.
        static Component Pedal()
        {
            var made = Kit.Area(100, 100, "pedal").Pin(Place.BottomRight, -180, 120);
            Canvas.Create("canvas").Holds(Kit.Area(name: "controls").Fill().Holds(made));
            return made;
        }
    }

    [Fact]
    public void Markers_know_ahead_right_and_behind()
    {
        var eye = new SceneObject("eye").Transform;
        // The height of 30 does not count, just the direction on the ground. Straight behind may
        // come out as 180 or -180, hence the absolute value below.
        Assert.Equal(0, UIWaypoint.Heading(eye, new Vector3(0, 30, 10)), 2);
        Assert.Equal(90, UIWaypoint.Heading(eye, new Vector3(10, 0, 0)), 2);
        Assert.Equal(180, MathF.Abs(UIWaypoint.Heading(eye, new Vector3(0, 0, -10))), 2);
    }

    [Fact]
    public void A_marker_moves_to_the_lower_edge_for_a_target_behind()
    {
        Screen.Resize(1920, 1080);
        new SceneObject("camera").Add<Camera>();
        var marker = UIWaypoint.Make();
        Canvas.Create("canvas").Holds(marker);
        marker.Init(WaypointType.Crown, outline: true);
        marker.SetEnabled(true);
        Play();
        Follow(new Vector3(0, 0, 10));
        // A target straight ahead puts the marker in the middle of a 1920 by 1080 screen.
        Assert.Equal(new Vector2(960, 540), Place());
        Assert.Contains("10 m", Texts());
        GameRun.ImperialUnits = true;
        Follow(new Vector3(0, 0, 10));
        GameRun.ImperialUnits = false;
        // 10 m are 32.8 feet, and the fraction is cut off, not rounded.
        Assert.Contains("32 ft", Texts());
        Follow(new Vector3(0, 0, -10));
        // Markers stand on an ellipse of 300 units' height, which dips by 110 in the middle of its lower side.
        Assert.Equal(540 - 410, Place().Y, 2f);

        // The marker gets 50 frames to reach its place, with the target told anew before each one,
        // so that it is measured at rest.
        void Follow(Vector3 target)
        {
            for (var i = 0; i < 50; i++)
            {
                marker.UpdateWaypoint(target);
                Play();
            }
        }
        Vector2 Place() => new(MathF.Round(marker.Transform.Position.X), MathF.Round(marker.Transform.Position.Y));
        string Texts() => string.Join(' ', marker.Object.GetInChildren<Label>().Select(label => label.Text));
    }
}
