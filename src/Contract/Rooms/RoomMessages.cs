namespace Orvo.Contract.Rooms;

/// <summary>What a client asks of the room service. The first byte of each message.</summary>
public enum RoomRequest : byte
{
    /// <summary>The client's clock reading, to be sent back with the service's time. Unreliable.</summary>
    Clock,
    JoinLobby,
    LeaveLobby,
    CreateRoom,
    JoinRoom,
    JoinAnyRoom,
    Rejoin,
    LeaveRoom,
    SetRoomOptions,
    SetRoomProperties,
    SetPlayerProperties,
    /// <summary>Changes a table only if it still holds what the client expects.</summary>
    ExchangeProperties,
    Call,
    ForgetCallsOfPlayer,
    ForgetCallsOfView,
    DestroyObjects,
    SetOwner,
    SetMaster,
    FindPlayers,
    /// <summary>The state of one of the sender's views. Unreliable.</summary>
    State,
}

/// <summary>
/// Requests in a room that must not get lost when the connection drops. The service counts them and tells how many it has taken, so that a client
/// that comes back sends the rest, and nothing twice.
/// </summary>
public static class CountedRequest
{
    /// <summary>Added to the request's byte.</summary>
    public const byte Mark = 0x80;
}

/// <summary>What the room service tells a client.</summary>
public enum RoomNotice : byte
{
    Clock,
    /// <summary>
    /// The next piece of the stream of all notices that must not get lost, each with its length before it. Only <see cref="Clock"/> and
    /// <see cref="State"/> travel outside this stream.
    /// </summary>
    News,
    Welcome,
    PlayersOnline,
    LobbyJoined,
    LobbyLeft,
    RoomList,
    RoomJoined,
    JoinFailed,
    RoomLeft,
    PlayerArrived,
    /// <summary>A player is gone; and who is master now.</summary>
    PlayerLeft,
    /// <summary>A player dropped out, and the room waits for him; and who is master now.</summary>
    PlayerAway,
    PlayerBack,
    /// <summary>How many counted requests of this client the service has taken.</summary>
    Taken,
    MasterChanged,
    RoomOptions,
    RoomProperties,
    PlayerProperties,
    /// <summary>Whether a <see cref="RoomRequest.ExchangeProperties"/> changed the table, and what it holds now.</summary>
    PropertiesExchanged,
    Call,
    DestroyObjects,
    OwnerChanged,
    PlayersFound,
    /// <summary>States of others' views, each with its sender and its length before it.</summary>
    State,
    /// <summary>Another server has the room that was asked for. The client asks again there.</summary>
    Elsewhere,
}

/// <summary>Who runs a remote call.</summary>
public enum CallReach : byte
{
    /// <summary>The sender at once, then everybody else.</summary>
    All,
    /// <summary>As <see cref="All"/>, and everybody who joins later.</summary>
    AllKept,
    Others,
    /// <summary>Everybody, the sender too, in the one order that the service gives.</summary>
    AllInOrder,
    Master,
    One,
}

public enum JoinKind : byte { Create, Join, JoinAny, Rejoin }

/// <summary>Why a room could not be entered. The numbers are shown to the game as they are.</summary>
public enum JoinFailure
{
    WrongPassword = 32761,
    NoMatch = 32762,
    Full = 32765,
    Closed = 32764,
    NameTaken = 32766,
    Gone = 32758,
    /// <summary>The client did not ask: it is not connected, or on its way somewhere already.</summary>
    NotReady = 32740,
    /// <summary>The player joins rooms so fast that the service can't send him what is in them.</summary>
    TooFast = 32741,
    NoAnswer = 32742,
    /// <summary>The player has tried so many wrong passwords that he has to wait.</summary>
    TooManyGuesses = 32743,
}

/// <summary>Why the service turned a client away.</summary>
public enum Refusal : byte
{
    None,
    OtherVersion,
    BadPass,
    /// <summary>The same player connected from somewhere else.</summary>
    Replaced,
    Misbehaved,
    Closing,
}

/// <summary>What a client learns of a remote call besides its sender: a byte that comes before him in the notice.</summary>
[Flags]
public enum CallMarks : byte
{
    FromMaster = 1,
    /// <summary>The call is kept for late joiners; its number in the room's history follows.</summary>
    Kept = 2,
    /// <summary>The sender controlled the object when he called.</summary>
    FromOwner = 4,
}

