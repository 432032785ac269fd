using System.Diagnostics;

namespace Orvo.Tests.Desktop;

public sealed class StartTests
{
    /// <summary>The SDK leaves helpers running for its next build, for up to a quarter of an hour.</summary>
    [Fact]
    public async Task The_game_starts_while_helpers_of_its_last_build_still_run()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There the game is not started by a script.");
        var folder = Directory.CreateTempSubdirectory("orvo-start").FullName;
        var setup = Path.Combine(ContentFolder.Path, "..", ".ci", "setup");
        // In place of the SDK stands a function that leaves a helper behind. The lock that the build held must be free all the same.
        var script = $$"""
            set -euo pipefail
            here='{{folder}}'
            mkdir -p "$here"/.ci "$here"/src/{Desktop,Server}
            cp '{{setup}}' "$here/.ci/setup"
            touch "$here"/{Directory.Build.props,global.json}
            . "$here/.ci/setup"
            dotnet() { mkdir -p "$here/game"; sleep 60 >/dev/null 2>&1 & echo $! >"$here/helper"; }
            publish_if_changed "$here/game"
            flock -n "$here/.ci/setup" true && echo free || echo held
            kill "$(<"$here/helper")"
            """;
        using var shell = Process.Start(new ProcessStartInfo("bash", ["-c", script]) { RedirectStandardOutput = true })!;
        Assert.Equal("free", (await shell.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken)).Trim());
        Directory.Delete(folder, recursive: true);
    }
}
