using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

public sealed class TuningViewTests : WholeGame
{
    private const int WheelPoint = -1;
    private const double Frame = 1 / 30.0;

    // Where the car's own plan has its parts, by the kind that the garage looks at.
    private static readonly (TunningType Kind, int Point)[] Parts =
    [
        (TunningType.bFront, 2), (TunningType.bBack, 3), (TunningType.bHood, 4), (TunningType.roof, 5), (TunningType.splr, 7), (TunningType.hLights, 8),
        (TunningType.rLights, 9), (TunningType.discs, WheelPoint),
    ];

    /// <summary>
    /// A low, a tall and a long car: on each, the part that is tuned stands well inside the picture, and the camera neither in the car nor the floor.
    /// </summary>
    [Theory]
    [InlineData("ELLERY_WREN")]
    [InlineData("TOKARI_POKKO")]
    [InlineData("BRANNOCK_DROVER")]
    public void Each_kind_of_tuning_frames_its_part(string car)
    {
        var config = CarWorkshop.Config(car)!;
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        var views = Assets.Load<TuningView[]>("Camera/TuningViews")!;
        Assert.All(Parts, part =>
        {
            var camera = new SceneObject("View").Add<Camera>(static made => (made.FieldOfView, made.Aspect) = (TuningView.Lens, 16f / 9));
            var place = camera.Transform;
            views.First(entry => entry.Index == (int)part.Kind).Place(place, stage, config);
            Vector3 part3 = part.Point == WheelPoint ? config.wheels[1]!.position : config.tuningPointConfigs[part.Point].labelsTRS[0].position;
            var seen = camera.ToScreen(stage.PointToWorld(part3));
            Assert.InRange(seen.X / Screen.Width, 0.15f, 0.85f);
            Assert.InRange(seen.Y / Screen.Height, 0.12f, 0.88f);
            Assert.True(seen.Z > 0.5f);
            Assert.True(place.Position.Y > 0.1f);
            var from = stage.PointToLocal(place.Position);
            Vector3 middle = config.triggerTRS.position, half = (Vector3)config.triggerTRS.scale / 2;
            Assert.False(Vector3.Abs(from - middle) is var away && away.X < half.X && away.Y < half.Y && away.Z < half.Z);
        });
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
