using System.Globalization;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Match;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;

namespace Orvo.Desktop;

// A walk through a garage screen that leaves no button out, and tells what each one did.
internal sealed partial class Playtest
{
    /// <summary>Only so many entries of a long list are tried.</summary>
    private const int MostAlike = 10;

    /// <summary>Seconds in which a press has to show an effect, and a way back has to lead back.</summary>
    private const float Patience = 3;

    /// <summary>
    /// "tour 5 sell drive" works every control of screen 5 but "sell" and "drive" with what the script has in its hands, each time on the screen as
    /// it opens, then the controls that its tabs and buttons have brought there. Tells what came of it, which way back is missing, and what is wrong
    /// with the texts that appeared. "tour 222/6/body/bFront" gets there from screen 6 by two controls, for screens that need a subject.
    /// </summary>
    private IEnumerator Tour(PlayCommand command)
    {
        var route = command.Text(0).Split('/');
        if (!int.TryParse(route[0], CultureInfo.InvariantCulture, out var screen) || (route.Length > 1 && !int.TryParse(route[1], CultureInfo.InvariantCulture, out _)))
            throw new FormatException($"\"{command.Text(0)}\" is no screen");
        var skipped = Enumerable.Range(1, command.Count - 1).Select(command.Text).ToHashSet();
        var tried = new HashSet<string>();
        var flaws = new HashSet<string>();
        // The controls that the screen opens with.
        var first = Array.Empty<string>();
        // Controls that bring others onto the screen, such as tabs. They are opened one after another, once all others were tried.
        var doors = new Queue<string>();
        string? door = null;
        while (true)
        {
            if (!IsInGarage) yield return ComeHome(command);
            yield return Open();
            if (tried.Count == 0 && UiController.instance?.currentScreenID != screen)
            {
                command.Fail("it does not open");
                yield break;
            }
            TellFlaws(flaws);
            if (door is not null && Focus.All().FirstOrDefault(one => PathOf(one) == door) is { } opener)
            {
                yield return Reach(opener, []);
                yield return Press(opener);
                yield return Wait.Seconds(0.8f);
            }
            // One control is worked in each round.
            var signs = Focus.All().Select(SignOf).ToHashSet();
            var control = Focus.All().FirstOrDefault(one => !skipped.Contains(one.Object.Name) && IsAmongFirst(one) && tried.Add(SignOf(one)));
            if (control is null)
            {
                if (!doors.TryDequeue(out door)) yield break;
                Console.WriteLine($"  behind {door.Split('/')[^2]}:");
                continue;
            }
            var (name, path, goesBack) = (control.Object.Name, PathOf(control), control is Button { GoesBack: true });
            var troubles = new List<string>();
            yield return Reach(control, troubles);
            if (!IsReached(control))
            {
                Console.WriteLine($"  {name}: {string.Concat(troubles)}");
                continue;
            }
            // First the control shows that it lies under the pointer or has the focus, which is no effect of the press.
            yield return Wait.Seconds(0.3f);
            var (texts, shapes, value) = (Eyes.Read().ToArray(), Eyes.Shapes().Order().ToArray(), ValueOf(control));
            yield return Press(control);
            var flashes = false;
            // Another car takes a while to come, and longer if others use the machine.
            var end = Clock.RealTime + Patience;
            do
            {
                yield return Wait.Seconds(0.3f);
                flashes |= !Eyes.Shapes().Order().SequenceEqual(shapes);
            }
            while (CarManager.instance?.Building.CurrentValue == true || (Clock.RealTime < end && Eyes.Read().SequenceEqual(texts)));
            yield return Wait.Seconds(0.3f);
            if (!IsInGarage)
            {
                yield return Await(HasLoaded, command, "the next scene never came");
                Console.WriteLine($"  {name}: scene {Scenes.Active.Name}");
                continue;
            }
            var now = UiController.instance!.currentScreenID;
            var fresh = Eyes.Read().Except(texts).Take(6).ToArray();
            var effect = now != screen ? $"screen {now}"
                : fresh.Length > 0 ? string.Join(" | ", fresh).ReplaceLineEndings(" ")
                : flashes ? "looks change"
                : !Equals(ValueOf(control), value) ? $"{value} becomes {ValueOf(control)}"
                : value is true ? "is chosen"
                : Focus.IsTyping ? "takes letters"
                : "NOTHING";
            Console.WriteLine($"  {name}: {string.Concat(troubles)}{effect}");
            TellFlaws(flaws);
            if (hands != DeviceKind.Mouse && !goesBack && Focus.Current is Button { GoesBack: true } && Focus.All().Any(static one => one is not (Button { GoesBack: true } or Button { IsAside: true })))
                Console.WriteLine("    BEGINS ON THE WAY BACK");
            var bringsMore = (control is Toggle && fresh.Length > 0) || Focus.All().Any(one => !signs.Contains(SignOf(one)));
            if (door is null && now == screen && !IsAsked && !Focus.IsTyping && !ScreenKeyboard.IsOpen && bringsMore) doors.Enqueue(path);
            if (goesBack || screen == ScreenId.Main || IsBack()) continue;
            yield return TryWayBack();
        }

        // Opens the screen until it looks as it did at first.
        IEnumerator Open()
        {
            for (var tries = 0; tries < 5; tries++)
            {
                UiController.instance?.SwitchScreen(ScreenId.Main);
                yield return Wait.Seconds(0.2f);
                UiController.instance?.SwitchScreen(route.Length > 1 ? int.Parse(route[1], CultureInfo.InvariantCulture) : screen);
                yield return Wait.Seconds(0.8f);
                foreach (var step in route.Skip(2))
                {
                    if (Focus.All().FirstOrDefault(one => one.Object.Name == step) is not { } gate) continue;
                    yield return Reach(gate, []);
                    yield return Press(gate);
                    yield return Wait.Seconds(0.8f);
                }
                var names = Focus.All().Select(PathOf).ToArray();
                if (first.Length == 0 && !IsAsked) first = names;
                // Half of the controls that were there at first are enough to know the screen again.
                if (names.Count(first.Contains) * 2 >= first.Length && !IsAsked) break;
                if (tries == 3 && !IsAsked)
                {
                    // Something that was bought has changed the screen for good.
                    first = names;
                    break;
                }
                // Something still lies over the screen.
                yield return Strike(ButtonOf(Key.Escape));
                yield return Wait.Seconds(0.4f);
            }
        }

        // Presses Escape until the screen is back, and tells where that leads if it does not come back.
        IEnumerator TryWayBack()
        {
            var back = new List<int>();
            for (var steps = 0; steps < 3 && !IsBack() && IsInGarage; steps++)
            {
                yield return Strike(ButtonOf(Key.Escape));
                // A screen that waits for the server takes a while, too.
                var end = Clock.RealTime + Patience;
                do yield return Wait.Seconds(0.4f);
                while (Clock.RealTime < end && !IsBack());
                back.Add(UiController.instance?.currentScreenID ?? 0);
            }
            if (IsInGarage && !IsBack()) Console.WriteLine($"    BACK LEADS TO {string.Join(", ", back)}");
        }

        // The control that was pressed may be gone for good, such as a prize that was taken. Any other one shows that the screen is back.
        bool IsBack() => UiController.instance?.currentScreenID == screen
            && Focus.All().Any(one => one is not Button { GoesBack: true } && first.Any(known => known.Contains($"/{one.Object.Name}.")));
    }

