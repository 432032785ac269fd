using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// What has just changed hands by a touch: a player took something, or passed it on. If his car jumps away at once, he was never there, and it is undone.
/// </summary>
public sealed class Meetings(RoomClient client)
{
    /// <summary>A car that jumps more metres away than this in the first seconds was not at the meeting.</summary>
    private const float Leap = 25;
    private const double SecondsToStay = 2;

    private readonly Dictionary<LerpCar, Meeting> meetings = [];

    private sealed record Meeting(Vector3 Place, double At, Action Undo);

    /// <summary>
    /// Undoes what a player has taken or passed on by a touch if his car jumps away from there at once: then it was never there. His own game undoes it,
    /// too, if it has put his car back on the road meanwhile.
    /// </summary>
    /// <param name="car">The car of that player.</param>
    /// <param name="place">Where the other car or the thing was that he touched.</param>
    /// <param name="at">Room time.</param>
    public void UndoIfItLeaps(LerpCar car, Vector3 place, double at, Action undo)
    {
        meetings[car] = new Meeting(place, at, undo);
        Follow(car);
    }

    /// <summary>Judges a car's meeting, as far as that is possible by now. Called when the car's position arrives.</summary>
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
