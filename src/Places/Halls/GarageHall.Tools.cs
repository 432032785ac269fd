/*
 * Builds the tools a player can buy, each from simple shapes under an object of its own, and
 * registers them as garage extensions. The Tools table pairs an extension with its place, turn,
 * height and make method. PutTools walks that table one tool per step, lets the make method fill
 * the stand, then merges and lights it and attaches the Extension component. Make methods work in
 * the tool's own space, with the floor at y 0 and the front towards -z. Displays are drawn once on
 * a canvas and kept as lazy materials.
 */
using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Garage.Tools;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>The tools that the player buys one by one. They stand along the windows and beside the sofa.</summary>
internal static partial class GarageHall
{
    /// <summary>
    /// C# fixes no order between static fields in different declarations of a partial class, so it
    /// matters that these are made from their own strings and not from a colour such as Wood.
    /// </summary>
    private static readonly Color Yellow = Color.Hex("#E9B724"), Blue = Color.Hex("#2B5C8A"), Screen = Color.Hex("#101820"), Cream = Color.Hex("#D8CDB4");

    /// <summary>Degrees by which the camera looks at a tool from its side.</summary>
    private const float ToolHeading = 25;

    /// <summary>The width of a tool's picture, as a multiple of the tool's height: it leaves room for the lists below.</summary>
    private const float ToolFrame = 2.4f;

    /// <summary>Each stands at its place, is turned by so many degrees, and faces along its own -z. Tall is its height in metres.</summary>
    private static readonly (GarageExtension Tool, Vector3 Place, float Turn, float Tall, Action<SceneObject> Make)[] Tools =
    [
        (GarageExtension.Lift, new(-6.6f, 0, 1.3f), -90, 1.4f, ScissorLift),
        (GarageExtension.BalancingStand, new(-7.9f, 0, -0.9f), -90, 1.8f, BalancingStand),
        (GarageExtension.AlignmentStand, new(-7.9f, 0, -2.7f), -90, 2.3f, AlignmentStand),
        (GarageExtension.AutomaticGearbox, new(7.9f, 0, 1.2f), 90, 1.15f, Gearbox),
        (GarageExtension.Weilder, new(7.9f, 0, 2.7f), 90, 1.55f, Welder),
        (GarageExtension.ColorChanger, new(-8.1f, 0, -4.4f), -90, 2.15f, PaintMixer),
        (GarageExtension.PaintCan, new(-8, 0, -5.9f), -90, 1.45f, SprayStand),
        (GarageExtension.SkeinOfNeon, new(-8, 0, -7.2f), -90, 1.05f, NeonSkein),
        (GarageExtension.Babuino, new(-8, 0, 4.8f), -90, 1.45f, Babuino),
        (GarageExtension.HairPaint, new(8.1f, 0, 4.1f), 90, 1.2f, HairDyes),
        (GarageExtension.WearPaint, new(8.1f, 0, 5.2f), 90, 1.2f, ClothesDyes),
        (GarageExtension.ShoesPaint, new(7.2f, 0, 8.3f), 30, 1.1f, ShoeBench),
    ];

    /// <summary>Sets them up one by one and tells how far it is, 0 to 1.</summary>
    public static IEnumerable<float> PutTools(SceneObject garage)
    {
        // As an iterator, this does nothing until it is enumerated, and then builds one tool for
        // each value asked for. The caller can spread the work over frames.
        var all = new SceneObject("Tools", garage) { Layer = ThingLayer };
        // A float, so that the division below keeps its fraction: after the first of 12 tools it
        // yields about 0.083, and 1 after the last.
        var put = 0f;
        foreach (var (tool, place, turn, tall, make) in Tools)
        {
            var stand = new SceneObject(tool.ToString(), all) { Layer = ThingLayer };
            (stand.Transform.LocalPosition, stand.Transform.LocalAngles) = (place, new Vector3(0, turn, 0));
            // Fills the stand in its own coordinates; the place and turn set before carry the
            // parts to their spot in the garage.
            make(stand);
            // Has to come after make, because the batch can only take in parts that exist by now.
            // Merging one stand at a time keeps the tools apart from each other.
            StaticBatch.Merge(stand, cell: 0);
            RoomLight.Shine(stand);
            // Asks for hidden renderers as well, so that none is left receiving shadows if it is
            // shown later.
            foreach (var renderer in stand.GetInChildren<MeshRenderer>(hidden: true)) renderer.ReceivesShadows = false;
            // The view grows with the tool: the scissor lift at 1.4 m gets a width of 3.36, a
            // heading of 25 degrees and 0.644 as its last value. A wrong Tall in the table
            // therefore spoils the picture, not the model.
            stand.Add<Extension>(made => (made.extType, made.View) = (tool, (tall * ToolFrame, ToolHeading, tall * 0.46f)));
            yield return ++put / Tools.Length;
        }
        // Runs only when the caller asks for another value after the final 1. An enumeration that
        // stops at 1 never gets here.
        GarageExtensionsController.UpdateGarageExtensions();
    }

