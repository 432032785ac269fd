using Orvo.Engine.Ui;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>Buttons that float over the car, each over the part that it leads to.</summary>
public sealed class TuningMarkers : Component
{
    /// <summary>The buttons over the car.</summary>
    private readonly List<PositionFollowing> repairPoints = [];
    private CarSkin? car;

    /// <summary>Marks parts of the car in the garage. Each has the sign of the card below that leads to the same place.</summary>
    public void UpdateTuningFollowPoints(IEnumerable<(TunningType Kind, string Sign)> parts)
    {
        foreach (var old in repairPoints) old.Object.Destroy();
        repairPoints.Clear();
        car = UiController.currentCar;
        if (car is null) return;
        foreach (var (kind, sign) in parts)
        {
            var marker = PositionFollowing.Make(sign, () => UiController.instance?.ShowTuningGroupsWithCheck(kind));
            (marker.TunningType, marker.Row) = (kind, repairPoints);
            marker.CheckNewTuning();
            repairPoints.Add(marker);
            this.Holds(marker);
        }
        Follow();
    }

    protected override void OnFrame() => Follow();

    // A part that a car has on both sides is marked on the side that the player sees.
    private void Follow()
    {
        if (car.Alive() is not { } shown || Camera.Main is not { } camera) return;
        var body = shown.CarConfig.Outline;
        var side = MathF.Sign(shown.Transform.PointToLocal(camera.Transform.Position).X);
        foreach (var marker in repairPoints)
        {
            var point = shown.CarConfig.PointOf(marker.TunningType);
            point.X = MathF.Abs(point.X) * side;
            // The car's data names a point a little outside the part; the marker lies on the car itself.
            marker.SetTarget(marker.TunningType, shown.Transform, point, Vector3.Clamp(point, body.Min, body.Max));
        }
    }
}