    private static IEnumerator Await(Func<bool> isThere, PlayCommand command, string otherwise)
    {
        var deadline = new Deadline(LongestWait);
        while (!deadline.IsOver && !isThere()) yield return null;
        if (!isThere()) command.Fail(otherwise);
    }

    private static IEnumerator ComeHome(PlayCommand command)
    {
        yield return Await(HasLoaded, command, "the next scene never came");
        yield return Wait.Seconds(2);
        if (MatchCarSpawner.Instance.Alive() is { } match) yield return match.StartRoutine(match.ExitGame());
        else SceneLoader.Open(OrvoSettings.Instance.GarageSceneNameIgnoreRoulette);
        yield return Await(static () => IsInGarage, command, "no way leads to the garage");
        yield return Wait.Seconds(2);
    }

    /// <summary>Points at a control or brings the focus to it, and does not press it yet.</summary>
    /// <param name="troubles">Takes up what goes wrong on the way.</param>
    private IEnumerator Reach(Control control, List<string> troubles)
    {
        if (hands != DeviceKind.Mouse) return Walk(control, troubles);
        return Point();

        IEnumerator Point()
        {
            Focus.Show(control);
            yield return Wait.Seconds(0.2f);
            var place = Focus.PlaceOf(control);
            // Not in the middle: if the value lies there already, a press would change nothing.
            if (control is Slider or ColorPicker) place.X += control.Rect.Width * Screen.Width / Canvas.Width / 4;
            Devices.FeedPointer(place, place - Devices.Pointer);
            yield return null;
        }
    }