    /// <summary>Crossed arms below a platform, halfway up.</summary>
    private static void ScissorLift(SceneObject tool)
    {
        // The base ends at y 0.1 and the platform starts at 0.88; the arms have to fill the space
        // between.
        Box(tool, new(0, 0.05f, 0), new(2.2f, 0.1f, 0.9f), Steel);
        Box(tool, new(0, 0.92f, 0), new(2.2f, 0.08f, 0.9f), Yellow);
        Box(tool, new(0, 0.97f, 0), new(2, 0.02f, 0.7f), Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-0.34f, 0.34f])
            foreach (var lean in (ReadOnlySpan<int>)[-1, 1])
            {
                // A length of 2.05 leaning by 22 degrees rises about 0.77 m, so around the middle
                // at 0.48 the arm reaches from the base to the platform. The small shift in z lets
                // the two crossing arms, 6 cm thick and 7 cm apart, pass without touching.
                var arm = Put(tool, "Arm", Shapes.Box(new Vector3(2.05f, 0.1f, 0.06f)), Painted, new(0, 0.48f, side + lean * 0.035f), Shadows.Off);
                (arm.Tint, arm.Transform.LocalAngles) = (Accent, new Vector3(0, 0, lean * 22));
            }
        Round(tool, new(0, 0.48f, 0), 0.05f, 0.8f, Chrome, Metal, new Vector3(90, 0, 0));
        Round(tool, new(0.35f, 0.4f, 0), 0.05f, 0.85f, Chrome, Metal, new Vector3(0, 0, 55));
    }

    /// <summary>A rubber mat to stand on, with a yellow line along its front edge.</summary>
    private static void Mat(SceneObject tool, float width, float depth, float z = 0)
    {
        // The mat's top is at 0.012.
        Box(tool, new(0, 0.006f, z), new(width, 0.012f, depth), Color.Hex("#1B232B"));
        // The front is towards -z, so the line lies 5 cm in from that edge, and 2 mm higher than
        // the mat so that it stays visible. For the balancing stand's mat it comes to -0.15 - 0.65
        // + 0.05 = -0.75.
        Box(tool, new(0, 0.008f, z - depth / 2 + 0.05f), new(width, 0.012f, 0.05f), Yellow);
    }

    /// <summary>A machine's display.</summary>
    private static void Display(SceneObject tool, Vector3 place, float width, float height, Lazy<Material> picture) =>
        Put(tool, "Display", Shapes.Quad(width, height), picture.Value, place, Shadows.Off);

    /// <summary>
    /// Nothing is drawn until Display first reads the value; after that the same material serves
    /// again. The draw action gets a canvas of 384 by 256 with the grid already on it.
    /// </summary>
    private static Lazy<Material> Shown(string name, Action<SKCanvas, SKPaint> draw) => new(() =>
        new Material("Unlit") { Name = name }.Set("_MainTex", Drawing.Texture(384, 256, canvas =>
        {
            canvas.Clear(SKColor.Parse("#0E2230"));
            using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#173A50") };
            // Starting at 1 and stopping before 8 and 12 leaves the outer edges free, since 8 * 32
            // and 12 * 32 are the canvas's height and width.
            for (var line = 1; line < 8; line++) canvas.DrawRect(0, line * 32, 384, 1, paint);
            for (var line = 1; line < 12; line++) canvas.DrawRect(line * 32, 0, 1, 256, paint);
            // The action gets the paint that drew the grid, still in its colour, so it must set
            // its own. The paint is disposed afterwards and must not be kept.
            draw(canvas, paint);
        }, repeats: false)));

    private static void Write(SKCanvas canvas, SKPaint paint, string color, float size, string text, float x, float y)
    {
        // Leaves the paint in this colour and does not touch its style, so a caller that has been
        // stroking must go back to fill first. The x is the middle of the text and the y its
        // baseline.
        paint.Color = SKColor.Parse(color);
        using var font = new SKFont(Lettering.Slanted, size);
        canvas.DrawText(text, x, y, SKTextAlign.Center, font, paint);
    }

    private static readonly Lazy<Material> Balance = Shown("Balance", static (canvas, paint) =>
    {
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 20, SKColor.Parse("#3F6B86"));
        // A stroke of 20 around a radius of 82 covers 72 to 92, which stays clear of the rim drawn
        // inside it.
        canvas.DrawCircle(128, 128, 82, paint);
        (paint.StrokeWidth, paint.Color) = (7, SKColor.Parse("#8FD8FF"));
        canvas.DrawCircle(128, 128, 62, paint);
        for (var spoke = 0; spoke < 5; spoke++)
        {
            // Angles count from the top, clockwise. Canvas y grows downwards, so the cosine is
            // subtracted: spoke 0 runs straight up from y 114 to 68.
            var (sin, cos) = MathF.SinCos(spoke * MathF.Tau / 5);
            canvas.DrawLine(128 + sin * 14, 128 - cos * 14, 128 + sin * 60, 128 - cos * 60, paint);
        }
        // The weight belongs here.
        (paint.StrokeWidth, paint.Color) = (20, SKColor.Parse("#FF7A1A"));
        // The square from 46 to 210 holds the same circle as the tyre, so the mark lies exactly on
        // it. Skia counts from the right and clockwise, which puts 20 to 54 degrees at the lower
        // right.
        canvas.DrawArc(SKRect.Create(46, 46, 164, 164), 20, 34, useCenter: false, paint);
        // Without this the numbers would be drawn as outlines 20 pixels thick.
        paint.Style = SKPaintStyle.Fill;
        Write(canvas, paint, "#FFB070", 84, "15", 300, 118);
        Write(canvas, paint, "#35C989", 84, "0", 300, 204);
    });

    private static readonly Lazy<Material> Angles = Shown("Angles", static (canvas, paint) =>
    {
        paint.Color = SKColor.Parse("#3F86B0");
        canvas.DrawRoundRect(150, 28, 84, 200, 30, 30, paint);
        paint.Color = SKColor.Parse("#0E2230");
        canvas.DrawRoundRect(164, 82, 56, 30, 8, 8, paint);
        canvas.DrawRoundRect(164, 168, 56, 22, 8, 8, paint);
        // Wheel marks and readings, two on either side of the car's middle at x 192. The readings
        // are fixed text, and the colour of an entry paints both its mark and its number.
        foreach (var (x, y, text, color) in (ReadOnlySpan<(float, float, string, string)>)
            [(134, 72, "-1.2", "#35C989"), (250, 72, "-1.1", "#35C989"), (134, 184, "0.4", "#FF7A1A"), (250, 184, "-0.8", "#35C989")])
        {
            paint.Color = SKColor.Parse(color);
            canvas.DrawRoundRect(x - 9, y - 26, 18, 52, 6, 6, paint);
            // The side is told from the mark's x: the numbers are centred at 66 or 318, both 126
            // away from the middle.
            Write(canvas, paint, color, 46, text, x < 192 ? 66 : 318, y + 16);
        }
    });

    /// <summary>A wheel on a spindle, and a screen that tells where the weight belongs.</summary>
    private static void BalancingStand(SceneObject tool)
    {
        Mat(tool, 1.5f, 1.3f, -0.15f);
        Box(tool, new(0, 0.07f, 0.12f), new(0.86f, 0.12f, 0.44f), Screen);
        Box(tool, new(0, 0.47f, 0.12f), new(0.84f, 0.7f, 0.48f), Red);
        Box(tool, new(0, 0.85f, 0.1f), new(0.94f, 0.06f, 0.56f), Color.Hex("#A9B0B8"));
        for (var i = 0; i < 4; i++) Box(tool, new(-0.3f + i * 0.2f, 0.89f, 0), new(0.16f, 0.04f, 0.24f), Color.Hex(i % 2 == 0 ? "#C9540A" : "#5A626C"));
        Box(tool, new(0, 1.04f, 0.3f), new(0.08f, 0.4f, 0.06f), Steel);
        Box(tool, new(0, 1.42f, 0.28f), new(0.8f, 0.56f, 0.07f), Screen);
        // The screen's case ends at z 0.245, so the picture floats 5 mm before it. On the same
        // plane the two would flicker.
        Display(tool, new(0, 1.42f, 0.24f), 0.72f, 0.48f, Balance);
        // The spindle, wheel, tyre and guard are placed from this point and have to stay on one
        // axis.
        var hub = new Vector3(0, 0.5f, -0.34f);
        Round(tool, hub + new Vector3(0, 0, 0.1f), 0.04f, 0.3f, Chrome, Metal, new Vector3(90, 0, 0));
        var wheel = Wheel(tool, hub, Maths.FromAngles(0, -90, 0), "rims/Common/Rim_04", Chrome, 1.12f);
        // Multiplies the scale that Wheel has set, instead of replacing it. The wheel's own x axis
        // is its axle, turned here to point along z, so only its width shrinks.
        wheel.Transform.LocalScale *= new Vector3(0.45f, 1, 1);
        // The tyre is made lying down and is turned upright here. It takes the wheel's scale of
        // 1.12 and the rim's radius as its bore, so that the two fit together.
        Tyre(tool, hub, 1.12f, Wheelwright.RimRadius, 32).Transform.LocalAngles = new Vector3(90, 0, 0);
        // A guard over the wheel.
        for (var i = 0; i < 7; i++)
        {
            // Seven plates from -57 to 57 degrees, counted from straight up. At a radius of 0.42
            // their middles are about 0.139 m apart, and a plate is 0.15 wide, so they overlap
            // into one arch. The radius also clears the tyre, which reaches about 0.375.
            var turn = (i - 3) * 19;
            var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
            var part = Put(tool, "Guard", Shapes.Box(new Vector3(0.15f, 0.03f, 0.3f)), Painted, hub + new Vector3(sin, cos, 0) * 0.42f, Shadows.Off);
            (part.Tint, part.Transform.LocalAngles) = (Red, new Vector3(0, 0, -turn));
        }
    }

    /// <summary>Two heads on a beam that look at the wheels, over a computer on its trolley.</summary>
    private static void AlignmentStand(SceneObject tool)
    {
        Mat(tool, 1.4f, 1.1f);
        Box(tool, new(0, 0.55f, 0.1f), new(0.8f, 1, 0.5f), Blue);
        // The drawer fronts start at the cabinet's front face, z -0.15, and stand out 2 cm from
        // it.
        for (var i = 0; i < 3; i++) Box(tool, new(0, 0.25f + i * 0.3f, -0.16f), new(0.7f, 0.24f, 0.02f), Color.Hex("#3A76AE"));
        Box(tool, new(0, 1.08f, 0), new(0.86f, 0.05f, 0.6f), Steel);
        Box(tool, new(0, 1.45f, 0.1f), new(0.86f, 0.52f, 0.06f), Screen);
        Display(tool, new(0, 1.45f, 0.065f), 0.72f, 0.46f, Angles);
        Box(tool, new(0, 1.95f, 0.14f), new(0.08f, 0.6f, 0.08f), Steel);
        Box(tool, new(0, 2.24f, 0.1f), new(2.3f, 0.12f, 0.12f), Accent);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Box(tool, new(side * 1.1f, 2.2f, 0), new(0.3f, 0.26f, 0.3f), Screen);
            // The head ends at z -0.15 and the lens reaches -0.175, so it stands out towards the
            // car's wheels.
            Round(tool, new(side * 1.1f, 2.2f, -0.16f), 0.08f, 0.03f, Color.White, Cold, new Vector3(90, 0, 0));
        }
    }

    /// <summary>A gearbox on its stand, cut open at its side.</summary>
    private static void Gearbox(SceneObject tool)
    {
        // Turning by 90 degrees about z lays a shape along x, with its top end towards -x. So the
        // housing at the left widens to 0.33 at the flange, and the tail at the right has its wide
        // end against the body.
        var (cast, rib, along) = (Color.Hex("#B4BBC3"), Color.Hex("#8A929B"), new Vector3(0, 0, 90));
        Mat(tool, 1.5f, 1.1f);
        foreach (var x in (ReadOnlySpan<float>)[-0.34f, 0.34f])
        {
            Box(tool, new(x, 0.06f, 0), new(0.09f, 0.08f, 0.8f), Red);
            Box(tool, new(x, 0.36f, 0), new(0.08f, 0.6f, 0.08f), Red);
        }
        Box(tool, new(0, 0.68f, 0), new(0.9f, 0.07f, 0.34f), Red);
        Round(tool, new(-0.6f, 0.96f, 0), 0.35f, 0.05f, rib, angles: along);
        Round(tool, new(-0.44f, 0.96f, 0), 0.22f, 0.28f, cast, angles: along, top: 0.33f);
        Round(tool, new(0, 0.96f, 0), 0.21f, 0.62f, cast, angles: along);
        foreach (var x in (ReadOnlySpan<float>)[-0.29f, 0.29f]) Round(tool, new(x, 0.96f, 0), 0.235f, 0.035f, rib, angles: along);
        Round(tool, new(0.46f, 0.96f, 0), 0.1f, 0.3f, cast, angles: along, top: 0.19f);
        Round(tool, new(0.68f, 0.96f, 0), 0.04f, 0.2f, Chrome, Metal, along);
        // Nothing is cut out of the casing. A dark box stands about 1 cm proud of it and looks
        // like an opening, and the gears reach further out through its front.
        Box(tool, new(0, 0.97f, -0.17f), new(0.48f, 0.26f, 0.1f), Screen);
        // The radii repeat after three, 0.115, 0.097 and 0.079, while the colours alternate by
        // two, so gears next to each other differ in both.
        for (var i = 0; i < 5; i++)
            Round(tool, new(-0.18f + i * 0.09f, 0.97f, -0.16f), 0.115f - i % 3 * 0.018f, 0.055f, i % 2 == 0 ? Yellow : Color.Hex("#D8DDE2"), angles: along);
    }

    /// <summary>The box, its bottle, its cable, and the mask that everybody forgets.</summary>
    private static void Welder(SceneObject tool)
    {
        Mat(tool, 1.1f, 1.4f);
        Box(tool, new(0, 0.16f, 0), new(0.6f, 0.04f, 0.9f), Steel);
        foreach (var x in (ReadOnlySpan<float>)[-0.22f, 0.22f]) Round(tool, new(x, 0.075f, -0.34f), 0.07f, 0.05f, Rubber, angles: new Vector3(0, 0, 90));
        Box(tool, new(0, 0.45f, -0.1f), new(0.46f, 0.5f, 0.62f), Accent);
        // The panel and the lit strip on it are stacked without overlap: the case ends at z -0.41,
        // the panel at -0.43 and the strip at -0.44.
        Box(tool, new(0, 0.56f, -0.42f), new(0.34f, 0.16f, 0.02f), Screen);
        Box(tool, new(-0.08f, 0.58f, -0.435f), new(0.12f, 0.06f, 0.01f), Color.White, Amber);
        foreach (var x in (ReadOnlySpan<float>)[-0.12f, 0, 0.12f]) Round(tool, new(x, 0.4f, -0.43f), 0.03f, 0.04f, Chrome, Metal, new Vector3(90, 0, 0));
        Round(tool, new(0, 0.8f, 0.34f), 0.11f, 1.2f, Color.Hex("#3F6B5C"));
        Round(tool, new(0, 1.45f, 0.34f), 0.1f, 0.12f, Color.Hex("#3F6B5C"), top: 0.03f);
        // The middle is as high as the radius, so the wheels touch the floor.
        foreach (var x in (ReadOnlySpan<float>)[-0.3f, 0.3f]) Round(tool, new(x, 0.14f, 0.34f), 0.14f, 0.06f, Rubber, angles: new Vector3(0, 0, 90));
        for (var i = 0; i < 3; i++) Round(tool, new(-0.26f, 0.62f + i * 0.03f, -0.05f), 0.14f, 0.03f, Rubber, angles: new Vector3(0, 0, 80));
        // The mask rests on the welder's case, whose top is at 0.7; its visor is the lit box
        // before it.
        Box(tool, new(0, 0.86f, -0.12f), new(0.26f, 0.3f, 0.2f), Screen);
        Box(tool, new(0, 0.9f, -0.225f), new(0.17f, 0.08f, 0.01f), Color.Hex("#35C989"), Glow("#35C989"));
    }

    /// <summary>Rows of pigments over the shaker that turns them into one colour.</summary>
    private static void PaintMixer(SceneObject tool)
    {
        Mat(tool, 1.7f, 1.2f, -0.05f);
        Box(tool, new(0, 0.42f, 0.05f), new(1.3f, 0.84f, 0.5f), Cream);
        Box(tool, new(0, 0.42f, -0.21f), new(0.6f, 0.6f, 0.02f), Screen);
        Round(tool, new(0, 0.36f, -0.23f), 0.13f, 0.04f, Accent, angles: new Vector3(90, 0, 0));
        Box(tool, new(0, 1.5f, 0.22f), new(1.3f, 1.3f, 0.06f), Steel);
        for (var row = 0; row < 3; row++)
        {
            Box(tool, new(0, 0.95f + row * 0.4f, 0.05f), new(1.3f, 0.03f, 0.34f), Steel);
            // The hue counts through the rows, from 0 to 17 eighteenths. It never reaches 1, which
            // would be the same red as 0.
            for (var i = 0; i < 6; i++)
                Round(tool, new(-0.52f + i * 0.208f, 1.1f + row * 0.4f, 0.03f), 0.075f, 0.25f, Color.FromHsv((row * 6 + i) / 18f, 0.78f, 0.85f));
        }
    }

    /// <summary>A spray gun on its hook over a pot of paint.</summary>
    private static void SprayStand(SceneObject tool)
    {
        Mat(tool, 1, 1);
        Round(tool, new(0, 0.03f, 0), 0.32f, 0.06f, Steel);
        Round(tool, new(0, 0.6f, 0.1f), 0.03f, 1.2f, Steel);
        Round(tool, new(0, 0.26f, -0.02f), 0.2f, 0.4f, Accent);
        // The label is 4 mm wider than the pot, otherwise it would be lost in the pot's own
        // surface.
        Round(tool, new(0, 0.26f, -0.02f), 0.204f, 0.18f, Cream);
        Round(tool, new(0, 0.47f, -0.02f), 0.21f, 0.03f, Chrome, Metal);
        Box(tool, new(0, 1.18f, -0.1f), new(0.07f, 0.08f, 0.34f), Chrome, Metal);
        Box(tool, new(0, 1.04f, 0), new(0.06f, 0.24f, 0.08f), Chrome, Metal);
        Round(tool, new(0, 1.32f, -0.16f), 0.09f, 0.2f, Red, top: 0.11f);
        // The nozzle begins where the gun's body ends, at z -0.27.
        Round(tool, new(0, 1.18f, -0.3f), 0.035f, 0.06f, Yellow, Metal, new Vector3(90, 0, 0));
    }

    /// <summary>Light by the metre, on a drum.</summary>
    private static void NeonSkein(SceneObject tool)
    {
        Mat(tool, 1.1f, 1);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Round(tool, new(side * 0.26f, 0.6f, 0), 0.42f, 0.04f, Color.Hex("#212936"), angles: new Vector3(0, 0, 90));
            Box(tool, new(side * 0.32f, 0.3f, 0), new(0.05f, 0.6f, 0.5f), Steel);
        }
        ReadOnlySpan<string> colors = ["#35B4FF", "#FF4B9E", "#9B6BFF", "#35C989", "#FF7A1A"];
        // Five coils fill the drum: the outermost reach 0.225 from the middle, and the discs begin
        // at 0.24. A sixth colour would run into the right disc unless the spacing is made
        // smaller.
        for (var i = 0; i < colors.Length; i++)
            Round(tool, new(-0.19f + i * 0.095f, 0.6f, 0), 0.33f, 0.07f, Color.White, Glow(colors[i]), new Vector3(0, 0, 90));
        Round(tool, new(0, 0.6f, 0), 0.05f, 0.8f, Chrome, Metal, new Vector3(0, 0, 90));
    }

    /// <summary>A board full of chips, lamps and loose wires that makes light move. It has a face, and a name.</summary>
    private static void Babuino(SceneObject tool)
    {
        Box(tool, new(0, 0.4f, 0.1f), new(0.7f, 0.8f, 0.5f), Color.Hex("#4D5966"));
        Box(tool, new(0, 1.12f, 0.1f), new(0.66f, 0.6f, 0.08f), Color.Hex("#0E6B6F"));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Round(tool, new(side * 0.15f, 1.22f, 0.05f), 0.075f, 0.04f, Color.White, Amber, new Vector3(90, 0, 0));
            // Centred beyond the board's edge at 0.33, so these stick out at the sides like ears.
            Round(tool, new(side * 0.36f, 1.3f, 0.1f), 0.1f, 0.06f, Color.Hex("#0E6B6F"), angles: new Vector3(90, 0, 0));
            Box(tool, new(side * 0.24f, 0.98f, 0.05f), new(0.1f, 0.12f, 0.03f), Screen);
        }
        Box(tool, new(0, 1.1f, 0.04f), new(0.09f, 0.14f, 0.05f), Screen);
        Box(tool, new(0, 0.94f, 0.05f), new(0.26f, 0.05f, 0.03f), Color.White, Glow("#FF4B5C"));
        // Eight pins spread evenly from x -0.28 to 0.28 along the board's upper edge.
        for (var i = 0; i < 8; i++) Box(tool, new(-0.28f + i * 0.08f, 1.405f, 0.06f), new(0.03f, 0.04f, 0.03f), Yellow, Metal);
        for (var i = 0; i < 3; i++)
            Round(tool, new(-0.2f + i * 0.2f, 0.82f, -0.05f), 0.012f, 0.3f, Color.FromHsv(i / 3f, 0.8f, 0.9f), angles: new Vector3(70, i * 25, 0));
    }

    private static void HairDyes(SceneObject tool)
    {
        Trolley(tool);
        for (var i = 0; i < 5; i++)
        {
            // The hues run past 1, from 0.9 to 1.34, so this row relies on Color.FromHsv taking
            // more than a full turn.
            Round(tool, new(-0.24f + i * 0.12f, 0.98f, 0), 0.045f, 0.22f, Color.FromHsv(0.9f + i * 0.11f, 0.6f, 0.9f));
            Round(tool, new(-0.24f + i * 0.12f, 1.12f, 0), 0.02f, 0.07f, Screen);
        }
        Round(tool, new(0.1f, 0.56f, 0), 0.12f, 0.08f, Screen, top: 0.15f);
        Box(tool, new(-0.16f, 0.55f, 0), new(0.05f, 0.05f, 0.3f), Color.Hex("#FF4B9E"));
    }

    private static void ClothesDyes(SceneObject tool)
    {
        Trolley(tool);
        // A pile of four: each piece is 7 cm higher and 2 cm narrower than the one below it.
        for (var i = 0; i < 4; i++) Box(tool, new(0, 0.9f + i * 0.07f, 0), new(0.46f - i * 0.02f, 0.06f, 0.32f), Color.FromHsv(0.55f + i * 0.16f, 0.6f, 0.75f));
        for (var i = 0; i < 3; i++) Round(tool, new(-0.18f + i * 0.18f, 0.59f, 0), 0.07f, 0.15f, Color.FromHsv(i * 0.3f, 0.7f, 0.85f));
    }

    private static void ShoeBench(SceneObject tool)
    {
        Trolley(tool);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The soles stand exactly on the upper shelf, whose surface is at 0.84 + 0.015 =
            // 0.855. The toes point to the front, as the uppers sit further back.
            Box(tool, new(side * 0.12f, 0.88f, -0.02f), new(0.11f, 0.05f, 0.32f), Color.White);
            Box(tool, new(side * 0.12f, 0.94f, 0.03f), new(0.1f, 0.08f, 0.2f), Accent);
            Box(tool, new(side * 0.12f, 1.01f, 0.09f), new(0.09f, 0.08f, 0.08f), Accent);
        }
        for (var i = 0; i < 3; i++) Round(tool, new(-0.16f + i * 0.16f, 0.56f, 0), 0.06f, 0.09f, Color.FromHsv(0.05f + i * 0.3f, 0.7f, 0.6f));
    }

    /// <summary>
    /// The base of the three dye stands. What they carry is placed by the heights of its shelves,
    /// with surfaces at 0.515 and 0.855, so a moved shelf leaves the bottles and shoes behind.
    /// </summary>
    private static void Trolley(SceneObject tool)
    {
        foreach (var y in (ReadOnlySpan<float>)[0.16f, 0.5f, 0.84f]) Box(tool, new(0, y, 0), new(0.66f, 0.03f, 0.44f), Steel);
        foreach (var x in (ReadOnlySpan<float>)[-0.31f, 0.31f])
            foreach (var z in (ReadOnlySpan<float>)[-0.2f, 0.2f])
            {
                // The posts start at 0.09, just inside the castors, which reach from the floor to
                // 0.1.
                Box(tool, new(x, 0.48f, z), new(0.03f, 0.78f, 0.03f), Chrome, Metal);
                Round(tool, new(x, 0.05f, z), 0.05f, 0.03f, Rubber, angles: new Vector3(0, 0, 90));
            }
    }
}
