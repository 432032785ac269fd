using Orvo.Contract;
using Orvo.Game.Garage.Tools;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>The tools that the player buys one by one. They stand along the windows and beside the sofa.</summary>
internal static partial class GarageHall
{
    private static readonly Color Yellow = Color.Hex("#E9B724"), Blue = Color.Hex("#2B5C8A"), Screen = Color.Hex("#101820"), Cream = Color.Hex("#D8CDB4");

    /// <summary>From where one looks at a tool: a little from the side.</summary>
    private const float ToolHeading = 25;

    /// <summary>How much wider its picture is than the tool is tall: there is room for the lists below.</summary>
    private const float ToolFrame = 2.4f;

    /// <summary>Each stands at its place and looks along its own -z.</summary>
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
        var all = new SceneObject("Tools", garage) { Layer = ThingLayer };
        var put = 0f;
        foreach (var (tool, place, turn, tall, make) in Tools)
        {
            var stand = new SceneObject(tool.ToString(), all) { Layer = ThingLayer };
            (stand.Transform.LocalPosition, stand.Transform.LocalAngles) = (place, new Vector3(0, turn, 0));
            make(stand);
            StaticBatch.Merge(stand, cell: 0);
            RoomLight.Shine(stand);
            foreach (var renderer in stand.GetInChildren<MeshRenderer>(hidden: true)) renderer.ReceivesShadows = false;
            stand.Add<Extension>(made => (made.extType, made.View) = (tool, (tall * ToolFrame, ToolHeading, tall * 0.46f)));
            yield return ++put / Tools.Length;
        }
        GarageExtensionsController.UpdateGarageExtensions();
    }

    /// <summary>Crossed arms below a platform, halfway up.</summary>
    private static void ScissorLift(SceneObject tool)
    {
        Box(tool, new(0, 0.05f, 0), new(2.2f, 0.1f, 0.9f), Steel);
        Box(tool, new(0, 0.92f, 0), new(2.2f, 0.08f, 0.9f), Yellow);
        Box(tool, new(0, 0.97f, 0), new(2, 0.02f, 0.7f), Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-0.34f, 0.34f])
            foreach (var way in (ReadOnlySpan<int>)[-1, 1])
            {
                var arm = Put(tool, "Arm", Shapes.Box(new Vector3(2.05f, 0.1f, 0.06f)), Painted, new(0, 0.48f, side + way * 0.035f), Shadows.Off);
                (arm.Tint, arm.Transform.LocalAngles) = (Accent, new Vector3(0, 0, way * 22));
            }
        Round(tool, new(0, 0.48f, 0), 0.05f, 0.8f, Chrome, Metal, new Vector3(90, 0, 0));
        Round(tool, new(0.35f, 0.4f, 0), 0.05f, 0.85f, Chrome, Metal, new Vector3(0, 0, 55));
    }

    /// <summary>A wheel on a spindle, and a screen that tells where the weight belongs.</summary>
    private static void BalancingStand(SceneObject tool)
    {
        Box(tool, new(0.1f, 0.45f, 0.1f), new(0.9f, 0.9f, 0.6f), Red);
        Box(tool, new(0.1f, 0.94f, 0.1f), new(1, 0.08f, 0.7f), Steel);
        for (var i = 0; i < 4; i++) Box(tool, new(-0.2f + i * 0.2f, 1.01f, 0.2f), new(0.16f, 0.06f, 0.3f), Color.Hex(i % 2 == 0 ? "#8FA1B5" : "#5A626C"));
        Box(tool, new(0.1f, 1.2f, 0.36f), new(0.08f, 0.5f, 0.06f), Steel);
        Box(tool, new(0.1f, 1.55f, 0.3f), new(0.7f, 0.44f, 0.08f), Screen);
        Box(tool, new(0.1f, 1.55f, 0.255f), new(0.62f, 0.36f, 0.01f), Color.White, Cold);
        Round(tool, new(-0.5f, 0.78f, -0.1f), 0.035f, 0.5f, Chrome, Metal, new Vector3(0, 0, 90));
        Wheel(tool, new(-0.66f, 0.78f, -0.1f), Maths.FromAngles(0, 180, 0), "rims/Common/Rim_04", Chrome, 1.25f);
        Tyre(tool, new(-0.66f, 0.78f, -0.1f), Maths.FromAngles(0, 0, 90));
        Arch(tool, new(-0.66f, 0.78f, -0.1f), 0.52f, Red);
    }

    private static void Tyre(SceneObject tool, Vector3 place, Quaternion turn)
    {
        var holder = new SceneObject("Holder", tool);
        (holder.Transform.LocalPosition, holder.Transform.LocalRotation) = (place, turn);
        Tyre(holder, Vector3.Zero);
    }

    /// <summary>A guard over a wheel.</summary>
    private static void Arch(SceneObject tool, Vector3 middle, float radius, Color color)
    {
        for (var i = 0; i <= 6; i++)
        {
            var (sin, cos) = MathF.SinCos((20 + i * 23) * Maths.ToRadians);
            var part = Put(tool, "Guard", Shapes.Box(new Vector3(0.34f, 0.04f, radius * 0.42f)), Painted,
                middle + new Vector3(0, sin * radius, cos * radius), Shadows.Off);
            (part.Tint, part.Transform.LocalAngles) = (color, new Vector3(-(20 + i * 23) + 90, 0, 0));
        }
    }

    /// <summary>Two heads on a beam that look at the wheels, over a computer on its trolley.</summary>
    private static void AlignmentStand(SceneObject tool)
    {
        Box(tool, new(0, 0.55f, 0.1f), new(0.8f, 1, 0.5f), Blue);
        for (var i = 0; i < 3; i++) Box(tool, new(0, 0.25f + i * 0.3f, -0.16f), new(0.7f, 0.24f, 0.02f), Color.Hex("#3A76AE"));
        Box(tool, new(0, 1.08f, 0), new(0.86f, 0.05f, 0.6f), Steel);
        Box(tool, new(0, 1.45f, 0.1f), new(0.86f, 0.52f, 0.06f), Screen);
        Box(tool, new(0, 1.45f, 0.065f), new(0.78f, 0.44f, 0.01f), Color.White, Cold);
        foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f]) Box(tool, new(x, 1.45f, 0.057f), new(0.2f, 0.3f, 0.006f), Screen);
        Box(tool, new(0, 1.95f, 0.14f), new(0.08f, 0.6f, 0.08f), Steel);
        Box(tool, new(0, 2.24f, 0.1f), new(2.3f, 0.12f, 0.12f), Accent);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Box(tool, new(side * 1.1f, 2.2f, 0), new(0.3f, 0.26f, 0.3f), Screen);
            Round(tool, new(side * 1.1f, 2.2f, -0.16f), 0.08f, 0.03f, Color.White, Cold, new Vector3(90, 0, 0));
        }
    }

    /// <summary>A gearbox on an engine stand, cut open at its side.</summary>
    private static void Gearbox(SceneObject tool)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.35f, 0.35f]) Box(tool, new(x, 0.04f, 0), new(0.07f, 0.08f, 1), Steel);
        Box(tool, new(0, 0.4f, 0.36f), new(0.09f, 0.8f, 0.09f), Steel);
        Round(tool, new(0, 0.84f, 0.1f), 0.27f, 0.28f, Color.Hex("#9AA3AD"), Metal, new Vector3(90, 0, 0), top: 0.2f);
        Round(tool, new(0, 0.84f, -0.2f), 0.2f, 0.4f, Color.Hex("#7F8892"), Metal, new Vector3(90, 0, 0), top: 0.12f);
        Round(tool, new(0, 0.84f, -0.46f), 0.05f, 0.2f, Chrome, Metal, new Vector3(90, 0, 0));
        for (var i = 0; i < 5; i++) Round(tool, new(0.13f, 0.9f, -0.32f + i * 0.08f), 0.1f - i % 2 * 0.02f, 0.035f, Yellow, Metal, new Vector3(90, 0, 0));
        Box(tool, new(0, 0.66f, -0.06f), new(0.3f, 0.1f, 0.4f), Steel);
    }

    /// <summary>The box, its bottle, its cable, and the mask that everybody forgets.</summary>
    private static void Welder(SceneObject tool)
    {
        Box(tool, new(0, 0.16f, 0), new(0.6f, 0.04f, 0.9f), Steel);
        Box(tool, new(0, 0.45f, -0.1f), new(0.46f, 0.5f, 0.62f), Accent);
        Box(tool, new(0, 0.56f, -0.42f), new(0.34f, 0.16f, 0.02f), Screen);
        Box(tool, new(-0.08f, 0.58f, -0.435f), new(0.12f, 0.06f, 0.01f), Color.White, Amber);
        foreach (var x in (ReadOnlySpan<float>)[-0.12f, 0, 0.12f]) Round(tool, new(x, 0.4f, -0.43f), 0.03f, 0.04f, Chrome, Metal, new Vector3(90, 0, 0));
        Round(tool, new(0, 0.8f, 0.34f), 0.11f, 1.2f, Color.Hex("#3F6B5C"));
        Round(tool, new(0, 1.45f, 0.34f), 0.1f, 0.12f, Color.Hex("#3F6B5C"), top: 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-0.3f, 0.3f]) Round(tool, new(x, 0.14f, 0.34f), 0.14f, 0.06f, Rubber, angles: new Vector3(0, 0, 90));
        for (var i = 0; i < 3; i++) Round(tool, new(-0.26f, 0.62f + i * 0.03f, -0.05f), 0.14f, 0.03f, Rubber, angles: new Vector3(0, 0, 80));
        Box(tool, new(0, 0.86f, -0.12f), new(0.26f, 0.3f, 0.2f), Screen);
        Box(tool, new(0, 0.9f, -0.225f), new(0.17f, 0.08f, 0.01f), Color.Hex("#35C989"), Glow("#35C989"));
    }

    /// <summary>Rows of pigments over the shaker that turns them into one colour.</summary>
    private static void PaintMixer(SceneObject tool)
    {
        Box(tool, new(0, 0.42f, 0.05f), new(1.3f, 0.84f, 0.5f), Cream);
        Box(tool, new(0, 0.42f, -0.21f), new(0.6f, 0.6f, 0.02f), Screen);
        Round(tool, new(0, 0.36f, -0.23f), 0.13f, 0.04f, Accent, angles: new Vector3(90, 0, 0));
        Box(tool, new(0, 1.5f, 0.22f), new(1.3f, 1.3f, 0.06f), Steel);
        for (var row = 0; row < 3; row++)
        {
            Box(tool, new(0, 0.95f + row * 0.4f, 0.05f), new(1.3f, 0.03f, 0.34f), Steel);
            for (var i = 0; i < 6; i++)
                Round(tool, new(-0.52f + i * 0.208f, 1.1f + row * 0.4f, 0.03f), 0.075f, 0.25f, Color.FromHsv((row * 6 + i) / 18f, 0.78f, 0.85f));
        }
    }

    /// <summary>A spray gun on its hook over a pot of paint.</summary>
    private static void SprayStand(SceneObject tool)
    {
        Round(tool, new(0, 0.03f, 0), 0.32f, 0.06f, Steel);
        Round(tool, new(0, 0.6f, 0.1f), 0.03f, 1.2f, Steel);
        Round(tool, new(0, 0.26f, -0.02f), 0.2f, 0.4f, Accent);
        Round(tool, new(0, 0.47f, -0.02f), 0.21f, 0.03f, Chrome, Metal);
        Box(tool, new(0, 1.18f, -0.1f), new(0.07f, 0.08f, 0.34f), Chrome, Metal);
        Box(tool, new(0, 1.04f, 0), new(0.06f, 0.24f, 0.08f), Chrome, Metal);
        Round(tool, new(0, 1.32f, -0.16f), 0.09f, 0.2f, Red, top: 0.11f);
        Round(tool, new(0, 1.18f, -0.3f), 0.035f, 0.06f, Yellow, Metal, new Vector3(90, 0, 0));
    }

    /// <summary>Light by the metre, on a drum.</summary>
    private static void NeonSkein(SceneObject tool)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Round(tool, new(side * 0.26f, 0.6f, 0), 0.42f, 0.04f, Color.Hex("#212936"), angles: new Vector3(0, 0, 90));
            Box(tool, new(side * 0.32f, 0.3f, 0), new(0.05f, 0.6f, 0.5f), Steel);
        }
        ReadOnlySpan<string> colors = ["#35B4FF", "#FF4B9E", "#9B6BFF", "#35C989", "#FF7A1A"];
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
            Round(tool, new(side * 0.36f, 1.3f, 0.1f), 0.1f, 0.06f, Color.Hex("#0E6B6F"), angles: new Vector3(90, 0, 0));
            Box(tool, new(side * 0.24f, 0.98f, 0.05f), new(0.1f, 0.12f, 0.03f), Screen);
        }
        Box(tool, new(0, 1.1f, 0.04f), new(0.09f, 0.14f, 0.05f), Screen);
        Box(tool, new(0, 0.94f, 0.05f), new(0.26f, 0.05f, 0.03f), Color.White, Glow("#FF4B5C"));
        for (var i = 0; i < 8; i++) Box(tool, new(-0.28f + i * 0.08f, 1.405f, 0.06f), new(0.03f, 0.04f, 0.03f), Yellow, Metal);
        for (var i = 0; i < 3; i++)
            Round(tool, new(-0.2f + i * 0.2f, 0.82f, -0.05f), 0.012f, 0.3f, Color.FromHsv(i / 3f, 0.8f, 0.9f), angles: new Vector3(70, i * 25, 0));
    }

    private static void HairDyes(SceneObject tool)
    {
        Trolley(tool);
        for (var i = 0; i < 5; i++)
        {
            Round(tool, new(-0.24f + i * 0.12f, 0.98f, 0), 0.045f, 0.22f, Color.FromHsv(0.9f + i * 0.11f, 0.6f, 0.9f));
            Round(tool, new(-0.24f + i * 0.12f, 1.12f, 0), 0.02f, 0.07f, Screen);
        }
        Round(tool, new(0.1f, 0.56f, 0), 0.12f, 0.08f, Screen, top: 0.15f);
        Box(tool, new(-0.16f, 0.55f, 0), new(0.05f, 0.05f, 0.3f), Color.Hex("#FF4B9E"));
    }

    private static void ClothesDyes(SceneObject tool)
    {
        Trolley(tool);
        for (var i = 0; i < 4; i++) Box(tool, new(0, 0.9f + i * 0.07f, 0), new(0.46f - i * 0.02f, 0.06f, 0.32f), Color.FromHsv(0.55f + i * 0.16f, 0.6f, 0.75f));
        for (var i = 0; i < 3; i++) Round(tool, new(-0.18f + i * 0.18f, 0.59f, 0), 0.07f, 0.15f, Color.FromHsv(i * 0.3f, 0.7f, 0.85f));
    }

    private static void ShoeBench(SceneObject tool)
    {
        Trolley(tool);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Box(tool, new(side * 0.12f, 0.88f, -0.02f), new(0.11f, 0.05f, 0.32f), Color.White);
            Box(tool, new(side * 0.12f, 0.94f, 0.03f), new(0.1f, 0.08f, 0.2f), Accent);
            Box(tool, new(side * 0.12f, 1.01f, 0.09f), new(0.09f, 0.08f, 0.08f), Accent);
        }
        for (var i = 0; i < 3; i++) Round(tool, new(-0.16f + i * 0.16f, 0.56f, 0), 0.06f, 0.09f, Color.FromHsv(0.05f + i * 0.3f, 0.7f, 0.6f));
    }

    private static void Trolley(SceneObject tool)
    {
        foreach (var y in (ReadOnlySpan<float>)[0.16f, 0.5f, 0.84f]) Box(tool, new(0, y, 0), new(0.66f, 0.03f, 0.44f), Steel);
        foreach (var x in (ReadOnlySpan<float>)[-0.31f, 0.31f])
            foreach (var z in (ReadOnlySpan<float>)[-0.2f, 0.2f])
            {
                Box(tool, new(x, 0.48f, z), new(0.03f, 0.78f, 0.03f), Chrome, Metal);
                Round(tool, new(x, 0.05f, z), 0.05f, 0.03f, Rubber, angles: new Vector3(0, 0, 90));
            }
    }
}
