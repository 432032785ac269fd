/*
 * Furnishes the garage hall with scenery made of boxes, turned shapes, wheel templates and
 * pictures drawn with Skia. Each section method takes the hall object and puts its things under it
 * at fixed places, mostly measured back from a wall through HalfLength or HalfWidth. Box and Round
 * take the middle of a shape, so a thing stands on the floor when its y is half its height. Shared
 * makers for wheels, tyres, posters and neon do the repeated work, and the tools of the garage use
 * the wheel and tyre makers too.
 */
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>What stands and hangs in the hall, wall by wall.</summary>
internal static partial class GarageHall
{
    private static readonly Color Wood = Color.Hex("#8A5F3C");
    /// <summary>
    /// Only a tint: the shine is a separate material argument, so the vice's jaw also passes Metal,
    /// while the radio's aerial goes without.
    /// </summary>
    private static readonly Color Chrome = Color.Hex("#B9C0C8");
    private static readonly Color Rubber = Color.Hex("#191A1C");

    /// <summary>Along the wall behind the car: a workbench under a board of tools, and the radio that never stops.</summary>
    private static void Bench(SceneObject hall)
    {
        // Depths here are subtracted from Wall, so a larger number comes further into the room.
        // The tool board's front lies at Wall - 0.045, and what hangs on it has to start beyond
        // that to be seen.
        const float Wall = HalfLength - 0.25f;
        // The top surface ends at 0.92 + 0.04 = 0.96 m. The cans and the mug take their heights
        // from it, so moving the bench means moving them as well.
        Box(hall, new Vector3(-4.6f, 0.92f, Wall - 0.4f), new Vector3(4.4f, 0.08f, 0.8f), Wood);
        foreach (var x in (ReadOnlySpan<float>)[-6.6f, -4.6f, -2.6f]) Box(hall, new Vector3(x, 0.45f, Wall - 0.4f), new Vector3(0.08f, 0.9f, 0.7f), Steel);
        Box(hall, new Vector3(-4.6f, 0.3f, Wall - 0.4f), new Vector3(4, 0.04f, 0.65f), Steel);
        Box(hall, new Vector3(-4.6f, 1.95f, Wall - 0.02f), new Vector3(4.2f, 1.5f, 0.05f), Color.Hex("#7D8A94"));
        // A lamp along the board's upper edge.
        Box(hall, new Vector3(-4.6f, 2.78f, Wall - 0.16f), new Vector3(3.2f, 0.05f, 0.14f), Steel);
        Box(hall, new Vector3(-4.6f, 2.745f, Wall - 0.16f), new Vector3(3, 0.03f, 0.05f), Color.White, Tubes);
        // Spanners in a row, from the smallest to the largest.
        for (var i = 0; i < 11; i++)
        {
            // Lengths run from 0.18 m to 0.5 m in 11 steps. The middle of a spanner sits half its
            // length below 2.5, so they hang from one line and only their lower ends step down.
            var length = 0.18f + i * 0.032f;
            var x = -6.35f + i * 0.2f;
            Box(hall, new Vector3(x, 2.5f - length / 2, Wall - 0.07f), new Vector3(0.032f, length, 0.015f), Color.Hex("#E3E7EA"));
            foreach (var end in (ReadOnlySpan<float>)[2.5f, 2.5f - length])
                Round(hall, new Vector3(x, end, Wall - 0.07f), 0.037f + i * 0.001f, 0.018f, Color.Hex("#E3E7EA"), angles: new Vector3(90, 0, 0));
        }
        // The tuples are x, y, width, height and colour. One loop gives them a common depth, and a
        // tool such as the hammer is two entries, a handle and a head.
        foreach (var (x, y, width, height, color) in (ReadOnlySpan<(float, float, float, float, Color)>)
        [
            (-3.85f, 2.3f, 0.04f, 0.5f, Wood), (-3.85f, 2.52f, 0.22f, 0.09f, Steel), (-3.45f, 2.28f, 0.035f, 0.42f, Red), (-3.2f, 2.28f, 0.035f, 0.42f, Red),
            (-2.95f, 2.32f, 0.035f, 0.36f, Accent),
            (-6, 1.6f, 0.5f, 0.05f, Steel), (-5.2f, 1.6f, 0.5f, 0.05f, Steel), (-4.45f, 1.62f, 0.42f, 0.1f, Color.Hex("#E9B724")),
        ]) Box(hall, new Vector3(x, y, Wall - 0.08f), new Vector3(width, height, 0.05f), color);
        // What lies about: a vice, a box, cans, a mug.
        Box(hall, new Vector3(-3, 1.05f, Wall - 0.62f), new Vector3(0.18f, 0.2f, 0.3f), Color.Hex("#2B5C8A"));
        Box(hall, new Vector3(-3, 1.16f, Wall - 0.78f), new Vector3(0.22f, 0.06f, 0.06f), Chrome, Metal);
        Box(hall, new Vector3(-6.2f, 1.06f, Wall - 0.35f), new Vector3(0.5f, 0.2f, 0.3f), Red);
        // At 0.24 m high and centred at 1.08, a can has its foot at 0.96, right on the bench top.
        foreach (var (x, color) in (ReadOnlySpan<(float, Color)>)[(-5.5f, Accent), (-5.3f, Color.Hex("#E9B724")), (-5.08f, Color.Hex("#35789E"))])
            Round(hall, new Vector3(x, 1.08f, Wall - 0.3f), 0.08f, 0.24f, color);
        Round(hall, new Vector3(-4.95f, 1.01f, Wall - 0.65f), 0.045f, 0.1f, Color.White);
        // The middle stays at 0.5 while the height alternates between 0.32 and 0.4, so a taller
        // box grows both up and down. The remainder is taken before the multiplication, which
        // gives 0 or 0.08.
        for (var i = 0; i < 4; i++)
            Box(hall, new Vector3(-6.1f + i * 0.95f, 0.5f, Wall - 0.4f), new Vector3(0.7f, 0.32f + i % 2 * 0.08f, 0.5f),
                Color.Hex(i % 2 == 0 ? "#4D5966" : "#9A7A55"));
        // The radio: two speakers, a lit dial, an aerial.
        var radio = new Vector3(-4.2f, 1.12f, Wall - 0.45f);
        // The speakers, dial and aerial are offsets from this one point, so the radio moves as a
        // whole. Its front is at z -0.1, and the parts on it are centred at -0.105 to stand out a
        // little.
        Box(hall, radio, new Vector3(0.62f, 0.3f, 0.2f), Color.Hex("#D8CDB4"));
        // A turned shape has its axis upright; 90 degrees about x lays the axis along z, so the
        // flat face looks into the room.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Round(hall, radio + new Vector3(side * 0.2f, -0.03f, -0.105f), 0.09f, 0.02f, Color.Hex("#2A2622"), angles: new Vector3(90, 0, 0));
        Box(hall, radio + new Vector3(0, 0.1f, -0.105f), new Vector3(0.5f, 0.045f, 0.01f), Color.White, Amber);
        Box(hall, radio + new Vector3(0.27f, 0.38f, 0.05f), new Vector3(0.008f, 0.5f, 0.008f), Chrome);
        // Tyres in the corner, drums and a jack that somebody will need again soon.
        for (var i = 0; i < 3; i++)
            for (var row = 0; row <= 3 - i; row++) Tyre(hall, new Vector3(-7.75f + i * 0.08f, 0.12f + row * 0.235f, 8.6f - i * 0.78f));
        foreach (var (x, color) in (ReadOnlySpan<(float, string)>)[(-1.55f, "#2B5C8A"), (-0.85f, "#C9540A")])
        {
            // The drum has a radius of 0.3 and its hoops 0.315, so they stand out by 1.5 cm
            // instead of vanishing inside it.
            Round(hall, new Vector3(x, 0.45f, Wall - 0.45f), 0.3f, 0.9f, Color.Hex(color));
            foreach (var y in (ReadOnlySpan<float>)[0.02f, 0.3f, 0.6f, 0.89f])
                Round(hall, new Vector3(x, y, Wall - 0.45f), 0.315f, 0.03f, Color.Hex(color) * 0.8f);
        }
        Box(hall, new Vector3(-7.7f, 0.09f, 3.1f), new Vector3(0.3f, 0.12f, 0.72f), Red);
        Round(hall, new Vector3(-7.7f, 0.2f, 3.35f), 0.07f, 0.1f, Steel);
        Box(hall, new Vector3(-7.7f, 0.17f, 2.45f), new Vector3(0.04f, 0.04f, 0.7f), Steel);
    }

