using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>
/// From <see cref="ClientState.Connected"/> on there is a connection, except offline, and while a client follows its room to another service.
/// </summary>
public enum ClientState { Disconnected, Connecting, Connected, InLobby, Joining, InRoom, Leaving }

/// <summary>Why there is no connection (any more).</summary>
public enum DisconnectCause
{
    None,
    /// <summary>The game asked for it.</summary>
    ByClient,
    /// <summary>The service was not heard for too long.</summary>
    ClientTimeout,
    Unreachable,
    ServiceClosed,
    /// <summary>The service does not know this player: his session has ended.</summary>
    NotSignedIn,
    OtherVersion,
    /// <summary>The same player connected from somewhere else.</summary>
    Replaced,
    /// <summary>The service could not make sense of what this client sent.</summary>
    Misbehaved,
}

/// <summary>Where a room service is, and the pass that lets this player in once.</summary>
/// <param name="Server">What to ask for to come back to the same service, when there are several.</param>
public sealed record RoomPass(string Host, int Port, string Pass, string? Server = null);

/// <summary>Which room service a player wants a pass to.</summary>
/// <param name="Server">The service to which he wants to return; null for any.</param>
/// <param name="End">Is cancelled when he waits no longer.</param>
public readonly record struct RoomWish(string Region, string? Server, CancellationToken End);

/// <summary>
/// The game's connection to the room service: the lobby, the room and everything that travels between its players.
/// All notices come on the main loop.
/// </summary>
public sealed partial class RoomClient : IDisposable
{
    /// <summary>Seconds from one question for the service's time to the next, after the first few.</summary>
    private const double ClockInterval = 5;
    private const int FirstClockQuestions = 5;
    /// <summary>Seconds of silence after which the connection counts as dead, though it is not given up yet.</summary>
    private const double DeadAfter = 2;
    private static RoomClient? main;
    private static RoomClient? acting;

    private readonly PacketWriter packet = new();
    private readonly ServerClock clock = new();
    /// <summary>What the game is still told before the service's next message is read.</summary>
    private readonly Queue<Action> notices = new();
    /// <summary>The calls that the room kept for late joiners, as far as they have not run here yet.</summary>
    private readonly Queue<byte[]> keptCalls = new();
    private readonly NewsStream news = new();
    /// <summary><see cref="TakeTurn"/>, made into a delegate once and not every frame.</summary>
    private readonly Action turn;
    private Task<(IPEndPoint Service, RoomPass Pass)>? findingService;
    private CancellationTokenSource? findingEnd;
    private Link? link;
    private string region = "";
    /// <summary>The service of the last connection, as <see cref="RoomPass.Server"/> names it.</summary>
    private string? server;
    private string application = "";
    private string version = "";
    private double nextClockQuestion;
    private int clockQuestions;
    private bool offline;

    static RoomClient() => Loop.Restarted += static () => main?.Dispose();

    public RoomClient()
    {
        LocalPlayer = new RoomPlayer(this, 1);
        turn = TakeTurn;
        Loop.Add(Phase.Begin, Update);
    }

    /// <summary>The client whose turn it is: the game's only one, unless several run side by side.</summary>
    public static RoomClient Current => acting ?? (main ??= MakeMain());

    public event Action? Connected;
    public event Action<DisconnectCause>? ConnectFailed;
    public event Action<DisconnectCause>? Disconnected;

    /// <summary>Fetches a pass for the signed-in player. Whoever signs him in sets it.</summary>
    public Func<RoomWish, Task<RoomPass>>? Door { get; set; }

    /// <summary>For trying the game on a bad line; takes effect with the next connection.</summary>
    public LineQuality? Line { get; set; }

    public ClientState State { get; private set; }
    public bool IsConnected => State >= ClientState.Connected;

    /// <summary>Connected, and not on the way into a room or out of one.</summary>
    public bool IsReady => State is ClientState.Connected or ClientState.InLobby or ClientState.InRoom;
    public bool InLobby => State == ClientState.InLobby;
    public bool InRoom => State == ClientState.InRoom;

    /// <summary>In the room, and the connection works. A dead one shows here some seconds before the client gives it up.</summary>
    public bool IsHeard => InRoom && Silence < DeadAfter;

    /// <summary>Seconds since the service was last heard; in a match it speaks many times a second.</summary>
    public double Silence => offline ? 0 : link?.Silence ?? double.PositiveInfinity;

    /// <summary>The region of the last connection.</summary>
    public string Region => region;

    /// <summary>Service time in seconds since 1970, the same for all players.</summary>
    public double ServerTime => clock.Now;

