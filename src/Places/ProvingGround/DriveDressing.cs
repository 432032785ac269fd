using Orvo.Engine.Physics;

namespace Orvo.Places.ProvingGround;

/// <summary>What stands beside the test track: a start gantry, a stand, boards, arrows, tyre walls and lamps.</summary>
internal static class DriveDressing
{
    private const float Start = 0.985f;
    private const float Edge = 8.5f;

    private static readonly (string Text, string Ground, string Letters)[] Boards =
    [
        ("ORVO", "#FF7A1A", "#0D1015"), ("HALVREN", "#F3F1EA", "#1F4E79"), ("TOKARI", "#C8322B", "#F3F1EA"),
        ("BRANNOCK", "#20242B", "#E9B724"), ("VESSARI", "#F2B01E", "#20242B"), ("ELLERY", "#1F5A3A", "#F3F1EA"),
    ];

    /// <summary>Where a car waits for the start.</summary>
    public static (Vector3 Place, Vector3 Ahead, Vector3 Right) Grid => DriveCircuit.At(Start - 0.012f);

    public static void Build(SceneObject ground)
    {
        Gantry(ground);
        Stand(ground);
        Hoardings(ground);
        Bends(ground);
        Lamps(ground);
        SkidPad(ground);
    }

    private static void Gantry(SceneObject ground)
    {
        var (place, ahead, right) = DriveCircuit.At(Start);
        var turn = Yaw(ahead);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            DriveGround.Solid(ground, "Post", Shapes.Box(new Vector3(0.5f, 7, 0.5f)), DriveMaterials.Rail, place + right * (side * Edge) + Vector3.UnitY * 3.5f, "Metal", turn);
        DriveGround.Solid(ground, "Beam", Shapes.Box(new Vector3(Edge * 2 + 0.5f, 1.9f, 0.6f)), DriveMaterials.Paint("#20242B"), place + Vector3.UnitY * 6.3f, "Metal", turn);
        var banner = DriveMaterials.Board("ORVO PROVING GROUND", "#FF7A1A", "#0D1015", 9);
        foreach (var back in (ReadOnlySpan<int>)[0, 180])
            Show(ground, "Banner", Shapes.Quad(Edge * 2 - 0.6f, 1.7f), banner, place + Vector3.UnitY * 6.3f - Way(turn + back) * 0.32f, turn + back);
        for (var i = 0; i < 24; i++)
            for (var row = 0; row < 2; row++)
                Show(ground, "Check", Shapes.Plane(0.5f, 0.5f), (i + row) % 2 == 0 ? DriveMaterials.White : DriveMaterials.Black,
                    place + right * ((i - 11.5f) * 0.5f) + ahead * (row * 0.5f) + Vector3.UnitY * 0.022f, turn, Shadows.Off);
    }

    private static void Stand(SceneObject ground)
    {
        var (place, ahead, right) = DriveCircuit.At(Start + 0.012f);
        var turn = Yaw(ahead);
        var middle = place + right * 23;
        string[] seats = ["#FF7A1A", "#F3F1EA", "#2E74B5"];
        for (var row = 0; row < 8; row++)
        {
            DriveGround.Solid(ground, "Step", Shapes.Box(new Vector3(1.1f, 0.6f + row * 0.55f, 46)), DriveMaterials.Concrete, middle + right * (row * 1.1f) + Vector3.UnitY * (0.3f + row * 0.275f), "Concrete", turn);
            for (var block = 0; block < 6; block++)
                Show(ground, "Seats", Shapes.Box(new Vector3(0.45f, 0.4f, 6.8f)), DriveMaterials.Paint(seats[(block + row / 3) % 3]),
                    middle + right * (row * 1.1f + 0.2f) + ahead * ((block - 2.5f) * 7.5f) + Vector3.UnitY * (0.8f + row * 0.55f), turn);
        }
        Show(ground, "Roof", Shapes.Box(new Vector3(11, 0.3f, 48)), DriveMaterials.White, middle + right * 4 + Vector3.UnitY * 9, turn);
        for (var i = 0; i < 5; i++)
            DriveGround.Solid(ground, "Pillar", Shapes.Box(new Vector3(0.35f, 9, 0.35f)), DriveMaterials.Rail, middle + right * 8.8f + ahead * ((i - 2) * 11.5f) + Vector3.UnitY * 4.5f, "Metal", turn);
    }

