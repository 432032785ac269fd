namespace Orvo.Engine;

/// <summary>A set of objects that are loaded and taken away together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    /// <summary>False while the scene is still being made; none of its objects wakes before.</summary>
    public bool Shown { get; private set; } = true;

    /// <summary>The objects without a parent.</summary>
    public IReadOnlyList<SceneObject> Roots => roots;

    internal void Add(SceneObject root)
    {
        if (root.IsRoot) return;
        root.IsRoot = true;
        roots.Add(root);
    }

    internal void Remove(SceneObject root)
    {
        if (!root.IsRoot) return;
        root.IsRoot = false;
        roots.Remove(root);
    }

    internal void Clear()
    {
        foreach (var root in roots.ToArray()) root.Destroy();
        Probes.ForgetTheGone();
        PlayCommands.ForgetTheGone();
    }

    internal void Hide() => Shown = false;

    internal void Show()
    {
        Shown = true;
        foreach (var root in roots.ToArray()) root.RefreshActive();
    }
}

/// <summary>A scene that is being made in the background. It is held ready until it may be activated.</summary>
public sealed class SceneLoad
{
    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>0 to 0.9 while it is made, 1 once it is shown.</summary>
    public float Progress { get; internal set; }

    public bool MayActivate { get; set; } = true;
    public bool IsDone { get; internal set; }

    /// <summary>It will never be done: its recipe failed, or another scene was asked for meanwhile.</summary>
    public bool HasFailed { get; internal set; }
}

/// <summary>Scenes are recipes in code, known by name.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<IEnumerable>> Recipes = [];
    /// <summary>The scene that is being made in the background. One that was begun earlier gives up.</summary>
    private static SceneLoad? current;

    /// <summary>All of a scene is there, and nothing of it has woken.</summary>
    public static event Action<Scene>? Made;

    public static event Action<Scene>? Loaded;

    public static Scene Active { get; private set; } = new("");

    /// <summary>The objects that outlive every change of scene.</summary>
    public static Scene Lasting { get; private set; } = new("Lasting");

    public static IEnumerable<string> Names => Recipes.Keys;

    /// <summary>Registers a scene that is made in one go.</summary>
    public static void Register(string name, Action build) => Recipes[name] = () => InOneGo(build);

    /// <summary>
    /// Registers a scene that is made piece by piece, a piece a frame. A piece may yield a float: how much of the scene is made, 0 to 1.
    /// Objects are hidden until the scene is activated.
    /// </summary>
    public static void Register(string name, Func<IEnumerable> build) => Recipes[name] = build;

    public static bool Exists(string name) => Recipes.ContainsKey(name);

    /// <summary>
    /// Replaces the scene at once. Its pieces may await work that is done elsewhere, but no time passes meanwhile: one that waits
    /// for frames needs <see cref="LoadInBackground"/>.
    /// </summary>
    public static void Load(string name)
    {
        var recipe = FindRecipe(name);
        var old = Active;
        current = null;
        var scene = Active = new Scene(name);
        scene.Hide();
        old.Clear();
        try
        {
            foreach (var piece in recipe())
                if (piece is Task task) Finish(task);
            Made?.Invoke(scene);
        }
        finally
        {
            scene.Show();
        }
        Loaded?.Invoke(Active);
    }

    /// <summary>Makes the scene in the background while the old one goes on.</summary>
    /// <param name="mayActivate">False holds it ready until <see cref="SceneLoad.MayActivate"/> is set.</param>
    public static SceneLoad LoadInBackground(string name, bool mayActivate = true)
    {
        var recipe = FindRecipe(name);
        var load = current = new SceneLoad(name) { MayActivate = mayActivate };
        var worker = FindWorker();
        worker.StartRoutine(Make(load, recipe));
        return load;
    }

    /// <summary>All components of a kind in all loaded scenes.</summary>
    /// <param name="hidden">Takes those of hidden objects, too.</param>
    public static List<T> All<T>(bool hidden = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in new[] { Lasting, Active })
            foreach (var root in scene.Roots) found.AddRange(root.GetInChildren<T>(hidden));
        return found;
    }

    /// <param name="hidden">Looks at hidden objects, too.</param>
    public static T? First<T>(bool hidden = false) where T : class
    {
        foreach (var scene in new[] { Lasting, Active })
            foreach (var root in scene.Roots)
                if (root.FirstInChildren<T>(hidden) is { } found) return found;
        return null;
    }

    /// <summary>Finds an object of the loaded scenes by its name, shown ones first.</summary>
    /// <param name="hidden">Takes a hidden one if none is shown.</param>
    public static SceneObject? Find(string name, bool hidden)
    {
        SceneObject? firstHidden = null;
        foreach (var scene in new[] { Lasting, Active })
            foreach (var root in scene.Roots)
                if (Search(root) is { } found) return found;
        return hidden ? firstHidden : null;

        SceneObject? Search(SceneObject at)
        {
            if (at.Name == name)
            {
                if (at.ActiveInTree) return at;
                firstHidden ??= at;
            }
            foreach (var child in at.Transform.Children)
                if (Search(child.Object) is { } found) return found;
            return null;
        }
    }

    // What the task awaits may continue on the main loop, which stands still here.
    private static void Finish(Task task)
    {
        while (!task.IsCompleted)
        {
            Loop.RunPosted();
            ((IAsyncResult)task).AsyncWaitHandle.WaitOne(1);
        }
        task.GetAwaiter().GetResult();
    }

    private static Func<IEnumerable> FindRecipe(string name) =>
        Recipes.TryGetValue(name, out var recipe) ? recipe : throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));

    private static IEnumerable InOneGo(Action build)
    {
        build();
        yield break;
    }

    private static IEnumerator Make(SceneLoad load, Func<IEnumerable> recipe)
    {
        var scene = new Scene(load.Name);
        scene.Hide();
        IEnumerator? pieces = null;
        var finished = false;
        try
        {
            pieces = recipe().GetEnumerator();
            while (current == load && MakePiece(scene, pieces))
            {
                if (pieces.Current is float progress) load.Progress = Math.Clamp(progress, 0, 1) * 0.9f;
                yield return pieces.Current is float ? null : pieces.Current;
            }
            load.Progress = 0.9f;
            while (current == load && !load.MayActivate) yield return null;
            finished = current == load;
        }
        finally
        {
            (pieces as IDisposable)?.Dispose();
            // Another load took over, or the recipe failed: what was made so far goes.
            if (!finished) scene.Clear();
            load.HasFailed = !finished;
        }
        if (!finished) yield break;

        current = null;
        var old = Active;
        Active = scene;
        old.Clear();
        Made?.Invoke(scene);
        scene.Show();
        load.Progress = 1;
        load.IsDone = true;
        Loaded?.Invoke(scene);
        // Components start now, or the scene's first picture would lack what they do then.
        Loop.RunStarts();
    }

    // What a piece creates without naming a parent belongs to the new scene.
    private static bool MakePiece(Scene scene, IEnumerator pieces)
    {
        var playing = Active;
        Active = scene;
        try
        {
            return pieces.MoveNext();
        }
        finally
        {
            Active = playing;
        }
    }

    private static SceneWorker FindWorker()
    {
        if (First<SceneWorker>() is { } worker) return worker;
        var thing = new SceneObject("Scene loading");
        thing.Survive();
        return thing.Add<SceneWorker>();
    }

    internal static void Reset()
    {
        current = null;
        Active.Clear();
        Lasting.Clear();
        Active = new Scene("");
        Lasting = new Scene("Lasting");
    }

    private sealed class SceneWorker : Component;
}
