/*
 * Runs play scripts inside the test process, against small scenes that the tests build themselves.
 * Each test may first register probes, which a script reads by name, and commands, which it calls
 * by their first word; then it hands the script's lines to Play. Play writes them to a file,
 * starts a Playtest and advances the Loop frame by frame until there is a result. It returns the
 * exit status and what was written to the console meanwhile. The Loop and the Console are shared
 * by the whole process, so the tests reset the one and give back the other.
 */
using System.Diagnostics;
using Orvo.Contract;
using Orvo.Desktop;
using Orvo.Engine;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Roulettes;
using Orvo.Game.Shell;
using Orvo.Online.Backend;

namespace Orvo.Tests.Desktop;

/// <summary>What play scripts do, and the words with which they fail.</summary>
[Collection(nameof(Loop))]
public sealed class PlaytestTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so each has a script file of its own. Its name is
    /// part of the expected messages.
    /// </summary>
    private readonly string script = Path.GetTempFileName();

    /// <summary>
    /// Nothing that an earlier test left in the Loop may run in this one.
    /// </summary>
    public PlaytestTests() => Loop.Reset();

    public void Dispose()
    {
        Loop.Reset();
        File.Delete(script);
    }

    private sealed class Faulty : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken on purpose");
    }

    /// <summary>
    /// The component throws while the script waits, and the command then under way takes the blame,
    /// hence ":1: wait 100". In the second case the fault line has announced the text, so the same
    /// error is accepted and the status is 0.
    /// </summary>
    [Theory]
    [InlineData("wait 100", 1, ":1: wait 100: the game logged an error: Faulty on Broken: InvalidOperationException")]
    [InlineData("fault \"Faulty on Broken\"\nwait 1", 0, "played to the end")]
    public void A_component_that_throws_fails_the_script_unless_it_was_announced(string lines, int status, string told)
    {
        var (result, output) = Play(lines, static () => new SceneObject("Broken").Add<Faulty>());
        Assert.Equal(status, result);
        Assert.Contains(told, output);
    }

    /// <summary>
    /// The command ends only after a real delay of 20 ms. "expect cups = 1" can hold only if the
    /// script waits for the command's task before it takes the next line. A refusal, or a word that
    /// Text(0) doesn't find, ends the script at the command's own line.
    /// </summary>
    [Theory]
    [InlineData("brew tea\nexpect cups = 1", 0, "played to the end")]
    [InlineData("brew coffee\nwait 1", 1, ":1: brew coffee: there is only tea")]
    [InlineData("wait 1\nbrew", 1, ":2: brew: a word is missing")]
    public void A_subsystem_s_own_command_is_waited_for_and_may_refuse(string lines, int status, string told)
    {
        var cups = 0;
        Probes.Add("cups", () => cups);
        PlayCommands.Add("brew", async command =>
        {
            await Task.Delay(20, TestContext.Current.CancellationToken);
            if (command.Text(0) == "tea") cups++;
            else command.Fail("there is only tea");
        });
        var (result, output) = Play(lines);
        Assert.Equal(status, result);
        Assert.Contains(told, output);
    }

    /// <summary>
    /// Each case is one line and the reason it must give. Words are checked as well as deeds: "NaN"
    /// is refused although .NET can parse it as a double, and a probe that gives null is read as
    /// empty text, which is no number either.
    /// </summary>
    [Theory]
    [InlineData("wait NaN", "\"NaN\" is no number")]
    [InlineData("press 2", "there is no key \"2\"")]
    [InlineData("type tea", "nothing here takes letters")]
    [InlineData("up Kettle", "no finger lies there")]
    [InlineData("click Kettle while hot", "\"while\" tells nothing about a click")]
    [InlineData("until spoons = 1 1", "nothing is called spoons")]
    [InlineData("expect kettle.heat > cold", "\"cold\" is no number")]
    [InlineData("expect kettle.heat != oven.heat", "nothing is called oven.heat")]
    [InlineData("keep kettle.label", "\"\" is no number")]
    [InlineData("play nowhere.txt", "there is no such script")]
    [InlineData("close", "it follows nobody")]
    [InlineData("order coffee", "This isn't for sale.")]
    [InlineData("pour", "there is no pot here")]
    public void A_command_that_cannot_be_carried_out_ends_the_script_with_the_reason(string line, string told)
    {
        Probes.Add("kettle.heat", static () => 80);
        Probes.Add("kettle.label", static () => null);
        PlayCommands.Add("order", Order);
        // The scene holds no object named Pot, so Need fails and builds its message from the
        // second argument: "there is no pot here".
        PlayCommands.Add("pour", static command => command.Need(static () => Scenes.Find("Pot", hidden: false), "pot"));
        var (status, output) = Play("wait 0.1\n" + line);
        Assert.Equal(1, status);
        Assert.Contains($"{Path.GetFileName(script)}:2: {line}: {told}", output);
    }

    /// <summary>
    /// In a script of its own a refused command is the end, but here the lines come from a followed
    /// file: both refusals are printed, the later lines still run, and "close" ends the following
    /// with status 0.
    /// </summary>
    [Fact]
    public void A_followed_file_may_hold_refused_commands_and_the_script_goes_on()
    {
        PlayCommands.Add("order", Order);
        var written = script + ".lines";
        File.WriteAllText(written, "order coffee\nclick Kettle while hot\nwait 0.1\nclose");
        var (status, output) = Play($"follow {written}");
        File.Delete(written);
        Assert.Contains("order coffee: This isn't for sale.", output);
        Assert.Contains("\"while\" tells nothing about a click", output);
        Assert.Equal(0, status);
    }

    /// <summary>The wheel turns as fast as the hand moved it, also when the computer hangs for a moment during the throw.</summary>
    [Fact]
    public void A_hand_throws_the_prize_wheel_however_long_frames_last()
    {
        // The wheel must report exactly 60 throws, one for each drag; a throw that is missed or
        // counted twice fails the test. The fixed seed gives the same row of frame lengths in each
        // run.
        const int Times = 60;
        var (draw, thrown) = (new Random(7), 0);
        Screen.Resize(1920, 1080);
        // In between the wheel comes to rest.
        var (status, output) = Play(string.Concat(Enumerable.Repeat("drag wheelGrip 0 -345 105 330\nwait 6\n", Times)), () =>
        {
            var wheel = PrizeWheel.Make();
            wheel.Thrown.Add(_ => thrown++);
            // About three frames in four last 1/30 s; the others last anything up to 1.2 s, which
            // stands for a computer that hangs.
            Canvas.Create("canvas").Holds(wheel.Pin(Place.Middle));
        }, () => draw.Next(4) > 0 ? 1 / 30.0 : 1.2 * draw.NextDouble());
        Assert.Contains("played to the end", output);
        Assert.Equal((0, Times), (status, thrown));
    }

    /// <summary>
    /// Notes how far each touch had moved when it ended.
    /// </summary>
    private sealed class Onlooker : Component
    {
        public List<string> Seen { get; } = [];

        protected override void OnFrame() => Seen.AddRange(Devices.Touches.Where(static touch => touch.Phase == TouchPhase.Ended).Select(static touch => $"{touch.Move.Length()} pixels"));
    }

    /// <summary>
    /// The click must not stand still: its touch ends 2 pixels from where it began. Escape is heard
    /// once as a fresh stroke and twice as a repeated one before Down follows.
    /// </summary>
    [Fact]
    public void A_script_moves_its_hand_while_it_clicks_and_holds_keys_until_they_repeat()
    {
        Screen.Resize(1920, 1080);
        Onlooker onlooker = null!;
        void Hear(Stroke stroke) => onlooker.Seen.Add(stroke.IsRepeated ? $"{stroke.Key} again" : $"{stroke.Key}");
        // The event is static and would outlive the test, so the handler is taken off again below.
        // It uses the onlooker, which exists only once Play has called the action that builds the
        // scene.
        Devices.KeyPressed += Hear;
        var (status, _) = Play("click buy\npress Escape\npress Down", () =>
        {
            Canvas.Create("canvas").Holds(Kit.Button("buy", static () => { }).Pin(Place.Middle));
            onlooker = new SceneObject("Onlooker").Add<Onlooker>();
        });
        Devices.KeyPressed -= Hear;
        Assert.Equal(0, status);
        Assert.Equal(["2 pixels", "Escape", "Escape again", "Escape again", "Down"], onlooker.Seen);
    }

    /// <summary>The garage may stand already while the loading screen's picture still lies over it.</summary>
    [Fact]
    public void A_script_presses_a_button_and_not_the_tip_of_the_loading_screen_with_the_same_word()
    {
        // The same word stands on the button and in the tip. The loading picture lies on a canvas
        // of order 1 above the garage and is destroyed after one second, so the click has to find
        // its way to the button, which must be pressed exactly once.
        const string Word = "Friends";
        Screen.Resize(1920, 1080);
        var pressed = 0;
        var (status, _) = Play($"click {Word}", () =>
        {
            Canvas.Create("Garage").Holds(Kit.Button("", () => pressed++, Word).Pin(Place.Middle));
            var loading = SceneLoader.MakeLoadingScreen(hasBoard: false);
            loading.Enabled = false;
            var picture = Canvas.Create("Loading", 1).Holds(loading);
            loading.Object.GetInChildren<Label>().First(static label => label.Object.Name == "tipsText").Text = $"{Word} see your room.";
            loading.After(1, picture.Object.Destroy);
        });
        Assert.Equal((0, 1), (status, pressed));
    }

    /// <summary>
    /// Refuses in a later frame and by an exception, not by Fail; the message of the BackendError
    /// must still become the reason that the script gives.
    /// </summary>
    private static async Task Order(PlayCommand command)
    {
        await Loop.NextFrame();
        throw new BackendException(new BackendError { ErrorMessage = "This isn't for sale." });
    }

    /// <param name="meanwhile">What is done once, when the script has just begun.</param>
    /// <param name="frame">The seconds of each frame, where they are not 0.02.</param>
    private (int Status, string Output) Play(string lines, Action? meanwhile = null, Func<double>? frame = null)
    {
        // The console is redirected before the playtest starts, so that its first words are
        // caught, and given back in the finally block even if a frame throws.
        File.WriteAllText(script, lines);
        var (console, output) = (Console.Out, new StringWriter());
        Console.SetOut(output);
        try
        {
            var playtest = Playtest.Start(script);
            // Five frames of 0.02 s let the script run for 0.1 s before the scene is built.
            for (var i = 0; i < 5; i++) Loop.Advance(0.02);
            meanwhile?.Invoke();
            // The limit is two minutes of real time, however much game time the frames add up to.
            // It keeps a script that never ends from hanging the test run.
            var patience = Stopwatch.StartNew();
            while (playtest.Result is null && patience.Elapsed.TotalMinutes < 2)
            {
                var seconds = frame?.Invoke() ?? 0.02;
                // The hand moves before the frame and by the same seconds, so that the frame sees
                // the touch where it belongs at that time.
                playtest.MoveHand(seconds);
                Loop.Advance(seconds);
            }
            return (playtest.Close(), output.ToString());
        }
        finally
        {
            Console.SetOut(console);
        }
    }
}
