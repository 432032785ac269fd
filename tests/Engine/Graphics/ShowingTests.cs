/*
 * Draws through a camera and reads pixels back from the hidden window, to check when a picture
 * reaches it and which way up it stands. Both bodies run inside Draw, on the thread that owns the
 * window. There Play makes a frame, Window.Show brings a picture to the window, and Window.Seen
 * tells what is there, or null where that can't be read.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

/// <summary>What somebody before the window sees of the pictures that were drawn.</summary>
public sealed class ShowingTests : Studio
{
    [Fact]
    public void EveryPictureIsShownOnceAndInItsOrder() => Draw(static () =>
    {
        var camera = new SceneObject("Camera").Add<Camera>(static camera => camera.Clear = ClearMode.Color);
        List<int> seen = [];
        for (var i = 1; i <= 5; i++)
        {
            // Green grows by 0.2 a round, which is 51 of 255, so a green value names the round
            // that drew it: round 3 gives 0.6, or 153.
            camera.BackColor = new Color(0, i * 0.2f, 0);
            Play();
            Window.Show();
            // The first frame may still show what an earlier test has drawn.
            if (i > 1) Look();
        }
        // When drawing stops, the last picture is still shown.
        Renderer.Rests = true;
        // Showing runs one picture behind drawing: round 2 sees the 51 of round 1, round 5 sees
        // 204. Nothing new is drawn in this frame, so the waiting 255 comes out.
        Play();
        Window.Show();
        // Set back before Look, which can leave the test by throwing and would then leave the
        // renderer at rest for later tests.
        Renderer.Rests = false;
        Look();
        Assert.Equal([51, 102, 153, 204, 255], seen);

        void Look()
        {
            Assert.SkipWhen(Window.Seen(10, 10) is null, "Here the driver shows pictures itself.");
            seen.Add(Window.Seen(10, 10)!.Value.G);
        }
    });

    [Fact]
    public void AWindowOfAnySizeShowsWhatIsDrawnTheRightWayRound() => Draw(static () =>
    {
        var back = new SceneObject("Camera").Add<Camera>(static camera => (camera.Clear, camera.BackColor) = (ClearMode.Color, new Color(1, 0.4f, 0)));
        back.Transform.Position = new Vector3(0, 0, -10);
        (back.Orthographic, back.HalfHeight) = (true, 9);
        // Blue in the upper left corner.
        Put(Shapes.Box(new Vector3(4, 4, 1)), new Material("Unlit").Set("_Color", new Color(0, 0, 1)), new Vector3(-14, 7, 0));
        // These sizes are 16 to 9, so the view is 32 by 18 units and the box fills x from -16 to
        // -12 and y from 5 to 9. At a width of 240 a unit has 7.5 pixels, so the box is 30 pixels
        // wide and still covers (20, 20).
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(320, 180), (480, 270), (240, 135), (320, 180)])
        {
            Window.Resize(width, height);
            // Two rounds, because the first Show after a change of size may still bring the
            // picture from before it.
            for (var i = 0; i < 2; i++)
            {
                Play();
                Window.Show();
            }
            Assert.SkipWhen(Window.Seen(0, 0) is null, "Here the driver shows pictures itself.");
            Assert.Equal((0, 0, 255), Window.Seen(20, 20));
            Assert.Equal((255, 102, 0), Window.Seen(width - 1, 0));
            Assert.Equal((255, 102, 0), Window.Seen(0, height - 1));
            Assert.Equal((255, 102, 0), Window.Seen(width - 1, height - 1));
        }
    });
}
