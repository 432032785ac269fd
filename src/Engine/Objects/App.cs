using System.Globalization;
using System.Reflection;
using System.Runtime.InteropServices;
using SDL;

namespace Orvo.Engine;

/// <summary>The program and the computer it runs on.</summary>
public static partial class App
{
    static App() => Loop.Restarted += static () => (IsQuitting, HasFocus, Ending) = (false, true, null);

    /// <summary>The computer slept: true and at once false, both after it has woken up. Losing the keyboard to another window is no pause.</summary>
    public static event Action<bool>? Paused;

    /// <summary>The window got the keyboard, or lost it to another one. The game goes on.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The program closes after this frame.</summary>
    public static event Action? Quitting;

    /// <summary>The program ends as soon as this is done, or after a moment if it takes longer.</summary>
    public static event Func<Task>? Ending;

    public static string Version { get; } =
        Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The English name of the system's language: "Russian".</summary>
    public static string Language
    {
        get
        {
            var culture = CultureInfo.CurrentUICulture;
            while (!culture.IsNeutralCulture && culture.Parent.Name.Length > 0) culture = culture.Parent;
            // English stands in where the system names no language.
            return culture.Name.Length == 0 ? "English" : culture.EnglishName;
        }
    }

    public static bool IsQuitting { get; private set; }

    /// <summary>Whether the window has the keyboard.</summary>
    public static bool HasFocus { get; private set; } = true;

    /// <summary>Battery charge from 0 to 1, or null where there is no battery.</summary>
    public static unsafe float? Battery
    {
        get
        {
            int percent;
            var state = SDL3.SDL_GetPowerInfo(null, &percent);
            return state switch
            {
                SDL_PowerState.SDL_POWERSTATE_NO_BATTERY or SDL_PowerState.SDL_POWERSTATE_UNKNOWN or SDL_PowerState.SDL_POWERSTATE_ERROR => null,
                _ => percent < 0 ? null : percent / 100f,
            };
        }
    }

    public static unsafe BatteryState BatteryState => SDL3.SDL_GetPowerInfo(null, null) switch
    {
        SDL_PowerState.SDL_POWERSTATE_ON_BATTERY => BatteryState.Discharging,
        SDL_PowerState.SDL_POWERSTATE_CHARGING => BatteryState.Charging,
        SDL_PowerState.SDL_POWERSTATE_CHARGED => BatteryState.Full,
        SDL_PowerState.SDL_POWERSTATE_NO_BATTERY => BatteryState.None,
        _ => BatteryState.Unknown,
    };

    /// <summary>The screen stays on while nobody touches anything.</summary>
    public static void KeepAwake() => SDL3.SDL_DisableScreenSaver();

    /// <summary>Opens a web page or a mail to write, in the program that the player uses for it.</summary>
    public static bool OpenPage(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto")) return false;
        return SDL3.SDL_OpenURL(uri.AbsoluteUri);
    }

    /// <summary>Begins whatever has to be done before the program ends.</summary>
    public static Task Finish() => Task.WhenAll(Ending?.GetInvocationList().Cast<Func<Task>>().Select(static last => last()) ?? []);

    /// <summary>Closes the program after this frame.</summary>
    public static void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Quitting?.Invoke();
    }

    /// <summary>Ends the program at once, whatever its threads are doing.</summary>
    public static void Leave(int status)
    {
        // Elsewhere the usual way takes native libraries apart while other threads still work in them.
        if (OperatingSystem.IsWindows()) Environment.Exit(status);
        else LeaveAsIs(status);
    }

    /// <summary>Tells that the window got or lost the keyboard.</summary>
    public static void NoticeFocus(bool has)
    {
        if (HasFocus == has) return;
        HasFocus = has;
        FocusChanged?.Invoke(has);
    }

    /// <summary>Tells that the computer slept between two frames.</summary>
    public static void NoticeSleep()
    {
        Paused?.Invoke(true);
        Paused?.Invoke(false);
    }

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void LeaveAsIs(int status);
}

public enum BatteryState { Unknown, None, Discharging, Charging, Full }
