using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// What a match needs of chats, tasks, careers, people and photos. Their code knows the match, but the match knows only these interfaces.

/// <summary>What players say to each other during a match.</summary>
public interface IMatchChat
{
    void OnPlayerConnected(RoomPlayer player);
    void DeletePlayersChat(string userId);

    /// <summary>The player is in the middle of a sentence.</summary>
    bool IsWriting { get; }

    /// <param name="isFinish">The player has nothing to drive any more, so the chat stays open after each of his messages.</param>
    void Open(bool isFinish);
    void Close();

    /// <summary>Calls players to a task of the street.</summary>
    void Invite(IEnumerable<RoomPlayer> players, int taskPointIndex, int taskIndex);

    /// <summary>An invitation's time has run out.</summary>
    void Forget(Invite invite);

    /// <summary>Shows to this player alone what a person made up by the game says.</summary>
    void Tell(string nickname, string text);

    // Messages that arrive through the cars of the room.
    void OnMessageRecieved(string message, CallInfo info);
    void OnPrivateMessageRecieved(string message, CallInfo info);
    void OnInviteRecieved(int taskPointIndex, int taskIndex, CallInfo info);
    void OnSendGiftMessage(string recipientId, string giftId, CallInfo info);

    /// <summary>Somebody's car has come, and he can be written to.</summary>
    void AddPlayersChat(LerpCar car);
}

/// <summary>Likes that players give each other during a match.</summary>
public interface IMatchLikes
{
    /// <summary>Adds a heart to a row: a press on it likes the player, and it shows how many likes he has.</summary>
    void AddHeart(RoomPlayer player, Flow place);
}

/// <summary>The tasks of the street, as far as players invite each other to them.</summary>
public interface ITaskInvites
{
    /// <summary>An invitation's task: its name, and the seconds for which its players gather. Null when the sender can't invite the player.</summary>
    (string Name, float PartyGatheringTime)? Find(int taskPointIndex, int taskIndex, in CallInfo info);

    /// <summary>Adds a row to a column, with which the player accepts the invitation.</summary>
    IInvitePanel AddRow(Invite invite, Flow column);
}

/// <summary>Records that players hold on a map, kept by its room.</summary>
public interface IMatchRecords
{
    void ClearPlayer(RoomPlayer player);
}

/// <summary>What the end of a match is worth for the player's career.</summary>
public interface ICareerRewards
{
    /// <summary>Seconds that the player has played.</summary>
    float EndTime { set; }

    /// <summary>Adds what the match is worth to what the player has earned.</summary>
    void Credit(int place, Medal medal);

    /// <summary>Shows the player his rewards being counted up, after a moment. They are credited before that.</summary>
    void CountRewards();
}

/// <summary>A player's avatar, as far as the things on a map need to know him.</summary>
public interface IMatchAvatar
{
    /// <summary>This client's own player.</summary>
    bool IsLocal { get; }
    bool IsWalking { get; }

    /// <summary>Metres per second.</summary>
    Vector3 Velocity { get; }
}

/// <summary>The people of a match: they drive, ride along and walk about.</summary>
public interface IMatchPeople
{
    /// <summary>The player's own figure while it stands in the world and not in a car.</summary>
    Transform? Walker { get; }
    IEnumerable<Collider?> Walkers { get; }

    /// <summary>The player sits at the wheel of his own car; also true before his avatar is there.</summary>
    bool IsDriving { get; }

    /// <summary>The player's car stands still, and players may walk here: the key to get out then does nothing else.</summary>
    bool MayGetOut => false;

    /// <summary>Puts the player at the wheel of his own car, wherever he is.</summary>
    void TakeWheel() { }

    /// <summary>The car in which the player rides along.</summary>
    LerpCar? Ride { get; }

    /// <summary>The car in which somebody rides along.</summary>
    LerpCar? GetRide(RoomPlayer player);

    /// <summary>Where a player is: the car that he drives, or his avatar. Null until the avatar is ready, also if his car is there already.</summary>
    Transform? GetFollowed(RoomPlayer player);

    /// <summary>How clearly the names over people are seen, 0 to 1.</summary>
    void SetNameVisibility(float alpha);

    /// <summary>Gives a car its seats, before it is built.</summary>
    void AddSeats(SceneObject car);

    /// <summary>Puts a driver into a car that only this client has.</summary>
    void SeatDriver(LerpCar car);

    /// <summary>A guest without a car, who dances or watches the cars where he stands until his object is destroyed.</summary>
    /// <param name="number">Decides the guest's looks, and which of the two he does. Drivers have the first numbers.</param>
    SceneObject BringGuest(Vector3 place, Quaternion rotation, int number);

    /// <summary>A player has come with his car: makes his avatar, and seats it there.</summary>
    /// <param name="viewId">The id of the avatar's network view.</param>
    void Bring(LerpCar car, int viewId);

    /// <summary>The player's match is over and its results are shown: he gets out of his car, as happy as they make him.</summary>
    void ShowMood(Mood mood) { }
}

/// <summary>What a match has come to for a player: he has won, has a medal or one of the first places, or neither.</summary>
public enum Mood { Won, Placed, Lost }

/// <summary>Takes pictures in the middle of a match.</summary>
public interface IPhotoMode
{
    bool IsOpen { get; }

    /// <summary>Keys and sticks lead its camera now.</summary>
    bool IsFlying { get; }

    /// <summary>Nothing else lies over it.</summary>
    bool IsOnTop { get; }

    /// <summary>What the driver sees when it closes: the number of his camera's view.</summary>
    int ViewAfter { set; }

    /// <summary>Opens it, or closes it.</summary>
    void ModeSwitch();

    /// <summary>Closes it, if it is open: something begins that needs the player.</summary>
    void HideForced();
}
