using System.Reflection;

namespace Orvo.Places;

/// <summary>
/// Marks a class that makes a scene. It has a static method Build, which answers nothing or an IEnumerable: it yields a number to tell how much of the
/// scene is done, from 0 to 1, and otherwise what a routine yields.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SceneAttribute(string name, Furniture furniture = Furniture.All) : Attribute
{
    public string Name => name;
    public Furniture Furniture => furniture;
}

/// <summary>Finds the scenes of a part of the game.</summary>
public static class AllScenes
{
    public static void Register(Assembly part)
    {
        foreach (var type in part.GetTypes())
        {
            if (type.GetCustomAttribute<SceneAttribute>() is not { } scene) continue;
            var build = type.GetMethod("Build", BindingFlags.Static | BindingFlags.Public)
                ?? throw new MissingMethodException(type.Name, "Build");
            if (build.ReturnType == typeof(void)) Scenes.Register(scene.Name, Furnished(scene, build.CreateDelegate<Action>()));
            else Scenes.Register(scene.Name, Furnished(scene, build.CreateDelegate<Func<IEnumerable>>()));
        }
    }

    private static Action Furnished(SceneAttribute scene, Action build) => () =>
    {
        Furnishing.Add(scene.Furniture);
        build();
    };

    private static Func<IEnumerable> Furnished(SceneAttribute scene, Func<IEnumerable> build)
    {
        return Pieces;

        IEnumerable Pieces()
        {
            Furnishing.Add(scene.Furniture);
            foreach (var piece in build()) yield return piece;
        }
    }
}
