using System.Reflection;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>Finds what the parts of the game put on the garage's screens.</summary>
internal static class ScreenParts
{
    private static readonly Lazy<ILookup<int, Type>> All = new(Find);

    public static IReadOnlyCollection<Type> Of(int screen) => [.. All.Value[screen]];

    private static ILookup<int, Type> Find() => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name?.StartsWith("Orvo.", StringComparison.Ordinal) == true)
        .SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => type.IsDefined(typeof(OnScreensAttribute), inherit: false))
        .SelectMany(static type => type.GetCustomAttribute<OnScreensAttribute>()!.Screens.Select(screen => (screen, type)))
        .ToLookup(static entry => entry.screen, static entry => entry.type);
}
