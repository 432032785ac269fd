/*
 * Builds the unmoving set in which the garage car stands. Build runs one method per part of the
 * hall, each hanging pieces under the same root object, and yields its progress between them so
 * that the work can be spread over several steps. Once the parts stand it merges the root and adds
 * a reflection probe, so a new part belongs in the list before that. Plain pieces go through Box,
 * which tints a shared material; floor and bricks are pictures painted in code. Places are counted
 * from the middle of the floor, at height 0.
 */
using Orvo.Content.Cars;
using Orvo.Game.CarAppearance;
using SkiaSharp;
using static Orvo.Content.GalleryStreet;

namespace Orvo.Content;

/// <summary>
/// An old workshop that somebody loves: brick and steel from the days of steam, a comb of light over the car, evening in the windows.
/// The car stands in the middle and looks at the door, along -z; the windows are at its right.
/// </summary>
internal static class GarageHall
{
    /// <summary>
    /// The outer walls are centred on this distance and are 0.4 thick, so their inner faces lie 0.2
    /// nearer: at 8.8 here and at 9.8 for HalfLength. What stands against a wall is measured with
    /// that in mind.
    /// </summary>
    private const float HalfWidth = 9;
    private const float HalfLength = 10;
    private const float Height = 5.6f;

    /// <summary>The evening outside, and what comes in of it.</summary>
    public static readonly SkyLook Light = SkyLook.Evening with
    {
        Top = Color.Hex("#4B5668"), Horizon = Color.Hex("#B98D6C"), Ground = Color.Hex("#4A4440"), Glow = Color.Hex("#FFC78A"),
        SunColor = Color.Hex("#FFC387"), SunStrength = 3f, SunHeight = 24, SunHeading = 262, Fill = 1f, Clouds = 0.3f, HazeDistance = 0,
    };

    private static readonly Material Painted = new Material("Lit") { Name = "Painted" }.Set("_Smoothness", 0.35f);
    private static readonly Material Metal = new Material("Lit") { Name = "Metal" }.Set("_Metallic", 0.85f).Set("_Smoothness", 0.55f);
    private static readonly Material Tubes = new Material("Lamp") { Name = "Tubes" }.Set("_Color", Color.White).Set("_EmissionColor", Color.Hex("#F4F8FF")).Set("_Intensity", 2.4f);

    private static readonly Color Steel = Color.Hex("#3B424C");
    private static readonly Color Wood = Color.Hex("#8A5F3C");
    private static readonly Color Red = Color.Hex("#A8161B");
    private static readonly Color Accent = Color.Hex("#FF7A1A");

