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
            case "until":
                var compares = command.Count > 2;
                var deadline = new Deadline(command.Count == 2 ? command.Number(1) : command.Count > 3 ? command.Number(3) : LongestWait);
                while (compares ? !Holds(command) : !Eyes.See(command.Text(0)))
                {
                    if (deadline.IsOver)
                    {
                        command.Fail(compares ? $"it is still {Read(command, command.Text(0))}" : "it never appeared");
                        yield break;
                    }
                    yield return null;
                }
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
            case "keep":
                // From now on NAME.gain tells how much it has grown.
                var (kept, before) = (command.Text(0), Number(Read(command, command.Text(0))));
                Probes.Add(kept + ".gain", () => Number(Probes.Read(kept)!) - before);
                break;
            case "print":
                Console.WriteLine($"{command.Text(0)}: {Read(command, command.Text(0))}");
                break;
        }
    }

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

    private static string Read(PlayCommand command, string probe)
    {
        if (Probes.Read(probe) is { } value) return value;
        command.Fail($"nothing is called {probe}; there are {string.Join(", ", Probes.Names)}");
        return "";
    }
}
