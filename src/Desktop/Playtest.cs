using System.Globalization;
using System.Text;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Desktop;

/// <summary>Plays the game from a text file, one command a line, as a player would. An error that the script did not announce ends it.</summary>
internal sealed partial class Playtest : Component
{
    private const float FirstWait = 30;
    private List<string> lines = [];
    private StreamReader? pen;
    private string name = "";
    private string folder = "";
    private readonly List<string> fingers = [];
    private readonly FaultWatch faults = new();
    private int line;

    /// <summary>Somebody writes the script while it plays.</summary>
    public bool IsLive => pen is not null;

    /// <summary>He has not written on yet.</summary>
    public bool IsThinking => line == lines.Count && !ReadOn();

    /// <summary>0 when every command worked, 1 when one failed, null while it plays.</summary>
    public int? Result { get; private set; }

    public static Playtest Start(string path)
    {
        var thing = new SceneObject("Playtest");
        thing.Survive();
        return thing.Add<Playtest>(test =>
        {
            test.lines = [.. Read(path)];
            test.name = Path.GetFileName(path);
            test.folder = Environment.CurrentDirectory;
        });
    }

    /// <summary>The script with those that it plays in between: "play FILE", from its own folder.</summary>
    private static IEnumerable<string> Read(string path) => File.ReadLines(path).SelectMany(line =>
        Split(line) is ["play", var other] ? Read(Path.Combine(Path.GetDirectoryName(Path.GetFullPath(path))!, other)) : [line]);

    /// <summary>The status of the whole script. The game may end with its last command, but not before, and without a fault.</summary>
    public int Close()
    {
        faults.Dispose();
        if (Result is 1) return 1;
        var isWhole = Result is 0 || lines.Skip(line + 1).All(static rest => Split(rest).Count == 0);
        var problem = FindFault() ?? (isWhole ? null : "the game ended here");
        if (problem is null && faults.Missing is { } missing) problem = $"the error \"{missing}\" never came";
        Console.WriteLine(problem is null ? $"{name}: played to the end" : Tell(problem));
        return problem is null ? 0 : 1;
    }

    protected override void OnStart() => StartRoutine(Play());

    protected override void OnFrame()
    {
        if (Result is null && pen is null && FindFault() is { } fault) Fail(fault);
    }

    private IEnumerator Play()
    {
        // A player too sees the first picture before he acts.
        yield return Wait.EndOfFrame;
        yield return null;
        for (line = 0; line < lines.Count || pen is not null; line++)
        {
            while (line == lines.Count && !ReadOn()) yield return null;
            var words = Split(lines[line]);
            if (words.Count == 0) continue;
            var command = new PlayCommand(words);
            // Under the sign to wait nothing can be pressed, and a player sees that.
            var deadline = new Deadline(FirstWait);
            while (command.Name is "click" or "press" && AnimationManager.IsWaiting && !deadline.IsOver()) yield return null;
            IEnumerator? steps = null;
            var problem = Try(() => steps = Run(command));
            while (problem is null && steps is not null)
            {
                var more = false;
                problem = Try(() => more = steps.MoveNext()) ?? command.Problem;
                if (!more) break;
                yield return steps.Current;
            }
            var found = problem ?? command.Problem;
            if (pen is not null)
            {
                Console.WriteLine(found is null ? $"{name}:{line + 1}: done" : Tell(found));
                continue;
            }
            if (found is null) continue;
            Fail(found);
            yield break;
        }
        Result = 0;
    }

    private bool ReadOn()
    {
        if (pen!.ReadLine() is not { } written) return false;
        lines.Add(written);
        return true;
    }

    private void Fail(string problem)
    {
        Console.WriteLine(Tell(problem));
        Result = 1;
        StopRoutines();
    }

    private string? FindFault() => faults.Surprise is { } fault ? "the game logged an error: " + fault : null;

    private string Tell(string problem) =>
        line < lines.Count ? $"{name}:{line + 1}: {lines[line].Trim()}: {problem}" : $"{name}: {problem}";

