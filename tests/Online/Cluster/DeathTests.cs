using System.Diagnostics;
using System.Globalization;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Online;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;
using Orvo.Tests.Online.Backend;
using Orvo.Tests.Online.Rooms;

namespace Orvo.Tests.Online.Cluster;

/// <summary>
/// Servers in processes of their own, one of which is killed now and then. The environment variables SERVERS, PLAYERS and KILLS ask for
/// more of each, and PATIENCE sets the longest absence in seconds.
/// </summary>
[Collection(nameof(MainLoop))]
public sealed class DeathTests : IDisposable
{
    private static readonly int count = Wanted("SERVERS", 2);
    private static readonly int crowd = Wanted("PLAYERS", 16);
    private static readonly int kills = Wanted("KILLS", 1);

    /// <summary>The longest time in seconds that a player may be without a room, the chat or an answer. On an idle machine it is six.</summary>
    private static readonly int longestAbsence = Wanted("PATIENCE", 45);

    private readonly string folder = Directory.CreateTempSubdirectory("orvo-cluster").FullName;
    private readonly Process[] servers = new Process[count];
    private readonly Uri[] addresses = [.. Enumerable.Range(0, count).Select(_ => new Uri($"http://127.0.0.1:{ServerProcess.FreePort()}"))];
    private readonly List<Visitor> players = [];
    private string database = "";

    public void Dispose()
    {
        foreach (var player in players) player.Dispose();
        foreach (var server in servers.Where(server => server is { HasExited: false })) Kill(server);
        Directory.Delete(folder, recursive: true);
        Loop.Reset();
    }

    [Fact]
    public async Task When_a_server_dies_its_players_go_on_at_the_others_and_all_books_agree()
    {
        Loop.Reset();
        database = Postgres.NewDatabase();
        // Here a car brings back what it cost, so that the trade never dries up.
        ServerProcess.CopyTables(folder, ("\"sellCarCoef\": 1,", "\"sellCarCoef\": 2,"));
        for (var i = 0; i < count; i++) servers[i] = Start(i);
        await Task.WhenAll(addresses.Select(ServerProcess.Answers));
        foreach (var group in Enumerable.Range(0, crowd).Chunk(20)) players.AddRange(await Task.WhenAll(group.Select(Visitor.Begin(addresses))));
        for (var i = 0; i < crowd; i++) players[i].Trader.Friend = players[(i + 1) % crowd].Trader;
        Play(() => players.TrueForAll(player => player.IsThere));

        for (var kill = 0; kill < kills; kill++)
        {
            using var closing = new CancellationTokenSource();
            var trading = Task.WhenAll(players.Select(player => player.Trader.Trade(closing.Token, pause: 10 * crowd)));
            Play(seconds: 1);
            var victim = kill % count;
            Kill(servers[victim]);
            // Answers that were on their way still arrive.
            Play(seconds: 0.2);
            players.ForEach(player => player.Forget());
            Play(() => players.TrueForAll(player => player.IsThere));
            if (kill < kills - 1)
            {
                servers[victim] = Start(victim);
                var back = ServerProcess.Answers(addresses[victim]);
                Play(() => back.IsCompleted);
            }
            await closing.CancelAsync();
            Play(() => trading.IsCompleted);
            await trading;
            await Task.WhenAll(players.Select(player => player.Trader.Check()));
            var (room, chat) = (players.Max(player => player.WithoutRoom), players.Max(player => player.WithoutChat));
            var (deals, answer) = (players.Sum(player => player.Trader.Deals), players.Max(player => player.Trader.LongestDeal));
            Console.Error.WriteLine(
                $"{DateTime.Now:HH:mm:ss} {kill + 1} kills, {deals} deals; longest without a room {room:0.0} s, the chat {chat:0.0} s, an answer {answer:0.0} s");
            Assert.All([room, chat, answer], seconds => Assert.InRange(seconds, 0, longestAbsence));
        }
        Assert.True(players.Sum(player => player.Trader.Deals) > crowd * kills);
    }

    private void Play(Func<bool>? until = null, double seconds = 300)
    {
        for (var watch = Stopwatch.StartNew(); until?.Invoke() != true; Thread.Sleep(5))
        {
            if (watch.Elapsed.TotalSeconds > seconds)
            {
                Assert.True(until is null, string.Join("; ", players.Where(player => !player.IsThere).Select(player => player.Plight)));
                return;
            }
            Loop.Advance(0.005);
            foreach (var player in players) player.Look();
        }
    }

