using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Desktop;

// The command "tour here": works every control that lies over the road, and those that open on the way, while the match goes on.
internal sealed partial class Playtest
{
    /// <summary>How often a control is looked for in vain before it is given up.</summary>
    private const int MostTries = 3;

    /// <summary>
    /// "tour here yesButton" works every control but that one, also those of panels that open on the way, and tries the way back. Each line that it
    /// prints names a control, after the one that opened it, and tells what came of the press.
    /// </summary>
    private IEnumerator TourHere(PlayCommand command)
    {
        var skipped = Enumerable.Range(1, command.Count - 1).Select(command.Text).ToHashSet();
        var scene = Scenes.Active.Name;
        Console.WriteLine($"{LocalizationService.Instance.Localization}, {hands}:");
        // For each control that was seen, the one that opened it; "" for those that were there from the start.
        var openers = Sight().ToDictionary(static path => path, static _ => "");
        var road = openers.Keys.ToArray();
        var (tried, flaws, vain) = (new HashSet<string>(), new HashSet<string>(), new Dictionary<string, int>());
        while (Scenes.Active.Name == scene)
        {
            TellFlaws(flaws);
            // What lies on top comes first, and what leads back comes last.
            var control = Focus.AllForMouse().Reverse().Where(IsNew).OrderBy(static one => one is Button { GoesBack: true }).FirstOrDefault();
            if (control is null)
            {
                // A control that was seen before may lie behind another one.
                var wanted = openers.Keys.FirstOrDefault(path => !tried.Contains(path) && !skipped.Contains(NameOf(path)) && vain.GetValueOrDefault(path) < MostTries);
                if (wanted is null) break;
                vain[wanted] = vain.GetValueOrDefault(wanted) + 1;
                yield return GoBack(road);
                // The controls that lead to it, the first one to press on top.
                var way = new Stack<string>();
                for (var at = openers[wanted]; at.Length > 0 && !way.Contains(at); at = openers.GetValueOrDefault(at, "")) way.Push(at);
                foreach (var step in way)
                    if (Find(step) is { } door && Find(wanted) is null) yield return Work(door, []);
                continue;
            }
            var (path, name, before) = (PathOf(control), control.Object.Name, Sight());
            tried.Add(path);
            openers.TryAdd(path, "");
            var (texts, value) = (Words(), ValueOf(control));
            var shapes = Eyes.Shapes().ToHashSet();
            yield return Wait.Seconds(0.2f);
            // What changes by itself, such as a clock, is no effect of the press.
            var restless = Eyes.Shapes().Where(shape => !shapes.Contains(shape)).Select(static shape => shape.Split(' ')[0]).ToHashSet();
            var eye = Camera.Main?.Transform.Position ?? default;
            var troubles = new List<string>();
            if (!control.Running) continue;
            yield return Work(control, troubles);
            if (Scenes.Active.Name != scene)
            {
                Console.WriteLine($"  {name}: scene {Scenes.Active.Name}");
                break;
            }
            var fresh = Words().Except(texts).Take(5).ToArray();
            var opened = Sight().Except(before).ToArray();
            foreach (var one in opened) openers.TryAdd(one, path);
            var effect = fresh.Length > 0 ? string.Join(" | ", fresh).ReplaceLineEndings(" ")
                : opened.Length > 0 ? "opens " + string.Join(", ", opened.Select(NameOf).Take(5))
                : before.Except(Sight()).Any() ? "closes"
                : Eyes.Shapes().Any(shape => !shapes.Contains(shape) && !restless.Contains(shape.Split(' ')[0])) ? "looks change"
                : !Equals(ValueOf(control), value) ? $"{value} becomes {ValueOf(control)}"
                : Vector3.Distance(eye, Camera.Main?.Transform.Position ?? default) > 0.3f ? "the view changes"
                : value is true ? "is chosen"
                : "NOTHING";
            Console.WriteLine($"  {(openers[path].Length > 0 ? NameOf(openers[path]) + " > " : "")}{name}: {string.Concat(troubles)}{effect}");
        }
        if (Scenes.Active.Name != scene) yield break;
        yield return GoBack(road);
        if (!IsThere(road)) Console.WriteLine("  NO WAY BACK from " + string.Join(", ", Sight().Select(NameOf).Take(8)));
        Console.WriteLine($"  worked {tried.Count}; never reached again: {string.Join(", ", openers.Keys.Where(path => !tried.Contains(path) && !skipped.Contains(NameOf(path))).Select(NameOf))}");

        bool IsNew(Control one)
        {
            if (skipped.Contains(one.Object.Name) || HasEnoughAlike(one)) return false;
            // A control that has a key of its own takes no focus: only a mouse presses it.
            return (hands == DeviceKind.Mouse || one.TakesFocus) && !tried.Contains(PathOf(one));
        }
    }

    /// <summary>Whether enough others of its kind stand before it: "Row1" and "Row2" are of one kind.</summary>
    private static bool HasEnoughAlike(Control control)
    {
        var kind = KindOf(control.Transform);
        return control.Transform.Parent is { } parent && parent.Children.TakeWhile(other => other != control.Transform).Count(other => KindOf(other) == kind) >= MostAlike;

        static string KindOf(Transform thing) => thing.Object.Name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
    }

    /// <summary>Presses a control, and gives it about a second to change the texts on the screen.</summary>
    private IEnumerator Work(Control control, List<string> troubles)
    {
        if (hands != DeviceKind.Mouse && !Focus.All().Contains(control)) yield return TakeFocus(control);
        yield return Reach(control, troubles);
        if (IsReached(control)) yield return Press(control);
        var texts = Words();
        var end = Clock.RealTime + 1;
        do yield return Wait.Seconds(0.3f);
        while (Clock.RealTime < end && Words().SetEquals(texts));
        yield return Wait.Seconds(0.3f);
    }

    /// <summary>Keys and gamepad drive the car. This presses what lets them move from button to button instead.</summary>
    private IEnumerator TakeFocus(Control control)
    {
        Action<bool>[] keys = hands == DeviceKind.Keyboard
            ? [static down => Devices.Feed(Key.Tab, down)]
            : [static down => Devices.Feed(PadButton.LeftStick, down), static down => Devices.Feed(PadButton.North, down)];
        foreach (var key in keys)
        {
            yield return Strike(key);
            yield return Wait.Seconds(0.3f);
            if (Focus.All().Contains(control)) yield break;
        }
    }

    /// <summary>Presses Escape until the controls on the road are in sight again.</summary>
    private IEnumerator GoBack(string[] road)
    {
        for (var steps = 0; steps < 5 && !IsThere(road); steps++)
        {
            yield return Strike(ButtonOf(Key.Escape));
            yield return Wait.Seconds(0.6f);
        }
    }

    // Some of the controls on the road come and go by themselves, so most of them are enough.
    private static bool IsThere(string[] road) => Sight().Count(road.Contains) * 5 >= road.Length * 4;

    private static Control? Find(string path) => Focus.AllForMouse().FirstOrDefault(one => PathOf(one) == path);

    /// <summary>The paths of all controls that can be pressed now.</summary>
    private static HashSet<string> Sight() => [.. Focus.AllForMouse().Select(PathOf)];

    private static string NameOf(string path) => path.TrimEnd('/').Split('/')[^1].Split('.')[0];

    /// <summary>Visible texts without numbers, which run by themselves.</summary>
    private static HashSet<string> Words() => [.. Eyes.Read().Where(static text => text.Any(char.IsLetter))];
}