    /// <summary>
    /// Two low cabinets with six drawers and a tall one with two doors come from the same loop;
    /// only the height and the number of fronts differ.
    /// </summary>
    private static void Cabinets(SceneObject hall)
    {
        // Unlike in Bench, this is the middle line of the cabinets: with a depth of 0.6 their
        // backs end at HalfLength - 0.25.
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
                // The fronts share the height evenly, less a margin of 0.08. A low cabinet gets
                // (1.05 - 0.08) / 6, about 0.16 m a drawer, and the tall one 0.91 m a door; 3 cm
                // of each step stays open as a gap.
                var step = (high - 0.08f) / drawers;
                var y = 0.16f + step * (i + 0.5f);
                Box(hall, new Vector3(x, y, Wall - 0.305f), new Vector3(1.1f, step - 0.03f, 0.02f), Color.Hex("#C01D22"));
                // The handle's height is a share of the step, so it sits near the upper edge of a
                // narrow drawer and of a tall door alike.
                Box(hall, new Vector3(x, y + step * 0.32f, Wall - 0.33f), new Vector3(0.9f, 0.022f, 0.03f), Color.Hex("#C8CED6"), Metal);
            }
        }
        // Reaches from x 2.57 to 5.07, over the two low cabinets, and ends before the tall one
        // begins at 5.1.
        Box(hall, new Vector3(3.82f, 1.18f, Wall), new Vector3(2.5f, 0.05f, 0.64f), Color.Hex("#22262C"));
        // Posters of races that were driven, and a clock that is right.
        Hang(hall, "Poster", Drawing.Draw(384, 544, canvas => Poster(canvas, "RED MESA", "300 km  night run", "#F2B632", "#B4432B")),
            new Vector3(-1.02f, 2.35f, HalfLength - 0.22f), 1.15f, 1.63f, 0);
        // The picture's 384 by 544 pixels and the 1.15 by 1.63 m on the wall have nearly the same
        // proportion; change one without the other and the letters stretch.
        Hang(hall, "Poster", Drawing.Draw(384, 544, canvas => Poster(canvas, "HARBOUR", "drift cup", "#35B4FF", "#17324D")),
            new Vector3(0.26f, 2.35f, HalfLength - 0.22f), 1.15f, 1.63f, 0);
        // The clock hangs under Unmerged(hall), not under the hall as the boxes do, and its place
        // is set as a world position.
        new SceneObject("Clock", Unmerged(hall)).Add<WallClock>().Transform.Position = new Vector3(3.3f, 3.35f, HalfLength - 0.22f);
    }

    /// <summary>Real wheels on the wall opposite the windows.</summary>
    private static void Wheels(SceneObject hall)
    {
        // The count must be above zero, because the rim number below is a remainder by it.
        var rims = WheelAssets.Rims["Common"].Length;
        for (var i = 0; i < 10; i++)
        {
            // Odd wheels go to the upper row, and the whole-number division i / 2 moves on one
            // column after every pair: wheels 4 and 5 share z -1.4, at heights 1.66 and 2.61.
            var (x, y, z) = (HalfWidth - 0.36f, 1.66f + i % 2 * 0.95f, -3.3f + i / 2 * 0.95f);
            var color = i % 3 == 0 ? Accent : Color.Hex(i % 3 == 1 ? "#C8D3E0" : "#5A626C");
            // Steps through the rims by three and wraps round, so the number stays within 1 to
            // rims. With 10 rims it would give 01, 04, 07, 10, 03 and so on; the files must be
            // numbered from 01 without gaps.
            Wheel(hall, new Vector3(x, y, z), Quaternion.Identity, $"rims/Common/Rim_{1 + i * 3 % rims:00}", color, 1.25f);
        }
        // The rails lie 0.34 m below the middles of the two rows, and are centred on the third
        // column.
        foreach (var y in (ReadOnlySpan<float>)[1.32f, 2.27f]) Box(hall, new Vector3(HalfWidth - 0.3f, y, -1.4f), new Vector3(0.3f, 0.04f, 5), Steel);
    }

    /// <summary>
    /// Returns the wheel so that a caller can still change it; the balancing stand squeezes its
    /// width that way.
    /// </summary>
    private static SceneObject Wheel(SceneObject hall, Vector3 place, Quaternion turn, string rim, Color color, float scale)
    {
        var wheel = new SceneObject("Wheel", hall);
        (wheel.Transform.LocalPosition, wheel.Transform.LocalRotation, wheel.Transform.LocalScale) = (place, turn, new Vector3(scale));
        // If the template or its RimSettings is missing, the loop runs over an empty list and the
        // wheel object stays, without a rim to tint.
        foreach (var part in Template.Create(rim, wheel)?.Get<RimSettings>()?.Renderers ?? [])
            (part.Material, part.Tint, part.Shadows) = (Metal, color, Shadows.Off);
        // No brake hangs in a wheel that is on no car.
        foreach (var caliper in wheel.GetInChildren<BrakeCaliper>()) caliper.Object.Destroy();
        return wheel;
    }

    /// <summary>A tyre that lies on its side.</summary>
    private static MeshRenderer Tyre(SceneObject hall, Vector3 place, float scale = 1, float bore = 0.21f, int sides = 20)
    {
        (Vector2, Vector2)[] outline =
        [
            (new(bore, 0.08f), new(-0.7f, 0.7f)), (new(bore + 0.03f, 0.115f), new(0, 1)), (new(0.3f, 0.115f), new(0.3f, 0.95f)),
            (new(0.335f, 0.08f), new(0.95f, 0.3f)),
            (new(0.335f, -0.08f), new(0.95f, -0.3f)), (new(0.3f, -0.115f), new(0.3f, -0.95f)), (new(bore + 0.03f, -0.115f), new(0, -1)),
            (new(bore, -0.08f), new(-0.7f, -0.7f)), (new(bore, 0.08f), new(-1, 0)),
        ];
        // The outline is a cross-section of radius and height with a normal for each point, and
        // its last point repeats the first place to close the ring. At scale 1 the tyre is 0.23 m
        // thick, which is why stacks rise by 0.235 a tyre.
        var tyre = Put(hall, "Tyre", Shapes.Turn("Tyre", sides, outline.Length, ring => outline[ring]), Painted, place, Shadows.Off);
        (tyre.Tint, tyre.Transform.LocalScale) = (Rubber, new Vector3(scale));
        return tyre;
    }

    /// <summary>Where one waits for paint to dry: a sofa below the wheels, a rug, and a machine with cold drinks.</summary>
    private static void Lounge(SceneObject hall)
    {
        var leather = Color.Hex("#7A4527");
        // A point on the floor, from which the sofa's parts are offset. Positive x leads to the
        // wall, so the back has the positive offset and the seats a negative one.
        var sofa = new Vector3(8.05f, 0, -1.4f);
        Box(hall, sofa + new Vector3(0, 0.28f, 0), new Vector3(0.95f, 0.3f, 2.3f), leather * 0.8f);
        Box(hall, sofa + new Vector3(0.36f, 0.62f, 0), new Vector3(0.26f, 0.62f, 2.3f), leather);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Box(hall, sofa + new Vector3(0, 0.42f, side * 1.2f), new Vector3(0.95f, 0.5f, 0.24f), leather);
            Box(hall, sofa + new Vector3(-0.08f, 0.48f, side * 0.53f), new Vector3(0.74f, 0.16f, 1.02f), leather * 1.15f);
        }
        // The three layers of the rug are equally thick but lie 4 mm higher one after the other,
        // with tops at 0.011, 0.015 and 0.019. Tops at one height would flicker through each
        // other.
        Box(hall, new Vector3(6.75f, 0.005f, -1.4f), new Vector3(1.5f, 0.012f, 2.8f), Color.Hex("#8E2A24"));
        Box(hall, new Vector3(6.75f, 0.009f, -1.4f), new Vector3(1.3f, 0.012f, 2.6f), Color.Hex("#C9B68A"));
        Box(hall, new Vector3(6.75f, 0.013f, -1.4f), new Vector3(1.14f, 0.012f, 2.44f), Color.Hex("#5E2430"));
        // The table is a wheel under glass.
        Tyre(hall, new Vector3(6.75f, 0.13f, -1.4f), 1.15f);
        Round(hall, new Vector3(6.75f, 0.3f, -1.4f), 0.46f, 0.02f, Color.Hex("#5A6A70"), Metal);

        // The middle of the machine, not its foot: half of 1.9 m is 0.95. Its front looks along
        // -x, so what is seen on it has a negative x offset.
        var machine = new Vector3(8.3f, 0.95f, 6.6f);
        Box(hall, machine, new Vector3(0.8f, 1.9f, 1), Color.Hex("#173C5E"));
        Box(hall, machine + new Vector3(-0.41f, 0.72f, 0), new Vector3(0.02f, 0.3f, 0.9f), Color.White, Amber);
        Box(hall, machine + new Vector3(-0.405f, 0.02f, 0.1f), new Vector3(0.02f, 1, 0.7f), Color.White, Cold);
        // The remainder spreads the hues over ninths so that neighbours differ: the top row takes
        // 0, 2, 4, 6 and 8 ninths, the next one 5, 7, 0, 2 and 4.
        for (var row = 0; row < 4; row++)
            for (var can = 0; can < 5; can++)
                Round(hall, machine + new Vector3(-0.43f, 0.33f - row * 0.24f, -0.16f + can * 0.13f), 0.036f, 0.13f,
                    Color.FromHsv((row * 5 + can * 2) % 9 / 9f, 0.7f, 0.8f));
        // A picture with no turn faces -z; 90 degrees make it face -x, away from this wall, and
        // the door's wall needs 180.
        Hang(hall, "Poster", Drawing.Draw(384, 544, canvas => Poster(canvas, "SIX O'CLOCK", "coffee and cars", "#F3E3C3", "#2F5F4F")),
            new Vector3(HalfWidth - 0.22f, 2.5f, 4), 1.15f, 1.63f, 90);
    }

    /// <summary>The next project: an old coupe on the lift, in primer and without its wheels.</summary>
    private static void Lift(SceneObject hall)
    {
        // The lift's foot point; posts, arms, lamp, coupe and oil pan are offset from it, but the
        // pile of tyres beside it has its own hall position.
        var middle = new Vector3(6.4f, 0, -6.7f);
        var blue = Color.Hex("#2B5C8A");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Box(hall, middle + new Vector3(side * 1.45f, 1.5f, 0), new Vector3(0.26f, 3, 0.32f), blue);
            Box(hall, middle + new Vector3(side * 1.45f, 0.03f, 0), new Vector3(0.5f, 0.06f, 0.7f), Steel);
            Box(hall, middle + new Vector3(side * 1.28f, 1.5f, 0), new Vector3(0.12f, 0.5f, 0.4f), Accent);
            foreach (var end in (ReadOnlySpan<int>)[-1, 1])
                Box(hall, middle + new Vector3(side * 0.95f, 1.58f, end * 0.55f), new Vector3(0.14f, 0.1f, 1.1f), Accent);
        }
        Box(hall, middle + new Vector3(0, 3.02f, 0), new Vector3(3.1f, 0.12f, 0.28f), blue);
        Box(hall, middle + new Vector3(0, 3.5f, 0), new Vector3(0.16f, 0.05f, 2.4f), Color.White, Tubes);
        // This sets a world position, 1.42 m above the floor, while the tops of the lift's arms
        // are at 1.63. Changing the height of the arms does not move the coupe.
        new SceneObject("Project", Unmerged(hall)).Add<Project>().Transform.Position = middle + new Vector3(0, 1.42f, 0);
        for (var i = 0; i < 4; i++) Tyre(hall, new Vector3(8.2f, 0.12f + i * 0.235f, -4.1f));
        // An oil pan on a stand below it.
        Round(hall, middle + new Vector3(0.2f, 0.5f, 0.9f), 0.05f, 1, Steel);
        // The top radius is larger than the lower one, 0.32 against 0.12, which opens the shape
        // upwards into a funnel.
        Round(hall, middle + new Vector3(0.2f, 1, 0.9f), 0.12f, 0.12f, Color.Hex("#C9540A"), top: 0.32f);
    }

    /// <summary>The door that the car faces, and what hangs beside it.</summary>
    private static void DoorSide(SceneObject hall)
    {
        // On this side the room lies towards positive z, so offsets are added to Wall, where the
        // bench subtracts them.
        const float Wall = -HalfLength + 0.24f;
        Box(hall, new Vector3(0, 1.95f, Wall), new Vector3(5.2f, 3.9f, 0.1f), Steel);
        // Slats of 0.25 m at a pitch of 0.28 leave 3 cm of the steel plate to be seen between
        // them.
        for (var i = 0; i < 13; i++) Box(hall, new Vector3(0, 0.18f + i * 0.28f, Wall + 0.06f), new Vector3(4.8f, 0.25f, 0.06f), Color.Hex("#7C8894"));
        Box(hall, new Vector3(0, 0.12f, Wall + 0.11f), new Vector3(4.8f, 0.12f, 0.08f), Accent);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i < 6; i++)
                Box(hall, new Vector3(side * 2.68f, 0.15f + i * 0.3f, Wall + 0.06f), new Vector3(0.18f, 0.3f, 0.06f),
                    Color.Hex(i % 2 == 0 ? "#E9B724" : "#16181B"));
        Box(hall, new Vector3(0, 4.05f, Wall + 0.2f), new Vector3(1.4f, 0.05f, 0.12f), Color.White, Tubes);
        // A door for people, a hose on its reel, cones, and a fire extinguisher where the rules want it.
        Box(hall, new Vector3(-4.6f, 1.1f, Wall), new Vector3(1.1f, 2.2f, 0.08f), Color.Hex("#3F6B5C"));
        Box(hall, new Vector3(-4.2f, 1.05f, Wall + 0.08f), new Vector3(0.14f, 0.03f, 0.05f), Chrome, Metal);
        Box(hall, new Vector3(-4.6f, 2.42f, Wall + 0.05f), new Vector3(0.6f, 0.2f, 0.06f), Color.Hex("#35C989"), Glow("#35C989"));
        Round(hall, new Vector3(-6.6f, 1.7f, Wall + 0.12f), 0.36f, 0.16f, Red, angles: new Vector3(90, 0, 0));
        Round(hall, new Vector3(-6.6f, 1.7f, Wall + 0.2f), 0.25f, 0.1f, Rubber, angles: new Vector3(90, 0, 0));
        Round(hall, new Vector3(-3.5f, 1.15f, Wall + 0.1f), 0.09f, 0.5f, Color.Hex("#D2202C"));
        // These depths are plain hall positions and do not follow Wall, so the cones stay where
        // they are if HalfLength changes.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(3.3f, -9.2f), (3.75f, -9)])
        {
            Box(hall, new Vector3(x, 0.02f, z), new Vector3(0.36f, 0.04f, 0.36f), Accent);
            Round(hall, new Vector3(x, 0.3f, z), 0.14f, 0.54f, Accent, top: 0.03f);
            // The white band must be wider than the cone at its height. At y 0.29 the cone has
            // narrowed to about 0.087 and the band is 0.098; at 0.39 it is 0.067 against 0.078.
            Round(hall, new Vector3(x, 0.34f, z), 0.098f, 0.1f, Color.White, top: 0.078f);
        }
        Hang(hall, "Poster", Drawing.Draw(384, 544, canvas => Poster(canvas, "NO SPEED", "without grip", "#FF7A1A", "#161B23")),
            new Vector3(-7.9f, 2.3f, -HalfLength + 0.22f), 1, 1.42f, 180);
    }

    /// <summary>The name in neon, over the bench: a hot line, its colour, and the glow on the bricks.</summary>
    private static void Sign(SceneObject hall)
    {
        // The tube hangs here and the glow 6 cm behind it, nearer to the bricks, so the glow never
        // covers the tube.
        var place = new Vector3(-4.6f, 3.62f, HalfLength - 0.3f);
        var glow = Hang(hall, "Neon glow", Drawing.Draw(512, 256, canvas => Neon(canvas, 26, "#FF6A10", 150, blur: 22)), place + new Vector3(0, 0, 0.06f),
            4.4f, 2.2f, 0, "Unlit/Additive");
        // The order matters: the wide orange stroke comes first, and the narrow pale one is
        // painted over its middle to look hot.
        var tube = Hang(hall, "Neon", Drawing.Draw(1024, 512, static canvas =>
        {
            Neon(canvas, 17, "#FF7A1A", 255, blur: 0);
            Neon(canvas, 6, "#FFE9CF", 255, blur: 1.5f);
        }), place, 4.4f, 2.2f, 0, "Unlit/Transparent");
        // The component gets both renderers while it is being added, so the two must be hung
        // before it.
        new SceneObject("Neon life", Unmerged(hall)).Add<NeonLife>(life => (life.Glow, life.Tube) = (glow, tube));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f]) Box(hall, place + new Vector3(x, -0.42f, 0.05f), new Vector3(0.03f, 0.03f, 0.1f), Steel);
    }

    private static Material Glow(string color) => Glowing("Glow" + color, color, 0.5f);

    private static void Neon(SKCanvas canvas, float width, string color, byte alpha, float blur)
    {
        canvas.Save();
        // The lettering is laid out for a canvas 1024 wide. The glow's 512 pixels give a scale of
        // 0.5, so it matches the tube and its stroke of 26 becomes 13 pixels. The clip has to span
        // the whole canvas for this to hold.
        var unit = canvas.DeviceClipBounds.Width / 1024f;
        canvas.Scale(unit);
        using var font = new SKFont(Lettering.Slanted, 270);
        using var pen = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = SKStrokeCap.Round,
            Color = SKColor.Parse(color).WithAlpha(alpha)
        };
        // A blur of 0 leaves the pen without a filter, so that stroke keeps its sharp edge.
        if (blur > 0) pen.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur));
        canvas.DrawText("ORVO", 512, 330, SKTextAlign.Center, font, pen);
        canvas.DrawLine(190, 400, 834, 400, pen);
        canvas.Restore();
    }

    /// <summary>
    /// Coordinates are pixels of a 384 by 544 canvas and, unlike in Neon, are not scaled, so
    /// callers must draw at that size.
    /// </summary>
    private static void Poster(SKCanvas canvas, string title, string line, string light, string dark)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(SKColor.Parse("#EFE7D6"));
        // Runs from dark at the top to light at y 380; clamping keeps the rest below that plainly
        // light.
        paint.Use(SKShader.CreateLinearGradient(new(0, 20), new(0, 380), [SKColor.Parse(dark), SKColor.Parse(light)], SKShaderTileMode.Clamp));
        canvas.DrawRect(18, 18, 348, 508, paint);
        // A shader wins over the paint's colour, so the sun and what follows would be filled with
        // the gradient if it stayed.
        paint.Shader = null;
        paint.Color = SKColor.Parse("#FFF3DC");
        // The sun is painted before the land, whose ridge then hides its lower edge.
        canvas.DrawCircle(262, 196, 58, paint);
        // A road that runs into the sun, and one car on it.
        paint.Color = SKColor.Parse(dark);
        using (var land = new SKPath())
        {
            land.AddPoly([new(18, 300), new(90, 236), new(150, 268), new(238, 214), new(300, 262), new(366, 236), new(366, 526), new(18, 526)]);
            canvas.DrawPath(land, paint);
        }
        paint.Color = SKColor.Parse(light);
        using (var road = new SKPath())
        {
            road.AddPoly([new(254, 262), new(266, 262), new(250, 420), new(70, 420)]);
            canvas.DrawPath(road, paint);
        }
        paint.Color = SKColor.Parse("#16181B");
        canvas.DrawRoundRect(150, 332, 84, 26, 9, 9, paint);
        canvas.DrawRoundRect(166, 314, 50, 26, 10, 10, paint);
        paint.Color = SKColor.Parse("#FF4B5C");
        canvas.DrawRect(154, 338, 12, 5, paint);
        canvas.DrawRect(218, 338, 12, 5, paint);
        paint.Color = SKColor.Parse("#FFF3DC");
        using var large = new SKFont(Lettering.Slanted, 96);
        // Shrinks a title that is wider than 316 pixels, but never enlarges one. If it measures
        // 395 at size 96, it is set at 96 * 316 / 395 = 76.8. The width must be measured while the
        // size is still 96.
        large.Size = Math.Min(96, 96 * 316 / large.MeasureText(title));
        canvas.DrawText(title, 192, 470, SKTextAlign.Center, large, paint);
        using var small = new SKFont(Lettering.Upright, 30);
        // This line is not fitted to the width as the title is, so it has to be short.
        canvas.DrawText(line.ToUpperInvariant(), 192, 508, SKTextAlign.Center, small, paint);
    }
}
