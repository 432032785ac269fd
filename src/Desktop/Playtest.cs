using System.Collections.Immutable;
using System.Diagnostics;
using System.Text;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Desktop;

/// <summary>
/// Plays the game from a text file, one command a line, as a player would. A command that fails ends it, and so does an error that the script did not
/// announce; a script that somebody still writes goes on.
/// </summary>
internal sealed partial class Playtest : Component
{
    /// <summary>Seconds that a player waits for what has to come, on a slow computer too.</summary>
    private const float LongestWait = 120;

    private readonly List<Line> lines = [];
    private StreamReader? liveScript;
    private string name = "";
    private string folder = "";
    private readonly FaultWatch faults = new();
    private int line;

    /// <summary>Whether somebody writes the script while it plays.</summary>
    public bool IsLive => liveScript is not null;

    /// <summary>Whether the next line has yet to be written. If it is there, asking reads it.</summary>
    public bool IsThinking => line == lines.Count && !ReadOn();

    /// <summary>Null while it plays; then 0 when every command worked, 1 when one failed or the game logged an error.</summary>
    public int? Result { get; private set; }

    public static Playtest Start(string path)
    {
        var thing = new SceneObject("Playtest");
        thing.Survive();
        return thing.Add<Playtest>(test =>
        {
            test.lines.AddRange(Read(Path.GetFullPath(path), []));
            test.name = Path.GetFileName(path);
            test.folder = Environment.CurrentDirectory;
        });
    }

    /// <summary>The lines of a script, with those of the scripts that it plays. Their names are relative to its folder.</summary>
    private static IEnumerable<Line> Read(string path, ImmutableList<string> outer)
    {
        var (folder, name) = (Path.GetDirectoryName(path)!, Path.GetFileName(path));
        return File.ReadLines(path).Index().SelectMany(line => Split(line.Item) switch
        {
            ["play", var other] when Path.GetFullPath(other, folder) is var inner && File.Exists(inner) && inner != path && !outer.Contains(inner) => Read(inner, outer.Add(path)),
            ["follow", var other] => [new Line($"follow \"{Path.Combine(folder, other)}\"", name, line.Index + 1)],
            _ => [new Line(line.Item, name, line.Index + 1)],
        });
    }

    /// <summary>
    /// The exit status of the whole script. The game may end during its last command, unless that one waits for something or a fault has been seen.
    /// </summary>
    public int Close()
    {
        faults.Dispose();
        if (Result is 1) return 1;
        var left = lines.Skip(line).Select(static one => Split(one.Text)).Where(static words => words.Count > 0).ToArray();
        var isWhole = Result is 0 || (liveScript is null && left is [] or [not ["until", ..]]);
        var problem = FindFault() ?? (isWhole ? null : "the game ended here");
        if (problem is null && faults.Missing is { } missing) problem = $"the error \"{missing}\" never came";
        Console.WriteLine(problem is null ? $"{name}: played to the end" : Tell(problem));
        return problem is null ? 0 : 1;
    }

    protected override void OnStart() => StartRoutine(Play());

    protected override void OnFrame()
    {
        if (Result is null && liveScript is null && FindFault() is { } fault) Fail(fault);
    }

    private IEnumerator Play()
    {
        // A player too sees the first picture before he acts.
        yield return Wait.EndOfFrame;
        yield return null;
        for (line = 0; line < lines.Count || liveScript is not null; line++)
        {
            while (line == lines.Count && !ReadOn()) yield return null;
            var words = Split(lines[line].Text);
            if (words.Count == 0) continue;
            var command = new PlayCommand(words);
            // Nothing can be pressed while the game shows its waiting sign. A player would see that, and wait.
            var deadline = new Deadline(LongestWait);
            while (command.Name is "click" or "press" && AnimationManager.IsWaiting && !deadline.IsOver) yield return null;
            yield return Obey(command);
            if (liveScript is not null)
            {
                Console.WriteLine(command.Problem is { } told ? Tell(told) : $"{lines[line].Place}: done");
                continue;
            }
            if (command.Problem is not { } problem) continue;
            Fail(problem);
            yield break;
        }
        Result = 0;
    }

    /// <summary>Runs a command with all that it calls. Whatever goes wrong becomes the command's problem, which the caller reports.</summary>
    private IEnumerator Obey(PlayCommand command)
    {
        var calls = new Stack<IEnumerator>();
        Try(command, () => calls.Push(Run(command)));
        while (command.Problem is null && calls.TryPeek(out var steps))
        {
            var more = false;
            Try(command, () => more = steps.MoveNext());
            if (command.Problem is not null) yield break;
            if (more && steps.Current is IEnumerator inner)
            {
                calls.Push(inner);
                continue;
            }
            if (!more) calls.Pop();
            // A frame lets the game take in what was done before the caller goes on.
            if (calls.Count > 0) yield return more ? steps.Current : null;
        }
    }

