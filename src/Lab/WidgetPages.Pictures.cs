/*
 * Paints three sprites pixel by pixel and shows two of them stretched, partly filled, masked and
 * turned, next to soft shapes, a live camera view and sparks. The sprites are static, so each is
 * drawn once when the class is initialised, and pages built later share them. The camera view
 * differs: each call of Images sets up a new stage in the world, outside the page's own tree.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    /// <summary>
    /// The distance to the nearest edge decides: 0 to 3 is gold, 4 to 7 ink, the rest diagonal
    /// bands 6 wide. At (10, 10), 20 / 6 is 3, which is odd, so it gets Line. The border of 12 has
    /// to cover the 8 pixels of the frame, or they would stretch with the middle.
    /// </summary>
    private static readonly Sprite Frame = Draw(48, (x, y) =>
    {
        var edge = Math.Min(Math.Min(x, y), Math.Min(47 - x, 47 - y));
        return edge < 4 ? Theme.Gold : edge < 8 ? Theme.Ink : (x + y) / 6 % 2 == 0 ? Theme.Raised : Theme.Line;
    }) with
    { Border = new Vector4(12) };

    private static readonly Sprite Sunset = Draw(128, (x, y) =>
    {
        // Larger y is lower down. The ground is tested before the sun, so it hides the part of the
        // disc below 84.
        var sun = new Vector2(x - 64, y - 70).Length();
        return y > 84 ? Color.Lerp(Theme.Ink, Theme.Premium, (y - 84) / 60f) : sun < 30 ? Theme.Gold : Color.Lerp(Theme.Info, Theme.Accent, y / 84f);
    });

    /// <summary>Hills under a low sun, for something to shine through the glass.</summary>
    private static readonly Sprite Evening = Draw(512, (x, y) =>
    {
        // Beyond y = 400 the power passes 1, but the first hill covers everything below 335.
        var sky = Color.Lerp(Color.Hex("#24344C"), Color.Hex("#D08A58"), MathF.Pow(y / 400f, 1.6f));
        // Weighing y by 0.56 draws the sun taller than wide, which evens out when the square
        // picture is stretched over a 16:9 screen.
        var sun = new Vector2(x - 330, (y - 300) * 0.56f).Length();
        sky = Color.Lerp(sky, Color.Hex("#FFD9A0"), Math.Clamp(1.2f - sun / 26, 0, 1) + 0.45f * MathF.Exp(-sun / 60));
        for (var hill = 0; hill < 3; hill++)
        {
            // Each crest lies 45 lower than the last and later hills paint over earlier ones, so
            // the loop has to run from far to near.
            var crest = 300 + hill * 45 + 26 * MathF.Sin(x * (0.011f + hill * 0.006f) + hill * 2) + 9 * MathF.Sin(x * 0.05f + hill);
            if (y > crest) sky = Color.Lerp(Color.Hex("#8C6450"), Color.Hex("#1C2530"), (hill + 0.6f) / 3);
        }
        return sky;
    });

    [Sample("Widgets.Pictures")]
    private static Component Images()
    {
        Sparks sparks = null!;
        return PageOf("Pictures",
            Column(24).Share().Holds(
                Section("Corners keep their size",
                    Row(20).Holds(Framed(48, 48), Framed(140, 90), Framed(260, 140))),
                Section("Filled in part",
                    Row(20).Holds(
                        Part(FillWay.Right, 0.6f), Part(FillWay.Up, 0.6f), Part(FillWay.Radial, 0.4f), Part(FillWay.Radial, 0.85f)))),
            Column(24).Share().Holds(
                Section("Masks",
                    Row(20).Holds(
                        Masked(60), Masked(24), Masked(0),
                        Area(120, 120).And<Rect, Mask>(mask => mask.Radius = 60).Holds(Shape(Theme.Accent).Fill(), Masked(0).Pin(Place.Middle, 50, 50)))),
                Section("Group opacity",
                    Row(20).Holds([.. new[] { 1, 0.6f, 0.25f }.Select(alpha => Button($"{alpha * 100:0}%")
                        .With(button => button.Object.Add<Group>().Alpha = alpha))])),
                Section("Soft, turned and grown",
                    Area(height: 200).Holds(
                        Shape(Theme.Accent, 20).Size(130, 90).Pin(Place.Left, 10).With(shape => shape.Soft = 30),
                        Picture(Sunset, 96, 96).Pin(Place.Middle, -24).With(image => image.Transform.LocalAngles = new Vector3(0, 0, 15)),
                        Button("Grown").Pin(Place.Right, -30).With(button => button.Transform.LocalScale = new Vector3(1.25f))))),
            Column(24).Share().Holds(
                Section("Several colours",
                    Shape(Color.White, Theme.CardRadius).Height(56).With(bar => (bar.Colors, bar.Sideways) = (Sunrise, true))),
                Section("Seen by a camera, and confetti",
                    Row(24).Holds(
                        CameraView(PrizeCamera()).Size(240, 170).With(view => view.Radius = Theme.CardRadius),
                        sparks = Sparks(),
                        Button("Win it", () => sparks.Burst())))));
    }

    private static readonly Gradient Sunrise = new(
        new GradientKey(0, Theme.Premium), new GradientKey(0.4f, Theme.Bad), new GradientKey(0.7f, Theme.Accent), new GradientKey(1, Theme.Gold));

    /// <summary>A box that turns far below everything else.</summary>
    private static Camera PrizeCamera()
    {
        // The box and the camera both hang on this one object, so destroying it clears the whole
        // stage.
        var stage = new SceneObject("Prize stage");
        stage.Transform.Position = new Vector3(0, -300, 0);
        var box = new SceneObject("Prize", stage).Add<MeshRenderer>();
        (box.Mesh, box.Material) = (Shapes.Box(Vector3.One), new Material("Lit").Set("_Color", Theme.Accent).Set("_Smoothness", 0.6f));
        // The turn ends at 360 degrees, which looks the same as 0, so the repeat shows no jump.
        Tween.Run(8, t => box.Transform.LocalAngles = new Vector3(0, 360 * t, 0), box).Repeat();
        var camera = new SceneObject("Camera", stage).Add<Camera>();
        (camera.Clear, camera.BackColor, camera.FieldOfView) = (ClearMode.Color, Color.Clear, 30);
        camera.Transform.LocalPosition = new Vector3(0, 1.6f, -3.4f);
        // Comes after the position is set, because the direction depends on where the camera
        // stands.
        camera.Transform.LookAt(box.Transform.Position);
        return camera;
    }

    private static Image Framed(float width, float height) => Picture(Frame, width, height).With(image => image.KeepsShape = false);

    private static Image Part(FillWay way, float amount) => Picture(Sunset, 116, 116).With(image => (image.Way, image.Amount) = (way, amount));

    private static Component Masked(float radius) =>
        Area(120, 120).And<Rect, Mask>(mask => mask.Radius = radius).Holds(Picture(Sunset).Fill());

    private static Sprite Draw(int side, Func<int, int, Color> paint)
    {
        var pixels = new byte[side * side * 4];
        // Pixels go row by row, four bytes each: with a side of 48, i = 50 is x 2, y 1 and starts
        // at byte 200.
        for (var i = 0; i < side * side; i++) BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), paint(i % side, i / side).ToRgba());
        return new Sprite(new Texture(side, side, pixels) { Repeats = false });
    }
}
