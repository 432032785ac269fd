/*
 * Starts the running executable a second time as another player and steers it through its standard
 * input and output, one line a message. The constructor, Tell and Expect work in the parent
 * process, while Play is the child's side. A command goes from Tell to a reader thread in the
 * child, which queues it for Play's loop; what happens there comes back as lines that Expect takes
 * from a queue. The constructor returns only after the child has told that it is ready, so
 * commands can follow at once.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Contract.Scripts;
using Orvo.Engine.Audio;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;
using Orvo.Tests.Online.Voice;

namespace Orvo.Tests.Online.Rooms;

/// <summary>A player in a process of his own, which reads commands and writes what happens, one a line.</summary>
internal sealed class DistantPlayer : IDisposable
{
    public const string Mode = "distant-player";
    private readonly Process process;
    private readonly ConcurrentQueue<string> told = new();

    public DistantPlayer(Uri server, string name)
    {
        process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Mode, server.ToString(), name])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        // The handler runs on another thread, hence the concurrent queue, and is attached before
        // reading begins so that no early line is missed. A null marks the end of the output.
        process.OutputDataReceived += (_, line) =>
        {
            if (line.Data is not null) told.Enqueue(line.Data);
        };
        process.BeginOutputReadLine();
        Expect("ready");
    }

    public void Tell(string command) => process.StandardInput.WriteLine(command);

    /// <summary>Waits for a line with this beginning, and returns the rest of it.</summary>
    public string Expect(string beginning)
    {
        // Lines that do not match are thrown away, so a test must expect things in the order in
        // which they are told. With "in 2" and "heard 1:hi" queued, Expect("heard") returns
        // "1:hi", and a later Expect("in") can no longer find the first.
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalMinutes < 5; Thread.Sleep(5))
            while (told.TryDequeue(out var line))
                if (line.StartsWith(beginning, StringComparison.Ordinal)) return line[beginning.Length..].Trim();
        throw new TimeoutException($"Nothing was told of \"{beginning}\".");
    }

    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose()
    {
        if (!process.HasExited) Kill();
        process.Dispose();
    }

    /// <summary>What the other process runs.</summary>
    public static int Play(string server, string name)
    {
        using var backend = new BackendClient(Task.FromResult(new Uri(server)));
        var player = backend.SignIn(new SignInRequest(name.PadRight(40, '.'))).GetAwaiter().GetResult().PlayerId;
        backend.Run(UserScripts.ChangeName, new NameChange(name)).GetAwaiter().GetResult();
        var line = new LineQuality();
        using var client = new RoomClient { Door = ServerDoor.At(Task.FromResult(new Uri(server)), () => backend.Session), Line = line };
        client.LobbyJoined += () => Tell("ready");
        client.RoomJoined += () => Tell($"in {client.LocalPlayer.Number}");
        client.MasterChanged += master => Tell($"master {master.Name}");
        client.Disconnected += cause => Tell($"dropped {cause}");
        client.JoinFailed += (code, _) => Tell($"failed {code}");
        var thing = new SceneObject("Manager");
        client.Run(() => thing.Add<NetworkView>().Id = 1);
        var teller = thing.Add<Teller>();

        var commands = new BlockingCollection<string>();
        // ReadLine blocks, so it has a thread of its own and the game loop keeps turning. When the
        // parent closes the input, the queue is completed, and the loop below ends once the last
        // command is taken.
        new Thread(() =>
        {
            while (Console.ReadLine() is { } command) commands.Add(command);
            commands.CompleteAdding();
        })
        { IsBackground = true }.Start();

        var tone = new Tone();
        var chat = new ChatClient(_ => tone);
        var ear = new Ear();
        Sound.Output = ear;
        chat.ChannelJoined += _ => Tell("joined");
        chat.LogIn(new Uri(server), player, () => backend.Session).GetAwaiter().GetResult();

        // A pass advances the game by 5 ms and then waits up to 5 ms for one command, which keeps
        // game time near real time. The first pass also makes the first connection, since nothing
        // before it connects.
        for (var nextTry = 0L; !commands.IsCompleted;)
        {
            Loop.Advance(0.005);
            // Reconnects as the game does: after a computer has stood still for some seconds, its connection counts as lost.
            if (client.State == ClientState.Disconnected && !line.Cut && Environment.TickCount64 >= nextTry)
            {
                // Tries are at least a second apart, and there are none while the line is cut.
                nextTry = Environment.TickCount64 + 1000;
                // The others see his account's name, whatever he calls himself here.
                if (!client.ReconnectAndRejoin()) client.Connect("eu", "orvo", "1", "ANN\n\u202E");
            }
            if (!commands.TryTake(out var command, 5)) continue;
            // Splits at the first space only, so "call good morning" passes on "good morning"
            // whole. A command without an argument has no words[1].
            var words = command.Split(' ', 2);
            switch (words[0])
            {
                case "create": client.CreateRoom(words[1], new() { PlayerLifetime = 30_000 }, []); break;
                case "join": client.JoinRoom(words[1]); break;
                case "leave": client.LeaveRoom(); break;
                case "call": teller.View.Call(To.AllKept, teller.Say, words[1]); break;
                case "cut": line.Cut = true; break;
                case "mend": line.Cut = false; break;
                case "voice": _ = chat.Join(client.Room!.Properties.Get(KnownProperties.Voice, ""), ChatCapability.AudioOnly); break;
                case "hum": tone.Hertz = Number(words[1]); break;
                case "listen":
                    var (loudness, share) = ear.Find(Number(words[1]));
                    var speakers = chat.ActiveChannels.Values.SelectMany(channel => channel).Count(one => one is { SpeechDetected: true, IsLocal: false });
                    Tell(string.Create(CultureInfo.InvariantCulture, $"sound {loudness:0.000} {share:0.000} {speakers}"));
                    break;
            }
        }
        return 0;

        static void Tell(string line) => Console.WriteLine(line);
        static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);
    }

    private sealed class Teller : NetworkComponent
    {
        /// <summary>
        /// Tells the sender's number and the text, as in "heard 2:hello", on the same output that
        /// Play's lines use.
        /// </summary>
        [Remote]
        public void Say(string text, CallInfo info) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"heard {info.Sender.Number}:{text}"));
    }
}
