using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Garage;

namespace Orvo.Desktop;

// A walk through a garage screen that leaves no button out, and tells what each one did.
internal sealed partial class Playtest
{
    /// <summary>Of a long list, so many entries stand for all.</summary>
    private const int MostAlike = 8;

    private const float Patience = 2;

    /// <summary>"tour 5 sell drive": every control of screen 5 but these is pressed, each time on the screen as it opens.</summary>
    private static IEnumerator Tour(PlayCommand command)
    {
        var screen = (int)command.Number(0);
        var left = Enumerable.Range(1, command.Count - 1).Select(command.Text).ToHashSet();
        var tried = new HashSet<string>();
        var first = Array.Empty<string>();
        while (true)
        {
            for (var tries = 0; tries < 5; tries++)
            {
                UiController.instance!.SwitchScreen(1);
                yield return Wait.Seconds(0.2f);
                UiController.instance!.SwitchScreen(screen);
                yield return Wait.Seconds(0.8f);
                var names = Focus.All().Select(PathOf).ToArray();
                if (first.Length == 0) first = names;
                if (names.Count(first.Contains) * 2 >= first.Length) break;
                // Something lies over it still.
                yield return Strike(down => Devices.Feed(Key.Escape, down));
                yield return Wait.Seconds(0.4f);
            }
            var control = Focus.All().FirstOrDefault(one => !left.Contains(one.Object.Name) && tried.Add(PathOf(one)) && IsOneOfFew(one));
            if (control is null) yield break;
            var name = control.Object.Name;
            var (texts, shapes) = (Eyes.Read().ToArray(), Eyes.Shapes().ToArray());
            Focus.Show(control);
            yield return Wait.Seconds(0.2f);
            yield return Strike(down => Devices.Feed(control is Slider ? Key.Right : Key.Enter, down));
            // Another car, for one, takes its time to come.
            var end = Clock.RealTime + Patience;
            do yield return Wait.Seconds(0.3f);
            while (Clock.RealTime < end && Eyes.Read().SequenceEqual(texts));
            yield return Wait.Seconds(0.3f);
            if (Scenes.Active.Name != "Old_Garage")
            {
                Console.WriteLine($"  {name}: scene {Scenes.Active.Name}");
                yield return Wait.Seconds(1);
                Scenes.Load("Old_Garage");
                while (UiController.instance is null) yield return null;
                yield return Wait.Seconds(2);
                continue;
            }
            var now = UiController.instance!.currentScreenID;
            var fresh = Eyes.Read().Except(texts).Take(6).ToArray();
            var effect = now != screen ? $"screen {now}"
                : fresh.Length > 0 ? string.Join(" | ", fresh).ReplaceLineEndings(" ")
                : !Eyes.Shapes().Order().SequenceEqual(shapes.Order()) ? "looks change"
                : "NOTHING";
            Console.WriteLine($"  {name}: {effect}");
        }
    }

    private static bool IsOneOfFew(Control control) =>
        control.Transform.Parent is not { } parent || parent.Children.Take(MostAlike).Contains(control.Transform);

    private static string PathOf(Control control)
    {
        var path = "";
        for (var at = control.Transform; at.Parent is { } parent; at = parent) path = $"{at.Object.Name}.{at.SiblingIndex}/{path}";
        return path;
    }
}
