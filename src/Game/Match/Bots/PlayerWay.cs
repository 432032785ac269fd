using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

/// <summary>Counts the points of the bots' line that the player has passed, so that the bots know how far he is.</summary>
public sealed class PlayerWay : Component
{
    /// <summary>Metres from a point within which the player has passed it.</summary>
    private const float PassRadius = 40;
    private const float SecondsBetweenLooks = 0.3f;

    protected override void OnStart() => StartRoutine(CalculatingPlayerPosition());

    private IEnumerator CalculatingPlayerPosition()
    {
        var data = Object.Get<LerpCar>()!.BotDataInstance!;
        while (data.Line is { waypoints: { } points } && data.currentWaypoint < points.Count)
        {
            var toPoint = points[data.currentWaypoint].Position - Transform.Position;
            if ((toPoint with { Y = 0 }).LengthSquared() < PassRadius * PassRadius) data.currentWaypoint++;
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }
}