    /// <summary>Builds the hall piece by piece and tells how far it is, 0 to 1.</summary>
    public static IEnumerable<float> Build()
    {
        var hall = new SceneObject("Hall");
        Action<SceneObject>[] parts = [Floor, Walls, Roof, Comb, Bench, Cabinets, Wheels, Sign];
        // Each part is built only when the caller asks for the next value; eight parts give 0.125,
        // 0.25 and so on up to 1. Merge and probe run on the request after 1, so a caller that
        // stops there goes without them.
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i](hall);
            yield return (i + 1f) / parts.Length;
        }
        // Comes after the loop because only what already hangs under the hall can be merged. The
        // letters of the sign have no parent and stay out.
        StaticBatch.Merge(hall, cell: 100);
        var probe = new SceneObject("Probe", hall).Add<ReflectionProbe>();
        probe.Transform.LocalPosition = new Vector3(0, 1.3f, 0);
        (probe.Size, probe.Range) = (256, 40);
        // Clears the bit of the car's layer and leaves the others, so that the car is not caught
        // in the reflections around it.
        probe.Mask &= ~(1 << CarLayer);
    }

    private static void Floor(SceneObject hall)
    {
        var floor = new Material("Lit") { Name = "Floor" }.Set("_MainTex", Draw(512, 512, Concrete)).Set("_Smoothness", 0.64f).Set("_Color", Color.Hex("#74777E"));
        Put(hall, "Floor", Shapes.Plane(HalfWidth * 2, HalfLength * 2, 4), floor, Vector3.Zero, Shadows.Off);
        // The bay is marked as on a starting grid.
        var paint = new Material("Lit") { Name = "Marks" }.Set("_Smoothness", 0.5f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Mark(new Vector3(side * 1.75f, 0.004f, 0), 0.09f, 6.2f, Color.Hex("#E8E4DA"));
        Mark(new Vector3(0, 0.004f, -3.05f), 3.5f, 0.09f, Color.Hex("#E8E4DA"));
        for (var i = -3; i <= 3; i++) Mark(new Vector3(i * 0.5f, 0.005f, -3.4f), 0.25f, 0.3f, Accent);

        void Mark(Vector3 place, float width, float length, Color color) => Put(hall, "Mark", Shapes.Plane(width, length), paint, place, Shadows.Off).Tint = color;
    }

    private static void Walls(SceneObject hall)
    {
        var bricks = new Material("Lit") { Name = "Bricks" }.Set("_MainTex", Draw(256, 256, Brick)).Set("_Smoothness", 0.15f);
        Wall(new Vector3(0, Height / 2, HalfLength), new Vector3(HalfWidth * 2, Height, 0.4f));
        Wall(new Vector3(0, Height / 2, -HalfLength), new Vector3(HalfWidth * 2, Height, 0.4f));
        Wall(new Vector3(HalfWidth, Height / 2, 0), new Vector3(0.4f, Height, HalfLength * 2));

        // The left wall is mostly window: four arches of glass between piers.
        const float Sill = 1.1f;
        const float Top = 4.5f;
        Wall(new Vector3(-HalfWidth, Sill / 2, 0), new Vector3(0.4f, Sill, HalfLength * 2));
        Wall(new Vector3(-HalfWidth, (Top + Height) / 2, 0), new Vector3(0.4f, Height - Top, HalfLength * 2));
        // Five piers 0.9 wide at z -9.4, -4.7, 0, 4.7 and 9.4 leave four openings of 4.7 - 0.9 =
        // 3.8. The 4.7 also places the windows below and the girders in Roof, so change them
        // together.
        for (var i = 0; i <= 4; i++) Wall(new Vector3(-HalfWidth, (Sill + Top) / 2, (i - 2) * 4.7f), new Vector3(0.4f, Top - Sill, 0.9f));
        for (var i = 0; i < 4; i++)
        {
            var middle = (i - 1.5f) * 4.7f;
            Box(hall, new Vector3(-HalfWidth, Sill + 0.03f, middle), new Vector3(0.6f, 0.08f, 3.8f), Steel);
            // Too thin for clean shadows.
            for (var bar = 0; bar <= 4; bar++) Box(hall, new Vector3(-HalfWidth, (Sill + Top) / 2, middle + (bar - 2) * 0.95f), new Vector3(0.07f, Top - Sill, 0.05f), Steel, shadows: Shadows.Off);
            for (var bar = 1; bar <= 4; bar++) Box(hall, new Vector3(-HalfWidth, Sill + bar * (Top - Sill) / 4, middle), new Vector3(0.07f, 0.05f, 3.8f), Steel, shadows: Shadows.Off);
        }
        // Skirting along all four walls. Its middle is 0.22 from the wall's middle and it is 0.06
        // thick, so it reaches 1 cm into the wall and stands 5 cm out of it.
        foreach (var (place, size) in (ReadOnlySpan<(Vector3, Vector3)>)
        [
            (new(0, 0.1f, HalfLength - 0.22f), new(HalfWidth * 2, 0.2f, 0.06f)), (new(0, 0.1f, -HalfLength + 0.22f), new(HalfWidth * 2, 0.2f, 0.06f)),
            (new(HalfWidth - 0.22f, 0.1f, 0), new(0.06f, 0.2f, HalfLength * 2)), (new(-HalfWidth + 0.22f, 0.1f, 0), new(0.06f, 0.2f, HalfLength * 2)),
        ]) Box(hall, place, size, Color.Hex("#22262C"));

        // The door, before the car.
        Box(hall, new Vector3(0, 1.95f, -HalfLength + 0.24f), new Vector3(5.2f, 3.9f, 0.1f), Steel);
        for (var i = 0; i < 13; i++) Box(hall, new Vector3(0, 0.18f + i * 0.28f, -HalfLength + 0.3f), new Vector3(4.8f, 0.25f, 0.06f), Color.Hex("#5C6672"));
        Box(hall, new Vector3(0, 0.12f, -HalfLength + 0.35f), new Vector3(4.8f, 0.12f, 0.08f), Accent);

        // Takes the texture coordinates from the place in the hall and not from the box, so that
        // the courses run on from one piece of wall to the next. This holds only while walls are
        // not turned.
        void Wall(Vector3 place, Vector3 size)
        {
            var mesh = Shapes.Box(size);
            // Every brick has the same size, however large the wall.
            for (var i = 0; i < mesh.Uv.Length; i++)
            {
                var (point, normal) = (mesh.Positions[i] + place, mesh.Normals[i]);
                // One picture covers 1.6, so its 16 rows become courses of 0.1 and its 5 bricks
                // are 0.32 long. Faces that look up or down take x and z; the others take the
                // direction along the wall and the height, negated because v grows downwards.
                mesh.Uv[i] = MathF.Abs(normal.Y) > 0.5f ? new Vector2(point.X, point.Z) / 1.6f : new Vector2(MathF.Abs(normal.X) > 0.5f ? point.Z : point.X, -point.Y) / 1.6f;
            }
            Put(hall, "Wall", mesh, bricks, place);
        }
    }

    private static void Roof(SceneObject hall)
    {
        Box(hall, new Vector3(0, Height + 0.1f, 0), new Vector3(HalfWidth * 2 + 0.4f, 0.2f, HalfLength * 2 + 0.4f), Color.Hex("#2A2D33"));
        for (var i = 0; i < 5; i++)
        {
            var z = (i - 2) * 4.7f;
            Box(hall, new Vector3(0, Height - 0.08f, z), new Vector3(HalfWidth * 2, 0.06f, 0.24f), Steel);
            Box(hall, new Vector3(0, Height - 0.28f, z), new Vector3(HalfWidth * 2, 0.36f, 0.05f), Steel);
            Box(hall, new Vector3(0, Height - 0.47f, z), new Vector3(HalfWidth * 2, 0.05f, 0.24f), Steel);
        }
        // The turn of 90 degrees lays the cylinder along z. Its top is 0.85 - 0.24 = 0.61 below
        // the roof, clear of the girders, which end at 0.495.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Put(hall, "Duct", Shapes.Cylinder(0.24f, 0.24f, HalfLength * 2, 16), Metal, new Vector3(side * 6.6f, Height - 0.85f, 0)).Transform.LocalAngles = new Vector3(90, 0, 0);
    }

    /// <summary>Tubes in the shape of a honeycomb, which every bonnet below mirrors.</summary>
    private static void Comb(SceneObject hall)
    {
        const float Side = 0.92f;
        const float Hang = 3.75f;
        var tube = Shapes.Box(new Vector3(Side - 0.1f, 0.035f, 0.05f));
        // Edges already hung, keyed by their middle in steps of 0.05. Two cells reach a shared
        // middle by different sums, and rounding gives both the same key; separate edges are about
        // 0.8 apart and cannot collide.
        var placed = new HashSet<(int, int)>();
        for (var column = -2; column <= 2; column++)
            for (var row = -2; row <= 2; row++)
            {
                // Columns are 1.5 sides apart and rows √3 sides, with odd columns shifted by half
                // a row. The & 1 gives 1 for column -1 too, where % 2 would give -1 and shift it
                // the other way.
                var middle = new Vector2(column * Side * 1.5f, (row + (column & 1) * 0.5f) * Side * MathF.Sqrt(3));
                // Drops row 2 of the shifted columns, at 3.98, while their row -2, at -2.39,
                // stays. Odd columns so keep four cells and even ones five, and the comb is even
                // about the middle of the hall.
                if (MathF.Abs(middle.Y) > 3.6f) continue;
                for (var edge = 0; edge < 6; edge++)
                {
                    var (sin, cos) = MathF.SinCos((edge * 60 + 30) * Maths.ToRadians);
                    // The middle of an edge lies √3/2 sides from the cell's middle, at 30, 90, 150
                    // degrees and so on. The tube is centred there and turned along the edge: edge
                    // 1, at 90 degrees, gets 60 - 60 = 0 and lies along x.
                    var at = middle + new Vector2(cos, sin) * Side * MathF.Sqrt(3) / 2;
                    // Neighbours share their edges.
                    if (!placed.Add(((int)MathF.Round(at.X * 20), (int)MathF.Round(at.Y * 20)))) continue;
                    Put(hall, "Tube", tube, Tubes, new Vector3(at.X, Hang, at.Y), Shadows.Off).Transform.LocalAngles = new Vector3(0, 60 - edge * 60, 0);
                }
            }
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-2, -3), (2, -3), (-2, 3), (2, 3)])
            Box(hall, new Vector3(x, (Hang + Height) / 2, z), new Vector3(0.015f, Height - Hang, 0.015f), Steel);
        var lamp = new SceneObject("Comb light", hall).Add<Light>();
        (lamp.Kind, lamp.Color, lamp.Range, lamp.Angle, lamp.Strength) = (LightKind.Spot, Color.Hex("#F0F5FF"), 8, 140, 30);
        lamp.Transform.LocalPosition = new Vector3(0, Hang - 0.1f, 0);
        // The light looks straight down, so Z has to serve as the up vector; Y would be parallel
        // to the view and leave the turn undefined.
        lamp.Transform.Rotation = Maths.LookRotation(-Vector3.UnitY, Vector3.UnitZ);
    }

    /// <summary>Along the wall behind the car: a workbench under a board of tools.</summary>
    private static void Bench(SceneObject hall)
    {
        const float Wall = HalfLength - 0.25f;
        Box(hall, new Vector3(-4.6f, 0.92f, Wall - 0.4f), new Vector3(4.4f, 0.08f, 0.8f), Wood);
        foreach (var x in (ReadOnlySpan<float>)[-6.6f, -4.6f, -2.6f]) Box(hall, new Vector3(x, 0.45f, Wall - 0.4f), new Vector3(0.08f, 0.9f, 0.7f), Steel);
        Box(hall, new Vector3(-4.6f, 0.3f, Wall - 0.4f), new Vector3(4, 0.04f, 0.65f), Steel);
        Box(hall, new Vector3(-4.6f, 1.95f, Wall - 0.02f), new Vector3(4.2f, 1.5f, 0.05f), Color.Hex("#2E3640"));
        // Spanners in a row, from the smallest to the largest.
        for (var i = 0; i < 11; i++)
        {
            var length = 0.18f + i * 0.032f;
            var x = -6.35f + i * 0.2f;
            Box(hall, new Vector3(x, 2.5f - length / 2, Wall - 0.07f), new Vector3(0.028f, length, 0.015f), Color.Hex("#B9C0C8"), Metal);
            foreach (var end in (ReadOnlySpan<float>)[2.5f, 2.5f - length])
                Put(hall, "Spanner", Shapes.Cylinder(0.035f + i * 0.001f, 0.035f + i * 0.001f, 0.016f, 12), Metal, new Vector3(x, end, Wall - 0.07f)).Transform.LocalAngles = new Vector3(90, 0, 0);
        }
        foreach (var (x, y, width, height, color) in (ReadOnlySpan<(float, float, float, float, Color)>)
        [
            (-3.85f, 2.3f, 0.04f, 0.5f, Wood), (-3.85f, 2.52f, 0.22f, 0.09f, Steel), (-3.45f, 2.28f, 0.035f, 0.42f, Red), (-3.2f, 2.28f, 0.035f, 0.42f, Red), (-2.95f, 2.32f, 0.035f, 0.36f, Accent),
            (-6, 1.6f, 0.5f, 0.05f, Steel), (-5.2f, 1.6f, 0.5f, 0.05f, Steel),
        ]) Box(hall, new Vector3(x, y, Wall - 0.08f), new Vector3(width, height, 0.05f), color);
        // What lies about: a vice, boxes, cans.
        Box(hall, new Vector3(-3, 1.05f, Wall - 0.62f), new Vector3(0.18f, 0.2f, 0.3f), Color.Hex("#2B5C8A"));
        Box(hall, new Vector3(-3, 1.16f, Wall - 0.78f), new Vector3(0.22f, 0.06f, 0.06f), Color.Hex("#B9C0C8"), Metal);
        Box(hall, new Vector3(-6.2f, 1.06f, Wall - 0.35f), new Vector3(0.5f, 0.2f, 0.3f), Red);
        foreach (var (x, color) in (ReadOnlySpan<(float, Color)>)[(-5.5f, Accent), (-5.3f, Color.Hex("#E9B724")), (-5.08f, Color.Hex("#35789E"))])
            Put(hall, "Can", Shapes.Cylinder(0.08f, 0.08f, 0.24f, 16), Painted, new Vector3(x, 1.08f, Wall - 0.3f)).Tint = color;
        // The places -6.1, -5.15, -4.2 and -3.25 keep the boxes clear of the bench's legs, if only
        // just: the third box starts at -4.55 and the middle leg ends at -4.56.
        for (var i = 0; i < 4; i++) Box(hall, new Vector3(-6.1f + i * 0.95f, 0.5f, Wall - 0.4f), new Vector3(0.7f, 0.32f + i % 2 * 0.08f, 0.5f), i % 2 == 0 ? Color.Hex("#4D5966") : Color.Hex("#9A7A55"));
    }

    private static void Cabinets(SceneObject hall)
    {
        const float Wall = HalfLength - 0.55f;
        for (var cabinet = 0; cabinet < 3; cabinet++)
        {
            var x = 3.2f + cabinet * 1.25f;
            var high = cabinet == 2 ? 1.9f : 1.05f;
            Box(hall, new Vector3(x, high / 2 + 0.1f, Wall), new Vector3(1.2f, high, 0.6f), Red);
            Box(hall, new Vector3(x, 0.05f, Wall), new Vector3(1.1f, 0.1f, 0.5f), Color.Hex("#1A1C20"));
            var drawers = cabinet == 2 ? 2 : 6;
            for (var i = 0; i < drawers; i++)
            {
                // The fronts share the height less 0.08: 0.97 / 6 = 0.16 each on a low cabinet,
                // 1.82 / 2 = 0.91 on the tall one. Each is 3 cm shorter than its step, which
                // leaves the joints.
                var step = (high - 0.08f) / drawers;
                var y = 0.16f + step * (i + 0.5f);
                Box(hall, new Vector3(x, y, Wall - 0.305f), new Vector3(1.1f, step - 0.03f, 0.02f), Color.Hex("#C01D22"));
                Box(hall, new Vector3(x, y + step * 0.32f, Wall - 0.33f), new Vector3(0.9f, 0.022f, 0.03f), Color.Hex("#C8CED6"), Metal);
            }
        }
        Box(hall, new Vector3(3.82f, 1.18f, Wall), new Vector3(2.5f, 0.05f, 0.64f), Color.Hex("#22262C"));
        // A picture of the road that all this is for.
        Box(hall, new Vector3(3.8f, 2.55f, HalfLength - 0.23f), new Vector3(2.5f, 1.45f, 0.05f), Color.Hex("#15171B"));
        // Without the sprite the dark board stays empty and the hall is still built.
        if (Assets.Load<Sprite>("UpdateLog/page0") is { } road)
        {
            var picture = Put(hall, "Picture", Shapes.Quad(2.38f, 1.34f), new Material("Lit") { Name = "Picture" }.Set("_MainTex", road.Texture), new Vector3(3.8f, 2.55f, HalfLength - 0.26f), Shadows.Off);
            picture.Transform.LocalAngles = new Vector3(0, 0, 0);
        }
    }

    /// <summary>Real wheels on the right wall and stacked in the corner.</summary>
    private static void Wheels(SceneObject hall)
    {
        // Rims are asked for by number from 1 to this count, so their names must run on without
        // gaps, and the list must not be empty, since % rims would throw.
        var rims = WheelAssets.Rims["Common"].Length;
        for (var i = 0; i < 10; i++)
        {
            var (x, y, z) = (HalfWidth - 0.36f, 1.36f + i % 2 * 0.95f, -4 + i / 2 * 0.95f);
            // The * and % come before the +, so the number is i * 3 % rims, plus 1. With 10 rims,
            // i = 4 gives 12 % 10 + 1 = 3, which is Rim_03.
            Wheel(new Vector3(x, y, z), Quaternion.Identity, $"rims/Common/Rim_{1 + i * 3 % rims:00}", i % 3 == 0 ? Accent : i % 3 == 1 ? Color.Hex("#C8D3E0") : Color.Hex("#24282E"), tyre: false);
        }
        foreach (var y in (ReadOnlySpan<float>)[1.02f, 1.97f]) Box(hall, new Vector3(HalfWidth - 0.3f, y, -2.1f), new Vector3(0.3f, 0.04f, 5), Steel);
        // Two stacks of four: i % 4 is the layer, each 0.235 above the last, and i / 4 the stack.
        // The 90 lays a wheel flat, and i * 37 turns each one further so that the spokes do not
        // line up.
        for (var i = 0; i < 8; i++)
            Wheel(new Vector3(6.9f + i / 4 * 0.05f, 0.13f + i % 4 * 0.235f, 3.2f + i / 4 * 0.8f), Maths.FromAngles(0, i * 37, 90), $"rims/Common/Rim_{1 + i % rims:00}", Color.Hex("#8D97A3"), tyre: true);

        // Bare rims are shown at 1.25 of their size, wheels with tyres at their own. A template
        // that yields null is passed over and leaves that piece out without stopping the build.
        void Wheel(Vector3 place, Quaternion turn, string rim, Color color, bool tyre)
        {
            var wheel = new SceneObject("Wheel", hall);
            (wheel.Transform.LocalPosition, wheel.Transform.LocalRotation, wheel.Transform.LocalScale) = (place, turn, new Vector3(tyre ? 1 : 1.25f));
            var paint = new Material("Lit") { Name = "Rim" + color.ToHex() }.Set("_Color", color).Set("_Metallic", 0.7f).Set("_Smoothness", 0.7f);
            if (Template.Create(rim, wheel)?.Get<RimSettings>() is { } settings)
                foreach (var part in settings.Renderers) part.Material = paint;
            if (tyre && Template.Create("tires/Common/Tire_00", wheel)?.Get<TireSettings>() is { } rubber)
                foreach (var part in rubber.Renderers) part.Material = WheelAssets.TyreMaterial;
        }
    }

    private static void Sign(SceneObject hall)
    {
        Box(hall, new Vector3(0, 4.05f, HalfLength - 0.24f), new Vector3(4.6f, 1.15f, 0.06f), Color.Hex("#1B1E24"));
        // Has no parent, so its position is one in the world and the merge of the hall passes it
        // by.
        var letters = new SceneObject("Sign").Add<Text3D>();
        (letters.Text, letters.Size, letters.Font, letters.Color) = ("ORVO", 0.62f, "OpenSans-ExtraBoldItalic", Accent);
        letters.Transform.Position = new Vector3(0, 4.05f, HalfLength - 0.3f);
        var glow = new Material("Lamp") { Name = "Neon" }.Set("_Color", Accent).Set("_EmissionColor", Accent).Set("_Intensity", 0.5f);
        foreach (var y in (ReadOnlySpan<float>)[3.56f, 4.54f]) Put(hall, "Neon", Shapes.Box(new Vector3(4.4f, 0.03f, 0.03f)), glow, new Vector3(0, y, HalfLength - 0.3f), Shadows.Off);
    }

    /// <summary>
    /// The colour goes to the object's tint and not into the material, so that boxes of many
    /// colours can share Painted.
    /// </summary>
    private static void Box(SceneObject hall, Vector3 place, Vector3 size, Color color, Material? material = null, Shadows shadows = Shadows.On) =>
        Put(hall, "Box", Shapes.Box(size), material ?? Painted, place, shadows).Tint = color;

    private static void Concrete(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#C2C2C0"));
        // The fixed seed gives the same floor each time; adding or moving a call to random changes
        // the stains that come after it.
        var random = new Random(5);
        using var stain = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 90; i++)
        {
            var (x, y, size) = (random.Next(512), random.Next(512), random.Next(20, 110));
            var tone = random.Next(2) == 0 ? SKColors.Black : SKColors.White;
            // Stains run over the edge and come in again on the other side.
            foreach (var (dx, dy) in new[] { (0, 0), (512, 0), (-512, 0), (0, 512), (0, -512) })
            {
                stain.Shader = SKShader.CreateRadialGradient(new(x + dx, y + dy), size, [tone.WithAlpha(15), tone.WithAlpha(0)], SKShaderTileMode.Clamp);
                canvas.DrawCircle(x + dx, y + dy, size, stain);
            }
        }
        using var gap = new SKPaint { Color = SKColor.Parse("#8B8B8A") };
        // Joints are drawn on the top and left edges only: where the picture repeats, they also
        // close the bottom and right of its neighbour.
        canvas.DrawRect(0, 0, 512, 3, gap);
        canvas.DrawRect(0, 0, 3, 512, gap);
    }

    private static void Brick(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#8B8178"));
        var random = new Random(11);
        using var brick = new SKPaint { IsAntialias = true };
        // 16 rows of 16 px and 5 bricks of 51.2 px fill the 256 px both ways. Odd rows shift by
        // half a brick, so they need column -1, which starts at -25.6, to fill the left edge.
        for (var row = 0; row < 16; row++)
            for (var column = -1; column < 5; column++)
            {
                var tone = random.NextSingle();
                brick.Color = Drawing.Paint(Color.Lerp(Color.Hex("#7A4636"), Color.Hex("#A8674E"), tone));
                var left = column * 51.2f + row % 2 * 25.6f;
                canvas.DrawRoundRect(left + 1.2f, row * 16 + 1.2f, 48.8f, 13.6f, 1, 1, brick);
            }
    }
}