    private bool IsReached(Control control) => hands == DeviceKind.Mouse || Focus.Current == control;

    private IEnumerator Press(Control control)
    {
        yield return Strike(hands == DeviceKind.Mouse ? PressMouse : ButtonOf(KeyOf(control)));
        if (hands == DeviceKind.Mouse || control is not ColorPicker) yield break;
        // Enter only takes the picker up. Down changes its value, and Escape lets it go.
        foreach (var key in (Key[])[Key.Down, Key.Escape]) yield return Strike(ButtonOf(key));
    }

    /// <summary>Walks to a control by arrows or the cross from where the screen puts the focus, as a player must.</summary>
    private IEnumerator Walk(Control control, List<string> troubles)
    {
        var blocked = new HashSet<(Control?, Key)>();
        for (var step = 0; step < MostSteps && control.Running; step++)
        {
            var key = Focus.Towards(control, blocked);
            if (key == Key.Enter) yield break;
            if (key == Key.None) break;
            var before = Focus.Current;
            yield return Strike(ButtonOf(key));
            if (!Focus.IsShown) troubles.Add("FOCUS HIDDEN ");
            if (Focus.Current == before && !Focus.HasScrolled) blocked.Add((before, key));
        }
        troubles.Add($"NO WAY from {Focus.Current?.Object.Name ?? "nowhere"} ");
    }

    private static Key KeyOf(Control control) => control switch
    {
        Slider { Fraction: < 1 } or Pages => Key.Right,
        Slider or RangeSlider => Key.Left,
        _ => Key.Enter,
    };

    private static void TellFlaws(HashSet<string> known)
    {
        foreach (var flaw in Eyes.Flaws())
            if (known.Add(flaw)) Console.WriteLine("    FLAW " + flaw);
    }

    private static object? ValueOf(Control control) => control switch
    {
        Toggle toggle => toggle.Value,
        Slider slider => slider.Value,
        RangeSlider range => range.Value,
        ColorPicker picker => picker.Value,
        Pages pages => pages.Current,
        _ => null,
    };

    private static bool HasLoaded() => Scenes.Active.Name != OrvoSettings.Instance.loadingSceneName;

    private static bool IsInGarage => UiController.instance is not null && Scenes.Active.Name == OrvoSettings.Instance.GarageSceneNameIgnoreRoulette;

    private static bool IsAsked => ConfirmationController.instance is { Running: true };

    private static bool IsAmongFirst(Control control) =>
        control.Transform.Parent is not { } parent || parent.Children.Take(MostAlike).Contains(control.Transform);

    /// <summary>
    /// Tells controls apart by their place and their words: a row that another tab fills anew is another control. Numbers don't count, as a clock may
    /// run in them.
    /// </summary>
    private static string SignOf(Control control) => PathOf(control)
        + string.Concat(control.Object.GetInChildren<Label>().SelectMany(static label => label.Read).Where(char.IsLetter));

    /// <summary>The names of a control and all above it but the topmost, each with its place among its siblings and a slash after it.</summary>
    private static string PathOf(Control control)
    {
        var path = "";
        for (var at = control.Transform; at.Parent is { } parent; at = parent) path = $"{at.Object.Name}.{at.SiblingIndex}/{path}";
        return path;
    }
}