    private Process Start(int server) => ServerProcess.Start(
        addresses[server], database, "--Backend:Content", folder, "--Backend:PlayersPerAddress", "10000",
        "--Rooms:Address", "127.0.0.1", "--Voice:Address", "127.0.0.1");

    private static void Kill(Process server)
    {
        server.Kill();
        server.WaitForExit();
    }

    private static int Wanted(string name, int otherwise) =>
        Environment.GetEnvironmentVariable(name) is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : otherwise;

    /// <summary>Trades, and looks for a room and the chat whenever he is in none, as the game does.</summary>
    private sealed class Visitor : IDisposable
    {
        private const int MostTogether = 8;
        private readonly string channel;
        private readonly RoomClient rooms;
        private readonly ChatClient chat = new(_ => null);
        // When, in seconds: the last proofs that he was in a room and in the chat, the last Forget, and his next tries.
        private double inRoom;
        private double inChat;
        private double forgotten;
        private double nextConnection;
        private double nextQuestion;

        private Visitor(int number, RoomClient rooms, Trader trader, ServerAddress server)
        {
            (this.rooms, Trader, channel) = (rooms, trader, $"channel {number / MostTogether}");
            // Only an answer proves that somebody is there.
            rooms.RoomJoined += () => inRoom = Now;
            rooms.PlayersFound += _ => inRoom = rooms.InRoom ? Now : inRoom;
            chat.MessageReceived += message => inChat = message.Sender == Trader.Id ? Now : inChat;
            rooms.Door = ServerDoor.At(server, () => trader.Client.Session);
            rooms.LobbyJoined += () => rooms.JoinAnyRoom();
            rooms.JoinAnyFailed += (_, _) => rooms.CreateRoom("", new() { MaxPlayers = MostTogether, PlayerLifetime = 10_000 }, []);
        }

        public Trader Trader { get; }
        /// <summary>The longest time without a proof since the last <see cref="Forget"/>, in seconds.</summary>
        public double WithoutRoom { get; private set; }
        /// <inheritdoc cref="WithoutRoom"/>
        public double WithoutChat { get; private set; }
        public bool IsThere => Math.Min(inRoom, inChat) > Math.Max(forgotten, Now - 3) && chat.ActiveChannels.GetValueOrDefault(channel)?.Count == MostTogether;

        /// <summary>What he has and lacks.</summary>
        public string Plight => $"{rooms.State}, {Now - inRoom:0} s without a room, {Now - inChat:0} s without the chat, "
            + $"{chat.ActiveChannels.GetValueOrDefault(channel)?.Count} in {channel}";

        private static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

        public static Func<int, Task<Visitor>> Begin(Uri[] addresses) => async number =>
        {
            // Room clients join the main loop, so they are made on its thread.
            var (server, rooms) = (new ServerAddress(addresses), new RoomClient());
            var visitor = new Visitor(number, rooms, await Trader.Begin(server), server);
            await visitor.chat.LogIn(server, visitor.Trader.Id, () => visitor.Trader.Client.Session);
            await visitor.chat.Join(visitor.channel, ChatCapability.TextOnly);
            return visitor;
        };

        /// <summary>From now on he has to prove anew that he is in a room and in the chat.</summary>
        public void Forget() => (WithoutRoom, WithoutChat, inRoom, inChat, forgotten) = (0, 0, Now, Now, Now);

        /// <summary>One frame of his game: notes how long he has been away, connects again, and asks for new proofs.</summary>
        public void Look()
        {
            var now = Now;
            (WithoutRoom, WithoutChat) = (Math.Max(WithoutRoom, now - inRoom), Math.Max(WithoutChat, now - inChat));
            if (rooms.State == ClientState.Disconnected && now >= nextConnection)
            {
                nextConnection = now + 1;
                if (!rooms.ReconnectAndRejoin()) rooms.Connect("eu", "orvo", "1", Trader.Id);
            }
            if (now < nextQuestion) return;
            nextQuestion = now + Math.Max(1, crowd / 100.0);
            rooms.FindPlayers([Trader.Id]);
            if (rooms.InLobby) rooms.JoinAnyRoom();
            if (chat.IsLoggedIn) chat.Send(channel, "hello").ContinueWith(sent => sent.Exception, TaskScheduler.Default);
        }

        public void Dispose()
        {
            rooms.Dispose();
            chat.DisposeAsync().AsTask().Wait();
            Trader.Client.Dispose();
        }
    }
}
