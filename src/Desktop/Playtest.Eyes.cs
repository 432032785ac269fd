using System.Globalization;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;

namespace Orvo.Desktop;

// What the script sees: texts on the screen, the game's values, and pictures to keep.
internal sealed partial class Playtest
{
    private IEnumerator Observe(PlayCommand command)
    {
        switch (command.Name)
        {
            // "until TEXT 5" or "until NAME = VALUE 5". Without the seconds it waits as long as a player would.
            case "until":
                var compares = command.Count > 2;
                var deadline = new Deadline(command.Count == 2 ? command.Number(1) : command.Count > 3 ? command.Number(3) : LongestWait);
                // A value may be missing until the part of the game that tells it has started.
                while (compares ? Objection(command) is not null : !Eyes.See(command.Text(0)))
                {
                    if (deadline.IsOver)
                    {
                        command.Fail((compares ? Objection(command) : null) ?? "it never appeared");
                        yield break;
                    }
                    yield return null;
                }
                if (deadline.IsNear) Console.WriteLine($"{Tell(command.Name)} came nearly too late");
                break;
            case "shot":
                var rested = Renderer.Rests;
                Renderer.Rests = false;
                // Mirrors and blur are made from the frames before, so a few have to be drawn first.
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
                if (Objection(command) is { } problem) command.Fail(problem);
                break;
            case "keep":
                // From now on NAME.gain tells how much it has grown.
                var (kept, before) = (command.Text(0), Number(Read(command.Text(0))));
                Probes.Add(kept + ".gain", () => TryNumber(Probes.Read(kept), out var now) ? now - before : null);
                break;
            case "print":
                Console.WriteLine($"{command.Text(0)}: {Read(command.Text(0))}");
                break;
        }
    }

    private static double Number(string value) => TryNumber(value, out var number) ? number : throw new FormatException($"\"{value}\" is no number");

    private static bool TryNumber(string? value, out double number) => double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    /// <summary>Why a value is not as the command wants it; null if it is. Two values of the game can be compared too.</summary>
    private static string? Objection(PlayCommand command)
    {
        var (name, order, wanted) = (command.Text(0), command.Text(1), command.Text(2));
        if (Probes.Read(name) is not { } value) return Unknown(name);
        // Only a word with a dot in it names another value. FPS, for one, is a view of the camera.
        if (wanted.Contains('.') && !wanted.Contains(' ') && !TryNumber(wanted, out _))
        {
            if (Probes.Read(wanted) is not { } other) return Unknown(wanted);
            wanted = other;
        }
        else if (order is ['<' or '>', ..] && !TryNumber(wanted, out _))
        {
            throw new FormatException($"\"{wanted}\" is no number");
        }
        // A value that is no number yet is neither more nor less than any other.
        var areNumbers = TryNumber(value, out var a) & TryNumber(wanted, out var b);
        var holds = order switch
        {
            "=" or "==" => areNumbers ? a == b : value == wanted,
            "!=" => areNumbers ? a != b : value != wanted,
            "<" => areNumbers && a < b,
            "<=" => areNumbers && a <= b,
            ">" => areNumbers && a > b,
            ">=" => areNumbers && a >= b,
            _ => throw new FormatException($"\"{order}\" compares nothing"),
        };
        return holds ? null : $"it is {value}";
    }

    private static string Read(string name) => Probes.Read(name) ?? throw new FormatException(Unknown(name));

    private static string Unknown(string name) => $"nothing is called {name}; there are {string.Join(", ", Probes.Names)}";
}
