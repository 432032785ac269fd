using System.Reflection;

namespace Orvo.Game.Base;

public static class SceneObjectExtentions
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Adds a component with everything that another one of its class holds.</summary>
    public static T AddComponent<T>(this SceneObject go, T toAdd) where T : Component, new() => go.Add<T>().GetCopyOf(toAdd)!;

    /// <summary>Copies what the class itself declares; components of different classes have nothing to copy, and the answer is none.</summary>
    public static T? GetCopyOf<T>(this T component, T other) where T : Component
    {
        if (component.GetType() != other.GetType()) return null;
        foreach (var field in component.GetType().GetFields(Own))
            if (!field.IsInitOnly) field.SetValue(component, field.GetValue(other));
        return component;
    }
}