    /// <summary>Milliseconds that a question and its answer take.</summary>
    public int Ping => (int)Math.Round(clock.RoundTrip * 1000);

    public RoomPlayer LocalPlayer { get; }

    /// <summary>
    /// Holds back everything that arrives, in order, while a level loads. It takes effect between two messages,
    /// also when a handler sets it; the connection stays alive.
    /// </summary>
    public bool Paused { get; set; }

    /// <summary>
    /// Plays without a service: connected at once, alone and master in every room that is created.
    /// Switching it off leaves the room.
    /// </summary>
    public bool Offline
    {
        get => offline;
        set
        {
            if (offline == value) return;
            var leaves = InRoom;
            EndConnection();
            ForgetRoom();
            offline = value;
            State = value ? ClientState.Connected : ClientState.Disconnected;
            if (leaves) notices.Enqueue(() => RoomLeft?.Invoke());
            if (value) notices.Enqueue(() => Connected?.Invoke());
        }
    }

    /// <summary>Connects to the players of one region who run the same version of the same application, and enters their lobby.</summary>
    /// <param name="visibleName">The player's name until he is in a room. There he has the name of his account, as the others see it.</param>
    public void Connect(string region, string application, string version, string visibleName)
    {
        if (offline || State != ClientState.Disconnected) return;
        this.region = region;
        this.application = application;
        this.version = version;
        LocalPlayer.Name = visibleName;
        roomToRejoin = null;
        ForgetRoom();
        State = ClientState.Connecting;
        Enter();
    }

    public void Disconnect()
    {
        if (offline || State == ClientState.Disconnected) return;
        EndConnection();
        notices.Enqueue(() => Disconnected?.Invoke(DisconnectCause.ByClient));
    }

    /// <summary>Does something as this client: views that it creates belong to it.</summary>
    public void Run(Action action)
    {
        var before = acting;
        acting = this;
        try
        {
            action();
        }
        finally
        {
            acting = before;
        }
    }

    public void Dispose()
    {
        Loop.Remove(Phase.Begin, Update);
        EndConnection();
        if (main != this) return;
        App.Quitting -= Disconnect;
        main = null;
    }

    /// <summary>Takes in what has arrived and sends what is due. The main loop calls it every frame.</summary>
    public void Update() => Run(turn);

    private void TakeTurn()
    {
        if (findingService is { IsCompleted: true }) Entered();
        while (!Paused)
        {
            if (notices.TryDequeue(out var notice)) Safely(notice);
            else if (keptCalls.TryDequeue(out var call)) Take(call);
            else if (news.TryTake(out var message)) Take(message);
            else if (link is not null && link.Inbox.TryDequeue(out var arrival)) Take(arrival);
            else break;
        }
        GiveAnswers();
        GiveUpWaiting();
        AskClock();
        SendStates();
    }

    private static RoomClient MakeMain()
    {
        var client = new RoomClient();
        // Says goodbye, so that the others see at once that this player is gone.
        App.Quitting += client.Disconnect;
        Probes.Add("room", () => client.Room?.Name);
        Probes.Add("room.state", () => client.State);
        Probes.Add("room.players", () => client.Room?.PlayerCount ?? 0);
        Probes.Add("room.seats", () => string.Join(", ", client.Room?.Players.Select(Tell) ?? []));
        Probes.Add("ping", () => client.Ping);
        // "line cut", "line good", or the milliseconds that everything takes longer each way and how many of 100 datagrams get lost. A script that needs it
        // says so before the player connects.
        PlayCommands.Add("line", command =>
        {
            var line = client.Line ??= new LineQuality();
            line.Cut = command.Text(0) == "cut";
            (line.Delay, line.Loss) = command.Text(0) is "cut" or "good" ? (0, 0) : (command.Number(0), command.Count > 1 ? command.Number(1) / 100 : 0);
        });
        return client;

        static string Tell(RoomPlayer player) =>
            $"{player.Number}{(player.IsLocal ? " here" : "")}{(player.IsMaster ? " master" : "")}{(player.IsInactive ? " away" : "")}";
    }

    /// <summary>Asks for the way to a room service. As soon as that is known, <see cref="Entered"/> connects to it.</summary>
    /// <param name="server">The service where this client's room is; null for any service.</param>
    private void Enter(string? server = null)
    {
        findingEnd = new CancellationTokenSource(TimeSpan.FromSeconds(10));
        findingService = Find(Door, new RoomWish(region, server, findingEnd.Token));

        static async Task<(IPEndPoint, RoomPass)> Find(Func<RoomWish, Task<RoomPass>>? door, RoomWish wish)
        {
            if (door is null) throw new InvalidOperationException("Nobody is signed in.");
            var pass = await door(wish).ConfigureAwait(false);
            return (await Link.Find(pass.Host, pass.Port, wish.End).ConfigureAwait(false), pass);
        }
    }

