using System.Reflection;

namespace Orvo.Content;

/// <summary>Marks a class that makes a scene. It has a static method Build, which answers nothing or an IEnumerable of pieces.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SceneAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>Finds every scene of the game.</summary>
public static class AllScenes
{
    public static void Register()
    {
        foreach (var type in typeof(AllScenes).Assembly.GetTypes())
        {
            if (type.GetCustomAttribute<SceneAttribute>() is not { } scene) continue;
            var build = type.GetMethod("Build", BindingFlags.Static | BindingFlags.Public)
                ?? throw new MissingMethodException(type.Name, "Build");
            if (build.ReturnType == typeof(void)) Scenes.Register(scene.Name, build.CreateDelegate<Action>());
            else Scenes.Register(scene.Name, build.CreateDelegate<Func<IEnumerable>>());
        }
    }
}
