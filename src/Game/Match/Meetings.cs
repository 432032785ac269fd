using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>What players have just got by touching somebody. Whoever leaps away from there at once has only said that he was there, and it is taken back.</summary>
public sealed class Meetings(RoomClient client)
{
    /// <summary>Metres by which nobody gets away from where he has met somebody in the first seconds, but by a leap.</summary>
    private const float Leap = 25;
    private const double SecondsToStay = 2;

    private readonly Dictionary<LerpCar, Meeting> meetings = [];

    private sealed record Meeting(Vector3 Place, double At, Action Undo);

    /// <summary>
    /// Takes back what somebody has got by a touch if he leaps away from there at once: then he has only said that he was there. He may do so himself if he is
    /// put back on the road.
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
