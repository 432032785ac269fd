namespace Orvo.Game.World.Props;

/// <summary>Arms that come out and hide together.</summary>
public sealed class TentacleController : Component
{
    public IReadOnlyList<Tentacle> Tentacles { get; set; } = [];
    public bool IsOpen { get; private set; } = true;

    public event Action? OpenEvent, CloseEvent;

    public void Open()
    {
        if (IsOpen) return;
        Switch(true);
        OpenEvent?.Invoke();
    }

    public void Close()
    {
        if (!IsOpen) return;
        Switch(false);
        CloseEvent?.Invoke();
    }

    private void Switch(bool open)
    {
        IsOpen = open;
        foreach (var tentacle in Tentacles) tentacle.IsOut = open;
    }
}

/// <summary>An arm of something that lives below: it sways, and curls at its end.</summary>
public sealed class Tentacle : Component
{
    private const int Rings = 16, Sides = 9;
    /// <summary>Metres of the arm, and of its radius at both ends. Haste is the share of the arm that comes out in a second.</summary>
    private const float Length = 3.6f, Thick = 0.34f, Thin = 0.035f, Haste = 1.5f;
    private static readonly Color Skin = Color.Hex("#8A4FD8"), Belly = Color.Hex("#F3A6C8"), Sucker = Color.Hex("#FFE3EE");
    private static readonly Material Wet = new Material("Lit") { Name = "Tentacle" }.Set("_Smoothness", 0.8f);

    private MeshRenderer visual = null!;
    private float share = 1;

    /// <summary>Whether the arm is out.</summary>
    public bool IsOut { get; set; } = true;

    /// <summary>Where in its swaying the arm begins, so that no two sway alike.</summary>
    public float Phase { get; set; }

    protected override void OnWake()
    {
        visual = Object.Add<MeshRenderer>(arm =>
        {
            (arm.Mesh, arm.Material, arm.Shadows) = (Grow(), Wet, Shadows.Off);
            arm.LocalBounds = new Bounds(new Vector3(-Length, -0.5f, -Length), new Vector3(Length, Length, Length));
            arm.Levels = [new DetailLevel(140, null)];
        });
        Bend();
    }

    protected override void OnFrame()
    {
        share = Maths.MoveTowards(share, IsOut ? 1 : 0, Clock.FrameTime * Haste);
        visual.Enabled = share > 0;
        if (visual.Enabled && visual.IsSeen) Bend();
    }

    private static Mesh Grow()
    {
        var (colors, corners) = (new Color[Rings * Sides], new List<int>());
        for (var ring = 0; ring < Rings; ring++)
            for (var side = 0; side < Sides; side++)
            {
                // The side on which it curls in is pale, with a row of suckers.
                var isBelly = side is 0 or 1 or Sides - 1;
                colors[ring * Sides + side] = !isBelly ? Skin : side == 0 && ring % 2 == 0 ? Sucker : Belly;
                if (ring == Rings - 1) continue;
                var (a, b) = (ring * Sides + side, ring * Sides + (side + 1) % Sides);
                corners.AddRange([a, b, a + Sides, b, b + Sides, a + Sides]);
            }
        return new Mesh
        {
            Name = "Tentacle",
            Positions = new Vector3[Rings * Sides],
            Normals = new Vector3[Rings * Sides],
            Uv = new Vector2[Rings * Sides],
            Colors = colors,
            Triangles = [[.. corners]],
        };
    }

    private void Bend()
    {
        const float Step = Length / (Rings - 1);
        var (mesh, time) = (visual.Mesh!, (float)(Clock.Time % 3600) + Phase);
        // A hidden arm hangs below its place.
        var place = new Vector3(0, -Length * (1 - share), 0);
        var lean = 12 * MathF.Sin(time * 0.9f);
        for (var ring = 0; ring < Rings; ring++)
        {
            var up = ring / (Rings - 1f);
            var pitch = 22 * MathF.Sin(time * 1.3f - up * 3) * up + 150 * up * up * up * (0.6f + 0.4f * MathF.Sin(time * 0.7f)) - 16 * (1 - up);
            var turn = Maths.FromAngles(pitch, 0, lean * up);
            var (right, along, ahead) = (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn), Vector3.Transform(Vector3.UnitZ, turn));
            var radius = Maths.Lerp(Thick, Thin, MathF.Pow(up, 0.8f));
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                var outward = ahead * cos + right * sin;
                (mesh.Positions[ring * Sides + side], mesh.Normals[ring * Sides + side]) = (place + outward * radius, outward);
            }
            place += along * Step;
        }
        mesh.Changed(0, mesh.Positions.Length);
    }
}
