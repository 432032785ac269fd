using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Roads;

/// <summary>Keeps to the place on some waters that is next to whoever listens: a river sounds from where it flows.</summary>
internal sealed class MoveToClosestPoint : Component
{
    public IReadOnlyList<AreaDesign> Waters { get; set; } = [];

    protected override void OnFrame()
    {
        if (Camera.Main is not { } ear) return;
        var (place, nearest) = (ear.Transform.Position, float.MaxValue);
        foreach (var water in Waters)
        {
            var spot = Areas.Nearest(water.Points, new Vector2(place.X, place.Z));
            var point = new Vector3(spot.X, water.Height, spot.Y);
            var away = Vector3.DistanceSquared(point, place);
            if (away >= nearest) continue;
            (nearest, Transform.Position) = (away, point);
        }
    }
}
