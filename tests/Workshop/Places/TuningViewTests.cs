using Orvo.Engine.Graphics;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Tests.Workshop.Carmaking;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

public sealed class TuningViewTests : WholeGame
{
    private const double Frame = 1 / 30.0;

    /// <summary>Where the car keeps the parts of each kind that the garage looks at.</summary>
    private static readonly (TunningType Kind, int Slot)[] Parts =
    [
        (TunningType.bFront, 2), (TunningType.bBack, 3), (TunningType.bHood, 4), (TunningType.roof, 5), (TunningType.bSide, 6), (TunningType.splr, 7),
        (TunningType.hLights, 8), (TunningType.rLights, 9), (TunningType.fWing, 10), (TunningType.rWing, 11), (TunningType.mirrors, 12),
    ];

    /// <summary>Small and large cars: the part that is tuned is seen whole and not as a speck, from outside the car and above the floor.</summary>
    [Theory]
    [MemberData(nameof(CarTests.Cars), MemberType = typeof(CarTests))]
    public void Each_kind_of_tuning_frames_its_part(string car)
    {
        // In shares of the view's picture: how far a part may reach beyond it, where more is seen between the panels, and how much of it a part fills at least.
        const float Around = 0.35f, Least = 0.2f;
        var config = CarWorkshop.Config(car)!;
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        var camera = new SceneObject("View").Add<Camera>(static made => (made.FieldOfView, made.Aspect) = (TuningView.Lens, 16f / 9));
        Vector3 middle = config.triggerTRS.position, half = (Vector3)config.triggerTRS.scale / 2;
        foreach (var (kind, slot) in Parts)
        {
            var view = Assets.Load<TuningView[]>("Camera/TuningViews")!.First(entry => entry.Index == (int)kind);
            view.Place(camera.Transform, stage, config);
            // What is sold by its whole shape is never cut.
            var around = view.Holds == Framing.Part ? Around : 0;
            // No car comes with a spoiler.
            for (var choice = kind == TunningType.splr ? 2 : 0; choice < config.TuningPartsPaths![slot].Length; choice++)
            {
                var part = AssetsLoader.LoadAsset<TuningPart>(config.TuningPartsPaths[slot][choice])!;
                var seen = part.PaintableMeshes.Concat(part.OtherMeshes).SelectMany(static mesh => mesh.Positions)
                    .Select(point => point + (Vector3)part.TRS.position).Where(point => view.Side == 0 || point.X * view.Side > half.X / 2)
                    .Select(point => camera.ToScreen(stage.PointToWorld(point)) / new Vector3(Screen.Width, Screen.Height, 1)).ToArray();
                if (seen.Length == 0) continue;
                var (low, high) = (seen.Aggregate(Vector3.Min), seen.Aggregate(Vector3.Max));
                Assert.True(low.X > -around && low.Y > -around && high.X < 1 + around && high.Y < 1 + around,
                    $"{kind} {choice} is cut: {low:0.00} to {high:0.00}");
                Assert.True(Math.Max(high.X - low.X, high.Y - low.Y) > Least, $"{kind} {choice} is a speck: {low:0.00} to {high:0.00}");
                Assert.True(low.Z > 0.3f);
            }
            Assert.True(camera.Transform.Position.Y > 0.1f);
            var away = Vector3.Abs(stage.PointToLocal(camera.Transform.Position) - middle) - half;
            Assert.True(Math.Max(away.X, Math.Max(away.Y, away.Z)) > 0, $"{kind} is seen from within the car");
        }
    }

    /// <summary>A player who works on his car sees all of it from the side, whether it is a bubble or a pick-up.</summary>
    [Theory]
    [MemberData(nameof(CarTests.Cars), MemberType = typeof(CarTests))]
    public void From_its_flank_a_car_is_seen_whole_and_large(string car)
    {
        var stage = new SceneObject("Stage").Transform;
        var views = CamGarage.Create(stage);
        views.Car = CarWorkshop.Config(car)!;
        Loop.Advance(Frame);
        Camera.Main!.Object.Get<GarageCamera>()!.TurnTo(views.OrbitCam, heading: 126, distance: 1.2f);
        for (var frame = 0; frame < 90; frame++) Loop.Advance(Frame);
        Vector3 middle = views.Car.triggerTRS.position, size = views.Car.triggerTRS.scale;
        var seen = Enumerable.Range(0, 4).Select(corner => middle + new Vector3((corner & 1) - 0.5f, 0, (corner >> 1) - 0.5f) * size)
            .Select(corner => Camera.Main!.ToScreen(stage.PointToWorld(corner)).X / Screen.Width).ToArray();
        Assert.True(seen.Min() > 0 && seen.Max() < 1, $"it is cut: {seen.Min():0.00} to {seen.Max():0.00}");
        Assert.True(seen.Max() - seen.Min() > 0.5f, $"it is small: {seen.Min():0.00} to {seen.Max():0.00}");
    }

    /// <summary>From any view to the next one, and from the car as a whole: past the car and not through it, inside the hall, and upright.</summary>
    [Theory]
    [InlineData("TOKARI_POKKO")]
    [InlineData("BRANNOCK_DROVER")]
    public void The_camera_goes_round_the_car(string car)
    {
        const float Wall = 8.5f;
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        var views = CamGarage.Create(stage);
        views.Car = CarWorkshop.Config(car)!;
        Vector3 middle = views.Car.triggerTRS.position, half = (Vector3)views.Car.triggerTRS.scale / 2;
        Loop.Advance(Frame);
        foreach (var index in views.GarageTuningCamers.Keys)
            // The view itself, reached from the car as a whole, and then some other one.
            foreach (var next in new[] { index, (index * 7 + 5) % 27 })
            {
                views.OrbitCam.X.Value = index * 40 % 360;
                views.ActivateGarageTuningCam(next);
                for (var frame = 0; frame < 50; frame++)
                {
                    Loop.Advance(Frame);
                    var eye = Camera.Main!.Transform;
                    var place = stage.PointToLocal(eye.Position);
                    var away = Vector3.Abs(place - middle) - half;
                    Assert.True(Math.Max(away.X, Math.Max(away.Y, away.Z)) > 0.1f, $"in the car at {place} on the way to {next}");
                    Assert.True(Vector3.Abs(place) is { X: < Wall, Z: < Wall } && place.Y > 0.1f, $"in a wall at {place} on the way to {next}");
                    Assert.True(MathF.Abs(eye.Right.Y) < 0.01f, $"leaning on the way to {next}");
                }
            }
    }
}
