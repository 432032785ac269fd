/*
 * Checks the size of photographs, the sign drawn on them, the cameras that frame them and the
 * storage of looks. The image tests use raw arrays with four bytes for each pixel, so pixel (x, y)
 * begins at (y * width + x) * 4. The camera test advances the loop by hand, and the test of looks
 * writes to a numbered slot and reads it again.
 */
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.Photos;

namespace Orvo.Tests.Game.Photos;

/// <summary>Photographs, and the looks that players keep for them.</summary>
public sealed class PhotoTests
{
    /// <summary>
    /// The width is fixed at 3300 and the height follows the window: 3300 * 1080 / 2400 = 1485.
    /// Fractions go 1856.25 to 1856 and 1502.5 to 1502.
    /// </summary>
    [Theory]
    [InlineData(2400, 1080, 1485)]
    [InlineData(1920, 1080, 1856)]
    [InlineData(2640, 1202, 1502)]
    public void Every_photograph_is_as_wide_as_the_next_and_shaped_like_the_window(int width, int height, int tall) =>
        Assert.Equal((3300, tall), HiResScreenShots.SizeFor(width, height));

    [Fact]
    public void A_sign_covers_what_it_hides_and_ends_at_the_edge()
    {
        var shot = new Texture(70, 64, new byte[70 * 64 * 4]);
        // An opaque sign that is larger than the space for it, with one pixel almost transparent.
        var ink = new byte[100 * 100 * 4];
        ink.AsSpan().Fill(255);
        // Byte 7 is the alpha of the sign's second pixel, which lands at x = 61. Blending it would
        // leave 12 there, so the 0 expected below means that such faint pixels are skipped.
        ink[7] = 12;
        HiResScreenShots.AddWatermark(shot, new Texture(100, 100, ink));
        // The sign begins 60 pixels from both edges, so 10 by 4 of its pixels are seen.
        Assert.Equal([255, 0, 255], new[] { 60, 61, 62 }.Select(x => (int)shot.Pixels![(60 * 70 + x) * 4]));
        Assert.Equal(0, shot.Pixels![(59 * 70 + 60) * 4]);
        // The faint pixel is the one taken off the 40.
        Assert.Equal(10 * 4 - 1, Enumerable.Range(0, 70 * 64).Count(pixel => shot.Pixels[pixel * 4] == 255));
    }

    [Fact]
    public void Only_what_lies_below_the_sign_decides_whether_it_is_white()
    {
        const int Side = 100, Margin = 60;
        var (shot, sign) = (new Texture(Side, Side, new byte[Side * Side * 4]), new Texture(20, 20, new byte[20 * 20 * 4]));
        Assert.True(HiResScreenShots.IsDarkBelow(shot, sign));
        // Brightens just the 400 pixels under the sign. Over all 10,000 pixels the mean would be
        // 200 * 0.04 = 8, still dark, so the answer has to come from that square.
        for (var y = Margin; y < Margin + 20; y++) shot.Pixels.AsSpan((y * Side + Margin) * 4, 20 * 4).Fill(200);
        Assert.False(HiResScreenShots.IsDarkBelow(shot, sign));
    }

    [Fact]
    public void The_look_camera_comes_near_the_player_but_never_past_him_and_the_mouse_turns_at_the_chosen_speed()
    {
        var view = new SceneObject("View").Add<VirtualCamera>();
        view.LookAt = new SceneObject("Player").Transform;
        view.Transform.SetPose(new Vector3(0, 0, -8), Quaternion.Identity);
        var still = new Hands(default, default, default, 0, 0, MoveSpeed: 1, RotationSpeed: 2, IsSmooth: false);
        var camera = new LookCamera(view);
        // Four seconds of pushing forward bring the camera from -8 to its nearest distance, one
        // unit before the player at the origin.
        for (var i = 0; i < 200; i++)
        {
            Loop.Advance(0.02);
            camera.Calculation(still with { Turn = Vector2.UnitY });
        }
        Assert.Equal(-1, view.Transform.Position.Z, 0.01f);

        // A drag of 10 at a rotation speed of 2 turns the view by 20 degrees.
        new DroneCamera(view, static () => null).Calculation(still with { Drag = new Vector2(10, 0) });
        Assert.Equal(20, view.Transform.Angles.Y, 0.1f);
    }

    [Fact]
    public void A_kept_look_brings_back_everything_but_the_scene()
    {
        var settings = new PhotoModeSettings();
        settings.Floats.Change(FloatKey.Lens, 75);
        settings.Booleans.Change(BooleanKey.DofEnabled, true);
        // This value belongs to the scene and not to the look, so it is expected to be false after
        // loading.
        settings.Booleans.Change(BooleanKey.OutsideCar, true);
        settings.ToTemplate().Save(3);

        var next = new PhotoModeSettings();
        var heard = new List<float>();
        // Listening starts before the update, so the single 75 shows that the listener hears the
        // loaded value once and no starting value.
        next.Floats.AddListener(FloatKey.Lens, heard.Add);
        next.UpdateValuesFrom(PhotoTemplate.Load(3)!);
        Assert.Equal([75], heard);
        Assert.True(next.Booleans[BooleanKey.DofEnabled]);
        Assert.False(next.Booleans[BooleanKey.OutsideCar]);

        // A look that can no longer be read counts as missing.
        Store.Main.Set("savedTemplate_3", """{"booleans":{"Nonsense":true},"floats":7}""");
        // Slot 3 held a good look until now, so this null comes from the unreadable text. An empty
        // slot gives the same answer.
        Assert.Null(PhotoTemplate.Load(3));
        Assert.Null(PhotoTemplate.Load(4));
    }
}
