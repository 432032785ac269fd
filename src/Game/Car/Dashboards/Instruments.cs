using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Dashboards;

/// <summary>What the faces of all clusters are made of. Places count from the middle of the face, angles clockwise from the top.</summary>
public static class Instruments
{
    public const float Width = 1000, Height = 400;

    /// <summary>Metres that a face is wide.</summary>
    public const float Breadth = 0.3f;

    public static Canvas Face(SceneObject thing)
    {
        var face = new SceneObject("Face", thing);
        face.Transform.LocalScale = new Vector3(Breadth / Width);
        var canvas = face.Add<Canvas>(static canvas => (canvas.InWorld, canvas.TakesFocus) = (true, false));
        face.GetOrAdd<Rect>().Size = new Vector2(Width, Height);
        return canvas;
    }

    /// <summary>A dark screen behind everything.</summary>
    public static Image Screen(Color color, float radius = 40, Color? bottom = null, float width = Width, float height = Height, float x = 0, float y = 0) =>
        Shape(color, radius, "screen").Size(width, height).Pin(Place.Middle, x, y).With(screen => screen.Bottom = bottom);

    public static Label Number(float size, float x, float y, Color? color = null, string text = "0") =>
        Title(text, size, color, Align.Middle, "number").Pin(Place.Middle, x, y);

    public static Label Word(string text, float size, float x, float y, Color? color = null) =>
        Text(text, size, color ?? Theme.Muted, Align.Middle, "word").With(static word => word.Font = Font.Bold).Pin(Place.Middle, x, y);

    public static Label Lamp(string icon, float x, float y, Color? color = null, float size = 40) => Sign(icon, size, color).Pin(Place.Middle, x, y);

    public static GaugeBar Arc(float size, float thickness, float start, float sweep, Color color, float x = 0, float y = 0, Color? end = null,
        int steps = 0) =>
        Put<GaugeBar>(size, size, x, y, arc => (arc.Color, arc.End, arc.Steps, arc.Thickness, arc.Bend) = (color, end, steps, thickness, (start, sweep)));

    public static GaugeBar Bar(float width, float height, Color color, float x, float y, Color? end = null, int steps = 0, bool isUpright = false,
        float lean = 0) =>
        Put<GaugeBar>(width, height, x, y, bar => (bar.Color, bar.End, bar.Steps, bar.IsUpright, bar.Lean) = (color, end, steps, isUpright, lean));

    /// <summary>The marks round a dial of this size. They begin at the angle <paramref name="start"/> and go on for <paramref name="sweep"/> degrees.</summary>
    /// <param name="scale">Sets how many marks there are, and how they look.</param>
    public static GaugeTicks Ticks(float size, float start, float sweep, Color color, Action<GaugeTicks> scale, float x = 0, float y = 0) =>
        Put<GaugeTicks>(size, size, x, y, ticks =>
        {
            (ticks.Start, ticks.Sweep, ticks.Color) = (start, sweep, color);
            scale(ticks);
        });

    /// <summary>Numbers round a dial, on a circle of this size.</summary>
    public static Component Numerals(float size, float start, float sweep, Color color, float textSize, string[] texts, float x = 0, float y = 0)
    {
        var ring = Area(size, size, "numerals").Size(size, size).Pin(Place.Middle, x, y);
        for (var i = 0; i < texts.Length; i++)
        {
            var (sin, cos) = MathF.SinCos((start + sweep * i / (texts.Length - 1)) * Maths.ToRadians);
            ring.Holds(Title(texts[i], textSize, color, Align.Middle).Pin(Place.Middle, sin * size / 2, cos * size / 2));
        }
        return ring;
    }

    /// <summary>A needle. Until a gauge turns it, it points to the angle <paramref name="rest"/>.</summary>
    public static Component Needle(out Transform needle, float length, Color color, float x = 0, float y = 0, float rest = 0, float thickness = 9,
        float tail = 24, float hub = 46)
    {
        var hand = Hand(length, color, thickness, tail);
        needle = hand.Transform;
        return Axle(hand, x, y, rest, hub);
    }

    /// <summary>A needle for a <see cref="DashboardAnalog"/>, which turns it round its own upright axis: here that points out of the face.</summary>
    public static Component AnalogNeedle(DashboardAnalog dashboard, int arrow, float maxValue, float maxAngle, float length, Color color, float x, float y,
        float rest, float thickness = 9, float hub = 46)
    {
        var outwards = Maths.AxisAngle(Vector3.UnitX, -90);
        var hand = Area(2, 2, "needle").Size(2, 2).Pin(Place.Middle).Holds(Hand(length, color, thickness, 24));
        hand.Transform.Children[0].LocalRotation = Quaternion.Inverse(outwards);
        dashboard.arrowTransforms[arrow] = hand.Transform;
        var config = new DashboardArrowConfig(new TRS(Vector3.Zero, outwards)) { maxValue = maxValue, maxAngle = maxAngle };
        dashboard.arrowConfigs[arrow] = config;
        hand.Transform.LocalRotation = config.GetRotationByValue(0);
        return Axle(hand, x, y, rest, hub);
    }

    /// <summary>Puts a lit part with a shader of its own just in front of the face, and returns its material.</summary>
    public static Material Light(Canvas face, string shader, Vector2 size, Vector2 place)
    {
        var thing = new SceneObject("Light", face.Object);
        thing.Transform.LocalPosition = new Vector3(place, -6);
        var light = thing.Add<MeshRenderer>();
        (light.Mesh, light.Material, light.Shadows) = (Shapes.Quad(size.X, size.Y), new Material(shader), Shadows.Off);
        return light.Material;
    }

    private static Rect Hand(float length, Color color, float thickness, float tail) => Area(2, 2, "hand").Size(2, 2).Pin(Place.Middle).Holds(
        Shape(color, thickness / 2).Size(thickness, length + tail).Pin(Place.Middle, 0, (length - tail) / 2));

    private static Rect Axle(Rect hand, float x, float y, float rest, float hub)
    {
        var turned = Area(2, 2, "rest").Size(2, 2).Pin(Place.Middle).Holds(hand);
        turned.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitZ, -rest);
        return Area(2, 2, "axle").Size(2, 2).Pin(Place.Middle, x, y).Holds(
            turned, Shape(Color.Hex("#1B1F26"), hub / 2, "hub").Size(hub, hub).Pin(Place.Middle)
                .With(static cap => (cap.Border, cap.Edge) = (4, Color.Hex("#39414D"))));
    }

    private static T Put<T>(float width, float height, float x, float y, Action<T> prepare) where T : Graphic, new() =>
        New<T>(typeof(T).Name).Size(width, height).Pin(Place.Middle, x, y).With(prepare);
}
