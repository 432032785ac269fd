using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>How the way into a room ended.</summary>
/// <param name="Failure">Null when this client is in the room now.</param>
public readonly record struct JoinAnswer(JoinFailure? Failure = null, string Text = "")
{
    public bool IsIn => Failure is null;
}

// The lobby, and the ways into a room and out of it.
public sealed partial class RoomClient
{
    /// <summary>Seconds of silence after which this client gives up entering or leaving a room.</summary>
    private const double LongestSilence = 10;

    /// <summary>How often this client follows a room to another service: the room may have moved on or filled up in the meantime.</summary>
    private const int MostMoves = 3;

    private readonly List<ListedRoom> listed = [];
    // The player's own entries for which the request had no room, or that were written after it: they follow as soon as the room is there.
    private readonly PropertyTable lateEntries = [];
    // Where this client was when it asked for a room: it is there again if it gets none.
    private ClientState stateBefore;
    private JoinKind joining;
    private TaskCompletionSource<JoinAnswer>? joined;

    // What is asked again at another service.
    private byte[]? joinRequest;
    // How often that may still happen.
    private int movesLeft;

    // Since when the service has been silent, for a client that waits to get into a room or out of one. By this computer's clock, in seconds.
    private double silentSince;

    public event Action? LobbyJoined;
    public event Action? LobbyLeft;
    public event Action? RoomListChanged;

    /// <summary>This client has made a room and is in it; <see cref="RoomJoined"/> follows.</summary>
    public event Action? RoomCreated;
    public event Action? RoomJoined;
    public event Action? RoomLeft;
    public event Action<JoinFailure, string>? CreateFailed;
    public event Action<JoinFailure, string>? JoinFailed;
    public event Action<JoinFailure, string>? JoinAnyFailed;
    /// <summary>An answer has come, which <see cref="FoundPlayers"/> keeps.</summary>
    public event Action<IReadOnlyList<FoundPlayer>>? PlayersFound;

    /// <summary>The rooms that the lobby shows now.</summary>
    public IReadOnlyList<ListedRoom> Rooms => listed;

