using System.ComponentModel;
using System.Diagnostics;

namespace Orvo.Engine;

/// <summary>Short messages in the corner of the desktop, by the program that the system has for them.</summary>
public static class DesktopNotes
{
    private const string WindowsScript =
        "$m = [Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime];" +
        "$x = $m::GetTemplateContent('ToastText02'); $t = $x.GetElementsByTagName('text');" +
        "$t[0].AppendChild($x.CreateTextNode($env:ORVO_TITLE)) | Out-Null; $t[1].AppendChild($x.CreateTextNode($env:ORVO_TEXT)) | Out-Null;" +
        "$m::CreateToastNotifier('Orvo').Show([Windows.UI.Notifications.ToastNotification]::new($x))";

    private const string MacScript = "display notification (system attribute \"ORVO_TEXT\") with title (system attribute \"ORVO_TITLE\")";

    /// <summary>False where the desktop has no such messages.</summary>
    public static bool Show(string title, string text)
    {
        var start = OperatingSystem.IsWindows() ? new ProcessStartInfo("powershell", ["-NoProfile", "-Command", WindowsScript])
            : OperatingSystem.IsMacOS() ? new ProcessStartInfo("osascript", ["-e", MacScript])
            : new ProcessStartInfo("notify-send", ["--app-name=Orvo", "--", title, text]);
        (start.UseShellExecute, start.CreateNoWindow) = (false, true);
        // The scripts read the texts from their environment, so that nothing in a text is taken for a command.
        (start.Environment["ORVO_TITLE"], start.Environment["ORVO_TEXT"]) = (title, text);
        try
        {
            using var program = Process.Start(start);
            return program is not null;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
