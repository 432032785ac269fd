/*
 * Puts a script in the place of the desktop's notify-send and checks which arguments
 * DesktopNotes.Show hands to it. PATH leads only to a temporary folder meanwhile, which is why the
 * test first sees Show fail and then succeed.
 */
namespace Orvo.Tests.Engine.Objects;

public class DesktopNotesTests
{
    [Fact]
    public void A_message_reaches_the_desktop_as_it_is_written()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The desktop's program is replaced by a script.");
        var folder = Directory.CreateTempSubdirectory("orvo-notes").FullName;
        var path = Environment.GetEnvironmentVariable("PATH");
        try
        {
            Environment.SetEnvironmentVariable("PATH", folder);
            Assert.False(DesktopNotes.Show("Orvo", "nobody shows it"));

            var (program, heard) = (Path.Combine(folder, "notify-send"), Path.Combine(folder, "heard"));
            // The text is written under another name and then moved, so the file waited for is
            // complete once it exists. mv needs its full path, as PATH no longer leads to it.
            File.WriteAllText(program, $"#!/bin/sh\nprintf '%s|' \"$@\" > '{heard}.new'\n/bin/mv '{heard}.new' '{heard}'\n");
            File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
            Assert.True(DesktopNotes.Show("-x $(id)", "two words; `id`"));
            Assert.True(SpinWait.SpinUntil(() => File.Exists(heard), TimeSpan.FromMinutes(2)));
            // Each argument ends with a bar. The double dash keeps a title such as -x from being
            // read as an option, and $(id) arrives as plain text.
            Assert.Equal("--app-name=Orvo|--|-x $(id)|two words; `id`|", File.ReadAllText(heard));
        }
        finally
        {
            // PATH belongs to the whole process, so it is put back even if an assertion fails.
            Environment.SetEnvironmentVariable("PATH", path);
            Directory.Delete(folder, recursive: true);
        }
    }
}