/// <summary>What a room lets in, and how long it waits for those who drop out.</summary>
public readonly record struct RoomOptions()
{
    /// <summary>0 is no limit.</summary>
    public int MaxPlayers { get; init; }
    public bool IsVisible { get; init; } = true;
    public bool IsOpen { get; init; } = true;

    /// <summary>
    /// How long a player who dropped out may come back, in milliseconds. 0 is for rooms in which no results have to last: there a player's kept calls
    /// are forgotten as soon as he leaves.
    /// </summary>
    public int PlayerLifetime { get; init; }

    public void Write(PacketWriter packet) =>
        packet.UInt((uint)MaxPlayers).Byte((byte)((IsVisible ? 1 : 0) | (IsOpen ? 2 : 0))).UInt((uint)PlayerLifetime);

    public static RoomOptions Read(ref PacketReader packet)
    {
        var most = packet.UInt();
        var flags = packet.Byte();
        var lifetime = packet.UInt();
        return new RoomOptions
        {
            MaxPlayers = (int)Math.Min(most, RoomLimits.Players),
            IsVisible = (flags & 1) != 0,
            IsOpen = (flags & 2) != 0,
            PlayerLifetime = (int)Math.Min(lifetime, RoomLimits.PlayerLifetime),
        };
    }
}

/// <summary>Keys of room properties that the service itself knows.</summary>
public static class KnownProperties
{
    /// <summary>The text that a newcomer must give. Others see <see cref="Hidden"/> in its place.</summary>
    public const string Password = "pass";
    public const string Hidden = "*";

    /// <summary>The kind of match, as a number. The service tells it to players who look for somebody in the room.</summary>
    public const string Mode = "mode";

    /// <summary>The room's voice channel. Only the service sets it, whatever players write, and the lobby never lists it.</summary>
    public const string Voice = "vc";
}

/// <summary>Names of remote calls that the service itself knows.</summary>
public static class KnownCalls
{
    /// <summary>The calls by which the master leads a match. The service does not pass them on from anybody else.</summary>
    public static readonly IReadOnlySet<string> OfMaster =
        new HashSet<string>(StringComparer.Ordinal) { "StartLevel", "Disconnect", "PlayersConnected", "SyncGameTime" };
}

/// <summary>View ids: the first ones are given to the objects of a scene, then each player has a range of his own.</summary>
public static class ViewIds
{
    public const int PerPlayer = 10_000;

    /// <summary>The number of the player in whose range the id lies; 0 for an object of the scene.</summary>
    public static int PlayerOf(int view) => view / PerPlayer;
}

public static class RoomLimits
{
    /// <summary>Client and service must have the same one: the second number of the game's version.</summary>
    public static readonly byte ProtocolVersion = (byte)typeof(RoomLimits).Assembly.GetName().Version!.Minor;

    public const int Players = 255;
    /// <summary>Ten minutes, in milliseconds.</summary>
    public const uint PlayerLifetime = 10 * 60 * 1000;

    /// <summary>The longest message that service and clients take.</summary>
    public const int Message = 128 * 1024;

    /// <summary>The longest state of one view in one tick; it must fit one datagram.</summary>
    public const int State = 900;

    /// <summary>The most bytes for all kept calls of a room.</summary>
    public const int KeptCalls = 4 * 1024 * 1024;
    /// <summary>The most bytes for the room's table.</summary>
    public const int RoomTable = 256 * 1024;
    /// <summary>The most bytes for the table of each player.</summary>
    public const int PlayerTable = 32 * 1024;

    /// <summary>The most keys of one message. A player's whole look takes some 70.</summary>
    public const int Keys = 128;

    /// <summary>The most keys that the lobby shows of a room.</summary>
    public const int ListedKeys = 50;
    /// <summary>The most bytes that it shows of a room.</summary>
    public const int Listing = 1024;
    /// <summary>The most letters of a name, such as a room's or a key's.</summary>
    public const int Name = 200;

    /// <summary>How many times a second a client sends the state of its views.</summary>
    public const int Ticks = 8;
}
