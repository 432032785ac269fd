/*
 * Runs the built program in a process of its own and judges it by its exit code and its output.
 * Each test gives Play a script and options; Play adds the options for a run without a window and
 * a data folder inside the test's temporary folder. A test that calls Play twice therefore starts
 * the game twice on the same data, which is how restarts are checked. The expected codes are 0 for
 * a script that succeeds, 1 for one that fails or a game that can't go on, and 2 for a wrong
 * option.
 */
using System.Diagnostics;
using Orvo.Game.Base;
using Orvo.Workshop;

namespace Orvo.Tests.Desktop;

/// <summary>Starts the program as a player or a script does, without a window.</summary>
public sealed class ProgramTests : IDisposable
{
    /// <summary>
    /// Holds the script and the data folder. It is new for each case, so no case sees the settings
    /// or players of another.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("orvo").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Comments count as lines, so the failing line after "# a comment" is number 3. "die" ends the
    /// run with status 0 and the line after it is not judged, whereas a game that ends by Escape
    /// while lines are left makes the script fail.
    /// </summary>
    [Theory]
    [InlineData("expect scene = Widgets\nclick \"Press me\"\nuntil \"Pressed 1 times\" 2", 0, "played to the end")]
    [InlineData("# a comment\nexpect \"Press me\"\nexpect \"No such text\"", 1, "script.txt:3: expect \"No such text\": it is not to be seen")]
    [InlineData("until \"No such text\" 3", 1, "it never appeared")]
    [InlineData("expect objects < 3", 1, "it is ")]
    [InlineData("print nonsense", 1, "nothing is called nonsense")]
    [InlineData("click \"No such button\"", 1, "there is nothing like it to press")]
    [InlineData("hold Nokey 1", 1, "there is no key \"Nokey\"")]
    [InlineData("shot picture.png", 1, "there is no window to take a picture of")]
    [InlineData("wait 1\ndie\nexpect \"No such text\"", 0, "died")]
    [InlineData("jump", 1, "there is no such command")]
    [InlineData("wait 1\nfault \"on purpose\"\nwait 1", 1, "the error \"on purpose\" never came")]
    [InlineData("press Escape\nwait 5\nexpect \"Press me\"", 1, "the game ended here")]
    [InlineData("press Escape\nuntil \"No such text\"", 1, "the game ended here")]
    public async Task A_script_plays_to_its_end_or_says_which_line_failed(string script, int status, string told)
    {
        var (result, output) = await Play(script, "--scene", "Widgets");

        Assert.Contains(told, output);
        Assert.Equal(status, result);
    }

    /// <summary>
    /// These options follow the ones that Play gives itself. "--data" is thus the last word of the
    /// command line and has no value after it, and the second "--playtest" is the one whose missing
    /// file is reported.
    /// </summary>
    [Theory]
    [InlineData("There is no scene \"Nowhere\"", "--scene", "Nowhere")]
    [InlineData("There is no file", "--playtest", "nowhere.txt")]
    [InlineData("is no size", "--size", "wide")]
    [InlineData("is no quality", "--quality", "9")]
    [InlineData("is no address", "--server", "somewhere")]
    [InlineData("is no port", "--host", "here")]
    [InlineData("needs a value", "--data")]
    [InlineData("There is no option --sever.", "--sever", "https://localhost:5000")]
    [InlineData("There is no car \"Nobody\".", "--car", "Nobody")]
    public async Task A_wrong_option_is_refused_in_words(string told, params string[] options)
    {
        var (result, output) = await Play("wait 0", options);

        Assert.Contains(told, output);
        Assert.Equal(2, result);
    }

    [Fact]
    public async Task A_data_folder_that_cannot_be_written_is_named()
    {
        // A plain file stands where the data folder should be, so no folder can be made there.
        // This later "--data" takes the place of the one from Play.
        var file = Path.Combine(folder, "file");
        await File.WriteAllTextAsync(file, "", TestContext.Current.CancellationToken);
        var (result, output) = await Play("wait 0", "--data", file);
        Assert.Equal(1, result);
        Assert.StartsWith("The game cannot keep its data in " + file, output);
    }

    [Fact]
    public async Task A_second_game_on_the_same_data_is_refused_and_other_faults_are_called_by_their_name()
    {
        var data = Directory.CreateDirectory(Path.Combine(folder, "data")).FullName;
        var mark = Path.Combine(data, "playing");
        // Holding the file "playing" open without sharing is what a running game looks like to a
        // second one.
        await using (new FileStream(mark, FileMode.Create, FileAccess.ReadWrite, FileShare.None))
        {
            var (refused, told) = await Play("wait 0");
            Assert.Equal(1, refused);
            Assert.StartsWith("Orvo is running already.", told);
        }
        File.Delete(mark);
        // A folder of the same name can't be opened as a file either, but no other game is the
        // cause, so the message must be a different one. The file has to be deleted first, as both
        // have the same path.
        Directory.CreateDirectory(mark);
        var (failed, reason) = await Play("wait 0");
        Assert.Equal(1, failed);
        Assert.StartsWith("The game cannot keep its data in " + data, reason);
    }