    private IEnumerator Run(PlayCommand command)
    {
        switch (command.Name)
        {
            case "wait":
                yield return Wait.Seconds(command.Number(0));
                break;
            case "until":
                var compares = command.Count > 2;
                var deadline = new Deadline(command.Count == 2 ? command.Number(1) : command.Count > 3 ? command.Number(3) : FirstWait);
                while (compares ? !Holds(command) : !Eyes.See(command.Text(0)))
                {
                    if (deadline.IsOver())
                    {
                        command.Fail(compares ? $"it is still {Read(command, command.Text(0))}" : "it never appeared");
                        yield break;
                    }
                    yield return null;
                }
                break;
            case "hands":
                TakeUp(command);
                break;
            case "click" when hands != DeviceKind.Mouse:
                yield return StartRoutine(Await(command));
                yield return StartRoutine(Reach(command));
                break;
            case "click":
                yield return StartRoutine(Await(command));
                if (Place(command) is not { } place) break;
                Devices.FeedPointer(place, place - Devices.Pointer);
                yield return null;
                Devices.Feed(MouseButton.Left, true);
                yield return null;
                yield return null;
                Devices.Feed(MouseButton.Left, false);
                yield return null;
                yield return null;
                break;
            case "drag":
                if (Place(command) is not { } from) break;
                // Not every widget is dragged by its middle.
                if (command.Count > 3) from += new Vector2(command.Number(3), command.Number(4));
                var way = new Vector2(command.Number(1), command.Number(2));
                Devices.FeedPointer(from, from - Devices.Pointer);
                yield return null;
                Devices.Feed(MouseButton.Left, true);
                yield return null;
                const int Steps = 12;
                for (var i = 1; i <= Steps; i++)
                {
                    Devices.FeedPointer(from + way * i / Steps, way / Steps);
                    yield return null;
                }
                Devices.Feed(MouseButton.Left, false);
                yield return null;
                yield return null;
                break;
            case "type":
                Devices.FeedText(command.Text(0));
                yield return null;
                yield return null;
                break;
            case "press":
                yield return StartRoutine(Strike(ButtonOf(command)));
                break;
            case "hold":
                var held = ButtonOf(command);
                held(true);
                yield return Wait.Seconds(command.Number(1));
                held(false);
                yield return null;
                break;
            case "down" or "up":
                if (IsKey(command)) ButtonOf(command)(command.Name == "down");
                else PutFinger(command);
                break;
            case "stick":
                // A trigger too: "stick RightTrigger 1" is full throttle.
                Devices.Feed(command.One<PadAxis>(0), command.Number(1));
                yield return null;
                break;
            case "shot":
                var rested = Renderer.Rests;
                Renderer.Rests = false;
                // What follows a frame before, such as mirrors and blur, needs some to settle.
                for (var frame = 0; rested && frame < 3; frame++) yield return null;
                yield return Wait.EndOfFrame;
                if (!Renderer.IsOn) command.Fail("there is no window to take a picture of");
                else Pictures.Save(Renderer.Capture(), Path.Combine(folder, command.Text(0)));
                Renderer.Rests = rested;
                break;
            case "expect" when command.Count == 1:
                if (!Eyes.See(command.Text(0))) command.Fail("it is not to be seen");
                break;
            case "expect":
                if (!Holds(command)) command.Fail($"it is {Read(command, command.Text(0))}");
                break;
            case "die":
                // As if the power went: nothing is saved, nobody is told.
                Console.WriteLine("died");
                App.Leave(0);
                break;
            case "tour" when command.Text(0) == "here":
                yield return StartRoutine(TourHere(command));
                break;
            case "tour":
                yield return StartRoutine(Tour(command));
                break;
            case "language":
                LocalizationService.Instance.Localization = command.Text(0);
                yield return null;
                break;
            case "follow":
                // From now on it plays what is written to that file, line by line, until "close": someone sits there, who sees what fails and goes on.
                // By the game's own clock ("--clock fixed") time stands still while he thinks, and runs up to five times as fast while he plays.
                pen = new StreamReader(new FileStream(command.Text(0), FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite));
                break;
            case "close":
                pen?.Dispose();
                pen = null;
                break;
            case "fault":
                faults.Announce(command.Text(0));
                break;
            case "keep":
                // From now on NAME.gain tells how much it has grown.
                var (kept, before) = (command.Text(0), Number(Read(command, command.Text(0))));
                Probes.Add(kept + ".gain", () => Number(Probes.Read(kept)!) - before);
                break;
            case "print":
                Console.WriteLine($"{command.Text(0)}: {Read(command, command.Text(0))}");
                break;
            default:
                if (PlayCommands.Find(command.Name) is not { } act)
                {
                    command.Fail($"there is no such command here; others than a player's own are {string.Join(", ", PlayCommands.Names)}");
                    break;
                }
                var done = act(command);
                do yield return null;
                while (!done.IsCompleted);
                done.GetAwaiter().GetResult();
                break;
        }
    }

