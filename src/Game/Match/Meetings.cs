using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>What players have just got by touching somebody. Whoever leaps away from there at once has only said that he was there, and it is taken back.</summary>
public sealed class Meetings(RoomClient client)
{
    /// <summary>Whoever is so many metres away from a meeting within its first seconds has leapt there.</summary>
    private const float Leap = 25;
    private const double SecondsToStay = 2;

    private readonly Dictionary<LerpCar, Meeting> meetings = [];

    private sealed record Meeting(Vector3 Place, double At, Action Undo);

    /// <summary>
    /// Takes back what somebody has got by a touch if his car leaps away from there at once: then he has only said that he was there. His own game does so,
    /// too, when it has put his car back on the road.
    /// </summary>
    /// <param name="place">Where he has touched what he got it from.</param>
    /// <param name="at">Room time.</param>
    public void UnlessItLeaps(LerpCar car, Vector3 place, double at, Action undo)
    {
        meetings[car] = new Meeting(place, at, undo);
        Follow(car);
    }

    /// <summary>Something is heard of a car.</summary>
    public void Follow(LerpCar car)
    {
        if (!meetings.TryGetValue(car, out var meeting)) return;
        var until = meeting.At + SecondsToStay;
        var hasLeapt = car.Trail.LeaptFrom(meeting.Place, meeting.At, until) > Leap;
        if (!hasLeapt && car.Trail.HeardBefore(client.ServerTime) < until) return;
        meetings.Remove(car);
        if (hasLeapt) meeting.Undo();
    }
}