    private bool ReadOn()
    {
        if (liveScript!.ReadLine() is not { } written) return false;
        lines.Add(new Line(written, name, lines.Count + 1));
        return true;
    }

    private void Fail(string problem)
    {
        Console.WriteLine($"{Tell(problem)}\nOn screen: {Probes.Read("texts")}");
        Result = 1;
        StopRoutines();
    }

    private string? FindFault() => faults.Surprise is { } fault ? "the game logged an error: " + fault : null;

    private string Tell(string problem) =>
        line < lines.Count ? $"{lines[line].Place}: {lines[line].Text.Trim()}: {problem}" : $"{name}: {problem}";

    private IEnumerator Run(PlayCommand command) => command.Name switch
    {
        "hands" or "click" or "drag" or "type" or "press" or "hold" or "down" or "up" or "stick" => Handle(command),
        "until" or "expect" or "print" or "keep" or "shot" => Observe(command),
        "tour" => command.Text(0) == "here" ? TourHere(command) : Tour(command),
        _ => Direct(command),
    };

    /// <summary>Works the commands about the script itself, and those that parts of the game have added.</summary>
    private IEnumerator Direct(PlayCommand command)
    {
        switch (command.Name)
        {
            case "wait":
                var rest = new Deadline(command.Number(0));
                yield return Wait.Seconds(command.Number(0));
                while (!rest.IsOver) yield return null;
                break;
            case "follow":
                // From now on the test plays what somebody writes to that file, line by line, until "close". He sees what fails and writes on. By the
                // game's own clock ("--clock fixed") time stands still while he thinks, and runs up to five times as fast while he plays.
                liveScript = new StreamReader(new FileStream(command.Text(0), FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite));
                break;
            case "close":
                if (liveScript is null) command.Fail("it follows nobody");
                liveScript?.Dispose();
                liveScript = null;
                break;
            case "play":
                command.Fail(liveScript is null ? "there is no such script beside this one, or it plays itself" : "only a script plays another one");
                break;
            case "fault":
                faults.Announce(command.Text(0));
                break;
            default:
                if (PlayCommands.Find(command.Name) is not { } act)
                {
                    command.Fail($"there is no such command here; others than a player's own are {string.Join(", ", PlayCommands.Names)}");
                    break;
                }
                var done = act(command);
                // In real time, because the command may wait for a server.
                var patience = Stopwatch.StartNew();
                do yield return null;
                while (!done.IsCompleted && patience.Elapsed.TotalSeconds < LongestWait);
                if (done.IsCompleted) done.GetAwaiter().GetResult();
                else command.Fail("it came to no end");
                break;
        }
    }

    /// <summary>Words of a line; a text in quotes is one word, and # starts a comment.</summary>
    private static List<string> Split(string line)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var quoted = false;
        var open = false;
        foreach (var letter in line)
        {
            if (letter == '"')
            {
                quoted = !quoted;
                open = true;
            }
            else if (!quoted && letter == '#')
            {
                break;
            }
            else if (!quoted && char.IsWhiteSpace(letter))
            {
                if (open) words.Add(word.ToString());
                word.Clear();
                open = false;
            }
            else
            {
                word.Append(letter);
                open = true;
            }
        }
        if (open) words.Add(word.ToString());
        return words;
    }

    /// <summary>A busy computer draws few frames in a second, so time is up only after a number of frames as well.</summary>
    private readonly struct Deadline(double seconds)
    {
        private const int FramesPerSecond = 10;
        private readonly double end = Clock.RealTime + seconds;
        private readonly double lastFrame = Clock.Frame + seconds * FramesPerSecond;

        public bool IsOver => Clock.Frame > lastFrame && Clock.RealTime > end;

        /// <summary>Whether so little time was left that a slower computer might have failed.</summary>
        public bool IsNear => Clock.Frame > lastFrame - seconds * FramesPerSecond / 3 && Clock.RealTime > end - seconds / 3;
    }

    private static void Try(PlayCommand command, Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault) when (fault is FormatException or IOException or UnauthorizedAccessException or BackendException)
        {
            command.Fail(fault.Message);
        }
        catch (Exception fault)
        {
            command.Fail($"it failed: {fault}");
        }
    }

    /// <summary>A line, and where it was written.</summary>
    private readonly record struct Line(string Text, string File, int Number)
    {
        public string Place => $"{File}:{Number}";
    }
}
