using Orvo.Desktop;
using Orvo.Engine;
using Orvo.Game.Base;

namespace Orvo.Tests.Desktop;

/// <summary>A script that plays a game in which something is broken.</summary>
public sealed class PlaytestTests : IDisposable
{
    private readonly string script = Path.GetTempFileName();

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

    [Theory]
    [InlineData("wait 100", 1, ":1: wait 100: the game logged an error: Faulty on Broken: InvalidOperationException")]
    [InlineData("fault \"Faulty on Broken\"\nwait 1", 0, "played to the end")]
    public void A_component_that_throws_fails_the_script_unless_it_was_announced(string lines, int status, string told)
    {
        File.WriteAllText(script, lines);
        var (console, output) = (Console.Out, new StringWriter());
        Console.SetOut(output);
        try
        {
            var playtest = Playtest.Start(script);
            for (var i = 0; i < 5; i++) Loop.Advance(0.02);
            new SceneObject("Broken").Add<Faulty>();
            for (var i = 0; i < 100 && playtest.Result is null; i++) Loop.Advance(0.02);
            Assert.Equal(status, playtest.Close());
            Assert.Contains(told, output.ToString());
        }
        finally
        {
            Console.SetOut(console);
        }
    }
}
