using System.Reflection;

namespace Orvo.Engine.Ui;

/// <summary>
/// Marks a static method that makes a screen with sample data, to be looked at alone: <c>./play --scene Widgets --screen NAME</c>.
/// The method returns the screen's outermost widget.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SampleAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>All screens that can be looked at alone.</summary>
public static class Samples
{
    public static IReadOnlyDictionary<string, Func<Component>> Find()
    {
        var found = new SortedDictionary<string, Func<Component>>(StringComparer.OrdinalIgnoreCase);
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (assembly.GetName().Name?.StartsWith("Orvo.", StringComparison.Ordinal) != true) continue;
            foreach (var type in assembly.GetTypes())
                foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
                    if (method.GetCustomAttribute<SampleAttribute>() is { } sample) found[sample.Name] = method.CreateDelegate<Func<Component>>();
        }
        return found;
    }
}