    [Fact]
    public async Task Settings_are_there_again_after_a_restart()
    {
        // Both runs open the settings page directly and use the same data folder.
        string[] screen = ["--scene", "Widgets", "--screen", "Settings.Garage"];
        // A click into the middle of a slider sets it to half.
        var (changed, first) = await Play("""
            click "tabSound"
            click "engineVolume"
            wait 1
            expect "50%"
            click "tabGraphics"
            click "graphicsPresetDD"
            click "Ultra"
            until "The old ones return in"
            wait 12
            expect "High"
            click "graphicsPresetDD"
            click "Low"
            until "The old ones return in"
            click "Yes"
            wait 1
            click "tabGeneral"
            click "languageDD"
            click "Русский"
            wait 1
            expect "Настройки"
            """, screen);
        // The program's output is the message of the assertion, so a failure shows which line of
        // the script went wrong.
        Assert.True(changed == 0, first);
        // "Низкое" is the low quality.
        var (found, second) = await Play("""
            wait 1
            expect "Низкое"
            click "tabSound"
            wait 1
            expect "50%"
            """, screen);
        Assert.True(found == 0, second);
    }

    [Fact]
    public async Task The_server_inside_the_game_answers_and_keeps_its_players_in_the_data_folder()
    {
        // Without a window an hour passes in seconds.
        var (result, output) = await Play("until server = ready 100000");

        Assert.True(result == 0, output);
        Assert.True(File.Exists(Path.Combine(folder, "data", "server", "orvo.db")));
    }

    [Fact]
    public async Task A_newcomer_is_the_same_player_at_his_next_start()
    {
        // Everything about a player is loaded in 40 steps. Without a window an hour passes in seconds.
        const string Agree = "until \"Accept and play\"\nclick \"eulaAccept\"\nuntil \"Your data\"\nclick \"gdprRefuse\"\n";
        // The second start plays this part alone, without the clicks of Agree. It can reach the 40
        // steps only if the first start has kept the newcomer's consent.
        const string Script = "until steps = 40 100000\nprint player";
        var (first, player) = await Play(Agree + Script, "--scene", "StartMainMenu");
        var (second, again) = await Play(Script, "--scene", "StartMainMenu");
        Assert.True((first, second) == (0, 0), player + again);
        Assert.Matches("player: [0-9A-F]{16}", player);
        // The server inside may have something to say, too.
        Assert.Contains(player[player.IndexOf("player: ")..][..24], again);
    }

    /// <summary>Ctrl+C in a terminal, or a computer that shuts down: here while the server inside still starts.</summary>
    [Fact(Timeout = 300_000)]
    public async Task The_game_ends_when_the_system_asks_it_to()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such signals.");
        // The test takes the appearance of the database file as the sign that the server inside
        // has begun to start.
        var server = Path.Combine(folder, "data", "server", "orvo.db");
        // The scene never comes and the limit is far away, so only the signal can end this run.
        var (result, output) = await Play("until scene = Nowhere 1e12\nwait 1", async program =>
        {
            while (!File.Exists(server)) await Task.Delay(50, TestContext.Current.CancellationToken);
            Process.Start("kill", ["-TERM", program.Id.ToString()]);
            // A game that ignores the signal fails the test after two minutes instead of keeping
            // it until the timeout of the whole test.
            await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
        });
        Assert.DoesNotContain("Hosting failed", output);
        // The script was cut short before its end, which counts as a failure.
        Assert.Equal(1, result);
    }

    private Task<(int Status, string Output)> Play(string script, params string[] options) => Play(script, _ => Task.CompletedTask, options);

    /// <summary>
    /// Writes the script, starts the program, lets the caller act on the running process and then
    /// waits for its end. It returns the exit code and the output, with the error stream after the
    /// standard one.
    /// </summary>
    private async Task<(int Status, string Output)> Play(string script, Func<Process, Task> meanwhile, params string[] options)
    {
        var file = Path.Combine(folder, "script.txt");
        await File.WriteAllTextAsync(file, script, TestContext.Current.CancellationToken);
        // The caller's options come last so that they can replace the ones given here. LC_ALL is
        // fixed because the scripts look for English texts, whatever the language of the computer.
        using var program = Process.Start(new ProcessStartInfo("dotnet",
            ["exec", Path.Combine(AppContext.BaseDirectory, "Orvo.Desktop.dll"), "--no-window", "--playtest", file, "--data", Path.Combine(folder, "data"),
                "--made", MadeThings.Folder, .. options])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["LC_ALL"] = "en_US.UTF-8" },
        })!;
        // Both streams are read from the start and at once. If one were left until the exit, a
        // full pipe could block the program and the wait would not end.
        var output = program.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        var errors = program.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await meanwhile(program);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        return (program.ExitCode, await output + await errors);
    }
}
