using Orvo.Engine.Ui;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>Buttons that float over the car, each over the part that it leads to.</summary>
public sealed class TuningMarkers : Component
{
    private readonly List<PositionFollowing> repairPoints = [];
    private CarSkin? car;

    /// <summary>Marks parts of the car in the garage. The sign is that of the same way in the list below.</summary>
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

    // What a car has on both sides is marked where one looks.
    private void Follow()
    {
        if (car.Alive() is not { } shown || Camera.Main is not { } camera) return;
        var body = shown.CarConfig.Outline;
        var side = MathF.Sign(shown.Transform.PointToLocal(camera.Transform.Position).X);
        foreach (var marker in repairPoints)
        {
            var point = shown.CarConfig.PointOf(marker.TunningType);
            point.X = MathF.Abs(point.X) * side;
            // It is told a little before the part or above it, and the sign lies on the car.
            marker.SetTarget(marker.TunningType, shown.Transform, point, Vector3.Clamp(point, body.Min, body.Max));
        }
    }
}