    /// <summary>Whether this client hears of the lobby's rooms also while it is in one of them.</summary>
    public bool FollowsLobby
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (InRoom) AskForLobby(value);
        }
    }

    /// <summary>The last answer to <see cref="FindPlayers"/>; null before the first.</summary>
    public IReadOnlyList<FoundPlayer>? FoundPlayers { get; private set; }

    /// <summary>How many players are connected to the service, in all regions.</summary>
    public int PlayersOnline { get; private set; }

    /// <summary>The room, also while this client has dropped out of it and may come back.</summary>
    public Room? Room { get; private set; }

    /// <summary>Makes a room and enters it. Offline this client is in it when the method returns.</summary>
    /// <param name="listedKeys">The properties that the lobby shows.</param>
    /// <returns>The answer, when it is there; notices tell it too.</returns>
    public Task<JoinAnswer> CreateRoom(string name, RoomOptions options, PropertyTable properties, params IReadOnlyCollection<string> listedKeys)
    {
        if (offline)
        {
            CreateOffline(name, options, properties);
            return Task.FromResult(new JoinAnswer());
        }
        if (!IsReady) return NotReady;
        if (listedKeys.Count > RoomLimits.ListedKeys || properties.Count > RoomLimits.Keys) throw new ArgumentException("A new room has too many keys.");
        packet.Clear().Byte((byte)RoomRequest.CreateRoom).Text(name);
        options.Write(packet);
        packet.UInt((uint)listedKeys.Count);
        foreach (var key in listedKeys) packet.Text(key);
        Values.WriteTable(packet, properties);
        return Ask(JoinKind.Create);
    }

    /// <summary>Enters the room of this name.</summary>
    /// <returns>The answer, when it is there; notices tell it too.</returns>
    public Task<JoinAnswer> JoinRoom(string name, string password = "")
    {
        if (offline || !IsReady) return NotReady;
        packet.Clear().Byte((byte)RoomRequest.JoinRoom).Text(name).Text(password);
        return Ask(JoinKind.Join);
    }

    /// <summary>Enters any listed room that has a free place and needs no password.</summary>
    public Task<JoinAnswer> JoinAnyRoom()
    {
        if (offline || !IsReady) return NotReady;
        packet.Clear().Byte((byte)RoomRequest.JoinAnyRoom);
        return Ask(JoinKind.JoinAny);
    }

    /// <param name="mayReturn">Keeps the seat for as long as the room waits for those who drop out.</param>
    public void LeaveRoom(bool mayReturn = false)
    {
        if (!InRoom) return;
        if (offline)
        {
            ForgetRoom();
            State = ClientState.Connected;
            notices.Enqueue(() => RoomLeft?.Invoke());
            return;
        }
        Leave(mayReturn);
    }

    public void JoinLobby()
    {
        if (State == ClientState.Connected && !offline) AskForLobby(true);
    }

    public void LeaveLobby()
    {
        if (InLobby) AskForLobby(false);
    }

    /// <summary>Asks where players are; <see cref="PlayersFound"/> answers.</summary>
    public void FindPlayers(IReadOnlyCollection<string> userIds)
    {
        if (offline || !IsConnected) return;
        packet.Clear().Byte((byte)RoomRequest.FindPlayers).UInt((uint)userIds.Count);
        foreach (var id in userIds) packet.Text(id);
        Send(packet);
    }

    internal void SetRoomOptions(RoomOptions wanted)
    {
        if (Room is null || !LocalPlayer.IsMaster) return;
        Room.Options = wanted;
        if (offline) return;
        packet.Clear().Byte((byte)RoomRequest.SetRoomOptions);
        wanted.Write(packet);
        Send(packet);
    }

    private void AskForLobby(bool follows) => Send(packet.Clear().Byte((byte)(follows ? RoomRequest.JoinLobby : RoomRequest.LeaveLobby)));

    private static Task<JoinAnswer> NotReady { get; } =
        Task.FromResult(new JoinAnswer(JoinFailure.NotReady, "The client is not connected, or on its way somewhere already."));

    // Sends the request that was written into the packet. The player's own table goes with it, as much as one message takes; the rest follows.
    private Task<JoinAnswer> Ask(JoinKind kind)
    {
        var own = LocalPlayer.Shared.Entries;
        Values.WriteTable(packet, new PropertyTable(own.Take(RoomLimits.Keys)));
        if (packet.Length > RoomLimits.Message) throw new ArgumentException($"The tables are too large to travel: {packet.Length} bytes.");
        Send(packet);
        joinRequest = packet.Written.ToArray();
        movesLeft = MostMoves;
        lateEntries.Clear();
        lateEntries.Merge(new PropertyTable(own.Skip(RoomLimits.Keys)));
        stateBefore = State;
        SetOut(kind);
        joined = new TaskCompletionSource<JoinAnswer>();
        return joined.Task;
    }

    private void SetOut(JoinKind kind)
    {
        joining = kind;
        silentSince = ServerClock.Local;
        State = ClientState.Joining;
    }

    private void Leave(bool mayReturn)
    {
        Send(packet.Clear().Byte((byte)RoomRequest.LeaveRoom).Bool(mayReturn));
        silentSince = ServerClock.Local;
        State = ClientState.Leaving;
    }

    private void EndJoining(JoinAnswer answer)
    {
        var waiting = joined;
        joined = null;
        if (waiting is not null) notices.Enqueue(() => waiting.SetResult(answer));
    }

    // Gives up entering or leaving a room after a long silence. The service may still let this client in later, so it asks to leave, too.
    private void GiveUpWaiting()
    {
        if (Paused || State is not (ClientState.Joining or ClientState.Leaving) || ServerClock.Local - silentSince < LongestSilence) return;
        if (State == ClientState.Leaving)
        {
            TakeEnd(DisconnectCause.ClientTimeout);
            return;
        }
        Leave(mayReturn: false);
        TellFailure(joining, JoinFailure.NoAnswer, "The room service does not answer.");
    }

    private void TellFailure(JoinKind kind, JoinFailure code, string text)
    {
        EndJoining(new JoinAnswer(code, text));
        var notice = kind switch
        {
            JoinKind.Create => CreateFailed,
            JoinKind.JoinAny => JoinAnyFailed,
            _ => JoinFailed,
        };
        Safely(() => notice?.Invoke(code, text));
    }

    private void CreateOffline(string name, RoomOptions options, PropertyTable properties)
    {
        ForgetRoom();
        LocalPlayer.Number = 1;
        Room = new Room(this, name) { Options = options };
        Room.Shared.Load(properties);
        Room.Seat(LocalPlayer);
        Room.Master = LocalPlayer;
        State = ClientState.InRoom;
        Safely(() => RoomCreated?.Invoke());
        Safely(() => RoomJoined?.Invoke());
    }

    private void ForgetRoom()
    {
        Room = null;
        LocalPlayer.Shared.ForgetWaiting();
        LocalPlayer.IsInactive = false;
        ForgetExchanges();
        untaken.Clear();
        lastCounted = 0;
        lastSent = 0;
        lastHeard = 0;
        keptCalls.Clear();
        nextAnswers.Clear();
    }

    private void HearLobbyList(ref PacketReader message)
    {
        // The message tells whether the list begins anew, then which rooms are gone, then which are new or have changed.
        if (message.Bool()) listed.Clear();
        for (var left = message.UInt(); left > 0; left--)
        {
            var name = message.Text();
            listed.RemoveAll(room => room.Name == name);
        }
        for (var left = message.UInt(); left > 0; left--)
        {
            var name = message.Text();
            var room = new ListedRoom(name, (int)message.UInt(), RoomOptions.Read(ref message), Values.ReadTable(ref message));
            var place = listed.FindIndex(old => old.Name == name);
            if (place < 0) listed.Add(room);
            else listed[place] = room;
        }
        RoomListChanged?.Invoke();
    }

    private void HearPlayersFound(ref PacketReader message)
    {
        var found = new FoundPlayer[message.UInt()];
        for (var i = 0; i < found.Length; i++) found[i] = new FoundPlayer(message.Text(), message.Bool(), message.Text(), message.Int() is >= 0 and var mode ? mode : null);
        FoundPlayers = found;
        PlayersFound?.Invoke(found);
    }

    private void HearRoomJoined(ref PacketReader message)
    {
        // This answer came too late: the client has given up and asked to leave.
        if (State != ClientState.Joining) return;
        var kind = (JoinKind)message.Byte();
        var number = message.Int();
        var master = message.Int();
        var name = message.Text();
        var isBack = kind == JoinKind.Rejoin && Room is not null;
        if (!isBack) ForgetRoom();
        LocalPlayer.Number = number;
        Room ??= new Room(this, name);
        var seen = isBack ? new Seen(Room) : null;

        Room.Options = RoomOptions.Read(ref message);
        Room.Shared.Load(Values.ReadTable(ref message, Room.PlayerNumbered));
        var present = new HashSet<int>();
        for (var left = message.UInt(); left > 0; left--) present.Add(HearMember(ref message).Number);
        Room.KeepOnly(present);
        Room.Master = Room.Find(master);
        Room.Owners.Clear();
        for (var left = message.UInt(); left > 0; left--) Room.Owners[message.Int()] = message.Int();
        var taken = message.UInt();
        HearTaken(taken);
        HearExchanges(ref message, taken);
        // The players whose objects were taken away while this client was out of the room.
        for (var left = message.UInt(); left > 0; left--) DestroyViewsOf(message.Int());
        keptCalls.Clear();
        for (var left = message.UInt(); left > 0; left--) keptCalls.Enqueue(message.Blob().ToArray());
        State = ClientState.InRoom;
        if (FollowsLobby) AskForLobby(true);
        SendUntaken();
        if (!isBack && lateEntries.Count > 0) LocalPlayer.SetProperties(new PropertyTable(lateEntries));

        if (kind == JoinKind.Create) Safely(() => RoomCreated?.Invoke());
        Safely(() => RoomJoined?.Invoke());
        EndJoining(new JoinAnswer());
        if (seen is not null) TellMissed(Room, seen);
    }

    /// <summary>The room is at another service: this client connects to that one and asks again. It is still on its way into the room.</summary>
    private void HearElsewhere(ref PacketReader message)
    {
        if (State != ClientState.Joining || joinRequest is null) return;
        var kind = (JoinKind)message.Byte();
        var other = message.Text();
        if (--movesLeft < 0)
        {
            State = stateBefore;
            TellFailure(kind, JoinFailure.Gone, "The room does not exist any more.");
            return;
        }
        if (Room is not null)
        {
            ForgetRoom();
            notices.Enqueue(() => RoomLeft?.Invoke());
        }
        HangUp();
        listed.Clear();
        stateBefore = ClientState.Connected;
        silentSince = ServerClock.Local;
        Enter(other);
    }

    private RoomPlayer HearMember(ref PacketReader message)
    {
        var player = Room!.PlayerNumbered(message.Int());
        player.UserId = message.Text();
        player.Name = message.Text();
        player.IsInactive = !message.Bool();
        player.Shared.Load(Values.ReadTable(ref message, Room.PlayerNumbered));
        Room.Seat(player);
        return player;
    }

    private void HearJoinFailed(ref PacketReader message)
    {
        if (State != ClientState.Joining) return;
        var kind = (JoinKind)message.Byte();
        var code = (JoinFailure)message.Int();
        var text = message.Text();
        if (kind == JoinKind.Rejoin)
        {
            ForgetRoom();
            State = ClientState.Connected;
            JoinLobby();
        }
        else
        {
            State = stateBefore;
            if (InRoom) SendWaiting();
        }
        TellFailure(kind, code, text);
    }
}
