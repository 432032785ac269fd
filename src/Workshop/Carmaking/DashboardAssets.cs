using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What a driver has in front of him: instruments, and a steering wheel with places for his hands. Each car's stands where its seat wants it.</summary>
public static class DashboardAssets
{
    private const float WheelRadius = 0.178f;

    private static readonly Lazy<Mesh> Wheel = new(MakeWheel);

    public static string PathOf(string car) => $"Tuning/{car}/Dashboard";

    internal static void Register()
    {
        foreach (var car in CarWorkshop.Cars) Template.Register(PathOf(car.Id), dashboard => Build(dashboard, CarWorkshop.Config(car.Id)!.DriverPosition!.LeftWheelPointTRS.position, CarWorkshop.Config(car.Id)!.DriverPosition!.RightWheelPointTRS.position));
    }

    private static void Build(SceneObject dashboard, Vector3 left, Vector3 right)
    {
        dashboard.Transform.LocalPosition = (left + right) / 2;
        var column = new SceneObject("SteeringWheel", dashboard);
        // Leans towards the driver.
        column.Transform.LocalAngles = new Vector3(24, 0, 0);
        var wheel = column.Add<MeshRenderer>();
        (wheel.Mesh, wheel.Material) = (Wheel.Value, CarMaterials.Details);
        foreach (var (name, side) in new[] { ("LeftPoint", -1), ("RightPoint", 1) })
            new SceneObject(name, column).Transform.LocalPosition = new Vector3(side * WheelRadius, 0.02f, 0);

        var cluster = new SceneObject("Cluster", dashboard);
        cluster.Transform.LocalPosition = new Vector3(0, 0.07f, 0.2f);
        var renderer = cluster.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (MakeCluster(), CarMaterials.Details);
    }

    private static Mesh MakeWheel()
    {
        var wheel = new Solid();
        var rim = Enumerable.Range(0, 24).Select(i => new Vector3(MathF.Cos(i * MathF.Tau / 24), MathF.Sin(i * MathF.Tau / 24), 0) * WheelRadius).ToList();
        wheel.Add(Forms.Tube(rim, 0.0145f, 6, closed: true), Swatch.Leather);
        wheel.Add(Forms.Box(new Vector3(0, -0.008f, 0.012f), new Vector3(0.13f, 0.09f, 0.04f), 0.018f), Swatch.Plastic);
        foreach (var angle in (ReadOnlySpan<float>)[-4, 184, 270])
        {
            var way = new Vector3(MathF.Cos(angle * Maths.ToRadians), MathF.Sin(angle * Maths.ToRadians), 0);
            wheel.Add(Forms.Tube([way * 0.05f + new Vector3(0, 0, 0.012f), way * WheelRadius], 0.011f, 5), Swatch.Dark);
        }
        wheel.Add(Forms.Tube([new Vector3(0, 0, 0.02f), new Vector3(0, -0.02f, 0.24f)], 0.028f, 8), Swatch.Plastic);
        return wheel[Finish.Details]!;
    }

    // Two dials below a hood.
    private static Mesh MakeCluster()
    {
        var cluster = new Solid();
        cluster.Add(Forms.Box(new Vector3(0, 0, 0.05f), new Vector3(0.34f, 0.13f, 0.14f), 0.035f), Swatch.Plastic);
        // In a tall car it stands on the dashboard, in a low one this foot is out of sight.
        cluster.Add(Forms.Box(new Vector3(0, -0.2f, 0.08f), new Vector3(0.3f, 0.34f, 0.1f), 0.03f), Swatch.Plastic);
        foreach (var x in (ReadOnlySpan<float>)[-0.075f, 0.075f])
        {
            cluster.Add(Forms.Lathe(new Vector3(x, -0.002f, -0.022f), -Vector3.UnitZ, [new(0, 0.055f), new(0.008f, 0.055f), new(0.008f, 0.05f), new(0.002f, 0.048f)], 20), Swatch.Chrome);
            cluster.Add(Forms.Lathe(new Vector3(x, -0.002f, -0.0235f), -Vector3.UnitZ, [new(0, 0.05f), new(0, 0)], 20), Swatch.Screen);
            cluster.Add(Forms.Box(new Vector3(x - 0.014f, 0.01f, -0.026f), new Vector3(0.003f, 0.042f, 0.002f), 0, 0, Maths.AxisAngle(Vector3.UnitZ, 38)), Swatch.Amber);
        }
        return cluster[Finish.Details]!;
    }
}
