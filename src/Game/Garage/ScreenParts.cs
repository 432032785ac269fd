/*
 * Searches the loaded assemblies once for types that carry OnScreensAttribute and keeps them by
 * screen number, for looking up one screen's parts and for preparing the code of all of them.
 */
using System.Reflection;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>Finds what the parts of the game put on the garage's screens.</summary>
internal static class ScreenParts
{
    /// <summary>
    /// Filled at first use and then kept, so an assembly loaded later adds nothing.
    /// </summary>
    private static readonly Lazy<ILookup<int, Type>> All = new(Find);

    private static bool isReady;

    public static IReadOnlyCollection<Type> Of(int screen) => [.. All.Value[screen]];

    /// <summary>Compiles all screens, and what they are made of, while the player looks at the first one.</summary>
    public static void Prepare()
    {
        // Without a renderer the flag stays unset, so a later call can still do the work.
        if (isReady || !Renderer.IsOn) return;
        isReady = true;
        var parts = All.Value.SelectMany(static screen => screen).Append(typeof(Kit)).Append(typeof(AnimationManager)).ToArray();
        var namespaces = parts.Select(static part => part.Namespace).ToHashSet();
        // Takes whole namespaces, because the helpers of a part carry no attribute; a nested
        // namespace counts only if a part lies in it.
        ReadyCode.Prepare([.. parts.Select(static part => part.Assembly).Distinct().SelectMany(static library => library.GetTypes())
            .Where(type => namespaces.Contains(type.Namespace))]);
    }

    /// <summary>
    /// A type stands under each screen it names: SettingsScreens, with three, gives three entries.
    /// </summary>
    private static ILookup<int, Type> Find() => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name?.StartsWith("Orvo.", StringComparison.Ordinal) == true)
        .SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => type.IsDefined(typeof(OnScreensAttribute), inherit: false))
        .SelectMany(static type => type.GetCustomAttribute<OnScreensAttribute>()!.Screens.Select(screen => (screen, type)))
        .ToLookup(static entry => entry.screen, static entry => entry.type);
}
