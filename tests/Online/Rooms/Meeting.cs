using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using Microsoft.Extensions.Logging;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Online.Rooms;

/// <summary>Tests that play frames take turns: there is one main loop.</summary>
[CollectionDefinition(nameof(MainLoop), DisableParallelization = true)]
public sealed class MainLoop;

/// <summary>A player's result. The room's table keeps the best ones.</summary>
internal sealed record BestTime(string Name);

/// <summary>A room service and some players, all in this process and in the time of its frames.</summary>
internal sealed class Meeting : IDisposable
{
    /// <summary>A property of the room that all its players may write. Here it holds a number.</summary>
    public const string Goal = "records";

    private const double FrameTime = 0.004;

    private readonly List<RoomClient> players = [];
    private readonly Faults faults = new();
    private readonly PlayedRooms rooms;
    private readonly FaultWatch watch;

    public Meeting()
    {
        Loop.Reset();
        rooms = new PlayedRooms(faults);
        watch = new FaultWatch();
        Values.Register<BestTime>(201, result => Encoding.UTF8.GetBytes(result.Name), bytes => new BestTime(Encoding.UTF8.GetString(bytes)));
    }

    public RoomService Service => rooms.Service;

    /// <summary>A number in the only form that players may write into such a property: a list of results.</summary>
    public static BestTime[] Mark(int number) => [new($"{number}")];

    public static int Read(BestTime[]? mark) => mark is [var only] ? int.Parse(only.Name, CultureInfo.InvariantCulture) : 0;

    /// <summary>The number that this player's game has as the <see cref="Goal"/>.</summary>
    public static int Marked(RoomClient player) => Read(player.Room!.Properties.Get<BestTime[]>(Goal));

    /// <summary>A player who is connected and in the lobby.</summary>
    public RoomClient Player(string id, LineQuality? line = null, string region = "eu")
    {
        var player = new RoomClient { Door = rooms.DoorOf(id, line), Line = line };
        players.Add(player);
        player.Connect(region, "orvo", "1", id.ToUpperInvariant());
        Until(() => player.InLobby);
        return player;
    }

    /// <summary>Players in one room, the first of them its master.</summary>
    public RoomClient[] Room(RoomOptions options, params string[] ids)
    {
        var room = ids.Select(id => Player(id)).ToArray();
        room[0].CreateRoom("ROOM", options, []);
        Until(() => room[0].InRoom);
        foreach (var player in room.Skip(1))
        {
            player.JoinRoom("ROOM");
            Until(() => player.InRoom);
        }
        Until(() => room.All(player => player.Room!.PlayerCount == ids.Length));
        return room;
    }

    /// <param name="seconds">Fewer are for what may not take longer. On a poor line a long history takes more than half a minute.</param>
    public static void Until(Func<bool> condition, double seconds = 180)
    {
        for (var end = Clock.RealTime + seconds; !condition(); Loop.Advance(FrameTime))
            if (Clock.RealTime > end) throw new TimeoutException("It did not happen in time.");
    }

    public static void For(double seconds)
    {
        for (var end = Clock.RealTime + seconds; Clock.RealTime < end;) Loop.Advance(FrameTime);
    }

    public void Dispose()
    {
        foreach (var player in players) player.Dispose();
        rooms.Dispose();
        Loop.Reset();
        Assert.Empty(faults.Seen);
        watch.End();
    }

    /// <summary>Announces an error of a player's game that contains this text.</summary>
    public void Expect(string fault) => watch.Announce(fault);

    /// <summary>Whatever players do, the service itself must not fail.</summary>
    private sealed class Faults : ILogger<RoomService>
    {
        public ConcurrentQueue<string> Seen { get; } = new();

        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel level) => true;

        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? fault, Func<TState, Exception?, string> write)
        {
            if (level >= LogLevel.Error) Seen.Enqueue($"{write(state, fault)} {fault}");
        }
    }
}

/// <summary>Writes down what other players call and send.</summary>
internal sealed class Diary : NetworkComponent, IObserved
{
    public List<string> Lines { get; } = [];
    public List<CallInfo> Calls { get; } = [];
    public List<int> States { get; } = [];
    /// <summary>Makes the state that the owner's copy sends to the others.</summary>
    public Func<byte[]>? Made { get; set; }

    public static Diary Of(RoomClient client, int view)
    {
        var thing = new SceneObject($"{client.LocalPlayer.Name}'s copy of {view}");
        client.Run(() => thing.Add<NetworkView>().Id = view);
        return thing.Add<Diary>();
    }

    [Remote]
    public void Note(string line, CallInfo info)
    {
        Lines.Add(line);
        Calls.Add(info);
    }

    [Remote("Note")]
    public void NoteNumbers(int[] numbers) => Lines.Add(string.Join('+', numbers));

    [Remote("Note")]
    public void NotePlayers(RoomPlayer first, RoomPlayer[] team) =>
        Lines.Add($"{first.UserId} of {string.Join('+', team.Select(player => player.IsLocal ? "me" : player.UserId))}");

    [Remote(From = Caller.Master)]
    public void Decide(string line) => Lines.Add("decided " + line);

    [Remote(From = Caller.Owner)]
    public void Own(string line) => Lines.Add("owned " + line);

    [Remote("StartLevel")]
    public void Start(string line) => Lines.Add("started " + line);

    /// <summary>A question that this player's game answers by itself.</summary>
    [Remote(IsQuestion = true)]
    public void Ask(string line, CallInfo info)
    {
        Lines.Add("asked " + line);
        View.Call(info.Sender, Note, "answer to " + line);
    }

    public void Secret() => Lines.Add("secret");

    ReadOnlySpan<byte> IObserved.WriteState() => Made?.Invoke();

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt) => States.Add(BitConverter.ToInt32(state));
}
