namespace Orvo.Engine;

/// <summary>A place where assets come from. Files are asked before what code makes.</summary>
public interface IAssetSource
{
    /// <summary>The asset of this path if the source has one of this type, else null.</summary>
    object? Load(string path, Type type);

    /// <summary>Paths of the assets directly in a folder that may be of this type.</summary>
    IEnumerable<string> List(string folder, Type type);

    /// <summary>Whether the path names anything, whatever its type.</summary>
    bool Has(string path);

    /// <summary>Whether all names of this type in the path's folder are known here, so that any other is a mistake.</summary>
    bool KnowsAll(string path, Type type);
}

/// <summary>
/// Everything that is loaded by name: "Cards/UI_1". What was loaded is kept until it is unloaded.
/// A path must come from our own data: texts from other players never become paths.
/// </summary>
public static class Assets
{
    private static readonly IAssetSource[] AllSources = [new ContentFiles(ContentFolder.Path), Generators.Instance];
    private static readonly Dictionary<(string Path, Type Type), object> Loaded = [];
    private static readonly Lock Gate = new();

    /// <summary>Adds assets that code makes when they are first asked for.</summary>
    public static void Add<T>(string path, Func<T> make) where T : class => Generators.Instance.Add(path, make);

    /// <summary>Adds a whole family of assets below a folder; the maker gets the rest of the path and answers null to names that stand for nothing.</summary>
    /// <param name="mayLack">There are names without an asset, or it can't always be made.</param>
    public static void AddFolder<T>(string folder, Func<string, T?> make, Func<IEnumerable<string>>? list = null, bool mayLack = false) where T : class =>
        Generators.Instance.AddFolder(folder, make, list, mayLack);

    /// <summary>The asset of this name and type, or null. Where every name should have an asset, a missing one is a logged error.</summary>
    public static T? Load<T>(string? path) where T : class
    {
        var asset = LoadIfAny<T>(path);
        if (asset is null && !string.IsNullOrEmpty(path)) Miss(path, typeof(T));
        return asset;
    }

    /// <summary>The same for names that may stand for nothing, such as numbers from other players.</summary>
    public static T? LoadIfAny<T>(string? path) where T : class
    {
        if (string.IsNullOrEmpty(path) || !IsSafe(path)) return null;
        lock (Gate)
        {
            if (Loaded.TryGetValue((path, typeof(T)), out var known)) return (T)known;
        }
        foreach (var source in AllSources)
        {
            if (source.Load(path, typeof(T)) is not T asset) continue;
            // Two threads may have made it at once; all callers share the first one.
            lock (Gate) return Loaded.TryAdd((path, typeof(T)), asset) ? asset : (T)Loaded[(path, typeof(T))];
        }
        return null;
    }

    /// <summary>The asset if it is here already; nothing is read or made.</summary>
    public static T? Find<T>(string path) where T : class
    {
        lock (Gate) return (T?)Loaded.GetValueOrDefault((path, typeof(T)));
    }

    /// <summary>All assets of a type directly in a folder, in the order of their names.</summary>
    public static List<T> LoadAll<T>(string folder) where T : class
    {
        if (!IsSafe(folder)) return [];
        return [.. AllSources.SelectMany(source => source.List(folder, typeof(T))).Distinct().Order(StringComparer.Ordinal).Select(Load<T>).OfType<T>()];
    }

    /// <summary>Whether the path names an asset of any type.</summary>
    public static bool Exists(string? path)
    {
        if (string.IsNullOrEmpty(path) || !IsSafe(path)) return false;
        return AllSources.Any(source => source.Has(path));
    }

    /// <summary>Makes or reads the asset on another thread; the answer arrives on the main loop.</summary>
    public static async Task<T?> LoadAsync<T>(string? path) where T : class => await Task.Run(() => Load<T>(path));

    public static void Unload(string path)
    {
        lock (Gate)
        {
            foreach (var key in Loaded.Keys.Where(key => key.Path == path).ToArray()) Loaded.Remove(key);
        }
    }

    /// <summary>Forgets everything; what is still in use lives on with its users. Only tests call it.</summary>
    public static void UnloadAll()
    {
        lock (Gate) Loaded.Clear();
    }

    private static void Miss(string path, Type type)
    {
        if (AllSources.Any(source => source.KnowsAll(path, type))) Log.ErrorOnce($"There is no {type.Name} \"{path}\".");
    }

    private static bool IsSafe(string path) =>
        !path.Contains("..") && !path.Contains('\\') && !path.Contains(':') && !path.StartsWith('/') && !path.Contains('\0');

    private sealed class Generators : IAssetSource
    {
        public static readonly Generators Instance = new();

        private readonly Dictionary<(string Path, Type Type), Func<object>> makers = [];
        private readonly List<Family> families = [];

        public void Add<T>(string path, Func<T> make) where T : class
        {
            lock (Gate) makers[(path, typeof(T))] = make;
        }

        public void AddFolder<T>(string folder, Func<string, T?> make, Func<IEnumerable<string>>? list, bool mayLack) where T : class
        {
            lock (Gate) families.Add(new Family(folder.TrimEnd('/') + "/", typeof(T), make, list, mayLack));
        }

        public bool KnowsAll(string path, Type type)
        {
            lock (Gate) return families.Exists(family => family.Type == type && !family.MayLack && path.StartsWith(family.Folder));
        }

        public object? Load(string path, Type type)
        {
            Func<object>? make;
            Family[] above;
            lock (Gate)
            {
                makers.TryGetValue((path, type), out make);
                above = [.. families.Where(family => family.Type == type && path.StartsWith(family.Folder))];
            }
            if (make is not null) return make();
            foreach (var family in above)
                if (family.MakeAt(path) is { } made) return made;
            return null;
        }

        public bool Has(string path)
        {
            Family[] above;
            lock (Gate)
            {
                if (makers.Keys.Any(key => key.Path == path)) return true;
                above = [.. families.Where(family => path.StartsWith(family.Folder))];
            }
            return above.Any(family => family.MakeAt(path) is not null);
        }

        public IEnumerable<string> List(string folder, Type type)
        {
            var start = folder.TrimEnd('/') + "/";
            lock (Gate)
            {
                return [
                    .. makers.Keys.Where(key => key.Type == type && key.Path.StartsWith(start) && key.Path.IndexOf('/', start.Length) < 0)
                        .Select(key => key.Path),
                    .. families.Where(family => family.Type == type && family.Folder == start && family.List is not null)
                        .SelectMany(family => family.List!().Select(name => start + name))];
            }
        }

        private sealed record Family(string Folder, Type Type, Func<string, object?> Make, Func<IEnumerable<string>>? List, bool MayLack)
        {
            public object? MakeAt(string path) => Make(path[Folder.Length..]);
        }
    }
}
