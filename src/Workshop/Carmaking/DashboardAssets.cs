using System.Collections.Concurrent;
using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What a driver has in front of him: a steering wheel with places for his hands, and behind it the instruments in their housing.</summary>
public static class DashboardAssets
{
    /// <summary>The middle of the instruments from the driver's eye: within the upper half of the steering wheel, below the road.</summary>
    private static readonly Vector3 FromEye = new(0, -0.236f, 0.62f);

    /// <summary>Degrees that the instruments lean back.</summary>
    private const float FaceTilt = 14;

    private static readonly ConcurrentDictionary<CarEntry, Lazy<(Mesh Wheel, Mesh Housing)>> Made = [];

    public static string PathOf(string car) => $"Tuning/{car}/Dashboard";

    public static string ClusterPathOf(string car) => $"Tuning/{car}/Cluster";

    internal static void Register()
    {
        Clusters.Register();
        foreach (var car in CarWorkshop.Cars)
        {
            Template.Register(PathOf(car.Id), dashboard => BuildWheel(dashboard, CarWorkshop.Config(car.Id)!, Meshes(car).Wheel));
            Template.Register(ClusterPathOf(car.Id), cluster => BuildCluster(cluster, car));
            foreach (var kit in Clusters.KitsOf(car.Id)) Template.Register($"{ClusterPathOf(car.Id)}/{kit}", cluster => BuildCluster(cluster, car, kit));
        }
    }

    internal static (Mesh Wheel, Mesh Housing) Meshes(CarEntry car) =>
        Made.GetOrAdd(car, static car => new(() => (SteeringWheel.For(car).Make(), Housing(car.Era)))).Value;

    private static void BuildWheel(SceneObject dashboard, CarConfig config, Mesh mesh)
    {
        var (left, right) = ((Vector3)config.DriverPosition!.LeftWheelPointTRS.position, (Vector3)config.DriverPosition.RightWheelPointTRS.position);
        dashboard.Transform.LocalPosition = (left + right) / 2;
        var column = new SceneObject("SteeringWheel", dashboard);
        column.Transform.LocalAngles = new Vector3(SteeringWheel.Lean, 0, 0);
        var renderer = column.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, CarMaterials.Details);
        dashboard.Add<DashboardAnalog>(made =>
        {
            (made.steeringWheel, made.steeringWheelIdentityRot) = (column.Transform, column.Transform.LocalRotation);
            (made.leftPoint, made.rightPoint) = (Grips.Make(column, "LeftPoint", -1), Grips.Make(column, "RightPoint", 1));
            made.rimInHand = Grips.Rim;
            made.addedPoint = new SceneObject("AddedPoint", dashboard).Transform;
            made.addedPoint.LocalPosition = (Vector3)config.DriverPosition.AddedHandTargetTRS.position - dashboard.Transform.LocalPosition;
            var dials = new SceneObject("Dials", dashboard);
            // A hair behind the cluster, which lies over them.
            dials.Transform.LocalPosition = PlaceOfFace(config) - dashboard.Transform.LocalPosition + new Vector3(0, 0, 0.003f);
            dials.Transform.LocalAngles = new Vector3(FaceTilt, 0, 0);
            AnalogFaces.Build(Clusters.NameFor(config.CarName), dials, made);
        });
    }

    private static Vector3 PlaceOfFace(CarConfig config) => (Vector3)config.FPCameraPoint.position + FromEye;

    private static void BuildCluster(SceneObject cluster, CarEntry car, int kit = 0)
    {
        var (config, housing) = (CarWorkshop.Config(car.Id)!, Meshes(car).Housing);
        cluster.Transform.LocalPosition = PlaceOfFace(config);
        cluster.Transform.LocalAngles = new Vector3(FaceTilt, 0, 0);
        // The instruments stand as high as the driver needs them. Others would see a box in the windscreen, so they see the hood on the dashboard
        // instead.
        var face = Template.Create<Cluster>(Clusters.PathOf(Clusters.NameFor(car.Id, kit)), cluster)!.visuals;
        var renderer = new SceneObject("Housing", face).Add<MeshRenderer>();
        // The face counts in units of its own, the housing in metres.
        renderer.Transform.LocalScale = new Vector3(Instruments.Width / Instruments.Breadth);
        (renderer.Mesh, renderer.Material) = (housing, CarMaterials.Details);
    }

    // A hood over the face, a frame round it, and a foot below it.
    private static Mesh Housing(int era)
    {
        var (width, height) = (Instruments.Breadth, Instruments.Breadth * Instruments.Height / Instruments.Width);
        var isSlim = era >= 2015;
        var (side, roof, depth) = isSlim ? (0.012f, 0.012f, 0.02f) : (0.026f, 0.03f, 0.09f);
        var housing = new Solid();
        housing.Add(Forms.Box(new Vector3(0, 0, 0.045f), new Vector3(width + side, height + side, 0.08f), 0.02f), Swatch.Plastic);
        housing.Add(Forms.Box(new Vector3(0, height / 2 + roof / 2, 0.03f - depth / 2), new Vector3(width + 2 * side, roof, 0.1f + depth), roof * 0.45f),
            Swatch.Plastic);
        if (!isSlim)
            foreach (var x in (ReadOnlySpan<int>)[-1, 1])
                housing.Add(Forms.Box(new Vector3(x * (width + side) / 2, 0.004f, 0.02f), new Vector3(side, height + 0.01f, 0.1f), side * 0.4f),
                    Swatch.Plastic);
        housing.Add(Forms.Box(new Vector3(0, -0.2f, 0.07f), new Vector3(width - 0.06f, 0.34f, 0.1f), 0.03f), Swatch.Plastic);
        return housing[Finish.Details]!;
    }
}
