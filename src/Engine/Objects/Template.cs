namespace Orvo.Engine;

/// <summary>Recipes for objects, known by path: "carUI", "Prefabs/Challenge/UI/Challenge".</summary>
public static class Template
{
    private static readonly Dictionary<string, Action<SceneObject>> Recipes = [];

    public static void Register(string path, Action<SceneObject> build) => Recipes[path] = build;

    public static bool Exists(string path) => Recipes.ContainsKey(path);

    /// <summary>Makes a copy below a parent, or null when there is no such template. Its components wake when the recipe is done.</summary>
    public static SceneObject? Create(string path, SceneObject? parent = null) =>
        Recipes.TryGetValue(path, out var build) ? SceneObject.Make(path[(path.LastIndexOf('/') + 1)..], parent, build) : null;

    /// <summary>Makes a copy and answers its component of this kind.</summary>
    public static T? Create<T>(string path, SceneObject? parent = null) where T : class =>
        Create(path, parent)?.FirstInChildren<T>(hidden: true);
}
