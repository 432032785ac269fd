using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

/// <summary>Words typed into the chat that play tricks on a car and on whoever sits in it.</summary>
public interface ICarCommands
{
    /// <summary>Somebody has come with his car; he is dressed and can be told what to do.</summary>
    void Init(LerpCar car, LerpCharacter character);
}

/// <summary>Takes pictures in the middle of a match. Its cameras follow players: see <see cref="MatchPeople.GetFollowed"/>.</summary>
public interface IPhotoMode
{
    /// <summary>A player got into a car or out of it.</summary>
    void UpdateFollowDropdown(RoomPlayer player);
}