    /// <summary>As a player does, it presses a thing when it has come and stands still.</summary>
    private static IEnumerator Await(PlayCommand command)
    {
        var deadline = new Deadline(10);
        Vector2? before = null;
        while (!deadline.IsOver())
        {
            var place = Eyes.Find(command.Text(0)) ?? PlaceOfThing(command.Text(0));
            if (place is not null && (place == before || Eyes.Find(command.Text(0)) is null)) yield break;
            before = place;
            yield return null;
        }
    }

    private static Vector2? Place(PlayCommand command)
    {
        var place = Eyes.Find(command.Text(0)) ?? PlaceOfThing(command.Text(0));
        if (place is null) command.Fail("there is nothing like it to press");
        return place;
    }

    /// <summary>Where the player sees something that is no widget, but stands in the world.</summary>
    private static Vector2? PlaceOfThing(string name) =>
        Scenes.Find(name, hidden: false) is { } thing && thing.Get<Rect>() is null && Camera.Main?.ToScreen(thing.Transform.Position) is { Z: > 0 } place
            ? new Vector2(place.X, place.Y)
            : null;

    private static double Number(string value) => double.Parse(value, CultureInfo.InvariantCulture);

    private static bool Holds(PlayCommand command)
    {
        var value = Read(command, command.Text(0));
        // Two values of the game can be compared too.
        // Only what has a dot in it can be another probe: FPS is a view of the camera.
        var wanted = command.Text(2).Contains('.') ? Probes.Read(command.Text(2)) ?? command.Text(2) : command.Text(2);
        var order = double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var a)
            && double.TryParse(wanted, NumberStyles.Float, CultureInfo.InvariantCulture, out var b)
                ? a.CompareTo(b)
                : string.CompareOrdinal(value, wanted);
        return command.Text(1) switch
        {
            "=" or "==" => order == 0,
            "!=" => order != 0,
            "<" => order < 0,
            "<=" => order <= 0,
            ">" => order > 0,
            ">=" => order >= 0,
            var other => throw new FormatException($"\"{other}\" compares nothing"),
        };
    }

    /// <summary>Lays a finger on a widget, or lifts it again; several can lie at once.</summary>
    private void PutFinger(PlayCommand command)
    {
        const int FirstFinger = 10;
        var finger = fingers.IndexOf(command.Text(0));
        if (command.Name == "down" && finger < 0)
        {
            if (Place(command) is not { } place) return;
            fingers.Add(command.Text(0));
            Devices.FeedTouch(FirstFinger + fingers.Count - 1, place, TouchPhase.Began);
        }
        else if (command.Name == "up" && finger >= 0)
        {
            Devices.FeedTouch(FirstFinger + finger, Place(command) ?? Vector2.Zero, TouchPhase.Ended);
            fingers[finger] = "";
        }
    }

    private static string Read(PlayCommand command, string probe)
    {
        if (Probes.Read(probe) is { } value) return value;
        command.Fail($"nothing is called {probe}; there are {string.Join(", ", Probes.Names)}");
        return "";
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

    /// <summary>On a busy computer less happens in a second, so a few frames must have passed for each.</summary>
    private sealed class Deadline(double seconds)
    {
        private const int FramesPerSecond = 10;
        private readonly double end = Clock.RealTime + seconds;
        private double frames = seconds * FramesPerSecond;

        /// <summary>To be asked once a frame.</summary>
        public bool IsOver() => --frames < 0 && Clock.RealTime > end;
    }

    private static string? Try(Action action)
    {
        try
        {
            action();
            return null;
        }
        catch (Exception fault) when (fault is FormatException or IOException or UnauthorizedAccessException)
        {
            return fault.Message;
        }
    }
}