    private static void Hoardings(SceneObject ground)
    {
        var boards = Boards.Select(board => DriveMaterials.Board(board.Text, board.Ground, board.Letters, 5)).ToArray();
        var mesh = Shapes.Quad(6, 1.1f);
        for (var i = 0; i < 90; i++)
        {
            var lap = i / 90f;
            if (MathF.Abs(DriveCircuit.BendAt(lap)) > 7 || i % 15 > 8) continue;
            var (place, ahead, right) = DriveCircuit.At(lap);
            Show(ground, "Hoarding", mesh, boards[i % boards.Length], place - right * 13.6f + Vector3.UnitY * 0.75f, Yaw(-right));
            Show(ground, "Hoarding back", Shapes.Box(new Vector3(6, 1.2f, 0.1f)), DriveMaterials.Rail, place - right * 13.7f + Vector3.UnitY * 0.7f, Yaw(-right));
        }
    }

    /// <summary>Arrows and tyres on the outside of every bend.</summary>
    private static void Bends(SceneObject ground)
    {
        var (left, right) = (DriveMaterials.Arrow(right: false), DriveMaterials.Arrow(right: true));
        var tyre = Shapes.Cylinder(0.34f, 0.34f, 0.24f, 12);
        for (var i = 0; i < 110; i++)
        {
            var lap = i / 110f;
            var bend = DriveCircuit.BendAt(lap);
            if (MathF.Abs(bend) < 14) continue;
            var (place, _, side) = DriveCircuit.At(lap);
            var outside = side * -MathF.Sign(bend);
            if (i % 3 == 0) Show(ground, "Arrow", Shapes.Quad(2.4f, 1.2f), bend > 0 ? right : left, place + outside * 11.5f + Vector3.UnitY * 1.5f, Yaw(outside));
            for (var stack = 0; stack < 3; stack++)
            {
                var foot = place + outside * 10.6f + Vector3.Cross(outside, Vector3.UnitY) * (stack * 0.72f);
                for (var level = 0; level < 3; level++)
                    Show(ground, "Tyre", tyre, level == 1 ? DriveMaterials.White : DriveMaterials.Black, foot + Vector3.UnitY * (0.1f + level * 0.25f), 0);
                var solid = new SceneObject("Tyres", ground);
                solid.Transform.LocalPosition = foot;
                solid.Add<CapsuleCollider>(body => (body.Radius, body.Height, body.Center, body.Surface) = (0.36f, 1.4f, new Vector3(0, 0.4f, 0), Surface.Named("Tyres")));
            }
        }
    }

    private static void Lamps(SceneObject ground)
    {
        var glow = new Material("Unlit").Set("_Color", Color.Hex("#FFF0CC"));
        for (var i = 0; i < 36; i++)
        {
            var (place, _, right) = DriveCircuit.At(i / 36f);
            var foot = place + right * 12;
            DriveGround.Solid(ground, "Lamp post", Shapes.Cylinder(0.11f, 0.07f, 9, 8), DriveMaterials.Rail, foot + Vector3.UnitY * 4.5f, "Metal");
            Show(ground, "Arm", Shapes.Box(new Vector3(2.6f, 0.1f, 0.14f)), DriveMaterials.Rail, foot - right * 1.2f + Vector3.UnitY * 9, Yaw(right) - 90);
            Show(ground, "Head", Shapes.Box(new Vector3(0.9f, 0.08f, 0.3f)), glow, foot - right * 2.3f + Vector3.UnitY * 8.92f, Yaw(right) - 90, Shadows.Off);
        }
    }

    /// <summary>Two rings to slide around.</summary>
    private static void SkidPad(SceneObject ground)
    {
        foreach (var radius in (ReadOnlySpan<float>)[14, 24])
            for (var i = 0; i < 48; i++)
            {
                var angle = i * 7.5f;
                Show(ground, "Ring", Shapes.Plane(radius * 0.07f, 0.2f), DriveMaterials.White, new Vector3(40, 0.012f, 60) + Way(angle) * radius, angle, Shadows.Off);
            }
    }

    private static void Show(SceneObject ground, string name, Mesh mesh, Material material, Vector3 place, float yaw, Shadows shadows = Shadows.On)
    {
        var thing = new SceneObject(name, ground);
        thing.Transform.SetLocalPose(place, Maths.FromAngles(0, yaw, 0));
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, material, shadows));
    }

    private static float Yaw(Vector3 way) => MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;

    private static Vector3 Way(float yaw) => new(MathF.Sin(yaw * Maths.ToRadians), 0, MathF.Cos(yaw * Maths.ToRadians));
}
