/*
 * Checks light, shadow, glow, smooth edges and stars by drawing small scenes and reading back
 * pixels or draw calls. Each scene is built inside Draw, which runs it where drawing is allowed;
 * Play then advances frames and Renderer.Capture takes the picture. Most checks compare two
 * pictures that differ in one setting, so they hold without knowing exact colours. Quality is
 * shared by the tests, which is why those that raise its level set it to Low again in a finally
 * block.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class LightingTests : Studio
{
    /// <summary>
    /// At 45 degrees a shadow travels as far forward as it falls, which makes the places below easy
    /// to work out. Haze is off so that it cannot tint the measured pixels.
    /// </summary>
    private static readonly SkyLook SunBehind = SkyLook.Day with { SunHeight = 45, SunHeading = 180, HazeDistance = 0 };

    [Fact]
    public void AThingOutOfViewStillThrowsItsShadowIntoIt() => Draw(() =>
    {
        new SceneObject("Sky").Add<Sky>().Look = SunBehind;
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 3, 0);
        camera.Transform.LookAt(new Vector3(0, 0, 4));
        Put(Shapes.Plane(100, 100), new Material("Lit").Set("_Color", Color.Hex("#808080")), Vector3.Zero);
        // Above and behind the camera; the sun throws its shadow four metres ahead.
        var roof = Put(Shapes.Box(new Vector3(3, 0.2f, 2)), new Material("Lit"), new Vector3(0, 8, -4));
        try
        {
            foreach (var level in Enum.GetValues<QualityLevel>())
            {
                Quality.Level = level;
                roof.Shadows = Shadows.On;
                Play(2);
                var shaded = Renderer.Capture();
                roof.Shadows = Shadows.Off;
                Play(2);
                var open = Renderer.Capture();

                var (x, y) = (shaded.Width / 2, shaded.Height / 2);
                Assert.True(Pixel(shaded, x, y).G < Pixel(open, x, y).G - 40, $"{level}: no shadow");
                // Near the left edge of the same row the ground lies outside the shadow of the 3 m
                // wide roof. It must stay as it was, or the whole picture got darker and not just
                // the shaded spot.
                Assert.InRange(Pixel(shaded, 10, y).G, Pixel(open, 10, y).G - 3, Pixel(open, 10, y).G + 3);
            }
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }
    });

    [Fact]
    public void SmokeIsDarkerInTheShadeAndBrighterBesideALamp() => Draw(() =>
    {
        var sky = new SceneObject("Sky").Add<Sky>();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 2, -4);
        camera.Transform.LookAt(new Vector3(0, 2, 2));
        // From 8 m down to the smoke at 2 m the shadow falls 6 m and moves 6 m forward, from z =
        // -4 to z = 2, where the smoke is.
        var roof = Put(Shapes.Box(new Vector3(4, 0.2f, 4)), new Material("Lit"), new Vector3(0, 8, -4));
        var lamp = new SceneObject("Lamp").Add<Light>(light => (light.Kind, light.Range, light.Strength) = (LightKind.Point, 10, 4));
        lamp.Transform.Position = new Vector3(0, 3, 1);
        var smoke = new SceneObject("Smoke").Add<Particles>(smoke => (smoke.Material, smoke.ReceivesShadows, smoke.Rate) = (new Material("Particles/Smoke"), true, 0));
        // With no rate, no speed and a life of 100 seconds, the same twelve puffs hang in the
        // middle of the picture for each comparison. Stacked in one place they are dense enough to
        // measure.
        for (var i = 0; i < 12; i++) smoke.Emit(new Vector3(0, 2, 2), Vector3.Zero, size: 1.5f, life: 100, color: Color.White);

        try
        {
            foreach (var level in new[] { QualityLevel.Low, QualityLevel.High })
            {
                Quality.Level = level;
                var (shaded, open) = (Look(SunBehind, hasRoof: true, hasLamp: false), Look(SunBehind, hasRoof: false, hasLamp: false));
                Assert.True(shaded < open - 15, $"{level}: {shaded} in the shade, {open} in the sun");
                // The roof throws no shadow in either night picture, so the lamp alone makes the
                // difference.
                var (dark, lit) = (Look(SkyLook.AtNight, hasRoof: false, hasLamp: false), Look(SkyLook.AtNight, hasRoof: false, hasLamp: true));
                Assert.True(lit > dark + 15, $"{level}: {lit} beside the lamp, {dark} without");
            }
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }

        // Sets all three conditions anew on each call, so no picture depends on the one taken
        // before it.
        int Look(SkyLook look, bool hasRoof, bool hasLamp)
        {
            (sky.Look, roof.Shadows, lamp.Enabled) = (look, hasRoof ? Shadows.On : Shadows.Off, hasLamp);
            Play(2);
            var picture = Renderer.Capture();
            return Pixel(picture, picture.Width / 2, picture.Height / 2).G;
        }
    });

    [Fact]
    public void ALiveReflectionDoesNotRedrawTheShadowsOfThingsAtRest() => Draw(() =>
    {
        const int Frames = 12;
        new SceneObject("Sky").Add<Sky>().Look = SunBehind;
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 3, -12);
        Put(Shapes.Plane(100, 100), new Material("Lit"), Vector3.Zero).Shadows = Shadows.Off;
        // Twenty boxes of different heights stand in a grid of five by four. Each has a mesh of
        // its own, so redrawing their shadows would add many calls to a frame.
        for (var i = 0; i < 20; i++) Put(Shapes.Box(new Vector3(2, 3 + i * 0.1f, 2)), new Material("Lit"), new Vector3(i % 5 * 4 - 8, 2, i / 5 * 4));
        // Like the probe that travels with a car, this one leaves out a layer that the camera sees.
        new SceneObject("Mirror").Add<ReflectionProbe>(static probe => (probe.Size, probe.IsLive, probe.Mask) = (32, true, Layers.Seen & ~(1 << 12)));
        try
        {
            Quality.Level = QualityLevel.High;
            // The frames before counting let the shadows of the resting boxes settle, so the first
            // drawing of them is not counted.
            Play(30);
            // Both counts cover 12 frames of the same scene, with the live probe at work in each.
            // The shadows may therefore add 12 calls in all, while redrawing 20 boxes in each
            // frame would add far more.
            var shaded = Calls();
            Quality.HasShadows = false;
            Play(2);
            // Shadows may cost a call for each picture, but not one for each thing.
            Assert.InRange(shaded, 1, Calls() + Frames);
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }

        static int Calls() => Enumerable.Range(0, Frames).Sum(static _ =>
        {
            Play(1);
            return Renderer.DrawCalls;
        });
    });

    [Fact]
    public void AShadowLeavesWithWhatThrewItHoweverLongItStood() => Draw(() =>
    {
        new SceneObject("Sky").Add<Sky>().Look = SunBehind;
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 3, 0);
        camera.Transform.LookAt(new Vector3(0, 0, 4));
        Put(Shapes.Plane(100, 100), new Material("Lit").Set("_Color", Color.Hex("#808080")), Vector3.Zero).Shadows = Shadows.Off;
        var roof = Put(Shapes.Box(new Vector3(3, 0.2f, 2)), new Material("Lit"), new Vector3(0, 8, -4));
        // The shadow must have stood for many frames before anything changes, since a shadow that
        // is kept for reuse is the one that could stay behind.
        Play(50);
        var shaded = Middle();
        (string What, Action Go, Action Return)[] ways =
        [
            ("moved", () => roof.Transform.Position += new Vector3(20, 0, 0), () => roof.Transform.Position -= new Vector3(20, 0, 0)),
            ("hidden", () => roof.Object.Active = false, () => roof.Object.Active = true),
            ("left behind", () => camera.Transform.Position += new Vector3(8, 0, 0), () => camera.Transform.Position -= new Vector3(8, 0, 0)),
        ];
        foreach (var (what, go, comeBack) in ways)
        {
            go();
            // A single frame is allowed, so a shadow that fades or is refreshed some frames later
            // fails.
            Play(1);
            Assert.True(Middle() > shaded + 40, $"{what}: the shadow stayed");
            comeBack();
            Play(1);
            Assert.True(Math.Abs(Middle() - shaded) < 4, $"{what}: the shadow did not come back");
            // Lets the shadow grow old again before the next way is tried.
            Play(50);
        }

        static int Middle()
        {
            var picture = Renderer.Capture();
            return Pixel(picture, picture.Width / 2, picture.Height / 2).G;
        }
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WindowsShineAtNightAndSomeByDayToo(bool onlyAtNight) => Draw(() =>
    {
        var sky = new SceneObject("Sky").Add<Sky>();
        using var target = new RenderTexture(8, 8);
        var camera = LookDown(target, 1);
        var white = new Texture(1, 1, [255, 255, 255, 255]);
        // The surface itself is black, so a bright pixel can only come from the emission.
        var window = new Material("Lit").Set("_Color", Color.Black).Set("_EmissionMap", white).Set("_EmissionColor", Color.White).Set("_ByNight", onlyAtNight ? 1 : 0);
        Put(Shapes.Plane(4, 4), window, Vector3.Zero);

        // Day comes a second time to show that the glow also goes out again. With onlyAtNight the
        // expected row is dark, bright, dark; without it the window shines all three times.
        foreach (var (night, shines) in new[] { (0f, !onlyAtNight), (1f, true), (0f, !onlyAtNight) })
        {
            sky.Look = SkyLook.Day with { Night = night, HazeDistance = 0 };
            camera.Render();
            Assert.Equal(shines, Pixel(target.Read(), 4, 4).G > 200);
        }
    });

    [Fact]
    public void EdgesAreSmoothAndHideNothingThatIsDrawnLater() => Draw(() =>
    {
        new SceneObject("Sky").Add<Sky>().Look = SunBehind;
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Orthographic, camera.HalfHeight, camera.Clear, camera.BackColor) = (true, 2, ClearMode.Color, Color.Black);
        camera.Transform.Position = new Vector3(0, 0, -5);
        var white = new Material("Unlit/Color");
        // The tilt of 7 degrees makes the long edges cross the pixel rows, where an unsmoothed
        // edge shows steps. The short edges lie 10 m out, beyond the sides of the picture.
        Put(Shapes.Quad(20, 2), white, Vector3.Zero).Transform.LocalAngles = new Vector3(0, 0, 7);

        Quality.SmoothsEdges = false;
        Play(1);
        var hard = Renderer.Capture();
        Quality.SmoothsEdges = true;
        Play(1);
        var soft = Renderer.Capture();

        Assert.Equal(0, Greys(hard));
        // Both long edges are soft over most of their length, and only they.
        Assert.InRange(Greys(soft), soft.Width, soft.Width * 4);

        var over = new SceneObject("Over").Add<Camera>();
        (over.Clear, over.HasEffects, over.Order, over.Mask) = (ClearMode.Depth, false, 1, 1 << 9);
        Put(Shapes.Quad(4000, 4000), white, new Vector3(0, 0, 650)).Object.Layer = 9;
        camera.Mask &= ~(1 << 9);
        Play(1);
        var covered = Renderer.Capture();
        // The quad is white and must cover the whole picture, so not one pixel may have less than
        // full red.
        Assert.Equal(0, Enumerable.Range(0, covered.Width * covered.Height).Count(pixel => covered.Pixels![pixel * 4] < 255));

        // Counts pixels that are neither nearly black nor nearly white. There are four bytes to a
        // pixel, and the first one is enough because the scene has no colours.
        static int Greys(Texture picture) => Enumerable.Range(0, picture.Width * picture.Height).Count(pixel => picture.Pixels![pixel * 4] is > 20 and < 235);
    });

    [Fact]
    public void OnlyTheThreadThatDrawsMayMakeShaders()
    {
        // An empty drawing comes first, so the refusal below is due to the calling thread and not
        // to a renderer that never started.
        Draw(() => { });
        var fault = Assert.Throws<InvalidOperationException>(() => new ShaderProgram("Late", "void main() {}", "void main() {}"));
        Assert.Contains("thread", fault.Message);
    }

    [Theory]
    [InlineData(QualityLevel.Low, 480, 270)]
    [InlineData(QualityLevel.Low, 1920, 1080)]
    [InlineData(QualityLevel.High, 1920, 1080)]
    public void StarsArePointsOfAFewPixelsWhateverTheSizeOfThePicture(QualityLevel level, int width, int height) => Draw(() =>
    {
        var sky = new SceneObject("Sky").Add<Sky>();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Rotation = Maths.FromAngles(-40, 20, 0);
        try
        {
            Quality.Level = level;
            sky.Look = SkyLook.AtNight with { Clouds = 0 };
            var night = Renderer.Photograph(camera, width, height, samples: 1);
            var (stars, pixels) = (0, 0);
            // The loops leave out the top row and both side columns because each pixel looks at
            // neighbours to the left, to the right and above.
            for (var y = 1; y < height; y++)
                for (var x = 1; x < width - 1; x++)
                {
                    if (!IsBright(x, y)) continue;
                    pixels++;
                    // A star is counted at the pixel that has no bright neighbour before it in
                    // reading order. A block of two by two pixels thus counts as one star with
                    // four pixels, below the limit of six on average.
                    if (!IsBright(x - 1, y) && !IsBright(x - 1, y - 1) && !IsBright(x, y - 1) && !IsBright(x + 1, y - 1)) stars++;
                }
            Assert.True(stars > 100 && pixels < 6 * stars, $"{stars} stars have {pixels} pixels.");

            bool IsBright(int x, int y) => Pixel(night, x, y).G > 110;
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }
    });
}