    private void Entered()
    {
        var found = findingService!;
        findingService = null;
        try
        {
            var (service, pass) = found.GetAwaiter().GetResult();
            server = pass.Server;
            var (shown, key) = KeyedPass.Read(pass.Pass);
            packet.Clear().Byte(RoomLimits.ProtocolVersion).Text(shown).Text(region).Text(application).Text(version);
            link = new Link(service, packet, key, HearClock, Line);
        }
        catch (Exception fault)
        {
            Log.Warn($"No way to the room service: {fault.Message}");
            var cause = fault is UnauthorizedAccessException ? DisconnectCause.NotSignedIn : DisconnectCause.Unreachable;
            var wasConnected = IsConnected;
            EndConnection();
            notices.Enqueue(() => (wasConnected ? Disconnected : ConnectFailed)?.Invoke(cause));
        }
    }

    private void Take(in Link.Arrival arrival)
    {
        if (arrival.What == Link.Happening.Closed) TakeEnd(CauseOf(arrival));
        if (arrival.What != Link.Happening.Message) return;
        var message = arrival.Data!.GetRemainingBytesSpan();
        if (message is [(byte)RoomNotice.News, ..])
        {
            news.Add(message[1..]);
            silentSince = ServerClock.Local;
        }
        else Take(message);
        arrival.Data!.Recycle();
    }

    private void TakeEnd(DisconnectCause cause)
    {
        var notice = IsConnected ? Disconnected : ConnectFailed;
        EndConnection();
        Safely(() => notice?.Invoke(cause));
    }

    private void Take(ReadOnlySpan<byte> message)
    {
        try
        {
            Hear(message);
        }
        catch (BadPacketException fault)
        {
            Log.Warn($"A message from the room service makes no sense: {fault.Message}");
        }
        catch (Exception fault)
        {
            Log.Fault(fault, "A message from the room service");
        }
    }

    private static DisconnectCause CauseOf(in Link.Arrival arrival) => (arrival.Refusal, arrival.Reason) switch
    {
        (Refusal.OtherVersion, _) => DisconnectCause.OtherVersion,
        (Refusal.BadPass, _) => DisconnectCause.NotSignedIn,
        (Refusal.Replaced, _) => DisconnectCause.Replaced,
        (Refusal.Misbehaved, _) => DisconnectCause.Misbehaved,
        (_, DisconnectReason.Timeout) => DisconnectCause.ClientTimeout,
        (_, DisconnectReason.RemoteConnectionClose or DisconnectReason.DisconnectPeerCalled) => DisconnectCause.ServiceClosed,
        _ => DisconnectCause.Unreachable,
    };

    // Ends the connection but keeps the room, to which the player may return.
    private void EndConnection()
    {
        findingEnd?.Cancel();
        findingService = null;
        joinRequest = null;
        HangUp();
        // Nobody knows any more which rooms there are.
        if (listed.Count > 0) notices.Enqueue(() => RoomListChanged?.Invoke());
        listed.Clear();
        keptCalls.Clear();
        EndJoining(new JoinAnswer(JoinFailure.NoAnswer, "The connection is lost."));
        State = ClientState.Disconnected;
    }

    private void HangUp()
    {
        link?.Dispose();
        link = null;
        clock.Forget();
        news.Clear();
    }

    private void AskClock()
    {
        if (link is null || !IsConnected || ServerClock.Local < nextClockQuestion) return;
        // A few questions at first find the time quickly, then one now and then keeps it.
        nextClockQuestion = ServerClock.Local + (++clockQuestions < FirstClockQuestions ? 0.1 : ClockInterval);
        link.Send(packet.Clear().Byte((byte)RoomRequest.Clock).Double(ServerClock.Local).Written, reliable: false);
    }

    // Answers are timed as they come in, not when the game has time for them.
    private bool HearClock(ReadOnlySpan<byte> message)
    {
        if (message.Length < 1 + 2 * sizeof(double) || message[0] != (byte)RoomNotice.Clock) return false;
        var reader = new PacketReader(message[1..]);
        clock.Hear(reader.Double(), reader.Double());
        return true;
    }

    private void Send(PacketWriter message) => link?.Send(message.Written);

    private static void Safely(Action handler)
    {
        try
        {
            handler();
        }
        catch (Exception fault)
        {
            Log.Fault(fault, "A handler of the room service's notices");
        }
    }
}
