namespace Orvo.Engine;

/// <summary>One thing in a scene: a name, a place in the tree and the components that make it behave.</summary>
public sealed class SceneObject : IMortal
{
    private readonly List<Component> components = [];
    private bool active = true;
    /// <summary>The object is still being built: none of its components wakes before the others are there.</summary>
    private bool held;

    public SceneObject(string name = "Object", SceneObject? parent = null) : this(name, parent, held: false) { }

    private SceneObject(string name, SceneObject? parent, bool held)
    {
        this.held = held;
        Name = name;
        Transform = new Transform(this);
        Scene = parent?.Scene ?? Scenes.Active;
        if (parent is null)
        {
            ActiveInTree = Scene.Shown && !held;
            Scene.Add(this);
        }
        else
        {
            ActiveInTree = parent.ActiveInTree && !held;
            Transform.SetParent(parent.Transform, keepWorld: false);
        }
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public int Layer { get; set; }
    public Transform Transform { get; }
    public Scene Scene { get; private set; }
    public bool IsDestroyed { get; private set; }
    internal bool IsRoot { get; set; }
    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own switch. It is shown only if all its parents are on too.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed) return;
            active = value;
            RefreshActive();
        }
    }

    public bool ActiveInTree { get; private set; }

    /// <summary>Makes an object whose components wake together, once it is built.</summary>
    internal static SceneObject Make(string name, SceneObject? parent, Action<SceneObject> build)
    {
        var thing = new SceneObject(name, parent, held: true);
        try
        {
            build(thing);
        }
        catch
        {
            thing.Destroy();
            throw;
        }
        thing.held = false;
        thing.RefreshActive();
        return thing;
    }

    public T Add<T>() where T : Component, new() => Attach(new T());

    public T Add<T>(Action<T> prepare) where T : Component, new()
    {
        var component = new T();
        prepare(component);
        return Attach(component);
    }

    /// <summary>Adds a component of a class that is known only by its type, as data names it.</summary>
    public Component Add(Type type) => Attach((Component)Activator.CreateInstance(type)!);

    private T Attach<T>(T component) where T : Component
    {
        if (IsDestroyed) throw new InvalidOperationException($"{Name} is destroyed and takes no {typeof(T).Name}.");
        components.Add(component);
        component.Attach(this);
        return component;
    }

    /// <summary>The first component of this kind on the object itself.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found) return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>All components of this kind on the object and below it, depth first.</summary>
    /// <param name="hidden">Takes those of hidden objects, too.</param>
    public List<T> GetInChildren<T>(bool hidden = false) where T : class
    {
        var found = new List<T>();
        Collect(found, hidden);
        return found;
    }

    public void GetInChildren<T>(List<T> found, bool hidden = false) where T : class
    {
        found.Clear();
        Collect(found, hidden);
    }

    /// <param name="hidden">Looks at hidden objects, too.</param>
    public T? FirstInChildren<T>(bool hidden = false) where T : class
    {
        if (!hidden && !ActiveInTree) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in Transform.Children)
            if (child.Object.FirstInChildren<T>(hidden) is { } found) return found;
        return null;
    }

    /// <summary>The nearest component of this kind on the object or above it.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.Object.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Finds an object below this one by its path, "Panel/icon", hidden ones too.</summary>
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            SceneObject? next = null;
            foreach (var child in at.Transform.Children)
                if (child.Object.Name == name)
                {
                    next = child.Object;
                    break;
                }
            if (next is null) return null;
            at = next;
        }
        return at;
    }

    /// <summary>Ends the object with its components and all below it, at once. They leave the tree at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        MarkDestroyed();
        Loop.Bury(this);
    }

    public void Destroy(float afterSeconds) => Loop.Delay(afterSeconds, Destroy, this);

    public void DestroyChildren()
    {
        // What a component does when it is switched off may take others from the list.
        foreach (var child in Transform.Children.ToArray()) child.Object.Destroy();
    }

    /// <summary>Keeps this object and all below it when the scene changes.</summary>
    public void Survive()
    {
        Transform.SetParent(null);
        MoveTo(Scenes.Lasting);
    }

    public override string ToString() => Name;

    private void Collect<T>(List<T> found, bool hidden) where T : class
    {
        if (!hidden && !ActiveInTree) return;
        foreach (var component in components)
            if (component is T match) found.Add(match);
        foreach (var child in Transform.Children) child.Object.Collect(found, hidden);
    }

    private void MarkDestroyed()
    {
        // Everything below is switched off before the first component is told that it ends.
        active = false;
        RefreshActive();
        End();
    }

    private void End()
    {
        if (IsDestroyed) return;
        foreach (var child in Transform.Children.ToArray()) child.Object.End();
        IsDestroyed = true;
        foreach (var component in components.ToArray()) component.Detach();
    }

    internal void Unlink()
    {
        if (Transform.Parent is null) Scene.Remove(this);
        Transform.Detach();
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <param name="keptPlace">It stands in the world where it stood before.</param>
    internal void ParentChanged(bool keptPlace)
    {
        if (keptPlace)
            foreach (var component in components)
                if (component is IHangs hanging) hanging.PlaceKept();
        var above = Transform.Parent?.Object;
        var scene = above?.Scene ?? Scene;
        if (above is null) scene.Add(this);
        else Scene.Remove(this);
        if (scene != Scene) MoveTo(scene);
        RefreshActive();
        above?.ChildrenReordered();
    }

    internal void ChildrenReordered()
    {
        foreach (var component in components)
            if (component is IOrdersChildren ordered) ordered.ChildrenChanged();
    }

    private void MoveTo(Scene scene)
    {
        if (Transform.Parent is null)
        {
            Scene.Remove(this);
            scene.Add(this);
        }
        SetScene(scene);
        RefreshActive();
    }

    private void SetScene(Scene scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children) child.Object.SetScene(scene);
    }

    internal void RefreshActive()
    {
        var now = active && !held && (Transform.Parent?.Object.ActiveInTree ?? Scene.Shown);
        if (now == ActiveInTree) return;
        ActiveInTree = now;
        // Handlers may add or destroy components and children, so walk by index and re-check.
        for (var i = 0; i < components.Count && ActiveInTree == now; i++) components[i].ActiveChanged();
        for (var i = 0; i < Transform.ChildCount && ActiveInTree == now; i++) Transform.Child(i).Object.RefreshActive();
        if (Transform.Parent?.Object is { } above) above.ChildrenReordered();
    }
}

/// <summary>A component that wants to know when the children of its object come, go, hide or change order.</summary>
public interface IOrdersChildren
{
    void ChildrenChanged();
}

/// <summary>A component that places its object in the parent and must know when the object hangs elsewhere without having moved.</summary>
internal interface IHangs
{
    void PlaceKept();
}

/// <summary>Something that can be destroyed while others still hold it.</summary>
public interface IMortal
{
    bool IsDestroyed { get; }
}

public static class Mortals
{
    /// <summary>The thing itself, or null once it is destroyed.</summary>
    public static T? Alive<T>(this T? thing) where T : class, IMortal => thing is { IsDestroyed: false } ? thing : null;
}
