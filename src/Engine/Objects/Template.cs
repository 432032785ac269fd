namespace Orvo.Engine;

/// <summary>Recipes for objects, known by path: "carUI", "Prefabs/Challenge/UI/Challenge".</summary>
public static class Template
{
    private static readonly Dictionary<string, Action<SceneObject>> Recipes = [];

    public static void Register(string path, Action<SceneObject> build) => Recipes[path] = build;

    public static bool Exists(string path) => Recipes.ContainsKey(path);

    /// <summary>Makes a copy below a parent, or null when there is no such template.</summary>
    public static SceneObject? Create(string path, SceneObject? parent = null)
    {
        if (!Recipes.TryGetValue(path, out var build)) return null;
        var thing = new SceneObject(path[(path.LastIndexOf('/') + 1)..], parent);
        build(thing);
        return thing;
    }

    /// <summary>Makes a copy and answers its component of this kind.</summary>
    public static T? Create<T>(string path, SceneObject? parent = null) where T : class =>
        Create(path, parent)?.FirstInChildren<T>(hidden: true);
}
